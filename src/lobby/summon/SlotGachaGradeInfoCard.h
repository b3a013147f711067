#pragma once

#include <string>

#include "engine/objects/Component.h"

class Text;

/// The heading of a grade in the list of chances.
class SlotGachaGradeInfoCard : public Component {
 public:
  void SetCardData(const std::string& grade, const std::string& rate);
  void Describe(Fields& f) override;

 private:
  Ref<Text> GradeText, RateText;
};
