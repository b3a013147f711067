/*
 * Keeps a list of tabs beside the page of the chosen one. A choice, by the player or by code,
 * passes through OnTabValueChanged to MakeList, which swaps the page if its type has changed and
 * then tells it to draw. Answers from the server refresh the dots of the pages they may touch and
 * mostly redraw the shown page. selectMenu is the chosen tab, while m_PrevSelectEventType is the
 * type of the page really placed; the two differ when a type has no layout.
 */
#include "events/popups/KxGamePopup_Event.h"

#include <utility>

#include "cards/rules/GameRules.h"
#include "core/IndicatorTypes.h"
#include "core/UtilEventManager.h"
#include "core/settings/UserVersion.h"
#include "core/time/ServerTime.h"
#include "data/item/DataItem_shop.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Toggle.h"
#include "events/common/PageParts.h"
#include "events/popups/EventTab.h"
#include "events/popups/PageHosts.h"
#include "items/common/EventLog.h"
#include "net/requests/events/EventDots.h"
#include "net/requests/events/EventPages.h"
#include "net/session/Selection.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvController.h"
#include "ui/stack/RvSceneManager.h"

using UtilFunction::SetUI_ActiveSelf;

REGISTER_COMPONENT(KxGamePopup_Event);

namespace {
_tagEVENT_TYPE FirstTab() {
  using enum _tagEVENT_TYPE;
  // Taking the wish sets it back to -1, so it serves one opening only. A type of 0 still counts as
  // a wish.
  if (const std::int32_t wanted = std::exchange(Selection::selectEventTab, -1); wanted >= 0)
    return _tagEVENT_TYPE(wanted);
  return Net::CheckEvent_HappyTime() ? EVENT_HAPPYTIME : Net::CheckEvent_GoodLock() ? EVENT_ITEMDRAW : EVENT_LOGIN;
}

void RefreshDots(std::initializer_list<IndicatorTypes::eIndicatorType> dots) {
  for (const auto dot : dots) PageParts::RefreshDot(dot);
}
}  // namespace

void KxGamePopup_Event::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listTabMenu, m_TabScrollRect, m_ToggleGroup, m_Content);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_Event::FindObjects() {
  // OnEnable comes here each time. Without the flag, a second opening would add a second handler
  // to each toggle.
  if (std::exchange(isFindObjects, true)) return;
  if (!RvSceneManager::Instance()) UtilEventManager::Instance()->SetEventSystem();
  for (const Ref<tabMenu>& tab : listTabMenu)
    tab->tabButton->onChanged.Add(this, [this, tab](bool isOn) { OnTabValueChanged(tab, isOn); });
}

void KxGamePopup_Event::OnEnable() {
  RvController::OnEnable();
  FindObjects();
  day_ = UtilFunction::RegionNow().Midnight().seconds;
  SetTabMenu(FirstTab());
  // If no tab has the wanted type, SetTabMenu leaves selectMenu as it was. On a first opening that
  // is null, and the login tab steps in.
  if (!selectMenu) SetTabMenu(_tagEVENT_TYPE::EVENT_LOGIN);
  UpdateTab();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_Event::HandleEventManagerCheckPacketResponse);
  Listen(UtilEventManager::checkGameEventUpdate, &KxGamePopup_Event::HandleEventManagerCheckGameEventUpdate);
}

void KxGamePopup_Event::OnFrame() {
  constexpr std::int32_t newDay = 21526;
  const std::int64_t today = UtilFunction::RegionNow().Midnight().seconds;
  // The focus is tested first, so day_ stays old while another popup is in front and the change of
  // day is acted on once the focus is back. The exchange stores the new day, so the call is made
  // once for each change.
  if (IsOpenFocus && std::exchange(day_, today) != today) UtilFunction::CheckDailyDataUpdateGotoLobby(newDay);
  if (!IsAnimEnded) ScrollToChosenTab();
  // An event that ends takes its page along, as soon as nothing stands above it.
  if (IsOpenFocus && selectMenu && !EventTab::IsOffered(selectMenu->nEventType)) UpdateTab();
}

/// The list stands at its top, or as far down as the chosen tab needs to be seen.
void KxGamePopup_Event::ScrollToChosenTab() {
  m_TabScrollRect->SetVerticalPosition(1);
  if (selectMenu) selectMenu->ComeIntoSight(*m_TabScrollRect);
}

void KxGamePopup_Event::SetTabMenu(_tagEVENT_TYPE nTabMenu) {
  // The loop switches tabs one at a time and may turn the old one off before it reaches the new
  // one, so for a moment none may be on.
  m_ToggleGroup->SetAllowsNone(true);
  for (const Ref<tabMenu>& tab : listTabMenu) {
    tab->tabButton->SetOn(tab->nEventType == nTabMenu);
    // Called directly because a toggle that was already on has no change to report. If the handler
    // has run by then, this second call ends at the comparison with selectMenu.
    OnTabValueChanged(tab, tab->tabButton->IsOn());
  }
  m_ToggleGroup->SetAllowsNone(false);
}

