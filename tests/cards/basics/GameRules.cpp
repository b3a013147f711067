/*
 * Exercises rules that allow or refuse an action: room for runes and heroes, heroes already bound
 * elsewhere, modes, stage progress, tickets, quests and the change of day. Each test writes the
 * rows and config values it needs, fills the shared UserData records, calls the rule and compares
 * its result. Where a rule also talks to the player, AskedScreens hands over what was asked
 * through Take, and Yes or Close then answers it. Many steps build on the state left by earlier
 * ones, so their order within a test matters.
 */
#include "cards/rules/GameRules.h"

#include <gtest/gtest.h>

#include "core/settings/Region.h"
#include "core/time/ServerTime.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/stage/DataStage_AreaBase.h"
#include "net/records/BossRaid.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/records/Inventory.h"
#include "net/records/Missions.h"
#include "net/records/StageProgress.h"
#include "net/session/UserData.h"
#include "support/AskedScreens.h"
#include "support/TableFile.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;
using namespace UtilFunction;

namespace {
// Serial numbers run from 1 to count and serve as the keys, so calling it again overwrites the
// same heroes instead of adding more.
void OwnHeroes(std::int32_t count) {
  for (std::int32_t hsn = 1; hsn <= count; ++hsn) {
    const auto hero = Make<HeroData>();
    hero->HSN = hsn;
    UserData::dHeroDatas->Datas.Set(hsn, hero);
  }
}
// Stores the record under the stage index, so a second call for a stage replaces its stars.
void Clear(std::int32_t stage, std::int32_t stars) {
  const auto clear = Make<StageClearGrade>();
  clear->nStageIndex = stage;
  clear->nTotalStar = stars;
  UserData::dStageClearGrades->Datas.Set(stage, clear);
}
}  // namespace

TEST(GameRules, ThereIsRoomForSoManyRunes) {
  AskedScreens app;
  const ConfigValues values({{"c_rune_slot_max", 10}});
  const TableFile texts("MessageData_StringTable", R"([{"StringKey":"21320","English":"{0} of {1} runes"}])");
  const TableFile items("DataItem_Item",
                        R"([{"index":5,"checkRuneMax":0},{"index":6,"checkRuneMax":3},{"index":7,"type":2}])");
  for (std::int32_t isn = 1; isn <= 4; ++isn) {
    const auto rune = Make<InventoryData>();
    rune->ISN = isn;
    rune->ItemID = 7;
    rune->sRuneData->ISN = isn;
    // Looks up the item row by ItemID, so it has to come after that field is set.
    rune->FindBaseData();
    UserData::dInventoryDatas->Datas.Set(isn, rune);
  }
  // The limits in the cases below are worked out from exactly 4 runes, so nothing further is worth
  // checking if this count is off.
  ASSERT_EQ(UserData::dInventoryDatas->GetRuneInventoryCount(), 4);
  constexpr struct {
    std::int32_t item, each, times;
    // With 4 of 10 places taken, 6 more fit. Item 6 brings 3 each time: twice makes 4 + 6 = 10 and
    // fits, three times makes 13 and does not. Item 5 brings no runes, so its amounts are ignored,
    // and the unknown item 999 counts by each times times, where 6 fits and 7 does not.
    bool isTooMany;
  } cases[] = {{5, 99, 9, false}, {6, 99, 2, false}, {6, 0, 3, true}, {999, 6, 1, false}, {999, 7, 1, true}};
  for (const auto& c : cases) {
    EXPECT_EQ(CheckMaxRuneInventory(c.item, c.each, c.times), c.isTooMany) << c.item << " " << c.each;
    EXPECT_EQ(app.Take(), c.isTooMany ? "question 4 of 10 runes" : "");
  }
  // Answers the question left by the last case. Agreeing leads to the rune popup only if the
  // defender is among the owned heroes, which is set up just below.
  app.Yes();
  EXPECT_EQ(app.Take(), "") << "the leader is not there";
  OwnHeroes(1);
  UserData::sCharacterData->DefenderHero = 1;
  CheckMaxRuneInventory(999, 7, 1);
  app.Take();
  app.Yes();
  EXPECT_EQ(app.Take(), "KxGamePopup_HeroRune");
}

