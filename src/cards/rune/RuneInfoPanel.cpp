/*
 * Fills a rune block without marks, then, if the rune exists, replaces its card with one built
 * from the item ID alone.
 */
#include "cards/rune/RuneInfoPanel.h"

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "engine/objects/Fields.h"
#include "net/records/Runes.h"

REGISTER_COMPONENT(RuneInfoPanel);

void RuneInfoPanel::SetData(const Ptr<RuneData>& sRuneData) {
  if (runeInfo.Show(sRuneData, RuneBlock::Options::Plain))
    runeInfo.slotItemCard->SetCardData(Make<ItemShowData>(sRuneData->ItemID, 0), false);
}

void RuneInfoPanel::Describe(Fields& f) { FIELDS(f, runeInfo); }
