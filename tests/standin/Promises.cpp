// What a screen shows before a deed is what the account holds after it.
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <set>
#include <vector>

#include "data/general/DataMain_CollectionQuest.h"
#include "data/general/DataMain_Config.h"
#include "data/guild/DataGuild_Guild_Donation.h"
#include "data/guild/DataGuild_Guild_Raid_AddReward.h"
#include "data/guild/DataGuild_Guild_Raid_RewardID.h"
#include "data/hero/MaterialHeroes.h"
#include "data/item/DataItem_Happytime.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Itemdrop.h"
#include "data/item/DataItem_event_Pass.h"
#include "data/item/DataItem_package.h"
#include "data/item/DataItem_shop.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_Arena_Star_Reward.h"
#include "data/quest/DataQuest_MainQuest.h"
#include "data/quest/QuestCategory.h"
#include "data/quest/QuestType.h"
#include "data/stage/DataRaid_RaidBoss_Grade.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "engine/base/Clock.h"
#include "modes/guildwar/GuildWarRules.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/BossRaid.h"
#include "net/records/Decks.h"
#include "net/records/Guild.h"
#include "net/records/GuildDungeon.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Mail.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/records/Rifts.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/records/Values.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "standin/Answers.h"
#include "standin/Habits.h"
#include "standin/world/ArenaWorld.h"
#include "standin/world/Days.h"
#include "standin/world/Errands.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/QuestLedger.h"
#include "standin/world/WarWorld.h"
#include "standin/world/WorldCalendar.h"
#include "tests/standin/Promises.h"

using namespace PacketProtocol;
using namespace PromiseTests;

// For each achievement with a reward, the account is brought to the point where the quest has just
// been fulfilled; then the reward is claimed and the gain compared with the row. Forget comes
// first in each turn, so that what was set up for one quest doesn't serve the next.
TEST_F(Promises, OfQuests) {
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
    const stDataQuest_Achievement& quest = row->excelData;
    if (quest.rewarditem <= 0) continue;
    Forget(account);
    // An earlier quest counts as done when it has a record, so an empty one is enough. Entries of
    // 0 or less name no quest.
    for (const std::int32_t before : quest.pre_quest_condition)
      if (before > 0) account.dOnceQuestDatas->Datas.Set(before, Make<QuestData>());
    QuestLedger::CounterOf(account, *row).Count = quest.require;
    // A challenge is also given its place on the board, slot 1, with the index that is claimed
    // below.
    if (_tagQUESTTYPE(quest.type) == _tagQUESTTYPE::CHALLENGE_MISSION) {
      const auto challenge = Make<ChallengeMissionData>();
      challenge->nSlot = 1;
      challenge->nQuestIndex = quest.index;
      account.dChallengeMissionDatas->Datas.Set(1, challenge);
    }
    Things promised;
    // A count of 0 in the row still means one piece of the main reward.
    AddPromised(promised, quest.rewarditem, std::max(quest.count, 1));
    // Places 1 and 2 are added; place 0 of the sub rewards is left out.
    for (const int i : {1, 2}) AddPromised(promised, quest.sub_reward[i], quest.sub_reward_count[i]);
    Expect(Format("quest {0}", index), promised, [&] { return Ask(account, CI_QuestReward, quest.index); });
  }
}

TEST_F(Promises, OfTheMainQuest) {
  // The quests of all acts are recorded as done beforehand, so nothing but the claims is needed to
  // move on.
  for (const auto& [key, row] : DataQuest_MainQuest::Instance()->GetResEnumerator())
    for (const std::int32_t quest : row->excelData.QuestIndex)
      account.dOnceQuestDatas->Datas.Set(quest, Make<QuestData>());
  // A reference, since each claim moves act and step on and the loop has to see it.
  const CharacterData& me = *account.sCharacterData;
  // The character counts acts and steps from 0, the table from 1: at act 0 and step 4 the next
  // reward is that of act 1, step 5. The loop ends when there is no such row.
  while (const auto row = DataQuest_MainQuest::Instance()->GetResource(me.MainQuestAct + 1, me.MainQuestStep + 1)) {
    Things promised;
    AddPromised(promised, row->excelData.rewardItem, row->excelData.Count);
    Expect(Format("act {0}, step {1}", row->excelData.Act, row->excelData.Step), promised,
           [&] { return Ask(account, CI_MainQuestReward); });
    // A refused claim could leave act and step where they are, and the same row would come up
    // forever.
    if (HasFailure()) break;
  }
}

