#pragma once

#include <cstdint>
#include <string>

#include "core/UtilEventManager.h"
#include "net/session/PreLocalStatus.h"
#include "ui/stack/RvController.h"

class ScrollView;
class SlotItemCard;
class Text;
struct InventoryData;
struct ItemShowData;
struct RepeatWarListInventoryDatas;
struct StagePlace;

/// What a series of battles has brought, and why it has ended.
/// Payload: [the rewards, battles, wins, losses, the reason, the stage or the rift's area, the rift].
class KxGamePopup_RepeatWarRewardList : public RvController {
 public:
  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

  void OnButtonClose() { CloseThis(); }
  void OnClickQuick();

 private:
  void DrawContent(bool bReDraw);
  std::string ReasonText(const StagePlace& place) const;
  void AddCard(const InventoryData& reward);
  void OnClickRuneInfo(const Ptr<ItemShowData>& rune) const;
  void GoToStage() const;
  void GoToRift() const;
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams listParams);

  Ref<SlotItemCard> m_SlotItemCard;
  Ref<ScrollView> m_ListScroll;
  Ref<Text> m_CurrentRepeatCountText, m_DescText, m_QuickText;
  Ref<Object> m_EmptyText, m_QuickButton;

  Ptr<RepeatWarListInventoryDatas> lInventoryDatas;
  _tagREPEATWAR_STOP_TYPE eRewardType{};
  std::int32_t nRepeatCount = 0, nRepeatWinCount = 0, nRepeatLoseCount = 0, m_nParam = 0, m_nParam2 = 0;
  bool m_bAutoState = true;  // the series has not ended: its runes are only looked at
};
