#pragma once

#include "engine/objects/Component.h"

class Button;
class Fields;
class Image;
class Object;
class SlotPowerCard;
class Text;

/// In a battle of the hard tower: a button that unfolds what empowers the floor's monsters.
class SkillTowerHardToolTip : public Component {
 public:
  /// Of the battle under way. It hides itself in any other area, and until it is told.
  void SetTowerFloor();
  void OnClick_PowerButton();

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void Unfold(bool isOpen);

  Ref<SlotPowerCard> powerCard;
  Ref<Button> PowerButton;
  Ref<Image> PowerImage;
  Ref<Text> PowerCount;
  Ref<Object> PowerBack, PowerContent;
  bool isFindObjects = false;
};
