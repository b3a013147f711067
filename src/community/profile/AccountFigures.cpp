/*
 * Works out profile numbers by walking the account's records in UserData and matching them with
 * the data tables. Nothing is kept between calls, so each call counts afresh and the records must
 * be loaded by then. Where a figure needs a table row and the row is missing, the entry adds
 * nothing. TowerFloor differs in that it reads just the record it is given.
 */
#include "community/profile/AccountFigures.h"

#include "core/Saturated.h"
#include "core/time/ServerTime.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/item/DataItem_Item.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Quests.h"
#include "net/records/Runes.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

/// The book also records heroes that it has no page for, such as those that only serve as material.
AccountFigures::Share AccountFigures::CollectedHeroes() {
  Share found{.whole = DataHero_HeroBase::Instance()->GetCollectionHeroCount()};
  for (const auto& [id, entry] : UserData::dHeroBookDatas->Datas) {
    const auto hero = DataHero_HeroBase::Instance()->GetResource(id);
    // Adds 0 or 1. Of three recorded ids, one with book 0 and one without a hero row, part grows
    // by 1.
    found.part += hero && hero->excelData.book > 0;
  }
  return found;
}

AccountFigures::Share AccountFigures::ClearedStoryStages() {
  Share cleared;
  for (const auto& [index, stage] : DataStage_StageBase::Instance()->GetResEnumerator()) {
    const auto area = DataStage_AreaBase::Instance()->GetResource(stage->excelData.area);
    // Stages of other modes are left out of both numbers. With 200 Explore stages and 50 of them
    // cleared, the share is 50 of 200 and Rate gives 0.25.
    if (!area || area->eAreaModeType != AreaModeType::Explore) continue;
    ++cleared.whole;
    cleared.part += UserData::dStageClearGrades->IsCleared(index);
  }
  return cleared;
}

// The counter is found under a key made of the category and four zeros. The caller picks the value
// for a missing one, since 0 isn't right for every figure.
std::int32_t AccountFigures::Counter(_tagQUESTCATEGORY category, std::int32_t whenMissing) {
  const auto counter =
      UserData::dOnceQuestValueDatas->GetData(Net::GetQuestValueKey(static_cast<std::int32_t>(category), 0, 0, 0, 0));
  return counter ? counter->Count : whenMissing;
}

std::int32_t AccountFigures::HeroesFromLevel(std::int32_t level) {
  std::int32_t count = 0;
  for (const auto& [hsn, hero] : UserData::dHeroDatas->Datas)
    if (hero->Level >= level) ++count;
  return count;
}

std::int32_t AccountFigures::SkillLevels() {
  std::int32_t sum = 0;
  for (const auto& [hsn, hero] : UserData::dHeroDatas->Datas)
    for (const std::int32_t id : hero->SkillID)
      if (const auto skill = DataHero_SkillBase::Instance()->GetResource(id)) sum += skill->excelData.skill_lv;
  return sum;
}

std::int32_t AccountFigures::Stars() {
  std::int32_t sum = 0;
  for (const auto& [stage, clear] : UserData::dStageClearGrades->Datas)
    sum = Saturated(std::int64_t{sum} + clear->nTotalStar);
  return sum;
}

std::int32_t AccountFigures::TowerFloor(const TowerStageData& tower) {
  // Once the reset time has passed, the stored floor belongs to a finished period and counts as 0.
  return tower.nNextResetTime < UtilFunction::GetNowGmTimeSecond() ? 0 : tower.nTowerNormalFloor;
}

AccountFigures::Runes AccountFigures::CountRunes() {
  constexpr std::int32_t topLevel = 15, topGrade = 6, runeType = 2;
  Runes runes;
  // The two tests are independent: a six-star rune at level 15 raises both counts. The level is
  // the rune's, the stars are its item's.
  const auto count = [&](const RuneData& rune, std::int32_t stars) {
    if (rune.RuneLevel >= topLevel) ++runes.ofLevel15;
    if (stars >= topGrade) ++runes.ofGrade6;
  };
  for (const auto& [hsn, hero] : UserData::dHeroDatas->Datas)
    for (const auto& [slot, rune] : hero->dRuneDatas->Datas)
      if (const auto item = DataItem_Item::Instance()->GetResource(rune->ItemID)) count(*rune, item->excelData.star);
  for (const auto& [serial, entry] : UserData::dInventoryDatas->Datas) {
    const auto item = DataItem_Item::Instance()->GetResource(entry->ItemID);
    if (item && item->excelData.type == runeType && entry->sRuneData) count(*entry->sRuneData, item->excelData.star);
  }
  return runes;
}
