#pragma once

#include "ui/stack/RvController.h"

class Animator;
class Fields;
class Object;
class Text;

/// Celebrates the player's new level. A tap closes it once its motion has played.
class KxGamePopup_LevelUp : public RvController {
 public:
  void OnCloseButton() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  Routine WaitLevelUp();

  Ref<Object> objLevelUp, LevelUp_Tourch;  // the latter takes the tap
  Ref<Animator> aniResultLevelUp;
  Ref<Text> LevelUp_PlayerLv, LevelUp_Ap_After, LevelUp_Ap_Before;
};
