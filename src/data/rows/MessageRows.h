#pragma once

#include <cstdint>
#include <string>

#include "data/table/Columns.h"

/// One message text by key in five languages, error code and parameter text.
struct stResData_StringTable {
  std::string StringKey;
  std::string Korean;
  std::string English;
  std::string Japanese;
  std::string ChineseTraditional;
  std::string ChineseSimplified;
  std::int32_t ErrorCode = 0;
  std::string msgParameter;

  void columns(Columns& c);
};

/// One object on a stage's hex map: cell, tile kind, object kind and parameter.
struct stResData_StageItem {
  std::int32_t posx = 0;
  std::int32_t posy = 0;
  std::int32_t tiletype = 0;
  std::string objecttype;
  std::string objecttype_param;

  void columns(Columns& c);
};
