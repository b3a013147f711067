#pragma once

#include <cstdint>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "items/runes/equip/HeroAbilities.h"
#include "items/runes/info/RuneInfoPopup.h"
#include "items/runes/lists/RuneChoice.h"
#include "ui/stack/RvController.h"

class Button;
class InvenRuneList;
class KxGamePopup_HeroRune_Info;
class NumberAction;
class SlotHeroCard;
class Text;
struct HeroShowData;
struct ItemShowData;
struct RuneData;

/// Arranges the runes of a hero. The player changes a preview at will; only applying it asks the server, for all six
/// slots at once. Its list of runes also serves to sell and to lock many.
///
/// Payload: the hero's Ptr<HeroShowData>, alone or in a list; without one, the selected hero. It becomes the selected
/// one.
class KxGamePopup_HeroRune : public RvController {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

  // --- For the popups that it opens. Slots are 1 to 6
  void SetPreview(std::int32_t slot, const Ptr<RuneData>& rune);  // none empties the slot
  bool IsChanged(std::int32_t slot) const;                        // the preview differs from the hero there
  void ChangeHero(std::int32_t hsn);
  RuneMode Mode() const { return mode_; }

  // --- Buttons
  void OnButton_Close() { CloseThis(); }
  void OnButton_HeroChange(std::int32_t dir);
  void OnButton_HeroSelect();
  void OnButton_HeroReturn();
  void OnButton_HeroEquip();
  void OnButton_Help();
  void OnButton_ModeSell() { SetMode(RuneMode::Sell); }
  void OnButton_RuneAll();
  void OnButton_RuneSell();
  void OnButton_RuneCancel() { SetMode(RuneMode::Equip); }
  void OnButton_ModeLock();
  void OnButton_RuneOK() { SetMode(RuneMode::Equip); }

 private:
  // The hero and the preview (KxGamePopup_HeroRune.cpp)
  void MakeHeroList();
  void MakeHeroRuneList(bool isInitRuneEffect);
  void ShowHeroInfo();
  void _Show_AfterHeroRune();
  std::int64_t _Show_CheckRune();  // the cost of what comes off
  void ShowSilver();
  void OnButton_EquipSlot(RuneSide side, std::int32_t slot);
  void CloseRunePopup();

  // The list and what the server answers (KxGamePopup_HeroRune_List.cpp)
  void SetMode(RuneMode mode);
  void CallbackClickItem(const Ptr<ItemShowData>& entry);
  void ChangeHeroRuneList(const Ptr<RuneData>& rune);
  void OnSold(bool isSaleOfMany);
  void OnAnswer(UtilEventManager::Packet packet, std::int32_t nResult, UtilEventManager::ListParams listParams);
  void OnRuneUpgrade(std::int32_t nResult, UtilEventManager::ListParams listParams);
  void OnReport(std::int32_t id, UtilEventManager::ListParams listParams);

  Ref<KxGamePopup_HeroRune_Info> before_HeroRune_Info, after_HeroRune_Info;
  Ref<InvenRuneList> runeItemList;
  Ref<SlotHeroCard> ChoiceMainHero;
  HeroAbilities heroAbility;
  Ref<NumberAction> m_SilverAmountAction;
  Ref<Text> HeroName, UnEquipPriceText, SellRefundPrice;
  Ref<Button> uiButton_HeroEquip;
  Ref<Object> RuneEqup_Panel, RuneSell_Panel, RuneLock_Panel, TextEffectAniPanel;

  Ptr<HeroShowData> before_HeroData;            // the selected hero itself, which the hub keeps up to date
  Ptr<HeroShowData> after_HeroData;             // with the runes of the preview
  std::vector<Ptr<HeroShowData>> listHeroShow;  // in the order of the arrows
  Ptr<ItemShowData> selectSlotData;
  RuneMode mode_ = RuneMode::Equip;
  std::int32_t m_BeforeSilver = 0;
  bool IsItemUpdate = false;
};
