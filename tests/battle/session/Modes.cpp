// Every kind of battle, from its start request to the answer to its result.
#include "net/wire/PacketProtocol.h"
#include "support/BattleHarness.h"

namespace {
// The packet ids default to those of the explore stages, which the story, the dungeons and the
// tower share. The arena, the guild modes and the raid name their own pair, and a new mode with
// its own packets must do so too.
struct ModeCase {
  const char* name;
  std::int32_t stage;
  AreaModeType mode;
  PacketProtocol::ECLIENTINTER request = PacketProtocol::CI_ExploreStageResult;
  PacketProtocol::EINTERCLIENT answer = PacketProtocol::IC_ExploreStageResult;
};
class EveryMode : public testing::TestWithParam<ModeCase> {
 protected:
  EveryMode() { app.account.sTowerStageData->nTowerNormalFloor = 0; }  // a cleared floor sends no result
  std::ptrdiff_t ResultsSent() { return std::ranges::count(app.server.TakeRequests(), GetParam().request); }
  BattleHarness app;
};
}  // namespace

TEST_P(EveryMode, IsPlayedToItsAnswerAndPaidOnce) {
  std::vector<std::uint8_t> answer;
  // Used here only to listen: it keeps the fields of the result's answer so that the very same
  // bytes can be sent once more below.
  app.server.tamper = [&](std::int32_t id, const std::vector<std::uint8_t>& fields) {
    if (id == GetParam().answer) answer = fields;
  };
  const GameManager& battle = app.Begin({.stage = GetParam().stage});
  EXPECT_EQ(battle.m_eAreaModeType, GetParam().mode);
  // The outcome is noted before Finish, so that what the answer says can be compared with what the
  // battle itself decided.
  const _tagGAME_RESULT_TYPE sent = app.PlayToEnd().eResult;
  const BattleResultData& answered = app.Finish();
  EXPECT_EQ(answered.nStageIndex, GetParam().stage);
  EXPECT_EQ(answered.eResult, sent);
  EXPECT_EQ(ResultsSent(), 1);
  // The unfinished battle must be gone on both sides, from the player's data and from the account,
  // or it could be offered for resuming.
  EXPECT_EQ(BattleHarness::UserData::sLastBattleData->StageIndex, 0);
  EXPECT_EQ(app.account.sLastBattleData->StageIndex, 0);
  EXPECT_EQ(Clock::TimeScale(), 1);

  // Puts experience and the amounts of all items into one sum, so that a second payment of
  // whatever kind shows up as a difference.
  const auto wealth = [] {
    std::int64_t sum = BattleHarness::UserData::sCharacterData->PlayerExp;
    for (const auto& [isn, entry] : BattleHarness::UserData::dInventoryDatas->Datas) sum += entry->Amount;
    return sum;
  };
  const std::int64_t before = wealth();
  // OutPacket wants the type of a client's request, hence the cast, although the number is that of
  // an answer. Sent a second time, it must pay nothing.
  OutPacket again(static_cast<PacketProtocol::ECLIENTINTER>(GetParam().answer));
  again.EncodeBuffer(answer.data(), static_cast<std::uint32_t>(answer.size()));
  app.server.Push(again);
  app.Run(1);
  EXPECT_EQ(wealth(), before);
}

/// The server has paid when the line breaks: the result goes out again, and is answered as before.
TEST_P(EveryMode, LosesNoResultWithTheLine) {
  GameManager& battle = app.Begin({.stage = GetParam().stage, .isAutomatic = false});
  // In modes with several rounds a win would otherwise lead to the next round and send no result.
  battle.m_nCurrentRoundStage = battle.m_nLastRoundStage;
  app.server.Misbehave(PacketServer::Fault::CutOff);
  battle.EndGame(_tagGAME_RESULT_TYPE::WIN);
  ASSERT_TRUE(app.PlayUntil([&] { return app.Stack().IsSceneActive("OpTypedPopup"); }));
  // Still 0, because no answer has arrived, although the server has already dealt with the result.
  EXPECT_EQ(battle.sBattleResultData->nStageIndex, 0);
  // Read after the line broke, so the first payment is already contained in both amounts. If the
  // repeated result were paid again, the comparisons below would fail.
  const std::int32_t silver = app.account.Amount(_tagITEMID::SILVER), exp = app.account.sCharacterData->PlayerExp;
  app.Rest();
  app.Run(1);
  app.Tap("OpTypedPopup/Message/Yes");
  EXPECT_EQ(app.Finish().eResult, _tagGAME_RESULT_TYPE::WIN);
  // One result went out before the break and one after Yes. The account stays as it was, and the
  // player's experience catches up with it through the second answer.
  EXPECT_EQ(ResultsSent(), 2);
  EXPECT_EQ(app.account.Amount(_tagITEMID::SILVER), silver);
  EXPECT_EQ(app.account.sCharacterData->PlayerExp, exp);
  EXPECT_EQ(BattleHarness::UserData::sCharacterData->PlayerExp, exp);
}

INSTANTIATE_TEST_SUITE_P(
    Battle, EveryMode,
    testing::Values(ModeCase{"Story", 100101, AreaModeType::Explore},
                    ModeCase{"Runes", 200101, AreaModeType::RuneDungeon},
                    ModeCase{"Rift", 310101, AreaModeType::RiftDungeon},
                    ModeCase{"Awakening", 400101, AreaModeType::AwakenDungeon},
                    ModeCase{"Special", 900101, AreaModeType::SpecialDungeon},
                    ModeCase{"Tower", 500101, AreaModeType::TowerDungeon},
                    ModeCase{"Arena", 600100, AreaModeType::PVPDungeon, PacketProtocol::CI_Arena_Result,
                             PacketProtocol::IC_Arena_Result},
                    ModeCase{"GuildDungeon", 800101, AreaModeType::GuildDungeon, PacketProtocol::CI_GuildDungeonResult,
                             PacketProtocol::IC_GuildDungeonResult},
                    ModeCase{"GuildWar", 700100, AreaModeType::Guild_PVP_Dungeon, PacketProtocol::CI_GuildPVP_Result,
                             PacketProtocol::IC_GuildPVP_Result},
                    ModeCase{"Raid", 120101, AreaModeType::BossRaidDungeon, PacketProtocol::CI_BossRaid_Result,
                             PacketProtocol::IC_BossRaid_Result}),
    [](const auto& one) { return one.param.name; });
