#pragma once

#include <cstdint>
#include <string>

#include "cards/item/ItemShowData.h"
#include "engine/objects/Component.h"

class Button;
class Image;
class Slider;
class Text;
class bl_ToolTipItem;
struct stDataItem_Item;

/// The card of an item: in every bag, shop, reward and price. It only shows what its data says:
///
///   card->SetCardData(Make<ItemShowData>(itemID, amount), false);
///
/// Change as much of the data as you like: the card draws once, at the end of the frame. Lists give their cards other
/// data in place of making new cards.
class SlotItemCard : public Component {
 public:
  using ItemShowData = ::ItemShowData;
  using ItemClickHandler = ItemShowData::ItemClickHandler;
  using CheckSellItemHandler = ItemShowData::CheckSellItemHandler;
  struct ItemCardRow {
    Ref<Image> bgSlot, topSlot, cardIcon, cardRuneEquip, cardStar, cardelement, cardClass, AddIcon;
    Ref<Button> cardButton;
    Ref<Text> cardCount, cardName, cardRarity;
    Ref<Slider> pieceSlider;
    Ref<Object> cardChange, cardSelect, cardCheck, bgRuneLevel, cardNew, heroRim, piecePanel, pieceIndicator, DisableBG,
        DisableLock, InactiveBG, LockIcon, EventIcon, shopEffect_blue, shopEffect_purple, shopEffect_red,
        sellItem_BG_Panel;
    void Describe(Fields& f);
  };

  /// None: an empty card. `ischeckshow`: the data knows its card as long as the card is shown.
  void SetCardData(const Ptr<ItemShowData>& data, bool ischeckshow);
  void SlotUpdate() { IsUpdateSlot = true; }  // draws again at the end of the frame
  void UpdateCardData();                      // draws at once
  void SetTooltip(bool isEnable);
  void SetCardScale(float fScale);  // uncalled
  bool CheckDisableHandler() const;
  void OnClickSlotCard();

  CheckSellItemHandler checkDisableHandler;  // true: covered as disabled
  ItemCardRow itemCard;
  Ptr<ItemShowData> itemShowData;
  bool isShowBG = true;  // false: only what stands on the slot
  bool IsUpdateSlot = false;

  void OnEnable() override;
  void OnDisable() override;
  void OnLateFrame() override;
  void OnRectChanged() override { IsUpdateSlot = true; }
  void Describe(Fields& f) override;

 private:
  const stDataItem_Item* Item() const;  // its row
  void FindObjects();
  void LinkBack(bool isShown);
  void ShowMarks();
  void ShowFrame();
  void ShowIconAndCount();
  void ShowSign();
  void ShowRarity();
  void ShowPieces();
  void PlaceCount();
  void ShowHero(std::int32_t heroID);
  void ShowCovers();
  void UpdateTooltip();
  std::string TooltipText() const;
  void AllowTooltip(bool isEnable);
  void ShowHeroOfTicket(const stDataItem_Item& ticket) const;

  Ref<Object> cardPanel;
  Ref<bl_ToolTipItem> tooltipItem;
  bool isCheckShow = false, isFindObjects = false;
  bool initTooltipEnable = false;         // the tooltip may show
  bool tooltipDirectGetHeroItem = false;  // a tap shows the hero of a ticket in its place
};
