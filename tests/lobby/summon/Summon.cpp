/*
 * Plays summons from the lobby to the heroes' arrival and checks what they cost, what they bring
 * and how the mileage towards the gifts goes on. Tests prepare the account before Start; from then
 * on they read the client's records in UserData and the texts on the summon screen. Draw is the
 * shared step: it confirms one summon and returns to that screen, so that several can follow each
 * other. One test needs no screens and compares the odds with the hero table instead.
 */
#include "net/requests/Summon.h"

#include "cards/item/SlotItemCard.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_DrawStructure.h"
#include "data/hero/SummonOdds.h"
#include "data/quest/DataQuest_Achievement.h"
#include "engine/motion/Animator.h"
#include "engine/widgets/Text.h"
#include "heroes/arrival/SummonResult.h"
#include "heroes/arrival/UIFX_Gacha_AnimControl.h"
#include "lobby/summon/Summons.h"
#include "net/records/HeroStats.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Quests.h"
#include "net/session/Selection.h"
#include "support/GameHarness.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

namespace SummonTests {
using NetworkModule::UserData;

std::int32_t Held(_tagITEMID item) { return InventoryDatas::GetAmountByItemID(static_cast<std::int32_t>(item)); }
// The price of a single summon; the callers multiply it by ten for the larger button.
std::int32_t PriceOf(std::int32_t summon) {
  return DataMain_DrawStructure::Instance()->GetResource(summon)->excelData.count;
}
constexpr std::int32_t forCrystals = 1, firstGift = 7001;  // a summon, and the quest of ten

TEST(Summon, TenHeroesComeForCrystalsAndTheGiftWithThem) {
  GameHarness game;
  game.account.Give(_tagITEMID::GEM, 1000);
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  const auto heroes = UserData::dHeroDatas->Datas.Count();
  const std::int32_t crystals = Held(_tagITEMID::GEM), silver = Held(_tagITEMID::SILVER);
  game.Touch("Summon");
  game.Picture("KxGameScreen_Gacha");
  game.Touch("Chances");
  game.Picture("KxGamePopup_GachaInfo");
  game.Touch("EachHero");
  game.Picture("KxGamePopup_GachaRateInfo");
  game.Back();
  game.Back();
  game.Touch("m_GachaMileagePanel");
  game.Picture("KxGamePopup_GachaMileage");
  game.Back();

  game.Touch({"m_GachaButton10", "OpTypedPopup/Yes"});
  EXPECT_TRUE(game.IsOpen("KxGameScreen_GetHero"));
  // Heroes are kept by their HSN, so two of the same kind count as two and the sum is exactly ten
  // more.
  EXPECT_EQ(UserData::dHeroDatas->Datas.Count(), heroes + 10);
  EXPECT_EQ(Held(_tagITEMID::GEM), crystals - 10 * PriceOf(forCrystals));
  // The tenth summon completes the quest firstGift, whose silver has to arrive along with the
  // heroes.
  EXPECT_EQ(Held(_tagITEMID::SILVER),
            silver + DataQuest_Achievement::Instance()->GetResource(firstGift)->excelData.count);
}

TEST(Summon, ADoubleTapSummonsOnceAndTheMileageOutlivesAStart) {
  GameHarness game;
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  const std::int32_t crystals = Held(_tagITEMID::GEM);
  game.Touch({"Summon", "m_GachaButton01"});
  const Ref<Object> yes = game.Reachable("OpTypedPopup/Yes");
  // Holds on to the button itself instead of looking it up by name again. If the first tap has
  // already put it out of reach, the loop ends and there is no second tap.
  for (int taps = 0; taps < 2 && game.IsReachable(yes); ++taps) game.Tap(yes);
  game.Settle();
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  EXPECT_EQ(Held(_tagITEMID::GEM), crystals - PriceOf(forCrystals));
  game.Touch("Summon");
  // The text tells how many are left until the next gift: one of the first ten is done, so 9.
  EXPECT_EQ(game.TextOf("m_GachaMileageProgressText"), ResManagerMessage::GetMsg(21429, 9));
}

/// Answers the question with yes, and comes back from the heroes' arrival.
void Draw(GameHarness& game, std::string_view button) {
  game.Touch({button, "OpTypedPopup/Yes"});
  ASSERT_TRUE(game.IsOpen("KxGameScreen_GetHero"));
  // The arrival has a varying number of steps, so it skips where that is possible and goes back
  // otherwise. The limit of 40 makes an arrival that never ends fail at the assertion below.
  for (int taps = 0; taps < 40 && game.Top() != "KxGameScreen_Gacha"; ++taps) {
    if (game.Reachable("KxGameScreen_GetHero/Skip"))
      game.Touch("KxGameScreen_GetHero/Skip");
    else
      game.Back();
  }
  ASSERT_EQ(game.Top(), "KxGameScreen_Gacha");
}

TEST(Summon, TheGiftAtTheEndOfACycleComesAndTheNextCycleShowsItsFirst) {
  GameHarness game;
  game.account.Give(_tagITEMID::GEM, 5000);
  // Starts at 55, so that one ten gives 65 and four more give 105, which is past the end of the
  // cycle.
  game.account.dOnceQuestValueDatas->AddData(Net::GetQuestValueKey(890, 0, 0, 0, 0), 55);
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  game.Touch("Summon");
  Draw(game, "m_GachaButton10");
  game.Start();  // between the third gift and the last
  ASSERT_TRUE(game.BackToLobby());
  // Counted only now, so that gifts from the first ten don't mix with the one that closes the
  // cycle.
  const std::int32_t gifts = InventoryDatas::GetAmountByItemID(900016);
  game.Touch("Summon");
  UserData::dOnceQuestValueDatas->GetData(Net::GetQuestValueKey(890, 0, 0, 0, 0))->Flow = 3;  // the steps he has had
  for (int tens = 0; tens < 4; ++tens) Draw(game, "m_GachaButton10");
  EXPECT_EQ(InventoryDatas::GetAmountByItemID(900016), gifts + 1);
  // At 105 the next cycle is five summons old, and its first gift comes at ten, so 5 are left.
  EXPECT_EQ(game.TextOf("m_GachaMileageProgressText"), ResManagerMessage::GetMsg(21429, 5));
}

TEST(Summon, ScrollsPayForAsManyAsThereAreAndCountTowardsTheirGift) {
  constexpr std::int32_t legendary = 900013;
  GameHarness game;
  game.account.Take(legendary, game.account.Amount(legendary));
  game.account.Give(legendary, 3);
  game.account.Give(Net::passScroll, 1);
  const std::int32_t cycle = DataMain_Config::GetConfigInt("c_summon_mileage_count_legendary_4_5");
  // Two short of the gift. The three scrolls take the count to cycle + 1: the gift comes, and one
  // summon already counts for the next cycle, which leaves cycle - 1.
  game.account.dHeroDrawDatas->AddDrawCount(Net::legendarySummon, cycle - 2);
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  const auto heroes = UserData::dHeroDatas->Datas.Count();
  const std::int32_t crystals = Held(_tagITEMID::GEM);
  game.Touch("Summon");
  // A single pass scroll pays for all ten. When it is spent, the button shows the price in
  // crystals again.
  EXPECT_EQ(game.TextOf("m_PriceText10"), "1");
  Draw(game, "m_GachaButton10");
  EXPECT_EQ(Held(_tagITEMID::GEM), crystals);
  EXPECT_EQ(game.TextOf("m_PriceText10"), UtilFunction::GetNumberComma(10 * PriceOf(forCrystals)));

  game.Touch({"SlotGachaCard_003", "m_GachaMileagePanel"});
  EXPECT_EQ(Selection::m_selectGachaID, Net::legendarySummon);
  game.Picture("KxGamePopup_SelectHero");
  game.Back();
  // Here each scroll pays for one hero, so with three of them the button for ten summons three.
  EXPECT_EQ(game.TextOf("m_PriceText10"), "3");
  game.Picture("KxGameScreen_Gacha_Scrolls");
  Draw(game, "m_GachaButton10");
  EXPECT_EQ(UserData::dHeroDatas->Datas.Count(), heroes + 13);
  // Three were spent, so the one that is left is the gift.
  EXPECT_EQ(InventoryDatas::GetAmountByItemID(legendary), 1);
  EXPECT_EQ(game.TextOf("m_GachaMileageProgressText"), ResManagerMessage::GetMsg(21429, cycle - 1));
}

TEST(Summon, AFeaturedHeroStandsFirstWhileHisEventRuns) {
  constexpr std::int32_t featured = 10;
  GameHarness game;
  // A week on, the featured hero's event is running; the assertion on PickUpEvent below stops the
  // test if it isn't.
  Clock::SetUtc(Clock::UtcSeconds() + 7 * secondsPerDay);
  game.account.Take(_tagITEMID::GEM, game.account.Amount(_tagITEMID::GEM));
  // Enough for one summon and 30 over. The refused attempt must cost nothing, or the one after it
  // couldn't be paid, and ten are then too many and lead to the shop.
  game.account.Give(_tagITEMID::GEM, PriceOf(featured) + 30);
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  ASSERT_TRUE(Summons::PickUpEvent(featured));
  const std::int32_t crystals = Held(_tagITEMID::GEM);
  game.Touch({"Summon", "SlotGachaCard_000"});
  EXPECT_EQ(Selection::m_selectGachaID, featured);
  game.Picture("KxGameScreen_Gacha_PickUp");
  game.Touch("Chances");
  game.Picture("KxGamePopup_GachaInfo_PickUp");
  game.Back();

  game.account.refusal = 29001;
  game.Touch({"m_GachaButton01", "OpTypedPopup/Yes", "OpTypedPopup/Ok"});
  EXPECT_EQ(Held(_tagITEMID::GEM), crystals);
  Draw(game, "m_GachaButton01");
  EXPECT_EQ(Held(_tagITEMID::GEM), crystals - PriceOf(featured));
  game.Touch({"m_GachaButton10", "OpTypedPopup/Yes"});  // too few
  EXPECT_EQ(game.Top(), "KxGameScreen_Shop");
}

TEST(Summon, TheRevealDiffersByStarsAndCanBeSkipped) {
  GameHarness game;
  SummonResult result;
  result.m_GachaID = 10;
  for (const auto& [id, stars] : {std::pair{1002, 3}, {1004, 4}, {9437, 5}}) {
    // The result gets a copy, so the reveal doesn't work on the account's own record.
    const Ptr<HeroData> hero = game.account.AddHero(id, stars)->Clone();
    result.heroes->Datas.Set(hero->HSN, hero);
  }
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  Screens::AddScreen("KxGameScreen_GetHero", result.Payload());
  const auto plays = [](const std::string& clip) {
    // The reveal may not be there yet while Await is asking. No object and no clips both count as
    // not playing, so it simply asks again.
    const Object* const reveal = FindObject("UIFX_Gacha_pickup");
    const auto clips = reveal ? reveal->Get<Animator>()->Clips() : std::vector<Ref<Clip>>();
    return !clips.empty() && clips[0]->Name().starts_with(clip);
  };
  for (const int stars : {3, 4, 5}) {
    ASSERT_TRUE(game.Await([&] { return plays(Format("UIFX_Gacha_Rare{0}", stars)); })) << stars;
    game.Run(0.6f);
    game.Picture(Format("UIFX_Gacha_pickup_{0}", stars));
    // The last hero has no Next: the test leaves from his reveal with Skip, which has to lead to
    // the list of all.
    if (stars == 5) break;
    game.Tap("KxGameScreen_GetHero/Next");
    ASSERT_TRUE(game.Await([&] { return plays("UIFX_Gacha_Result"); })) << stars;
    game.Tap("KxGameScreen_GetHero/Next");
  }
  game.Touch("KxGameScreen_GetHero/Skip");
  EXPECT_EQ(game.Top(), "KxGameScreen_GetHeroList");
}

TEST(Summon, EveryGradeThatIsShownHasHeroesOfItsStars) {
  const Harness app;
  TableBase::ForgetAll();
  for (const auto& [id, summon] : DataMain_DrawStructure::Instance()->GetResEnumerator()) {
    const std::vector<SummonOdds::Grade> grades = SummonOdds::Of(summon->excelData.Type);
    EXPECT_FALSE(grades.empty()) << id;
    for (const SummonOdds::Grade& grade : grades) {
      EXPECT_FALSE(grade.heroes.empty()) << id;
      for (const auto& hero : grade.heroes) {
        EXPECT_GE(hero->excelData.stargrade, summon->excelData.star_min) << id << " " << hero->excelData.id;
        EXPECT_LE(hero->excelData.stargrade, summon->excelData.Star_max) << id << " " << hero->excelData.id;
        // A grade is an upper bound: its heroes may have fewer stars than summon_grade, but never
        // more, and they stay within the summon's own range.
        EXPECT_LE(hero->excelData.stargrade, grade.row->excelData.summon_grade) << id << " " << hero->excelData.id;
      }
    }
  }
}

TEST(Summon, EnoughPiecesBecomeTheirHero) {
  GameHarness game;
  for (const auto& [isn, entry] : game.account.dInventoryDatas->Datas)
    if (entry->Amount == 20) entry->Amount = 100;  // the sample's pieces
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  const auto heroes = UserData::dHeroDatas->Datas.Count();
  game.Touch({"Summon", "PieceTab"});
  game.Tap(FindObject("PiecePage")->Find<SlotItemCard>(Search::ActiveOnly)->object);
  game.Touch("KxGamePopup_ItemCraft/Craft");
  // The question doesn't have to come, so it is answered only if it is there.
  if (game.Reachable("OpTypedPopup/Yes")) game.Touch("OpTypedPopup/Yes");
  EXPECT_EQ(UserData::dHeroDatas->Datas.Count(), heroes + 1);
}

TEST(Summon, ShowsSpiritsAndPieces) {
  GameHarness game;
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  game.Touch({"Summon", "SlotGachaCard_005"});
  game.Picture("KxGameScreen_Gacha_Spirits");
  game.Touch("m_SpiritGachaInfoButton");
  game.Picture("KxGamePopup_SpiritGachaInfo");
  game.Back();
  game.Touch("m_GachaButton01");
  // Taken from the odds themselves, so the number expected in the question follows the data from
  // week to week.
  const auto grades = SummonOdds::Of(SummonOdds::RateType(Summons::spiritSummon));
  EXPECT_THAT(game.At("OpTypedPopup/_PopupList")->Find<Text>(Search::ActiveOnly)->GetText(),
              testing::HasSubstr(Format("〜{0} stars", grades.back().row->excelData.summon_grade)))
      << "no more stars than this week's heroes have";
  game.Back();
  game.Touch("PieceTab");
  game.Picture("KxGame_Screen_Gacha_HeroPiece");
  for (const char* popup : {"KxGamePopup_HeroPiece", "KxGamePopup_HeroMixInfo"}) {
    Screens::PopUp(popup, 3);
    game.Settle();
    game.Picture(popup);
    game.Back();
  }
  game.Touch({"MixTab", "MixPage/HeroInfo"});  // the recipe that was looked at, with recipes for its materials
  EXPECT_TRUE(game.Reachable("Mix2"));
  EXPECT_FALSE(game.Reachable("Mix4"));
  game.Picture("HeroMixTree_deep");
  // Selection is static and outlives this game, so the chosen recipe is cleared for the tests that
  // follow.
  Selection::m_SelectHeroMixGroup = 0;
  EXPECT_TRUE(game.BackToLobby());
}

TEST(Summon, FourGrownHeroesAreMixedIntoOne) {
  GameHarness game;
  game.account.Give(_tagITEMID::SILVER, 300'000);
  std::vector<std::int32_t> materials;
  for (const std::int32_t id : {1001, 1002, 1003, 1005}) {
    const Ptr<HeroData> hero = game.account.AddHero(id, 3);
    hero->Awaken = 1;
    // Asked after Awaken is set, so that the level is the highest for the hero as he now stands.
    hero->Level = hero->GetMaxLevel();
    materials.push_back(hero->HSN);
  }
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  const auto heroes = UserData::dHeroDatas->Datas.Count();
  game.Touch({"Summon", "MixTab"});
  game.Picture("KxGameScreen_Gacha_HeroMix");
  game.Touch("MixPage/HeroInfo");
  game.Picture("HeroMixTree");
  game.Touch({"Mix1", "Material_000", "Material_001", "Material_002"});
  // With three of the four materials chosen the button must still be out of reach.
  EXPECT_EQ(game.Reachable("m_HeroMixButton"), nullptr);
  game.Touch("Material_003");
  game.Picture("KxGamePopup_HeroMix");
  game.Touch("m_HeroMixButton");
  while (game.Reachable("OpTypedPopup/Yes")) game.Touch("OpTypedPopup/Yes");
  EXPECT_TRUE(game.IsOpen("KxGameScreen_GetHero"));
  // Four heroes go and one comes: -4 + 1 = -3. The check by HSN below makes sure that it was the
  // chosen four that went.
  EXPECT_EQ(UserData::dHeroDatas->Datas.Count(), heroes - 3);
  for (const std::int32_t hsn : materials) EXPECT_FALSE(UserData::dHeroDatas->GetData(hsn));
}
}  // namespace SummonTests
