/*
 * Lists the grades of a summon with their chances, one layout line for each grade. SetCardData
 * takes the summon's row for title and notice, and SummonOdds for the grades of its rate type.
 * FeaturedIn decides in both NameOf and SetCardData whether a grade is told by its featured hero.
 * The id is kept so that OnButton can hand it to the popup with the detailed rates.
 */
#include "lobby/summon/SlotGachaInfoCard.h"

#include "data/general/DataMain_DrawStructure.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/SummonOdds.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(SlotGachaInfoCard);

using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

namespace {
DataHero_HeroBase::Row FeaturedIn(const SummonOdds::Grade& grade) {
  // Zero or less means that no hero is featured. An id the hero table lacks also gives null, and
  // the grade is then named like an ordinary one.
  const std::int32_t hero = grade.row->excelData.pick_up_hero;
  return hero > 0 ? DataHero_HeroBase::Instance()->GetResource(hero) : nullptr;
}
}  // namespace

std::string SlotGachaInfoCard::NameOf(const SummonOdds::Grade& grade) {
  const auto featured = FeaturedIn(grade);
  const std::int32_t name = grade.row->excelData.description[3];
  return featured ? ResManagerMessage::GetMsg(name, featured->excelData.name) : ResManagerMessage::GetMsg(name);
}

void SlotGachaInfoCard::SetCardData(std::int32_t id) {
  m_ID = id;
  const auto summon = DataMain_DrawStructure::Instance()->GetResource(id);
  if (!summon) return;
  const GachaInfoCardRow& card = m_GachaInfoCard;
  SetUI_Text(card.TitleText, summon->excelData.name);
  const std::vector<SummonOdds::Grade> grades = SummonOdds::Of(SummonOdds::RateType(id));
  for (std::size_t line = 0; line < card.GradeText.size(); ++line) {
    SetUI_ActiveSelf(card.GradeText[line]->object->Parent(), line < grades.size());
    if (line >= grades.size()) continue;
    const SummonOdds::Grade& grade = grades[line];
    const stResData_DrawRate& rate = grade.row->excelData;
    const std::int32_t detail = FeaturedIn(grade) ? 0 : rate.description[2];
    // One text shared by all lines; the last grade written decides what it says.
    SetUI_Text(card.DescElementText, ResManagerMessage::GetMsg(rate.description[1]));
    SetUI_Text(card.GradeText[line], NameOf(grade));
    SetUI_Text(card.RateText[line], Format("{0}%", grade.percent));
    SetUI_ActiveSelf(card.DescGradeText[line], detail > 0);
    // A grade of 8 heroes passes both 8 and "1/8" to the message. A featured grade has detail 0,
    // so its line stays hidden.
    if (detail > 0)
      SetUI_Text(card.DescGradeText[line], ResManagerMessage::GetMsg(detail, rate.summon_grade, grade.heroes.size(),
                                                                     Format("1/{0}", grade.heroes.size())));
  }
  const std::int32_t note = summon->excelData.tenth_NoticeText;
  SetUI_ActiveSelf(card.TenthText, note > 0);
  if (note > 0) SetUI_Text(card.TenthText, ResManagerMessage::GetMsg(note));
}

void SlotGachaInfoCard::OnButton() { Screens::PopUp("KxGamePopup_GachaRateInfo", Value::List{m_ID}); }

void SlotGachaInfoCard::GachaInfoCardRow::Describe(Fields& f) {
  FIELDS(f, TitleText, DescElementText, TenthText, GradeText, RateText, DescGradeText);
}

void SlotGachaInfoCard::Describe(Fields& f) {
  FIELDS(f, m_GachaInfoCard);
  CALLS(f, OnButton);
}
