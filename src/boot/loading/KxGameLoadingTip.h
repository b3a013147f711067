#pragma once

#include "boot/loading/BattleLoading.h"

class Text;
struct DataHero_HeroBaseRow;
struct DataMain_LoadingRow;

/// Before a battle: a hero who fits the mode of the game says something and tells of a skill.
class KxGameLoadingTip : public BattleLoading {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void FindObjects() override;
  void StartLoading();
  void DrawTip();
  void DrawHero(const DataHero_HeroBaseRow& hero, const DataMain_LoadingRow& tip);
  void FindHeroSkeloBig(const DataHero_HeroBaseRow& hero);

  Ref<Text> _timeText, heroName, heroMessage, heroSkillMessage;
  Ref<Object> UI_HeroSkeloPanel, heroSkeloBase, UI_HeroSkeloPanel_Big, heroSkeloBase_Big;
  Ref<Image> heroBG, heroImage, heroClass, heroelement;
};
