#include "net/requests/Summon.h"

#include <gtest/gtest.h>

#include <set>

#include "RequestCases.h"
#include "RequestHarness.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/SummonOdds.h"
#include "engine/base/Clock.h"
#include "net/records/Heroes.h"
#include "net/session/UserData.h"
#include "standin/Account.h"

namespace SummonCases {
using NetworkModule::UserData;
// Serial numbers shared by Prepare, which gives them to its heroes, and by the mix, which uses
// those heroes up.
const std::vector<std::int32_t> materials = {11, 12, 13, 14};

void Prepare(Account& account) {
  account.Give(_tagITEMID::GEM, 30);
  account.Give(_tagITEMID::SILVER, 300'000);
  // Pairs the two lists by position: 11 gets hero 1001, 14 gets 1005. The index moves on only in
  // the lookup after AddHero, so both use the same serial number; more heroes than materials would
  // read past the end.
  for (std::size_t i = 0; const std::int32_t heroID : {1001, 1002, 1003, 1005}) {
    AddHero(account, materials[i], heroID);
    HeroData& hero = *account.Hero(materials[i++]);
    hero.StarGrade = 3;
    hero.Awaken = 1;
    hero.Level = hero.GetMaxLevel();
  }
}

// Five heroes are the four of Prepare and the summoned one, so a change to Prepare changes that
// count. For the mix, the first material stands for all four.
const RequestCases summons("summons", Prepare,
                           {{.name = "a hero is summoned",
                             .request = PacketProtocol::CI_HeroGacha,
                             .send = [] { Net::SendPacket_HeroGacha(1, 1, false); },
                             .fields = Body(1, 1, 0),
                             .applied = [] { return UserData::dHeroDatas->Datas.Count() == 5; },
                             .told = "gacha 0 []; hero 0 []; answer 100 0 [0]; skill 0 []; "
                                     "add KxGameScreen_GetHero [a record of HeroDatas, 1, a record of InventoryData]",
                             .refused = "message 29001"},
                            {.name = "four heroes are mixed",
                             .request = PacketProtocol::CI_HeroMix,
                             .send = [] { Net::SendPacket_HeroMix(1, 1, materials); },
                             .fields = Body(1, 1, materials),
                             .applied = [] { return !UserData::dHeroDatas->GetData(11); },
                             .told = "add KxGameScreen_GetHero [a record of HeroDatas, -1, none]; answer 101 0 []",
                             .refused = "message 29001"}});

TEST(SummonRequests, WhoHasAllThatASummonBringsIsAnsweredToo) {
  constexpr std::int32_t spirits = 9, price = 10, weeks = 3, firstHero = 100;
  for (int week = 0; week < weeks; ++week) {
    SCOPED_TRACE(week);
    RequestHarness app;
    Clock::SetUtc(1'700'000'000 + week * 7 * 86400);
    app.account.Begin();
    app.account.dHeroDatas->Datas.Clear();
    // A set, so a hero that several grades list is added to the account only once.
    std::set<std::int32_t> kinds;
    for (const SummonOdds::Grade& grade : SummonOdds::Of(SummonOdds::RateType(spirits)))
      for (const auto& hero : grade.heroes) kinds.insert(hero->excelData.id);
    for (std::int32_t hsn = firstHero; const std::int32_t kind : kinds) AddHero(app.account, hsn++, kind);
    app.account.Give(_tagITEMID::SPIRIT_STONE, price);
    app.Login();
    const std::int32_t before = app.account.dHeroDatas->Datas.Count();
    Net::SendPacket_HeroGacha(spirits, 1, false);
    app.Await();
    // The count rises although no new kind is left: a duplicate comes as a hero of its own.
    EXPECT_EQ(app.account.dHeroDatas->Datas.Count(), before + 1);
  }
}
}  // namespace SummonCases
