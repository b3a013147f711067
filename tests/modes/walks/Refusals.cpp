// What the player is told where a way into a battle is barred.
#include <gtest/gtest.h>

#include "cards/hero/HeroItemList.h"
#include "cards/stage/StageRules.h"
#include "data/general/DataMain_Config.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "modes/common/ModeScreens.h"
#include "modes/start/KxGamePopup_Start_Explore.h"
#include "modes/walks/RoadGame.h"
#include "net/records/ServerEvents.h"
#include "support/TableFile.h"

namespace {
// Try takes a table of cases through one loop: walk up to the last touch, change something, make
// that touch, compare what is told, then Restore and go back to the map. The named ways hold the
// touches and With joins them. The client's records in UserData are changed apart from the account
// that the server works with, so that Restore can undo such a change by copying the account over
// it.
class Barred : public testing::Test {
 protected:
  using UserData = NetworkModule::UserData;
  using Steps = std::vector<std::string_view>;
  struct Case {
    const char* what;
    // At least one step is needed, since Try splits off the last one with size() - 1 and back().
    Steps way;                     // from the world map; its last touch is refused
    std::function<void()> change;  // just before that touch
    std::string told;
  };

  Barred() { game.OpenMap(); }

  template <class... Arguments>
  static std::string Msg(std::int32_t message, const Arguments&... arguments) {
    return ResManagerMessage::GetMsg(message, arguments...);
  }
  static Steps With(Steps way, const Steps& more) {
    way.insert(way.end(), more.begin(), more.end());
    return way;
  }
  static TowerStageData& Tower() { return *UserData::sTowerStageData; }
  // Goes by the RID selected at the time of the call, so it fits only changes that run once the
  // rift list is open.
  static RiftDungeonData& Rift() { return *UserData::lRiftDungeonDatas->GetData(Selected().nRID); }
  static std::int32_t EntriesInto(std::int32_t area) {
    return DataStage_AreaBase::Instance()->GetResource(area)->excelData.rift_enter_count;
  }
  static void UseUpSpecialDungeon() {
    UserData::dSpecialDungeonTicketDatas->GetData(90001)->nEnterCount = EntriesInto(90001);
  }
  static PreLocalStatus::SelectStageInfo& Selected() { return PreLocalStatus::g_SelectStageInfo; }

  /// None of them starts a battle, and from each the back key leads to the map.
  void Try(std::initializer_list<Case> cases) {
    for (const Case& one : cases) {
      SCOPED_TRACE(one.what);
      // The change must meet screens that are already open, so the way stops one touch short. A
      // way of one touch leaves nothing to walk here, and its change happens on the map.
      for (const std::string_view step : std::span(one.way).first(one.way.size() - 1)) game.Touch(step);
      if (one.change) one.change();
      game.Touch(one.way.back());
      EXPECT_EQ(game.Told(), one.told);
      EXPECT_EQ(game.account.sLastBattleData->StageIndex, 0);
      Restore();
      ASSERT_NO_FATAL_FAILURE(game.BackTo(game.map));
    }
  }
  // The special dungeons' entries and the used raid tickets go back to none instead of being
  // copied. What a case changes in game.account itself is not undone, so a case that empties the
  // account's rifts must come after those that need them.
  void Restore() {
    config.reset();
    CopyAsSent(game.account.sTicketData, UserData::sTicketData);
    CopyAsSent(game.account.sTowerStageData, UserData::sTowerStageData);
    CopyAsSent(game.account.dStageClearGrades, UserData::dStageClearGrades);
    CopyAsSent(game.account.lGMEventDatas, UserData::lGMEventDatas);
    UserData::dSpecialDungeonTicketDatas->ResetEnterCount();
    UserData::myUserInfo->MyPoint_BossRaidTicket(0);
  }
  void Configure(const char* key, int value) { config.reset(new ConfigValues({{key, value}})); }

