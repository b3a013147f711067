#include "net/records/Mail.h"

void MailData::fields(Wire& w) {
  w(MailSN)(MailType)(Status)(SenderCSN)(SenderHeroID)(ItemID)(ItemAmount)(SendGM)(ReadMail)(SendDate);
  w(ExpireTime)(SenderName)(Context);
}
