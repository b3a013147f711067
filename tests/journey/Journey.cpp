/*
 * Plays a chain of legs on one account, in the order of the table in the test at the end; a leg
 * builds on what the earlier ones left, so the order matters. The legs act through the Traveller's
 * taps and mostly look for the outcome in the server's account, not on the screen. Before a leg
 * the account file is copied to a camp, and after it he goes home and the session is compared with
 * the account. Fights that may be lost run through Persist, which strengthens the team between two
 * tries.
 */
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "cards/hero/HeroItemList.h"
#include "cards/item/SlotItemCard.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_DrawStructure.h"
#include "data/item/DataItem_Item.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/Unlocks.h"
#include "journey/Belongings.h"
#include "journey/Traveller.h"
#include "net/records/Arena.h"
#include "net/records/BossRaid.h"
#include "net/records/Decks.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/Heroes.h"
#include "net/records/Runes.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/session/Selection.h"
#include "ui/stack/TutorialDirector.h"

// One player's first week, by pointer alone. The test only reads his account: each door opens because he has played.
// The tower and the raids open late in the story, so he gets there only with JOURNEY_WHOLE=1.
//
// JOURNEY_TRACE=1 prints each tap. Each leg leaves the account that it began with in the build folder, and
// JOURNEY_FROM=Arena, for one, sets out from there; chance then takes another course.

namespace {
namespace fs = std::filesystem;
using NetworkModule::UserData;

// The legs are public because the test body is a class derived from this one and takes their
// addresses as &Journey::Name, which C++ refuses for protected members.
class Journey : public testing::Test {
 public:
  void FirstSteps();
  void Summon();
  void Growth();
  void FirstArea();
  void Dungeon();
  void Runes();
  void Guild();
  void War();
  void Arena();
  void Tower();
  void Raid();
  void NextWeek();

 protected:
  static constexpr std::int32_t day = 86400;

  /// Client and server agree on all that he has.
  void Audit() {
    // Compared with an empty text instead of asked for emptiness, so that a failure prints the
    // lines that differ, with the session's number first.
    EXPECT_EQ(Belongings::Differences(Belongings::InSession(), Belongings::InAccount(account)), "") << "client, server";
  }
  /// Nothing is lost by it.
  void StartAnew() {
    // These are plain values, so they outlast the Account object that TapIcon replaces.
    const Belongings::Figures before = Belongings::InSession();
    player.TapIcon();
    EXPECT_EQ(Belongings::Differences(before, Belongings::InSession()), "") << "before and after a new start";
  }
  // Moves the clock and nothing else: the game stays open and meets the new time in its next
  // frame. ComeBackAfter starts the game again as well.
  void StayAway(std::int32_t seconds) {
    player.Note(Format("is away for {0} s", seconds));
    Clock::SetUtc(Clock::UtcSeconds() + seconds);
  }
  void ComeBackAfter(std::int32_t seconds) {
    StayAway(seconds);
    player.TapIcon();
    player.GoHome();
  }

  // The clock's time is kept beside the account, since the times stored in the account make sense
  // only together with it. While there is no account file yet, no camp is written.
  void KeepCamp(const std::string& leg) const {
    fs::create_directories(camps_);
    if (!fs::exists(player.AccountFile())) return;
    fs::copy_file(player.AccountFile(), camps_ / leg, fs::copy_options::overwrite_existing);
    std::ofstream(camps_ / (leg + ".time")) << Clock::UtcSeconds();
  }
  // Needs a player without an account file: copy_file throws when the target exists, and also when
  // the camp is missing. The clock is set before the game starts, so that the account first meets
  // the time it was saved at.
  void SetOutFromCamp(const std::string& leg) {
    fs::copy_file(camps_ / leg, player.AccountFile());
    std::int64_t time = 0;
    std::ifstream(camps_ / (leg + ".time")) >> time;
    Clock::SetUtc(time);
    // Zero seconds leave the clock alone; the call is here for the start of the game and the way
    // home.
    ComeBackAfter(0);
  }

  Traveller player;
  // Declared after player because it refers to a member of it. TapIcon assigns a new Account to
  // that same member, so the reference holds across restarts.
  const Account& account = player.account;

