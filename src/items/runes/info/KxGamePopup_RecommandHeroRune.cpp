/*
 * Turns the figures of what players give a hero into a ranking of rune sets, a set for each slot
 * and a main option for slots 2, 4 and 6. RuneAdvice does the reckoning in its constructor: Rank
 * must come before FillSlots, which hands out slots in ranking order. MakePage builds a new
 * RuneAdvice for the tab, draws it and keeps nothing of it. OnSet stores the two records that
 * later tab changes read again.
 */
#include "items/runes/info/KxGamePopup_RecommandHeroRune.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "cards/rune/RuneTexts.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/resources/ResManager.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "heroes/stats/KxGamePopup_HeroStats.h"
#include "items/common/Arguments.h"
#include "items/runes/lists/RuneFilter.h"
#include "net/records/HeroStats.h"
#include "net/records/RunePrices.h"
#include "ui/UiSetters.h"

using UtilFunction::AddChild;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ImageEnabled;
using UtilFunction::SetUI_Text;
using UtilFunction::SetUI_ToggleIndex;

REGISTER_COMPONENT(KxGamePopup_RecommandHeroRune);

RuneAdvice::RuneAdvice(const HeroRecommendRuneStatsDatas& sets, const HeroRecommendRuneStatsMainOpDatas& mainOptions,
                       bool isHighRune) {
  Rank(sets, isHighRune);
  FillSlots();
  std::array<std::int32_t, 3> most{};
  for (const auto& option : mainOptions.Datas) {
    const std::int32_t slot = option->nRuneSlot, count = isHighRune ? option->nHighCount : option->nCount;
    // Slots 2, 4 and 6 become places 0, 1 and 2; odd slots and numbers out of range are passed
    // over.
    if (slot < 1 || slot > runeSlotCount || slot % 2 != 0) continue;
    const auto place = static_cast<std::size_t>(slot / 2 - 1);
    // Strictly more is needed to replace an option, so the first of equal counts stays and a count
    // of 0 is never chosen. Counts of 10, 10 and 12 pick the first and then the third.
    if (count <= most[place]) continue;
    most[place] = count;
    mainOptionOfSlot[place] = option->nMainOpIndex;
  }
}

void RuneAdvice::Rank(const HeroRecommendRuneStatsDatas& sets, bool isHighRune) {
  for (const auto& [type, set] : sets.Datas) {
    const RuneSetCard::SlotShowData figures(*set, isHighRune ? sets.nTopRankTotalHighCount : sets.nTopRankTotalCount,
                                            isHighRune);
    // FillSlots reads the table entry of each ranked set without testing it, so a set without one
    // must be dropped here.
    if (figures.nCount > 0 && DataItem_Item_SetData::Instance()->GetResource(figures.nRuneType))
      ranking.push_back({figures});
  }
  // Highest count first, and the higher type first among equals: counts 50, 50 and 80 of types 3,
  // 7 and 1 give the order 1, 7, 3.
  std::ranges::sort(ranking, std::greater(),
                    [](const RankedSet& set) { return std::pair(set.figures.nCount, set.figures.nRuneType); });
  std::int32_t rank = 0;
  for (RankedSet& set : ranking) set.figures.nRank = ++rank;
}

/// A set that most players choose gets more slots than it needs.
void RuneAdvice::FillSlots() {
  // With six free slots and a set that needs 2 pieces, a share of 90 percent fills all 6, 60
  // percent fills 4 and 30 percent fills 2. A set of 4 pieces stays at 4 even at 90 percent.
  constexpr float nearlyAll = 83.333336f, half = 50;
  constexpr std::int32_t largeSet = 4;
  for (RankedSet& set : ranking) {
    const RuneSetCard::SlotShowData& figures = set.figures;
    const std::int32_t pieces =
        DataItem_Item_SetData::Instance()->GetResource(figures.nRuneType)->excelData.set_piece_required;
    const std::int32_t free = runeSlotCount - static_cast<std::int32_t>(setOfSlot.size());
    // A set that doesn't fit is skipped, not the end of the search. With 2 slots free, a set of 4
    // pieces is passed over and a lower one of 2 pieces can still take them.
    set.isSuggested = free > 0 && pieces <= free;
    if (!set.isSuggested) continue;
    // A total of 0 would make the division meaningless; the share then counts as above every
    // threshold.
    const float share = figures.nTotalCountValue == 0
                            ? std::numeric_limits<float>::infinity()
                            : static_cast<float>(figures.nCount) / static_cast<float>(figures.nTotalCountValue) * 100;
    const std::int32_t slots = share > nearlyAll && pieces != largeSet ? runeSlotCount
                               : share > half                          ? largeSet
                                                                       : pieces;
    // The clamp keeps setOfSlot within the slots of a hero: a set of 2 pieces with a 60 percent
    // share asks for 4, but gets 2 if only 2 are free.
    setOfSlot.insert(setOfSlot.end(), static_cast<std::size_t>(std::clamp(slots, 0, free)), figures.nRuneType);
  }
}

