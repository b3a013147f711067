/*
 * Shows one shop product on a card and opens the popup that buys it. SetCardData stores the
 * product and calls UpdateCardData, which looks up the item, works out whether it is sold out or
 * locked, and leaves price, costume, limits, picture and marks to a helper each. Helpers that read
 * m_ShopData rely on the checks made there. ShowGoodsOnly has to come after SetCardData, since
 * ShowMarks sets the visibility of the amount and the bonus anew.
 */
#include "cards/shop/SlotShopCard.h"

#include <algorithm>
#include <string>

#include "cards/item/ItemShowData.h"
#include "cards/item/SlotItemCard.h"
#include "cards/shop/ItemToolTip.h"
#include "cards/shop/StorePriceText.h"
#include "data/guild/DataGuild_Guild_Level.h"
#include "data/hero/DataHero_Costume.h"
#include "data/item/DataItem_shop.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/motion/Particles.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Shop.h"
#include "net/requests/ShopList.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/bl_ToolTip.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::GetNumberComma, UtilFunction::GetRemainTime, UtilFunction::GetRemainTimeStr,
    UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ImageEnabled,
    UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(SlotShopCard);

namespace {
constexpr std::int32_t upTo = 20151, limitInPeriod = 20152, soldOut = 20947, needsGuildLevel = 22109;

bool HoldsSeveral(const DataItem_ItemRow& item) {
  return item.excelData.system_efx == "Cash_package" || item.excelData.system_efx == "Cash_select";
}
// A player who isn't in the guild's member list counts as one without the right.
bool MaySpendGuildCoins() {
  const Ptr<FriendData> me = UserData::sGuildData->GetGuildMemberData(UserData::sCharacterData->CSN);
  return me && me->Authority != _tagGUILDAUTHORITY::NORMAL;
}
bool OwnsKindOfHero(std::int32_t heroID) {
  return UserData::dHeroDatas->GetDataByHeroID(heroID) || UserData::dHeroStorageDatas->GetDataByHeroID(heroID) ||
         UserData::dHeroTrainningDatas->GetDataByHeroID(heroID);
}
}  // namespace

void SlotShopCard::Describe(Fields& f) {
  FIELDS(f, m_Panel, m_ShopCard);
  CALLS(f, OnButtonItemBuy, OnButtonItemIcon);
}

void SlotShopCard::ShopCardRow::Describe(Fields& f) {
  FIELDS(f, Name, Amount, BonusAmount, Price, LimitDesc, LockDesc, Icon, CostumeIcon, MoneyIcon, CostumeGrade, Effect1,
         Effect2, EffectParticle, BonusBG, LimitPanel);
  FIELDS(f, NewMaker, HotMaker, EffectPanel, LockPanel, CostumeBG, NotOwnedText, BuyButton, ItemCard, tooltipItem);
}

std::int32_t SlotShopCard::RemainingPurchases(const ShopData& product) {
  const auto& row = product.sShopBase->excelData;
  // Purchases with guild coins are counted in the guild's record, others in the player's own.
  const auto bought = (row.money_type == GuildCoins ? *UserData::sGuildData->dShopBuyDatas : *UserData::dShopBuyDatas)
                          .GetData(product.ShopID);
  // With a limit of 5 and 2 bought, 3 remain; without a record all 5 do. The result may fall below
  // zero, which IsSoldOut covers by testing for less than 1.
  return row.periodlimit_piece - (bought ? std::max(bought->nBuyAmount, 0) : 0);
}

bool SlotShopCard::IsSoldOut(const ShopData& product) {
  // Without limit_once the product never sells out, whatever the count says.
  return product.sShopBase->excelData.limit_once > 0 && RemainingPurchases(product) < 1;
}

void SlotShopCard::SetCardData(const Ptr<ShopData>& data) {
  m_ShopData = data;
  // UpdateCardData hides the whole panel without a shop row, so the row is looked up first.
  if (data && !data->sShopBase) data->FindBaseData();
  UpdateCardData();
}

