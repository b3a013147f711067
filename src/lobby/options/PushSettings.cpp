/*
 * Links the rows of switches to the account's options. A touched row calls OnButtonPush, which
 * changes the options through PushSwitches, sends them and cancels local reminders that no longer
 * fit. The server's answer comes back as an event, heard only while this component is enabled, and
 * redraws the rows. After a change that PushSwitches calls great, isPushChange holds back further
 * touches until that answer.
 */
#include "lobby/options/PushSettings.h"

#include <utility>

#include "core/UtilEventManager.h"
#include "core/settings/Region.h"
#include "engine/objects/Fields.h"
#include "lobby/options/PushSwitches.h"
#include "lobby/options/SlotPushSetting.h"
#include "net/records/Account.h"
#include "net/requests/Account.h"
#include "net/requests/Requests.h"
#include "net/session/Notifications.h"
#include "net/session/UserData.h"
#include "platform/VPPlugController.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(PushSettings);

using NetworkModule::UserData;
using namespace UtilFunction;

void PushSettings::Describe(Fields& f) { FIELDS(f, m_PushSettingList); }

void PushSettings::OnCreate() {
  for (SlotPushSetting* row : m_PushSettingList)
    row->SetSettingData([this](std::int32_t index, bool isOn) { OnButtonPush(index, isOn); });
}

void PushSettings::OnEnable() {
  UtilEventManager::checkPacketResponse.Add(this, &PushSettings::HandleEventManagerCheckPacketResponse);
  MakeList();
}
void PushSettings::OnDisable() { UtilEventManager::checkPacketResponse.RemoveOf(this); }

void PushSettings::MakeList() {
  for (SlotPushSetting* row : m_PushSettingList) row->MakeList();
}
void PushSettings::ShowSwitch(std::size_t place, bool isShown) {
  if (place < m_PushSettingList.size()) SetUI_ActiveSelf(m_PushSettingList[place], isShown);
}

void PushSettings::OnButtonPush(std::int32_t index, bool isOn) {
  if (isPushChange) return;
  const OptionData& options = *UserData::sOptionData;
  // Kept beforehand, for the options are read by reference and Turn may also clear PushAll when
  // another switch goes off.
  const std::int32_t allBefore = options.PushAll;
  bool isGreat = false;
  const auto turn = [&](OptionData& all) { isGreat = PushSwitches::Turn(all, index, isOn, Region_Server()); };
  // If the change isn't accepted, the rows are drawn again from the options. The lock is set only
  // after this, as no answer would come to release it.
  if (!Net::ChangeOptions(turn)) return MakeList();
  isPushChange = isGreat;
  for (const std::int32_t reminder : PushSwitches::Unwanted(options, index)) CancelLocalPush(reminder);
  if (options.PushAll != allBefore || index == PushSwitches::Night) SetEndArenaPush();  // it comes in the evening
}

void PushSettings::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                                         const std::vector<Value>&) {
  if (packet != PacketProtocol::IC_Option) return;
  constexpr std::int32_t saved = 20254;
  // Released before the result is looked at, so a failed request frees the switches too.
  const bool wasGreat = std::exchange(isPushChange, false);
  const OptionData& options = *UserData::sOptionData;
  if (nResult == 0 && wasGreat)
    VPPlugController::Instance()->SetAdvertisePolicy(options.PushAll > 0, options.PushNight > 0,
                                                     options.Language == static_cast<int>(SystemLanguage::Korean));
  else if (nResult == 0)
    Dialogs::ShowToast(saved);
  // Also after a failure, so that the rows show what the options hold.
  MakeList();
  SetFullAPPush();
}
