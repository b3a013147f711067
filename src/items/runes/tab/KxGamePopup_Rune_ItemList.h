#pragma once

#include <cstdint>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "items/runes/lists/RuneChoice.h"
#include "ui/stack/RvController.h"

class InvenItemList;
class KxGameScreen_HeroInfo_Rune;
class Text;
struct ItemShowData;

/// The player's runes or stones of one set, beside the rune tab, whose mode tells what a tap does.
///
/// Payload: the set, or a list of that, the tab, and what to list: ItemCardList::eInvenList RUNE or PASS.
class KxGamePopup_Rune_ItemList : public RvController {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void OnSet(const Value& data) override;
  void OnDisable() override;
  void OnTutorialEnter() override;
  void Describe(Fields& f) override;

  // --- For the tab
  bool ListsRunes() const;
  void ClearSelectCard();  // its mode has changed
  std::int64_t GetRuneRefundPrice() const;
  void SellRuneCard();

  void OnButton_Close() { CloseThis(); }

 private:
  RuneMode Mode() const;
  void CallbackClickItem(const Ptr<ItemShowData>& entry);
  void ChangeHeroRuneList(UtilEventManager::ListParams listParams);
  void OnAnswer(UtilEventManager::Packet packet, std::int32_t nResult, UtilEventManager::ListParams listParams);
  void OnRuneUpgrade(std::int32_t nResult, UtilEventManager::ListParams listParams);
  void OnReport(std::int32_t id, UtilEventManager::ListParams listParams);

  Ref<Text> uiItemSetOp_0, uiItemSetOp_1, EmptyText;
  Ref<InvenItemList> uiInvenRuneList;
  Ref<KxGameScreen_HeroInfo_Rune> screenInfoRune;
  Ptr<ItemShowData> selectSlotData;
};
