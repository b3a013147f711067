#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/widgets/Pointer.h"

class Button;
class Image;
class Slider;
class SlotSkillCard;
class Text;
class bl_ToolTipItem;
struct DataHero_SkillBaseRow;
struct DataMain_SystemEffectRow;

/// A skill as cards show it. Whoever shows it owns the record and may keep it longer than the card.
struct SkillShowData {
  SkillShowData() = default;
  SkillShowData(std::int32_t SkillID, bool Lock);  // finds the row
  SkillShowData(std::int32_t SkillID, bool Lock, Ptr<const DataHero_SkillBaseRow> SkillData);

  std::int32_t skillIndex = 0;
  bool bLock = false;
  Ptr<const DataHero_SkillBaseRow> skillData;
  Ref<SlotSkillCard> slotCard;
  bool isUpdateSlot = false;    // the card has to be drawn again
  std::int32_t remainTurn = 0;  // until it is ready
  float cooltime = 0;           // how much of the card is covered, 0 to 1
  bool _iscarddisable = false, _isselect = false;
  std::int32_t bossRaidSkillState = 0;  // -1 rests, 1 the boss is about to use it
};

/// The card of a skill: in the battle's bar, in the pages of heroes, as the skill of a leader.
///
///   card->slotClickHandler = [this](const Ptr<SkillShowData>& skill) { ShowSkill(skill->skillIndex); };
///   card->SetCardData(Make<SkillShowData>(skillID, isLocked), true);
///
/// It only shows what its data says; the changes of one frame are drawn together at its end.
class SlotSkillCard : public Component,
                      public HandlesEnter,
                      public HandlesExit,
                      public HandlesUp,
                      public HandlesDown,
                      public HandlesSelect {
 public:
  using SkillShowData = ::SkillShowData;
  using SlotClickHandler = std::function<void(const Ptr<SkillShowData>&)>;
  using SlotChoiceHandler = std::function<bool(const Ptr<SkillShowData>&)>;  // whether it is the chosen one
  struct SkillCardRow {
    Ref<Button> cardButton;
    Ref<Image> cardIcon, cardSelect, bgLevel, bgLeader, bgRemainTurn, cardDisable, LockbgLeader;
    Ref<Text> cardName, cardLevel, textRemainTurn;
    Ref<Slider> sliderCooltime;
    Ref<Object> cardPassive, cardLockPanel, cardRest, cardHeadup, prefabPassive;
    void Describe(Fields& f);
  };

  /// None: an empty place. `ischeckshow`: the data knows its card.
  void SetCardData(const Ptr<SkillShowData>& data, bool ischeckshow);
  void UpdateCardData();  // draws at once

  float SliderCooltime() const;
  void SliderCooltime(float cooltime);  // at once
  std::int32_t RemainTurn() const;
  void RemainTurn(std::int32_t turns);  // at once
  bool isCardDisable() const;
  void isCardDisable(bool disable);
  bool isSelect() const;
  void isSelect(bool select);
  std::int32_t BossRaidSkillState() const;      // uncalled
  void BossRaidSkillState(std::int32_t state);  // UpdateCardData shows it

  void SetTooltip(bool isEnable);
  bool IsShowTooltip() const;
  bl_ToolTipItem* TooltipItem() const { return tooltipItem; }
  void OnClickSlotCard();

  SlotClickHandler slotClickHandler;
  SlotChoiceHandler slotChoiceHandler;
  SkillCardRow skillCard;
  Ptr<SkillShowData> skillShowData;
  bool isShowLevel = true;

  void OnPointerEnter(PointerEvent&) override { PointerUpdate_SlotSkill(); }
  void OnPointerExit(PointerEvent&) override { PointerUpdate_SlotSkill(); }
  void OnPointerUp(PointerEvent&) override { PointerUpdate_SlotSkill(); }
  void OnPointerDown(PointerEvent&) override { PointerUpdate_SlotSkill(); }
  void OnSelect() override { PointerUpdate_SlotSkill(); }
  void OnDeselect() override { PointerUpdate_SlotSkill(); }
  void OnEnable() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  void ShowEmpty(bool isEmpty);
  void ShowRemainTurn();
  void ShowCooltime();
  void RequestUpdate();
  void PointerUpdate_SlotSkill();
  void OnTooltipEvent(bool isShow);
  void UpdateTooltip();
  void FindSkillBuff(const DataHero_SkillBaseRow& skill);

  Ref<Object> cardPanel;
  Ref<Image> emptySlotBG;
  Ref<bl_ToolTipItem> tooltipItem;
  std::vector<Ptr<const DataMain_SystemEffectRow>> listSkillBuff;  // whose icons the tooltip explains
  bool isFindObjects = false;
};
