/*
 * Shows one shop's products as cards, together with the currency of shops that have their own. The
 * payload chooses a shop through SetTabMenu and a tab does so through OnTab; both store
 * m_SelectTabMenu and lead to MakeList, which draws everything from it. The list is also rebuilt
 * when the screen is enabled again, after a purchase and once the day's limits start over. As long
 * as the shop is NONE, OnEnable and OnFrame leave the list alone.
 */
#include "cards/shop/ShopTerms.h"
#include "cards/shop/SlotShopCard.h"
#include "core/log/Trace.h"
#include "core/settings/Region.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_shop.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "events/common/PageParts.h"
#include "items/common/EventLog.h"
#include "lobby/shop/ShopRules.h"
#include "modes/versus/Showing.h"
#include "net/records/Inventory.h"
#include "net/records/Shop.h"
#include "net/requests/Purchase.h"
#include "net/requests/ShopList.h"
#include "net/wire/PacketProtocol.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_TextNumber;

/// The products of one shop at a time. Payload: the shop; without one it stays the same.
class KxGameScreen_Shop : public RvController {
 public:
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    // Filled with the present shop first, so that a payload which names none leaves it in place.
    auto type = std::int32_t(m_SelectTabMenu);
    PayloadReader(this, data)(type);
    SetTabMenu(_tagSHOPTYPE(type));
  }
  void OnEnable() override {
    RvController::OnEnable();
    FindObjects();
    Listen(UtilEventManager::checkPacketResponse, &KxGameScreen_Shop::HandleEventManagerCheckPacketResponse);
    Versus::Announce(this);
    Net::RetryPurchase();
    if (m_SelectTabMenu != _tagSHOPTYPE::NONE) MakeList();  // something may have been bought elsewhere
  }
  void OnFrame() override {
    // MakeList renews endOfDay_, so the condition ends with the rebuild and doesn't hold in each
    // frame that follows.
    if (m_SelectTabMenu != _tagSHOPTYPE::NONE && UtilFunction::GetNowGmTimeSecond() > endOfDay_) MakeList();
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_ScrollRect, UI_Content, m_MoneyPanel, m_TabToggleGroup, m_TabMenu, m_SlotCard, m_TermsPanel,
           m_TermsButton, emptyPanel, m_Keeper);
    CALLS(f, OnTab_0, OnTab_1, OnTab_2, OnTab_3, OnTab_4, OnTab_5, OnButtonTerms, OnButtonPackage);
  }

 private:
  using enum _tagSHOPTYPE;

  void FindObjects() {
    SetUI_ActiveSelf(m_TermsPanel, ShowsShopTerms());
    // Outside the kr region the guild tab is hidden while c_lock_guild is anything but 0. The size
    // check covers a layout with fewer tabs.
    if (const auto guild = std::size_t(GUILDSHOP); UtilFunction::Region_Server() != "kr" && guild < m_TabMenu.size())
      SetUI_ActiveSelf(m_TabMenu[guild], DataMain_Config::GetConfigInt("c_lock_guild") == 0);
  }
  /// Some shops have no tab: then none is on.
  void SetTabMenu(_tagSHOPTYPE type) {
    // Values outside the enum's range and the guild master's shop fall back to SHOP. The result is
    // stored before the toggles move, so a toggle that signals this same shop ends in OnTab
    // without a second build.
    m_SelectTabMenu = type < SHOP || type >= CNT || type == GUILDMASTERSHOP ? SHOP : type;
    // The group may have no toggle on while the old tab goes off and the new one comes on. Without
    // this it could hold on to the old one, which would stay lit for a shop that has no tab.
    m_TabToggleGroup->SetAllowsNone(true);
    m_TabToggleGroup->SetAllOff();
    UtilFunction::SetUI_ToggleIndex(m_TabMenu, std::int32_t(m_SelectTabMenu));
    m_TabToggleGroup->SetAllowsNone(false);
    MakeList();
    m_ScrollRect->SetVerticalPosition(1);
  }
  void MakeList() {
    Trace(" ---> DebugLoadTime, name={0}, MakeList()", object->Name());
    const _tagSHOPTYPE type = m_SelectTabMenu;
    // Taken anew with each build, as it tells OnFrame when the limits on these cards go out of
    // date.
    endOfDay_ = UtilFunction::GetDailyInitTime();
    const std::vector<Ptr<ShopData>> products = ShopRules::Listed(type);
    UI_Content->DestroyChildren();
    for (const Ptr<ShopData>& product : products) {
      SlotShopCard* const card = PageParts::AddCard<SlotShopCard>(UI_Content, m_SlotCard);
      card->object->SetName("Product" + std::to_string(product->ShopID));
      card->SetCardData(product);
    }
    SetUI_ActiveSelf(emptyPanel, products.empty());
    SetUI_ActiveSelf(m_Keeper, SlotShopCard::LeavesRoomForKeeper(products.size()));
    SetUI_ActiveSelf(m_TermsButton, type == PACKAGE || type == GEM || type == LIMITEDSALE);
    const bool hasOwnCurrency = type == HONORPOINT || type == GUILDSHOP || type == COSTUME;
    // The last product stands for the whole shop, whose products are taken to share one currency.
    // An empty shop or one without its own gives 0, and back() isn't reached on an empty list.
    ShowMoney(hasOwnCurrency && !products.empty() ? products.back()->sShopBase->excelData.money_type : 0);
  }
  // A currency of 0 hides the panel and skips the lookups inside it.
  void ShowMoney(std::int32_t currency) {
    SetUI_ActiveSelf(m_MoneyPanel, currency > 0);
    if (currency <= 0) return;
    Versus::ShowItemIcon(m_MoneyPanel->Find<Image>("Icon"), currency);
    SetUI_TextNumber(m_MoneyPanel->Find<Text>("Amount"), InventoryDatas::GetAmountByItemID(currency));
  }
  /// Purchases tell what was bought in place of a result.
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t shopID,
                                             UtilEventManager::ListParams) {
    using namespace PacketProtocol;
    LogHubAnswer(this, packet, shopID);
    // A new list goes through SetTabMenu, which sets the scroll position anew. A purchase rebuilds
    // the cards only, so the player isn't sent back to the start of the list.
    if (packet == IC_ShopList) SetTabMenu(m_SelectTabMenu);
    if ((packet == IC_ItemBuy || packet == IC_Purchase) && DataItem_shop::Instance()->GetResource(shopID)) MakeList();
  }

  void OnTab(_tagSHOPTYPE type, bool isOn) {
    // Changing tabs can signal twice, off for the old one and on for the new; the first is
    // ignored. The exchange stores the new shop and yields the old, so choosing the shop already
    // shown rebuilds nothing.
    if (!isOn || std::exchange(m_SelectTabMenu, type) == type) return;
    MakeList();
    m_ScrollRect->SetVerticalPosition(1);
  }
  void OnTab_0(bool isOn) { OnTab(SHOP, isOn); }
  void OnTab_1(bool isOn) { OnTab(PACKAGE, isOn); }
  void OnTab_2(bool isOn) { OnTab(HONORPOINT, isOn); }
  void OnTab_3(bool isOn) { OnTab(SILVER, isOn); }
  void OnTab_4(bool isOn) { OnTab(GEM, isOn); }
  void OnTab_5(bool isOn) { OnTab(GUILDSHOP, isOn); }
  void OnButtonTerms() { Net::OpenShopTerm(); }
  void OnButtonPackage() { Screens::PopUp("KxGamePopup_Package"); }

  Ref<ScrollView> m_ScrollRect;
  Ref<Object> UI_Content, m_MoneyPanel, m_SlotCard, m_TermsPanel, m_TermsButton, emptyPanel, m_Keeper;
  Ref<ToggleGroup> m_TabToggleGroup;
  std::vector<Ref<Toggle>> m_TabMenu;
  _tagSHOPTYPE m_SelectTabMenu = NONE;
  std::int32_t endOfDay_ = 0;  // then limits begin anew
};
REGISTER_COMPONENT(KxGameScreen_Shop);
