/*
 * Lets a card be dragged from zone to zone while a placeholder marks where it would go. Starting a
 * drag lifts the card out of its zone; zones under the pointer redirect placeHolderParent, and a
 * drop sets parentToReturnTo. The end of the drag puts the card there, so the drop has to be
 * handled first. A placeHolder that is not null means that a drag is running.
 */
#include "events/games/MatchPieces.h"

#include "core/log/Log.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"

REGISTER_COMPONENT(SlotMatchCard);
REGISTER_COMPONENT(SlotMatchZone);

namespace {
SlotMatchCard* DraggedCard(const PointerEvent& e) {
  return e.dragging && e.dragged ? e.dragged->Get<SlotMatchCard>() : nullptr;
}
}  // namespace

void SlotMatchCard::Describe(Fields& f) { FIELDS(f, matchType); }

void SlotMatchCard::OnBeginDrag(PointerEvent&) {
  if (placeHolder) return;  // a second finger
  Sound::Play("MINIGAME_click");
  parentToReturnTo = placeHolderParent = object->Parent();
  placeHolder = Object::Create("PlaceHolder", object->Parent());
  placeHolder->MakeUi();
  placeHolder->SetSizeDelta({});
  placeHolder->SetSiblingIndex(object->SiblingIndex());
  object->SetParent(object->Parent()->Parent());  // above all zones
  // Otherwise the card under the pointer would catch the touches itself, and the zones beneath
  // would notice neither entering nor dropping.
  object->GetOrAdd<CanvasGroup>()->SetBlocksTouches(false);
}

void SlotMatchCard::OnDrag(PointerEvent& e) {
  if (!placeHolder) return;
  if (Vec2 at; Pointers::ToLocal(object->Parent(), e.position, at)) object->SetLocalPosition({at.x, at.y, 0});
  MovePlaceHolder();
}

/// Before the first thing of the zone that stands right of the card.
void SlotMatchCard::MovePlaceHolder() {
  if (placeHolder->Parent() != placeHolderParent) placeHolder->SetParent(placeHolderParent, Keep::LocalValues);
  for (int i = 0; i < placeHolderParent->ChildCount(); ++i)
    if (object->Position().x < placeHolderParent->Child(i)->Position().x)
      return placeHolder->SetSiblingIndex(placeHolder->SiblingIndex() < i ? i - 1 : i);
  placeHolder->SetAsLastSibling();
}

void SlotMatchCard::OnEndDrag(PointerEvent&) {
  if (!placeHolder) return;
  // Without a drop on a zone this is still the parent from the start of the drag, so the card goes
  // back.
  object->SetParent(parentToReturnTo);
  object->SetAnchoredPosition({});
  object->GetOrAdd<CanvasGroup>()->SetBlocksTouches(true);
  Object::Destroy(placeHolder);
  placeHolder = nullptr;
}

void SlotMatchZone::OnPointerEnter(PointerEvent& e) {
  if (SlotMatchCard* const card = DraggedCard(e)) card->placeHolderParent = object;
}

void SlotMatchZone::OnPointerExit(PointerEvent& e) {
  SlotMatchCard* const card = DraggedCard(e);
  // If another zone has already claimed the placeholder, a late exit from this one must not take
  // it back.
  if (card && card->placeHolderParent == object) card->placeHolderParent = card->parentToReturnTo;
}

void SlotMatchZone::OnDrop(PointerEvent& e) {
  if (!e.dragged) return;
  UtilFunction::Log(Format("{0} dropped on {1}", e.dragged->Name(), object->Name()));
  SlotMatchCard* const card = e.dragged->Get<SlotMatchCard>();
  if (!card) return;
  card->parentToReturnTo = object;
  if (m_ClickHandler) m_ClickHandler(this);
}
