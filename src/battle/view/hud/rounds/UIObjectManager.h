#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class Canvas;
class Image;
class UIFX_ingame_round;

/// Announces the rounds. The controls of the battle stand below its object and are hidden and shown with it.
class UIObjectManager : public Component {
 public:
  static inline Ref<UIObjectManager> instance;
  static Ref<UIObjectManager> GetInstance() { return instance; }

  void CreateRound(std::int32_t nCurRound, std::int32_t nLastRound);
  /// The curtain between two rounds, then the banner. The caller starts it.
  Routine CreateRoundBG(float nDelay);
  bool SetHighlightBG(bool bEnable);  // uncalled
  void DrawMoodBG();
  /// With the turn counter.
  void SetObjectActive(bool bActive);

  void OnCreate() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

  Ref<Image> m_sHighlightBlackBG;
  Ref<Canvas> sCanvasMain, sCanvasText;
  Ref<Object> m_sPrevMoodObject;

 private:
  UIFX_ingame_round* ShowBanner(const Object* source);
  void CreateGuildRound(std::int32_t nCurRound);
  void CreateStageRound(std::int32_t nCurRound, std::int32_t nLastRound);

  Ref<Object> sIngameRound, sIngameRoundGuild, sMoodPanel;
  Ref<Image> m_sRightChangeRoundBG, m_sLeftChangeRoundBG;
  Ref<Object> m_SkillTowerHardToolTip, m_GuildRewardToolTip;  // of rooms above: told their floor by name
  bool m_bHighlightBlackEnable = false;
};
