/*
 * Asks for consent to the terms and the privacy rules, and optionally to messages at night.
 * OnFrame enables the agree button only while both required toggles are on. Agreeing hands 1 or 0
 * for the night messages to the callback received in OnSet and then closes the window.
 */
#include "boot/title/KxGamePopup_EULA.h"

#include "core/log/Trace.h"
#include "core/settings/Deployment.h"
#include "core/settings/Region.h"
#include "data/resources/MessageData_StringSystem.h"
#include "engine/device/Device.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Toggle.h"
#include "ui/UiSetters.h"
#include "ui/overlays/NoticeLine.h"

REGISTER_COMPONENT(KxGamePopup_EULA);

using namespace UtilFunction;

void KxGamePopup_EULA::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_TermsToggle, m_PrivacyToggle, m_NightPushToggle, m_NightPushPanel, m_AgreeButton, gamePopupPanel);
  CALLS(f, OnButtonTerms, OnButtonPrivacy, OnButtonAgree, OnButtonAgreeAll);
}

void KxGamePopup_EULA::OnSet(const Value& data) {
  RvController::OnSet(data);
  // Either OnSet or OnEnable may come first, so both make sure the layout has been adjusted.
  if (!isFindObjects) FindObjects();
  m_CallbackHandler = data;
}

void KxGamePopup_EULA::OnEnable() {
  RvController::OnEnable();
  if (!isFindObjects) FindObjects();
  // Each opening starts without consent, whatever was ticked before.
  for (Toggle* toggle : {m_TermsToggle.Get(), m_PrivacyToggle.Get(), m_NightPushToggle.Get()})
    if (toggle) toggle->SetOn(false);
}

/// Only Korea asks about messages at night; elsewhere the window is shorter by that line.
void KxGamePopup_EULA::FindObjects() {
  // The flag keeps this to one run; a second would shorten the window again.
  isFindObjects = true;
  const bool asksNight = Region_Server() == "kr";
  SetUI_ActiveSelf(m_NightPushPanel, asksNight);
  if (asksNight || !gamePopupPanel) return;
  const Vec2 top = gamePopupPanel->OffsetMax(), bottom = gamePopupPanel->OffsetMin();
  Trace("{0}::FindObjects(), offsetMax={1}, offsetMin={2}", object->Name(), top.y, bottom.y);
  // Taking 50 from the top and 50 from the bottom makes the window 100 lower and leaves its middle
  // in place.
  gamePopupPanel->SetOffsetMax({top.x, top.y - 50});
  gamePopupPanel->SetOffsetMin({bottom.x, bottom.y + 50});
}

void KxGamePopup_EULA::OnFrame() {
  SetUI_ButtonInteractable(m_AgreeButton, m_TermsToggle->IsOn() && m_PrivacyToggle->IsOn());
}

static void OpenPage(const std::string& path) {
  const std::string address = DeploymentValue("Pages", "Account") + path;
  if (Device::OpenBrowser(address)) return;
  constexpr float seconds = 6, aboveTheWindow = 250;
  // When no page can be opened, the player at least gets the address to read.
  if (UIToastMsg* toast = UIToastMsg::Instance())
    toast->ShowToolTip(MessageData_StringSystem::GetSystemMsg("System_No_Browser", {address}), seconds, aboveTheWindow);
}
void KxGamePopup_EULA::OnButtonTerms() { OpenPage("/api/mobile/global/terms"); }
void KxGamePopup_EULA::OnButtonPrivacy() { OpenPage("/api/mobile/global/privacy"); }

void KxGamePopup_EULA::OnButtonAgree() {
  // Checked again here, as the button's state is only as fresh as the last OnFrame.
  if (!m_TermsToggle->IsOn() || !m_PrivacyToggle->IsOn()) return;
  if (!m_CallbackHandler.IsNone()) m_CallbackHandler(m_NightPushToggle->IsOn() ? 1 : 0);
  CloseThis();
}

void KxGamePopup_EULA::OnButtonAgreeAll() {
  m_TermsToggle->SetOn(true);
  m_PrivacyToggle->SetOn(true);
  // Where the night line is hidden its toggle stays off, so the callback gets 0.
  if (GetUI_ActiveSelf(m_NightPushPanel)) m_NightPushToggle->SetOn(true);
  OnButtonAgree();
}
