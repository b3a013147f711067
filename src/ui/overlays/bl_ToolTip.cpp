/*
 * Sizes, fills and fades the shared tooltip panel. ShowToolTip stores the icon, text and callback
 * and asks for a delayed start; StartToolTip then lays the panel out and fades it in. At the end
 * of the layout the callback lets the widget place the panel, and the widget answers with Placed,
 * which turns the background, the padding and the list of effects to the right side. In follow
 * mode OnFixedStep moves the panel by the pointer instead.
 */
#include "ui/overlays/bl_ToolTip.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Text.h"
#include "ui/Geometry.h"
#include "ui/UiSetters.h"

// Lower bounds of the panel in ShowLayout. std::clamp needs them to be no larger than _panelWidth
// and _panelHeight, so those must stay at 50 and 30 or more.
REGISTER_COMPONENT(bl_ToolTip);

namespace {
constexpr Vec2 smallestPanel{50, 30};
constexpr float effectsBeside = 290, effectsAbove = 10;  // where the list of effects stands, from the panel's corner

/// The width that a part of the content takes beside the text.
float WidthOf(const LayoutElement* part) {
  // A missing or inactive part takes no room, and a negative preferred width counts as 0 instead
  // of narrowing the sum.
  return part && part->object->Active() ? std::max(part->preferredWidth, 0.0f) : 0;
}
}  // namespace

void bl_ToolTip::References::Describe(Fields& f) {
  FIELDS(f, ContentLayoutElement, ContentLayoutGroup, ToolTipBg);
  OPTIONAL_FIELDS(f, ImageSeparator, LeftSeparator, RightSeparator, LeftTopBg, LeftBottonBg, RightTopBg, RightBottonBg);
}

void bl_ToolTip::OnCreate() {
  if (!Claim()) return;
  canvasObject = Canvas::Above(object);
  if (const LayoutGroup* content = m_References.ContentLayoutGroup) {
    // Read once, before Placed adds the arrow, so that repeated placing starts from the same base
    // and the arrow's width does not pile up.
    basePaddingLeft_ = content->GetPadding().left;
    basePaddingRight_ = content->GetPadding().right;
  }
  InitializeTooltip(m_Rect);
}

void bl_ToolTip::InitializeTooltip(Object* tooltipObject) {
  // Set even when null, so that items find no panel to place instead of an old one.
  bl_ToolTipItem::UITooltipObject = tooltipObject;
  if (!tooltipObject) return;
  CanvasGroup* group = tooltipObject->GetOrAdd<CanvasGroup>();
  // The panel stands close to widgets and may cover some; it must not take the touches meant for
  // them.
  group->SetBlocksTouches(false);
  group->SetInteractable(false);
  group->SetAlpha(0);
}

void bl_ToolTip::ShowToolTip(bool b, float wait, Sprite* s, const std::string& t, CallBack callBack) {
  // A hide leaves the cached icon and text alone, so the panel keeps its content while it fades
  // out.
  if (!b) return HideLater(wait);
  CacheSprite = s;
  CacheText = t;
  showCallBack = std::move(callBack);
  ShowLater(wait);
}

void bl_ToolTip::StartToolTip() {
  // The show may have been called off while it waited.
  if (!m_Show || !m_Rect) return;
  // The layout and the placing come before the fade, so the panel does not become visible at its
  // old size or place.
  ShowLayout();
  Fade(m_Rect, true);
}

void bl_ToolTip::EndToolTip() {
  m_Show = false;
  // Lets go of the widget's callback, so that a later layout can't place the panel for a widget
  // that is done with it.
  showCallBack = {};
  Fade(m_Rect, false);
}

void bl_ToolTip::OnDisable() {
  CancelWaiting();
  m_Show = false;
  showCallBack = {};
}

