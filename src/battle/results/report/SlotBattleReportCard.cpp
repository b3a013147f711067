/*
 * Draws one rank of the report: a medal or number, and for each side a panel with a total and its
 * components. UpdateData stores the final values, Show draws a given part of them, and Grow calls
 * Show frame by frame along a curve. The card's SetSize switches its panels between summary and
 * detail and starts that growth, so the values have to be stored before it.
 */
#include "battle/results/report/SlotBattleReportCard.h"

#include "battle/results/report/ReportTabs.h"
#include "cards/hero/SlotHeroCard.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/HeroShowData.h"
#include "net/wire/Sum.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(ReportPanel);
REGISTER_COMPONENT(SlotBattleReportTypeACard);
REGISTER_COMPONENT(SlotBattleReportTypeBCard);

// --- A unit

void ReportPanel::DetailReport::Describe(Fields& f) { FIELDS(f, m_gauge, m_rate); }

void ReportPanel::Describe(Fields& f) {
  FIELDS(f, m_slotHeroCard, m_reportIcon, m_totalGauge, m_score_smallMode, m_score_LargeMode, m_rtDetailInfoPanel,
         m_detailReportList);
}

void ReportPanel::InitHero(const Ptr<HeroShowData>& hero) {
  m_slotHeroCard->SetCardData(hero, true);
  m_slotHeroCard->slotClickHandler = [](const Ptr<HeroShowData>& tapped) {
    if (tapped->heroBaseData)
      Screens::PopUp(tapped->HSN != 0 ? "KxGamePopup_HeroInfo_Detail01" : "KxGamePopup_HeroInfo_Detail02",
                     Value::List{tapped});
  };
}

void ReportPanel::UpdateData(eReportType tab, float teamScoreRate, float gaugeRate,
                             const std::vector<std::int32_t>& scoreList) {
  const ReportTabs::Looks& looks = ReportTabs::LooksOf(tab);
  m_teamScoreRate = teamScoreRate;
  m_gaugeRate = gaugeRate;
  m_nValue = 0;
  // This is the same sum by which ReportTabs ranks the units, so the printed total agrees with the
  // rank.
  for (const std::int32_t score : scoreList) Records::Add(m_nValue, score);
  UtilFunction::SetUI_ImageEnabled(m_reportIcon, ResManager::GetResSprite(looks.icon));
  UtilFunction::SetUI_ImageEnabled(m_totalGauge->object->Find<Image>("Fill"), ResManager::GetResSprite(looks.gauge));

  // A row without a score is hidden: the assist tab has two scores, so a third row goes. The rate
  // is the share of the unit's own total, so 300 out of 600 gives 0.5, and a total of 0 gives 0.
  for (std::size_t i = 0; i < m_detailReportList.size(); ++i) {
    DetailReport& detail = m_detailReportList[i];
    const bool isShown = i < scoreList.size();
    SetUI_ActiveSelf(detail.m_gauge->object->Parent(), isShown);
    detail.m_reportRate =
        isShown && m_nValue != 0 ? static_cast<float>(scoreList[i]) / static_cast<float>(m_nValue) : 0;
    if (Image* const fill = detail.m_gauge->object->Find<Image>("Fill")) fill->SetColor(looks.detailColor);
  }
  // The final values are drawn at once, because PlayEffect does nothing for a panel that isn't
  // active.
  Show(1);
}

void ReportPanel::SetSize(bool isSmall) {
  SetUI_ActiveSelf(m_score_smallMode, isSmall);
  SetUI_ActiveSelf(m_score_LargeMode, !isSmall);
  SetUI_ActiveSelf(m_rtDetailInfoPanel, !isSmall);
}

void ReportPanel::PlayEffect(const Curve& curve, float seconds) {
  // A growth that still runs is stopped first; otherwise two routines would write to the same
  // gauges in turn.
  growing_.Stop();
  if (object->ActiveInHierarchy()) growing_ = Start(Grow(curve, seconds));
}

