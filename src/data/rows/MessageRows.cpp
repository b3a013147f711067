/*
 * Names the members of the message and stage-map records as columns for a Columns object.
 */
#include "data/rows/MessageRows.h"

void stResData_StringTable::columns(Columns& c) {
  COLUMNS(c, StringKey, Korean, English, Japanese, ChineseTraditional, ChineseSimplified, ErrorCode, msgParameter);
}

void stResData_StageItem::columns(Columns& c) { COLUMNS(c, posx, posy, tiletype, objecttype, objecttype_param); }
