#include "net/records/Friends.h"

void FriendData::fields(Wire& w) {
  w(FriendCSN)(Status)(PlayerExp)(DefenderHeroHSN)(DefenderHeroID)(DefenderHeroCostume)(FriendPointIncome);
  w(FriendPointTime)(LoginDate)(FriendHelpTime)(Name)(GuildSN)(GuildEmblemType)(GuildName)(Message)(PushID);
  w(RaidSeasonScore)(RaidTotalScore)(ArenaPoint)(MasterGradeRatio)(ContributionScore)(ContributionTotalScore);
  w(Authority)(GuildCoolTime)(GuildAttendanceTime)(mGuildDungeonDatas);
}

void OtherUserData::fields(Wire& w) {
  w(CSN)(FriendCount)(DefenderHeroHSN)(DefenderHeroID)(DefenderHeroCostume)(PlayerExp)(LoginDate)(Name)(GuildSN);
  w(GuildEmblemType)(GuildName)(GuildCoolTime)(ArenaPoint);
}

void OtherUserDetailData::fields(Wire& w) {
  w(nCSN)(nPlayerExp)(sName)(sGuildName)(nGuildSN)(nGuildEmblemType)(nGuildJoinCoolTime)(nTotalStageGradeCount);
  w(nDefenderHSN)(sDefenderHero)(mStageClearAreaProgressDatas)(mBestHeroDatas)(sArenaData)(sGuardTowerDatas);
  w(sArenaDeckData)(mArenaDeckHeros)(sBestPlayTimeDatas)(sTowerStageData)(dGuildDungeonDatas)(sHeroAccountStat);
  w(sHeroCollectionQuestDatas)(sHeroCostumeListDatas);
}

void RequestFriendHeroData::fields(Wire& w) { w(nCSN)(nIsFriend)(FriendHelpTime)(nUse)(Name)(sHeroData); }

void RequestFriendHeroUseData::fields(Wire& w) { w(FriendCSN)(UseFriend); }
