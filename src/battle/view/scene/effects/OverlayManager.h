#pragma once

#include <cstddef>
#include <vector>

#include "data/hero/SkillTypes.h"
#include "engine/objects/Component.h"

class Hex;
class PlayerBase;

/// The coloured marks on the tiles: where a unit may go, what it reaches, what a skill will hit. Its object's scale is
/// that of the whole map.
///
/// It only draws: the map sets the flags that taps read. Showing hides nothing that was shown before, so clear first.
/// Without a manager all static operations do nothing.
class OverlayManager : public Component {
 public:
  using Hexes = std::vector<Ref<Hex>>;
  using Marks = std::vector<Ref<Object>>;

  static inline Ref<OverlayManager> Instance;
  static Ref<OverlayManager> GetInstance();  // logs an error when the scene has none

  static void ShowMoveableIndicator(const Hexes& hexList);
  static void ClearMoveableIndicator();
  /// What the chosen skill reaches. Nothing is drawn while the manager is hidden.
  static void ShowAttackIndicator(const Hexes& hexList, SkillType eSkillType);
  static void ClearAttackIndicator();
  /// Where the raid boss will strike. Nothing is drawn while the manager is hidden.
  static void ShowPreAttackIndicator(const Hexes& hexList, const std::vector<Ref<PlayerBase>>& mainTargets);
  static void ClearPreAttackIndicator();
  /// The skill's area around its target.
  static void ShowAttackTargetIndicator(const Hexes& hexList, SkillType eSkillType);
  static void ClearAttackTargetIndicator();
  static void ClearSelectAttackTargetIndicator();  // the arrows of elements
  static void ShowArrangementUnitIndicator();      // uncalled
  static void ClearArrangementUnitIndicator();
  static void ShowArrangementTileIndicator(const Hexes& tiles, const Hexes& tilesWithEffect);
  static void ClearArrangementTileIndicator();
  static void ShowSelectUnitIndicator(const PlayerBase* unit);
  static void ClearSelectUnitIndicator();
  /// All but the skill's area and the raid boss's marks.
  static void ClearAllOverlay();

  bool GetTargetInRangeEnable() const { return m_TargetInRangeEnable; }  // a unit stands within the reach shown

  /// Once, at the first frame or before the first mark: the marks of the map's theme.
  void Init();
  void InitIndicatorList(Marks& list, const Object* source, std::size_t count);

  void OnCreate() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

  Marks m_lMoveableIndicatorList, m_lAttackIndicatorList, m_lBuffIndicatorList;
  Marks m_lAttackInHexUnitIndicatorList, m_lBuffInHexUnitIndicatorList;
  Marks m_lPreAttackIndicatorList, m_lPreMainTargetAttackIndicatorList;
  Marks m_lAttackTargetIndicatorList, m_lBuffTargetIndicatorList;
  Marks m_lArrangementUnitIndicatorList, m_lArrangementTileIndicatorList;
  Ref<Object> m_SelectUnittIndicator;

 private:
  static OverlayManager* Ready();  // with its pools; null without one
  void Grow(Marks& list, std::size_t count);
  void _ShowAttackIndicator(const Hexes& hexList, SkillType eSkillType);
  void _ShowPreAttackIndicator(const Hexes& hexList, const std::vector<Ref<PlayerBase>>& mainTargets);
  void _ShowArrangementTileIndicator(const Hexes& tiles, const Hexes& tilesWithEffect);
  void ShowOnEach(Marks& list, const Hexes& hexList, float height);

  Ref<Object> m_sHexMoveable, m_sHexAttack, m_sHexBuff, m_sHexAttackInUnit, m_sHexBuffInUnit;  // of the theme
  Ref<Object> m_sPreHexAttack, m_sPreMainTargetHexAttack, m_sHexArrangementUnit;
  Ref<Object> m_sHexAttackTarget, m_sHexBuffTarget, m_sHexSelectUnit;  // of the layout
  bool m_bInit = false, m_TargetInRangeEnable = false;
};
