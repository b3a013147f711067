#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

class Account;
class RandomSource;
struct Offer;

/// What chance alone would never bring about, such as a war that is nearly won. Between two sessions the walker's
/// account is brought close to it, and in the next one he has an idea of the way there.
class Occasions {
 public:
  Occasions(Account& account, RandomSource& chance, std::size_t first)
      : account_(account), chance_(chance), turn_(first) {}

  /// Not for a player who is still near the beginning of the story.
  bool AreWithinReach() const;
  /// While no client runs. They take turns; the result tells which it is.
  std::string_view BringNext();
  bool IsOnHisWay() const { return next_ < way_.size() && stepsLeft_ > 0; }
  /// Whether the next thing to do is nothing, for a good while.
  bool Lingers();
  /// Which of the offers leads on, or back onto the way. He gives up after a while.
  std::optional<std::size_t> Advise(const std::vector<Offer>& offers);

 private:
  std::optional<std::size_t> AnyThatFits(const std::vector<Offer>& offers, std::string_view words);

  void LeadGuild();
  void BeginWar(std::int32_t secondsAgo);
  void WarAtAnyTime();
  void WarInFullSwing();
  void WarWon();
  void BeforePromotion();
  void WithDice();
  void BeforeEndOfArea();
  void BeforeLevelByQuest();
  void WithPromotedHero();
  void WithRunesForStones();
  void ClearStoryUpTo(std::int32_t lastStage);

  Account& account_;
  RandomSource& chance_;
  std::size_t turn_;
  std::vector<std::string_view> way_;  // of each step, words that the offer's name has
  std::size_t next_ = 0;
  int stepsLeft_ = 0;
  std::int32_t storyBefore_ = 0;  // his last stage, while he is set back
};
