#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "items/runes/info/RuneInfoPopup.h"
#include "items/runes/lists/RuneChoice.h"

class Button;
class KxGameScreen_HeroInfo_Rune;
struct InventoryData;

/// A rune of the inventory, or a stone: the player equips, raises, sells or locks it.
///
/// Payload: its serial number, or a list of that, the card that was tapped, the RuneSide, and the rune tab or the
/// equipment popup.
class KxGamePopup_Rune_ItemInfo : public RuneInfoPopup {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

  void OnButton_Equip();
  void OnButton_Upgrade() { OpenRuneWork(false, invenISN); }
  void OnButton_Sell();
  void OnButton_Lock();

 protected:
  void DrawItem() override;

 private:
  Ptr<InventoryData> FindItem() const;
  RuneMode OpenersMode() const;
  static void AskToEquip(const InventoryData& rune);
  static void Popup_ItemSell(const Ptr<InventoryData>& rune);

  Ref<Object> objButtonPanel;
  Ref<Button> ButtonEquip;
  Ref<KxGameScreen_HeroInfo_Rune> screenInfoRune;
  std::int32_t invenISN = 0;
};
