// A purchase, a summon and a battle while the line breaks or the whole program is killed, at each step.
#include <gtest/gtest.h>

#include <map>

#include "battle/results/ResultTest.h"
#include "data/general/DataMain_DrawStructure.h"
#include "data/resources/MessageData_StringSystem.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Files.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/requests/Purchase.h"
#include "net/requests/Summon.h"
#include "net/session/UserData.h"
#include "standin/Habits.h"

namespace {
constexpr std::int32_t gems = static_cast<std::int32_t>(_tagITEMID::GEM);
constexpr std::int32_t firstStage = 100101;

/// All that the player has, as a text that tells what differs.
std::string SumsOf(const InventoryDatas& bag, const HeroDatas& heroes, const TicketData& tickets,
                   const CharacterData& player) {
  // Adds up the stacks of an item and sorts by id, so that neither the order of the records nor
  // the way they are stacked shows as a difference. Items that add up to 0 are left out below: a
  // used-up entry equals a missing one.
  std::map<std::int32_t, std::int64_t> things;
  for (const auto& [serial, entry] : bag.Datas) things[entry->ItemID] += entry->Amount;
  std::string sums = Format("action points {0}, experience {1}, heroes", tickets.AP, player.PlayerExp);
  // Sorted by HSN for the same reason; what it holds is each hero's experience.
  std::map<std::int32_t, std::int32_t> levels;
  for (const auto& [hsn, hero] : heroes.Datas) levels[hsn] = hero->Exp;
  for (const auto& [hsn, exp] : levels) sums += Format(" {0}:{1}", hsn, exp);
  sums += ", things";
  for (const auto& [item, amount] : things)
    if (amount > 0) sums += Format(" {0}:{1}", item, amount);
  return sums;
}
std::string SumsOf(const Account& account) {
  return SumsOf(*account.dInventoryDatas, *account.dHeroDatas, *account.sTicketData, *account.sCharacterData);
}

/// The game as it is played: its files outlive it.
struct KeptGame : ResultGame {
  // Only fills the account and writes it to its file. The tests call `Kill` for the first start
  // too, so that it already reads from the file and keeps the store's purchases in a folder.
  KeptGame() {
    account.Give(_tagITEMID::AP, 1000);  // none comes back by itself
    account.Give(_tagITEMID::GEM, 10000);
    account.file = Home() + "/account";
    account.Save();
  }
  /// The program ends this moment, and is started again.
  void Kill() {
    EndClient();
    // The new account knows no path, so the old one's is kept across the exchange. What wasn't
    // saved by now is lost, as it would be with a killed program.
    const std::string file = account.file;
    account = Account(true);
    account.file = file;
    SdkDevice::Instance().Reset();
    // After the reset, the unfinished purchases are found again in this folder. Both steps must
    // come before the start, which takes them up.
    SdkDevice::Instance().KeepIn(Home() + "/store");
    Start();
  }
  // Reads the file into an account of its own, so that looking at what was saved doesn't touch the
  // one in use.
  Account InFile() const {
    Account held(true);
    held.file = account.file;
    held.Begin();
    return held;
  }
  // The same text from the client's copy, to be held against that of the account.
  std::string ClientSums() const {
    return SumsOf(*UserData::dInventoryDatas, *UserData::dHeroDatas, *UserData::sTicketData, *UserData::sCharacterData);
  }
};

// An action that may be broken off. `prepare` runs before the account is read for comparison, so
// its own changes don't count; `begin` runs under the mishap.
struct Deed {
  const char* name;
  void (*prepare)(KeptGame& game);
  void (*begin)(KeptGame& game);  // sends the request
  /// Whether it has happened once, or not at all. `last` is the account before it.
  bool (*isWhole)(const Account& last, const Account& now);
};

// The first row of the table that is paid for in gems, or 0 if there is none. The request and the
// check both use it, so they speak of the same price.
std::int32_t SummonForGems() {
  for (const auto& [id, row] : DataMain_DrawStructure::Instance()->GetResEnumerator())
    if (row->excelData.resource1 == gems) return id;
  return 0;
}

// The purchase has to stay first, because the test knows it by its address. It is also judged more
// strictly than the others: exactly 100 gems more, so it must have come through even when the
// program was killed.
const Deed deeds[] = {
    {"a purchase", [](KeptGame&) {}, [](KeptGame&) { Net::Purchase("crystals_100", 401); },
     [](const Account& last, const Account& now) { return now.Amount(gems) == last.Amount(gems) + 100; }},
    {"a summon", [](KeptGame&) {}, [](KeptGame&) { Net::SendPacket_HeroGacha(SummonForGems(), 1, false); },
     [](const Account& last, const Account& now) {
       // Hero and payment must go together. At a price of 50, one hero for 50 gems is whole, and
       // so is none for 0; 50 gems gone without a hero, or two heroes, are not.
       const auto price = DataMain_DrawStructure::Instance()->GetResource(SummonForGems())->excelData.count;
       const std::int32_t summoned = now.dHeroDatas->Datas.Count() - last.dHeroDatas->Datas.Count();
       return summoned <= 1 && last.Amount(gems) - now.Amount(gems) == price * summoned;
     }},
    {"a battle's result", [](KeptGame& game) { game.Enter(firstStage); },
     [](KeptGame& game) { game.Decide(ResultGame::End::Won); },
     [](const Account& last, const Account& now) {
       // Either the battle is still kept as the last one and has brought no experience, or it is
       // closed and has brought the stage's reward exactly once.
       const std::int32_t exp = DataStage_StageBase::Instance()->GetResource(firstStage)->excelData.exp_reward;
       const bool isOffered = now.sLastBattleData->StageIndex == firstStage;  // to be gone on with, for nothing
       return now.sCharacterData->PlayerExp - last.sCharacterData->PlayerExp == (isOffered ? 0 : exp);
     }}};

using Fault = PacketServer::Fault;
// What goes wrong on the line, and when the program is killed: right after the request is made,
// half a second later, once the question to ask again is open, or not at all.
struct Mishap {
  const char* name;
  Fault fault;
  enum { AtOnce, BeforeTheAnswer, WhenAsked, Never } killed;
};
// A kill before the answer needs a silent server, or the answer might come within the half second.
// A kill at the question needs a broken line, since that is what raises it.
constexpr Mishap mishaps[] = {{"the line ends instead of an answer", Fault::HangUp, Mishap::Never},
                              {"the line ends within the answer", Fault::CutOff, Mishap::Never},
                              {"killed before the request has left", Fault::None, Mishap::AtOnce},
                              {"killed before the answer", Fault::Silent, Mishap::BeforeTheAnswer},
                              {"killed at the question whether to ask again", Fault::HangUp, Mishap::WhenAsked}};
}  // namespace

