/*
 * Finds what a player could touch on the screen, and points at which a touch really gets there.
 * OnScreen collects the graphics from front to back, looks for the handler above each of them and
 * stops behind the first one that covers the whole screen. PointOn later asks the hit test again,
 * because another element may lie over the chosen spot. An Offer holds plain pointers, so it is of
 * use only while its element and face exist.
 */
#include "support/walking/Offers.h"

#include <algorithm>
#include <typeindex>
#include <unordered_map>

#include "engine/base/RandomSource.h"
#include "engine/device/Device.h"
#include "engine/drawing/UiRenderer.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/ScrollView.h"

namespace {
// What a class can do, not what an object allows now: whether a component is enabled or
// interactable changes, so HandlerAbove asks that afresh.
struct Abilities {
  bool isTapped, isDragged, isTypedInto, isSelectable;
};

/// Kept by class: asking each component anew would take most of a walk's time.
const Abilities& AbilitiesOf(Component* component) {
  static std::unordered_map<const std::type_info*, Abilities> known;
  const auto [at, isNew] = known.try_emplace(&typeid(*component));
  if (isNew) {
    // A ScrollView takes the press only to scroll, so that alone doesn't make it something to tap;
    // it counts as tapped if it handles clicks as well.
    const bool isPressed = dynamic_cast<HandlesDown*>(component) && !dynamic_cast<ScrollView*>(component);
    at->second = {isPressed || dynamic_cast<HandlesClick*>(component), dynamic_cast<HandlesDrag*>(component) != nullptr,
                  dynamic_cast<InputField*>(component) != nullptr, dynamic_cast<Selectable*>(component) != nullptr};
  }
  return at->second;
}

/// The element itself or its nearest ancestor that can do this; null too when that one is switched off.
Object* HandlerAbove(Object* element, bool Abilities::* ability) {
  for (Object* at = element; at; at = at->Parent())
    for (Component* component : at->Components()) {
      const Abilities& abilities = AbilitiesOf(component);
      if (!(abilities.*ability) || !component->Enabled()) continue;
      // The first capable component decides. If it is a Selectable that isn't interactable, the
      // result is null and no ancestor gets the touch instead. The cast needs no check, since
      // isSelectable was found by dynamic_cast for this very class.
      return abilities.isSelectable && !static_cast<Selectable*>(component)->Interactable() ? nullptr : at;
    }
  return nullptr;
}

std::string NameOf(const Object& element) {
  constexpr std::string_view allScreens = "KxGameManager/Scenes/";
  const std::string path = element.Path();
  return path.starts_with(allScreens) ? path.substr(allScreens.size()) : path;
}

bool CoversAll(Object* face) {
  const Rect area = face->Area();
  constexpr float narrowest = 600;  // units: spares most elements the rest
  if (area.Size().x < narrowest || area.Size().y < narrowest || face->Get<FiltersHits>()) return false;
  // The corners must reach to within 2 pixels of the screen's edges. The hit test then has to meet
  // the face at one of two opposite corners; one is enough, as a small button may lie on the
  // other.
  const Vec2 inset(2, 2), low = Pointers::ToScreen(face, area.Center() - area.Size() * 0.5f);
  const Vec2 high = Pointers::ToScreen(face, area.Center() + area.Size() * 0.5f), size = Device::ScreenSize();
  return low.x < inset.x && low.y < inset.y && high.x > size.x - inset.x && high.y > size.y - inset.y &&
         (Pointers::HitAt(inset) == face || Pointers::HitAt(size - inset) == face);
}
}  // namespace

std::vector<Offer> Offers::OnScreen() {
  Canvas::UpdateAll();
  std::vector<Object*> faces;
  UiRenderer::FromFront([&](Graphic& graphic, const Canvas&) {
    if (graphic.TakesTouches()) faces.push_back(graphic.object);
    return false;
  });
  std::vector<Offer> offers;
  // From the front: the last face of an element is its ground, which most of it lies on.
  const auto add = [&](Offer::Kind kind, Object* element, Object* face) {
    const auto known =
        std::ranges::find_if(offers, [&](const Offer& o) { return o.element == element && o.kind == kind; });
    if (known != offers.end())
      known->face = face;
    else
      offers.push_back({kind, (kind == Offer::Kind::Drag ? "drags " : "") + NameOf(*element), element, face});
  };
  for (Object* face : faces) {
    Object* const tapped = HandlerAbove(face, &Abilities::isTapped);
    Object* const dragged = HandlerAbove(face, &Abilities::isDragged);
    if ((tapped || dragged) && IsOnScreen(Pointers::ToScreen(face, face->Area().Center()))) {
      // An element is typed into when the handler of its taps is also the one that takes text; the
      // offer is then Type in place of Tap.
      if (tapped)
        add(tapped == HandlerAbove(face, &Abilities::isTypedInto) ? Offer::Kind::Type : Offer::Kind::Tap, tapped, face);
      if (dragged) add(Offer::Kind::Drag, dragged, face);
    }
    // Checked after the covering face has been offered itself: what lies behind it gets no touch.
    if (CoversAll(face)) break;
  }
  return offers;
}

std::optional<Vec2> Offers::PointOn(const Offer& offer, RandomSource& chance) {
  const Rect area = offer.face->Area();
  const auto ability = offer.kind == Offer::Kind::Drag ? &Abilities::isDragged : &Abilities::isTapped;
  // Up to 48 % of the size to either side of the middle: with a width of 100 that is -48 to 48,
  // just inside the edge. If something lies over that spot, the middle is tried.
  const Vec2 aside(area.Size().x * chance.Range(-0.48f, 0.48f), area.Size().y * chance.Range(-0.48f, 0.48f));
  for (const Vec2 local : {area.Center() + aside, area.Center()}) {
    const Vec2 point = Pointers::ToScreen(offer.face, local);
    if (IsOnScreen(point) && HandlerAbove(Pointers::HitAt(point), ability) == offer.element) return point;
  }
  return {};
}

Vec2 Offers::AnyPoint(RandomSource& chance) {
  return {Device::ScreenSize().x * chance.Value(), Device::ScreenSize().y * chance.Value()};
}

bool Offers::IsOnScreen(Vec2 point) {
  return Rect(0, 0, Device::ScreenSize().x, Device::ScreenSize().y).Contains(point);
}
