/*
 * Checks costume bonuses, effect texts, arena grades and hero pictures against small tables
 * written inside each test. A TableFile supplies the rows for its table, and the functions under
 * test join them by index, so the ids in related tables must agree. Costume lookups and arena
 * points also read the shared UserData, which the tests fill step by step. The drawing tests build
 * a tiny panel and inspect its widgets after each call.
 */
#include "cards/rules/GameDataDisplay.h"

#include <gtest/gtest.h>

#include "cards/rules/CostumeStats.h"
#include "engine/assets/Assets.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/EmptyAccount.h"
#include "net/records/Arena.h"
#include "support/ScreenHarness.h"
#include "support/TableFile.h"

using NetworkModule::UserData;
using namespace UtilFunction;

namespace {
Ptr<HeroCostumeData> Costume(std::int32_t id, std::int32_t hero, std::int32_t level) {
  const auto costume = Make<HeroCostumeData>();
  costume->HeroCostume = id;
  costume->HeroID = hero;
  costume->CostumeLevel = level;
  return costume;
}
}  // namespace

TEST(CostumeStats, AddUpByLevel) {
  const TableFile costumes("DataHero_Costume", R"([{"id":1,"option_index_1":11,"option_index_2":12},
      {"id":2,"option_index_1":11,"option_index_4":13,"option_index_3":99}])");
  const TableFile options("DataHero_Costume_Option", R"([
      {"option_index":11,"costume_option_system_efx":"H_atk_up_add","costume_option_lv0":10,"costume_option_lv2":30},
      {"option_index":12,"costume_option_system_efx":"State_revenge","costume_option_lv0":1,"costume_option_lv2":3},
      {"option_index":13,"costume_option_system_efx":"unknown","costume_option_lv0":1}])");
  const auto worn = Make<HeroCostumeDatas>();
  // Costume 1 at level 2 gives 30 attack and 3 revenge, and costume 2 at level 0 gives 10 attack,
  // hence 40 and 3. The unknown effect, the option index 99 without a row and costume 3 without a
  // row add nothing.
  worn->SetData(Costume(1, 1001, 2));
  worn->SetData(Costume(2, 1001, 0));
  worn->SetData(Costume(3, 1001, 0));
  HeroCostumeStat sum = GetHeroCostumeStat(worn);
  EXPECT_EQ(sum.nCostumeAtk, 40);
  EXPECT_EQ(sum.nCostumeRevenge, 3);
  // A level outside the option columns drops only costume 1 from the sum; the 10 attack of costume
  // 2 remains.
  for (const std::int32_t level : {-1, 1000}) {
    worn->GetData(1)->CostumeLevel = level;
    sum = GetHeroCostumeStat(worn);
    EXPECT_EQ(sum.nCostumeAtk, 10) << "no such level";
  }
  EXPECT_EQ(GetHeroCostumeStat(nullptr).nCostumeAtk, 0);
}

TEST(CostumeStats, OfOthersComeFromWhereTheyWereMet) {
  const EmptyAccount account;
  EXPECT_FALSE(GetHeroCostumeDatasByCSN(5, 1001));
  // This list belongs to one player at a time, so a lookup must match its CSN as well as the hero:
  // player 6 and hero 1002 both come back empty.
  UserData::dOtherHeroCostumeListDatas->CSN = 5;
  UserData::dOtherHeroCostumeListDatas->SetData(Costume(1, 1001, 0));
  EXPECT_TRUE(GetHeroCostumeDatasByCSN(5, 1001)->GetData(1));
  EXPECT_FALSE(GetHeroCostumeDatasByCSN(5, 1002));
  EXPECT_FALSE(GetHeroCostumeDatasByCSN(6, 1001));
  // Once player 5 is also the current defender there are two sources. The opponent's own list wins
  // as soon as it holds something for the hero; until then the lookup falls back to the list
  // above.
  UserData::sCurrentBattleMatchUserData->nDefenderCSN = 5;
  EXPECT_TRUE(GetHeroCostumeDatasByCSN(5, 1001)->GetData(1)) << "the opponent brought none";
  UserData::sCurrentBattleMatchUserData->sHeroCostumeListDatas->SetData(Costume(2, 1001, 0));
  EXPECT_TRUE(GetHeroCostumeDatasByCSN(5, 1001)->GetData(2));
}

