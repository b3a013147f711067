/*
 * Answers a touched tile number by triggering the attack and the monster's death, or by starting
 * the attacker's walk to that tile.
 */
#include "tutorial/board/TutorialBoardGame.h"

#include "engine/base/Clock.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "ui/Presentation.h"

REGISTER_COMPONENT(TutorialBoardGame);

void TutorialBoardGame::Describe(Fields& f) {
  FIELDS(f, MyAttacker, Monster, m_sUnitAction, m_sMonsterAction, lHexData);
}

void TutorialBoardGame::SetTouchHex(std::int32_t nNum) {
  constexpr std::int32_t monsterTile = 4;
  constexpr float walkSeconds = 1;
  const auto second = static_cast<float>(Clock::UtcSeconds() % 60);
  if (m_nTouchDealy + 1 == second) return;
  m_nTouchDealy = second;
  // Tested before the range, so tile 4 is never walked to, even when lHexData has an entry for it.
  if (nNum == monsterTile) {
    m_sUnitAction->SetTrigger("triggerAttack1");
    m_sMonsterAction->SetBool("boolDie", true);
  } else if (nNum >= 1 && nNum <= std::ssize(lHexData)) {
    // The way is signed and along x alone: an attacker at 1 and a tile at 3 give 2.
    const float way = lHexData[nNum - 1]->LocalPosition().x - MyAttacker->LocalPosition().x;
    Start(UtilFunction::TutorialMoveRoutine(0, walkSeconds, MyAttacker, way, 0, m_sUnitAction));
  }
}
