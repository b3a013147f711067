#pragma once

#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

class ScrollView;
class Text;
struct InventoryData;
struct ItemShowData;

/// All that has come, in one list that scrolls. Payload: a Ptr<ListInventoryDatas>, or a list of it and a title.
class KxGamePopup_GetItemList : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  void OnButtonClose() { CloseThis(); }

 private:
  void AddCard(const InventoryData& reward);
  static void OnClickRuneInfo(const Ptr<ItemShowData>& rune);

  Ref<Text> m_TitleText;
  Ref<ScrollView> m_ListScroll;
  Ref<Object> m_SlotItemCard;  // to be copied
};
