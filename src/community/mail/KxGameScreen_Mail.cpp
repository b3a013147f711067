/*
 * Shows the mailbox and rebuilds it whole at each change. Choosing a tab, a change of the
 * inventory and the answers to mail requests all lead to MakeList, which draws the tabs, replaces
 * the cards, sets the buttons and reports the mails as read. The mails and things are read from
 * the session each time, so no copy of them is kept here. Until the opening animation ends or an
 * update arrives, OnFrame holds the scroll position.
 */
#include "community/mail/KxGameScreen_Mail.h"

#include <algorithm>

#include "community/mail/SlotMailCard.h"
#include "community/mail/SlotMailInventoryCard.h"
#include "core/IndicatorTypes.h"
#include "core/log/Log.h"
#include "data/item/DataItem_Item.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/requests/Holdings.h"
#include "net/requests/Mail.h"
#include "net/requests/Purchase.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGameScreen_Mail);

using NetworkModule::UserData;

namespace {
// A tab's place here is also its index in m_TabMenu, so the two orders must agree.
constexpr _tagMAILTYPE mailTabs[] = {_tagMAILTYPE::GIFT, _tagMAILTYPE::FRIENDPOINT, _tagMAILTYPE::NORMAL,
                                     _tagMAILTYPE::INVENTORY};

/// What ends soonest comes first.
std::vector<Ptr<MailData>> MailsOfType(_tagMAILTYPE type) {
  std::vector<Ptr<MailData>> mails;
  for (const Ptr<MailData>& mail : UserData::lMailDatas->Datas)
    if (mail->MailType == type) mails.push_back(mail);
  // The sort is stable: mails that end at the same time stay in the session's order and don't
  // change places when the list is rebuilt.
  std::ranges::stable_sort(mails, {}, [](const Ptr<MailData>& mail) { return mail->ExpireTime; });
  return mails;
}

/// The newest first.
std::vector<Ptr<InventoryData>> MailInventory() {
  std::vector<Ptr<InventoryData>> things;
  for (const auto& [isn, entry] : UserData::dInventoryDatas->Datas) {
    // The base data is looked up before the filter judges the entry.
    entry->FindBaseData();
    if (!Net::IsSkipFilterData(*entry)) things.push_back(entry);
  }
  std::ranges::sort(things, std::greater(), [](const Ptr<InventoryData>& entry) { return entry->ISN; });
  return things;
}

/// Heroes, and what the operators sent, are taken one by one.
bool IsTakenWithAllGifts(const Ptr<MailData>& mail) {
  const auto item = DataItem_Item::Instance()->GetResource(mail->ItemID);
  // An item that isn't in the table counts as an ordinary gift.
  return mail->SendGM == 0 && (!item || item->excelData.system_efx != "Cash_hero");
}

void RecountMailBadge() { Net::Raise(&UtilEventManager::hitCheckIndicator, IndicatorTypes::MailCount); }
}  // namespace

// --- Shown and hidden

void KxGameScreen_Mail::OnEnable() {
  RvController::OnEnable();
  Versus::UseRegionalLogo(m_sEmptyImage);
  MakeList(m_SelectTabMenu);
  Listen(UtilEventManager::checkInvenUpdate, &KxGameScreen_Mail::HandleEventManagerCheckInvenUpdate);
  Listen(UtilEventManager::checkPacketResponse, &KxGameScreen_Mail::HandleEventManagerCheckPacketResponse);
  RecountMailBadge();
  // OnFrame now holds the list in place until the animation has ended.
  m_bAniEnd = false;
}

void KxGameScreen_Mail::OnDisable() {
  RvController::OnDisable();
  RecountMailBadge();
}

/// It is the last of a day's news at home, which keep back a purchase that was cut off.
void KxGameScreen_Mail::OnHide() {
  RvController::OnHide();
  Net::RetryPurchase();
}

void KxGameScreen_Mail::OnFrame() {
  if (m_bAniEnd) return;
  // The layout has to be brought up to date first, since the scroll position depends on the height
  // of the cards just added.
  Canvas::UpdateAll();
  m_ScrollRect->SetVerticalPosition(1);
}

