/*
 * Shows the heroes about to be sold with their total price, and sends the sale once the warnings
 * are confirmed. OnSet unpacks the payload into m_sSelectHeroData, which the cards, the price, the
 * warnings and the request all read. Heroes that become locked meanwhile drop out of it, so the
 * list is checked again just before sending.
 */
#include "heroes/list/KxGamePopup_HeroSale.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroListTypes.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/GameRules.h"
#include "core/UtilEventManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/growth/Growth.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/HeroKeeping.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"

REGISTER_COMPONENT(KxGamePopup_HeroSale);

using NetworkModule::UserData;
using UtilFunction::DestroyChild, UtilFunction::SetUI_TextNumber;

void KxGamePopup_HeroSale::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, slotHeroCard, listHeroContent, SellMoney);
  CALLS(f, OnOkButton, OnCancelButton);
}

bool KxGamePopup_HeroSale::CheckEnoughLeft(std::int32_t sold) {
  constexpr std::int32_t heroesToKeep = 5, keepMoreThan = 20591;
  // Five heroes must remain. With 12 owned, selling 7 leaves 5 and passes; selling 8 leaves 4 and
  // fails. The message gets 4, as it speaks of keeping more than that number.
  if (UserData::dHeroDatas->Datas.Count() - sold >= heroesToKeep) return true;
  Dialogs::ShowToast(keepMoreThan, heroesToKeep - 1);
  return false;
}

void KxGamePopup_HeroSale::OnSet(const Value& data) {
  RvController::OnSet(data);
  // A list as the first element means the heroes are wrapped together with a callback; otherwise
  // the payload itself is the list of heroes.
  const bool isWrapped = HeroScreens::Argument(data, 0).IsList();
  const Value& heroes = isWrapped ? HeroScreens::Argument(data, 0) : data;
  callbackHandler = isWrapped ? HeroScreens::Argument(data, 1) : Value();
  m_sSelectHeroData.clear();
  // Reading stops at the first element that yields no hero, so the payload needs no count.
  for (std::size_t i = 0; const auto hero = HeroScreens::RecordOf<HeroShowData>(HeroScreens::Argument(heroes, i), this);
       ++i)
    m_sSelectHeroData.push_back(hero);
  MakeHeroItem();
}

void KxGamePopup_HeroSale::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkHeroReached, &KxGamePopup_HeroSale::HandleEventManagerCheckHeroReached);
}

/// Who is locked from his details is sold no more.
void KxGamePopup_HeroSale::HandleEventManagerCheckHeroReached(std::int32_t, const Value::List&) {
  // If nobody was locked, the cards stay as they are. If nobody is left, the popup closes without
  // a sale.
  if (std::erase_if(m_sSelectHeroData, Growth::IsLockedNow) == 0) return;
  if (m_sSelectHeroData.empty()) return CloseThis();
  MakeHeroItem();
}

void KxGamePopup_HeroSale::MakeHeroItem() {
  for (std::size_t i = 0; i < listHeroContent.size(); ++i) {
    // The dot is set on a new HeroShowData and not on the chosen one. Places beyond the last hero
    // get a card without a hero.
    const auto hero = i < m_sSelectHeroData.size() ? Make<HeroShowData>(m_sSelectHeroData[i]) : nullptr;
    if (hero) hero->isYellowDot = UtilFunction::IsValuable(*hero);
    // The old card goes first, or each redraw would put another one on top.
    DestroyChild(listHeroContent[i]);
    SlotHeroCard* const card = HeroScreens::AddCard(listHeroContent[i], slotHeroCard, hero);
    card->heroDispType = SlotDispType::TypeB;
    card->slotClickHandler = HeroDisplay::OpenDetail;
  }
  SetUI_TextNumber(SellMoney, HeroScreens::SalePrice(m_sSelectHeroData));
}

void KxGamePopup_HeroSale::OnOkButton() {
  // The popup may be gone by the time the player answers, so the reference is tested before use.
  HeroScreens::ConfirmEach(Growth::WarningsFor(m_sSelectHeroData, true), [self = Ref(this)] {
    if (self) self->SendHeroSellPacket();
  });
}

void KxGamePopup_HeroSale::SendHeroSellPacket() {
  if (m_sSelectHeroData.empty() || !CheckEnoughLeft(static_cast<std::int32_t>(m_sSelectHeroData.size()))) return;
  // If the request does not leave, the popup stays open with its heroes. Otherwise the list is
  // emptied, so that a second confirmation stops at the check above.
  if (!Net::SendPacket_SellHero(m_sSelectHeroData)) return;
  m_sSelectHeroData.clear();
  CloseThis();
  callbackHandler();
}