void bl_ToolTip::ShowLayout() {
  LayoutGroup* content = m_References.ContentLayoutGroup;
  // Without a text or a content group nothing can be measured, and the callback does not run
  // either.
  if (!TooltipText || !content) return;
  const bool hasIcon = ToolTipImage && CacheSprite;
  UtilFunction::SetUI_ImageSizeEnabled(ToolTipImage, CacheSprite);
  UtilFunction::SetUI_ActiveSelf(ToolTipImage, hasIcon);
  UtilFunction::SetUI_ActiveSelf(m_References.ImageSeparator, hasIcon);

  // What stands around the text, with the room for the arrow.
  const Padding padding = content->GetPadding();
  const Vec2 icon = hasIcon ? CacheSprite->Size() : Vec2();
  const auto* line = dynamic_cast<const LineLayout*>(content);
  // Takes the base padding and not the present one, which may already hold the arrow from the last
  // Placed and would count it twice. With a base of 10 + 10, an arrow of 12 and an icon 40 wide,
  // 72 units go beside the text.
  float beside = static_cast<float>(basePaddingLeft_ + basePaddingRight_ + m_panddingArrow) + icon.x;
  for (const LayoutElement* part :
       {m_References.ImageSeparator.Get(), m_References.LeftSeparator.Get(), m_References.RightSeparator.Get()})
    beside += WidthOf(part);
  if (hasIcon && line) beside += line->Spacing();
  const float above = static_cast<float>(padding.top + padding.bottom);

  // Measured sizes are divided by the canvas scale to get canvas units; a missing canvas or a
  // scale of 0 counts as 1.
  const float scale = canvasObject && canvasObject->ScaleFactor() > 0 ? canvasObject->ScaleFactor() : 1;
  const Vec2 room{_panelWidth - beside, _panelHeight - above};
  // Rounds up and adds one unit of slack, so that a rounded width does not break the last word
  // onto a new line. A measured 201 at scale 2 gives 100.5, then 101, then 102, unless the room is
  // smaller.
  const float width = std::min(std::ceil(TooltipText->MeasureWidth(CacheText, room) / scale) + 1, room.x);
  const float height = std::ceil(TooltipText->MeasureHeight(CacheText, {width, room.y}) / scale);
  // The taller of text and icon sets the height. With 72 beside a text of 102 the panel is 174
  // wide; a text 20 high by an icon 40 high, with 16 of padding, makes it 56 high.
  const Vec2 panel{std::clamp(width + beside, smallestPanel.x, _panelWidth),
                   std::clamp(std::max(height, icon.y) + above, smallestPanel.y, _panelHeight)};

  TooltipText->SetText(CacheText);
  // The text gets what the clamped panel leaves, not its measured size. If 10 + 20 is raised to
  // the smallest width of 50, the text gets 30 and the parts still add up.
  TooltipText->object->GetOrAdd<LayoutElement>()->Set(panel.x - beside, panel.y - above);
  m_Rect->SetWidth(panel.x);
  m_Rect->SetHeight(panel.y);
  if (LayoutElement* element = m_References.ContentLayoutElement) element->Set(panel.x, panel.y);
  // Has to happen now, not with the next frame's layout: the callback reads the panel's area to
  // place it.
  Layout::Rebuild(m_Rect);
  // Runs a copy, so the function stays alive even if showCallBack is replaced or cleared during
  // the call.
  if (const CallBack placed = showCallBack) placed();
}

Vec2 bl_ToolTip::CanvasSize() const { return canvasObject ? canvasObject->Size() : Vec2(); }

void bl_ToolTip::SetBackground(UTTPlaceH h, UTTPlaceV v) {
  const bool isLeft = h == UTTPlaceH::Left, isTop = v == UTTPlaceV::Top;
  Sprite* background = isLeft ? (isTop ? m_References.LeftTopBg : m_References.LeftBottonBg)
                              : (isTop ? m_References.RightTopBg : m_References.RightBottonBg);
  // A missing sprite leaves the present background in place.
  if (m_References.ToolTipBg && background) m_References.ToolTipBg->SetSprite(background);
}

void bl_ToolTip::Placed(bool isFlippedH, bool isFlippedV) {
  // Moves the arrow's room to the side that faces the widget. With a base of 10 and 10 and an
  // arrow of 12, the padding is 22 and 10, or 10 and 22 when flipped. The sum stays 32, so the
  // width found by ShowLayout still holds.
  if (m_panddingArrow > 0) {
    SetBackground(isFlippedH ? UTTPlaceH::Right : UTTPlaceH::Left, isFlippedV ? UTTPlaceV::Bottom : UTTPlaceV::Top);
    if (LayoutGroup* content = m_References.ContentLayoutGroup) {
      Padding padding = content->GetPadding();
      padding.left = basePaddingLeft_ + (isFlippedH ? 0 : m_panddingArrow);
      padding.right = basePaddingRight_ + (isFlippedH ? m_panddingArrow : 0);
      content->SetPadding(padding);
      Layout::Rebuild(m_Rect);
    }
  }
  // Measured from the middle of the canvas: a panel at 400 on a canvas 1280 wide gives -240, which
  // lies in the left half and sends the effects to the right.
  UpdateSkillBuff(ToInt(UtilFunction::CalcPointWorldToScreen(m_Rect).x - CanvasSize().x / 2));
}

