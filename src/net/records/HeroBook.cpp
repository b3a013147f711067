#include "net/records/HeroBook.h"

void HeroBookData::fields(Wire& w) { w(HeroID)(Awaken)(HighGrade)(HighLevel)(SkillUpCount); }

void HeroCollectionQuestData::fields(Wire& w) { w(nCollectionID)(aComplete); }

void HeroCostumeData::fields(Wire& w) { w(HeroCostume)(HeroID)(CostumeLevel); }

void HeroCostumeListDatas::fields(Wire& w) { w(CSN)(Datas); }

void HeroAccountStat::fields(Wire& w) {
  w(nCSN)(nAccountAtk)(nAccountDef)(nAccountHP)(nAccountSpeed)(nAccountCriticalDamage);
}
