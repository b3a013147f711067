/*
 * Lets the player fill the material places of one recipe with owned heroes and sends them off to
 * be mixed. OnSet takes group and slot, DrawContent loads the places and builds the candidate
 * cards, and DrawChoice redraws after each change of the choice. m_ResourceHSN holds that choice,
 * from a place's slot_number to a hero's HSN; taps and lock answers change it, and the mix button
 * reads it. A hero fills at most one place.
 */
#include "heroes/mix/KxGamePopup_HeroMix.h"

#include <algorithm>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/GameRules.h"
#include "core/UtilEventManager.h"
#include "core/log/Trace.h"
#include "data/general/DataMain_HeroMix.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/growth/Growth.h"
#include "heroes/mix/SlotHeroMixResCard.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/requests/ShopList.h"
#include "net/requests/Summon.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_HeroMix);

using NetworkModule::UserData;
using UtilFunction::DestroyChild;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ButtonInteractable;
using UtilFunction::SetUI_ImageEnabled;
using UtilFunction::SetUI_TextNumber;

namespace {
constexpr auto mixCurrency = static_cast<std::int32_t>(_tagITEMID::SILVER);

/// What a place asks for, as a card shows it.
Ptr<HeroShowData> WantedAt(const stResData_HeroMix& place) {
  const Ptr<HeroShowData> wanted = HeroDisplay::FromTable(place.mix_material);
  // Null for a hero the table doesn't have; DrawChoice hands that on as a card without a hero.
  if (!wanted) return {};
  wanted->StarGrade = place.mix_need_star;
  wanted->Awaken = 1;
  wanted->Level = wanted->GetMaxLevel();
  return wanted;
}

void OfferMixCurrency() {
  constexpr std::int32_t tooLittle = 20395;
  const auto currency = DataItem_Item::Instance()->GetResource(mixCurrency);
  Net::OfferShop(_tagSHOPTYPE::SILVER, ResManagerMessage::GetMsg(tooLittle, currency ? currency->excelData.name : ""));
}
}  // namespace

void KxGamePopup_HeroMix::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Value &group = HeroScreens::Argument(data, 0), &slot = HeroScreens::Argument(data, 1);
  // A missing or non-numeric argument becomes 0.
  m_nHeroMixGroup = group.IsNumber() ? group.Int() : 0;
  m_nHeroMixSlot = slot.IsNumber() ? slot.Int() : 0;
  DrawContent();
}

void KxGamePopup_HeroMix::DrawContent() {
  DataMain_HeroMix& recipes = *DataMain_HeroMix::Instance();
  const auto result = recipes.Place(m_nHeroMixGroup, m_nHeroMixSlot);
  m_HighGradeHero->SetCardData(result ? HeroDisplay::FromTable(result->excelData.mix_material) : nullptr, false);
  // Must be emptied with each new recipe, since its keys are slot numbers of the former one.
  m_ResourceHSN.Clear();
  places_ = recipes.MaterialsOf(m_nHeroMixGroup, m_nHeroMixSlot);
  // It is all or nothing: with four cards and a recipe of three materials, no place is kept, so no
  // candidates are listed and the empty text shows.
  if (places_.size() != m_ResourceHeroes.size()) places_.clear();
  // Comes before DrawChoice, which marks the chosen ones among the cards built here.
  MakeList();
  DrawChoice();
  if (const auto silver = DataItem_Item::Instance()->GetResource(mixCurrency))
    SetUI_ImageEnabled(m_PriceIcon, ResManager::GetResSprite(silver->excelData.icon));
  SetUI_TextNumber(m_PriceText, DataMain_HeroMix::Fee(m_nHeroMixSlot));
}

