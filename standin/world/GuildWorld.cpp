/*
 * Runs the guilds around the player: it founds them, moves members in and out, and plays the days
 * that have passed since each member was last seen. AdvanceGuilds is the regular pass; it answers
 * requests, begins a new day where one is due, lets members play and lists their donations. Each
 * member's past is replayed by Attend as a series of visits, and a day's first visit earns
 * attendance, dungeon rounds and perhaps a donation. The calendar in the account remembers the
 * running week, the last request and those removed. In a new week OpenDungeonsOfWeek has to come
 * before the pass, or the first rounds of that week are missing from the pages.
 */
#include "standin/world/GuildWorld.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/guild/DataGuild_Guild_Donation.h"
#include "data/item/DataItem_shop.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/device/Device.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/Guild.h"
#include "net/records/GuildDungeon.h"
#include "net/records/GuildWar.h"
#include "net/records/Shop.h"
#include "net/requests/GuildShared.h"
#include "net/requests/ShopList.h"
#include "net/session/Calendar.h"
#include "standin/Account.h"
#include "standin/world/FriendWorld.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/Players.h"
#include "standin/world/WorldCalendar.h"

using UtilFunction::GetDailyInitTime, UtilFunction::GetWeeklyInitTime;

namespace {
struct SampleGuild {
  const char *name, *greeting;
  std::int32_t joinType, emblem, exp, members;  // besides adventurers
};
// The position in the table gives the serial, counted from 11: Silver Oaks is 11 and River Clan
// 13, the guild that invites the player. Inserting a row shifts the serials and member numbers of
// those after it.
constexpr SampleGuild sampleGuilds[] = {
    {"Silver Oaks", "Everybody is welcome under our branches.", 0, 104, 4000, 5},
    {"Night Watch", "We play late. Tell us a little about yourself.", 1, 108, 11000, 11},
    {"River Clan", "Small, friendly and in no hurry.", 1, 105, 1500, 3},
    {"Ember Guard", "Wars every day! Bring your best defence.", 0, 110, 29000, 22},
    {"Owl Council", "We read the rules so that you needn't.", 1, 106, 16000, 12},
    {"Dragon's Rest", "Full for now, sorry.", 2, 111, 60000, 30},
    {"Grey Pack", "We hunt together.", 0, 103, 7000, 10},
    {"Sky Lances", "Beginners wanted, patience guaranteed.", 0, 102, 600, 5}};

/// The guild's chat hears it from clients otherwise.
void TellOfJoining(Account& account, std::int32_t csn) {
  // The newcomer must be in the player's guild by now, since his name is read from its member
  // list.
  const GuildData& guild = *account.sGuildData;
  const auto line = Make<UserChatData>();
  line->nRoomSri = Net::ChatRoomOf(guild.GuildSN);
  line->eChatRoomType = _tagChatRoomType::Guild;
  line->eChatType = _tagChatType::Guild_Accept;
  line->nSenderCSN = csn;
  line->sSenderName = guild.GetGuildMemberData(csn)->Name;
  line->nDate = Account::Now();
  // A reference into the map, so that a room made here stays there for later lines.
  Ptr<UserChatDatas>& room = account.chatRooms[line->nRoomSri];
  if (!room) room = Make<UserChatDatas>();
  line->nChatSN = World::NextLineOf(*room);
  room->Datas.push_back(line);
}

void AnswerRequests(Account& account) {
  // Cleared before anything is answered, so one request starts one round of answers.
  account.calendar->lastAsked = 0;
  // Without a guild, the player is taken in by the first of those he has asked, and nothing else
  // happens in this round.
  if (const auto& asked = account.mJoinStatusGuildData->Datas; account.sGuildData->GuildSN == 0 && !asked.Empty()) {
    World::EnterGuild(account, asked.At(0).second, _tagGUILDAUTHORITY::NORMAL);
    return TellOfJoining(account, Account::character);
  }
  GuildData& guild = *account.sGuildData;
  // Applicants are let in, while invited players come only where JoinType is 0. Accept raises the
  // member count, so the capacity holds within the loop as well.
  for (const auto& [csn, member] : guild.dMemberDatas->Datas)
    if ((member->Status == _tagFRIENDSTATUS::WAIT ||
         (member->Status == _tagFRIENDSTATUS::INVITED && guild.JoinType == 0)) &&
        guild.GuildMemberCount < DataMain_Config::GetConfigInt("c_guild_default_capacity")) {
      World::Accept(account, guild, *member);
      TellOfJoining(account, csn);
    }
}

constexpr std::int32_t wholeDay = 86400;

// The daily reset that follows his last attendance is still ahead. An attendance time of 0 lies
// far back and gives false.
bool CameToday(const FriendData& member) { return GetDailyInitTime(member.GuildAttendanceTime) > Account::Now(); }

// Both sums rise together, so what a member contributes is also found in the guild's experience.
void Contribute(GuildData& guild, FriendData& member, std::int32_t exp) {
  member.ContributionScore += exp;
  guild.GuildExp += exp;
}

/// A day's first visit brings these rounds, where the day has a dungeon. They earn the guild what the player's do; the
/// pages show those of the running week.
void EnterDungeon(GuildData& guild, FriendData& member, std::int32_t when, std::int32_t runningWeekEnd) {
  constexpr std::int32_t dungeons = 80000, mostRounds = 16;
  // Weekdays run from 1 to 7. At the first second of the week 604799 seconds are left before the
  // last one, which makes 6 whole days and day 1; at the last second it is 0 and day 7. The area
  // is then 80001 to 80007.
  const std::int32_t weekEnd = GetWeeklyInitTime(when), day = 7 - (weekEnd - 1 - when) / wholeDay;
  const auto area = DataStage_AreaBase::Instance()->GetResource(dungeons + day);
  const auto stage = area ? DataStage_StageBase::Instance()->GetResource(area->excelData.start_stage) : nullptr;
  if (!stage) return;  // at the weekend
  const std::int32_t rounds = World::Pick(member.FriendCSN, weekEnd + day, mostRounds);
  Contribute(guild, member, rounds * stage->excelData.exp_reward);
  // Rounds of an earlier week have earned their experience above, but they no longer belong on the
  // pages.
  if (weekEnd != runningWeekEnd) return;
  const auto dungeon = Make<GuildDungeonData>();
  dungeon->nCSN = member.FriendCSN;
  dungeon->nWeekDay = day;
  dungeon->nShowGuildBestRound = dungeon->nShowMyBestRound = rounds;
  member.mGuildDungeonDatas->SetData(dungeon);
}

/// Of those who look in, half donate something; null for the others.
const stDataGuild_Guild_Donation* DonationOf(const FriendData& member, std::int32_t dayEnd) {
  const auto& donations = DataGuild_Guild_Donation::Instance()->GetResEnumerator();
  // Of the picks 0, 1 and 2 only 2 leads to a donation. Visit credits it and ListDonations shows
  // it later; both ask with the same member and day end, so they must get the same answer.
  if (World::Pick(member.FriendCSN, dayEnd, 3) < 2 || donations.Empty()) return nullptr;
  // The day isn't part of this pick, so a member keeps to one kind of donation.
  return &donations.At(World::Pick(member.FriendCSN, 0, donations.Count())).second->excelData;
}

/// Once for each visit, in their order.
void Visit(const Account& account, GuildData& guild, FriendData& member, std::int32_t when) {
  const std::int32_t dayEnd = GetDailyInitTime(when);
  // Has to be worked out before the next line overwrites the attendance time.
  const bool isFirst = GetDailyInitTime(member.GuildAttendanceTime) != dayEnd;
  member.LoginDate = member.GuildAttendanceTime = when;
  if (!isFirst) return;
  // DailyInitGMTime is the end of the guild's running day, so a visit caught up late is counted
  // for today or yesterday, whichever it belongs to. Older ones raise neither number.
  if (dayEnd == guild.DailyInitGMTime) ++guild.NowAttendantCount;
  if (dayEnd == guild.DailyInitGMTime - wholeDay) ++guild.PrevAttendantCount;
  EnterDungeon(guild, member, when, account.calendar->guildWeekEnd);
  if (const stDataGuild_Guild_Donation* const donation = DonationOf(member, dayEnd)) {
    Contribute(guild, member, donation->donation_reward_gexp);
    guild.GuildConquestPoint += donation->donation_reward_cp;
  }
}

// Must have run before visits of the new day are counted, as they are compared with the day end
// set here.
void BeginDay(Account& account, GuildData& guild) {
  const std::int32_t before = std::exchange(guild.DailyInitGMTime, GetDailyInitTime());
  // Today's number becomes yesterday's only when exactly one day has passed. After a longer gap,
  // or at the very first call, it starts at 0, and visits replayed later fill it.
  guild.PrevAttendantCount = before == guild.DailyInitGMTime - wholeDay ? guild.NowAttendantCount : 0;
  guild.NowAttendantCount = guild.GuildDeportCount = 0;
  for (const auto& [csn, member] : guild.dMemberDatas->Datas)
    if (before == 0 && csn != Account::character) {  // the first day: the week's others have been like all later ones
      // Moving the last login back by a week makes Attend replay these seven days, with their
      // dungeon rounds and donations.
      member->LoginDate = Account::Now() - 7 * wholeDay;
      member->mGuildDungeonDatas->Datas.Clear();
    }
  // Donations last for a day; those of members are listed again by ListDonations at the end of the
  // pass.
  account.mGuildBuyDonationDatas->Datas.clear();
  account.mMyGuildDonationShopDatas->Datas.Clear();
}

/// Others see him in rifts and wars.
std::vector<std::int32_t> SeenAt(const Account& account, std::int32_t csn) {
  std::vector<std::int32_t> times = {ModeWorld::LastRiftOf(account, csn)};
  for (const Ptr<GuildPVPUserResultData>& attack : account.lGuildPVPBattleRecordDatas->Datas)
    if (attack->nAttackerCSN == csn) times.push_back(attack->tBattleTime);
  // Attend expects times in ascending order: once a later one is played, an earlier one has no
  // effect.
  std::ranges::sort(times);
  return times;
}

void LetMembersPlay(Account& account, GuildData& guild) {
  // Season scores are added up afresh from the records below, so repeated passes don't inflate
  // them.
  guild.RaidSeasonScore = 0;
  for (const auto& [csn, member] : guild.dMemberDatas->Datas) {
    const Ptr<FriendData> now = World::Describe(account, csn, member->Status);
    std::tie(member->PlayerExp, member->DefenderHeroID, member->ArenaPoint) =
        std::tie(now->PlayerExp, now->DefenderHeroID, now->ArenaPoint);
    if (csn == Account::character) {
      // The player's own row shows the rounds he has really played; no visits are made up for him.
      std::tie(member->Name, member->mGuildDungeonDatas) = std::tie(now->Name, account.mMyGuildDungeonDatas.Get());
    } else if (member->Status == _tagFRIENDSTATUS::ACCEPTED) {
      // The moments at which others have seen him come before his latest login, which would
      // otherwise swallow them.
      for (const std::int32_t when : SeenAt(account, csn)) World::Attend(account, guild, *member, when);
      World::Attend(account, guild, *member, now->LoginDate);
    }
    member->LoginDate = std::max(member->LoginDate, now->LoginDate);
    // Only after the visits are played, since Visit needs the old time to tell whether one is the
    // first of its day.
    if (!CameToday(*member)) member->GuildAttendanceTime = 0;
    member->RaidSeasonScore = 0;
    // The best rounds of the days are summed: 7 on one day and 12 on another give 19.
    for (const auto& [day, dungeon] : member->mGuildDungeonDatas->Datas)
      member->RaidSeasonScore += dungeon->nShowGuildBestRound;
    guild.RaidSeasonScore += member->RaidSeasonScore;
  }
  // Comes after the loop, in which members may still have added experience.
  guild.GuildScore = guild.GuildExp;
}

/// What members of the player's guild have donated today.
void ListDonations(Account& account) {
  auto& listed = account.mGuildBuyDonationDatas->Datas;
  for (const auto& [csn, member] : account.sGuildData->dMemberDatas->Datas) {
    // Whoever is listed already is passed over, so the pass can run many times a day without
    // doubling a donation.
    if (csn == Account::character || member->Status != _tagFRIENDSTATUS::ACCEPTED || !CameToday(*member) ||
        std::ranges::any_of(listed, [csn](const auto& donation) { return donation->BuyCSN == csn; }))
      continue;
    if (const stDataGuild_Guild_Donation* const donation = DonationOf(*member, GetDailyInitTime()))
      account.mGuildBuyDonationDatas->SetData(
          Make<GuildBuyDonationData>(GuildBuyDonationData{{},
                                                          account.NewSerial(),
                                                          csn,
                                                          member->GuildAttendanceTime,
                                                          donation->donation_type,
                                                          donation->donation_index,
                                                          0,
                                                          member->Name}));
  }
}

/// The hall offers a rift only when it knows how many the guild has bought.
void OpenPurchaseCounters(Account& account) {
  for (const auto& [id, goods] : DataItem_shop::Instance()->GetResEnumerator()) {
    if (static_cast<_tagSHOPTYPE>(goods->excelData.Type) != _tagSHOPTYPE::GUILDMASTERSHOP) continue;
    const auto counter = Make<ShopBuyData>();
    // The counter carries only the shop number; all else keeps its default, which stands for
    // nothing bought yet.
    counter->nShopID = id;
    account.dGuildShopBuyDatas->Datas.Add(id, counter);
  }
}
}  // namespace

