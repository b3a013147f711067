/*
 * Writes its number into a list row whenever the list gives the row an index.
 */
#include "devtools/GalleryLine.h"

#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"

REGISTER_COMPONENT(GalleryLine);

void GalleryLine::Reload(Ringscroll* infinity, std::int32_t _index) {
  InfinityBaseItem::Reload(infinity, _index);
  // Indexes start at 0: 11999 reads "Row 12,000".
  Label->SetText(Format("Row {0:#,0}", _index + 1));
}
void GalleryLine::Describe(Fields& f) { FIELDS(f, Label); }
