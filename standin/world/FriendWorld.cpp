#include "standin/world/FriendWorld.h"

#include "core/time/ServerTime.h"
#include "net/records/Chat.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "standin/Account.h"
#include "standin/world/Phrases.h"
#include "standin/world/Players.h"

namespace {
constexpr std::int32_t firstAcquaintance = 4001, acquaintances = 16;

bool IsAcquaintance(std::int32_t csn) { return csn >= firstAcquaintance && csn < firstAcquaintance + acquaintances; }

MailData& MailFromPlayer(Account& account, std::int32_t csn, _tagMAILTYPE type, const char* text) {
  MailData& mail = *account.lMailDatas->Datas.emplace_back(Make<MailData>());
  mail.MailSN = account.NewSerial();
  mail.MailType = type;
  mail.SenderCSN = csn;
  mail.SenderName = World::NameOf(csn);
  mail.SenderHeroID = World::LeaderOf(csn);
  mail.SendDate = Account::Now();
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

std::vector<std::int32_t> World::Acquaintances() {
  std::vector<std::int32_t> all;
  for (std::int32_t csn = firstAcquaintance; IsAcquaintance(csn); ++csn) all.push_back(csn);
  return all;
}

void World::MeetFriends(Account& account) {
  using enum _tagFRIENDSTATUS;
  if (account.dFriendDatas->Datas.Count() > 0 || !account.lMailDatas->Datas.empty()) return;
  std::int32_t csn = firstAcquaintance;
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
  for (const auto& [csn, other] : account.dFriendDatas->Datas) {
    if (!IsAcquaintance(csn)) continue;
    if (other->Status == _tagFRIENDSTATUS::WAIT && Account::Now() >= other->LoginDate + secondsToAccept)
      other->Status = _tagFRIENDSTATUS::ACCEPTED;
    if (other->FriendPointTime > 0 && Account::Now() >= UtilFunction::GetDailyInitTime(other->FriendPointTime)) {
      other->FriendPointTime = 0;
      MailFriendPoints(account, csn);
    }
  }
}

Ptr<UserChatData> World::ReplyInChat(const Account& account, const UserChatData& line) {
  constexpr const char* replies[] = {"Good question. I'd level the runes first.", "Try the tower, it pays well.",
                                     "No idea, I only started last week.", "Bring a healer, that always helps."};
  if (line.eChatType != _tagChatType::UserMessage || line.eChatRoomType != _tagChatRoomType::Normal ||
      !(line.sDesc.ends_with('?') || line.sDesc.ends_with("？")))
    return nullptr;
  const auto reply = Make<UserChatData>();
  reply->nRoomSri = line.nRoomSri;
  reply->nChatSN = line.nChatSN + 1;
  reply->nDate = line.nDate;
  reply->nSenderCSN = firstAcquaintance + Pick(line.nDate, line.nChatSN, acquaintances);
  reply->sSenderName = NameOf(reply->nSenderCSN);
  reply->sDesc = InPlayersLanguage(account, replies[Pick(line.nChatSN, line.nDate, std::size(replies))]);
  return reply;
}