void World::FoundGuilds(Account& account) {
  constexpr std::int32_t firstGuild = 11, inviting = 13, firstMember = 2050;
  std::int32_t serial = firstGuild;
  for (const SampleGuild& sample : sampleGuilds) {
    const auto guild = Make<GuildData>();
    guild->GuildSN = serial++;
    guild->GuildName = sample.name;
    guild->Message = sample.greeting;
    guild->sGuildNotice = "Donate what you can spare, and see you in the dungeon!";
    guild->Language = static_cast<std::int32_t>(SystemLanguage::English);
    guild->JoinType = sample.joinType;
    guild->EmblemType = sample.emblem;
    guild->GuildExp = sample.exp;
    guild->GuildConquestPoint = sample.exp / 10;
    // Between 900 and 1299.
    guild->GuildPVPScore = 900 + Pick(guild->GuildSN, 0, 400);
    std::vector<std::int32_t> members;
    // Each guild has a hundred numbers to itself: in guild 11 they begin at 2050 + 1100 + 1 =
    // 3151. With at most 30 members from the table, guilds don't overlap, and the highest number,
    // 3855, stays below the acquaintances at 4001.
    for (std::int32_t i = 1; i <= sample.members; ++i) members.push_back(firstMember + guild->GuildSN * 100 + i);
    for (const ModeWorld::Adventurer& adventurer : ModeWorld::Adventurers())
      if (guild->GuildName == adventurer.guild) members.push_back(adventurer.csn);
    for (std::int32_t i = 1; const std::int32_t csn : members) {
      const Ptr<FriendData> member = AddToGuild(account, *guild, csn, _tagFRIENDSTATUS::ACCEPTED);
      // The first in the list leads and the second helps him. Table members come before
      // adventurers and every guild has at least three, so an adventurer gets neither post.
      member->Authority = i == 1   ? _tagGUILDAUTHORITY::MASTER
                          : i == 2 ? _tagGUILDAUTHORITY::MANAGER
                                   : _tagGUILDAUTHORITY::NORMAL;
      // At most a tenth of the guild's experience: 0 to 400 for one with 4000.
      member->ContributionScore = Pick(member->FriendCSN, 0, sample.exp / 10 + 1);
      if (i++ == 1) std::tie(guild->GuildMasterCSN, guild->GuildMasterName) = std::tie(member->FriendCSN, member->Name);
    }
    (guild->GuildSN == inviting ? account.mInviteStatusGuildData : account.mRecommendGuildData)->SetData(guild);
  }
}

