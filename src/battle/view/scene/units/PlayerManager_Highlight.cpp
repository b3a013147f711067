/*
 * Sets the units of an attack apart from the rest of the board by dimming, hiding or stilling the
 * others. HighlightUnit darkens the ambient light and all units and then lights the attacker and
 * its targets again, while ShowBoardAround hides the overlays and the other units altogether. The
 * methods for the enemy team choose units by m_bPlayerTeam and change their colour, animation or
 * particles. Overlay managers that do not exist are passed over.
 */
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/hud/rounds/UIObjectManager.h"
#include "battle/view/hud/units/UITextOverlayManager.h"
#include "battle/view/hud/units/UIUnitOverlayManager.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"
#include "ui/Presentation.h"

namespace {
constexpr float lightFadeSeconds = 0.3f;

void ShowGauge(const PlayerBase* unit, bool show) {
  if (const auto overlays = UIUnitOverlayManager::GetInstance()) overlays->EnableGauge(unit, show);
}

// The routines are started on the host, here the manager, and not on the unit that they light.
void LightUp(Component* host, PlayerBase* unit) {
  if (!unit) return;
  for (const UnitOutLineData& part : unit->m_MultiSkinnedMesh)
    host->Start(UtilFunction::UnitAmbientLightColorRoutine(part.m_sMaterial, 0, lightFadeSeconds, unit, Colors::white));
  ShowGauge(unit, true);
}

template <class Action>
void ForEachEnemy(const UnitList& units, Action act) {
  for (PlayerBase* unit : units)
    if (!unit->m_bPlayerTeam) act(*unit);
}
}  // namespace

bool PlayerManager::HighlightUnit(bool bEnable) {
  const auto options = InGameOptionManager::GetInstance();
  const bool fades = options && options->m_bAuto;
  // Highlighting happens in automatic play only, but switching it off works in any case, and
  // without a fade when play is not automatic. The result tells whether the light fades.
  if (bEnable && !fades) return false;
  // The stored colour itself is not changed, so switching off can return to it.
  const Color light = bEnable ? (m_InitRightColor * Colors::gray).WithAlpha(1) : m_InitRightColor;
  if (fades)
    Start(UtilFunction::AmbientLightColorRoutine(0, lightFadeSeconds, light));
  else
    Lighting::SetAmbient(light);
  // Dimming and hiding the gauges of all units must come before LightUp, or it would undo the
  // light and gauges of the chosen ones.
  ChangeAllUnitChildLayer(bEnable ? Colors::gray : Colors::white);
  ChangeAllUnitGaugeChildLayer(!bEnable);
  if (bEnable) {
    LightUp(this, m_sAttackPlayer);
    for (PlayerBase* target : MapManager::Instance->m_lAttackTargetUnits) LightUp(this, target);
  }
  return fades;
}

void PlayerManager::ShowPlayer(PlayerBase* sAttacker, bool bShow) {
  // With a null attacker nobody is spared.
  for (PlayerBase* unit : TurnTakers())
    if (unit != sAttacker) unit->object->SetActive(bShow);
}

void PlayerManager::ShowBoardAround(PlayerBase* unit, bool show) {
  if (const auto banners = UIObjectManager::GetInstance()) banners->SetObjectActive(show);
  if (const auto overlays = UIUnitOverlayManager::GetInstance()) overlays->ShowUnitOverlay(show);
  // The texts are only hidden here; showing the board again does not bring them back.
  if (const auto texts = UITextOverlayManager::instance; texts && !show) texts->ShowTextOverlay(false);
  if (OverlayManager::Instance) OverlayManager::Instance->object->SetActive(show);
  ShowPlayer(unit, show);
}

// Despite the name this changes the colour of the parts' materials and no layer.
void PlayerManager::ChangeAllUnitChildLayer(Color sColor) {
  for (PlayerBase* unit : m_lPlayers)
    for (const UnitOutLineData& part : unit->m_MultiSkinnedMesh) PlayerBase::SetMaterialColor(part.m_sMaterial, sColor);
}

void PlayerManager::ChangeAllUnitGaugeChildLayer(bool bEnable) {
  for (PlayerBase* unit : m_lPlayers) ShowGauge(unit, bEnable);
}

void PlayerManager::SetEnemyTeamGrayColor(bool bGrayColor) {
  ForEachEnemy(m_lPlayers, [&](PlayerBase& unit) { unit.SetGrayColor(bGrayColor); });
}

void PlayerManager::SetActiveEnemyTeamAni(bool bActive) {
  ForEachEnemy(m_lPlayers, [&](PlayerBase& unit) {
    // Stilling disables the animator; units without one are passed over.
    if (unit.m_sUnitAction) unit.m_sUnitAction->SetEnabled(bActive);
  });
}

void PlayerManager::SetActiveEnemyTeamParticleSystem(bool bActive) {
  ForEachEnemy(m_lPlayers, [&](PlayerBase& unit) { unit.SetActiveParticleSystem(bActive); });
}
