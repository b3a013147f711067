// The modes beside the story, each at its beginning and its end, against parties as players have them. The battles play
// themselves. Prints how each went: the place to look after a change of monsters or of a stage's strength.
#include <cstdio>

#include "data/hero/DataHero_HeroBase.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "support/BattleHarness.h"

namespace {
// A stage is tried with a party of one of these. A `runeStars` of 0 leaves the rune places empty,
// and then `runeLevel` isn't read.
struct Party {
  std::int32_t starGrade;  // at least
  std::int32_t level, runeStars, runeLevel;
  bool isAwakened = false;
};
// The levels are those that Campaign prints.
constexpr Party newcomer{3, 4, 0, 0}, afterDeepwood{3, 24, 3, 6}, afterStory{3, 40, 3, 9},
    fullyGrown{6, 70, 5, 15, true};

class Balance : public testing::Test {
 protected:
  Balance() {
    account.Resign();
    account.isRegistered = true;
  }

  // Adds six new heroes at each call; those of earlier calls stay in the account, and only the
  // returned HSNs say who fights. A hero born with more stars than the party asks for keeps them.
  std::vector<std::int32_t> Raise(const Party& party) {
    constexpr std::int32_t firstSet = 10100, places = 6;
    std::vector<std::int32_t> deck;
    for (const std::int32_t id : {1001, 1002, 1003, 1005, 1004, 1006}) {
      const std::int32_t born = DataHero_HeroBase::Instance()->GetResource(id)->excelData.stargrade;
      const Ptr<HeroData> hero = account.AddHero(id, std::max(born, party.starGrade), party.level);
      hero->Awaken = party.isAwakened;
      // A rune's id is put together from set, place and stars: place 2 with 3 stars is 10100 + 20
      // + 3 = 10123.
      for (std::int32_t place = 1; party.runeStars > 0 && place <= places; ++place)
        hero->dRuneDatas->Datas.Set(place, account.NewRune(firstSet + place * 10 + party.runeStars, party.runeLevel));
      deck.push_back(hero->HSN);
    }
    return deck;
  }

  bool Wins(std::int32_t stage, const Party& party) {
    const std::vector<std::int32_t> deck = Raise(party);
    const auto area = DataStage_AreaBase::Instance()->GetResource(
        DataStage_StageBase::Instance()->GetResource(stage)->excelData.area);
    TowerStageData& tower = *account.sTowerStageData;
    // Makes the stage the next one to climb, by its distance from the area's first. Where an area
    // starts at 200101, stage 200110 sets both floors to 8 and the first stage sets them to -1.
    tower.nTowerNormalFloor = tower.nTowerHardFloor = stage - area->excelData.start_stage - 1;
    account.sTicketData->AP = 100;
    account.sCharacterData->EnterBossRaid = 0;
    app.Login();
    // Each fight has its own seed, counted from 1 in each test, so a change in the order of the
    // stages changes the seeds too.
    app.Begin({.stage = stage, .deck = deck, .seed = ++fights});
    // A round other than 0 in the result is the sign that the battle is over; 900 bounds the wait.
    app.PlayUntil([this] { return app.Battle().m_sBattleResultData->nRound != 0; }, 900);
    const BattleResultData& result = app.Finish();
    const bool isWon = result.eResult == _tagGAME_RESULT_TYPE::WIN;
    std::printf("%d  level %2d  %s in %2d turns, taking %5d and dealing %6d\n", stage, party.level,
                isWon ? "won " : "lost", result.nMyUseTurnCount, result.nMyTotalDamaged, result.nMonsterTotalDamaged);
    return isWon;
  }

  BattleHarness app;
  Account& account = app.account;
  std::uint64_t fights = 0;
};
}  // namespace

TEST_F(Balance, EachModeBeginsWithinReachOfWhoOpensIt) {
  for (const std::int32_t stage : {200101, 400101, 900101, 310101, 500101, 500201})
    EXPECT_TRUE(Wins(stage, newcomer)) << stage;
  EXPECT_TRUE(Wins(101101, afterDeepwood));
  EXPECT_TRUE(Wins(102101, afterStory));
}

TEST_F(Balance, EachModeEndsBeyondTheStorysPartyAndWithinAGrownOnes) {
  for (const std::int32_t stage : {101706, 102706, 200110, 400510, 500200, 500300, 120101}) {
    EXPECT_FALSE(Wins(stage, afterStory)) << stage;
    EXPECT_TRUE(Wins(stage, fullyGrown)) << stage;
  }
}