/// By mail and out of packages comes all that there is.
TEST_F(Promises, OfMailsAndPackages) {
  for (const auto& [id, row] : DataItem_Item::Instance()->GetResEnumerator()) {
    const stDataItem_Item& item = row->excelData;
    const bool isFamily = item.type == static_cast<std::int32_t>(_tagITEMTYPE::RUNE) && item.equipSlot <= 0;
    if (isFamily) continue;  // stands for the runes of a set
    Forget(account);
    EventCalendar::MailGift(account, id, 1, "");
    // The new mail stands at the end of the box, and the claim asks for it by its serial.
    const std::int32_t mail = account.lMailDatas->Datas.back()->MailSN;
    Things enclosed;
    AddPromised(enclosed, id, 1);
    Expect(Format("mail with {0}", id), enclosed, [&] { return Ask(account, CI_MailTakeGift, mail); });
    if (item.system_efx != "Cash_package") continue;
    Things packed;
    // The content of a package is spread over the rows whose type equals place 1 of its effect
    // parameters.
    for (const auto& [key, part] : DataItem_package::Instance()->GetResEnumerator())
      if (part->excelData.Type == item.system_efx_param[1])
        AddPromised(packed, part->excelData.ItemIndex, part->excelData.Count);
    // No package is given here: the one that is used is the one that the mail has just brought.
    InventoryData package;
    package.ItemID = id;
    package.Amount = 1;
    Expect(Format("package {0}", id), packed, [&] { return Ask(account, CI_ItemUse, package); });
  }
}

/// A mail gives one.
TEST_F(Promises, OfSeveralRunesByMail) {
  constexpr std::int32_t rune = 10113, runes = 3;
  // Emptied first, so that an empty box afterwards means that all three mails were taken.
  account.lMailDatas->Datas.clear();
  EventCalendar::MailGift(account, rune, runes, "");
  Expect("their mails", {{rune, runes}}, [&] { return TakeMails() && account.lMailDatas->Datas.empty(); });
}

/// The Nth of a kind on one day asks for its Nth price, whatever was given of the others.
TEST_F(Promises, OfDonations) {
  JoinGuild();
  const auto& donations = DataGuild_Guild_Donation::Instance()->GetResEnumerator();
  const std::int32_t most = DataMain_Config::GetConfigInt("c_guild_donation_single_limit");
  // The kinds take turns because the count is the outer loop. In its second pass each kind has
  // been given once and must ask for entry 1 of its own lists, although all kinds together have
  // been given more often.
  for (std::int32_t nth = 0; nth < most; ++nth)
    for (const auto& [index, row] : donations)
      Expect(Format("donation {0} after {1}", index, nth),
             {{guildPoints, row->excelData.donation_reward_gp},
              {guildExp, row->excelData.donation_reward_gexp},
              {conquestPoints, row->excelData.donation_reward_cp}},
             [&] {
               account.Give(row->listRequireItem[nth], row->listRequireCount[nth]);
               return Ask(account, CI_GuildDonation, index);
             });
  // With a limit of 3 and 4 kinds, 12 promises would have to be kept.
  EXPECT_EQ(kept, most * donations.Count());
  // The first kind has been given as often as the limit allows, so one more is refused.
  EXPECT_FALSE(Ask(account, CI_GuildDonation, donations.At(0).first));
}

TEST_F(Promises, OfTheShop) {
  account.Give(crystals, 1'000'000);
  for (const auto& [id, row] : DataItem_shop::Instance()->GetResEnumerator()) {
    const stDataItem_shop& product = row->excelData;
    constexpr std::int32_t money = 1, guildMoney = 5;
    // Products for guild money are left out, and so are those whose item has no row.
    if (product.money_type == guildMoney || !DataItem_Item::Instance()->GetResource(product.ItemIndex)) continue;
    Forget(account);
    const bool isPaid = product.money_type == money;
    if (!isPaid) account.Give(product.money_type, product.price);
    Things promised;
    // Without a bonus item the bonus is more of the same: 100 with a bonus count of 20 promises
    // 120. With one, the 20 are of the other item and are added below for paid products.
    AddPromised(promised, product.ItemIndex, product.Count + (product.bonus_item > 0 ? 0 : product.bonus_count));
    if (isPaid) AddPromised(promised, product.bonus_item, product.bonus_count);
    const std::string productID = DataItem_shop::Instance()->GetProductID(id);
    // Paid products are bought by their product ID and with a payment number made from the row's
    // id, so no two purchases share one. The others are bought by the row's id, one piece each.
    Expect(Format("product {0}", id), promised, [&] {
      return isPaid ? Ask(account, CI_Purchase, 2, Format("PAY{0}", id), productID, "", "", "")
                    : Ask(account, CI_ItemBuy, id, 1);
    });
  }
}

