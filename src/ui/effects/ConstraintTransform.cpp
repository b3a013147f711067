/*
 * Copies position, rotation and scale from m_target each frame, and does nothing without one.
 */
#include "ui/effects/ConstraintTransform.h"

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(ConstraintTransform);

void ConstraintTransform::OnFrame() {
  if (!m_target) return;
  object->SetPosition(m_target->Position());
  object->SetRotation(m_target->Rotation());
  // The target's world scale lands in a local scale, so this object's parents still multiply it.
  object->SetLocalScale(scaleMode == ScaleMode::HierarchyScale ? m_target->WorldScale() : m_target->LocalScale());
}
void ConstraintTransform::Describe(Fields& f) { FIELDS(f, m_target, scaleMode); }
