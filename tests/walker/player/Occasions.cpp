/*
 * Changes the account between two sessions so that a rare event is near, and then leads the walker
 * to it. BringNext() takes the occasions in turn, lets one prepare the account and lays out its
 * way, a list of words to look for in the names of offers. During the session Lingers() and
 * Advise() move along that way through next_, forwards or back, until its end is reached or
 * stepsLeft_ is used up. A story that was set back for one occasion is restored before the next is
 * prepared.
 */
#include "walker/player/Occasions.h"

#include <algorithm>
#include <utility>

#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/item/DataItem_Item.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/RandomSource.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/Heroes.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/records/StageProgress.h"
#include "standin/Account.h"
#include "standin/world/ArenaWorld.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/QuestLedger.h"
#include "standin/world/WarWorld.h"
#include "support/walking/Offers.h"

namespace {
constexpr std::int32_t beforeEndOfArea = 100205;
// Marks a step at which nothing is tapped: Lingers() spends it, and Walker::Act() then waits
// instead.
constexpr std::string_view linger = "(he looks on)";
}  // namespace

// It is the stage to which BeforeEndOfArea() sets the story back. For a player below it, that
// would be a leap forward.
bool Occasions::AreWithinReach() const { return account_.sCharacterData->StageClear >= beforeEndOfArea; }

std::string_view Occasions::BringNext() {
  constexpr int patience = 120;
  // Spaces part the words, and AnyThatFits() wants all of them in one name, in whatever order.
  constexpr const char *hall = "ui_FootGuildBtn", *war = "Guild_Lobby /War", *start = "Start_Explore /StartBtn",
                       *yes = "/Yes Start_Explore", *fight = "KxGamePlay02 /StartBtn";
  // Most ways end with a tap on what they lead to: until then he tries again.
  static const struct {
    std::string_view name;
    void (Occasions::*prepare)();
    std::vector<std::string_view> way;
  } all[] = {
      {"a war in full swing",
       &Occasions::WarInFullSwing,
       {hall, war, "sideButton", "GuildPVP_Lobby Card", "m_AttackBtn", "Start_Explore HeroItem_000",
        "Start_Explore HeroItem_001", start, yes, fight, "GuildPVP_Result/"}},
      {"dice",
       &Occasions::WithDice,
       {"Offers/Events", "Tab_marble", "m_AutoCheckButton", "m_DiceStartButton", linger, "GetItemList/"}},
      {"the end of an area",
       &Occasions::BeforeEndOfArea,
       {"/Adventure", "Story2/AreaButton", "Stage6/SelectButton", "m_sStartBtn", start, yes, "BattleResult/ Continue",
        "ElementalMatching/"}},
      {"a guild to lead", &Occasions::LeadGuild, {hall, "Guild_Lobby /Members", "uiButton_GuildMaster"}},
      {"runes for stones",
       &Occasions::WithRunesForStones,
       {"Ways/Runes", "buttonEquipSlot cardButton", "Rune_SlotInfo /Upgrade", "/WorkTab", "listRuneItemOpCard",
        "AmplifyPage ItemCard_ cardPanel", "uiButton_Amplify", "Rune_SubOpUp /Enchant"}},
      {"a war that is won", &Occasions::WarWon, {hall, war, "sideButton"}},
      {"a promotion in the arena",
       &Occasions::BeforePromotion,
       {"/Adventure", "Arena/AreaButton", "DefenseLobby /Fight", "buttonEnter", start, yes, fight, "Arena_GradeUp/"}},
      {"a level by a quest",
       &Occasions::BeforeLevelByQuest,
       {"Offers/Quests", "m_TabMenu/Once", "Screen_Quest RecieveButton", "Popup_LevelUp/"}},
      {"the guild's dungeon",
       &Occasions::LeadGuild,
       {hall, "Guild_Lobby /Dungeon", "/ButtonStart", "Start_Explore HeroItem_000", start, yes, fight,
        "Guild_Dungeon_BattleResult/"}},
      {"gifts for a promoted hero", &Occasions::WithPromotedHero, {}},
      {"a war", &Occasions::WarAtAnyTime, {hall, war}}};
  // The first turn comes from the seed, as seed / 3 * 4. Seed 9 gives 12, and 12 % 11 is 1, the
  // dice. As 4 and 11 share no factor, the seeds reach each occasion as a first one.
  const auto& occasion = all[turn_++ % std::size(all)];
  // Has to come before the preparation: BeforeEndOfArea() would else remember the stage he was set
  // back to as his own, and BeforePromotion() would test a shortened story.
  if (storyBefore_ != 0) ClearStoryUpTo(std::exchange(storyBefore_, 0));
  account_.Give(_tagITEMID::AP, 50);
  (this->*occasion.prepare)();
  // An occasion without a way ends here: IsOnHisWay() is false at once, and he walks as he likes.
  way_ = occasion.way;
  next_ = 0;
  stepsLeft_ = patience;
  return occasion.name;
}

