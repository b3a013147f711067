/*
 * Fills the introduction of a hero from its own record and its resource row, the picture first and
 * then the stars, icons and texts.
 */
#include "heroes/common/HeroIntroduction.h"

#include "cards/hero/HeroDisplay.h"
#include "cards/rules/GameDataDisplay.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/rows/HeroRows.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Heroes.h"
#include "ui/UiSetters.h"

using UtilFunction::FindHeroSkelo, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text;

void HeroIntroduction::Describe(Fields& f) {
  FIELDS(f, HeroSkeloBase, StarGrade, Elemental, ClassIcon, HeroName, UnitText, ElementalName, ClassName);
}

void HeroIntroduction::Show(const HeroData& hero) const {
  const auto row = DataHero_HeroBase::Instance()->GetResource(hero.HeroID);
  // This call comes before the return so that a missing row still passes empty names for the
  // picture; the other widgets then keep what they showed.
  FindHeroSkelo(HeroSkeloBase, row ? hero.GetHeroSkelo() : "", row ? row->excelData.Heroillust : "");
  if (!row) return;
  const stResData_HeroBase& base = row->excelData;
  // The false is the awakened flag, so the stars are drawn as unawakened whatever the hero's
  // Awaken says.
  HeroDisplay::ShowImage(StarGrade, HeroDisplay::Stars(hero.StarGrade, false));
  SetUI_ImageEnabled(Elemental, HeroDisplay::LargeElementIcon(base));
  SetUI_Text(ElementalName, HeroDisplay::ElementName(base));
  SetUI_ImageEnabled(ClassIcon, HeroDisplay::ClassIcon(base));
  SetUI_Text(ClassName, HeroDisplay::ClassName(base));
  SetUI_Text(HeroName, base.name);
  SetUI_Text(UnitText, HeroDisplay::RandomSpeech(base.id));
}
