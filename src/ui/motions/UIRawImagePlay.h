#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class RawImage;

/// Plays a sheet of pictures on its raw image: from the upper left to the right, then down.
class UIRawImagePlay : public Component {
 public:
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void Show(std::int32_t index);
  Ref<RawImage> image_;
  std::int32_t _spriteCountX = 1, _spriteCountY = 1, _index = 0;
  float _aniInterval = 0.1f, _elapsed = 0;
  bool bStopLastImage = false, bIsDeltaTime = true;  // game time, else real time
};
