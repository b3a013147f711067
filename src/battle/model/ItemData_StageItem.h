#pragma once

#include <string>
#include <vector>

#include "data/rows/MessageRows.h"
#include "engine/base/OrderedMap.h"
#include "engine/objects/Component.h"

class StageHurdle;
struct DataStage_StageBaseRow;
struct DataTheme_MapThemeRow;

/// What stands on a cell. A name in a map file that isn't here counts as `used`.
enum class eMapObjType : std::int32_t { none = 0, used = 1, enemy = 2, player = 3, deco = 4 };

/// One cell of a map. tiletype: 0 no ground, 1 ground, 2 a hole (only flying units cross it), 3 scenery, named by
/// objecttype_param.
struct stMapCell {
  stResData_StageItem excelData;
  eMapObjType mapObjType = eMapObjType::used;
  std::int32_t slotnumber = 0;  // of enemy and player: the place in the line-up, from 1 on
  std::int32_t IndexKey() const { return excelData.posx * 100 + excelData.posy; }
};

/// The map of one stage. Set the stage (and, where it is known, map and theme), then call FindStageData. There may be
/// several at a time.
class ItemData_StageItem : public Component {
 public:
  using eMapObjType = ::eMapObjType;
  using groupData = stMapCell;
  using Cell = Ptr<const stMapCell>;

  std::int32_t stageIndex = -1;
  std::string stageRoundId;  // the row of DataStage_Roundgroup that is fought
  // Below 1: to be found. Once found they stay, until the caller sets them back.
  std::int32_t stageMapId = -1;
  std::int32_t stageMapTheme = -1;

  Ptr<const DataStage_StageBaseRow> tableStageBase;
  Ptr<const DataTheme_MapThemeRow> tableMapTheme;
  Ref<StageHurdle> mapStageHurdle;
  std::vector<Cell> listMapItemData;  // in the order of the file

  /// Finds map and theme, reads the map and, when asked, builds the board.
  void FindStageData(bool isMakeStageHurdle);
  /// True when a map is known.
  bool FindStageTable(std::int32_t groupId);
  void Read_StageData(bool isMakeStageHurdle);
  /// The cell of a column and a row, or none.
  Cell GetResource(std::int32_t nKeyNoX, std::int32_t nKeyNoY) const;
  void Make_MapHurdle();
  std::string strNameResText() const;  // "MapItemData_0007"
  void Describe(Fields& f) override;

 private:
  void Init_Dictionary();
  void FindHurdle(bool isMakeStageHurdle);
  OrderedMap<std::int32_t, Cell> DicResource;
};
