/*
 * Joins the table of quests with the account's records into what quest screens show. Listed
 * filters the table by type, reveal flag, category and level, then asks ShowDataOf about each row
 * that is left; a null answer drops the row, and the rest are sorted by status. Smaller helpers
 * read counters, fill reward cards and switch tabs. Only SetProgress keeps state, so the other
 * functions read the records anew on each call.
 */
#include "lobby/quests/QuestViews.h"

#include <algorithm>
#include <vector>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameRules.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestCategory.h"
#include "data/quest/QuestType.h"
#include "engine/widgets/Toggle.h"
#include "net/records/Account.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/requests/QuestCount.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;

namespace {

// Pairs compare by their first number, so fulfilled quests (0) precede those in progress (1) and
// the remaining statuses (2). Within a rank the negated date puts later challenges first: dates 50
// and 80 become -50 and -80, and -80 sorts ahead. Quests without a mission record go by ascending
// index.
std::pair<std::int32_t, std::int32_t> PlaceInList(const Ptr<QuestData>& quest) {
  const std::int32_t rank = quest->eStatus == _tagQUESTSTATUS::CLEAR      ? 0
                            : quest->eStatus == _tagQUESTSTATUS::PROGRESS ? 1
                                                                          : 2;
  const auto mission = UserData::dChallengeMissionDatas->GetDataByQuestIndex(quest->QuestIndex);
  return {rank, mission ? -mission->nRegDate : quest->QuestIndex};
}
}  // namespace

Ptr<QuestData> QuestViews::ShowDataOf(std::int32_t questIndex) {
  using enum _tagQUESTTYPE;
  const auto row = DataQuest_Achievement::Instance()->GetResource(questIndex);
  if (!row) return nullptr;
  const stDataQuest_Achievement& quest = row->excelData;
  const auto type = _tagQUESTTYPE(quest.type);
  const Net::QuestProgress progress = Net::ProgressOf(quest.type);
  const Ptr<QuestValueData> counter = Net::CounterOf(progress.values, row->valueKey);
  const auto data = Make<QuestData>();
  data->QuestIndex = questIndex;
  data->QuestType = quest.type;
  data->Category = quest.category;
  data->Count = counter->Count;
  data->Flow = counter->Flow;
  if (type == CHALLENGE_MISSION) {
    const auto mission = UserData::dChallengeMissionDatas->GetDataByQuestIndex(questIndex);
    if (!mission || mission->nCompleteDate != 0) return nullptr;
  } else if (progress.done.GetData(questIndex)) {
    // Returning here keeps FINISH: the count test at the end would turn a finished quest with a
    // full counter back into CLEAR. A quest of the type done once disappears instead.
    data->eStatus = _tagQUESTSTATUS::FINISH;
    return type == ONCE_QUEST ? nullptr : data;
  } else {
    if (!Net::FinishPreCondition(questIndex)) return nullptr;
    // Replaces the Flow copied from the counter; an open challenge keeps the counter's value.
    data->Flow = quest.flow;
  }
  if (data->Count >= UtilFunction::GetQuestRequire(row)) data->eStatus = _tagQUESTSTATUS::CLEAR;
  return data;
}

std::vector<Ptr<QuestData>> QuestViews::Listed(_tagQUESTTYPE type) {
  std::vector<Ptr<QuestData>> listed;
  if (type == _tagQUESTTYPE::GUILD_QUEST && UserData::sCharacterData->GuildSN == 0) return listed;
  const std::int32_t level = UserData::sCharacterData->GetPlayerLevel();
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
    const stDataQuest_Achievement& quest = row->excelData;
    if (_tagQUESTTYPE(quest.type) != type || quest.reveal == 0 ||
        CountsOtherQuests(_tagQUESTCATEGORY(quest.category)) || level < quest.lv_limit)
      continue;
    if (const Ptr<QuestData> data = ShowDataOf(index)) listed.push_back(data);
  }
  // Equal keys keep the order in which the table was walked.
  std::ranges::stable_sort(listed, {}, PlaceInList);
  return listed;
}

std::int32_t QuestViews::OnceCount(const std::string& valueKey) {
  const auto counter = UserData::dOnceQuestValueDatas->GetData(valueKey);
  return counter ? counter->Count : 0;
}

bool QuestViews::IsRewarded(std::int32_t questIndex) {
  return UserData::dOnceQuestDatas->GetData(questIndex) != nullptr;
}

bool QuestViews::ShowReward(SlotItemCard* card, std::int32_t itemID, std::int32_t amount) {
  const bool exists = itemID > 0 && DataItem_Item::Instance()->GetResource(itemID);
  UtilFunction::SetUI_ActiveSelf(card, exists);
  if (exists) card->SetCardData(Make<ItemShowData>(itemID, amount), false);
  return exists;
}

void QuestViews::SwitchTab(ToggleGroup& group, const std::vector<Ref<Toggle>>& tabs, std::int32_t tab) {
  // The group has to permit an empty state while all toggles go off; the rule is restored once the
  // wanted tab is on.
  group.SetAllowsNone(true);
  group.SetAllOff();
  UtilFunction::SetUI_ToggleIndex(tabs, tab);
  group.SetAllowsNone(false);
}

void QuestViews::SetProgress::Remember(std::int32_t questType) {
  *this = {questType, Net::GetQuestFinishCount(questType), Net::GetQuestTotalCount(questType)};
}

bool QuestViews::SetProgress::HasJustEnded() const {
  // Compares with the remembered total. Remembered 4 of 5 and now 5 gives true; remembered 5 of 5
  // gives false, since nothing changed while the screen was open.
  const std::int32_t finished = Net::GetQuestFinishCount(m_QuestType);
  return m_nTotalQuestCount > 0 && finished == m_nTotalQuestCount && finished != m_nFinishQuestCount;
}
