#pragma once

#include <cstdint>
#include <string>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "items/runes/work/StoneRules.h"
#include "ui/stack/RvController.h"

class Animator;
class KxGamePopup_Rune_Level;
class SlotItemCard;
class Text;
struct ItemShowData;
struct RuneData;
struct RuneOptionData;

/// Asks whether a stone is to be used on an option, sends that, and shows what has come of it.
///
/// Payload, a list: the eRuneWorkType, the KxGamePopup_Rune_Level, the chosen RuneItemOpCard, the stone's
/// Ptr<ItemShowData>.
class KxGamePopup_Rune_SubOpUp : public RvController {
 public:
  void OnEnable() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

  void OnButton_Enchant();
  void OnButton_Close() { CloseThis(); }

 private:
  Ptr<RuneData> FindSlotRuneData() const;
  Ptr<RuneOptionData> FindOption() const;
  void InitItem();
  std::string ItemDescAfter(const RuneOptionData& option) const;
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams);
  Routine WaitResultRuneUpgrade();
  void AfterResultRuneUpgrade();

  Ref<SlotItemCard> slotItemCard;
  Ref<Text> title_Text, before_Text, after_Text, before_itemOp_0, after_itemOp_0;
  Ref<Object> before_button_panel, after_button_panel, after_UIFX_Rune_option;
  Ref<Animator> uifx_Rine_powerup;

  eRuneWorkType runeWorkType = eRuneWorkType::None;
  Ref<KxGamePopup_Rune_Level> script_RuneLevel;
  Ptr<ItemShowData> toggleItemRight;  // the stone
  std::int32_t leftSubOpSlot = -1;    // the option's position
};
