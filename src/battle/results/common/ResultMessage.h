#pragma once

#include <cstdint>

/// The messages of the popups that end a battle. Those of the way into it are in StageMessage.
namespace ResultMessage {
enum : std::int32_t {
  // The result
  titleOfLevel = 20312,  // plus the story's difficulty
  firstRoundReward = 20488,
  rewardTitle = 20489,
  rewardsTitle = 20671,
  rankAndName = 20798,
  arenaRewards = 20858,
  lastStage = 20893,
  keptInBag = 21241,
  roundRewards = 21583,
  heroAtMaxLevel = 21941,
  guildDungeonOver = 21984,
  levelAndName = 22238,
  damage = 22274,
  useNow = 22399,
  // What would help after a defeat
  levelUp = 20046,
  equipRunes = 20177,
  upgradeRunes = 20178,
  levelUpTip = 20638,
  equipRunesTip = 20639,
  upgradeRunesTip = 20640,
  // Repeated battles
  saved = 20254,
  partOfWhole = 20492,
  needsAllAP = 21282,
  battlesFought = 21283,
  battleOfSeries = 21290,
  nextBattleIn = 21291,
  askStop = 21293,
  askKeepChanges = 21326,
  notWhileRepeating = 21953,
  bestFloor = 22418,
  floorsClimbed = 22425,
  untilPieces = 22428,
  pieceCount = 22429,
  nextFloorIn = 22432,
  floorOfSeries = 22433,
  climbEnds = 22435,
  askStopClimbing = 22440,
  // Why they ended
  stoppedByDefeat = 21284,
  stoppedByOneHero = 21285,
  stoppedByAllHeroes = 21286,
  stoppedByCount = 21287,
  stoppedByPlayer = 21288,
  stoppedByAP = 21289,
  stillRunning = 21310,
  stoppedByRift = 21316,
  stoppedByPieces = 21663,
  stoppedByClosing = 21664,
  noEntriesToRepeat = 21665,
  changeTeam = 21956,
  goToRift = 21957,
  stoppedAtFloor = 22426,
  climbStopped = 22441,
};
}  // namespace ResultMessage
