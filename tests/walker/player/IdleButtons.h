#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

struct Offer;
class WalkedGame;

/// Finds buttons that do nothing. Whatever a tap does shows in texts, pictures and lists, or goes to a server.
class IdleButtons {
 public:
  explicit IdleButtons(WalkedGame& game) : game_(game) {}

  /// Before a tap on that offer.
  void Watch(const Offer& offer);
  /// After it. The name of a button that has had its chances and never did anything.
  std::optional<std::string> Judge();

 private:
  bool IsCalm() const;
  std::uint64_t Scenery() const;

  WalkedGame& game_;
  std::string watched_;  // empty: the tap proves nothing
  std::uint64_t before_ = 0;
  std::map<std::string, int> idleTaps_;  // below 0: it does something
};
