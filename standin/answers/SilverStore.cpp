/*
 * Runs the silver store: it draws a changing stock, sells from it and opens further shelves. List
 * replaces the offers when their time is up or the player pays for it; Buy and OpenSlot then work
 * on that same stock in the account. Every handler takes the payment before it changes the store,
 * so a refused payment leaves the offers and shelves as they were.
 */
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_SilverStore.h"
#include "engine/base/Format.h"
#include "net/records/Shop.h"
#include "standin/Answers.h"
#include "standin/world/Luck.h"

namespace {
// Offers last 10800 seconds. Twelve are drawn and shown, but only the first four can be bought
// until OpenSlot adds to them.
constexpr std::int32_t offeredFor = 3 * 3600, shelves = 12, openShelves = 4;

/// Each by its weight, none twice.
std::vector<DataItem_SilverStore::Row> DrawGoods() {
  std::vector<DataItem_SilverStore::Row> stock, drawn;
  int weights = 0;
  for (const auto& [id, row] : DataItem_SilverStore::Instance()->GetResEnumerator()) {
    stock.push_back(row);
    weights += row->excelData.probability[0];
  }
  // Ends early when the remaining goods have no weight left, so a small table gives fewer than
  // twelve offers.
  while (std::ssize(drawn) < shelves && weights > 0) {
    auto next = stock.begin();
    // With weights 5, 3 and 2, a lot of 6 passes the first, leaving 1, and falls below zero at the
    // second, which is drawn. The lot must stay below the sum of the weights, or the walk would
    // run past the end.
    for (int lot = World::Luck().Range(0, weights); (lot -= (*next)->excelData.probability[0]) >= 0;) ++next;
    // The weight is taken off before the erase, which makes the iterator invalid, and keeps the
    // sum equal to what is still in stock.
    weights -= (*next)->excelData.probability[0];
    drawn.push_back(*next);
    stock.erase(next);
  }
  return drawn;
}

void MakeOffers(Account& account) {
  SilverStoreDatas& store = *account.lSilverStoreDatas;
  store.ResetDate = Account::Now() + offeredFor;
  store.Datas.clear();
  for (const DataItem_SilverStore::Row& row : DrawGoods()) {
    const auto offer = Make<SilverStoreData>();
    offer->nID = row->excelData.ID;
    offer->nItemID = row->excelData.ItemID;
    offer->nAmount = row->excelData.count;
    // Range leaves out its upper end, so the 1 is added to make sellpriceMAX a possible price.
    offer->nPrice = World::Luck().Range(row->excelData.sellpriceMIN, row->excelData.sellpriceMAX + 1);
    const auto item = DataItem_Item::Instance()->GetResource(offer->nItemID);
    // A rune is made when it is offered and not when it is sold, so the buyer gets the very rune
    // that was on show.
    if (item && _tagITEMTYPE(item->excelData.type) == _tagITEMTYPE::RUNE)
      offer->sRuneData = account.NewRune(offer->nItemID);
    store.Datas.push_back(offer);
  }
}

/// What the tables want for it.
Ptr<InventoryData> Pay(Account& account, const std::string& item, const std::string& amount) {
  // Both arguments are names of config entries, not values. Without a valid item the request is
  // refused and not granted for free.
  const std::int32_t wanted = DataMain_Config::GetConfigInt(item);
  if (wanted <= 0) throw Refusal(notPossible);
  return account.Take(wanted, DataMain_Config::GetConfigInt(amount));
}

void List(Account& account, InPacket& request, OutPacket& answer) {
  const bool isReset = request.Decode4() == 1;
  auto price = Make<InventoryData>();
  // A reset that is asked for costs its price even if the offers have run out anyway; without one
  // the price record goes out empty.
  if (isReset) price = Pay(account, "c_silverstore_refresh_item", "c_silverstore_refresh_count");
  if (isReset || account.lSilverStoreDatas->ResetDate <= Account::Now()) MakeOffers(account);
  answer(*price);
  answer(*account.lSilverStoreDatas);
}

void Buy(Account& account, InPacket& request, OutPacket& answer) {
  const SilverStoreDatas& store = *account.lSilverStoreDatas;
  const Ptr<SilverStoreData> offer = store.GetData(request.Decode4());
  // Shelves count from 0: with OpenSlot at 0, the offer at index 4 is locked, and with 1 it is
  // open. If the offer is null, only pointers are compared here, and the next line refuses it.
  const bool isLocked = std::ranges::find(store.Datas, offer) - store.Datas.begin() >= openShelves + store.OpenSlot;
  if (!offer || offer->nAmount < 1 || isLocked) throw Refusal(notPossible);
  const Ptr<InventoryData> price = account.Take(_tagITEMID::SILVER, offer->nPrice);
  // An amount of 0 marks the offer as sold. It is set before the store is written, so the answer
  // already shows the empty shelf.
  const std::int32_t amount = std::exchange(offer->nAmount, 0);
  answer(*account.lSilverStoreDatas);
  answer(*price);
  answer.Encode4(offer->nItemID);
  if (offer->sRuneData->ISN <= 0) return account.Reward(offer->nItemID, amount, answer);
  const auto rune = Make<InventoryData>();
  rune->ISN = offer->sRuneData->ISN;
  rune->ItemID = offer->nItemID;
  rune->Amount = 1;
  rune->sRuneData = offer->sRuneData->Clone();  // the store goes on showing it as it was sold
  account.dInventoryDatas->Datas.Set(rune->ISN, rune);
  answer(*rune);
}

void OpenSlot(Account& account, InPacket&, OutPacket& answer) {
  SilverStoreDatas& store = *account.lSilverStoreDatas;
  // The config entries are numbered from 1 and give each further shelf its own price. Where they
  // name no item for the next one, Pay refuses, and this ends the opening.
  const std::int32_t next = store.OpenSlot + 1;
  const Ptr<InventoryData> price =
      Pay(account, Format("c_silverstore_slotopen_item{0}", next), Format("c_silverstore_slotopen_count{0}", next));
  store.OpenSlot = next;
  answer(store)(*price);
}

const Answers silverStore = {{PacketProtocol::CI_SilverStoreList, List},
                             {PacketProtocol::CI_SilverStoreBuy, Buy},
                             {PacketProtocol::CI_SilverStoreOpenSlot, OpenSlot}};
}  // namespace
