/*
 * Gives the made-up players their side of a conversation: it finds them by name or number, fills
 * the sample player's friend list and mailbox, and lets them accept requests, return points,
 * answer mail and talk in chat. Searches by name or number go through one list, put together anew
 * each time from friends, guilds, rivals and fixed characters. LetFriendsAnswer catches up with
 * the time that has passed, while AnswerMail and ReplyInChat respond to a single message. Whoever
 * answers a mail is marked as here first, because a mail takes its date from the friend record.
 */
#include "standin/world/FriendWorld.h"

#include <algorithm>
#include <optional>
#include <tuple>
#include <utility>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "engine/base/Format.h"
#include "net/records/Chat.h"
#include "net/records/Guild.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/records/Ranking.h"
#include "standin/Account.h"
#include "standin/Habits.h"
#include "standin/world/ArenaWorld.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/Phrases.h"
#include "standin/world/Players.h"
#include "standin/world/WorldCalendar.h"

namespace {
// The numbers run from 4001 to 4016; 4017 is already outside.
constexpr std::int32_t firstAcquaintance = 4001, acquaintances = 16;

bool IsAcquaintance(std::int32_t csn) { return csn >= firstAcquaintance && csn < firstAcquaintance + acquaintances; }

/// Who writes shows it as his last visit.
void IsHere(Account& account, std::int32_t csn) {
  // The visit is kept in up to three places: the calendar, the friend record and the guild's
  // member record. The guild's goes through Attend, so that attendance, dungeon rounds and
  // donations up to now are counted too.
  account.calendar->lastVisits.Set(csn, Account::Now());
  if (const Ptr<FriendData> known = account.dFriendDatas->GetData(csn)) known->LoginDate = Account::Now();
  if (const Ptr<FriendData> member = account.sGuildData->GetGuildMemberData(csn);
      member && member->Status == _tagFRIENDSTATUS::ACCEPTED)
    World::Attend(account, *account.sGuildData, *member, Account::Now());
}

// The mail is in the list already when it is returned, so callers finish it through the reference,
// for instance with points or another sender name.
MailData& MailFromPlayer(Account& account, std::int32_t csn, _tagMAILTYPE type, const char* text) {
  MailData& mail = *account.lMailDatas->Datas.emplace_back(Make<MailData>());
  mail.MailSN = account.NewSerial();
  mail.MailType = type;
  mail.SenderCSN = csn;
  mail.SenderName = World::NameOf(csn);
  mail.SenderHeroID = World::LeaderOf(csn);
  const Ptr<FriendData> known = account.dFriendDatas->GetData(csn);
  // A friend's mail is dated by his last login. That date has to be brought up to date before the
  // call, or the mail looks older than it should.
  mail.SendDate = known ? known->LoginDate : Account::Now();
  // Counted from now and not from SendDate, so a mail dated some days back still stays for seven
  // days.
  mail.ExpireTime = Account::Now() + 7 * secondsPerDay;
  mail.Context = World::InPlayersLanguage(account, text);
  return mail;
}

MailData& MailFriendPoints(Account& account, std::int32_t csn) {
  MailData& mail = MailFromPlayer(account, csn, _tagMAILTYPE::FRIENDPOINT, "With best wishes for the road.");
  mail.ItemID = static_cast<std::int32_t>(_tagITEMID::FRIENDPOINT);
  mail.ItemAmount = 10;
  return mail;
}
}  // namespace

const std::vector<World::Somebody>& World::Lenders() {
  static const std::vector<Somebody> lenders = {{3001, "Mira"}, {3002, "Toren"}, {3003, "Ysolde"}};
  return lenders;
}

std::vector<std::int32_t> World::Acquaintances() {
  std::vector<std::int32_t> all;
  for (std::int32_t csn = firstAcquaintance; IsAcquaintance(csn); ++csn) all.push_back(csn);
  return all;
}

