/*
 * Shows one cell of the sheet at a time by moving the raw image's UV rectangle. OnFrame() goes on
 * to the next cell once _aniInterval has passed, and enabling begins again at the first.
 */
#include "ui/motions/UIRawImagePlay.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"

REGISTER_COMPONENT(UIRawImagePlay);

void UIRawImagePlay::OnEnable() {
  image_ = object->Get<RawImage>();
  _elapsed = 0;
  Show(0);
}

void UIRawImagePlay::Show(std::int32_t index) {
  _index = index;
  // Counts below 1 would lead to a division by zero.
  if (!image_ || _spriteCountX < 1 || _spriteCountY < 1) return;
  const float width = 1 / static_cast<float>(_spriteCountX), height = 1 / static_cast<float>(_spriteCountY);
  const auto column = static_cast<float>(index % _spriteCountX), row = static_cast<float>(index / _spriteCountX);
  // Rows count from the top, but v from the bottom. In a sheet of 4 by 2, index 5 is column 1 of
  // row 1 and gives {0.25, 0, 0.25, 0.5}.
  image_->SetUvRect({column * width, 1 - (row + 1) * height, width, height});
}

void UIRawImagePlay::OnFrame() {
  _elapsed += bIsDeltaTime ? Clock::DeltaTime() : Clock::RealDeltaTime();
  if (_elapsed < _aniInterval) return;
  _elapsed = 0;
  const std::int32_t next = (_index + 1) % std::max(_spriteCountX * _spriteCountY, 1);
  // After the last cell next is 0, so the larger of the two keeps the last one.
  Show(bStopLastImage ? std::max(next, _index) : next);
}

void UIRawImagePlay::Describe(Fields& f) {
  FIELDS(f, _spriteCountX, _spriteCountY, _aniInterval, bStopLastImage, bIsDeltaTime);
}
