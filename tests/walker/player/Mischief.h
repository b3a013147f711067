#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class PacketServer;
class RandomSource;
class WalkedGame;

/// What goes wrong on the servers' side.
class Mischief {
 public:
  using Tell = std::function<void(const std::string& what)>;
  Mischief(WalkedGame& game, RandomSource& chance, Tell tell) : game_(game), chance_(chance), tell_(std::move(tell)) {}
  ~Mischief() { End(); }

  /// The next answer is a refusal or comes late; when it `mayBeLost` also in half or never. The client has to bear that
  /// without an error.
  void Hinder(bool mayBeLost);
  /// The next answer is damaged, or holds an extreme number.
  void Lie();
  /// What is still to happen doesn't.
  void End();

  /// Whether that error of the log only tells of an answer that was hindered, or came with another.
  bool Explains(const std::string& error) const;
  /// The client may have believed a lie: until it starts anew, its errors may follow from that.
  bool HasLied() const { return hasLied_; }
  /// An answer that was lost is asked for again only when the player waits: else the client doesn't learn what it told.
  bool HasLost() const { return hasLost_; }
  void BeginAnew() { hasLied_ = hasLost_ = false; }

 private:
  PacketServer& AnyServer();
  std::string Falsify(std::vector<std::uint8_t>& fields);

  WalkedGame& game_;
  RandomSource& chance_;
  Tell tell_;
  double hindersUntil_ = 0;  // real time
  bool isLieDue_ = false, hasLied_ = false, hasLost_ = false;
};
