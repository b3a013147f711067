#include <cstdio>
#include <cstdlib>
#include <map>

#include "data/hero/DataHero_HeroBase.h"
#include "net/records/Runes.h"
#include "standin/world/Luck.h"
#include "support/BattleHarness.h"

// Four heroes by lot against four of as many stars, levels and runes, who are other players. Prints how often each hero
// was among the winners: the place to look after a change of a hero or a skill. FIGHTS=900 tells them apart by some
// three points; without it there are only a few fights.

namespace {
class Peers : public testing::Test {
 protected:
  Peers() {
    account.Resign();
    account.isRegistered = true;
  }

  std::int32_t Add(std::int32_t kind) {
    constexpr std::int32_t stars = 5, level = 60, runeLevel = 6, places = 6, sets = 12;
    const Ptr<HeroData> hero = account.AddHero(kind, stars, level);
    hero->Awaken = 1;
    const std::int32_t set = World::Luck().Range(1, sets + 1);
    for (std::int32_t place = 1; place <= places; ++place)
      hero->dRuneDatas->Datas.Set(place, account.NewRune(10000 + set * 100 + place * 10 + stars, runeLevel));
    return hero->HSN;
  }

  BattleHarness app;
  Account& account = app.account;
};
}  // namespace

TEST_F(Peers, NoHeroOutweighsTheOthers) {
  constexpr std::int32_t arena = 600100, strongest = 4, firstFairy = 8000, lastFairy = 9000;
  const char* const told = std::getenv("FIGHTS");
  const int fights = told ? std::atoi(told) : 2;
  std::vector<std::int32_t> kinds;
  for (const auto& [id, row] : DataHero_HeroBase::Instance()->GetResEnumerator())
    if (row->excelData.book == 1 && (id < firstFairy || id > lastFairy)) kinds.push_back(id);

  struct Score {
    int won = 0, fought = 0;
  };
  std::map<std::int32_t, Score> scores;
  Score all;
  for (int fight = 1; fight <= fights; ++fight) {
    account.dHeroDatas->Datas.Clear();
    account.dHeroBookDatas->Datas.Clear();  // what it adds would grow from fight to fight
    std::vector<std::int32_t> left = kinds, team, deck;
    while (team.size() < 4) {
      const auto drawn = left.begin() + World::Luck().Range(0, static_cast<int>(left.size()));
      team.push_back(*drawn);
      deck.push_back(Add(*drawn));
      left.erase(drawn);
    }
    account.sTicketData->nArenaTicket = 1;
    account.sCharacterData->DefenderHero = deck[0];
    app.Login();
    app.Open({.stage = arena, .deck = deck, .seed = static_cast<std::uint64_t>(fight), .opponent = strongest});
    app.PlayUntil(
        [&] {
          if (app.Stack().IsSceneActive("OpTypedPopup"))  // whether to give up
            app.Stack().GetController("OpTypedPopup")->OnKeyBack();
          return app.Battle().m_sBattleResultData->nRound != 0;
        },
        900);
    const bool isWon = app.Finish().eResult == _tagGAME_RESULT_TYPE::WIN;
    all.won += isWon;
    ++all.fought;
    for (const std::int32_t kind : team) scores[kind].won += isWon, ++scores[kind].fought;
  }
  std::printf("all   %3d of %3d\n", all.won, all.fought);
  constexpr int enough = 80;
  // The others are few and may be a little better or worse: what counts is how a hero changes the odds.
  const double odds = (all.won + 1.0) / (all.fought - all.won + 1.0);
  for (const auto& [kind, score] : scores) {
    const double share = score.won / (score.won + odds * (score.fought - score.won));
    std::printf("%5d %3d of %3d: %.2f\n", kind, score.won, score.fought, share);
    if (score.fought < enough) continue;
    EXPECT_LT(share, 2 / 3.0) << kind;
    EXPECT_GT(share, 1 / 3.0) << kind;
  }
}
