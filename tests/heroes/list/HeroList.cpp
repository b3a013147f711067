/*
 * Works on the list of heroes and on what is reached from it: filters, locks, sale, more slots,
 * storage and training. The usual path is to prepare the account, enter, switch the list to a mode
 * or open a popup, and tap cards. Results are then checked on both sides, in the account and in
 * the client's own data, and refusals are recognised by their question or toast.
 */
#include "cards/hero/SlotHeroCard.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Grade.h"
#include "engine/base/Clock.h"
#include "heroes/HeroTest.h"
#include "ui/UiSetters.h"

TEST_F(Heroes, AreFilteredAtOnceByThePanel) {
  Enter();
  app.Picture("KxGameScreen_HeroList");
  // A reference, so it follows the filters below, while the size is copied to compare with later.
  const auto& listed = app.At<HeroItemList>("heroItemList")->listHeroShow;
  const std::size_t all = listed.size();
  const auto rimOf = [&](const char* card) {
    return app.At(card)->Find<SlotHeroCard>()->heroCard.heroRim->GetSprite();
  };
  EXPECT_NE(rimOf("HeroItem_000"), rimOf("HeroItem_026")) << "a legend looks unlike one of the levy";
  Tap("BtnAttr_3");
  Tap("BtnAttr_2");
  ASSERT_FALSE(listed.empty());
  for (const auto& hero : listed) EXPECT_EQ(hero->heroBaseData->excelData.elenemt, 2) << "one element at a time";
  // A second tap on the chosen element takes the filter off again.
  Tap("BtnAttr_2");
  EXPECT_EQ(listed.size(), all);

  Tap("heroFilter/More");
  Tap("ByArrival");
  Tap("Direction");
  app.Picture("HeroFilter");
  // Compares the first four serial numbers, which must rise. The list has to hold at least four
  // heroes here; card 026 was found above.
  EXPECT_TRUE(
      std::ranges::is_sorted(listed.begin(), listed.begin() + 4, {}, [](const auto& hero) { return hero->HSN; }));
  Tap("HeroItem_009");
  Back();
  EXPECT_FALSE(IsShown("goGroupSort")) << "a tap beside the panel folds it";

  // With a filter on, the list is shorter than the number of heroes owned, so the question shows
  // which of the two is counted. The number stands between markup tags, as in >30<.
  Tap("BtnAttr_3");
  Tap("acquestButton");
  EXPECT_THAT(Question(), testing::HasSubstr(Format(">{0}<", UserData::dHeroDatas->Datas.Count())))
      << "slots are in use, listed or not";
}

TEST_F(Heroes, AreLockedAndUnlockedButNotTheLeader) {
  const std::int32_t hsn = account.AddHero(1002, 6)->HSN, leader = account.sCharacterData->DefenderHero;
  Enter();
  Tap("Right_Panel/Lock");
  Tap(CardOf(hsn));
  EXPECT_EQ(account.Hero(hsn)->Lock, 1);
  EXPECT_TRUE(CardOf(hsn)->Find("heroDisableLock")->ActiveInHierarchy());
  Tap("BtnAttr_2");  // builds the list anew
  Tap(CardOf(hsn));
  EXPECT_EQ(Owned(hsn)->Lock, 0);
  Tap("BtnAttr_0");
  // Drops a message that the earlier taps may have left, so that the next one read belongs to the
  // tap on the leader.
  TakeToast();
  app.Tap(CardOf(leader));
  EXPECT_EQ(TakeToast(), Message(21383));
}

TEST_F(Heroes, AreSoldOnceAfterTheirWarningsForThePriceShown) {
  const Ptr<HeroData> valuable = account.AddHero(1002, 6), locked = account.AddHero(1003, 6);
  const std::int32_t plain = account.AddHero(1001, 3)->HSN;
  // The raised skill and the six stars give this hero two warnings, which come one after the other
  // below.
  valuable->SkillID[0] += 2;
  locked->Lock = 1;
  Enter();
  const std::int32_t silver = Silver();
  const auto price = [](std::int32_t stars) { return DataMain_Grade::Instance()->GetResource(stars)->excelData.Price; };
  Tap("Right_Panel/Sell");
  for (const std::int32_t hsn : {valuable->HSN, locked->HSN, plain}) Tap(CardOf(hsn));
  // Three cards were tapped, but the locked hero doesn't count.
  EXPECT_EQ(app.TextOf("SellCount"), "2/10");
  app.Picture("KxGameScreen_HeroList_Sale");
  Tap("Sell_Panel/Confirm");
  app.Picture("KxGamePopup_HeroSale");
  // The sum covers the two heroes that were taken, with thousands set apart by commas, so 12500
  // would read 12,500.
  EXPECT_EQ(app.TextOf("KxGamePopup_HeroSale/SellMoney"), Format("{0:#,0}", price(6) + price(3)));
  Tap("KxGamePopup_HeroSale/Ok");
  EXPECT_THAT(Question(), testing::StartsWith(Message(21007)));
  SayYes();
  EXPECT_THAT(Question(), testing::StartsWith(Message(21005)));
  // After the first of two answers nothing may be sold yet.
  EXPECT_TRUE(Owned(plain));
  SayYes();
  EXPECT_FALSE(Owned(plain) || Owned(valuable->HSN) || IsOpen("KxGamePopup_HeroSale"));
  EXPECT_EQ(Silver(), silver + price(6) + price(3));
  EXPECT_EQ(app.TextOf("SellCount"), "0/10");
}

