#include "net/requests/Mail.h"

#include "data/DataItem_Item.h"
#include "net/UserData.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/requests/DailyUpdate.h"
#include "net/requests/Holdings.h"
#include "net/requests/Requests.h"
#include "net/requests/Reward.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

void Net::SendMailList(std::int32_t nReqeustAPList) {
  constexpr std::int32_t platform = 2;
  if (nReqeustAPList == 0 && CheckDailyDataUpdate()) return SendPacket_DailyDataUpdate();
  Send(CI_MailList, platform, nReqeustAPList);
}
void Net::SendReadMail(std::int32_t nType) {
  UserData::lMailDatas->SetReadMail(static_cast<_tagMAILTYPE>(nType));
  Send(CI_MailRead, nType);
}
void Net::SendPacket_MailTakeGift(std::int32_t MailSN) { Send(CI_MailTakeGift, MailSN); }

namespace {
void OnResponse_MailList(InPacket& iPacket) {
  iPacket(*UserData::lMailDatas);
  const bool isForActionPoints = iPacket.Decode4() != 0;
  Net::PopUp(isForActionPoints ? "KxGamePopup_ItemBuyAp" : "KxGameScreen_Mail");
}

void OnResponse_MailRead(InPacket& iPacket) { iPacket.Decode4(); }

void OnResponseMailTakeGift(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  const std::int32_t mail = iPacket.Decode4();
  const Net::Reward gift = Net::ReadReward(iPacket, iPacket.Decode4());
  if (!gift.HasCome()) return;
  const bool isInBag = !gift.isHero && _tagITEMTYPE(gift.item->excelData.type) != _tagITEMTYPE::RUNE &&
                       !Net::IsSkipFilterData(*gift.entry);
  Net::ShowReward(
      Net::ShowDataOf(gift),
      [mail] {
        UserData::lMailDatas->Remove(mail);
        Net::Answered(IC_MailTakeGift);
      },
      [isInBag] {
        constexpr std::int32_t isInBagNow = 21241;
        if (isInBag) Net::ShowToast(isInBagNow);
      });
}

void InitPacket_MailList() {
  Net::AddPacketHandlers({{IC_MailList, OnResponse_MailList},
                          {IC_MailRead, OnResponse_MailRead},
                          {IC_MailTakeGift, OnResponseMailTakeGift}});
}
const Net::Family family(Net::Family::MailList, InitPacket_MailList);
}  // namespace
