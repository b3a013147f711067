#pragma once

#include <string>
#include <vector>

#include "data/table/DesignTable.h"

/// The older form of a stage, without round groups and map files: names, sounds, texts, grid and up to five
/// kinds of enemies.
struct stResData_GameMapStage {
  std::int32_t MapID = 0;
  std::string StageName;
  std::string ResMapName;
  std::int32_t ChapterID = 0;
  Numbered<std::int32_t, 0, 4> HeroIDX;
  Numbered<std::int32_t, 0, 4> HeroLV;
  Numbered<std::int32_t, 0, 4> HeroNum;
  Numbered<std::int32_t, 0, 4> HeroAI;
  std::string SoundBGM;
  std::string SoundExpansionBGM;
  std::string MissionText;
  std::string StartTipText;
  std::string StartTipImage;
  std::string BgObject;
  std::string HexObject;
  float HexW = 0;
  float HexH = 0;

  void columns(Columns& c);
};

struct stHeroStage {
  std::int32_t heroIDX = 0, heroLV = 1, heroNum = 1, heroAI = 1;
};

struct ItemData_GameMapStageRow : TableRow<stResData_GameMapStage> {
  std::vector<stHeroStage> listHeroStage;  // without gaps for the places that are empty
  void Init_Editor_LoadRow();
};

/// Older descriptions of stages. The game lives by DataStage_StageBase and the maps.
class ItemData_GameMapStage
    : public DesignTable<ItemData_GameMapStage, ItemData_GameMapStageRow, RowKey<&stResData_GameMapStage::MapID>> {
 public:
  /// The highest map of all, at least 1.
  std::int32_t GetLastLevel();
};
