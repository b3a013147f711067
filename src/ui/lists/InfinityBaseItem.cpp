/*
 * Remembers the list and index that a row is bound to.
 */
#include "ui/lists/InfinityBaseItem.h"

#include "ui/lists/Ringscroll.h"

void InfinityBaseItem::Reload(Ringscroll* infinity, std::int32_t _index) {
  ringscroll = infinity;
  index = _index;
}