void World::NameMembers(Account& account) {
  for (const Ptr<GuildData>& guild : AllGuilds(account))
    for (const auto& [csn, member] : guild->dMemberDatas->Datas) {
      if (const ModeWorld::Adventurer* const known = ModeWorld::AdventurerOf(csn)) member->Name = known->name;
      // The master's name is a copy in the guild, so it has to follow once the member's own name
      // is settled.
      if (csn == guild->GuildMasterCSN) guild->GuildMasterName = member->Name;
    }
}

Ptr<FriendData> World::AddToGuild(const Account& account, GuildData& guild, std::int32_t csn, _tagFRIENDSTATUS status) {
  const Ptr<FriendData> member = Describe(account, csn, status);
  member->GuildSN = guild.GuildSN;
  member->GuildName = guild.GuildName;
  member->GuildEmblemType = guild.EmblemType;
  guild.dMemberDatas->SetData(member);
  // Counted anew from accepted members, so adding somebody who is merely invited or waiting leaves
  // the number as it was.
  guild.GuildMemberCount = guild.GetGuildMemberCount(_tagFRIENDSTATUS::ACCEPTED);
  return member;
}

void World::Attend(Account& account, GuildData& guild, FriendData& member, std::int32_t when) {
  constexpr std::int32_t longest = 30 * wholeDay;
  // Comes before the last login is read: on a guild's first day, BeginDay itself moves that date
  // back.
  if (guild.DailyInitGMTime <= Account::Now()) BeginDay(account, guild);
  // However long the absence, at most 30 days are replayed.
  const std::int32_t before = std::max(member.LoginDate, Account::Now() - longest);
  // Goes day by day from the one that holds the last login to that of `when`, and takes the visit
  // due on each if it lies strictly between the two. From Monday noon to Wednesday noon that can
  // be Monday evening, Tuesday and Wednesday morning; `when` itself follows last. A time no later
  // than the last login does nothing.
  for (std::int32_t dayEnd = GetDailyInitTime(before); dayEnd - wholeDay < when; dayEnd += wholeDay)
    if (const std::int32_t visit = VisitOn(member.FriendCSN, dayEnd); visit > before && visit < when)
      Visit(account, guild, member, visit);
  if (when > before) Visit(account, guild, member, when);
}

