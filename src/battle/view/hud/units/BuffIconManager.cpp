/*
 * Draws a unit's status effects and its next turns as rows of icons, and keeps the unit's motions
 * in step with the effects. Both managers build their slots at the first drawing, fill them from
 * the front and hide the rest. DrawBuffIcon gathers the groggy and guard states while it draws,
 * then passes them to ShowGroggy, which may clear the guard state. CheckGuardAndGroggyMotion does
 * the same without icons and can also start the guard motion.
 */
#include "battle/view/hud/units/BuffIconManager.h"

#include <algorithm>

#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "data/general/DataMain_SystemEffect.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"
#include "ui/overlays/bl_ToolTip.h"

REGISTER_COMPONENT(BuffIconManager);
REGISTER_COMPONENT(TurnIconManager);

namespace {
constexpr std::int32_t nameAndText = 20323;

/// Once, before the first drawing: a strip may be drawn while it is hidden.
void MakeIconSlots(std::vector<UIObject>& slots, const Object* strip, const char* name, std::size_t count) {
  Object* first = strip->Child(0);
  // The template itself becomes the first slot and clones fill up the rest, so the first clone of
  // a buff icon is named BuffIcon2. Without a template the list stays empty and no icon is drawn.
  if (!slots.empty() || !first) return;
  slots.emplace_back(first);
  while (slots.size() < count) slots.push_back(UIObject::Clone(first, name + std::to_string(slots.size() + 1), {}));
}

void HideIconSlots(std::vector<UIObject>& slots, std::size_t from) {
  for (std::size_t i = from; i < slots.size(); ++i) slots[i].SetActive(false);
}

/// Those of the first effects that have a row.
template <class Visit>
void ForEachListedEffect(const PlayerBase& unit, Visit visit) {
  const auto& effects = unit.m_sInstantHero->m_SystemEffects.m_lInGameBuffSystemEffect;
  // The limit counts effects, not icons: one without a row still uses up a place. Of ten effects
  // the last two are not looked at, even if the third has no row and just seven are visited.
  for (std::size_t i = 0; i < std::min(effects.size(), BuffIconManager::slotCount); ++i)
    if (const auto row = DataMain_SystemEffect::Instance()->GetResource(effects[i]->GetEffectID()))
      visit(*effects[i], *row);
}

/// One whose turns were cut to none or less still lasts until its owner's turn ends, like one with a last turn.
void DrawEffectIcon(BuffIconUI& slot, const stResData_SystemEffect& effect, std::int32_t turns) {
  slot.SetActive(true);
  UtilFunction::SetUI_ImageEnabled(slot.imgIcon, ResManager::GetResSprite(effect.buff_efx_image));
  UtilFunction::SetUI_Text(slot.label, std::to_string(std::max(turns, 1)));
  // The tip is optional; an icon without the component is drawn without a text.
  if (auto* tip = slot.imgIcon ? slot.imgIcon->object->Get<bl_ToolTipItem>() : nullptr)
    tip->Set_Text(ResManagerMessage::GetMsg(nameAndText, effect.buff_efx_desc_ingame, effect.buff_efx_desc));
}

void ShowAtFeet(PlayerBase& unit, const std::string& effect, bool shown) {
  if (shown)
    unit.ShowBuffEffect(0, effect, SkillEffectNodeType::CHILD_FOOT);
  else
    unit.BuffEffectActive(effect, false);
}
}  // namespace

void BuffIconManager::Describe(Fields& f) { FIELDS(f, bCheckGrooggy); }

bool BuffIconManager::CheckGroggy(std::string_view sSystemEffect) {
  return sSystemEffect == "State_sleep" || sSystemEffect == "State_stun";
}

bool BuffIconManager::CheckGuard(std::string_view sSystemEffect) { return sSystemEffect == "State_guard"; }

