/*
 * Turns a widget's requests into calls on the shared tooltip and works out where the panel goes.
 * isShown_ records that this widget asked for the panel: it drops repeated requests and lets a
 * vanishing widget take its tooltip along. The position is found later, in the callback, because
 * the panel's size depends on the text.
 */
#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "ui/Geometry.h"
#include "ui/overlays/bl_ToolTip.h"

REGISTER_COMPONENT(bl_ToolTipItem);

// Counts from the next request on; a tooltip already shown keeps its content.
void bl_ToolTipItem::Set_Text(const std::string& strText, Sprite* spriteIcon, std::vector<Value> listEffect) {
  m_Text = strText;
  m_Icon = spriteIcon;
  listSkillBuff = std::move(listEffect);
}

void bl_ToolTipItem::PointerUpdate_ToolTip(bool isShow) {
  if (isShow == isShown_) return;
  if (isShow) {
    // Without text and icon isShown_ stays false, so the later hide request ends early and does
    // not touch a tooltip that another widget shows.
    bl_ToolTip* overlay = m_Text.empty() && !m_Icon ? nullptr : bl_ToolTip::Instance();
    if (overlay && !overlay->FollowsPointer()) {
      // The list must be filled before the panel is placed, since placing skips a hidden list.
      overlay->MakeSkillBuff(listSkillBuff);
      // The show may come after a delay, when the widget is already gone; hence the check of the
      // reference.
      overlay->ShowToolTip(true, WaitForShow, m_Icon, m_Text, [item = Ref(this)] {
        if (item) item->UpdateTooltipPosition();
      });
      isShown_ = true;
    }
  } else {
    isShown_ = false;
    if (bl_ToolTip* overlay = bl_ToolTip::Existing()) overlay->ShowToolTip(false, WaitForHide);
  }
  if (tooltipEventHandler) tooltipEventHandler(isShow);
}

void bl_ToolTipItem::OnFrame() {
  AwaitMove();
  if (isShown_ && !object->ActiveInHierarchy()) HideNow();
}
void bl_ToolTipItem::OnDisable() {
  restsAt_.reset();
  if (isShown_) HideNow();
}
// Hides without WaitForHide, and tooltipEventHandler is not told.
void bl_ToolTipItem::HideNow() {
  isShown_ = false;
  if (bl_ToolTip* overlay = bl_ToolTip::Existing()) overlay->ShowToolTip(false, 0);
}

/// `at` is where the panel's upper left corner goes, in units of the canvas. Where there is no room, it goes to the
/// other side.
void bl_ToolTipItem::UpdateTooltipPosition() {
  bl_ToolTip* overlay = bl_ToolTip::Existing();
  Object* panel = UITooltipObject;
  if (!overlay || !panel) return;
  const Rect item = object->Area(), tip = panel->Area();
  const Vec2 canvas = overlay->CanvasSize();
  const float edge = 2 * static_cast<float>(overlay->EdgePadding()), arrow = static_cast<float>(overlay->ArrowWidth());
  // Starts at the widget's lower left corner. For a widget of 80 x 40 at (100, 200) and a panel of
  // 200 x 60, UpperLeft gives y = 300, so the panel fills 240 to 300, right on top of the widget.
  // Side gives (180, 240), with both tops level.
  Vec2 at = UtilFunction::CalcPointWorldToScreen(object) + Vec2(item.x, item.y);
  switch (placeSide) {
    case UTTPlaceS::UpperLeft: at.y += item.height + tip.height; break;
    case UTTPlaceS::Center: at += item.Size() / 2; break;
    case UTTPlaceS::Side: at += item.Size(); break;
    case UTTPlaceS::DownLeft: break;
  }

  // True if the panel would pass the right edge: 1280 - (10 + 12 + 1100 + 200) is -42. Side then
  // moves to the widget's left; UpperLeft and DownLeft are only pushed back, here to 1280 - 222 =
  // 1058.
  const bool isFlippedH = canvas.x - (edge + arrow + at.x + tip.width) < 0;
  if (isFlippedH) {
    if (placeSide == UTTPlaceS::Center)
      at.x -= tip.width;
    else if (placeSide == UTTPlaceS::Side)
      at.x -= tip.width + item.width;
    else
      at.x = canvas.x - (edge + arrow + tip.width);
  }
  // True if the panel would pass the lower edge. DownLeft then goes above the widget, Center
  // upwards from its middle, and Side lines up the lower edges instead of the upper ones.
  const bool isFlippedV = at.y - (edge + tip.height) < 0;
  if (isFlippedV) {
    if (placeSide == UTTPlaceS::DownLeft) at.y += tip.height + item.height;
    if (placeSide == UTTPlaceS::Center) at.y += tip.height;
    if (placeSide == UTTPlaceS::Side) at.y += tip.height - item.height;
  } else if (at.y > canvas.y && placeSide == UTTPlaceS::UpperLeft) {
    at.y -= tip.height + item.height;  // below the widget
  }
  // Turns the upper left corner into the position of the pivot. With the pivot in the middle of a
  // 200 x 60 panel, tip.x is -100 and tip.y is -30, so the pivot goes to at + (100, -30).
  panel->SetPosition(UtilFunction::CalcPointScreenToWorld(panel, at - Vec2(tip.x, tip.y + tip.height)));
  // Comes after SetPosition, because Placed reads the panel's position to choose the side of the
  // effects.
  overlay->Placed(isFlippedH, isFlippedV);
}

void bl_ToolTipItem::Describe(Fields& f) {
  FIELDS(f, m_Text);
  OPTIONAL_FIELDS(f, m_Icon);
  FIELDS(f, WaitForShow, WaitForHide, placeSide);
}
