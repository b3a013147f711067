#pragma once

#include "net/records/Popups.h"

namespace Net {
/// Opens the first popup of a queue that lives as long as the session, and each further one when the one before closes.
/// Nothing happens while the first is open or opening.
void ShowQueue(const Ptr<PopupDatas>& queue);
}  // namespace Net
