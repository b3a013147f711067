/*
 * Writes a grade's heading and its chance into two texts; both strings arrive ready to show, so
 * nothing is formatted or looked up here.
 */
#include "lobby/summon/SlotGachaGradeInfoCard.h"

#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotGachaGradeInfoCard);

using UtilFunction::SetUI_Text;

void SlotGachaGradeInfoCard::SetCardData(const std::string& grade, const std::string& rate) {
  SetUI_Text(GradeText, grade);
  SetUI_Text(RateText, rate);
}

void SlotGachaGradeInfoCard::Describe(Fields& f) { FIELDS(f, GradeText, RateText); }
