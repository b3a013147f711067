#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class Text;

/// The round of a guild dungeon, and how many rounds a quick win would skip.
class MissionManager : public Component {
 public:
  static inline Ref<MissionManager> instance;
  static Ref<MissionManager> GetInstance() { return instance; }

  void DrawUI();
  void UpdateRound(std::int32_t nCurRound);
  void UpdateJumpRound(std::int32_t nJumpRound);
  void UpdateUI() {}  // nothing in it depends on turns or deaths

  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> m_StarPanel, m_RoundPanel, m_RoundJumpPanel;
  Ref<Text> m_RoundText, m_RoundJumpText;
  std::int32_t m_nStageIndex = 0;
};
