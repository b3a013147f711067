#pragma once

#include <cstdint>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class WorldText;

/// Gives a text in the scene an outline: eight copies behind it, some pixels away to all sides.
class KX_VFX_TextOutline : public Component {
 public:
  void dead();  // no outline until it is shown anew
  void OnFirstFrame() override;
  void OnEnable() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void DrawText();
  Vec3 GetOffset(int i) const;
  float OutlineZ = 0.03f, pixelSize = 2;
  Color outlineColor = Colors::black;
  bool resolutionDependant = false;  // twice as far on screens larger than the next
  std::int32_t doubleResolution = 512;
  Ref<WorldText> textMesh;
  bool isDead = false, remake = false;
};

/// Ends an outline, for marks in a motion.
class KX_VFX_TextOutDead : public Component {
 public:
  void AutoDead();
  void Describe(Fields& f) override;

 private:
  Ref<KX_VFX_TextOutline> outLine;
};