void SlotShopCard::UpdateCardData() {
  const bool exists = m_ShopData && m_ShopData->sShopBase;
  SetUI_ActiveSelf(m_Panel, exists);
  const auto item = exists ? Item() : nullptr;
  if (!item) return;
  const auto& row = m_ShopData->sShopBase->excelData;
  const ShopCardRow& card = m_ShopCard;
  const bool isCostume = static_cast<_tagSHOPTYPE>(row.Type) == _tagSHOPTYPE::COSTUME;
  // A costume is sold once the inventory holds it; purchase counts don't matter for it.
  const bool isSold =
      isCostume ? UserData::dInventoryDatas->GetDataByItemID(row.ItemIndex) != nullptr : IsSoldOut(*m_ShopData);
  // Only products for guild coins have this lock: a guild at level 3 can't buy one with
  // exposelimit_level 5.
  const bool isLocked = row.money_type == GuildCoins && DataGuild_Guild_Level::Instance()->GetGuildExpLevel(
                                                            UserData::sGuildData->GuildExp) < row.exposelimit_level;
  SetUI_Text(card.Name, row.name.empty() ? item->excelData.name : row.name);
  ShowPrice(isSold);
  // 0 stands for no costume and makes ShowCostume hide its marks.
  ShowCostume(isCostume ? item->excelData.system_efx_param[1] : 0);
  ShowLimits(isCostume);
  ShowPicture(*item, isCostume);
  ShowMarks();
  SetUI_ActiveSelf(card.LockPanel, isLocked);
  if (isLocked) SetUI_Text(card.LockDesc, ResManagerMessage::GetMsg(needsGuildLevel, row.exposelimit_level));
  // MaySpendGuildCoins is asked only for guild coins, so the player's standing in the guild
  // doesn't block other currencies.
  SetUI_ButtonInteractable(card.BuyButton,
                           !isSold && !isLocked && (row.money_type != GuildCoins || MaySpendGuildCoins()));
}

void SlotShopCard::ShowGoodsOnly() {
  // Kept for OnButtonItemBuy, which the icon also reaches through OnButtonItemIcon; hiding the buy
  // button alone wouldn't stop that.
  isGoodsOnly_ = true;
  SetUI_ActiveSelf(m_ShopCard.Amount, false);
  SetUI_ActiveSelf(m_ShopCard.BonusBG, false);
  SetUI_ActiveSelf(m_ShopCard.BuyButton, false);
}

void SlotShopCard::OnButtonItemBuy() {
  const auto item = Item();
  if (!item || isGoodsOnly_) return;
  if (item->excelData.system_efx == "Cash_costume") return Screens::PopUp("KxGamePopup_ItemBuyCostume", m_ShopData);
  Screens::PopUp(HoldsSeveral(*item) ? "KxGamePopup_ItemBuyPackage" : "KxGamePopup_ItemBuy",
                 Value::List{m_ShopData, true});
}

void SlotShopCard::OnButtonItemIcon() {
  // Only goods that hold several things open their popup from the picture; the picture of other
  // goods has a tooltip instead.
  if (const auto item = Item(); item && HoldsSeveral(*item) && !IsSoldOut(*m_ShopData)) OnButtonItemBuy();
}

DataItem_Item::Row SlotShopCard::Item() const {
  // Needs m_ShopData with its shop row. Callers test the result, as the item may have no row.
  return DataItem_Item::Instance()->GetResource(m_ShopData->sShopBase->excelData.ItemIndex);
}

void SlotShopCard::ShowPrice(bool isSold) {
  const auto& row = m_ShopData->sShopBase->excelData;
  // money_type is also the item index of the currency, whose icon goes with the price. Real money
  // and sold-out products show no such icon.
  const auto currency =
      row.money_type != RealMoney && !isSold ? DataItem_Item::Instance()->GetResource(row.money_type) : nullptr;
  SetUI_ActiveSelf(m_ShopCard.MoneyIcon, currency != nullptr);
  if (currency) SetUI_ImageEnabled(m_ShopCard.MoneyIcon, ResManager::GetResSprite(currency->excelData.icon));
  // Real money passes the product's ID instead of row.price, so the amount isn't formatted here.
  if (row.money_type == RealMoney && !isSold) return StorePriceText::Show(m_ShopCard.Price, row.ID);
  StorePriceText::Replace(m_ShopCard.Price, isSold ? ResManagerMessage::GetMsg(soldOut) : GetNumberComma(row.price));
}

