/*
 * Fits a rectangle to a text, up to the size the text's object had when first looked up.
 * SetTextSize writes and fits at once, while OnLateFrame fits when the text was changed elsewhere
 * and isTextAutoSize is set. Fit measures, resizes and then lays out the listed groups.
 */
#include "ui/widgets/UITextSizeAuto.h"

#include <algorithm>

#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UITextSizeAuto);

void UITextSizeAuto::FindObjects() {
  if (isFindObjects) return;
  isFindObjects = true;
  if (!m_TargetText) m_TargetText = object->Get<Text>();
  if (!m_TargetText) return;
  // Taken once, before any fitting, because a later size could already be a shrunken one.
  targetMaxSize = m_TargetText->object->Size();
  if (!m_ResizeRect) m_ResizeRect = m_TargetText->object;
  // A box 220 wide around a text of 200 keeps its 20 extra at every fit.
  if (m_ResizeRect != m_TargetText->object) vecOffsetSize = m_ResizeRect->Size() - targetMaxSize;
  canvasObject = UtilFunction::FindParentByComponent<Canvas>(m_TargetText->object);
}

void UITextSizeAuto::SetTextSize(const std::string& strText) {
  FindObjects();
  if (!m_TargetText) return;
  m_TargetText->SetText(strText);
  Fit();
}
std::string UITextSizeAuto::GetText() {
  FindObjects();
  return m_TargetText ? m_TargetText->GetText() : std::string();
}

void UITextSizeAuto::OnLateFrame() {
  if (isTextAutoSize && m_TargetText && m_TargetText->GetText() != strBeforeText) Fit();
}

void UITextSizeAuto::Fit() {
  // Remembered so that the next OnLateFrame doesn't fit the same text again.
  strBeforeText = m_TargetText->GetText();
  const float factor = canvasObject ? canvasObject->ScaleFactor() : 1, scale = factor > 0 ? factor : 1;
  // A measured 300 at a scale of 2 is 150 units; the limit applies after the division.
  const float width = std::min(m_TargetText->MeasureWidth(strBeforeText, targetMaxSize) / scale, targetMaxSize.x);
  const float height = std::min(m_TargetText->MeasureHeight(strBeforeText, targetMaxSize) / scale, targetMaxSize.y);
  if (isCalcWidth) m_ResizeRect->SetWidth(width + vecOffsetSize.x);
  if (isCalcHeight) m_ResizeRect->SetHeight(height + vecOffsetSize.y);
  for (LayoutGroup* group : listShowLayout) {
    if (!group) continue;
    group->ComputeInputs();
    if (isCalcWidth) group->LayHorizontally();
    if (isCalcHeight) group->LayVertically();
  }
  Canvas::UpdateAll();
}

void UITextSizeAuto::Describe(Fields& f) {
  FIELDS(f, isTextAutoSize);
  OPTIONAL_FIELDS(f, m_TargetText, m_ResizeRect, listShowLayout);
  FIELDS(f, isCalcWidth, isCalcHeight);
}
