// Pages that sell for money.
#include <vector>

#include "cards/quest/SlotQuestCard.h"
#include "cards/shop/ShopTerms.h"
#include "cards/shop/StorePriceText.h"
#include "core/Saturated.h"
#include "core/settings/Region.h"
#include "core/time/ServerTime.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_shop.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestCategory.h"
#include "data/quest/QuestType.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/records/Quests.h"
#include "net/records/Shop.h"
#include "net/requests/QuestCount.h"
#include "net/requests/ShopList.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::GetNowGmTimeSecond, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable,
    UtilFunction::SetUI_Text;

// Event pages whose offers cost money, built on a base that handles the offer's button, price and
// limit text. The shop ids in m_aShopID tie everything together by position: entry i belongs to
// card or box i, and a buy button passes the same index back. Each page answers IsBought from the
// inventory, and both the drawing and the buying ask it, so a locked button and a refused purchase
// follow one rule. Draw stops running routines first, then fills the texts, and leaves price and
// button to ShowOffer.
class StorePage : public EventPage {
 public:
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_TermsPanel, m_aShopID);
    CALLS(f, OnButtonBuyItem, OnButtonTerms);
  }

 protected:
  struct Offer {
    Ref<Text> PriceText, LimitText;
    Ref<Button> BuyButton;
    void Describe(Fields& f) { FIELDS(f, PriceText, LimitText, BuyButton); }
  };
  static constexpr std::int32_t crystals = std::int32_t(_tagITEMID::GEM);

  // Asked several times in one draw and again on each click, so an implementation should be cheap
  // and change nothing. The argument is a shop row; implementations look up its ItemIndex in the
  // inventory.
  virtual bool IsBought(const stDataItem_shop& product) const = 0;
  void ShowOffer(const Offer& offer, const stDataItem_shop& product) {
    constexpr std::int32_t soldOut = 20947;
    SetUI_ButtonInteractable(offer.BuyButton, !IsBought(product));
    // The price may arrive after this call returns, which is why each Draw stops the routines of
    // the draw before. A bought product never asks for a price.
    if (!IsBought(product)) return StorePriceText::Show(offer.PriceText, product.ID);
    StorePriceText::Replace(offer.PriceText, ResManagerMessage::GetMsg(soldOut));
    offer.LimitText->SetColor({1, 1, 1, 1});
  }
  std::vector<std::int32_t> m_aShopID;

 private:
  void FindObjects() override {
    EventPage::FindObjects();
    SetUI_ActiveSelf(m_TermsPanel, ShowsShopTerms());
  }
  // The index comes from the button and is checked against the ids. An index past the end or an id
  // without a shop row does nothing. IsBought is asked again because the inventory may have
  // changed since the page was drawn.
  void OnButtonBuyItem(std::size_t num) {
    const auto row = num < m_aShopID.size() ? DataItem_shop::Instance()->GetResource(m_aShopID[num]) : nullptr;
    if (row && !IsBought(row->excelData)) PageParts::AskToBuy(m_aShopID[num]);
  }
  void OnButtonTerms() { Net::OpenShopTerm(); }

  Ref<Object> m_TermsPanel;
};

/// Something every day for a month.
class KxGamePopup_Event_MonthlyItem : public StorePage {
 public:
  // Derives from Offer so that a card can be handed to ShowOffer as it is; Describe must call the
  // base first or the price, limit and button fields go unregistered.
  struct CardRow : Offer {
    Ref<Text> NameText, DescText1, DescText2, BalloonText;
    void Describe(Fields& f) {
      Offer::Describe(f);
      FIELDS(f, NameText, DescText1, DescText2, BalloonText);
    }
  };
  void Describe(Fields& f) override {
    StorePage::Describe(f);
    FIELDS(f, m_lItemCards);
  }

