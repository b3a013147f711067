#pragma once

#include <cstdint>

#include "engine/objects/Component.h"

class BuffIconManager;
class Image;
class PlayerBase;
class SkillInfoManager;
class Slider;
class Text;

/// The skill with which a leader helps his whole side, or a word that there is none.
class InGameTeamBuffSlot : public Component {
 public:
  void SetBuff(std::int32_t nSkillIndex);
  void Describe(Fields& f) override;

 private:
  Ref<Image> sIcon;
  Ref<Text> sDesc, sEmpty;
};

/// All about one unit. A layout may leave out any of its parts.
class IngameHeroInfo : public Component {
 public:
  /// Also selects the unit's first skill, and marks on the board where it can go and what it reaches.
  void SetUnitInfo(PlayerBase* unit);
  void FindHeroSkelo(const PlayerBase* unit);
  void Describe(Fields& f) override;

  Ref<Object> m_sDetailStatInfo, m_sTeamBuffInfo;

 private:
  void DrawGauges(PlayerBase& unit);
  void DrawStats(PlayerBase& unit);
  void DrawRanges(PlayerBase& unit);
  void DrawEffects(PlayerBase& unit);

  Ref<SkillInfoManager> sSkillManager;
  Ref<BuffIconManager> sBuffIconManger;
  Ref<InGameTeamBuffSlot> m_sTeamBuffSlot;
  Ref<Object> heroSkeloBase;
  Ref<Image> m_sClassBG, m_sClassIcon, m_sHPGuage;
  Ref<Text> m_sClassText, m_sUnitName, m_sLevel, m_sEmptyBuffIcon, m_sTeamBuffCount;
  Ref<Slider> m_sHPSlider, m_sActSlider, m_sAttSlider, m_sDefSlider, m_sTurnSpeedSlider;
  Ref<Text> m_sHPText, m_sActText, m_sAttText, m_sDefText, m_sTurnSpeedText;
};
