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
#include "standin/world/QuestLedger.h"

namespace {

// --- Days

void UpdateValue(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();    // platform
  request.DecodeStr();  // the account at the platform
  CharacterData& character = *account.sCharacterData;
  const auto [isNewDay, isNewWeek, hasRewardOfRow] = Days::Turn(account);
  answer (*account.sIndicatorData) (*account.lRiftDungeonDatas) (*account.lGMEventDatas)(*account.lNoticeDatas);
  answer.Encode1(isNewDay);
  answer.Encode1(isNewWeek);
  if (isNewDay) {
    answer (*account.lBannerDatas) (*account.dDailyQuestDatas)(*account.dDailyQuestValueDatas);
    answer (*account.dOnceQuestValueDatas) (*account.dChallengeMissionDatas)(*account.lPromotionMissionData);
    answer(*character.lItemDrawDatas);
    answer.Encode4(hasRewardOfRow ? 1 : 0);
  }
  if (isNewWeek) {
    answer (*account.dWeeklyQuestDatas)(*account.dWeeklyQuestValueDatas);
  }
  answer (*account.sMyGuildPVPGuildData)(*account.sMyGuildPVPMatchData);
}

// --- Quests

/// The client has counted what the player did in them.
void SendQuestData(Account& account, InPacket& request, OutPacket& answer) {
  QuestValueDatas values;
  request(values);
  for (const auto& [key, value] : values.Datas) account.dOnceQuestValueDatas->Datas.Set(key, value);
  answer(values);
}

/// Milestones ask for other quests to be done.
void CountRewarded(Account& account, const stDataQuest_Achievement& quest) {
  using enum _tagQUESTCATEGORY;
  constexpr std::pair<_tagQUESTTYPE, _tagQUESTCATEGORY> milestones[] = {
      {_tagQUESTTYPE::DAILY_QUEST, QUEST_CLEAR_DAILY},
      {_tagQUESTTYPE::ONCE_QUEST, QUEST_CLEAR_ONCE},
      {_tagQUESTTYPE::GUILD_QUEST, QUEST_CLEAR_GUILD}};
  for (const auto& [type, category] : milestones)
    if (quest.type == std::int32_t(type) && quest.category != std::int32_t(category) && quest.reveal > 0)
      QuestLedger::Count(account, category);
}

/// Whoever asks has done the quest.
void QuestReward(Account& account, InPacket& request, OutPacket& answer) {
  const auto row = DataQuest_Achievement::Instance()->GetResource(request.Decode4());
  if (!row || row->excelData.rewarditem <= 0) throw Refusal(notPossible);
  const stDataQuest_Achievement& quest = row->excelData;
  const auto type = _tagQUESTTYPE(quest.type);
  const bool isDaily = type == _tagQUESTTYPE::DAILY_QUEST, isWeekly = type == _tagQUESTTYPE::GUILD_QUEST;
  QuestDatas& done = isDaily    ? *account.dDailyQuestDatas
                     : isWeekly ? *account.dWeeklyQuestDatas
                                : *account.dOnceQuestDatas;
  QuestValueDatas& values = isDaily    ? *account.dDailyQuestValueDatas
                            : isWeekly ? *account.dWeeklyQuestValueDatas
                                       : *account.dOnceQuestValueDatas;
  if (done.Datas.Has(quest.index)) throw Refusal(notPossible);

  QuestData record;
  record.QuestIndex = quest.index;
  record.CompleteDate = Account::Now();
  if (type == _tagQUESTTYPE::CHALLENGE_MISSION) {
    for (const auto& [slot, mission] : account.dChallengeMissionDatas->Datas)
      if (mission->nQuestIndex == quest.index) mission->nCompleteDate = record.CompleteDate;
  } else {
    done.Datas.Set(quest.index, record.Clone());
  }
  QuestValueData value(row->valueKey);
  const Ptr<QuestValueData>* counted = values.Datas.Find(row->valueKey);
  value.Count = std::max(quest.require, counted ? (*counted)->Count : 0);
  value.Flow = std::max(quest.flow, counted ? (*counted)->Flow : 0);
  values.Datas.Set(value.Key, value.Clone());
  CountRewarded(account, quest);

  answer(record)(value);
  answer.Encode4(quest.rewarditem);
  account.Reward(quest.rewarditem, std::max(quest.count, 1), answer);
  InventoryDatas more;
  for (const int i : {1, 2}) {
    if (quest.sub_reward[i] <= 0) continue;
    const Ptr<InventoryData> item = account.Give(quest.sub_reward[i], quest.sub_reward_count[i]);
    more.Datas.Set(item->ISN > 0 ? item->ISN : -i, item);
  }
  answer(more);
}

void MainQuestReward(Account& account, InPacket&, OutPacket& answer) {
  std::int32_t &act = account.sCharacterData->MainQuestAct, &step = account.sCharacterData->MainQuestStep;
  const auto row = DataQuest_MainQuest::Instance()->GetResource(act + 1, step + 1);
  if (!row) throw Refusal(notPossible);
  if (!DataQuest_MainQuest::Instance()->GetResource(act + 1, ++step + 1)) {
    ++act;
    step = 0;
  }
  answer.Encode4(act);
  answer.Encode4(step);
  answer.Encode4(row->excelData.rewardItem);
  account.Reward(row->excelData.rewardItem, row->excelData.Count, answer);
}

void TutorialComplete(Account& account, InPacket& request, OutPacket& answer) {
  TutorialCompleteDatas completed;
  request(completed);
  for (const Ptr<TutorialCompleteData>& tutorial : completed.Datas) account.lTutorialCompleteDatas->SetData(tutorial);
  answer(*account.lTutorialCompleteDatas);
}

const Answers quests = {{PacketProtocol::CI_UpdateValue, UpdateValue, Answers::Begins::Nothing},
                        {PacketProtocol::CI_SendQuestData, SendQuestData},
                        {PacketProtocol::CI_QuestReward, QuestReward},
                        {PacketProtocol::CI_MainQuestReward, MainQuestReward},
                        {PacketProtocol::CI_TutorialComplete, TutorialComplete, Answers::Begins::Nothing}};
}  // namespace
