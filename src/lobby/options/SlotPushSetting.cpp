#include "lobby/options/SlotPushSetting.h"

#include "engine/Fields.h"
#include "engine/Toggle.h"
#include "lobby/options/PushSwitches.h"
#include "net/UserData.h"
#include "net/records/Account.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotPushSetting);

using NetworkModule::UserData;
using namespace UtilFunction;

namespace {
enum Place { on, off };
}

void SlotPushSetting::Describe(Fields& f) {
  f("m_OnOff", m_OnOff)("m_SetIndex", m_SetIndex);
  f.call("OnButtonPush", &SlotPushSetting::OnButtonPush);
}

void SlotPushSetting::MakeList() {
  const OptionData& options = *UserData::sOptionData;
  SetUI_ToggleIndex(m_OnOff, PushSwitches::IsOn(options, m_SetIndex) ? on : off);
  const bool canChange = m_SetIndex == PushSwitches::All || options.PushAll >= 1;
  for (Toggle* toggle : m_OnOff) SetUI_ToggleInteractable(toggle, canChange);
}

void SlotPushSetting::OnButtonPush() {
  const bool isOn = GetUI_ToggleIndex(m_OnOff) == on;
  if (m_CallbackHandler && isOn != PushSwitches::IsOn(*UserData::sOptionData, m_SetIndex))
    m_CallbackHandler(m_SetIndex, isOn);
}