 private:
  // Zero when the item isn't held, and negative once it has run out, so callers must test for more
  // than zero. An ExpireTime of 1000 gives 600 at time 400 and -200 at time 1200. The subtraction
  // is done in 64 bits before the result is narrowed.
  static std::int32_t SecondsLeft(const stDataItem_shop& product) {
    const Ptr<InventoryData> held = UserData::dInventoryDatas->GetDataByItemID(product.ItemIndex);
    return held ? Saturated(std::int64_t{held->ExpireTime} - GetNowGmTimeSecond()) : 0;
  }
  bool IsBought(const stDataItem_shop& product) const override { return SecondsLeft(product) > 0; }
  void Draw() override {
    StopAllRoutines();  // a price that comes late would write over "bought"
    // Stops at the shorter of the two lists, so surplus cards or ids are ignored. A card whose
    // shop or item row is missing keeps its earlier content.
    for (std::size_t i = 0; i < m_lItemCards.size() && i < m_aShopID.size(); ++i)
      if (const auto row = DataItem_shop::Instance()->GetResource(m_aShopID[i]))
        DrawCard(m_lItemCards[i], row->excelData);
  }
  void DrawCard(const CardRow& card, const stDataItem_shop& product) {
    constexpr std::int32_t days = 30, inAll = 20946, atOnce = 20963, everyDay = 20964, perMonth = 21012;
    const auto item = DataItem_Item::Instance()->GetResource(product.ItemIndex);
    if (!item) return;
    // For these items, effect parameter 1 is the daily amount and parameter 2 the id of the item
    // paid out.
    const std::int32_t daily = item->excelData.system_efx_param[1], paysIn = item->excelData.system_efx_param[2];
    // The total may only add up like with like. With 100 a day and a bonus of 300, the balloon
    // says 100 * 30 + 300 = 3300 if the bonus is crystals or the daily item, and 3000 if it's
    // something else.
    const bool isBonusOfItsKind = product.bonus_item == crystals || product.bonus_item == paysIn;
    SetUI_Text(card.NameText, item->excelData.name);
    SetUI_Text(card.DescText1, ResManagerMessage::GetMsg(atOnce, product.bonus_count));
    SetUI_Text(card.DescText2, ResManagerMessage::GetMsg(everyDay, daily, days));
    SetUI_Text(card.BalloonText,
               ResManagerMessage::GetMsg(inAll, daily * days + (isBonusOfItsKind ? product.bonus_count : 0)));
    // A running item shows the time it has left; otherwise the text gives the limit of one a
    // month.
    SetUI_Text(card.LimitText, IsBought(product) ? UtilFunction::GetRemainTimeStr(SecondsLeft(product))
                                                 : ResManagerMessage::GetMsg(perMonth, 1));
    ShowOffer(card, product);
  }

  std::vector<CardRow> m_lItemCards;
};
REGISTER_COMPONENT(KxGamePopup_Event_MonthlyItem);

/// Rewards for the player's levels: those for everybody, and those of the package that is next.
class KxGamePopup_Event_PlayerLevel : public StorePage {
 public:
  struct PackageBox : Offer {
    Ref<Object> Box;
    Ref<Text> DescText;
    Ref<ScrollView> List;
    void Describe(Fields& f) {
      Offer::Describe(f);
      FIELDS(f, Box, DescText, List);
    }
  };
  // The order matters: a position here also picks the box, the quest counts in ShownPackage and
  // the quest category in DrawPackage.
  KxGamePopup_Event_PlayerLevel() { m_aShopID = {22, 23, 28, 29}; }
  void Describe(Fields& f) override {
    StorePage::Describe(f);
    FIELDS(f, m_FreeList, m_lItemBox, m_SlotQuestCard_Blue_Normal, m_SlotQuestCard_Blue_Good,
           m_SlotQuestCard_Purple_Normal, m_SlotQuestCard_Purple_Good);
  }

