/*
 * Stores the Ringscroll and the index that Reload hands over.
 */
#include "ui/InfinityBaseItem.h"

#include "ui/Ringscroll.h"

void InfinityBaseItem::Reload(Ringscroll* infinity, std::int32_t _index) {
  ringscroll = infinity;
  index = _index;
}
