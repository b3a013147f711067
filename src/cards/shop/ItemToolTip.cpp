/*
 * Picks one of three messages for an item's tooltip: name and description, or, for a rune with a
 * known set, its name and set effect, with the stars if it has at least one.
 */
#include "cards/shop/ItemToolTip.h"

#include <cstdint>

#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/resources/ResManagerMessage.h"
#include "net/records/Inventory.h"

std::string ItemToolTipText(const DataItem_ItemRow& row, const std::string& runeName) {
  constexpr std::int32_t nameAndText = 20323, runeOfStars = 20641, rune = 20643;
  const auto& item = row.excelData;
  if (item.name.empty()) return {};
  const auto set = static_cast<_tagITEMTYPE>(item.type) == _tagITEMTYPE::RUNE
                       ? DataItem_Item_SetData::Instance()->GetResource(item.setIndex)
                       : nullptr;
  // Also taken by a rune whose set is unknown; runeName is then ignored.
  if (!set) return ResManagerMessage::GetMsg(nameAndText, item.name, item.desc);
  const std::string& name = runeName.empty() ? item.name : runeName;
  if (item.star < 1)
    return ResManagerMessage::GetMsg(rune, name, set->strRuneSetDesc, set->excelData.set_piece_required);
  return ResManagerMessage::GetMsg(runeOfStars, item.star, name, set->strRuneSetDesc,
                                   set->excelData.set_piece_required);
}
