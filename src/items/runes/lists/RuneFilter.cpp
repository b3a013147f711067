/*
 * Decides which runes a list keeps and in what order they stand. Keeps tests the masks first, then
 * the level range, then the options, and drops a rune at the first test that fails. RankOf turns
 * an item and its rune into a row of numbers that compare from the left. Both go through the same
 * table from option ids to families.
 */
#include "items/runes/lists/RuneFilter.h"

#include <algorithm>

#include "cards/hero/HeroOrder.h"
#include "core/Saturated.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/ItemRows.h"
#include "engine/objects/Fields.h"
#include "net/records/RunePrices.h"
#include "net/records/Runes.h"

namespace {
// A family is the place in this table plus 1: 510 gives 1 and 590 gives 8, as 580 is not in it.
// Saved filters hold these numbers and FamilyName adds them to a message id, so moving an entry
// changes the meaning of both.
constexpr std::array<std::int32_t, RuneFilter::familyCount> familyCodes = {510, 520, 530, 540, 550, 560,
                                                                           570, 590, 600, 610, 620};

std::int32_t FamilyOfOption(std::int32_t optionID) { return RuneFilter::FamilyOfCode(optionID / 10); }
bool IsFamily(std::int32_t family) { return family >= 1 && family <= RuneFilter::familyCount; }

/// The option that gives the rune its name counts as its first.
template <class Visit>
void ForEachOption(const RuneData& rune, Visit visit) {
  visit(*rune.sRuneSubOptionData);
  for (const auto& [slot, option] : rune.dRuneOptionDatas->Datas) visit(*option);
}

// Without the test, family 0 would match each option whose code is not in the table.
std::int32_t CountOptions(const RuneData& rune, std::int32_t family) {
  std::int32_t count = 0;
  if (IsFamily(family))
    ForEachOption(rune, [&](const RuneOptionData& option) { count += FamilyOfOption(option.OptionID) == family; });
  return count;
}

/// Below 0: the rune has none of that family.
std::int32_t GetRuneSubOptionParam(const RuneData& rune, std::int32_t family) {
  // The first match wins, and ForEachOption visits the option that names the rune before the
  // others.
  std::int32_t value = -1;
  ForEachOption(rune, [&](const RuneOptionData& option) {
    if (value < 0 && FamilyOfOption(option.OptionID) == family) value = option.Param;
  });
  return value;
}

// A set mask drops an index below 1 here, before CheckBitFilter could take 0 for "all".
bool MaskKeeps(std::int32_t mask, std::int32_t index) {
  return mask <= 0 || (index > 0 && RuneFilter::CheckBitFilter(index, mask));
}
}  // namespace

std::string RuneFilter::FamilyName(std::int32_t family) {
  constexpr std::int32_t anyOption = 21298;
  return ResManagerMessage::GetMsg(anyOption + (IsFamily(family) ? family : 0));
}

std::int32_t RuneFilter::FamilyOfCode(std::int32_t code) {
  const auto found = std::ranges::find(familyCodes, code);
  return found == familyCodes.end() ? 0 : static_cast<std::int32_t>(found - familyCodes.begin()) + 1;
}

bool RuneFilter::CheckBitFilter(std::int32_t index, std::int32_t nValue) {
  return HeroListFilter::CheckBitFilter(index, nValue);
}

// The bit is flipped, so a second call undoes the first: index 3 turns 0 into 4, and then 4 into
// 0. Index 0 clears the whole mask.
void RuneFilter::SetBitFilter(std::int32_t index, std::int32_t& nValue) {
  nValue = index < 1 ? 0 : nValue ^ (1 << (index - 1));
}

bool RuneFilter::HasOptions() const {
  return nMinUp != 0 || nMaxUp != highestRuneLevel || nMainOption != 0 || nSub1Option != 0 || nSub2Option != 0;
}

// Rarities count from 0 and the mask's indexes from 1, so rarity 2 is tested as index 3. The cap
// keeps the index within 32 bits.
bool RuneFilter::Keeps(const stDataItem_Item& item, const RuneData& rune) const {
  if (!MaskKeeps(nStar, item.star) || !MaskKeeps(nAttr, item.equipSlot) || !MaskKeeps(nClass, item.setIndex) ||
      !MaskKeeps(nRarity, std::min(rune.RuneRarity, 31) + 1))
    return false;
  if (rune.RuneLevel < nMinUp || rune.RuneLevel > nMaxUp) return false;
  // A rune without a main option passes, whichever family is asked for.
  if (IsFamily(nMainOption) && rune.RuneMainOptionID > 0 && FamilyOfOption(rune.RuneMainOptionID) != nMainOption)
    return false;
  // The hits of both choices are added up and held against the number of choices made. One that is
  // not set adds 0 to either side.
  const std::int32_t asked = (nSub1Option > 0) + (nSub2Option > 0);
  return CountOptions(rune, nSub1Option) + CountOptions(rune, nSub2Option) >= asked;
}

std::int32_t RuneFilter::FamilyOfSort(std::int32_t sort) const {
  return sort == MainOption ? nMainOption : sort == FirstOption ? nSub1Option : sort == SecondOption ? nSub2Option : 0;
}

/// Runes that lack the option of the sort come last in either direction.
RuneFilter::Rank RuneFilter::RankOf(const stDataItem_Item& item, const RuneData& rune) const {
  // By default orderSort is -1 and values are negated: 6 and 4 stars become -6 and -4, so 6 comes
  // first. Slot and set take the opposite sign, so low ones lead then.
  const std::int64_t higherFirst = orderSort > 0 ? 1 : -1;
  // With no family to go by, the value stays 0 for all runes, and the stars decide.
  const std::int32_t family = FamilyOfSort(sortIndex);
  std::int64_t value = 0;
  if (sortIndex == Arrival)
    value = rune.ISN;
  else if (family > 0 && sortIndex == MainOption)
    value = FamilyOfOption(rune.RuneMainOptionID) == family ? rune.RuneMainOptionParam : -1;
  else if (family > 0)
    value = GetRuneSubOptionParam(rune, family);
  return {value < 0,
          higherFirst * value,
          higherFirst * item.star,
          -higherFirst * item.equipSlot,
          -higherFirst * item.setIndex,
          higherFirst * item.rarity,
          Saturated(std::int64_t{higherFirst} * rune.RuneLevel)};
}

void RuneFilter::Describe(Fields& f) {
  FIELDS(f, nAttr, nStar, nClass, nRarity, orderIndex, nMinUp, nMaxUp, orderSort, sortIndex, nMainOption, nSub1Option,
         nSub2Option);
}
