// The six kinds of pages that sell packages, in the package popup and in notices.
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotPackageCard.h"
#include "cards/rules/GameDataDisplay.h"
#include "cards/shop/ShopTerms.h"
#include "cards/shop/SlotShopCard.h"
#include "core/time/ServerTime.h"
#include "data/item/DataItem_shop.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/PageParts.h"
#include "lobby/shop/PackageOffer.h"
#include "net/records/Account.h"
#include "net/records/Shop.h"
#include "net/requests/ShopList.h"
#include "net/requests/events/EventPages.h"
#include "net/session/UserData.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

// Adds the shop's terms to an event page, for the pages below. A derived class that overrides
// Describe or FindObjects has to call this one too, or the terms panel and its button are lost.
class PackagePage : public EventPage {
 public:
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_TermsPanel);
    CALLS(f, OnButtonTerms);
  }

 protected:
  void FindObjects() override {
    EventPage::FindObjects();
    SetUI_ActiveSelf(m_TermsPanel, ShowsShopTerms());
  }

 private:
  void OnButtonTerms() { Net::OpenShopTerm(); }

  Ref<Object> m_TermsPanel;
};

/// A page with a card for each of its packages. The kinds differ in how they tell what is inside.
class PackageOffersPage : public PackagePage {
 public:
  void Describe(Fields& f) override {
    PackagePage::Describe(f);
    FIELDS(f, m_lCardRow);
    // Registered apart from the other fields because a layout may lack this text.
    f.optional("m_MailText", m_MailText);
  }

 protected:
  // Draw calls this only for offers that have a row, so an implementation may use Product,
  // Contents and Remaining without a check.
  virtual void DrawContents(const PackageOffer& offer) = 0;
  // This and IsOnSale are what Draw passes to PackageOffer::Show; a kind of page overrides them to
  // word the limit differently or to change when the button works.
  virtual std::string LimitOf(const PackageOffer& offer) const { return offer.Limit(); }
  virtual bool IsOnSale(const PackageOffer& offer) const { return offer.Remaining() > 0; }

  /// A card may do without any of these texts.
  static void Write(const PackageOffer& offer, std::string_view textName, const std::string& text) {
    SetUI_Text(offer.object->Find<Text>(textName), text);
  }
  /// Into "ItemName0" and those after it; lines that are left over are empty.
  static void WriteLines(const PackageOffer& offer, const std::function<std::string(const ShopRules::Content&)>& line) {
    const std::vector<ShopRules::Content> contents = offer.Contents();
    // The layout sets the number of lines, because the loop runs until a name isn't found. With
    // ItemName0 to ItemName2 and two contents, the third line is emptied; with four contents, the
    // fourth isn't shown. The numbers must have no gap, or the lines after it are never reached.
    for (std::size_t k = 0; Text* const text = offer.object->Find<Text>("ItemName" + std::to_string(k)); ++k)
      SetUI_Text(text, k < contents.size() ? line(contents[k]) : "");
  }
  /// The layouts of the lines take turns.
  static void ListContents(const PackageOffer& offer, const std::vector<Ref<Object>>& layouts) {
    const ScrollView* const list = offer.object->Find<ScrollView>("ItemList");
    // Leaving when there are no layouts also keeps the remainder below from dividing by zero.
    if (!list || layouts.empty()) return;
    // The page can be drawn again, after a purchase for example, so the earlier cards go first.
    list->Content()->DestroyChildren();
    for (std::size_t line = 0; const auto& [item, amount] : offer.Contents())
      PageParts::AddCard<SlotPackageCard>(list->Content(), layouts[line++ % layouts.size()])
          ->SetCardData(item->excelData.index, amount, 0);
  }
  static void TellRuneChoice(const PackageOffer& offer, std::string_view textName) {
    constexpr std::int32_t chooseSet = 21537;
    // Without a content of this effect the text stays as the layout has it. If there are several,
    // the last one is what remains.
    for (const auto& [item, amount] : offer.Contents())
      if (item->excelData.system_efx == "Cash_rune_set_select")
        Write(offer, textName, ResManagerMessage::GetMsg(chooseSet, item->excelData.system_efx_param[2]));
  }