TEST(GameRules, RoomForHeroesIsForSale) {
  AskedScreens app;
  const ConfigValues values({{"c_unit_slot_max", 60},
                             {"c_unit_slot_start", 50},
                             {"c_unit_slot_extend_price", 300},
                             {"c_unit_slot_extend_no", 5}});
  const TableFile texts("MessageData_StringTable", R"([{"StringKey":"20064","English":"{0} more, {1} of {2}"},
      {"StringKey":"21185","English":"too poor"},{"StringKey":"20441","English":"no more"}])");
  OwnHeroes(50);
  constexpr struct {
    std::int32_t limit;
    const char* asked;
  } cases[] = {{51, ""}, {50, "price 5 more, 50 of 50: 0"}, {46, "price 5 more, 50 of 46: 0"}, {60, ""}};
  for (const auto& c : cases) {
    UserData::sCharacterData->HeroInventorySlotLimitCount = c.limit;
    // The result is true exactly when the player was asked something, so a caller can stop on true
    // without showing a message of its own.
    EXPECT_EQ(CheckMaxHeroInventory(0, 1, 1), *c.asked != 0) << c.limit;
    EXPECT_EQ(app.Take(), c.asked);
  }
  UserData::sCharacterData->HeroInventorySlotLimitCount = 55;
  EXPECT_TRUE(CheckMaxHeroInventory(0, 6, 1));
  // Five places beyond the starting 50 at 300 each make 1,500.
  EXPECT_EQ(app.Take(), "price 5 more, 50 of 55: 1,500");
  // One short of the price, so agreeing brings up the refusal instead of a purchase.
  UserData::myUserInfo->MyPoint_Silver(1499);
  app.Yes();
  EXPECT_EQ(app.Take(), "question too poor");
  // At the configured maximum of 60 nothing more is for sale: 50 + 11 heroes do not fit, and a
  // plain notice takes the place of the price question.
  UserData::sCharacterData->HeroInventorySlotLimitCount = 60;
  EXPECT_TRUE(CheckMaxHeroInventory(0, 11, 1));
  EXPECT_EQ(app.Take(), "notice no more");
}

// Reasons are added from the weakest to the strongest, and each new one must hide those before it.
// From strongest to weakest the results are 4 for too low a level and 3 for a hero used in the
// boss raid, both in that mode, then 1 for the defender, 2 for a mission, the arena deck 60001 and
// the guild war deck 70001. A free hero gives 0.
TEST(GameRules, HeroesAreBoundForTheFirstReasonThatHolds) {
  const EmptyAccount account;
  const ConfigValues values({{"c_raidboss_hero_use_overlap_disable", 0}});
  const TableFile raid("DataRaid_RaidBoss_Config",
                       R"([{"raidboss_indexkey":"hero_select_condition","raidboss_config_1":50}])");
  const auto hero = Make<HeroShowData>();
  EXPECT_EQ(IsDeckHero(nullptr, true), 0);
  EXPECT_EQ(IsDeckHero(hero, true), 0) << "an empty place";
  hero->HSN = 9;
  hero->HeroID = 1001;
  hero->Level = 50;
  EXPECT_EQ(IsDeckHero(hero, true), 0);
  // GetData on the deck collection yields a usable deck even when none is stored, as the arena
  // step below relies on, so the check must look without creating one.
  EXPECT_EQ(UserData::sCharacterData->mStageDeckData->Datas.Count(), 0) << "asking makes no deck";

  UserData::sMyGuildPVPUserData->mGuildPVPDeckData->GetData(70001)->aSlotHeroHSN[3] = 9;
  EXPECT_EQ(IsDeckHero(hero, true), 70001);
  const Ptr<DeckData> arena = UserData::sCharacterData->mStageDeckData->GetData(60001);
  // Index 4 is the fifth slot and is ignored, so the weaker guild war deck still answers until
  // index 3 is filled.
  arena->aSlotHero[4].nSlotHSN = 9;
  EXPECT_EQ(IsDeckHero(hero, true), 70001) << "only four slots count";
  arena->aSlotHero[3].nSlotHSN = 9;
  EXPECT_EQ(IsDeckHero(hero, true), 60001);
  hero->RequestMissionStatus = 1;
  // With false as the second argument the mission status is skipped, and the deck beneath it shows
  // again.
  EXPECT_EQ(IsDeckHero(hero, false), 60001);
  EXPECT_EQ(IsDeckHero(hero, true), 2);
  UserData::sCharacterData->DefenderHero = 9;
  EXPECT_EQ(IsDeckHero(hero, true), 1);
  const auto used = Make<BossRaidDeckUseData>();
  used->nHeroID = 1001;
  used->UseCount = 1;
  UserData::dBossRaidDeckUseDatas->SetData(used);
  // The recorded raid use has no effect until the hero is shown for the boss raid mode two lines
  // on.
  EXPECT_EQ(IsDeckHero(hero, true), 1);
  hero->eAreaModeType = AreaModeType::BossRaidDungeon;
  EXPECT_EQ(IsDeckHero(hero, true), 3);
  // The table asks for level 50: exactly 50 passed above, and 49 now outranks even the earlier
  // raid use.
  hero->Level = 49;
  EXPECT_EQ(IsDeckHero(hero, true), 4);
  // UserData is shared by the whole program, so the record of used heroes is replaced with an
  // empty one for later tests.
  UserData::dBossRaidDeckUseDatas = Make<BossRaidDeckUseDatas>();
}

