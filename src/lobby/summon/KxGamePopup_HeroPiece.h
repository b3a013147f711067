#pragma once

#include "ui/stack/RvController.h"

/// The pieces of heroes, for who is not in the summon screen.
class KxGamePopup_HeroPiece : public RvController {
 public:
  void OnButtonClose();
  void Describe(Fields& f) override;
};
