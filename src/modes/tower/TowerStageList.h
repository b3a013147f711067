#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "modes/common/CardList.h"

class Fields;
class Object;
struct TowerFloorShowData;

/// The floors of a tower, from the bottom up. One of them is selected.
class TowerStageList : public CardList {
 public:
  using Floor = Ptr<TowerFloorShowData>;

  /// Selects that floor (from 1) if it is below the highest cleared one, else the one that is next.
  void MakeStageList(std::int32_t showChoiceFloor);
  void UpdateTowerList();  // all cards are drawn again
  bool CallbackClickItem(const Floor& floor);
  /// In a hard tower the floors beyond the player's group of floors are sealed.
  bool CallbackHardSmog(const Floor& floor) const;
  bool ShowCard(Object* card, std::int32_t index) override;

  std::int32_t selectTowerMode = 0;
  std::int32_t currentTowerFloor = 0;  // how many are cleared
  std::vector<Floor> listCardShow;
  Floor selectTowerData;
  std::function<void(const Floor&)> callbackClickHandler, callbackRewardClickHandler;

 private:
  Floor MakeFloor(std::int32_t position, std::int32_t floorKey);
};

class TowerStageItemRow : public CardRow {
  std::string CardName() const override { return "TowerStageCard"; }
};
