#include "net/records/Inventory.h"

void InventoryData::fields(Wire& w) { w(ISN)(ItemID)(Amount)(ExpireTime)(sRuneData); }
