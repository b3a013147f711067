/*
 * Fills a display copy of a hero from a stored record or from another display copy, then finds the
 * rows that its card needs. Both forms of SetShowData end in the one for a plain record, which
 * copies the fields and calls FindBaseData. That runs the base class's lookup first, follows the
 * first skill up to the hero's level, and gives customHeroData the last word.
 */
#include "net/records/HeroShowData.h"

#include "data/hero/MaterialHeroes.h"
#include "net/records/HeroBook.h"

HeroShowData::HeroShowData() : sHeroAccountStat(Make<HeroAccountStat>()) {}
HeroShowData::HeroShowData(const Ptr<HeroData>& newData) : HeroShowData() { SetShowData(newData); }
HeroShowData::HeroShowData(const Ptr<HeroShowData>& newData) : HeroShowData() { SetShowData(newData); }

void HeroShowData::SetShowData(const Ptr<HeroData>& newData) {
  isUpdateSlot = true;
  if (!newData) return;
  UserCSN = newData->UserCSN;
  HSN = newData->HSN;
  HeroID = newData->HeroID;
  StarGrade = newData->StarGrade;
  Exp = newData->Exp;
  Level = newData->Level;
  Awaken = newData->Awaken;
  SkillID = newData->SkillID;
  // A deep clone, so that a change to the shown runes doesn't reach those of the source.
  dRuneDatas = UtilFunction::FieldDeepClone(newData->dRuneDatas);
  isNewItem = newData->isNewItem;
  Lock = newData->Lock;
  HeroCostume = newData->HeroCostume;
  RequestMissionStatus = newData->RequestMissionStatus;
  FindBaseData();
}

void HeroShowData::SetShowData(const Ptr<HeroShowData>& newData) {
  slotSeqNo = newData->slotSeqNo;
  CSN = newData->CSN;
  bDrawExpGague = newData->bDrawExpGague;
  bMaxLevelDrawLevel = newData->bMaxLevelDrawLevel;
  eAreaModeType = newData->eAreaModeType;
  isEventIcon = newData->isEventIcon;
  isRareFX = newData->isRareFX;
  isPassDisable = newData->isPassDisable;
  markerValue = newData->markerValue;
  typeHeroTower = newData->typeHeroTower;
  guildPvpHeroData = newData->guildPvpHeroData;
  nCardCustomValue = newData->nCardCustomValue;
  isBossRaidEnemy = newData->isBossRaidEnemy;
  // The conversion picks the overload for a plain record; newData as it stands would call this
  // same method without end.
  SetShowData(Ptr<HeroData>(newData));
}

void HeroShowData::FindBaseData() {
  HeroData::FindBaseData();
  heroSkillLevelBase = nullptr;
  nSkillFairy = SkillFairy::None;
  if (heroBaseData) {
    isFindBaseData = true;
    // For other types than Player the grade follows from the level and replaces the copied one; at
    // level 0 the copied one stays.
    if (heroBaseData->heroType != eHeroType::Player && Level > 0) StarGrade = UtilFunction::GetMonsterGrade(Level);
    auto skill = DataHero_SkillBase::Instance()->GetResource(heroBaseData->listSkill[0]);
    nSkillFairy = SkillFairyOf(skill);
    // One link of the chain per level: level 3 ends at the third skill, level 0 or 1 at the first.
    // It ends sooner at a skill that names itself as the next, or when a row is missing, and then
    // the last one found stays.
    for (std::int32_t step = 1; skill; ++step) {
      heroSkillLevelBase = skill;
      if (step >= Level || skill->excelData.nextskill == skill->excelData.id) break;
      skill = DataHero_SkillBase::Instance()->GetResource(skill->excelData.nextskill);
    }
  }
  // Runs after the lookups, so that what it sets isn't overwritten by them.
  if (customHeroData) customHeroData(*this);
  isUpdateSlot = true;
}

void HeroShowData::fields(Wire& w) {
  HeroData::fields(w);
  if (!w.IsReading() && !w.IsWriting()) w(sHeroAccountStat);  // a deep copy has its own
}
