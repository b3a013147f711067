/*
 * Tells the UI versions what a group changes: alpha, input and loaded fields count as looks,
 * coming and going as a change of the tree.
 */
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/UiChanges.h"

REGISTER_COMPONENT(CanvasGroup);

void CanvasGroup::SetAlpha(float alpha) {
  // Clamped before it is compared, so 1.5 on a group already at 1 changes nothing.
  alpha = Clamp01(alpha);
  if (alpha_ == alpha) return;
  alpha_ = alpha;
  ++UiNow().looks;
}

void CanvasGroup::SetInteractable(bool on) {
  if (interactable_ == on) return;
  interactable_ = on;
  ++UiNow().looks;
}

void CanvasGroup::OnEnable() { ++UiNow().tree; }
void CanvasGroup::OnDisable() { ++UiNow().tree; }
void CanvasGroup::OnFieldsSet() { ++UiNow().looks; }

void CanvasGroup::Describe(Fields& f) {
  f("alpha", alpha_)("interactable", interactable_)("blocksTouches", blocksTouches_)("ignoresParents", ignoresParents_);
}
