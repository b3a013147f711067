/*
 * Plays through the rune screens as a user would: the equipment popup with its preview, the hero's
 * rune tab, raising levels, and working on options with stones. The account is prepared first,
 * then one of the Open helpers signs in and brings up the screen. Runes are followed by their
 * serials, since they move between the bag and a hero. Prices and promised values are read from
 * the screen before confirming and compared with the result afterwards. Several tests also let the
 * server refuse, dawdle or close, and check that the screens stay usable.
 */
#include "core/settings/UserPrefs.h"
#include "data/item/DataItem_Item_SetData.h"
#include "engine/widgets/Toggle.h"
#include "items/ItemsTest.h"
#include "items/runes/lists/InvenRuneList.h"
#include "items/runes/work/KxGamePopup_Rune_Level.h"
#include "items/runes/work/RuneWorkCards.h"
#include "ui/overlays/UIWaiter.h"
#include "ui/stack/Screens.h"

namespace {
/// The leader wears six runes of set 1; the bag holds only those that a test gives.
class RuneScreens : public ItemsTest {
 protected:
  // Runs before any sign-in, so the client starts with this state. With runesRise set, attempts to
  // raise a level succeed; tests that need failures turn it off.
  RuneScreens() {
    TakeAllRunes();
    SetAmount(silver, 500'000);
    app.account.runesRise = true;
  }

  // Changes the account and returns the new rune's serial. The tests call it before they open a
  // screen, so that the signed-in inventory already contains the rune.
  std::int32_t Give(std::int32_t itemID, std::int32_t level = 0) { return app.account.GiveRune(itemID, level)->ISN; }
  std::int32_t Leader() const { return app.account.sCharacterData->DefenderHero; }
  // Looks at the hero selected at this moment, so the answer changes with the selection. An empty
  // slot gives null.
  static Ptr<RuneData> Worn(std::int32_t slot) {
    return UserData::dHeroDatas->GetData(Selection::GetSelectHeroHSN())->dRuneDatas->GetData(slot);
  }
  // The rune must still be in the bag; a sold or worn one is not found there.
  static RuneData& Rune(std::int32_t isn) { return *Held(isn)->sRuneData; }

  void OpenEquipment() {
    EnterLobby();
    Tap("KxGameScreen02/Runes");
  }
  void OpenTab() {
    EnterLobby();
    // The hero is selected before the screen is added, because the screen shows the selected hero.
    Selection::SelectHero(Leader());
    Screens::AddScreen("KxGameScreen_HeroInfo");
    app.Rest();
    Tap("KxGameScreen_HeroInfo/Tab3");
  }
  // Goes straight to the popup after signing in, without the lobby. The rune is one in the bag,
  // not a worn one.
  void OpenWork(std::int32_t isn) {
    SignIn();
    app.Popup<KxGamePopup_Rune_Level>(Value::List{KxGamePopup_Rune_Level::eEnchantType::ItemInven, isn});
  }
  void TapListed(std::int32_t isn) {
    // The equipment popup and the tab name their lists differently, so the list is chosen by what
    // is open.
    Tap(CardOf(IsOpen("KxGamePopup_HeroRune") ? "runeItemList" : "uiInvenRuneList", isn));
  }
  void AwaitRun() {
    // The close button appears when the run of levels is over. A failed assertion leaves only this
    // helper; the calling test goes on.
    ASSERT_TRUE(app.RunUntil([this] { return IsShown("closeButton"); }, 90));
    app.Rest();
  }
  // Positions count from 1 like the option slots, while children count from 0. The option is
  // tapped first, then the stone is looked for among the visible cards.
  void ChooseStone(std::int32_t position, std::int32_t stone) {
    Tap(app.At("listRuneItemOpCard")->Child(position - 1)->Find("m_Panel"));
    // Cards without data are passed over. The last button on the matching card is the one that
    // picks the stone.
    for (RuneWorkCard* card : app.At("KxGamePopup_Rune_Level_Work")->FindAll<RuneWorkCard>(Search::ActiveOnly))
      if (card->itemShowData && card->itemShowData->ItemID == stone)
        return Tap(card->object->FindAll<Button>().back()->object);
    FAIL() << "the stone is not in view";
  }
};

// --- The equipment popup

TEST_F(RuneScreens, ApplyingBringsWhatThePreviewPromised) {
  // One rune for slot 1 and one for slot 2, both of set 2. They go into the preview below.
  const std::int32_t first = Give(10215, 6), second = Give(10225, 9);
  // Fills the list with runes of mixed levels: 10133 % 7 is 4, so that one is +4.
  for (const std::int32_t more : {10133, 10345, 10453, 10163, 10313, 10425}) Give(more, more % 7);
  OpenEquipment();
  // Serials of the runes about to leave the hero, noted while they are still worn.
  const std::int32_t replaced = Worn(1)->ISN, emptied = Worn(6)->ISN, before = Silver();
  // Without a change in the preview there is nothing to apply.
  EXPECT_FALSE(app.At<Button>("uiButton_HeroEquip")->Interactable());
  for (const std::int32_t isn : {first, second}) {
    TapListed(isn);
    Tap("ButtonEquip");
    app.Run(1.2f);
  }
  Tap("after_HeroRune_Info/Slot6/equipSlot");
  TapListed(first);
  app.Picture("KxGamePopup_Rune_SlotInfo");
  Tap("KxGamePopup_Rune_SlotInfo/UnEquip");
  Tap(app.At("KxGamePopup_Rune_ItemInfo")->FindAll<Button>().back()->object);
  app.Picture("KxGamePopup_HeroRune");

  // Reads the ability lines as they stand on the screen. Called before and after applying, it
  // shows whether the preview was right.
  const auto abilities = [this] {
    std::vector<std::string> values;
    for (Object* line : app.At("heroAbility/lines")->Children())
      values.push_back(line->Find<Text>("uiValue")->GetText());
    return values;
  };
  const std::vector<std::string> promised = abilities();
  const std::int32_t price = NumberAt("UnEquipPriceText");
  EXPECT_GT(price, 0);
  Tap("uiButton_HeroEquip");
  // The second tap must not apply again; a double payment would show in the silver below.
  TapTwice("OpTypedPopup/Yes");
  app.Run(3);
  EXPECT_EQ(Silver(), before - price);
  EXPECT_EQ(Worn(1)->ISN, first);
  EXPECT_FALSE(Worn(6));
  // Runes taken off return to the bag, and a rune put on leaves it. A worn rune is therefore not
  // found by Held.
  EXPECT_TRUE(Held(replaced) && Held(emptied) && !Held(second));
  EXPECT_EQ(abilities(), promised);
  EXPECT_FALSE(app.At<Button>("uiButton_HeroEquip")->Interactable());
  // Reverting after an apply must go back to the new state, with slot 6 empty, not to the runes
  // worn at the start.
  Tap("KxGamePopup_HeroRune/Revert");
  EXPECT_FALSE(app.At("after_HeroRune_Info/Slot6")->Find("bgRuneLevel")->Active()) << "an empty place counts nothing";
}

TEST_F(RuneScreens, AnotherHeroIsFollowedThroughARefusalAndAnApply) {
  const std::int32_t isn = Give(10215);
  OpenEquipment();
  Tap("KxGamePopup_HeroRune/HeroSelect");
  app.Picture("KxGamePopup_HeroRune_Select");
  Tap("KxGamePopup_HeroRune_Select/Select");
  Tap("KxGamePopup_HeroRune/Next");
  // If the selection had stayed with the leader, the later checks would say nothing about another
  // hero.
  ASSERT_NE(Selection::GetSelectHeroHSN(), Leader());
  TapListed(isn);
  Tap("ButtonEquip");
  app.Run(1.2f);

  // The server refuses the next request. The preview has to survive that, as the second attempt
  // applies it without choosing the rune again.
  app.account.refusal = 29001;
  Tap("uiButton_HeroEquip");
  Yes();
  Tap("OpTypedPopup/Ok");
  Tap("uiButton_HeroEquip");
  Yes();
  app.Run(2.5f);
  EXPECT_EQ(Worn(1)->ISN, isn);
  // CardOf throws when there is no such card, so the absence of an exception means that the rune
  // is shown as worn.
  EXPECT_NO_THROW(CardOf("before_HeroRune_Info", isn));
}

TEST_F(RuneScreens, LockedRunesAreNotSoldAndValuableOnesAreAskedAbout) {
  const std::int32_t locked = Give(10113), cheap = Give(10123), valuable = Give(10135);
  OpenEquipment();
  const std::int32_t before = Silver();
  Tap("RuneLock_Button");
  for (const std::int32_t isn : {locked, cheap, cheap}) TapListed(isn);  // a second tap unlocks
  Tap("RuneLock_Panel/Done");
  Tap("RuneEqup_Panel/ModeSell");
  // A locked rune gives a notice and is not picked. That is why selling right afterwards says that
  // nothing is chosen.
  TapListed(locked);
  EXPECT_EQ(TakeToast(), ResManagerMessage::GetMsg(21066));
  Tap("RuneSell_Panel/Sell");
  ASSERT_TRUE(Asks(20202));
  Tap("OpTypedPopup/Ok");

  // Choosing all leaves the locked rune out, so the promised price covers the cheap and the
  // valuable one.
  Tap("RuneSell_Panel/All");
  const std::int32_t promised = NumberAt("SellRefundPrice");
  app.Picture("KxGamePopup_HeroRune_Info");
  Tap("RuneSell_Panel/Sell");
  Yes();
  // A second question follows the first because a valuable rune is among those chosen.
  ASSERT_TRUE(Asks(20174));
  Yes();
  EXPECT_TRUE(Held(locked) && !Held(cheap) && !Held(valuable));
  EXPECT_EQ(Silver(), before + promised);
  EXPECT_TRUE(IsShown("RuneEqup_Panel"));
}

TEST_F(RuneScreens, ARuneThatIsSoldLeavesThePreview) {
  const std::int32_t isn = Give(10113);
  OpenEquipment();
  TapListed(isn);
  Tap("ButtonEquip");
  app.Run(1.2f);
  EXPECT_NO_THROW(CardOf("after_HeroRune_Info", isn));
  // The rune is only in the preview and still lies in the bag, so it can be sold from there.
  TapListed(isn);
  Tap("KxGamePopup_Rune_ItemInfo/Sell");
  Yes();
  EXPECT_FALSE(Held(isn));
  // The preview itself stays open; just the sold rune's card has to go from it.
  EXPECT_TRUE(IsShown("after_HeroRune_Info"));
  EXPECT_ANY_THROW(CardOf("after_HeroRune_Info", isn));
}

TEST_F(RuneScreens, TheFilterCountsOnlyAfterOkAndIsKept) {
  const std::int32_t old = Give(10115), young = Give(10125);
  Give(10113);
  OpenEquipment();
  const auto listed = [this] {
    std::vector<std::int32_t> serials;
    for (const Ptr<ItemShowData>& entry : app.At<InvenRuneList>("runeItemList")->listHeroShow)
      serials.push_back(entry->ISN);
    return serials;
  };
  Tap("FilterButton");
  Tap("MainAbility");
  app.Picture("KxGamePopup_RuneFilter_Detail");
  Tap("BtnAbility_7");
  app.Picture("KxGamePopup_RuneFilter");
  // A choice of main ability is thrown away with Cancel, so all three runes are still listed.
  Tap("KxGamePopup_RuneFilter/Cancel");
  EXPECT_EQ(listed().size(), 3u);

  Tap("FilterButton");
  Tap("KxGamePopup_RuneFilter/Detail");
  Tap("BtnStar_5");
  app.Picture("KxGamePopup_RuneFilter_Kinds");
  Tap("KxGamePopup_RuneFilter/Ok");
  // The two runes with five stars remain; 10113 has three and is filtered out.
  EXPECT_THAT(listed(), testing::ElementsAre(old, young));
  Tap("runeItemList/Sort");
  app.Picture("InvenRuneList");
  Tap("dropdownBtn/Arrival");
  app.Stack().OnButtonEscape();
  app.Rest();
  // The stored text is compared exactly, so renaming a field or changing the order breaks this
  // test as well as filters already saved. Five stars are stored as bit 16, and the choice of
  // arrival as sortIndex 1.
  EXPECT_EQ(GameUserData::UserPrefs::PreGetString("UserPrefs_Filter/HeroRune"),
            R"({"nAttr":0,"nStar":16,"nClass":0,"nRarity":0,"orderIndex":0,"nMinUp":0,"nMaxUp":15,"orderSort":-1,)"
            R"("sortIndex":1,"nMainOption":0,"nSub1Option":0,"nSub2Option":0})");
  Tap("KxGameScreen02/Runes");
  // After reopening, the saved order puts the newer rune first and the star filter still holds.
  EXPECT_THAT(listed(), testing::ElementsAre(young, old));
  Tap("KxGamePopup_HeroRune/Help");
  app.Picture("KxGamePopup_RuneInfo_Ability");
}

// --- The hero's rune tab

TEST_F(RuneScreens, OnTheTabARuneIsTakenOffAndPutOnAgain) {
  Give(10125, 6);
  OpenTab();
  app.Picture("KxGameScreen_HeroInfo_Rune");
  const std::int32_t isn = Worn(1)->ISN, before = Silver();
  Tap("runeSlots/Slot1/equipSlot");
  Tap("KxGamePopup_Rune_SlotInfo/ButtonUnLock");
  // A tap on the button named ButtonUnLock sets the lock here. The lock does not keep the rune
  // from being taken off next.
  EXPECT_EQ(Selection::selectHero->dRuneDatas->GetData(1)->RuneLock, 1);
  Tap("KxGamePopup_Rune_SlotInfo/UnEquip");
  const std::int32_t price = NumberAt("OpTypedPopup/Price/Amount");
  Yes();
  // Taking a rune off is paid for at the price named in the question.
  EXPECT_EQ(Silver(), before - price);
  EXPECT_FALSE(IsOpen("KxGamePopup_Rune_SlotInfo"));

  Tap("InvenRuneSetRow_rune_set_1/cardButton");
  TapListed(isn);
  Tap("ButtonEquip");
  // Slot 1 is empty now, so this is the plain question, not the one about replacing a worn rune.
  ASSERT_TRUE(Asks(20170));
  Yes();
  app.Picture("KxGameScreen_HeroInfo_Rune_Equipped");
  app.Run(3);
  EXPECT_EQ(Worn(1)->ISN, isn);
  // The wait during the equip effect must be over, otherwise the next tap would not get through.
  EXPECT_FALSE(app.Stack().IsWaitSceneCoroutine());
  Tap("ModeSell");  // nothing covers the screen any more
  app.Picture("KxGameScreen_HeroInfo_Rune_Sell");
}

TEST_F(RuneScreens, AWornRuneIsOnlyReplacedAfterAWarningAndNeverWhenLocked) {
  const std::int32_t first = Give(10215), second = Give(10225, 12);
  // Locks the rune in slot 2 on the account before the client signs in.
  app.account.Hero(Leader())->dRuneDatas->GetData(2)->RuneLock = 1;
  OpenTab();
  Tap("InvenRuneSetRow_rune_set_2/cardButton");
  TapListed(second);
  app.Picture("KxGamePopup_Rune_ItemList");
  Tap("ButtonEquip");
  // The rune chosen is for slot 2, where the locked one sits, so it is refused outright. Slot 1 is
  // not locked and leads to a question below.
  ASSERT_TRUE(Asks(21066));
  Tap("OpTypedPopup/Ok");
  TapListed(first);
  Tap("ButtonEquip");
  ASSERT_TRUE(Asks(20208));
  Yes();
  app.Run(3);
  EXPECT_EQ(Worn(1)->ISN, first);
  EXPECT_NO_THROW(CardOf("KxGamePopup_Rune_SlotInfo", first));

  TapListed(second);
  Tap("KxGamePopup_Rune_ItemInfo/Sell");
  ASSERT_TRUE(Asks(20174));
  // The first Yes answers the warning about a valuable rune, the second the question that follows.
  Yes();
  Yes();
  EXPECT_FALSE(Held(second) || IsOpen("KxGamePopup_Rune_ItemInfo"));
}

TEST_F(RuneScreens, AWornRuneRisesAndEveryScreenBelowShowsIt) {
  OpenTab();
  Tap("runeSlots/Slot2/equipSlot");
  Tap("KxGamePopup_Rune_SlotInfo/Upgrade");
  // All three are read before the tap, since level, silver and the offered price change with it.
  const std::int32_t level = Worn(2)->RuneLevel, before = Silver(), price = NumberAt("uiTextPrice");
  const std::string promised = app.TextOf("uiNextDesc");
  // A second tap must not buy another level: the level may rise by one and the silver fall by one
  // price.
  TapTwice("uiButtonPanel/Upgrade");
  app.Run(1.4f);
  app.Picture("KxGamePopup_Rune_Level_BuildUp");
  AwaitRun();
  EXPECT_EQ(Worn(2)->RuneLevel, level + 1);
  EXPECT_EQ(Silver(), before - price);
  EXPECT_THAT(Worn(2)->runeMainEffectText(), testing::EndsWith(promised));
  Tap("closeButton");
  // The slot popup was open underneath the whole time, so its title must have been refreshed with
  // the new level.
  EXPECT_EQ(app.TextOf("KxGamePopup_Rune_SlotInfo/uiItemName"), Worn(2)->runeNameText());
}

TEST_F(RuneScreens, TheRuneThatCompletesASetIsCelebrated) {
  const Ptr<RuneDatas> worn = app.account.Hero(Leader())->dRuneDatas;
  worn->Datas.Clear();
  // The number of pieces comes from the table. Slots from 2 up to that number are filled, so the
  // rune for slot 1 is the one missing.
  const auto set = DataItem_Item_SetData::Instance()->GetResource(1);
  for (std::int32_t slot = 2; slot <= set->excelData.set_piece_required; ++slot)
    worn->Datas.Set(slot, app.account.NewRune(10105 + slot * 10));
  const std::int32_t last = Give(10115, 6);
  OpenTab();
  Tap("InvenRuneSetRow_rune_set_1/cardButton");
  TapListed(last);
  Tap("ButtonEquip");
  app.Tap("OpTypedPopup/Yes");
  // The effect is waited for, as it starts some time after the answer. After three more seconds it
  // must be gone and the stack must accept input again.
  ASSERT_TRUE(app.RunUntil([this] { return IsShown("runeSlots/objUifxRuneSet1"); }));
  app.Run(0.6f);
  app.Picture("KxGameScreen_HeroInfo_Rune_Set");
  app.Run(3);
  EXPECT_FALSE(IsShown("runeSlots/objUifxRuneSet1") || app.Stack().IsWaitSceneCoroutine());
}

TEST_F(RuneScreens, TheTabSellsNoRuneThatWasLockedThere) {
  const std::int32_t isn = Give(10115);
  OpenTab();
  Tap("InvenRuneSetRow_rune_set_1/cardButton");
  Tap("ModeLock");
  TapListed(isn);
  // The lock is made in the tab's own lock mode, and its sell mode has to respect it without
  // reopening the screen.
  Tap("objRuneLockPanel/Done");
  Tap("ModeSell");
  TapListed(isn);
  EXPECT_EQ(TakeToast(), ResManagerMessage::GetMsg(21066));
  Tap("objRuneSellPanel/Sell");
  EXPECT_TRUE(Asks(20202));
}

TEST_F(RuneScreens, TheTabListsStonesOnlyToBeLookedAt) {
  OpenTab();
  Tap("TabPage3/Stones");
  Tap("RuneWorkPage/InvenRuneSetRow_rune_set_1/cardButton");
  Tap(app.At("uiInvenRuneList")->Find<SlotItemCard>(Search::ActiveOnly)->object);
  app.Picture("KxGameScreen_HeroInfo_Rune_Stones");
  EXPECT_TRUE(IsOpen("KxGamePopup_Rune_ItemInfo"));
  // A stone opens the same information popup as a rune, but with no buttons to equip, sell or
  // raise it.
  EXPECT_FALSE(IsShown("objButtonPanel") || IsShown("objRuneModePanel"));
  Tap("TabPage3/Runes");
  // Going back to the runes must close what was opened for the stones.
  EXPECT_FALSE(IsOpen("KxGamePopup_Rune_ItemInfo") || IsOpen("KxGamePopup_Rune_ItemList"));
}

TEST_F(RuneScreens, AHerosDetailsShowHisRunesAndAPackLeadsToTheSets) {
  EnterLobby();
  Screens::PopUp("KxGamePopup_HeroInfo_Detail01", Make<HeroShowData>(UserData::dHeroDatas->GetData(Leader())));
  app.Rest();
  const Ptr<RuneData> rune = UserData::dHeroDatas->GetData(Leader())->dRuneDatas->GetData(2);
  Tap(CardOf("KxGamePopup_HeroInfo_Detail01", rune->ISN));
  app.Picture("KxGamePopup_Rune_SlotDetail");
  EXPECT_EQ(app.TextOf("KxGamePopup_Rune_SlotDetail/uiItemName"), rune->runeNameText());
  // The first part leaves popups open; they are closed so that the pack's popup starts on an empty
  // stack.
  app.Stack().CloseAllPopUp();
  app.Rest();

  Screens::PopUp("KxGamePopup_RunePackDesc");
  app.Rest();
  app.Picture("KxGamePopup_RunePackDesc");
  Tap("KxGamePopup_RunePackDesc/RuneSet");
  EXPECT_TRUE(IsOpen("KxGamePopup_RuneInfo_Ability"));
}

TEST_F(RuneScreens, TheHeroListShowsWhatIsWorn) {
  EnterLobby();
  Screens::AddScreen("KxGameScreen_HeroList");
  app.Rest();
  // Called on the controller by name, without a tap, to switch the cards to their rune view.
  app.Stack().GetController("KxGameScreen_HeroList")->Call("OnButton_HeroCardRune");
  app.Run(0.5f);
  app.Picture("SlotHeroRuneCard");
  Tap("KxGameScreen_HeroList/runeslot_hero");
  EXPECT_TRUE(IsShown("TabPage3"));
}

// --- Levels

TEST_F(RuneScreens, ARunGoesOnThroughFailuresToItsTarget) {
  const std::int32_t isn = Give(10125, 8);
  SignIn();  // the choice is the account's
  GameUserData::UserPrefs::PreSetInt("UserPrefs_RuneLevelRepeat", 1);
  OpenWork(isn);
  // With a rune at +8 the next level is offered as the first target. Item 4 below sets it to +12.
  EXPECT_EQ(app.TextOf("dropDownList/MainButton/Text"), "Up to +9");
  app.Picture("KxGamePopup_Rune_Level");
  Tap("dropDownList/MainButton");
  app.Picture("KxGamePopup_Rune_Level_Targets");
  Tap("dropDownList/Item 4");
  const std::int32_t before = Silver(), price = NumberAt("uiTextPrice");
  // Now the attempts fail. The level stays at 8 while silver is still spent; how many attempts fit
  // into the time is open, so at least one price is expected.
  app.account.runesRise = false;
  app.Tap("uiRepeatBtn");
  app.Run(1.4f);
  app.Picture("KxGamePopup_Rune_Level_Failure");
  EXPECT_EQ(Rune(isn).RuneLevel, 8);
  EXPECT_LE(Silver(), before - price);
  app.account.runesRise = true;
  // The back key must neither stop the run nor close the popup while it lasts.
  app.Stack().OnButtonEscape();
  AwaitRun();
  EXPECT_EQ(Rune(isn).RuneLevel, 12);
  // A rune given at +8 has all four options once it reaches +12.
  EXPECT_EQ(Rune(isn).dRuneOptionDatas->Datas.Count(), 4);
  EXPECT_THAT(app.TextOf("runeBefore/uiItemName"), testing::HasSubstr("+8"));
  EXPECT_THAT(app.TextOf("runeAfter/uiItemName"), testing::HasSubstr("+12"));
  app.Picture("KxGamePopup_Rune_UpgradeInfo");
}

TEST_F(RuneScreens, ASeriesEndsByStopByRefusalAndWithTheSilver) {
  const std::int32_t isn = Give(10123);
  // One level is gained before the stop, one with the slow server and none through the refusal, so
  // the last series can pay for one more and then runs out.
  SetAmount(silver, 1000);  // for three levels
  OpenWork(isn);
  Tap("uiRepeatBtn");
  // Stopping lets the attempt already begun finish, so the level rises to 1 and no further.
  Tap("uiRepeatStopBtn");
  AwaitRun();
  EXPECT_EQ(Rune(isn).RuneLevel, 1);
  Tap("KxGamePopup_Rune_UpgradeInfo/Ok");

  // With an answer that takes a second, the waiting sign is up at 0.7 seconds and the stop arrives
  // while the request is open.
  app.server.Dawdle(1);
  app.Tap("uiRepeatBtn");
  app.Run(0.7f);
  ASSERT_TRUE(UIWaiter::Existing()->IsShowingWaiter());
  app.Tap("uiRepeatStopBtn");  // while its request is under way
  AwaitRun();
  EXPECT_EQ(Rune(isn).RuneLevel, 2);
  Tap("KxGamePopup_Rune_UpgradeInfo/Ok");

  app.account.refusal = 29001;
  Tap("uiRepeatBtn");
  Tap("OpTypedPopup/Ok");
  // A refused request raises nothing and ends the series. Its silver is not lost, as the last
  // series still affords a level.
  EXPECT_EQ(Rune(isn).RuneLevel, 2);

  Tap("uiRepeatBtn");
  AwaitRun();
  EXPECT_EQ(Rune(isn).RuneLevel, 3);
  // The message about missing silver comes together with the summary of what was reached.
  EXPECT_TRUE(Asks(21185) && IsOpen("KxGamePopup_Rune_UpgradeInfo"));
}

TEST_F(RuneScreens, WithoutAServerNothingStaysLocked) {
  OpenWork(Give(10123));
  // Closed after the popup is open, so the request itself fails. The run must still come to its
  // close button and free the tabs.
  app.server.Close();
  app.Tap("uiButtonPanel/Upgrade");
  AwaitRun();
  app.Logged("");
  EXPECT_TRUE(app.At<Toggle>("BuildUpTab")->Interactable());
  EXPECT_FALSE(app.Stack().IsWaitSceneCoroutine());
}

// --- Stones

TEST_F(RuneScreens, AnOptionIsAmplifiedAndAnotherConvertedWithinWhatWasOffered) {
  constexpr std::int32_t amplifier = 920010, converter = 920113;  // health by 1 to 2 percent; critical damage
  const std::int32_t isn = Give(10115, 12);
  OpenWork(isn);
  Tap("WorkTab");
  // The value without amplification, needed later because the stored value changes.
  const std::int32_t plain = Rune(isn).dRuneOptionDatas->GetData(2)->Param, stones = Amount(amplifier);
  std::int32_t before = Silver();
  ChooseStone(2, amplifier);
  app.Picture("KxGamePopup_Rune_Level_Work");
  std::int32_t price = NumberAt("KxGamePopup_Rune_Level_Work/uiTextPrice");
  Tap("uiButton_Amplify");
  app.Picture("KxGamePopup_Rune_SubOpUp");
  // The button is kept from before the tap so that it can be pressed once more directly, even if a
  // tap would no longer find it. One stone and one price must be used all the same.
  Button* enchant = app.At<Button>("Enchant");
  Tap("Enchant");
  enchant->onClick();
  app.Run(2);
  // A copy, so the values stay as they are when the conversion changes the rune.
  const RuneOptionData amplified = *Rune(isn).dRuneOptionDatas->GetData(2);
  EXPECT_THAT(amplified.AmplifyValue, testing::AnyOf(1, 2));
  // The stored value already contains the amplification: 5 with 2 on top is stored as 7, with 2
  // kept beside it.
  EXPECT_EQ(amplified.Param, plain + amplified.AmplifyValue);
  EXPECT_EQ(Amount(amplifier), stones - 1);
  EXPECT_EQ(Silver(), before - price);
  EXPECT_EQ(app.TextOf("after_itemOp_0"),
            ResManagerMessage::GetMsg(21684, Format("Health +{0}%", plain), Format("{0}%", amplified.AmplifyValue)));
  Tap("after_button_panel");

  Tap("KxGamePopup_Rune_Level_Work/Convert");
  ChooseStone(1, converter);
  // Read again, because the amplification has been paid in between.
  before = Silver();
  price = NumberAt("KxGamePopup_Rune_Level_Work/uiTextPrice");
  Tap("uiButton_Convert");
  Tap("Enchant");
  app.Run(2);
  Tap("after_button_panel");
  EXPECT_EQ(Rune(isn).dRuneOptionDatas->GetData(1)->OptionID, 6000);
  EXPECT_EQ(Silver(), before - price);
  app.Picture("KxGamePopup_Rune_Level_Converted");
  // The third option. After the first has been converted, choosing another to convert brings a
  // notice.
  Tap(app.At("listRuneItemOpCard")->Child(2)->Find("m_Panel"));
  EXPECT_EQ(TakeToast(), ResManagerMessage::GetMsg(21692));
}

TEST_F(RuneScreens, TheTabOfStonesIsLockedUntilTheRaidsOpen) {
  // Without cleared stages the raids are closed. The rune is at +12, so its level can't be the
  // reason for the lock.
  app.account.dStageClearGrades->Datas.Clear();
  OpenWork(Give(10115, 12));
  EXPECT_FALSE(IsShown("WorkTab"));
  Tap("Button_Lock");
  EXPECT_NE(TakeToast(), "");
  app.Picture("KxGamePopup_Rune_Level_Locked");
}

TEST_F(RuneScreens, StonesWantLevelTwelve) {
  // One level short. The stone can still be chosen, and the notice comes when amplifying is tried.
  OpenWork(Give(10115, 11));
  Tap("WorkTab");
  ChooseStone(2, 920010);
  Tap("uiButton_Amplify");
  EXPECT_EQ(TakeToast(), ResManagerMessage::GetMsg(21681));
}
}  // namespace
