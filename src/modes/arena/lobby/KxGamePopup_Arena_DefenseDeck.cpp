/*
 * Lets the player place heroes from a list into the slots of a deck and sends the result off on
 * confirmation. The list keeps the choice in listHeroChoice, while the slot cards keep the order;
 * a tap on either side changes the choice first, and CalcChoiceCount then brings the cards into
 * line. InitDrawUI has to run first, because it wires these callbacks and takes the snapshot that
 * OnButton_Close compares with. PlacedDeck reads the deck back from the cards, so the placement
 * needs no second copy.
 */
#include "modes/arena/lobby/KxGamePopup_Arena_DefenseDeck.h"

#include <algorithm>

#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/hero/SlotSkillCard.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/StageTypes.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/arena/ArenaRules.h"
#include "modes/arena/ArenaText.h"
#include "modes/versus/LeaderSkill.h"
#include "net/records/Decks.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/requests/Arena.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_Arena_DefenseDeck);

void KxGamePopup_Arena_DefenseDeck::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, listChoiceHero, listSlotEffect, heroLeaderSkillDescStageText, heroLeaderSkillText, LeaderSlotSkillCard,
         heroItemList);
  CALLS(f, OnClickStartGame, OnButton_Close);
}

void KxGamePopup_Arena_DefenseDeck::OnClickStartGame() {
  const DeckData deck = PlacedDeck();
  if (ArenaRules::FirstHeroOf(deck) == 0) return Dialogs::ShowMessage(ArenaText::deckEmpty);
  // Compared with the saved deck, not with deckAtStart. If a saved hero is no longer found, its
  // place holds 0 here but still an HSN there, so confirming sends the corrected deck even when
  // the player changed nothing.
  if (DiffersFrom(*ArenaRules::OwnDeck(DeckKey::arenaDefence)))
    Net::SendPacket_SaveArenaDefenseDeck(deck);
  else
    CloseThis();
}

void KxGamePopup_Arena_DefenseDeck::OnButton_Close() {
  if (!DiffersFrom(*deckAtStart)) return CloseThis();
  // The answer comes later, when the popup may already be gone, so the callback holds a Ref and
  // tests it.
  Dialogs::Confirm(ResManagerMessage::GetMsg("war_leave_unsaved"), [self = Ref(this)] {
    if (self) self->CloseThis();
  });
}

void KxGamePopup_Arena_DefenseDeck::OnKeyBack() {
  if (!CheckSceneWaitKey()) OnButton_Close();
}

DeckData KxGamePopup_Arena_DefenseDeck::PlacedDeck() const {
  DeckData deck;
  deck.nKey = DeckKey::arenaDefence;
  // An empty place is written as 0, which InitDrawUI's test for hsn > 0 reads back as empty.
  for (std::size_t slot = 0; slot < ArenaRules::deckSize; ++slot)
    deck.aSlotHero[slot].nSlotHSN = HeroIn(slot) ? HeroIn(slot)->HSN : 0;
  return deck;
}

// Places are compared in order and by HSN alone. Swapping 5, 7 to 7, 5 counts as a change, as it
// must, since the first place decides the leader.
bool KxGamePopup_Arena_DefenseDeck::DiffersFrom(const DeckData& deck) const {
  const auto heroIn = [](const SelectDeckHeroData& place) { return place.nSlotHSN; };
  return !std::ranges::equal(PlacedDeck().aSlotHero, deck.aSlotHero, {}, heroIn, heroIn);
}

void KxGamePopup_Arena_DefenseDeck::OnSet(const Value& data) {
  RvController::OnSet(data);
  InitDrawUI();
}

const Ptr<HeroShowData>& KxGamePopup_Arena_DefenseDeck::HeroIn(std::size_t slot) const {
  return listChoiceHero[slot]->heroShowData;
}

SlotHeroCard* KxGamePopup_Arena_DefenseDeck::SlotOf(const Ptr<HeroShowData>& hero) const {
  // Heroes are matched by HSN, not by pointer, because InitDrawUI may make a separate HeroShowData
  // for a hero.
  for (SlotHeroCard* card : listChoiceHero)
    if (hero ? card->heroShowData && card->heroShowData->HSN == hero->HSN : !card->heroShowData) return card;
  return nullptr;
}

