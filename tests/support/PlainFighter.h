#pragma once

#include <algorithm>
#include <optional>
#include <utility>

#include "battle/model/GameManager.h"
#include "battle/model/Hex.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/controls/SkillManager.h"
#include "battle/view/hud/tips/InGameTutorialTipManager.h"
#include "cards/hero/SlotSkillCard.h"
#include "support/Harness.h"
#include "support/TileTaps.h"

/// Fights by hand, without a thought: he strikes whoever is in reach, else he walks towards the enemy, else he waits.
/// He uses a skill only the one time that a tip points at it.
class PlainFighter {
 public:
  /// The hero who waits for his order; null when none does.
  static PlayerBase* Hero() {
    GameManager* const battle = GameManager::GetInstance();
    PlayerBase* const hero =
        battle && PlayerManager::Instance ? PlayerManager::Instance->m_sCurrentPlayer.Get() : nullptr;
    const bool waits = hero && hero->m_bPlayerTeam && battle->checkGameInplayStatus() &&
                       (hero->m_sAct == ACT::MOVEHILIGHT || hero->m_sAct == ACT::ATTACKHILIGHT);
    return waits ? hero : nullptr;
  }

  /// Where on the screen he taps now; nowhere when it is not his turn.
  std::optional<Vec2> NextTap() {
    const PlayerBase* const hero = Hero();
    if (!hero || BattleTips::HoldsTouch()) return {};
    const auto skills = SkillManager::GetInstance();
    const Object* const skill = skills->buttonList[1]->object;
    if (InGameTutorialTipManager::GetInstance()->Marked() == skill && !std::exchange(hasTriedSkill_, true))
      return Harness::ScreenPoint(skill);
    return TileTaps::PointOf(*NextTile(*hero));
  }

 private:
  static bool CanBeTapped(const Hex* tile) { return TileTaps::PointOf(*tile).has_value(); }

  static const Hex* NextTile(const PlayerBase& hero) {
    const Hex* foe = nullptr;
    for (const PlayerBase* unit : PlayerManager::GetAllUnit()) {
      if (unit->m_bPlayerTeam) continue;
      foe = unit->m_sCurHex;
      if (foe->m_bAttackable && CanBeTapped(foe)) return foe;
    }
    HexList tiles = MapManager::Instance->m_lMoveAbleHexs;
    std::erase_if(tiles, [](const Hex* tile) { return !CanBeTapped(tile); });
    if (!foe || tiles.empty() || hero.m_sCurHex != hero.m_sBeforeMoveHex) return hero.m_sCurHex;
    return std::ranges::min(tiles, {}, [&](const Hex* tile) { return MapManager::GetDistance(tile, foe); });
  }

  bool hasTriedSkill_ = false;
};
