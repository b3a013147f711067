#pragma once

#include "ui/stack/RvController.h"

class PushSettings;

/// The notices that the player gets.
class KxGamePopup_Push : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }
  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  Ref<PushSettings> m_PushSettings;
};
