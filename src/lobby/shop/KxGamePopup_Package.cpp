/*
 * Keeps the tabs and the page below them in step with which events are open. A choice, made by
 * code or by a toggle, passes through OnTabValueChanged, which stores selectMenu and calls
 * MakeList; that places the page if its type has changed and then fills it. The answer to a
 * purchase or a quest reward fills the page again, and a purchase also has the tabs checked anew.
 */
#include "core/IndicatorTypes.h"
#include "core/settings/Region.h"
#include "data/item/DataItem_shop.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Toggle.h"
#include "events/common/EventPage.h"
#include "events/common/PageParts.h"
#include "events/popups/EventTab.h"
#include "events/popups/PageHosts.h"
#include "events/shops/KxGamePopup_Event_AwakenPackage.h"
#include "items/common/EventLog.h"
#include "net/requests/Purchase.h"
#include "net/requests/StorePrice.h"
#include "net/session/Selection.h"
#include "net/wire/PacketProtocol.h"
#include "ui/stack/RvController.h"

using UtilFunction::SetUI_ActiveSelf;

/// A tab for each package on sale, and the page of one. Opens on Selection::selectPackageTab, if that is set.
class KxGamePopup_Package : public RvController {
 public:
  using tabMenu = EventTab;

  void OnEnable() override {
    RvController::OnEnable();
    FindObjects();
    Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_Package::HandleEventManagerCheckPacketResponse);
    // The wish holds for one opening: the exchange leaves -1 behind for the next.
    const auto wanted = _tagEVENT_TYPE(std::exchange(Selection::selectPackageTab, -1));
    // Forgetting the last tab lets OnTabValueChanged accept the same one again, so its page is
    // filled anew. It also makes UpdateTab fall back to EVENT_LEVEL when SetTabMenu turned the
    // wanted tab down.
    selectMenu = nullptr;
    SetTabMenu(wanted);
    UpdateTab();
    Net::RetryPurchase();
  }
  void OnFrame() override {
    if (IsAnimEnded) return;
    m_TabScrollRect->SetVerticalPosition(1);
    // Must follow the reset of the scroll position, which would otherwise undo it in every frame
    // of the animation.
    if (selectMenu) selectMenu->ComeIntoSight(*m_TabScrollRect);
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, listTabMenu, m_TabScrollRect, m_ToggleGroup, m_Content);
    CALLS(f, OnButtonClose);
  }

 private:
  using enum _tagEVENT_TYPE;

  void FindObjects() {
    // The handlers are added at the first opening only; adding them again would make one toggle
    // call several times.
    if (std::exchange(isFindObjects, true)) return;
    for (const Ref<tabMenu>& tab : listTabMenu)
      tab->tabButton->onChanged.Add(this, [this, tab](bool isOn) { OnTabValueChanged(tab, isOn); });
    Net::GetStorePrice();
  }
  /// A page that isn't on sale is never shown.
  void SetTabMenu(_tagEVENT_TYPE nTabMenu) {
    if (!Net::isEventCondition(nTabMenu, false)) return;
    // None may be on for the length of the loop, because the old tab can be switched off before
    // the new one is reached.
    m_ToggleGroup->SetAllowsNone(true);
    for (const Ref<tabMenu>& tab : listTabMenu) {
      tab->tabButton->SetOn(tab->nEventType == nTabMenu);
      // Called here so that the choice doesn't depend on SetOn giving a signal. If it does give
      // one, the second call ends at the comparison with selectMenu.
      OnTabValueChanged(tab, tab->nEventType == nTabMenu);
    }
    m_ToggleGroup->SetAllowsNone(false);
  }
  void UpdateTab() {
    if (!selectMenu || !Net::isEventCondition(selectMenu->nEventType, false)) SetTabMenu(EVENT_LEVEL);
    for (const Ref<tabMenu>& tab : listTabMenu) {
      SetUI_ActiveSelf(tab, Net::isEventCondition(tab->nEventType, false));
      tab->ShowMarks();
    }
  }
  void OnTabValueChanged(tabMenu* choiceMenu, bool isOn) {
    if (!isOn || choiceMenu == selectMenu.Get()) return;
    selectMenu = choiceMenu;
    MakeList();
    choiceMenu->ComeIntoSight(*m_TabScrollRect);
  }
  void GetEventPrefab(_tagEVENT_TYPE nEventType) {
    if (nEventType == m_PrevSelectEventType) return;
    page_ = PageHosts::Place(m_Content, nEventType);
    // When no page could be placed this goes back to EVENT_NONE, so the next call for the same
    // type tries again instead of returning early.
    m_PrevSelectEventType = page_ ? nEventType : EVENT_NONE;
    SetUI_ActiveSelf(page_, true);
  }
  void MakeList() {
    if (!selectMenu) return;
    const _tagEVENT_TYPE type = selectMenu->nEventType;
    GetEventPrefab(type);
    if (!page_) return;
    // This page is told which package it shows, counted from 1: EVENT_AWAKEN_WATER_PACKAGE itself
    // gives 1, the next value of the enum gives 2.
    if (auto* const awakening = page_->Get<KxGamePopup_Event_AwakenPackage>())
      awakening->MakeList(std::int32_t(type) - std::int32_t(EVENT_AWAKEN_WATER_PACKAGE) + 1);
    else if (auto* const page = page_->Get<EventPage>())
      page->MakeList();
  }
  /// Purchases tell what was bought in place of a result.
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams) {
    using namespace PacketProtocol;
    LogHubAnswer(this, packet, nResult);
    const bool isBought =
        (packet == IC_ItemBuy || packet == IC_Purchase) && DataItem_shop::Instance()->GetResource(nResult);
    if (!isBought && packet != IC_QuestReward) return;
    PageParts::RefreshDot(IndicatorTypes::LevelEventCount);
    MakeList();
    // What was bought may have closed its event. UpdateTab then hides the tab and moves to
    // EVENT_LEVEL if that one is open.
    if (isBought) UpdateTab();
  }
  void OnButtonClose() { CloseThis(); }

  std::vector<Ref<tabMenu>> listTabMenu;
  Ref<tabMenu> selectMenu;
  Ref<ScrollView> m_TabScrollRect;
  Ref<ToggleGroup> m_ToggleGroup;
  Ref<Object> m_Content, page_;
  _tagEVENT_TYPE m_PrevSelectEventType = EVENT_NONE;  // of the page in the content
  bool isFindObjects = false;
};
REGISTER_COMPONENT(KxGamePopup_Package);
