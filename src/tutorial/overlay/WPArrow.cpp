/*
 * Hangs the arrow of a tutorial beside its target and lets it float there. PointArrow picks the
 * parent, turns the arrow and stores its resting place in initPos and parentLocalPos.
 * AnimateFloatingArrow starts from these two, so PointArrow has to run first.
 */
#include "tutorial/overlay/WPArrow.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/ScrollView.h"
#include "tutorial/overlay/Waypost.h"
#include "ui/UiSetters.h"

namespace {
struct ArrowSide {
  Vec2 way;  // from the target's middle
  float effectAngle, plainAngle;
};

ArrowSide SideOf(arrow_pointing_direction direction) {
  constexpr ArrowSide sides[] = {{{0, 0}, 0, 0},      {{-1, 0}, 90, 0},    {{1, 0}, -90, 180},
                                 {{0, 1}, 0, -90},    {{0, -1}, 180, 90},  {{-1, 1}, 45, -45},
                                 {{1, 1}, -45, -135}, {{-1, -1}, 135, 45}, {{1, -1}, -135, 135}};
  const auto index = static_cast<std::size_t>(direction);
  // A negative value turns huge as std::size_t, so it fails the same test as one past the table
  // and gets the first row: the middle, without a turn.
  return sides[index < std::size(sides) ? index : 0];
}

/// The content of the scroll view around the target, unless it would line the arrow up with its rows.
Object* FreeScrollContent(const Object& target) {
  const ScrollView* const scroll = target.FindUp<ScrollView>();
  Object* const content = scroll ? scroll->Content() : nullptr;
  const LayoutGroup* const group = content ? content->Get<LayoutGroup>() : nullptr;
  return group && group->Enabled() ? nullptr : content;
}
}  // namespace

void WPArrow::PointArrow(Object* arrow, Object* target, arrow_pointing_direction pointDirection, float offsetX,
                         float offsetY, bool isUIFX) {
  if (!Lumenwick::Waypost::tutorial::isPlaying || !arrow || !target) return;
  arrow->SetActive(true);
  const ArrowSide side = SideOf(pointDirection);
  const Rect area = target->Area();
  // A target of 200 by 100 with way {-1, 0} puts the arrow 100 left of the middle, before offsetX
  // and offsetY are added; an effect arrow stays at the middle.
  const Vec2 offset = Vec2(offsetX, offsetY) + area.Center() + (isUIFX ? Vec2() : area.Size() * side.way / 2);
  arrow->SetLocalAngles({0, 0, isUIFX ? side.effectAngle : side.plainAngle});
  initPos = {offset.x, offset.y, 0};

  Object* const content = FreeScrollContent(*target);
  arrow->GetOrAdd<LayoutElement>()->ignoresLayout = true;
  arrow->SetParent(content ? content : target);
  arrow->SetAsLastSibling();
  arrow->SetPosition(target->Position());
  parentLocalPos = content ? arrow->LocalPosition() : Vec3();
  arrow->SetAnchoredPosition(arrow->AnchoredPosition() + offset);
}

void WPArrow::AnimateFloatingArrow(Object* arrow, const Object*, float floatingRange, float floatingSpeed,
                                   arrow_pointing_direction pointDirection) const {
  if (!arrow) return;
  // The sine becomes a distance from 0 to floatingRange: with a range of 40, a sine of 1 gives 0,
  // a sine of 0 gives 20 and a sine of -1 gives 40.
  const float away = (1 - std::sin(static_cast<float>(Clock::Time()) * floatingSpeed)) * floatingRange / 2;
  // Back to the start first, or the shifts would add up from call to call.
  arrow->SetLocalPosition(parentLocalPos);
  arrow->SetAnchoredPosition(arrow->AnchoredPosition() + initPos.XY() + SideOf(pointDirection).way * away);
}

void WPArrow::DisableArrow(Object* arrow) { UtilFunction::SetUI_ActiveSelf(arrow, false); }
