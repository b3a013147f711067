/*
 * Computes a value over time from cubic pieces between neighbouring keys. At finds its piece by
 * binary search and so needs the keys in order of time: the constructor sorts them, while Parse
 * refuses text that goes back in time. Parse leaves tangents that the text does not give to
 * SetTangents, which marks steps by infinite ones.
 */
#include "engine/base/Curve.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/Format.h"

namespace {
constexpr float held = std::numeric_limits<float>::infinity();  // a tangent that keeps the value to the next key

enum class Way { Smooth, Straight, Steps };

bool Before(float time, const Curve::Key& key) { return time < key.time; }

float Slope(const Curve::Key& a, const Curve::Key& b) {
  // Two keys at the same time make a jump; its slope counts as 0 instead of dividing by zero.
  return b.time > a.time ? (b.value - a.value) / (b.time - a.time) : 0;
}

void SetTangents(std::vector<Curve::Key>& keys, const std::vector<bool>& told, Way way) {
  for (std::size_t i = 0; i < keys.size(); ++i) {
    // Tangents given in the text stay, but the key's value still shapes those of its neighbours.
    if (told[i]) continue;
    Curve::Key& key = keys[i];
    const float before = i > 0 ? Slope(keys[i - 1], key) : 0;
    const float after = i + 1 < keys.size() ? Slope(key, keys[i + 1]) : 0;
    if (way == Way::Steps) {
      key.inTangent = key.outTangent = held;
    } else if (way == Way::Straight || i == 0 || i + 1 == keys.size()) {
      key.inTangent = before;
      key.outTangent = after;
    } else {
      // Flat at a peak, so that a curve never leaves the range of its keys.
      key.inTangent = key.outTangent = before * after <= 0 ? 0 : 2 * before * after / (before + after);
    }
  }
}
}  // namespace

Curve::Curve(std::vector<Key> keys) {
  // Inserting behind keys of equal time keeps the order in which they were given.
  for (const Key& key : keys) keys_.insert(std::upper_bound(keys_.begin(), keys_.end(), key.time, Before), key);
}

Curve Curve::Line(float from, float to) {
  return Curve({{0, from, to - from, to - from}, {1, to, to - from, to - from}});
}

Curve Curve::Smooth(float from, float to) { return Curve({{0, from, 0, 0}, {1, to, 0, 0}}); }

float Curve::At(float time) const {
  if (keys_.empty()) return 0;
  // Written with a negation so that a time that is not a number ends here as well and never
  // reaches the search.
  if (!(time > keys_.front().time)) return keys_.front().value;
  if (time >= keys_.back().time) return keys_.back().value;
  const auto next = std::upper_bound(keys_.begin(), keys_.end(), time, Before);
  // Both neighbours exist after the checks above, and a.time <= time < b.time, so the length is
  // never 0.
  const Key &a = *(next - 1), &b = *next;
  if (std::isinf(a.outTangent) || std::isinf(b.inTangent)) return a.value;
  // Tangents are per unit of time, hence the factor `length` below. From 0:0 to 2:4 with flat
  // tangents, time 1 gives t = 0.5 and the value 2.
  const float length = b.time - a.time, t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.outTangent + (3 * t2 - 2 * t3) * b.value +
         (t3 - t2) * length * b.inTangent;
}

bool Curve::Parse(std::string_view text, Curve& out) {
  std::vector<Key> keys;
  std::vector<bool> told;
  Way way = Way::Smooth;
  while (true) {
    const std::size_t start = text.find_first_not_of(" \t\r\n");
    if (start == text.npos) break;
    text.remove_prefix(start);
    std::string_view word = text.substr(0, text.find_first_of(" \t\r\n"));
    text.remove_prefix(word.size());
    if (keys.empty() && word == "straight") {
      way = Way::Straight;
      continue;
    }
    if (keys.empty() && word == "steps") {
      way = Way::Steps;
      continue;
    }
    float numbers[4];
    int count = 0;
    for (bool more = true; more; ++count) {
      const std::size_t colon = word.find(':');
      more = colon != word.npos;
      // The count is tested first, so a fifth number never lands behind the array.
      if (count == 4 || !ParseFloat(word.substr(0, colon), numbers[count]) || !std::isfinite(numbers[count]))
        return false;
      if (more) word.remove_prefix(colon + 1);
    }
    if (count != 2 && count != 4) return false;
    if (!keys.empty() && numbers[0] < keys.back().time) return false;
    keys.push_back({numbers[0], numbers[1], count == 4 ? numbers[2] : 0, count == 4 ? numbers[3] : 0});
    told.push_back(count == 4);
  }
  // `out` changes only after the whole text has proved readable. In "0:0 0.3:1.2 1:1" the middle
  // key has slopes 4 and about -0.29, so its tangent becomes 0.
  SetTangents(keys, told, way);
  out.keys_ = std::move(keys);
  return true;
}
