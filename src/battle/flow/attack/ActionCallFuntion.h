#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/objects/Component.h"

/// Stands beside the animator of a unit's model and takes the marks of its clips.
class ActionCallFuntion : public Component {
 public:
  /// An effect that is a part of the model.
  struct UnitFXs {
    enum class FXsLoops : std::int32_t { oneShot = 0, loop = 1 };
    bool _openStart = false;
    FXsLoops _fxLoop = FXsLoops::oneShot;
    float vfxTime = 0;  // that a oneShot stays on
    Ref<Object> _vfxObj;
    void Describe(Fields& f);
  };
  std::vector<UnitFXs> unitVFX;

  void CallActionEvent(std::int32_t nParam);
  void event_startattack(std::int32_t nParam);
  void event_camerashaker(std::int32_t nParam);  // 101 to 105
  void event_Sound(const std::string& sSoundName);
  void CallUnitVfx(std::int32_t nParam);
  void deActiveUnitVfx(std::int32_t nParam);

  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  Object* EffectAt(std::int32_t index) const;
};
