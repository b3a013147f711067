/*
 * Keeps the player's team in step in three places: the cards in listChoiceHero, the picks of the
 * two hero lists, and the deck stored for the stage. A tap in a list or on a card ends in
 * CalcChoiceCount, which reads the picks, fills or empties a card, has the cards written back to
 * the stored deck and redraws. UpdateMyDeck goes the other way and rebuilds cards and picks from
 * the stored deck. BindDeckCards has to run first, since the rest works on listChoiceHero and
 * takes its first card for the leader's. nChoiceCount must follow the number of filled cards.
 */
#include <algorithm>

#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/hero/SlotSkillCard.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "core/log/Trace.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "modes/start/FriendHelpItemList.h"
#include "modes/start/KxGamePopup_Start_Explore.h"
#include "modes/start/SlotHelpfriendHeroCard.h"
#include "modes/start/StartRules.h"
#include "net/records/Account.h"
#include "net/records/Decks.h"
#include "net/records/Friends.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/TutorialDirector.h"

using NetworkModule::UserData;

// Both lists share the handlers for barred and chosen heroes, so one rule holds whichever list
// shows the hero. The lambdas hold this, so the lists must not call them once the popup is gone.
void KxGamePopup_Start_Explore::BindHeroLists() {
  const auto isBarred = [this](const Ptr<HeroShowData>& hero) { return ListSlotIncludeDeckHandler(hero); };
  const auto isChosen = [this](const Ptr<HeroShowData>& hero) { return ListSlotChoiceHandler(hero); };
  heroItemList->IsSlotChoice(true);
  heroItemList->callbackClickHandler = [this](const Ptr<HeroShowData>& hero) {
    UtilFunction::LogFormat("{0}::CallbackClickItem() slotSeqNo={1}", {object->Name(), hero->slotSeqNo});
    CalcChoiceCount(hero);
  };
  heroItemList->callbackReload = [this] {
    UtilFunction::LogFormat("{0}::CallbackReload(), IsOpenShow={1}", {object->Name(), IsOpenShow});
  };
  heroItemList->checkAddDeck = [this](const Ptr<HeroShowData>& hero) { return checkAddDeck(hero); };
  heroItemList->isKindInDeck = [this](const Ptr<HeroShowData>& hero) { return HasKind(*hero); };
  heroItemList->slotIncludeDeckHandle = friendHelpItemList->slotIncludeDeckHandle = isBarred;
  heroItemList->slotChoiceHandler = friendHelpItemList->slotChoiceHandler = isChosen;
  heroItemList->checkDisableHandler = CheckDisableHandler;
  friendHelpItemList->callbackClickHandler = [this](const Ptr<HelperShowData>& helper) {
    CalcChoiceCount(helper->sHeroShowData);
  };
}

// listSlotEffect gets one entry per card in the same order, because drawSlotEffect uses one index
// for both. The leader is whoever stands on the first card, compared by pointer.
void KxGamePopup_Start_Explore::BindDeckCards() {
  listChoiceHero = UseGroup(listMyHeroSlotGroup, maxChoiceCount);
  listSlotEffect.clear();
  for (const Ref<SlotHeroCard>& card : listChoiceHero) {
    card->SetCardData(nullptr, false);
    card->slotClickHandler = [this](const Ptr<HeroShowData>& hero) { CallbackClickSlotHero(hero); };
    card->slotLeaderHandler = [this](const Ptr<HeroShowData>& hero) {
      return hero && hero == listChoiceHero[0]->heroShowData;
    };
    listSlotEffect.push_back(card->object->Parent()->Find("UIFX_slot_effect"));
  }
}

// --- What stands in it

SlotHeroCard* KxGamePopup_Start_Explore::FindCard(const std::function<bool(const HeroShowData&)>& test) const {
  // Empty cards are passed over, so test gets a real hero. The first match in card order wins,
  // which InspectTeam relies on when it looks for a leader.
  for (const Ref<SlotHeroCard>& card : listChoiceHero)
    if (card->heroShowData && test(*card->heroShowData)) return card;
  return nullptr;
}

SlotHeroCard* KxGamePopup_Start_Explore::FindFreeCard() const {
  for (const Ref<SlotHeroCard>& card : listChoiceHero)
    if (!card->heroShowData || card->heroShowData->HSN < 1) return card;
  return nullptr;
}

