/*
 * Picks heroes by ticket and opens hero pop-ups on the fixture of heroes/HeroTest.h. The first
 * test compares the account's hero count before and after a choice is confirmed. The other two
 * open pop-ups with and without a payload and require that going back closes them.
 */
#include "data/hero/DataHero_SkillBase.h"
#include "heroes/HeroTest.h"
#include "net/requests/Item.h"

TEST_F(Heroes, TicketBringsTheOneChosen) {
  const struct {
    const char *popup, *card;
    bool asks;
  } cases[] = {{"KxGamePopup_ItemHeroSelect", "Choose", true},
               {"KxGamePopup_GetSelectHero", "SlotHeroCardNamed", false}};
  constexpr std::int32_t ticket = 905005;
  account.Give(ticket, 2);
  Enter();
  for (const auto& [popup, card, asks] : cases) {
    const std::int32_t before = account.dHeroDatas->Datas.Count();
    // Looked up anew in each round, so the second pick does not work with a record from before the
    // first.
    const Ptr<InventoryData> held = UserData::dInventoryDatas->GetDataByItemID(ticket);
    asks ? Net::SendPacket_HeroSelectScore(*held) : Screens::PopUp(popup, held);  // the answer opens the first
    Settle();
    Tap(app.At(popup)->Find(card));
    app.Picture(popup);
    Tap(Format("{0}/Ok", popup));
    if (asks) SayYes();
    EXPECT_EQ(account.dHeroDatas->Datas.Count(), before + 1) << popup;
    Screens::CloseAllPopUp();
    Settle();
  }
}

TEST_F(Heroes, PopupsShowWhatTheyAreGiven) {
  const std::int32_t hsn = account.AddHero(1002, 6)->HSN, skill = account.Hero(hsn)->SkillID[0];
  Enter();
  const std::pair<const char*, Value> popups[] = {
      {"KxGamePopup_HeroInfo_Detail02", HeroDisplay::FromTable(2103)},
      {"KxGamePopup_SelectHero", Value::List{"Title", "Description", Value::List{Owned(hsn)}}},
      {"KxGamePopup_HeroList", Value::List{1, 4}},
      {"KxGamePopup_RecommendHero", 4106}};
  for (const auto& [name, payload] : popups) {
    PopUp(name, payload);
    // The comparison goes through string_view because name is a plain pointer, and == on two
    // pointers would compare addresses, not letters.
    if (name != std::string_view("KxGamePopup_SelectHero")) app.Picture(name);  // the summon shows it with real texts
    Back();
    EXPECT_FALSE(IsOpen(name)) << name;
  }
  PopUp("KxGamePopup_HeroSkillUpResult",
        Value::List{1002, 0, Value::List{skill, skill + 1}, Value::List{skill + 1, skill + 2}});
  app.Picture("KxGamePopup_HeroSkillUpResult_Step");
  app.Run(8);
  app.Picture("KxGamePopup_HeroSkillUpResult");
}

TEST_F(Heroes, PopupsCanBeLeftWithoutAPayload) {
  Enter();
  for (const char* name :
       {"HeroBook_CollectionQuest", "HeroStats", "HeroStatsMessageWrite", "HeroList", "RecommendHero", "ItemHeroSelect",
        "SelectHero", "GetSelectHero", "HeroSkillUpResult", "HeroBook_Detail", "HeroBook_Story", "HeroInfo_Detail01",
        "HeroInfo_Detail02", "HeroTake", "HeroSale", "HeroFilter", "HeroInfo_Ability", "HeroCostumeList"}) {
    const std::string popup = Format("KxGamePopup_{0}", name);
    PopUp(popup);
    // One Back may close only what lies on top, so up to three are tried. The loop stops once the
    // pop-up is gone, and a pop-up that stays open fails the check below instead of hanging the
    // test.
    for (int tries = 0; tries < 3 && IsOpen(popup); ++tries) Back();
    EXPECT_FALSE(IsOpen(popup)) << popup;
  }
}