namespace {
// One player can appear several times, from different sources. Searches take the first match, so
// the order of the blocks decides whose spelling of a name wins.
std::vector<World::Somebody> Everybody(const Account& account) {
  std::vector<World::Somebody> all = World::Lenders();
  for (const ModeWorld::Adventurer& adventurer : ModeWorld::Adventurers())
    all.push_back({adventurer.csn, adventurer.name});
  for (const auto& [csn, known] : account.dFriendDatas->Datas) all.push_back({csn, known->Name});
  for (const std::int32_t csn : World::Acquaintances()) all.push_back({csn, World::NameOf(csn)});
  for (std::int32_t csn = World::firstStranger - World::askers; csn < World::firstStranger + World::strangers; ++csn)
    all.push_back({csn, World::NameOf(csn)});
  for (const Ptr<GuildData>& guild : World::AllGuilds(account))
    for (const auto& [csn, member] : guild->dMemberDatas->Datas) all.push_back({csn, member->Name});
  for (const Ptr<RankingData>& rival : World::ArenaRanking(account).Datas) all.push_back({rival->nCSN, rival->sName});
  // Guild lists contain the player himself. Without this he could find himself by name, and his
  // own present name would count as taken.
  std::erase_if(all, [](const World::Somebody& one) { return one.csn == Account::character; });
  return all;
}
std::optional<World::Somebody> Named(const Account& account, std::string_view name) {
  const std::vector<World::Somebody> all = Everybody(account);
  // Both sides are put in lower case, so "mira" finds "Mira".
  const auto found = std::ranges::find(all, ToLower(name), [](const auto& one) { return ToLower(one.name); });
  return found == all.end() ? std::nullopt : std::optional(*found);
}
}  // namespace

World::Somebody World::FindPlayer(const Account& account, std::string_view name) {
  constexpr std::int32_t nobody = 20211;
  const std::optional<Somebody> found = Named(account, name);
  if (!found) throw Refusal(nobody);
  return *found;
}

void World::RefuseTakenName(const Account& account, std::string_view name) {
  constexpr std::int32_t isTaken = 20212;
  if (Named(account, name)) throw Refusal(isTaken);
}

std::string World::PlayerName(const Account& account, std::int32_t csn) {
  for (const Somebody& one : Everybody(account))
    if (one.csn == csn) return one.name;
  // A number that is in none of the lists still gets a name.
  return NameOf(csn);
}

void World::MeetFriends(Account& account) {
  using enum _tagFRIENDSTATUS;
  // Either a friend or a mail is enough to leave the account as it was set up.
  if (account.dFriendDatas->Datas.Count() > 0 || !account.lMailDatas->Datas.empty()) return;
  std::int32_t csn = firstAcquaintance;
  // Numbers 4001 to 4004 become friends; 4005 and 4006 have sent requests that the player can
  // answer.
  for (const _tagFRIENDSTATUS status : {ACCEPTED, ACCEPTED, ACCEPTED, ACCEPTED, INVITED, INVITED}) {
    account.dFriendDatas->Datas.Set(csn, Describe(account, csn, status));
    ++csn;
  }
  MailFriendPoints(account, firstAcquaintance).ReadMail = 1;
  MailFriendPoints(account, firstAcquaintance + 1).ReadMail = 1;
  const char* const thanks = "Thanks for lending me your hero yesterday. That boss never stood a chance!";
  MailFromPlayer(account, firstAcquaintance + 2, _tagMAILTYPE::NORMAL, thanks).ReadMail = 1;
}

