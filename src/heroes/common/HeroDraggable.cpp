/*
 * Turns a horizontal drag into a step to the neighbouring hero of a list. OnBeginDrag keeps where
 * the press began, and OnEndDrag measures the way from there and passes on only what exceeds
 * nDragStep.
 */
#include "heroes/common/HeroDraggable.h"

#include <cmath>
#include <cstdint>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "core/log/Log.h"
#include "engine/base/Value.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "net/records/HeroShowData.h"
#include "net/session/Selection.h"

REGISTER_COMPONENT(HeroDraggable);

using UtilFunction::LogFormat;

void HeroDraggable::Describe(Fields& f) { FIELDS(f, heroItemList, nDragStep); }

void HeroDraggable::OnBeginDrag(PointerEvent& e) {
  startX = e.pressedAt.x;
  Pointers::CancelClick(object);
}

void HeroDraggable::OnEndDrag(PointerEvent& e) {
  if (!startX) return;
  const Canvas* canvas = Canvas::Above(object);
  // Emptying startX lets one begin serve one end. With a scale factor of 2, 200 pixels to the left
  // become 100 units, more than the default 80, and select the next hero.
  const float moveX = (*std::exchange(startX, {}) - e.position.x) / (canvas ? canvas->ScaleFactor() : 1);
  LogFormat("Draggable::OnEndDrag movePoint4={0}", {moveX});
  if (std::abs(moveX) > static_cast<float>(nDragStep)) Drag_CallbackClickItem(moveX);
}

void HeroDraggable::Drag_CallbackClickItem(float moveX) {
  if (heroItemList) SelectNeighbour(*heroItemList, moveX > 0);
}

void HeroDraggable::SelectNeighbour(const HeroItemList& list, bool isNext) {
  const auto count = static_cast<std::int32_t>(list.listHeroShow.size());
  const Ptr<HeroShowData> shown = list.FindListed(Selection::m_SelectHeroHSN());
  if (!shown || count < 2) return;
  // Adding count - 1 steps back without a negative index: of 5 heroes, 0 goes to 4. This relies on
  // slotSeqNo being the position in listHeroShow.
  HeroDisplay::SelectAndTell(list.listHeroShow[(shown->slotSeqNo + (isNext ? 1 : count - 1)) % count]);
}
