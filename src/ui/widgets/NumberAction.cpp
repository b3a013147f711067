/*
 * Counts a text from one number to another. SetAnimationText stores the run and writes the start
 * value at once; OnFrame then waits out the delay, interpolates and writes the value of the
 * moment. Both write through ChangeString, which adds sign, commas and the extra strings, so
 * strings set before the run starts are in its first text too.
 */
#include "ui/widgets/NumberAction.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(NumberAction);

void NumberAction::FindObjects() {
  // The flag is raised before the search, so a text that isn't found isn't looked for again.
  if (isFindObjects) return;
  isFindObjects = true;
  if (!vTargetText) vTargetText = object->Get<Text>();
}

void NumberAction::SetAnimationText(std::int32_t pStartValue, std::int32_t pEndValue, float nUpdateSpeed, bool bSigh,
                                    bool bComma, float nDelayTime) {
  FindObjects();
  mStartValue = pStartValue;
  mEndValue = pEndValue;
  mUpdateDelta = nUpdateSpeed;
  m_bSigh = bSigh;
  m_bComma = bComma;
  mDelayTime = nDelayTime;
  // Both clocks start over, so a call in the middle of a run replaces it and waits for the new
  // delay.
  mDelayDeltaTime = mElaspedTime = 0;
  UtilFunction::SetUI_Text(vTargetText, ChangeString(mStartValue));
  // Equal ends need no run, as the text already shows the result.
  mIsInit = mStartValue != mEndValue;
}

void NumberAction::OnFrame() {
  if (!mIsInit) return;
  mDelayDeltaTime += Clock::DeltaTime();
  if (mDelayDeltaTime < mDelayTime) return;
  // From 100 to 200 at speed 2, a quarter of a second of progress gives 0.5 and shows 150. A speed
  // of 0 never gets to 1, so IsRunning stays true.
  mElaspedTime += Clock::DeltaTime() * mUpdateDelta;
  // The last write takes the integer itself, because a float can't hold every integer above
  // 16,777,216.
  std::int32_t value = mEndValue;
  if (mElaspedTime >= 1) {
    mElaspedTime = 1;
    mIsInit = false;
  } else {
    value = ToInt(Lerp(static_cast<float>(mStartValue), static_cast<float>(mEndValue), mElaspedTime));
  }
  UtilFunction::SetUI_Text(vTargetText, ChangeString(value));
}

void NumberAction::SetAddString(const std::string& sAddString, bool isAddFront) {
  m_AddString = sAddString;
  m_isAddFront = isAddFront;
}
void NumberAction::SetAddFrontEndString(const std::string& sFrontString, const std::string& sEndString) {
  m_AddString = sFrontString;
  m_EndString = sEndString;
  m_isAddFrontEnd = true;
}

std::string NumberAction::NumberOf(std::int32_t nValue) const {
  // The direction is that of the whole run, so every step from 50 to 20 counts as falling.
  const bool rises = mEndValue >= mStartValue;
  if (m_bComma && m_bSigh) return UtilFunction::GetSignNumberComma(nValue, rises);
  if (m_bComma) return UtilFunction::GetNumberComma(nValue);
  if (m_bSigh) return FormatValue(nValue, rises ? "+0" : "-0");
  return std::to_string(nValue);
}
std::string NumberAction::ChangeString(std::int32_t nValue) const {
  const std::string number = NumberOf(nValue);
  if (m_isAddFrontEnd) return m_AddString.empty() || m_EndString.empty() ? number : m_AddString + number + m_EndString;
  return m_isAddFront ? m_AddString + number : number + m_AddString;
}

void NumberAction::Describe(Fields& f) { OPTIONAL_FIELDS(f, vTargetText); }
