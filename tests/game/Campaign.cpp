#include <cstdio>

#include "data/item/DataItem_Item.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/requests/Mail.h"
#include "net/requests/Rune.h"
#include "net/requests/Summon.h"
#include "support/BattleHarness.h"

// A new player who lets every battle play itself, and between them does the obvious with what he has earned. Prints the
// table of his tries and turns: the place to look after a change of monsters, heroes or rewards.

namespace {
class Campaign : public testing::Test {
 protected:
  Campaign() {
    Random::Seed(1);
    account.Resign();
    account.isRegistered = true;
    app.Login();
    Ask([] { Net::SendPacket_MailTakeGiftAll(); });
  }

  void Ask(const std::function<void()>& send) {
    app.Step(1.1f);
    send();
    app.Await([] { return !NetworkManager::m_clientSocket.IsAwaited(); });
    app.Step();
  }

  /// The six who came first.
  std::vector<std::int32_t> Team() const {
    std::vector<Ptr<HeroData>> heroes;
    for (const auto& [hsn, hero] : account.dHeroDatas->Datas) heroes.push_back(hero);
    std::vector<std::int32_t> team;
    for (std::size_t i = 0; i < heroes.size() && i < 6; ++i) team.push_back(heroes[i]->HSN);
    return team;
  }

  /// With the crystals of his welcome, until he has a full team.
  void Summon() {
    constexpr std::int32_t byCrystals = 1;
    for (int missing = 6 - static_cast<int>(Team().size()); missing > 0; --missing)
      Ask([] { Net::SendPacket_HeroGacha(byCrystals, 1, false); });
    ASSERT_EQ(Team().size(), 6u);
  }

  /// Each rune goes to the first of the team whose place for it is empty; then one step for each, while silver lasts.
  void FitRunes() {
    constexpr std::int32_t spare = 20000, safeLevel = 9;
    for (const auto& [isn, entry] :
         std::vector(account.dInventoryDatas->Datas.begin(), account.dInventoryDatas->Datas.end())) {
      const auto item = DataItem_Item::Instance()->GetResource(entry->ItemID);
      if (!item || item->excelData.type != static_cast<std::int32_t>(_tagITEMTYPE::RUNE)) continue;
      for (const std::int32_t hsn : Team()) {
        if (account.Hero(hsn)->dRuneDatas->Datas.Has(item->excelData.equipSlot)) continue;
        Ask([&] { Net::SendPacket_RuneEquip(hsn, isn, entry->ItemID, 0, 0); });
        break;
      }
    }
    for (const std::int32_t hsn : Team())
      for (std::int32_t slot = 1; slot <= 6; ++slot) {
        const Ptr<RuneData>* rune = account.Hero(hsn)->dRuneDatas->Datas.Find(slot);
        if (rune && (*rune)->RuneLevel < safeLevel && account.Amount(_tagITEMID::SILVER) > spare)
          Ask([&] { Net::SendPacket_HeroRuneUpgrade(hsn, slot); });
      }
  }

  bool Wins(std::int32_t stage) {
    Clock::SetUtc(Clock::UtcSeconds() + 3600);  // action points come back
    app.Open({.stage = stage, .deck = Team(), .seed = ++fights});
    app.PlayUntil([this] {
      if (app.Stack().IsSceneActive("KxGamePopup_Story")) app.Stack().GetController("KxGamePopup_Story")->OnKeyBack();
      return app.Battle().GetGamePlayerStatus() != GamePlayStutas::NoTouch;
    });
    const auto isOver = [this] {
      constexpr const char* lesson = "KxGamePopup_IngameTutorial_New";
      if (app.Stack().IsSceneActive(lesson) && !app.Stack().m_IsBusy())
        app.Stack().GetController(lesson)->Call("OnSkipButton");
      return app.Battle().m_sBattleResultData->nRound != 0;
    };
    app.PlayUntil(isOver, 600);
    const BattleResultData& result = app.Finish();
    turns = result.nMyUseTurnCount;
    const bool isWon = result.eResult == _tagGAME_RESULT_TYPE::WIN;
    FitRunes();
    return isWon;
  }

  BattleHarness app;
  Account& account = app.account;
  std::uint64_t fights = 0;
  std::int32_t turns = 0;
};
}  // namespace

TEST_F(Campaign, ANewPlayerGetsThroughTheStory) {
  constexpr int mostTries = 15;
  int losses = 0;
  std::printf("stage   tries turns level\n");
  for (std::int32_t stage = 100100, before = 0; stage > 0;) {
    int tries = 1;
    for (; !Wins(stage); ++tries, ++losses) {
      ASSERT_LT(tries, mostTries) << "no way through " << stage;
      if (before > 0) Wins(before);  // back one stage, to grow
    }
    std::printf("%d %5d %5d %5d\n", stage, tries, turns, account.Hero(Team()[0])->Level);
    std::fflush(stdout);
    if (stage == 100101) Summon();
    before = std::exchange(stage, DataStage_StageBase::Instance()->GetResource(stage)->excelData.next_stage);
  }
  EXPECT_TRUE(account.dStageClearGrades->GetData(100706));
  EXPECT_GE(losses, 2) << "too easy";
}
