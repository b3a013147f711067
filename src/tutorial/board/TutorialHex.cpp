/*
 * Passes the number of a tile to the board when a touch on its collider is released.
 */
#include "tutorial/board/TutorialHex.h"

#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Collider.h"
#include "tutorial/board/TutorialBoardGame.h"

REGISTER_COMPONENT(TutorialHex);

void TutorialHex::Describe(Fields& f) {
  FIELDS(f, m_nHexNum);
  OPTIONAL_FIELDS(f, MyAttacker, Monster, m_sUnitAction, m_sMonsterAction);
}

void TutorialHex::OnCreate() {
  object->GetOrAdd<Collider>()->onReleased.Add(this, [this] {
    // Looked up at the release, so tile and board may be created in either order.
    if (TutorialBoardGame* const board = TutorialBoardGame::GetInstance()) board->SetTouchHex(m_nHexNum);
  });
}
