/*
 * Answers requests about the account itself, from its name and sign-ins to coupons and blocked
 * chat users. The functions read their fields in the order of the packet, change the shared
 * Account and mostly answer with what it now holds. Fields without a use are decoded all the same:
 * those behind them would otherwise be read from the wrong place, and the server complains of
 * bytes left over. The table at the end ties each function to its packet number.
 */
#include "net/records/Account.h"

#include "net/records/Chat.h"
#include "net/records/Mail.h"
#include "net/records/Rifts.h"
#include "standin/Answers.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/FriendWorld.h"

namespace {
void ChangeName(Account& account, InPacket& request, OutPacket& answer) {
  request.DecodeStr();  // the name so far
  const std::string name = request.DecodeStr();
  // Asked before anything changes, so that a refusal that throws leaves the old name and
  // ChangeName as they were.
  World::RefuseTakenName(account, name);
  account.sCharacterData->Name = name;
  account.sOptionData->ChangeName = 1;
  answer.EncodeStr(account.sCharacterData->Name);
}

void ChangePassword(Account& account, InPacket& request, OutPacket& answer) {
  request.DecodeStr();  // the password so far
  account.sCharacterData->Password = request.DecodeStr();
  answer.EncodeStr(account.sCharacterData->Password);
}

void ChangeLanguage(Account& account, InPacket& request, OutPacket& answer) {
  account.sOptionData->Language = request.Decode4();
  answer.Encode4(account.sOptionData->Language);
}

void ChangeGlimoID(Account&, InPacket& request, OutPacket&) {
  request.Decode4();    // platform
  request.DecodeStr();  // the account's id there
}

/// Every coupon is good for some crystals, which come by mail.
void Coupon(Account& account, InPacket& request, OutPacket&) {
  request.DecodeStr();
  EventCalendar::MailGift(account, static_cast<std::int32_t>(_tagITEMID::GEM), 100, "For your coupon.");
  // Counts on MailGift having put its letter at the end of the list.
  account.lMailDatas->Datas.back()->SendGM = 1;
}

void GetBuyCrystal(Account& account, InPacket&, OutPacket& answer) {
  // Never more than is left: of 500 bought with 300 in hand, 300 are told; with 800 in hand, 500.
  answer.Encode4(std::min(account.sCharacterData->BuyCrystal, account.Amount(_tagITEMID::GEM)));
}

void Option(Account& account, InPacket& request, OutPacket& answer) {
  account.sOptionData->DecodeData(request);
  answer(*account.sOptionData);
}

/// Also a refusal tells which service was meant.
void BindSNS(Account& account, InPacket& request, OutPacket& answer) {
  enum LoginType { guest = 1, facebook = 2, googlePlay = 4, apple = 5 };
  request.Decode4();    // platform
  request.DecodeStr();  // device
  CharacterData& character = *account.sCharacterData;
  const std::int32_t refusal = account.TakeRefusal();
  LoginType meant = guest;
  // Reads one string at each call, even if it is empty, which means that this service was not
  // asked for. A refusal still notes the service but keeps the stored id.
  const auto bind = [&](std::string& id, LoginType type) {
    const std::string asked = request.DecodeStr();
    if (asked.empty()) return;
    meant = type;
    if (refusal == 0) id = asked;
  };
  bind(character.FacebookID, facebook);
  bind(character.GooglePlayID, googlePlay);
  bind(character.AppleID, apple);
  answer.Encode4(refusal);
  answer.Encode4(meant);
  // A refusal ends after the two numbers; the four ids follow only on success.
  if (refusal != 0) return;
  for (const std::string* id :
       {&character.FacebookID, &character.GameCenterID, &character.GooglePlayID, &character.AppleID})
    answer.EncodeStr(*id);
}

void RiftPushOption(Account& account, InPacket& request, OutPacket& answer) {
  RiftDungeonAlarmDatas changed;
  changed.DecodeData(request);
  account.dRiftDungeonAlarmDatas->SetDatas(changed);
  // Sends back just the alarms of this request, not the whole stored set.
  answer(changed);
}

void ReportHackUser(Account& account, InPacket& request, OutPacket& answer) {
  answer.Encode4(account.TakeRefusal());
  answer.Encode4(request.Decode4());
  request.DecodeStr();  // why
}

void ChatUserBlock(Account& account, InPacket& request, OutPacket& answer) {
  const Ptr<ChatUserBlockData> state = Make<ChatUserBlockData>();
  state->nBlockCSN = request.Decode4();
  state->nBlockState = request.Decode4();
  account.dChatUserBlockDatas->SetData(state);
  answer(*state);
}

const Answers accounts = {{PacketProtocol::CI_ChangeName, ChangeName},
                          {PacketProtocol::CI_ChangePassword, ChangePassword},
                          {PacketProtocol::CI_ChangeLanguage, ChangeLanguage},
                          {PacketProtocol::CI_ChangeGlimoID, ChangeGlimoID},
                          {PacketProtocol::CI_Coupon, Coupon},
                          {PacketProtocol::CI_GetBuyCrystal, GetBuyCrystal, Answers::Begins::Nothing},
                          {PacketProtocol::CI_Option, Option},
                          {PacketProtocol::CI_BindSNS, BindSNS, Answers::Begins::Nothing},
                          {PacketProtocol::CI_Rift_Push_Option, RiftPushOption},
                          {PacketProtocol::CI_ReportHackUser, ReportHackUser, Answers::Begins::Nothing},
                          {PacketProtocol::CI_ChatUserBlock, ChatUserBlock, Answers::Begins::Nothing}};
}  // namespace
