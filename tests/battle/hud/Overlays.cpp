/*
 * Checks what floats above the units: health bars, effect icons, element hints, the bars of bosses
 * and the rising or sinking texts. Each test changes a unit's stats directly, lets the overlays
 * notice it in a later frame or calls their update, and reads the widgets. Many expectations are
 * taken in the middle of an animation, so the running times and the values belong together.
 */
#include "battle/hud/HudOnBoard.h"
#include "battle/view/hud/units/UIBossRaidUnitOverlay.h"
#include "battle/view/hud/units/UITextOverlayManager.h"
#include "battle/view/hud/units/UIUnitOverlay.h"
#include "battle/view/hud/units/UIUnitOverlayManager.h"
#include "cards/hero/SlotSkillCard.h"

using Overlays = HudOnBoard;
static UIUnitOverlayManager& OverlayLayer() { return *UIUnitOverlayManager::GetInstance(); }

TEST_F(Overlays, ABlowLeavesATrailAndAHealGrowsWhateverElseTheOverlayDoes) {
  PlayerBase& hero = Named(Hero());
  // Full health is 10000 here, as 5000 shows as 0.5, so the bar starts at 0.8.
  Stats(hero).m_nCurHP = 8000;
  OverlayLayer().OnGameStart(true);
  app.Step();

  Stats(hero).m_nCurHP = 5000;
  // The bar itself drops at once, while the trail is about halfway from 0.8 to 0.5, at 0.65. The
  // message is drawn at that moment to show that it doesn't stop the trail.
  app.Run(0.35f);
  EXPECT_FLOAT_EQ(ValueOf("sliderHP"), 0.5f);
  EXPECT_NEAR(ValueOf("smoothSliderHP"), 0.65f, 0.02f);
  OverlayLayer().DrawUnitMessage(&hero, "Out of reach");
  app.Run(0.4f);
  EXPECT_FLOAT_EQ(ValueOf("smoothSliderHP"), 0.5f);

  Stats(hero).m_nCurHP = 9000;
  // A heal moves the bar itself: 0.7 is halfway from 0.5 to 0.9. Hiding the overlay then cuts the
  // animation short, and once shown again the bar must stand at its final value after one frame.
  app.Run(0.35f);
  EXPECT_NEAR(ValueOf("sliderHP"), 0.7f, 0.02f);
  OverlayLayer().ShowUnitOverlay(false);
  OverlayLayer().ShowUnitOverlay(true);
  app.Step();
  EXPECT_FLOAT_EQ(ValueOf("sliderHP"), 0.9f);

  OverlayLayer().DeadUnit(&hero);
  EXPECT_FALSE(OverlayLayer().object->Find<UIUnitOverlay>());
}

TEST_F(Overlays, ALineMarksEachThousand) {
  PlayerBase& hero = Named(Hero());
  OverlayLayer().OnGameStart(true);
  // The holder is reused, so each case also proves that the lines of the one before are gone. A
  // bar of 1000 gets no line, 3000 gets one at its very end too, and 500000 gets none instead of
  // 500.
  for (const auto& [health, lines] : {std::pair{1000, 0}, {2500, 2}, {3000, 3}, {500000, 0}}) {
    Stats(hero).m_nBasicHP = Stats(hero).m_nInitHP = Stats(hero).m_nCurHP = health;
    app.Step();
    const Object* holder = app.At("m_lHPBarLine");
    ASSERT_EQ(holder->ChildCount(), lines) << health;
    // The second line stands for 2000 of 2500, which is 0.8 of the width.
    if (health == 2500) EXPECT_FLOAT_EQ(holder->Child(1)->AnchoredPosition().x, 0.8f * holder->Size().x);
  }
}

TEST_F(Overlays, EffectsShowTheirTurnsAndAProvokedUnitItsProvoker) {
  PlayerBase &hero = Named(Hero()), &enemy = Named(Enemy(), 2001);
  OverlayLayer().AddNewUnit(&hero);
  Give(hero, "H_atk_up_mul", 20, 3);
  // The state holds the slot number of the provoker, by which the overlay finds the unit whose
  // icon it shows.
  Stats(hero).m_nState_provoke = enemy.m_nInitSlot;
  hero.m_sUIUnitOverlay->UpdateBuffIcon();
  EXPECT_EQ(CountShown(app.At("UIUnitOverlay/Effects")->Children()), 1);
  EXPECT_EQ(SpriteOf("UIUnitOverlay/BuffIcon/Image"), "effect_atk_up");
  EXPECT_EQ(app.TextOf("UIUnitOverlay/BuffIcon/Text"), "3");
  // Takes off more than the three turns the effect was given; the text must stop at 1 and not show
  // zero or less.
  hero.AddBuffCoolTime(1, -4);
  hero.m_sUIUnitOverlay->UpdateBuffIcon();
  EXPECT_EQ(app.TextOf("UIUnitOverlay/BuffIcon/Text"), "1") << "it lasts until his turn ends";
  EXPECT_EQ(SpriteOf("ProvokeIcon"), enemy.m_sHeroData->GetHeroIcon());
}

