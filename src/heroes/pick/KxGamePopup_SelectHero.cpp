/*
 * Fills two card popups in which the player picks one hero. The first reads a title, a
 * description, heroes and a callback from a list payload and hands the picked HSN to the callback;
 * the second makes its cards from the offers of a ticket and sends the choice to the server. Both
 * drop the old cards before adding new ones, and both OK handlers act only on a picked card whose
 * HSN is at least 1.
 */
#include "heroes/pick/KxGamePopup_SelectHero.h"

#include <cstdint>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroListTypes.h"
#include "cards/rules/GameRules.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/pick/HeroTicket.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/requests/Item.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvController.h"

REGISTER_COMPONENT(KxGamePopup_SelectHero);
REGISTER_COMPONENT(KxGamePopup_GetSelectHero);

using UtilFunction::CheckMaxHeroInventory, UtilFunction::CheckMaxRuneInventory, UtilFunction::SetUI_ActiveSelf,
    UtilFunction::SetUI_ButtonText, UtilFunction::SetUI_Text;

void KxGamePopup_SelectHero::Describe(Fields& f) {
  HeroCardsPopup::Describe(f);
  FIELDS(f, m_TitleText, m_DescText, m_OkButton, m_CancelButton);
  CALLS(f, OnButtonOK);
}

void KxGamePopup_SelectHero::OnSet(const Value& data) {
  constexpr std::int32_t close = 20002;
  RvController::OnSet(data);
  const auto text = [&](std::size_t index) {
    return HeroScreens::Argument(data, index).IsText() ? HeroScreens::Argument(data, index).Text() : "";
  };
  SetUI_Text(m_TitleText, text(0));
  SetUI_Text(m_DescText, text(1));
  m_CallbackHandler = HeroScreens::Argument(data, 3);
  // Whether a callback was given decides the mode: without one the OK button is hidden, and the
  // other button says close instead of cancel.
  const bool picks = m_CallbackHandler.IsCallback();
  SetUI_ActiveSelf(m_OkButton, picks);
  SetUI_ButtonText(m_CancelButton, picks ? ResManagerMessage::GetMsg("hero_cancel") : ResManagerMessage::GetMsg(close));
  DrawContent(HeroScreens::Argument(data, 2));
}

void KxGamePopup_SelectHero::DrawContent(const Value& heroes) {
  ClearCards();
  if (!heroes.IsList()) return;
  for (const Value& given : heroes.Items()) {
    const Ptr<HeroData> hero =
        given.Is<HeroShowData>() ? Ptr<HeroData>(given.As<HeroShowData>()) : given.As<HeroData>();
    // Each card gets a record of its own. The callback is looked up when the card is tapped, not
    // while it is drawn.
    AddCard(Make<HeroShowData>(hero), [this](const Ptr<HeroShowData>& tapped) {
      m_CallbackHandler.IsCallback() ? Pick(tapped) : HeroDisplay::OpenDetail(tapped);
    });
  }
}

void KxGamePopup_SelectHero::OnButtonOK() {
  if (picked && picked->HSN >= 1) m_CallbackHandler(picked->HSN);
}

// --- For a ticket

void KxGamePopup_GetSelectHero::Describe(Fields& f) {
  HeroCardsPopup::Describe(f);
  CALLS(f, OnButtonOK);
}

void KxGamePopup_GetSelectHero::OnSet(const Value& data) {
  RvController::OnSet(data);
  ClearCards();
  m_sInventoryData = HeroScreens::RecordOf<InventoryData>(data, this);
  if (!m_sInventoryData) return;
  for (const HeroTicket::Offer& offer : HeroTicket::OffersOf(m_sInventoryData->ItemID)) {
    // Offers past the last book ID, or with book 0, get no card.
    if (offer.hero->excelData.id > lastBookHeroID || offer.hero->excelData.book == 0) continue;
    const auto hero = HeroDisplay::FromTable(offer.hero->excelData.id);
    // HSN carries the offer's select ID here, not an owned hero's number: an offer with nSelectID
    // 3 makes a card with HSN 3, and OnButtonOK sends that 3.
    hero->HSN = offer.nSelectID;
    AddCard(hero, [this](const Ptr<HeroShowData>& tapped) { Pick(tapped); });
  }
}

void KxGamePopup_GetSelectHero::OnButtonOK() {
  if (!picked || picked->HSN < 1) return;
  // A full inventory stops here with the pick kept, so OK can be pressed again later.
  if (CheckMaxRuneInventory(m_sInventoryData->ItemID, 1, 1) || CheckMaxHeroInventory(m_sInventoryData->ItemID, 1, 1))
    return;
  // Taking the pick out while reading its HSN makes a second press return at the first check, so
  // one choice is sent once.
  Net::SendPacket_ItemSelect(HeroTicket::OneOf(*m_sInventoryData), std::exchange(picked, nullptr)->HSN);
  CloseThis();
}
