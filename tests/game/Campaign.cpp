#include <cstdio>
#include <stdexcept>

#include "data/hero/MaterialHeroes.h"
#include "data/item/DataItem_Item.h"
#include "data/stage/DataStage_StageBase.h"
#include "game/month/FreePlayer.h"
#include "net/requests/Mail.h"
#include "net/requests/Rune.h"
#include "net/requests/Summon.h"
#include "support/BattleHarness.h"

// New players who let every battle play itself. One thinks of nothing: the heroes who came first, and the first rune
// that fits. Another looks at the enemies before he chooses, feeds and equips his team. The third does only what the
// defeats advise. Prints the table of their tries and turns: the place to look after a change of monsters, heroes or
// rewards. TEST_SEED=2 gives them other heroes.

namespace {
class Story {
 public:
  Story() {
    account.Resign();
    account.isRegistered = true;
    app.Login();
    Ask([] { Net::SendPacket_MailTakeGiftAll(); });
  }

  /// How often he had lost by the end of each chapter.
  using Losses = std::vector<int>;

  Losses PlayWithoutThought() {
    return PlayStory([this](std::int32_t stage) {
      const bool isWon = Wins(stage, Team());
      if (stage == 100101 && isWon) Summon();
      FitRunes();
      RaiseRunes();
      return isWon;
    });
  }

  /// The first three chapters. One place of his team stays empty.
  Losses PlayByAdvice() {
    constexpr std::int32_t lastStage = 100306;
    teamSize = 5;
    const auto play = [this](std::int32_t stage) {
      const bool isWon = Wins(stage, Team());
      if (stage == 100101 && isWon) Summon();
      FitRunes();
      if (!isWon) RaiseFirstRune();
      return isWon;
    };
    return PlayStory(play, lastStage);
  }

  Losses PlayWithThought() {
    FreePlayer player(account);
    return PlayStory([&](std::int32_t stage) {
      if (player.HasCleared(100101)) {
        player.TakeGifts();
        player.SummonHeroes();
      }
      player.ChooseAgainst(stage);
      player.Grow();
      app.Login();
      const std::int32_t places = DataStage_StageBase::Instance()->GetResource(stage)->excelData.deck_slotcount;
      return Wins(stage, player.Team(places > 0 ? static_cast<std::size_t>(places) : 6));
    });
  }

 private:
  void Ask(const std::function<void()>& send) {
    app.Step(1.1f);
    send();
    app.Await([] { return !NetworkManager::m_clientSocket.IsAwaited(); });
    app.Step();
  }

  /// Those who came first and can fight.
  std::vector<std::int32_t> Team() const {
    std::vector<std::int32_t> team;
    for (const auto& [hsn, hero] : account.dHeroDatas->Datas)
      if (team.size() < teamSize &&
          SkillFairyOf(DataHero_HeroBase::Instance()->GetResource(hero->HeroID)) == SkillFairy::None)
        team.push_back(hsn);
    return team;
  }

  /// With the crystals of his welcome, until he has a full team.
  void Summon() {
    constexpr std::int32_t byCrystals = 1;
    for (std::size_t missing = teamSize - Team().size(); missing > 0; --missing)
      Ask([] { Net::SendPacket_HeroGacha(byCrystals, 1, false); });
    ASSERT_EQ(Team().size(), teamSize);
  }

  /// Each rune goes to the first of the team whose place for it is empty.
  void FitRunes() {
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
  }

  std::int32_t LevelOfRune(std::int32_t hsn, std::int32_t slot) const {
    const Ptr<RuneData>* const rune = account.Hero(hsn)->dRuneDatas->Datas.Find(slot);
    return rune ? (*rune)->RuneLevel : safeLevel;
  }

  /// One step for each, while silver lasts.
  void RaiseRunes() {
    constexpr std::int32_t spare = 20000;
    for (const std::int32_t hsn : Team())
      for (std::int32_t slot = 1; slot <= 6; ++slot)
        if (LevelOfRune(hsn, slot) < safeLevel && account.Amount(_tagITEMID::SILVER) > spare)
          Ask([&] { Net::SendPacket_HeroRuneUpgrade(hsn, slot); });
  }

  /// As "Level up runes" leads to it, by "Repeat".
  void RaiseFirstRune() {
    constexpr int mostSteps = 20;
    for (const std::int32_t hsn : Team())
      for (std::int32_t slot = 1; slot <= 6; ++slot) {
        if (LevelOfRune(hsn, slot) >= safeLevel) continue;
        for (int step = 0; step < mostSteps && LevelOfRune(hsn, slot) < safeLevel; ++step)
          Ask([&] { Net::SendPacket_HeroRuneUpgrade(hsn, slot); });
        return;
      }
  }

  bool Wins(std::int32_t stage, const std::vector<std::int32_t>& team) {
    Clock::SetUtc(Clock::UtcSeconds() + 3600);  // action points come back
    app.Open({.stage = stage, .deck = team, .seed = ++fights});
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
    level = account.Hero(team[0])->Level;
    return result.eResult == _tagGAME_RESULT_TYPE::WIN;
  }

  Losses PlayStory(const std::function<bool(std::int32_t)>& wins, std::int32_t lastStage = 0) {
    constexpr int mostTries = 10;
    Losses losses;
    std::printf("stage   tries turns level\n");
    for (std::int32_t stage = 100100, before = 0, lost = 0; stage > 0;) {
      int tries = 1;
      for (; !wins(stage); ++tries, ++lost) {
        if (tries == mostTries) throw std::runtime_error(Format("no way through {0}", stage));
        if (before > 0) wins(before);  // back one stage, to grow
      }
      std::printf("%d %5d %5d %5d\n", stage, tries, turns, level);
      std::fflush(stdout);
      const auto row = DataStage_StageBase::Instance()->GetResource(stage);
      if (row->excelData.stage_cleartype == 1) losses.push_back(lost);
      if (stage == lastStage) break;
      before = std::exchange(stage, row->excelData.next_stage);
    }
    return losses;
  }

  static constexpr std::int32_t safeLevel = 9;  // up to which a rune's rise hardly ever fails

  BattleHarness app;
  Account& account = app.account;
  std::size_t teamSize = 6;
  std::uint64_t fights = 0;
  std::int32_t turns = 0, level = 0;  // of the last fight, and of its first hero
};
}  // namespace

TEST(Campaign, StopsWhoThinksOfNothingAndThinkingPaysInEachChapter) {
  const Story::Losses passive = Story().PlayWithoutThought();
  const Story::Losses thoughtful = Story().PlayWithThought();
  ASSERT_EQ(passive.size(), 7u);
  constexpr std::size_t second = 1;  // in the first there is hardly anything to choose from
  for (std::size_t chapter = second; chapter < passive.size(); ++chapter)
    EXPECT_LE(thoughtful.at(chapter), passive[chapter]) << "battles lost by the end of chapter " << chapter + 1;
  EXPECT_GE(passive.back(), 5) << "too easy";
  EXPECT_LE(thoughtful.back(), 9) << "thinking doesn't pay";
}

TEST(Campaign, IsNoWallForWhoOnlyDoesWhatDefeatsAdvise) {
  constexpr int most = 12;  // in three chapters
  EXPECT_LE(Story().PlayByAdvice().back(), most);
}
