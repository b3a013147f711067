#pragma once

#include <string>
#include <vector>

#include "battle/model/BattleTypes.h"
#include "engine/objects/Component.h"

class Hex;
class PlayerBase;
class Sprite;
class UIHexOverlay;
class UIUnitOverlay;
enum class GamePlayStutas : std::int32_t;

/// The layer of the gauges above the units, of the fixed bars of bosses and towers, and of the arrangement's hints.
class UIUnitOverlayManager : public Component {
 public:
  using Units = std::vector<Ref<PlayerBase>>;
  using Hexes = std::vector<Ref<Hex>>;

  static inline Ref<UIUnitOverlayManager> instance;
  static Ref<UIUnitOverlayManager> GetInstance() { return instance; }

  /// The overlays of a round: of all units in the first, of the enemies later.
  void OnGameStart(bool bFirstRound);
  void AddNewUnit(PlayerBase* unit);
  void AddNewBossUnit(PlayerBase* unit);
  void AddNewBossRaidUnit(PlayerBase* unit);
  void AddNewTowerUnit(PlayerBase* unit);
  void DeadUnit(const PlayerBase* sDeadUnit);

  void ShowUnitOverlay(bool bShow);
  void ChangeGamePlayStatus(GamePlayStutas status);
  void EnableGauge(const PlayerBase* sUnit, bool bEnable);

  void ShowElementRelationIcon(PlayerBase* sAttacker, const Units& list);
  void ShowElementRelationIcon(ElementRelationType eRelationType, const Units& list);
  void ClearElementRelationIcon();

  void DrawUnitMessage(const PlayerBase* sUnit, const std::string& sMessage);
  void DisableUnitMessage();

  /// Both mark exactly the units that the raid boss aims at now.
  void ShowBombUI();
  void ClearBombUI() { ShowBombUI(); }

  void ShowBuffEffect(float nDealyTime, const std::string& nKey, PlayerBase* sTarget);  // uncalled
  void DrawOnSpeedVFX(const PlayerBase* sUnit);                                         // uncalled

  void ShowHexOverlay(const Hexes& hexList_ArrangeUnit, const Hexes& hexList_ArrangeTile);
  void ClearHexOverlayList();

  UIUnitOverlay* OverlayOf(const PlayerBase* unit) const;  // or null

  void OnCreate() override;
  void OnFirstFrame() override;
  void OnEnable() override { isEnable = true; }
  void OnDisable() override;
  void Describe(Fields& f) override;

  Ref<Sprite> PlayerHPImage, PlayerHPBgImage, PlayerTurnBgImage, PlayerHPEffectImage;
  Ref<Sprite> EnemyHPImage, EnemyHPBgImage, EnemyTurnBgImage, EnemyHPEffectImage, TurnImage;
  std::vector<Ref<UIHexOverlay>> m_hexOverlayList;

 private:
  template <class Overlay>
  std::vector<Overlay*> Overlays() const;  // hidden ones too
  template <class RelationOf>
  void ShowRelations(const Units& list, RelationOf relationOf);
  void GrowHexOverlays(std::size_t count);
  Routine BuffEffectRoutine(float nDealyTime, std::string nKey, Ref<PlayerBase> sTarget);

  Ref<Object> drawOverlayObj, drawBossUnitOverlayObj, drawBossRaidUnitOverlayObj, drawTowerUnitOverlayObj;
  Ref<Object> drawHexOverlayObj;
  bool isEnable = false;
};
