/*
 * Declares a bag screen that keeps one chosen entry in selected_, beside references to the item
 * list, a detail card with its texts, and the buttons for using and selling. SelectedRecord is
 * const, so asking for the chosen record cannot change the selection.
 */
#pragma once

#include <cstdint>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

class Button;
class InvenItemList;
class SlotItemCard;
class Text;
struct InventoryData;
struct ItemShowData;

/// The bag: the player's things, and what the chosen one is good for.
class KxGameScreen_InvenList : public RvController {
 public:
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  void OnUseButton();
  void OnSellButton();

 private:
  void MakeInvenList();
  void SelectItemData(const Ptr<ItemShowData>& entry);
  void SetButton();
  Ptr<InventoryData> SelectedRecord() const;
  void CallbackClickItem(const Ptr<ItemShowData>& entry);
  void OnInventoryChanged(std::int32_t id, UtilEventManager::ListParams);

  Ref<InvenItemList> invenItemList;
  Ref<SlotItemCard> m_SlotItemCard;
  Ref<Text> m_ItemName, m_ItemDesc, m_EmptyText;
  Ref<Button> m_UseButton, m_SellButton;
  Ptr<ItemShowData> selected_;
  // Starts out true, before any inventory event has been heard.
  bool isItemUpdate = true;
};
