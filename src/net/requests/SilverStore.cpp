/*
 * Sends the three requests to the silver merchant and takes in the answers. Each successful answer
 * replaces the whole offer list in lSilverStoreDatas, books the price and then tells the
 * listeners, who thus find the new state. The list answer carries the price before the offers, the
 * other two carry it after them, so the reads can't be shared or reordered.
 */
#include "net/requests/SilverStore.h"

#include "core/IndicatorTypes.h"
#include "net/records/Inventory.h"
#include "net/records/Shop.h"
#include "net/requests/Holdings.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/requests/Reward.h"
#include "net/session/UserData.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;

void Net::SendPacket_SilverStoreList(std::int32_t isReset) { Send(CI_SilverStoreList, isReset); }
void Net::SendPacket_SilverStoreBuy(std::int32_t nID) {
  if (nID > 0) Send(CI_SilverStoreBuy, nID);
}
void Net::SendPacket_SilverStoreOpenSlot() { Send(CI_SilverStoreOpenSlot); }

namespace {
void OnResponseSilverStoreList(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const Ptr<InventoryData> price = Read<InventoryData>(iPacket);
  if (price->ISN > 0) UserData::dInventoryDatas->UseData(*price);  // else it cost nothing
  iPacket(*UserData::lSilverStoreDatas);
  Answered(IC_SilverStoreList);
}

void OnResponseSilverStoreBuy(InPacket& iPacket) {
  constexpr std::int32_t bought = 20154;
  if (ReadResult(iPacket) != 0) return;
  iPacket(*UserData::lSilverStoreDatas);
  Spend(iPacket);
  // The item index is the argument and is therefore read first; ReadReward then goes on from the
  // position behind it.
  const Reward goods = ReadReward(iPacket, iPacket.Decode4());
  // Offers and price are already booked here. Without an item only the telling, the quest and the
  // toast are left out.
  if (!goods.item) return;
  // A hero changes the number of heroes owned, so the indicator that depends on it is checked
  // again.
  if (goods.isHero) Raise(&UtilEventManager::hitCheckIndicator, IndicatorTypes::HeroCount);
  Answered(IC_SilverStoreBuy);
  CountQuest(_tagQUESTCATEGORY::BUY_ITEM_SILVERSTORE);
  Dialogs::ShowToast(bought);
}

void OnResponseSilverStoreOpenSlot(InPacket& iPacket) {
  constexpr std::int32_t isOpen = 21223;
  if (ReadResult(iPacket) != 0) return;
  iPacket(*UserData::lSilverStoreDatas);
  Spend(iPacket);
  Answered(IC_SilverStoreOpenSlot);
  Dialogs::ShowMessage(isOpen);
}

void InitPacket_SilverStore() {
  AddPacketHandlers({{IC_SilverStoreList, OnResponseSilverStoreList},
                     {IC_SilverStoreBuy, OnResponseSilverStoreBuy},
                     {IC_SilverStoreOpenSlot, OnResponseSilverStoreOpenSlot}});
}
// Joins the same family as the general shops, so both sets of handlers are set up under
// Family::ShopList.
const Family silverStoreFamily(Family::ShopList, InitPacket_SilverStore);
}  // namespace