 private:
  // The stage must be in the table, as the row is used without a check for null.
  static const stResData_Stage& Row(std::int32_t stage) {
    return DataStage_StageBase::Instance()->GetResource(stage)->excelData;
  }
  bool HasCleared(std::int32_t stage) const { return account.dStageClearGrades->GetData(stage) != nullptr; }
  void PlayStage(std::int32_t stage);
  void PlayStoryThrough(std::int32_t last);
  /// After each try that fails he sees to his runes and plays the last stage that he has won once more, to grow.
  void Persist(const std::string& what, const std::function<void()>& tries, const Traveller::Condition& isDone);
  /// The page of who is worth most to him among those in sight; false when nobody is worth anything.
  bool OpenHero(const std::function<int(const Ptr<HeroShowData>&)>& worth);
  void OpenBestHero();
  bool EquipRune(const HeroData& hero);  // into an empty place; false when none fits
  /// His team wears what fits into its empty places, and he raises what it wears.
  void SeeToRunes();

  const fs::path camps_ = fs::path(BUILD_FOLDER) / "journey";
};

// --- What he does again and again

void Journey::PlayStage(std::int32_t stage) {
  // The row's area is a key into the area table, while the buttons on the map are named after that
  // table's ui_area_id.
  const std::int32_t area = DataStage_AreaBase::Instance()->GetResource(Row(stage).area)->excelData.ui_area_id;
  player.Choose({"Adventure", Format("Story{0}/AreaButton", area), Format("Stage{0}/SelectButton", Row(stage).stage)});
  player.GoOnTo("KxGamePopup_Start_Explore", "m_sStartBtn");  // a tap on the stage that was chosen enters it
  // Returns after a lost battle too; whoever calls PlayStage asks the account whether the stage
  // was won.
  player.Fight();
  player.GoHome();
}

// Follows next_stage from the last stage won, so the given stage has to lie ahead on that chain.
// If it is cleared already, nothing is played. Persist comes back only with the next stage
// cleared, or throws.
void Journey::PlayStoryThrough(std::int32_t last) {
  while (!HasCleared(last)) {
    const std::int32_t next = Row(account.sCharacterData->StageClear).next_stage;
    Persist(Format("stage {0}", next), [&] { PlayStage(next); }, [&] { return HasCleared(next); });
  }
}

void Journey::Persist(const std::string& what, const std::function<void()>& tries, const Traveller::Condition& isDone) {
  constexpr int mostTries = 15;
  // The comma runs a try before each look at the result. After the fifteenth failure he gives up,
  // so there are at most 14 rounds of growing in between.
  for (int tried = 1; tries(), !isDone(); ++tried) {
    if (tried == mostTries) player.GiveUp(what + " is too hard");
    std::printf("  %s is lost\n", what.c_str());
    SeeToRunes();
    // Whether this replay is won isn't asked, and it doesn't count as a try.
    PlayStage(account.sCharacterData->StageClear);
  }
}

bool Journey::OpenHero(const std::function<int(const Ptr<HeroShowData>&)>& worth) {
  player.Choose("KxGameScreen02/Heroes");
  // ChooseHero looks at the cards without waiting for a screen, so the list has to be up before it
  // is called. When it finds nobody, he is left standing on the list.
  player.PlayUntilOn("KxGameScreen_HeroList");
  if (!player.ChooseHero("KxGameScreen_HeroList", worth)) return false;
  player.PlayUntilOn("KxGameScreen_HeroInfo");
  return true;
}

void Journey::OpenBestHero() {
  // A hero at his highest level is worth 1 and not 0, so he is still taken when there is nobody
  // better. Levels 12, 20 (the highest) and 9 weigh 12, 1 and 9, and the first is opened.
  OpenHero([](const auto& hero) { return hero->isMaxLevel() ? 1 : hero->Level; });
}

// Expects the hero's own screen to be open. The session's bag tells which rune set to open, and
// then the cards in the popup are held against the same condition, so the rune he puts on may be
// another one of that set. The callers pass the account's hero, so a place counts as taken once
// the server has filled it.
bool Journey::EquipRune(const HeroData& hero) {
  const auto fits = [&](const InventoryData& item) {
    const auto& row = item.itemBaseData;
    return row && row->excelData.type == static_cast<std::int32_t>(_tagITEMTYPE::RUNE) &&
           !hero.dRuneDatas->GetData(row->excelData.equipSlot);
  };
  const auto& bag = UserData::dInventoryDatas->Datas;
  const auto rune = std::ranges::find_if(bag, [&](const auto& entry) { return fits(*entry.second); });
  if (rune == bag.end()) return false;
  player.Choose({"Tab3", Format("InvenRuneSetRow_rune_set_{0}", rune->second->itemBaseData->excelData.setIndex)});
  player.PlayUntilOn("KxGamePopup_Rune_ItemList");
  for (const SlotItemCard* card : player.At("uiInvenRuneList")->FindAll<SlotItemCard>(Search::ActiveOnly)) {
    // A card may carry no item; it is passed over before fits would read it.
    if (!card->itemShowData || !fits(*card->itemShowData)) continue;
    player.Choose({"KxGamePopup_Rune_ItemList/" + card->object->Name(), "KxGamePopup_Rune_ItemInfo/ButtonEquip",
                   "OpTypedPopup/Yes"});
    return true;
  }
  return false;
}

void Journey::SeeToRunes() {
  // With 30000 silver he still raises a rune, with 29999 no more. The limit is looked at before
  // the upgrade, so what he has left may lie below it.
  constexpr std::int32_t kept = 30000, enough = 6, places = 6;
  const auto deck = account.sCharacterData->mStageDeckData->GetDataByStageIndex(account.sCharacterData->StageClear);
  for (const SelectDeckHeroData& member : deck->aSlotHero) {
    // A place in the team may name nobody whom he owns, such as an empty one.
    if (!account.dHeroDatas->Datas.Has(member.nSlotHSN)) continue;
    const Ptr<HeroData> hero = account.Hero(member.nSlotHSN);
    // The comparison gives 1 for this hero and 0 for the others, and ChooseHero never takes a 0.
    // If his card is out of sight, he is left out this time.
    if (OpenHero([&](const auto& shown) { return shown->HSN == hero->HSN; })) {
      // The work is done in the condition. A rune put on fills its place, so fits turns down one
      // more kind and the loop comes to an end.
      while (EquipRune(*hero)) {
      }
      for (std::int32_t slot = 1; slot <= places; ++slot) {
        const Ptr<RuneData> rune = hero->dRuneDatas->GetData(slot);
        if (!rune || rune->RuneLevel >= enough || account.Amount(_tagITEMID::SILVER) < kept) continue;
        player.Choose({"Tab3", Format("buttonEquipSlot/Slot{0}/equipSlot", slot), "KxGamePopup_Rune_SlotInfo/Upgrade",
                       "KxGamePopup_Rune_Level/uiRepeatBtn"});
      }
    }
    // OpenHero sets out from the lobby, so he has to be back there before the next member's turn.
    player.GoHome();
  }
}

// --- Wednesday

/// He ends the game once in the middle of them.
void Journey::FirstSteps() {
  constexpr std::int32_t afterTheSummon = 50301, lastLesson = 50718;
  // TapIcon opens both rounds: the first is the first start of the game, the second the restart
  // amid the lessons.
  for (const std::int32_t lesson : {afterTheSummon, lastLesson}) {
    player.TapIcon();
    player.PlayUntil(Format("the end of lesson {0}", lesson), [lesson] {
      return TutorialDirector::Instance()->IsTutorialComplete(lesson) && !Traveller::IsBusy();
    });
  }
  EXPECT_TRUE(HasCleared(100101));
}

/// With the crystals of his welcome.
void Journey::Summon() {
  const std::int32_t crystals = account.Amount(_tagITEMID::GEM), heroes = account.dHeroDatas->Datas.Count();
  player.Choose({"_ButtonMail", "KxGameScreen_Mail/m_TakeGiftAllButton"});
  player.GoHome();
  ASSERT_GT(account.Amount(_tagITEMID::GEM), crystals);
  // He draws ten at once, so he needs ten times the count in the row: at 50 it would be 500.
  // Giving up here names the cause, where the summon itself would only run out of patience.
  if (account.Amount(_tagITEMID::GEM) < 10 * DataMain_DrawStructure::Instance()->GetResource(1)->excelData.count)
    player.GiveUp("his welcome (standin/StartingSet.cpp) pays for less than ten heroes");

  player.Choose(
      {"KxGameScreen02/Summon", "m_GachaButton10", "OpTypedPopup/Yes", "KxGameScreen_GetHeroList/m_ExitButton"});
  player.PlayUntilOn("KxGameScreen_Gacha");
  EXPECT_GE(account.dHeroDatas->Datas.Count(), heroes + 10);
}

/// Who came twice makes his best hero stronger.
void Journey::Growth() {
  OpenBestHero();
  const Ptr<HeroData> pupil = account.Hero(Selection::GetSelectHeroHSN());
  // Copied as a number, because pupil points to the account's live record and its Exp changes
  // under him.
  const std::int32_t before = pupil->Exp;
  player.Choose({"Tab0", "levelButton"});
  player.PlayUntilOn("KxGameScreen_HeroLevel");
  ASSERT_TRUE(player.ChooseHero("KxGameScreen_HeroLevel/heroItemList", [](const Ptr<HeroShowData>& hero) {
    // The lookup yields one hero for a HeroID, and a card with another serial is a spare. If
    // serials 4 and 9 share a HeroID and the lookup gives 4, only 9 may be used up, so one of the
    // kind stays.
    const bool isTwin = UserData::dHeroDatas->GetDataByHeroID(hero->HeroID)->HSN != hero->HSN;
    return isTwin && !hero->isHighGradeHero(true, true);
  }));
  player.Choose("LevelHeroButton");
  player.PlayUntil("more experience", [&] { return pupil->Exp > before; });
}

/// By hand, until battles may play themselves.
void Journey::FirstArea() {
  PlayStoryThrough(100103);
  StartAnew();
  // TapIcon stops as soon as the lobby is ready; GoHome also clears away what pops up there.
  player.GoHome();
  PlayStoryThrough(100106);
}

// --- Thursday

/// The game stands open over night before its first floor: it sends him home for the new day before it lets him fight.
void Journey::Dungeon() {
  constexpr std::int32_t firstFloor = 200101;
  const auto goToFloor = [this] {
    player.Choose({"Adventure", "Runes/AreaButton", "KxGameScreen_DungeonList/ButtonStart"});
    player.PlayUntilOn("KxGamePopup_Start_Explore");
  };
  PlayStoryThrough(StageThatOpens(Unlock::RuneDungeons));
  ComeBackAfter(day);
  goToFloor();
  StayAway(day);
  // Not by way of Fight, which answers a dialog with Yes and waits for the battle. Here the start
  // is met by a dialog with Ok, and the lobby follows.
  player.Choose({"KxGamePopup_Start_Explore/StartBtn", "OpTypedPopup/Ok"});
  player.PlayUntilOn(player.lobby);
  player.GoHome();

  // Starts from the lobby and ends there, as Persist needs it: SeeToRunes and PlayStage set out
  // from there between two tries.
  const auto fight = [&] {
    goToFloor();
    player.Fight();
    player.GoHome();
  };
  Persist("the first floor", fight, [this] { return HasCleared(firstFloor); });
}

// --- Friday

/// The second area yields them.
void Journey::Runes() {
  PlayStoryThrough(100202);
  OpenBestHero();
  const Ptr<HeroData> wearer = account.Hero(Selection::GetSelectHeroHSN());
  const std::int32_t worn = wearer->dRuneDatas->Datas.Count();
  ASSERT_TRUE(EquipRune(*wearer));
  ASSERT_EQ(wearer->dRuneDatas->Datas.Count(), worn + 1);

  // The old count is the index of the new entry: with 2 worn before, At(0) and At(1) are the old
  // ones and At(2) is the new one. This relies on new entries being put last.
  const std::int32_t slot = wearer->dRuneDatas->Datas.At(worn).first;
  player.Choose({Format("buttonEquipSlot/Slot{0}/equipSlot", slot), "KxGamePopup_Rune_SlotInfo/Upgrade",
                 "KxGamePopup_Rune_Level/uiButtonPanel/Upgrade"});
  player.PlayUntil("a better rune", [&] { return wearer->dRuneDatas->GetData(slot)->RuneLevel > 0; });
}

void Journey::Guild() {
  // The setting holds a stage, and the guild's button opens with it.
  PlayStoryThrough(DataMain_Config::GetConfigInt("c_button_lobby_guild_open"));
  player.Choose({"ui_FootGuildBtn", "KxGameScreen_GuildJoin/Find", "KxGameScreen_Guild_Enlist/Guilds", "buttonJoin0",
                 "OpTypedPopup/Yes"});
  ASSERT_NE(account.sCharacterData->GuildSN, 0);

  const std::int32_t before = account.sGuildData->GuildExp;
  player.Choose({"KxGameScreen_Guild_Lobby/Donate", "First/Require_Button", "KxGamePopup_Guild_DonateReward/Donate"});
  EXPECT_GT(account.sGuildData->GuildExp, before);
}

/// His guild's leaders have found one. He attacks once, and is there when it ends.
void Journey::War() {
  const std::string field = "KxGameScreen_GuildPVP_Lobby";
  const auto goToField = [&] {
    player.Choose({"ui_FootGuildBtn", "KxGameScreen_Guild_Lobby/War"});
    player.PlayUntilOn(field);
  };
  const auto setting = [](const char* key) { return DataMain_Config::GetConfigInt(key); };
  goToField();
  // Passes over both phases at once: with 3600 and 600 seconds he returns after 4200.
  ComeBackAfter(setting("c_guildwar_readytime") + setting("c_guildwar_calctime"));
  goToField();
  // If the field shows his own side, he changes over first, so that the slot he taps is an
  // enemy's.
  if (player.At(field + "/allyBG")->Active()) player.Choose(field + "/sideButton");
  player.Choose({field + "/warSlotImg", "KxGamePopup_GuildPVP_Attack/m_AttackBtn"});
  player.Fight();
  // The records may hold other members' attacks, hence the look at the attacker. Damage is enough;
  // he needn't have won.
  EXPECT_TRUE(std::ranges::any_of(account.lGuildPVPBattleRecordDatas->Datas, [](const auto& attack) {
    return attack->nAttackerCSN == Account::character && attack->nGetDamagedPecent > 0;
  }));

  player.PlayUntilOn(field);
  const std::int32_t points = account.Amount(_tagITEMID::GUILDPOINT);
  // Lands half the end's waiting time before the war's whole time is up. With a start at 1000, 800
  // in all, 200 of waiting and now at 1300, he is away for 400 seconds and returns at 1700, inside
  // the last 200. The game stays open, so it shows the end by itself.
  StayAway(account.sMyGuildPVPGuildData->tStartTime + setting("c_guildwar_alltime") -
           setting("c_guildwar_endwaittime") / 2 - Account::Now());
  player.PlayUntilOn("KxGamePopup_GuildPVP_End");
  player.GoHome();
  player.Choose({"_ButtonMail", "KxGameScreen_Mail/m_TakeGiftAllButton"});
  EXPECT_GT(account.Amount(_tagITEMID::GUILDPOINT), points) << "the war's reward";
}

void Journey::Arena() {
  PlayStoryThrough(StageThatOpens(Unlock::Arena));
  const std::int32_t honour = account.Amount(_tagITEMID::HONORPOINT);
  // Written anew in each try, so the last check compares with the count before the fight that he
  // won.
  std::int32_t tickets = 0;
  const auto challenge = [&] {
    account.sTicketData->nArenaTicketGenTime = Account::Now();  // none comes back while he fights
    tickets = account.sTicketData->nArenaTicket;
    player.Choose({"Adventure", "Arena/AreaButton", "KxGameScreen_Arena_DefenseLobby/Fight", "buttonEnter"});
    player.Fight();
    player.GoHome();
  };
  // The count includes earlier victories, so this leg needs an account that has none in the arena.
  Persist("the arena's first fight", challenge, [this] { return account.sArenaData->nAttackSuccessCount == 1; });
  EXPECT_GT(account.Amount(_tagITEMID::HONORPOINT), honour);
  EXPECT_LT(account.sTicketData->nArenaTicket, tickets);
}

// --- The end of the story, if he plays on

void Journey::Tower() {
  PlayStoryThrough(StageThatOpens(Unlock::Tower));
  const auto climb = [this] {
    player.Choose({"Adventure", "Tower/AreaButton", "KxGamePopup_TowerStageMode/Normal",
                   "KxGameScreen_TowerStageList/ButtonStart"});
    player.Fight();
    player.GoHome();
  };
  Persist("the first floor", climb, [this] { return account.sTowerStageData->nTowerNormalFloor == 1; });
}

void Journey::Raid() {
  PlayStoryThrough(100706);
  player.Choose({"Adventure", "Raid/AreaButton", "Water/AreaButton", "KxGameScreen_BossRaid_Dungeon/Start"});
  // Fought once and without Persist: the checks ask for an entry and a score, not for a victory.
  player.Fight();
  EXPECT_EQ(account.sCharacterData->EnterBossRaid, 1);
  ASSERT_EQ(account.dBossRaidDungeonDatas->Datas.Count(), 1);
  EXPECT_GT(account.dBossRaidDungeonDatas->Datas.At(0).second->nDungeonBestScore, 0);
}

// --- Tuesday

void Journey::NextWeek() {
  StartAnew();
  const std::int32_t honour = account.Amount(_tagITEMID::HONORPOINT);
  // From Friday to Tuesday, over the turn of the week.
  ComeBackAfter(4 * day);
  player.Choose({"Adventure", "Arena/AreaButton", "KxGameScreen_Arena_DefenseLobby/Fight"});
  EXPECT_GT(account.Amount(_tagITEMID::HONORPOINT), honour) << "the arena's reward of the week";
  // Tells something only after the Raid leg, which leaves a 1 here.
  EXPECT_EQ(account.sCharacterData->EnterBossRaid, 0);
  EXPECT_NE(account.sCharacterData->GuildSN, 0);
}
}  // namespace