/// First who can serve, place by place; then who can't yet.
void KxGamePopup_HeroMix::MakeList() {
  DestroyChild(m_HeroMixResContent);
  m_AllSlotHeroMixList.clear();
  // Gives the end of places_ for a hero whom no place asks for, which is how the loop below picks
  // the candidates.
  const auto firstPlaceOf = [this](const HeroData& hero) {
    return std::ranges::find(places_, hero.HeroID, [](const auto& place) { return place->excelData.mix_material; });
  };
  std::vector<Ptr<HeroData>> heroes;
  for (const auto& [hsn, hero] : UserData::dHeroDatas->Datas)
    if (firstPlaceOf(*hero) != places_.end()) heroes.push_back(hero);
  // Sorts downward by stars, then level, then HeroID: five stars at level 1 come before four stars
  // at level 40. Equals keep the order of the player's data.
  std::ranges::stable_sort(heroes, std::greater(), [](const Ptr<HeroData>& hero) {
    return std::tuple(hero->StarGrade, hero->Level, hero->HeroID);
  });

  const auto add = [this](const HeroData& hero, const stResData_HeroMix& place) {
    SlotHeroMixResCard* card =
        HeroScreens::AddShown(m_HeroMixResContent, m_SlotHeroMixResCard)->Get<SlotHeroMixResCard>();
    // The number is the list's size before the card is added, so the first card is Material_000
    // and the second Material_001.
    card->object->SetName(Format("Material_{0:D3}", m_AllSlotHeroMixList.size()));
    card->SetCardData(hero.HSN, place.slot_number, place.mix_need_star);
    card->m_ClickHandler = [this](const Ptr<HeroData>& chosen, std::int32_t nSlot) { OnButtonResHero(chosen, nSlot); };
    m_AllSlotHeroMixList.emplace_back(card);
  };
  // A hero gets a card for each place he can serve. If two places ask for the same HeroID, he
  // appears twice, each time with another slot_number.
  for (const auto& place : places_)
    for (const Ptr<HeroData>& hero : heroes)
      if (hero->HeroID == place->excelData.mix_material && hero->GetPossibleHeroMix(place->excelData.mix_need_star))
        add(*hero, place->excelData);
  // Those who fall short follow with one card each, measured against the first place that asks for
  // them.
  for (const Ptr<HeroData>& hero : heroes)
    if (const stResData_HeroMix& place = (*firstPlaceOf(*hero))->excelData;
        !hero->GetPossibleHeroMix(place.mix_need_star))
      add(*hero, place);
  SetUI_ActiveSelf(m_DescText, !heroes.empty());
  SetUI_ActiveSelf(m_EmptyText, heroes.empty());
}

void KxGamePopup_HeroMix::DrawChoice() {
  for (std::size_t i = 0; i < m_ResourceHeroes.size(); ++i) {
    Ptr<HeroShowData> shown;
    // When places_ was cleared, each card is still set, with no hero, so nothing of a former
    // recipe remains.
    if (i < places_.size()) {
      const std::int32_t* hsn = m_ResourceHSN.Find(places_[i]->excelData.slot_number);
      const Ptr<HeroData> chosen = hsn ? UserData::dHeroDatas->GetData(*hsn) : nullptr;
      // An empty place shows the hero it asks for, and so does one whose chosen hero is no longer
      // among the player's.
      shown = chosen ? Make<HeroShowData>(chosen) : WantedAt(places_[i]->excelData);
      if (chosen) shown->isYellowDot = UtilFunction::IsValuable(*chosen);
    }
    SlotHeroCard& card = *m_ResourceHeroes[i];
    // An HSN below 1 marks a hero who is only asked for, not owned, so his card is covered.
    card.checkDisableHandler = [](const Ptr<HeroShowData>& hero) { return hero && hero->HSN < 1; };
    card.slotClickHandler = [this](const Ptr<HeroShowData>& hero) {
      if (hero) TakeBack(hero->HSN);
    };
    card.SetCardData(shown, false);
  }
  for (const Ref<SlotHeroMixResCard>& card : m_AllSlotHeroMixList) {
    const std::int32_t* chosen = m_ResourceHSN.Find(card->m_HeroMixSlot);
    // The slot is compared along with the HSN: a hero with two cards is marked only on the one
    // whose place he fills.
    card->ShowChosen(chosen && *chosen == card->m_HSN);
  }
  const bool isWhole = m_ResourceHSN.Count() == DataMain_HeroMix::materials;
  SetUI_ActiveSelf(m_HeroEffectBG, isWhole);
  // Needs every place filled and the fee at hand. OnButtonHeroMix asks for the fee again, as the
  // amount may have changed since this was drawn.
  SetUI_ButtonInteractable(m_HeroMixButton, isWhole && CanPay());
}