TEST_F(Promises, OfEventsAndTheSeasonPass) {
  for (const auto& [number, row] : DataItem_Happytime::Instance()->GetResEnumerator()) {
    Things promised;
    AddPromised(promised, row->excelData.happytime_reward, row->excelData.happytime_reward_count);
    // The reward comes by mail, so taking the mails is part of the deed that is measured.
    Expect(Format("happy time {0}", number), promised,
           [&] { return Ask(account, CI_HappyTime, number) && Ask(account, CI_MailTakeGiftAll); });
  }
  constexpr std::int32_t passExp = 909023, premium = 906300;
  // Given once and ahead of all claims, so no experience has to be earned between the levels.
  account.Give(passExp, 1'000'000);
  account.Give(premium, 1);
  for (const auto& [level, row] : DataItem_event_Pass::Instance()->GetResEnumerator())
    for (const std::int32_t isSpecial : {0, 1}) {
      const stDataItem_event_Pass& step = row->excelData;
      Things promised;
      AddPromised(promised, isSpecial ? step.special_reward : step.normal_reward,
                  isSpecial ? step.special_reward_amount : step.normal_reward_amount);
      // The request names the track but not the level. So each claim has to bring the next level
      // of its track, and the rows must come in rising order for the promises to match.
      Expect(Format("season pass, level {0}, {1}", level, isSpecial), promised,
             [&] { return Ask(account, CI_EventDravelPassReward, isSpecial); });
    }
}

TEST_F(Promises, OfMissionsAndTheHeroBook) {
  for (int round = 0; round < 20; ++round) {
    Ask(account, CI_RequestMission_Refresh, 0, 0, 1);
    for (const auto& [slot, mission] : account.dRequestMissionDatas->Datas) {
      // A time of 1 is long past, so the mission is finished without waiting.
      mission->nCompleteTime = 1;
      // Even rounds set the rate to 0 and odd ones to 100, so that chance has no part in whether
      // the big reward comes.
      mission->nGetBigRaewardRate = round % 2 * 100;
      Forget(account);
      Things promised;
      AddPromised(promised, mission->nNormalRewardID, mission->nNormalRewardAmount);
      if (round % 2) AddPromised(promised, mission->nBigRewardID, mission->nBigRewardCount);
      Expect(Format("mission {0}", mission->nRequestIndex), promised,
             [&] { return Ask(account, CI_RequestMission_GetReward, slot); });
    }
  }
  // The steps of a collection are claimed in rising order, each for the reward at its own place in
  // the row's lists.
  for (const auto& [id, row] : DataMain_CollectionQuest::Instance()->GetResEnumerator())
    for (std::int32_t step = 0; step < DataMain_CollectionQuest::QuestCount; ++step) {
      Things promised;
      AddPromised(promised, row->listRewardItemID[step], row->listRewardItemValue[step]);
      Expect(Format("collection {0}, step {1}", id, step), promised,
             [&] { return Ask(account, CI_HeroCollectionReward, id, step); });
    }
}