  std::vector<Ref<PackageOffer>> m_lCardRow;

 private:
  void Draw() override {
    for (const Ref<PackageOffer>& offer : m_lCardRow) {
      // The calls below read the shop row, so an offer without one is passed over and its card
      // stays as it is.
      if (!offer->Product()) continue;
      DrawContents(*offer);
      offer->Show(LimitOf(*offer), IsOnSale(*offer));
    }
    SetUI_Text(m_MailText, MailText());
  }
  /// That of the last card which has one.
  std::string MailText() const {
    constexpr std::int32_t once = 20948, weekly = 21592, monthly = 21417;
    std::string text;
    // The highest limit among the cards with a period so far, so that one message covers them all.
    // A weekly 2 followed by a weekly 5 gives the weekly text with 5, and in reverse order it
    // still says 5.
    std::int32_t most = 0;
    for (const Ref<PackageOffer>& offer : m_lCardRow) {
      const stDataItem_shop* const row = offer->Product();
      if (!row) continue;
      const std::int32_t days = row->periodlimit_day;
      if (days > 0) most = std::max(most, row->periodlimit_piece);
      // A limit without a period replaces the text with the one for a single purchase. Other
      // periods can raise the highest limit but leave the text alone.
      if (days == ShopRules::week || days == ShopRules::month)
        text = ResManagerMessage::GetMsg(days == ShopRules::week ? weekly : monthly, most);
      else if (days <= 0 && row->periodlimit_piece > 0)
        text = ResManagerMessage::GetMsg(once);
    }
    return text;
  }

  Ref<Text> m_MailText;
};

/// Packages side by side, each with a list of cards.
class KxGamePopup_Package_Multi : public PackageOffersPage {
 public:
  void Describe(Fields& f) override {
    PackageOffersPage::Describe(f);
    FIELDS(f, m_SlotPackageCard);
    CALLS(f, OnButtonDesc, OnButtonRuneDesc);
  }

 private:
  void DrawContents(const PackageOffer& offer) override { ListContents(offer, m_SlotPackageCard); }
  void OnButtonDesc(std::int32_t nShopID) {
    // The number comes with the button's call; if the table lacks that product, no popup opens.
    if (const auto row = DataItem_shop::Instance()->GetResource(nShopID))
      Screens::PopUp("KxGamePopup_Desc", Value::List{row->excelData.name, row->excelData.shop_desc});
  }
  void OnButtonRuneDesc() { Screens::PopUp("KxGamePopup_RunePackDesc"); }

  std::vector<Ref<Object>> m_SlotPackageCard;
};
REGISTER_COMPONENT(KxGamePopup_Package_Multi);

/// Packages side by side, each with lines of text.
class KxGamePopup_Package_Multi2 : public PackageOffersPage {
 public:
  void Describe(Fields& f) override {
    PackageOffersPage::Describe(f);
    FIELDS(f, m_sNameColor, m_sAmountColor);
  }

 private:
  void DrawContents(const PackageOffer& offer) override {
    // The name is written in the first colour and the amount in the second, with separators: 1500
    // becomes x1,500.
    WriteLines(offer, [this](const ShopRules::Content& content) {
      return Format("<color=#{2}>{0}</color> <color=#{3}>x{1:#,0}</color>", content.item->excelData.name,
                    content.amount, m_sNameColor, m_sAmountColor);
    });
    TellRuneChoice(offer, "RuneDescText");
  }

  std::string m_sNameColor = "ffffff", m_sAmountColor = "ffe682";
};
REGISTER_COMPONENT(KxGamePopup_Package_Multi2);

/// Packages with runes of a set that the player chooses.
class KxGamePopup_Package_RunePack : public PackageOffersPage {
 public:
  void Describe(Fields& f) override {
    PackageOffersPage::Describe(f);
    FIELDS(f, m_SlotPackageCard);
    CALLS(f, OnButtonInfo);
  }

