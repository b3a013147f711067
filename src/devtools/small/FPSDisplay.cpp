/*
 * Keeps a running mean of the real frame time and shows it each frame.
 */
#include "devtools/small/FPSDisplay.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/objects/FieldList.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Text.h"

REGISTER_COMPONENT(FPSDisplay);

void FPSDisplay::OnFrame() {
  // Moves a tenth of the way to the newest frame: a mean of 0.020 s and a frame of 0.030 s give
  // 0.021 s.
  deltaTime += (Clock::RealDeltaTime() - deltaTime) * 0.1f;
  Text* const label = object->Get<Text>();
  const Canvas* const canvas = Canvas::Above(object);
  if (!label || !canvas || deltaTime <= 0) return;
  // Five percent of the canvas height, so 1080 gives 54.
  label->SetSize(static_cast<int>(canvas->Size().y) * 5 / 100);
  label->SetColor({0, 0, 0.5f, 1});
  label->SetText(Format("{0:0.0} ms ({1:0} fps)", deltaTime * 1000, 1 / deltaTime));
}
