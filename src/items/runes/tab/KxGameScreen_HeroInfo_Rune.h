#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/base/Thing.h"
#include "items/runes/lists/RuneChoice.h"
#include "ui/lists/TabMenu.h"
#include "ui/lists/TabPageBase.h"

class KxGamePopup_HeroRune_Info;
class KxGamePopup_Rune_ItemList;
class Text;

/// The rune tab of the hero's page: what the selected hero wears, and the player's runes and stones by set. It sends
/// nothing itself; the popups that it opens do.
class KxGameScreen_HeroInfo_Rune : public TabPageBase {
 public:
  RuneMode Mode() const { return mode_; }
  /// The list of a set tells when it opens, and with none when it closes.
  void runeItemList(KxGamePopup_Rune_ItemList* list);

  void OnButton_EquipSlot(std::int32_t nEquipSlotIndex);
  void OnButton_ModeSell() { SetMode(RuneMode::Sell); }
  void OnButton_RuneSell();
  void OnButton_RuneCancel() { SetMode(RuneMode::Equip); }
  void OnButton_ModeLock();
  void OnButton_RuneOK() { SetMode(RuneMode::Equip); }
  void OnButton_Help();
  void OnButton_HeroRune();

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;
  void DrawItem() override;
  void Describe(Fields& f) override;

 private:
  void SetMode(RuneMode mode);
  void ShowModePanels();
  void CloseHeroList() const;
  void OnInventoryChanged(std::int32_t id, const Value::List& listParams);
  void OnHeroChanged(std::int32_t hsn, const Value::List&);

  // What a new rune gives floats up from it.
  void DrawEquipTextEffect(bool bSetEffect);
  void AddBuffText(const std::string& text, int size, Color color, float delay);
  Routine BuffTextRoutine(Ref<Text> text, float delay);
  Routine WaitBuffText();

  TabMenu listTabRuneMenu;
  Ref<KxGamePopup_HeroRune_Info> runeSlots;
  Ref<Text> UI_RefundPriceText;
  Ref<Object> objRuneModePanel, objRuneSellPanel, objRuneLockPanel, TextEffectPanel, TextEffectPrefab;

  Ref<KxGamePopup_Rune_ItemList> _runeItemList;
  RuneMode mode_ = RuneMode::Equip;
  std::int32_t beforeHeroHSN = 0;
  std::int32_t Last_EquipSlot = 0;  // where a rune was just put; 0: nowhere
  Event<std::int32_t, const Value::List&>::Token inventoryEvent_ = 0, heroEvent_ = 0;
};
