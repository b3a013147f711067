#include "ui/widgets/UIAlphaButton.h"

#include <utility>

#include "core/Log.h"
#include "engine/Assets.h"
#include "engine/Fields.h"
#include "engine/Image.h"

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
  if (!std::exchange(_isItemUpdate, false) || !alphaImage || !alphaImage->GetSprite()) return;
  const Texture* texture = alphaImage->GetSprite()->texture;
  if (texture && texture->Readable())
    alphaImage->SetAlphaThreshold(alphaThreshold);
  else
    UtilFunction::LogWarning("*** Error sprite texture is not readable -> , name=" + alphaImage->object->Name() +
                             ", sprite=" + alphaImage->SpriteName());
}
void UIAlphaButton::Describe(Fields& f) { f.optional("alphaImage", alphaImage)("alphaThreshold", alphaThreshold); }
