/*
 * Shows one summon as a card, filled from its row in the draw table. SetCardData stores the id and
 * fills the card at once. Setting IsUpdateSlot makes the next OnFrame fill it again with the
 * stored id. The selection mark follows Selection::m_selectGachaID frame by frame, so a change of
 * selection needs no refresh. A press hands the id to m_ClickHandler, if one is set and the
 * tutorial doesn't point elsewhere.
 */
#include "lobby/summon/SlotGachaCard.h"

#include "data/general/DataMain_DrawStructure.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "engine/device/Device.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "lobby/summon/Summons.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/records/ServerEvents.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/TutorialDirector.h"

REGISTER_COMPONENT(SlotGachaCard);

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ImageEnabled;
using UtilFunction::SetUI_Text;

namespace {
const std::string& BannerOf(const stResData_DrawStructure& summon) {
  switch (static_cast<SystemLanguage>(UserData::sOptionData->Language)) {
    case SystemLanguage::Korean: return summon.img_KR;
    case SystemLanguage::Japanese: return summon.img_JP;
    case SystemLanguage::ChineseTraditional: return summon.img_TW;
    case SystemLanguage::ChineseSimplified: return summon.img_CN;
    default: return summon.img_GL;
  }
}
}  // namespace

void SlotGachaCard::SetCardData(std::int32_t id) {
  m_ID = id;
  UpdateCardData();
}

void SlotGachaCard::UpdateCardData() {
  // Cleared before the lookup, so an id without a row isn't tried again every frame; the card then
  // keeps what it showed.
  IsUpdateSlot = false;
  const auto row = DataMain_DrawStructure::Instance()->GetResource(m_ID);
  if (!row) return;
  const stResData_DrawStructure& summon = row->excelData;
  // Without a banner for the player's language the image stays as it is.
  if (Summons::IsPickUp(summon) && !BannerOf(summon).empty())
    SetUI_ImageEnabled(m_GachaCard.CardBG, ResManager::GetResSprite(BannerOf(summon)));
  if (const auto cost = DataItem_Item::Instance()->GetResource(summon.resource1))
    SetUI_ImageEnabled(m_GachaCard.ResourceIcon, ResManager::GetResSprite(cost->excelData.icon));
  SetUI_Text(m_GachaCard.TitleText, summon.name);
  if (const Ptr<GMEventData> event = Summons::PickUpEvent(m_ID))
    SetUI_Text(m_GachaCard.PeriodText, Summons::PeriodOf(*event));
  const auto cost = static_cast<_tagITEMID>(summon.resource1);
  const bool isMoney = cost == _tagITEMID::GEM || cost == _tagITEMID::SILVER;
  // The dot lights when the cost is an item other than GEM or SILVER and enough of it is held:
  // with a count of 10, holding 10 lights it and 9 doesn't. A pass scroll lights it whatever the
  // cost.
  SetUI_ActiveSelf(m_GachaCard.RedDot,
                   (!isMoney && InventoryDatas::GetAmountByItemID(summon.resource1) >= summon.count) ||
                       Summons::IsPaidByPassScroll(m_ID));
  SetUI_ActiveSelf(m_Panel, true);
}

void SlotGachaCard::OnButton() {
  if (m_ClickHandler && !CheckDisableHandler()) m_ClickHandler(m_ID);
}

bool SlotGachaCard::CheckDisableHandler() const {
  const TutorialDirector& tutorial = *TutorialDirector::Instance();
  // The match is by object name, so renaming a card's object can block its button during the
  // tutorial.
  return tutorial.IsShowTutorial() && !tutorial.IsTutorialTarget(object->Name());
}

void SlotGachaCard::OnFrame() {
  if (IsUpdateSlot) UpdateCardData();
  SetUI_ActiveSelf(m_GachaCard.Select, m_ID == Selection::m_selectGachaID);
}

void SlotGachaCard::GachaCardRow::Describe(Fields& f) {
  FIELDS(f, ResourceIcon, TitleText, RedDot, Select);
  OPTIONAL_FIELDS(f, CardBG, PeriodText);
}

void SlotGachaCard::Describe(Fields& f) {
  FIELDS(f, m_Panel, m_GachaCard);
  CALLS(f, OnButton);
}