// Runs each deed under each mishap in one game, so whatever one round leaves behind goes into the
// next. That is why each begins in the lobby and compares with the account as it was just before.
TEST(NothingIsLost, WhateverBreaks) {
  KeptGame game;
  game.Kill();
  for (const Deed& deed : deeds)
    for (const Mishap& mishap : mishaps) {
      SCOPED_TRACE(Format("{0}, {1}", deed.name, mishap.name));
      ASSERT_TRUE(game.BackToLobby()) << game.Top();
      deed.prepare(game);
      // Taken after `prepare`, from the file: entering the battle has its own effects, which must
      // not be counted as those of its result.
      const Account before = game.InFile();
      game.server.Misbehave(mishap.fault, mishap.fault == Fault::None ? 0 : 1);
      deed.begin(game);
      // Time for the request to leave while the answer stays out.
      if (mishap.killed == Mishap::BeforeTheAnswer) game.Run(0.5f);
      if (mishap.killed == Mishap::Never || mishap.killed == Mishap::WhenAsked)
        ASSERT_TRUE(game.PlayUntil([] { return KeptGame::Reachable("OpTypedPopup/Yes") != nullptr; }, 60))
            << game.Top();
      if (mishap.killed == Mishap::Never) game.Touch("OpTypedPopup/Yes");
      // What a refused receipt has brought is told by the next login.
      const bool isRefused = Habits::receipts && &deed == deeds;
      // Whoever isn't killed has answered "Yes" and goes on. A refused purchase needs the restart
      // all the same, for its goods to be seen.
      if (mishap.killed != Mishap::Never || isRefused) game.Kill();
      game.Settle();
      game.Run(3);
      EXPECT_TRUE(deed.isWhole(before, game.account));
      // Three views have to agree: the client's, the account in use and the file. The store must
      // have nothing open either, or the purchase would be taken up once more.
      EXPECT_EQ(game.ClientSums(), SumsOf(game.account));
      EXPECT_EQ(SumsOf(game.InFile()), SumsOf(game.account));
      EXPECT_TRUE(SdkDevice::Instance().unfinished.empty());
      game.GoOnTo(GameHarness::lobby);
    }
}

