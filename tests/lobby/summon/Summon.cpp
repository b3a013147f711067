#include "net/requests/Summon.h"

#include "cards/item/SlotItemCard.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "support/GameHarness.h"

namespace SummonTests {
using NetworkModule::UserData;

std::int32_t Held(_tagITEMID item) { return InventoryDatas::GetAmountByItemID(static_cast<std::int32_t>(item)); }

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
  EXPECT_EQ(UserData::dHeroDatas->Datas.Count(), heroes + 10);
  EXPECT_EQ(Held(_tagITEMID::GEM), crystals - 300);
  EXPECT_EQ(Held(_tagITEMID::SILVER), silver + 10000);
}

TEST(Summon, ADoubleTapSummonsOnceAndTheMileageOutlivesAStart) {
  GameHarness game;
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  const std::int32_t crystals = Held(_tagITEMID::GEM);
  game.Touch({"Summon", "m_GachaButton01"});
  const Ref<Object> yes = game.Reachable("OpTypedPopup/Yes");
  for (int taps = 0; taps < 2 && game.IsReachable(yes); ++taps) game.Tap(yes);
  game.Settle();
  game.Start();
  ASSERT_TRUE(game.BackToLobby());
  EXPECT_EQ(Held(_tagITEMID::GEM), crystals - 30);
  game.Touch("Summon");
  EXPECT_EQ(game.TextOf("m_GachaMileageProgressText"), "9 more until the gift");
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
  game.Touch("PieceTab");
  game.Picture("KxGame_Screen_Gacha_HeroPiece");
  EXPECT_TRUE(game.BackToLobby());
}

TEST(Summon, FourGrownHeroesAreMixedIntoOne) {
  GameHarness game;
  game.account.Give(_tagITEMID::SILVER, 300'000);
  std::vector<std::int32_t> materials;
  for (const std::int32_t id : {1001, 1002, 1003, 1005}) {
    const Ptr<HeroData> hero = game.account.AddHero(id, 3);
    hero->Awaken = 1;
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
  EXPECT_EQ(game.Reachable("m_HeroMixButton"), nullptr);
  game.Touch("Material_003");
  game.Picture("KxGamePopup_HeroMix");
  game.Touch("m_HeroMixButton");
  while (game.Reachable("OpTypedPopup/Yes")) game.Touch("OpTypedPopup/Yes");
  EXPECT_TRUE(game.IsOpen("KxGameScreen_GetHero"));
  EXPECT_EQ(UserData::dHeroDatas->Datas.Count(), heroes - 3);
  for (const std::int32_t hsn : materials) EXPECT_FALSE(UserData::dHeroDatas->GetData(hsn));
}
}  // namespace SummonTests
