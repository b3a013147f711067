/*
 * Lays down how the answers to finished battles are built, with a struct for each kind of battle.
 * The fields method of a struct walks the wire in order, starting with the result, which for
 * stages and the arena decides what follows. The structs only hold what was read and don't touch
 * the session, so an answer can be dropped half-way without a trace. Records made up front stay
 * empty when their part is absent; pointers that start as null stay null.
 */
#pragma once

#include <cstdint>

#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BattleResult.h"
#include "net/records/BossRaid.h"
#include "net/records/GuildDungeon.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Missions.h"
#include "net/records/Rifts.h"
#include "net/records/StageProgress.h"

// What the server answers to the result of a battle, behind its sign of success. The battle reads all of an answer
// before it applies any of it: one that is damaged half-way is asked for again, and must not have paid already.

namespace BattleAnswers {
/// A record that is only there when the number before it is above 0.
template <class T>
void Optional(Wire& w, Ptr<T>& record) {
  // The number starts out from the record, so a wire that writes sends the right sign, while one
  // that reads replaces it. After a 0 or a negative number the record is left as it was, which for
  // a fresh answer means null.
  std::int32_t isThere = record != nullptr;
  w(isThere);
  if (isThere >= 1) w(record);
}

struct Stage {
  Ptr<BattleResultData> result = Make<BattleResultData>();
  Ptr<HeroDatas> deck = Make<HeroDatas>();
  std::int32_t playerExp = 0;
  TicketData tickets;
  // Only of a win
  std::int32_t areaClear = 0, stageClear = 0;
  // These are made up front, so after a loss, or a win that isn't the first, they are empty
  // records and not null.
  Ptr<StageClearGrade> grade = Make<StageClearGrade>();
  Ptr<ListInventoryDatas> drops = Make<ListInventoryDatas>(), rewards = Make<ListInventoryDatas>();
  Ptr<HeroDatas> rewardHeroes = Make<HeroDatas>();
  std::uint8_t isFirstClear = 0;
  Ptr<ListInventoryDatas> firstRewards = Make<ListInventoryDatas>();
  Ptr<HeroDatas> firstHeroes = Make<HeroDatas>();
  // Null unless the answer brings it, so it has to be tested before use. The same holds for the
  // other pointers below that aren't made here.
  Ptr<RiftDungeonData> foundRift;
  Ptr<HeroDatas> furtherHeroes;
  std::int32_t miniGameRewardID = 0;
  Ptr<SpecialDungeonTicketData> specialTickets;
  Ptr<ChallengeMissionDatas> challenges;

  // Only meaningful once the result has been read; before that it judges the record as it was
  // made.
  bool IsWon() const { return result->eResult == _tagGAME_RESULT_TYPE::WIN; }
  void fields(Wire& w) {
    w(result)(deck)(playerExp);
    // Without a win the tickets follow at once and end the answer. After a win they come only
    // behind the rewards, so the two paths can't share one read.
    if (!IsWon()) return void(w(tickets));
    w(areaClear)(stageClear)(grade)(drops)(rewards)(rewardHeroes).Byte(isFirstClear);
    // The rewards of a first clear have no number of their own before them: the byte just read is
    // what tells whether they are there.
    if (isFirstClear) w(firstRewards)(firstHeroes);
    w(tickets);
    Optional(w, foundRift);
    Optional(w, furtherHeroes);
    w(miniGameRewardID);
    Optional(w, specialTickets);
    std::uint8_t hasChallenges = challenges != nullptr;
    // The sign before the challenges is a single byte, so Optional, which takes four, would read
    // too far here.
    w.Byte(hasChallenges);
    if (hasChallenges) w(challenges);
  }
};

struct Arena {
  Ptr<BattleResultData> result = Make<BattleResultData>();
  Ptr<HeroDatas> deck = Make<HeroDatas>();
  Ptr<ArenaData> arena = Make<ArenaData>();
  std::int32_t myPoints = 0, otherPoints = 0, defensePoints = 0;
  // Part of the answer whatever the result, as fields takes it before it looks at the outcome.
  std::int32_t avenged = 0;  // the key of a lost defence
  Ptr<ListInventoryDatas> drops = Make<ListInventoryDatas>(), rewards = Make<ListInventoryDatas>();
  Ptr<ListInventoryDatas> box = Make<ListInventoryDatas>();
  Ptr<HeroDatas> boxHeroes = Make<HeroDatas>();
  TicketData tickets;
  std::int32_t stars = 0;

  void fields(Wire& w) {
    using enum _tagGAME_RESULT_TYPE;
    w(result)(deck)(arena)(myPoints)(otherPoints)(defensePoints)(avenged);
    // The result chooses the rest. A win has everything, a draw lacks drops and stars, and a loss
    // has only the rewards, so its tickets keep their default and must not be taken for news. With
    // a result other than these three nothing more is read.
    if (result->eResult == WIN) w(drops)(rewards)(box)(boxHeroes)(tickets)(stars);
    if (result->eResult == DRAW) w(rewards)(box)(boxHeroes)(tickets);
    if (result->eResult == LOSE) w(rewards);
  }
};

struct GuildDungeon {
  Ptr<BattleResultData> result = Make<BattleResultData>();
  Ptr<GuildDungeonData> dungeon = Make<GuildDungeonData>();
  Ptr<HeroDatas> deck = Make<HeroDatas>();
  Ptr<ListInventoryDatas> firstRewards = Make<ListInventoryDatas>(), rewards = Make<ListInventoryDatas>(),
                          furtherRewards = Make<ListInventoryDatas>();
  std::uint8_t hasEnded = 0;

  // Has the same layout whatever the result. The sign of the end goes as one byte, hence the call
  // of Byte.
  void fields(Wire& w) { w(result)(dungeon)(deck)(firstRewards)(rewards)(furtherRewards).Byte(hasEnded); }
};

struct GuildWar {
  Ptr<BattleResultData> result = Make<BattleResultData>();
  std::int32_t damagedPercent = 0, winScore = 0, damageScore = 0;
  // Held by value, so unlike the pointers they can't be null.
  GuildPVPGuildData myGuild, otherGuild;
  GuildPVPSimpleUserDatas myMembers, otherMembers;
  GuildPVPUserData defender;
  Ptr<ListInventoryDatas> breakRewards = Make<ListInventoryDatas>(), damageRewards = Make<ListInventoryDatas>();
  GuildPVPUserResultDatas attacks;

  void fields(Wire& w) {
    w(result)(damagedPercent)(winScore)(damageScore)(myGuild)(otherGuild)(myMembers)(otherMembers)(defender);
    w(breakRewards)(damageRewards)(attacks);
  }
};

struct BossRaid {
  Ptr<BattleResultData> result = Make<BattleResultData>();
  Ptr<HeroDatas> deck = Make<HeroDatas>();
  Ptr<ListInventoryDatas> rewards = Make<ListInventoryDatas>();
  Ptr<HeroDatas> rewardHeroes = Make<HeroDatas>();
  BossRaidDungeonDatas bestScores;
  BossRaidResultData score;

  // The result doesn't change what follows: rewards, best scores and score are read after a defeat
  // as well.
  void fields(Wire& w) { w(result)(deck)(rewards)(rewardHeroes)(bestScores)(score); }
};
}  // namespace BattleAnswers
