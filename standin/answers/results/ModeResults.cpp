// The ends of fights in the arena, for the guild and against a raid's boss.
#include <algorithm>

#include "data/general/DataMain_Config.h"
#include "data/guild/DataGuild_Guild_Raid_AddReward.h"
#include "data/guild/DataGuild_Guild_Raid_RewardID.h"
#include "data/guild/DataGuild_Guild_War_Grade.h"
#include "data/quest/DataQuest_Arena_Star_Reward.h"
#include "data/stage/DataRaid_RaidBoss_Grade.h"
#include "data/stage/DataStage_Arena_Rank_Reward.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/records/Decks.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/Values.h"
#include "net/session/Calendar.h"
#include "standin/Habits.h"
#include "standin/answers/GuildWar.h"
#include "standin/answers/results/Spoils.h"
#include "standin/world/ArenaWorld.h"
#include "standin/world/Luck.h"
#include "standin/world/QuestLedger.h"
#include "standin/world/WarWorld.h"
#include "standin/world/WorldCalendar.h"

namespace ModeResultAnswers {
// PayWar refuses with this code when the result names an opponent who is not among the account's
// opponents in the war.
constexpr std::int32_t notAtWar = 22215;

bool IsWon(const BattleResultData& result) { return result.eResult == _tagGAME_RESULT_TYPE::WIN; }

// --- The arena

void PayArena(Account& account, BattleAnswers::Arena& paid) {
  // The sign of each constant is its effect on the points, so the same values can be added for
  // either side.
  constexpr std::int32_t winPoints = 15, drawPoints = 3, lossPoints = -8;
  ArenaData& arena = *account.sArenaData;
  const bool isWon = IsWon(*paid.result), isDraw = paid.result->eResult == _tagGAME_RESULT_TYPE::DRAW;
  // What was shown before the fight: by the grade until then, and the crystals of whom no player stands behind.
  const auto rank = DataStage_Arena_Rank_Reward::Instance()->GetRankPoint(arena.nArenaPoint, arena.nMasterGradeRatio);
  // Both are fetched before the points change below, because the rank is looked up by points and a
  // win could otherwise move the player into the next rank's honor. Points without a rank row
  // bring no honor.
  const std::int32_t honor = rank ? rank->excelData.win_honor_count : 0, crystals = World::PrizeOfOpponent(account);
  // A defeat takes 8 points but no more than the player has, so the total stops at zero: with 5
  // points, max(-8, -5) takes 5.
  paid.myPoints = isWon ? winPoints : isDraw ? drawPoints : std::max(lossPoints, -arena.nArenaPoint);
  paid.otherPoints = isWon ? lossPoints : drawPoints;
  arena.nArenaPoint += paid.myPoints;
  ++(isWon ? arena.nAttackSuccessCount : arena.nAttackFailCount);  // a draw has been fought, too
  paid.avenged = account.calendar->avenged;
  paid.stars = World::SettleAttack(account, paid.result->eResult);
  // Pays each step that this fight's stars cross. With 4 stars before and 3 new ones, steps at 5
  // and 7 pay, while 4 was passed earlier and 8 is still ahead. The new stars are added after the
  // loop, since adding them first would shift this window and miss the steps just reached.
  for (const auto& [index, row] : DataQuest_Arena_Star_Reward::Instance()->GetResEnumerator())
    if (const auto& step = row->excelData;
        arena.nArenaStar < step.require && step.require <= arena.nArenaStar + paid.stars)
      account.Give(step.rewarditem, step.count, *paid.box, *paid.boxHeroes);
  arena.nArenaStar += paid.stars;

  Spoils::Give(account, _tagITEMID::GEM, isWon ? crystals : 0, *paid.rewards);
  // A draw brings half the honor, rounded down: 25 becomes 12. The crystals above need a win, and
  // Give passes over the zeros.
  Spoils::Give(account, _tagITEMID::HONORPOINT, isWon ? honor : isDraw ? honor / 2 : 0, *paid.rewards);
  // Experience does not depend on the outcome, so a lost fight trains the heroes too.
  paid.deck = Spoils::Train(account, *paid.result, paid.result->nGetMonsterRewardExp);
  *paid.arena = arena;
  paid.tickets = *account.sTicketData;
}

// The reads follow the order of the fields in the request, so none can be moved without shifting
// those after it. EndBattle comes last because it clears the record of the battle.
void ArenaResult(Account& account, InPacket& request, OutPacket& answer) {
  BattleAnswers::Arena paid;
  request(paid.result);
  ValueDatas quests;
  request(quests);
  Spoils::SkipNumbers(request, 4);  // the opponent's place, the run, given up, automatic
  PayArena(account, paid);
  QuestLedger::CountTold(account, quests);
  QuestLedger::CountArenaFight(account, IsWon(*paid.result));
  answer(paid);
  Spoils::EndBattle(account, *paid.result);
}

// --- The guild's dungeon

/// What the rounds earn that nobody had to win twice for.
void PayNewRounds(Account& account, std::int32_t stage, std::int32_t best, std::int32_t reached, std::int32_t week,
                  ListInventoryDatas& things) {
  for (const auto& [round, row] : DataGuild_Guild_Raid_AddReward::Instance()->GetMultiKeyEnumerator(stage)) {
    // Pays the rounds above the old best up to the one reached: with a best of 3 and 5 reached,
    // rounds 4 and 5. The caller must therefore raise the best after this call, not before.
    if (round <= best || round > reached) continue;
    // The week comes straight from the request, so it is clamped to 0 to 9 before it serves as an
    // index.
    const auto reward =
        DataGuild_Guild_Raid_RewardID::Instance()->GetResource(row->listWeekRewardData[std::clamp(week, 0, 9)]);
    // Give needs a list for heroes, but the caller passes none here, so what lands in this one is
    // not listed in the answer.
    HeroDatas noHeroes;
    // A row without a reward for the week is passed over. Range leaves out its upper end, hence
    // the + 1: amounts from 2 to 4 are drawn as Range(2, 5).
    if (reward)
      account.Give(reward->excelData.itemid,
                   World::Luck().Range(reward->excelData.amount_min, reward->excelData.amount_max + 1), things,
                   noHeroes);
  }
}

/// What the dungeon's screen shows: so much for each round of the run, more in some, and once a week for the first.
void PayRounds(Account& account, std::int32_t reached, BattleAnswers::GuildDungeon& paid) {
  const auto stage = DataStage_StageBase::Instance()->GetResource(paid.result->nStageIndex);
  if (!stage) return;
  // This is still the record from before the run's result: PayGuildDungeon raises its best rounds
  // after this call, and the test for the first reward depends on that.
  const GuildDungeonData& run = *paid.dungeon;
  const stResData_Stage& row = stage->excelData;
  HeroDatas noHeroes;
  // Rounds below the first of the run count as reached: once they are noted, the screen offers this no more.
  if (run.nShowMyBestRound < 1 && reached > 0 && row.first_reward_id > 0)
    account.Give(row.first_reward_id, row.first_reward_count, *paid.firstRewards, noHeroes);
  // The last round before the one where this run started. Rounds up to here are not paid by this
  // run: starting at round 5 and reaching 9 gives before = 4 and pays five rounds.
  const std::int32_t before = run.GetStartRound(run.nEnterCount - 1) - 1;
  if (reached <= before) return;
  // The maximum keeps a missing or zero setting from dividing by zero. The difference counts the
  // multiples of bonusRound within this run: with 5, before = 4 and reached = 12, it is 12 / 5 - 4
  // / 5 = 2, for rounds 5 and 10.
  const std::int32_t bonusRound = std::max(DataMain_Config::GetConfigInt("c_guild_dungeon_additional_bonus_round"), 1),
                     bonuses = reached / bonusRound - before / bonusRound;
  Spoils::Give(account, _tagITEMID::GUILDEXP, (reached - before) * row.exp_reward, *paid.rewards);
  Spoils::Give(account, _tagITEMID::GUILDPOINT,
               (reached - before) * row.silver_reward +
                   bonuses * DataMain_Config::GetConfigInt("c_guild_dungeon_additional_bonus_guildpoint"),
               *paid.rewards);
}

// Pays first and notes the new best afterwards, because both helpers and the score compare the
// rounds reached with the best as it was before this run.
void PayGuildDungeon(Account& account, std::int32_t week, BattleAnswers::GuildDungeon& paid) {
  const BattleResultData& result = *paid.result;
  const std::int32_t day = std::max(1, UtilFunction::GuildDungeonDay(result.nStageIndex));
  // The round in which the run was lost does not count: a defeat in round 7 reaches 6, a victory
  // in round 7 reaches 7. A defeat at round 0 stays at 0.
  const std::int32_t reached = std::max(0, result.nRound - !IsWon(result));
  // If the day already has a record, the answer shares it with the account, so the changes below
  // reach both. Otherwise the record that came with the answer is filled in and stored further
  // down. The reference to it must be taken after this swap.
  if (const Ptr<GuildDungeonData> known = account.mMyGuildDungeonDatas->GetData(day)) paid.dungeon = known;
  GuildDungeonData& run = *paid.dungeon;
  run.nCSN = Account::character;
  run.nWeekDay = day;
  PayNewRounds(account, result.nStageIndex, run.nShowMyBestRound, reached, week, *paid.firstRewards);
  // Just the improvement over the old best is paid as score. Without one the difference is zero or
  // negative, and Give adds nothing.
  Spoils::Give(account, _tagITEMID::GUILD_DUNGEON_SCORE, reached - run.nShowMyBestRound, *paid.furtherRewards);
  PayRounds(account, reached, paid);
  Spoils::Give(account, _tagITEMID::SILVER, result.nGetMonsterRewardSilver, *paid.rewards);
  // Each best can only rise, so a weaker run leaves all three as they were.
  for (std::int32_t* const best : {&run.nShowMyBestRound, &run.nShowGuildBestRound, &run.nAllSeasonBestRound})
    *best = std::max(*best, reached);
  account.mMyGuildDungeonDatas->SetData(paid.dungeon);
  // The guild's list of members has its own set of dungeon records, so the player's entry there is
  // updated as well.
  if (const Ptr<FriendData> me = account.sGuildData->GetGuildMemberData(Account::character))
    me->mGuildDungeonDatas->SetData(paid.dungeon);
  paid.deck = Spoils::Train(account, result, result.nGetMonsterRewardExp);
  paid.hasEnded = UtilFunction::CheckEndGuildDungeon(result.nStageIndex);
}

void GuildDungeonResult(Account& account, InPacket& request, OutPacket& answer) {
  BattleAnswers::GuildDungeon paid;
  request(paid.result);
  Spoils::SkipNumbers(request, 3);  // given up, resumed, automatic
  // The week follows the three skipped numbers in the request and must be read after them.
  const std::int32_t week = request.Decode4();
  PayGuildDungeon(account, week, paid);
  answer(paid);
  Spoils::EndBattle(account, *paid.result);
}

// --- The guild's war

/// Defenders and towers keep their wounds. The percent that is left of the whole defence.
std::int32_t Wound(GuildPVPUserData& defender, const BattleResultData& result) {
  const auto& units = result.aMonsterHeroData->aUnitDatas;
  // Scales the percent by the share of HP the unit kept, rounded up so that a survivor does not
  // drop to 0: 80 percent with 301 of 1000 HP left gives (24080 + 999) / 1000 = 25. The product is
  // taken in 64 bits, as HP times percent can outgrow 32. A win sets 0. A unit without starting HP
  // keeps its percent, which also avoids a division by zero.
  const auto wound = [&](std::int32_t& percent, const EndGameHeroUnitData& unit) {
    if (unit.nStartHP > 0)
      percent =
          IsWon(result) ? 0 : std::int32_t((std::int64_t{percent} * unit.nEndHP + unit.nStartHP - 1) / unit.nStartHP);
  };
  std::int32_t left = 0, heroes = 0;
  // The slot advances for empty places too, so that each hero is matched with the unit at the same
  // place in the report.
  for (std::size_t slot = 0;
       const std::int32_t hsn : defender.mGuildPVPDeckData->GetData(DeckKey::fixedWarDefence)->aSlotHeroHSN) {
    if (const Ptr<GuildPVPHeroData> hero = defender.sHeroData->GetData(hsn)) {
      wound(hero->nRemainHP, units[slot]);
      left += hero->nRemainHP;
      ++heroes;
    }
    ++slot;
  }
  // The towers follow the heroes in the report, at units 4 and 5. They are wounded in the same way
  // but do not enter the average below.
  wound(defender.nTowerHP1, units[4]);
  wound(defender.nTowerHP2, units[5]);
  // The average of the heroes, rounded up: 50, 25, 0 and 0 give (75 + 3) / 4 = 19. The minimum
  // with the gauge so far keeps the defence from seeming to heal, and a defence without heroes
  // counts as 0.
  return heroes == 0 ? 0 : std::min((left + heroes - 1) / heroes, defender.nAllTotalHPGauge);
}

void PayWar(Account& account, BattleAnswers::GuildWar& paid) {
  // In this mode the result's nRID is the key of the opponent.
  const Ptr<GuildPVPUserData> defender = account.lOtherGuildPVPUserDatas->GetData(paid.result->nRID);
  if (!defender) throw Refusal(notAtWar);
  // Wound is an argument, so the defender's heroes and towers have their new percents before
  // RecordAttack runs.
  const Ptr<GuildPVPUserResultData> attack =
      World::RecordAttack(account, *account.sMyGuildPVPUserData, *defender, Wound(*defender, *paid.result));
  const bool breaks = attack->nGetBreakScore > 0;
  // An attack is used up only while this habit is switched on.
  if (Habits::warAttacks) --account.sMyGuildPVPUserData->nGuildPVPAttackCount;
  attack->eResult = paid.result->eResult;
  for (std::size_t slot = 0; slot < attack->aAttackSlotHeroID.size(); ++slot)
    attack->aAttackSlotHeroID[slot] = paid.result->aMyHeroData->aUnitDatas[slot].nUnitIndex;
  paid.damagedPercent = attack->nGetDamagedPecent;
  paid.damageScore = attack->nGetDamagedScore;
  paid.winScore = attack->nGetBreakScore;

  // Strong opponents are worth more.
  const auto grade = DataGuild_Guild_War_Grade::Instance()->GetResourceByGuildPower(defender->nTotalPower);
  // An opponent whose power has no grade is worth the plain 100 percent.
  const std::int32_t worth = grade ? grade->excelData.guildwar_grade_reward_ratio : 100;
  attack->nGetBreakRewardPoint =
      breaks ? DataMain_Config::GetConfigInt("c_guildwar_reward_person_elimination") * worth / 100 : 0;
  // Whole-number steps from left to right, each dropping its fraction: a setting of 200, 35
  // percent damage and a worth of 120 give 200 * 35 / 100 = 70, then 70 * 120 / 100 = 84. Unlike
  // the reward above, this one needs no break.
  attack->nGetDamagedRewardPoint =
      DataMain_Config::GetConfigInt("c_guildwar_reward_person_max") * paid.damagedPercent / 100 * worth / 100;
  Spoils::Give(account, _tagITEMID::GUILDPOINT, attack->nGetBreakRewardPoint, *paid.breakRewards);
  Spoils::Give(account, _tagITEMID::GUILDPOINT, attack->nGetDamagedRewardPoint, *paid.damageRewards);

  // The others have fought on meanwhile, but with somebody else, however long it took.
  defender->nLastOtherAttackerBattleTime = Account::Now() + 1;
  defender->nLastOtherAttakerCSN = defender->nLastOtherAttackerReTryCount = 0;
  // Has to run while the defender is marked as being under attack by somebody else. The mark is
  // lifted on the next line, before the defender is copied into the answer.
  World::AdvanceWar(account);
  defender->nLastOtherAttackerBattleTime = 0;
  // These copies are taken after AdvanceWar, so the answer shows both guilds as the war's progress
  // has left them.
  paid.myGuild = *account.sMyGuildPVPGuildData;
  paid.otherGuild = *account.sOtherGuildPVPGuildData;
  paid.myMembers = MyFighters(account);
  paid.otherMembers = OtherFighters(account);
  paid.defender = *defender;
  // Collects the recorded attacks on this same defender, whoever made them.
  for (const Ptr<GuildPVPUserResultData>& one : account.lGuildPVPBattleRecordDatas->Datas)
    if (one->nOtherCSN == defender->nCSN) paid.attacks.Datas.push_back(one);
}

void GuildWarResult(Account& account, InPacket& request, OutPacket& answer) {
  BattleAnswers::GuildWar paid;
  request(paid.result);
  Spoils::SkipNumbers(request, 3);  // given up, resumed, automatic
  const auto deck = Make<GuildPVPDeckData>();
  request(*deck);
  account.sMyGuildPVPUserData->mGuildPVPDeckData->SetData(deck);  // with the places it was given
  PayWar(account, paid);
  answer(paid);
  Spoils::EndBattle(account, *paid.result);
}

// --- Raids

void PayRaid(Account& account, BattleAnswers::BossRaid& paid) {
  // The score is the one the request carried. It decides the grade, the best score and which
  // element's record is touched.
  const BossRaidResultData& score = paid.score;
  for (const auto& [key, row] : DataRaid_RaidBoss_Grade::Instance()->GetResEnumerator()) {
    const stDataRaid_RaidBoss_Grade& grade = row->excelData;
    // Skips rows of other elements and grades that the score does not reach. If the minimums are
    // 5000, 3000 and 0, a score of 3500 skips the first row and is paid by the second. This relies
    // on the rows being sorted from the highest minimum down.
    if (grade.raidboss_type != score.nDungeonElement || score.nDungeonScore < grade.raidboss_grade_min) continue;
    // Each entry is a group to draw from, and no more than ten entries are read, whatever amount
    // the row states.
    for (std::int32_t i = 0; i < std::min(grade.raidboss_grade_reward_amount, 10); ++i)
      Spoils::Draw(account, grade.raidboss_grade_reward[i], *paid.rewards, *paid.rewardHeroes);
    break;  // the best comes first
  }
  const Ptr<BossRaidDungeonData> best = account.dBossRaidDungeonDatas->GetData(score.nDungeonElement);
  // An equal score does not replace the record, so the earlier run keeps its place.
  if (!best || best->nDungeonBestScore < score.nDungeonScore) {
    const auto record = Make<BossRaidDungeonData>();
    record->nCSN = Account::character;
    record->nDungeonElement = score.nDungeonElement;
    record->nDungeonBestScore = score.nDungeonScore;
    record->heroScores = score.heroScores;
    account.dBossRaidDungeonDatas->SetData(record);
    // The time is stamped on a clone, which leaves the score in the answer as the request sent it.
    const Ptr<BossRaidResultData> run = score.Clone();
    run->tBattleTime = Account::Now();
    account.bestRaids->Datas.Set(score.nDungeonElement, run);
  }
  // Copied after the update, so a new best is already among the scores in the answer.
  paid.bestScores = *account.dBossRaidDungeonDatas;
  paid.deck = Spoils::Train(account, *paid.result, paid.result->nGetMonsterRewardExp);
}

void CountRaid(Account& account, std::int32_t element) {
  using enum _tagQUESTCATEGORY;
  // Ordered by element, which counts from 1: element 1 takes entries[0], water, and element 3
  // takes entries[2], tree. An element outside 1 to 3 is not counted.
  constexpr std::array entries = {BOSSRAID_WATER_ENTER, BOSSRAID_FIRE_ENTER, BOSSRAID_TREE_ENTER};
  if (element >= 1 && element <= std::ssize(entries)) QuestLedger::Count(account, entries[std::size_t(element - 1)]);
}

void BossRaidResult(Account& account, InPacket& request, OutPacket& answer) {
  BattleAnswers::BossRaid paid;
  request(paid.result);
  ValueDatas quests;
  request(quests);
  Spoils::SkipNumbers(request, 3);  // given up, resumed, automatic
  // The text is read from the request as an argument of this call, so the call must stay between
  // the skipped numbers and the score.
  Spoils::KeepPlaces(account, paid.result->nStageIndex, request.DecodeStr());
  request(paid.score);
  Spoils::SkipNumbers(request, 1);  // the score once more
  PayRaid(account, paid);
  CountRaid(account, paid.score.nDungeonElement);
  QuestLedger::CountTold(account, quests);
  answer(paid);
  Spoils::EndBattle(account, *paid.result);
}

// The guild's war is the one entry here without Begins::Flag.
const Answers answers = {{PacketProtocol::CI_Arena_Result, ArenaResult, Answers::Begins::Flag},
                         {PacketProtocol::CI_GuildDungeonResult, GuildDungeonResult, Answers::Begins::Flag},
                         {PacketProtocol::CI_GuildPVP_Result, GuildWarResult},
                         {PacketProtocol::CI_BossRaid_Result, BossRaidResult, Answers::Begins::Flag}};
}  // namespace ModeResultAnswers
