/*
 * Shows how far the finished quests of one type have come towards a chain of milestones. SetData
 * picks the type, and MakeList reads the counter, chooses a window of milestones and scales the
 * gauge to it. AddMarker places the window's markers and notes the first milestone that can be
 * claimed; that number then decides which button is shown and what the receive button sends.
 * OnFrame renews just the remaining time, so new progress needs another SetData.
 */
#include "cards/quest/QuestClearRatePanel.h"

#include <algorithm>

#include "cards/quest/SlotQuestGaugeCard.h"
#include "core/time/ServerTime.h"
#include "data/quest/QuestCategory.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/Quests.h"
#include "net/requests/Quest.h"
#include "net/requests/QuestCount.h"
#include "net/session/Calendar.h"
#include "ui/UiSetters.h"

using UtilFunction::AddChildPlaced, UtilFunction::GetMidnightRemainTime, UtilFunction::GetRemainTime,
    UtilFunction::GetRemainTimeStr, UtilFunction::GetWeeklyInitTime, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_Text;

REGISTER_COMPONENT(QuestClearRatePanel);

void QuestClearRatePanel::Describe(Fields& f) {
  FIELDS(f, m_SlotCardPanel, m_RemainTimePanel, m_MoreArrow, m_RecieveButton, m_ProgressButton, m_SlotQuestGaugeCard,
         m_SlotQuestGaugeCardBig, m_RemainTimeText, m_ProgressCount, m_Gauge, m_GaugeRect);
  CALLS(f, OnButtonRecieveReward);
}

void QuestClearRatePanel::SetData(_tagQUESTTYPE eType) {
  m_QuestType = eType;
  MakeList();
}

void QuestClearRatePanel::OnButtonRecieveReward() {
  if (m_QuestClearRateID >= 1) Net::SendPacket_QuestReward(m_QuestClearRateID);
}

void QuestClearRatePanel::OnFrame() {
  if (m_QuestType == _tagQUESTTYPE::DAILY_QUEST) SetUI_Text(m_RemainTimeText, GetMidnightRemainTime());
  // Types other than the guild's get 0 here and leave the text alone.
  const std::int64_t left = m_QuestType == _tagQUESTTYPE::GUILD_QUEST ? GetRemainTime(GetWeeklyInitTime()) : 0;
  if (left > 0) SetUI_Text(m_RemainTimeText, GetRemainTimeStr(static_cast<double>(left)));
}

std::int32_t QuestClearRatePanel::Category() const {
  using enum _tagQUESTCATEGORY;
  return static_cast<std::int32_t>(m_QuestType == _tagQUESTTYPE::DAILY_QUEST   ? QUEST_CLEAR_DAILY
                                   : m_QuestType == _tagQUESTTYPE::GUILD_QUEST ? QUEST_CLEAR_GUILD
                                                                               : QUEST_CLEAR_ONCE);
}

DataQuest_Achievement::Row QuestClearRatePanel::Milestone(std::int32_t step) const {
  // Steps count from 1. The first step without a row ends the chain, which is how MakeList finds
  // the last one.
  return step < 1 ? nullptr
                  : DataQuest_Achievement::Instance()->GetResourceByCategory(static_cast<std::int32_t>(m_QuestType),
                                                                             Category(), step);
}