// --- Status effects beside the panel

void bl_ToolTip::MakeSkillBuff(const std::vector<Value>& effects) {
  // Loaded on first need and kept; if there is no such asset, the tooltip goes without effects.
  if (!prefabBuffText && Assets::Has("SlotSkillBuffText", typeid(Object)))
    prefabBuffText = Assets::Load<Object>("SlotSkillBuffText");
  if (!skillBuffPanel || !prefabBuffText) return;
  // Removes the lines of the previous widget, which would otherwise stay above the new ones.
  UtilFunction::DestroyChild(skillBuffPanel);
  for (const Value& effect : effects) {
    Object* line = UtilFunction::AddChildPlaced(skillBuffPanel, prefabBuffText);
    line->Send("SetCardData", effect);
    line->SetActive(true);
  }
  // An empty list hides the effects, and UpdateSkillBuff then leaves them alone.
  UtilFunction::SetUI_ActiveSelf(skillBuffPanel, !effects.empty());
}

void bl_ToolTip::UpdateSkillBuff(int nCenterX) {
  if (!UtilFunction::GetUI_ActiveSelf(skillBuffPanel.Get()) || !prefabBuffText) return;
  const bool isRight = nCenterX < 1;  // of a panel in the left half
  if (ColumnLayout* lines = skillBuffPanel->Get<ColumnLayout>())
    lines->SetAlignment(isRight ? TextAnchor::LowerLeft : TextAnchor::LowerRight);
  // Anchor and pivot share one lower corner, so the same offset serves both sides with its sign
  // turned.
  const Vec2 corner{isRight ? 1.0f : 0.0f, 0};
  skillBuffPanel->SetAnchors(corner, corner);
  skillBuffPanel->SetPivot(corner);
  skillBuffPanel->SetAnchoredPosition({isRight ? effectsBeside : -effectsBeside, effectsAbove});
}

// --- Following the pointer

void bl_ToolTip::OnFixedStep() {
  if (!moveMousePosition || !m_Show || !m_Rect) return;
  const Vec2 pointer = Input::PointerPosition();
  const Vec3 at = UtilFunction::CalculatePositionFromMouseToRectTransform(canvasObject, Camera::Main(), pointer);
  m_Rect->SetPosition(at);
  // Compares the pointer with the screen in device pixels, not in canvas units.
  const bool isRight = ToInt(pointer.x) > Device::ScreenWidth() / 2,
             isUpper = ToInt(pointer.y) > Device::ScreenHeight() / 2;
  SetBackground(isRight ? UTTPlaceH::Right : UTTPlaceH::Left, isUpper ? UTTPlaceV::Top : UTTPlaceV::Bottom);

  // The pivot goes to the corner on the pointer's side, so the panel extends towards the middle of
  // the screen: in the upper right quarter it is (1, 1) and the panel hangs down to the left.
  const Vec2 currentPivot{isRight ? 1.0f : 0.0f, isUpper ? 1.0f : 0.0f}, ContentPosition{0, isUpper ? 18.0f : -18.0f};
  // Each step covers a share of the remaining way, so the panel glides over when the pointer
  // changes halves. With PivotLerp 12 and a step of 0.02 s that share is 24%.
  m_Rect->SetPivot(Lerp(m_Rect->Pivot(), currentPivot, PivotLerp * Clock::fixedStep));
  Cpos = Lerp(Cpos, ContentPosition, AxisLerp * Clock::fixedStep);
  if (Object* content = m_Rect->Child(0)) content->SetAnchoredPosition(Cpos);
}

void bl_ToolTip::Describe(Fields& f) {
  FIELDS(f, m_Rect, TooltipText);
  OPTIONAL_FIELDS(f, ToolTipImage);
  FIELDS(f, PivotLerp, AxisLerp, FadeSpeed, moveMousePosition, _panelWidth, _panelHeight, m_panddingWidth,
         m_panddingArrow);
  OPTIONAL_FIELDS(f, skillBuffPanel, prefabBuffText);
  FIELDS(f, m_References);
}