TEST_F(Journey, LeadsFromTheFirstStartToAGuildWar) {
  const struct {
    std::string name;
    void (Journey::*play)();
    bool isLateInTheStory = false;
  } legs[] = {{"FirstSteps", &Journey::FirstSteps}, {"Summon", &Journey::Summon},   {"Growth", &Journey::Growth},
              {"FirstArea", &Journey::FirstArea},   {"Dungeon", &Journey::Dungeon}, {"Runes", &Journey::Runes},
              {"Guild", &Journey::Guild},           {"War", &Journey::War},         {"Arena", &Journey::Arena},
              {"Tower", &Journey::Tower, true},     {"Raid", &Journey::Raid, true}, {"NextWeek", &Journey::NextWeek}};
  const char* from = std::getenv("JOURNEY_FROM");
  for (const auto& [name, play, isLateInTheStory] : legs) {
    // With JOURNEY_FROM=Arena the eight legs before it are passed over. JOURNEY_WHOLE counts as
    // soon as it is set, whatever its value.
    if ((from && name != from) || (isLateInTheStory && !std::getenv("JOURNEY_WHOLE"))) continue;
    SCOPED_TRACE(name);
    // The exchange clears the name at the first leg played, so that one sets out from its camp and
    // the later ones run as usual and keep camps of their own.
    std::exchange(from, nullptr) ? SetOutFromCamp(name) : KeepCamp(name);
    // A failed ASSERT only leaves the leg's own method. This one ends the whole test, because the
    // next legs build on what this one should have reached.
    ASSERT_NO_FATAL_FAILURE((this->*play)());
    player.GoHome();
    // Comes after GoHome, which waits until the game isn't busy, so that the two sides are
    // compared at rest.
    Audit();
    std::printf("%-10s ends in frame %d with %d silver\n", name.c_str(), Clock::FrameCount(),
                account.Amount(_tagITEMID::SILVER));
    std::fflush(stdout);
  }
  // The name is still set if no leg was played: it is misspelt, or it names a late leg while
  // JOURNEY_WHOLE is missing.
  EXPECT_FALSE(from) << "there is no such leg";
}
