/*
 * Lists the odds of one summon, with a heading card for each grade followed by the cards of its
 * heroes. OnSet takes the summon ID from the payload, clears the old list and builds the new one
 * from SummonOdds.
 */
#include "lobby/summon/KxGamePopup_GachaRateInfo.h"

#include "data/general/DataMain_DrawStructure.h"
#include "data/hero/SummonOdds.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "lobby/summon/SlotGachaGradeInfoCard.h"
#include "lobby/summon/SlotGachaInfoCard.h"
#include "lobby/summon/SlotGachaRateInfoCard.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_GachaRateInfo);

using UtilFunction::DestroyChild;
using UtilFunction::SetUI_Text;

void KxGamePopup_GachaRateInfo::OnSet(const Value& data) {
  RvController::OnSet(data);
  // Cleared before the ID is checked, so the rows of an earlier summon don't remain when the new
  // ID is missing or unknown.
  DestroyChild(m_Content);
  const Value& id = HeroScreens::Argument(data, 0);
  const auto summon = id.IsNumber() ? DataMain_DrawStructure::Instance()->GetResource(id.Int()) : nullptr;
  if (!summon) return;
  SetUI_Text(m_TitleText, summon->excelData.name);
  // The odds are found by the rate type that belongs to the summon, not by its ID directly.
  for (const SummonOdds::Grade& grade : SummonOdds::Of(SummonOdds::RateType(id.Int()))) {
    HeroScreens::AddShown(m_Content, m_SlotGachaGradeInfoCard)
        ->Get<SlotGachaGradeInfoCard>()
        ->SetCardData(SlotGachaInfoCard::NameOf(grade), Format("{0}%", grade.percent));
    // A grade's percentage is split evenly among its heroes: 3% over 12 heroes gives 0.25 each. A
    // grade without heroes shows its heading alone and never reaches the division.
    for (const auto& hero : grade.heroes)
      HeroScreens::AddShown(m_Content, m_SlotGachaRateInfoCard)
          ->Get<SlotGachaRateInfoCard>()
          ->SetCardData(hero->excelData.elenemt, hero->excelData.name,
                        grade.percent / static_cast<float>(grade.heroes.size()));
  }
}

void KxGamePopup_GachaRateInfo::OnFrame() { HeroScreens::HoldAtTop(*this, m_ScrollRect); }
void KxGamePopup_GachaRateInfo::OnButtonClose() { Screens::CheckSceneClose(object->Name()); }

void KxGamePopup_GachaRateInfo::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_ScrollRect, m_TitleText, m_Content, m_SlotGachaGradeInfoCard, m_SlotGachaRateInfoCard);
  CALLS(f, OnButtonClose);
}
