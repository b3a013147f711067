// What the server grants for a stage of the story, a dungeon or the tower.
#include <algorithm>

#include "battle/flow/session/ResultSteps.h"
#include "battle/flow/session/StageQuests.h"
#include "battle/model/GameManager.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "core/JsonHelper.h"
#include "core/settings/Region.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Story.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/Unlocks.h"
#include "engine/device/DeviceServices.h"
#include "net/records/Chat.h"
#include "net/records/Decks.h"
#include "net/records/PlayTime.h"
#include "net/records/Quests.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/requests/BattleAnswers.h"
#include "net/requests/events/EventPopups.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkChatManager.h"
#include "net/wire/Sum.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

namespace {
using StageRowPtr = Ptr<const DataStage_StageBaseRow>;
using AreaRowPtr = Ptr<const DataStage_AreaBaseRow>;

// Returns a reference into g_SelectStageInfo, so what callers add to the counters stays there for
// the next battle of the series.
AutoWarSettingData& RunningSeries() { return PreLocalStatus::g_SelectStageInfo.sRepeatWarSettingData; }

/// A player without a defence in the arena gets a first one: who has just fought.
void TakeAreaProgress(std::int32_t areaClear, std::int32_t stage) {
  constexpr std::int32_t opensArena = 103;
  constexpr std::size_t defenders = 4;
  CharacterData& player = *UserData::sCharacterData;
  // The new area is stored whatever happens next. The rest runs at the moment the arena opens: 102
  // to 103 goes on, 103 to 103 stops at the first test, and 101 to 102 stops at the second.
  if (std::exchange(player.AreaClear, areaClear) >= opensArena || areaClear != opensArena) return;
  const Ptr<DeckData> defence = player.mStageDeckData->GetData(DeckKey::arenaDefence);
  // One hero in any slot is enough to count as a defence, and it is then left as the player set
  // it.
  if (std::ranges::any_of(defence->aSlotHero, [](const SelectDeckHeroData& slot) { return slot.nSlotHSN > 0; })) return;
  const Ptr<DeckData> fought = player.mStageDeckData->GetDataByStageIndex(stage);
  // Heroes keep the slot they fought in. A slot held by a friend's hero is not copied, since that
  // hero doesn't belong to the player, so the defence may start with gaps.
  for (std::size_t slot = 0; slot < defenders; ++slot)
    if (fought->aSlotHero[slot].nFriendCSN < 1) defence->aSlotHero[slot] = fought->aSlotHero[slot];
}

// Uses up one entry of a rift, for areas whose rift_enter_count is at least 1. A rift that is no
// longer in the player's list is ignored.
void CountRiftEntry(const DataStage_AreaBaseRow& area, std::int32_t rid) {
  if (area.eAreaModeType != AreaModeType::RiftDungeon || area.excelData.rift_enter_count < 1) return;
  if (const Ptr<RiftDungeonData> rift = UserData::lRiftDungeonDatas->GetData(rid)) Records::Add(rift->MyTicketCount, 1);
}

void KeepBestTime(const DataStage_StageBaseRow& stage, const BattleResultData& result) {
  // A slot counts as a helper's when both friend numbers are set. One helper in the team is enough
  // to keep the time out of the records.
  const auto isHelper = [](const EndGameHeroUnitData& slot) { return slot.nFriendCSN >= 1 && slot.nFriendHSN >= 1; };
  if (stage.excelData.time_record_on_off < 1 || std::ranges::any_of(result.aMyHeroData->aUnitDatas, isHelper)) return;
  const auto time = Make<BestPlayTimeData>();
  time->nStageIndex = stage.excelData.Index;
  time->nBestPlayTime = ResultSteps::RecordTime(result);
  UserData::dBestPlayTimeDatas->SetData(time);
}

/// What the first clear of a story stage opens, for the world map to show.
void NoteWhatOpens(const stResData_Stage& stage, const stResData_Area& area) {
  // The list of modes below holds this one as well, and the name lets the loop recognise it for
  // its extra lock.
  constexpr std::int32_t raids = 120000;
  enum Contents : std::int32_t { Guild = 1, SilverStore = 3, Missions = 4 };
  PreLocalStatus::SelectStageInfo& due = PreLocalStatus::g_SelectStageInfo;
  if (stage.Index == StageThatOpens(Unlock::EventNotices)) Net::SetEventPopup(1);
  // True for the last stage of an area on difficulty 1. With a start_stage of 100101 and a volume
  // of 10, that is 100101 + 10 - 1 = 100110.
  if (area.start_stage + area.start_stage_vol - 1 == stage.Index && area.difficulty == 1)
    due.Open_Next_AreaID = area.ui_area_id + 1;
  // A mode opens when the stage just cleared is the prev_stage of its root row. There is one field
  // for the result, so if two roots name the same stage, the later one in this list wins.
  for (const std::int32_t mode : {50000, 20000, 30000, 40000, 60000, raids}) {
    // Any value but 0 in the config keeps raids from being announced.
    if (mode == raids && DataMain_Config::GetConfigInt("c_lock_raidboss") != 0) continue;
    const auto root = DataStage_AreaBase::Instance()->GetResource(mode);
    if (root && root->excelData.prev_stage == stage.Index) due.Open_Area_Mode = mode;
  }
  // The "kr" region has guilds whatever the config says; elsewhere the lock must be 0.
  const bool hasGuilds = UtilFunction::Region_Server() == "kr" || DataMain_Config::GetConfigInt("c_lock_guild") == 0;
  if (hasGuilds && stage.Index == StageThatOpens(Unlock::Guild)) due.Open_Contents_Mode = Guild;
  // These tests write the same field as the guild test above, so their order decides which content
  // is announced if two of them open at one stage.
  if (stage.Index == StageThatOpens(Unlock::SilverStore)) due.Open_Contents_Mode = SilverStore;
  if (stage.Index == StageThatOpens(Unlock::Missions)) due.Open_Contents_Mode = Missions;
}

// Adds up the difficulties 1 to 3 that are fully starred, each true counting as 1. TakeStars calls
// it before and after storing a grade and compares the two counts, so a difficulty without a row,
// which GetModeAllClear reports as true, adds the same to both and never looks like progress.
std::int32_t PerfectDifficulties(const AreaRowPtr& area) {
  std::int32_t count = 0;
  for (std::int32_t difficulty = 1; difficulty <= 3; ++difficulty)
    count += GameManager::GetModeAllClear(area, difficulty);
  return count;
}

// Sends the notice once to the normal room and once to the guild room. Without a chat manager the
// climb goes on unannounced.
void AnnounceTowerClear(bool isHard) {
  NetworkChatManager* const chat = NetworkChatManager::Instance();
  if (!chat) return;
  for (const _tagChatRoomType room : {_tagChatRoomType::Normal, _tagChatRoomType::Guild})
    chat->SendPacket_NoticeMessage(_tagChatType::FirstClear, room, isHard, 0, 0, "");
}

// Moves the player one floor up after a win and keeps the deck that won. Difficulty 0 is the
// normal tower and returns early; any other value is treated as the hard one.
void ClimbTower(const DataStage_AreaBaseRow& area, std::int32_t stage) {
  constexpr std::int32_t top = 100, hardMark = 50;
  const Ptr<DeckData> deck = UserData::sCharacterData->mStageDeckData->GetDataByStageIndex(stage);
  // The key is set before the deck is handed over, so that sStageClearDeckDatas receives it
  // already marked with its stage.
  deck->nKey = stage;
  UserData::sStageClearDeckDatas->SetData(deck);

  TowerStageData& tower = *UserData::sTowerStageData;
  if (area.excelData.difficulty == 0) {
    // Has to come before the floor is raised. At 99 the clear is announced and the floor becomes
    // min(99, 99) + 1 = 100. At 100 the test fails and min(99, 100) + 1 leaves the floor at 100,
    // so the top is neither passed nor announced again.
    if (tower.nTowerNormalFloor == top - 1) AnnounceTowerClear(false);
    tower.nTowerNormalFloor = std::min(top - 1, tower.nTowerNormalFloor) + 1;
    return;
  }
  // Announced on the step from floor 49 to 50, provided the best floor is still below 50; a player
  // who has been higher before climbs past the mark in silence.
  if (tower.nTowerHardFloor == hardMark - 1 && tower.nTowerHardBestFloor < hardMark) AnnounceTowerClear(true);
  tower.nTowerHardFloor = std::min(top - 1, tower.nTowerHardFloor) + 1;
  // The floor for rewards follows the current one upwards but doesn't fall with it.
  tower.nTowerHardRewardBestFloor = std::max(tower.nTowerHardRewardBestFloor, tower.nTowerHardFloor);
}

/// Stores the stars of a stage. True: it has more of them than before.
bool TakeStars(const Ptr<StageClearGrade>& grade, const StageRowPtr& stage, const AreaRowPtr& area,
               std::int32_t foughtStage) {
  // Must be read before the new grade is stored: it tells a first clear from a repeat, gives the
  // stars to compare with and supplies the better star pattern further down. It is null for a
  // stage without a grade.
  const Ptr<StageClearGrade> old = UserData::dStageClearGrades->GetData(grade->nStageIndex);
  const bool hasRisen = grade->nTotalStar > (old ? old->nTotalStar : 0);
  // The tower keeps floors and decks instead of grades, so it leaves here and nothing is written
  // to the grade tables.
  if (area && area->eAreaModeType == AreaModeType::TowerDungeon) {
    ClimbTower(*area, foughtStage);
    return hasRisen;
  }
  // A story stage that gained stars. Other clears can't open anything on the world map, so they
  // skip the checks that depend on this.
  const bool isStoryNews = hasRisen && area && area->eAreaModeType == AreaModeType::Explore;
  if (isStoryNews && !old) NoteWhatOpens(stage->excelData, area->excelData);
  // Counted before SetData because GetModeAllClear reads the very table that is about to change.
  // Taken later, it would equal the second count and a newly perfected difficulty would go
  // unnoticed.
  const std::int32_t perfectBefore = isStoryNews ? PerfectDifficulties(area) : 0;
  // A clone, because its star pattern may be replaced below, while the grade itself goes to the
  // area progress and to the result popup with the stars of this clear.
  const Ptr<StageClearGrade> held = grade->Clone();
  const auto earned = std::ranges::count_if(grade->aLastClearStar, [](std::int32_t star) { return star > 0; });
  // If this clear earned 2 stars but nTotalStar is 3, the old pattern is kept so that it still
  // fits the total. On a first clear there is no old pattern and the new one stays.
  if (old && earned < grade->nTotalStar) held->aLastClearStar = old->aLastClearStar;  // those of a better clear
  UserData::dStageClearGrades->SetData(held);
  UserData::dStageClearAreaProgressDatas->SetData(grade);
  // With 1 perfect difficulty before and 2 now, the world map is told the area and the number 2.
  // An unchanged count leaves both fields as they were.
  if (const std::int32_t perfect = isStoryNews ? PerfectDifficulties(area) : 0; perfect > perfectBefore) {
    PreLocalStatus::g_SelectStageInfo.Open_Clear_All_Stage_AreaId = area->excelData.ui_area_id;
    PreLocalStatus::g_SelectStageInfo.Open_Clear_All_Stage_Star = perfect;
  }
  return hasRisen;
}

enum class Pieces { Count, DontCount };

// Books one list of rewards. During a repeat series they are also gathered for the series' own
// summary, and pieces says whether they count towards the hero pieces the series is collecting.
void TakeStageRewards(const ListInventoryDatas& rewards, Pieces pieces) {
  if (GameManager::IsRepeating()) {
    for (const Ptr<InventoryData>& reward : rewards.Datas) {
      // The series list gets a copy of its own, since the same reward also goes to TakeItems and
      // to the result popup, and totals built up over several battles must not alter it.
      UserData::lRepeatWarRewardDatas->AddData(UtilFunction::FieldDeepClone(reward));
      if (pieces == Pieces::Count && PreLocalStatus::g_SelectStageInfo.CheckAutoRepeatWarGetItemID(reward->ItemID))
        Records::Add(RunningSeries().nCurrentGetHeroPieceCount, reward->Amount);
    }
  }
  ResultSteps::TakeItems(rewards);
}

// Copies the fields into the existing object rather than replacing it, so whoever already holds
// that object sees the new rift. The object must therefore exist, and the caller has to make sure
// that rift is not null.
void TakeFoundRift(const Ptr<RiftDungeonData>& rift) {
  RiftDungeonData& found = *UserData::m_sFindRiftDungeonData;
  found.AreaIndex = rift->AreaIndex;
  found.RID = rift->RID;
  found.RunoutTime = rift->RunoutTime;
  found.FinderName = rift->FinderName;
  found.FinderCSN = rift->FinderCSN;
  UserData::lRiftDungeonDatas->SetData(rift);
}

/// New challenges count from nothing.
void TakeChallenges(const Ptr<ChallengeMissionDatas>& challenges) {
  UserData::dChallengeMissionDatas = challenges;
  // Counters are kept under a key made from the quest's row, so a challenge whose row can't be
  // found has no key to delete and is passed over.
  for (const auto& [slot, challenge] : challenges->Datas)
    if (const auto quest = DataQuest_Achievement::Instance()->GetResource(challenge->nQuestIndex))
      UserData::dOnceQuestValueDatas->DeleteData(Net::GetQuestValueKey(quest));
}

// The lists of drops, rewards and first clear rewards are used without a test and must be present,
// even if empty. The rift, further heroes, tickets and challenges are optional and tested one by
// one.
void TakeWinnings(const BattleAnswers::Stage& answer) {
  TakeStageRewards(*answer.drops, Pieces::Count);
  TakeStageRewards(*answer.rewards, Pieces::Count);
  ResultSteps::TakeHeroes(*answer.rewardHeroes);
  // First clear rewards join the series' list but are kept out of its piece count.
  TakeStageRewards(*answer.firstRewards, Pieces::DontCount);
  ResultSteps::TakeHeroes(*answer.firstHeroes);
  if (answer.foundRift) TakeFoundRift(answer.foundRift);
  if (answer.furtherHeroes) ResultSteps::TakeHeroes(*answer.furtherHeroes);
  if (answer.specialTickets) UserData::dSpecialDungeonTicketDatas->SetData(answer.specialTickets);
  if (answer.challenges) TakeChallenges(answer.challenges);
}

/// True: the player has reached another level.
bool TakePlayerExp(std::int32_t exp, BattleResultData& result) {
  CharacterData& player = *UserData::sCharacterData;
  // The answer carries experience and not a level, so a rise shows by comparing the level before
  // and after the new value is stored.
  const std::int32_t level = player.GetPlayerLevel();
  // The former experience is kept in the result, which later goes to the popup.
  result.nPrevUserExp = std::exchange(player.PlayerExp, exp);
  if (player.GetPlayerLevel() == level) return false;
  Net::CheckPlayerLevelPackage();
  return true;
}

/// False: the stage has none.
bool TellClosingStory(const stResData_Stage& stage, std::function<void()> told) {
  const auto story = stage.story_out >= 1 ? DataMain_Story::Instance()->GetResource(stage.story_out) : nullptr;
  // Leaves before anything is sent or opened, and told is not run; the caller then has to show the
  // result itself.
  if (!story || !RvSceneManager::Instance()) return false;
  // A next_area that differs from the stage's own marks the end of an area, which is reported
  // under a name such as af_Explore_7 for area 7.
  if (stage.area != stage.next_area)
    Services().attribution->Send(Format("af_Explore_{0}", stage.area), {{"Area", std::to_string(stage.area)}});
  // From here on told belongs to the popup. The caller learns this from the true below and must
  // not open the result a second time.
  Screens::PopUp(ResultSteps::storyPopup, Value::List{story->excelData.index, true, Value(), stage.Index}, {},
                 std::move(told));
  return true;
}
}  // namespace

