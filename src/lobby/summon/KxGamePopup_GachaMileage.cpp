/*
 * Shows the player's progress towards the next summon gifts, as a gauge with marks and as a list.
 * OnEnable rebuilds both from the count and flow that Summons reads, and keeps the item ID of the
 * last reward shown, which OnButtonHeroInfo then previews.
 */
#include "lobby/summon/KxGamePopup_GachaMileage.h"

#include "data/hero/SummonOdds.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "heroes/common/HeroScreens.h"
#include "lobby/summon/SlotGachaRewardCard.h"
#include "lobby/summon/Summons.h"
#include "net/requests/Summon.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_GachaMileage);

using UtilFunction::DestroyChild;
using UtilFunction::SetUI_ActiveSelf;
using UtilFunction::SetUI_Slider;
using UtilFunction::SetUI_Text;

namespace {
constexpr std::int32_t giftsShown = 4;

// A flow without a step counts as zero draws, so the gauge can also start ahead of the first step.
std::int32_t DrawsFor(std::int32_t flow) {
  const auto step = Summons::GemMileageStep(flow);
  return step ? step->excelData.require : 0;
}
}  // namespace

void KxGamePopup_GachaMileage::OnEnable() {
  RvController::OnEnable();
  DestroyChild(m_MileageGaugePanel);
  const auto [count, flow] = Summons::ReadGemMileage(1);
  // Near the end the four steps reach back.
  std::int32_t last = flow;
  while (last < flow + giftsShown && Summons::GemMileageStep(last + 1)) ++last;
  // The gauge runs from the requirement of step before to that of step last. If the steps end at
  // 10 and flow is 8, last is 10 and before is 6, so steps 7 to 10 are shown. The span is at least
  // 1 because it is divided by below.
  const std::int32_t before = last - giftsShown, base = DrawsFor(before), span = std::max(1, DrawsFor(last) - base);
  // Progress is counted from base: with requirements of 100 at before and 300 at last, a count of
  // 150 shows 50/200 and fills a quarter.
  const std::int32_t progress = std::clamp(count - base, 0, span);
  SetUI_Slider(m_MileageGauge, static_cast<float>(progress) / static_cast<float>(span));
  SetUI_Text(m_MileageGaugeProgressText, Format("<color=#ffe682>{0}</color>/{1}", progress, span));

  for (std::int32_t at = before; const Ref<SlotGachaRewardCard>& line : m_SlotMileageListCard) {
    const auto row = Summons::GemMileageStep(++at);
    SetUI_ActiveSelf(line, row != nullptr);
    if (!row) continue;
    const stDataQuest_Achievement& step = row->excelData;
    Object* mark = HeroScreens::AddShown(m_MileageGaugePanel, m_SlotMileageGaugeCard);
    // Both anchors get the same point, a fraction of the panel, so the mark keeps its place at
    // whatever size the panel has. A requirement of 150 with base 100 and span 200 lies at 0.25.
    const Vec2 place{static_cast<float>(step.require - base) / static_cast<float>(span), 0.5f};
    mark->SetAnchors(place, place);
    mark->SetAnchoredPosition({});
    for (SlotGachaRewardCard* card : {mark->Get<SlotGachaRewardCard>(), line.Get()})
      card->SetCardData(step.index, count >= step.require);
    // Overwritten by each step found, so the furthest one shown remains for OnButtonHeroInfo.
    m_nLastRewardItemID = step.rewarditem;
  }
}

void KxGamePopup_GachaMileage::OnButtonHeroInfo() {
  Summons::PreviewReward(m_nLastRewardItemID, SummonOdds::RateType(Net::lightAndDarkSummon));
}
void KxGamePopup_GachaMileage::OnButtonClose() { Screens::CheckSceneClose(object->Name()); }

void KxGamePopup_GachaMileage::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_MileageGaugePanel, m_SlotMileageGaugeCard, m_MileageGauge, m_MileageGaugeProgressText,
         m_SlotMileageListCard);
  CALLS(f, OnButtonHeroInfo, OnButtonClose);
}
