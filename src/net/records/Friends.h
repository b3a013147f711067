#pragma once

#include <limits>

#include "net/records/Arena.h"
#include "net/records/Decks.h"
#include "net/records/GuildDungeon.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/PlayTime.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/wire/Record.h"

class Object;
struct DataHero_HeroBaseRow;

enum class _tagFRIENDSTATUS : std::int32_t { WAIT, INVITED, ACCEPTED };
enum class _tagGUILDAUTHORITY : std::int32_t { NORMAL, MANAGER, MASTER };

/// A friend, or a member of a guild.
struct FriendData : Record<FriendData> {
  std::int32_t FriendCSN = 0;
  _tagFRIENDSTATUS Status{};
  std::int32_t PlayerExp = 0, DefenderHeroHSN = 0, DefenderHeroID = 0;
  std::int32_t DefenderHeroCostume = 0;  // 0 plain, 1 awakened, else a costume
  std::int32_t FriendPointIncome = 0;
  std::int32_t FriendPointTime = 0;  // when the player last sent a point; 0: not today
  std::int32_t LoginDate = 0, FriendHelpTime = 0;
  std::string Name;
  std::int32_t GuildSN = 0;  // 0: none
  std::int32_t GuildEmblemType = 101;
  std::string GuildName, Message, PushID;
  std::int32_t RaidSeasonScore = 0, RaidTotalScore = 0, ArenaPoint = 0, MasterGradeRatio = 1000, ContributionScore = 0,
               ContributionTotalScore = 0;
  _tagGUILDAUTHORITY Authority{};
  std::int32_t GuildCoolTime = 0;
  std::int32_t GuildAttendanceTime = 0;                                   // 0: never
  Ptr<GuildDungeonDatas> mGuildDungeonDatas = Make<GuildDungeonDatas>();  // by weekday

  Ptr<const DataHero_HeroBaseRow> heroBaseData;  // of the hero shown, or none
  std::int32_t friendLevel = 0;

  void FindBaseData();
  Object* GetHeroPrefab() const;    // a template: copy it. Null for no hero
  std::string GetHeroIcon() const;  // a costume's own, else the hero's; empty for no hero
  std::string GetHeroSkelo() const;

  void fields(Wire& w);
};

struct FriendDatas : RecordMap<FriendDatas, FriendData, &FriendData::FriendCSN> {
  std::int32_t GetStatusCount(_tagFRIENDSTATUS eType) const;
  std::int32_t GetSendFriendPointCount() const;  // 1: a friend has had no point today, else 0
  /// Who had points since that moment has had those of today.
  void ResetFrinedPointTime(std::int32_t before = std::numeric_limits<std::int32_t>::max());
  /// No master or manager has logged in for "c_guildwar_master_sleep_assign_match" seconds.
  bool CheckGuildAuthorityOut() const;
};

/// A player found or recommended.
struct OtherUserData : Record<OtherUserData> {
  std::int32_t CSN = 0, FriendCount = 0, DefenderHeroHSN = 0, DefenderHeroID = 0;
  std::int32_t DefenderHeroCostume = 0;  // 0 plain, 1 awakened, else a costume
  std::int32_t PlayerExp = 0, LoginDate = 0;
  std::string Name;
  std::int32_t GuildSN = 0, GuildEmblemType = 0;
  std::string GuildName;
  std::int32_t GuildCoolTime = 0, ArenaPoint = 0;

  void fields(Wire& w);
};

struct OtherUserDatas : RecordMap<OtherUserDatas, OtherUserData, &OtherUserData::CSN> {};

/// Another player's profile.
struct OtherUserDetailData : Record<OtherUserDetailData> {
  std::int32_t nCSN = 0, nPlayerExp = 0;
  std::string sName, sGuildName;
  std::int32_t nGuildSN = 0, nGuildEmblemType = 101, nGuildJoinCoolTime = 0, nTotalStageGradeCount = 0,
               nDefenderHSN = 0;
  Ptr<HeroData> sDefenderHero = Make<HeroData>();
  Ptr<StageClearAreaProgressDatas> mStageClearAreaProgressDatas = Make<StageClearAreaProgressDatas>();
  Ptr<HeroDatas> mBestHeroDatas = Make<HeroDatas>();
  Ptr<ArenaData> sArenaData = Make<ArenaData>();
  Ptr<GuardTowerDatas> sGuardTowerDatas = Make<GuardTowerDatas>();
  Ptr<DeckData> sArenaDeckData = Make<DeckData>();
  Ptr<HeroDatas> mArenaDeckHeros = Make<HeroDatas>();
  Ptr<BestPlayTimeHeroDeckDatas> sBestPlayTimeDatas = Make<BestPlayTimeHeroDeckDatas>();
  Ptr<TowerStageData> sTowerStageData = Make<TowerStageData>();
  Ptr<GuildDungeonDatas> dGuildDungeonDatas = Make<GuildDungeonDatas>();
  Ptr<HeroAccountStat> sHeroAccountStat = Make<HeroAccountStat>();
  Ptr<HeroCollectionQuestDatas> sHeroCollectionQuestDatas = Make<HeroCollectionQuestDatas>();
  Ptr<HeroCostumeListDatas> sHeroCostumeListDatas = Make<HeroCostumeListDatas>();

  void fields(Wire& w);
};

/// A hero that a friend or another player lends.
struct RequestFriendHeroData : Record<RequestFriendHeroData> {
  std::int32_t nCSN = 0, nIsFriend = 0, FriendHelpTime = 0;
  std::int32_t nUse = 0;  // 1: used already
  std::string Name;
  Ptr<HeroData> sHeroData = Make<HeroData>();

  Ptr<const DataHero_HeroBaseRow> heroBaseData;
  std::int32_t nBotIndex = 0, nIsFriendBot = 0;

  void FindBaseData();

  void fields(Wire& w);
};

struct RequestFriendHeroDatas
    : RecordList<RequestFriendHeroDatas, RequestFriendHeroData, &RequestFriendHeroData::nCSN> {
  void SetUseData(const Ptr<RequestFriendHeroData>& sHeroData);  // may be none
};

struct RequestFriendHeroUseData : Record<RequestFriendHeroUseData> {
  std::int32_t FriendCSN = 0, UseFriend = 0;

  void fields(Wire& w);
};

struct RequestFriendHeroUseDatas
    : RecordMap<RequestFriendHeroUseDatas, RequestFriendHeroUseData, &RequestFriendHeroUseData::FriendCSN> {
  std::int32_t GetData(std::int32_t key) const;  // uncalled; how often, 0 for a friend that isn't there
};
