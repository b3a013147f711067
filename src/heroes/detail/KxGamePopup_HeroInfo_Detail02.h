#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class Fields;
class HeroInfoPanel;

/// A unit that is nobody's: a monster, a boss, a reward. The payload is its HeroShowData, alone or first in a list.
class KxGamePopup_HeroInfo_Detail02 : public RvController {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void OnCancelButton() { CloseThis(); }

  Ref<HeroInfoPanel> heroInfoPanel;
};
