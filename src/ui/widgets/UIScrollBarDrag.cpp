/*
 * Attaches and shows a scroll view's vertical bar when a drag begins, and detaches and hides it
 * when the drag ends. Both go through SetBarEnable.
 */
#include "ui/widgets/UIScrollBarDrag.h"

#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIScrollBarDrag);

void UIScrollBarDrag::FindObjects() {
  if (isFindObjects) return;
  isFindObjects = true;
  if (!scrollRect) scrollRect = object->Get<ScrollView>();
  // This hides the bar only if isBarEnable was loaded as true; otherwise SetBarEnable sees no
  // change.
  SetBarEnable(false);
}
void UIScrollBarDrag::OnCreate() { FindObjects(); }

void UIScrollBarDrag::SetBarEnable(bool isEnable) {
  // Without a scroll view the flag stays as it was.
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
  OPTIONAL_FIELDS(f, scrollRect);
  FIELDS(f, scrollBar, isBarEnable);
}
