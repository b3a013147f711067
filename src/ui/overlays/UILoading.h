#pragma once

#include "ui/overlays/Overlay.h"

/// A small sign that something loads: a light that sweeps through a bar. Callers show and hide it.
class UILoading : public Overlay<UILoading> {
 public:
  void ShowLoading(bool show);
  bool IsShowingLoading() const;
  void ShowGuageLoading();

  void OnCreate() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> _screen, guageBar;
  float _elapsed = 0;  // of the second that one sweep lasts
};
