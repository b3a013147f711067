#pragma once

#include <vector>

#include "ui/lists/TabPageBase.h"

class PushSettings;
class Toggle;

/// The notices that the player gets, and whether the device vibrates.
class KxGameScreen_Option_Push : public TabPageBase {
 public:
  void OnButton_Vibrate();
  void DrawItem() override;
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<Toggle>> m_Vibrate;  // on, off
  Ref<PushSettings> m_PushSettings;
};
