/*
 * Checks that ten summoned heroes are revealed one after another, that Skip leads to a list with a
 * card for each, and that the exit button closes it. The heroes are in the account before Enter,
 * so that Owned finds the client's records which SummonResult hands to the screen.
 */
#include "heroes/HeroTest.h"
#include "heroes/arrival/SummonResult.h"

TEST_F(Heroes, AreRevealedOneByOneAndThenListed) {
  std::vector<std::int32_t> serials;
  for (const std::int32_t id : {9114, 1002, 1003, 1007, 1008, 1009, 1012, 1013, 1014, 9228})
    serials.push_back(account.AddHero(id, DataHero_HeroBase::Instance()->GetResource(id)->excelData.stargrade)->HSN);
  Enter();
  SummonResult result;
  result.m_GachaID = 1;
  for (const std::int32_t hsn : serials) result.heroes->Datas.Set(hsn, Owned(hsn));
  Screens::AddScreen("KxGameScreen_GetHero", result.Payload());
  app.Run(2.5f);
  app.Picture("KxGameScreen_GetHero_Rarity");
  const auto shows = [&](std::int32_t id) {
    const std::string name = DataHero_HeroBase::Instance()->GetResource(id)->excelData.name;
    return std::ranges::any_of(app.At("KxGameScreen_GetHero")->FindAll<Text>(), [&](Text* text) {
      return text->object->ActiveInHierarchy() && Contains(text->GetText(), name);
    });
  };
  app.Tap("KxGameScreen_GetHero/Next");
  ASSERT_TRUE(app.RunUntil([&] { return shows(9114); }, 20));
  app.Run(1.5f);
  app.Picture("KxGameScreen_GetHero");
  // How many taps a reveal takes is left open: it taps until the second hero's name is up, ten
  // times at most, and the check below decides.
  for (int taps = 0; taps < 10 && !shows(1002); ++taps) {
    app.Tap("KxGameScreen_GetHero/Next");
    app.Run(1);
  }
  EXPECT_TRUE(shows(1002));
  Tap("KxGameScreen_GetHero/Skip");
  app.Run(5);
  app.Picture("KxGameScreen_GetHeroList");
  EXPECT_EQ(app.At("KxGameScreen_GetHeroList")->FindAll<SlotHeroCard>().size(), serials.size());
  Tap("m_ExitButton");
  EXPECT_FALSE(IsOpen("KxGameScreen_GetHeroList"));
}
