/*
 * Hands out the attributes of one element by name and reads them as flags, words, numbers or
 * sides. Take removes what it returns from the list and the typed readers go through it, so what
 * is left afterwards is still unclaimed. A missing attribute quietly gives the default; a broken
 * one gives it too, but adds a sentence to the mistakes, which the owner has to report.
 */
#include "engine/layouts/LayoutAttributes.h"

#include <algorithm>
#include <charconv>

namespace {
/// Numbers separated by commas or blanks.
bool Read(std::string_view text, std::vector<float>& numbers) {
  const char *at = text.data(), *end = at + text.size();
  while (at != end) {
    if (*at == ' ' || *at == ',') {
      ++at;
      continue;
    }
    float number = 0;
    const auto [next, fault] = std::from_chars(at, end, number);
    // Reading stops at the first character that is no part of the number: "12px" yields 12 and
    // then fails at the p.
    if (fault != std::errc()) return false;
    numbers.push_back(number);
    at = next;
  }
  return true;
}
}  // namespace

bool LayoutAttributes::Has(std::string_view name) const {
  return std::ranges::any_of(left, [&](const Attribute& a) { return a.name == name; });
}

std::optional<std::string> LayoutAttributes::Take(std::string_view name) {
  const auto at = std::ranges::find(left, name, &Attribute::name);
  if (at == left.end()) return std::nullopt;
  std::string value = std::move(at->value);
  left.erase(at);
  return value;
}

void LayoutAttributes::Drop(std::initializer_list<const char*> names) {
  for (const char* name : names) Take(name);
}

std::vector<LayoutNode::Attribute> LayoutAttributes::TakePart(std::string_view part) {
  std::vector<Attribute> taken;
  // The dot must follow the part at once: for "text", "text.size" is taken as "size" while
  // "textsize" stays.
  std::erase_if(left, [&](const Attribute& a) {
    if (a.name.size() <= part.size() || !a.name.starts_with(part) || a.name[part.size()] != '.') return false;
    taken.push_back({a.name.substr(part.size() + 1), a.value});
    return true;
  });
  return taken;
}

// "0" stands first, so a missing or unknown value means false; who wants true by default must ask
// Has before.
bool LayoutAttributes::TakeFlag(std::string_view name) { return TakeWord(name, {"0", "1"}) == "1"; }

std::string LayoutAttributes::TakeWord(std::string_view name, std::initializer_list<const char*> words) {
  const std::optional<std::string> text = Take(name);
  if (!text) return *words.begin();
  if (std::ranges::find(words, *text) != words.end()) return *text;
  std::string known;
  for (const char* word : words)
    if (*word) known += (known.empty() ? "" : ", ") + std::string(word);
  mistakes.push_back(std::string(name) + "=\"" + *text + "\" is none of " + known);
  return *words.begin();
}

std::vector<float> LayoutAttributes::TakeNumbers(std::string_view name, std::initializer_list<std::size_t> counts) {
  const std::optional<std::string> text = Take(name);
  std::vector<float> numbers;
  if (!text) return numbers;
  if (Read(*text, numbers) && std::ranges::find(counts, numbers.size()) != counts.end()) return numbers;
  std::string wanted;
  for (const std::size_t count : counts) wanted += (wanted.empty() ? "" : " or ") + std::to_string(count);
  mistakes.push_back(std::string(name) + "=\"" + *text + "\" is not " + wanted +
                     (wanted == "1" ? " number" : " numbers"));
  return {};
}

float LayoutAttributes::TakeNumber(std::string_view name, float otherwise) {
  const std::vector<float> number = TakeNumbers(name, {1});
  return number.empty() ? otherwise : number[0];
}

std::optional<LayoutAttributes::Sides> LayoutAttributes::TakeSides(std::string_view name) {
  const std::vector<float> n = TakeNumbers(name, {1, 2, 4});
  if (n.empty()) return std::nullopt;
  // The index wraps round: "4 8" gives left 4, top 8, right 4 and bottom 8; a single number serves
  // all four.
  const auto side = [&](std::size_t i) { return n[i % n.size()]; };
  return Sides{side(0), side(1), side(2), side(3)};
}