// HeroID alone decides, whoever owns the hero: with a helper of HeroID 12 in the deck, the
// player's own 12 counts as present too.
bool KxGamePopup_Start_Explore::HasKind(const HeroShowData& hero) const {
  return hero.HeroID > 0 && FindCard([&](const HeroShowData& other) { return other.HeroID == hero.HeroID; });
}

bool KxGamePopup_Start_Explore::FindDeckFriendHero(const Ptr<HeroShowData>& hero) const {
  return FindCard([&](const HeroShowData& other) { return other.HeroID == hero->HeroID && other.CSN == hero->CSN; });
}

bool KxGamePopup_Start_Explore::ListSlotChoiceHandler(const Ptr<HeroShowData>& hero) const {
  return hero && hero->HSN > 0 &&
         FindCard([&](const HeroShowData& other) { return other.HSN == hero->HSN && other.CSN == hero->CSN; });
}

/// The heroes of the cards, on the tiles that the player has chosen for their places.
Ptr<DeckData> KxGamePopup_Start_Explore::DeckOfCards() const {
  const Ptr<DeckData> deck = UserData::sCharacterData->mStageDeckData->GetDataByStageIndex(m_nStageIndex);
  // Card index and deck slot are the same number, so gaps stay: with cards 0 and 2 filled, slots 0
  // and 2 are written and slot 1 stays cleared. Without the clearing, heroes who have left would
  // remain.
  deck->aSlotHero = {};
  for (std::size_t slot = 0; slot < listChoiceHero.size(); ++slot) {
    const Ptr<HeroShowData>& hero = listChoiceHero[slot]->heroShowData;
    if (!hero || hero->HSN < 1) continue;
    deck->aSlotHero[slot].nSlotHSN = hero->HSN;
    deck->aSlotHero[slot].nFriendCSN = hero->CSN;
  }
  return deck;
}

// --- Who may join

bool KxGamePopup_Start_Explore::checkAddDeck(const Ptr<HeroShowData>& hero) const {
  return nChoiceCount < maxChoiceCount && !HasKind(*hero);
}

// A helper may join a full deck if another helper stands in it, since AddToDeck then exchanges the
// two and the count stays. The test for the same HeroID looks at own heroes alone, because a
// helper with that HeroID would be the one replaced.
bool KxGamePopup_Start_Explore::checkAddFriendHero(const Ptr<HeroShowData>& hero) const {
  if (FindCard([&](const HeroShowData& other) { return other.CSN < 1 && other.HeroID == hero->HeroID; })) {
    Dialogs::ShowToast(StageMessage::sameHero);
    return false;
  }
  if (nChoiceCount < maxChoiceCount || FindCard([](const HeroShowData& other) { return other.CSN > 0; })) return true;
  Dialogs::ShowToast(StageMessage::deckFull);
  return false;
}

bool KxGamePopup_Start_Explore::ListSlotIncludeDeckHandler(const Ptr<HeroShowData>& hero) const {
  if (!hero) return false;
  // A helper is also barred when his request record has nUse above 0; own heroes skip that lookup.
  const auto offer = hero->CSN > 0 ? UserData::lRequestFriendHeroDatas->GetData(hero->CSN) : nullptr;
  return (offer && offer->nUse > 0) || HasKind(*hero) || IsBarred(*hero);
}

/// Who defends in the guild war can't attack; raids have rules of their own.
bool KxGamePopup_Start_Explore::IsBarred(const HeroShowData& hero) const {
  if (m_eAreaMode == AreaModeType::Guild_PVP_Dungeon) return std::ranges::count(listPvpDefenseHero, hero.HeroID) > 0;
  return m_eAreaMode == AreaModeType::BossRaidDungeon && StartRules::IsBarredFromRaid(hero, m_bPracticeGame);
}

// Null when the tutorial points at nothing or at something without a hero card.
// CheckDisableHandler then disables nobody.
Ptr<HeroShowData> KxGamePopup_Start_Explore::TutorialHero() {
  const Object* const target = TutorialDirector::Instance()->CurrentTarget();
  const SlotHeroCard* const card = target ? target->Get<SlotHeroCard>() : nullptr;
  return card ? card->heroShowData : nullptr;
}

bool KxGamePopup_Start_Explore::CheckDisableHandler(const Ptr<HeroShowData>& hero) {
  const Ptr<HeroShowData> wanted = TutorialHero();
  return wanted && wanted != hero;
}

// --- Changes

