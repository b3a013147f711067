/*
 * Asks for a new layout of its object when it is enabled, its fields are set or its rectangle
 * changes.
 */
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/UiRect.h"

REGISTER_COMPONENT(ContentFitter);

void ContentFitter::OnEnable() { Layout::MarkForRebuild(object); }
void ContentFitter::OnFieldsSet() { Layout::MarkForRebuild(object); }
void ContentFitter::OnRectChanged() {
  // Placing by the layout changes the rectangle too; marking it then would let each layout ask for
  // the next.
  if (!Placement::IsBeingPlaced(object)) Layout::MarkForRebuild(object);
}
void ContentFitter::Describe(Fields& f) { FIELDS(f, fitsWidth, fitsHeight); }
