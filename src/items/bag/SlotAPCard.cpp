/*
 * Shows one source of an item, either a mail gift or a bag entry, and acts on it when the button
 * is tapped. SetCardData stores the data that both click handlers read later, so it has to come
 * first; without it they do nothing. Mail takes precedence in drawing as well as in tapping, and
 * OnClickTakeButton falls through to OnUseItem only when there is no mail.
 */
#include "items/bag/SlotAPCard.h"

#include <algorithm>

#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameRules.h"
#include "cards/rules/ItemPopups.h"
#include "core/time/ServerTime.h"
#include "data/item/DataItem_Item.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/requests/Mail.h"
#include "net/requests/Requests.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(SlotAPCard);

using UtilFunction::CheckMaxHeroInventory, UtilFunction::FindChildByName, UtilFunction::GetRemainTime,
    UtilFunction::GetRemainTimeStr, UtilFunction::OpenItemUsePopup, UtilFunction::SetActiveObject,
    UtilFunction::SetUI_Text;

// Both pointers are set here, so SetCardData treats the result as mail and keeps the panel active.
// Only null data or two null records hide it.
SlotAPCard::SlotShowData::SlotShowData() : SlotShowData(Make<MailData>(), Make<InventoryData>()) {}
SlotAPCard::SlotShowData::SlotShowData(Ptr<MailData> mail, Ptr<InventoryData> item)
    : m_MailData(std::move(mail)), m_InventoryData(std::move(item)) {}

void SlotAPCard::FindObjects() {
  if (!m_MailPanel) m_MailPanel = FindChildByName(object, "MailPanel");
}

void SlotAPCard::SetCardData(const Ptr<SlotShowData>& data) {
  FindObjects();
  slotShowData = data;
  const MailData* mail = data ? data->m_MailData.get() : nullptr;
  const InventoryData* held = data ? data->m_InventoryData.get() : nullptr;
  SetActiveObject(m_MailPanel.Get(), mail || held);
  if (!mail && !held) return;

  // Bag entries show this message in place of a remaining time. For mail the time is held at 0 or
  // above, so a gift 30 seconds past its end reads as 0, not -30.
  constexpr std::int32_t noTimeLimit = 20427;
  SetUI_Text(m_MailCard.MailExpireTime,
             mail ? GetRemainTimeStr(static_cast<double>(std::max<std::int64_t>(GetRemainTime(mail->ExpireTime), 0)))
                  : ResManagerMessage::GetMsg(noTimeLimit));
  const auto item =
      mail ? Make<ItemShowData>(mail->ItemID, mail->ItemAmount) : Make<ItemShowData>(held->ItemID, held->Amount);
  // An amount of 0 or an item without base data empties the card, while the panel around it stays
  // active.
  m_MailCard.sSlotItemCard->SetCardData(item->Amount > 0 && item->itemBaseData ? item : nullptr, false);
}

void SlotAPCard::OnClickTakeButton() {
  if (!slotShowData) return;
  const Ptr<MailData> mail = slotShowData->m_MailData;
  if (!mail) return OnUseItem();
  // A true result from the check holds the request back, and the mail stays where it is.
  if (!CheckMaxHeroInventory(mail->ItemID, 1, mail->ItemAmount)) Net::SendPacket_MailTakeGift(mail->MailSN);
}

void SlotAPCard::OnUseItem() {
  const Ptr<InventoryData> held = slotShowData ? slotShowData->m_InventoryData : nullptr;
  if (!held) return;
  // Has to run before itemBaseData is tested, since the branch below reads system_efx through it.
  held->FindBaseData();
  if (!held->itemBaseData) return;
  if (held->itemBaseData->excelData.system_efx == "Cash_package") return Screens::PopUp("KxGamePopup_ItemSelect", held);
  OpenItemUsePopup(held);
}

void SlotAPCard::MailCardRow::Describe(Fields& f) { FIELDS(f, sSlotItemCard, MailExpireTime); }
void SlotAPCard::Describe(Fields& f) {
  // Optional because FindObjects looks the panel up by name when it is not bound.
  OPTIONAL_FIELDS(f, m_MailPanel);
  FIELDS(f, m_MailCard);
  CALLS(f, OnClickTakeButton);
}