 private:
  void DrawContents(const PackageOffer& offer) override {
    ListContents(offer, m_SlotPackageCard);
    TellRuneChoice(offer, "DescText");
  }
  std::string LimitOf(const PackageOffer& offer) const override {
    constexpr std::int32_t perMonth = 21012, upTo = 20151;
    const std::int32_t days = offer.Product()->periodlimit_day, most = offer.Product()->periodlimit_piece;
    // Only a monthly limit, or a limit of at least 1 without a period, is worded here. Weekly
    // ones, other periods and packages without a limit keep the common text.
    if (days != ShopRules::month && (days > 0 || most < 1)) return offer.Limit();
    const std::string limit = ResManagerMessage::GetMsg(days > 0 ? perMonth : upTo, most);
    // With a limit of 3 and 1 bought, (2/3) is added. A limit of 1 needs no count, as the button
    // already shows whether it has been used.
    return most > 1 ? Format("{0} ({1}/{2})", limit, offer.Remaining(), most) : limit;
  }
  void OnButtonInfo() { Screens::PopUp("KxGamePopup_RunePackDesc"); }

  std::vector<Ref<Object>> m_SlotPackageCard;
};
REGISTER_COMPONENT(KxGamePopup_Package_RunePack);

/// What a player is offered for some days after reaching a level.
class KxGamePopup_Package_Grade : public PackageOffersPage {
  /// Of the first open offer that can still be bought. One whose level the player hasn't reached goes with the others.
  std::int32_t EndTime() const override {
    // Stays 0 if no offer has a counter that is still running.
    std::int32_t end = 0;
    for (const Ref<PackageOffer>& offer : m_lCardRow) {
      const Ptr<ShopBuyData> counter = UserData::dShopBuyDatas->GetData(offer->ShopID);
      // Offers that were never opened to the player have no counter, and those whose time is over
      // no longer matter.
      if (!counter || counter->nExpireTime <= UtilFunction::GetNowGmTimeSecond()) continue;
      if (IsOnSale(*offer)) return counter->nExpireTime;
      // A fallback, used only if no later offer can be bought. If the first ends at 100 and is
      // sold out, and the second ends at 200 and is on sale, the result is 200; if both are sold
      // out it is 100.
      if (end == 0) end = counter->nExpireTime;
    }
    return end;
  }
  void DrawContents(const PackageOffer& offer) override {
    // The cards belong to the layout and are filled in order rather than created, so contents
    // beyond their number aren't shown.
    const auto cards = UtilFunction::ListFindChildByComponent<SlotPackageCard>(offer.object);
    std::size_t used = 0;
    for (const auto& [item, amount] : offer.Contents()) {
      if (item->excelData.system_efx == "Cash_split_offer") {
        // Such a content is told in words and takes no card, which is why the cards have a counter
        // of their own.
        TellDailyShare(offer, item->excelData);
      } else if (used < cards.size()) {
        cards[used]->SetShowAmount(true, "ffffff", "ffe682");
        cards[used++]->SetCardData(item->excelData.index, amount, 0);
      }
    }
    // Cards are used again at each drawing, so they are switched on as well as off. With 5 cards
    // and 3 used, cards 3 and 4 go off.
    for (std::size_t i = 0; i < cards.size(); ++i) SetUI_ActiveSelf(cards[i], i < used);
    SetUI_ActiveSelf(offer.object->Find("SaleIcon"), IsOnSale(offer));
  }
  static void TellDailyShare(const PackageOffer& offer, const stDataItem_Item& item) {
    constexpr std::int32_t everyDay = 21423;
    const std::int32_t daily = item.system_efx_param[2];
    Write(offer, "PackageDescText", ResManagerMessage::GetMsg(everyDay, daily));
    Write(offer, "DailyAmountText", Format("x{0}", daily));
    // One day's share times the item's count: 100 and 30 give 3,000. It is widened to 64 bits
    // before multiplying, as the product may not fit into 32.
    Write(offer, "TotalAmountText", UtilFunction::GetNumberComma(std::int64_t{daily} * item.count));
  }
};
REGISTER_COMPONENT(KxGamePopup_Package_Grade);

