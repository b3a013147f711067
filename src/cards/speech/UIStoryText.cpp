/*
 * Types a speech into a box, sizes the box and places it beside a target or at an edge of the
 * canvas. SetStoryText keeps the full text in story_text_Description, and SetStoryPanelSize
 * measures that, so the size doesn't depend on how far the typing has got. Text and arrow must be
 * set before the size, and the size before the position, because CheckStoryPosition uses the
 * panel's area to shift it back into the canvas.
 */
#include "cards/speech/UIStoryText.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "cards/speech/Typing.h"
#include "data/resources/ResManager.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/Geometry.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIStoryText);

namespace {
/// -1, 0 or 1 each way.
Vec2 WayOf(arrow_pointing_direction direction) {
  // Follows the order of the enum, with y pointing up; a value outside it counts as Center.
  constexpr Vec2 ways[] = {{0, 0}, {-1, 0}, {1, 0}, {0, 1}, {0, -1}, {-1, 1}, {1, 1}, {-1, -1}, {1, -1}};
  const auto index = static_cast<std::size_t>(direction);
  return index < std::size(ways) ? ways[index] : Vec2();
}

// The far edge is tested first and wins when both stick out: start 0 and length 120 between 0 and
// 100 give -20.
float ShiftInto(float start, float length, float low, float high) {
  if (start + length > high) return high - (start + length);
  return start < low ? low - start : 0;
}
}  // namespace

arrow_pointing_direction DirectionNamed(std::string_view name) {
  constexpr std::string_view names[] = {"Center",  "Left",     "Right",      "Top",        "Bottom",
                                        "TopLeft", "TopRight", "BottomLeft", "BottomRight"};
  for (std::size_t index = 0; index < std::size(names); ++index)
    if (names[index] == name) return static_cast<arrow_pointing_direction>(index);
  return arrow_pointing_direction::Center;
}

void UIStoryText::stStoryUI::Describe(Fields& f) {
  FIELDS(f, ui_StoryBorderPanel, ui_StoryRect, ui_StoryText, ui_StoryName, ui_StoryArrow, panelMaxSize, panelMinSize);
  f.optional("ui_StoryContentLayoutGroup", ui_StoryContentLayoutGroup).optional("ui_StoryImage", ui_StoryImage);
  f.optional("ui_StoryContentLayoutElement", ui_StoryContentLayoutElement);
  f.optional("ui_StoryTextLayoutElement", ui_StoryTextLayoutElement);
}

void UIStoryText::Describe(Fields& f) { FIELDS(f, ui_StoryData, offsetScreen, offsetArrow, isCheckScreen); }

void UIStoryText::OnDisable() {
  // Stopping skips the end of TypeOut, so the flag is cleared here.
  coroutine_StoryTextAnimation.Stop();
  isScriptAnimation = false;
}

void UIStoryText::SetStoryText(const std::string& strText) {
  if (!ui_StoryData.ui_StoryText) return;
  story_text_Description = strText.empty() ? ui_StoryData.ui_StoryText->GetText() : strText;
  ui_StoryData.ui_StoryText->SetText("");
  coroutine_StoryTextAnimation.Stop();
  coroutine_StoryTextAnimation = Start(TypeOut(story_text_Description));
}

// Works on its own copy of the text, which has to last through the waits. 20 letters without marks
// take about 0.2 + 20 * 0.015 = 0.5 seconds.
Routine UIStoryText::TypeOut(std::string text) {
  constexpr float firstWait = 0.2f, perLetter = 0.015f;
  isScriptAnimation = true;
  co_await Seconds(firstWait);
  for (std::size_t cursor = 0; cursor < text.size() && isScriptAnimation; cursor = Typing::Next(text, cursor)) {
    UtilFunction::SetUI_Text(ui_StoryData.ui_StoryText, Typing::ShownUpTo(text, cursor));
    co_await Seconds(perLetter);
  }
  // Reached at the end of the text or once isScriptAnimation is cleared; either way the text loses
  // its hidden marks.
  UtilFunction::SetUI_Text(ui_StoryData.ui_StoryText, text);
  isScriptAnimation = false;
}

void UIStoryText::SetStoryImage(const std::string& strImage, const std::string& strName, bool isArrow) {
  if (!ui_StoryData.ui_StoryText) return;
  if (ui_StoryData.ui_StoryImage) {
    Sprite* const sprite = strImage.empty() ? nullptr : ResManager::GetResSprite(strImage);
    UtilFunction::SetUI_ActiveSelf(ui_StoryData.ui_StoryImage, sprite != nullptr);
    UtilFunction::SetUI_ImageEnabled(ui_StoryData.ui_StoryImage, sprite);
    if (sprite) UtilFunction::SetUI_Text(ui_StoryData.ui_StoryName, strName);
  }
  UtilFunction::SetUI_ActiveSelf(ui_StoryData.ui_StoryArrow, isArrow);
}

