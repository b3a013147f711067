/*
 * Fills the typed side of a hero row from its raw columns: enums by cast, texts through ReadText,
 * skills and places by copying.
 */
#include "data/hero/DataHero_HeroBase.h"

#include <algorithm>

#include "core/log/Log.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"

void DataHero_HeroBaseRow::Init_Editor_LoadRow() {
  heroType = static_cast<::eHeroType>(excelData.type);
  heroElementType = static_cast<eHeroElement>(excelData.elenemt);
  heroClassType = static_cast<eHeroClassType>(excelData.classtype);
  heroMoveType = static_cast<eHeroMoveType>(excelData.movetype);
  ReadText(excelData.name);
  ReadText(excelData.story);
  // Only a message: the rest of the row is still filled in.
  if (heroType == ::eHeroType::None)
    UtilFunction::LogError(
        Format("*** Error Init_Editor_LoadRow DataHero_HeroBase ID={0} eHeroType={1}", excelData.id, excelData.type));
  std::copy(excelData.skill.begin(), excelData.skill.end(), listSkill.begin());
  // The first place of 0 or less ends the list, so 5, 0, 7 keeps only 5. Both lists grow together,
  // and one index serves both.
  for (int n = excelData.location_id.first; n <= excelData.location_id.last && excelData.location_id[n] > 0; ++n) {
    listLocation_id.push_back(excelData.location_id[n]);
    listLocation_param.push_back(excelData.location_param[n]);
  }
}
