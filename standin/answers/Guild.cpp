/*
 * Answers guild requests: founding, joining and leaving, the members and their ranks, rankings and
 * searches, the board, dungeon runs and donations. The player's own guild is account.sGuildData;
 * others are found in the recommended, join and invite lists, and a guild moves between these
 * places as the player asks, enters or leaves. Most handlers change these records, let the World
 * functions play the other people's part, and write the changed record back. Setting
 * calendar->lastAsked goes with changes that give someone a new reason to ask or to answer. A
 * request that can't be met mostly ends in a thrown Refusal.
 */
#include "net/records/Guild.h"
#include "net/records/BattleResult.h"

#include "core/Upward.h"
#include "data/general/DataMain_Config.h"
#include "data/guild/DataGuild_Guild_Attendance.h"
#include "data/guild/DataGuild_Guild_Donation.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/Friends.h"
#include "net/records/GuildWar.h"
#include "net/records/Ranking.h"
#include "net/records/Rifts.h"
#include "net/session/Calendar.h"
#include "standin/Answers.h"
#include "standin/world/FriendWorld.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/Players.h"
#include "standin/world/QuestLedger.h"
#include "standin/world/WarWorld.h"
#include "standin/world/WorldCalendar.h"

namespace {
using namespace PacketProtocol;

constexpr std::int32_t noSuchGuild = 29001, notAsked = 22005, guildFull = 22000, inGuild = 22001, invitedBefore = 22002,
                       nameTaken = 22004, tooManyWaiting = 22006, nameUnknown = 22007, guildClosed = 22008,
                       donatedEnough = 22011, noTriesLeft = 22017;

// Looks at the player's own guild first, then at the three lists in turn. It throws rather than
// return null, so callers use the result unchecked.
Ptr<GuildData> Find(Account& account, std::int32_t guildSN) {
  if (account.sGuildData->GuildSN == guildSN) return account.sGuildData;
  for (const auto* guilds :
       {&account.mRecommendGuildData, &account.mJoinStatusGuildData, &account.mInviteStatusGuildData})
    if (const Ptr<GuildData> guild = (*guilds)->GetData(guildSN)) return guild;
  throw Refusal(noSuchGuild);
}

// Searches the player's own guild only. The status isn't looked at, so the result may be somebody
// who is still waiting or invited.
Ptr<FriendData> Member(Account& account, std::int32_t csn) {
  const Ptr<FriendData> member = account.sGuildData->GetGuildMemberData(csn);
  if (!member) throw Refusal(noSuchGuild);
  return member;
}

// Reaching the capacity is enough: with a capacity of 30, a guild of 30 is full and one of 29 is
// not.
bool IsFull(const GuildData& guild) {
  return guild.GuildMemberCount >= DataMain_Config::GetConfigInt("c_guild_default_capacity");
}

/// The guild goes on without the player, unless it was the player's own. Nobody waits for his answer any more.
void Leave(Account& account) {
  World::AdvanceWar(account);  // one that has ended is paid all the same
  const Ptr<GuildData> guild = account.sGuildData;
  if (const Ptr<FriendData> me = guild->GetGuildMemberData(Account::character); me && me->GuildAttendanceTime > 0)
    --guild->NowAttendantCount;  // it counts him anew should he come back
  guild->dMemberDatas->DeleteData(Account::character);
  --guild->GuildMemberCount;
  // The loop deletes from the guild's own list, so it has to walk a copy.
  const auto all = guild->dMemberDatas->Datas;
  for (const auto& [csn, member] : all)
    if (member->Status != _tagFRIENDSTATUS::ACCEPTED) guild->dMemberDatas->DeleteData(csn);
  // A guild with another master lives on among the recommended ones, where Find still reaches it.
  // The player's own is put in no list, and its rifts are erased with it.
  if (guild->GuildMasterCSN != Account::character)
    account.mRecommendGuildData->SetData(guild);
  else
    std::erase_if(account.lRiftDungeonDatas->Datas, [&](const auto& rift) { return rift->GuildSN == guild->GuildSN; });
  // A new object is needed here, not a cleared one: the old record may have just gone into the
  // recommended list, and clearing it would empty that entry too.
  account.sGuildData = Make<GuildData>();
  // The value 0 is what MyGuildInfo and ExileGuild test to tell that the player has no guild.
  account.sCharacterData->GuildSN = 0;
  account.sMyGuildPVPGuildData = Make<GuildPVPGuildData>();
  account.sOtherGuildPVPGuildData = Make<GuildPVPGuildData>();
  account.pastWars->Datas.clear();
  account.dGuildShopBuyDatas->Datas.Clear();
}

// --- Members

/// Enough players for a war want to join at once. One that is open to all takes them by itself.
void CreateGuild(Account& account, InPacket& request, OutPacket& answer) {
  const auto guild = Make<GuildData>();
  guild->GuildName = request.DecodeStr();
  guild->Message = request.DecodeStr();
  guild->Language = request.Decode4();
  guild->JoinType = request.Decode4();
  guild->EmblemType = request.Decode4();
  guild->sGuildNotice = request.DecodeStr();
  // The name is compared without regard to case, and before the silver is taken, so a name already
  // in use costs nothing.
  for (const Ptr<GuildData>& other : World::AllGuilds(account))
    if (ToLower(other->GuildName) == ToLower(guild->GuildName)) throw Refusal(nameTaken);
  account.Take(_tagITEMID::SILVER, DataMain_Config::GetConfigInt("c_guild_create_cost"));
  guild->GuildSN = account.NewSerial();
  guild->GuildMasterCSN = Account::character;
  guild->GuildMasterName = account.sCharacterData->Name;
  guild->GuildPVPScore = 1000;
  guild->DailyInitGMTime = UtilFunction::GetDailyInitTime();
  account.calendar->lastAsked = Account::Now();
  // A join type above 1 is closed to requests, as in JoinGuild, so nobody asks to enter such a
  // guild.
  std::int32_t asking = guild->JoinType > 1 ? 0 : DataMain_Config::GetConfigInt("c_guildwar_matchstartunit_countmin");
  // Counts down from just below the first stranger. Only players really added lower asking: if
  // three are needed and the second candidate has a guild, the first, third and fourth are taken.
  for (std::int32_t csn = World::firstStranger - 1; asking > 0; --csn) {
    if (World::GuildOf(account, csn)->GuildSN != 0) continue;  // he has stayed in one that the player had before
    account.calendar->lastVisits.Set(csn, Account::Now());
    World::AddToGuild(account, *guild, csn, _tagFRIENDSTATUS::INVITED);
    --asking;
  }
  World::EnterGuild(account, guild, _tagGUILDAUTHORITY::MASTER);
  answer(*guild);
}

void JoinGuild(Account& account, InPacket& request, OutPacket& answer) {
  constexpr std::int32_t waits = 1, joined = 2;
  const Ptr<GuildData> guild = Find(account, request.Decode4());
  // Join type 0 lets anybody in at once, and an invitation does the same for type 1. Types above 1
  // are refused on the next line, even with an invitation.
  const bool isOpen = guild->JoinType == 0 || account.mInviteStatusGuildData->GetData(guild->GuildSN);
  if (guild->JoinType > 1) throw Refusal(guildClosed);
  if (IsFull(*guild)) throw Refusal(guildFull);
  if (isOpen) {
    World::EnterGuild(account, guild, _tagGUILDAUTHORITY::NORMAL);
  } else {
    // The guild changes lists while the request is pending, so it is no longer recommended.
    // ExileGuild turns both steps back when the player withdraws.
    guild->Status = 1;
    account.calendar->lastAsked = Account::Now();
    account.mRecommendGuildData->DeleteData(guild->GuildSN);
    account.mJoinStatusGuildData->SetData(guild);
  }
  answer.Encode4(isOpen ? joined : waits);
  answer(*guild);
}

/// Whoever has gone elsewhere is named.
void AcceptJoinGuild(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // the guild
  const std::int32_t csn = request.Decode4();
  const Ptr<FriendData> member = account.sGuildData->GetGuildMemberData(csn);
  // A refusal already pending in the account goes before the checks made here. It is written into
  // the answer instead of being thrown, because the notAsked case must also carry the csn. Success
  // is a leading 0.
  std::int32_t refusal = account.TakeRefusal();
  if (refusal == 0) refusal = !member ? notAsked : IsFull(*account.sGuildData) ? guildFull : 0;
  if (refusal != 0) {
    answer.Encode4(refusal);
    if (refusal == notAsked) answer.Encode4(csn);
    return;
  }
  World::Accept(account, *account.sGuildData, *member);
  answer.Encode4(0);
  answer.Encode4(csn);
  answer(*account.sGuildData);
}

void InviteGuild(Account& account, InPacket& request, OutPacket& answer) {
  // Braces guarantee that the number is read before the name; with parentheses the order of the
  // two reads would be open.
  World::Somebody player{request.Decode4(), request.DecodeStr()};
  // A csn of 0 means that the player was given by name only and has to be looked up.
  if (player.csn == 0) player = World::FindPlayer(account, player.name);
  if (IsFull(*account.sGuildData)) throw Refusal(guildFull);
  // All guilds are searched, not just the player's own. A full member anywhere is inGuild;
  // somebody merely waiting or invited anywhere gives invitedBefore.
  for (const Ptr<GuildData>& guild : World::AllGuilds(account))
    if (const Ptr<FriendData> member = guild->GetGuildMemberData(player.csn))
      throw Refusal(member->Status == _tagFRIENDSTATUS::ACCEPTED ? inGuild : invitedBefore);
  if (account.sGuildData->GetGuildMemberCount(_tagFRIENDSTATUS::WAIT) >=
      DataMain_Config::GetConfigInt("c_guild_send_invitation_limit"))
    throw Refusal(tooManyWaiting);
  const Ptr<FriendData> guest = World::AddToGuild(account, *account.sGuildData, player.csn, _tagFRIENDSTATUS::WAIT);
  guest->Name = player.name;
  account.calendar->lastAsked = Account::Now();
  answer(*guest);
}

void AcceptInviteGuild(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<GuildData> guild = Find(account, request.Decode4());
  World::EnterGuild(account, guild, _tagGUILDAUTHORITY::NORMAL);
  answer(*guild);
}

// One request serves three cases. Without a guild, the player withdraws his request to join or
// turns down an invitation; with his own csn he leaves; with another csn he removes that member.
// The answer starts with the csn and the guild in each case, and what follows differs.
void ExileGuild(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t guildSN = request.Decode4(), csn = request.Decode4();
  answer.Encode4(csn);
  answer.Encode4(guildSN);
  if (account.sCharacterData->GuildSN == 0) {
    if (const Ptr<GuildData> guild = account.mJoinStatusGuildData->GetData(guildSN)) {
      guild->Status = 0;
      account.mJoinStatusGuildData->DeleteData(guildSN);
      account.mRecommendGuildData->SetData(guild);
    }
    if (const Ptr<GuildData> guild = account.mInviteStatusGuildData->GetData(guildSN))
      account.mRecommendGuildData->SetData(guild);
    account.mInviteStatusGuildData->DeleteData(guildSN);
  } else if (csn == Account::character) {
    Leave(account);
    // Stored as the moment when the wait ends, not as a length: leaving at 10000 with a wait of
    // 3600 gives 13600.
    account.sCharacterData->GuildCoolTime = Account::Now() + DataMain_Config::GetConfigInt("c_guild_rejoin_cooltime");
    answer.Encode4(account.sCharacterData->GuildCoolTime);
  } else {
    World::Remove(account, *account.sGuildData, *Member(account, csn));
    account.calendar->lastAsked = Account::Now();  // there may be room for who waits
    answer(*account.sGuildData);
  }
}

void ChangeGuildInfo(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<GuildData> guild = Find(account, request.Decode4());
  guild->Message = request.DecodeStr();
  guild->JoinType = request.Decode4();
  guild->EmblemType = request.Decode4();
  guild->sGuildNotice = request.DecodeStr();
  account.calendar->lastAsked = Account::Now();  // who waits may come in now
  answer(*guild);
}

// Goes through the same Leave as ExileGuild, but sets no cool time and writes nothing to the
// answer.
void GuildBreak(Account& account, InPacket& request, OutPacket&) {
  request.Decode4();  // the guild
  Leave(account);
}

void GuildAuthority(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // the guild
  const auto authority = static_cast<_tagGUILDAUTHORITY>(request.Decode4());
  // Looked up before anything is changed, so an unknown csn leaves the ranks as they were.
  const Ptr<FriendData> member = Member(account, request.Decode4());
  member->Authority = authority;
  // A guild has one master, so handing over the rank lowers the player to NORMAL and moves the
  // guild's master fields along. Leave depends on GuildMasterCSN: after the handover the guild
  // survives the player's departure.
  if (authority == _tagGUILDAUTHORITY::MASTER) {
    Member(account, Account::character)->Authority = _tagGUILDAUTHORITY::NORMAL;
    account.sGuildData->GuildMasterCSN = member->FriendCSN;
    account.sGuildData->GuildMasterName = member->Name;
  }
  answer.Encode4(member->FriendCSN);
  answer(*account.sGuildData);
}

// Clears out everybody with the one status named in the request, and answers with the members who
// remain.
void GuildJoinAllCancel(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // the guild
  const auto status = static_cast<_tagFRIENDSTATUS>(request.Decode4());
  FriendDatas& members = *account.sGuildData->dMemberDatas;
  const auto all = members.Datas;
  for (const auto& [csn, member] : all)
    if (member->Status == status) members.DeleteData(csn);
  answer(members);
}

// --- What is shown

enum RankingType : std::int32_t { byGuildScore = 7, byDungeon, byWar };

// Builds the rows unsorted, sorts them by score and then numbers them. A type other than byDungeon
// and byWar is ranked by guild experience, so an unknown type still gets a list.
RankingDatas Ranking(const Account& account, std::int32_t type) {
  RankingDatas ranking;
  const auto add = [&ranking, type](const GuildData& guild) {
    const auto row = Make<RankingData>();
    row->nGuildSN = guild.GuildSN;
    row->sName = row->sGuildName = guild.GuildName;
    row->nScore = type == byDungeon ? guild.RaidSeasonScore : type == byWar ? guild.GuildPVPScore : guild.GuildExp;
    row->nPlayerExp = guild.GuildExp;
    row->nFriendCnt = guild.GuildMemberCount;
    row->nHeroIndex = guild.EmblemType;
    ranking.Datas.push_back(row);
  };
  for (const Ptr<GuildData>& guild : World::AllGuilds(account)) add(*guild);
  // The sort is stable, so guilds with equal scores stay in the order in which AllGuilds gave
  // them.
  std::ranges::stable_sort(ranking.Datas, [](const auto& a, const auto& b) { return a->nScore > b->nScore; });
  // Scores of 900, 700, 700 and 500 get the numbers 1, 2, 3, 4 and the places 1, 2, 2, 4: after a
  // tie, the place jumps to the running number.
  for (const RankingData* above = nullptr; const Ptr<RankingData>& row : ranking.Datas) {
    row->nNum = above ? above->nNum + 1 : 1;
    row->nRanking = above && above->nScore == row->nScore ? above->nRanking : row->nNum;  // equals share their place
    above = row.get();
  }
  return ranking;
}

/// The member's own part.
std::int32_t RewardAttendance(GuildData& guild) {
  // Takes the first band whose upper limit is not below the previous attendance, which relies on
  // the rows coming in rising order. With limits of 5, 10 and 20, an attendance of 7 skips the
  // first and gets the second. Above the last limit nobody gets anything. The guild's share is
  // added here, while the member's is only returned.
  for (const auto& [index, row] : DataGuild_Guild_Attendance::Instance()->GetResEnumerator()) {
    const stDataGuild_Guild_Attendance& band = row->excelData;
    if (guild.PrevAttendantCount > band.attendance_user_max) continue;
    guild.GuildExp += band.guild_reward_count[1];
    guild.GuildConquestPoint += band.guild_reward_count[2];
    return band.private_reward_count_1;
  }
  return 0;
}

/// Guild points for the day's first visit to a guild, by yesterday's attendance.
Ptr<InventoryData> Attend(Account& account) {
  GuildData& guild = *account.sGuildData;
  const Ptr<FriendData> me = guild.GetGuildMemberData(Account::character);
  std::int32_t points = 0;
  // Two times are kept: one with the membership, which decides whether this guild counts the
  // player today, and one with the account, which decides whether he is paid. Somebody who changes
  // guilds within the day is counted in the new one but gets no second reward.
  if (me && UtilFunction::GetDailyInitTime(me->GuildAttendanceTime) <= Account::Now()) {
    // Taken by reference, so that setting it below marks the visit in the account itself.
    std::int32_t& attended = account.CountNews().nGuildAttendanceTime;
    if (attended == 0) {
      attended = Account::Now();
      points = RewardAttendance(guild);
      QuestLedger::Count(account, _tagQUESTCATEGORY::GUILD_ATTENDANCE_TOTAL);
    }
    me->GuildAttendanceTime = attended;
    ++guild.NowAttendantCount;
  }
  // Without points an empty record is returned, because MyGuildInfo always writes one in this
  // place.
  return points > 0 ? account.Give(_tagITEMID::GUILDPOINT, points) : Make<InventoryData>();
}

void MyGuildInfo(Account& account, InPacket&, OutPacket& answer) {
  World::OpenDungeonsOfWeek(account);
  World::AdvanceWar(account);  // who fought yesterday came yesterday
  World::AdvanceGuilds(account);
  World::SeekWar(account);
  World::PayWar(account);
  answer.Encode4(account.sCharacterData->GuildSN);
  answer.Encode4(account.sCharacterData->GuildCoolTime);
  // Without a guild the answer has another shape: the three lists of guilds, then the three
  // rankings, and nothing about attendance, dungeons or war.
  if (account.sCharacterData->GuildSN == 0) {
    answer(*account.mRecommendGuildData);
    answer(*account.mJoinStatusGuildData);
    answer(*account.mInviteStatusGuildData);
    for (const RankingType type : {byGuildScore, byDungeon, byWar}) Ranking(account, type).EncodeData(answer);
    return;
  }
  // Comes after the World calls, as it pays by the guild's previous attendance and raises the
  // present one. It comes before the guild is written, so the experience and conquest points it
  // adds are in the same answer.
  const Ptr<InventoryData> attendance = Attend(account);
  answer(*account.sGuildData);
  answer(*attendance);
  answer(*account.mMyGuildDungeonDatas);
  answer(*account.sMyGuildPVPGuildData);
  answer(*account.sOtherGuildPVPGuildData);
  answer(*account.sMyGuildPVPMatchData);
  answer.Encode4(0);  // nobody's authority has changed
}

void GuildUpdateData(Account& account, InPacket& request, OutPacket& answer) {
  // Hands out a refusal left pending in the account. In that case only the code and the echoed
  // number follow, and the guild isn't brought forward.
  const std::int32_t refusal = account.TakeRefusal();
  answer.Encode4(refusal);
  answer.Encode4(request.Decode4());
  if (refusal != 0) return;
  World::AdvanceGuilds(account);
  answer.Encode4(account.sCharacterData->GuildCoolTime);
  answer(*account.sGuildData);
}

void FindGuild(Account& account, InPacket& request, OutPacket& answer) {
  const std::string name = ToLower(request.DecodeStr());
  Ptr<GuildData> found;  // the whole name before a part of one
  for (const Ptr<GuildData>& guild : World::AllGuilds(account)) {
    const std::string other = ToLower(guild->GuildName);
    // A whole match replaces a partial one found earlier, while a partial one only fills an empty
    // place. Searching for "wolf" among "Wolfpack" and "Wolf" first holds "Wolfpack" and ends with
    // "Wolf".
    if (other == name || (!found && other.find(name) != std::string::npos)) found = guild;
  }
  if (!found) throw Refusal(nameUnknown);
  answer(*found);
}

void RecommendGuild(Account& account, InPacket&, OutPacket& answer) { answer(*account.mRecommendGuildData); }

void FilterRecommendGuild(Account& account, InPacket& request, OutPacket& answer) {
  // Passed as the join type, this value lets guilds of every type through. The two other limits
  // are minimums and include the limit itself.
  constexpr std::int32_t either = 99;
  const std::int32_t members = request.Decode4(), exp = request.Decode4(), joinType = request.Decode4();
  GuildDatas found;
  for (const auto& [serial, guild] : account.mRecommendGuildData->Datas)
    if (guild->GuildMemberCount >= members && guild->GuildExp >= exp &&
        (joinType == either || guild->JoinType == joinType))
      found.SetData(guild);
  answer(found);
}

void GuildInfo(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<GuildData> guild = Find(account, request.Decode4());
  answer.Encode4(request.Decode4());
  answer(*guild);
}

void GuildRanking(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t type = request.Decode4();
  answer.Encode4(type);
  Ranking(account, type).EncodeData(answer);
}

void RecommendGuildFriend(Account& account, InPacket&, OutPacket& answer) {
  constexpr std::int32_t atOnce = 6;
  // The upper bound keeps the whole run of six inside the strangers: with 100 of them, a start of
  // 94 ends at 99. A new serial goes into the pick, so another request can show other players.
  const std::int32_t first = World::Pick(account.NewSerial(), 0, World::strangers - atOnce);
  OtherUserDatas players;
  for (std::int32_t i = 0; i < atOnce; ++i) {
    const Ptr<FriendData> stranger = World::Describe(account, World::firstStranger + first + i, _tagFRIENDSTATUS::WAIT);
    const auto player = Make<OtherUserData>();
    player->CSN = stranger->FriendCSN;
    player->Name = stranger->Name;
    player->PlayerExp = stranger->PlayerExp;
    player->DefenderHeroID = stranger->DefenderHeroID;
    player->LoginDate = stranger->LoginDate;
    player->ArenaPoint = stranger->ArenaPoint;
    player->GuildSN = stranger->GuildSN;
    players.SetData(player);
  }
  answer(players);
}

// --- Its board, which is the guild's chat room

UserChatDatas& Board(Account& account, std::int32_t guildSN) {
  // The reference is into the map, so a board made on first use stays there. Guild 7 has its board
  // under 100007.
  Ptr<UserChatDatas>& board = account.chatRooms[guildSN + 100000];
  if (!board) board = Make<UserChatDatas>();
  return *board;
}
// Writes only the lines numbered above after, which is the last one the client says it has.
void WriteBoard(Account& account, std::int32_t guildSN, std::int32_t after, OutPacket& answer) {
  UserChatDatas lines;
  for (const Ptr<UserChatData>& line : Board(account, guildSN).Datas)
    if (line->nChatSN > after) lines.Datas.push_back(line);
  answer(lines);
}
void GuildSendChat(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t guildSN = request.Decode4(), after = request.Decode4();
  const auto line = Make<UserChatData>();
  line->DecodeData(request);
  // The number is set after decoding, since whatever the client sent in that field must not count.
  // The line is stored before WriteBoard runs, so the sender gets it back along with others he
  // hasn't seen.
  line->nChatSN = World::NextLineOf(Board(account, guildSN));
  Board(account, guildSN).Datas.push_back(line);
  WriteBoard(account, guildSN, after, answer);
}
void GuildGetChat(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t guildSN = request.Decode4(), after = request.Decode4();
  const std::uint8_t isPrevious = request.Decode1();
  WriteBoard(account, guildSN, after, answer);
  answer.Encode4(guildSN);
  answer.Encode1(isPrevious);
  answer.Encode1(0);
}

// --- Dungeon and donations

void GuildStartDungeon(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t stage = request.Decode4();
  request.Decode4();  // nothing
  const auto deck = Make<DeckData>();
  deck->DecodeData(request);
  account.sCharacterData->mStageDeckData->SetData(deck);
  // A stage without a day of its own, for which the result is below 1, is booked under day 1.
  const std::int32_t day = std::max(1, UtilFunction::GuildDungeonDay(stage));
  Ptr<GuildDungeonData> dungeon = account.mMyGuildDungeonDatas->GetData(day);
  if (!dungeon) dungeon = Make<GuildDungeonData>();
  dungeon->nCSN = Account::character;
  dungeon->nWeekDay = day;
  // With a limit of 2, counts of 0 and 1 may enter and 2 is refused. The check comes before the
  // count is raised and the record stored, so a refused try uses up nothing.
  if (dungeon->nEnterCount >= DataMain_Config::GetConfigInt("c_guild_dungeon_try_count")) throw Refusal(noTriesLeft);
  ++dungeon->nEnterCount;
  account.mMyGuildDungeonDatas->SetData(dungeon);
  // A run that is broken off goes on like a stage, from the world map.
  LastBattleData& battle = *account.sLastBattleData;
  // Clearing comes first, so nothing of an earlier battle is mixed with the stage, serial and deck
  // set below.
  battle.ClearData();
  battle.StageIndex = stage;
  battle.DungeonSN = account.NewSerial();
  battle.sLastDeckData = deck;
  account.isBattleBrokenOff = false;
  answer(battle.StageIndex)(battle.DungeonSN);
  answer(*deck);
  answer(*dungeon);
  QuestLedger::Count(account, _tagQUESTCATEGORY::GUILDSUBJUGATION_WIN_TOTAL);
  // A stage that isn't in the table just skips the count for its area; the run itself has started
  // already.
  if (const auto row = DataStage_StageBase::Instance()->GetResource(stage))
    QuestLedger::Count(account, _tagQUESTCATEGORY::GUILDSUBJUGATION_WIN_STAGE, row->excelData.area);
}

/// One of each kind, at 0 when the day is new.
void OfferDonations(Account& account) {
  // The guilds are brought forward before the offers are filled in. Add leaves an offer of the
  // same type as it is; if it were replaced, DonationBuyCount would fall back to 0 at each call
  // and the limit in GuildDonation would never be reached.
  World::AdvanceGuilds(account);
  for (const auto& [index, row] : DataGuild_Guild_Donation::Instance()->GetResEnumerator())
    account.mMyGuildDonationShopDatas->Datas.Add(
        row->excelData.donation_type,
        Make<GuildDonationShopData>(GuildDonationShopData{{}, row->excelData.donation_type, index, 0}));
}

void GuildDonationShopList(Account& account, InPacket&, OutPacket& answer) {
  OfferDonations(account);
  answer(*account.mMyGuildDonationShopDatas);
  answer(*account.mGuildBuyDonationDatas);
}

void GuildDonation(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t index = request.Decode4();
  const auto row = DataGuild_Guild_Donation::Instance()->GetResource(index);
  if (!row) throw Refusal(noSuchGuild);
  const stDataGuild_Guild_Donation& donation = row->excelData;
  OfferDonations(account);
  const Ptr<GuildDonationShopData> offer = account.mMyGuildDonationShopDatas->GetData(donation.donation_type);
  // The number of donations so far also picks the price: the first one uses entry 0 of the lists,
  // the second entry 1. The limit is checked before the lists are read, so they need an entry for
  // each donation it allows.
  const std::int32_t before = offer->DonationBuyCount;
  if (before >= DataMain_Config::GetConfigInt("c_guild_donation_single_limit")) throw Refusal(donatedEnough);
  // The cost is taken before the count goes up, so if taking it throws, the donation isn't counted
  // and no reward is given.
  const Ptr<InventoryData> cost = account.Take(row->listRequireItem[before], row->listRequireCount[before]);
  ++offer->DonationBuyCount;

  ListInventoryDatas rewards;
  rewards.SetData(account.Give(_tagITEMID::GUILDPOINT, donation.donation_reward_gp));
  rewards.Datas.push_back(account.Give(_tagITEMID::GUILDEXP, donation.donation_reward_gexp));
  // Conquest points go straight to the guild, not through Give, so they are missing from rewards
  // and are written separately below.
  account.sGuildData->GuildConquestPoint += donation.donation_reward_cp;
  const auto made = Make<GuildBuyDonationData>();
  made->SN = account.NewSerial();
  made->BuyCSN = Account::character;
  made->BuyTime = Account::Now();
  made->DonationGrade = donation.donation_type;
  made->DonationIndex = index;
  // Holds the count from before this donation, so the first of a type is recorded as 0.
  made->DonationBuyCount = before;
  made->Name = account.sCharacterData->Name;
  account.mGuildBuyDonationDatas->SetData(made);
  answer(*account.mMyGuildDonationShopDatas);
  answer(*cost);
  answer(rewards);
  answer.Encode4(donation.donation_reward_cp);
  answer(*made);
}

// AcceptJoinGuild and GuildUpdateData write their own result code as the first number, and both
// are entered with Begins::Nothing. A handler moved to or from that form needs its entry here
// changed with it.
const Answers guild = {{CI_CreateGuild, CreateGuild},
                       {CI_JoinGuild, JoinGuild},
                       {CI_AcceptJoinGuild, AcceptJoinGuild, Answers::Begins::Nothing},
                       {CI_InviteGuild, InviteGuild},
                       {CI_AcceptInviteGuild, AcceptInviteGuild},
                       {CI_ExileGuild, ExileGuild},
                       {CI_FindGuild, FindGuild},
                       {CI_RecommendGuild, RecommendGuild},
                       {CI_Filter_RecommendGuild, FilterRecommendGuild},
                       {CI_ChangeGuildInfo, ChangeGuildInfo},
                       {CI_GuildInfo, GuildInfo},
                       {CI_MyGuildInfo, MyGuildInfo},
                       {CI_GuildSendChat, GuildSendChat},
                       {CI_GuildGetChat, GuildGetChat},
                       {CI_GuildBreak, GuildBreak},
                       {CI_GuildAuthority, GuildAuthority},
                       {CI_GuildRanking, GuildRanking, Answers::Begins::Nothing},
                       {CI_RecommendGuildFriend, RecommendGuildFriend},
                       {CI_GuildUpdateData, GuildUpdateData, Answers::Begins::Nothing},
                       {CI_GuildJoinAllCancel, GuildJoinAllCancel},
                       {CI_GuildStartDungeon, GuildStartDungeon, Answers::Begins::Flag},
                       {CI_GuildDonationShopList, GuildDonationShopList},
                       {CI_GuildDonation, GuildDonation}};
}  // namespace
