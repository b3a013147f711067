#pragma once

#include <string>
#include <vector>

#include "data/hero/SummonOdds.h"
#include "engine/objects/Component.h"

class Text;

/// What a summon brings, grade by grade.
class SlotGachaInfoCard : public Component {
 public:
  struct GachaInfoCardRow {
    Ref<Text> TitleText, DescElementText, TenthText;
    std::vector<Ref<Text>> GradeText, RateText, DescGradeText;  // a line for each grade
    void Describe(Fields& f);
  };
  static std::string NameOf(const SummonOdds::Grade& grade);

  void SetCardData(std::int32_t id);
  void OnButton();  // to the chance of each hero
  void Describe(Fields& f) override;

 private:
  std::int32_t m_ID = 0;
  GachaInfoCardRow m_GachaInfoCard;
};
