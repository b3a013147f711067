#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Animator;
class ModelView;
class Text;
struct ArenaMatchUserData;

/// An opponent to choose, with what a win would earn.
class SelectArenaCard : public Component {
 public:
  /// None: an empty place. `honour`: what a win earns; none for a player without a grade, who earns no crystals either.
  void SetCardData(const Ptr<ArenaMatchUserData>& opponent, std::optional<std::int32_t> honour);
  bool IsAlive() const;
  std::int32_t Stars() const;
  void IsCheckShow(bool isChosen);
  void ClearObject3D();
  void OnClickSlotCard();

  std::function<void()> slotClickHandler;
  void Describe(Fields& f) override;

 private:
  void ShowRewards(std::int32_t honour, std::int32_t crystals);
  void ShowModel();

  Ref<ModelView> model_DefenseDeck;
  Ref<Animator> UIFX_arena_bt_1;
  Ref<Object> heroPanel, buttonDisable, rivalIcon, rewardItemParent, rewardPoint, rewardCache, rewardStar;
  Ref<Object> match_panel, match_expert, match_hard, match_normal;
  Ref<Text> userName, pointText, towerLvText, rewardPointText, rewardCacheText, rewardStarText;
  Ptr<ArenaMatchUserData> sArenaMatchUserData;
};
