#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class KxGamePopup_Start_Explore;
class SlotHeroCard;
struct HeroShowData;
struct ShowTowerData;

/// In the start of an attack: the player's tower, which he can change and raise, and the two that he will meet.
class GuildPvpTowerList : public Component {
 public:
  void OnButton_GuildPvpTower();
  void OnButton_GuildPvpTowerUpgrade();

  void OnEnable() override { isItemUpdate = true; }
  /// Not before the frame: the start popup chooses the tower after it has been shown.
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  KxGamePopup_Start_Explore* StartPopup() const;
  std::int32_t UsedTower() const;
  static std::int32_t AttackLevel();
  static void ShowTower(SlotHeroCard& card, std::int32_t tower, std::int32_t level, std::int32_t percentLeft);
  static void OnClickEnemyHeroHandler(const Ptr<HeroShowData>& tower);
  void OpenTowers(bool isUpgradeMode);
  void SaveGuildTower(const ShowTowerData& towers);

  Ref<SlotHeroCard> slotHero_TowerAttack, slotHero_TowerEnemy1, slotHero_TowerEnemy2;
  std::int32_t shownTower_ = 0;
  bool isItemUpdate = false;
};
