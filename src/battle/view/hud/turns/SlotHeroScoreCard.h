#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class Image;
class NumberText;
class PlayerBase;
class Slider;
struct HeroData;
struct HeroReportData;

/// A hero's line in the ranking of a raid.
class SlotHeroScoreCard : public Component {
 public:
  void Init(const PlayerBase* playerBase);
  void Init(const HeroReportData& heroReportData);
  /// The shares are those of the team's total: the best hero's bar is full.
  void UpdateScore(std::int32_t score, float ratio, float bestRatio, bool immediate);
  void SetRank(std::int32_t nRank);

  void Describe(Fields& f) override;

  std::int32_t m_nHSN = 0;

 private:
  void Show(const HeroData& hero);

  Ref<Image> m_heroIcon, m_rankIcon;
  Ref<Slider> m_scoreBar;
  Ref<NumberText> m_ntScoreNum;
};
