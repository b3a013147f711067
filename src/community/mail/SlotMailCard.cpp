/*
 * Fills one mail card from a MailData and turns its buttons into requests. SetCardData stores the
 * pointer and calls UpdateData, which hides the panel for a null mail and otherwise writes the
 * texts, the sender's hero and the attached item. The click handlers read that same pointer, do
 * nothing while it is null, and leave the card as it is: a new look needs another SetCardData or
 * UpdateData.
 */
#include "community/mail/SlotMailCard.h"

#include <algorithm>

#include "cards/hero/HeroDisplay.h"
#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/rules/GameRules.h"
#include "core/time/ServerTime.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Mail.h"
#include "net/requests/Friend.h"
#include "net/requests/Mail.h"
#include "net/session/Calendar.h"
#include "ui/Fonts.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(SlotMailCard);

namespace {
// A gift whose ItemID has no row in the item table gets an empty title, because its name comes
// from that row. Types outside the three cases end up empty too.
std::string TitleOfMail(const MailData& mail) {
  constexpr std::int32_t message = 20115, gift = 20116, friendPoints = 20117;
  const auto item = DataItem_Item::Instance()->GetResource(mail.ItemID);
  switch (mail.MailType) {
    case _tagMAILTYPE::NORMAL: return ResManagerMessage::GetMsg(message);
    case _tagMAILTYPE::GIFT: return item ? ResManagerMessage::GetMsg(gift, item->excelData.name, mail.ItemAmount) : "";
    case _tagMAILTYPE::FRIENDPOINT: return ResManagerMessage::GetMsg(friendPoints);
    default: return {};
  }
}

std::string SendDateOfMail(const MailData& mail) {
  constexpr std::int32_t dateAndTime = 20119;
  const DateTime sent = UtilFunction::GetConvertGmTimeSecondLocalDataTime(mail.SendDate);
  // The parts go in separately, so their order and separators belong to the message text and a
  // change of date layout is made there.
  return ResManagerMessage::GetMsg(dateAndTime, sent.Year(), sent.Month(), sent.Day(), sent.Hour(), sent.Minute());
}
}  // namespace

std::string MailRemainTimeText(std::int32_t expireTime) {
  // A negative remainder, say -5, becomes 0 before it is formatted, so a mail that has run out
  // reads as nothing left.
  const std::int64_t left = std::max<std::int64_t>(UtilFunction::GetRemainTime(expireTime), 0);
  return UtilFunction::GetRemainTimeStr(static_cast<double>(left));
}

void SlotMailCard::SetCardData(const Ptr<MailData>& data) {
  m_MailData = data;
  UpdateData();
}

void SlotMailCard::UpdateData() {
  using namespace UtilFunction;
  SetUI_ActiveSelf(m_MailPanel, m_MailData != nullptr);
  if (!m_MailData) return;
  const MailData& mail = *m_MailData;
  SetUI_Text(m_MailCard.MailTitle, TitleOfMail(mail));
  SetUI_Text(m_MailCard.MailFrom, mail.SenderName);
  SetUI_Text(m_MailCard.MailExpireTime, MailRemainTimeText(mail.ExpireTime));
  SetUI_Text(m_MailCard.MailSendDate, SendDateOfMail(mail));
  ShowContext();
  ShowSenderHero();
  // The item slot comes last because a layout without one leaves here; anything added below would
  // be skipped for such cards.
  if (!m_MailCard.sSlotItemCard) return;
  const bool hasItem = mail.ItemAmount >= 1 && DataItem_Item::Instance()->GetResource(mail.ItemID);
  // A mail without a usable item still hands null to the slot, which takes away the item of the
  // mail that the card showed before.
  m_MailCard.sSlotItemCard->SetCardData(hasItem ? Make<ItemShowData>(mail.ItemID, mail.ItemAmount) : nullptr, false);
}

/// Only a text that is too long for its box gets smaller.
void SlotMailCard::ShowContext() {
  Text* const text = m_MailCard.MailContext;
  text->SetText(m_MailData->Context);
  const bool isTooLong =
      UtilFunction::StringLineCount_FixedWidth(text, m_MailData->Context) > UtilFunction::TextMaxLineCount(text);
  // The flag is passed both ways, so a short mail shown after a long one switches the shrinking
  // off again. With room for 6 lines, 7 lines turn it on and 6 don't.
  text->SetBestFit(isTooLong, text->MinSize(), text->MaxSize());
}

void SlotMailCard::ShowSenderHero() {
  using UtilFunction::SetUI_ImageEnabled;
  const auto hero = DataHero_HeroBase::Instance()->GetResource(m_MailData->SenderHeroID);
  if (!hero) return;
  SetUI_ImageEnabled(m_MailCard.HeroIcon, ResManager::GetResSprite(hero->excelData.heroIcon));
  SetUI_ImageEnabled(m_MailCard.heroClass, HeroDisplay::ClassIcon(hero->excelData));
  SetUI_ImageEnabled(m_MailCard.heroElenemt, HeroDisplay::ElementIcon(hero->excelData));
  UtilFunction::SetUI_ActiveSelf(m_MailCard.heroClass, true);
  UtilFunction::SetUI_ActiveSelf(m_MailCard.heroElenemt, true);
}

void SlotMailCard::OnClickReplyButton() {
  if (m_MailData) Screens::PopUp("KxGamePopup_MailWrite", m_MailData);
}

void SlotMailCard::OnClickDeleteButton() {
  if (m_MailData) Net::SendPacket_MailDelete(m_MailData->MailSN);
}

void SlotMailCard::OnClickUserInfoButton() {
  // A SenderCSN below 1 names no player, so a click on such a mail asks for nothing.
  if (m_MailData && m_MailData->SenderCSN >= 1)
    Net::SendPacket_OtherUserDetailInfo(m_MailData->SenderCSN, m_MailData->SenderName);
}

void SlotMailCard::OnClickTakeButton() {
  // The whole ItemAmount is checked before the request. If CheckMaxHeroInventory answers true, no
  // packet goes out and the mail stays untaken.
  if (!m_MailData || UtilFunction::CheckMaxHeroInventory(m_MailData->ItemID, 1, m_MailData->ItemAmount)) return;
  Net::SendPacket_MailTakeGift(m_MailData->MailSN);
}

void SlotMailCard::MailCardRow::Describe(Fields& f) {
  FIELDS(f, HeroIcon, heroElenemt, heroClass, MailTypeIcon, sSlotItemCard, MailTitle, MailFrom, MailExpireTime,
         MailSendDate, MailContext, ReplayButton, DeleteButton, TakeButton);
}

void SlotMailCard::Describe(Fields& f) {
  FIELDS(f, m_MailPanel, m_MailCard);
  CALLS(f, OnClickReplyButton, OnClickDeleteButton, OnClickUserInfoButton, OnClickTakeButton);
}
