/*
 * Collects and orders the cells of a reward list. For a boss raid, each drop of the grade's groups
 * is looked up: runes are replaced by the row of their star and set, rune stones go into
 * StoneFamilies, and the rest become previews of their own. The families turn into cards once the
 * drops are all read, and SortByKind then orders the whole.
 */
#include "cards/item/RewardItemList.h"

#include <algorithm>
#include <tuple>
#include <utility>
#include <vector>

#include "cards/item/ItemKinds.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/item/SlotRewardItemCard.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Itemdrop.h"
#include "data/rows/ItemRows.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "net/records/Inventory.h"

REGISTER_COMPONENT(RewardItemList);

namespace {
/// The row that stands for all runes of that star and set.
std::int32_t RepresentativeOf(const stDataItem_Item& rune) {
  // Star 5 and set 3 give 500000 + 50000 + 30 = 550030. The set's part stays clear of the star's
  // digits as long as setIndex is below 1000.
  constexpr std::int32_t first = 500000, perStar = 10000, perSet = 10;
  return first + rune.star * perStar + rune.setIndex * perSet;
}

/// The levels at which the stones of each family drop. A stone's id holds its level in the ten thousands, and the row
/// at its whole hundred stands for all stones of that level.
class StoneFamilies {
 public:
  void Add(const stDataItem_Item& stone) {
    // Integer division drops the last two digits. An id of 630214 at level 3 has the base 630200
    // and the family 630200 - 30000 = 600200; 640214 at level 4 comes to the same family.
    const std::int32_t base = stone.index / 100 * 100;
    const auto row = DataItem_Item::Instance()->GetResource(base);
    if (!row) return;
    const std::int32_t level = row->excelData.system_efx_param[2], family = base - stone.system_efx_param[2] * perLevel;
    levels_.Add(family, {level, level});
    // These are references into the stored pair, so the two assignments widen the family's range
    // in place.
    auto& [low, high] = levels_[family];
    low = std::min(low, level);
    high = std::max(high, level);
  }

  std::vector<Ptr<ItemShowData>> Cards() const {
    std::vector<Ptr<ItemShowData>> cards;
    for (const auto& [family, levels] : levels_) {
      // Reverses the subtraction made in Add: family 600200 with highest level 4 leads to row
      // 640200. A family whose row is missing gets no card.
      const auto best = DataItem_Item::Instance()->GetResource(family + levels.second * perLevel);
      if (!best) continue;
      cards.push_back(Make<ItemShowData>(best));
      // The card shows the best stone, and SlotItemCard prints the range from these two values
      // when the row names no option.
      cards.back()->nMinRariry = levels.first;
      cards.back()->nMaxRarity = best->excelData.system_efx_param[2];
    }
    return cards;
  }

 private:
  static constexpr std::int32_t perLevel = 10000;
  OrderedMap<std::int32_t, std::pair<std::int32_t, std::int32_t>> levels_;
};
}  // namespace

void RewardItemList::Collect() {
  if (itemListType != eInvenList::BOSSRAID_REWARD) return AddInventory();
  AddBossRewards();
  SortByKind();
}

void RewardItemList::AddBossRewards() {
  StoneFamilies stones;
  for (const std::int32_t group : GroupsOfBossGrade(nBossRewardIdx, nBossRewardType))
    for (const auto& drop : DataItem_Itemdrop::Instance()->GetResources(group)) {
      const auto row = DataItem_Item::Instance()->GetResource(drop->excelData.reward_itemidx);
      if (!row) continue;
      const stDataItem_Item& item = row->excelData;
      if (item.type == static_cast<std::int32_t>(_tagITEMTYPE::RUNE))
        AddPreview(RepresentativeOf(item));
      else if (IsRuneStone(item))
        stones.Add(item);
      else
        AddPreview(item.index);
    }
  // Has to wait until the loops are done, since a later group can still widen the range of a
  // family.
  for (const Ptr<ItemShowData>& card : stones.Cards()) Add(card);
}

void RewardItemList::SortByKind() {
  // The order of these names is the first sort key; star and set only decide between entries of
  // the same place.
  enum Place { Runes, AmplifyStones, ConvertStones, Heroes, Pieces, Materials, Things, Rest };
  SortBy([](const ItemShowData& entry) -> std::tuple<Place, std::int32_t, std::int32_t> {
    // Read without a test, here and in Sort, so an entry needs its row before it is sorted.
    const stDataItem_Item& item = entry.itemBaseData->excelData;
    if (IsRuneItem(entry)) return {Runes, item.star, item.setIndex};
    if (IsRuneStone(item)) return {item.system_efx == "Cash_rune_amplify" ? AmplifyStones : ConvertStones, 0, 0};
    switch (static_cast<_tagITEMTYPE>(item.type)) {
      case _tagITEMTYPE::HERO: return {Heroes, item.star, 0};
      case _tagITEMTYPE::HERO_PIECE: return {Pieces, 0, 0};
      case _tagITEMTYPE::AWAKEN_MATERIAL: return {Materials, 0, 0};
      case _tagITEMTYPE::NORMAL: return {Things, 0, 0};
      default: return {Rest, 0, 0};
    }
  });
}

void RewardItemList::Sort() {
  if (RuneSetIndex < 1) return;
  SortBy([](const ItemShowData& entry) {
    const stDataItem_Item& item = entry.itemBaseData->excelData;
    // The minus signs make slot and set run against the direction of star, rarity and level. An
    // entry without rune data counts as level 0.
    return std::tuple(item.star, -item.equipSlot, -item.setIndex, item.rarity,
                      entry.sRuneData ? entry.sRuneData->RuneLevel : 0);
  });
}

void RewardItemList::ShowCell(Object* cell, std::int32_t cellIndex) {
  ItemCardList::ShowCell(cell, cellIndex);
  const Ptr<ItemShowData> entry = EntryAt(cellIndex);
  SlotRewardItemCard* card = cell->Get<SlotRewardItemCard>();
  card->SetCardData(entry ? entry : Make<ItemShowData>());  // an empty one puts the light out
  // Null data hides the panel of a SlotItemCard, whereas an item without a row would still draw
  // the empty slot.
  if (!entry) card->selectStageCard.itemCard->SetCardData(nullptr, false);
}

void RewardItemList::Describe(Fields& f) {
  ItemCardList::Describe(f);
  FIELDS(f, nBossRewardIdx, nBossRewardType);
}
