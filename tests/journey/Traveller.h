#pragma once

#include <deque>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

#include "support/PlainFighter.h"
#include "support/walking/WalkedGame.h"

struct HeroShowData;

/// A new player with nothing but a pointer, whose account lies in his data folder. He knows where he wants to go, and
/// taps away whatever comes up in between: stories, news, rewards. Where he can't get on he throws, and tells his last
/// steps and what can be touched there.
class Traveller : public WalkedGame {
 public:
  using Condition = std::function<bool()>;
  Traveller();

  /// Ends client and servers if they run, and starts them: only the data folder is left. Until the lobby has come up.
  void TapIcon();
  std::string AccountFile() const { return Home() + "/account"; }

  /// One thing after the other. A popup that is in the way is closed, unless the path begins with its name.
  void Choose(std::initializer_list<std::string_view> paths);
  void Choose(std::string_view path) { Choose({path}); }
  /// The card in sight, below that path, whose hero has the highest worth above 0. False when there is none.
  bool ChooseHero(std::string_view list, const std::function<int(const Ptr<HeroShowData>&)>& worth);
  /// He does what comes up: follows arrows, reads on, fights. Until the goal is reached.
  void PlayUntil(std::string_view goal, const Condition& isReached);
  void PlayUntilOn(const std::string& screen);
  /// By that button, unless he gets there without it.
  void GoOnTo(const std::string& screen, std::string_view way);
  /// From wherever he is to a lobby in which nothing more comes up.
  void GoHome();
  /// From the screen before a battle, with all places filled that he can fill, until the server has the result.
  void Fight();

  void Note(const std::string& step);
  [[noreturn]] void GiveUp(const std::string& why);

 private:
  /// Frames and tries, until the goal is reached. A try tells whether it has done something.
  void Strive(std::string_view goal, const Condition& isReached, const Condition& tries);
  void Poke(Object* element);
  bool PokeFirstOf(std::initializer_list<std::string_view> paths);
  void WakeScreen();
  bool FollowArrow();
  bool ReadOn();
  bool LeadBattle();
  void FillTeam();
  void CheckLog();

  PlainFighter fighter_;
  double lastTap_ = 0;
  std::deque<std::string> trail_;
};