// Works through a stage's answer: store its parts, update heroes and experience, book the winnings
// if it was won, count quests, then show the closing story or the result. Several steps compare
// old data with new, so moving them changes what they find.
void GameManager::OnResponseStageResult(InPacket& iPacket) {
  if (!ResultSteps::IsAccepted(iPacket, ResultSteps::WayOut::WorldMap)) return;
  BattleAnswers::Stage answer;
  iPacket(answer);
  m_bResultTaken = true;
  // A repeat series runs battle after battle, so the device doesn't vibrate at the end of each.
  if (!IsRepeating()) ResultSteps::Vibrate();
  sBattleResultData = answer.result;
  mHeroDatas = answer.deck;
  sStageClearGrade = answer.grade;
  lListIngameDropRewardDatas = answer.drops;
  lListStageResultRewardDatas = answer.rewards;
  dAddHeroDatas = answer.rewardHeroes;
  lListFirstClearRewardDatas = answer.firstRewards;
  dFirstClearRewardAddHeroDatas = answer.firstHeroes;

  // A reference to the object the popup receives, so the former experience that TakePlayerExp
  // writes into it gets there too.
  BattleResultData& result = *sBattleResultData;
  const StageRowPtr stage = DataStage_StageBase::Instance()->GetResource(result.nStageIndex);
  // The area is looked up through the stage, so a valid area implies a valid stage. The quest
  // count below relies on this when it dereferences both after testing the area alone.
  const AreaRowPtr area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  ResultSteps::TakeHeroes(*mHeroDatas);
  ResultSteps::CountLevels(*mHeroDatas);
  // Or-ed into the member, so a rise noted earlier isn't wiped out by an answer without one.
  bLevelUp |= TakePlayerExp(answer.playerExp, result);
  if (IsRepeating()) ++(answer.IsWon() ? RunningSeries().nRepeatWarWinCount : RunningSeries().nRepeatWarLoseCount);

  bool isNewGround = false;
  if (answer.IsWon()) {
    TakeAreaProgress(answer.areaClear, result.nStageIndex);
    // Asked before TakeStars stores the new grade; afterwards the stage would already count as
    // cleared and its closing story would never be told.
    isNewGround = !UserData::dStageClearGrades->IsCleared(result.nStageIndex);  // StageClear counts harder levels, too
    UserData::sCharacterData->StageClear = answer.stageClear;
    if (area) CountRiftEntry(*area, result.nRID);
    if (stage) KeepBestTime(*stage, result);
    // The grade belongs to the stage in the answer, while the last argument is the stage this
    // battle was started with; the tower uses that one to find the deck.
    bStageMissionClear |= TakeStars(sStageClearGrade, stage, area, StageIndex());
    TakeWinnings(answer);
    if (const AreaRowPtr fought = AreaRow(); fought && fought->eAreaModeType == AreaModeType::Explore)
      UtilFunction::SaveLocalValue("LastClearExploreStage", std::to_string(StageIndex()));
  }
  // From here on the steps apply to lost battles as well.
  ResultSteps::TakeTickets(answer.tickets);
  UserData::sCharacterData->sMinGameData->nMiniGameRewardID = answer.miniGameRewardID;
  const Ref<InGameOptionManager> bar = InGameOptionManager::GetInstance();
  // Without an option bar the battle counts as not played automatically.
  if (area) CountStageQuests(result, *stage, *area, *lListStageResultRewardDatas, bar && bar->m_bAuto);

  // Everything granted has been stored by now; without a scene manager just the display is
  // dropped.
  if (!RvSceneManager::Instance()) return;
  if (isNewGround && (result.nStageIndex == 100206 || result.nStageIndex == 100606))
    UserData::m_isShowReviewPopup = true;
  // The story may stay open for any length of time, so the callback checks that the manager still
  // exists before using it.
  const auto showResult = [self = Ref<GameManager>(this)] {
    if (self) self->GoBattleResult();
  };
  // The result opens right here unless the story has taken over showResult, so it is shown once on
  // either path. Repeated clears skip the story because isNewGround is false.
  if (!(isNewGround && stage && TellClosingStory(stage->excelData, showResult))) GoBattleResult();
}

