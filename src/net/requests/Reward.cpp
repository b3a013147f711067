/*
 * Turns what an answer grants into changes of the session and into the data of the reward popup.
 * ReadReward reads and stores the grant in one go; ShowDataOf wraps it, and ShowReward opens the
 * popup. ShowDrawn does both for an entry that the caller already has.
 */
#include "net/requests/Reward.h"

#include <utility>

#include "data/item/DataItem_Item.h"
#include "net/records/RewardShowData.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

Net::Reward Net::ReadReward(InPacket& iPacket, std::int32_t itemID) {
  Reward reward;
  reward.item = DataItem_Item::Instance()->GetResource(itemID);
  if (!reward.item) return reward;
  reward.isHero = reward.item->excelData.system_efx == "Cash_hero";
  if (!reward.isHero) {
    reward.entry = Read<InventoryData>(iPacket);
    UserData::dInventoryDatas->AddData(reward.entry, true);
    return reward;
  }
  const Ptr<HeroDatas> heroes = Read<HeroDatas>(iPacket);
  UserData::dHeroDatas->SetDatas(*heroes, true);
  reward.hero = heroes->GetBeginData();
  reward.entry = Make<InventoryData>();
  // When no hero came, the entry is an empty record, not null, and HasCome says false.
  if (!reward.hero) return reward;
  // The ticket isn't on the wire but made up here: three heroes give an Amount of 3.
  reward.entry->ItemID = itemID;
  reward.entry->Amount = heroes->Datas.Count();
  reward.entry->FindBaseData();
  return reward;
}

Ptr<RewardShowData> Net::ShowDataOf(const Reward& reward, std::int32_t title) {
  const Ptr<RewardShowData> data = ShowDataOf(reward.entry, title);
  // Stays empty for a plain item.
  data->sHeroData = reward.hero;
  return data;
}
Ptr<RewardShowData> Net::ShowDataOf(const Ptr<InventoryData>& entry, std::int32_t title) {
  const auto data = Make<RewardShowData>();
  data->sInventoryData = entry;
  data->sGetMessage = ResManagerMessage::GetMsg(title);
  return data;
}
void Net::ShowReward(const Ptr<RewardShowData>& reward, std::function<void()> opened, std::function<void()> closed) {
  Screens::PopUp("KxGamePopup_GetRune", reward, std::move(opened), std::move(closed));
}
void Net::ShowDrawn(const Ptr<InventoryData>& entry, std::function<void()> closed) {
  // The entry's own title goes first if it is above 0.
  const Ptr<RewardShowData> reward =
      ShowDataOf(entry, entry->nGetTitleMessage > 0 ? entry->nGetTitleMessage : rewardTitle);
  reward->nLongEffect = 1;
  // The hero is looked up, not read, so it must be in the session before this call.
  if (entry->itemBaseData && entry->itemBaseData->excelData.system_efx == "Cash_hero")
    reward->sHeroData = UserData::dHeroDatas->GetData(entry->ISN);
  Screens::PopUp("KxGamePopup_GetRune", Value::List{reward, true, nullptr}, {}, std::move(closed));
}
