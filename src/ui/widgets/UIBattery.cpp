#include "ui/widgets/UIBattery.h"

#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Fields.h"
#include "engine/Format.h"
#include "engine/Image.h"
#include "engine/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIBattery);

void UIBattery::OnFrame() {
  constexpr float few = 0.1f;
  const float level = Device::Battery();
  UtilFunction::SetUI_Text(batteryLevelText, Format("{0}%", ToInt(level * 100)));
  Sprite* state = Device::Charging() ? chargeStateSprite.Get() : nullptr;
  if (!state && level <= few) state = fewStateSprite;
  UtilFunction::SetUI_ImageEnabled(batteryStateImg, state);
  const Color color = level <= few ? Colors::red : Colors::white;
  if (batteryFrameImg) batteryFrameImg->SetColor(color);
  if (batteryGaugeImg) {
    batteryGaugeImg->SetColor(color);
    batteryGaugeImg->SetFillAmount(level);
  }

  const std::int64_t now = Clock::UtcSeconds(), minutes = (now + Clock::ZoneOffset(now)) / 60;
  UtilFunction::SetUI_Text(blackTimeText, Format("{0:00}:{1:00}", minutes / 60 % 24, minutes % 60));
  const Reachability network = Device::Network();
  UtilFunction::SetUI_ImageSizeEnabled(internetStateImg, network == Reachability::Lan ? internetSpriteWifi.Get()
                                                         : network == Reachability::Mobile
                                                             ? internetSpriteCellular.Get()
                                                             : nullptr);
}

void UIBattery::Describe(Fields& f) {
  f.optional("batteryFrameImg", batteryFrameImg).optional("batteryGaugeImg", batteryGaugeImg);
  f.optional("batteryStateImg", batteryStateImg).optional("internetStateImg", internetStateImg);
  f.optional("batteryLevelText", batteryLevelText).optional("blackTimeText", blackTimeText);
  f.optional("chargeStateSprite", chargeStateSprite).optional("fewStateSprite", fewStateSprite);
  f.optional("internetSpriteWifi", internetSpriteWifi).optional("internetSpriteCellular", internetSpriteCellular);
}
