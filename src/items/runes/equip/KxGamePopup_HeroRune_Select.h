/*
 * Declares the popup that previews one hero at a time and reports the choice to its opener by
 * serial number.
 */
#pragma once

#include "engine/base/Thing.h"
#include "items/runes/equip/HeroAbilities.h"
#include "ui/stack/RvController.h"

class HeroItemList;
class KxGamePopup_HeroRune;
class KxGamePopup_HeroRune_Info;
class SlotHeroCard;
struct HeroShowData;

/// Another hero for the equipment popup. Payload, a list: that popup's Ptr<HeroShowData>, and the popup.
class KxGamePopup_HeroRune_Select : public RvController {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

  void OnButton_Select();
  void OnButton_Close() { CloseThis(); }

 private:
  void ShowHeroInfo(const Ptr<HeroShowData>& hero);

  Ref<HeroItemList> heroItemList;
  Ref<SlotHeroCard> ChoiceMainHero;
  Ref<KxGamePopup_HeroRune_Info> before_HeroRune_Info;
  HeroAbilities heroAbility;
  Ref<KxGamePopup_HeroRune> script_HeroRune;
  // Made anew by ShowHeroInfo for each hero shown; while it is null, OnButton_Select just closes
  // the popup.
  Ptr<HeroShowData> select_HeroData;
};
