#include "net/records/GuildWarMembers.h"

void GuildPVPSimpleUserData::fields(Wire& w) {
  w(nSN)(nCSN)(nGuildSN)(nGuildKey)(nMainExp)(sUserName)(sGuildName)(nGuildPVPAttackCount)(nAreaNumber);
  w(nTotalPower)(nLeaderHeroIndex)(nAllTotalHPGauge)(nLastOtherAttackerBattleTime)(nLastOtherAttakerCSN);
  w(sLastOtherUserName)(nLastOtherAttackerReTryCount);
}

void GuildPVPHeroData::fields(Wire& w) { w(nHSN)(sHeroData)(nRemainHP); }

void GuildPVPDeckData::fields(Wire& w) {
  w(nCSN)(nKey);
  for (std::size_t i = 0; i < aSlotHeroHSN.size(); ++i) w(aSlotHeroHSN[i])(aSlotHeroPos[i]);
  for (std::size_t i = 0; i < aSlotTowerID.size(); ++i) w(aSlotTowerID[i])(aSlotTowerPos[i]);
}

void GuildPVPTowerData::fields(Wire& w) { w(nUnitIndex)(nUnitLevel)(nUnitRemainHP); }

void GuildPVPUserData::fields(Wire& w) {
  w(nSN)(nCSN)(nGuildSN)(nGuildWarKey)(nMainExp)(sUserName)(sGuildName)(nGuildPVPAttackCount)(nAreaSlotNumber);
  w(nTotalPower)(nLeaderHeroIndex)(nAllTotalHPGauge)(sHeroData)(nAttackTowerLevel)(nTowerLevel1)(nTowerHP1);
  w(nTowerLevel2)(nTowerHP2)(nLastOtherAttackerBattleTime)(nLastOtherAttakerCSN)(sLastOtherUserName);
  w(nLastOtherAttackerReTryCount)(mGuildPVPDeckData);
}
