#pragma once

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

class SlotItemCard;
class Text;
struct InventoryData;
struct ItemShowData;
struct ListInventoryDatas;

/// Many things that have come, twelve to a page, turned up one after the other.
///
/// Payload, a list: a Ptr<ListInventoryDatas>, which loses what was shown; then, if wanted, the title, a callback for
/// the end, and the target: a Ptr<InventoryData> that gets a popup of its own after the last page.
class KxGamePopup_GetItems : public RvController {
 public:
  struct ItemSlotMenu {
    Ref<Object> SlotPanel, RareFXEffect, SRareFxEffect, SSRareFxEffect;
    Ref<SlotItemCard> card;
    void Describe(Fields& f);
  };

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnFrame() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

  void OnButtonClose();

 private:
  void DrawPage();
  Ptr<ItemShowData> ShowDataOf(const InventoryData& reward);
  void Reveal(const ItemSlotMenu& slot, bool isRevealed) const;
  void OpenTarget();
  void FinishScene();
  void OnClickCard(const Ptr<ItemShowData>& tapped);
  void initCloseDelayTime2();
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams listParams);

  Ref<Text> m_TitleText;
  Ref<Object> m_TContent6, m_BContent6;  // the upper and the lower row
  std::vector<ItemSlotMenu> m_SlotItemCards;

  Ptr<ListInventoryDatas> m_dInventoryDatas;  // still to be shown
  Value m_CallbackHandler;
  Ptr<InventoryData> m_sOpenTargetInventoryData;
  std::size_t onPage_ = 0, revealed_ = 0;
  float revealStep_ = 0;
  float m_nCloseDeltaTime = 0;                     // since the page was drawn
  float m_nCloseDelayTime = 0;                     // until it may be left
  float m_nCloseDelayTime2 = 0, m_nDeltaTime = 0;  // until it closes by itself; how much of that is over
  bool m_bAutoCloseMode = false;
  bool m_bCheckDeltaTime = false;  // not while a popup with details is open
  bool isLeaving_ = false;
};
