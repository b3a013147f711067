/*
 * Answers the requests about the player's mail: listing, reading, taking what is attached,
 * deleting and writing. The handlers work on the account's one list of mails. Listing and taking
 * drop old mail first, so what has run out is neither shown nor paid, and a taken mail leaves the
 * list.
 */
#include "net/records/Mail.h"

#include <algorithm>

#include "data/item/DataItem_Item.h"
#include "net/records/Heroes.h"
#include "standin/Answers.h"
#include "standin/world/FriendWorld.h"
#include "standin/world/ModeWorld.h"

namespace {

void MailList(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // platform
  const std::int32_t isForActionPoints = request.Decode4();
  ModeWorld::ForgetToldRewards(account);  // the first mail of a day opens behind them
  account.DropOldMail();
  answer(*account.lMailDatas);
  // The request's own flag is sent back unchanged after the list.
  answer.Encode4(isForActionPoints);
}

void MailRead(Account& account, InPacket& request, OutPacket& answer) {
  const auto type = static_cast<_tagMAILTYPE>(request.Decode4());
  // The request names a type and not a single mail, so each mail of that type becomes read.
  for (const Ptr<MailData>& mail : account.lMailDatas->Datas)
    if (mail->MailType == type) mail->ReadMail = 1;
  answer.Encode4(0);
}

void MailTakeGift(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t serial = request.Decode4();
  account.DropOldMail();
  for (const Ptr<MailData>& mail : account.lMailDatas->Datas) {
    // A mail without an item has nothing to take, so its serial ends in the refusal below.
    if (mail->MailSN != serial || mail->ItemID <= 0) continue;
    answer.Encode4(serial);
    answer.Encode4(mail->ItemID);
    account.Reward(mail->ItemID, mail->ItemAmount, answer);
    // The erased value is a copy, since mail refers to an element of this same list, which erasing
    // shifts. The loop can't go on afterwards, hence the return.
    std::erase(account.lMailDatas->Datas, Ptr<MailData>(mail));
    return;
  }
  throw Refusal(notPossible);
}

/// Heroes, and what the operators sent, are taken one by one.
bool IsTakenWithAll(const MailData& mail) {
  const auto item = DataItem_Item::Instance()->GetResource(mail.ItemID);
  // An item without a row makes this false, so its mail stays in the list.
  return mail.MailType == _tagMAILTYPE::GIFT && mail.SendGM == 0 && item && item->excelData.system_efx != "Cash_hero";
}
void MailTakeGiftAll(Account& account, InPacket&, OutPacket& answer) {
  ListInventoryDatas things;
  // Give needs a place for heroes, but mails with heroes are left out, so this list isn't sent.
  HeroDatas none;
  std::vector<std::int32_t> taken;
  account.DropOldMail();
  for (const Ptr<MailData>& mail : account.lMailDatas->Datas) {
    if (!IsTakenWithAll(*mail)) continue;
    account.Give(mail->ItemID, mail->ItemAmount, things, none);
    taken.push_back(mail->MailSN);
  }
  // Erased after the loop, as erasing inside it would break the iteration. The same test must
  // decide both times, or a mail could be paid and kept.
  std::erase_if(account.lMailDatas->Datas, [](const Ptr<MailData>& mail) { return IsTakenWithAll(*mail); });
  answer(things)(taken);
}
void MailTakeFriendPointAll(Account& account, InPacket&, OutPacket& answer) {
  std::int32_t points = 0;
  account.DropOldMail();
  // The test also adds up the points, which works because it is applied exactly once to each mail.
  // Mails of 10, 10 and 20 pay 40 at once.
  std::erase_if(account.lMailDatas->Datas, [&](const Ptr<MailData>& mail) {
    if (mail->MailType != _tagMAILTYPE::FRIENDPOINT) return false;
    points += mail->ItemAmount;
    return true;
  });
  answer(*account.Give(_tagITEMID::FRIENDPOINT, points));
}

void MailDelete(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t serial = request.Decode4();
  // A count of 0 means no mail had this serial.
  if (std::erase_if(account.lMailDatas->Datas, [&](const auto& mail) { return mail->MailSN == serial; }) == 0)
    throw Refusal(notPossible);
  answer.Encode4(serial);
}

void MailWrite(Account& account, InPacket& request, OutPacket&) {
  request.DecodeStr();  // the player's own name
  const std::string recipient = request.DecodeStr();
  request.DecodeStr();  // what it says
  // The text isn't kept; only the recipient, looked up by name, matters for the reply.
  World::AnswerMail(account, World::FindPlayer(account, recipient));
}

const Answers mails = {{PacketProtocol::CI_MailList, MailList, Answers::Begins::Nothing},
                       {PacketProtocol::CI_MailRead, MailRead, Answers::Begins::Nothing},
                       {PacketProtocol::CI_MailTakeGift, MailTakeGift},
                       {PacketProtocol::CI_MailTakeGiftAll, MailTakeGiftAll},
                       {PacketProtocol::CI_MailTakeFriendPointAll, MailTakeFriendPointAll},
                       {PacketProtocol::CI_MailDelete, MailDelete},
                       {PacketProtocol::CI_MailWrite, MailWrite}};
}  // namespace
