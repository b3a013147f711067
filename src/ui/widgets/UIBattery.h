/*
 * Declares a status display that refreshes its pictures and texts on each frame.
 */
#pragma once

#include "engine/objects/Component.h"

class Image;
class Sprite;
class Text;

/// The device's battery, clock and network.
class UIBattery : public Component {
 public:
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Image> batteryFrameImg, batteryGaugeImg, batteryStateImg, internetStateImg;
  Ref<Text> batteryLevelText, blackTimeText;
  // The first two compete for batteryStateImg, the last two for internetStateImg.
  Ref<Sprite> chargeStateSprite, fewStateSprite, internetSpriteWifi, internetSpriteCellular;
};
