// The raid's boss: his entrance, his parts and what he summons.
#include "battle/view/scene/InGameCameraControl.h"
#include "data/hero/DataHero_SkillBase.h"
#include "support/BattleHarness.h"

TEST(RaidBoss, EntersWithACutSceneAndHasHisPartsAboutHim) {
  BattleHarness app;
  app.Open({.stage = 120101, .isAutomatic = false});
  const Camera* const usual = InGameManager::Instance()->gameCameraMain;
  ASSERT_TRUE(app.PlayUntil([&] { return Camera::Main() != usual; }));
  app.Run(0.6f);
  app.Picture("raid_entrance");
  ASSERT_TRUE(app.PlayUntil([&] { return app.Battle().GetGamePlayerStatus() == GamePlayStutas::Arrange; }));
  EXPECT_EQ(Camera::Main(), usual);

  const PlayerBase* const boss = app.Units().GetBossRaid();
  std::set<const Hex*> taken = {boss->m_sCurHex.Get()};
  for (const Ref<PlayerBase>& unit : app.Units().m_lPlayers)
    if (unit->IsRaidPart()) EXPECT_TRUE(unit->m_sCurHex && taken.insert(unit->m_sCurHex.Get()).second);
  EXPECT_GT(taken.size(), 1u);
}

TEST(RaidBoss, SummonsNoMoreThanHisSkillAllows) {
  BattleHarness app;
  app.Begin({.stage = 120101, .isAutomatic = false});
  const auto twoOfAtMostFour = DataHero_SkillBase::Instance()->GetResource(220140);
  for (std::int32_t row = 1; row <= 5; ++row) app.Board().m_lAttackTargetHexs.emplace_back(app.Board().GetHex(4, row));
  for (const std::int32_t alive : {2, 4, 4}) {
    app.Units().CreateSummonMonster(app.Units().GetBossRaid(), twoOfAtMostFour);
    EXPECT_EQ(app.Units().GetLiveSummonHeroCount(), alive);
  }
}