void KxGameScreen_Mail::OnAnimEnded(const std::string& curSn, const std::string& openType) {
  RvController::OnAnimEnded(curSn, openType);
  m_bAniEnd = true;
}

void KxGameScreen_Mail::HandleEventManagerCheckInvenUpdate(std::int32_t id, UtilEventManager::ListParams) {
  UtilFunction::LogFormat("checkInvenUpdate. , name={0}, ID is: {1}", {object->Name(), id});
  // Ends the hold in OnFrame, so a reader who has scrolled isn't pulled back. MakeList itself
  // leaves the scroll position alone.
  m_bAniEnd = true;
  MakeList(m_SelectTabMenu);
}

void KxGameScreen_Mail::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                                              UtilEventManager::ListParams) {
  using namespace PacketProtocol;
  UtilFunction::LogFormat("HandleEventManagerCheckPacketResponse , name={0}, packet={1}, nResult={2}",
                          {UtilFunction::LogComponentName(this), packet, nResult});
  // Only answers that can change the mails shown cause a rebuild. The result isn't looked at, so a
  // refused request draws the list again too.
  if (packet != IC_MailTakeGift && packet != IC_MailTakeGiftAll && packet != IC_MailTakeFriendPointAll &&
      packet != IC_MailDelete)
    return;
  m_bAniEnd = true;
  MakeList(m_SelectTabMenu);
}

// --- The list

void KxGameScreen_Mail::MakeList(_tagMAILTYPE MailType) {
  using UtilFunction::SetUI_ActiveSelf;
  // This must be set first, because ShowTabs and MakeCards read the type from the field.
  m_SelectTabMenu = MailType;
  ShowTabs();
  const bool isEmpty = MakeCards() == 0;
  SetUI_ActiveSelf(m_sEmptyImage, isEmpty);
  SetUI_ActiveSelf(m_WriteMailButton, MailType == _tagMAILTYPE::NORMAL);
  SetUI_ActiveSelf(m_TakeGiftAllButton, MailType == _tagMAILTYPE::GIFT || MailType == _tagMAILTYPE::FRIENDPOINT);
  UtilFunction::SetUI_ButtonInteractable(m_TakeGiftAllButton, !isEmpty);
  // The request follows ShowTabs, so the dot of the tab just opened is still drawn this time. With
  // nothing new, nothing is sent.
  if (UserData::lMailDatas->GetReadMailCount(MailType) >= 1) Net::SendReadMail(static_cast<std::int32_t>(MailType));
  PlayCover();
}

void KxGameScreen_Mail::ShowTabs() {
  for (std::size_t tab = 0; tab < std::size(mailTabs); ++tab) {
    const _tagMAILTYPE type = mailTabs[tab];
    const bool areThings = type == _tagMAILTYPE::INVENTORY;
    // The counts come from the same functions as the cards, so a tab's number agrees with what it
    // lists.
    m_TabMenu[tab].Show(areThings ? MailInventory().size() : MailsOfType(type).size(), type == m_SelectTabMenu);
    const std::int32_t news =
        areThings ? UserData::sIndicatorData->addInvenCount : UserData::lMailDatas->GetReadMailCount(type);
    // The dots go by the value of the type less one, not by the tab's place: a type with the value
    // 1 has the dot at index 0.
    UtilFunction::SetUI_ActiveSelf(m_Indicator[static_cast<std::size_t>(type) - 1], news >= 1);
  }
}

void KxGameScreen_Mail::tabMenu::Show(std::size_t count, bool isSelected) const {
  constexpr Color chosenBadge = Color::Bytes(0x9f4700ff), badge = Color::Bytes(0x1b2231ff),
                  number = Color::Bytes(0xc85064ff);
  UtilFunction::SetUI_ActiveSelf(tabEffect, isSelected);
  UtilFunction::SetUI_ActiveSelf(tabCountBG, count > 0);
  tabCountBG->SetColor(isSelected ? chosenBadge : badge);
  tabCountText->SetText(std::to_string(count));
  tabCountText->SetColor(isSelected ? Colors::white : number);
}

