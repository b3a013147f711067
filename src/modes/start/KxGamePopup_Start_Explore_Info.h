#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Component.h"

class Fields;
class Image;
class Object;
class SlotItemCard;
class Text;

/// What a stage asks for, and what it may yield.
class KxGamePopup_Start_Explore_Info : public Component {
 public:
  void Draw(std::int32_t stageIndex);
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<Text>> listMissionText;
  std::vector<Ref<Image>> listMissionStar;
  std::vector<Ref<SlotItemCard>> listReward;
  Ref<Object> missionPanel;
  Ref<Text> ClearText, TurnText;
};

/// Marks the page with the player's own heroes.
class KxGamePopup_Start_Explore_HeroList : public Component {};
