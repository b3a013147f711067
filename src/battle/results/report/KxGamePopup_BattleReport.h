#pragma once

#include <cstdint>
#include <vector>

#include "battle/results/report/ReportTabs.h"
#include "data/stage/StageTypes.h"
#include "engine/base/Curve.h"
#include "engine/base/OrderedMap.h"
#include "ui/stack/RvController.h"

class SlotBattleReportCard;
class Text;
class Toggle;
struct HeroShowData;

/// What each unit did in a battle: damage, healing and help, the best first.
/// Payload: [the report, the heroes by their serial numbers where they are not the player's, the mode].
class KxGamePopup_BattleReport : public RvController {
 public:
  using eReportType = ::eReportType;
  using Heroes = OrderedMap<std::int32_t, Ptr<HeroShowData>>;

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

  void OnTab(std::int32_t idx);
  void OnButtonDetailInfo();
  void OnButtonGameDesc();
  void OnButtonClose();

 protected:
  virtual bool ShowsOpponents() const = 0;

 private:
  using Units = std::vector<Ptr<HeroReportData>>;

  void MakeList();
  void UpdateReportDataCard(const Units& units, std::int32_t scale, bool isLeft);
  Ptr<HeroShowData> HeroOf(const HeroReportData& unit, bool isLeft) const;
  void ResetCardSize();
  std::vector<SlotBattleReportCard*> Cards() const;  // of the tab that is shown

  Ref<Text> m_desc;
  Ref<Object> m_detailArrow;
  std::vector<Ref<Toggle>> m_TabMenu;
  std::vector<Ref<Object>> m_reportContent, UI_Content;  // by tab: its list, and the page around that
  Ref<SlotBattleReportCard> m_SlotItemCard;
  Curve m_aniCurve = Curve::Smooth();
  float m_aniDuration = 0.6f;

  Ptr<BattleReportData> m_sBattleReportData;
  Ptr<Heroes> m_heroShowDatas;
  AreaModeType m_areaModeType = AreaModeType::ALL;
  eReportType m_ReportType{};
  std::int32_t m_SelectTabMenu = -1;
  bool isSummaryMode = true;
};

/// The player's side alone.
class KxGamePopup_BattleReport_TypeA : public KxGamePopup_BattleReport {
  bool ShowsOpponents() const override { return false; }
};

/// Both sides, rank beside rank.
class KxGamePopup_BattleReport_TypeB : public KxGamePopup_BattleReport {
  bool ShowsOpponents() const override { return true; }
};
