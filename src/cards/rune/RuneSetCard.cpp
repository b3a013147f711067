/*
 * Shows one rune set from a hero's usage statistics: its rank, its share and the set itself.
 * SlotShowData picks the count for the group asked for, and SetCardData keeps that data and the
 * selection in public fields before it fills the widgets.
 */
#include "cards/rune/RuneSetCard.h"

#include "cards/rune/RuneTexts.h"
#include "data/item/DataItem_Item_SetData.h"
#include "data/resources/ResManager.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/HeroStats.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_ImageEnabled;
using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(RuneSetCard);

RuneSetCard::SlotShowData::SlotShowData(const HeroRecommendRuneStatsData& stats, std::int32_t total, bool isHighRune)
    : nRank(stats.nRank),
      nRuneType(stats.nRuneType),
      nCount(isHighRune ? stats.nHighCount : stats.nCount),
      nTotalCountValue(total) {}

void RuneSetCard::SetCardData(const SlotShowData& data, bool isSelect) {
  slotShowData = data;
  IsSlotSelected = isSelect;
  // The second test prevents a division by zero. 30 of 120 gives "25.0%", while a count of zero
  // gives "0%" without a decimal.
  const bool hasShare = data.nCount > 0 && data.nTotalCountValue > 0;
  SetUI_Text(slotCard.PecentText, hasShare ? Format("{0:F1}%", 100.0 * data.nCount / data.nTotalCountValue) : "0%");

  constexpr std::int32_t lastMedal = 3;
  // Ranks up to 3 have a picture, such as i_ranking_2, in place of the number; rank 4 is the first
  // told in figures.
  const bool hasMedal = data.nRank <= lastMedal;
  SetUI_Text(slotCard.RankText, std::to_string(data.nRank));
  SetUI_ActiveSelf(slotCard.RankText, !hasMedal);
  SetUI_ActiveSelf(slotCard.RankImg, hasMedal);
  if (hasMedal) SetUI_ImageEnabled(slotCard.RankImg, ResManager::GetResSprite(Format("i_ranking_{0}", data.nRank)));

  if (const auto set = DataItem_Item_SetData::Instance()->GetResource(data.nRuneType)) {
    SetUI_Text(slotCard.RuneSetName, RuneSetTooltip(data.nRuneType));
    // Emptied because the tooltip text in RuneSetName already holds the effect.
    SetUI_Text(slotCard.RuneSetDesc, "");
    SetUI_ImageEnabled(slotCard.RuneImg, ResManager::GetResSprite(set->excelData.set_image));
  }
  SetUI_ActiveSelf(slotCard.SelectImg, isSelect);
}

void RuneSetCard::CardRow::Describe(Fields& f) {
  FIELDS(f, SelectImg, RuneImg, RankImg, RankText, PecentText, RuneSetName);
  f.optional("RuneSetDesc", RuneSetDesc);
}

void RuneSetCard::Describe(Fields& f) { FIELDS(f, slotCard); }
