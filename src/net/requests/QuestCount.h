#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "data/quest/QuestCategory.h"
#include "engine/base/OrderedMap.h"
#include "net/records/Quests.h"

struct HeroData;

/// The progress of quests, as the client follows it between two reports of the server: what the player does is counted
/// here at once, on the counters of all quests that ask for it. What no quest asks for isn't counted.
///
///   Net::CountQuest(_tagQUESTCATEGORY::HERO_AWAKEN);                     // once more
///   Net::CountQuest(_tagQUESTCATEGORY::HERO_LEVELUP_COUNT, 0, 3);        // three times
///
/// After each answer GetQuestCount sums up for badges and pages; nobody else needs to.
namespace Net {
// --- Counting. Quests share a counter when they ask for the same; it then changes once. The result: which quests ask
Ptr<QuestDatas> CheckQuestValueData(_tagQUESTCATEGORY eCategory, std::int32_t value0, std::int32_t value1,
                                    std::int32_t value2, std::int32_t valueHigh);
Ptr<QuestDatas> AddQuestValueData(_tagQUESTCATEGORY eCategory, std::int32_t value0, std::int32_t value1,
                                  std::int32_t value2, std::int32_t count, std::int32_t valueHigh);
inline void CountQuest(_tagQUESTCATEGORY category, std::int32_t value0 = 0, std::int32_t count = 1) {
  AddQuestValueData(category, value0, 0, 0, count, 0);
}
/// For levels and states: the highest stays, unless it may go down.
Ptr<QuestDatas> SetQuestValueData(_tagQUESTCATEGORY eCategory, std::int32_t value0, std::int32_t value1,
                                  std::int32_t value2, std::int32_t count, std::int32_t valueHigh, bool isDownCount);

// --- Counting whether or not a quest asks
void AddForceDailyQuest(std::int32_t nCategory, std::int32_t nCount);  // uncalled
void AddForceOnceQuest(std::int32_t nCategory, std::int32_t nCount);
void AddCrystalUseQuestValueData(std::int32_t nCount);  // while the capsule machine stands
void AddRuneQuestValueData(const HeroData& sHeroData);  // the levels of a hero's runes
void CountHeroLevel(const HeroData& hero);              // has fought, trained or been away
/// Made at 0 when missing.
Ptr<QuestValueData> CounterOf(QuestValueDatas& values, const std::string& key);
Ptr<QuestValueData> OnceCounter(_tagQUESTCATEGORY category);
/// The counters of what the account itself tells: a linked login, the floor reached in the tower.
void SetForceQuestValueData(_tagQUESTCATEGORY eQuestCategory, const std::string& sKey);

// --- The sums of the last recount, by type of quest; 0 for others
void GetQuestCount();
std::int32_t GetQuestTotalCount(std::int32_t nType);
std::int32_t GetQuestFinishCount(std::int32_t nType);
std::int32_t GetQuestClearCount(std::int32_t nType);  // rewards that wait
std::int32_t GetStageQuestClearCount(std::int32_t nArea);

struct QuestCounts {
  OrderedMap<std::int32_t, std::int32_t> QuestTotalCount, QuestFinishCount, QuestClearCount;
  OrderedMap<std::int32_t, std::int32_t> StageQuestClearCount;  // by area
  /// Of the offers for player levels, in their order.
  std::array<std::int32_t, 4> nTotalLevelupPackQuest{}, nFinishLevelupPackQuest{};
  /// The quest to show, and the first whose reward waits; 0: none.
  std::int32_t CurMainQuestIndex = 0, ClearMainQuestIndex = 0, CurGuideQuestIndex = 0, ClearGuideQuestIndex = 0;
  std::int32_t nDravelPassQuestClearCount = 0;
};
extern QuestCounts questCounts;
/// Quests to be announced as done. Only grows, until the next day.
extern QuestDatas dCompleteQuestDatas;

// --- Questions about quests
bool HasGuildQuests();                            // they are switched off in some regions
bool IsOfMainQuestStep(std::int32_t QuestIndex);  // that the player is at
bool Check_MainQuest_StepComplete();
bool FinishPreCondition(std::int32_t QuestIndex);  // those before it are done
std::int32_t GetDravelPassLevel();
bool isOpenGuideQuest(std::int32_t nType);
std::int32_t OpenGuideStageID(std::int32_t nType);  // the stage that opens it
std::string GetQuestTitle(std::int32_t nType);

/// Where the progress of a type of quest is kept.
struct QuestProgress {
  QuestDatas& done;
  QuestValueDatas& values;
};
QuestProgress ProgressOf(std::int32_t nType);
}  // namespace Net
