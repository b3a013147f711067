#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "items/runes/info/RuneInfoPopup.h"

class Image;
class Text;
struct ItemShowData;
struct RuneData;

/// A rune in a slot of the selected hero, or of the preview: the player raises, locks or removes it.
///
/// Payload, a list: the slot and its Ptr<ItemShowData>, which stays the opener's; from the equipment popup also the
/// RuneSide and that popup.
class KxGamePopup_Rune_SlotInfo : public RuneInfoPopup {
 public:
  void OnSet(const Value& data) override;
  void OnDisable() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

  void OnButton_Upgrade();
  void OnButton_UnEquip();
  void OnButton_Lock();
  void OnButton_Equip();  // back into the preview

 protected:
  void DrawItem() override;
  void OnRuneLocked(const RuneData& rune) override;

 private:
  bool HasRune() const;
  bool IsInventoryRune() const;  // it is only tried on

  Ref<Object> uiEventMarker, uiButtonEquip;
  Ref<Text> UnEquipText;
  Ref<Image> uiImageUse;
  std::int32_t nEquipSlotIndex = 0;
  Ptr<ItemShowData> equipShowData;
  Ptr<RuneData> slotRuneData;  // the slot's record when it was drawn
};
