/*
 * Reckons silver prices of work on a rune from the tables, by the rune's stars and its level or
 * the stone used. Nothing is charged or changed here. A result of 0 may mean free, not possible or
 * not in the tables, so callers can't take it as leave to go ahead.
 */
#include "net/records/RunePrices.h"

#include "core/Saturated.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Grade.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Item_Amplify_Cost.h"
#include "data/item/DataItem_Item_Convert_Cost.h"
#include "data/item/DataItem_Item_Upgrade_Cost.h"
#include "data/rows/ItemRows.h"
#include "engine/base/Math.h"
#include "net/records/Inventory.h"
#include "net/records/Runes.h"
#include "net/records/ServerEvents.h"

using UtilFunction::GetNowGmTimeSecond;

namespace {
std::int32_t StarsOfRune(const RuneData& rune) {
  const auto item = DataItem_Item::Instance()->GetResource(rune.ItemID);
  return item ? item->excelData.star : 0;
}
}  // namespace

std::int32_t RuneUpgradePrice(const RuneData& rune) {
  if (rune.RuneLevel >= highestRuneLevel) return 0;
  // The row is that of the level to be reached: a rune at 11 pays by row 12. Stars count from 1
  // and the list from 0, so 6 stars read listCost[5].
  const auto row = DataItem_Item_Upgrade_Cost::Instance()->GetResource(Saturated(std::int64_t{rune.RuneLevel} + 1));
  const std::int32_t star = StarsOfRune(rune);
  return row && star > 0 && star <= row->listCost.size() ? row->listCost[star - 1] : 0;
}

std::int32_t RuneWorkPrice(const RuneData& rune, const stDataItem_Item& stone) {
  // Here the stars are the last digit of the main option's ID, not those of the item's row: an ID
  // ending in 5 gives 5. The level comes from the stone, not from the rune.
  const std::int32_t star = rune.RuneMainOptionID % 10, level = stone.system_efx_param[2];
  return stone.system_efx == "Cash_rune_convert" ? DataItem_Item_Convert_Cost::Instance()->GetSubOpCost(star, level)
                                                 : DataItem_Item_Amplify_Cost::Instance()->GetSubOpCost(star, level);
}

std::int32_t RuneRemovalPrice(const RuneData& rune, const GMEventDatas& events, const InventoryDatas& held) {
  constexpr std::int32_t freeRemovalPass = 903900;
  const auto grade = DataMain_Grade::Instance()->GetResource(StarsOfRune(rune));
  const Ptr<InventoryData> pass = held.GetDataByItemID(freeRemovalPass);
  // The pass goes before the event, and an expired one that is still held doesn't count.
  if (!grade || (pass && pass->ExpireTime > GetNowGmTimeSecond())) return 0;
  const std::int32_t price = grade->excelData.removePrice;
  const Ptr<GMEventData> event = events.GetData(_tagGMEVENT_TYPE::RUNE_UNEQUIP_PRICE);
  // The event's value is the percentage left to pay, not the one taken off: 10,000 silver at 30
  // cost 3,000.
  return event ? ToInt(static_cast<float>(price) * static_cast<float>(event->nValue1) / 100) : price;
}
