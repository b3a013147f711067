/*
 * Holds an element's size wishes and marks its layout when they may have changed; the layout pass
 * reads them later and takes a negative one as not given.
 */
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/LayoutGroup.h"

REGISTER_COMPONENT(LayoutElement);

void LayoutElement::Set(float preferredWidthNow, float preferredHeightNow) {
  // Repeating the same sizes queues no new layout.
  if (preferredWidth == preferredWidthNow && preferredHeight == preferredHeightNow) return;
  preferredWidth = preferredWidthNow;
  preferredHeight = preferredHeightNow;
  Layout::MarkForRebuild(object);
}
void LayoutElement::OnEnable() { Layout::MarkForRebuild(object); }
void LayoutElement::OnDisable() { Layout::MarkForRebuild(object); }
void LayoutElement::OnFieldsSet() { Layout::MarkForRebuild(object); }

void LayoutElement::Describe(Fields& f) {
  FIELDS(f, minWidth, minHeight, preferredWidth, preferredHeight, flexibleWidth, flexibleHeight, ignoresLayout);
}
