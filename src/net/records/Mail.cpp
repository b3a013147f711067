/*
 * Keeps the mail badge in step with the list: reading an answer, removing a mail and marking a
 * type as read all end in UpdateBadge, which puts the unread flag into the shared indicator data.
 */
#include "net/records/Mail.h"

#include <algorithm>

#include "core/IndicatorTypes.h"
#include "core/UtilEventManager.h"
#include "net/records/Account.h"
#include "net/session/UserData.h"

void MailData::fields(Wire& w) {
  w(MailSN)(MailType)(Status)(SenderCSN)(SenderHeroID)(ItemID)(ItemAmount)(SendGM)(ReadMail)(SendDate);
  w(ExpireTime)(SenderName)(Context);
}

std::int32_t MailDatas::GetUnReadMailCount() const {
  return std::ranges::any_of(Datas, [](const auto& mail) { return mail->ReadMail == 0; });
}

std::int32_t MailDatas::GetReadMailCount(_tagMAILTYPE nType) const {
  return std::ranges::any_of(Datas, [&](const auto& mail) { return mail->MailType == nType && mail->ReadMail == 0; });
}

void MailDatas::Remove(std::int32_t nMailSN) {
  DeleteData(nMailSN);
  UpdateBadge();
}

void MailDatas::SetReadMail(_tagMAILTYPE nType) {
  for (const Ptr<MailData>& mail : Datas)
    if (mail->MailType == nType) mail->ReadMail = 1;
  UpdateBadge();
}

void MailDatas::fields(Wire& w) {
  w(Datas);
  // Writing leaves the mails as they were, so only reading touches the badge.
  if (w.IsReading()) UpdateBadge();
}

void MailDatas::UpdateBadge() const {
  // Set before the indicator is checked. It is a flag, not a number: five unread mails still give
  // 1.
  NetworkModule::UserData::sIndicatorData->MailCount = GetUnReadMailCount();
  UtilEventManager::checkIndicator(IndicatorTypes::MailCount, {});
}