/// The server has credited the receipt, and refuses what it knows already.
TEST(NothingIsLost, APurchaseThatIsRefusedWhenItIsAskedAgainIsNotOfferedAgain) {
  constexpr std::int32_t oneAMonth = 24;
  KeptGame game;
  game.Kill();
  ASSERT_TRUE(game.BackToLobby()) << game.Top();
  // Chosen only after the game is in the lobby. The first answer is then lost with the line, and
  // the "Yes" sends a receipt that has been credited already.
  ASSERT_TRUE(Habit::Choose("receipts"));
  game.server.Misbehave(Fault::HangUp);
  Net::Purchase("monthly_crystals", oneAMonth);
  ASSERT_TRUE(game.PlayUntil([] { return KeptGame::Reachable("OpTypedPopup/Yes") != nullptr; }, 60)) << game.Top();
  game.Touch("OpTypedPopup/Yes");
  game.Settle();
  EXPECT_TRUE(SdkDevice::Instance().unfinished.empty());
  // Bought once on both sides: the refusal neither adds a second purchase nor hides the first.
  EXPECT_EQ(game.account.dShopBuyDatas->GetData(oneAMonth)->nBuyAmount, 1);
  EXPECT_EQ(NetworkModule::UserData::dShopBuyDatas->GetData(oneAMonth)->nBuyAmount, 1);
}

/// Its goods don't come between them.
TEST(NothingIsLost, APurchaseComesAsSoonAsTheNewsOfTheDayAreClosed) {
  constexpr std::int32_t day = 86400;
  KeptGame game;
  game.Kill();
  ASSERT_TRUE(game.BackToLobby()) << game.Top();
  Net::Purchase("crystals_100", 401);
  // The day changes between the request and the kill, so the next start has both the day's news
  // and an unfinished purchase to deal with.
  Clock::SetUtc(Clock::UtcSeconds() + day);
  game.Kill();
  game.Settle();
  // Closes the news one by one until the mail is on top; 20 bounds the loop should it never come.
  for (int news = 0; news < 20 && game.Top() != "KxGameScreen_Mail"; ++news) game.Back();
  // The purchase still waits while the mail is open. Closing that lets it finish, and its goods
  // are shown within a second.
  EXPECT_FALSE(SdkDevice::Instance().unfinished.empty());
  game.Back();
  game.Run(1);
  EXPECT_EQ(game.Top(), "KxGamePopup_ItemBuySuccess");
  EXPECT_TRUE(SdkDevice::Instance().unfinished.empty());
}

TEST(NothingIsLost, TellsThePlayerThatItCantBeSaved) {
  ResultGame game;
  // A plain file now stands where the account's path needs a folder, so neither the folder nor the
  // file in it can be made.
  Files::WriteWhole(game.Home() + "/full", "no folder");
  game.account.file = game.Home() + "/full/account";
  game.Start();
  ASSERT_TRUE(game.Await([&] { return game.IsOpen("OpTypedPopup"); }));
  game.Settle();
  EXPECT_EQ(game.Harness::TextOf("OpTypedPopup/Message/Message"),
            MessageData_StringSystem::GetSystemMsg("System_Storage_Fault"));
  game.Picture("storage_fault");
  game.Touch("OpTypedPopup/Ok");
  game.Run(3);
  // The dialog must not return in the seconds after it was closed, though saving is still
  // impossible.
  EXPECT_FALSE(game.IsOpen("OpTypedPopup")) << "once is enough";
  EXPECT_TRUE(game.Logged("can't make the folder"));
}