TEST(GameRules, ModesHaveTheirLeaderSkillsAndRepeats) {
  const TableFile skills("DataHero_SkillBase", R"([{"id":1,"leaderskill_mode":1},{"id":2,"leaderskill_mode":2},
      {"id":3,"leaderskill_mode":99},{"id":4,"leaderskill_mode":7}])");
  constexpr std::int32_t modes[] = {1, 2, 3, 4, 5, 7, 8, 9, 10, 11, 12};
  // Collects the modes that accept a skill into one string, so a single comparison shows both
  // missing and surplus modes.
  const auto allowed = [&](std::int32_t skill) {
    std::string names;
    for (const std::int32_t mode : modes)
      if (GetLeaderSkillMode(DataHero_SkillBase::Instance()->GetResource(skill), static_cast<AreaModeType>(mode)))
        names += Format("{0} ", mode);
    return names;
  };
  EXPECT_EQ(allowed(1), "2 3 4 5 8 9 12 ");
  EXPECT_EQ(allowed(2), "7 10 ");
  // A leaderskill_mode of 99 applies in every listed mode, whereas the 7 of skill 4 matches none
  // of them.
  EXPECT_EQ(allowed(3), "1 2 3 4 5 7 8 9 10 11 12 ");
  // Skill 99 has no row, so the rule must also cope with a null skill. The joined text is empty
  // only if both skills are refused everywhere.
  EXPECT_EQ(allowed(4) + allowed(99), "");

  std::string repeats;
  for (const std::int32_t mode : modes) {
    const auto area = Make<DataStage_AreaBaseRow>();
    area->eAreaModeType = static_cast<AreaModeType>(mode);
    if (checkRepeatWarMode(area)) repeats += Format("{0} ", mode);
  }
  EXPECT_EQ(repeats, "1 2 3 4 5 9 ");
}

TEST(GameRules, FindTheLeaderOfAStage) {
  Harness app;
  const TableFile stages("DataStage_StageBase", R"([{"Index":101,"roundgroup_id":5,"roundgroup_vol":2,"monsterlv":10,
      "monsterstargrade":3},{"Index":102,"roundgroup_id":9},{"Index":103,"roundgroup_id":6,"roundgroup_vol":1}])");
  const TableFile rounds("DataStage_Roundgroup", R"([{"roundgroup_Index":5,"roundgroup_round":2,"monstergroup_id":7},
      {"roundgroup_Index":6,"roundgroup_round":1,"monstergroup_id":77}])");
  const TableFile groups("DataStage_StageMonsterGroupBase", R"([{"group_index":7,"mon_leader":2,"mon_01_id":1,
      "mon_02_id":3001,"mon_02_grade":1,"mon_02_lv":5}])");
  const TableFile heroes("DataHero_HeroBase", R"([{"id":3001,"type":2}])");
  HeroData leader;
  // Stage 101 names round group 5 and round 2, which leads to monster group 7, whose leader is its
  // second monster, 3001. The stage adds its own values to the monster's: level 5 + 10 = 15 and
  // grade 1 + 3 = 4.
  GetStageLeaderHero(101, leader);
  EXPECT_EQ(leader.HeroID, 3001);
  EXPECT_EQ(leader.Level, 15);
  EXPECT_EQ(leader.StarGrade, 4);
  EXPECT_TRUE(leader.heroBaseData);
  // The next three calls break the chain one link later each time: no stage, no round, no monster
  // group. Each logs its own number and the keys it searched for.
  GetStageLeaderHero(1, leader);
  EXPECT_TRUE(app.Logged("GetStageLeaderHero() #1, nStageIndex=1"));
  GetStageLeaderHero(102, leader);
  EXPECT_TRUE(app.Logged("#2, nStageIndex=102, sStageBase.roundgroup_id=9, sStageBase.roundgroup_vol=0"));
  GetStageLeaderHero(103, leader);
  EXPECT_TRUE(app.Logged("#3, nStageIndex=103, sRoundgroupBase.monstergroup_id=77"));
  // Failed lookups leave the hero passed in untouched, so the leader of stage 101 is still there.
  EXPECT_EQ(leader.HeroID, 3001);
}