void KxGamePopup_Event::OnTabValueChanged(tabMenu* choiceMenu, bool isOn) {
  if (!isOn || choiceMenu == selectMenu.Get()) return;
  // Set before MakeList, which takes the type of the page from it.
  selectMenu = choiceMenu;
  MakeList();
  choiceMenu->ComeIntoSight(*m_TabScrollRect);
}

void KxGamePopup_Event::UpdateTab() {
  using enum _tagEVENT_TYPE;
  for (const Ref<tabMenu>& tab : listTabMenu) {
    const bool isOffered = EventTab::IsOffered(tab->nEventType);
    tab->object->SetActive(isOffered);
    tab->ShowMarks();
    // A chosen tab that is no longer offered gives way to the login tab, which also draws that
    // page. If the login tab is itself the chosen one, the call changes nothing.
    if (tab.Get() == selectMenu.Get() && !isOffered) SetTabMenu(EVENT_LOGIN);
  }
  // Read after the loop, since the loop may have changed the choice. Only these four types are
  // drawn again with each update of the tabs; other pages stay as they are.
  const _tagEVENT_TYPE shown = selectMenu ? selectMenu->nEventType : EVENT_NONE;
  if (shown == EVENT_LOGIN || shown == EVENT_GRADEUP6_2 || shown == EVENT_TOWER || shown == EVENT_HEROMIXMASTER)
    MakeList();
}

void KxGamePopup_Event::MakeList() {
  if (!selectMenu) return;
  GetEventPrefab(selectMenu->nEventType);
  // The message goes out even if the page was already there, which is how a redraw works. A type
  // outside that list, such as EVENT_HAPPYTIME, is placed and shown but gets no message.
  if (page_ && PageHosts::IsDrawnInEventPopup(m_PrevSelectEventType)) page_->Send("MakeList");
}

void KxGamePopup_Event::GetEventPrefab(_tagEVENT_TYPE nEventType) {
  // The same type keeps its page object. A type without a layout leaves EVENT_NONE behind, so the
  // next call tries to place it again.
  if (nEventType == m_PrevSelectEventType) return;
  page_ = PageHosts::Place(m_Content, nEventType);
  // Before the page wakes: a shop then raises an answer, which leads here again.
  m_PrevSelectEventType = page_ ? nEventType : _tagEVENT_TYPE::EVENT_NONE;
  if (!page_) return;
  // Done while the page is still hidden, so the button is not seen for a moment in other regions.
  if (UserVersion_jp::regionServer != "kr") SetUI_ActiveSelf(page_->Find("TermsButton"), false);
  page_->SetActive(true);
}

void KxGamePopup_Event::HandleEventManagerCheckGameEventUpdate(std::int32_t id, UtilEventManager::ListParams) {
  SetTabMenu(_tagEVENT_TYPE(id));
  ScrollToChosenTab();
}

void KxGamePopup_Event::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                                              UtilEventManager::ListParams) {
  using namespace PacketProtocol;
  using enum IndicatorTypes::eIndicatorType;
  LogHubAnswer(this, packet, nResult);
  // A case that breaks goes on to MakeList below; one that returns leaves the page undrawn. So the
  // marble and snow answers only refresh their dots, while composing and choosing a hero only
  // redraw.
  switch (packet) {
    case IC_ItemCompose:
    case IC_EventSelectHero: break;
    case IC_ItemBuy:
    case IC_Purchase:  // the result is the product
      // A result that is no known product ends here, with neither dots nor page touched.
      if (!DataItem_shop::Instance()->GetResource(nResult)) return;
      RefreshDots({EventPage_SantaGift, EventPage_ValentineDay, EventPage_WhiteDay, EventPage_SummerShop,
                   EventPage_SecretShop});
      MakeList();
      // A purchase can change which tabs are offered, so they are checked after the page is drawn.
      return UpdateTab();
    case IC_QuestReward:
      RefreshDots({EventPage_Awakening, EventPage_RunArthur, EventPage_Silver, EventPage_Arena, EventPage_RuneChristmas,
                   EventPage_CapsuleMachine, EventPage_Tower, EventPage_GuildSubjugation, EventPage_NewYear,
                   EventPage_HappyNewYear, EventPage_Chuseok, EventPage_RuneBonus, EventPage_FairyReward,
                   EventPage_GetHeroPiece, EventPage_HeroMixMaster, EventPage_SecretShop, EventPage_Jewel,
                   EventPage_GradeUp6_2});
      break;
    case IC_ItemUse: RefreshDots({EventPage_Jewel}); break;
    case IC_CapsuleMachine: RefreshDots({EventPage_CapsuleMachine}); break;
    case IC_EventGacha:
    case IC_EventGachaNext: RefreshDots({EventPage_EventGacha}); break;
    case IC_EventBingo: RefreshDots({EventPage_Bingo}); break;
    case IC_EventMarble: return RefreshDots({EventPage_Marble});
    case IC_EventSnow: return RefreshDots({EventPage_Snow});
    default: return;
  }
  MakeList();
}
