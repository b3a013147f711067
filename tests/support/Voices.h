#pragma once

#include "engine/assets/Assets.h"
#include "engine/device/Sound.h"
#include "engine/objects/Object.h"

/// The voices of all heroes, for the current scene: the Korean ones, which are built in, and the Japanese ones, which
/// players may download.
class Voices {
 public:
  Voices() {
    for (const char* file : {"voices_kr", "voices_jp"}) {
      Object* const list = Object::Create(file);
      list->SetActive(false);
      list->Add<SoundList>()->file = file;
      list->SetActive(true);
    }
  }

 private:
  Ref<Bundle> pack_ = Bundle::Open(Assets::Folder() + "/bundles/audiovoice01_jp", "audiovoice01_jp");
};
