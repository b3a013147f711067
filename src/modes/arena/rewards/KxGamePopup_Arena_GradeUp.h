#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "modes/versus/HeldPopup.h"

class Image;
class Text;

/// Tells of the new grade that is its payload.
class KxGamePopup_Arena_GradeUp : public HeldPopup {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  Ref<Image> m_GradeImg;
  Ref<Text> m_GradeName, m_GradeText1;
};
