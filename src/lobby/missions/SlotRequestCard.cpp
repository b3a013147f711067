/*
 * Draws one request mission as a card and keeps it current while it is on screen. SetCardData
 * takes the mission and UpdateCardData redraws everything from it, deriving the state from the
 * completion time and starting an animation when that state has changed. OnFrame then refreshes
 * only the countdowns until a running mission's time is up, when it redraws the card once and
 * tells its owner. Clicks go to the owner's handler, while a refresh goes out as a packet.
 */
#include "lobby/missions/SlotRequestCard.h"

#include <algorithm>

#include "cards/item/SlotItemCard.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/DataQuest_Request_List.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "lobby/quests/QuestViews.h"
#include "net/records/Missions.h"
#include "net/requests/Mission.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::GetRemainTime, UtilFunction::GetRemainTimeNumberStr, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SlotRequestCard);

RequestState StateOfMission(const RequestMissionData& mission) {
  // A completion time below 1 means that no party has been sent. Otherwise the clock alone
  // separates running from complete, so the state can change without any new data.
  if (mission.nCompleteTime < 1) return RequestState::Idle;
  return GetRemainTime(mission.nCompleteTime) > 0 ? RequestState::Running : RequestState::Complete;
}

void ShowMissionRewards(const RequestMissionData& mission, SlotItemCard* big, SlotItemCard* normal) {
  constexpr std::int32_t anyRune = 903200, betterRune = 903208;
  const stDataQuest_Request_List& row = mission.sRequestBaseData->excelData;
  // For this pair of reward types the card shows one of the two general rune items with a count of
  // 0, instead of the mission's own reward id and count.
  const bool bringsRune = row.reward_type[1] == 4 && row.reward_type[2] == 2;
  if (bringsRune)
    QuestViews::ShowReward(big, row.reward2_rune_upgrade == 2 ? betterRune : anyRune, 0);
  else
    QuestViews::ShowReward(big, mission.nBigRewardID, mission.nBigRewardCount);
  QuestViews::ShowReward(normal, mission.nNormalRewardID, mission.nNormalRewardAmount);
}

void SlotRequestCard::Describe(Fields& f) {
  FIELDS(f, BigReward, NormalReward, ElementBG, SlotBG, LabelBG, LvText, RequestText, StatusText, RemainTimeText,
         EmergencyRemainTimeText, LockText, EmergencyPanel, LockPanel, RefreshPanel, EndAnim, SelectImage, SlotAnim);
  CALLS(f, OnButton, OnButtonFreshEmergency);
}

void SlotRequestCard::SetCardData(const Ptr<RequestMissionData>& sData, bool isLock, bool isRefresh) {
  // A mission without its row is treated like no mission: the card hides, and OnFrame and the
  // drawing code can rely on the row whenever m_RequestData is set.
  m_RequestData = sData && sData->sRequestBaseData ? sData : nullptr;
  object->SetActive(m_RequestData != nullptr);
  if (!m_RequestData) return;
  m_isLock = isLock;
  // Must be settled before UpdateCardData, which reads it to decide on the animation. Only an
  // unlocked, idle mission whose slot is marked as reset is seen to arrive.
  m_isNew = !isLock && isRefresh && StateOfMission(*sData) == RequestState::Idle &&
            UserData::sRequestMissionResetData->GetSlotReset(sData->nSlot);
  UpdateCardData();
}

void SlotRequestCard::UpdateCardData() {
  constexpr std::int32_t opensAtLevel = 21470, freeSlots = 3;
  const RequestMissionData& mission = *m_RequestData;
  const stDataQuest_Request_List& row = mission.sRequestBaseData->excelData;
  // Comes first because ShowUrgency, ShowState and the animation check below all read m_nType.
  m_nType = StateOfMission(mission);
  ShowMissionRewards(mission, BigReward, NormalReward);
  SetUI_Text(LvText, Format("Lv.{0}", mission.nRequestLv));
  SetUI_Text(RequestText, row.name);
  SetUI_ImageEnabled(ElementBG, ResManager::GetResSprite(Format("i_pro_{0}", row.elemental)));
  SetUI_ImageEnabled(SlotBG, ResManager::GetResSprite(row.emergency_time > 0 ? "request_list_red" : "request_list"));
  ShowUrgency();
  ShowState();
  SetUI_ActiveSelf(LockPanel, m_isLock);
  // The level grows with each slot past the free ones: with c_request_list_lv at 10, slot 5 gives
  // (5 - 3) * 10 = 20.
  SetUI_Text(LockText, ResManagerMessage::GetMsg(opensAtLevel, (std::int64_t{mission.nSlot} - freeSlots) *
                                                                   DataMain_Config::GetConfigInt("c_request_list_lv")));
  // Redrawing a card in the same state leaves its animation running. Animate records the state
  // that it has handled in m_nPrevType.
  if (!m_isNew && m_nType == m_nPrevType) return;
  // The old routine may still be waiting, and would otherwise play its final clip over the new
  // animation.
  animation_.Stop();
  animation_ = Start(Animate());
}

