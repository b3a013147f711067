// What a screen shows before a deed is what the account holds after it.
#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <vector>

#include "data/general/DataMain_CollectionQuest.h"
#include "data/hero/MaterialHeroes.h"
#include "data/item/DataItem_Happytime.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_event_Pass.h"
#include "data/item/DataItem_package.h"
#include "data/item/DataItem_shop.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_Arena_Star_Reward.h"
#include "data/quest/DataQuest_MainQuest.h"
#include "data/quest/QuestType.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Mail.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/records/Values.h"
#include "net/requests/Requests.h"
#include "standin/Answers.h"
#include "standin/world/ArenaWorld.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/QuestLedger.h"
#include "support/ServerHarness.h"

using namespace PacketProtocol;

namespace {
constexpr std::int32_t silver = static_cast<std::int32_t>(_tagITEMID::SILVER),
                       crystals = static_cast<std::int32_t>(_tagITEMID::GEM),
                       honour = static_cast<std::int32_t>(_tagITEMID::HONORPOINT),
                       experience = static_cast<std::int32_t>(_tagITEMID::PLAYEREXP);

using Things = std::map<std::int32_t, std::int64_t>;  // by item; a hero has his number below 0

void Add(Things& things, std::int32_t itemID, std::int32_t amount) {
  if (itemID <= 0 || amount <= 0) return;
  const auto item = DataItem_Item::Instance()->GetResource(itemID);
  const bool isHero = item && item->excelData.system_efx == "Cash_hero";
  things[isHero ? -item->excelData.system_efx_param[1] : itemID] += amount;
}

Things Held(const Account& account) {
  Things things;
  for (const auto& [serial, entry] : account.dInventoryDatas->Datas) {
    const auto item = DataItem_Item::Instance()->GetResource(entry->ItemID);
    const bool isRune = item && item->excelData.type == static_cast<std::int32_t>(_tagITEMTYPE::RUNE);
    EXPECT_EQ(isRune, entry->sRuneData->ISN != 0) << entry->ItemID << " is half a rune";
    things[entry->ItemID] += entry->Amount;
  }
  for (const auto& [hsn, hero] : account.dHeroDatas->Datas) ++things[-hero->HeroID];
  using enum _tagITEMID;
  for (const _tagITEMID counter : {AP, ARENA_TICKET, PLAYEREXP, GUILDEXP, GUILD_DUNGEON_SCORE})
    things[static_cast<std::int32_t>(counter)] += account.Amount(counter);
  return things;
}

/// What has come since; what is gone was the price.
Things Gained(const Things& before, const Account& account) {
  Things gained;
  for (const auto& [item, amount] : Held(account)) {
    const auto had = before.find(item);
    if (const std::int64_t more = amount - (had == before.end() ? 0 : had->second); more > 0) gained[item] = more;
  }
  return gained;
}

/// Without a line in between. False: it was refused.
template <class... Fields>
bool Ask(Account& account, ECLIENTINTER request, const Fields&... fields) {
  const OutPacket asked = Net::Request(request, fields...);
  OutPacket answer(request);
  InPacket read({asked.Written().begin(), asked.Written().end()});
  read.Decode2();
  try {
    Answers::Find(request)->answer(account, read, answer);
    return true;
  } catch (const Refusal&) {
    return false;
  }
}

struct Promises : testing::Test {
  Promises() {
    account.Give(experience, 50'000'000);  // a level more would bring action points
    account.sTicketData->AP = 1000;
  }
  /// `deed` must be granted, and bring just that.
  void Expect(const std::string& name, const Things& promised, const std::function<bool()>& deed) {
    SCOPED_TRACE(name);
    const Things before = Held(account);
    if (!deed()) return;
    ++kept;
    EXPECT_EQ(Gained(before, account), promised);
  }
  void TearDown() override { EXPECT_GT(kept, 0) << "nothing was tried"; }

