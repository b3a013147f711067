/*
 * Creates the overlays of a battle's units and passes requests on to them. The overlays are
 * children of this object and no second list of them is kept: changes for all walk the children,
 * while changes for one unit go through OverlayOf. Hints over hexes come from a pool that grows on
 * demand and is hidden rather than destroyed. Delayed buff effects run as routines of this layer
 * and end when it is disabled.
 */
#include "battle/view/hud/units/UIUnitOverlayManager.h"

#include <algorithm>

#include "battle/model/GameManager.h"
#include "battle/model/Hex.h"
#include "battle/model/InstantHero.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/model/TurnManager.h"
#include "battle/view/hud/units/UIBossRaidUnitOverlay.h"
#include "battle/view/hud/units/UIHexOverlay.h"
#include "battle/view/hud/units/UIUnitOverlay.h"
#include "engine/assets/Assets.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIUnitOverlayManager);

static constexpr const char* aimingSound = "EFX_target";

void UIUnitOverlayManager::Describe(Fields& f) {
  FIELDS(f, drawOverlayObj, drawBossUnitOverlayObj, drawBossRaidUnitOverlayObj, drawTowerUnitOverlayObj);
  FIELDS(f, drawHexOverlayObj, PlayerHPImage, PlayerHPBgImage, PlayerTurnBgImage, PlayerHPEffectImage);
  FIELDS(f, EnemyHPImage, EnemyHPBgImage, EnemyTurnBgImage, EnemyHPEffectImage, TurnImage);
}

// Callers reach the layer through this static reference. A manager created later replaces an
// earlier one.
void UIUnitOverlayManager::OnCreate() { instance = this; }

void UIUnitOverlayManager::OnFirstFrame() {
  // A first stock made ahead of need; ShowHexOverlay enlarges the pool when an arrangement asks
  // for more.
  constexpr std::size_t heroesOfATeam = 6;
  GrowHexOverlays(heroesOfATeam);
}

void UIUnitOverlayManager::OnDisable() {
  // With the flag down ShowBuffEffect accepts nothing new, and stopping the routines drops effects
  // that are still waiting for their delay.
  isEnable = false;
  StopAllRoutines();
}

// Looks at direct children only and gathers the pointers in a new list, so an overlay may change
// its place among its siblings while a caller walks the result.
template <class Overlay>
std::vector<Overlay*> UIUnitOverlayManager::Overlays() const {
  std::vector<Overlay*> found;
  for (const Object* child : object->Children())
    if (Overlay* overlay = child->Get<Overlay>()) found.push_back(overlay);
  return found;
}

// Both links must agree. After DeadUnit the overlay no longer names the unit, so the lookup yields
// null even though the unit may still point to it. A null unit is accepted and yields null.
UIUnitOverlay* UIUnitOverlayManager::OverlayOf(const PlayerBase* unit) const {
  UIUnitOverlay* overlay = unit ? unit->m_sUIUnitOverlay.Get() : nullptr;
  return overlay && overlay->unit == unit ? overlay : nullptr;
}

// --- Coming and going

void UIUnitOverlayManager::OnGameStart(bool bFirstRound) {
  PlayerBase* boss = nullptr;
  for (PlayerBase* unit : Units(PlayerManager::GetAllUnit())) {
    // Player units keep their overlay from the first round. AddNewUnit does not look for an
    // existing one, so without this check they would gain another each round.
    if (!unit || (unit->m_bPlayerTeam && !bFirstRound)) continue;
    AddNewUnit(unit);
    unit->UpdateBuffIcon();
    // Only the first boss in the list gets a fixed bar, in addition to the overlay made for it
    // just above.
    if (unit->m_bBoss && !boss) boss = unit;
  }
  if (boss) boss->IsRaidBoss() ? AddNewBossRaidUnit(boss) : AddNewBossUnit(boss);

  const GameManager* game = GameManager::GetInstance();
  // Towers get a fixed bar in the PVPDungeon mode alone, and among the listed units only those
  // with the tower's hero number.
  if (!game || game->m_eAreaModeType != AreaModeType::PVPDungeon || !PlayerManager::GetInstance()) return;
  for (PlayerBase* unit : PlayerManager::GetInstance()->m_lIncludeTowerPlayers)
    if (unit && unit->m_sInstantHero->m_nHeroID == arenaTowerHeroID) AddNewTowerUnit(unit);
}

