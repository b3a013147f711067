/*
 * Controller for a screen that spends a set of heroes on one other hero. The phase field tells
 * choosing, waiting for the answer and presenting apart. Work that lasts over several frames is
 * written as Routine coroutines, and the before_ and next_ fields give the presentation its two
 * ends.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Routine.h"
#include "ui/stack/RvController.h"

// These types appear below only inside Ref and Ptr, so forward declarations are enough here; code
// that uses their members has to include the full headers.
class Animator;
class Button;
class HeroItemList;
class Image;
class Slider;
class SlotHeroCard;
class Text;
struct HeroShowData;

/// Other heroes are used up for the experience of the selected one. It previews the outcome from the tables, and
/// plays it when the server has answered.
class KxGameScreen_HeroLevel : public RvController {
 public:
  bool IsMaxLevel() const { return m_isMaxLevel; }

  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

 private:
  enum class Phase { Choosing, Asking, Presenting };

  void FindObjects();
  void MakeHeroList();
  void CalcChoiceCount();
  void ShowPreview(const Ptr<HeroShowData>& target, std::int32_t gain);
  void ShowGauge(float share);
  void SetButtonInteractable(bool isActive);
  static bool CheckDisableHandler(const Ptr<HeroShowData>& showData);
  void OnClickButtonLevelHandler();
  // The list is taken by value, so the coroutine keeps its own copy across suspensions; a
  // reference could dangle once the caller has returned.
  Routine Ask(std::vector<Ptr<HeroShowData>> materials);
  void OnClickGacha();
  void HandleEventManagerCheckHeroReached(std::int32_t id, const Value::List& params);
  void HandleEventManagerCheckHeroLevelUp(std::int32_t id, const Value::List& params);

  Routine UIFX_LevelUp();
  Routine PlayRise();  // from the level and gauge before to the next ones
  Routine PlayBigSuccess();
  Routine MoveGauge(float from, float to, float seconds);
  bool AimAtGrantedLevel();
  void EndPresentation();

  Ref<HeroItemList> heroItemList;
  Ref<SlotHeroCard> ChoiceMainHero, createChoiceHero;
  std::vector<Ref<SlotHeroCard>> listChoiceHero;
  Ref<Button> LevelHeroButton;
  Ref<Image> MoneyBG;
  Ref<Text> heroName, LevelPriceText, addExpText, CurrentLevel_Text, uiExpText;
  Ref<Text> heroLevel_0, uiHP_0, uiAttack_0, uiDefense_0, heroLevel_1, uiHP_1, uiAttack_1, uiDefense_1;
  Ref<Slider> uiExpSlider;
  Ref<Object> UIFX_LevelUp_gauge, UIFX_LevelUp_slot, UI_Content;
  Ref<Animator> UIFX_LevelUp_BigSuccess;

  Phase phase = Phase::Choosing;
  std::int32_t maxChoiceCount = 5, m_nChoiceMoney = 0, m_nMaxLevel = 100;
  // A gauge share means something only together with its level, so both are kept for each end of
  // the rise.
  std::int32_t before_heroLevel = 0, next_heroLevel = 0, bigSuccessExp = 0;
  float before_heroExpSlider = 0, next_heroExpSlider = 0;
  bool m_isMaxLevel = false, isFindObjects = false, isUpdate = false;
};
