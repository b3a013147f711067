#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/objects/Component.h"

class Image;
class SlotItemCard;
class SoundObject;
class Text;
struct HeroShowData;
struct ItemShowData;

/// The six slots of a hero and the sets they complete. Runes and sets that appear between two drawings are celebrated.
/// The equipment popup has two of these panels; the choice of a hero and the hero's rune tab have one each.
class KxGamePopup_HeroRune_Info : public Component {
 public:
  struct ShowEquipSlot {
    Ref<SlotItemCard> equipSlot;
    Ref<Object> objUifxRune;
    void Describe(Fields& f);
  };
  struct ShowRuneSet {
    Ref<Object> objSlotRuneSet, objUifxRuneSet2;
    Ref<Image> imgSlotRuneSet;
    Ref<Text> textSlotRuneSet;
    void Describe(Fields& f);
  };

  /// Fills the slots with the hero's runes. `isInitRuneEffect`: nothing of what it shows is new.
  void SetShowData(const Ptr<HeroShowData>& heroData, bool isInitRuneEffect);
  void ShowHeroInfo();  // at once
  /// What the card of a slot, 1 to 6, shows; an empty slot has the serial number 0. None for other numbers.
  Ptr<ItemShowData> SlotData(std::int32_t slot);

  void OnFrame() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

  std::function<void(std::int32_t slot)> slotClickHandler;
  std::function<void(bool isRuneSet)> effectHandler;  // a celebration begins
  bool IsItemUpdate = false;

 private:
  void FindObjects();
  std::vector<std::int32_t> ShowSets();
  void CheckRuneSetEffect(const std::vector<std::int32_t>& sets);
  void CheckRuneEquipEffect(const std::vector<std::int32_t>& serials);
  template <class Test>
  void AddSlotEffects(Test isOfEffect);
  void StartEffect(bool isRuneSet);
  Routine WaitEffectRuneUpgrade(bool isRuneSet);
  void EndEffect();

  std::vector<ShowEquipSlot> buttonEquipSlot;
  std::vector<ShowRuneSet> listSetOptions;
  Ref<Object> objUifxRuneSet1, noSetText;
  Ref<Image> imgUifxRuneSet1;
  bool bRuneSetVoiceEnable = false;

  Ptr<HeroShowData> heroShowData;
  std::vector<Ptr<ItemShowData>> listButtonShowdata;
  std::optional<std::vector<std::int32_t>> beforeHeroRuneSet, beforeHeroRuneEquip;  // none: not drawn yet
  std::vector<Ref<Object>> listEffectRune;                                          // of the effect that plays
  Ref<SoundObject> heroStoryAudio;
};
