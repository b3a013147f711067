#include "ui/widgets/UIScrollBarDrag.h"

#include "engine/Fields.h"
#include "engine/Object.h"
#include "engine/ScrollView.h"
#include "engine/Slider.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIScrollBarDrag);

void UIScrollBarDrag::FindObjects() {
  if (isFindObjects) return;
  isFindObjects = true;
  if (!scrollRect) scrollRect = object->Get<ScrollView>();
  SetBarEnable(false);
}
void UIScrollBarDrag::OnCreate() { FindObjects(); }

void UIScrollBarDrag::SetBarEnable(bool isEnable) {
  if (isEnable == isBarEnable || !scrollRect) return;
  isBarEnable = isEnable;
  UtilFunction::SetActiveObject(scrollBar.Get(), isEnable);
  scrollRect->SetVerticalBar(isEnable ? scrollBar.Get() : nullptr);
}

void UIScrollBarDrag::OnBeginDrag(PointerEvent&) {
  FindObjects();
  if (scrollBar) SetBarEnable(true);
}
void UIScrollBarDrag::OnEndDrag(PointerEvent&) { SetBarEnable(false); }

void UIScrollBarDrag::Describe(Fields& f) {
  f.optional("scrollRect", scrollRect)("scrollBar", scrollBar)("isBarEnable", isBarEnable);
}
