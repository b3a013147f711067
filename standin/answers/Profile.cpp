/*
 * Answers the request for the detailed profile of a player. If the number is that of the account's
 * own character, the profile is copied from the account's records; for others it is made up from
 * World::Pick, keyed by the player's number, and from what the ladder, the arena and the guilds
 * already show of him. The parts are filled in a fixed order, because later ones read earlier
 * ones: the guild first, then experience and heroes, then stages, seasons and collections. A
 * single OtherUserDetailData gathers it all and is written at the end.
 */
#include <algorithm>
#include <tuple>

#include "data/general/DataMain_CollectionQuest.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "standin/Answers.h"
#include "standin/world/ArenaWorld.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/Players.h"

namespace ProfileAnswers {
constexpr std::int32_t day = 86400;
/// What is drawn by lot about a made-up player.
enum Trait : std::int32_t { story = 701, pastSeason = 703, collection = 1000 };

// Set replaces what the key held, so of several calls with one key the last one counts.
void AddProgress(OtherUserDetailData& player, std::int32_t key, std::int32_t stage) {
  const auto progress = Make<StageClearAreaProgressData>();
  progress->nModeAreaIndex = key;
  progress->nHighStageIndex = progress->nNotUsedFriendHighStageIndex = stage;
  player.mStageClearAreaProgressDatas->Datas.Set(key, progress);
}

void AddBestTime(OtherUserDetailData& player, std::int32_t stage, std::int32_t milliseconds) {
  const auto best = Make<BestPlayTimeHeroDeckData>();
  best->nStageIndex = stage;
  best->nBestPlayTime = milliseconds;
  // The team is whoever stands in mBestHeroDatas, in its order, until the places are full. The
  // heroes must therefore be filled in before any best time is added.
  for (std::size_t slot = 0; const auto& [hsn, hero] : player.mBestHeroDatas->Datas)
    if (slot < best->aSlotHeroID.size()) best->aSlotHeroID[slot++] = hero->HeroID;
  player.sBestPlayTimeDatas->SetData(best);
}

void DescribeRealPlayer(const Account& account, OtherUserDetailData& player) {
  const CharacterData& character = *account.sCharacterData;
  player.sName = character.Name;
  player.nPlayerExp = character.PlayerExp;
  // If the hero is no longer there, sDefenderHero keeps the object that the profile began with.
  if (const auto leader = account.dHeroDatas->GetData(character.DefenderHero)) player.sDefenderHero = leader;
  for (const Ptr<HeroData>& hero : World::BestHeroes(account)) player.mBestHeroDatas->Datas.Set(hero->HSN, hero);
  player.nTotalStageGradeCount = account.dStageClearGrades->GetTotalStarGradeCount();
  *player.mStageClearAreaProgressDatas = *account.dStageClearAreaProgressDatas;
  // Only stage and time are taken over; the team shown with them is that of the best heroes and
  // not the one that set the time.
  for (const auto& [stage, best] : account.dBestPlayTimeDatas->Datas) AddBestTime(player, stage, best->nBestPlayTime);
  *player.sArenaData = *account.sArenaData;
  *player.sGuardTowerDatas = *account.mGuardTowerDatas;
  if (const auto* deck = character.mStageDeckData->Datas.Find(DeckKey::arenaDefence)) player.sArenaDeckData = *deck;
  // Runs over the deck chosen just above, or over the initial one if there is no defence. Places
  // whose hero the account does not have are left out.
  for (const SelectDeckHeroData& slot : player.sArenaDeckData->aSlotHero)
    if (const auto hero = account.dHeroDatas->GetData(slot.nSlotHSN))
      player.mArenaDeckHeros->Datas.Set(hero->HSN, hero);
  *player.sTowerStageData = *account.sTowerStageData;
  *player.dGuildDungeonDatas = *account.mMyGuildDungeonDatas;
  *player.sHeroAccountStat = *account.sMyHeroAccountStat;
  *player.sHeroCollectionQuestDatas = *account.dHeroCollectionQuestDatas;
  *player.sHeroCostumeListDatas = *account.dMyHeroCostumeListDatas;
}

/// An opponent in the arena has those whom he sends there.
void MakeUpHeroes(const Account& account, OtherUserDetailData& player) {
  std::vector<Ptr<HeroData>> team = World::TeamOf(account, player.nCSN, 0);
  if (!team.empty()) team.front() = ModeWorld::LentBy(account, player.nCSN);  // as those whom he helps see it
  // Heroes of an arena opponent with this number replace the made-up ones from the front: with a
  // team of five and an opponent of three, places 0 to 2 change and 3 and 4 stay. They are cloned,
  // so that the profile does not share them with the opponent's record.
  for (const auto& [slot, opponent] : account.sArenaMatchUserDatas->Datas)
    for (std::size_t place = 0; const auto& [hsn, hero] : opponent->mHeroDatas->Datas)
      if (opponent->nDefenderCSN == player.nCSN && place < team.size()) team[place++] = hero->Clone();
  // Chosen after the replacing, so that the leader is the one who really stands first.
  if (!team.empty()) player.sDefenderHero = team.front();
  for (std::size_t slot = 0; const Ptr<HeroData>& hero : team) {
    player.mBestHeroDatas->Datas.Set(hero->HSN, hero);
    player.mArenaDeckHeros->Datas.Set(hero->HSN, hero);
    // The at() throws if the team should ever be larger than the deck.
    player.sArenaDeckData->aSlotHero.at(slot++).nSlotHSN = hero->HSN;
  }
}

void MakeUpStages(const Account& account, OtherUserDetailData& player) {
  constexpr std::int32_t normal = 1, fewestStages = 12, shortestRun = 40'000, fewestRounds = 15;  // a good week
  const std::int32_t csn = player.nCSN;
  const std::int32_t level = DataMain_PlayerLv::Instance()->GetPlayerExpLevel(player.nPlayerExp);
  // The level limits the draw: a player of level 2 gets at most 3 + 2 * 2 = 7 stages, however
  // lucky he is.
  std::int32_t storyStages = std::min(fewestStages + World::Pick(csn, story, 30), 3 + 2 * level);
  for (const auto& [index, area] : DataStage_AreaBase::Instance()->GetResEnumerator()) {
    const stResData_Area& row = area->excelData;
    // An area without stages has nothing to draw from or to clear.
    if (row.start_stage_vol < 1) continue;
    if (area->eAreaModeType == AreaModeType::Explore && row.difficulty == normal && storyStages > 0) {
      // The stages are spent area by area in the order of the table. With 15 stages and areas of
      // 10, the first takes 10 and leaves 5, the second takes those 5 and later ones get none.
      const std::int32_t cleared = std::min(storyStages, row.start_stage_vol);
      storyStages -= cleared;
      player.nTotalStageGradeCount += 2 * cleared + World::Pick(csn, index, cleared);
      // The areas share one key, so the furthest remains. Five stages cleared from stage 11 on
      // give 11 + 5 - 1 = 15.
      AddProgress(player, normal, row.start_stage + cleared - 1);
    } else if (area->eAreaModeType == AreaModeType::AwakenDungeon || area->eAreaModeType == AreaModeType::RuneDungeon) {
      // One draw serves both records, so the best time belongs to the highest stage reached.
      const std::int32_t stage = row.start_stage + World::Pick(csn, index, row.start_stage_vol);
      AddProgress(player, index, stage);
      AddBestTime(player, stage, shortestRun + World::Pick(csn, stage, 2 * shortestRun));
    } else if (area->eAreaModeType == AreaModeType::GuildDungeon && player.nGuildSN != 0) {
      const auto raid = Make<GuildDungeonData>();
      raid->nCSN = csn;
      // For these areas prev_stage supplies the weekday, which is also the key of the record.
      raid->nWeekDay = row.prev_stage;
      raid->nAllSeasonBestRound = fewestRounds + World::Pick(csn, index, 15);
      player.dGuildDungeonDatas->Datas.Set(raid->nWeekDay, raid);
    }
  }
  player.sTowerStageData->nTowerNormalFloor = ModeWorld::TowerFloorOf(account, csn);
  player.sTowerStageData->nNextResetTime = Account::Now() + day;
}

/// On the ladder he has the points that it shows; his places are those that such points have on it.
void MakeUpSeasons(const Account& account, OtherUserDetailData& player, std::int32_t points) {
  const RankingDatas ladder = World::ArenaRanking(account);
  // One more than the number of rivals with strictly more points, so equals share a place: among
  // 900, 800, 800 and 700, a score of 800 is second and 600 is fifth.
  const auto placeOf = [&](std::int32_t score) {
    return 1 + static_cast<std::int32_t>(
                   std::ranges::count_if(ladder.Datas, [&](const auto& rival) { return rival->nScore > score; }));
  };
  ArenaData& arena = *player.sArenaData;
  arena.nArenaPoint = points;
  // From 1000 points the last season starts at 900 plus the draw, and the best season has 1120.
  arena.nPrevArenaPoint = points - 100 + World::Pick(player.nCSN, pastSeason, 200);
  arena.nBestArenaPoint = points + 120;
  arena.nRanking = placeOf(arena.nArenaPoint);
  arena.nPrevArenaRanking = placeOf(arena.nPrevArenaPoint);
  arena.nBestArenaRanking = placeOf(arena.nBestArenaPoint);
  for (const auto& rival : ladder.Datas)
    if (rival->nCSN == player.nCSN) arena.nRanking = rival->nRanking;  // behind the player with the same points
  // Whoever stands on the ladder of the last season gets his points and place from there together,
  // in place of the drawn ones. This has to come before the ratios, which are worked out from the
  // final places.
  for (const auto& rival : World::ArenaRanking(account, true).Datas)
    if (rival->nCSN == player.nCSN)
      std::tie(arena.nPrevArenaPoint, arena.nPrevArenaRanking) = std::tie(rival->nScore, rival->nRanking);
  arena.nMasterGradeRatio = World::ArenaRatioOf(arena.nRanking);
  arena.nPrevMasterGradeRatio = World::ArenaRatioOf(arena.nPrevArenaRanking);
  arena.nBestMasterGradeRatio = World::ArenaRatioOf(arena.nBestArenaRanking);
}

void MakeUpCollections(OtherUserDetailData& player) {
  for (const auto& [id, row] : DataMain_CollectionQuest::Instance()->GetResEnumerator()) {
    const auto steps = Make<HeroCollectionQuestData>();
    steps->nCollectionID = id;
    // The draw is repeated at every pass, so the loop relies on Pick giving the same number for
    // the same arguments. Adding the id to 1000 gives each collection a draw of its own: id 12
    // uses 1012. Steps are completed from the first on, without gaps.
    for (std::int32_t step = 0; step < World::Pick(player.nCSN, collection + id, 5); ++step) {
      steps->aComplete[static_cast<std::size_t>(step)] = 1;
      World::AddBookBonus(*player.sHeroAccountStat, id, step);
    }
    player.sHeroCollectionQuestDatas->SetData(steps);
  }
}

void DescribeMadeUpPlayer(const Account& account, OtherUserDetailData& player) {
  const Ptr<FriendData> listed = World::Describe(account, player.nCSN, _tagFRIENDSTATUS::ACCEPTED);
  // A name sent with the request wins over the made-up one.
  if (player.sName.empty()) player.sName = listed->Name;
  // Must be set before MakeUpStages, which works out the level from it.
  player.nPlayerExp = listed->PlayerExp;
  MakeUpHeroes(account, player);
  MakeUpStages(account, player);
  MakeUpSeasons(account, player, listed->ArenaPoint);
  MakeUpCollections(player);
}

// Has to run before the stages are made up, since guild dungeons are added only if nGuildSN is not
// 0.
void FindGuild(const Account& account, OtherUserDetailData& player) {
  const Ptr<GuildData> guild = World::GuildOf(account, player.nCSN);
  player.nGuildSN = guild->GuildSN;
  player.sGuildName = guild->GuildName;
  player.nGuildEmblemType = guild->EmblemType;
}

void OtherUserDetailInfo(Account& account, InPacket& request, OutPacket& answer) {
  OtherUserDetailData player;
  player.nCSN = request.Decode4();
  player.sName = request.DecodeStr();
  // A refusal noted on the account or a number below 1 ends the answer after a single 0 byte.
  const bool isKnown = account.TakeRefusal() == 0 && player.nCSN > 0;
  answer.Encode1(isKnown ? 1 : 0);
  if (!isKnown) return;
  FindGuild(account, player);
  if (player.nCSN == Account::character)
    DescribeRealPlayer(account, player);
  else
    DescribeMadeUpPlayer(account, player);
  // Read only now, because both ways of describing a player may put another hero there.
  player.nDefenderHSN = player.sDefenderHero->HSN;
  // The real player's stats were copied by value, so this writes into the profile and not into the
  // account.
  player.sHeroAccountStat->nCSN = player.sHeroCostumeListDatas->CSN = player.nCSN;
  answer(player);
}

const Answers profiles = {{PacketProtocol::CI_OtherUserDetailInfo, OtherUserDetailInfo, Answers::Begins::Nothing}};
}  // namespace ProfileAnswers
