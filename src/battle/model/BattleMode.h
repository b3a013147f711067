#pragma once

#include "battle/model/GameManager.h"

// What is asked of the running battle all the time. Outside of one the answer is no.

inline bool IsBattleOfMode(AreaModeType mode) {
  const GameManager* battle = GameManager::GetInstance();
  return battle && battle->m_eAreaModeType == mode;
}

/// The battle, or only its round.
inline bool IsBattleOver() {
  const GameManager* battle = GameManager::GetInstance();
  return battle && battle->m_bGameOver;
}
