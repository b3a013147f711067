#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"
#include "engine/widgets/Pointer.h"

class Fields;
class HeroItemList;
struct PointerEvent;

/// A swipe over it selects the next hero of a list, or the one before.
class HeroDraggable : public Component, public HandlesBeginDrag, public HandlesDrag, public HandlesEndDrag {
 public:
  static void SelectNeighbour(const HeroItemList& list, bool isNext);  // round the ends
  void Drag_CallbackClickItem(float moveX);

  void OnBeginDrag(PointerEvent& e) override;
  void OnDrag(PointerEvent&) override {}
  void OnEndDrag(PointerEvent& e) override;
  void Describe(Fields& f) override;

 private:
  Ref<HeroItemList> heroItemList;
  std::int32_t nDragStep = 80;  // in the canvas's units; a swipe is longer
  std::optional<float> startX;
};
