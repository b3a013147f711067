#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/objects/Component.h"

class Button;
class Fields;
class Image;
class ModelView;
class Object;
class SlotItemCard;
class Text;

struct SelectStageCardShowData {
  std::int32_t nStageIndex = 0;  // 0: the card is hidden
  bool bLock = true;
  std::function<void(const SelectStageCardShowData&)> slotClickHandler;
};

/// A stage on the road through an area of the story.
class SelectStageCard : public Component {
 public:
  struct SelectStageCardRow {
    Ref<Button> SelectButton;
    std::vector<Ref<Image>> StarIcon;
    Ref<Text> StageName, StageNumber;
    Ref<Image> BossIcon, BossPicture;
    Ref<Object> NextStageEffect, hero_Panel;
    Ref<ModelView> heroPos0_object;
    Ref<SlotItemCard> sItemCard;  // the reward for the first clear
    void Describe(Fields& f);
  };

  void UpdateCardData();
  void OnClickSlotCard();

  SelectStageCardShowData itemShowData;
  SelectStageCardRow selectStageCard;

  void Describe(Fields& f) override;
};
