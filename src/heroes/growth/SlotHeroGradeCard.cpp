/*
 * Draws one row of the star-raising list: the target hero and the places for the heroes it takes.
 * Binding a record just stores it and raises a flag; the drawing waits for OnLateFrame, so several
 * changes before it cost one redraw. Whoever holds the record can ask for a redraw through its
 * isUpdateSlot without knowing the card. Taps run the other way, from the slots through Pass to
 * the handlers in the record.
 */
#include "heroes/growth/SlotHeroGradeCard.h"

#include "cards/hero/SlotHeroCard.h"
#include "data/resources/ResManager.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "heroes/growth/KxGameScreen_Hero_Grade.h"
#include "net/records/HeroShowData.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotHeroGradeCard);

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageSizeEnabled;

void SlotHeroGradeCard::HeroGradeElement::Describe(Fields& f) { FIELDS(f, gradePanel, slotHero, starImage); }

void SlotHeroGradeCard::Describe(Fields& f) {
  FIELDS(f, targetHero, slotSelect, bgHeroImage, bgAddImage, listGradeElement);
  CALLS(f, SetCardData, OnClickEmptyCard, OnClickAutoElement, OnClickAddHero);
}

void SlotHeroGradeCard::SetCardData(const Value& data) {
  slotShowData = data.As<SlotShowData>();
  IsUpdateSlot = true;
}

void SlotHeroGradeCard::OnLateFrame() {
  if (IsUpdateSlot || (slotShowData && slotShowData->isUpdateSlot)) UpdateHeroData();
}

void SlotHeroGradeCard::UpdateHeroData() {
  // Both flags go down before anything is drawn, so a request raised during the drawing is kept
  // for a later frame.
  IsUpdateSlot = false;
  if (slotShowData) slotShowData->isUpdateSlot = false;
  const Ptr<HeroShowData> target = slotShowData ? slotShowData->beforeData : nullptr;
  const bool hasTarget = target && target->HeroID != 0;
  SetUI_ActiveSelf(bgHeroImage, hasTarget);
  SetUI_ActiveSelf(bgAddImage, !hasTarget);
  SetUI_ActiveSelf(slotSelect, hasTarget && slotShowData->_isSelect);
  if (!hasTarget) return;
  targetHero->SetCardData(target, true);
  targetHero->slotClickHandler = [this](const Ptr<HeroShowData>&) { OnClickEmptyCard(); };
  UpdateGradeElement(target);
}

void SlotHeroGradeCard::UpdateGradeElement(const Ptr<HeroShowData>& target) {
  // Free places show the star of the target's own grade. With StarGrade 3, maxChoiceCount 3 and
  // one hero chosen, place 0 shows that hero, places 1 and 2 show i_star3_g, and the panels from
  // place 3 on are hidden.
  Sprite* const stars = ResManager::GetResSprite(Format("i_star{0}_g", target->StarGrade));
  const auto& chosen = slotShowData->listChoiceHero;
  for (std::int32_t i = 0; i < std::ssize(listGradeElement); ++i) {
    const HeroGradeElement& element = listGradeElement[i];
    const Ptr<HeroShowData> hero = i < std::ssize(chosen) ? chosen[i] : nullptr;
    SetUI_ActiveSelf(element.gradePanel, i < slotShowData->maxChoiceCount);
    element.slotHero->SetCardData(hero, false);
    element.slotHero->emptySlotClickHandler = [this](SlotHeroCard*) { OnClickEmptyCard(); };
    SetUI_ImageSizeEnabled(element.starImage, hero ? nullptr : stars);
  }
}

void SlotHeroGradeCard::Pass(SlotClickHandler SlotShowData::* handler) {
  const Ptr<SlotShowData> row = slotShowData;  // the handler may bind the card anew
  if (row && (*row).*handler) ((*row).*handler)(*row);
}

void SlotHeroGradeCard::OnClickAddHero() {
  // Inside the grade screen the screen itself adds the target; elsewhere the record's own handler
  // is used, if it has one.
  if (auto* const screen = object->FindUp<KxGameScreen_Hero_Grade>())
    screen->SlotClickAddHero();
  else if (slotShowData && slotShowData->slotClickAddHero)
    slotShowData->slotClickAddHero();
}