void KxGamePopup_RecommandHeroRune::OnCreate() {
  RvController::OnCreate();
  for (Toggle* tab : m_TabMenu)
    tab->onChanged.Add(this, [this, page = tab->object->SiblingIndex()](bool isOn) {
      // A toggle also reports being switched off, and may report before the first OnSet has stored
      // any figures.
      if (isOn && sets_) MakePage(page);
    });
}

void KxGamePopup_RecommandHeroRune::OnSet(const Value& data) {
  RvController::OnSet(data);
  const Arguments arguments(this, data);
  // The comparison gives 1 for the value 1 and 0 for any other, so the page is always one of the
  // two tabs.
  const std::int32_t page = arguments.Int(2) == 1;
  SetUI_ToggleIndex(m_TabMenu, page);
  sets_ = arguments.Record<HeroRecommendRuneStatsDatas>(0);
  mainOptions_ = arguments.Record<HeroRecommendRuneStatsMainOpDatas>(1);
  // MakePage dereferences both records, so empty ones stand in for those that didn't come.
  if (!sets_) sets_ = Make<HeroRecommendRuneStatsDatas>();
  if (!mainOptions_) mainOptions_ = Make<HeroRecommendRuneStatsMainOpDatas>();
  // Called directly, so the new figures are drawn even if the toggle was already on this tab and
  // reported nothing.
  MakePage(page);
}

void KxGamePopup_RecommandHeroRune::MakePage(std::int32_t page) {
  constexpr float unsuggestedAlpha = 0.2f;
  KxGamePopup_HeroStats::curRuneRank = page;  // the statistics go on with the tab seen last
  const RuneAdvice advice(*sets_, *mainOptions_, page == 1);
  m_ListScroll->Content()->DestroyChildren();
  for (const RuneAdvice::RankedSet& set : advice.ranking)
    AddChild(m_ListScroll->Content(), m_RuneSetCard)->Get<RuneSetCard>()->SetCardData(set.figures, set.isSuggested);
  SetUI_ActiveSelf(m_RuneEmptyText, advice.ranking.empty());

  for (std::size_t slot = 0; slot < RuneEquipIconList.size(); ++slot) {
    const auto set = slot < advice.setOfSlot.size()
                         ? DataItem_Item_SetData::Instance()->GetResource(advice.setOfSlot[slot])
                         : nullptr;
    // A slot that got no set shows a stock sprite, faded to 0.2. The alpha is written both ways
    // because the icons are reused from page to page.
    SetUI_ImageEnabled(RuneEquipIconList[slot],
                       set ? ResManager::GetResSprite(set->excelData.set_image) : RuneSetSprite(1));
    RuneEquipIconList[slot]->SetAlpha(set ? 1 : unsuggestedAlpha);
  }
  for (std::size_t place = 0; place < std::min(RuneMainOpList.size(), advice.mainOptionOfSlot.size()); ++place)
    SetUI_Text(RuneMainOpList[place], GetRuneMainOptionStr(advice.mainOptionOfSlot[place]));
}

std::string KxGamePopup_RecommandHeroRune::GetRuneMainOptionStr(std::int32_t code) {
  const std::int32_t family = RuneFilter::FamilyOfCode(code);
  return family > 0 ? RuneFilter::FamilyName(family) : "---";
}

void KxGamePopup_RecommandHeroRune::OnFrame() {
  // Holds the list at one position in every frame until the opening animation ends; after that the
  // player can scroll.
  if (!IsAnimEnded) m_ListScroll->SetVerticalPosition(1);
}

void KxGamePopup_RecommandHeroRune::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_TabMenu, RuneEquipIconList, RuneMainOpList, m_ListScroll, m_RuneSetCard, m_RuneEmptyText);
  CALLS(f, OnButtonClose);
}
