#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Thing.h"
#include "items/rewards/RewardParts.h"
#include "net/records/RewardShowData.h"
#include "ui/stack/RvController.h"

class Animator;
class SlotItemCard;
class Text;
struct ItemShowData;
struct stDataItem_Item;

/// Presents one thing that has come, of any kind. A new hero gets its own presentation before; a rune or a stone gets
/// the popup with its details afterwards.
///
/// Payload: a Ptr<RewardShowData>, or a list of it, two values that don't count, and a callback for the end.
class KxGamePopup_GetRune : public RvController {
 public:
  using PopupShowData = RewardShowData;

  void OnSet(const Value& data) override;
  void OnFrame() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

  void OnButtonClose();
  void FinishScene();

 private:
  bool IsNewHero() const;
  void DrawItem();
  void ShowAccountStat(const stDataItem_Item& item, std::int32_t gain);
  std::function<void()> Finisher();

  Ref<Object> UIFX_Result_reward, m_AccountStatPanel;
  Ref<Animator> m_sAni;
  Ref<Text> m_RuneName, m_Title, m_ItemAmount, m_AccountPrevStat, m_AccountNextStat;
  Ref<SlotItemCard> m_SlotItemCard;
  HeldAmounts heldAmounts;
  float m_nCloseDelayTime = 0;  // no tap closes it before

  Ptr<PopupShowData> m_PopupShowData;
  Ptr<ItemShowData> shown_;  // the kind of thing, without its amount
  Value m_CallbackHandler;
  float m_nCloseDeltaTime = 0, m_nDeltaTime = 0;
  bool m_bCheckDeltaTime = false;  // it has not been asked to close yet
  bool m_bAutoCloseMode = false;
};
