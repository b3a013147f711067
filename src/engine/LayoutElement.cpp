/*
 * Keeps the sizes an element asks for and marks it for a new layout when Set changes them, when
 * its fields have been set, or when it is switched on or off.
 */
#include "engine/Fields.h"
#include "engine/LayoutGroup.h"
#include "engine/Object.h"

REGISTER_COMPONENT(LayoutElement);

void LayoutElement::Set(float preferredWidthNow, float preferredHeightNow) {
  // Unchanged sizes ask for no new layout, so repeated calls with the same values stop here.
  if (preferredWidth == preferredWidthNow && preferredHeight == preferredHeightNow) return;
  preferredWidth = preferredWidthNow;
  preferredHeight = preferredHeightNow;
  Layout::MarkForRebuild(object);
}
void LayoutElement::OnEnable() { Layout::MarkForRebuild(object); }
void LayoutElement::OnDisable() { Layout::MarkForRebuild(object); }
void LayoutElement::OnFieldsSet() { Layout::MarkForRebuild(object); }

void LayoutElement::Describe(Fields& f) {
  f("minWidth", minWidth)("minHeight", minHeight)("preferredWidth", preferredWidth)("preferredHeight", preferredHeight);
  f("flexibleWidth", flexibleWidth)("flexibleHeight", flexibleHeight)("ignoresLayout", ignoresLayout);
}
