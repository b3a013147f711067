/*
 * Asks for the mailbox, its gifts and its changes, and keeps the shared list UserData::lMailDatas
 * in step with the answers. Marking as read changes that list at once, while mails leave it only
 * after the server has agreed. Gifts go into the player's holdings first; then the popups are
 * shown, and a toast may follow for what is kept in the bag.
 */
#include "net/requests/Mail.h"

#include <algorithm>
#include <vector>

#include "data/item/DataItem_Item.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/requests/DailyUpdate.h"
#include "net/requests/Holdings.h"
#include "net/requests/Login.h"
#include "net/requests/Requests.h"
#include "net/requests/Reward.h"
#include "net/session/UserData.h"
#include "ui/stack/Screens.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

void Net::SendMailList(std::int32_t nReqeustAPList) {
  // Only the mailbox itself, with 0, looks for a new day. In that case the daily request goes out
  // instead, and no list is asked for by this call.
  if (nReqeustAPList == 0 && CheckDailyDataUpdate()) return SendPacket_DailyDataUpdate();
  Send(CI_MailList, GetPlatform(), nReqeustAPList);
}
void Net::SendReadMail(std::int32_t nType) {
  // Marked here without waiting for the server; the answer changes nothing more.
  UserData::lMailDatas->SetReadMail(static_cast<_tagMAILTYPE>(nType));
  Send(CI_MailRead, nType);
}
void Net::SendPacket_MailTakeGift(std::int32_t MailSN) { Send(CI_MailTakeGift, MailSN); }
void Net::SendPacket_MailTakeGiftAll() { Send(CI_MailTakeGiftAll); }
void Net::SendPacket_MailTakeFriendPointAll() { Send(CI_MailTakeFriendPointAll); }
void Net::SendPacket_MailDelete(std::int32_t MailSN) { Send(CI_MailDelete, MailSN); }
void Net::SendPacket_MailWrite(const std::string& recipient, const std::string& text) {
  Send(CI_MailWrite, UserData::sCharacterData->Name, recipient, text);
}

namespace {
void OnResponse_MailList(InPacket& iPacket) {
  iPacket(*UserData::lMailDatas);
  // The flag lies behind the list and decides which of the two popups opens on the freshly read
  // mails.
  const bool isForActionPoints = iPacket.Decode4() != 0;
  Screens::PopUp(isForActionPoints ? "KxGamePopup_ItemBuyAp" : "KxGameScreen_Mail");
}

// The result is taken from the packet but not acted on, since SendReadMail has already marked the
// mails.
void OnResponse_MailRead(InPacket& iPacket) { iPacket.Decode4(); }

void OnResponseMailDelete(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  UserData::lMailDatas->Remove(iPacket.Decode4());
  Net::Answered(IC_MailDelete);
}

void OnResponseMailWrite(InPacket& iPacket) {
  constexpr std::int32_t isSent = 20253;
  if (Net::ReadResult(iPacket) != 0) return;
  Screens::CheckSceneClose("KxGamePopup_MailWrite");
  Dialogs::ShowToast(isSent);
}

// --- Gifts

void TellInBag(bool isInBag) {
  constexpr std::int32_t keptInBag = 21241;
  if (isInBag) Dialogs::ShowToast(keptInBag);
}

void OnResponseMailTakeGift(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  const std::int32_t mail = iPacket.Decode4();
  // The number is decoded as an argument, so before ReadReward starts on the packet. The order is
  // result, mail, number, gift.
  const Net::Reward gift = Net::ReadReward(iPacket, iPacket.Decode4());
  // If nothing came, the mail stays in the list and no answer is told.
  if (!gift.HasCome()) return;
  // The hero test must come first, as it keeps the item's row from being touched for a hero. Runes
  // and filtered things get no toast.
  const bool isInBag = !gift.isHero && _tagITEMTYPE(gift.item->excelData.type) != _tagITEMTYPE::RUNE &&
                       !Net::IsSkipFilterData(*gift.entry);
  // The mail leaves the list in the first callback and the toast waits in the second. Both capture
  // by value, because they can run after this handler has returned.
  Net::ShowReward(
      Net::ShowDataOf(gift),
      [mail] {
        UserData::lMailDatas->Remove(mail);
        Net::Answered(IC_MailTakeGift);
      },
      [isInBag] { TellInBag(isInBag); });
}

void OnResponseMailTakeGiftAll(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  const Ptr<ListInventoryDatas> gifts = Net::Read<ListInventoryDatas>(iPacket);
  UserData::dInventoryDatas->AddDatas(*gifts);
  // The server names the mails it has emptied, and only those go. The others stay, even if they
  // hold gifts.
  for (const std::int32_t mail : Net::ReadNumbers(iPacket)) UserData::lMailDatas->Remove(mail);
  // The screen is told before the check for an empty list, so it gets its answer even when there
  // was nothing to take.
  Net::Answered(IC_MailTakeGiftAll);
  if (gifts->Datas.empty()) return;
  const bool isInBag =
      std::ranges::any_of(gifts->Datas, [](const auto& gift) { return !Net::IsSkipFilterData(*gift); });
  Net::ShowGained(gifts, [isInBag] { TellInBag(isInBag); });
}

void OnResponseMailTakeFriendPointAll(InPacket& iPacket) {
  if (Net::ReadResult(iPacket) != 0) return;
  const Ptr<InventoryData> points = Net::Gain(iPacket);
  // A copy, because Remove changes the very list that would otherwise be walked through.
  const std::vector<Ptr<MailData>> mails = UserData::lMailDatas->Datas;
  for (const Ptr<MailData>& mail : mails)
    if (mail->MailType == _tagMAILTYPE::FRIENDPOINT) UserData::lMailDatas->Remove(mail->MailSN);
  Net::Answered(IC_MailTakeFriendPointAll);
  Net::ShowReward(Net::ShowDataOf(points));
}

void InitPacket_MailList() {
  Net::AddPacketHandlers({{IC_MailList, OnResponse_MailList},
                          {IC_MailRead, OnResponse_MailRead},
                          {IC_MailTakeGift, OnResponseMailTakeGift},
                          {IC_MailTakeGiftAll, OnResponseMailTakeGiftAll},
                          {IC_MailTakeFriendPointAll, OnResponseMailTakeFriendPointAll},
                          {IC_MailDelete, OnResponseMailDelete},
                          {IC_MailWrite, OnResponseMailWrite}});
}
const Net::Family mailFamily(Net::Family::MailList, InitPacket_MailList);
}  // namespace
