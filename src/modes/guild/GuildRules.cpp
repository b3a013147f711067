/*
 * Answers questions about the player's guild from the session's records and the design tables, and
 * checks texts and join requests before they go further. Nothing is stored here: each call reads
 * UserData or the tables again, so an answer is as current as they are. The functions that use
 * sGuildData or sCharacterData dereference them unchecked, so both must be loaded first.
 */
#include "modes/guild/GuildRules.h"

#include "core/Helpers.h"
#include "core/settings/Region.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Forbiddenid.h"
#include "data/general/DataMain_Forbiddenmsg.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestType.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "modes/guild/GuildText.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildDungeon.h"
#include "net/requests/Guild.h"
#include "net/session/UserData.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;
using UtilFunction::GetNowGmTimeAddHour, UtilFunction::GetResionSeasonInitOffSetTime, UtilFunction::PlainText,
    UtilFunction::Region_Server, UtilFunction::isRegexMatchName;

namespace {
// Takes the result of a lookup in a forbidden list: the word that was found, or an empty string
// when there was none. A found word is shown to the player.
bool IsAllowed(const std::string& forbiddenWord) {
  if (!forbiddenWord.empty()) Dialogs::ShowMessage(ResManagerMessage::GetMsg(GuildText::forbiddenWord, forbiddenWord));
  return forbiddenWord.empty();
}
}  // namespace

Ptr<FriendData> GuildRules::OwnMember() {
  return UserData::sGuildData->GetGuildMemberData(UserData::sCharacterData->CSN);
}

bool GuildRules::IsMaster() { return UserData::sGuildData->GuildMasterCSN == UserData::sCharacterData->CSN; }

bool GuildRules::HasAuthority() {
  const Ptr<FriendData> me = OwnMember();
  // Authority is compared by order, so each rank from MANAGER upwards passes. A player without a
  // member record has no authority.
  return me && me->Authority >= _tagGUILDAUTHORITY::MANAGER;
}

// The two tests use different sources: the guild's master number and the player's member record.
// The master therefore passes even when the record is absent.
bool GuildRules::MayManage() { return IsMaster() || HasAuthority(); }

// Requests are the entries of the member list that still have the status INVITED, which is why
// MembersOf has to filter by status.
std::int32_t GuildRules::JoinRequests() { return UserData::sGuildData->GetGuildMemberCount(_tagFRIENDSTATUS::INVITED); }

std::int32_t GuildRules::Capacity() { return DataMain_Config::GetConfigInt("c_guild_default_capacity"); }

bool GuildRules::IsWarLocked() {
  // In the "kr" region the war is never locked, whatever the setting says.
  return Region_Server() != "kr" && DataMain_Config::GetConfigInt("c_lock_guild_war") != 0;
}

std::vector<Ptr<FriendData>> GuildRules::MembersOf(const GuildData& guild) {
  std::vector<Ptr<FriendData>> members;
  for (const auto& [csn, member] : guild.dMemberDatas->Datas)
    if (member->Status == _tagFRIENDSTATUS::ACCEPTED) members.push_back(member);
  return members;
}

std::string GuildRules::MemberCountText(std::int32_t members) { return Format("{0}/{1}", members, Capacity()); }

void GuildRules::Join(const GuildData& guild) {
  // Copied out because the confirmation runs later, when the guild passed by reference may be
  // gone.
  const std::int32_t guildSN = guild.GuildSN;
  // Any other join type sends the request at once, without a question.
  if (guild.JoinType != OpenToAll) return Net::SendPacket_JoinGuild(guildSN);
  Dialogs::Confirm(ResManagerMessage::GetMsg(GuildText::askJoin, PlainText(guild.GuildName)),
                   [guildSN] { Net::SendPacket_JoinGuild(guildSN); });
}

bool GuildRules::CheckName(const std::string& name) {
  // The pattern is tested before the forbidden list, so the player gets one message at most.
  if (!isRegexMatchName(name)) {
    Dialogs::ShowMessage(GuildText::lettersOnly);
    return false;
  }
  return IsAllowed(DataMain_Forbiddenid::Instance()->GetForbiddenid(name));
}

bool GuildRules::CheckText(const std::string& text) {
  return IsAllowed(DataMain_Forbiddenmsg::Instance()->GetForbiddenid(text));
}

DateTime GuildRules::RegionTime() { return GetNowGmTimeAddHour(0, GetResionSeasonInitOffSetTime()); }

// Seconds from the region's current time to a midnight, where 0 days ahead is the one that began
// today. At 18:00 a value of 1 gives 86400 - 64800 = 21600, or six hours; a value of 0 gives
// -64800.
std::int64_t GuildRules::SecondsToMidnight(std::int32_t daysAhead) {
  constexpr std::int64_t day = 86400;
  const DateTime now = RegionTime();
  return now.Midnight().seconds + daysAhead * day - now.seconds;
}

// Scans the whole achievement table; a row belongs to the dungeon when its first value equals the
// area.
std::vector<Ptr<const DataQuest_AchievementRow>> GuildRules::DungeonQuests(std::int32_t area) {
  std::vector<Ptr<const DataQuest_AchievementRow>> quests;
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator())
    if (static_cast<_tagQUESTTYPE>(row->excelData.type) == _tagQUESTTYPE::GUILDDUNGEON_QUEST &&
        row->excelData.value[0] == area)
      quests.push_back(row);
  return quests;
}

std::int32_t GuildRules::BestRoundEver(std::int32_t weekday) {
  const auto record = UserData::mMyGuildDungeonDatas->GetData(weekday);
  // A weekday without a record counts as round 0.
  return record ? record->nAllSeasonBestRound : 0;
}
