/*
 * Moves the members of a guild war, with their heroes and decks, over the wire. The lobby's list
 * is sorted as it is read, and decks are made when first asked for.
 */
#include "net/records/GuildWarMembers.h"

#include <algorithm>
#include <tuple>

void GuildPVPSimpleUserData::fields(Wire& w) {
  w(nSN)(nCSN)(nGuildSN)(nGuildKey)(nMainExp)(sUserName)(sGuildName)(nGuildPVPAttackCount)(nAreaNumber);
  w(nTotalPower)(nLeaderHeroIndex)(nAllTotalHPGauge)(nLastOtherAttackerBattleTime)(nLastOtherAttakerCSN);
  w(sLastOtherUserName)(nLastOtherAttackerReTryCount);
}

// An empty list gives 0, which equals its size, so CheckAllKill is then true.
std::int32_t GuildPVPSimpleUserDatas::GetKillCount() const {
  return static_cast<std::int32_t>(
      std::ranges::count_if(Datas, [](const auto& member) { return member->nAllTotalHPGauge < 1; }));
}

void GuildPVPSimpleUserDatas::fields(Wire& w) {
  w(Datas);
  // Power decides and experience breaks a tie: 500 with 10 comes before 500 with 7, and both
  // before 400 with 99. Members equal in both keep the order they were sent in. A later change of
  // power doesn't sort again.
  if (w.IsReading())
    std::ranges::stable_sort(Datas, std::greater(),
                             [](const auto& member) { return std::tuple(member->nTotalPower, member->nMainExp); });
}

void GuildPVPHeroData::fields(Wire& w) { w(nHSN)(sHeroData)(nRemainHP); }

void GuildPVPDeckData::fields(Wire& w) {
  w(nCSN)(nKey);
  // Each hero is followed by its own position, then each tower likewise, so the arrays can't be
  // sent whole.
  for (std::size_t i = 0; i < aSlotHeroHSN.size(); ++i) w(aSlotHeroHSN[i])(aSlotHeroPos[i]);
  for (std::size_t i = 0; i < aSlotTowerID.size(); ++i) w(aSlotTowerID[i])(aSlotTowerPos[i]);
}

Ptr<GuildPVPDeckData> GuildPVPDeckDatas::GetData(std::int32_t key) {
  // A reference into the map, so the assignment below stores the new deck. Asking for a missing
  // key thus adds an entry, whose nCSN stays 0.
  Ptr<GuildPVPDeckData>& deck = Datas[key];
  if (!deck) {
    deck = Make<GuildPVPDeckData>();
    deck->nKey = key;
  }
  return deck;
}

void GuildPVPTowerData::fields(Wire& w) { w(nUnitIndex)(nUnitLevel)(nUnitRemainHP); }

void GuildPVPUserData::fields(Wire& w) {
  w(nSN)(nCSN)(nGuildSN)(nGuildWarKey)(nMainExp)(sUserName)(sGuildName)(nGuildPVPAttackCount)(nAreaSlotNumber);
  w(nTotalPower)(nLeaderHeroIndex)(nAllTotalHPGauge)(sHeroData)(nAttackTowerLevel)(nTowerLevel1)(nTowerHP1);
  w(nTowerLevel2)(nTowerHP2)(nLastOtherAttackerBattleTime)(nLastOtherAttakerCSN)(sLastOtherUserName);
  w(nLastOtherAttackerReTryCount)(mGuildPVPDeckData);
}
