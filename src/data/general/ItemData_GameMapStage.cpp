/*
 * Binds the columns of a stage, gathers its enemies into a list and finds the highest map number.
 */
#include "data/general/ItemData_GameMapStage.h"

#include <algorithm>

void stResData_GameMapStage::columns(Columns& c) {
  COLUMNS(c, MapID, StageName, ResMapName, ChapterID);
  c("HeroIDX#", HeroIDX)("HeroLV#", HeroLV)("HeroNum#", HeroNum)("HeroAI#", HeroAI);
  COLUMNS(c, SoundBGM, SoundExpansionBGM, MissionText, StartTipText, StartTipImage, BgObject, HexObject, HexW, HexH);
}

void ItemData_GameMapStageRow::Init_Editor_LoadRow() {
  // The four arrays are read at the same n, and a place whose HeroIDX is 0 or less is passed over:
  // 5, 0, 7 gives two entries.
  for (int n = excelData.HeroIDX.first; n <= excelData.HeroIDX.last; ++n)
    if (excelData.HeroIDX[n] > 0)
      listHeroStage.push_back({excelData.HeroIDX[n], excelData.HeroLV[n], excelData.HeroNum[n], excelData.HeroAI[n]});
}

std::int32_t ItemData_GameMapStage::GetLastLevel() {
  std::int32_t last = 1;
  for (const auto& [map, row] : GetResEnumerator()) last = std::max(last, map);
  return last;
}