void QuestClearRatePanel::MakeList() {
  const auto type = static_cast<std::int32_t>(m_QuestType);
  const auto counter = Net::ProgressOf(type).values.GetData(Net::GetQuestValueKey(Category(), 0, 0, 0, 0));
  const std::int32_t finished = counter ? counter->Count : 0;
  std::int32_t last = 0;
  while (Milestone(last + 1)) ++last;
  // Keeps the window inside the chain. With 10 milestones a Flow of 4 shows steps 5 to 7, while a
  // Flow of 9 is cut to 7 and shows 8 to 10. A chain of three or fewer starts at step 1.
  const std::int32_t passed = std::clamp(counter ? counter->Flow : 1, 0, std::max(last - nDrawSlotCount, 0));
  const std::int32_t end = std::min(passed + nDrawSlotCount, last);
  // The gauge covers the window, not the whole chain. If the step before it requires 10 and its
  // last one 40, the range is 30: 25 finished quests set the gauge to 15, and a milestone at 20
  // stands at 10/30. The minimum of 1 keeps the division for the markers valid.
  const std::int32_t base = passed > 0 ? Milestone(passed)->excelData.require : 0,
                     range = end > 0 ? std::max(Milestone(end)->excelData.require - base, 1) : 0;
  SetUI_Text(m_ProgressCount, Format("<color=#ffe682>{0}</color>/{1}", finished, Net::GetQuestTotalCount(type)));
  m_Gauge->SetMax(static_cast<float>(range));
  m_Gauge->SetValue(static_cast<float>(finished) - static_cast<float>(base));
  m_SlotCardPanel->DestroyChildren();
  // The fill and the claimable number must be reset before the loop, because AddMarker sets them
  // while it places the markers.
  m_GaugeRect->SetFillAmount(0);
  m_QuestClearRateID = 0;
  for (std::int32_t step = passed + 1; step <= end; ++step)
    AddMarker(*Milestone(step), step - passed, finished,
              static_cast<float>(Milestone(step)->excelData.require - base) / static_cast<float>(range));
  SetUI_ActiveSelf(m_MoreArrow, end < last);
  SetUI_ActiveSelf(m_RecieveButton, m_QuestClearRateID >= 1);
  SetUI_ActiveSelf(m_ProgressButton, m_QuestClearRateID < 1);
  constexpr std::int32_t received = 20396;
  // The record of the last milestone alone decides whether the chain counts as received.
  const bool hasAll = last > 0 && Net::ProgressOf(type).done.GetData(Milestone(last)->excelData.index);
  SetUI_Text(m_ProgressButton->Get<Text>(),
             hasAll ? ResManagerMessage::GetMsg(received) : ResManagerMessage::GetMsg("guild_under_way"));
  SetUI_ActiveSelf(m_RemainTimePanel,
                   m_QuestType == _tagQUESTTYPE::DAILY_QUEST || m_QuestType == _tagQUESTTYPE::GUILD_QUEST);
}

void QuestClearRatePanel::AddMarker(const DataQuest_AchievementRow& milestone, std::int32_t number,
                                    std::int32_t finished, float part) {
  const auto& quest = milestone.excelData;
  // A reward already received wins over the count, so a milestone that was paid out can't become
  // claimable again.
  const _tagQUESTSTATUS status = Net::ProgressOf(quest.type).done.GetData(quest.index) ? _tagQUESTSTATUS::FINISH
                                 : finished >= quest.require                           ? _tagQUESTSTATUS::CLEAR
                                                                                       : _tagQUESTSTATUS::PROGRESS;
  // Markers come in rising steps, so the first claimable one is kept and rewards are collected in
  // order.
  if (status == _tagQUESTSTATUS::CLEAR && m_QuestClearRateID == 0) m_QuestClearRateID = quest.index;
  // Later finished markers overwrite earlier ones, so the fill ends at the last one placed.
  if (status == _tagQUESTSTATUS::FINISH) m_GaugeRect->SetFillAmount(part);
  Object* marker = AddChildPlaced(m_SlotCardPanel,
                                  status == _tagQUESTSTATUS::CLEAR ? m_SlotQuestGaugeCardBig : m_SlotQuestGaugeCard);
  marker->SetName(Format("{0}_{1:D3}", marker->Name(), number));
  // Both anchors share one point, and the offset is zero, so the marker stays at its share of the
  // panel's width whatever size the panel has.
  marker->SetAnchors({part, 0}, {part, 0});
  marker->SetAnchoredPosition({});
  marker->Get<SlotQuestGaugeCard>()->SetCardData(quest.index, status, true, "");
}
