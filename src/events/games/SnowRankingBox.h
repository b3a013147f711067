#pragma once

#include <vector>

#include "engine/objects/Component.h"

class Text;

/// The first three of the snowball fight's season, and the player's own place.
class SnowRankingBox : public Component {
 public:
  struct TopLine {
    Ref<Text> NameText, ScoreText, NoRanking;
    void Describe(Fields& f);
  };
  void UpdateRankingInfo();
  void Describe(Fields& f) override;

 private:
  void DrawOwnLine();
  std::vector<TopLine> m_RankingTop3List;
  Ref<Text> m_rankingText, m_rankingRatioText, m_nameText, m_myScoreText, m_NoRankingText;
};
