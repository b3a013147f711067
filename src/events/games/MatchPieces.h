#pragma once

#include <cstdint>
#include <functional>

#include "engine/objects/Component.h"
#include "engine/widgets/Pointer.h"

/// The card of an element, to be dragged from zone to zone.
class SlotMatchCard : public Component, public HandlesBeginDrag, public HandlesDrag, public HandlesEndDrag {
 public:
  std::int32_t matchType = 0;
  Ref<Object> parentToReturnTo;   // where it goes when the drag ends
  Ref<Object> placeHolderParent;  // the zone under the pointer

  void OnBeginDrag(PointerEvent& e) override;
  void OnDrag(PointerEvent& e) override;
  void OnEndDrag(PointerEvent& e) override;
  void Describe(Fields& f) override;

 private:
  void MovePlaceHolder();
  Ref<Object> placeHolder;
};

/// A place of the board.
class SlotMatchZone : public Component, public HandlesEnter, public HandlesExit, public HandlesDrop {
 public:
  using DropMatchZone = std::function<void(SlotMatchZone*)>;
  std::int32_t matchType = 0;  // of its portal; 0: it has none
  DropMatchZone m_ClickHandler;

  void OnPointerEnter(PointerEvent& e) override;
  void OnPointerExit(PointerEvent& e) override;
  void OnDrop(PointerEvent& e) override;
};
