/*
 * Shows two records of a rune next to each other, and closes when either can't be shown.
 */
#include "items/runes/work/KxGamePopup_Rune_UpgradeInfo.h"

#include "engine/objects/Fields.h"
#include "items/common/Arguments.h"
#include "net/records/Inventory.h"

REGISTER_COMPONENT(KxGamePopup_Rune_UpgradeInfo);

void KxGamePopup_Rune_UpgradeInfo::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  const Ptr<InventoryData> before = arguments.Item(0), after = arguments.Item(1);
  // The order matters: both records are known to exist before either is read, and the second block
  // isn't filled once the first has failed.
  if (!before || !after || !runeBefore.Show(before->sRuneData, RuneBlock::Options::Plain) ||
      !runeAfter.Show(after->sRuneData, RuneBlock::Options::Plain))
    CloseThis();
}

void KxGamePopup_Rune_UpgradeInfo::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, runeBefore, runeAfter);
  CALLS(f, OnButton_Close);
}
