#pragma once

#include "ui/stack/RvController.h"

/// A popup that can't be closed by its button at first, so that a hasty tap doesn't skip what it tells.
class HeldPopup : public RvController {
 public:
  virtual void OnButtonClose();
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 protected:
  /// Whether it may close now; if so, only this once.
  bool TakeClose();

 private:
  float m_nDeltaTime = 0;
};
