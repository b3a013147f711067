#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "heroes/common/HeroSheet.h"
#include "heroes/info/HeroTabPage.h"
#include "ui/stack/RvController.h"

class Button;
class Fields;
class Image;
class Object;
class Slider;
class Text;
class Toggle;
struct HeroShowData;

/// The selected hero's level and stats, and the ways to more levels and stars.
class KxGameScreen_HeroInfo_Ability : public HeroTabPage {
 public:
  void DrawItem() override { ShowHeroInfo(); }
  void Describe(Fields& f) override;

 private:
  void ShowHeroInfo();
  void ShowButtons(const HeroShowData& hero);
  void OnButton_LevelUp();
  void OnButton_GradeUp();
  void OnButton_Help();

  HeroTitle heroTitle;
  HeroAbility heroAbility;
  Ref<Image> heroStar, heroStarOn, GradeIcon;
  Ref<Text> uiExpText;
  Ref<Slider> uiExpSlider;
  Ref<Button> levelButton, gradeButton;
  Ref<Object> uiGradeIndicator;
  std::int32_t nHeroMaxLevel = 60;
};

/// Explains stats, elements and classes. Its payload may be the tab to open on.
class KxGamePopup_HeroInfo_Ability : public RvController {
 public:
  void OnCreate() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void OnButton_Close() { CloseThis(); }

  std::vector<Ref<Toggle>> tabButton;
  std::vector<Ref<Object>> tabPage;
};
