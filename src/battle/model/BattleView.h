#pragma once

#include <string>
#include <vector>

#include "battle/model/BattleTypes.h"
#include "engine/base/Math.h"

class Hex;
class PlayerBase;

/// All that the rules tell of what happened. They never ask anything back, so a battle comes out the same whether it is
/// shown or not. Delays are seconds of game time.
class BattleView {
 public:
  using Tiles = std::vector<Ref<Hex>>;

  virtual ~BattleView();

  // Texts
  virtual void drawIngameText(float delay, Vec3 position, const std::string& text, IngameTextType type,
                              const std::string& skillIcon = {}) {}
  virtual void DrawIngameTip(const std::string& text, Color color) {}

  // Units
  virtual void UnitAdded(PlayerBase& unit) {}
  virtual void UnitAnimation(PlayerBase& unit, UnitAniType motion) {}
  /// The guard motion, unless the unit is still reeling.
  virtual void TakeGuardStance(PlayerBase& unit) {}
  virtual void ShowBuffEffect(PlayerBase& unit, const std::string& effect, SkillEffectNodeType node, float delay) {}
  virtual void UpdateBuffIcon(PlayerBase& unit) {}
  virtual void UpdateGuardAndGroggyMotion(PlayerBase& unit) {}
  /// The meter of a raid boss's part has changed.
  virtual void UpdateShowTouchPartTileMeterial(PlayerBase& part, float delay) {}

  // Tile marks
  virtual void ShowMoveableIndicator(const Tiles& tiles) {}
  virtual void ClearMoveableIndicator() {}
  virtual void ShowAttackIndicator(const Tiles& tiles, SkillType type) {}
  virtual void ClearAttackIndicator() {}
  virtual void ShowAttackTargetIndicator(const Tiles& tiles, SkillType type) {}
  virtual void ClearAttackTargetIndicator() {}
  virtual void ClearPreAttackIndicator() {}
  virtual void ShowAllPartTiles() {}
  /// Over each target, how the attacker's selected skill stands to it.
  virtual void ShowElementRelationIcon(PlayerBase& attacker, const std::vector<Ref<PlayerBase>>& targets) {}
  virtual void TargetChosen(PlayerBase& attacker) {}

  // Panels
  virtual void UpdateHeroTurnUI() {}
  virtual void UpdateScoreUI(bool immediate) {}
  /// The player's last unit can reach nobody.
  virtual void OfferToGiveUp() {}

  /// From now until it is destroyed or another one takes over, this is the view.
  void Install();
};

/// The installed view; without one, a view that shows nothing.
BattleView& View();