void World::Accept(Account& account, GuildData& guild, FriendData& member) {
  if (member.Status == _tagFRIENDSTATUS::ACCEPTED) return;  // somebody else has let him in meanwhile
  member.Status = _tagFRIENDSTATUS::ACCEPTED;
  ++guild.GuildMemberCount;
  // One second back leaves Attend exactly one visit to play, the one happening now.
  member.LoginDate = Account::Now() - 1;  // what he did before wasn't done here
  account.calendar->lastVisits.Set(member.FriendCSN, Account::Now());
  // Somebody removed and let in again gets his old attendance time back. On the same day his next
  // visit is then not a first one, so he can't earn rounds and a donation twice, and the count
  // that Remove lowered is raised here. From an earlier day, Visit counts him as usual.
  if (const std::int32_t* const came = account.calendar->removed.Find(member.FriendCSN)) {
    member.GuildAttendanceTime = *came;
    if (CameToday(member)) ++guild.NowAttendantCount;
  }
  Attend(account, guild, member, Account::Now());
}

void World::Remove(Account& account, GuildData& guild, const FriendData& member) {
  // Requests and invitations were never part of these counts, so for them the record is simply
  // deleted.
  if (member.Status == _tagFRIENDSTATUS::ACCEPTED) {
    --guild.GuildMemberCount;
    ++guild.GuildDeportCount;
    if (CameToday(member)) {
      --guild.NowAttendantCount;
      account.calendar->removed.Set(member.FriendCSN, member.GuildAttendanceTime);
    }
  }
  guild.dMemberDatas->DeleteData(member.FriendCSN);
}

