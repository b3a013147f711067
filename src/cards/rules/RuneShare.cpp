/*
 * Writes a rune as numbers joined by '|' and reads it back. Both directions run through the same
 * ForEach functions, which keeps the order of the fields in one place. Reading checks the numbers
 * and their count before it touches the record.
 */
#include "cards/rules/RuneShare.h"

#include <vector>

#include "engine/base/Format.h"
#include "net/records/Runes.h"

namespace {
// Must match the functions below: 9 numbers of the rune itself and 4 of its sub option make 13,
// and each further option adds 4.
constexpr std::size_t numbersOfRune = 13, numbersOfOption = 4;

/// The numbers in their order, for reading and writing.
template <class Option, class Each>
void ForEach(Option& option, const Each& each) {
  each(option.OptionSlot), each(option.OptionID), each(option.Param), each(option.Param2);
}
template <class Rune, class Each>
void ForEachOfRune(Rune& rune, const Each& each) {
  each(rune.ISN), each(rune.ItemID), each(rune.RuneSlot), each(rune.RuneLevel), each(rune.RuneRarity);
  each(rune.RuneMainEffectID), each(rune.RuneMainOptionID), each(rune.RuneMainOptionParam);
  each(rune.RuneMainOptionParam2);
  ForEach(*rune.sRuneSubOptionData, each);
}

/// All of the text, or nothing when a piece is no number.
std::vector<std::int32_t> NumbersOf(std::string_view text) {
  std::vector<std::int32_t> numbers;
  for (const std::string_view piece : Split(text, '|'))
    if (!ParseInt(piece, numbers.emplace_back())) return {};
  return numbers;
}
}  // namespace

std::string UtilFunction::WriteParseRuneData(const RuneData& sRuneData) {
  std::string text;
  const auto write = [&text](std::int32_t number) { text += (text.empty() ? "" : "|") + std::to_string(number); };
  ForEachOfRune(sRuneData, write);
  for (const auto& [slot, option] : sRuneData.dRuneOptionDatas->Datas) ForEach(*option, write);
  return text;
}

bool UtilFunction::ReadParseRuneData(RuneData& sRuneData, std::string_view sList) {
  const std::vector<std::int32_t> numbers = NumbersOf(sList);
  if (numbers.size() < numbersOfRune) return false;
  const std::int32_t rarity = numbers[4];  // tells how many options follow, if any do
  const std::size_t options = numbers.size() > numbersOfRune && rarity > 0 ? static_cast<std::size_t>(rarity) : 0;
  // Dividing keeps a huge rarity from overflowing a product. Rarity 2 needs 13 + 8 = 21 numbers:
  // with 20, (20 - 13) / 4 is 1 and the text is refused. After this check `next` can't run past
  // the end.
  if (options > (numbers.size() - numbersOfRune) / numbersOfOption) return false;

  auto next = numbers.begin();
  const auto read = [&next](std::int32_t& number) { number = *next++; };
  ForEachOfRune(sRuneData, read);
  // The ids have to be read before FindBaseData can look up their rows.
  sRuneData.sRuneSubOptionData->FindBaseData();
  for (std::size_t i = 0; i < options; ++i) {
    const auto option = Make<RuneOptionData>();
    ForEach(*option, read);
    option->FindBaseData();
    sRuneData.dRuneOptionDatas->SetData(option);
  }
  sRuneData.FindBaseData();
  return true;
}
