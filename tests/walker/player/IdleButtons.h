#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"

struct Offer;
class WalkedGame;

/// Finds buttons that do nothing. Whatever a tap does is seen or goes to a server.
class IdleButtons {
 public:
  explicit IdleButtons(WalkedGame& game) : game_(game) {}

  /// Before a tap on that offer.
  void Watch(const Offer& offer);
  /// After it. The name of a button that has had its chances and never did anything.
  std::optional<std::string> Judge();

 private:
  struct Scenery {
    std::uint64_t looks = 0;
    std::vector<Vec2> places;  // on the screen
  };
  static Scenery Now();
  /// By itself nothing is at rest later.
  static bool HasMoved(const Scenery& before, const Scenery& after, const Scenery& later);
  bool IsCalm() const;
  bool HasActed();

  WalkedGame& game_;
  std::string lastTapped_;
  std::string watched_;  // empty: the tap proves nothing
  int pagesBefore_ = 0;
  Scenery before_;
  std::map<std::string, int> idleTaps_;  // by family; below 0: it does something
};