TEST_F(Heroes, AtLeastFiveStay) {
  // Emptied first so that the number of heroes is exactly six; selling two would leave four, one
  // too few.
  account.dHeroDatas->Datas.Clear();
  std::vector<std::int32_t> serials;
  for (int i = 0; i < 6; ++i) serials.push_back(account.AddHero(1001, 3)->HSN);
  Enter();
  Tap("Right_Panel/Sell");
  Tap(CardOf(serials[0]));
  Tap(CardOf(serials[1]));
  Tap("Sell_Panel/Confirm");
  app.Tap("KxGamePopup_HeroSale/Ok");
  EXPECT_EQ(TakeToast(), Message(20591, 4));
  Settle();
  EXPECT_EQ(account.dHeroDatas->Datas.Count(), 6);
}

TEST_F(Heroes, GetMoreSlotsForSilverUpToTheLimit) {
  // A reference into the account, so the value set next is what the client receives on entering.
  std::int32_t& slots = account.sCharacterData->HeroInventorySlotLimitCount;
  slots = 190;
  account.Give(_tagITEMID::SILVER, 200'000);
  Enter();
  const std::int32_t silver = Silver();
  Tap("acquestButton");
  // The price grows with the slots gained so far. With a start of 100 and a price of 500 it would
  // be (190 - 100) * 500 = 45000.
  const std::int32_t price = (190 - DataMain_Config::GetConfigInt("c_unit_slot_start")) *
                             DataMain_Config::GetConfigInt("c_unit_slot_extend_price");
  EXPECT_EQ(app.TextOf("OpTypedPopup/Amount"), UtilFunction::GetNumberComma(price));
  SayYes();
  EXPECT_EQ(Silver(), silver - price);
  EXPECT_THAT(app.TextOf("AcquestCount"), testing::EndsWith("/200"));
  // One purchase adds ten slots, 190 to 200, and at the limit the button goes off.
  EXPECT_FALSE(app.At<Button>("acquestButton")->Interactable());
}

TEST_F(Heroes, GoIntoTheStorageAndBack) {
  const std::int32_t hsn = account.AddHero(1002, 6)->HSN;
  // Without any storage slots the first move can't succeed and asks a question instead; slots are
  // opened further down.
  account.sCharacterData->HeroStorageSlotLimitCount = 0;
  Enter();
  Tap("Left_Panel/Storage");
  Tap(CardOf(hsn, "heroInventoryPanel"));
  Tap("m_InventoryToStorageButton");
  EXPECT_EQ(Question(), Message(20938));
  Back();
  Tap("m_EmptyPanel/Open");
  SayYes();
  app.Tap(CardOf(account.sCharacterData->DefenderHero, "heroInventoryPanel"));
  EXPECT_EQ(TakeToast(), Message(21383));

  // Makes the next request fail. The hero must stay where he is and remain chosen, because the
  // second attempt follows without another tap on his card and without a refusal.
  account.refusal = 29001;
  Tap("m_InventoryToStorageButton");
  Back();
  EXPECT_TRUE(Owned(hsn));
  Tap("m_InventoryToStorageButton");
  // A move takes him out of one collection and puts him into the other; being in both or in
  // neither would be wrong.
  EXPECT_TRUE(!Owned(hsn) && account.dHeroStorageDatas->Datas.Has(hsn));
  Tap(CardOf(hsn, "heroStoragePanel"));
  app.Picture("KxGamePopup_HeroStorage");
  Tap("heroStoragePanel/FilterButton");
  app.Picture("KxGamePopup_HeroFilter");
  Back();
  Tap("m_StorageToInventoryButton");
  Back();
  // The list beneath the popup must show the returned hero without being opened anew.
  EXPECT_TRUE(app.At<HeroItemList>("heroItemList")->FindListed(hsn));
}

TEST_F(Heroes, TrainToTheLevelPromised) {
  const std::int32_t hsn = account.AddHero(1002, 6)->HSN;
  account.sCharacterData->PlayerExp = 700;
  account.Give(_tagITEMID::AP, 10);
  Enter();
  const std::int32_t points = UserData::sTicketData->AP;
  Tap("Left_Panel/Training");
  Tap(CardOf(hsn, "heroInventoryPanel"));
  Tap("m_InventoryToStorageButton");
  app.Picture("KxGamePopup_HeroTrainning");
  // Read before the start and compared with the level reached at the very end.
  const std::string promised = app.TextOf("heroTrainningCardList/nextLevel");
  Tap("m_StartTrainnigButton");
  SayYes();
  EXPECT_EQ(UserData::sTicketData->AP, points - 10);
  // Just after the start, less than the full time is left. For a training time of 28800 seconds,
  // 28800 / 3600 - 1 = 7 gives 07:59. This holds for whole hours.
  EXPECT_THAT(app.TextOf("m_mRemainText"),
              testing::StartsWith(Format("{0:D2}:59", DataMain_Config::GetConfigInt("c_training_time") / 3600 - 1)));
  EXPECT_FALSE(app.At<Button>("m_StorageToInventoryButton")->Interactable());

  // Moves the clock past the end of the training instead of waiting; Settle then lets the popup
  // notice.
  Clock::SetUtc(Clock::UtcSeconds() + DataMain_Config::GetConfigInt("c_training_time"));
  Settle();
  Tap("heroTrainningCardList/card");
  HeroItemList* const owned = app.At<HeroItemList>("heroInventoryPanel");
  const std::int32_t slots = owned->SlotMaxCount();
  // Lowers the limit to the number of heroes owned, so there is no room and the return is refused.
  // The old limit must be put back before the next attempt.
  owned->SlotMaxCount(UserData::dHeroDatas->Datas.Count());
  Tap("m_StorageToInventoryButton");
  EXPECT_EQ(Question(), Message(20938));
  Back();
  owned->SlotMaxCount(slots);
  Tap("m_StorageToInventoryButton");
  EXPECT_EQ(Format("Lv.{0}", Owned(hsn)->Level), promised);
}
