/*
 * Checks buying, first as a table of single requests and then as the whole road of a payment
 * through a simulated phone, store and server. On that road Net::Purchase asks the store, the
 * store keeps the receipt in its unfinished list, and the receipt goes to the server, whose answer
 * lets the client close the payment. The tests break the road at different points, or stop and
 * start the game, and then retry. What they hold to is that a payment is credited exactly once and
 * that its receipt leaves the unfinished list only when it is settled.
 */
#include <gtest/gtest.h>

#include "RequestCases.h"
#include "data/item/DataItem_shop.h"
#include "engine/base/Clock.h"
#include "net/records/Account.h"
#include "net/records/Guild.h"
#include "net/records/Inventory.h"
#include "net/records/Rifts.h"
#include "net/records/Shop.h"
#include "net/requests/Purchase.h"
#include "net/requests/ShopList.h"
#include "net/requests/StorePrice.h"
#include "net/session/UserData.h"
#include "platform/VPPlugController.h"
#include "standin/Account.h"
#include "standin/Habits.h"
#include "standin/PacketServer.h"
#include "standin/device/SdkDevice.h"
#include "support/Harness.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace ShopCases {
std::int32_t Held(std::int32_t item) { return UserData::dInventoryDatas->GetAmountByItemID(item); }
// The client's own count, which is what the purchase limit is held against. A product that was
// never bought has no record, and that counts as 0.
std::int32_t Bought(std::int32_t shopID) {
  const Ptr<ShopBuyData> bought = UserData::dShopBuyDatas->GetData(shopID);
  return bought ? bought->nBuyAmount : 0;
}