void KxGamePopup_HeroMix::OnButtonResHero(const Ptr<HeroData>& hero, std::int32_t nSlot) {
  // Remove tells whether the place was filled. If so, the tap only empties it, and the next tap
  // can fill it anew.
  if (!m_ResourceHSN.Remove(nSlot)) {
    // Has to come before Set: afterwards it would take the hero out of the place he was just
    // given.
    TakeBack(hero->HSN);  // one hero can't fill two places
    m_ResourceHSN.Set(nSlot, hero->HSN);
  }
  DrawChoice();
}

void KxGamePopup_HeroMix::TakeBack(std::int32_t hsn) {
  // Walks the places instead of the choice itself, so that removing an entry doesn't disturb the
  // loop.
  for (const auto& place : places_)
    if (const std::int32_t* chosen = m_ResourceHSN.Find(place->excelData.slot_number); chosen && *chosen == hsn)
      m_ResourceHSN.Remove(place->excelData.slot_number);
  DrawChoice();
}

bool KxGamePopup_HeroMix::CanPay() const {
  return InventoryDatas::GetAmountByItemID(mixCurrency) >= DataMain_HeroMix::Fee(m_nHeroMixSlot);
}

void KxGamePopup_HeroMix::OnButtonHeroMix() {
  constexpr std::int32_t mixThem = 20781;
  if (!CanPay()) return OfferMixCurrency();
  std::vector<std::int32_t> materials;
  Growth::Heroes heroes;
  for (const auto& [place, hsn] : m_ResourceHSN) {
    materials.push_back(hsn);
    if (const Ptr<HeroData> hero = UserData::dHeroDatas->GetData(hsn)) heroes.push_back(Make<HeroShowData>(hero));
  }
  std::vector<std::string> questions = Growth::WarningsFor(heroes, false);
  // Added last, after any warnings, so the player is asked at least once before the heroes are
  // used.
  questions.push_back(ResManagerMessage::GetMsg(mixThem));
  HeroScreens::ConfirmEach(std::move(questions),
                           [name = object->Name(), group = m_nHeroMixGroup, slot = m_nHeroMixSlot, materials] {
                             Screens::CheckSceneClose(name);
                             Net::SendPacket_HeroMix(group, slot, materials);
                           });
}

void KxGamePopup_HeroMix::OnButtonClose() { CloseThis(); }

void KxGamePopup_HeroMix::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_HeroMix::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_HeroMix::OnFrame() { HeroScreens::HoldAtTop(*this, m_HeroMixResScrollRect); }

void KxGamePopup_HeroMix::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet,
                                                                std::int32_t nResult, const Value::List& listParams) {
  Trace("HandleEventManagerCheckPacketResponse , name={0}, packet={1}, nResult={2}", object->Name(),
        PacketProtocol::NameOf(packet), nResult);
  if (packet != PacketProtocol::IC_HeroLock || listParams.size() < 2) return;
  // The first parameter is the hero's HSN. Taking him back also redraws the choice, and does no
  // harm if he wasn't chosen.
  TakeBack(listParams[0].Int());  // he may have been locked from his own page
  // Goes through all cards without stopping at the first match, as one hero can have several.
  for (const Ref<SlotHeroMixResCard>& card : m_AllSlotHeroMixList)
    if (card->m_HSN == listParams[0].Int()) card->UpdateCardData();
}

void KxGamePopup_HeroMix::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_HeroMixResScrollRect, m_HeroMixResContent, m_SlotHeroMixResCard, m_HeroEffectBG, m_DescText, m_EmptyText,
         m_HighGradeHero, m_ResourceHeroes, m_HeroMixButton, m_PriceIcon, m_PriceText);
  CALLS(f, OnButtonHeroMix, OnButtonClose);
}
