#pragma once

#include <cstdint>
#include <string>
#include <type_traits>
#include <vector>

#include "data/hero/MaterialHeroes.h"
#include "net/records/Heroes.h"
#include "standin/Answers.h"

/// A player who pays nothing: what he does between two fights with what he has earned, without much thought. He asks
/// the server's answers themselves, so that prices, refusals and luck are theirs.
class FreePlayer {
 public:
  explicit FreePlayer(Account& account) : account_(account) {}

  void TakeGifts();     // mail, rewards of quests, boxes
  void SummonHeroes();  // for all crystals, points and scrolls
  void Grow();          // whom he fights with: skills, stars, awakening, levels, runes

  /// From now on he builds on who is best against this stage's enemies by strength and element: one guardian, one
  /// priest and four who strike.
  void ChooseAgainst(std::int32_t stage);
  /// Whom he builds on, the best first.
  std::vector<std::int32_t> Team(std::size_t size = 6) const;
  /// Two who carry those with them who are to be used up for others' stars, once the team itself has learnt all.
  std::vector<std::int32_t> TeamForLearning() const;
  /// Grows with the team; fights that were lost are tried again with more of it.
  double Power() const;
  bool IsOpen(std::int32_t area) const;
  bool HasCleared(std::int32_t stage) const;

  int summoned = 0;
  int bestStars = 0;  // of a hero in the team

 private:
  /// False: refused.
  template <class... Fields>
  bool Ask(PacketProtocol::ECLIENTINTER request, Fields... fields) {
    OutPacket written(request);
    written.Reset();
    const auto write = [&](auto& field) {
      if constexpr (std::is_same_v<std::decay_t<decltype(field)>, std::uint8_t>)
        written.Encode1(field);
      else
        written(field);
    };
    (write(fields), ...);
    return Send(request, written);
  }
  bool Send(PacketProtocol::ECLIENTINTER request, const OutPacket& written);

  std::int32_t Silver() const { return account_.Amount(_tagITEMID::SILVER); }
  std::vector<Ptr<HeroData>> Heroes() const;
  std::vector<Ptr<HeroData>> Core() const;
  static double PowerOf(const HeroData& hero);
  /// Those beside the team who fit, the cheapest first.
  template <class Fits>
  std::vector<std::int32_t> Spare(Fits fits) const;

  void TakeQuests();
  void OpenBoxes();
  void LearnSkills();
  bool Promote(const HeroData& hero);
  void Awaken();
  void Feed();
  void FitRunes();
  void RaiseRunes();
  void SellRunes();

  Account& account_;
  std::vector<std::int32_t> chosen_;  // none: those with the most stars
};
