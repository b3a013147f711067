#pragma once

#include "engine/objects/Component.h"

/// Takes its place, turn and scale from another object.
class ConstraintTransform : public Component {
 public:
  enum class ScaleMode { LocalScale, HierarchyScale };
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> m_target;
  ScaleMode scaleMode = ScaleMode::LocalScale;
};
