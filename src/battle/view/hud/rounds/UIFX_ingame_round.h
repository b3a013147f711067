#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class Image;
class Text;

/// The banner of a round. In the guild dungeon its number runs up from the last round to the new one. It removes
/// itself.
class UIFX_ingame_round : public Component {
 public:
  void DrawGuildDungeonRound();

  void OnEnable() override;
  void OnFirstFrame() override { DrawGuildDungeonRound(); }
  void Describe(Fields& f) override;

  Ref<Image> RoundImg, CurrentRoundImage, MaxRoundImg, no_slashImg;
  Ref<Text> RoundText;                         // the words of the caption, beside its picture
  std::int32_t nPrevRound = 0, nEndRound = 0;  // to be set before its first frame

 private:
  Routine DestroyLater();
  void AddNumber(const Text* source, std::int32_t round, float delay, float seconds);

  Ref<Object> NumberPanel;
  Ref<Text> NumberText, EndNumberText, PrevText, JumpText;  // all but the last are templates
  float VFXDestroyTime = 2, nActionDelay = 0, nNumberDeltaDelay = 0, nNumberDuration = 0;
};
