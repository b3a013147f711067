/*
 * Handles the turn of the day, the counters and rewards of quests, and finished tutorials. The
 * counters come from the client through SendQuestData or from the ledger; a reward request checks
 * them, records the quest as done and only then hands out the items. UpdateValue lets Days::Turn
 * renew the account first and then sends what a new day or week has changed. All handlers work on
 * the same account records, so what one stores the next one finds.
 */
#include <algorithm>

#include "core/time/ServerTime.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_MainQuest.h"
#include "data/quest/QuestType.h"
#include "net/records/Account.h"
#include "net/records/Banners.h"
#include "net/records/BossRaid.h"
#include "net/records/GuildWar.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/records/Tutorials.h"
#include "standin/Answers.h"
#include "standin/world/Days.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/QuestLedger.h"

namespace {
// For a reward that exists but is not yet earned; one that does not exist is refused with
// notPossible.
constexpr std::int32_t notFulfilled = 29701;

// --- Days

void UpdateValue(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();    // platform
  request.DecodeStr();  // the account at the platform
  CharacterData& character = *account.sCharacterData;
  // Must come before anything is written, since the lists below are those that the new day or week
  // may have renewed.
  const auto [isNewDay, isNewWeek, hasRewardOfRow] = Days::Turn(account);
  ModeWorld::RenewRifts(account);
  answer(account.CountNews());
  ModeWorld::RiftsFor(account).EncodeData(answer);
  answer(*EventCalendar::Listed(account));
  answer(*account.lNoticeDatas);
  answer.Encode1(isNewDay);
  answer.Encode1(isNewWeek);
  // The two flags written above tell the client which of the following blocks to expect. Each
  // block is sent only with its flag, and the two guild records come in any case.
  if (isNewDay) {
    answer(*account.lBannerDatas);
    answer(*account.dDailyQuestDatas);
    answer(*account.dDailyQuestValueDatas);
    answer(*account.dOnceQuestValueDatas);
    answer(*account.dChallengeMissionDatas);
    answer(*account.lPromotionMissionData);
    answer(*character.lItemDrawDatas);
    answer.Encode4(hasRewardOfRow ? 1 : 0);
  }
  if (isNewWeek) {
    answer(*account.dWeeklyQuestDatas);
    answer(*account.dWeeklyQuestValueDatas);
  }
  answer(*account.sMyGuildPVPGuildData);
  answer(*account.sMyGuildPVPMatchData);
}

// --- Quests

/// The client has counted what the player did in them.
void SendQuestData(Account& account, InPacket& request, OutPacket& answer) {
  QuestValueDatas values;
  request(values);
  // The client's number replaces the stored one and is not added: 7 after 5 leaves 7. Keys that
  // were not sent keep their values.
  for (const auto& [key, value] : values.Datas) account.dOnceQuestValueDatas->Datas.Set(key, value);
  answer(values);
}

void QuestReward(Account& account, InPacket& request, OutPacket& answer) {
  const auto row = DataQuest_Achievement::Instance()->GetResource(request.Decode4());
  if (!row || row->excelData.rewarditem <= 0) throw Refusal(notPossible);
  if (!QuestLedger::IsRewardDue(account, *row)) throw Refusal(notFulfilled);
  const stDataQuest_Achievement& quest = row->excelData;
  QuestData record;
  record.QuestIndex = quest.index;
  record.CompleteDate = Account::Now();
  // A challenge keeps its date in its own mission; other quests are filed among the rewarded ones.
  // The answer carries the record in both cases.
  if (_tagQUESTTYPE(quest.type) == _tagQUESTTYPE::CHALLENGE_MISSION)
    account.dChallengeMissionDatas->GetDataByQuestIndex(quest.index)->nCompleteDate = record.CompleteDate;
  else
    QuestLedger::Rewarded(account, *row).Datas.Set(quest.index, record.Clone());
  QuestValueData& counter = QuestLedger::CounterOf(account, *row);
  // The flow only rises: a counter at 3 stays there when a quest of flow 2 is rewarded.
  counter.Flow = std::max(counter.Flow, quest.flow);
  QuestLedger::CountRewarded(account, *row);

  // The reward itself may count for the quest, and the client stores this counter behind its own count of that.
  OutPacket reward(PacketProtocol::CI_Init);
  reward.Reset();
  // Paid into a packet of its own, so that counter, a reference, is written below with whatever
  // the reward added to it. A count of 0 still gives one item.
  account.Reward(quest.rewarditem, std::max(quest.count, 1), reward);
  InventoryDatas more;
  for (const int i : {1, 2}) {
    if (quest.sub_reward[i] <= 0) continue;
    const Ptr<InventoryData> item = account.Give(quest.sub_reward[i], quest.sub_reward_count[i]);
    // Items without an ISN of their own would all share one key and overwrite each other, so they
    // are filed under -1 and -2.
    more.Datas.Set(item->ISN > 0 ? item->ISN : -i, item);
  }
  answer(record)(counter);
  answer.Encode4(quest.rewarditem);
  answer.EncodeBuffer(reward.Written().data(), static_cast<std::uint32_t>(reward.Written().size()));
  answer(more);
}

void MainQuestReward(Account& account, InPacket&, OutPacket& answer) {
  std::int32_t &act = account.sCharacterData->MainQuestAct, &step = account.sCharacterData->MainQuestStep;
  // Act and step count what is done, while the table counts from 1: act 0 and step 2 look up row
  // 1, 3.
  const auto row = DataQuest_MainQuest::Instance()->GetResource(act + 1, step + 1);
  if (!row) throw Refusal(notPossible);
  for (const std::int32_t quest : row->excelData.QuestIndex)
    if (quest > 0 && !account.dOnceQuestDatas->Datas.Has(quest)) throw Refusal(notFulfilled);
  // Moves on by one step, or to the start of the next act if this one has no further row. After
  // step 5 of 5 in the first act the stored pair is 1, 0.
  if (!DataQuest_MainQuest::Instance()->GetResource(act + 1, ++step + 1)) {
    ++act;
    step = 0;
  }
  answer.Encode4(act);
  answer.Encode4(step);
  // The row is still that of the step just finished, although act and step have moved on.
  answer.Encode4(row->excelData.rewardItem);
  account.Reward(row->excelData.rewardItem, row->excelData.Count, answer);
}

void TutorialComplete(Account& account, InPacket& request, OutPacket& answer) {
  TutorialCompleteDatas completed;
  request(completed);
  for (const Ptr<TutorialCompleteData>& tutorial : completed.Datas) account.lTutorialCompleteDatas->SetData(tutorial);
  // The whole list goes back, not only the tutorials that were just sent.
  answer(*account.lTutorialCompleteDatas);
}

const Answers quests = {{PacketProtocol::CI_UpdateValue, UpdateValue, Answers::Begins::Nothing},
                        {PacketProtocol::CI_SendQuestData, SendQuestData},
                        {PacketProtocol::CI_QuestReward, QuestReward},
                        {PacketProtocol::CI_MainQuestReward, MainQuestReward},
                        {PacketProtocol::CI_TutorialComplete, TutorialComplete, Answers::Begins::Nothing}};
}  // namespace
