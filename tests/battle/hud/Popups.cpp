/*
 * Opens three kinds of popup on a bare screen, without a battle: the settings for automatic play,
 * the range map of a skill and the tooltip of a skill card. Each is fed through its opening data
 * or a global selection, operated by taps, and judged by its widgets or by what it stored. A popup
 * is closed and the screen brought to rest before the next one opens.
 */
#include <gtest/gtest.h>

#include "battle/view/hud/controls/KxGamePopup_IngameSetting.h"
#include "battle/view/hud/info/KxGamePopup_Skill_RangeMap.h"
#include "cards/hero/SlotSkillCard.h"
#include "data/general/DataMain_SystemEffect.h"
#include "data/hero/DataHero_SkillBase.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Toggle.h"
#include "net/session/PreLocalStatus.h"
#include "support/ScreenHarness.h"
#include "ui/overlays/SlotSkillBuffText.h"

TEST(BattlePopups, AutomaticPlayIsSetForEachArea) {
  constexpr int story = 100101, arena = 600100;
  ScreenHarness app;
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  const auto open = [&](int stage) {
    // The stage has to be selected before the popup opens, since it decides which area's settings
    // are shown. The values read back on closing belong to that same stage.
    selected.nStageIndex(stage);
    app.Popup<KxGamePopup_IngameSetting>();
  };
  const auto close = [&] {
    app.Tap("Ok");
    app.Rest();
    return std::pair(selected.GetIngameSetting_Target(), selected.GetIngameSetting_UseSkillHPPecent());
  };
  open(story);
  app.Tap("m_3Set_Panel/Boss");
  app.Picture("KxGamePopup_IngameSetting");
  app.Tap("HealingTab");
  app.At<Slider>("m_HPSlider")->SetValue(33);
  EXPECT_EQ(app.TextOf("m_PercentText"), "33%");
  app.Picture("KxGamePopup_IngameSetting_Healing");
  EXPECT_EQ(close(), std::pair(2, 33));

  open(arena);
  EXPECT_FALSE(app.At<Toggle>("m_3Set_Panel/Boss")->CanInteract());
  // The arena keeps 0 and 75, the same pair that a reset gives, although the story was just set to
  // 2 and 33.
  EXPECT_EQ(close(), std::pair(0, 75));

  open(story);
  // The story's choice has survived the visit to the arena, so the two areas are stored apart.
  EXPECT_TRUE(app.At<Toggle>("m_3Set_Panel/Boss")->IsOn());
  app.Tap("Reset");
  EXPECT_EQ(close(), std::pair(0, 75));
}

TEST(BattlePopups, TheRangeMapShowsRingTargetAndArea) {
  ScreenHarness app;
  const auto skill = Make<DataHero_SkillBaseRow>();
  skill->excelData.distance = 2;
  skill->excelData.range_code = 1;
  app.Popup<KxGamePopup_Skill_RangeMap>(Value::List{skill});
  EXPECT_EQ(app.At("mapStage")->ChildCount(), 59);
  // A ring at distance 2 on a hexagonal board has 6 × 2 = 12 tiles.
  EXPECT_EQ(app.At("map_Range2")->ChildCount(), 12);
  EXPECT_EQ(app.At("targetMain_[2,0]")->AnchoredPosition(), Vec2(60, 0));
  EXPECT_TRUE(app.At("uiRangeDisp4")->Active());
  app.Picture("KxGamePopup_Skill_RangeMap");
  app.Tap("Close");
  app.Rest();

  // The same row is changed and shown again: the ring of 6 tiles at distance 1 now joins the 12,
  // which makes 18.
  skill->excelData.distance_type = 1;
  app.Popup<KxGamePopup_Skill_RangeMap>(Value::List{skill});
  EXPECT_EQ(app.At("map_Range2")->ChildCount(), 18) << "also the nearer tiles, but not the caster's";
  app.Tap("Close");
  app.Rest();

  constexpr std::int32_t helpsAllAllies = 950430;
  app.Popup<KxGamePopup_Skill_RangeMap>(Value::List{DataHero_SkillBase::Instance()->GetResource(helpsAllAllies)});
  EXPECT_EQ(app.At("map_Target")->ChildCount(), 1 + 59) << "all tiles, and the target";
  app.Picture("KxGamePopup_Skill_RangeMap_allies");
  app.Tap("Close");
  app.Rest();

  // A text in place of the list of skills makes the popup log its failure and leave the stack
  // instead of showing an empty map.
  app.Stack().PopUp("KxGamePopup_Skill_RangeMap", "no skill");
  app.Rest();
  app.Rest();
  EXPECT_TRUE(app.Logged("::OnSet()"));
  EXPECT_FALSE(app.Stack().IsSceneActive("KxGamePopup_Skill_RangeMap"));
}

TEST(BattlePopups, TheTooltipOfASkillExplainsItsEffects) {
  ScreenHarness app;
  Object* card = app.Show(R"(<Panel><Copy of="SlotSkillCard" anchor="center" at="-200,-100"/></Panel>)");
  card->Find<SlotSkillCard>()->SetCardData(Make<SkillShowData>(100120, false), true);
  app.Step();
  // The button is held and not tapped, as the tooltip takes a while to open.
  app.Press("cardButton");
  app.Run(1);
  const SlotSkillBuffText* line = FindInScenes<SlotSkillBuffText>();
  ASSERT_TRUE(line);
  // The bounds check that the line has grown to fit its text without running out of hand.
  EXPECT_GT(line->object->Size().y, 55);
  EXPECT_LT(line->object->Size().y, 170);
  app.Picture("SlotSkillBuffText");
}