TEST(GameDataDisplay, TellsHowMuchAnEffectGives) {
  const TableFile texts("MessageData_StringTable", R"([{"StringKey":"State_guard","English":"guards {0} times"}])");
  // The effect name decides the form: a percentage, a plain number, or a sentence from the string
  // table with the amount put in place of {0}.
  constexpr const char* cases[][2] = {
      {"H_cri_up_add", "+7%"}, {"H_atk_up_add", "+7"}, {"H_atk_up_mul", "+7%"}, {"State_guard", "guards 7 times"}};
  for (const auto& [effect, text] : cases) EXPECT_EQ(GameSystemEffectText(effect, 7), text);
}

TEST(GameDataDisplay, ShowsGradesOfTheArena) {
  ScreenHarness app;
  const EmptyAccount account;
  const TableFile ranks("DataStage_Arena_Rank_Reward", R"([
      {"rank_index":1,"rank_text":"Bronze","rank_image_small":"icon_gold","rank_require_pt_min":0,"rank_require_pt_max":99},
      {"rank_index":2,"rank_text":"Silver","rank_image_small":"icon_gem","rank_image_roman":"icon_fire",
       "rank_require_pt_min":100,"rank_require_pt_max":999}])");
  app.Show(R"(<Panel><Image name="Grade"/><Image name="Roman"/><Text name="Name"/></Panel>)");
  const auto draw = [&](std::int32_t points) {
    DrawArenaRankImageSmall(points, 50, app.At<Image>("Grade"), app.At<Image>("Roman"), app.At<Text>("Name"));
    return app.TextOf("Name");
  };
  // Passing 0 points means the player's own score, so 0 draws Silver from these 100 points, while
  // 5 falls in Bronze's range of 0 to 99.
  UserData::sArenaData->nArenaPoint = 100;
  EXPECT_EQ(draw(5), "Bronze");
  // The Bronze row names no roman image, so that widget is switched off instead of keeping an
  // earlier picture.
  EXPECT_FALSE(app.At<Image>("Roman")->Enabled());
  EXPECT_EQ(draw(0), "Silver") << "the player's own";
  EXPECT_TRUE(app.At<Image>("Roman")->Enabled());
  // Each widget may be null; the grade is still found and reported as true.
  EXPECT_TRUE(DrawArenaRankImageSmall(100, 50, nullptr, nullptr, nullptr));
}

TEST(GameDataDisplay, FillsASlotWithAHero) {
  ScreenHarness app;
  const TableFile heroes("DataHero_HeroBase", R"([{"id":1,"type":1,"heroSkelo":"GalleryCard","Heroillust":"icon_gem"},
      {"id":2,"type":1,"Heroillust":"icon_gem"},{"id":3,"type":1}])");
  Object* slot = app.Show(R"(<Panel><Image name="Slot" color="gold/50" size="9,9"/></Panel>)")->Find("Slot");
  const Image* image = slot->Get<Image>();
  constexpr struct {
    std::int32_t hero;
    int children;
    bool isPicture;
  } cases[] = {{1, 1, false}, {2, 0, true}, {1, 1, false}, {3, 0, false}, {2, 0, true}, {99, 0, false}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.hero);
    FindHeroSkelo(slot, c.hero);
    app.Step();
    EXPECT_EQ(slot->ChildCount(), c.children);
    EXPECT_EQ(image->Enabled(), c.isPicture);
    // The slot starts at 9 by 9 and must take on the size of the picture it shows.
    if (c.isPicture) EXPECT_EQ(slot->Size(), image->GetSprite()->Size());
  }
}
