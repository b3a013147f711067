#pragma once

#include <string>

#include "ui/stack/RvSceneManager.h"

/// How far a line that passes by hangs below its place. In a battle the gauge of a boss is there; at home, and where
/// heroes are summoned, all that the player may spend.
inline float PassingDepth() {
  const RvSceneManager* const stack = RvSceneManager::Instance();
  const std::string top = stack ? stack->GetTopSceneName() : "";
  if (top == "KxGamePlay02") return 68;
  return top == "KxGameScreen02" || top == "KxGameScreen_Gacha" ? 52 : 0;
}