void BuffIconManager::DrawBuffIcon(PlayerBase* unit) {
  if (!unit) return;
  MakeIconSlots(buffIconList, object, "BuffIcon", slotCount);
  std::size_t icons = 0;
  bool isGroggy = false, isGuarding = false;
  ForEachListedEffect(*unit, [&](const CSystemEffectPassive& effect, const DataMain_SystemEffectRow& row) {
    // An effect without an icon is left out of the groggy and guard tests as well.
    // CheckGuardAndGroggyMotion does count it, so the two methods can come to different states for
    // the same unit.
    if (row.eBuffIconShowType == SystemEffectBuffIconShowType::NO_SHOW) return;
    // The count goes on even when there is no slot to draw in, since the restraint effect below
    // depends on it.
    if (icons < buffIconList.size()) DrawEffectIcon(buffIconList[icons], row.excelData, effect.GetRemainTurn());
    ++icons;
    isGroggy = isGroggy || CheckGroggy(row.excelData.system_effect);
    isGuarding = isGuarding || CheckGuard(row.excelData.system_effect);
  });
  HideIconSlots(buffIconList, icons);

  // Must come before the guard test at the end: for a groggy unit it clears isGuarding, so that
  // END_GUARD follows.
  ShowGroggy(*unit, isGroggy, isGuarding);
  const InstantHero& stats = *unit->m_sInstantHero;
  const bool isTower = stats.m_nHeroID == arenaTowerHeroID || unit->m_bTowerHero;
  // The effect needs a listed icon, a move range below 1 and the buff that lowers movement, all
  // together. Towers are excepted, so a tower's short range does not show it.
  ShowAtFeet(*unit, "Ef_Debuff_Restraint",
             icons > 0 && stats.GetMoveRange() < 1 && !isTower && stats.CheckIngameBuff("H_move_down_add"));
  ShowAtFeet(*unit, "Ef_stealth", stats.m_nState_Hide >= 1);
  // Drawing can end a guard but does not begin one; that is left to CheckGuardAndGroggyMotion.
  if (!isGuarding) unit->UnitAnimation(UnitAniType::END_GUARD, true);
}

void BuffIconManager::CheckGuardAndGroggyMotion(PlayerBase* unit) const {
  if (!unit) return;
  bool isGroggy = false, isGuarding = false;
  ForEachListedEffect(*unit, [&](const CSystemEffectPassive&, const DataMain_SystemEffectRow& row) {
    isGroggy = isGroggy || CheckGroggy(row.excelData.system_effect);
    isGuarding = isGuarding || CheckGuard(row.excelData.system_effect);
  });
  ShowGroggy(*unit, isGroggy, isGuarding);
  unit->UnitAnimation(isGuarding ? UnitAniType::GUARD : UnitAniType::END_GUARD, true);
}

/// Who is groggy can't guard.
void BuffIconManager::ShowGroggy(PlayerBase& unit, bool isGroggy, bool& isGuarding) const {
  // With the check switched off, or without a unit action, isGuarding keeps its value and the
  // caller plays the guard motion as if the unit were not groggy.
  if (!bCheckGrooggy || !unit.m_sUnitAction) return;
  if (!isGroggy) return unit.UnitAnimation(UnitAniType::END_GROGGY, true);
  // The guard is ended before the groggy motion is asked for, and just when the animator is really
  // in that state.
  if (unit.IsInAnimatorState("Guard")) unit.UnitAnimation(UnitAniType::END_GUARD, true);
  unit.UnitAnimation(UnitAniType::GROGGY, true);
  isGuarding = false;
}

void TurnIconManager::DrawTrunIcon(const PlayerBase* unit) {
  if (!unit) return;
  MakeIconSlots(TurnIconList, object, "TurnIcon", slotCount);
  // Seven turn orders fill the five badges and the last two are dropped; two orders fill two
  // badges and the other three are hidden.
  const std::size_t count = std::min(unit->m_lTurnOrders.size(), TurnIconList.size());
  for (std::size_t i = 0; i < count; ++i) {
    TurnIconList[i].SetActive(true);
    UtilFunction::SetUI_Text(TurnIconList[i].label, std::to_string(unit->m_lTurnOrders[i]));
  }
  HideIconSlots(TurnIconList, count);
}
