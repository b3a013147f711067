/*
 * Lists what can refill the player's AP: mailbox gifts first, then stamina items from the bag,
 * with one card for each. MakeAPList rebuilds everything from UserData when the popup gets its
 * payload and again when a mail or item request is answered. The cards get the record they stand
 * for, and the popup itself sends no request.
 */
#include "items/bag/KxGamePopup_ItemAPList.h"

#include <algorithm>
#include <vector>

#include "cards/item/ItemKinds.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/item/DataItem_Item.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "items/bag/SlotAPCard.h"
#include "items/common/EventLog.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::AddChild;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_ItemAPList);

void KxGamePopup_ItemAPList::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_ItemAPList::HandleEventManagerCheckPacketResponse);
}

void KxGamePopup_ItemAPList::OnSet(const Value& data) {
  RvController::OnSet(data);
  MakeAPList();
}

void KxGamePopup_ItemAPList::MakeAPList() {
  // The old cards go first, since this method also runs while the popup is open and would
  // otherwise add a second set.
  m_ListScroll->Content()->DestroyChildren();
  std::vector<Ptr<MailData>> gifts;
  for (const Ptr<MailData>& mail : UserData::lMailDatas->Datas)
    if (mail->ItemID == static_cast<std::int32_t>(_tagITEMID::AP) && mail->ItemAmount > 0) gifts.push_back(mail);
  // Gifts with the smallest ExpireTime come first; those with equal times keep their mailbox
  // order.
  std::ranges::stable_sort(gifts, {}, [](const Ptr<MailData>& mail) { return mail->ExpireTime; });
  for (const Ptr<MailData>& mail : gifts) AddCard(mail, nullptr);
  for (const auto& [isn, held] : UserData::dInventoryDatas->Datas)
    if (held->itemBaseData && IsStaminaItem(held->itemBaseData->excelData)) AddCard(nullptr, held);
  SetUI_ActiveSelf(EmptyText, m_ListScroll->Content()->ChildCount() == 0);

  // Without a row for the player's experience the text stays as it was.
  if (const auto level = DataMain_PlayerLv::Instance()->GetResourceByPlayerExp(UserData::sCharacterData->PlayerExp))
    SetUI_Text(APText, Format("{0}/{1}", UserData::myUserInfo->MyPoint_AP(), level->excelData.MaxAP));
}

// Exactly one of the two pointers is set by the callers, which tells the card whether it stands
// for a gift or a held item.
void KxGamePopup_ItemAPList::AddCard(const Ptr<MailData>& mail, const Ptr<InventoryData>& item) {
  AddChild(m_ListScroll->Content(), m_SlotAPCard)
      ->Get<SlotAPCard>()
      ->SetCardData(Make<SlotAPCard::SlotShowData>(mail, item));
}

void KxGamePopup_ItemAPList::OnFrame() {
  // Holds the scroll position at 1 until the opening animation has ended; after that the player's
  // own scrolling is left alone.
  if (!IsAnimEnded) m_ListScroll->SetVerticalPosition(1);
}

void KxGamePopup_ItemAPList::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet,
                                                                   std::int32_t nResult, UtilEventManager::ListParams) {
  LogHubAnswer(this, packet, nResult);
  // Rebuilds whatever nResult says, so a refused request also brings the list back in line with
  // UserData.
  if (packet == PacketProtocol::IC_MailTakeGift || packet == PacketProtocol::IC_ItemUse) MakeAPList();
}

void KxGamePopup_ItemAPList::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_ListScroll, m_SlotAPCard, APText, EmptyText);
  CALLS(f, OnButtonClose);
}
