#include "data/rows/MessageRows.h"

void stResData_StringTable::columns(Columns& c) {
  c("StringKey", StringKey)("Korean", Korean)("English", English)("Japanese", Japanese)(
      "ChineseTraditional", ChineseTraditional)("ChineseSimplified", ChineseSimplified)("ErrorCode", ErrorCode)(
      "msgParameter", msgParameter);
}

void stResData_StageItem::columns(Columns& c) {
  c("posx", posx)("posy", posy)("tiletype", tiletype)("objecttype", objecttype)("objecttype_param", objecttype_param);
}
