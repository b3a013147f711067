#pragma once

#include <algorithm>
#include <set>

#include "battle/view/hud/controls/SkillManager.h"
#include "battle/view/hud/tips/InGameTutorialTipManager.h"
#include "cards/hero/SlotSkillCard.h"
#include "support/BattleHarness.h"
#include "support/GameHarness.h"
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
    constexpr float longFrame = 0.1f, patience = 40;
    for (float idle = 0; !holds(); idle += longFrame) {
      if (idle > patience) {
        Picture("stuck");
        return false;
      }
      if (NetworkManager::m_clientSocket.IsAwaited()) server.Wait(1);
      Step(longFrame);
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

  bool takesPictures = false;
  std::set<std::int32_t> met;

 private:
  void Look(const std::string& name) {
    if (!takesPictures || !seen_.insert(name).second) return;
    for (int frames = 0; frames < 110; ++frames) Step();
    Picture("Tutorial_" + name);
  }

  bool FollowArrow() {
    const std::int32_t index = Shown();
    if (index == 0) return false;
    met.insert(index);
    Look(std::to_string(index));
    Object* const target = Director().CurrentTarget() ? Director().CurrentTarget() : FindObject("EmptyBackgroundUI");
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
      if (!Reachable(path) || ++readings_ > 400) return false;
      Tap(Reachable(path));
      return true;
    }
    // What shows a gain and has several buttons is left by the back key.
    if (!StartsWith(Top(), "KxGamePopup_Get") || Shown() != 0 || ++readings_ > 400) return false;
    Back();
    return true;
  }

  static Vec3 InView(const Hex* tile) {
    return InGameManager::Instance()->gameCameraMain->WorldToViewport(tile->object->Position());
  }
  static bool CanBeTapped(const Hex* tile) {
    return Rect{0, 0, 1, 1}.Contains(InView(tile).XY()) && Hex::CheckClickArea(InView(tile).XY());
  }
  void TapTile(const Hex& tile) {
    const Vec2 point = InGameManager::Instance()->gameCameraMain->WorldToScreen(tile.object->Position()).XY();
    for (const bool isHeld : {false, true, false}) {
      Input::FeedPointer(point, isHeld);
      Step();
    }
  }

  /// One tap of his turn.
  bool Fight() {
    GameManager* const battle = GameManager::GetInstance();
    PlayerBase* const hero =
        battle && PlayerManager::Instance ? PlayerManager::Instance->m_sCurrentPlayer.Get() : nullptr;
    if (!hero || Top() != "KxGamePlay02" || !hero->m_bPlayerTeam || !battle->checkGameInplayStatus() ||
        (hero->m_sAct != ACT::MOVEHILIGHT && hero->m_sAct != ACT::ATTACKHILIGHT) || ++moves_ > 400)
      return false;
    if (FindObject("uiStoryMovePanel")) Look("Tip" + std::to_string(battle->m_mIngameTutorialCompleteIndex.Count()));
    if (BattleTips::HoldsTouch()) return false;
    const auto skills = SkillManager::GetInstance();
    if (InGameTutorialTipManager::GetInstance()->object->Find("EffectObject")->Active() && !skills->GetSelectSlot(1) &&
        !std::exchange(hasTriedSkill, true)) {
      Tap(skills->buttonList[1]->object);
      return true;
    }
    const Hex* foe = nullptr;
    for (const PlayerBase* unit : PlayerManager::GetAllUnit()) {
      if (unit->m_bPlayerTeam) continue;
      foe = unit->m_sCurHex;
      if (foe->m_bAttackable && CanBeTapped(foe)) return TapTile(*foe), true;
    }
    HexList tiles = MapManager::Instance->m_lMoveAbleHexs;
    std::erase_if(tiles, [](const Hex* tile) { return !CanBeTapped(tile); });
    if (foe && !tiles.empty() && hero->m_sCurHex == hero->m_sBeforeMoveHex)
      TapTile(*std::ranges::min(tiles, {}, [&](const Hex* tile) { return MapManager::GetDistance(tile, foe); }));
    else
      TapTile(*hero->m_sCurHex);
    return true;
  }

  bool hasTriedSkill = false;
  std::set<std::string> seen_;
  int pages_ = 0, readings_ = 0, moves_ = 0;
};