/// In real time: a report may be opened while the game stands still.
Routine ReportPanel::Grow(Curve curve, float seconds) {
  // With a duration of 0 the loop is never entered, so nothing is divided by zero and the final
  // values appear at once. The curve is held by value because the routine outlives the call that
  // started it.
  for (float gone = 0; gone < seconds; gone += Clock::RealDeltaTime()) {
    // A curve may swing below 0 or above 1; the clamp keeps the gauges and numbers from
    // overshooting.
    Show(Clamp(curve.At(gone / seconds), 0.0f, 1.0f));
    co_await NextFrame();
  }
  // The last frame in the loop falls short of the full time, so the exact end is drawn here.
  Show(1);
}

void ReportPanel::Show(float part) {
  // Half way through, a value of 2000 with a team share of 0.25 reads as 1000 and 12.5 percent.
  // The product is made in double because a float can't hold every integer above 16777216.
  const std::string score = Format("<color=#ffe682>{0:n0}</color> ({1:0.0}%)",
                                   ToInt(static_cast<double>(m_nValue) * part), m_teamScoreRate * part * 100);
  m_totalGauge->SetValue(m_gaugeRate * part);
  SetUI_Text(m_score_smallMode, score);
  SetUI_Text(m_score_LargeMode, score);
  for (const DetailReport& detail : m_detailReportList) {
    detail.m_gauge->SetValue(detail.m_reportRate * part);
    SetUI_Text(detail.m_rate, Format("{0:0.0}%", detail.m_reportRate * part * 100));
  }
}

// --- A rank

void SlotBattleReportCard::Describe(Fields& f) {
  FIELDS(f, m_nSmallY, m_nLargeY_2, m_nLargeY_3, m_rankIcon, m_rankText, m_reportNamePanel, m_reportNameList);
}

void SlotBattleReportTypeACard::Describe(Fields& f) {
  SlotBattleReportCard::Describe(f);
  FIELDS(f, m_reportPanel);
}

void SlotBattleReportTypeBCard::Describe(Fields& f) {
  SlotBattleReportCard::Describe(f);
  FIELDS(f, m_reportPanel_L, m_reportPanel_R);
}

void SlotBattleReportCard::Init(eReportType reportType, std::int32_t nRank) {
  constexpr std::int32_t medals = 3;
  m_reportType = reportType;
  SetUI_ActiveSelf(m_rankIcon, nRank <= medals);
  SetUI_ActiveSelf(m_rankText, nRank > medals);
  SetUI_Text(m_rankText, std::to_string(nRank));
  // Ranks 1 to 3 have a sprite named after the rank; from 4 on the number is shown instead and no
  // sprite is looked up.
  if (nRank <= medals)
    UtilFunction::SetUI_ImageEnabled(m_rankIcon, ResManager::GetResSprite(Format("i_ranking_{0}", nRank)));

  const std::vector<std::int32_t>& names = ReportTabs::LooksOf(reportType).componentNames;
  // Labels beyond the tab's names are blanked, such as the third one on the assist tab.
  for (std::size_t i = 0; i < m_reportNameList.size(); ++i)
    SetUI_Text(m_reportNameList[i], i < names.size() ? ResManagerMessage::GetMsg(names[i]) : "");
}

void SlotBattleReportCard::SetSize(bool isSmall, const Curve& curve, float seconds) {
  // The assist tab has two components and the others three, so its open card needs less height.
  const float large = m_reportType == eReportType::Assist ? m_nLargeY_2 : m_nLargeY_3;
  object->GetOrAdd<LayoutElement>()->Set(-1, isSmall ? m_nSmallY : large);
  SetUI_ActiveSelf(m_reportNamePanel, !isSmall);
  for (const bool isLeft : {true, false}) {
    ReportPanel* const panel = PanelOf(isLeft);
    // A card of type A has no panel on the right. A panel that was hidden for want of a unit is
    // still resized, but its growth doesn't start.
    if (!panel) continue;
    panel->SetSize(isSmall);
    panel->PlayEffect(curve, seconds);
  }
}
