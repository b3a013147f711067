/*
 * Carries what event pages have in common: it finds the shared widgets once, runs the countdown on
 * each frame and leaves the drawing to the page's own Draw. OnEnable and MakeList both go through
 * BindOnce, so a host may call MakeList first. The time comes from EndTime, which a page can
 * override.
 */
#include "events/common/EventPage.h"

#include <utility>

#include "cards/rules/GameDataDisplay.h"
#include "core/UtilEventManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "events/common/PageParts.h"
#include "items/common/EventLog.h"
#include "net/records/Account.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"
#include "ui/Fonts.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_Text;

void EventPage::Describe(Fields& f) {
  FIELDS(f, m_GMEventType, m_SkeloHeroID);
  CALLS(f, MakeList, OnButtonShortcutEvent);
}

void EventPage::OnEnable() { BindOnce(); }
void EventPage::OnDisable() { UtilEventManager::checkPacketResponse.RemoveOf(this); }

void EventPage::OnFrame() {
  PageParts::ShowCountdown(m_RemainText, EndTime());
  // Only an end of 0 hides the frame. An end that has passed keeps it, together with the last
  // text.
  if (m_RemainText && m_RemainText->object->Parent()->Name() == "Countdown")  // no frame around nothing
    m_RemainText->object->Parent()->SetActive(EndTime() > 0);
}

void EventPage::BindOnce() {
  // The flag is set before FindObjects runs, so the search can't start a second time from within
  // itself.
  if (!std::exchange(isFindObjects, true)) FindObjects();
}

void EventPage::FindObjects() {
  m_RemainText = object->Find<Text>("m_RemainText");
  m_HeroSkeloBase = object->Find("m_HeroSkeloBase");
  if (m_SkeloHeroID > 0) UtilFunction::FindHeroSkelo(m_HeroSkeloBase, m_SkeloHeroID);
  UtilFunction::SetTitleLanguage(object, UserData::sOptionData->Language);
}

void EventPage::MakeList() {
  BindOnce();
  // Emptied first because ShowCountdown writes nothing when no time is left; an old countdown
  // would stay.
  SetUI_Text(m_RemainText, "");
  Draw();
}

std::int32_t EventPage::EndTime() const { return PageParts::EndOf(m_GMEventType); }

void EventPage::ListenToAnswers() {
  // Registered under `this`, the key by which OnDisable removes it again. The lambda keeps a bare
  // pointer to the page, so the two must stay paired.
  UtilEventManager::checkPacketResponse.Add(
      this, [this](UtilEventManager::Packet packet, std::int32_t nResult, UtilEventManager::ListParams) {
        LogHubAnswer(this, packet, nResult);
        HandleEventManagerCheckPacketResponse(packet, nResult);
      });
}

void EventPage::OnButtonShortcutEvent(std::int32_t nEventType) {
  Net::Raise(&UtilEventManager::hitCheckGameEvent, nEventType);
}
