#include "ui/effects/ConstraintTransform.h"

#include "engine/Fields.h"
#include "engine/Object.h"

REGISTER_COMPONENT(ConstraintTransform);

void ConstraintTransform::OnFrame() {
  if (!m_target) return;
  object->SetPosition(m_target->Position());
  object->SetRotation(m_target->Rotation());
  object->SetLocalScale(scaleMode == ScaleMode::HierarchyScale ? m_target->WorldScale() : m_target->LocalScale());
}
void ConstraintTransform::Describe(Fields& f) { f("m_target", m_target)("scaleMode", scaleMode); }
