#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/Component.h"

class Text;

/// Runs the number of a text from one value to another.
class NumberAction : public Component {
 public:
  /// The speed is the part of the way a second. A sign tells whether the number rises or falls; it stands before the
  /// value's own.
  void SetAnimationText(std::int32_t pStartValue, std::int32_t pEndValue, float nUpdateSpeed, bool bSigh, bool bComma,
                        float nDelayTime);
  void StopNumberAction() { mIsInit = false; }  // uncalled; the text keeps what it shows
  void SetAddString(const std::string& sAddString, bool isAddFront);
  void SetAddFrontEndString(const std::string& sFrontString, const std::string& sEndString);  // both, or neither shows
  std::string ChangeString(std::int32_t nValue) const;
  bool IsRunning() const { return mIsInit; }

  void OnCreate() override { FindObjects(); }
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  std::string NumberOf(std::int32_t nValue) const;
  Ref<Text> vTargetText;  // the object's own when none was told
  bool isFindObjects = false, mIsInit = false;
  std::int32_t mStartValue = 0, mEndValue = 0;
  float mUpdateDelta = 2, mElaspedTime = 0, mDelayTime = 0, mDelayDeltaTime = 0;
  bool m_bComma = true, m_bSigh = true;
  std::string m_AddString, m_EndString;
  bool m_isAddFront = false, m_isAddFrontEnd = false;
};