// --- The way

bool Occasions::Lingers() {
  // IsOnHisWay() comes first, as it also keeps next_ within the way.
  const bool lingers = IsOnHisWay() && way_[next_] == linger;
  next_ += lingers;
  return lingers;
}

std::optional<std::size_t> Occasions::Advise(const std::vector<Offer>& offers) {
  if (!IsOnHisWay()) return {};
  // Counts also when nothing fits, so that a way that can't be found is given up after 120 calls.
  --stepsLeft_;
  // The next step may be needless; else he has strayed, or it takes another try of an earlier one.
  std::vector<std::size_t> steps{next_};
  if (next_ + 1 < way_.size()) steps.push_back(next_ + 1);
  // With next_ at 3 on a way of six steps, the order is 3, 4, 2, 1, 0: the nearest earlier step is
  // preferred to the beginning.
  for (std::size_t step = next_; step-- > 0;) steps.push_back(step);
  for (const std::size_t step : steps) {
    if (const std::optional<std::size_t> offer = AnyThatFits(offers, way_[step])) {
      // May also go back: if step 1 fits while next_ is 4, he goes on from 2. So dice that are
      // thrown again are followed by another lingering. Past the last step the way is done.
      next_ = step + 1;
      return offer;
    }
  }
  return {};
}

// Counts an offer only if it is a tap and has a point that can be touched now. Of several, such as
// a row of like cards, chance takes one, so that another try may take another.
std::optional<std::size_t> Occasions::AnyThatFits(const std::vector<Offer>& offers, std::string_view words) {
  const auto wanted = Split(words, ' ');
  std::vector<std::size_t> fitting;
  for (std::size_t i = 0; i < offers.size(); ++i) {
    const auto isInName = [&](std::string_view word) { return Contains(offers[i].name, word); };
    if (offers[i].kind == Offer::Kind::Tap && std::ranges::all_of(wanted, isInName) &&
        Offers::PointOn(offers[i], chance_))
      fitting.push_back(i);
  }
  if (fitting.empty()) return {};
  return fitting[static_cast<std::size_t>(chance_.Range(0, int(fitting.size())))];
}

// --- Guild and war

void Occasions::LeadGuild() {
  if (account_.sCharacterData->GuildSN < 1)
    World::EnterGuild(account_, World::AllGuilds(account_).front(), _tagGUILDAUTHORITY::MASTER);
  GuildData& guild = *account_.sGuildData;
  // The old master loses his rank before the new one gets it. If the walker is master already,
  // this clears his own rank, and the last line gives it back; the other way round he would end
  // without it.
  if (const Ptr<FriendData> master = guild.GetGuildMemberData(guild.GuildMasterCSN)) master->Authority = {};
  guild.GuildMasterCSN = Account::character;
  guild.GetGuildMemberData(Account::character)->Authority = _tagGUILDAUTHORITY::MASTER;
}

// Starts a war now and then moves it into the past. Both guilds have a start time of their own,
// and the two must be moved alike.
void Occasions::BeginWar(std::int32_t secondsAgo) {
  LeadGuild();
  World::BeginWar(account_);
  account_.sMyGuildPVPGuildData->tStartTime -= secondsAgo;
  account_.sOtherGuildPVPGuildData->tStartTime -= secondsAgo;
}

void Occasions::WarAtAnyTime() {
  const std::int32_t length = DataMain_Config::GetConfigInt("c_guildwar_alltime");
  constexpr std::int32_t last = 300;  // seconds: its end comes while he looks on
  // Half of the wars have just begun. The others have between 1 and 300 seconds left.
  BeginWar(chance_.Range(0, 2) == 0 ? 0 : chance_.Range(length - last, length));
}

void Occasions::WarInFullSwing() {
  // Moved back by the sum of the two spans, so that both have just passed when the session begins.
  BeginWar(DataMain_Config::GetConfigInt("c_guildwar_readytime") +
           DataMain_Config::GetConfigInt("c_guildwar_calctime"));
}

void Occasions::WarWon() {
  WarInFullSwing();
  // One attack is recorded against each enemy, all of them by the first of his own fighters.
  for (const Ptr<GuildPVPUserData>& enemy : account_.lOtherGuildPVPUserDatas->Datas)
    World::RecordAttack(account_, *World::OwnFighters(account_).front(), *enemy, 0);
}

// --- Others

void Occasions::BeforePromotion() {
  constexpr std::int32_t justBelowSilverOne = 1195, arenas = 60000;
  const std::int32_t opening = DataStage_AreaBase::Instance()->GetResource(arenas)->excelData.prev_stage;
  // Only if that stage is still missing: the call also removes what lies beyond it, and would cost
  // him the later stages.
  if (!account_.dStageClearGrades->IsCleared(opening)) ClearStoryUpTo(opening);
  World::AdvanceArena(account_);  // a new week would set him back
  account_.sArenaData->nArenaPoint = justBelowSilverOne;
  account_.Give(_tagITEMID::ARENA_TICKET, 3);
}

