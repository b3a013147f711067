/*
 * Draws a small shop icon from its table row and opens the popup that belongs to it. UpdateItem
 * sets the text, picture and colours when the card is enabled or given data, while OnFrame looks
 * after the remaining time alone. Three ids have a special look and target; other rows are led by
 * their shortcut code.
 */
#include "lobby/home/SlotHomeIconCard.h"

#include "data/item/DataItem_shop.h"
#include "data/resources/ResManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/ServerEvents.h"
#include "net/requests/ShopList.h"
#include "net/session/Calendar.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"

REGISTER_COMPONENT(SlotHomeIconCard);

using namespace UtilFunction;

namespace {
constexpr std::int32_t bonuses = 3, monthlyCrystals = 24, monthlySilver = 25;
constexpr Color bright{1, 1, 1, 1}, dimmed{128 / 255.0f, 128 / 255.0f, 128 / 255.0f, 1};
}  // namespace

void SlotHomeIconCard::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, m_BG);
  FIELDS(f, m_Icon);
  OPTIONAL_FIELDS(f, m_Effect, m_TitleText, m_RemainTimePanel, m_RemainTimeText);
  FIELDS(f, m_nShopID, m_nExpireTime);
  CALLS(f, OnButton);
}

void SlotHomeIconCard::SetData(std::int32_t nShopID, std::int32_t nExpireTime) {
  m_nShopID = nShopID;
  m_nExpireTime = nExpireTime;
  UpdateItem();
}

void SlotHomeIconCard::UpdateItem() {
  const auto row = DataItem_shop::Instance()->GetResource(m_nShopID);
  if (!row) return;
  const auto& shop = row->excelData;
  SetUI_Text(m_TitleText, shop.home_short_text.empty() ? shop.name : shop.home_short_text);
  if (!shop.home_icon_name.empty()) SetUI_ImageEnabled(m_Icon, ResManager::GetResSprite(shop.home_icon_name));
  // Hidden until OnFrame finds an expiry time that is near enough.
  SetUI_ActiveSelf(m_RemainTimePanel, false);

  const bool isMonthly = m_nShopID == monthlyCrystals || m_nShopID == monthlySilver;
  // Ordinary products stop here and keep the colours and the effect they have.
  if (!isMonthly && m_nShopID != bonuses) return;
  const bool isRunning = isMonthly ? Net::isMonthlyItem() : GMEventDatas::GetEventBuffCount() > 0;
  if (m_Icon) m_Icon->SetColor(isRunning ? bright : dimmed);
  // The bonus card dims its icon but leaves its background alone.
  if (m_BG && isMonthly) m_BG->SetColor(isRunning ? bright : dimmed);
  SetUI_ActiveSelf(m_Effect, isRunning);
}

void SlotHomeIconCard::OnFrame() {
  if (m_nExpireTime < 1) return;
  constexpr std::int64_t twoDays = 172800;
  const std::int64_t left = GetRemainTime(m_nExpireTime);
  // The time appears in the last two days: 172800 seconds left still hides it, 172799 shows it.
  if (left < twoDays) SetUI_Text(m_RemainTimeText, GetRemainTimeNumberShortStr(left));
  SetUI_ActiveSelf(m_RemainTimePanel, left < twoDays);
}

void SlotHomeIconCard::OnButton() {
  RvSceneManager* const stack = RvSceneManager::Instance();
  const auto row = DataItem_shop::Instance()->GetResource(m_nShopID);
  if (!row || !stack) return;
  constexpr std::int32_t pageOfMonthly = 4;
  // The special ids are tested before the shortcut code, so a code in their rows has no effect.
  // Other rows with a code below 1 open nothing.
  if (m_nShopID == bonuses)
    stack->PopUp("KxGamePopup_BuffEvent");
  else if (m_nShopID == monthlyCrystals || m_nShopID == monthlySilver)
    stack->PopUp("KxGamePopup_EventNotice", Value::List{pageOfMonthly, false});
  else if (row->excelData.home_icon_shortcut_code >= 1)
    stack->PopUp("KxGamePopup_EventNotice", Value::List{row->excelData.home_icon_shortcut_code, false});
}
