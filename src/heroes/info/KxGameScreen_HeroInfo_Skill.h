#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "heroes/common/HeroSheet.h"
#include "heroes/info/HeroTabPage.h"

class Button;
class Fields;
class Object;
struct DataHero_SkillBaseRow;
struct HeroShowData;

/// The selected hero's skills. The range of the selected one shows in a popup beside the tab.
class KxGameScreen_HeroInfo_Skill : public HeroTabPage {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void DrawItem() override;
  void Describe(Fields& f) override;

 private:
  void ShowMenuInfo(const HeroShowData& hero);
  void SelectSkill(std::int32_t slot);
  void ShowRangeMap();
  bool IsListOpen() const;
  static void CloseRunePopup();  // the range's
  void OnButtonHeroSkillUp();

  HeroSkillMenu skillMenu;
  HeroSkillInfo skillInfo;
  Ref<Button> uiButtonHeroSkillUp;
  Ref<Object> EmptyLevelUp_Panel, EmptyLevelUp_logo_gl, EmptyLevelUp_logo_tw, uiIndicator;
  Ptr<const DataHero_SkillBaseRow> skillRangeMap;  // whose range was shown last
  Ptr<HeroShowData> oldHeroShowData;
  bool isToggleRangeMap = false;
};