void UIUnitOverlayManager::AddNewUnit(PlayerBase* unit) {
  Object* copy = UtilFunction::AddChildPlaced(object, drawOverlayObj);
  // Later siblings are drawn on top, so a new overlay goes beneath the ones already there.
  // DrawMessage and ShowCaption lift an overlay to the front when it has something to say.
  copy->SetAsFirstSibling();
  copy->Get<UIUnitOverlay>()->SetUnit(unit);
}

void UIUnitOverlayManager::AddNewBossUnit(PlayerBase* unit) {
  UtilFunction::AddChild(object, drawBossUnitOverlayObj)->Get<UIBossUnitOverlay>()->SetUnit(unit);
}

void UIUnitOverlayManager::AddNewBossRaidUnit(PlayerBase* unit) {
  UtilFunction::AddChild(object, drawBossRaidUnitOverlayObj)->Get<UIBossRaidUnitOverlay>()->SetUnit(unit);
}

void UIUnitOverlayManager::AddNewTowerUnit(PlayerBase* unit) {
  UtilFunction::AddChild(object, drawTowerUnitOverlayObj)->Get<UITowerUnitOverlay>()->SetUnit(unit);
}

void UIUnitOverlayManager::DeadUnit(const PlayerBase* sDeadUnit) {
  UIUnitOverlay* overlay = OverlayOf(sDeadUnit);
  if (!overlay) return;
  // The link is cut before the object is destroyed, so OverlayOf stops returning this overlay at
  // once, whenever the destruction takes effect.
  overlay->DeadUnit();
  Object::Destroy(overlay->object);
}

// --- What they show

void UIUnitOverlayManager::ShowUnitOverlay(bool bShow) {
  for (UIUnitOverlay* overlay : Overlays<UIUnitOverlay>()) overlay->object->SetActive(bShow);
}

void UIUnitOverlayManager::ChangeGamePlayStatus(GamePlayStutas status) {
  for (UIUnitOverlay* overlay : Overlays<UIUnitOverlay>()) overlay->UpdateGamePlayStutus(status);
  for (FixedUnitOverlay* overlay : Overlays<FixedUnitOverlay>()) overlay->UpdateGamePlayStutus(status);
  UtilFunction::SetActiveObject(TurnManager::GetInstance(), status == GamePlayStutas::Play);
}

void UIUnitOverlayManager::EnableGauge(const PlayerBase* sUnit, bool bEnable) {
  if (UIUnitOverlay* overlay = OverlayOf(sUnit)) UtilFunction::SetActiveObject(overlay->sUIPanel, bEnable);
}

// Asks relationOf once for each target that has an overlay. The sound plays with the first such
// target and not again in the same call, and a list without overlays stays silent.
template <class RelationOf>
void UIUnitOverlayManager::ShowRelations(const Units& list, RelationOf relationOf) {
  bool hasSounded = false;
  for (const PlayerBase* target : list) {
    UIUnitOverlay* overlay = OverlayOf(target);
    if (!overlay) continue;
    overlay->ShowElementRelationIcon(true, relationOf(*target));
    if (!std::exchange(hasSounded, true)) Sound::Play(aimingSound);
  }
}

void UIUnitOverlayManager::ShowElementRelationIcon(PlayerBase* sAttacker, const Units& list) {
  if (!sAttacker) return;
  ShowRelations(list, [&](const PlayerBase& target) {
    return UtilFunction::GetElementRelationType(sAttacker->m_sInstantHero.get(), target.m_sInstantHero.get());
  });
}

void UIUnitOverlayManager::ShowElementRelationIcon(ElementRelationType eRelationType, const Units& list) {
  ShowRelations(list, [&](const PlayerBase&) { return eRelationType; });
}

void UIUnitOverlayManager::ClearElementRelationIcon() {
  Sound::Stop(aimingSound);
  const auto overlays = Overlays<UIUnitOverlay>();
  // The relation has no effect when hiding; DRAW merely fills the parameter.
  for (UIUnitOverlay* overlay : overlays) overlay->ShowElementRelationIcon(false, ElementRelationType::DRAW);
  // The part tiles are reset only if there was at least one overlay, while the sound above is
  // stopped in either case.
  if (PlayerManager* units = PlayerManager::GetInstance(); units && !overlays.empty()) units->AllShowPartTile(false);
}

