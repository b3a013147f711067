/*
 * Checks the silver merchant's requests as a table: the list of offers, a new list paid with
 * crystals, two purchases and an extra slot. Prepare puts the same two offers on the server's
 * account and into the client's records, so a purchase can be sent without asking for the list
 * first. The checks read the client's records after the answer.
 */
#include "net/requests/SilverStore.h"

#include "RequestCases.h"
#include "data/general/DataMain_Config.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/records/Shop.h"
#include "net/session/UserData.h"
#include "standin/Account.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace SilverStoreCases {
// Numbers of offers, not of items; the requests to buy send these.
constexpr std::int32_t tickets = 6, rune = 1;

/// The client knows what the merchant has.
void Prepare(Account& account) {
  // The offers last a minute from now, so they are still valid when a case buys.
  SilverStoreDatas& store = *account.lSilverStoreDatas;
  store.ResetDate = Account::Now() + 60;
  // The first pair names its type so that the list's type can be deduced; the second is converted
  // to it.
  for (const auto& [id, item] : {std::pair{tickets, 900011}, {rune, 10113}}) {
    const auto offer = Make<SilverStoreData>();
    offer->nID = id;
    offer->nItemID = item;
    offer->nAmount = 1;
    offer->nPrice = 2000;
    // Only a rune needs this record; the case that buys one reads its slot from it.
    if (id == rune) offer->sRuneData = account.NewRune(item);
    store.Datas.push_back(offer);
  }
  UserData::lSilverStoreDatas->SetDatas(store);
}
std::int32_t Held(std::int32_t item) { return UserData::dInventoryDatas->GetAmountByItemID(item); }
// Expects the offer to be there. One that is sold out stays in the list with amount 0, which is
// what the case for a thing looks for.
std::int32_t Left(std::int32_t offer) { return UserData::lSilverStoreDatas->GetData(offer)->nAmount; }
// Prices come from the game's configuration, so the cases follow when it is tuned.
std::int32_t Tuning(const char* key) { return DataMain_Config::GetConfigInt(key); }
std::int32_t Silver() { return UserData::myUserInfo->MyPoint_Silver(); }

const RequestCases silverStore(
    "silver store", Prepare,
    {
        {.name = "what there is",
         .request = CI_SilverStoreList,
         .send = [] { Net::SendPacket_SilverStoreList(0); },
         .fields = Body(0),
         .applied = [] { return UserData::lSilverStoreDatas->ResetDate > 0; },
         .told = "answer 112 0 []",
         .refused = "message 29001"},
        {.name = "something else, for crystals",
         .request = CI_SilverStoreList,
         .send = [] { Net::SendPacket_SilverStoreList(1); },
         .fields = Body(1),
         .applied =
             [] {
               // More than 2 offers shows that the list is no longer the one from Prepare. The 6
               // here is an item, the crystals, and has nothing to do with the offer of the same
               // number; the account starts with 1000 of them.
               return UserData::lSilverStoreDatas->Datas.size() > 2 &&
                      Held(6) == 1000 - Tuning("c_silverstore_refresh_count");
             },
         .told = "answer 112 0 []",
         .refused = {}},
        {.name = "a thing",
         .request = CI_SilverStoreBuy,
         .send = [] { Net::SendPacket_SilverStoreBuy(tickets); },
         .fields = Body(tickets),
         .applied = [] { return Left(tickets) == 0 && Left(rune) == 1 && Held(900011) == 1 && Silver() == 98000; },
         .told = "answer 113 0 []; toast 20154",
         .refused = "message 29001"},
        {.name = "a rune",
         .request = CI_SilverStoreBuy,
         .send = [] { Net::SendPacket_SilverStoreBuy(rune); },
         .fields = Body(rune),
         .applied =
             [] {
               // Looked up by item, as the number that the new thing gets isn't known here.
               // Without a purchase there is no record, hence the check first.
               const Ptr<InventoryData> bought = UserData::dInventoryDatas->GetDataByItemID(10113);
               return bought && bought->sRuneData->RuneSlot == 1;
             },
         .told = "answer 113 0 []; toast 20154",
         .refused = {}},
        {.name = "room for one more",
         .request = CI_SilverStoreOpenSlot,
         .send = [] { Net::SendPacket_SilverStoreOpenSlot(); },
         .fields = {},
         .applied =
             [] {
               // One slot is open, and the price of the first is taken from the 100000 silver at
               // the start.
               return UserData::lSilverStoreDatas->OpenSlot == 1 &&
                      Silver() == 100000 - Tuning("c_silverstore_slotopen_count1");
             },
         .told = "answer 114 0 []; message 21223",
         .refused = "message 29001"},
    });
}  // namespace SilverStoreCases
