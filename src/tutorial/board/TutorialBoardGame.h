#pragma once

#include <vector>

#include "engine/objects/Component.h"

class Animator;

/// A small board to try out by touch: the attacker walks to a tile, or slays the monster on its own.
class TutorialBoardGame : public Component {
 public:
  static TutorialBoardGame* GetInstance() { return Instance; }
  void SetTouchHex(std::int32_t nNum);  // tiles count from 1

  void OnCreate() override { Instance = this; }
  void Describe(Fields& f) override;

 private:
  static inline Ref<TutorialBoardGame> Instance;
  Ref<Object> MyAttacker, Monster;
  Ref<Animator> m_sUnitAction, m_sMonsterAction;
  std::vector<Ref<Object>> lHexData;
  float m_nTouchDealy = 0;  // the second of the minute of the last touch
};