Ptr<HeroShowData> KxGamePopup_Start_Explore::FindOwnHero(std::int32_t hsn) const {
  // The list's own record is preferred to a new one, as the tutorial and leader checks compare
  // heroes by pointer.
  if (hsn < 1) return {};
  for (const Ptr<HeroShowData>& hero : heroItemList->listHeroShow)
    if (hero && hero->HSN == hsn) return hero;
  const auto owned = UserData::dHeroDatas->GetData(hsn);  // the list's filter may hide it
  if (!owned) return {};
  const auto hero = Make<HeroShowData>(owned);
  hero->FindBaseData();
  return hero;
}

/// Who stands in the deck and may join, in his place. A helper has joined for one battle only.
std::vector<Ptr<HeroShowData>> KxGamePopup_Start_Explore::TeamOf(const DeckData& deck) const {
  std::vector<Ptr<HeroShowData>> team;
  // Each slot adds exactly one entry, null when its hero is not found, barred or of a HeroID
  // already taken, so places keep their numbers: HeroIDs 7, 7, 9 give 7, null, 9.
  for (const SelectDeckHeroData& slot : deck.aSlotHero) {
    Ptr<HeroShowData> hero = slot.nFriendCSN < 1 ? FindOwnHero(slot.nSlotHSN) : nullptr;
    const auto isHisKind = [&](const Ptr<HeroShowData>& other) { return other && other->HeroID == hero->HeroID; };
    if (hero && (IsBarred(*hero) || std::ranges::any_of(team, isHisKind))) hero = nullptr;
    team.push_back(hero);
  }
  return team;
}

// Nothing is saved here, so a hero left out, for example because the mode bars him, stays in the
// stored deck until a later change writes the cards back.
void KxGamePopup_Start_Explore::UpdateMyDeck() {
  nChoiceCount = 0;
  heroItemList->ClearHeroChoice();
  std::vector<Ptr<HeroShowData>> team =
      TeamOf(*UserData::sCharacterData->mStageDeckData->GetDataByStageIndex(m_nStageIndex));
  // Cuts surplus slots or pads with null, so that team and listChoiceHero can share one index.
  team.resize(listChoiceHero.size());
  for (std::size_t slot = 0; slot < team.size(); ++slot) {
    if (const Ptr<HeroShowData>& hero = team[slot]) {
      hero->eAreaModeType = m_eAreaMode;
      heroItemList->listHeroChoice.push_back(hero);
      ++nChoiceCount;
    }
    ModeScreens::ShowInDeck(listChoiceHero[slot], team[slot]);
  }
  DrawDeckChange();
}

bool KxGamePopup_Start_Explore::IsChosenInList(const HeroShowData& hero) const {
  if (hero.CSN > 0)
    return std::ranges::any_of(friendHelpItemList->listHeroChoice,
                               [&](const auto& helper) { return helper->nFriendCSN == hero.CSN; });
  return std::ranges::any_of(heroItemList->listHeroChoice,
                             [&](const Ptr<HeroShowData>& chosen) { return chosen->HSN == hero.HSN; });
}

// The picks must already show the wanted state when this runs: a picked hero joins, an unpicked
// one leaves.
void KxGamePopup_Start_Explore::CalcChoiceCount(const Ptr<HeroShowData>& hero) {
  if (!hero) return;
  if (IsChosenInList(*hero))
    AddToDeck(hero);
  else
    RemoveFromDeck(hero);
  DrawDeckChange();
}

/// A helper takes the place of the one before.
void KxGamePopup_Start_Explore::AddToDeck(const Ptr<HeroShowData>& hero) {
  SlotHeroCard* const replaced =
      hero->CSN > 0 ? FindCard([](const HeroShowData& other) { return other.CSN > 0; }) : nullptr;
  SlotHeroCard* const card = replaced ? replaced : FindFreeCard();
  if (!card) return;
  card->SetCardData(hero, false);
  // An exchange of helpers leaves the count alone. With maxChoiceCount 4 and three heroes, a
  // fourth makes 4 and plays the full sound, while an exchange in a full deck plays the add sound.
  if (!replaced) ++nChoiceCount;
  LocalSaveDeck();
  Sound::Play(replaced || nChoiceCount < maxChoiceCount ? "QUEUE_slot_add" : "QUEUE_slot_full");
}

