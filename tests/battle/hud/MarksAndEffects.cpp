/*
 * Checks what the battle draws on and above the tiles: range marks, skill effects, walking dust
 * and item drops. The marks and effects come from two shared managers that keep their objects and
 * switch them on and off. The tests therefore count active objects or look into the pools after
 * letting time pass. Several steps build on what the previous one left behind, so their order
 * within a test matters.
 */
#include "battle/hud/HudOnBoard.h"
#include "battle/view/scene/FX_VFX_Resource.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/Particles.h"

using MarksAndEffects = HudOnBoard;

TEST_F(MarksAndEffects, ReachIsMarkedByTheKindOfSkillAndByWhoStandsThere) {
  const OverlayManager& marks = *OverlayManager::Instance;
  PlayerBase& enemy = Enemy(0, 1);
  // One of these 25 tiles holds the enemy, so the marks split into 24 for free tiles and 1 for an
  // occupied tile.
  const HexList tiles(map->Tiles().begin(), map->Tiles().begin() + 25);
  OverlayManager::ShowAttackIndicator(tiles, SkillType::Debuff);
  EXPECT_EQ(CountShown(marks.m_lAttackIndicatorList), 24);
  EXPECT_EQ(CountShown(marks.m_lAttackInHexUnitIndicatorList), 1);
  EXPECT_TRUE(marks.GetTargetInRangeEnable());

  // The target mark is set before the clearing to prove that it outlives it, while the range marks
  // and the in-range flag do not.
  OverlayManager::ShowAttackTargetIndicator({tiles[1]}, SkillType::Attack);
  OverlayManager::ClearAllOverlay();
  EXPECT_EQ(CountShown(marks.m_lAttackIndicatorList), 0);
  EXPECT_EQ(CountShown(marks.m_lAttackTargetIndicatorList), 1);
  EXPECT_FALSE(marks.GetTargetInRangeEnable());

  OverlayManager::ShowMoveableIndicator(tiles);
  EXPECT_EQ(CountShown(marks.m_lMoveableIndicatorList), 25);
  // Here the units count and not the tiles: 25 tiles with two targets give two marks.
  OverlayManager::ShowPreAttackIndicator(tiles, {&enemy, &Enemy(1, 1)});
  EXPECT_EQ(CountShown(marks.m_lPreMainTargetAttackIndicatorList), 2);

  // Of the three entries, the tile with an inactive object and the null one are skipped, which
  // leaves one mark. A summon is marked from the buff list.
  tiles[3]->object->SetActive(false);
  OverlayManager::ShowAttackIndicator({tiles[2], tiles[3], nullptr}, SkillType::Summon);
  EXPECT_EQ(CountShown(marks.m_lBuffIndicatorList), 1);
}

TEST_F(MarksAndEffects, CopiesAreReusedAndThoseLostWithTheirUnitAreReplaced) {
  constexpr int spell = 5;
  SkillEffectManager& effects = *SkillEffectManager::GetInstance();
  const SkillEffectManager::Pool& pool = effects.m_lMySkillEffectManager;
  const int skill = Blow();
  PlayerBase &first = Named(Hero()), &second = Named(Hero(2, 2));
  // The second call comes while the first copy is still playing and so needs a copy of its own.
  // After 1.5 seconds the third call finds a free one, which keeps the pool at two.
  effects.AttackerSkillEffect(skill, &first, spell, false);
  effects.AttackerSkillEffect(skill, &first, spell, false);
  app.Run(1.5f);
  effects.AttackerSkillEffect(skill, &first, spell, false);
  ASSERT_EQ(pool.size(), 2u);
  EXPECT_TRUE(pool[0].sGameObject->Active());

  // Both copies go down with the first unit's object. The next call must drop their dead entries
  // before adding its own, so the pool shrinks from two to one.
  Object::DestroyNow(first.object);
  Stats(second).m_eHeroElement = eHeroElement::FIRE;
  effects.AttackerSkillEffect(skill, &second, spell, false);
  ASSERT_EQ(pool.size(), 1u);
  EXPECT_EQ(pool[0].sGameObject->Parent(), second.object);
  // The copy is tinted by the attacker's element: fire needs more than twice as much red as blue.
  const Color color = pool[0].sGameObject->Find<SpriteRenderer>()->color;
  EXPECT_GT(color.r, 2 * color.b);

  EXPECT_FALSE(effects.GetBullet("Ef_Unknown", {}, {}));
}

