/*
 * Shows the offers of one of two guild shops at a time, with the player's guild and conquest
 * points. The payload or a tab sets m_SelectTabMenu, and MakeList then rebuilds the whole view
 * from that field and the session data. Packet responses refresh the points or the list, so the
 * popup holds no copy of the offers or purchases.
 */
#include "modes/guild/home/KxGamePopup_Guild_Shop.h"

#include <utility>

#include "cards/shop/SlotShopCard.h"
#include "data/item/DataItem_shop.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "modes/guild/home/GuildOffers.h"
#include "modes/versus/Showing.h"
#include "net/records/Guild.h"
#include "net/records/Shop.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_TextNumber, UtilFunction::SetUI_ToggleIndex;

REGISTER_COMPONENT(KxGamePopup_Guild_Shop);

void KxGamePopup_Guild_Shop::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_TabMenu, m_ScrollRect, m_SlotShopCard, m_MasterDescPanel, emptyPanel, m_Keeper, m_GuildPointText,
         m_ConquestPointText);
  CALLS(f, OnTab_0, OnTab_1, OnButtonClose);
}

void KxGamePopup_Guild_Shop::OnTab_0(bool isOn) {
  if (isOn) Choose(_tagSHOPTYPE::GUILDSHOP);
}

void KxGamePopup_Guild_Shop::OnTab_1(bool isOn) {
  if (isOn) Choose(_tagSHOPTYPE::GUILDMASTERSHOP);
}

void KxGamePopup_Guild_Shop::OnSet(const Value& data) {
  RvController::OnSet(data);
  // Without a number in the payload the last choice stands. Whatever isn't the master shop then
  // falls back to the guild shop, so just two values reach the tabs and the list.
  if (const auto shop = Versus::NumberOf(this, data)) m_SelectTabMenu = static_cast<_tagSHOPTYPE>(*shop);
  if (!IsMasterShop()) m_SelectTabMenu = _tagSHOPTYPE::GUILDSHOP;
  // The choice is stored before the toggle moves, so a tab callback raised by it finds the same
  // shop in Choose and does nothing. MakeList therefore has to be called here.
  SetUI_ToggleIndex(m_TabMenu, IsMasterShop() ? 1 : 0);
  MakeList();
}

void KxGamePopup_Guild_Shop::OnEnable() {
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_Guild_Shop::HandleEventManagerCheckPacketResponse);
}

bool KxGamePopup_Guild_Shop::IsMasterShop() const { return m_SelectTabMenu == _tagSHOPTYPE::GUILDMASTERSHOP; }

void KxGamePopup_Guild_Shop::Choose(_tagSHOPTYPE shop) {
  // The exchange stores the new shop and returns the old one. Tapping the tab already chosen keeps
  // both the cards and the scroll position.
  if (std::exchange(m_SelectTabMenu, shop) == shop) return;
  MakeList();
  m_ScrollRect->SetHorizontalPosition(0);
}

void KxGamePopup_Guild_Shop::MakeList() {
  SetUI_ActiveSelf(m_MasterDescPanel, IsMasterShop());
  ShowPoints();
  Object* content = m_ScrollRect->Content();
  content->DestroyChildren();
  // Master shop purchases are counted for the guild, the others for the player, so limits must be
  // checked against the matching record.
  const ShopBuyDatas& purchases = IsMasterShop() ? *UserData::sGuildData->dShopBuyDatas : *UserData::dShopBuyDatas;
  for (const Ptr<ShopData>& offer : GuildOffers(m_SelectTabMenu)) {
    const auto& goods = offer->sShopBase->excelData;
    const auto bought = purchases.GetData(offer->ShopID);
    // Only a limit with no period hides an offer. With periodlimit_day 0 and periodlimit_piece 3,
    // it goes at the third purchase; with periodlimit_day 7 it stays listed even when used up.
    const bool isGoneForGood = bought && goods.periodlimit_day == 0 && goods.periodlimit_piece > 0 &&
                               bought->nBuyAmount >= goods.periodlimit_piece;
    if (!isGoneForGood) Versus::AddCard(content, m_SlotShopCard.Get())->SetCardData(offer);
  }
  // Counted after the loop, so offers that were left out can still make the shop empty or leave
  // room for the keeper.
  SetUI_ActiveSelf(emptyPanel, content->ChildCount() == 0);
  SetUI_ActiveSelf(m_Keeper, SlotShopCard::LeavesRoomForKeeper(content->ChildCount()));
}

void KxGamePopup_Guild_Shop::ShowPoints() {
  SetUI_TextNumber(m_GuildPointText, UserData::myUserInfo->MyPoint_Guild());
  SetUI_TextNumber(m_ConquestPointText, UserData::myUserInfo->MyPoint_Conquest());
}

void KxGamePopup_Guild_Shop::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t shopID,
                                                                   const Value::List&) {
  if (packet == PacketProtocol::IC_ShopList) return MakeList();
  if (packet != PacketProtocol::IC_ItemBuy && packet != PacketProtocol::IC_Purchase) return;
  ShowPoints();
  // A purchase changes the points at once, but the cards are rebuilt only for goods with
  // limit_once set. An unknown shopID leaves the list as it is.
  if (const auto goods = DataItem_shop::Instance()->GetResource(shopID); goods && goods->excelData.limit_once > 0)
    MakeList();
}