/// One package, with its description and a hero beside it.
class KxGamePopup_Package_Single : public PackageOffersPage {
 public:
  void Describe(Fields& f) override {
    PackageOffersPage::Describe(f);
    FIELDS(f, m_SkeloHeroID2, m_AmountColor, m_AmountFontSize);
    f.optional("m_HeroSkeloBase2", m_HeroSkeloBase2);
    CALLS(f, OnItemPackageInfo);
  }

 private:
  void FindObjects() override {
    PackageOffersPage::FindObjects();
    // The second hero is looked up only if the layout gives both an id and a place for it.
    if (m_SkeloHeroID2 > 0 && m_HeroSkeloBase2) UtilFunction::FindHeroSkelo(m_HeroSkeloBase2, m_SkeloHeroID2);
  }
  std::int32_t EndTime() const override {
    constexpr std::int32_t firstPurchase = 1120;  // also for sale in a player's first month
    // The first card speaks for the page. The test for an empty list has to come before front().
    if (m_lCardRow.empty() || m_lCardRow.front()->ShopID != firstPurchase) return EventPage::EndTime();
    return Net::GetEventExpireTime(_tagEVENT_TYPE::EVENT_FIRST_PURCHASE_PACK, false);
  }
  bool IsOnSale(const PackageOffer& offer) const override {
    // With no purchase record the package is on sale, even if its row has no limit and Remaining
    // is therefore 0. Once there is a record, the number left decides.
    return !UserData::dShopBuyDatas->GetData(offer.ShopID) || offer.Remaining() > 0;
  }
  void DrawContents(const PackageOffer& offer) override {
    Write(offer, "DescText", offer.Product()->shop_desc);
    WriteLines(offer, [this](const ShopRules::Content& content) {
      // Both patterns get the same arguments, and the second has no use for the size. A size of 0,
      // the default, leaves the amount as large as the rest of the line.
      return Format(m_AmountFontSize >= 1 ? "{0} <size={3}><color=#{2}>x{1:#,0}</color></size>"
                                          : "{0} <color=#{2}>x{1:#,0}</color>",
                    content.item->excelData.name, content.amount, m_AmountColor, m_AmountFontSize);
    });
  }
  void OnItemPackageInfo(std::int32_t nItemID) {
    constexpr bool withOkButton = false;
    // The item is wrapped as a record with an amount of 1, and passed as a pointer to
    // InventoryData so that the payload holds the base type and not ItemShowData.
    Screens::PopUp("KxGamePopup_ItemSelect",
                   Value::List{Ptr<InventoryData>(Make<ItemShowData>(nItemID, 1)), withOkButton});
  }

  Ref<Object> m_HeroSkeloBase2;
  std::string m_AmountColor = "ffe682";
  std::int32_t m_SkeloHeroID2 = 0, m_AmountFontSize = 0;
};
REGISTER_COMPONENT(KxGamePopup_Package_Single);

/// All products of one shop, on cards that buy for themselves.
class KxGamePopup_Package_Shop : public PackagePage {
 public:
  void Describe(Fields& f) override {
    PackagePage::Describe(f);
    FIELDS(f, m_ShopType, m_SlotShopCard, m_ShopPanel);
  }

 private:
  void Draw() override {
    // Cards of an earlier drawing are removed first, or each drawing would add the whole shop
    // again.
    m_ShopPanel->Content()->DestroyChildren();
    // Goes through the whole shop table and keeps the rows that are on sale and belong to
    // m_ShopType, which the layout sets. The cards come in the table's own order.
    for (const auto& [id, row] : DataItem_shop::Instance()->GetResEnumerator())
      if (row->excelData.onsale != 0 && _tagSHOPTYPE(row->excelData.Type) == m_ShopType)
        PageParts::AddCard<SlotShopCard>(m_ShopPanel->Content(), m_SlotShopCard)->SetCardData(PageParts::Product(id));
  }

  Ref<ScrollView> m_ShopPanel;
  Ref<Object> m_SlotShopCard;
  _tagSHOPTYPE m_ShopType = _tagSHOPTYPE::NONE;
};
REGISTER_COMPONENT(KxGamePopup_Package_Shop);
