#pragma once

#include <cstddef>
#include <cstdint>

#include "data/item/DataItem_Item.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Button;
class Image;
class Particles;
class SlotItemCard;
class Sprite;
class Text;
class bl_ToolTipItem;
struct ShopData;

/// A product of any shop: what it is, its price and its limits. Its buttons lead to the popups that buy it.
class SlotShopCard : public Component {
 public:
  struct ShopCardRow {
    Ref<Text> Name, Amount, BonusAmount, Price, LimitDesc, LockDesc;
    Ref<Image> Icon, CostumeIcon, MoneyIcon, CostumeGrade, Effect1, Effect2;
    Ref<Object> BonusBG, LimitPanel, NewMaker, HotMaker, EffectPanel, LockPanel, CostumeBG, NotOwnedText;
    Ref<Particles> EffectParticle;
    Ref<Button> BuyButton;
    Ref<SlotItemCard> ItemCard;
    Ref<bl_ToolTipItem> tooltipItem;
    void Describe(Fields& f);
  };
  enum MoneyType : std::int32_t { RealMoney = 1, GuildCoins = 5 };  // others are items
  enum Marker : std::int32_t { Hot = 1, Fresh = 2 };

  /// How often it can still be bought in this period; for a product with a limit.
  static std::int32_t RemainingPurchases(const ShopData& product);
  static bool IsSoldOut(const ShopData& product);
  /// Beside so few cards the merchant shows himself.
  static bool LeavesRoomForKeeper(std::size_t cards) { return cards > 0 && cards < 4; }
  static Sprite* GradeMark(std::int32_t costumeGrade);

  void SetCardData(const Ptr<ShopData>& data);
  void UpdateCardData();
  /// Within a popup that tells amount and price itself, and buys.
  void ShowGoodsOnly();
  void OnButtonItemBuy();
  void OnButtonItemIcon();

  void Describe(Fields& f) override;

 private:
  DataItem_Item::Row Item() const;
  void ShowPrice(bool isSold);
  void ShowCostume(std::int32_t costumeID);
  void ShowLimits(bool isCostume);
  void ShowPicture(const DataItem_ItemRow& item, bool isCostume);
  void ShowMarks();

  Ref<Object> m_Panel;
  ShopCardRow m_ShopCard;
  Ptr<ShopData> m_ShopData;
  bool isGoodsOnly_ = false;
};
