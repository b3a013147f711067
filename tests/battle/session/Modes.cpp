// Every kind of battle, from its start request to the answer to its result.
#include "support/BattleHarness.h"

namespace {
struct ModeCase {
  const char* name;
  std::int32_t stage;
  AreaModeType mode;
};
class EveryMode : public testing::TestWithParam<ModeCase> {};
}  // namespace

TEST_P(EveryMode, IsPlayedToItsAnswer) {
  BattleHarness app;
  GameManager& battle = app.Begin({.stage = GetParam().stage});
  EXPECT_EQ(battle.m_eAreaModeType, GetParam().mode);
  const _tagGAME_RESULT_TYPE sent = app.PlayToEnd().eResult;
  const BattleResultData& answered = app.Finish();
  EXPECT_EQ(answered.nStageIndex, GetParam().stage);
  EXPECT_EQ(answered.eResult, sent);
  EXPECT_EQ(BattleHarness::UserData::sLastBattleData->StageIndex, 0);
  EXPECT_EQ(app.account.sLastBattleData->StageIndex, 0);
  EXPECT_EQ(Clock::TimeScale(), 1);
}

INSTANTIATE_TEST_SUITE_P(Battle, EveryMode,
                         testing::Values(ModeCase{"Story", 100101, AreaModeType::Explore},
                                         ModeCase{"Runes", 200101, AreaModeType::RuneDungeon},
                                         ModeCase{"Rift", 310101, AreaModeType::RiftDungeon},
                                         ModeCase{"Awakening", 400101, AreaModeType::AwakenDungeon},
                                         ModeCase{"Special", 900101, AreaModeType::SpecialDungeon},
                                         ModeCase{"Tower", 500101, AreaModeType::TowerDungeon},
                                         ModeCase{"Arena", 600100, AreaModeType::PVPDungeon},
                                         ModeCase{"GuildDungeon", 800101, AreaModeType::GuildDungeon},
                                         ModeCase{"GuildWar", 700100, AreaModeType::Guild_PVP_Dungeon},
                                         ModeCase{"Raid", 120101, AreaModeType::BossRaidDungeon}),
                         [](const auto& one) { return one.param.name; });
