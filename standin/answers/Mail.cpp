#include "net/records/Mail.h"

#include "standin/Answers.h"

namespace {
constexpr std::int32_t notPossible = 29001;

void MailList(Account& account, InPacket& request, OutPacket& answer) {
  request.Decode4();  // platform
  const std::int32_t isForActionPoints = request.Decode4();
  answer(*account.lMailDatas);
  answer.Encode4(isForActionPoints);
}

void MailRead(Account& account, InPacket& request, OutPacket& answer) {
  const auto type = static_cast<_tagMAILTYPE>(request.Decode4());
  for (const Ptr<MailData>& mail : account.lMailDatas->Datas)
    if (mail->MailType == type) mail->ReadMail = 1;
  answer.Encode4(0);
}

void MailTakeGift(Account& account, InPacket& request, OutPacket& answer) {
  const std::int32_t serial = request.Decode4();
  for (const Ptr<MailData>& mail : account.lMailDatas->Datas) {
    if (mail->MailSN != serial || mail->ItemID <= 0) continue;
    answer.Encode4(serial);
    answer.Encode4(mail->ItemID);
    account.Reward(mail->ItemID, mail->ItemAmount, answer);
    std::erase(account.lMailDatas->Datas, Ptr<MailData>(mail));
    return;
  }
  throw Refusal(notPossible);
}

const Answers mails = {{PacketProtocol::CI_MailList, MailList, Answers::Begins::Nothing},
                       {PacketProtocol::CI_MailRead, MailRead, Answers::Begins::Nothing},
                       {PacketProtocol::CI_MailTakeGift, MailTakeGift}};
}  // namespace
