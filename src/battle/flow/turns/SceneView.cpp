/*
 * Puts what the battle rules report on screen. SceneView implements the BattleView interface and
 * hands its calls to the unit, the indicators or the HUD manager concerned, keeping no state of
 * its own. HUD managers are looked up at each call and skipped when absent, so the rules can run
 * without that part of the HUD. The one dialogue with an answer is OfferToGiveUp, which stops
 * touches until the player has decided. MapManager's conversion from map to world positions also
 * stands here, because it depends on the overlay's scale.
 */
#include "battle/model/BattleTips.h"
#include "battle/model/BattleView.h"
#include "battle/model/GameManager.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/model/TurnManager.h"
#include "battle/view/hud/turns/HeroScoreManager.h"
#include "battle/view/hud/turns/HeroTurnManager.h"
#include "battle/view/hud/units/UIBossRaidUnitOverlay.h"
#include "battle/view/hud/units/UIBossUnitOverlay.h"
#include "battle/view/hud/units/UITextOverlayManager.h"
#include "battle/view/hud/units/UIUnitOverlay.h"
#include "battle/view/hud/units/UIUnitOverlayManager.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "engine/drawing/Rendering.h"
#include "engine/objects/Object.h"
#include "net/records/BattleResult.h"
#include "net/wire/NetworkManager.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvSceneManager.h"

/// Shows what the rules tell, as long as the battle's scene lives.
class SceneView final : public Component, public BattleView {
 public:
  void OnCreate() override { Install(); }

  void drawIngameText(float delay, Vec3 position, const std::string& text, IngameTextType type,
                      const std::string& skillIcon) override {
    if (const auto texts = UITextOverlayManager::instance)
      texts->drawIngameText(delay, position, text, type, skillIcon);
  }
  void DrawIngameTip(const std::string& text, Color color) override {
    if (TurnManager* counter = TurnManager::GetInstance()) counter->DrawIngameTip(text, color);
  }

  void UnitAdded(PlayerBase& unit) override {
    if (const auto overlays = UIUnitOverlayManager::GetInstance()) overlays->AddNewUnit(&unit);
  }
  void UnitAnimation(PlayerBase& unit, UnitAniType motion) override { unit.UnitAnimation(motion); }
  void TakeGuardStance(PlayerBase& unit) override {
    // A groggy unit keeps its groggy motion, which the guard stance would otherwise replace.
    if (!unit.IsInAnimatorState("Groggy")) unit.UnitAnimation(UnitAniType::GUARD);
  }
  void ShowBuffEffect(PlayerBase& unit, const std::string& effect, SkillEffectNodeType node, float delay) override {
    // The unit's own method takes the delay first, unlike this interface.
    unit.ShowBuffEffect(delay, effect, node);
  }
  void UpdateBuffIcon(PlayerBase& unit) override {
    // The three overlays are tested separately because a unit need not have all of them.
    if (unit.m_sUIUnitOverlay) unit.m_sUIUnitOverlay->UpdateBuffIcon();
    if (unit.m_sUIBossUnitOverlay) unit.m_sUIBossUnitOverlay->UpdateBuffIcon();
    if (unit.m_sUIBossRaidUnitOverlay) unit.m_sUIBossRaidUnitOverlay->UpdateBuffIcon();
  }
  void UpdateGuardAndGroggyMotion(PlayerBase& unit) override {
    if (unit.m_sUIUnitOverlay) unit.m_sUIUnitOverlay->UpdateGuardAndGroggyMotion();
  }
  void UpdateShowTouchPartTileMeterial(PlayerBase& part, float delay) override {
    part.UpdateShowTouchPartTileMeterial(delay);
  }

  void ShowMoveableIndicator(const Tiles& tiles) override { OverlayManager::ShowMoveableIndicator(tiles); }
  void ClearMoveableIndicator() override { OverlayManager::ClearMoveableIndicator(); }
  void ShowAttackIndicator(const Tiles& tiles, SkillType type) override {
    OverlayManager::ShowAttackIndicator(tiles, type);
  }
  void ClearAttackIndicator() override { OverlayManager::ClearAttackIndicator(); }
  void ShowAttackTargetIndicator(const Tiles& tiles, SkillType type) override {
    OverlayManager::ShowAttackTargetIndicator(tiles, type);
  }
  void ClearAttackTargetIndicator() override { OverlayManager::ClearAttackTargetIndicator(); }
  void ClearPreAttackIndicator() override { OverlayManager::ClearPreAttackIndicator(); }
  void ShowAllPartTiles() override { PlayerManager::Instance->AllShowPartTile(true); }
  void ShowElementRelationIcon(PlayerBase& attacker, const UnitList& targets) override {
    const auto overlays = UIUnitOverlayManager::GetInstance();
    if (!overlays) return;
    // Help for one's own side has no good or bad element match, so its targets are shown as
    // advantageous without comparing them with the attacker.
    if (IsHelpingSkill(attacker.m_eSelectSkillType))
      overlays->ShowElementRelationIcon(ElementRelationType::ADVANTAGEOUS, targets);
    else
      overlays->ShowElementRelationIcon(&attacker, targets);
  }
  void TargetChosen(PlayerBase& attacker) override { BattleTips::Check(&attacker, BattleTips::Moment::TargetChosen); }

  void UpdateHeroTurnUI() override {
    if (HeroTurnManager::instance) HeroTurnManager::instance->UpdateHeroTurnUI();
  }
  void UpdateScoreUI(bool immediate) override {
    if (HeroScoreManager::instance) HeroScoreManager::instance->UpdateScoreUI(immediate);
  }
  void OfferToGiveUp() override;
};

REGISTER_COMPONENT(SceneView);

void SceneView::OfferToGiveUp() {
  constexpr std::int32_t msgGiveUp = 21944;
  // Checked before touches are blocked: without a dialog no answer would come to release them.
  if (!RvSceneManager::Instance()) return;
  GameManager::GetInstance()->SetGamePlayStatus(GamePlayStutas::NoTouch);
  // Shared by both buttons. The battle may end or be destroyed while the question is open, and a
  // late answer must then change nothing.
  const auto answer = [battle = Ref(GameManager::GetInstance())](bool givesUp) {
    if (!battle || battle->m_bGameOver) return;
    // Put back for either answer, before the battle ends or goes on.
    Lighting::SetAmbient(PlayerManager::Instance->m_InitRightColor);
    // Giving up takes effect only with a network manager; without one, play resumes as if the
    // answer were no.
    if (givesUp && NetworkManager::Instance())
      battle->EndGame(_tagGAME_RESULT_TYPE::LOSE, true);
    else
      battle->SetGamePlayStatus(GamePlayStutas::Play);
  };
  Dialogs::Confirm(ResManagerMessage::GetMsg(msgGiveUp), [answer] { answer(true); }, [answer] { answer(false); });
}

// Rows lie three quarters of a tile's height apart, as hexagons in neighbouring rows interlock.
// With m_nHexW 8, m_nHexH 10 and scale 1, x 2 and y 4 give 16 across and 30 deep. Nothing is added
// here for odd rows, so a sideways shift must already be in x.
Vec3 MapManager::GetMapWorldPosTheme(float x, float y, float high) {
  // Without an overlay the scale counts as 1, so positions can still be computed.
  const Vec3 scale = OverlayManager::Instance ? OverlayManager::Instance->object->LocalScale() : Vec3(1, 1, 1);
  return {m_nHexW * x * scale.x, scale.y * high, m_nHexH * y * 0.75f * scale.z};
}
