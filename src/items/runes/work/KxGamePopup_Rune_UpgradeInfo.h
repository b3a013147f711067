#pragma once

#include "cards/rune/RuneBlock.h"
#include "ui/stack/RvController.h"

/// A rune before and after a run of attempts. Payload, a list: the two Ptr<ItemShowData>.
class KxGamePopup_Rune_UpgradeInfo : public RvController {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

  void OnButton_Close() { CloseThis(); }

 private:
  RuneBlock runeBefore, runeAfter;
};
