/*
 * Shows the current turn of the spirit summon and the two that follow it. OnEnable clears the list
 * and rebuilds it from the rotation table, so the cards are up to date whenever the popup opens.
 */
#include "lobby/summon/KxGamePopup_SpiritGachaInfo.h"

#include "data/general/DataMain_DrawStructure.h"
#include "data/general/DataMain_SummonRotation.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/ScrollView.h"
#include "heroes/common/HeroScreens.h"
#include "lobby/summon/SlotSpiritGachaInfoCard.h"
#include "lobby/summon/Summons.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_SpiritGachaInfo);

using UtilFunction::DestroyChild;

void KxGamePopup_SpiritGachaInfo::OnEnable() {
  RvController::OnEnable();
  DestroyChild(m_Content);
  // If the summon isn't in the table, the list stays empty.
  if (!DataMain_DrawStructure::Instance()->GetResource(Summons::spiritSummon)) return;
  DataMain_SummonRotation& rotation = *DataMain_SummonRotation::Instance();
  const std::int32_t now = rotation.GetOrderNumber(Summons::spiritSummon),
                     turns = rotation.GetOrderCount(Summons::spiritSummon);
  // The order wraps around at the end: with 5 turns and now at 4, the cards get turns 4, 0 and 1.
  // With no turns the plain sum is used, as the remainder would divide by zero. The last argument
  // is the distance from the current turn, 0 for the present one.
  for (std::int32_t ahead = 0; ahead < 3; ++ahead)
    HeroScreens::AddShown(m_Content, m_SlotGachaInfoCard)
        ->Get<SlotSpiritGachaInfoCard>()
        ->SetCardData(Summons::spiritSummon, turns > 0 ? (now + ahead) % turns : now + ahead, ahead);
}

void KxGamePopup_SpiritGachaInfo::OnFrame() { HeroScreens::HoldAtTop(*this, m_ScrollRect); }
void KxGamePopup_SpiritGachaInfo::OnButtonClose() { Screens::CheckSceneClose(object->Name()); }

void KxGamePopup_SpiritGachaInfo::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_ScrollRect, m_Content, m_SlotGachaInfoCard);
  CALLS(f, OnButtonClose);
}
