#include "net/requests/Mail.h"

#include "RequestCases.h"
#include "core/ServerTime.h"
#include "net/UserData.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "standin/Account.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace {
constexpr std::int32_t thing = 7, rune = 8, heroes = 9;

void Prepare(Account& account) {
  UserData::m_SendDailyUpdateTime = UtilFunction::GetNowGmTimeAddHour(0, UtilFunction::GetResionOffSetTime());
  account.lMailDatas->Datas.clear();
  for (const auto& [serial, item, amount] : {std::tuple{thing, 900011, 2}, {rune, 10113, 1}, {heroes, 982002, 3}}) {
    const auto mail = Make<MailData>();
    mail->MailSN = serial;
    mail->ItemID = item;
    mail->ItemAmount = amount;
    account.lMailDatas->Datas.push_back(mail);
  }
  UserData::lMailDatas->SetDatas(*account.lMailDatas);
}
std::size_t Mails() { return UserData::lMailDatas->Datas.size(); }

#define REWARD "popup KxGamePopup_GetRune a record of RewardShowData"
const RequestCases mails(
    "mail", Prepare,
    {
        {.name = "the mailbox",
         .request = CI_MailList,
         .send = [] { Net::SendMailList(0); },
         .fields = Body(2, 0),
         .applied = [] { return Mails() == 3; },
         .told = "popup KxGameScreen_Mail",
         .refused = {},
         .prepare = [](Account&) { UserData::lMailDatas->Datas.clear(); }},
        {.name = "what gives action points",
         .request = CI_MailList,
         .send = [] { Net::SendMailList(1); },
         .fields = Body(2, 1),
         .applied = [] { return Mails() == 3; },
         .told = "popup KxGamePopup_ItemBuyAp",
         .refused = {},
         .prepare = [](Account&) { UserData::lMailDatas->Datas.clear(); }},
        {.name = "a kind of mail was seen",
         .request = CI_MailRead,
         .send = [] { Net::SendReadMail(1); },
         .fields = Body(1),
         .applied = [] { return Mails() == 3 && UserData::lMailDatas->GetUnReadMailCount() == 0; },
         .told = "",
         .refused = {}},
        {.name = "a thing from a mail",
         .request = CI_MailTakeGift,
         .send = [] { Net::SendPacket_MailTakeGift(thing); },
         .fields = Body(thing),
         .applied = [] { return Mails() == 2 && UserData::dInventoryDatas->GetAmountByItemID(900011) == 2; },
         .told = REWARD "; answer 203 0 []; toast 21241",
         .refused = "message 29001"},
        {.name = "heroes from a mail",
         .request = CI_MailTakeGift,
         .send = [] { Net::SendPacket_MailTakeGift(heroes); },
         .fields = Body(heroes),
         .applied = [] { return Mails() == 2 && UserData::dHeroDatas->Datas.Count() == 3; },
         .told = REWARD "; answer 203 0 []",
         .refused = {}},
    });
}  // namespace
