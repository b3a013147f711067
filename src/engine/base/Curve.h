#pragma once

#include <string_view>
#include <vector>

/// A value over time by keys with tangents. Ends are held; an empty curve is 0.
class Curve {
 public:
  struct Key {
    float time = 0, value = 0, inTangent = 0, outTangent = 0;
  };
  Curve() = default;
  explicit Curve(std::vector<Key> keys);
  static Curve Line(float from = 0, float to = 1);  // straight, over 0..1
  static Curve Smooth(float from = 0, float to = 1);
  float At(float time) const;
  float Length() const { return keys_.empty() ? 0 : keys_.back().time; }
  bool Empty() const { return keys_.empty(); }
  const std::vector<Key>& Keys() const { return keys_; }
  /// "0:0 0.3:1.2 1:1", tangents smoothed; or "time:value:in:out". Before the keys "straight" joins them by lines and
  /// "steps" holds each value up to the next key. False when broken.
  static bool Parse(std::string_view text, Curve& out);

 private:
  std::vector<Key> keys_;
};
