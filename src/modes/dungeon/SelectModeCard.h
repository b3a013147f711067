#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/objects/Component.h"

class Button;
class Fields;
class Image;
class Object;
class SlotItemCard;
class Text;

struct SelectModeCardShowData {
  std::int32_t nDifficulty = 0;
  bool bLock = true, bCheck = false;
  std::function<void(const SelectModeCardShowData&)> slotClickHandler;
};

/// A level of difficulty with its check mark, or a rune dungeon with what it yields. It draws whenever it is shown.
class SelectModeCard : public Component {
 public:
  struct SelectModeCardRow {
    Ref<Button> SelectButton;
    Ref<Text> ModeName, rewardIconName, rewardIconDesc;
    Ref<Image> selectBG, rewardIcon;
    Ref<Object> RewardPanel;
    std::vector<Ref<SlotItemCard>> lSlotItmeList;
    void Describe(Fields& f);
  };

  void UpdateCardData();
  void OnClickSlotCard();

  SelectModeCardShowData itemShowData;

  void OnEnable() override { UpdateCardData(); }
  void Describe(Fields& f) override;

 private:
  void DrawRunes();

  SelectModeCardRow selectStageCard;
};