TEST_F(Promises, OfACompanionInTheFirstLesson) {
  constexpr std::int32_t callOfFriends = 2, friendPoints = 8;
  // Sixty rounds, each begun without heroes: the first four calls have to bring four different
  // ones who can fight.
  for (; kept < 60; ++kept) {
    account.dHeroDatas->Datas.Clear();
    account.Give(friendPoints, 100'000);
    std::set<std::int32_t> companions;
    while (companions.size() < 4) {
      ASSERT_TRUE(Ask(account, CI_HeroGacha, callOfFriends, 1, 0));
      // The newest hero has the highest serial and so stands last in the list.
      const std::int32_t heroID = std::prev(account.dHeroDatas->Datas.end())->second->HeroID;
      ASSERT_FALSE(UtilFunction::IsExceptionHero(heroID, true, true, true)) << heroID << " can't fight";
      // A hero who comes twice ends the test at once; the loop doesn't simply draw again.
      ASSERT_TRUE(companions.insert(heroID).second) << heroID << " has come before";
    }
  }
}

TEST_F(Promises, OfSomebodySpecialInTheFirstCallOfTen) {
  constexpr std::int32_t callOfCrystals = 1;
  // One call of ten could bring a high grade by luck, so the promise is tried forty times.
  for (; kept < 40; ++kept) {
    // Counters and heroes are both cleared, which makes each round a first call again.
    account.dOnceQuestValueDatas->Datas.Clear();
    account.dHeroDatas->Datas.Clear();
    account.Give(_tagITEMID::GEM, 100'000);
    ASSERT_TRUE(Ask(account, CI_HeroGacha, callOfCrystals, 10, 0));
    ASSERT_TRUE(
        std::ranges::any_of(account.dHeroDatas->Datas, [](const auto& hero) { return hero.second->StarGrade >= 4; }));
  }
}

/// As the client reads the cards of its opponents.
TEST_F(Promises, OfTheArena) {
  for (int round = 0; round < 8; ++round) {
    World::AdvanceArena(account);
    World::DrawOpponents(account);
    for (std::int32_t slot = 1; slot <= 4; ++slot) {
      // Copied before the fight, so that stars and rank are those on which the promise rests,
      // whatever the victory does to the originals.
      ArenaData arena;
      ArenaMatchUserData opponent;
      CopyAsSent(account.sArenaData, &arena);
      CopyAsSent(*account.sArenaMatchUserDatas->Datas.Find(slot), &opponent);
      Things promised;
      // Without a reward row for his rank the player is promised no honour.
      Add(promised, honour, arena._findArenaRankReward ? arena._findArenaRankReward->excelData.win_honor_count : 0);
      Add(promised, crystals, opponent._NPC_Reward_Count);
      // A star reward is due when the victory reaches its threshold. With 8 stars and 3 to win,
      // the rows for 9, 10 and 11 are paid; the one for 8 was due earlier, and the one for 12 has
      // to wait.
      for (const auto& [index, row] : DataQuest_Arena_Star_Reward::Instance()->GetResEnumerator())
        if (arena.nArenaStar < row->excelData.require &&
            row->excelData.require <= arena.nArenaStar + opponent.nRewardArenaStar)
          AddPromised(promised, row->excelData.rewarditem, row->excelData.count);
      account.Give(_tagITEMID::ARENA_TICKET, 1);
      Ask(account, CI_Arena_Start, slot, opponent.nDefenderCSN, 0, DeckData());
      Expect(Format("round {0}, opponent {1}", round, slot), promised,
             [&] { return Ask(account, CI_Arena_Result, *won, ValueDatas(), 0, 0, 0, 0); });
    }
  }
}

/// Twice each: the first victory has a reward of its own.
TEST_F(Promises, OfStages) {
  for (const auto& [index, stage] : DataStage_StageBase::Instance()->GetResEnumerator()) {
    const auto area = DataStage_AreaBase::Instance()->GetResource(stage->excelData.area);
    using enum AreaModeType;
    constexpr std::array modes = {Explore, RuneDungeon, RiftDungeon, AwakenDungeon, SpecialDungeon};
    // Stages without an area are passed over, and so are other modes; the tower, for one, has its
    // own test below.
    if (!area || std::ranges::count(modes, area->eAreaModeType) == 0) continue;
    const stResData_Stage& row = stage->excelData;
    std::vector<OneOf> draws;
    // Each entry of draws is a set of which one thing has to come.
    if (row.reward_id > 0) draws.push_back(DropsOf(row.reward_id));
    OneOf shown;
    for (const std::int32_t item : stage->lStageRewardID)
      if (item > 0) shown.insert(KeyOf(item));
    // An empty set would be a draw that nothing can fulfil.
    if (!shown.empty()) draws.push_back(shown);
    for (int victory = 1; victory <= 2; ++victory) {
      Things promised;
      Add(promised, experience, row.exp_reward);
      Add(promised, silver, row.silver_reward);
      // Asked anew before each victory: the first one leaves a grade for the stage, so the second
      // is promised no first reward.
      if (!account.dStageClearGrades->GetData(index)) Add(promised, row.first_reward_id, row.first_reward_count);
      ExpectOfStage(Format("stage {0}, victory {1}", index, victory), index, 0, promised, draws);
    }
  }
}

TEST_F(Promises, OfTheTower) {
  // The season comes first, as its month picks rewards and monsters from the lists of the floors.
  ModeWorld::TurnTowerSeason(account);
  const TowerStageData& tower = *account.sTowerStageData;
  for (const auto& [index, area] : DataStage_AreaBase::Instance()->GetResEnumerator()) {
    if (area->eAreaModeType != AreaModeType::TowerDungeon) continue;
    // Each tower is begun from the ground and then climbed floor by floor, so what was reached in
    // the one before doesn't count.
    account.sTowerStageData->nTowerNormalFloor = account.sTowerStageData->nTowerHardFloor = 0;
    for (std::int32_t number = 1; number <= area->excelData.start_stage_vol; ++number) {
      // The numbers begin one above start_stage: if that is 1000, floor 1 has row 1001. Gaps are
      // passed over.
      const auto floor = DataStage_Tower_Floor::Instance()->GetResource(area->excelData.start_stage + number);
      if (!floor) continue;
      Things promised;
      Add(promised, experience, floor->excelData.reward_exp);
      Add(promised, silver, floor->excelData.reward_silver);
      Add(promised, floor->listStageRewardDrawInfo[tower.nTowerCurrentMonth],
          floor->listStageRewardDrawCountInfo[tower.nTowerCurrentMonth]);
      // What is fought is the month's stage from the floor's list, not the floor's own row number.
      ExpectOfStage(Format("tower {0}, floor {1}", index, number),
                    floor->listStageMonsterInfo[tower.nTowerCurrentMonth], 0, promised);
    }
  }
}

/// The finder is rewarded when it closes, or the guild that opened it.
TEST_F(Promises, OfRifts) {
  Habits::closedRifts.TakeFirstWay();
  constexpr std::int32_t somebody = 3501;
  JoinGuild();
  for (const auto& [index, area] : DataStage_AreaBase::Instance()->GetResEnumerator()) {
    const stResData_Area& told = area->excelData;
    if (area->eAreaModeType != AreaModeType::RiftDungeon || told.rift_first_reward_id <= 0) continue;
    // Each rift is played three times: found by the player, found by somebody else, and opened by
    // the player's guild without a finder.
    for (const auto& [finder, guild] :
         {std::pair{Account::character, 0}, {somebody, 0}, {0, account.sGuildData->GuildSN}}) {
      const auto rift = Make<RiftDungeonData>();
      rift->RID = account.NewSerial();
      rift->FinderCSN = finder;
      rift->GuildSN = guild;
      rift->AreaIndex = index;
      // Open for 60 seconds, which is enough for the fight. The clock then moves on by 61, so that
      // the rift has closed.
      rift->RunoutTime = Account::Now() + 60;
      account.lRiftDungeonDatas->SetData(rift);
      won->nStageIndex = told.start_stage;
      won->nRID = rift->RID;
      account.sTicketData->AP = 1000;
      Ask(account, CI_StartExploreStage, told.start_stage, rift->RID, DeckData());
      Ask(account, CI_ExploreStageResult, *won, ValueDatas(), 0, 0, 0, "");
      Clock::SetUtc(Clock::UtcSeconds() + 61);
      Things promised;
      // A rift that somebody else found brings the player nothing at its closing, though he has
      // fought in it.
      if (finder != somebody) Add(promised, told.rift_first_reward_id, told.rift_first_reward_count);
      if (finder != somebody) Add(promised, told.rift_join_reward_id, told.rift_join_reward_count);
      // Mails from before the closing don't belong to its reward.
      account.lMailDatas->Datas.clear();
      Expect(Format("rift {0}, found by {1}", index, finder), promised, [&] {
        // The closed rift is settled on a request, so the list is asked for before the mails are
        // taken.
        Ask(account, CI_RiftList);
        return TakeMails();
      });
    }
  }
}

TEST_F(Promises, OfRaids) {
  for (const auto& [key, row] : DataRaid_RaidBoss_Grade::Instance()->GetResEnumerator()) {
    const stDataRaid_RaidBoss_Grade& grade = row->excelData;
    BossRaidResultData score;
    score.nDungeonElement = grade.raidboss_type;
    std::vector<OneOf> chests;
    // As many groups give a chest as the grade's amount says: of four groups with an amount of 2,
    // the first two count.
    for (const std::int32_t group : grade.raidboss_grade_reward)
      if (std::ssize(chests) < grade.raidboss_grade_reward_amount) chests.push_back(DropsOf(group));
    // Both ends of the range are tried, since the lowest and the highest score alike belong to the
    // grade.
    for (const std::int32_t reached : {grade.raidboss_grade_min, grade.raidboss_grade_max}) {
      score.nDungeonScore = reached;
      Expect(
          Format("raid {0}, score {1}", key, reached), {},
          [&] { return Ask(account, CI_BossRaid_Result, *won, ValueDatas(), 0, 0, 0, "", score, 0); }, chests);
    }
  }
}

/// Silver is seen to fall over beaten enemies where their area has a rate for it.
TEST_F(Promises, OfSilverThatFalls) {
  constexpr std::int32_t fallen = 100'000, story = 100101, arena = 600100, war = 700100, raid = 120101, gate = 800101,
                         tryOut = 999999999;
  JoinGuild();
  if (account.lOtherGuildPVPUserDatas->Datas.empty()) World::BeginWar(account);
  // One result serves all six fights, with only the stage changed in between. It names an opponent
  // of the war because that fight looks for him by number.
  won->nRID = account.lOtherGuildPVPUserDatas->Datas.front()->nCSN;
  won->nGetMonsterRewardSilver = fallen;
  World::AdvanceArena(account);
  World::DrawOpponents(account);
  account.Give(_tagITEMID::ARENA_TICKET, 1);
  // Taken from slot 1, the slot that the arena fight names when it starts.
  const std::int32_t opponent = (*account.sArenaMatchUserDatas->Datas.Find(1))->nDefenderCSN;
  const auto endStage = [&] { return Ask(account, CI_ExploreStageResult, *won, ValueDatas(), 0, 0, 0, ""); };
  // The fights are kept as functions, since each may run only after its stage has been written
  // into the result and the silver before it was counted.
  const std::pair<std::int32_t, std::function<bool()>> battles[] = {
      {story, [&] { return Ask(account, CI_StartExploreStage, story, 0, DeckData()) && endStage(); }},
      {tryOut, endStage},
      {gate, [&] { return Ask(account, CI_GuildDungeonResult, *won, 0, 0, 0, 0); }},
      {raid,
       [&] { return Ask(account, CI_BossRaid_Result, *won, ValueDatas(), 0, 0, 0, "", BossRaidResultData(), 0); }},
      {war, [&] { return Ask(account, CI_GuildPVP_Result, *won, 0, 0, 0, GuildPVPDeckData()); }},
      {arena, [&] {
         return Ask(account, CI_Arena_Start, 1, opponent, 0, DeckData()) &&
                Ask(account, CI_Arena_Result, *won, ValueDatas(), 0, 0, 0, 0);
       }}};
  for (const auto& [stage, fight] : battles) {
    SCOPED_TRACE(stage);
    const auto row = DataStage_StageBase::Instance()->GetResource(stage);
    const auto area = DataStage_AreaBase::Instance()->GetResource(row->excelData.area);
    won->nStageIndex = stage;
    const std::int32_t before = account.Amount(silver);
    ASSERT_TRUE(fight());
    // Stages may pay silver of their own, so the gain isn't compared exactly: it must be 100000 or
    // more where the area has a rate, and less where it has none.
    EXPECT_EQ(account.Amount(silver) - before >= fallen, area->excelData.silver_reward_rate > 0);
    ++kept;
  }
}

/// For each round that is fought, more for some, and once a week for the first victory and every third round. The
/// screen tells where a run begins: six rounds below last week's best, later three below this week's.
TEST_F(Promises, OfTheGuildDungeon) {
  constexpr std::int32_t dungeon = 800101, week = 2, score = static_cast<std::int32_t>(_tagITEMID::GUILD_DUNGEON_SCORE);
  JoinGuild();
  // Without any record the first run has to begin at round 1.
  account.mMyGuildDungeonDatas->Datas.Clear();
  const stResData_Stage& stage = DataStage_StageBase::Instance()->GetResource(dungeon)->excelData;
  const std::int32_t bonus = DataMain_Config::GetConfigInt("c_guild_dungeon_additional_bonus_guildpoint");
  // Rounds begin at 1, so 0 is free to mark the change of week.
  constexpr std::int32_t nextWeek = 0;
  won->nStageIndex = dungeon;
  std::int32_t best = 0;
  // There is a bonus every ten.
  for (const auto& [begun, reached, bonuses] :
       {std::array{1, 12, 1}, {9, 30, 3}, {27, 28, 0}, {nextWeek, 0, 0}, {24, 23, 0}, {20, 31, 2}}) {
    if (begun == nextWeek) {
      // The week in between is opened but not played. The best of 30 has to outlast it, as the
      // next run begins at 30 - 6 = 24.
      for (int turns = 0; turns < 2; ++turns) {  // with a week that is missed
        Clock::SetUtc(Clock::UtcSeconds() + 7 * 86400);
        World::OpenDungeonsOfWeek(account);
      }
      best = 0;
      continue;
    }
    // Both ends count: 9 to 30 makes 22 rounds, with a bonus at 10, 20 and 30. A run that begins
    // at 24 and is lost at once has reached 23, which makes 0.
    const std::int32_t fought = reached - begun + 1;
    const auto known = account.mMyGuildDungeonDatas->GetData(1);
    // After a best of 12 this week the next run begins at 12 - 3 = 9, and after 30 at 27.
    EXPECT_EQ(known ? known->GetStartRound(known->nEnterCount) : 1, begun);
    Things promised;
    Add(promised, guildExp, fought * stage.exp_reward);
    Add(promised, guildPoints, fought * stage.silver_reward + bonuses * bonus);
    // Also due for the run from 24 that reaches only 23: the rounds below its start count as
    // reached, and its score is 23.
    if (best == 0) Add(promised, stage.first_reward_id, stage.first_reward_count);
    Add(promised, score, reached - best);
    std::vector<OneOf> extras;
    // Rounds up to this week's best don't pay again: with a best of 12 and 30 reached, the rows
    // from 13 to 30 count.
    for (const auto& [round, row] : DataGuild_Guild_Raid_AddReward::Instance()->GetMultiKeyEnumerator(dungeon))
      if (best < round && round <= reached)
        extras.push_back(
            {DataGuild_Guild_Raid_RewardID::Instance()->GetResource(row->listWeekRewardData[week])->excelData.itemid});
    Ask(account, CI_GuildStartDungeon, dungeon, 0, DeckData());
    won->nRound = reached;
    Expect(
        Format("up to round {0}", reached), promised,
        [&] { return Ask(account, CI_GuildDungeonResult, *won, 0, 0, 0, week); }, extras);
    // A weaker run doesn't lower the best: after 30, reaching 28 leaves it at 30, and the week's
    // rewards are still counted from there.
    best = std::max(best, reached);
  }
}

/// As the client reads the opponents; then what the end of the war brings.
TEST_F(Promises, OfTheGuildWar) {
  JoinGuild();
  if (account.lOtherGuildPVPUserDatas->Datas.empty()) World::BeginWar(account);
  // Only the health at the start is set here. The next test also sets the one at the end, for a
  // defence that stays unhurt.
  for (EndGameHeroUnitData& fallen : won->aMonsterHeroData->aUnitDatas) fallen.nStartHP = 100;
  for (const Ptr<GuildPVPUserData>& opponent : account.lOtherGuildPVPUserDatas->Datas) {
    Things promised;
    // Worked out before the fight, from the opponent as he stands then.
    Add(promised, guildPoints, GuildWar::PointsForDefeating(*opponent));
    won->nRID = opponent->nCSN;
    Expect(Format("opponent with {0}", opponent->nTotalPower), promised,
           [&] { return Ask(account, CI_GuildPVP_Result, *won, 0, 0, 0, GuildPVPDeckData()); });
  }
  // The whole length of the war passes, so it is over, with each opponent attacked and beaten
  // before that.
  Clock::SetUtc(Clock::UtcSeconds() + DataMain_Config::GetConfigInt("c_guildwar_alltime"));
  account.lMailDatas->Datas.clear();
  // Asking for the guild settles the war, and its reward then waits in the mails.
  Expect("victory",
         {{conquestPoints, DataMain_Config::GetConfigInt("c_guildwar_reward_guild_win1")},
          {guildPoints, DataMain_Config::GetConfigInt("c_guildwar_reward_guild_win2")}},
         [&] { return Ask(account, CI_MyGuildInfo) && TakeMails(); });
}

/// Its result shows what is left of the defence, which is no place for what the others have done meanwhile.
TEST_F(Promises, OfAnAttackInTheGuildWar) {
  JoinGuild();
  won->eResult = _tagGAME_RESULT_TYPE::LOSE;
  // Start and end are equal, so the attack has done no damage.
  for (EndGameHeroUnitData& unhurt : won->aMonsterHeroData->aUnitDatas) unhurt.nStartHP = unhurt.nEndHP = 100;
  // A new war for each of five opponents, since each turn moves the clock close to the end of the
  // war.
  for (std::size_t i = 0; i < 5; ++i) {
    World::BeginWar(account);
    const Ptr<GuildPVPUserData> opponent = account.lOtherGuildPVPUserDatas->Datas.at(i);
    won->nRID = opponent->nCSN;
    // Nine tenths of the war pass, which leaves the others time to attack but doesn't end it. The
    // product comes first, as 9 / 10 alone would be 0 in whole numbers.
    Clock::SetUtc(Clock::UtcSeconds() + DataMain_Config::GetConfigInt("c_guildwar_alltime") * 9 / 10);
    Expect("an attack without damage", {},
           [&] { return Ask(account, CI_GuildPVP_Result, *won, 0, 0, 0, GuildPVPDeckData()); });
    // Without attacks by the others the next check would prove nothing.
    EXPECT_GT(account.calendar->warAttacks, 0);
    // The opponent has to be as whole as the player's own result says, whatever the others did in
    // the meantime.
    EXPECT_EQ(opponent->nAllTotalHPGauge, 100);
    // The attacks of the others and the player's own must stand in order of time, though all are
    // written down late.
    EXPECT_TRUE(
        std::ranges::is_sorted(account.lGuildPVPBattleRecordDatas->Datas, {}, &GuildPVPUserResultData::tBattleTime));
  }
}

/// The calendars show what each day brings; it comes by mail.
TEST_F(Promises, OfLoginDays) {
  constexpr std::int32_t day = 86400, cycle = 28;
  using enum _tagQUESTCATEGORY;
  account.dOnceQuestValueDatas->Datas.Clear();
  account.sCharacterData->DailyInitGMTime = Account::Now() - 100 * day;  // he has been away
  // Two days more than the cycle, so that the calendars are seen to begin again.
  for (std::int32_t login = 1; login <= cycle + 2; ++login) {
    account.lMailDatas->Datas.clear();
    const bool hasRewardOfRow = Days::Turn(account).hasRewardOfRow;
    EXPECT_EQ(account.dRequestMissionDatas->Datas.Count(), Errands::missionSlots) << "the board is never empty";
    // A copy, because each of the three categories empties the box when it takes its mails.
    const auto mails = account.lMailDatas->Datas;
    for (const auto& [category, reason] : {std::pair{TOTAL_LOGIN, "Your gift of the day."},
                                           {CONSECUTIVE_LOGIN, "For coming day after day."},
                                           {TOTAL_LOGIN_WELCOMBACK, "Welcome back!"}}) {
      const auto counter =
          account.dOnceQuestValueDatas->GetData(Net::GetQuestValueKey(static_cast<std::int32_t>(category), 0, 0, 0, 0));
      // The count runs on while the calendar goes round: login 28 shows day 28, and login 29 shows
      // day 1, as (29 - 1) % 28 + 1 is 1. Without a counter the day is 0.
      std::int32_t today = counter ? (counter->Count - 1) % cycle + 1 : 0;
      if (category == CONSECUTIVE_LOGIN) {
        EXPECT_EQ(counter->Count, login) << "though the event begins anew";
        // The days in a row keep their place in Flow, not in the count. On a login without such a
        // reward the day is 0.
        today = hasRewardOfRow ? counter->Flow : 0;
      }
      Forget(account);
      Things promised;
      for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
        const stDataQuest_Achievement& gift = row->excelData;
        if (gift.category != static_cast<std::int32_t>(category) || gift.flow != today) continue;
        AddPromised(promised, gift.rewarditem, gift.count);
        for (const int i : {1, 2}) AddPromised(promised, gift.sub_reward[i], gift.sub_reward_count[i]);
      }
      account.lMailDatas->Datas = mails;
      // A mail's text tells which calendar sent it, so only the mails of this category stay to be
      // taken.
      std::erase_if(account.lMailDatas->Datas, [&](const auto& mail) { return mail->Context != reason; });
      Expect(Format("login {0}: {1}", login, reason), promised, [&] { return TakeMails(); });
    }
    // Exactly one day, so that the row of logins isn't broken.
    Clock::SetUtc(Clock::UtcSeconds() + day);
  }
}

/// Whatever is refused costs nothing.
TEST_F(Promises, OfThingsThatCannotBeUsed) {
  for (const auto& [id, row] : DataItem_Item::Instance()->GetResEnumerator()) {
    constexpr std::int32_t firstGood = 900000;
    if (id < firstGood) continue;
    Forget(account);
    account.Give(id, 1);
    const Things before = Held(account);
    InventoryData thing;
    thing.ItemID = id;
    thing.Amount = 1;
    // There are two ways of being refused: an answer that says no, and a handler that finds the
    // request too short because it wants more fields. Both go on to the checks below, while an
    // accepted use is skipped.
    try {
      if (Ask(account, CI_ItemUse, thing, -1)) continue;
    } catch (const DecodeError&) {  // it wants to be told more
    }
    ++kept;
    // Nothing may have been gained, and the thing itself must still be there in the same amount.
    EXPECT_EQ(Gained(before, account), Things()) << id;
    EXPECT_EQ(account.Amount(id), AmountOf(id, before)) << id;
  }
}