void KxGamePopup_Start_Explore::RemoveFromDeck(const Ptr<HeroShowData>& hero) {
  SlotHeroCard* const card =
      FindCard([&](const HeroShowData& other) { return other.HSN == hero->HSN && other.CSN == hero->CSN; });
  if (!card) {  // the list has refused it
    if (nChoiceCount >= maxChoiceCount) Dialogs::ShowToast(StageMessage::deckFull);
    return;
  }
  // The hero the tutorial points at may not leave. His card and the count stay untouched, and an
  // own hero is put back among the picks, which the tap had already taken him from; otherwise list
  // and deck would disagree.
  if (TutorialHero() == hero) {
    if (hero->CSN < 1) heroItemList->listHeroChoice.push_back(hero);
    return Trace(" ---> DebugLoadTime, name={0}, TutorialSkip, slotHeroCard={1}", object->Name(),
                 TutorialDirector::Instance()->CurrentTarget()->Name());
  }
  card->SetCardData(nullptr, false);
  --nChoiceCount;
  LocalSaveDeck();
  Sound::Play("QUEUE_slot_remove");
}

void KxGamePopup_Start_Explore::CallbackClickSlotHero(const Ptr<HeroShowData>& tapped) {
  const Ptr<HeroShowData> hero = tapped;  // the card is about to lose it
  if (!hero) return;
  // The pick goes first, so that CalcChoiceCount finds the hero unpicked and removes him instead
  // of adding him.
  if (hero->CSN > 0)
    friendHelpItemList->Unpick(hero->CSN);
  else
    std::erase_if(heroItemList->listHeroChoice,
                  [&](const Ptr<HeroShowData>& chosen) { return chosen->HSN == hero->HSN; });
  CalcChoiceCount(hero);
}

void KxGamePopup_Start_Explore::LocalSaveDeck() {
  const Ptr<DeckData> deck = DeckOfCards();
  if (deck->nKey > 0) UserData::sCharacterData->mStageDeckData->SetDataByStageIndex(m_nStageIndex, *deck);
}

void KxGamePopup_Start_Explore::ShowFriendHeroList(bool bShow) {
  bFriendListShow = bShow;
  friendHelpItemList->eAreaModeType = m_eAreaMode;
  friendHelpItemList->MakeHeroList();
}

// --- Drawing

void KxGamePopup_Start_Explore::DrawDeckChange() {
  // Both lists are refreshed whichever was tapped, since a hero who joins or leaves changes who is
  // barred in the other one too.
  heroItemList->updateHeroList();
  friendHelpItemList->updateHeroList();
  drawSlotEffect();
  UpdateMyLeaderSkillDesc();
}

void KxGamePopup_Start_Explore::drawSlotEffect() {
  // Lights the card that the next hero will take. In a full deck next is null and matches no card,
  // so the effects all go out.
  const SlotHeroCard* const next = FindFreeCard();
  for (std::size_t slot = 0; slot < listChoiceHero.size(); ++slot)
    UtilFunction::SetUI_ActiveSelf(listSlotEffect[slot], listChoiceHero[slot] == next);
}

void KxGamePopup_Start_Explore::UpdateMyLeaderSkillDesc() {
  const Ptr<HeroShowData> leader = listChoiceHero[0]->heroShowData;
  // decltype does not evaluate its operand, so a null leader is not read here; the result is an
  // empty list of the same type.
  const auto skills = leader ? StageRules::LeaderSkillsOf(*leader, m_eAreaMode)
                             : decltype(StageRules::LeaderSkillsOf(*leader, m_eAreaMode))();
  UtilFunction::SetUI_ActiveSelf(LeaderSlotSkillCard, !skills.empty());
  UtilFunction::SetUI_ActiveSelf(heroLeaderSkillText, skills.empty());
  // Three cases: the text of the last leader skill, the notice that this leader has none, or the
  // hint for an empty first card.
  UtilFunction::SetUI_Text(heroLeaderSkillDescStageText, !skills.empty() ? skills.back()->excelData.skilldesc
                                                         : leader
                                                             ? ResManagerMessage::GetMsg(StageMessage::noLeaderSkill)
                                                             : ResManagerMessage::GetMsg("first_leads"));
  if (!skills.empty())
    LeaderSlotSkillCard->SetCardData(Make<SkillShowData>(skills.back()->excelData.id, false, skills.back()), false);
  for (const Ref<SlotHeroCard>& card : listChoiceHero) card->IsUpdateSlot = true;  // the leader's mark
}
