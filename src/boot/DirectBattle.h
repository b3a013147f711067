#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <vector>

class Json;

/// Starts any stage with the requests that its own screens would send, one after the other: for the command line and
/// for tests. The player is logged in; ask `Step` once a frame.
class DirectBattle {
 public:
  struct Wish {
    std::int32_t stage = 0;
    bool isAutomatic = false;
    std::optional<std::uint64_t> seed = {};
    std::vector<std::int32_t> deck = {};  // serial numbers of heroes; none: those of the story
    std::int32_t opponent = 1;            // in the arena: his place in the list

    /// {"stage": 100101, "auto": true, "seed": 7}
    static Wish From(const Json& json);
  };
  static constexpr const char* screen = "KxGamePlay02";

  explicit DirectBattle(Wish wish) : wish_(std::move(wish)) {}
  /// True once the battle's scene stands alone.
  bool Step();
  const std::string& Fault() const { return fault_; }  // empty: none so far

 private:
  void Plan();
  void PlanGuildWar();

  Wish wish_;
  std::deque<std::function<void()>> requests_;
  bool isPlanned_ = false;
  std::string fault_;
};
