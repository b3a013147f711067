#pragma once

#include <cstdint>

#include "battle/model/Hex.h"

/// Where a unit that plays by itself goes, and whom it hits. Each strategy leaves the unit walking, attacking or
/// passing. It has no state and no dice of its own; of equal candidates the earlier one in the list of units wins.
class AITest {
 public:
  static AITest* GetInstance();  // uncalled

  // The strategy that fits the unit's selected skill.
  static void Move(PlayerBase* sAIPlayer);
  static void Attack(PlayerBase* sAIPlayer);

  static void MoveToHighPriorityPointUserPlayer(PlayerBase* sAIPlayer);
  static void EqualAttackDistanceMoveToHighPriorityPointUserPlayer(PlayerBase* sAIPlayer, std::int32_t nAttackDistance);
  static void MoveToHexTileTarget(PlayerBase* sAIPlayer);
  static void MoveToRandomHexTile(PlayerBase* sAIPlayer);
  static void AttackToHighPriorityPointUserPlayer(PlayerBase* sAIPlayer);
  static void EqualAttackDistanceToAttackHighPriorityPointUserPlayer(PlayerBase* sAIPlayer);
  static void OtherTeamAllAttack(PlayerBase* sAIPlayer);
  static void OtherTeamNoRangeSelectTarget(PlayerBase* sAIPlayer);
  static void OtherTeamNoPassAttackerTarget(PlayerBase* sAIPlayer);

  // These go for the nearest unit. No skill uses them.
  static void MoveToNearUserPlayer(PlayerBase* sAIPlayer);                                                   // uncalled
  static void EqualAttackDistanceMoveToNearUserPlayer(PlayerBase* sAIPlayer, std::int32_t nAttackDistance);  // uncalled
  static void AttackToNearUserPlayer(PlayerBase* sAIPlayer);                                                 // uncalled
  static void EqualAttackDistanceToAttackNearUserPlayer(PlayerBase* sAIPlayer);                              // uncalled

  /// As far as the unit gets in this turn on its way to the tile, or without one to the target.
  static HexList FindTargetPlayerPath(PlayerBase* sSelectPlayer, PlayerBase* sTargetPlayer, Hex* TargetHex,
                                      bool bAllcheckUnit);
};
