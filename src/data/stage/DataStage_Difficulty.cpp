/*
 * Completes a difficulty's row once its columns are read: texts, mode, and two colours parsed from
 * text.
 */
#include "data/stage/DataStage_Difficulty.h"

#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace {
/// "255,128,0"; white when it is less than that.
Color ReadColor(std::string_view text, std::int32_t row) {
  const std::vector<std::string_view> parts = Split(text, ',');
  if (parts.size() < 3) return Colors::white;
  std::int32_t red = 0, green = 0, blue = 0;
  // The first part that isn't a number ends the parsing and logs the row; too few parts give white
  // without a log.
  if (!ParseInt(parts[0], red) || !ParseInt(parts[1], green) || !ParseInt(parts[2], blue)) {
    Log::Warning(Format("*** Warning DataStage_Difficulty difficulty_index={0} color={1}", row, text));
    return Colors::white;
  }
  // Channels are scaled by 255, so "255,128,0" gives 1, about 0.5 and 0; parts after the third are
  // ignored.
  return {float(red) / 255.0f, float(green) / 255.0f, float(blue) / 255.0f};
}
}  // namespace

void DataStage_DifficultyRow::Init_Editor_LoadRow() {
  ReadText(excelData.difficulty_name);
  ReadText(excelData.difficulty_desc);
  eDifficultyModeType = static_cast<AreaModeType>(excelData.difficulty_mode);
  cDifficulty_textcolor = ReadColor(excelData.difficulty_textcolor, excelData.difficulty_index);
  cWorldmap_textcolor = ReadColor(excelData.worldmap_textcolor, excelData.difficulty_index);
}
