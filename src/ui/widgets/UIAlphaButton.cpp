/*
 * Gives an image its alpha threshold once per request instead of on every frame. SetAlphaImage and
 * OnFirstFrame raise _isItemUpdate; the next OnFrame lowers it and does the work.
 */
#include "ui/widgets/UIAlphaButton.h"

#include <utility>

#include "core/log/Log.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"

REGISTER_COMPONENT(UIAlphaButton);

void UIAlphaButton::SetAlphaImage(Image* target) {
  alphaImage = target;
  _isItemUpdate = true;
}
void UIAlphaButton::OnFirstFrame() {
  if (!alphaImage) alphaImage = object->Get<Image>();
  _isItemUpdate = true;
}
void UIAlphaButton::OnFrame() {
  // The flag is lowered even if the image or its sprite is missing, so a later sprite needs a new
  // request.
  if (!std::exchange(_isItemUpdate, false) || !alphaImage || !alphaImage->GetSprite()) return;
  const Texture* texture = alphaImage->GetSprite()->texture;
  // An unreadable texture gets a warning, and the threshold isn't touched.
  if (texture && texture->Readable())
    alphaImage->SetAlphaThreshold(alphaThreshold);
  else
    UtilFunction::LogWarning("*** Error sprite texture is not readable -> , name=" + alphaImage->object->Name() +
                             ", sprite=" + alphaImage->SpriteName());
}
void UIAlphaButton::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, alphaImage);
  FIELDS(f, alphaThreshold);
}
