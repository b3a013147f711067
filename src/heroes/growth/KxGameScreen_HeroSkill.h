#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Routine.h"
#include "ui/stack/RvController.h"

class Button;
class HeroItemList;
class SlotHeroCard;
class SlotSkillCard;
class Text;
struct HeroShowData;

/// Heroes of the same kind and fairies are used up for the skills of the selected hero, one for each level.
class KxGameScreen_HeroSkill : public RvController {
 public:
  void OnEnable() override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  void MakeHeroList();
  void ShowUsableHeroes(const Ptr<HeroShowData>& target);
  void MakeHeroSkill();
  void CalcChoiceCount();
  void OnClickButtonLevelHandler();
  void HandleEventManagerCheckHeroReached(std::int32_t id, const Value::List& params);
  void HandleEventManagerCheckHeroSkillUp(std::int32_t ErrorCode, const Value::List& params);
  Routine ReDrawUI();
  static void OnButtonHeroTake(const Ptr<HeroShowData>& showData);

  Ref<HeroItemList> heroItemList;
  Ref<SlotHeroCard> ChoiceMainHero, NeedResourceHero1, NeedResourceHero2, NeedResourceHero3;
  std::vector<Ref<SlotHeroCard>> listChoiceHero;
  std::vector<Ref<SlotSkillCard>> listSlotSkill;
  Ref<Button> LevelHeroButton;
  Ref<Text> heroName, LevelPriceText, SkillUpText;
  std::int32_t m_nChoiceMoney = 0;
  std::int32_t nUpgradeCost = 0;     // silver for each hero used up
  std::int32_t maxUpgradeCount = 0;  // levels that the skills can still gain
};