void World::LetFriendsAnswer(Account& account) {
  constexpr std::int32_t secondsToAccept = 60;
  const std::int32_t mostFriends = DataMain_Config::GetConfigInt("c_alliance_max");
  for (const auto& [csn, other] : account.dFriendDatas->Datas) {
    // While a request waits, LoginDate holds the moment from which the minute runs: with 1000
    // there, it is accepted from 1060 on. The number of friends is counted again for each request,
    // so one pass can't go beyond the limit.
    if (other->Status == _tagFRIENDSTATUS::WAIT && other->LoginDate > 0 &&
        Account::Now() >= other->LoginDate + secondsToAccept &&
        account.dFriendDatas->GetStatusCount(_tagFRIENDSTATUS::ACCEPTED) < mostFriends) {
      other->Status = _tagFRIENDSTATUS::ACCEPTED;
      // Only when the day of the request is still running does he count as here now. After a
      // longer absence of the player, the acceptance leaves no visit at this moment.
      if (Account::Now() < UtilFunction::GetDailyInitTime(other->LoginDate)) IsHere(account, csn);
    }
    const Ptr<FriendData> now = Describe(account, csn, other->Status);
    // Just these four values are refreshed; name, status and point time in the record stay.
    std::tie(other->PlayerExp, other->GuildSN, other->GuildName, other->GuildEmblemType) =
        std::tie(now->PlayerExp, now->GuildSN, now->GuildName, now->GuildEmblemType);
    // For a member of the player's guild, the guild's record of his last login is the one that
    // counts, so both pages agree.
    if (const Ptr<FriendData> member = account.sGuildData->GetGuildMemberData(csn)) now->LoginDate = member->LoginDate;
    // A login never moves backwards, and a waiting request keeps its date, since the minute above
    // depends on it.
    if (other->Status != _tagFRIENDSTATUS::WAIT) other->LoginDate = std::max(other->LoginDate, now->LoginDate);
    if (other->FriendPointTime > 0 && Account::Now() >= UtilFunction::GetDailyInitTime(other->FriendPointTime)) {
      // Clearing the time makes the mail come once and lets points be sent again. LoginDate is
      // raised to at least that time first, so the thanks aren't dated before the gift.
      other->LoginDate = std::max(other->LoginDate, std::exchange(other->FriendPointTime, 0));  // points come in return
      MailFriendPoints(account, csn).SenderName = other->Name;
    }
  }
}

void World::AnswerMail(Account& account, const Somebody& writer) {
  constexpr const char* answers[] = {"Thanks for writing! I'm on the road right now, see you in the arena.",
                                     "Good to hear from you! Which heroes do you take along?"};
  const char* const text = answers[Pick(Account::Now(), writer.csn, std::size(answers))];
  // Before the mail is made, so that a friend's answer carries the present time.
  IsHere(account, writer.csn);
  MailFromPlayer(account, writer.csn, _tagMAILTYPE::NORMAL, text).SenderName = writer.name;
}

std::int32_t World::NextLineOf(const UserChatDatas& room) {
  // Numbers go on from the last line in the room, which therefore has to hold the highest one.
  if (!room.Datas.empty()) return room.Datas.back()->nChatSN + 1;
  return Habits::chatRooms ? 1000 : 1;
}

Ptr<UserChatData> World::ReplyInChat(Account& account, const UserChatData& line) {
  constexpr const char* replies[] = {"Good question. I'd level the runes first.", "Try the tower, it pays well.",
                                     "No idea, I only started last week.", "Bring a healer, that always helps."};
  // Only a user's message in a normal room that ends in a question mark, plain or full-width, gets
  // a reply; null means silence.
  if (line.eChatType != _tagChatType::UserMessage || line.eChatRoomType != _tagChatRoomType::Normal ||
      !(line.sDesc.ends_with('?') || line.sDesc.ends_with("？")))
    return nullptr;
  const auto reply = Make<UserChatData>();
  reply->nRoomSri = line.nRoomSri;
  // The line must have its number already, as the reply takes the one right after it.
  reply->nChatSN = line.nChatSN + 1;
  reply->nDate = line.nDate;
  reply->nSenderCSN = firstAcquaintance + Pick(line.nDate, line.nChatSN, acquaintances);
  reply->sSenderName = NameOf(reply->nSenderCSN);
  IsHere(account, reply->nSenderCSN);
  reply->sDesc = InPlayersLanguage(account, replies[Pick(line.nChatSN, line.nDate, std::size(replies))]);
  return reply;
}