TEST_F(Overlays, OnlyEnemiesGetACaptionAndOnlyWhenTheElementMatters) {
  using enum ElementRelationType;
  PlayerBase &hero = Named(Hero()), &enemy = Named(Enemy());
  OverlayLayer().OnGameStart(true);
  const struct {
    PlayerBase* target;
    ElementRelationType relation;
    const char* arrow;
    bool hasCaption;
  } cases[] = {{&enemy, ADVANTAGEOUS, "arrow_be_good", true},
               {&enemy, PENALTY, "arrow_be_bad", true},
               {&enemy, DRAW, "arrow_be_equal", false},
               {&hero, ADVANTAGEOUS, "arrow_be_good", false}};
  for (const auto& c : cases) {
    // The same enemy serves three cases, so the hint of the previous one has to be cleared first.
    OverlayLayer().ClearElementRelationIcon();
    OverlayLayer().ShowElementRelationIcon(c.relation, {c.target});
    const Object* overlay = c.target->m_sUIUnitOverlay->object;
    EXPECT_EQ(overlay->Find<Image>("ElementRelationIcon")->SpriteName(), c.arrow);
    // The arrow is set for every relation and side, but the caption needs both an enemy and a
    // relation other than a draw.
    EXPECT_EQ(overlay->Find("ElementRelationInfo")->Active(), c.hasCaption) << c.arrow;
  }
}

TEST_F(Overlays, ARaidBossLosesItsLinesOneByOne) {
  PlayerBase& boss = Named(Enemy());
  boss.m_bBoss = Stats(boss).m_bossRaid = true;
  // With 1000 health to a line, 2500 makes two full lines and a half one on top. That is blue at
  // 0.5, with purple as the next line beneath.
  Stats(boss).m_nMax_Single_bossRaid_Value = 1000;
  Stats(boss).m_nCurHP = 2500;
  OverlayLayer().OnGameStart(true);
  const UIBossRaidUnitOverlay& bar = *boss.m_sUIBossRaidUnitOverlay;
  const auto looks = [&] {
    const auto colour = [](const Image* line) {
      return line->ActiveAndEnabled() ? Replace(line->SpriteName(), "bg_gague_boss2_", "") : "none";
    };
    // Sums up the bar as its value, the colour of the line being emptied and that of the line
    // below, with "none" for a hidden line.
    return Format("{0:F1} {1} on {2}", bar.sliderHP->Value(), colour(bar.m_imgCurrentHP), colour(bar.m_imgNextHP));
  };
  app.Step();
  EXPECT_EQ(looks(), "0.5 blue on purple");
  Stats(boss).m_nCurHP = 1200;
  app.Run(0.1f);
  EXPECT_EQ(looks(), "1.0 blue on purple");
  // The bar passes from line to line in steps: after 0.1 seconds it is still blue, and by 0.4 it
  // rests in the purple line at 0.2, for the 200 above the last thousand.
  app.Run(0.3f);
  EXPECT_EQ(looks(), "0.2 purple on red");
  // An exact multiple counts as a full line: 2000 is purple at 1.0 and not an empty blue. At zero
  // both lines are hidden.
  for (const auto& [health, atRest] : {std::pair{2000, "1.0 purple on red"}, {0, "0.0 none on none"}}) {
    Stats(boss).m_nCurHP = health;
    app.Run(0.8f);
    EXPECT_EQ(looks(), atRest);
  }
}

TEST_F(Overlays, ASealedBossKeepsOnlyItsFirstSkill) {
  PlayerBase& boss = Named(Enemy());
  boss.m_bBoss = true;
  Teach(boss, Blow());
  Teach(boss, Blow());
  boss.m_lSkillData[1].nRemainTurn = 2;
  OverlayLayer().OnGameStart(true);
  const Hud::SkillCards& cards = boss.m_sUIBossUnitOverlay->m_aBossUnitSkill;
  EXPECT_EQ(cards[1]->RemainTurn(), 2);
  // The seal leaves the first card ready, disables the second and clears its countdown of 2. The
  // third card stays hidden because the boss knows two skills.
  Stats(boss).m_nState_no_skilluse = 1;
  app.Step();
  EXPECT_TRUE(Hud::IsSkillCardReady(*cards[0]));
  EXPECT_TRUE(cards[1]->isCardDisable());
  EXPECT_EQ(cards[1]->RemainTurn(), 0);
  EXPECT_FALSE(cards[2]->object->Active());
}

TEST_F(Overlays, TextsRiseOrSinkAndAreFreeAgainEvenWhenTheirLayerIsHidden) {
  UITextOverlayManager& texts = *UITextOverlayManager::instance;
  const auto shown = [&] { return texts.object->FindAll<Text>(Search::ActiveOnly); };
  for (const auto& [type, rises] : {std::pair{IngameTextType::DAMAGE, true}, {IngameTextType::DEBUFF_DAMAGE, false}}) {
    // The text waits 0.2 seconds, so nothing shows at 0.15 and it is there at 0.25. It moves until
    // it disappears, at the latest 1.15 seconds after the call.
    texts.drawIngameText(0.2f, {6, 0, 2}, "120", type);
    app.Run(0.15f);
    EXPECT_TRUE(shown().empty());
    app.Run(0.1f);
    const Object* number = shown().at(0)->object;
    const float from = number->AnchoredPosition().y;
    app.Run(0.4f);
    EXPECT_EQ(number->AnchoredPosition().y > from, rises);
    app.Run(0.5f);
    EXPECT_TRUE(shown().empty());
  }

  for (int round = 0; round < 2; ++round) {
    for (int i = 0; i < 11; ++i) texts.drawIngameText(0, {}, "", IngameTextType::HEAL);
    app.Run(0.1f);
    EXPECT_EQ(shown().size(), 11u);
    // Hiding the layer in mid-flight must free its texts at once. Otherwise the second round would
    // find none to reuse and the list would grow past eleven.
    texts.object->SetActive(false);
    texts.object->SetActive(true);
    EXPECT_TRUE(shown().empty());
  }
  EXPECT_EQ(texts.textOverlayList.size(), 11u);
}