TEST(GameRules, StarsAndStagesOpenTheWay) {
  AskedScreens app;
  const TableFile areas("DataStage_AreaBase", R"([{"area_index":1,"difficulty":1,"start_stage":101,"start_stage_vol":2},
      {"area_index":2,"difficulty":2,"area_open_3star":1},{"area_index":3,"difficulty":3,"area_open_3star":4},
      {"area_index":4,"start_stage_vol":0}])");
  const TableFile texts("MessageData_StringTable", R"([{"StringKey":"20907","English":"first {0}, {1}"}])");
  const TableFile stages("DataStage_StageBase", R"([{"Index":101,"stagename":"the ford","difficulty":1},
      {"Index":102,"difficulty":8}])");
  const TableFile difficulties("DataStage_Difficulty", R"([{"difficulty_index":1,"difficulty_name":"easy"}])");
  const ConfigValues values({{"c_button_lobby_summon_open", 101}});

  // Area 3 depends on area 4, which has no stages, so the condition holds at once. Area 1 names no
  // area to depend on, and that counts as not cleared.
  EXPECT_TRUE(CheckAllClearArea(3)) << "there is nothing to clear";
  EXPECT_FALSE(CheckAllClearArea(1)) << "opens with no area";
  // Stage 0 stands for no requirement, and so passes without any record.
  EXPECT_TRUE(CheckGame_StageClear(0, 1));
  EXPECT_TRUE(CheckGame_StageClear(102, 1)) << "of no known difficulty";
  // The last argument decides whether the player is told: 0 refuses silently, 1 also raises a
  // toast naming the stage and its difficulty.
  EXPECT_FALSE(CheckGame_StageClear(101, 0));
  EXPECT_EQ(TakeToast(), "");
  EXPECT_FALSE(CheckGame_StageClear(101, 1));
  EXPECT_EQ(TakeToast(), "first the ford, easy");

  EXPECT_TRUE(CheckGame_OpenGacha(true)) << "without a tutorial";
  // Static, because the finder below is a plain function pointer and its lambda cannot capture a
  // local object.
  static struct : TutorialDirector {
    bool IsTutorialComplete(std::int32_t index) const override { return index == done; }
    std::int32_t done = 0;
  } director;
  // Keeps the previous finder so that it can be put back; otherwise later tests would go on using
  // this director.
  const auto before = std::exchange(TutorialDirector::Find, []() -> TutorialDirector* { return &director; });
  EXPECT_FALSE(CheckGame_OpenGacha(false));
  EXPECT_EQ(app.Take(), "");
  EXPECT_FALSE(CheckGame_OpenGacha(true));
  EXPECT_EQ(app.Take(), "notice first the ford, easy");
  // A completed tutorial 50201 opens the summons even though stage 101 has not been cleared yet.
  director.done = 50201;
  EXPECT_TRUE(CheckGame_OpenGacha(true));
  TutorialDirector::Find = before;

  Clear(101, 3);
  Clear(102, 2);
  EXPECT_TRUE(CheckGame_StageClear(101, 0));
  // Difficulty 2 contains area 2, which needs three stars on the stages of area 1. That area
  // starts at 101 and has two stages, so the 2 stars on 102 still hold it back.
  EXPECT_FALSE(DifficultyCheckAllClearArea(2));
  Clear(102, 3);
  EXPECT_TRUE(DifficultyCheckAllClearArea(2));
}

