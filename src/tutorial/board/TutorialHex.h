#pragma once

#include "engine/objects/Component.h"

class Animator;

/// A tile of the TutorialBoardGame, beside a collider.
class TutorialHex : public Component {
 public:
  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> MyAttacker, Monster;
  Ref<Animator> m_sUnitAction, m_sMonsterAction;
  std::int32_t m_nHexNum = 0;
};