// The guild is held by value, because the entry it came from may be deleted on the way.
void World::EnterGuild(Account& account, Ptr<GuildData> guild, _tagGUILDAUTHORITY authority) {
  AddToGuild(account, *guild, Account::character, _tagFRIENDSTATUS::ACCEPTED)->Authority = authority;
  guild->Status = 0;
  account.mGuildBuyDonationDatas->Datas.clear();  // of the guild before
  // A guild is either the player's own or in one of these lists; left in both, AllGuilds would
  // return it twice and its members would be handled twice.
  for (auto* guilds : {&account.mRecommendGuildData, &account.mJoinStatusGuildData, &account.mInviteStatusGuildData})
    (*guilds)->DeleteData(guild->GuildSN);
  // The list is emptied first and its former content walked through, so the other guilds he had
  // asked become recommendations again.
  for (const auto& [serial, asked] : std::exchange(account.mJoinStatusGuildData->Datas, {})) {
    asked->Status = 0;
    account.mRecommendGuildData->SetData(asked);
  }
  account.sGuildData = guild;
  account.sCharacterData->GuildSN = guild->GuildSN;
}

Ptr<GuildData> World::GuildOf(const Account& account, std::int32_t csn) {
  for (const Ptr<GuildData>& guild : AllGuilds(account))
    if (const Ptr<FriendData> member = guild->GetGuildMemberData(csn);
        member && member->Status == _tagFRIENDSTATUS::ACCEPTED)
      return guild;
  // Never null: a player without a guild gets an empty record. Those who only wait or are invited
  // count as having none.
  return Make<GuildData>();
}