TEST_F(MarksAndEffects, DustLingersAndStaysWhenTheUnitWalksOn) {
  SkillEffectManager& effects = *SkillEffectManager::GetInstance();
  PlayerBase& hero = Named(Hero());
  effects.Start(effects.showDustEffect(true, &hero));
  // In the first pass the unit is walking again when the delay runs out, so the dust stays. In the
  // second it stands idle, and the dust goes between 0.5 and 0.7 seconds after the call.
  for (const ACT act : {ACT::MOVEING, ACT::IDLE}) {
    effects.Start(effects.showDustEffect(false, &hero));
    hero.m_sAct = act;
    app.Run(0.5f);
    EXPECT_TRUE(hero.object->Find("VFX_MoveDust"));
    app.Run(0.2f);
  }
  EXPECT_FALSE(hero.object->Find("VFX_MoveDust"));
}

TEST_F(MarksAndEffects, DropsArePickedUpAndTellTheirAmountsUntilTheBattleIsDecided) {
  SkillEffectManager& effects = *SkillEffectManager::GetInstance();
  PlayerBase& fallen = Named(Enemy());
  const auto pickedUp = [&] {
    // Only the two amounts above zero, 150 and 2, give a drop. Each drop is followed by a pick-up
    // effect, whose name and text are collected once the drops are gone.
    effects.ResouceGroupEffect("ItemDrop_Group", &fallen, {0, 0, 150, 0, 2});
    EXPECT_EQ(effects.object->FindAll<FX_VFX_Resource>(Search::ActiveOnly).size(), 2u);
    app.RunUntil([&] { return !effects.object->Find<FX_VFX_Resource>(Search::ActiveOnly); });
    std::string told;
    for (const FX_VFX_Resource_Get* pickUp : effects.object->FindAll<FX_VFX_Resource_Get>(Search::ActiveOnly))
      told += pickUp->object->Name() + pickUp->object->Find<WorldText>()->text + " ";
    app.Run(3);
    EXPECT_EQ(CountShown(effects.object->Children()), 0);
    return told;
  };
  EXPECT_EQ(pickedUp(), "ItemGet_Coin+150 ItemGet_AP+2 ");
  // With this flag set the drops still fly and are picked up, but their texts stay empty.
  units->m_bDirectCallCheckEndGame = true;
  EXPECT_EQ(pickedUp(), "ItemGet_Coin ItemGet_AP ");
}

TEST_F(MarksAndEffects, EveryEffectOfAMomentHidesItself) {
  const char* passing[] = {"Ef_Cut",
                           "Ef_Smash",
                           "Ef_Cast",
                           "Ef_Fire",
                           "Ef_Dark",
                           "Ef_Light",
                           "Ef_Heal",
                           "Ef_Shield",
                           "Ef_Buff",
                           "Ef_Debuff",
                           "Ef_Buff_Recovery",
                           "Ef_Buff_OneMore",
                           "Ef_Buff_Dispell_new",
                           "KX_Buff_Shield",
                           "Ef_Summon_Monster",
                           "Ef_Cutscene",
                           "hexguard3",
                           "hexbrake3"};
  const char* lasting[] = {"Ef_guard_shield",     "Ef_Debuff_Sleep", "KX_Debuff_Stun",
                           "Ef_Debuff_Restraint", "Ef_stealth",      "VFX_TargetAtk"};
  SkillEffectManager& effects = *SkillEffectManager::GetInstance();
  int place = 0;
  const auto show = [&](const char* name) {
    // Spreads the effects eight to a row on every second row, so that they don't cover each other
    // in the picture: number 17 gets the coordinates 1 and 4.
    effects.SummonSKillEffect(name, map->GetHex(place % 8, place / 8 * 2));
    ++place;
  };
  std::ranges::for_each(passing, show);
  std::ranges::for_each(lasting, show);
  app.Run(0.2f);
  app.Picture("BattleEffects");
  app.Run(2);
  // After 2.2 seconds the passing effects must have hidden themselves, so just the lasting ones
  // are counted. An effect added to either list is covered without changing this number.
  EXPECT_EQ(CountShown(effects.object->Children()), std::ssize(lasting));
}
