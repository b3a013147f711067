/*
 * Shows what a package holds, or the rewards a ticket offers, and uses up one of the stack on
 * confirmation. OnSet clears the last content, shows the item and fills the list through
 * MakeChoices or MakeContents, which share AddLine. Tapping a choice stores its id in m_SelectID,
 * which OnOkButton sends along with the ticket; a package is sent as a plain use.
 */
#include "items/bag/KxGamePopup_ItemSelect.h"

#include <utility>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/item/SlotPackageCard.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Itemdrop.h"
#include "data/item/DataItem_package.h"
#include "data/resources/ResManager.h"
#include "data/rows/ItemRows.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "items/bag/AmountSelector.h"
#include "items/common/Arguments.h"
#include "net/records/HeroBook.h"
#include "net/records/Inventory.h"
#include "net/requests/Item.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"

using NetworkModule::UserData;
using UtilFunction::AddChild;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ImageSizeEnabled;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_ItemSelect);

namespace {
// Accepts a hero whose id is at most 9999, whose book column is not 0, and for whom the player's
// book data has a record. A ticket that leads to no hero row is refused.
bool IsHeroOfBook(const stDataItem_Item& heroTicket) {
  constexpr std::int32_t lastOfBook = 9999;
  const auto hero = DataHero_HeroBase::Instance()->GetResource(heroTicket.system_efx_param[1]);
  return hero && hero->excelData.id <= lastOfBook && hero->excelData.book != 0 &&
         UserData::dHeroBookDatas->GetData(hero->excelData.id);
}
}  // namespace

void KxGamePopup_ItemSelect::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  m_sInventoryData = arguments.Item(0);
  // Choices of the last payload are dropped before the new one is read, so an early return cannot
  // leave an old id or old lines behind.
  m_SelectID = 0;
  m_dSlotCards.clear();
  m_ScrollRect->Content()->DestroyChildren();
  const auto row = m_sInventoryData ? DataItem_Item::Instance()->GetResource(m_sInventoryData->ItemID) : nullptr;
  if (!row) {
    m_sInventoryData = nullptr;
    return CloseThis();
  }
  const stDataItem_Item& item = row->excelData;
  ShowPicture(item);
  SetUI_Text(m_ItemName, item.name);
  SetUI_Text(m_ItemDesc, item.desc);
  // Anything but a package is handled as a ticket with a choice, including effects that are not
  // named here.
  m_isCashSelect = item.system_efx != "Cash_package";
  m_isCashSelect ? MakeChoices(item) : MakeContents(item);
  // The button shows unless the payload's second entry says false; a bare record without a list
  // falls back to true.
  SetUI_ActiveSelf(m_OkButton, arguments.Flag(1, true));
}

void KxGamePopup_ItemSelect::ShowPicture(const stDataItem_Item& item) {
  constexpr std::int32_t purple = 3;
  const bool hasPicture = !item.package_icon.empty();
  SetUI_ActiveSelf(m_SlotItemCard, !hasPicture);
  SetUI_ActiveSelf(m_ItemIcon, hasPicture);
  if (hasPicture)
    SetUI_ImageSizeEnabled(m_ItemIcon, ResManager::GetResSprite(item.package_icon));
  else
    m_SlotItemCard->SetCardData(Make<ItemShowData>(item.index, 0), false);
  // At most one effect is on: with a picture, FX_color 2 gives blue, 3 purple and 4 red. Without a
  // picture all three are off.
  SetUI_ActiveSelf(shopEffect_blue, hasPicture && item.FX_color < purple);
  SetUI_ActiveSelf(shopEffect_purple, hasPicture && item.FX_color == purple);
  SetUI_ActiveSelf(shopEffect_red, hasPicture && item.FX_color > purple);
}

void KxGamePopup_ItemSelect::MakeChoices(const stDataItem_Item& ticket) {
  const bool isForKnownHeroes = ticket.system_efx == "Cash_exist_select_hero";
  for (const auto& row : DataItem_Itemdrop::Instance()->GetResources(ticket.system_efx_param[1])) {
    const stDataItem_Itemdrop& drop = row->excelData;
    const auto offered = DataItem_Item::Instance()->GetResource(drop.reward_itemidx);
    // Rewards without an item row are skipped for each ticket; the test against the hero book
    // applies to one kind of ticket only.
    if (!offered || (isForKnownHeroes && !IsHeroOfBook(offered->excelData))) continue;
    // The line's id is reward_num, not the item number, so this is what ends up in m_SelectID and
    // in the request. Lines of a package get no such handler and cannot be chosen.
    AddLine(m_SlotSelectCard, drop.reward_itemidx, drop.itemcount, drop.reward_num)->m_ClickHandler =
        [this](std::int32_t id) { Choose(id); };
  }
}

void KxGamePopup_ItemSelect::MakeContents(const stDataItem_Item& package) {
  // Walks the whole package table and keeps the rows whose Type matches the package's parameter 1.
  for (const auto& [key, row] : DataItem_package::Instance()->GetResEnumerator()) {
    const stDataItem_package& content = row->excelData;
    if (content.Type == package.system_efx_param[1] && DataItem_Item::Instance()->GetResource(content.ItemIndex))
      AddLine(m_SlotPackageCard, content.ItemIndex, content.Count, content.ID);
  }
}

SlotPackageCard* KxGamePopup_ItemSelect::AddLine(const Object* layout, std::int32_t itemID, std::int32_t amount,
                                                 std::int32_t id) {
  SlotPackageCard* line = AddChild(m_ScrollRect->Content(), layout)->Get<SlotPackageCard>();
  line->SetCardData(itemID, amount, id);
  // Kept so that Choose can reach each line again; the scroll content is the parent of the new
  // object.
  m_dSlotCards.emplace_back(line);
  return line;
}

void KxGamePopup_ItemSelect::Choose(std::int32_t id) {
  m_SelectID = id;
  // Goes over all lines, which also takes the mark off the one chosen before.
  for (SlotPackageCard* line : m_dSlotCards) line->SetSelect(line->m_SelectID == id);
}

void KxGamePopup_ItemSelect::OnFrame() {
  if (!IsAnimEnded) m_ScrollRect->SetVerticalPosition(1);
}

void KxGamePopup_ItemSelect::OnOkButton() {
  constexpr std::int32_t chooseFirst = 21295;
  if (!m_sInventoryData || !HasRoomFor(m_sInventoryData->ItemID, 1)) return;
  // Tested before the record is taken out, so after the message the player can still choose and
  // press again.
  if (m_isCashSelect && m_SelectID == 0) return Dialogs::ShowMessage(chooseFirst);
  // One ticket or package goes per confirmation, however large the stack is. With the member
  // emptied, another tap sends nothing.
  const InventoryData one = PartOfStack(*std::exchange(m_sInventoryData, nullptr), 1);
  m_isCashSelect ? Net::SendPacket_ItemSelect(one, m_SelectID) : Net::SendPacket_ItemUse(one);
  CloseThis();
}

void KxGamePopup_ItemSelect::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_ScrollRect, m_SlotSelectCard, m_SlotPackageCard, shopEffect_blue, shopEffect_purple, shopEffect_red,
         m_SlotItemCard, m_ItemIcon, m_ItemName, m_ItemDesc, m_OkButton);
  CALLS(f, OnOkButton, OnCancelButton);
}