  /// Things that last some days are there or not.
  static void Forget(Account& account) {
    std::vector<std::int32_t> timed;
    for (const auto& [serial, entry] : account.dInventoryDatas->Datas)
      if (entry->ExpireTime > 0) timed.push_back(serial);
    for (const std::int32_t serial : timed) account.dInventoryDatas->Datas.Remove(serial);
  }
  static void AddPromised(Things& things, std::int32_t itemID, std::int32_t amount) {
    const auto item = DataItem_Item::Instance()->GetResource(itemID);
    constexpr std::int32_t timed = 2;
    Add(things, itemID, item && item->excelData.limitType == timed ? std::min(amount, 1) : amount);
  }

  ServerHarness app;
  Account& account = app.account;
  int kept = 0;
};
}  // namespace

TEST_F(Promises, OfQuests) {
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
    const stDataQuest_Achievement& quest = row->excelData;
    if (quest.rewarditem <= 0) continue;
    Forget(account);
    for (const std::int32_t before : quest.pre_quest_condition)
      if (before > 0) account.dOnceQuestDatas->Datas.Set(before, Make<QuestData>());
    QuestLedger::CounterOf(account, *row).Count = quest.require;
    if (_tagQUESTTYPE(quest.type) == _tagQUESTTYPE::CHALLENGE_MISSION) {
      const auto challenge = Make<ChallengeMissionData>();
      challenge->nSlot = 1;
      challenge->nQuestIndex = quest.index;
      account.dChallengeMissionDatas->Datas.Set(1, challenge);
    }
    Things promised;
    AddPromised(promised, quest.rewarditem, std::max(quest.count, 1));
    for (const int i : {1, 2}) AddPromised(promised, quest.sub_reward[i], quest.sub_reward_count[i]);
    Expect(Format("quest {0}", index), promised, [&] { return Ask(account, CI_QuestReward, quest.index); });
  }
}

TEST_F(Promises, OfTheMainQuest) {
  for (const auto& [key, row] : DataQuest_MainQuest::Instance()->GetResEnumerator())
    for (const std::int32_t quest : row->excelData.QuestIndex)
      account.dOnceQuestDatas->Datas.Set(quest, Make<QuestData>());
  const CharacterData& me = *account.sCharacterData;
  while (const auto row = DataQuest_MainQuest::Instance()->GetResource(me.MainQuestAct + 1, me.MainQuestStep + 1)) {
    Things promised;
    AddPromised(promised, row->excelData.rewardItem, row->excelData.Count);
    Expect(Format("act {0}, step {1}", row->excelData.Act, row->excelData.Step), promised,
           [&] { return Ask(account, CI_MainQuestReward); });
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
    const std::int32_t mail = account.lMailDatas->Datas.back()->MailSN;
    Things enclosed;
    AddPromised(enclosed, id, 1);
    Expect(Format("mail with {0}", id), enclosed, [&] { return Ask(account, CI_MailTakeGift, mail); });
    if (item.system_efx != "Cash_package") continue;
    Things packed;
    for (const auto& [key, part] : DataItem_package::Instance()->GetResEnumerator())
      if (part->excelData.Type == item.system_efx_param[1])
        AddPromised(packed, part->excelData.ItemIndex, part->excelData.Count);
    InventoryData package;
    package.ItemID = id;
    package.Amount = 1;
    Expect(Format("package {0}", id), packed, [&] { return Ask(account, CI_ItemUse, package); });
  }
}

