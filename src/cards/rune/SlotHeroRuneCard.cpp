/*
 * Adds rune slots to a hero card. UpdateHeroData lets the base class fill the hero part, then
 * shows either the slots or, for heroes that IsExceptionHero picks out, a replacement, and gives
 * each slot an icon or a plus. A click is passed by name to the screen above, together with the
 * hero's data.
 */
#include "cards/rune/SlotHeroRuneCard.h"

#include <cstdint>
#include <string>

#include "data/hero/MaterialHeroes.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "data/rows/ItemRows.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "net/records/Runes.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvController.h"

using UtilFunction::IsExceptionHero;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ImageEnabled;

REGISTER_COMPONENT(SlotHeroRuneCard);

namespace {
/// An icon whose name ends with "_" and a digit has one for each grade.
Sprite* IconOfWornRune(const Ptr<RuneData>& rune) {
  if (!rune || rune->ISN < 1 || !rune->itemBaseData) return nullptr;
  const stDataItem_Item& item = rune->itemBaseData->excelData;
  std::string icon = item.icon;
  // Only the last character changes, to the grade plus one: with rarity 1 and grade 3, "icon_2"
  // becomes "icon_4". A grade no higher than the rarity keeps the row's icon.
  if (rune->runeGrade() > item.rarity && icon.size() >= 2 && icon[icon.size() - 2] == '_')
    icon.replace(icon.size() - 1, 1, std::to_string(rune->runeGrade() + 1));
  return ResManager::GetResSprite(icon);
}
}  // namespace

void SlotHeroRuneCard::UpdateHeroData() {
  SlotHeroCard::UpdateHeroData();
  const bool hasHero = heroShowData && heroShowData->heroBaseData;
  const bool isMaterial = hasHero && IsExceptionHero(heroShowData->heroBaseData, true, true, true);
  SetUI_ActiveSelf(runeslot_hero, !isMaterial);
  SetUI_ActiveSelf(runeslot_empty, isMaterial);
  std::int32_t slot = 0;
  for (const RuneCardRow& row : listHeroRune) {
    // Slots are numbered from 1, so slot is raised before the lookup. Without a hero each row
    // shows the plus.
    Sprite* icon = hasHero ? IconOfWornRune(heroShowData->dRuneDatas->GetData(++slot)) : nullptr;
    SetUI_ImageEnabled(row.rune_text, icon);
    SetUI_ActiveSelf(row.bgRune, icon != nullptr);
    SetUI_ActiveSelf(row.rune_plus, icon == nullptr);
  }
}

void SlotHeroRuneCard::OnClickRuneSlot() {
  RvController* screen = object->FindUp<RvController>();
  // Ignored while the slots are hidden or the hero has no positive HSN.
  if (screen && runeslot_hero->Active() && heroShowData && heroShowData->HSN > 0)
    screen->Call("OnClickRuneSlot", heroShowData);
}

void SlotHeroRuneCard::RuneCardRow::Describe(Fields& f) { FIELDS(f, bgRune, rune_plus, rune_text); }

void SlotHeroRuneCard::Describe(Fields& f) {
  SlotHeroCard::Describe(f);
  FIELDS(f, listHeroRune, runeslot_hero, runeslot_empty);
  CALLS(f, OnClickRuneSlot);
}
