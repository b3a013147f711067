/*
 * Answers questions about summons from the tables and the player's records: which are pick-ups and
 * until when, what a pass scroll pays, who may come, and how far the mileage has got. The
 * functions keep no state and read the records anew on each call. LineUp and PreviewReward both
 * turn the heroes of a rate type into show data, but only LineUp sorts them.
 */
#include "lobby/summon/Summons.h"

#include <algorithm>

#include "cards/hero/HeroDisplay.h"
#include "data/general/DataMain_DrawStructure.h"
#include "data/hero/SummonOdds.h"
#include "data/item/DataItem_Item.h"
#include "data/quest/QuestCategory.h"
#include "net/records/HeroShowData.h"
#include "net/records/Inventory.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/requests/Requests.h"
#include "net/requests/Summon.h"
#include "net/session/UserData.h"

namespace Summons {
bool IsPickUp(const stResData_DrawStructure& summon) { return summon.always_on >= 2; }

Ptr<GMEventData> PickUpEvent(std::int32_t summonID) {
  return NetworkModule::UserData::lGMEventDatas->GetActiveDataByValue1(_tagGMEVENT_TYPE::PICKUP_HERO_GACHA, summonID);
}

std::string PeriodOf(const GMEventData& event) {
  constexpr std::int32_t until = 21428;
  const DateTime end = UtilFunction::GetUnixTimeStampToDateTime(event.nEndDate, true);
  return ResManagerMessage::GetMsg(until, end.Year(), end.Month(), end.Day());
}

bool IsPaidByPassScroll(std::int32_t summonID) {
  // Only summon 1 takes the scroll, and a single one is enough.
  return summonID == 1 && InventoryDatas::GetAmountByItemID(Net::passScroll) > 0;
}

std::vector<Ptr<HeroShowData>> LineUp(std::int32_t rateType) {
  std::vector<DataHero_HeroBase::Row> rows = SummonOdds::Heroes(rateType);
  // Compares stars first and then the element number, both descending: (5, 2) comes before (5, 1),
  // and that before (4, 3). The stable sort leaves equal pairs in the order SummonOdds gave.
  std::ranges::stable_sort(rows, std::greater(),
                           [](const auto& row) { return std::pair(row->excelData.stargrade, row->excelData.elenemt); });
  std::vector<Ptr<HeroShowData>> heroes;
  for (const auto& row : rows) heroes.push_back(HeroDisplay::FromTable(row->excelData.id));
  return heroes;
}

void PreviewReward(std::int32_t itemID, std::int32_t rateType) {
  constexpr std::int32_t whoMayCome = 21432;
  const auto item = DataItem_Item::Instance()->GetResource(itemID);
  // The popup needs the item's name, so an unknown item opens nothing.
  if (!item) return;
  Value::List heroes;
  for (const auto& row : SummonOdds::Heroes(rateType))
    heroes.emplace_back(Ptr<HeroData>(HeroDisplay::FromTable(row->excelData.id)));
  Screens::PopUp("KxGamePopup_SelectHero",
                 Value::List{ResManagerMessage::GetMsg(whoMayCome), item->excelData.name, heroes, nullptr});
}

// Until a counter exists under the key, the count is 0 and the flow is whatever the caller passes,
// unclamped.
GemMileage ReadGemMileage(std::int32_t flowWithoutRecord) {
  const std::string key =
      Net::GetQuestValueKey(static_cast<std::int32_t>(_tagQUESTCATEGORY::QUEST_CLEAR_GACHA), 0, 0, 0, 0);
  const Ptr<QuestValueData> counter = NetworkModule::UserData::dOnceQuestValueDatas->GetData(key);
  constexpr std::int32_t mostSteps = 1000;
  // A recorded flow is held between 0 and 1000, so -1 becomes 0 and 1500 becomes 1000; a negative
  // count becomes 0.
  return counter ? GemMileage{std::max(0, counter->Count), std::clamp(counter->Flow, 0, mostSteps)}
                 : GemMileage{0, flowWithoutRecord};
}

DataQuest_Achievement::Row GemMileageStep(std::int32_t flow) {
  return DataQuest_Achievement::Instance()->GetResourceByCategory(
      Net::mileageQuestType, static_cast<std::int32_t>(_tagQUESTCATEGORY::QUEST_CLEAR_GACHA), flow);
}
}  // namespace Summons
