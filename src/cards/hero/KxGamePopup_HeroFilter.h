#pragma once

#include "cards/hero/HeroFilterButtons.h"
#include "cards/hero/HeroOrder.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class Fields;
class HeroItemList;

/// Several elements, classes and stars for the HeroItemList that is its payload. They count once they are confirmed.
class KxGamePopup_HeroFilter : public RvController {
 public:
  void OnCreate() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void OnOkButton();
  void OnCancelButton() { CloseThis(); }

  HeroFilterButtons buttons;
  Ref<HeroItemList> pHeroItemList;
  HeroListFilter choiceFilter;
};
