#pragma once

#include <deque>
#include <vector>

#include "engine/base/Math.h"
#include "ui/overlays/Overlay.h"

class Canvas;
class Particles;
class UISleepBlack;

/// Sparks and a sound where a finger comes down. It also holds the power-saving screen and is the way to it.
class UITouchEffect : public Overlay<UITouchEffect> {
 public:
  void ShowTouch();  // at the pointer
  void HideTouch();

  // --- The power-saving screen; without one nothing happens
  void Set_SleepMode();  // its settings have changed
  bool IsShowingWaiter() const;
  void SetBlackScreen(bool isBack, bool isDirect);

  void OnCreate() override;
  void OnFrame() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  Routine Play(Ref<Particles> copy);
  Particles* TakeCopy();
  bool PlaceAtPointer(Object* copy) const;
  void PlaySound() const;
  Ref<Particles> _particle;  // the template, itself never shown
  std::string touchSoundFile;
  Ref<UISleepBlack> uiSleepBlack;
  Ref<Canvas> canvasObject;
  int nCount = 0;                          // copies made so far
  std::deque<Ref<Particles>> effectQueue;  // those at rest, oldest first
  std::vector<Ref<Particles>> playing_;
};