// The list is a copy but the guilds are the originals, so changes to them last, and the account's
// lists may change while a caller walks through it.
std::vector<Ptr<GuildData>> World::AllGuilds(const Account& account) {
  std::vector<Ptr<GuildData>> all;
  if (account.sGuildData->GuildSN != 0) all.push_back(account.sGuildData);
  for (const auto* guilds :
       {&account.mRecommendGuildData, &account.mJoinStatusGuildData, &account.mInviteStatusGuildData})
    for (const auto& [serial, guild] : (*guilds)->Datas) all.push_back(guild);
  return all;
}

void World::OpenDungeonsOfWeek(Account& account) {
  const std::int32_t weekEnd = GetWeeklyInitTime();
  const std::int32_t before = std::exchange(account.calendar->guildWeekEnd, weekEnd);
  // The first call just notes the week, and further calls in the same week change nothing.
  if (before == 0 || before == weekEnd) return;
  for (const auto& [day, dungeon] : account.mMyGuildDungeonDatas->Datas) {
    // With a best round of 9, the next week starts from 9 as the previous best; if that week is
    // skipped, the 9 remains.
    if (dungeon->nShowMyBestRound > 0)  // who missed a week doesn't begin at round 1 again
      dungeon->nPrevShowMyBestRound = dungeon->nShowMyBestRound;
    dungeon->nEnterCount = dungeon->nShowMyBestRound = dungeon->nShowGuildBestRound = 0;
  }
  // Other members lose their rounds on the pages, but the experience these earned stays with the
  // guild.
  for (const Ptr<GuildData>& guild : AllGuilds(account))
    for (const auto& [csn, member] : guild->dMemberDatas->Datas)
      if (csn != Account::character) member->mGuildDungeonDatas->Datas.Clear();
}

void World::AdvanceGuilds(Account& account) {
  constexpr std::int32_t patience = 20;
  const std::int32_t lastAsked = account.calendar->lastAsked;
  // Requests are answered twenty seconds after the last one; 0 means that none is open. This comes
  // first because it may change which guild is the player's.
  if (lastAsked > 0 && Account::Now() >= lastAsked + patience) AnswerRequests(account);
  OpenPurchaseCounters(account);
  for (const Ptr<GuildData>& guild : AllGuilds(account)) {
    if (guild->DailyInitGMTime <= Account::Now()) BeginDay(account, *guild);
    LetMembersPlay(account, *guild);
  }
  // Last, as it reads today's attendance and refills a list that a new day has just emptied.
  ListDonations(account);
}
