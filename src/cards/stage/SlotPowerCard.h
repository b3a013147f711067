#pragma once

#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

#include "cards/hero/SlotSkillCard.h"
#include "engine/objects/Component.h"

class Button;
class Fields;
class Image;
class Object;
class Slider;
class SlotPowerCard;
class Text;
class bl_ToolTipItem;
struct DataStage_EmpowerRow;

/// What empowers the monsters of a floor, as cards show it.
struct PowerShowData {
  PowerShowData() = default;
  explicit PowerShowData(std::int32_t index);  // finds the row
  PowerShowData(std::int32_t index, Ptr<const DataStage_EmpowerRow> row)
      : skillIndex(index), skillData(std::move(row)) {}

  std::int32_t skillIndex = 0;
  Ptr<const DataStage_EmpowerRow> skillData;
  std::int32_t skillLevel = 0, remainTurn = 0;  // 0: not shown
  float cooltime = 0;
  Ref<SlotPowerCard> slotCard;
  bool isUpdateSlot = false, iscarddisable = false;
};

/// The card of an empowerment. One without a text for its description has a tooltip.
class SlotPowerCard : public Component {
 public:
  using SkillShowData = PowerShowData;
  using SlotClickHandler = std::function<void(const Ptr<PowerShowData>&)>;
  struct SkillCardRow {
    Ref<Button> cardButton;
    Ref<Image> cardIcon, bgRemainTurn, cardDisable;
    Ref<Text> cardName, cardDesc, cardLevel, textRemainTurn;
    Ref<Slider> sliderCooltime;
    void Describe(Fields& f);
  };

  /// Those of a group of DataStage_Empower_Group; only the first tells its level.
  static std::vector<Ptr<PowerShowData>> OfGroup(std::int32_t group);
  /// Fills a panel with copies of a card. `owner` and `floorKey` go into their names.
  static void Fill(Object* panel, const SlotPowerCard& pattern, const std::vector<Ptr<PowerShowData>>& powers,
                   std::int32_t owner, std::int32_t floorKey);

  void SetCardData(const Ptr<PowerShowData>& data, bool ischeckshow);  // none: an empty place
  void UpdateCardData();
  float SliderCooltime() const { return skillShowData ? skillShowData->cooltime : 0; }
  void SliderCooltime(float cooltime);
  std::int32_t RemainTurn() const { return skillShowData ? skillShowData->remainTurn : 0; }
  void RemainTurn(std::int32_t turns);
  bool isCardDisable() const { return skillShowData && skillShowData->iscarddisable; }
  void isCardDisable(bool disable);  // uncalled
  void SetTooltip(bool isEnable);
  bool IsShowTooltip() const;  // uncalled
  void OnClickSlotCard();

  SlotClickHandler slotClickHandler;

  void OnEnable() override { RequestUpdate(); }
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void RequestUpdate();
  void UpdateTooltip();

  Ref<Object> cardPanel;
  Ref<Image> emptySlotBG;
  Ref<bl_ToolTipItem> tooltipItem;
  SkillCardRow skillCard;
  Ptr<PowerShowData> skillShowData;
};
