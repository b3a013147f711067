#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/base/RandomSource.h"
#include "support/walking/Offers.h"
#include "support/walking/WalkedGame.h"
#include "walker/player/Curiosity.h"
#include "walker/player/Fighter.h"
#include "walker/player/IdleButtons.h"
#include "walker/player/Mischief.h"
#include "walker/player/Occasions.h"

/// A player who taps anything, drags, types, presses back, stays away for days and starts anew, while the servers now
/// and then fail him. From time to time he makes for the lobby, and must get there.
///
/// The seed decides all, provided nothing else has run in the program. It also tells who he is, by its remainder of
/// three: 0 a new player, 1 the prepared one, 2 a veteran with full pockets and a guild. Whoever has come far enough
/// meets one of the `Occasions` with each new start.
///
/// Whenever a screen rests, what the client knows is held against the servers' account: in the first half of each
/// session, until an answer is lost.
class Walker {
 public:
  struct Options {
    std::uint64_t seed = 1;
    std::string accountFile = {};  // he goes on from there, and leaves the file alone
    bool isTraced = false;         // prints each step
    int shownStep = 0;             // gets a picture, as if a fault had been found before it
    bool isTroubled = true;        // by the servers, and by new starts
    bool isMuchLiedTo = false;     // all the time: few errors prove anything then, but what the sanitizers see does
  };
  explicit Walker(const Options& options);

  void Step();
  /// By the back key and what is offered. When that fails it is a finding, and he starts anew.
  void GoHome();

  int Taps() const { return taps_; }
  /// The same for two walks that went the same way.
  std::uint64_t Fingerprint() const { return fingerprint_; }
  /// Seed and last steps.
  std::string Trail() const;
  /// Each fault once, with the trail and the picture of its first time.
  const std::vector<std::string>& Findings() const { return findings_; }
  /// Errors that followed a lie of the server, and how often.
  const std::map<std::string, int>& Excused() const { return excused_; }

  WalkedGame game;

 private:
  enum class Aim { Away, Home };
  bool OneIn(int times) { return chance_.Range(0, times) == 0; }
  void Launch();
  void Trouble();
  void StayAway();
  void Act(Curiosity& curiosity, Aim aim);
  bool Fight();
  bool FollowTutorial();
  bool TakeAnOffer(Curiosity& curiosity, Aim aim);
  std::optional<std::size_t> Advice(const std::vector<Offer>& offers);
  void Take(const Offer& offer, Vec2 point);
  void Tap(const std::string& what, Vec2 point, float heldSeconds = 0);
  void TapAndLook(const Offer& offer, Vec2 point);
  void TypeSomething();
  void Wait(float seconds = 2);
  bool IsHome();
  void Look();
  void KeepBooks();
  void Note(const std::string& step);
  void Find(const std::string& fault, const std::string& details);

  const Options options_;
  RandomSource chance_;  // his own: the game's chance is not moved by his thinking
  Curiosity curiosity_;
  Mischief mischief_;
  Fighter fighter_;
  IdleButtons idle_;
  Occasions occasions_;

  int steps_ = 0, taps_ = 0, nextHomecoming_ = 0;
  int lossesFrom_ = 0, liesFrom_ = 0, nextLaunch_ = 0;  // steps
  std::string screen_;                                  // the last place that was no dialog
  std::set<std::string> waysOut_;                       // offers that have ended a session: a new start takes long
  std::deque<std::string> trail_;
  std::uint64_t fingerprint_ = 0;
  std::set<std::string> found_;
  std::vector<std::string> findings_;
  std::map<std::string, int> excused_;
  std::map<std::string, double> differences_;  // of the books, and since when
};
