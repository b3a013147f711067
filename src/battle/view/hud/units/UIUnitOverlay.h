#pragma once

#include <string>
#include <vector>

#include "battle/model/BattleTypes.h"
#include "battle/model/UnitTypes.h"
#include "battle/view/hud/units/Gauges.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

class BuffIconManager;
class Image;
class PlayerBase;
class Text;
class TurnIconManager;
class Tween;
enum class GamePlayStutas : std::int32_t;

/// The small panel above a unit: its bars, its effects, and what the player should know before he strikes it.
class UIUnitOverlay : public Component {
 public:
  void SetUnit(PlayerBase* tgtUnit);
  void DeadUnit() { unit = nullptr; }

  void UpdateBuffIcon();
  void UpdateGuardAndGroggyMotion();
  void UpdateTurnIcon();
  void UpdateGamePlayStutus(GamePlayStutas status);

  /// An arrow that is shown keeps its look: hide it first.
  void ShowElementRelationIcon(bool bShow, ElementRelationType eRelationType);
  void DrawMessage(const std::string& sMessage);
  void DisableMessage();
  void ShowBombUI(bool bShow);
  void EnableSpeedVFX(bool bEnable);
  void BuffEffect(const std::string& nKey, PlayerBase* target);  // below this unit, whatever the target

  void OnEnable() override { bFirstUpdate = true; }  // what happened while it was hidden is not animated
  void OnDisable() override { DisableMessage(); }
  void OnLateFrame() override;
  void Describe(Fields& f) override;

  Ref<PlayerBase> unit;
  Ref<Object> sUIPanel;
  HealthGauge health;
  ChasingBar sliderTurn, sliderCommonCount;

 private:
  void Dress();
  void DrawHPLines();
  void DrawCommonCount();
  void DrawProvoker();
  void ShowArrow(bool bShow, ElementRelationType eRelationType);
  void ShowCaption(bool bShow, ElementRelationType eRelationType);

  Ref<Object> sUnitUIPanel, sBossUIPanel, sInfoBossUIPanel, IngameBarUI, InfoUI, BombUIPanel, m_sSpeedVFX;
  Ref<Image> HPbg, Turnbg, ClassIcon, ElementIcon;
  Ref<Text> LevelText;
  Ref<Object> m_lHPBarLine, HPBarLine, m_lCommonCountbarLine, CommonCountBarLine;  // where lines go, and what they are
  Ref<Image> ElementRelationIcon, ElementRelationBG;
  Ref<Object> ElementRelationInfo;
  Ref<Text> ElementRelationText;
  Ref<Object> ProvokeIconPanel;
  Ref<Image> ProvokeIcon, ProvokeOutline;
  Ref<::BuffIconManager> BuffIconManager;
  Ref<::TurnIconManager> TurnIconManager;
  Ref<Text> SizeText, Line2Text, Line3Text;
  Ref<Image> Line2Panel, Line3Panel;
  std::vector<BuffEffectData> m_lBuffEffectManager;
  Vec2 posOffset;
  float m_nPrevMaxHPAndShield = 0;
  bool bFirstUpdate = true;
};
