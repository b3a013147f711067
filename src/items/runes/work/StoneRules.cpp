/*
 * Decides whether a stone may be used on a rune option and whether it could improve it.
 * WhyNotStone tests set, option, ban, duplicates and amount; WhyNoGain compares the option with
 * the most the stone can give. Both return the number of a message, or 0 when nothing stands
 * against it. OptionAt turns the positions they and the requests use into options.
 */
#include "items/runes/work/StoneRules.h"

#include <algorithm>

#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_Amplify_SubOp.h"
#include "data/item/DataItem_Item_Convert_SubOp.h"
#include "data/item/DataItem_Item_Upgrade_SubOp_Ban.h"
#include "data/rows/ItemRows.h"
#include "net/records/Inventory.h"
#include "net/records/Runes.h"

namespace {
bool IsBannedOnSlot(std::int32_t optionID, std::int32_t slot) {
  // A slot without a row has no bans.
  const auto row = DataItem_Item_Upgrade_SubOp_Ban::Instance()->GetResource(slot);
  return row && std::ranges::count(row->listBanOption, optionID) > 0;
}

/// The option that is to be replaced doesn't count: it may be rolled again.
bool StandsOnRune(std::int32_t optionID, const RuneData& rune, const Ptr<RuneOptionData>& replaced) {
  // The division drops the last digit of the main option's ID, so 1234 is compared as 1230. The
  // sub option's ID is compared in full.
  if (rune.RuneMainOptionID / 10 * 10 == optionID || rune.sRuneSubOptionData->OptionID == optionID) return true;
  return std::ranges::any_of(rune.dRuneOptionDatas->Datas, [&](const auto& other) {
    // Compared by pointer, so the replaced option must come from this same rune, as OptionAt
    // provides.
    return other.second != replaced && other.second->OptionID == optionID;
  });
}
}  // namespace

Ptr<RuneOptionData> OptionAt(const RuneData& rune, std::int32_t position) {
  const auto& options = rune.dRuneOptionDatas->Datas;
  // Position 1 is index 0; 0, negative positions and those past the end give none.
  return position >= 1 && position <= options.Count() ? options.At(position - 1).second : nullptr;
}

std::int32_t WhyNotStone(const InventoryData& stone, eRuneWorkType work, const RuneData& rune, std::int32_t position) {
  constexpr std::int32_t nothingToAmplify = 21687, forAnotherOption = 21688, nothingToConvert = 21689,
                         bannedOnSlot = 21690, alreadyThere = 21691, usedUp = 21695, forAnotherSet = 21698;
  if (!stone.itemBaseData || !rune.itemBaseData) return usedUp;
  const stDataItem_Item &item = stone.itemBaseData->excelData, &runeItem = rune.itemBaseData->excelData;
  const std::int32_t optionID = item.system_efx_param[1];
  // The order of the tests picks the message: a stone of another set reports that even when none
  // are left, as the amount is tested last.
  if (item.setIndex != runeItem.setIndex) return forAnotherSet;
  if (optionID == 0) return usedUp;

  const Ptr<RuneOptionData> chosen = OptionAt(rune, position);
  if (work == eRuneWorkType::Amplify) {
    if (!chosen) return nothingToAmplify;
    if (chosen->OptionID != optionID) return forAnotherOption;
  } else if (work == eRuneWorkType::Convert) {
    if (!chosen) return nothingToConvert;
    if (IsBannedOnSlot(optionID, runeItem.equipSlot)) return bannedOnSlot;
    if (StandsOnRune(optionID, rune, chosen)) return alreadyThere;
  }
  return stone.Amount < 1 ? usedUp : 0;
}

std::int32_t WhyNoGain(const stDataItem_Item& stone, eRuneWorkType work, const RuneOptionData& option) {
  constexpr std::int32_t amplifiedEnough = 21693, highEnough = 21694;
  const std::int32_t optionID = stone.system_efx_param[1], level = stone.system_efx_param[2];
  if (work == eRuneWorkType::Amplify) {
    const std::int32_t most = DataItem_Item_Amplify_SubOp::Instance()->GetSubOpStatMax(optionID, level);
    // An option not yet amplified can gain whatever the table says.
    return option.AmplifyValue > 0 && option.AmplifyValue >= most ? amplifiedEnough : 0;
  }
  const std::int32_t most = DataItem_Item_Convert_SubOp::Instance()->GetSubOpStatMax(optionID, level);
  // Only the part without amplifying counts: 120 with 20 amplified reaches a most of 100. The
  // difference is taken in 64 bits so that it can't overflow.
  return option.OptionID == optionID && option.Param > 0 && std::int64_t{option.Param} - option.AmplifyValue >= most
             ? highEnough
             : 0;
}
