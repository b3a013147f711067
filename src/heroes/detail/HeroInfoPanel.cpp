/*
 * Spreads one hero record over a card, a title, stats and skills. Both ways to set a hero end in
 * the SetData that takes a record, which fills the card and then calls ShowHeroInfo. OnEnable
 * calls it too, so the record may come before or after the panel is enabled.
 */
#include "heroes/detail/HeroInfoPanel.h"

#include <cstdint>
#include <utility>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "data/hero/DataHero_HeroBase.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(HeroInfoPanel);

using UtilFunction::SetUI_ActiveSelf;

void HeroInfoPanel::Describe(Fields& f) { FIELDS(f, heroAbility, slotHeroCard, heroTitle, skillMenu); }

void HeroInfoPanel::FindObjects() {
  // Later calls return here, so the card is stripped and the tooltips are bound once.
  if (std::exchange(isFindObjects, true)) return;
  SetUI_ActiveSelf(std::exchange(slotHeroCard->heroCard.heroElenemt, nullptr), false);
  skillMenu.BindToTooltips(false);
}

void HeroInfoPanel::OnEnable() { ShowHeroInfo(); }
void HeroInfoPanel::OnDisable() { Screens::CheckSceneClose("KxGamePopup_Skill_RangeMap", true); }

void HeroInfoPanel::SetData(std::int32_t nHeroID) { SetData(HeroDisplay::FromTable(nHeroID)); }

void HeroInfoPanel::SetData(const Ptr<HeroShowData>& hero) {
  heroShowData = hero;
  if (hero && !hero->isFindBaseData) hero->FindBaseData();
  SetUI_ActiveSelf(slotHeroCard, true);
  slotHeroCard->SetCardData(hero, false);
  ShowHeroInfo();
}

void HeroInfoPanel::ShowHeroInfo() {
  FindObjects();
  if (!heroShowData) return;
  skillMenu.Show(*heroShowData);
  // Skills are drawn by now; without a row, title and stats stay as they were.
  if (!heroShowData->heroBaseData) return;
  heroTitle.Show(heroShowData->heroBaseData->excelData,
                 heroShowData->Level >= 1 ? Format("Lv.{0}", heroShowData->Level) : "");
  heroAbility.Show(heroShowData, {});
}
