#pragma once

#include "net/wire/Record.h"

enum class _tagMAILTYPE : std::int32_t { NONE, NORMAL, GIFT, FRIENDPOINT, INVENTORY };

struct MailData : Record<MailData> {
  std::int32_t MailSN = 0;
  _tagMAILTYPE MailType = _tagMAILTYPE::NORMAL;
  std::int32_t Status = 0, SenderCSN = 0, SenderHeroID = 0;
  std::int32_t ItemID = 0;  // 0: nothing enclosed
  std::int32_t ItemAmount = 0;
  std::int32_t SendGM = 0;    // not 0: from the operators
  std::int32_t ReadMail = 0;  // 1: read
  std::int32_t SendDate = 0, ExpireTime = 0;
  std::string SenderName, Context;

  std::string TranslateContext;
  std::int32_t nSortValue = 0;

  void fields(Wire& w);
};

/// Tells the badges when it is read from an answer, and when mails go or are read.
struct MailDatas : RecordList<MailDatas, MailData, &MailData::MailSN> {
  std::int32_t GetUnReadMailCount() const;                  // 1: there is one, else 0
  std::int32_t GetReadMailCount(_tagMAILTYPE nType) const;  // the same for unread ones of a type
  void Remove(std::int32_t nMailSN);
  void SetReadMail(_tagMAILTYPE nType);

  void fields(Wire& w);

 private:
  void UpdateBadge() const;
};
