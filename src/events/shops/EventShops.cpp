// Pages that sell rows of the shop's table on its cards.
#include <utility>

#include "cards/shop/SlotShopCard.h"
#include "core/IndicatorTypes.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_shop.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/Milestones.h"
#include "events/common/PageParts.h"
#include "net/records/Inventory.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/requests/Requests.h"
#include "net/requests/ShopList.h"
#include "net/requests/events/EventDots.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

// Base of the pages that fill a scroll view with shop cards. A page calls DrawGoods with a test
// that picks rows of the table, and ShowHeld for each kind of money it displays. Panel and card
// template are bound in Describe, so a page that overrides Describe has to call this one too.
class GoodsPage : public EventPage {
 public:
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_ShopPanel, m_SlotShopCard);
  }

 protected:
  template <class Test>
  void DrawGoods(const Test& isSoldHere) {
    // Cards from an earlier draw must go first, or the goods would appear twice.
    m_ShopPanel->Content()->DestroyChildren();
    // Cards appear in the order in which the table yields its rows. The caller's test alone
    // decides what is listed, and it sees the row's data, not its ID.
    for (const auto& [id, row] : DataItem_shop::Instance()->GetResEnumerator())
      if (isSoldHere(row->excelData))
        PageParts::AddCard<SlotShopCard>(m_ShopPanel->Content(), m_SlotShopCard)->SetCardData(PageParts::Product(id));
  }
  /// The icon stands before the text.
  static void ShowHeld(Text* text, std::int32_t itemID) {
    // The amount is written even if the item has no row; in that case just the icon stays as it
    // was.
    SetUI_TextNumber(text, InventoryDatas::GetAmountByItemID(itemID));
    const auto item = DataItem_Item::Instance()->GetResource(itemID);
    // Looks for the icon under the parent of the text, so the layout needs both in one group and
    // the image has to be named Icon.
    if (text && item)
      SetUI_ImageEnabled(text->object->Parent()->Find<Image>("Icon"), ResManager::GetResSprite(item->excelData.icon));
  }

 private:
  Ref<ScrollView> m_ShopPanel;
  Ref<Object> m_SlotShopCard;
};

/// All that costs the event's own money. The layout tells which event.
class KxGamePopup_Event_Shop : public GoodsPage {
 public:
  void OnEnable() override {
    GoodsPage::OnEnable();
    // Draw and EndTime both work from this record. If there is none, Draw leaves the page as it is
    // and EndTime gives 0.
    m_sGMEventData = UserData::lGMEventDatas->GetData(m_GMEventType);
    // The exchange sets the mark and returns its old value, so the block runs on the first opening
    // alone and not again while the mark stays set. An event without a mark skips it.
    if (bool* isSeen = Net::ShownMark(m_GMEventType); isSeen && !std::exchange(*isSeen, true)) {
      Net::Answered(PacketProtocol::IC_QuestReward, 0, {0});
      using enum IndicatorTypes::eIndicatorType;
      for (const auto dot :
           {EventPage_ValentineDay, EventPage_WhiteDay, EventPage_SummerShop, EventPage_TournamentShop})
        PageParts::RefreshDot(dot);
    }
  }
  void Describe(Fields& f) override {
    GoodsPage::Describe(f);
    FIELDS(f, m_MoneyAmountText);
    // Draw uses the second amount for the tournament shop alone, so other layouts may lack it.
    OPTIONAL_FIELDS(f, m_MoneyAmountText2);
  }

 private:
  std::int32_t EndTime() const override { return m_sGMEventData ? m_sGMEventData->nEndDate : 0; }
  void Draw() override {
    if (!m_sGMEventData) return;
    const GMEventData& event = *m_sGMEventData;
    // The event record names the money by item ID: nValue2 is the main kind, and nValue1 a second
    // kind that counts for the tournament shop alone. In other shops a row priced in nValue1 is
    // not listed for that.
    const bool hasTwo = m_GMEventType == _tagGMEVENT_TYPE::EVENTPAGE_TOURNAMENT_SHOP;
    ShowHeld(m_MoneyAmountText, event.nValue2);
    if (hasTwo) ShowHeld(m_MoneyAmountText2, event.nValue1);
    DrawGoods([&](const stDataItem_shop& row) {
      return row.money_type == event.nValue2 || (hasTwo && row.money_type == event.nValue1);
    });
  }

  Ptr<GMEventData> m_sGMEventData;
  Ref<Text> m_MoneyAmountText, m_MoneyAmountText2;
};
REGISTER_COMPONENT(KxGamePopup_Event_Shop);

/// Rare goods, and rewards for buying often.
class KxGamePopup_Event_SecretShop : public GoodsPage {
 public:
  KxGamePopup_Event_SecretShop() { m_SkeloHeroID = 9504; }
  void Describe(Fields& f) override {
    GoodsPage::Describe(f);
    FIELDS(f, m_FriendPointAmountText, m_SilverAmountText, m_ScrollAmountText, m_QuestPanel);
  }

 private:
  void Draw() override {
    constexpr std::int32_t scroll = 900010;
    // Goods are chosen by shop type here, not by money, so one list can mix prices in different
    // kinds of money.
    DrawGoods([](const stDataItem_shop& row) { return _tagSHOPTYPE(row.Type) == _tagSHOPTYPE::SECRETSHOP; });
    ShowHeld(m_FriendPointAmountText, std::int32_t(_tagITEMID::FRIENDPOINT));
    ShowHeld(m_SilverAmountText, std::int32_t(_tagITEMID::SILVER));
    ShowHeld(m_ScrollAmountText, scroll);
    MakeGauge();
  }
  void MakeGauge() {
    constexpr std::int32_t purchases = 21359;
    const Ptr<GMEventData> event = UserData::lGMEventDatas->GetData(m_GMEventType);
    // The panel shows when there is no event record, and hides when a record has an nValue1 of 0.
    m_QuestPanel->object->SetActive(!event || event->nValue1 != 0);
    if (!m_QuestPanel->object->Active()) return;
    // Show fills the gauge and returns the value for the title, so the title has to be written
    // after it.
    const auto filled =
        m_QuestPanel->Show(EventQuests::Read({80340, 80342}, EventQuests::Kept::Once), Milestones::Times);
    SetUI_Text(m_QuestPanel->object->Find<Text>("Title"), ResManagerMessage::GetMsg(purchases, filled.value));
  }

  Ref<Text> m_FriendPointAmountText, m_SilverAmountText, m_ScrollAmountText;
  Ref<Milestones> m_QuestPanel;
};
REGISTER_COMPONENT(KxGamePopup_Event_SecretShop);