void SlotShopCard::ShowCostume(std::int32_t costumeID) {
  // An ID of 0 or one without a row hides the three costume widgets, so nothing stays from a
  // product shown before.
  const auto costume = costumeID > 0 ? DataHero_Costume::Instance()->GetResource(costumeID) : nullptr;
  SetUI_ActiveSelf(m_ShopCard.CostumeBG, costume != nullptr);
  SetUI_ActiveSelf(m_ShopCard.CostumeGrade, costume != nullptr);
  SetUI_ActiveSelf(m_ShopCard.NotOwnedText, costume && !OwnsKindOfHero(costume->excelData.basehero));
  if (!costume) return;
  SetUI_ImageEnabled(m_ShopCard.CostumeGrade, GradeMark(costume->excelData.costume_grade));
}

Sprite* SlotShopCard::GradeMark(std::int32_t costumeGrade) {
  return ResManager::GetResSprite(costumeGrade >= 3   ? "costume_shop_unique"
                                  : costumeGrade == 2 ? "costume_shop_rare"
                                                      : "costume_shop_nomal");
}

void SlotShopCard::ShowLimits(bool isCostume) {
  const auto& row = m_ShopData->sShopBase->excelData;
  std::string text;
  // Costumes get no count. For others, a limit of 5 in 7 days with 2 bought passes 7, 5 and 3 to
  // the message; without a number of days only the 3 is passed.
  if (!isCostume && row.limit_once > 0 && row.periodlimit_day > 0)
    text = ResManagerMessage::GetMsg(limitInPeriod, row.periodlimit_day, row.periodlimit_piece,
                                     RemainingPurchases(*m_ShopData));
  else if (!isCostume && row.limit_once > 0 && row.periodlimit_piece > 0)
    text = ResManagerMessage::GetMsg(upTo, RemainingPurchases(*m_ShopData));
  // The time left follows the count after a comma, or stands alone. It is held at 0 once the
  // moment has passed.
  if (m_ShopData->ExpireTime > 0)
    text += (text.empty() ? "" : ", ") +
            GetRemainTimeStr(static_cast<double>(std::max<std::int64_t>(GetRemainTime(m_ShopData->ExpireTime), 0)));
  SetUI_ActiveSelf(m_ShopCard.LimitPanel, !text.empty());
  SetUI_Text(m_ShopCard.LimitDesc, text);
}

void SlotShopCard::ShowPicture(const DataItem_ItemRow& item, bool isCostume) {
  const ShopCardRow& card = m_ShopCard;
  const std::string& icon = m_ShopData->sShopBase->excelData.icon;
  Sprite* picture = ResManager::GetResSprite(icon);
  SetUI_ActiveSelf(card.Icon, picture && !isCostume);
  SetUI_ActiveSelf(card.CostumeIcon, picture && isCostume);
  // The item card stands in only for an empty icon name, not for a name without a sprite.
  SetUI_ActiveSelf(card.ItemCard, icon.empty());
  SetUI_ImageEnabled(isCostume ? card.CostumeIcon : card.Icon, picture);
  card.tooltipItem->Set_Text(picture && !HoldsSeveral(item) ? ItemToolTipText(item) : "");
  if (icon.empty()) card.ItemCard->SetCardData(Make<ItemShowData>(item.excelData.index, 0), false);
}

void SlotShopCard::ShowMarks() {
  constexpr Color blue{0.416f, 0.592f, 0.973f, 1}, red{0.796f, 0.431f, 0.404f, 1}, violet{0.467f, 0.486f, 0.918f, 1};
  const auto& row = m_ShopData->sShopBase->excelData;
  const ShopCardRow& card = m_ShopCard;
  // A single piece goes without a number, while a bonus is told from 1 on.
  SetUI_ActiveSelf(card.Amount, row.Count > 1);
  SetUI_TextNumber(card.Amount, row.Count);
  SetUI_ActiveSelf(card.BonusBG, row.bonus_count >= 1);
  SetUI_Text(card.BonusAmount, Format("+{0:#,0}", row.bonus_count));
  SetUI_ActiveSelf(card.HotMaker, row.effect_marker == Hot);
  SetUI_ActiveSelf(card.NewMaker, row.effect_marker == Fresh);
  SetUI_ActiveSelf(card.EffectPanel, row.Efx_color >= 1);
  // Only 2 and 3 have a colour of their own; the rest are blue, even below 1, where the panel is
  // hidden.
  const Color glow = row.Efx_color == 2 ? red : row.Efx_color == 3 ? violet : blue;
  card.Effect1->SetColor(glow);
  card.Effect2->SetColor(glow);
  card.EffectParticle->startColor = glow;
}
