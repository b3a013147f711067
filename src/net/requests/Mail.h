#pragma once

#include <cstdint>
#include <string>

/// The mailbox.
namespace Net {
/// Opens the mailbox, or with 1 what gives action points. On a new day the mailbox brings the day's news first.
void SendMailList(std::int32_t nReqeustAPList);
void SendReadMail(std::int32_t nType);  // all mails of a _tagMAILTYPE were seen
/// The mail goes when its gift is shown.
void SendPacket_MailTakeGift(std::int32_t MailSN);
void SendPacket_MailTakeGiftAll();  // but heroes and what the operators sent
void SendPacket_MailTakeFriendPointAll();
void SendPacket_MailDelete(std::int32_t MailSN);
void SendPacket_MailWrite(const std::string& recipient, const std::string& text);
}  // namespace Net