 private:
  // Holding the item is enough here; unlike the monthly page, no expiry is looked at.
  bool IsBought(const stDataItem_shop& product) const override {
    return UserData::dInventoryDatas->GetDataByItemID(product.ItemIndex) != nullptr;
  }
  /// The first that has rewards left, or else the last.
  static std::size_t ShownPackage() {
    const Net::QuestCounts& counts = Net::questCounts;
    std::size_t package = 0;
    // Testing package + 1 keeps the index on the last package even when all are finished, and at 0
    // when there are none. Totals of 10, 10, 10 with 10, 4, 0 finished give package 1; with all
    // finished they give 2.
    while (package + 1 < counts.nTotalLevelupPackQuest.size() &&
           counts.nFinishLevelupPackQuest[package] >= counts.nTotalLevelupPackQuest[package])
      ++package;
    return package;
  }
  struct Listed {
    std::int32_t crystalsInAll = 0, claimedFromFirst = 0;
  };
  // Rebuilds one reward list from the whole achievement table, keeping only player level quests of
  // the given category, and gathers the sums for the caller on the same pass.
  static Listed FillList(const ScrollView& list, std::int32_t category, const Object* normal, const Object* good) {
    constexpr std::int32_t goodLevels = 50;
    Listed listed;
    // The list must be empty from here on, because ChildCount is read below as the number of cards
    // added so far.
    list.Content()->DestroyChildren();
    for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator()) {
      const stDataQuest_Achievement& quest = row->excelData;
      if (_tagQUESTTYPE(quest.type) != _tagQUESTTYPE::PLAYER_LEVEL || quest.category != category) continue;
      if (quest.rewarditem == crystals) listed.crystalsInAll += quest.count;
      // Counts only the unbroken run of claimed rewards at the start, so it has to run before the
      // card is added. For claimed, claimed, open, claimed the result is 2: at the fourth,
      // ChildCount is 3 and no longer matches.
      if (listed.claimedFromFirst == list.Content()->ChildCount() && UserData::dOnceQuestDatas->GetData(index))
        ++listed.claimedFromFirst;
      // Levels 50, 100 and so on get the better looking card; 49 gets the normal one.
      PageParts::AddCard<SlotQuestCard>(list.Content(), quest.require % goodLevels == 0 ? good : normal)
          ->SetCardData(EventQuest{row, quest.require}.View(), false);
    }
    return listed;
  }
  void Draw() override {
    StopAllRoutines();  // a price that comes late would write over "bought"
    const Listed free = FillList(*m_FreeList, std::int32_t(_tagQUESTCATEGORY::PLAYER_LEVEL),
                                 m_SlotQuestCard_Blue_Normal, m_SlotQuestCard_Blue_Good);
    for (std::size_t i = 0; i < m_lItemBox.size() && i < m_aShopID.size(); ++i) {
      // Each box is switched, so the one shown before disappears, but only the visible one has its
      // list rebuilt.
      SetUI_ActiveSelf(m_lItemBox[i].Box, i == ShownPackage());
      if (i == ShownPackage()) DrawPackage(i);
    }
    // The run of claimed rewards is also the index of the first open one, so the list opens there.
    PageParts::ScrollToCard(m_FreeList, free.claimedFromFirst);
  }
  void DrawPackage(std::size_t number) {
    constexpr std::int32_t worth = 20966, leftOfAll = 20954;
    const PackageBox& box = m_lItemBox[number];
    // Relies on the package categories being consecutive from PLAYER_LEVEL_ITEM1: number 2 reads
    // the category two above it. The list is filled before the shop row is checked, so the rewards
    // appear even if the product can't be found.
    const Listed listed =
        FillList(*box.List, std::int32_t(_tagQUESTCATEGORY::PLAYER_LEVEL_ITEM1) + static_cast<std::int32_t>(number),
                 m_SlotQuestCard_Purple_Normal, m_SlotQuestCard_Purple_Good);
    const auto row = DataItem_shop::Instance()->GetResource(m_aShopID[number]);
    if (!row || !DataItem_Item::Instance()->GetResource(row->excelData.ItemIndex)) return;
    const stDataItem_shop& product = row->excelData;
    const std::int32_t limit = product.periodlimit_piece;
    // With 1000 crystals in the rewards and a bonus of 500 crystals, the text names 1500; a bonus
    // of another item is left out of that sum.
    SetUI_Text(box.DescText, ResManagerMessage::GetMsg(
                                 worth, product.bonus_count,
                                 listed.crystalsInAll + (product.bonus_item == crystals ? product.bonus_count : 0)));
    // IsBought counts as 0 or 1 in the subtraction, so a limit of 1 shows 1 left before buying and
    // 0 after.
    SetUI_Text(box.LimitText, ResManagerMessage::GetMsg(leftOfAll, limit, limit - IsBought(product), limit));
    ShowOffer(box, product);
  }

  Ref<ScrollView> m_FreeList;
  std::vector<PackageBox> m_lItemBox;
  Ref<Object> m_SlotQuestCard_Blue_Normal, m_SlotQuestCard_Blue_Good, m_SlotQuestCard_Purple_Normal,
      m_SlotQuestCard_Purple_Good;
};
REGISTER_COMPONENT(KxGamePopup_Event_PlayerLevel);
