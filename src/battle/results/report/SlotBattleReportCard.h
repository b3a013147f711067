#pragma once

#include <cstdint>
#include <vector>

#include "battle/results/report/ReportTabs.h"
#include "engine/base/Curve.h"
#include "engine/objects/Component.h"

class Image;
class Slider;
class SlotHeroCard;
class Text;
struct HeroShowData;

/// One unit in a row of the report: its total and, in detail, what that is made of.
class ReportPanel : public Component {
 public:
  struct DetailReport {
    Ref<Slider> m_gauge;
    Ref<Text> m_rate;
    float m_reportRate = 0;
    void Describe(Fields& f);
  };

  void InitHero(const Ptr<HeroShowData>& hero);
  /// `teamScoreRate`: its share of its side's; `gaugeRate`: of the best unit's.
  void UpdateData(eReportType tab, float teamScoreRate, float gaugeRate, const std::vector<std::int32_t>& scoreList);
  void SetSize(bool isSmall);
  void PlayEffect(const Curve& curve, float seconds);  // the gauges grow anew
  void Describe(Fields& f) override;

 private:
  Routine Grow(Curve curve, float seconds);
  void Show(float part);

  Ref<SlotHeroCard> m_slotHeroCard;
  Ref<Image> m_reportIcon;
  Ref<Slider> m_totalGauge;
  Ref<Text> m_score_smallMode, m_score_LargeMode;
  Ref<Object> m_rtDetailInfoPanel;
  std::vector<DetailReport> m_detailReportList;
  float m_teamScoreRate = 0, m_gaugeRate = 0;
  std::int32_t m_nValue = 0;
  RoutineHandle growing_;
};

/// A rank of the report, with a panel for each side that it shows.
class SlotBattleReportCard : public Component {
 public:
  void Init(eReportType reportType, std::int32_t nRank);
  void SetSize(bool isSmall, const Curve& curve, float seconds);
  virtual ReportPanel* PanelOf(bool isLeft) const = 0;  // none for a side that it doesn't show
  void Describe(Fields& f) override;

 private:
  eReportType m_reportType{};
  float m_nSmallY = 84, m_nLargeY_2 = 87, m_nLargeY_3 = 110;  // high: in summary, with two details, with three
  Ref<Image> m_rankIcon;
  Ref<Text> m_rankText;
  Ref<Object> m_reportNamePanel;
  std::vector<Ref<Text>> m_reportNameList;
};

class SlotBattleReportTypeACard : public SlotBattleReportCard {
 public:
  ReportPanel* PanelOf(bool isLeft) const override { return isLeft ? m_reportPanel.Get() : nullptr; }
  void Describe(Fields& f) override;

 private:
  Ref<ReportPanel> m_reportPanel;
};

class SlotBattleReportTypeBCard : public SlotBattleReportCard {
 public:
  ReportPanel* PanelOf(bool isLeft) const override { return isLeft ? m_reportPanel_L : m_reportPanel_R; }
  void Describe(Fields& f) override;

 private:
  Ref<ReportPanel> m_reportPanel_L, m_reportPanel_R;
};
