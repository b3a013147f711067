/*
 * Fills a recipe's card from the table row at 1 of its group and hands taps, with the group id, to
 * whoever set the click handler. The selection mark is compared with the shared selection on every
 * frame, so nobody has to tell the card when another group is selected.
 */
#include "heroes/mix/SlotHeroMixCard.h"

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/HeroMixRules.h"
#include "data/general/DataMain_HeroMix.h"
#include "data/hero/DataHero_HeroBase.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "net/records/HeroShowData.h"
#include "net/session/Selection.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotHeroMixCard);

using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

void SlotHeroMixCard::SetCardData(std::int32_t id) {
  m_HeroMixGroupID = id;
  const auto result = DataMain_HeroMix::Instance()->Place(id, 1);
  const auto hero = result ? DataHero_HeroBase::Instance()->GetResource(result->excelData.mix_material) : nullptr;
  // The group id is already stored here, so OnFrame goes on comparing it even if the card stays
  // undrawn.
  if (!hero) return;
  m_HeroMixCardRow.slotHeroCard->SetCardData(HeroDisplay::FromTable(hero->excelData.id), false);
  m_HeroMixCardRow.slotHeroCard->slotClickHandler = [this](const Ptr<HeroShowData>&) { OnButton(); };
  SetUI_Text(m_HeroMixCardRow.nameText, hero->excelData.name);
  // Three usable materials read "(3/4)"; the 4 is fixed text, not a count from the table.
  SetUI_Text(m_HeroMixCardRow.amountText, Format("({0}/4)", HeroMixRules::CountUsable(id, 1)));
}

void SlotHeroMixCard::OnButton() {
  if (m_ClickHandler) m_ClickHandler(m_HeroMixGroupID);
}

void SlotHeroMixCard::OnFrame() {
  SetUI_ActiveSelf(m_HeroMixCardRow.Select, m_HeroMixGroupID == Selection::m_SelectHeroMixGroup);
}

void SlotHeroMixCard::HeroMixCardRow::Describe(Fields& f) { FIELDS(f, slotHeroCard, amountText, nameText, Select); }

void SlotHeroMixCard::Describe(Fields& f) {
  FIELDS(f, m_HeroMixCardRow);
  CALLS(f, OnButton);
}
