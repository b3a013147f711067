/*
 * Fills a panel with the title, the waiting time and the hero cards of one turn in the rotation.
 * The order picks the rate type and thus the heroes, while nNum sets only title and time, so the
 * caller must pass a matching pair.
 */
#include "lobby/summon/SlotSpiritGachaInfoCard.h"

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_SummonRotation.h"
#include "data/hero/SummonOdds.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "lobby/summon/Summons.h"
#include "net/records/HeroShowData.h"
#include "net/session/Calendar.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(SlotSpiritGachaInfoCard);

using UtilFunction::DestroyChild;
using UtilFunction::GetRemainTimeStr;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

void SlotSpiritGachaInfoCard::SetCardData(std::int32_t nID, std::int32_t nOrder, std::int32_t nNum) {
  constexpr std::int32_t firstTitle = 21265;
  const double turn = DataMain_Config::GetConfigInt("c_soul_gacha_rotation_time");
  // The titles are consecutive messages: 21265 for nNum 0, up to 21267 for 2.
  SetUI_Text(m_TitleText, ResManagerMessage::GetMsg(firstTitle + nNum));
  SetUI_ActiveSelf(m_RemainPanel, nNum > 0);
  // The next turn starts when the running one ends, and each later one a full turn after that.
  // With 3600 seconds remaining and turns of 86400, nNum 2 shows 90000 seconds.
  if (nNum > 0)
    SetUI_Text(m_RemainText, GetRemainTimeStr(DataMain_SummonRotation::GetRemainTime() + (nNum - 1) * turn));
  // Clears the cards of an earlier call, which would otherwise stay beside the new ones.
  DestroyChild(m_Content);
  for (const Ptr<HeroShowData>& hero : Summons::LineUp(SummonOdds::RateType(nID, nOrder))) {
    SlotHeroCard* card = HeroScreens::AddCard(m_Content, m_SlotHeroCard, hero);
    card->slotClickHandler = HeroDisplay::OpenDetail;
  }
}

void SlotSpiritGachaInfoCard::Describe(Fields& f) {
  FIELDS(f, m_TitleText, m_RemainText, m_RemainPanel, m_Content, m_SlotHeroCard);
}