  RoadGame game;
  std::unique_ptr<ConfigValues> config;
  const Steps story = {"Story1/AreaButton", "Stage2/SelectButton", "m_sStartBtn"},
              runes = {"Runes/AreaButton", "KxGameScreen_DungeonList/ButtonStart"},
              rift = {"Rifts/AreaButton", "KxGameScreen_DungeonList/ButtonStart"},
              special = {"KxGameScreen_Area/Special", "KxGameScreen_DungeonList/ButtonStart"},
              towers = {"Tower/AreaButton", "KxGamePopup_TowerStageMode/Normal"},
              hardTowers = {"Tower/AreaButton", "KxGamePopup_TowerStageMode/Hard"},
              floor = {"KxGameScreen_TowerStageList/ButtonStart"}, go = {RoadGame::startButton},
              raid = {"Raid/AreaButton", "Fire/AreaButton", "KxGameScreen_BossRaid_Dungeon/Start"};
};

TEST_F(Barred, OnTheMapAndInItsLists) {
  const auto name = [](std::int32_t area) {
    return DataStage_AreaBase::Instance()->GetResource(area)->excelData.areaname;
  };
  const auto before = [](std::int32_t area) {
    return DataStage_AreaBase::Instance()->GetResource(area)->excelData.prev_stage;
  };
  // Builds the text from the stage that opens the area. For lock(102, 100106) it names the area in
  // which stage 100106 lies, then that stage with message 3001001 in brackets, then area 102.
  const auto lock = [&](std::int32_t area, std::int32_t stage) {
    const auto& needed = DataStage_StageBase::Instance()->GetResource(stage)->excelData;
    return Msg(20493, name(needed.area), Format("{0} ({1})", needed.stagename, Msg(3001001)), name(area));
  };
  // Returns the change instead of making it, so a caller within another change needs a second pair
  // of brackets. The grade goes from the client's copy, then OnSet and a step let the open map
  // take that in. The raid case uses forget(0) for this second half, after its setting has
  // changed.
  const auto forget = [this](std::int32_t stage) {
    return [this, stage] {
      UserData::dStageClearGrades->Datas.Remove(stage);
      game.Stack().GetController(game.map)->OnSet({});
      game.Step();
    };
  };
  const auto settling = [] { Tower().nNextResetTime = Account::Now() + 60; };
  const std::string_view seen = "KxGamePopup_FirstStageReward/Continue";
  const auto easiest = [] { UserData::m_nExplore_Difficulty = 1; };
  // The arena case stretches the settling to 7 * 86400 = 604800 seconds, a whole week, so that it
  // does not hang on the day of the test. Its text counts twice that in minutes, 7 * 1440 * 2 =
  // 20160.
  Try({{"an area of the story", {"Story2/AreaButton"}, forget(100106), lock(102, 100106)},
       {"the rune dungeons", {"Runes/AreaButton"}, forget(before(20000)), lock(20000, before(20000))},
       {"the arena", {"Arena/AreaButton"}, forget(before(60000)), lock(60000, before(60000))},
       {"a level", {"Story1/AreaButton", "Level3/tabLock"}, {}, Msg(21328, Msg(90020), name(201), Msg(3001002))},
       {"a stage",
        {"Story2/AreaButton", "m_NextArrow", "m_sStartBtn"},
        [&] { easiest(), forget(100206)(); },
        Msg(20619)},
       {"an area that waits for stars",
        {"Story1/AreaButton", "Level2/tabToggle", seen, "m_sStartBtn"},
        [] { UserData::dStageClearGrades->Datas.Remove(100103); },
        Msg(20620)},
       {"a rift that the server has forgotten",
        {"Rifts/AreaButton", "KxGameScreen_DungeonList/Info"},
        [this] { game.account.lRiftDungeonDatas->Datas.clear(); },
        Msg(20086)},
       {"a tower while its season is settled", towers, settling, Msg(20958, 20)},
       {"a floor then", With(towers, floor), settling, Msg(20958, 20)},
       {"the hard tower before it opens", With(hardTowers, floor),
        [] {
          // Both the present and the best floor are put one short of the opening one, so that
          // neither can open the hard tower.
          Tower().nTowerNormalFloor = Tower().nTowerNormalBestFloor =
              DataMain_Config::GetConfigInt("c_towerhard_open_floor") - 1;
        },
        Msg(23555, DataMain_Config::GetConfigInt("c_towerhard_open_floor"))},
       {"raids that are switched off",
        {"Raid/AreaButton"},
        [this, forget] { Configure("c_lock_raidboss", 1), forget(0)(); },
        Msg(21909)},
       {"the arena while its week is settled",
        {"Arena/AreaButton"},
        [this] { Configure("c_arena_calculate_time", 7 * 86400); },
        Msg(20890, 7 * 1440 * 2)},
       {"no rifts",  // the server opens some for all who can enter them
        {"Rifts/AreaButton"},
        [this, before] {
          // With this grade still there the server would open new rifts in place of the cleared
          // ones. Both changes are made in the account and outlast Restore, so the case stands
          // last.
          game.account.dStageClearGrades->Datas.Remove(before(30000));
          game.account.lRiftDungeonDatas->Datas.clear();
        },
        Msg(20399)}});

  // The day changes for the rest of the test, so this follows the table. The dialog's Ok leads to
  // the lobby and not to the map, where Try would have to end.
  Clock::SetUtc(Account::Now() + 86400);
  game.Touch("Runes/AreaButton");
  EXPECT_EQ(game.Told(), Msg(21526));
  game.Touch("OpTypedPopup/Ok");
  EXPECT_TRUE(game.IsOpen(game.lobby));
}

TEST_F(Barred, AtTheStart) {
  const std::string closed = Msg(20500), usedUp = Msg(21107);
  const auto pickOne = [this] {
    game.EmptyTeam();
    game.Touch("Heroes/HeroItem_000");
  };
  // The expected texts are made while the table is built, before the first change runs. The rune
  // count in the text about full rune slots is therefore the one at the start of the test.
  Try({{"no heroes", With(runes, go), [this] { game.EmptyTeam(); }, Msg(20204)},
       {"an empty place", With(runes, go), pickOne, Msg(20944)},
       {"another copy of a hero in the team", With(raid, {"Heroes/HeroItem_001"}),
        [&] {
          // The first listed hero is now in the team. Giving the second card his HeroID makes it a
          // copy of him, and the step lets the list act on the flag before the card is touched.
          pickOne();
          const auto& listed = game.At(game.start)->Find<HeroItemList>()->listHeroShow;
          listed[1]->HeroID = listed[0]->HeroID;
          listed[1]->isUpdateSlot = true;
          game.Step();
        },
        Msg(20623)},
       {"a rift's entries", With(rift, go), [] { Rift().MyTicketCount = EntriesInto(Rift().AreaIndex); }, usedUp},
       {"a rift that has run out", With(rift, go), [] { Rift().RunoutTime = Account::Now() - 1; }, closed},
       {"a special dungeon's entries", With(special, go), UseUpSpecialDungeon, usedUp},
       {"a special dungeon that has closed", With(special, go), [] { UserData::lGMEventDatas->Datas.clear(); }, closed},
       {"the hard tower's entries", With(With(hardTowers, floor), go),
        [] { Tower().nTowerHardEnterCount = DataMain_Config::GetConfigInt("c_towerhard_repeat_count"); }, usedUp},
       {"the tower's season is settled", With(With(towers, floor), go),
        [] { Tower().nNextResetTime = Account::Now() + 60; }, Msg(20959)},
       {"the tower's season is over", With(With(towers, floor), go),
        [] { Tower().nNextResetTime = Account::Now() - 3600; }, Msg(20960)},
       {"too few for a raid", With(raid, go), pickOne, Msg(93644, 3)},
       {"a raid's tickets", With(raid, go),
        [] { UserData::myUserInfo->MyPoint_BossRaidTicket(DataMain_Config::GetConfigInt("c_bossraid_ticket_max")); },
        usedUp},
       {"no room for runes", With(story, go), [this] { Configure("c_rune_slot_max", 5); },
        Msg(21320, UserData::dInventoryDatas->GetRuneInventoryCount(), 5)},
       {"a full deck", With(story, {"Heroes/HeroItem_000"}), {}, Msg(20625)},
       {"a full deck for a helper", With(story, {"HelpersTab", "Helpers/HeroItem_000/Pick"}), {}, Msg(20625)},
       {"the server's word", With(story, go), [this] { game.account.refusal = 20086; }, Msg(20086)}});

  for (const std::string_view step : story) game.Touch(step);
  // Too few action points bring up a shop instead of a message, so this does not fit the table.
  // Just the client's copy is lowered, and the Restore below must bring it back, or the next start
  // would end in the shop again.
  UserData::sTicketData->AP = 2;
  game.Touch(game.startButton);
  EXPECT_EQ(game.Top(), "KxGamePopup_ItemBuyAp");
  game.BackTo(game.start);

  Restore();
  // The connection is lost on the request to start, and the dialog's Yes has it sent once more.
  game.server.Misbehave(PacketServer::Fault::HangUp);
  game.Touch({game.startButton, "OpTypedPopup/Yes"});
  EXPECT_TRUE(game.AwaitBattle()) << "a lost answer is asked for again; on top is " << game.Top();
}

/// The screens of those modes have their own locks before it, so it is opened here without them.
TEST_F(Barred, AgainstOtherPlayersAndForTheGuild) {
  const struct {
    std::int32_t stage, message;
  } cases[] = {{800101, 20500}, {700100, 22202}, {600100, 20811}};  // Monday's dungeon, no war, no ticket
  UserData::sTicketData->nArenaTicket = 0;
  for (const auto& [stage, message] : cases) {
    ModeScreens::OpenStart(stage, 0);
    game.Touch(game.startButton);
    EXPECT_EQ(game.Told(), Msg(message)) << stage;
    ASSERT_NO_FATAL_FAILURE(game.BackTo(game.map));
  }
  const auto defender = Make<GuildPVPHeroData>();
  defender->sHeroData->HeroID = UserData::dHeroDatas->Datas.begin()->second->HeroID;
  UserData::sMyGuildPVPUserData->sHeroData->Datas.Set(1, defender);
  ModeScreens::OpenStart(700100, 0);
  game.Settle();
  // A full deck has a refusal of its own, which would hide the one wanted here.
  game.EmptyTeam();
  const auto& listed = game.At(game.start)->Find<HeroItemList>()->listHeroShow;
  // The card's name is made from its place in the list: the fifth hero, at index 4, is
  // Heroes/HeroItem_004. The hero must be listed, since the iterator is dereferenced below.
  const auto copy =
      std::ranges::find(listed, defender->sHeroData->HeroID, [](const auto& hero) { return hero->HeroID; });
  const std::string card = Format("Heroes/HeroItem_{0:D3}", copy - listed.begin());
  game.Touch(card);
  EXPECT_EQ(game.Told(), ResManagerMessage::GetMsg("hero_copy_defends"));
  // Until now the defender shared just the HeroID with the listed hero. With his HSN in the
  // defending deck it is the same hero, and the same touch gets another answer.
  UserData::sMyGuildPVPUserData->mGuildPVPDeckData->GetData(70001)->aSlotHeroHSN[0] = (*copy)->HSN;
  game.Touch(card);
  EXPECT_EQ(game.Told(), Msg(22199)) << "he himself";
}

/// The button is dimmed for each of its reasons; asked all the same, it tells which.
TEST_F(Barred, FromRepeating) {
  const std::int32_t opens = DataMain_Config::GetConfigInt("c_button_repeat_battle_open");
  const auto& first = DataStage_StageBase::Instance()->GetResource(opens)->excelData;
  const struct {
    std::int32_t stage;
    std::function<void()> change;
    std::string told;
  } cases[] = {
      {100102, [=] { UserData::dStageClearGrades->Datas.Remove(opens); }, Msg(20907, first.stagename, Msg(3001001))},
      {101101, {}, Msg(21292)},
      {200101, {}, Msg(21447)},
      {900101, UseUpSpecialDungeon, Msg(21665)},
      {500112, {}, Msg(22430)},
      {500113, {}, Msg(22431)}};
  for (const auto& [stage, change, told] : cases) {
    // Unlike in Try, the change comes before the screen is opened, so that the button is already
    // dimmed when it is looked at.
    if (change) change();
    ModeScreens::OpenStart(stage, 0);
    game.Settle();
    EXPECT_FALSE(game.Reachable("RepeatWarBtn")) << stage;
    // A dimmed button cannot be reached by a touch, so its handler is called by name.
    game.Stack().GetController(game.start)->Call("OnButton_RepeatWar");
    EXPECT_EQ(game.Told(), told) << stage;
    Restore();
    game.Back();
  }

  game.Touch({"Story1/AreaButton", "Stage4/SelectButton", "m_sStartBtn", "HelpersTab"});
  const std::string helper = game.FreeHelper(true);
  const RoadGame::Way repeat = {"RepeatWarBtn", "CountLess10", "CountLess10", "KxGamePopup_AutoWarSetting/Start"};
  game.Touch(helper);
  game.Touch(repeat);
  EXPECT_EQ(game.Told(), Msg(21311));
  // Touching the helper a second time takes him out of the team again, which leaves the empty
  // place that is asked about below.
  game.Touch({"OpTypedPopup/Ok", helper});
  game.Touch(repeat);
  game.Touch("OpTypedPopup/Yes");  // with an empty place
  ASSERT_TRUE(game.AwaitBattle()) << game.Top();
  EXPECT_TRUE(StageRules::IsRepeating());
}
}  // namespace
