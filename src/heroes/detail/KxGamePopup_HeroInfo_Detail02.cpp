/*
 * Hands the hero record in the popup's payload to a panel, then replaces the HP text with a
 * message if the hero is of the boss raid type.
 */
#include "heroes/detail/KxGamePopup_HeroInfo_Detail02.h"

#include <cstdint>

#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/HeroTypes.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "heroes/common/HeroScreens.h"
#include "heroes/detail/HeroInfoPanel.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_HeroInfo_Detail02);

using UtilFunction::SetUI_Text;

void KxGamePopup_HeroInfo_Detail02::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, heroInfoPanel);
  CALLS(f, OnCancelButton);
}

void KxGamePopup_HeroInfo_Detail02::OnSet(const Value& data) {
  constexpr std::int32_t healthUnknown = 93505;
  RvController::OnSet(data);
  const Ptr<HeroShowData> hero = HeroScreens::RecordOf<HeroShowData>(data, this);
  // A payload without a usable record leaves the panel as it was, while an empty payload passes a
  // null record on to it.
  if (!hero && !data.IsNone()) return;
  heroInfoPanel->SetData(hero);
  // Follows SetData, so this text stands whatever the panel wrote there.
  if (hero && hero->heroBaseData && hero->heroBaseData->heroType == eHeroType::BossRaid)
    SetUI_Text(heroInfoPanel->heroAbility.uiHP, ResManagerMessage::GetMsg(healthUnknown));
}
