/*
 * Asks for a new layout when enabled, edited or resized; Fit rebuilds directly.
 */
#include "engine/Fields.h"
#include "engine/LayoutGroup.h"
#include "engine/Object.h"
#include "engine/UiRect.h"

REGISTER_COMPONENT(ContentFitter);

void ContentFitter::Fit() { Layout::Rebuild(object); }
void ContentFitter::OnEnable() { Layout::MarkForRebuild(object); }
void ContentFitter::OnFieldsSet() { Layout::MarkForRebuild(object); }
void ContentFitter::OnRectChanged() {
  // Changes made by the layout's own placing are skipped, or it would keep triggering itself.
  if (!Placement::IsBeingPlaced(object)) Layout::MarkForRebuild(object);
}
void ContentFitter::Describe(Fields& f) { f("fitsWidth", fitsWidth)("fitsHeight", fitsHeight); }
