/*
 * Holds the test cases for reading, taking, deleting and writing mail. Prepare replaces the
 * account's mail with five known ones and copies the list to the session, so a case can act on a
 * mail without fetching it first. The checks then look at which mails are left in the session and
 * at what the inventory and the heroes gained.
 */
#include "net/requests/Mail.h"

#include "RequestCases.h"
#include "core/time/ServerTime.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/session/UserData.h"
#include "standin/Account.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace MailCases {
using enum _tagMAILTYPE;
// Serials of the five mails, named after what each one carries. The letter carries nothing, with
// item 0 and amount 0.
constexpr std::int32_t thing = 7, rune = 8, heroes = 9, points = 10, letter = 11;

void Prepare(Account& account) {
  UserData::m_SendDailyUpdateTime = UtilFunction::RegionNow();
  // Whatever mail the account began with is dropped, so the checks can count on exactly five.
  account.lMailDatas->Datas.clear();
  // The first entry spells out std::tuple so that the type of the list can be deduced, and the
  // others in plain braces take the same type. A new entry must keep the order serial, type, item,
  // amount.
  for (const auto& [serial, type, item, amount] : {std::tuple{thing, GIFT, 900011, 2},
                                                   {rune, GIFT, 10113, 1},
                                                   {heroes, GIFT, 982002, 3},
                                                   {points, FRIENDPOINT, 8, 5},
                                                   {letter, NORMAL, 0, 0}}) {
    const auto mail = Make<MailData>();
    mail->MailSN = serial;
    mail->MailType = type;
    mail->ItemID = item;
    mail->ItemAmount = amount;
    account.lMailDatas->Datas.push_back(mail);
  }
  // Gives the session the same mails directly. The two cases that fetch the list clear the
  // session's copy again in their own prepare, which runs after this, so the five mails they count
  // must come from the answer.
  UserData::lMailDatas->SetDatas(*account.lMailDatas);
}
// Counts the session's mails of all types, so a case that takes two of the five expects 3.
std::size_t Mails() { return UserData::lMailDatas->Datas.size(); }
// A mail that was taken or deleted has to give null here.
bool IsThere(std::int32_t serial) { return UserData::lMailDatas->GetData(serial) != nullptr; }
// Friend points are counted like an item, under ID 8: the mail brings 5 and the check expects 505,
// so 500 were there before.
std::int32_t Held(std::int32_t item) { return UserData::dInventoryDatas->GetAmountByItemID(item); }

// A macro and not a constant, because neighbouring string literals are joined by the compiler:
// REWARD "; answer 203 0 []" becomes one text.
#define REWARD "popup KxGamePopup_GetRune a record of RewardShowData"
// Taking all gifts removes the thing and the rune and leaves 3 mails: the heroes, the friend
// points and the letter. Two gifts are told in one popup for several items, while a single one
// uses the REWARD popup. Two cases get down to that single gift, one by letting the thing expire
// at the present moment, the other by deleting its mail. The list request sends 2 and then its
// argument, which decides the popup: 0 opens the mailbox and 1 the one for action points.
const RequestCases mails(
    "mail", Prepare,
    {
        {.name = "the mailbox",
         .request = CI_MailList,
         .send = [] { Net::SendMailList(0); },
         .fields = Body(2, 0),
         .applied = [] { return Mails() == 5; },
         .told = "popup KxGameScreen_Mail",
         .refused = {},
         .prepare = [](Account&) { UserData::lMailDatas->Datas.clear(); }},
        {.name = "what gives action points",
         .request = CI_MailList,
         .send = [] { Net::SendMailList(1); },
         .fields = Body(2, 1),
         .applied = [] { return Mails() == 5; },
         .told = "popup KxGamePopup_ItemBuyAp",
         .refused = {},
         .prepare = [](Account&) { UserData::lMailDatas->Datas.clear(); }},
        {.name = "a kind of mail was seen",
         .request = CI_MailRead,
         .send = [] { Net::SendReadMail(1); },
         .fields = Body(1),
         .applied = [] { return UserData::lMailDatas->GetReadMailCount(NORMAL) == 0; },
         .told = "",
         .refused = {}},
        {.name = "a thing from a mail",
         .request = CI_MailTakeGift,
         .send = [] { Net::SendPacket_MailTakeGift(thing); },
         .fields = Body(thing),
         .applied = [] { return !IsThere(thing) && Held(900011) == 2; },
         .told = REWARD "; answer 203 0 []; toast 21241",
         .refused = "message 29001"},
        {.name = "heroes from a mail",
         .request = CI_MailTakeGift,
         .send = [] { Net::SendPacket_MailTakeGift(heroes); },
         .fields = Body(heroes),
         .applied = [] { return !IsThere(heroes) && UserData::dHeroDatas->Datas.Count() == 3; },
         .told = REWARD "; answer 203 0 []",
         .refused = {}},
        {.name = "all gifts but heroes",
         .request = CI_MailTakeGiftAll,
         .send = [] { Net::SendPacket_MailTakeGiftAll(); },
         .fields = {},
         .applied = [] { return Mails() == 3 && IsThere(heroes) && Held(900011) == 2 && Held(10113) == 1; },
         .told = "answer 204 0 []; popup KxGamePopup_GetItems [a record of ListInventoryDatas, \"21239\"]; toast 21241",
         .refused = "message 29001"},
        {.name = "all gifts when one has run out",
         .request = CI_MailTakeGiftAll,
         .send = [] { Net::SendPacket_MailTakeGiftAll(); },
         .fields = {},
         .applied = [] { return Held(900011) == 0 && Held(10113) == 1; },
         .told = "answer 204 0 []; " REWARD,
         .refused = {},
         .prepare = [](Account& account) { account.lMailDatas->GetData(thing)->ExpireTime = Account::Now(); }},
        {.name = "the only gift",
         .request = CI_MailTakeGiftAll,
         .send = [] { Net::SendPacket_MailTakeGiftAll(); },
         .fields = {},
         .applied = [] { return !IsThere(rune) && Held(10113) == 1; },
         .told = "answer 204 0 []; " REWARD,
         .refused = {},
         .prepare = [](Account& account) { account.lMailDatas->DeleteData(thing); }},
        {.name = "all friend points",
         .request = CI_MailTakeFriendPointAll,
         .send = [] { Net::SendPacket_MailTakeFriendPointAll(); },
         .fields = {},
         .applied = [] { return !IsThere(points) && Held(8) == 505; },
         .told = "answer 205 0 []; " REWARD,
         .refused = "message 29001"},
        {.name = "a letter is thrown away",
         .request = CI_MailDelete,
         .send = [] { Net::SendPacket_MailDelete(letter); },
         .fields = Body(letter),
         .applied = [] { return Mails() == 4 && !IsThere(letter); },
         .told = "answer 201 0 []",
         .refused = "message 29001"},
        {.name = "a letter is written",
         .request = CI_MailWrite,
         .send = [] { Net::SendPacket_MailWrite("Mira", "hello"); },
         .fields = Body("Guest", "Mira", "hello"),
         .applied = {},
         .told = "toast 20253",
         .refused = "message 29001"},
    });
}  // namespace MailCases
