/*
 * Checks the card of a single skill: the signs it shows, its tooltip and its tap. A SkillShowData
 * built from a skill number is handed to the card, which looks the skill up in the small tables
 * here. Changes of selection or disabling wait for the next step or for UpdateCardData, while the
 * cooldown cover and the turns left appear at once.
 */
#include "cards/hero/SlotSkillCard.h"

#include <gtest/gtest.h>

#include "data/hero/DataHero_SkillBase.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "support/ScreenHarness.h"
#include "support/TableFile.h"
#include "ui/overlays/bl_ToolTip.h"

namespace {
class SkillCardTest : public testing::Test {
 protected:
  /// Its place among the cards, and whether a part of it can be seen.
  bool Shows(const char* part) const {
    const Object* found = card->object->Find(part, Search::All);
    return found && found->ActiveInHierarchy();
  }
  void Set(const Ptr<SkillShowData>& data) {
    card->SetCardData(data, true);
    app.Step();
  }
  ScreenHarness app;
  // Skill 10 has levels, a cooldown and effects, 30 is both passive and a leader skill, and 40 has
  // a cooldown but no name or description.
  const TableFile skills{"DataHero_SkillBase", R"([
      {"id":10,"skill_lv":2,"skill_maxlv":5,"skillname":"Slash","skilldesc":"cuts","skill_cool":3,"icon":"icon_fire",
       "sub_act1_system_efx":"burn","sub_act2_system_efx":"burn","sub_act3_system_efx":"plain"},
      {"id":20,"skillname":"Guard","skilldesc":"helps","skill_type":1,"icon":"icon_water"},
      {"id":30,"skillname":"Calm","skilldesc":"rests","is_passive":1,"leaderskill":1,"sub_act1_system_efx":"plain",
       "sub_act1_system_efx_param1":7},
      {"id":40,"skill_cool":2}])"};
  const TableFile effects{"DataMain_SystemEffect", R"([{"system_effect":"burn","index":7,"buff_efx_image":"icon_fire"},
      {"system_effect":"plain","index":8}])"};
  const TableFile texts{"MessageData_StringTable", R"([{"StringKey":"20323","English":"{0}: {1}"},
      {"StringKey":"20324","English":"again after {0}"}])"};
  SlotSkillCard* card =
      app.Show(R"(<Panel><Copy of="SlotSkillCard"/></Panel>)")->Find("SlotSkillCard")->Get<SlotSkillCard>();
};
}  // namespace

TEST_F(SkillCardTest, ShowsItsState) {
  EXPECT_TRUE(Shows("emptySlotBG"));
  Set(Make<SkillShowData>(10, true));
  EXPECT_TRUE(Shows("cardIcon") && Shows("cardLockPanel") && Shows("bgLevel"));
  EXPECT_FALSE(Shows("emptySlotBG") || Shows("bgLeader") || Shows("cardSelect") || Shows("sliderCooltime"));
  EXPECT_EQ(app.TextOf("cardLevel"), "2/5");
  EXPECT_EQ(card->skillShowData->slotCard, card);

  // No step follows, because these two must not wait for the next drawing.
  card->SliderCooltime(0.5f);
  card->RemainTurn(2);
  EXPECT_TRUE(Shows("sliderCooltime") && Shows("bgRemainTurn")) << "at once";
  EXPECT_EQ(app.TextOf("textRemainTurn"), "2");

  card->isSelect(false);
  // The flag that asks for a drawing stays down when a value is set to what it was.
  EXPECT_FALSE(card->skillShowData->isUpdateSlot) << "nothing has changed";
  card->isSelect(true);
  card->isCardDisable(true);
  EXPECT_FALSE(Shows("cardSelect"));
  app.Step();
  EXPECT_TRUE(Shows("cardSelect") && Shows("cardDisable"));

  // The rest sign and the cooldown cover exclude each other: it stays hidden at 0.5 and appears
  // once the cover is set to 0.
  card->BossRaidSkillState(-1);
  card->UpdateCardData();
  EXPECT_FALSE(Shows("cardRest")) << "the cover says it already";
  card->SliderCooltime(0);
  card->UpdateCardData();
  EXPECT_TRUE(Shows("cardRest"));
  // The handler takes over the choice: it names skill 20, so skill 10 loses its mark although
  // isSelect(true) was called on it before.
  card->slotChoiceHandler = [](const Ptr<SkillShowData>& skill) { return skill->skillIndex == 20; };
  card->isShowLevel = false;
  card->UpdateCardData();
  EXPECT_FALSE(Shows("cardSelect") || Shows("bgLevel"));

  // Skill 30 qualifies for both signs, and the leader sign wins.
  Set(Make<SkillShowData>(30, false));
  EXPECT_TRUE(Shows("bgLeader"));
  EXPECT_FALSE(Shows("cardPassive"));
  Set(Make<SkillShowData>(99, false));
  EXPECT_TRUE(Shows("emptySlotBG")) << "no such skill";
  // No data hides the card's panel, while data for an unknown skill leaves an empty slot in view.
  Set(nullptr);
  EXPECT_FALSE(Shows("Card_Panel"));
}

TEST_F(SkillCardTest, ExplainsItself) {
  // The cooldown follows on a line of its own. Skill 40 has nothing to put before it, so its text
  // begins with the line break and has no stray colon.
  constexpr struct {
    std::int32_t skill;
    const char* text;
  } cases[] = {{10, "<color=#ff5050>Slash</color>: cuts\nagain after 3"},
               {20, "<color=#64c8ff>Guard</color>: helps"},
               {30, "Calm: rests"},
               {40, "\nagain after 2"},
               {0, ""}};
  for (const auto& [skill, text] : cases) {
    Set(skill ? Make<SkillShowData>(skill, false) : nullptr);
    EXPECT_EQ(card->TooltipItem()->Get_Text(), text);
  }
}

TEST_F(SkillCardTest, CanBeTappedUnlessDisabled) {
  std::int32_t tapped = 0;
  Set(Make<SkillShowData>(10, false));
  // No handler is set yet, so this tap must simply do nothing.
  app.Tap("cardButton");
  card->slotClickHandler = [&](const Ptr<SkillShowData>& skill) { tapped += skill->skillIndex; };
  app.Tap("cardButton");
  EXPECT_EQ(tapped, 10);
  // The tap after this comes without a step in between: the disabled state counts at once, even
  // before it is drawn. A tap let through would make the sum 20.
  card->isCardDisable(true);
  app.Tap("cardButton");
  EXPECT_EQ(tapped, 10);
}