void Occasions::WithDice() {
  constexpr std::int32_t die = 909031, week = 7 * 86400;
  // Leaps a week at a time until the event runs; the calendar has to be updated after each leap.
  // The clock isn't turned back afterwards. The loop relies on the event coming round at some
  // time.
  while (!EventCalendar::Running(account_, _tagGMEVENT_TYPE::EVENTPAGE_MARBLE)) {
    Clock::SetUtc(Account::Now() + week);
    EventCalendar::Update(account_);
  }
  // Leaves him with two dice or one more than he had: none becomes 2, one becomes 2, five become
  // 6.
  account_.Give(die, std::max(2 - account_.Amount(die), 1));
}

/// Its first win asks for a review, and is the one that brings the mini-game.
void Occasions::BeforeEndOfArea() {
  constexpr std::int32_t winsBeforeMiniGame = 19;
  // Read before ClearStoryUpTo() overwrites it. BringNext() needs it to restore the story at the
  // next turn.
  storyBefore_ = account_.dStageClearAreaProgressDatas->GetData(1)->nHighStageIndex;
  ClearStoryUpTo(beforeEndOfArea);
  account_.storyWins = winsBeforeMiniGame;
}

// Works in both directions: stages beyond the last one lose their grade, and missing ones up to it
// get one with a single star. Grades that are there already stay as they are. So a story that was
// set back and restored has one star where it had been cut. Other modes and difficulties are left
// alone.
void Occasions::ClearStoryUpTo(std::int32_t lastStage) {
  constexpr std::int32_t normal = 1;
  auto& grades = account_.dStageClearGrades->Datas;
  for (const auto& [index, row] : DataStage_StageBase::Instance()->GetResEnumerator()) {
    const auto area = DataStage_AreaBase::Instance()->GetResource(row->excelData.area);
    if (!area || area->eAreaModeType != AreaModeType::Explore || row->excelData.difficulty != normal) continue;
    if (index > lastStage) {
      grades.Remove(index);
    } else if (!grades.Has(index)) {
      const auto grade = Make<StageClearGrade>();
      grade->nStageIndex = index;
      grade->nTotalStar = grade->aLastClearStar[0] = 1;
      grades.Set(index, grade);
    }
  }
  // The progress of the area and the character's own mark have to agree with the grades.
  if (const auto progress = account_.dStageClearAreaProgressDatas->GetData(normal))
    progress->nHighStageIndex = progress->nNotUsedFriendHighStageIndex = lastStage;
  account_.sCharacterData->StageClear = lastStage;
}

void Occasions::BeforeLevelByQuest() {
  constexpr std::int32_t questForExperience = 2019, fights = 10;
  account_.dOnceQuestDatas->Datas.Remove(questForExperience);
  QuestLedger::Count(account_, _tagQUESTCATEGORY::PVP_ENTER_TOTAL, 0, fights);
  const auto progress = DataMain_PlayerLv::Instance()->GetProgress(account_.sCharacterData->PlayerExp);
  // Stops one point below the next level: with 40 gained of 100 needed he gets 59, and whatever
  // experience the quest brings lifts him. The lower bound of 0 keeps him from losing any.
  account_.sCharacterData->PlayerExp += std::max(progress.needed - progress.gained - 1, 0);
}

/// They are told after the first login of a day.
void Occasions::WithPromotedHero() {
  constexpr std::int32_t day = 86400;
  const auto mission = Make<PromotionMissionData>();
  mission->MissionID = mission->LoginCount = 1;
  mission->HSN = account_.sCharacterData->DefenderHero;
  mission->HeroID = account_.Hero(mission->HSN)->HeroID;
  // Reckoned before the clock moves on by a day, so six of the seven days are left when he logs
  // in.
  mission->ExpireTime = Account::Now() + 7 * day;
  account_.lPromotionMissionData->Datas.push_back(mission);
  Clock::SetUtc(Account::Now() + day);
}

void Occasions::WithRunesForStones() {
  constexpr std::int32_t firstRune = 10115, nextPlace = 10, places = 6, level = 12, amplifier = 920010;
  constexpr std::int32_t experience = 5000;  // opens the lobby's way to the runes
  account_.sCharacterData->PlayerExp = std::max(account_.sCharacterData->PlayerExp, experience);
  // Heroes above level 1 get runes 10115, 10125 and so on to 10165 in places 1 to 6, instead of
  // what they wore there.
  for (const auto& [hsn, hero] : account_.dHeroDatas->Datas)
    for (std::int32_t place = 0; place < places && hero->Level > 1; ++place)
      hero->dRuneDatas->Datas.Set(place + 1, account_.NewRune(firstRune + place * nextPlace, level));
  account_.Give(amplifier, 3);
  account_.Give(_tagITEMID::SILVER, 500'000);
}
