/*
 * Lets the player look through the heroes and hand one to the equipment popup. Each tap runs
 * ShowHeroInfo, which redraws the card, the runes and the abilities from one record. Nothing
 * reaches the opener until OnButton_Select passes it the serial number.
 */
#include "items/runes/equip/KxGamePopup_HeroRune_Select.h"

#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "engine/objects/Fields.h"
#include "items/common/Arguments.h"
#include "items/runes/equip/KxGamePopup_HeroRune.h"
#include "items/runes/equip/KxGamePopup_HeroRune_Info.h"
#include "net/records/HeroShowData.h"

REGISTER_COMPONENT(KxGamePopup_HeroRune_Select);

void KxGamePopup_HeroRune_Select::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  script_HeroRune = arguments.Part<KxGamePopup_HeroRune>(1);
  heroItemList->callbackClickHandler = [this](const Ptr<HeroShowData>& hero) { ShowHeroInfo(hero); };
  heroItemList->slotChoiceHandler = [this](const Ptr<HeroShowData>& hero) {
    return select_HeroData && hero->HSN == select_HeroData->HSN;
  };
  heroItemList->MakeHeroList();
  ShowHeroInfo(FindRuneHero(arguments.Record<HeroShowData>(0)));
}

void KxGamePopup_HeroRune_Select::ShowHeroInfo(const Ptr<HeroShowData>& hero) {
  // A missing hero or a serial number below 1 leaves the earlier choice standing.
  if (!hero || hero->HSN < 1) return;
  select_HeroData = Make<HeroShowData>(hero);
  select_HeroData->FindBaseData();
  ChoiceMainHero->SetCardData(select_HeroData, false);
  // True marks the runes as not new, so a change of hero sets off no celebration.
  before_HeroRune_Info->SetShowData(select_HeroData, true);
  heroAbility.Show(select_HeroData);
  // The list asks slotChoiceHandler which hero is chosen, so this must follow the change of
  // select_HeroData.
  heroItemList->updateHeroList();
}

void KxGamePopup_HeroRune_Select::OnButton_Select() {
  if (select_HeroData && script_HeroRune) script_HeroRune->ChangeHero(select_HeroData->HSN);
  CloseThis();
}

void KxGamePopup_HeroRune_Select::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroItemList, ChoiceMainHero, before_HeroRune_Info, heroAbility);
  CALLS(f, OnButton_Select, OnButton_Close);
}
