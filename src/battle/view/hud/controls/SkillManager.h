#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class CanvasGroup;
class Image;
class PlayerBase;
class SlotSkillCard;
class Text;
struct SkillShowData;

/// The skills of the acting unit, with its name beside them. Leader skills and locked ones get no button, so the number
/// of a button is not that of the unit's slot.
class SkillManager : public Component {
 public:
  static inline Ref<SkillManager> instance;
  static Ref<SkillManager> GetInstance() { return instance; }

  void OnUnitSelected(PlayerBase* unit);  // null hides the buttons
  void OnAbilityButton(const Ptr<SkillShowData>& skillShowData);

  /// The parts that belong to the unit's turn; without a unit, or with false, all of them alike.
  void EnableSkillBtn(const PlayerBase* unit, bool bEnable);
  void EnableSkillBtnOnlyHeroImage(bool bEnable);
  void EnableSkillUI(bool bEnable);
  void FindHeroSkelo(const PlayerBase* selectUnit);
  void PreLoadHeroSkelo() {}  // uncalled; the bar shows no figures

  bool GetParentSkillListEnable() const;
  std::int32_t GetDrawCount() const;
  bool GetEnableSlot(std::int32_t nSlot) const;
  bool GetSelectSlot(std::int32_t nSlot) const;
  /// The unit's slot of that skill; 0 when it has none.
  std::int32_t GetButtonID(PlayerBase* sCurrentPlayer, std::int32_t nSkillIndex) const;
  std::int32_t GetButtonID(const Ptr<SkillShowData>& skillShowData) const;  // its button

  void OnTargetMode(std::int32_t index);            // uncalled
  void ClearTouchModeButton();                      // uncalled
  static void OnGameInAction(bool flag);            // uncalled
  static void OnNewTurn(bool /*flag*/) { Show(); }  // uncalled
  static void Show();
  static void Hide();                                          // uncalled; it takes no touches after a moment
  static void SetActiveEffect(Object* sObject, bool bActive);  // uncalled

  void OnCreate() override;
  void Describe(Fields& f) override;

  std::vector<Ref<SlotSkillCard>> buttonList;
  std::int32_t currentButtonID = -1;

 private:
  SlotSkillCard* ButtonAt(std::int32_t index) const;  // or null
  void TakeTouches(bool takes);
  Routine HideLater();

  Ref<Object> prefabSkillCard, parentSkillList, MonsterTurnInfoUI;
  Ref<Object> UI_HeroSkeloPanel, heroSkeloBase, HeroInfoPanel, HeroInfoBGPanel, tooltipObj;
  Ref<Text> heroName;
  Ref<Image> heroElenemt, heroClass, m_sHeroImg;
  Ref<CanvasGroup> canvasGroup;
  bool m_TutorialHeroSkeloPanleEnable = false;
};