std::size_t KxGameScreen_Mail::MakeCards() {
  // The old cards go first, as the new ones are added to the same parent.
  UtilFunction::DestroyChild(UI_Content);
  if (m_SelectTabMenu == _tagMAILTYPE::INVENTORY) {
    const std::vector<Ptr<InventoryData>> things = MailInventory();
    for (const Ptr<InventoryData>& entry : things)
      Versus::AddCard(UI_Content, m_sSlotInventoryCard.Get())->SetCardData(entry);
    // Seeing the things clears their news. ShowTabs has run by then, so their dot goes out at the
    // next MakeList.
    UserData::sIndicatorData->addInvenCount = 0;
    return things.size();
  }
  // Gifts and friend points share one kind of card; messages have their own.
  const SlotMailCard* const card = m_SelectTabMenu == _tagMAILTYPE::NORMAL ? m_sSlotCardMsg : m_sSlotCardGift;
  const std::vector<Ptr<MailData>> mails = MailsOfType(m_SelectTabMenu);
  for (const Ptr<MailData>& mail : mails) Versus::AddCard(UI_Content, card)->SetCardData(mail);
  return mails.size();
}

void KxGameScreen_Mail::PlayCover() {
  m_TweenAlpha->object->SetActive(true);
  // The cover is played at each MakeList. Without RemoveAll another handler would be added each
  // time.
  m_TweenAlpha->onFinished.RemoveAll();
  m_TweenAlpha->onFinished.Add(this, [this] { m_TweenAlpha->object->SetActive(false); });
  // Starts over even if the last cover is still fading.
  m_TweenAlpha->ResetToStart();
  m_TweenAlpha->PlayForward();
}

// --- Buttons

void KxGameScreen_Mail::OnTab(_tagMAILTYPE type) {
  // The place of the type in mailTabs, for example 1 for FRIENDPOINT. The types passed by the four
  // tab handlers are all in that table, so the search succeeds.
  const auto tab = static_cast<std::size_t>(std::ranges::find(mailTabs, type) - mailTabs);
  // Goes on only for a toggle that is switched on and whose tab isn't shown yet, so one change of
  // tab builds the list once.
  if (!m_TabMenu[tab].tabToggle->IsOn() || m_SelectTabMenu == type) return;
  MakeList(type);
  Canvas::UpdateAll();
  m_ScrollRect->SetVerticalPosition(1);
}

void KxGameScreen_Mail::OnButtonWriteMail() { Screens::PopUp("KxGamePopup_MailWrite"); }

void KxGameScreen_Mail::OnButtonTakeGiftAll() {
  const std::vector<Ptr<MailData>> mails = MailsOfType(m_SelectTabMenu);
  // One gift that may be taken this way is enough to send the request.
  if (m_SelectTabMenu == _tagMAILTYPE::GIFT && std::ranges::any_of(mails, IsTakenWithAllGifts))
    return Net::SendPacket_MailTakeGiftAll();
  if (m_SelectTabMenu == _tagMAILTYPE::FRIENDPOINT && !mails.empty()) return Net::SendPacket_MailTakeFriendPointAll();
  MakeList(m_SelectTabMenu);
  // Reached with mails left when none of the gifts may be taken together. Three gifts that all
  // have a SendGM other than 0, for instance, bring this hint and no request; an empty list is
  // just drawn again.
  if (!mails.empty()) Dialogs::ShowToast(ResManagerMessage::GetMsg("mail_take_singly"));
}

void KxGameScreen_Mail::tabMenu::Describe(Fields& f) { FIELDS(f, tabToggle, tabEffect, tabCountBG, tabCountText); }

void KxGameScreen_Mail::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, UI_Content, m_sEmptyImage, m_sSlotCardMsg, m_sSlotCardGift, m_sSlotInventoryCard, m_WriteMailButton,
         m_TakeGiftAllButton, m_TabMenu, m_Indicator, m_TweenAlpha, m_ScrollRect);
  CALLS(f, OnTabGift, OnTabFriendPoint, OnTabMessage, OnTabInventory, OnButtonWriteMail, OnButtonTakeGiftAll,
        OnButtonClose);
}