void KxGamePopup_Arena_DefenseDeck::InitDrawUI() {
  HeroItemList& list = *heroItemList;
  list.eAreaModeType = AreaModeType::PVPDungeon;
  list.maxChoiceCount = ArenaRules::deckSize;
  list.callbackClickHandler = [this](const Ptr<HeroShowData>& hero) { CalcChoiceCount(hero); };
  list.slotChoiceHandler = [this](const Ptr<HeroShowData>& hero) { return SlotOf(hero) != nullptr; };
  // Wider than the handler above: it also answers true for another hero with the same HeroID as
  // one already placed.
  list.slotIncludeDeckHandle = [this](const Ptr<HeroShowData>& hero) { return HasKind(hero->HeroID); };
  list.checkDisableHandler = IsBarredByTutorial;
  list.IsSlotChoice(true);
  list.MakeHeroList();
  // The old choice has to go before the loop below pushes the saved heroes, or they would be added
  // to it.
  list.ClearHeroChoice();

  const Ptr<DeckData> deck = ArenaRules::OwnDeck(DeckKey::arenaDefence);
  for (std::size_t slot = 0; slot < ArenaRules::deckSize; ++slot) {
    const std::int32_t hsn = deck->aSlotHero[slot].nSlotHSN;
    Ptr<HeroShowData> hero = hsn > 0 ? list.FindListed(hsn) : nullptr;
    // A hero who is owned but not in the list gets show data of his own, so that opening and
    // saving the deck does not drop him.
    if (const auto owned = UserData::dHeroDatas->GetData(hsn); owned && !hero)
      hero = Make<HeroShowData>(owned);  // filtered out
    if (hero) list.listHeroChoice.push_back(hero);
    SlotHeroCard& card = *listChoiceHero[slot];
    card.slotClickHandler = [this](const Ptr<HeroShowData>& tapped) { CallbackClickSlotHero(tapped); };
    card.slotLeaderHandler = [this](const Ptr<HeroShowData>& asked) { return asked == HeroIn(0); };
    Fill(card, hero);
  }
  // Must follow the loop, because PlacedDeck reads what the cards hold.
  deckAtStart = Make<DeckData>(PlacedDeck());
  ShowDeck();
}

void KxGamePopup_Arena_DefenseDeck::Fill(SlotHeroCard& card, const Ptr<HeroShowData>& hero) {
  if (hero) hero->eAreaModeType = AreaModeType::PVPDungeon;
  card.SetCardData(hero, false);
}

bool KxGamePopup_Arena_DefenseDeck::HasKind(std::int32_t heroID) const {
  return std::ranges::any_of(listChoiceHero, [heroID](const SlotHeroCard* card) {
    return card->heroShowData && card->heroShowData->HeroID == heroID;
  });
}

// Acts on the difference between the list's choice and the cards. A hero chosen but not placed
// goes to the first free card; one placed but no longer chosen is removed. The others do not move
// up: after the second of four is removed, the next hero lands in the second place.
void KxGamePopup_Arena_DefenseDeck::CalcChoiceCount(const Ptr<HeroShowData>& hero) {
  if (!hero) return;
  const bool isChosen = std::ranges::any_of(heroItemList->listHeroChoice,
                                            [&](const Ptr<HeroShowData>& chosen) { return chosen->HSN == hero->HSN; });
  SlotHeroCard *taken = SlotOf(hero), *free = SlotOf(nullptr);
  if (isChosen && !taken && free) {
    Fill(*free, hero);
    // Asked again after Fill, so the other sound plays when this hero took the last free place.
    Sound::Play(SlotOf(nullptr) ? "QUEUE_slot_add" : "QUEUE_slot_full");
  } else if (!isChosen && taken && TutorialDirector::Instance()->IsShowTutorial() && !IsBarredByTutorial(hero)) {
    // The choice has already lost the hero; putting him back undoes the tap, and his card stays as
    // it is.
    heroItemList->listHeroChoice.push_back(hero);  // the tutorial asks for this one
  } else if (!isChosen && taken) {
    Fill(*taken, nullptr);
    Sound::Play("QUEUE_slot_remove");
  } else if (!free) {
    Dialogs::ShowToast(ArenaText::deckFull);
  }
  ShowDeck();
}

void KxGamePopup_Arena_DefenseDeck::CallbackClickSlotHero(const Ptr<HeroShowData>& hero) {
  // The hero leaves the choice first, because CalcChoiceCount recognises a removal by his absence
  // there.
  std::erase_if(heroItemList->listHeroChoice,
                [&](const Ptr<HeroShowData>& chosen) { return chosen->HSN == hero->HSN; });
  CalcChoiceCount(hero);
}

void KxGamePopup_Arena_DefenseDeck::ShowDeck() {
  heroItemList->updateHeroList();
  // With a full deck this is null, which matches no card, so every mark goes off.
  const SlotHeroCard* next = SlotOf(nullptr);
  for (std::size_t slot = 0; slot < ArenaRules::deckSize; ++slot)
    SetUI_ActiveSelf(listSlotEffect[slot], listChoiceHero[slot].Get() == next);
  UpdateMyLeaderSkillDesc();
}

void KxGamePopup_Arena_DefenseDeck::UpdateMyLeaderSkillDesc() {
  const auto leader = HeroIn(0);
  const auto skill = FindLeaderSkillIn(AreaModeType::PVPDungeon, leader.get());
  SetUI_Text(heroLeaderSkillDescStageText, skill    ? skill->excelData.skilldesc
                                           : leader ? ResManagerMessage::GetMsg(ArenaText::noLeaderSkill)
                                                    : ResManagerMessage::GetMsg("first_leads"));
  SetUI_ActiveSelf(heroLeaderSkillText, !skill);
  SetUI_ActiveSelf(LeaderSlotSkillCard, skill != nullptr);
  if (skill) LeaderSlotSkillCard->SetCardData(Make<SkillShowData>(skill->excelData.id, false), false);
}