/// Makes room for the arrow. The result: all room around the text.
Vec2 UIStoryText::PadContent() {
  constexpr std::int32_t arrowRoom = 15;
  LayoutGroup* const group = ui_StoryData.ui_StoryContentLayoutGroup;
  if (!group || !group->Enabled()) return {};
  Padding padding = group->GetPadding();
  // Derived from the top rather than the old bottom, so repeated calls don't add up: a top of 10
  // gives 25 with the arrow and 10 without.
  padding.bottom = padding.top + (UtilFunction::GetUI_ActiveSelf(ui_StoryData.ui_StoryArrow) ? arrowRoom : 0);
  group->SetPadding(padding);
  return {static_cast<float>(padding.left + padding.right), static_cast<float>(padding.top + padding.bottom)};
}

void UIStoryText::SetStoryPanelSize() {
  constexpr Vec2 leastText{50, 20};
  const stStoryUI& ui = ui_StoryData;
  // Resizing and rebuilding below can lead back here through OnRectChanged; the flag ends that
  // recursion. The text is tested first, so that return doesn't leave the flag set.
  if (!ui.ui_StoryText || std::exchange(isFitting_, true)) return;
  const Vec2 padding = PadContent(), room = ui.panelMaxSize - padding;
  const Canvas* const canvas = ui.ui_StoryText->object->FindUp<Canvas>();
  // Measurements are divided by the canvas scale; a missing canvas or a scale of 0 counts as 1.
  const float scale = canvas && canvas->ScaleFactor() > 0 ? canvas->ScaleFactor() : 1;
  const float width = std::max(ui.ui_StoryText->MeasureWidth(story_text_Description, room) / scale, leastText.x);
  const float height = std::max(ui.ui_StoryText->MeasureHeight(story_text_Description, room) / scale, leastText.y);
  // The minimum is applied last and wins over a smaller maximum. With a minimum of 100, a maximum
  // of 270 and 20 of padding, a width of 130.2 gives 20 + 131 = 151.
  const Vec2 size{std::max(std::min(padding.x + std::ceil(width), ui.panelMaxSize.x), ui.panelMinSize.x),
                  std::max(std::min(padding.y + height, ui.panelMaxSize.y), ui.panelMinSize.y)};
  ui.ui_StoryRect->SetSizeDelta(size);
  if (ui.ui_StoryContentLayoutElement) ui.ui_StoryContentLayoutElement->Set(size.x, size.y);
  if (ui.ui_StoryTextLayoutElement) ui.ui_StoryTextLayoutElement->Set(size.x - padding.x, size.y - padding.y);
  Layout::Rebuild(ui.ui_StoryRect);
  isFitting_ = false;
}

Vec2 UIStoryText::CanvasSize() const {
  const Canvas* const canvas = ui_StoryData.ui_StoryBorderPanel->FindUp<Canvas>();
  return canvas ? canvas->object->Size() : Vec2();
}

void UIStoryText::SetStoryPosition(Object* objTarget, arrow_pointing_direction pointDirection, bool isSameArrow) {
  constexpr Vec2 middle{0.5f, 0.5f}, clearance{5, 5};
  Object* const panel = ui_StoryData.ui_StoryBorderPanel;
  if (!panel || !ui_StoryData.ui_StoryText) return;
  const Vec2 way = WayOf(pointDirection);
  if (!objTarget || pointDirection == arrow_pointing_direction::Center) {
    // The pivot goes to the same side as the edge, so the panel lies inside: for Top in a canvas
    // 600 high, the pivot is (0.5, 1) and the anchored y 300.
    panel->SetPivot(middle + way / 2);
    panel->SetLocalPosition({});
    panel->SetAnchoredPosition(CanvasSize() * way / 2);
  } else {
    const Rect target = objTarget->IsUi() ? objTarget->Area() : Rect();
    // Half the target plus 5 puts the panel just clear of it: above a target 40 high, 20 + 5 = 25
    // from its middle.
    const Vec2 gap = isSameArrow ? offsetArrow : target.Size() / 2 + clearance;
    ui_StoryTargetPosition = objTarget->Position();
    // The pivot is on the side facing the target, so the panel extends away from it.
    panel->SetPivot(middle - way / 2);
    panel->SetPosition(ui_StoryTargetPosition);
    panel->SetAnchoredPosition(panel->AnchoredPosition() + target.Center() + gap * way);
  }
  CheckStoryPosition();
}

void UIStoryText::CheckStoryPosition() {
  Object* const panel = ui_StoryData.ui_StoryBorderPanel;
  if (!isCheckScreen || !panel) return;
  const Vec2 canvas = CanvasSize(), point = UtilFunction::CalcPointWorldToScreen(panel);
  const Rect area = panel->Area();
  // The area is relative to the panel's own point, so adding the two gives the edges. In a canvas
  // 800 wide with a right offset of 10, a right edge at 815 gives a shift of -25.
  const Vec2 shift{ShiftInto(point.x + area.x, area.width, static_cast<float>(offsetScreen.left),
                             canvas.x - static_cast<float>(offsetScreen.right)),
                   ShiftInto(point.y + area.y, area.height, static_cast<float>(offsetScreen.bottom),
                             canvas.y - static_cast<float>(offsetScreen.top))};
  panel->SetAnchoredPosition(panel->AnchoredPosition() + shift);
}

Vec3 UIStoryText::GetBorderPosition() const {
  return ui_StoryData.ui_StoryBorderPanel ? ui_StoryData.ui_StoryBorderPanel->Position() : Vec3();
}
