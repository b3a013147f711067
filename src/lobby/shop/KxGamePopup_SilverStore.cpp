/*
 * Draws the merchant's offers from the store data of the session and sends the requests to buy
 * one, to refresh them or to open a slot. OnEnable draws the offers at hand, or asks for a list if
 * there are none or their time is up. A successful answer to one of these requests leads to
 * MakeList, which rebuilds cards, speech and amounts and ends in DrawItemInfo. The choice is kept
 * as an offer id, which Selected looks up in the store data each time, so a card is never the
 * source of what is bought.
 */
#include "cards/item/ItemInfoPanel.h"
#include "cards/rules/HeroVoice.h"
#include "cards/rune/RuneInfoPanel.h"
#include "cards/speech/Typing.h"
#include "core/UtilEventManager.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_SilverStore.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/OrderedMap.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Routine.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "events/common/PageParts.h"
#include "heroes/detail/HeroInfoPanel.h"
#include "lobby/shop/ShopRules.h"
#include "lobby/shop/SlotSilverStoreCard.h"
#include "modes/versus/Showing.h"
#include "net/records/Inventory.h"
#include "net/records/Shop.h"
#include "net/requests/SilverStore.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkManager.h"
#include "net/wire/PacketProtocol.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

/// The merchant with single offers for silver, which change every few hours.
class KxGamePopup_SilverStore : public RvController {
 public:
  void OnEnable() override {
    RvController::OnEnable();
    Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_SilverStore::HandleEventManagerCheckPacketResponse);
    // Holds back the countdown in OnFrame until a list is drawn. Otherwise a ResetDate already
    // past would close the popup while the new offers are still being asked for.
    m_isDrawList = false;
    m_nSelectID = 0;
    SetUI_ActiveSelf(m_Panel, false);
    Versus::ShowItemIcon(m_RefreshMoneyIcon, RefreshPrice().currency);
    SetUI_TextNumber(m_RefreshPriceText, RefreshPrice().amount);
    if (Store().Datas.empty() || SecondsLeft() <= 0)
      Start(AskForOffers());
    else
      MakeList();
  }
  void OnFrame() override {
    if (!m_isDrawList) return;
    if (!IsAnimEnded) m_ScrollRect->SetVerticalPosition(1);
    SetUI_Text(m_RefreshRemainText, UtilFunction::GetRemainTimeNumberStr(SecondsLeft()));
    // When time runs out the popup closes and asks for nothing itself; the next opening finds no
    // seconds left and requests the list.
    if (SecondsLeft() > 0) return;
    // Lowered before closing, so that a further frame doesn't close the popup a second time.
    m_isDrawList = false;
    CloseThis();
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_Panel, m_ScrollRect, m_SlotSilverStoreCard, m_RefreshMoneyIcon, m_RefreshPriceText, m_RefreshRemainText,
           m_ButtonPanel, m_ItemInfoPanel, m_RuneInfoPanel, m_HeroInfoPanel);
    FIELDS(f, m_SilverAmountText, m_CrystalAmountText, m_BalloonText, emptyPanel);
    CALLS(f, OnButtonRefresh, OnButtonBuy, OnButtonCancel, OnButtonClose);
  }

 private:
  struct Price {
    std::int32_t currency = 0, amount = 0;
    // A price needs both parts; a config value of 0 for either one means there is none.
    bool Exists() const { return currency > 0 && amount > 0; }
  };
  // Slots 0 to 3 cost nothing to open. Up to 8 more can have a price, which are slots 4 to 11.
  static constexpr std::int32_t m_nInitOpenSlot = 4, extraSlots = 8;
  static constexpr auto silver = std::int32_t(_tagITEMID::SILVER), crystals = std::int32_t(_tagITEMID::GEM);

  static SilverStoreDatas& Store() { return *UserData::lSilverStoreDatas; }
  static std::int64_t SecondsLeft() { return UtilFunction::GetRemainTime(Store().ResetDate); }
  static Price RefreshPrice() {
    return {DataMain_Config::GetConfigInt("c_silverstore_refresh_item"),
            DataMain_Config::GetConfigInt("c_silverstore_refresh_count")};
  }
  // The argument counts the paid slots from 0, the config keys count from 1: 0 reads
  // c_silverstore_slotopen_item1, 7 reads item8. Slots outside that range, among them the negative
  // numbers of the first four, get an empty price.
  static Price SlotPrice(std::int32_t extra) {
    if (extra < 0 || extra >= extraSlots) return {};
    return {DataMain_Config::GetConfigInt(Format("c_silverstore_slotopen_item{0}", extra + 1)),
            DataMain_Config::GetConfigInt(Format("c_silverstore_slotopen_count{0}", extra + 1))};
  }
  /// Requests keep a distance, and nothing else would ask again.
  Routine AskForOffers() {
    while (NetworkManager::Instance() && NetworkManager::Instance()->GetSendingPacket()) co_await NextFrame();
    // 0 when the popup asks by itself, 1 when the player has agreed to pay for a refresh.
    Net::SendPacket_SilverStoreList(0);
  }

  // --- Drawing
  void MakeList() {
    // The map is emptied together with the cards, so that DrawItemInfo doesn't reach one that has
    // been destroyed.
    m_dSlotCards.Clear();
    m_ScrollRect->Content()->DestroyChildren();
    std::vector<std::int32_t> sayings;
    std::int32_t slot = 0;
    for (const Ptr<SilverStoreData>& offer : Store().Datas) {
      const auto row = DataItem_SilverStore::Instance()->GetResource(offer->nID);
      // An offer that the table lacks takes no slot number, so the slots that are drawn have no
      // gaps.
      if (!row) continue;
      // OpenSlot counts the paid slots that are open. With 1, slot 4 gives 0 >= 1 and is open,
      // slot 5 gives 1 >= 1 and is locked.
      const bool isLock = slot - m_nInitOpenSlot >= Store().OpenSlot;
      AddCard(offer, slot++, isLock);
      // Only offers that can be picked have a say in the balloon.
      if (!isLock) sayings.push_back(row->excelData.StringText);
    }
    m_isDrawList = true;
    SetUI_ActiveSelf(m_Panel, true);
    Say(std::move(sayings));
    SetUI_TextNumber(m_SilverAmountText, UserData::myUserInfo->MyPoint_Silver());
    SetUI_TextNumber(m_CrystalAmountText, UserData::myUserInfo->MyPoint_Cash());
    DrawItemInfo();
  }
  void AddCard(const Ptr<SilverStoreData>& offer, std::int32_t slot, bool isLock) {
    // The price goes into the store's own record, and before SetCardData, which is handed that
    // record. A slot without a price leaves both fields as they were.
    if (const Price price = SlotPrice(slot - m_nInitOpenSlot); price.Exists()) {
      offer->nLockMoneyItemID = price.currency;
      offer->nLockPrice = price.amount;
    }
    auto* const card = PageParts::AddCard<SlotSilverStoreCard>(m_ScrollRect->Content(), m_SlotSilverStoreCard);
    card->object->SetName(Format("Offer{0}", slot));
    card->SetCardData(offer, slot, isLock);
    card->m_ClickHandler = std::bind_front(&KxGamePopup_SilverStore::CallbackClickItem, this);
    m_dSlotCards.Set(offer->nID, card);
  }
  void Say(std::vector<std::int32_t> sayings) {
    constexpr std::int32_t firstGreeting = 40801, lastGreeting = 40810;
    const auto isSilent = [](std::int32_t id) { return id <= 0 || ResManagerMessage::GetMsg(id).empty(); };
    // Ids without a text are dropped first. If nothing is left, the greetings that do have one
    // take their place.
    std::erase_if(sayings, isSilent);
    if (sayings.empty())
      for (std::int32_t id = firstGreeting; id <= lastGreeting; ++id)
        if (!isSilent(id)) sayings.push_back(id);
    // The routine before must end, or two of them would write into the balloon by turns. This also
    // has to happen when there is nothing to say, or the old text would come back.
    UtilFunction::SetUI_StopCoroutine(this, typing_);
    if (sayings.empty()) return SetUI_Text(m_BalloonText, "");
    const std::int32_t said = sayings[std::size_t(Random::Range(0, std::int32_t(sayings.size())))];
    // The voice is heard at the first drawing and again after a new list, for which the packet
    // handler raises the flag. Redrawing after a purchase or an opened slot changes the text only.
    if (std::exchange(m_bFirstVoice, false)) UtilFunction::PlayStringBasedHeroVoice(std::to_string(said));
    typing_ = Start(TypeBalloon(ResManagerMessage::GetMsg(said)));
  }
  // The text is taken by value because the routine lives on after Say has returned; a reference
  // could outlast its string.
  Routine TypeBalloon(std::string text) {
    constexpr float perLetter = 0.015f;
    for (std::size_t cursor = 0; cursor < text.size(); cursor = Typing::Next(text, cursor)) {
      SetUI_Text(m_BalloonText, Typing::ShownUpTo(text, cursor));
      co_await Seconds(perLetter);
    }
    // The loop ends when the cursor reaches the end, so the whole text is set here. For an empty
    // text the loop doesn't run and this clears the balloon.
    SetUI_Text(m_BalloonText, text);
  }
  // Null when nothing is chosen, when the offer has left the store data, or when it has no item
  // row. Callers can therefore use sItemBase unchecked once they have an offer.
  Ptr<SilverStoreData> Selected() const {
    const Ptr<SilverStoreData> offer = m_nSelectID > 0 ? Store().GetData(m_nSelectID) : nullptr;
    return offer && offer->sItemBase ? offer : nullptr;
  }
  void DrawItemInfo() {
    for (const auto& [id, card] : m_dSlotCards) card->SetSelect(id == m_nSelectID);
    const Ptr<SilverStoreData> offer = Selected();
    const stDataItem_Item* const item = offer ? &offer->sItemBase->excelData : nullptr;
    const bool isRune = item && _tagITEMTYPE(item->type) == _tagITEMTYPE::RUNE;
    // At most one of the three info panels is on. A hero item with another effect than Cash_hero
    // goes to the general item panel, as its parameter isn't read as a hero then.
    const bool isHero = item && _tagITEMTYPE(item->type) == _tagITEMTYPE::HERO && item->system_efx == "Cash_hero";
    SetUI_ActiveSelf(emptyPanel, !item);
    SetUI_ActiveSelf(m_ButtonPanel, item != nullptr);
    SetUI_ActiveSelf(m_RuneInfoPanel, isRune);
    SetUI_ActiveSelf(m_HeroInfoPanel, isHero);
    SetUI_ActiveSelf(m_ItemInfoPanel, item && !isRune && !isHero);
    if (isRune)
      m_RuneInfoPanel->SetData(offer->sRuneData);
    else if (isHero)
      m_HeroInfoPanel->SetData(item->system_efx_param[1]);
    else if (item)
      m_ItemInfoPanel->SetData(offer->nItemID, offer->nAmount);
  }
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams) {
    using namespace PacketProtocol;
    // After a failure the drawn list and the choice stay as they are.
    if (nResult != 0) return;
    if (packet != IC_SilverStoreList && packet != IC_SilverStoreBuy && packet != IC_SilverStoreOpenSlot) return;
    m_bFirstVoice |= packet == IC_SilverStoreList;
    // A new list or a purchase makes the choice void, while opening a slot leaves the offers
    // alone. This must come before MakeList, which draws the choice.
    if (packet != IC_SilverStoreOpenSlot) m_nSelectID = 0;
    MakeList();
    if (packet == IC_SilverStoreBuy) UtilFunction::PlayStringBasedHeroVoice("40921");
  }

  // --- Paying
  /// False: the player is offered the shop that sells the currency.
  static bool CanPay(Price price) {
    if (InventoryDatas::GetAmountByItemID(price.currency) >= price.amount) return true;
    ShopRules::OfferMore(price.currency);
    return false;
  }
  /// Yes counts once.
  static void AskPrice(const std::string& question, std::int32_t currency, const std::string& amount,
                       std::function<void()> yes) {
    using Icon = OpTypedPopup::SpriteType;
    // Any currency other than crystals gets the Money icon.
    Screens::PopUp("OpTypedPopup", MakeDialog<OpTypedPopupPrice>(OpTypedPopupPrice::PopupStyle::YesNo, question,
                                                                 currency == crystals ? Icon::Cash : Icon::Money,
                                                                 amount, Dialogs::CloseThenOnce(std::move(yes))));
  }
  void CallbackClickItem(std::int32_t nSelectID, std::int32_t nSlot, bool isLock) {
    constexpr std::int32_t openThis = 21222;
    if (!isLock) {
      m_nSelectID = nSelectID;
      return DrawItemInfo();
    }
    // Slots open in order, so the number of open ones is also the index of the next. With OpenSlot
    // 2 only slot 6 asks, since 6 - 4 is 2. With all 8 open, SlotPrice(8) is empty and the click
    // does nothing.
    const Price price = SlotPrice(Store().OpenSlot);
    if (!price.Exists() || nSlot - m_nInitOpenSlot != Store().OpenSlot) return;  // only the next one
    const std::string amount = UtilFunction::GetNumberComma(price.amount);
    // The price is captured by value, as the player answers after this call has returned. The
    // amount held is looked at now rather than before the question, and for silver and crystals
    // only.
    AskPrice(ResManagerMessage::GetMsg(openThis, amount), price.currency, amount, [price] {
      if ((price.currency != silver && price.currency != crystals) || CanPay(price))
        Net::SendPacket_SilverStoreOpenSlot();
    });
  }
  void OnButtonBuy() {
    const Ptr<SilverStoreData> offer = Selected();
    // CanPay stands last because it has a side effect: it offers more silver, which makes sense
    // only for an offer that could be bought.
    if (offer && offer->nAmount > 0 && CanPay({silver, offer->nPrice})) Net::SendPacket_SilverStoreBuy(offer->nID);
  }
  void OnButtonRefresh() {
    constexpr std::int32_t askForNew = 21531;
    const Price price = RefreshPrice();
    // Asked before the question, so a player who lacks the currency is led to the shop at once.
    // The answer checks again, since the amount may have changed while the dialog was open.
    if (!CanPay(price)) return;
    AskPrice(ResManagerMessage::GetMsg(askForNew), price.currency, Format("     {0:#,0}", price.amount), [price] {
      if (UserData::myUserInfo->MyPoint_Cash() < price.amount) return Dialogs::ShowMessage(ShopRules::cannotAfford);
      Net::SendPacket_SilverStoreList(1);
    });
  }
  void OnButtonCancel() {
    m_nSelectID = 0;
    DrawItemInfo();
  }
  void OnButtonClose() { CloseThis(); }

  Ref<Object> m_Panel, m_SlotSilverStoreCard, m_ButtonPanel, emptyPanel;
  Ref<ScrollView> m_ScrollRect;
  Ref<Image> m_RefreshMoneyIcon;
  Ref<Text> m_RefreshPriceText, m_RefreshRemainText, m_SilverAmountText, m_CrystalAmountText, m_BalloonText;
  Ref<ItemInfoPanel> m_ItemInfoPanel;
  Ref<RuneInfoPanel> m_RuneInfoPanel;
  Ref<HeroInfoPanel> m_HeroInfoPanel;
  OrderedMap<std::int32_t, Ref<SlotSilverStoreCard>> m_dSlotCards;  // by offer
  // Kept so that Say can stop the text that is still being typed.
  RoutineHandle typing_;
  std::int32_t m_nSelectID = 0;
  bool m_isDrawList = false, m_bFirstVoice = true;
};
REGISTER_COMPONENT(KxGamePopup_SilverStore);