// Running shows the time left and idle shows how long the mission takes. A complete one leaves the
// status empty and puts its message where the time was.
void SlotRequestCard::ShowState() {
  constexpr std::int32_t takes = 21466, underWay = 21467, complete = 21468;
  const auto show = [this](Color color, const char* label, const std::string& status, const std::string& time) {
    SetUI_ImageEnabled(LabelBG, ResManager::GetResSprite(label));
    SetUI_Text(StatusText, status);
    SetUI_Text(RemainTimeText, time);
    StatusText->SetColor(color);
    RemainTimeText->SetColor(color);
  };
  if (m_nType == RequestState::Running)
    show({177 / 255.f, 239 / 255.f, 1, 1}, "request_label1", ResManagerMessage::GetMsg(underWay),
         GetRemainTimeNumberStr(GetRemainTime(m_RequestData->nCompleteTime)));
  else if (m_nType == RequestState::Complete)
    show({1, 208 / 255.f, 147 / 255.f, 1}, "request_label3", "", ResManagerMessage::GetMsg(complete));
  else
    show({195 / 255.f, 213 / 255.f, 1, 1}, "request_label2", ResManagerMessage::GetMsg(takes),
         GetLastTimeStr(m_RequestData->sRequestBaseData->excelData.time));
  SetSelect(m_nType == RequestState::Complete);
  SetUI_ActiveSelf(EndAnim, m_nType == RequestState::Complete);
}

void SlotRequestCard::ShowUrgency() {
  const bool isUrgent = m_RequestData->sRequestBaseData->excelData.emergency_time > 0;
  const bool waits = isUrgent && m_nType == RequestState::Idle;
  // Runs each frame, since an idle urgent mission changes by the clock alone: first the countdown
  // is shown, then at zero the refresh panel takes its place. Once the mission is under way
  // neither is shown.
  const std::int64_t left = GetRemainTime(m_RequestData->nAutoResetTime);
  SetUI_ActiveSelf(EmergencyPanel, isUrgent);
  SetUI_ActiveSelf(RefreshPanel, waits && left <= 0);
  SetUI_ActiveSelf(EmergencyRemainTimeText, waits && left > 0);
  if (waits && left > 0) SetUI_Text(EmergencyRemainTimeText, GetRemainTimeNumberStr(left));
}

void SlotRequestCard::OnFrame() {
  if (!m_RequestData) return;
  ShowUrgency();
  if (m_nType != RequestState::Running) return;
  const std::int64_t left = GetRemainTime(m_RequestData->nCompleteTime);
  if (left > 0) return SetUI_Text(RemainTimeText, GetRemainTimeNumberStr(left));
  // The redraw moves m_nType on to Complete, so the check above stops later frames and the sound
  // and the handler come once per run. The handler goes last and finds the card already up to
  // date.
  UpdateCardData();
  Sound::Play("REQUEST_progress");
  if (m_ResetHandler) m_ResetHandler();
}

std::string SlotRequestCard::GetLastTimeStr(std::int32_t nTotalSeconds) {
  // Caps the shown duration at 1000 hours, which is 3,600,000 seconds.
  constexpr std::int32_t longest = 1000 * 3600;
  return GetRemainTimeNumberStr(std::min(nTotalSeconds, longest));
}

void SlotRequestCard::SetSelect(bool isSelect) { SetUI_ActiveSelf(SelectImage, isSelect); }

void SlotRequestCard::OnButton() {
  if (m_ClickHandler) m_ClickHandler(this);
}

void SlotRequestCard::OnButtonFreshEmergency() { Net::SendPacket_RequestMissionRefresh(1, 0); }

Routine SlotRequestCard::Animate() {
  constexpr float arriving = 1.25f, leaving = 1.3f;
  // Stores the handled state before any waiting, so a redraw during the animation doesn't start it
  // again. The same holds for m_isNew below.
  const RequestState before = std::exchange(m_nPrevType, m_nType);
  if (std::exchange(m_isNew, false)) {
    SlotAnim->Play("UIFX_Request_new");
    co_await Seconds(arriving);
  } else if (m_nType == RequestState::Running && before != RequestState::None) {
    Sound::Play("REQUEST_progress");
    SlotAnim->Play("UIFX_Request_start");
    co_await Seconds(leaving);
  }
  // Reached by all paths, after the wait if there was one. Idle and Complete share the resting
  // clip.
  SlotAnim->Play(m_nType == RequestState::Running ? "UIFX_Request_ing" : "New State");
}
