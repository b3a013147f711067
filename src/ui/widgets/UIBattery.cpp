/*
 * Redraws battery, clock and network on every frame from what the device reports at that moment,
 * and keeps nothing between frames. The battery level sets the text, the colour and the gauge's
 * fill, while charging and the kind of network choose the sprites.
 */
#include "ui/widgets/UIBattery.h"

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIBattery);

void UIBattery::OnFrame() {
  constexpr float few = 0.1f;
  const float level = Device::Battery();
  UtilFunction::SetUI_Text(batteryLevelText, Format("{0}%", ToInt(level * 100)));
  Sprite* state = Device::Charging() ? chargeStateSprite.Get() : nullptr;
  // The low battery's sprite steps in when the device isn't charging, or when no charging sprite
  // is set.
  if (!state && level <= few) state = fewStateSprite;
  UtilFunction::SetUI_ImageEnabled(batteryStateImg, state);
  // The colour follows the level alone, so a device charging at 5% is red as well.
  const Color color = level <= few ? Colors::red : Colors::white;
  if (batteryFrameImg) batteryFrameImg->SetColor(color);
  if (batteryGaugeImg) {
    batteryGaugeImg->SetColor(color);
    batteryGaugeImg->SetFillAmount(level);
  }

  // The zone's offset is added before the split, so that it can shift minutes as well as hours.
  // For example, 45,000 local seconds are 750 minutes, shown as 12:30.
  const std::int64_t now = Clock::UtcSeconds(), minutes = (now + Clock::ZoneOffset(now)) / 60;
  UtilFunction::SetUI_Text(blackTimeText, Format("{0:00}:{1:00}", minutes / 60 % 24, minutes % 60));
  const Reachability network = Device::Network();
  UtilFunction::SetUI_ImageSizeEnabled(internetStateImg, network == Reachability::Lan ? internetSpriteWifi.Get()
                                                         : network == Reachability::Mobile
                                                             ? internetSpriteCellular.Get()
                                                             : nullptr);
}

void UIBattery::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, batteryFrameImg, batteryGaugeImg, batteryStateImg, internetStateImg, batteryLevelText,
                  blackTimeText, chargeStateSprite, fewStateSprite, internetSpriteWifi, internetSpriteCellular);
}
