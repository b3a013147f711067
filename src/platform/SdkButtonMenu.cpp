#include "platform/SdkButtonMenu.h"

#include <algorithm>

#include "engine/device/Device.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Text.h"
#include "platform/VPPlugController.h"
#include "platform/VPUtils.h"

SdkButtonMenu::UIProperty SdkButtonMenu::CalculateUIProperty(int screenWidth) {
  const int width = screenWidth / 2 - 50;
  if (screenWidth > 1200) return {width, 80, 32};
  if (screenWidth > 900) return {width, 60, 24};
  if (screenWidth > 600) return {width, 50, 20};
  return {width, 40, 16};
}

void SdkButtonMenu::OnRetryPurchase(const std::string& msg) { VPUtils::Log("OnRetryPurchase" + VPUtils::Masked(msg)); }

void SdkButtonMenu::OnFirstFrame() {
  AddColumn(Left(), 0);
  AddColumn(Right(), 1);
  VPPlugController& sdk = *VPPlugController::Instance();
  const auto trace = [&](VPPlugController::StandingEvent& event, const char* name) {
    event.Add(this, [name](const std::string& msg) { VPUtils::Log(name + VPUtils::Masked(msg)); });
  };
  trace(sdk.OnViewClose, "OnViewClose");
  trace(sdk.OnRetryUnfinishedPurchaseStart, "OnRetryUnfinishedPurchaseStart");
  trace(sdk.OnRetryUnfinishedPurchaseEnd, "OnRetryUnfinishedPurchaseEnd");
  sdk.OnRetryPurchase.Add(this, [this](const std::string& msg) { OnRetryPurchase(msg); });
}

void SdkButtonMenu::AddColumn(const std::vector<Entry>& entries, int column) {
  int row = 0;
  for (const Entry& entry : entries) {
    Object* button = Object::Copy(Template->object, Template->object->Parent());
    button->SetName(entry.text);
    button->Find<Text>()->SetText(entry.text);
    button->Get<Button>()->onClick.Add(this, [entry] {
      if (entry.press)
        entry.press();
      else
        VPUtils::Log("VP::" + std::string(entry.text));
    });
    button->SetActive(true);
    buttons_.push_back({button, column, row++});
  }
}

/// The buttons grow with the width: on a screen wider than 16:9 they would leave it.
static int UsableWidth() { return std::min(Device::ScreenWidth(), Device::ScreenHeight() * 16 / 9 + 1); }

void SdkButtonMenu::OnFrame() {
  if (width_ != UsableWidth() || scale_ != Canvas::Above(Title->object)->ScaleFactor()) Place();
}

void SdkButtonMenu::Place() {
  width_ = UsableWidth();
  const UIProperty sizes = CalculateUIProperty(width_);
  scale_ = Canvas::Above(Title->object)->ScaleFactor();
  const float unit = 1 / scale_;
  const auto put = [&](Object* object, int x, int y, int width, int height) {
    object->SetAnchoredPosition(Vec2(x, -y) * unit);  // from the upper left corner
    object->SetSizeDelta(Vec2(width, height) * unit);
  };
  const auto textSize = [&](int pixels) { return static_cast<int>(static_cast<float>(pixels) * unit); };
  put(Title->object, 10, 0, width_, 50);
  Title->SetSize(textSize(30));
  int rows = 1;
  for (const Placed& placed : buttons_) rows = std::max(rows, placed.row + 1);
  const int gap = std::clamp((Device::ScreenHeight() - 50) / rows - sizes.buttonHeight, 0, 20);
  for (const Placed& placed : buttons_) {
    put(placed.button, placed.column == 0 ? 20 : width_ / 2 + 20, 50 + placed.row * (sizes.buttonHeight + gap),
        sizes.buttonWidth, sizes.buttonHeight);
    placed.button->Find<Text>()->SetSize(textSize(sizes.fontSize));
  }
}

void SdkButtonMenu::Describe(Fields& f) { FIELDS(f, Title, Template); }