TEST_F(Promises, OfTheShop) {
  account.Give(crystals, 1'000'000);
  for (const auto& [id, row] : DataItem_shop::Instance()->GetResEnumerator()) {
    const stDataItem_shop& product = row->excelData;
    constexpr std::int32_t money = 1, guildMoney = 5;
    if (product.money_type == guildMoney || !DataItem_Item::Instance()->GetResource(product.ItemIndex)) continue;
    Forget(account);
    const bool isPaid = product.money_type == money;
    if (!isPaid) account.Give(product.money_type, product.price);
    Things promised;
    AddPromised(promised, product.ItemIndex, product.Count + (product.bonus_item > 0 ? 0 : product.bonus_count));
    if (isPaid) AddPromised(promised, product.bonus_item, product.bonus_count);
    const std::string productID = DataItem_shop::Instance()->GetProductID(id);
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
    Expect(Format("happy time {0}", number), promised,
           [&] { return Ask(account, CI_HappyTime, number) && Ask(account, CI_MailTakeGiftAll); });
  }
  constexpr std::int32_t passExp = 909023, premium = 906300;
  account.Give(passExp, 1'000'000);
  account.Give(premium, 1);
  for (const auto& [level, row] : DataItem_event_Pass::Instance()->GetResEnumerator())
    for (const std::int32_t isSpecial : {0, 1}) {
      const stDataItem_event_Pass& step = row->excelData;
      Things promised;
      AddPromised(promised, isSpecial ? step.special_reward : step.normal_reward,
                  isSpecial ? step.special_reward_amount : step.normal_reward_amount);
      Expect(Format("season pass, level {0}, {1}", level, isSpecial), promised,
             [&] { return Ask(account, CI_EventDravelPassReward, isSpecial); });
    }
}

TEST_F(Promises, OfMissionsAndTheHeroBook) {
  for (int round = 0; round < 20; ++round) {
    Ask(account, CI_RequestMission_Refresh, 0, 0, 1);
    for (const auto& [slot, mission] : account.dRequestMissionDatas->Datas) {
      mission->nCompleteTime = 1;
      mission->nGetBigRaewardRate = round % 2 * 100;
      Forget(account);
      Things promised;
      AddPromised(promised, mission->nNormalRewardID, mission->nNormalRewardAmount);
      if (round % 2) AddPromised(promised, mission->nBigRewardID, mission->nBigRewardCount);
      Expect(Format("mission {0}", mission->nRequestIndex), promised,
             [&] { return Ask(account, CI_RequestMission_GetReward, slot); });
    }
  }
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
  for (; kept < 60; ++kept) {
    account.dHeroDatas->Datas.Clear();
    account.Give(friendPoints, 100);
    ASSERT_TRUE(Ask(account, CI_HeroGacha, callOfFriends, 1, 0));
    for (const auto& [hsn, hero] : account.dHeroDatas->Datas)
      ASSERT_FALSE(UtilFunction::IsExceptionHero(hero->HeroID, true, true, true)) << hero->HeroID << " can't fight";
  }
}

/// As the client reads the cards of its opponents.
TEST_F(Promises, OfTheArena) {
  const auto result = Make<BattleResultData>();
  result->eResult = _tagGAME_RESULT_TYPE::WIN;
  for (int round = 0; round < 8; ++round) {
    World::AdvanceArena(account);
    World::DrawOpponents(account);
    for (std::int32_t slot = 1; slot <= 4; ++slot) {
      ArenaData arena;
      ArenaMatchUserData opponent;
      CopyAsSent(account.sArenaData, &arena);
      CopyAsSent(*account.sArenaMatchUserDatas->Datas.Find(slot), &opponent);
      Things promised{{silver, 500}};
      Add(promised, honour, arena._findArenaRankReward ? arena._findArenaRankReward->excelData.win_honor_count : 0);
      Add(promised, crystals, opponent._NPC_Reward_Count);
      for (const auto& [index, row] : DataQuest_Arena_Star_Reward::Instance()->GetResEnumerator())
        if (arena.nArenaStar < row->excelData.require &&
            row->excelData.require <= arena.nArenaStar + opponent.nRewardArenaStar)
          AddPromised(promised, row->excelData.rewarditem, row->excelData.count);
      account.Give(_tagITEMID::ARENA_TICKET, 1);
      Ask(account, CI_Arena_Start, slot, opponent.nDefenderCSN, 0, DeckData());
      Expect(Format("round {0}, opponent {1}", round, slot), promised,
             [&] { return Ask(account, CI_Arena_Result, *result, ValueDatas(), 0, 0, 0, 0); });
    }
  }
}