TEST(GameRules, TicketsOfferHeroesThePlayerHad) {
  const EmptyAccount account;
  const TableFile items("DataItem_Item", R"([{"index":1,"system_efx":"Cash_select","system_efx_param1":600001},
      {"index":2,"system_efx":"Cash_exist_select_hero","system_efx_param1":600001},
      {"index":3,"system_efx":"Cash_exist_random_hero","system_efx_param1":600002},
      {"index":11,"system_efx":"Cash_hero","system_efx_param1":1001},
      {"index":12,"system_efx":"Cash_hero","system_efx_param1":1001}])");
  const TableFile drops("DataItem_Itemdrop", R"([{"reward_group":600001,"reward_num":1,"reward_itemidx":99},
      {"reward_group":600001,"reward_num":2,"reward_itemidx":11}])");
  const TableFile heroes("DataHero_HeroBase", R"([{"id":1001,"type":1}])");
  // Items 11 and 12 both give hero 1001, and the first match is returned; a hero without such an
  // item gives 0.
  EXPECT_EQ(GetCashHeroItembyHeroID(1001), 11);
  EXPECT_EQ(GetCashHeroItembyHeroID(1002), 0);
  EXPECT_FALSE(checkHadHero(99));
  // Item 1 picks from the same group but does not require an earlier hero, so it passes with an
  // empty book. Item 2 does require one and must wait until 1001 is recorded.
  EXPECT_TRUE(checkHadHero(1));
  EXPECT_FALSE(checkHadHero(2));
  const auto known = Make<HeroBookData>();
  known->HeroID = 1001;
  UserData::dHeroBookDatas->SetData(known);
  EXPECT_TRUE(checkHadHero(2));
  // Group 600002 has no drop rows, so a filled book does not help item 3.
  EXPECT_FALSE(checkHadHero(3));
}

TEST(GameRules, ChallengesAskWhatTheServerDrew) {
  const EmptyAccount account;
  const TableFile quests("DataQuest_Achievement",
                         R"([{"index":1,"type":50,"require":10},{"index":2,"type":1,"require":20}])");
  const auto require = [](std::int32_t quest) {
    return GetQuestRequire(DataQuest_Achievement::Instance()->GetResource(quest));
  };
  EXPECT_EQ(require(1), 10);
  for (const std::int32_t quest : {1, 2}) {
    const auto mission = Make<ChallengeMissionData>();
    mission->nSlot = mission->nQuestIndex = quest;
    mission->nRequire = 3;
    UserData::dChallengeMissionDatas->SetData(mission);
  }
  // Only the quest of type 50 takes its requirement from the mission, 3 instead of the table's 10.
  // Quest 2 has a mission too but keeps its own 20, and a missing quest gives 0.
  EXPECT_EQ(require(1), 3);
  EXPECT_EQ(require(2), 20);
  EXPECT_EQ(require(3), 0);
}

TEST(GameRules, DaysBeginInTheRegion) {
  AskedScreens app;
  const TableFile texts("MessageData_StringTable", R"([{"StringKey":"1","English":"1"}])");
  SetRegion_Server("kr");
  Clock::SetUtc(DateTime(2024, 5, 10, 14, 59).seconds);  // a Friday; in the region nearly midnight
  // The area is 80000 plus the weekday: Friday gives 80005, and three days later Monday gives
  // 80001.
  EXPECT_EQ(GetGuildDungeonArea(0), 80005);
  EXPECT_EQ(GetGuildDungeonArea(3), 80001);
  // Marks the daily data as updated on the current regional day, so the check stays quiet until
  // that day ends.
  UserData::m_SendDailyUpdateTime = GetNowGmTimeAddHour(0, GetResionOffSetTime());
  EXPECT_FALSE(CheckDailyDataUpdateGotoLobby(21526));
  // One minute later it is Saturday midnight at UTC+9: no guild dungeon area is open, and the
  // daily data is out of date.
  Clock::SetUtc(DateTime(2024, 5, 10, 15).seconds);
  EXPECT_EQ(GetGuildDungeonArea(0), 0);
  EXPECT_TRUE(CheckDailyDataUpdateGotoLobby(21526));
  EXPECT_EQ(app.Take(), "notice 21526");
  // The move to the other screen waits until the notice is closed.
  app.Close();
  EXPECT_EQ(app.Take(), "screen KxGameScreen02");
  ForgetRegion();
}