// Closes open popups first, so the result doesn't end up stacked on them. The values are passed by
// position, and their order must match what the popup reads.
void GameManager::GoBattleResult() {
  Screens::CloseAllPopUp();
  Screens::PopUp("KxGamePopup_BattleResult",
                 Value::List{sBattleResultData, lListIngameDropRewardDatas, lListStageResultRewardDatas, dAddHeroDatas,
                             lListFirstClearRewardDatas, dFirstClearRewardAddHeroDatas, sStageClearGrade, bLevelUp,
                             bStageMissionClear, m_nRewardArenaStar});
}

// True if every stage of the area has three stars on the given difficulty. Areas outside the
// story, and a null area, are never all clear.
bool GameManager::GetModeAllClear(const Ptr<const DataStage_AreaBaseRow>& sAreaBase, std::int32_t nGrade) {
  constexpr std::int32_t allStars = 3, areasOfADifficulty = 100;
  if (!sAreaBase || sAreaBase->eAreaModeType != AreaModeType::Explore) return false;
  // Each difficulty has its own row, 100 apart: ui_area_id 5 on difficulty 2 is looked up as 5 + 2
  // * 100 = 205.
  const auto chapter =
      DataStage_AreaBase::Instance()->GetResource(sAreaBase->excelData.ui_area_id + nGrade * areasOfADifficulty);
  // A difficulty that has no row has no stage left to clear and counts as done.
  if (!chapter) return true;
  // Stage numbers run on without gaps: a start of 100101 and a volume of 10 cover 100101 to
  // 100110. The first stage without a grade or with fewer stars ends the search.
  for (std::int32_t i = 0; i < chapter->excelData.start_stage_vol; ++i) {
    const Ptr<StageClearGrade> grade = UserData::dStageClearGrades->GetData(chapter->excelData.start_stage + i);
    if (!grade || grade->GetStarCount() != allStars) return false;
  }
  return true;
}
