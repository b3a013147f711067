#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "cards/stage/StageEnemies.h"
#include "engine/objects/Component.h"

class Button;
class Fields;
class Image;
class Object;
class SlotItemCard;
class Text;
class TweenPosition;
struct DataStage_Tower_FloorRow;
struct HeroShowData;
struct ItemShowData;
struct PowerShowData;

/// A floor of a tower in one month.
struct TowerFloorShowData {
  using Handler = std::function<bool(const Ptr<TowerFloorShowData>&)>;

  /// selectTowerMode must be set.
  void SetTowerFloor(std::int32_t floorKey, std::int32_t nTowerCurrentMonth);
  /// Built when asked for: few of a tower's floors ever are.
  std::vector<Ptr<HeroShowData>> Enemies() const;
  std::vector<Ptr<PowerShowData>> Powers() const;

  std::int32_t nSeqno = -1;  // from the bottom, from 0
  std::int32_t nTowerFloorIndex = 0, nStageMonsterInfo = 0, nStagePowerGroup = 0, selectTowerMode = 0;
  Ptr<const DataStage_Tower_FloorRow> dataFloor;
  Ptr<ItemShowData> rewardItem, firstRewardItem;  // of the month; for the first victory in a hard tower
  bool bFloorBottom = false, bFloorTop = false, bModeClear = false, bModeOpen = false, isUpdateSlot = false;
  Handler slotClickHandler, slotRewardClickHandler, slotChoiceHandler, checkHardSmogHandler;
};

/// A storey of the tower as it is seen from outside.
class TowerStageItemCard : public Component {
 public:
  using TowerStageItemCardShowData = TowerFloorShowData;
  struct TowerStageItemCardRow {
    Ref<Image> selectBG, floorTop, floorBottom, openImage, clearImage, towerImage, signImage;
    Ref<Text> floorText, firstRewardText;
    Ref<Object> firstRewardTextPanel, rewardLight, hardSmog;
    Ref<SlotItemCard> sSlotItemCard;
    Ref<TweenPosition> RewardTweenEffect;
    Ref<Button> RewardButton;
    void Describe(Fields& f);
  };

  void SetCardData(const Ptr<TowerFloorShowData>& floor);
  void OnClickSlotCard();
  void OnClickGetReward();

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void UpdateCardData();
  void DrawWalls(std::int32_t number);
  void DrawReward(std::int32_t number);

  TowerStageItemCardRow selectStageCard;
  Ptr<TowerFloorShowData> itemShowData;
};
