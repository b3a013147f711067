/*
 * Moves friends, guild members, found players and lent heroes over the wire, and answers questions
 * about lists of them. Reading a friend or a lent hero ends with a lookup in the game's tables, so
 * what is derived from the sent fields is ready at once and needs no place on the wire. Pictures
 * of a person come from a temporary hero built from the defender's id and costume. The list
 * methods walk the map and count, test or reset its people.
 */
#include "net/records/Friends.h"

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/hero/DataHero_HeroBase.h"

namespace {
/// The hero that stands for a person.
HeroData ShownHero(const FriendData& person) {
  HeroData hero;
  hero.HeroID = person.DefenderHeroID;
  hero.HeroCostume = person.DefenderHeroCostume;
  hero.Awaken = 1;  // or nobody could have chosen the awakened look
  return hero;
}
}  // namespace

// The fields go without names, so their order and types are the format. One list serves both
// reading and writing, which keeps the two directions in step.
void FriendData::fields(Wire& w) {
  w(FriendCSN)(Status)(PlayerExp)(DefenderHeroHSN)(DefenderHeroID)(DefenderHeroCostume)(FriendPointIncome);
  w(FriendPointTime)(LoginDate)(FriendHelpTime)(Name)(GuildSN)(GuildEmblemType)(GuildName)(Message)(PushID);
  w(RaidSeasonScore)(RaidTotalScore)(ArenaPoint)(MasterGradeRatio)(ContributionScore)(ContributionTotalScore);
  w(Authority)(GuildCoolTime)(GuildAttendanceTime)(mGuildDungeonDatas);
  // Has to come last, as the lookups need the DefenderHeroID and PlayerExp just read.
  if (w.IsReading()) FindBaseData();
}

// Whoever changes DefenderHeroID or PlayerExp by hand must call this again, or the row and the
// level stay those of the old values.
void FriendData::FindBaseData() {
  heroBaseData = DataHero_HeroBase::Instance()->GetResource(DefenderHeroID);
  friendLevel = DataMain_PlayerLv::Instance()->GetPlayerExpLevel(PlayerExp);
}

Object* FriendData::GetHeroPrefab() const { return ShownHero(*this).GetHeroPrefab(); }
std::string FriendData::GetHeroIcon() const { return ShownHero(*this).GetHeroIcon(); }
std::string FriendData::GetHeroSkelo() const { return ShownHero(*this).GetHeroSkelo(); }

std::int32_t FriendDatas::GetStatusCount(_tagFRIENDSTATUS eType) const {
  std::int32_t count = 0;
  for (const auto& [csn, person] : Datas) count += person->Status == eType;
  return count;
}

// Stops at the first match, so three friends still without a point also give 1.
std::int32_t FriendDatas::GetSendFriendPointCount() const {
  for (const auto& [csn, person] : Datas)
    if (person->Status == _tagFRIENDSTATUS::ACCEPTED && person->FriendPointTime < 1) return 1;
  return 0;
}

// With 1000 as the bound, a time of 400 becomes 0 and one of 1000 stays. A friend set to 0 here
// counts as unsent again in GetSendFriendPointCount.
void FriendDatas::ResetFrinedPointTime(std::int32_t before) {
  for (const auto& [csn, person] : Datas)
    if (person->Status == _tagFRIENDSTATUS::ACCEPTED && person->FriendPointTime < before) person->FriendPointTime = 0;
}

bool FriendDatas::CheckGuildAuthorityOut() const {
  const std::int64_t limit =
      UtilFunction::GetNowGmTimeSecond() -
      static_cast<std::int64_t>(DataMain_Config::GetConfigValue("c_guildwar_master_sleep_assign_match"));
  // The comparison relies on MASTER standing above MANAGER in the enum. If now is 100000 and the
  // setting 30000, a login at 70000 still counts as away, and one at 70001 ends the search with
  // false. A list without a manager or master gives true.
  for (const auto& [csn, member] : Datas)
    if (member->Authority >= _tagGUILDAUTHORITY::MANAGER && member->LoginDate > limit) return false;
  return true;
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

void RequestFriendHeroData::fields(Wire& w) {
  w(nCSN)(nIsFriend)(FriendHelpTime)(nUse)(Name)(sHeroData);
  if (w.IsReading()) FindBaseData();
}

// Needs sHeroData to be set, as its default is.
void RequestFriendHeroData::FindBaseData() {
  heroBaseData = DataHero_HeroBase::Instance()->GetResource(sHeroData->HeroID);
}

// The argument serves for its nCSN alone. The mark goes on the list's own entry, which may be
// another object, and an nCSN not in the list changes nothing.
void RequestFriendHeroDatas::SetUseData(const Ptr<RequestFriendHeroData>& sHeroData) {
  if (!sHeroData) return;
  if (const Ptr<RequestFriendHeroData> offered = GetData(sHeroData->nCSN)) offered->nUse = 1;
}

void RequestFriendHeroUseData::fields(Wire& w) { w(FriendCSN)(UseFriend); }

std::int32_t RequestFriendHeroUseDatas::GetData(std::int32_t key) const {
  // The qualified name reaches the base's lookup, which this method hides.
  const Ptr<RequestFriendHeroUseData> use = RecordMap::GetData(key);
  return use ? use->UseFriend : 0;
}
