/*
 * Chooses what an item list holds and in which order. Collect goes by itemListType: the three
 * reward kinds add previews from drop or reward tables, the others go through the player's
 * inventory, where IsSkipFilterData decides on each entry. The base class calls Collect first and
 * Sort afterwards, on entries that have an item row.
 */
#include "cards/item/InvenItemList.h"

#include <algorithm>
#include <tuple>

#include "cards/item/ItemShowData.h"
#include "data/guild/DataGuild_Guild_Raid_AddReward.h"
#include "data/guild/DataGuild_Guild_Raid_RewardID.h"
#include "data/item/DataItem_Item.h"
#include "data/rows/ItemRows.h"
#include "engine/objects/Fields.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;
using UtilFunction::GetGuildRaidWeekReward;

REGISTER_COMPONENT(InvenItemList);

void InvenItemList::Collect() {
  switch (itemListType) {
    case eInvenList::BOSSRAID_REWARD:
      for (const std::int32_t group : GroupsOfBossGrade(nBossRewardIdx, nBossRewardType)) AddDropGroup(group);
      break;
    case eInvenList::GUILD_REWARD:
      if (nDropRewardGroup > 0) AddGuildRewards();
      break;
    case eInvenList::ITEM_DROP:
      if (nDropRewardGroup > 0) AddDropGroup(nDropRewardGroup);
      // Sort leaves a drop list alone unless RuneSetIndex is above 0, so this reversed order is
      // the one shown.
      std::ranges::reverse(listHeroShow);
      break;
    default: AddInventory();
  }
}

void InvenItemList::AddGuildRewards() {
  const std::int32_t week = GetGuildRaidWeekReward(UserData::sCharacterData->CSN);
  for (const auto& [round, row] : DataGuild_Guild_Raid_AddReward::Instance()->GetMultiKeyEnumerator(nDropRewardGroup)) {
    // A round whose list is too short for this week adds nothing: with 4 entries only weeks 0 to 3
    // count.
    if (week < 0 || week >= row->listWeekRewardData.size()) continue;
    if (const auto reward = DataGuild_Guild_Raid_RewardID::Instance()->GetResource(row->listWeekRewardData[week]))
      AddPreview(reward->excelData.itemid);
  }
  SortBy([](const ItemShowData& entry) { return entry.ItemID; });
}

bool InvenItemList::IsSkipFilterData(const InventoryData& entry) {
  if (ItemCardList::IsSkipFilterData(entry)) return true;
  const stDataItem_Item& item = entry.itemBaseData->excelData;
  return efxCashRune > 0 && !(item.system_efx_param[1] > 0 && IsRuneStone(item));
}

void InvenItemList::Sort() {
  if (RuneSetIndex > 0)
    SortBy([](const ItemShowData& entry) {
      const stDataItem_Item& item = entry.itemBaseData->excelData;
      const std::int64_t level = entry.sRuneData ? entry.sRuneData->RuneLevel : 0;
      // Negated keys sort downwards, the slot upwards: 6 stars in slot 2 come before 6 stars in
      // slot 3, and both before 5 stars in slot 1. An entry without rune data counts as level 0.
      return std::tuple(-item.star, item.equipSlot, -item.rarity, -level);
    });
  if (itemListType == eInvenList::HERO_PIECE) SortPieces();
}

void InvenItemList::Describe(Fields& f) {
  ItemCardList::Describe(f);
  FIELDS(f, nDropRewardGroup, nBossRewardIdx, nBossRewardType, efxCashRune);
}
