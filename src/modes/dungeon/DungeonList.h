#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "data/stage/StageTypes.h"
#include "engine/base/Value.h"
#include "modes/common/CardList.h"

class Fields;
class Object;
struct SelectDungeonCardShowData;

/// The dungeons of one mode. Where none is selected it selects one.
class DungeonList : public CardList {
 public:
  using Dungeon = Ptr<SelectDungeonCardShowData>;
  /// Stats: those of the mode of nStatsAreaIndex, for the statistics of clears.
  enum class eDungeonList : std::int32_t { None, Stats };

  void MakeDungeonList();
  Dungeon GetSelectDungeon() const;
  void Check(const Dungeon& chosen);  // and no other
  bool ShowCard(Object* card, std::int32_t index) override;

  eDungeonList itemListType = eDungeonList::None;
  std::vector<Dungeon> listHeroShow;
  std::function<void(const Dungeon&)> callbackClickHandler;
  std::function<void()> redrawStartButtonHandler;

  void Describe(Fields& f) override;

 private:
  void SelectByDefault(std::int32_t dungeon);
  Dungeon Add(std::int32_t dungeon);
  void MakeDungeonsOf(AreaModeType mode);
  void MakeRiftDungeon();
  void MakeSpecialDungeon();

  std::int32_t m_nAreaIndex = 0;  // that is checked
};

class DungeonItemRow : public CardRow {};
