/*
 * Turns the clear statistics of a stage into a scrolling list of hero usage cards. MakeStageList
 * builds the entries from session data, then SortReload orders and ranks them and tells the scroll
 * how many there are. Each row finds the list above it and fetches its own entry by index, so
 * entries must be sorted and ranked before the scroll is set up.
 */
#include "heroes/stats/HeroDeckStatsCardList.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <string>

#include "cards/hero/HeroDisplay.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/HeroShowData.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/lists/Ringscroll.h"

REGISTER_COMPONENT(HeroDeckStatsCardList);
REGISTER_COMPONENT(HeroDeckStatsCard);
REGISTER_COMPONENT(HeroDeckStatsCardRow);

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Slider,
    UtilFunction::SetUI_Text;

// The rank copied from the record is provisional, as SortReload replaces it with the position in
// the sorted list.
HeroDeckStatsCard::SlotShowData::SlotShowData(const StageClearHeroDeckStatsData& record, std::int32_t nTotalValue)
    : nRank(record.nRank),
      nHeroID(record.nHeroID),
      nCount(record.nCount),
      nTotalCountValue(nTotalValue),
      sHeroShowData(HeroDisplay::FromTable(record.nHeroID)) {}

void HeroDeckStatsCard::Describe(Fields& f) {
  FIELDS(f, sSlotHeroCard, PecentText, RankText, PecentSlider, GaugeImg, RankImg);
}

void HeroDeckStatsCard::SetCardData(const Ptr<SlotShowData>& entry) {
  constexpr std::int32_t lastMedal = 3;
  sSlotHeroCard->SetCardData(entry ? entry->sHeroShowData : nullptr, false);
  if (!entry) return;
  sSlotHeroCard->slotClickHandler = entry->slotClickHandler;
  if (const auto& row = entry->sHeroShowData->heroBaseData)
    if (Sprite* gauge = ResManager::GetResSprite(Format("gauge_hero_a_{0}", row->heroElementType)))
      GaugeImg->SetSprite(gauge);

  // Both numbers must be at least 1, which also keeps the division away from zero. A count of 30
  // out of 120 gives a share of 0.25, shown as 25.0% with the slider at 0.25.
  const bool isUsed = entry->nCount >= 1 && entry->nTotalCountValue >= 1;
  const float share = isUsed ? static_cast<float>(entry->nCount) / static_cast<float>(entry->nTotalCountValue) : 0;
  SetUI_Text(PecentText, isUsed ? Format("{0:F1}%", share * 100) : "0%");
  SetUI_Slider(PecentSlider, share);

  // Ranks 1 to 3 show a medal image in place of the number; from 4 on the number shows and the
  // image gets no sprite.
  const bool hasMedal = entry->nRank >= 1 && entry->nRank <= lastMedal;
  SetUI_Text(RankText, std::to_string(entry->nRank));
  SetUI_ActiveSelf(RankText, !hasMedal);
  SetUI_ImageEnabled(RankImg, hasMedal ? ResManager::GetResSprite(Format("i_ranking_{0}", entry->nRank)) : nullptr);
}

// --- The list

void HeroDeckStatsCardList::Describe(Fields& f) { FIELDS(f, tabScroll, emptyText); }

void HeroDeckStatsCardList::MakeStageList(AreaModeType eAreaMode) {
  constexpr std::int64_t keysPerMonth = 1'000'000;
  const std::size_t before = listHeroShow.size();
  listHeroShow.clear();
  std::int64_t key = PreLocalStatus::g_SelectStageInfo.nStatsStageIndex;
  // Tower statistics are keyed by month as well as stage: month 4 with stage index 12 gives 12 + 5
  // * 1,000,000 = 5,000,012.
  if (eAreaMode == AreaModeType::TowerDungeon)
    key += (std::int64_t(UserData::sTowerStageData->nTowerCurrentMonth) + 1) * keysPerMonth;
  if (const auto stats = UserData::dStageClearStatStageDatas->GetData(static_cast<std::int32_t>(key)))
    for (const auto& [heroID, record] : stats->Datas) {
      listHeroShow.push_back(Make<HeroDeckStatsCard::SlotShowData>(*record, stats->nTopRankTotalCount));
      // Reads callbackClickHandler at the tap, so the owner may set it after the list is made.
      listHeroShow.back()->slotClickHandler = [this](const Ptr<HeroShowData>& hero) {
        if (callbackClickHandler) callbackClickHandler(hero);
      };
    }
  SetUI_ActiveSelf(emptyText, listHeroShow.empty());
  SortReload();
  // Only a list that got shorter has its position reset, since the old one may lie beyond the new
  // end.
  if (listHeroShow.size() < before) tabScroll->object->Get<ScrollView>()->SetVerticalPosition(1);
}

void HeroDeckStatsCardList::SortReload() {
  // Equal counts keep the order they were added in and still get separate ranks: counts of 50, 30
  // and 30 become ranks 1, 2 and 3.
  std::ranges::stable_sort(listHeroShow, std::greater(), [](const auto& entry) { return entry->nCount; });
  for (std::int32_t rank = 1; const auto& entry : listHeroShow) entry->nRank = rank++;
  tabScroll->Setup(GetTotalItem());
  if (callbackReload) callbackReload();
}

// --- Its rows

void HeroDeckStatsCardRow::Describe(Fields& f) { FIELDS(f, slotCard); }

void HeroDeckStatsCardRow::Reload(Ringscroll* infinity, std::int32_t _index) {
  InfinityBaseItem::Reload(infinity, _index);
  const HeroDeckStatsCardList* const list = object->FindUp<HeroDeckStatsCardList>();
  if (!list) return;
  slotCard->object->SetName(Format("ItemCard_{0:D3}", _index));
  // A row index at or past the end gets no entry, which SetCardData accepts.
  slotCard->SetCardData(_index < list->GetTotalItem() ? list->listHeroShow[_index] : nullptr);
}