// The device is a single instance that outlives a case, so receipts and prepared answers of an
// earlier one have to go first.
const RequestCases shop(
    "shop", [](Account&) { SdkDevice::Instance().Reset(); },
    {
        {.name = "a thing for honour",
         .request = CI_ItemBuy,
         .send = [] { Net::SendPacket_ItemBuy(201, 1); },
         .fields = Body(201, 1),
         .applied =
             [] {
               // The price comes from the shop table, so only the 500 honour that the account
               // starts with is written here.
               const std::int32_t price = DataItem_shop::Instance()->GetResource(201)->excelData.price;
               return Held(900011) == 1 && Bought(201) == 1 && UserData::myUserInfo->MyPoint_Honor() == 500 - price;
             },
         .told =
             "popup KxGamePopup_ItemBuySuccess \"20154\"; answer 110 201 [0]; popup KxGamePopup_ItemUse [a record of "
             "InventoryData, 0]",
         .refused = "message 29001"},
        {.name = "what is sold, and the shop opens",
         .request = CI_ShopList,
         .send = [] { Net::Open_ShopList(_tagSHOPTYPE::SILVER); },
         .fields = Body(2, 0),
         .applied = [] { return UserData::lShopDatas->GetData(301) != nullptr; },
         .told = "add KxGameScreen_Shop [3, true]",
         .refused = "message 29001"},
        {.name = "only what is sold",
         .request = CI_ShopList,
         .send = [] { Net::SendPacket_ShopList(_tagSHOPTYPE::NONE); },
         .fields = Body(2, 0),
         .applied = [] { return UserData::lShopDatas->GetData(301) != nullptr; },
         .told = "answer 109 0 []",
         .refused = {}},
        {.name = "a rift for the guild",
         .request = CI_ItemBuy,
         .send = [] { Net::SendPacket_ItemBuy(601, 1); },
         .fields = Body(601, 1),
         .applied =
             [] {
               // The guild pays, not the player: of the 1000 points set below, 500 are left. The
               // purchase is noted in the guild's own list as well, where 601 has no record
               // before.
               const GuildData& guild = *UserData::sGuildData;
               return UserData::lRiftDungeonDatas->Datas.size() == 1 && guild.GuildConquestPoint == 500 &&
                      guild.GuildRiftRunoutTime > 0 && guild.dShopBuyDatas->GetData(601);
             },
         .told =
             "popup KxGamePopup_OpenRiftDungeon [30101, 0, \"Night Watch\", 1, 1700003600, true, true, true, none]; "
             "answer 110 601 [0]",
         .refused = "message 29001",
         .prepare =
             [](Account& account) {
               // Both get the same number in one assignment, which is what makes the player a
               // member of this guild.
               account.sCharacterData->GuildSN = account.sGuildData->GuildSN = 5;
               account.sGuildData->GuildName = "Night Watch";
               account.sGuildData->GuildConquestPoint = 1000;
             }},
        {.name = "crystals for money",
         .request = CI_Purchase,
         .send = [] { Net::Purchase("crystals_100", 401); },
         .fields = Body(2, "PAY1700000000", "crystals_100", "TRANSACTION1700000000", "sample-purchase-token-1700000000",
                        "sample-developer-payload-1700000000"),
         .applied = [] { return UserData::myUserInfo->MyPoint_Cash() == 1100 && Bought(401) == 1; },
         .told = "answer 111 401 [0]; popup KxGamePopup_ItemBuySuccess",
         .refused = "message 29001",
         .prepare = [](Account&) { Clock::SetUtc(1'700'000'000); }},  // the store counts by the device's clock
    });

/// A phone, a store and a server; the game can be stopped and started again at any point.
class PurchaseRoad : public testing::Test {
 public:
  // The device is reset and the clock set before Start, because Start already reads the store's
  // unfinished receipts. The fixed time also makes payment numbers the same in each run, as they
  // follow the clock.
  PurchaseRoad() : server(account) {
    SdkDevice::Instance().Reset();
    Clock::SetUtc(1'700'000'000);
    Start();
  }
  // Runs before the members are destroyed, so the manager goes while server and account are still
  // there.
  ~PurchaseRoad() override { Stop(); }

  // Stands for a start of the game: player numbers are set by hand, a new manager is pointed at
  // the local server, and the store tells each receipt that it still holds. Server and account are
  // left alone, so they remember what happened before the stop.
  void Start() {
    UserData::ClearUserKey();
    UserData::USN = Account::number;
    UserData::CSN = Account::character;
    manager = Object::Create("NetworkManager");
    manager->Add<NetworkManager>()->SetAddressInfo("127.0.0.1", server.Port());
    SdkDevice& device = SdkDevice::Instance();
    for (const auto& [payID, receipt] : device.unfinished)  // as after each login at the platform
      device.Tell("onRetryPurchase", Json::NewRecord().Set("value", receipt).Write());
    game.Run(0.2f);
  }
  // The pointer keeps its old value, so a Stop needs a Start before the next Stop, the one in the
  // destructor included.
  void Stop() { Object::DestroyNow(manager); }
  void Buy(const char* name = "monthly_crystals", std::int32_t shopID = product) {
    Net::Purchase(name, shopID);
    game.Run(0.3f);
  }
  // Sends what is paid but not settled. The clock is moved on by a minute each time, so repeated
  // rounds don't happen at the same second.
  void Retry() {
    game.Run(1.2f);  // requests keep a distance
    Clock::SetUtc(static_cast<std::int64_t>(Clock::UtcSeconds()) + 60);
    Net::RetryPurchase();
    game.Run(0.3f);
  }

  // Static because it is a default argument of Buy, which can't use an ordinary member.
  static constexpr std::int32_t product = 24;  // one a month
  Harness game;
  // Has to stand before the server, which is constructed from it: members are built in the order
  // of their declaration.
  Account account;
  PacketServer server;
  Object* manager = nullptr;
};

// Each of the four breaks is tried with the game running on and with the game restarted, eight
// rounds in all on one account.
TEST_F(PurchaseRoad, LosesNothingThatWasPaid) {
  using Cut = std::function<void(PurchaseRoad&)>;
  // In order of the road: the game gets no receipt, the receipt can't be sent, the answer is
  // missing, the answer is incomplete. In the last two the client can't know whether the server
  // has already credited the payment.
  const std::pair<const char*, Cut> cuts[] = {
      {"the store's answer never comes",
       [](PurchaseRoad&) { SdkDevice::Instance().Next("purchase", SdkDevice::Answer::Silent); }},
      {"no connection", [](PurchaseRoad& road) { road.server.Close(); }},
      {"the server's answer never comes",
       [](PurchaseRoad& road) { road.server.Misbehave(PacketServer::Fault::Silent); }},
      {"the connection ends within the answer",
       [](PurchaseRoad& road) { road.server.Misbehave(PacketServer::Fault::CutOff); }},
  };
  for (const auto& [name, cut] : cuts) {
    for (const bool isStopped : {false, true}) {
      SCOPED_TRACE(Format("{0}, stopped: {1}", name, isStopped));
      // Read anew in each round, since the crystals of earlier rounds stay on the account.
      const std::int32_t before = account.Amount(_tagITEMID::GEM);
      cut(*this);
      Buy("crystals_100", 401);
      server.Open();
      if (isStopped) {
        Stop();
        Start();
      }
      Retry();
      // If the store stayed silent, the receipt lies only with the store and Retry has nothing to
      // send. Start makes the store tell it, so a restart and a second Retry are needed.
      if (SdkDevice::Instance().unfinished.size() == 1 && !isStopped) {  // the game never heard of it
        Stop();
        Start();
        Retry();
      }
      // An exact sum shows both errors: a lost payment would leave the old amount, one credited
      // twice would give 200 more.
      EXPECT_EQ(account.Amount(_tagITEMID::GEM), before + 100);
      EXPECT_TRUE(SdkDevice::Instance().unfinished.empty());
    }
  }
}

/// Store and account begin anew with each start of the program, and remember what their files hold.
TEST_F(PurchaseRoad, GoesOnInTheNextProcess) {
  SdkDevice& device = SdkDevice::Instance();
  account.file = game.Home() + "/account";
  // Imitates a new process. The account is assigned in place, so the server goes on with the same
  // object; its file name is lost by that and must be put back before Begin. The store is emptied
  // and bound to its file before Start, which tells the receipts found there.
  const auto begin = [&] {
    Stop();
    const std::string file = account.file;
    account = Account(true);
    account.file = file;
    account.Begin();
    device.Reset();
    device.KeepIn(game.Home() + "/store");
    Start();
  };
  // Gives the first begin a file to go on from.
  account.Save();
  begin();
  // The middle round pays without a connection; the last one shows that buying works as usual
  // afterwards.
  for (const bool isCutOff : {false, true, false}) {
    SCOPED_TRACE(isCutOff);
    const std::int32_t before = account.Amount(_tagITEMID::GEM);
    if (isCutOff) server.Close();
    Buy("crystals_100", 401);
    server.Open();
    // Also done after rounds that went well, so a settled payment must not be credited again by a
    // restart.
    begin();
    Retry();
    EXPECT_EQ(account.Amount(_tagITEMID::GEM), before + 100);
    EXPECT_TRUE(device.unfinished.empty());
  }
}

/// The game hears of two purchases at once, and only of one what it asked for.
TEST_F(PurchaseRoad, CountsWhatTheReceiptNames) {
  // The store's answer for 401 is held back while 24 is asked for, so when it is released the last
  // product asked for is not the one on the receipt. With the server closed, the count can only
  // come from that receipt, and 24 must stay at 0.
  SdkDevice& device = SdkDevice::Instance();
  device.Next("purchase", SdkDevice::Answer::Held);
  Buy("crystals_100", 401);
  device.Next("purchase", SdkDevice::Answer::Silent);
  server.Close();
  Buy();
  device.Release();
  game.Run(0.3f);
  EXPECT_EQ(Bought(product), 0);
  server.Open();
}

// Four attempts at a product that may be bought once a month: cancelled in the store, refused by
// the server, successful, and one too many. The first two must leave the count at 0, or the third
// would be stopped by the limit.
TEST_F(PurchaseRoad, OnlyWhatWasBoughtCountsAgainstTheLimit) {
  SdkDevice::Instance().Next("purchase", SdkDevice::Answer::Cancelled);
  Buy();
  EXPECT_EQ(Bought(product), 0);
  // Holds for one purchase: the third succeeds although nothing here sets it back.
  account.refusal = 29001;
  Buy();
  EXPECT_EQ(Bought(product), 0);
  EXPECT_TRUE(SdkDevice::Instance().unfinished.empty());
  game.Run(1.2f);
  Buy();
  EXPECT_EQ(Bought(product), 1);
  game.Run(1.2f);
  // Empties the list of requests received, so that the check below sees only what the last Buy
  // sends.
  server.TakeRequests();
  Buy();  // one a month
  EXPECT_TRUE(server.TakeRequests().empty());
  EXPECT_TRUE(SdkDevice::Instance().unfinished.empty());
}

TEST_F(PurchaseRoad, WhatIsRefusedTheSecondTimeStaysBought) {
  ASSERT_TRUE(Habit::Choose("receipts"));
  server.Misbehave(PacketServer::Fault::Silent);
  Buy();
  for (int tries = 0; tries < 2; ++tries) Retry();  // the first finds that the line is gone
  // The server booked the payment although its answer never came, and the same receipt sent again
  // doesn't raise its count to 2. The refusal of the repeat must not take the purchase from the
  // client either.
  EXPECT_EQ(account.dShopBuyDatas->GetData(product)->nBuyAmount, 1);
  EXPECT_EQ(Bought(product), 1);
  EXPECT_TRUE(SdkDevice::Instance().unfinished.empty());
}

TEST_F(PurchaseRoad, ARefusalThatNamesNoPaymentIsAboutTheLastOne) {
  server.tamper = [](std::int32_t, std::vector<std::uint8_t>& answer) { answer = {1, 0, 0, 0, 0, 0, 0, 0}; };
  Buy();
  EXPECT_EQ(Bought(product), 0);
  EXPECT_TRUE(SdkDevice::Instance().unfinished.empty()) << "the store would tell it at each login";
  // After this only a new request can fill the list, so an empty one shows that Retry had nothing
  // left to send.
  server.TakeRequests();
  Retry();
  EXPECT_TRUE(server.TakeRequests().empty());
}

TEST_F(PurchaseRoad, ARefusalOfAnotherPaymentLeavesThisOneOpen) {
  server.tamper = [](std::int32_t, std::vector<std::uint8_t>& answer) { answer = {1, 0, 0, 0, 1, 0, 'x', 0, 0, 0}; };
  Buy();
  EXPECT_EQ(Bought(product), 1);
  // The server's own answers come through again, so the payment that was left open can be settled
  // by the Retry.
  server.tamper = nullptr;
  Retry();
  EXPECT_TRUE(SdkDevice::Instance().unfinished.empty());
}

// The first payment reaches the store but not the server. A second Buy must stop at the client's
// limit before the store is asked, otherwise there would be two receipts.
TEST_F(PurchaseRoad, WhatIsPaidCountsAgainstTheLimitEvenUnsent) {
  server.Close();
  Buy();
  EXPECT_EQ(SdkDevice::Instance().unfinished.size(), 1u);
  Buy();
  EXPECT_EQ(SdkDevice::Instance().unfinished.size(), 1u) << "the store was asked again";
  server.Open();
  Retry();
  EXPECT_EQ(Bought(product), 1);
}

// The first list request only opens the connection, so that the silence falls on the second one.
// The purchase has to wait behind that one: still open after the 0.3 seconds in Buy, settled a
// second later.
TEST_F(PurchaseRoad, AnotherRequestIsNotInTheWay) {
  Net::SendPacket_ShopList(_tagSHOPTYPE::NONE);  // connects
  game.Run(1.2f);
  server.Misbehave(PacketServer::Fault::Silent);
  Net::SendPacket_ShopList(_tagSHOPTYPE::NONE);
  Buy();
  EXPECT_EQ(SdkDevice::Instance().unfinished.size(), 1u) << "the other still waits for its answer";
  game.Run(1);
  EXPECT_TRUE(SdkDevice::Instance().unfinished.empty());
  EXPECT_EQ(Bought(product), 1);
}

// The store gives prices in millionths: 990'000 becomes "$0.99", and 5'000'000 becomes "$5"
// without decimals. Large amounts get a comma between thousands.
TEST_F(PurchaseRoad, PricesComeOnceADayInThePlayersCurrency) {
  SdkDevice& device = SdkDevice::Instance();
  device.currency = "USD";
  device.prices["crystals_100"] = 990'000;
  device.prices["crystals_500"] = 5'000'000;
  Net::GetStorePrice();
  game.Run(0.1f);
  EXPECT_EQ(Net::m_dStorePrice["crystals_100"], "$0.99");
  EXPECT_EQ(Net::m_dStorePrice["crystals_500"], "$5");
  EXPECT_EQ(Net::m_dStorePrice["crystals_1200"], "$12,000");
  // Text that can't be read as prices must leave the known ones as they are.
  Net::ParseStorePrice("");
  Net::ParseStorePrice("nonsense");
  EXPECT_EQ(Net::m_dStorePrice["crystals_100"], "$0.99");
}
}  // namespace ShopCases
