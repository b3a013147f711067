#pragma once

#include "net/records/Heroes.h"
#include "net/wire/Record.h"

/// A member as the lobby of the war shows it.
struct GuildPVPSimpleUserData : Record<GuildPVPSimpleUserData> {
  std::int32_t nSN = 0, nCSN = 0, nGuildSN = 0, nGuildKey = 0, nMainExp = 0;
  std::string sUserName, sGuildName;
  std::int32_t nGuildPVPAttackCount = 0;  // attacks left
  std::int32_t nAreaNumber = 0, nTotalPower = 0, nLeaderHeroIndex = 0;
  std::int32_t nAllTotalHPGauge = 0;  // what is left of the member's defence; 0 or less: defeated
  std::int32_t nLastOtherAttackerBattleTime = 0, nLastOtherAttakerCSN = 0;
  std::string sLastOtherUserName;
  std::int32_t nLastOtherAttackerReTryCount = 0;

  void fields(Wire& w);
};

/// The strongest comes first.
struct GuildPVPSimpleUserDatas
    : RecordList<GuildPVPSimpleUserDatas, GuildPVPSimpleUserData, &GuildPVPSimpleUserData::nCSN> {
  std::int32_t GetKillCount() const;  // members that are defeated
  bool CheckAllKill() const { return GetKillCount() == static_cast<std::int32_t>(Datas.size()); }

  void fields(Wire& w);
};

struct GuildPVPHeroData : Record<GuildPVPHeroData> {
  std::int32_t nHSN = 0;
  Ptr<HeroData> sHeroData = Make<HeroData>();
  std::int32_t nRemainHP = 0;  // below 1: defeated

  void fields(Wire& w);
};

struct GuildPVPHeroDatas : RecordMap<GuildPVPHeroDatas, GuildPVPHeroData, &GuildPVPHeroData::nHSN> {};

/// Its keys are those of the war in DeckKey (net/records/Decks.h).
struct GuildPVPDeckData : Record<GuildPVPDeckData> {
  std::int32_t nCSN = 0, nKey = 0;

  std::array<std::int32_t, 4> aSlotHeroHSN{}, aSlotHeroPos{1, 2, 3, 4};
  std::array<std::int32_t, 2> aSlotTowerID{}, aSlotTowerPos{10, 11};

  void fields(Wire& w);
};

struct GuildPVPDeckDatas : RecordMap<GuildPVPDeckDatas, GuildPVPDeckData, &GuildPVPDeckData::nKey> {
  Ptr<GuildPVPDeckData> GetData(std::int32_t key);  // made when missing
};

/// A tower in a battle of the guild war. Never sent.
struct GuildPVPTowerData : Record<GuildPVPTowerData> {
  std::int32_t nUnitIndex = 0, nUnitLevel = 0, nUnitRemainHP = 0;

  void fields(Wire& w);
};

/// A member with all that the war needs.
struct GuildPVPUserData : Record<GuildPVPUserData> {
  std::int32_t nSN = 0, nCSN = 0, nGuildSN = 0, nGuildWarKey = 0, nMainExp = 0;
  std::string sUserName, sGuildName;
  std::int32_t nGuildPVPAttackCount = 0;  // attacks left
  std::int32_t nAreaSlotNumber = 0, nTotalPower = 0, nLeaderHeroIndex = 0;
  std::int32_t nAllTotalHPGauge = 0;  // what is left of the member's defence; 0 or less: defeated
  Ptr<GuildPVPHeroDatas> sHeroData = Make<GuildPVPHeroDatas>();
  std::int32_t nAttackTowerLevel = 0, nTowerLevel1 = 0, nTowerHP1 = 0, nTowerLevel2 = 0, nTowerHP2 = 0,
               nLastOtherAttackerBattleTime = 0, nLastOtherAttakerCSN = 0;
  std::string sLastOtherUserName;
  std::int32_t nLastOtherAttackerReTryCount = 0;
  Ptr<GuildPVPDeckDatas> mGuildPVPDeckData = Make<GuildPVPDeckDatas>();

  void fields(Wire& w);
};

struct GuildPVPUserDatas : RecordList<GuildPVPUserDatas, GuildPVPUserData, &GuildPVPUserData::nCSN> {};
