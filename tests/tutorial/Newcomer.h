/*
 * Plays through the tutorials by itself, so that a test can start from a given point of them.
 * FollowUntil steps the game until a condition holds and between steps tries to follow the arrow,
 * to read on or to fight. Whichever acts resets the patience; when none does for long enough, it
 * takes a picture and gives up.
 */
#pragma once

#include <set>

#include "support/BattleHarness.h"
#include "support/GameHarness.h"
#include "support/PlainFighter.h"
#include "tutorial/overlay/Waypost.h"
#include "tutorial/overlay/WaypostScript.h"
#include "ui/stack/TutorialDirector.h"

/// A new player who does as he is told: he taps what is pointed at, or anywhere when a page only wants to be read.
class Newcomer : public GameHarness {
 public:
  static constexpr std::int32_t lastTutorial = 50718;
  Newcomer() : GameHarness(true) {}

  static TutorialDirector& Director() { return *TutorialDirector::Instance(); }
  /// 0 while none shows.
  static std::int32_t Shown() {
    return Director().IsShowTutorial() ? Lumenwick::Waypost::tutorial::tmObject->tutorial_Index : 0;
  }

  /// False when he is left without anything to do before.
  bool FollowUntil(const std::function<bool()>& holds) {
    // With 0.1 a step, about 400 steps in a row without an act use up the patience of 40.
    constexpr float longFrame = 0.1f, patience = 40;
    for (float idle = 0; !holds(); idle += longFrame) {
      if (idle > patience) {
        Picture("stuck");
        return false;
      }
      if (NetworkManager::m_clientSocket.IsAwaited()) server.Wait(1);
      Step(longFrame);
      // The condition is asked again because the step may just have met it, and one more tap would
      // carry him past it. The order counts: an arrow goes before a page, a page before a fight,
      // and at most one of them acts.
      if (!holds() && !Stack().m_IsBusy() && (FollowArrow() || ReadOn() || Fight())) idle = 0;
    }
    return true;
  }
  bool FollowTo(std::int32_t index) {
    return FollowUntil([index] { return Shown() == index; });
  }
  bool FollowToTheEnd() {
    return FollowUntil([] { return Director().IsTutorialComplete(lastTutorial); });
  }

  // Up, down, up, with a step after each: the pointer arrives unpressed, so that the press and the
  // release both happen at the point.
  void TapAt(Vec2 point) {
    for (const bool isHeld : {false, true, false}) {
      Input::FeedPointer(point, isHeld);
      Step();
    }
  }

  bool takesPictures = false;
  // Holds an index as soon as its tutorial is seen, even if its target cannot be tapped yet.
  std::set<std::int32_t> met;

 private:
  void Look(const std::string& name) {
    if (!takesPictures || !seen_.insert(name).second) return;
    for (int frames = 0; frames < 110; ++frames) Step();
    Picture(name == "Page1" ? Top() : "Tutorial_" + name);
  }

  bool FollowArrow() {
    const std::int32_t index = Shown();
    if (index == 0) return false;
    met.insert(index);
    Look(std::to_string(index));
    Object* const target = Director().CurrentTarget() ? Director().CurrentTarget() : FindObject("EmptyBackgroundUI");
    // Look may have run 110 steps, in which the tutorial can move on; then nothing is tapped and
    // the next call starts afresh.
    if (Shown() != index || !IsReachable(target)) return false;
    Tap(target);
    return true;
  }

  bool ReadOn() {
    for (const char* path : {"KxGamePopup_TutorialStory/CloseButton", "KxGamePopup_Story/Skip", "LvUpTourch",
                             "KxGamePopup_IngameTutorial_New/Next", "KxGamePopup_BattleResult/Continue",
                             "KxGamePopup_GetRune/Close", "KxGameScreen_GetHero/Next"}) {
      if (!Reachable(path)) continue;
      if (Top() == "KxGamePopup_IngameTutorial_New") Look("Page" + std::to_string(++pages_));
      // Asked again because Look lets time pass. The limit of 400 is for his whole life and shared
      // with the back key below, so a page that keeps returning ends in lost patience.
      if (!Reachable(path) || ++readings_ > 400) return false;
      Tap(Reachable(path));
      return true;
    }
    // What shows a gain and has several buttons is left by the back key.
    if (!Top().starts_with("KxGamePopup_Get") || Shown() != 0 || ++readings_ > 400) return false;
    Back();
    return true;
  }

  /// One tap of his turn.
  bool Fight() {
    if (Top() != "KxGamePlay02" || !PlainFighter::Hero() || ++moves_ > 400) return false;
    if (FindObject("uiStoryMovePanel"))
      Look("Tip" + std::to_string(GameManager::GetInstance()->m_mIngameTutorialCompleteIndex.Count()));
    const std::optional<Vec2> point = fighter_.NextTap();
    if (!point) return false;
    TapAt(*point);
    return true;
  }

  PlainFighter fighter_;
  std::set<std::string> seen_;
  int pages_ = 0, readings_ = 0, moves_ = 0;
};
