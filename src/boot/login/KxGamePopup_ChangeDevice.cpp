/*
 * Checks the typed number and code, sends them with this device's platform and id in one packet,
 * and closes at once without waiting for the answer.
 */
#include "boot/login/KxGamePopup_ChangeDevice.h"

#include <charconv>

#include "core/settings/Region.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/device/Device.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/InputField.h"
#include "net/requests/Login.h"
#include "net/wire/NetworkManager.h"
#include "net/wire/PacketProtocol.h"
#include "ui/overlays/Dialogs.h"

REGISTER_COMPONENT(KxGamePopup_ChangeDevice);

void KxGamePopup_ChangeDevice::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_USNInputField, m_PasswordInputField);
  CALLS(f, OnButtonClose, OnButtonOk);
}

void KxGamePopup_ChangeDevice::OnEnable() {
  RvController::OnEnable();
  if (!isFindObjects) FindObjects();
}

void KxGamePopup_ChangeDevice::FindObjects() {
  isFindObjects = true;
  // The server region decides which characters the code may hold, so the field is set up before
  // the player types.
  m_PasswordInputField->SetKind(UtilFunction::Region_Server() == "kr" ? InputField::Kind::Any
                                                                      : InputField::Kind::LettersAndDigits);
}

void KxGamePopup_ChangeDevice::OnButtonOk() {
  const std::string& number = m_USNInputField->GetText();
  const std::string& password = m_PasswordInputField->GetText();
  if (number.empty()) return;
  std::int32_t usn = 0;
  const auto [end, fault] = std::from_chars(number.data(), number.data() + number.size(), usn);
  // The whole text must be a number that fits 32 bits. "12a" stops at the letter and "99999999999"
  // overflows; both get the denied message.
  if (fault != std::errc() || end != number.data() + number.size())
    return Dialogs::ShowMessage(ResManagerMessage::GetMsg("System_Login_denied_Msg"));
  if (usn == 0) return Dialogs::ShowMessage(ResManagerMessage::GetMsg("50037"));
  if (password.empty()) return;

  // The order of the Encode calls is the packet's layout, so the receiver has to read the fields
  // in the same order.
  OutPacket oPacket(PacketProtocol::CI_ChangeDevice);
  oPacket.Encode4(usn);
  oPacket.EncodeStr(password);
  oPacket.Encode4(Net::GetPlatform());
  oPacket.EncodeStr(Device::Id());
  Net::SendPacket(std::move(oPacket));
  CloseThis();
}