void UIUnitOverlayManager::DrawUnitMessage(const PlayerBase* sUnit, const std::string& sMessage) {
  // One bubble at a time: all others close first, even when this unit turns out to have no
  // overlay.
  DisableUnitMessage();
  if (UIUnitOverlay* overlay = OverlayOf(sUnit)) overlay->DrawMessage(sMessage);
}

void UIUnitOverlayManager::DisableUnitMessage() {
  for (UIUnitOverlay* overlay : Overlays<UIUnitOverlay>()) overlay->DisableMessage();
}

void UIUnitOverlayManager::ShowBombUI() {
  const PlayerManager* units = PlayerManager::GetInstance();
  const PlayerBase* boss = units ? units->GetBossRaid() : nullptr;
  // Without a raid boss the method returns before touching any overlay, so the marks stay as they
  // are.
  if (!boss) return;
  for (UIUnitOverlay* overlay : Overlays<UIUnitOverlay>()) {
    const Ref<PlayerBase>& unit = overlay->unit;
    // Each overlay is set to shown or hidden on every call, so a unit that has left the boss's
    // target list loses its mark without a separate clearing step. The raid boss and its parts are
    // never marked.
    overlay->ShowBombUI(unit && !unit->IsRaidBoss() && !unit->IsRaidPart() &&
                        std::ranges::count(boss->m_lPreTargetUnits, unit) > 0);
  }
}

void UIUnitOverlayManager::ShowBuffEffect(float nDealyTime, const std::string& nKey, PlayerBase* sTarget) {
  if (!nKey.empty() && isEnable) Start(BuffEffectRoutine(nDealyTime, nKey, sTarget));
}

// The key and the target are taken by value because the routine outlives the call that started it;
// a reference to the caller's string could dangle after the wait.
Routine UIUnitOverlayManager::BuffEffectRoutine(float nDealyTime, std::string nKey, Ref<PlayerBase> sTarget) {
  co_await Seconds(nDealyTime);
  // The overlay is looked up after the delay, not before, since the unit may have lost it in the
  // meantime.
  if (UIUnitOverlay* overlay = OverlayOf(sTarget)) overlay->BuffEffect(nKey, sTarget);
}

void UIUnitOverlayManager::DrawOnSpeedVFX(const PlayerBase* sUnit) {
  if (UIUnitOverlay* overlay = OverlayOf(sUnit)) overlay->EnableSpeedVFX(true);
}

// --- The arrangement

void UIUnitOverlayManager::GrowHexOverlays(std::size_t count) {
  while (m_hexOverlayList.size() < count) {
    Object* copy = UtilFunction::AddChildPlaced(object, drawHexOverlayObj);
    copy->SetActive(false);
    m_hexOverlayList.emplace_back(copy->Get<UIHexOverlay>());
  }
}

void UIUnitOverlayManager::ShowHexOverlay(const Hexes& hexList_ArrangeUnit, const Hexes& hexList_ArrangeTile) {
  // Growing comes before begin() because adding to the vector can invalidate iterators. The sum is
  // an upper bound: for 6 unit hexes and 4 tile hexes, one of them inactive, there are at least 10
  // overlays and 9 are used, so next cannot run past the end.
  GrowHexOverlays(hexList_ArrangeUnit.size() + hexList_ArrangeTile.size());
  auto next = m_hexOverlayList.begin();
  const auto show = [&](const Hexes& hexes, void (UIHexOverlay::*effect)()) {
    for (Hex* hex : hexes) {
      if (!hex || !hex->ActiveAndEnabled()) continue;
      // Both passes share one iterator, so tile hints continue where unit hints ended. Overlays
      // beyond the last one used are left untouched; hiding them is the work of
      // ClearHexOverlayList.
      UIHexOverlay& overlay = **next++;
      overlay.SetHex(hex);
      (overlay.*effect)();
    }
  };
  show(hexList_ArrangeUnit, &UIHexOverlay::ShowUnitEffect);
  show(hexList_ArrangeTile, &UIHexOverlay::ShowTileEffect);
}

void UIUnitOverlayManager::ClearHexOverlayList() {
  for (const UIHexOverlay* overlay : m_hexOverlayList) UtilFunction::SetActiveObject(overlay, false);
}
