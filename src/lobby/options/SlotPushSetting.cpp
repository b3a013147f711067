/*
 * Draws one switch from the account's options and reports touches to the handler its owner has
 * set. It doesn't change the options itself.
 */
#include "lobby/options/SlotPushSetting.h"

#include "engine/objects/Fields.h"
#include "engine/widgets/Toggle.h"
#include "lobby/options/PushSwitches.h"
#include "net/records/Account.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotPushSetting);

using NetworkModule::UserData;
using namespace UtilFunction;

namespace {
enum Place { on, off };
}

void SlotPushSetting::Describe(Fields& f) {
  FIELDS(f, m_OnOff, m_SetIndex);
  CALLS(f, OnButtonPush);
}

void SlotPushSetting::MakeList() {
  const OptionData& options = *UserData::sOptionData;
  SetUI_ToggleIndex(m_OnOff, PushSwitches::IsOn(options, m_SetIndex) ? on : off);
  // While PushAll is off only its own switch can be touched, or there would be no way to turn it
  // on again.
  const bool canChange = m_SetIndex == PushSwitches::All || options.PushAll >= 1;
  for (Toggle* toggle : m_OnOff) SetUI_ToggleInteractable(toggle, canChange);
}

void SlotPushSetting::OnButtonPush() {
  const bool isOn = GetUI_ToggleIndex(m_OnOff) == on;
  // A touch on the side that already holds is not passed on.
  if (m_CallbackHandler && isOn != PushSwitches::IsOn(*UserData::sOptionData, m_SetIndex))
    m_CallbackHandler(m_SetIndex, isOn);
}
