#pragma once

#include "ui/stack/OpeningSound.h"
#include "ui/stack/RvController.h"

class Button;

/// With which music the opening is played again. Its payload is a Ptr<SoundShowData>, also as the first of a list: the
/// opener reads the choice there once the popup has closed.
class KxGamePopup_Intro_JapaneseSound : public RvController {
 public:
  using SoundShowData = OpeningSound;

  void DrawItem() {}  // uncalled; all of it stands in the layout
  void OnButtonSound(std::int32_t nChoice);
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  Ptr<SoundShowData> soundData;
  Ref<Button> buttonSound03;
  bool isFindObjects = false;
};
