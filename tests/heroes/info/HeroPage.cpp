/*
 * Opens the page of a single hero and goes through its tabs, buttons and popups. A hero is put
 * into the account where one is needed, the page is reached by a tap on his card or by selecting
 * him directly, and the outcome is read from labels, messages, the client's selection and the
 * account. Selection is shared by the page and the popups above it, so a change of hero or costume
 * shows there.
 */
#include "battle/model/InstantHero.h"
#include "data/general/DataMain_Awaken.h"
#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_HeroBase.h"
#include "heroes/HeroTest.h"
#include "heroes/costume/SlotHeroCostumeCard.h"

TEST_F(Heroes, PageShowsTheStatsOfBattleAndTurnsToOthers) {
  Enter();
  const std::int32_t leader = account.sCharacterData->DefenderHero;
  Tap(CardOf(leader));
  app.Picture("KxGameScreen_HeroInfo");
  app.Picture("KxGameScreen_HeroInfo_Ability");  // its first page
  InstantHero stats;
  stats.SetInstantHero(Owned(leader), false, nullptr, nullptr, nullptr);
  // The expected attack comes from the battle's own calculation for the same hero. Commas are
  // dropped from the label, so 1,234 is compared as 1234, and further text may follow the number.
  EXPECT_THAT(Replace(app.TextOf("TabPage0/uiAttack"), ",", ""), testing::StartsWith(std::to_string(stats.GetAtk())));
  Tap("gradeButton");
  EXPECT_EQ(Question(), Message(20632));
  Back();
  Tap("TabPage0/Help");
  app.Picture("KxGamePopup_HeroInfo_Ability");
  Back();
  Tap("KxGameScreen_HeroInfo/Details");
  app.Picture("KxGamePopup_HeroInfo_Detail01");
  Back();
  Tap("buttonHeroStory");
  app.Picture("KxGamePopup_HeroBook_Story");
  Back();

  // The limit for a swipe lies between the two distances: 60 to the left must keep the hero, 120
  // must turn to another.
  app.Drag("UI_HeroSkeloPanel/Figure", {-60, 0});
  EXPECT_EQ(Selection::GetSelectHeroHSN(), leader) << "too short for a swipe";
  app.Drag("UI_HeroSkeloPanel/Figure", {-120, 0});
  EXPECT_NE(Selection::GetSelectHeroHSN(), leader);
  Tap("ListButton");
  Tap("Tab1");
  app.Picture("KxGameScreen_HeroInfo_Skill");
  // Goes back to the leader by the list at the side while the skill tab is open, so the tab has to
  // follow the new hero.
  Tap(CardOf(leader, "UI_HeroListPanel/heroItemList"));
  EXPECT_EQ(Selection::GetSelectHeroHSN(), leader);
  EXPECT_EQ(app.TextOf("TabPage1/uiSkillLevel"), "Lv.1");
}

TEST_F(Heroes, LeaderIsLockedAndDefendersStaySo) {
  const Ptr<HeroData> hero = account.AddHero(1002, 6);
  // Remembered before the change, since this hero loses the leadership below but is still refused,
  // with a different message.
  const std::int32_t before = account.sCharacterData->DefenderHero;
  Enter();
  Tap(CardOf(hero->HSN));
  Tap("buttonHeroLeader");
  SayYes();
  app.Tap("buttonHeroLock");
  EXPECT_EQ(TakeToast(), Message(21383));
  // Becoming the leader has locked him, and the refused tap must not have undone that.
  EXPECT_TRUE(HeroDisplay::IsLeader(hero->HSN) && Owned(hero->HSN)->Lock == 1);
  Back();
  Tap(CardOf(before));
  app.Tap("buttonHeroLock");
  EXPECT_EQ(TakeToast(), Message(20793));
}

TEST_F(Heroes, TabThatDoesNotExistIsIgnored) {
  Enter();
  HeroDisplay::Select(Make<HeroShowData>(UserData::dHeroDatas->GetBeginData()));
  // Set before the screen is added, as the screen takes the wish from here on opening. It falls
  // back to the first tab and resets the wish to -1.
  Selection::selectHeroInfoTab = 9;
  Screens::AddScreen("KxGameScreen_HeroInfo");
  Settle();
  EXPECT_TRUE(IsShown("TabPage0"));
  EXPECT_EQ(Selection::selectHeroInfoTab, -1);
}

TEST_F(Heroes, AwakenForWhatTheTabAsks) {
  const std::int32_t hsn = account.AddHero(1002, 6)->HSN;
  const auto recipe =
      DataMain_Awaken::Instance()->GetResource(DataHero_HeroBase::Instance()->GetResource(1002)->excelData.awaken_id);
  ASSERT_TRUE(recipe);
  for (const stAwakenMat& needed : recipe->listMat) account.Give(needed.material, needed.material_count);
  account.Give(_tagITEMID::SILVER, recipe->awaken_silvercost);
  Enter();
  // Both amounts are read after the gifts, so the checks below measure just what the awakening
  // takes. The recipe needs at least one material for this.
  const std::int32_t silver = Silver(), material = recipe->listMat[0].material, held = account.Amount(material);
  Tap(CardOf(hsn));
  Tap("Tab2");
  app.Picture("KxGameScreen_HeroInfo_Awaken");
  Tap("Awaken_Button");
  EXPECT_EQ(Selection::selectHero->Awaken, 1);
  EXPECT_EQ(Silver(), silver - recipe->awaken_silvercost);
  EXPECT_EQ(InventoryDatas::GetAmountByItemID(material), held - recipe->listMat[0].material_count);
  EXPECT_FALSE(IsShown("Awaken_Panel"));
}

TEST_F(Heroes, WearACostumeThatThePlayerHas) {
  const stResData_Costume costume = DataHero_Costume::Instance()->GetResEnumerator().At(0).second->excelData;
  const std::int32_t hsn = account.AddHero(costume.basehero, 6)->HSN;
  // Owning the item is what makes the costume wearable; the hero alone isn't enough.
  account.Give(costume.baseitem, 1);
  Enter();
  Tap(CardOf(hsn));
  Tap("buttonHeroCostume");
  EXPECT_EQ(app.TextOf("SetBtnText"), Message(21418));
  Tap(Format("Look_{0}", costume.id));
  Tap("Action");
  app.Picture("KxGamePopup_HeroCostume");
  // The account and the client's selected hero are separate records, and both must have changed.
  EXPECT_EQ(account.Hero(hsn)->HeroCostume, costume.id);
  EXPECT_EQ(Selection::selectHero->HeroCostume, costume.id);
  Tap("heroShowBtnList/Token");
  app.Picture("KxGamePopup_HeroCostume_Token");

  Tap("ChangeHero");
  app.Picture("KxGamePopup_HeroCostumeList");
  Tap("OnlyCostumes");
  // Looks for a hero other than the one shown: if the costume belongs to 1002, then 1003 is taken,
  // otherwise 1002.
  const std::int32_t place = app.At<HeroItemList>("KxGamePopup_HeroCostumeList/heroItemList")
                                 ->FindTutorialHeroSeqNo(costume.basehero == 1002 ? 1003 : 1002);
  app.Run(0.2f);
  Tap(Format("KxGamePopup_HeroCostumeList/HeroItem_{0:D3}", place));
  app.Run(1);
  EXPECT_NE(Selection::selectHero->HeroID, costume.basehero);
  Tap("Look_1");
  Tap("Action");
  EXPECT_TRUE(IsShown("TabPage2")) << "the awakened look leads to the awakening";
}
