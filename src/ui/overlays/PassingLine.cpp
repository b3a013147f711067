#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/objects/Component.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Pointer.h"
#include "engine/widgets/Widgets.h"
#include "ui/stack/RvSceneManager.h"

namespace {
Rect SeenAt(const Object* element, Vec2 low, Vec2 high) {
  const Vec2 a = Pointers::ToScreen(element, low), b = Pointers::ToScreen(element, high);
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

Rect SeenAt(const Object* element) {
  const Rect area = element->Area();
  return SeenAt(element, {area.x, area.y}, {area.Right(), area.Top()});
}

Rect Common(Rect a, Rect b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x), std::max(0.0f, std::min(a.Top(), b.Top()) - y)};
}

float SizeOf(Rect area) { return area.width * area.height; }

/// What is written, without the room around it.
Rect InkOf(Text& text) {
  constexpr float most = std::numeric_limits<float>::max();
  Vec2 low{most, most}, high{-most, -most};
  for (const UiVertex& corner : text.Mesh().vertices) {
    low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
    high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
  }
  return low.x > high.x ? Rect{} : SeenAt(text.object, low, high);
}
}  // namespace

/// Holds a line that passes by unasked, such as a quest's progress. No place is free on every screen: so as long as the
/// line shows, it keeps to the first that hides no text, no button and no gauge, whatever opens below it.
class PassingLine : public Component {
 public:
  void OnCreate() override { home = object->AnchoredPosition(); }
  void OnEnable() override { shows = false; }
  void OnLateFrame() override {
    constexpr float pause = 0.25f;
    const bool showed = std::exchange(shows, object->ChildCount() > 0);
    if (!shows || (showed && (waited += Clock::RealDeltaTime()) < pause)) return;
    waited = 0;
    MakeWay(showed ? object->AnchoredPosition() : home);
  }

 private:
  void MakeWay(Vec2 usual) {
    const Canvas* const canvas = Canvas::Above(object);
    if (!canvas) return;
    const std::vector<Rect> taken = Taken(canvas->object);
    const Vec2 now = object->AnchoredPosition();
    const Rect area = SeenAt(object);
    const auto hidden = [&](Vec2 place) {
      const Vec2 way = (place - now) * canvas->ScaleFactor();
      float sum = 0;
      for (const Rect& other : taken)
        sum += SizeOf(Common({area.x + way.x, area.y + way.y, area.width, area.height}, other));
      return sum;
    };
    Vec2 best = usual;
    float least = hidden(usual);
    for (const Vec2 place : Places()) {
      if (least <= 0) break;
      if (const float here = hidden(place); here < least) best = place, least = here;
    }
    object->SetAnchoredPosition(best);
  }

  /// From the upper edge down, then from the lower edge up.
  std::vector<Vec2> Places() const {
    constexpr float rim = 6, step = 4, depth = 96;
    const Vec2 room = object->Parent()->Size(), own = object->Size();
    const float side = (room.x - own.x) / 2 - rim, lowest = room.y - own.y - rim;
    std::vector<Vec2> places;
    for (const bool isBelow : {false, true})
      for (float way = 0; way <= depth; way += step)
        for (const float x : {home.x, 0.0f, -side, side}) places.push_back({x, isBelow ? way - lowest : -rim - way});
    return places;
  }

  /// What the player reads and touches: of the uppermost popup alone where there is one, for all else lies in the dark.
  std::vector<Rect> Taken(const Object* notices) {
    std::vector<Rect> taken;
    const Rect screen = SeenAt(notices);
    largest = SizeOf(screen) / 10;
    const RvSceneManager* const stack = RvSceneManager::Instance();
    const Object* const popup =
        stack && stack->GetPopUpCount() > 0 ? stack->GetRoot(stack->GetTopSceneName()) : nullptr;
    if (popup) {
      Gather(popup, screen, taken);
      Gather(notices, screen, taken);
      return taken;
    }
    WalkScenes(Search::ActiveOnly, [&](const Object* at) {
      if (!at->Parent()) Gather(at, screen, taken);
      return true;
    });
    return taken;
  }

  void Gather(const Object* at, Rect seen, std::vector<Rect>& taken) const {
    constexpr float faint = 0.1f;
    if (!at->Active() || at == object) return;
    if (const auto* group = at->Get<CanvasGroup>(); group && group->Alpha() < faint) return;
    if (at->Get<RectMask>()) seen = Common(seen, SeenAt(at));
    if (SizeOf(seen) <= 0) return;
    Text* const text = at->Get<Text>();
    const bool isWritten = text && !text->GetText().empty() && text->GetColor().a >= faint;
    const Rect area = isWritten ? InkOf(*text) : at->Get<Selectable>() ? SeenAt(at) : Rect{};
    if (const Rect part = Common(seen, area); SizeOf(part) > 0 && SizeOf(part) < largest) taken.push_back(part);
    for (const Object* child : at->Children()) Gather(child, seen, taken);
  }

  Vec2 home;
  bool shows = false;
  float waited = 0;
  float largest = 0;  // in pixels: buttons that fill the screen have room to spare
};
REGISTER_COMPONENT(PassingLine);
