/*
 * Keeps the counters behind quests and answers what is open or done. An event in the game arrives
 * as a category with values; CheckQuestValueData finds the quests that ask for it now, and
 * ForCounters changes their counters. ProgressOf picks the daily, weekly or once records by quest
 * type, so counting, preconditions and rewards look in the same place. The "force" functions write
 * a counter without looking for a matching quest. All of it works on the session's shared
 * UserData, which must be filled before any of this is asked.
 */
#include "net/requests/QuestCount.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "core/Saturated.h"
#include "core/Upward.h"
#include "core/settings/Region.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Grade.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_event_Pass.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_MainQuest.h"
#include "data/quest/QuestType.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/Unlocks.h"
#include "net/records/Account.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/ServerEvents.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;
using enum _tagQUESTCATEGORY;
using Type = _tagQUESTTYPE;

namespace {
constexpr std::int32_t seasonPass = std::int32_t(_tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS), seasonPassExp = 909023;

bool IsEventOn(std::int32_t type) {
  return UserData::lGMEventDatas->GetData(static_cast<_tagGMEVENT_TYPE>(type)) != nullptr;
}

/// The step of the main quest that the player is at.
DataQuest_MainQuest::Row MainQuestStep() {
  // The session counts from 0 and the table from 1: act 0, step 0 reads row (1, 1). Adding in 64
  // bits keeps the largest value from overflowing. Past the last step there is no row, so callers
  // check for null.
  const CharacterData& me = *UserData::sCharacterData;
  return DataQuest_MainQuest::Instance()->GetResource(Saturated(me.MainQuestAct + 1LL),
                                                      Saturated(me.MainQuestStep + 1LL));
}

/// Parts of the season pass open with the story, or one a week.
bool IsSeasonPassPartOpen(const stDataQuest_Achievement& quest) {
  // In this category mission_tap is a week: a part with 3 opens in week 3 and stays open after it.
  if (quest.mission_category_check == 2) return UtilFunction::GetEventDravelPassWeekNum() >= quest.mission_tap;
  if (quest.mission_category_check != 1) return true;
  const auto isOpen = [](Unlock part) {
    const std::int32_t stage = StageThatOpens(part);
    // Stage 0 means that nothing has to be cleared first.
    return stage == 0 || UserData::dStageClearGrades->GetData(stage) != nullptr;
  };
  switch (quest.mission_tap) {
    case 2: return isOpen(Unlock::Tower);
    case 3: return isOpen(Unlock::Arena);
    case 4: return isOpen(Unlock::SeasonPassGuildQuests);
    default: return true;
  }
}

bool CanCount(const stDataQuest_Achievement& quest) {
  switch (Type(quest.type)) {
    case Type::GUILD_QUEST: return UserData::sCharacterData->GuildSN >= 1 && Net::HasGuildQuests();
    case Type::DAILY_QUEST:
    case Type::ONCE_QUEST:
    case Type::GACHA_QUEST:
    case Type::CHALLENGE_MISSION: return true;
    // Any type not listed here that is no guide quest is left out of matching altogether, so its
    // counter does not move through AddQuestValueData or SetQuestValueData.
    default: return IsGuideQuest(Type(quest.type));
  }
}

bool AsksNow(const stDataQuest_Achievement& quest) {
  if (!CanCount(quest)) return false;
  if (quest.event_check > 0 && !IsEventOn(quest.event_check)) return false;
  if (quest.event_check == seasonPass && !IsSeasonPassPartOpen(quest)) return false;
  // Such quests count ahead of time: level, earlier quests and the main quest step are not looked
  // at. With lv_limit 30, a player of level 5 already makes progress. The checks of type and event
  // above still hold.
  if (quest.quest_check_type <= 0) return true;
  if (quest.lv_limit > 0 && UserData::sCharacterData->GetPlayerLevel() < quest.lv_limit) return false;
  if (!Net::FinishPreCondition(quest.index)) return false;
  // Guide quests of the first type count while their step is the current one, not before or after
  // it.
  return quest.type != std::int32_t(Type::GUIDE_QUEST_1) || Net::IsOfMainQuestStep(quest.index);
}

/// Calls `change` with each counter of these quests, once.
template <class Change>
void ForCounters(const QuestDatas& quests, const Change& change) {
  // Several quests can share one counter, and adding 1 for two of them must raise it by 1, not 2.
  // The address of the record is part of the pair because the same key may exist among both the
  // daily and the once counters.
  std::vector<std::pair<const QuestValueDatas*, std::string>> changed;
  for (const auto& [index, quest] : quests.Datas) {
    const auto row = DataQuest_Achievement::Instance()->GetResource(index);
    if (!row) continue;
    QuestValueDatas& values = Net::ProgressOf(row->excelData.type).values;
    std::pair counter(&std::as_const(values), Net::GetQuestValueKey(row));
    if (std::ranges::find(changed, counter) != changed.end()) continue;
    change(values, counter.second);
    changed.push_back(std::move(counter));
  }
}

// The value itself is not used; its initializer puts the two functions into Upward() while static
// objects are built, so code that calls through there need not include this header.
const bool areQuestsCounted = [] {
  Upward().CountQuest = Net::CountQuest;
  Upward().CountCrystalsUsed = Net::AddCrystalUseQuestValueData;
  return true;
}();
}  // namespace

// Returns references into the session's records, so a change through them takes effect at once.
// Guild quests use the weekly records, and types without a case share the once records.
Net::QuestProgress Net::ProgressOf(std::int32_t nType) {
  switch (Type(nType)) {
    case Type::DAILY_QUEST: return {*UserData::dDailyQuestDatas, *UserData::dDailyQuestValueDatas};
    case Type::GUILD_QUEST: return {*UserData::dWeeklyQuestDatas, *UserData::dWeeklyQuestValueDatas};
    default: return {*UserData::dOnceQuestDatas, *UserData::dOnceQuestValueDatas};
  }
}

// --- Counting

Ptr<QuestDatas> Net::CheckQuestValueData(_tagQUESTCATEGORY eCategory, std::int32_t value0, std::int32_t value1,
                                         std::int32_t value2, std::int32_t valueHigh) {
  const auto matches = Make<QuestDatas>();
  const auto category = std::int32_t(eCategory);
  for (const auto& [index, row] : DataQuest_Achievement::Instance()->GetResEnumerator(category)) {
    const stDataQuest_Achievement& quest = row->excelData;
    // The three values must be equal, while value_high is a lower bound: a quest with 10 accepts
    // 12 but not 9, and one with 0 accepts any. AsksNow comes last because it looks up much more.
    if (quest.category != category || quest.value[0] != value0 || quest.value[1] != value1 ||
        quest.value[2] != value2 || (quest.value_high > 0 && valueHigh < quest.value_high) || !AsksNow(quest))
      continue;
    // Carries just the index, to name the quest; it is no record that the quest is done.
    const auto match = Make<QuestData>();
    match->QuestIndex = index;
    matches->SetData(match);
  }
  return matches;
}

Ptr<QuestDatas> Net::AddQuestValueData(_tagQUESTCATEGORY eCategory, std::int32_t value0, std::int32_t value1,
                                       std::int32_t value2, std::int32_t count, std::int32_t valueHigh) {
  const Ptr<QuestDatas> matches = CheckQuestValueData(eCategory, value0, value1, value2, valueHigh);
  ForCounters(*matches, [&](QuestValueDatas& values, const std::string& key) { values.AddData(key, count); });
  // Holds every matching quest, also those that share a counter which was raised once.
  return matches;
}

Ptr<QuestDatas> Net::SetQuestValueData(_tagQUESTCATEGORY eCategory, std::int32_t value0, std::int32_t value1,
                                       std::int32_t value2, std::int32_t count, std::int32_t valueHigh,
                                       bool isDownCount) {
  const Ptr<QuestDatas> matches = CheckQuestValueData(eCategory, value0, value1, value2, valueHigh);
  ForCounters(*matches, [&](QuestValueDatas& values, const std::string& key) {
    const Ptr<QuestValueData> held = values.GetData(key);
    const std::int32_t before = held ? held->Count : 0;
    // Normally a count only rises: 40 held and 35 given stays 40. With isDownCount the 35 is
    // stored.
    values.SetData(key, isDownCount ? count : std::max(before, count));
  });
  return matches;
}

Ptr<QuestValueData> Net::CounterOf(QuestValueDatas& values, const std::string& key) {
  // Adding 0 creates a missing counter and leaves an existing count as it is, so the lookup after
  // it finds an entry.
  values.AddData(key, 0);
  return values.GetData(key);
}
Ptr<QuestValueData> Net::OnceCounter(_tagQUESTCATEGORY category) {
  return CounterOf(*UserData::dOnceQuestValueDatas, GetQuestValueKey(std::int32_t(category), 0, 0, 0, 0));
}

// No quest is looked up: level, event and earlier quests play no part, and the counter grows even
// when no quest asks for it. Only the key with four zeros is touched.
void Net::AddForceDailyQuest(std::int32_t nCategory, std::int32_t nCount) {
  UserData::dDailyQuestValueDatas->AddData(GetQuestValueKey(nCategory, 0, 0, 0, 0), nCount);
}
void Net::AddForceOnceQuest(std::int32_t nCategory, std::int32_t nCount) {
  UserData::dOnceQuestValueDatas->AddData(GetQuestValueKey(nCategory, 0, 0, 0, 0), nCount);
}
void Net::AddCrystalUseQuestValueData(std::int32_t nCount) {
  if (IsEventOn(std::int32_t(_tagGMEVENT_TYPE::EVENTPAGE_CAPSULEMACHINE)))
    AddForceOnceQuest(std::int32_t(CRYSTAL_USE_TOTAL), nCount);
}

namespace {
/// The event asks for the highest level that the hero's stars allow, and counts a hero short of it as if it had it.
std::int32_t LevelForEvent(const HeroData& hero) {
  if (hero.StarGrade == 6) return 60;
  if (hero.StarGrade == 5) return std::max(hero.Level, 50);
  if (hero.StarGrade == 4) return std::max(hero.Level, 40);
  return hero.Level;
}
}  // namespace

void Net::CountHeroLevel(const HeroData& hero) {
  const auto grade = DataMain_Grade::Instance()->GetResource(hero.StarGrade);
  // A hero that stands at its top level counts here only with isLevelUp set; the calls below do
  // without it.
  if (grade && hero.Level >= grade->excelData.MaxLv && hero.isLevelUp) CountQuest(HERO_MAXLEVEL, hero.StarGrade);
  // The counter keeps the highest level reached by any hero: after 30, another hero's 12 changes
  // nothing.
  SetQuestValueData(HERO_LEVELUP, 0, 0, 0, hero.Level, 0, false);
  const std::int32_t chosen = UserData::sCharacterData->EventHeroSN;
  // The test for 1 or more keeps an unset choice of 0 from matching a hero numbered 0.
  if (chosen >= 1 && chosen == hero.HSN && UserData::lGMEventDatas->GetData(_tagGMEVENT_TYPE::EVENTPAGE_NEWYEAR))
    SetQuestValueData(SELECTHERO_LEVELUP, 0, 0, 0, LevelForEvent(hero), 0, false);
}

void Net::AddRuneQuestValueData(const HeroData& sHeroData) {
  struct Goal {
    _tagQUESTCATEGORY category;
    std::int32_t star, level, firstSlot;
    std::int32_t runes;  // that must have it: all from that slot on
  };
  // The goals are tested one by one, so a strong set meets several. Six runes of four stars at
  // level 9 in slots 1 to 6 meet the first two and RUNE_456SLOT_LEVEL9. A star of 0 accepts any
  // rarity.
  constexpr Goal goals[] = {{RUNE_STARGRADE3_LEVEL6, 3, 6, 1, 6},   {RUNE_STARGRADE4_LEVEL9, 4, 9, 1, 6},
                            {RUNE_STARGRADE5_LEVEL12, 5, 12, 1, 6}, {RUNE_STARGRADE6_LEVEL15, 6, 15, 1, 6},
                            {RUNE_456SLOT_LEVEL9, 0, 9, 4, 3},      {RUNE_456SLOT_LEVEL12, 0, 12, 4, 3},
                            {RUNE_456SLOT_LEVEL15, 0, 15, 4, 3}};
  for (const Goal& goal : goals) {
    const auto hasIt = [&](const auto& entry) {
      const Ptr<RuneData>& rune = entry.second;
      if (!rune || rune->ISN == 0 || rune->RuneLevel < goal.level || rune->RuneSlot < goal.firstSlot) return false;
      const auto item = DataItem_Item::Instance()->GetResource(rune->ItemID);
      // A rune whose item is not in the table fails even the goals that ask for no stars.
      return item && item->excelData.star >= goal.star;
    };
    // The equality relies on one rune to a slot: slots 1 to 6 give six, slots 4 to 6 give three.
    if (std::ranges::count_if(sHeroData.dRuneDatas->Datas, hasIt) == goal.runes)
      CountQuest(goal.category, 0, goal.runes);
  }
}

void Net::SetForceQuestValueData(_tagQUESTCATEGORY eQuestCategory, const std::string& sKey) {
  if (eQuestCategory != BIND_SNS && eQuestCategory != TOWER_HARD_ENTER_FOR_GUIDE) return;  // it runs for each quest
  const auto value = Make<QuestValueData>(sKey);
  if (eQuestCategory == BIND_SNS) {
    const CharacterData& me = *UserData::sCharacterData;
    value->Count =
        !me.FacebookID.empty() || !me.GameCenterID.empty() || !me.GooglePlayID.empty() || !me.AppleID.empty();
  } else {
    value->Count =
        std::max(UserData::sTowerStageData->nTowerNormalBestFloor, UserData::sTowerStageData->nTowerNormalFloor);
  }
  UserData::dOnceQuestValueDatas->SetData(value);
}

// --- Questions about quests

bool Net::HasGuildQuests() {
  // In the "kr" region the lock in the configuration is not consulted.
  return UtilFunction::Region_Server() == "kr" || DataMain_Config::GetConfigValue("c_lock_guild") <= 0;
}

bool Net::IsOfMainQuestStep(std::int32_t index) {
  const auto step = MainQuestStep();
  return step && std::ranges::find(step->excelData.QuestIndex, index) != step->excelData.QuestIndex.end();
}
bool Net::Check_MainQuest_StepComplete() {
  const auto step = MainQuestStep();
  return step && std::ranges::all_of(step->excelData.QuestIndex, [](std::int32_t index) {
           // Indexes of 0 or less are empty places and count as done. With no row for the step the
           // answer is false, so a player past the last step has nothing complete.
           return index <= 0 || UserData::dOnceQuestDatas->GetData(index);
         });
}

bool Net::FinishPreCondition(std::int32_t QuestIndex) {
  const auto quest = DataQuest_Achievement::Instance()->GetResource(QuestIndex);
  // An unknown quest has no conditions, so it passes.
  if (!quest) return true;
  const QuestDatas& done = ProgressOf(quest->excelData.type).done;
  // Earlier quests are sought in the records of this quest's own type: one needed by a daily quest
  // must be among the daily ones done, and a once quest would not be found there.
  return std::ranges::all_of(quest->excelData.pre_quest_condition,
                             [&](std::int32_t before) { return before <= 0 || done.GetData(before); });
}

std::int32_t Net::GetDravelPassLevel() {
  const Ptr<InventoryData> held = UserData::dInventoryDatas->GetDataByItemID(seasonPassExp);
  const std::int32_t exp = held ? held->Amount : 0;
  std::int32_t level = 0;
  for (std::int32_t next = 1; next <= DataItem_event_Pass::Instance()->GetMaxLevel(); ++next) {
    const auto row = DataItem_event_Pass::Instance()->GetResource(next);
    if (!row) continue;
    // Each row states the total needed, not the step from the last one, so rows must rise. With
    // needs of 0, 100 and 250 for levels 1 to 3, 180 gives level 2. Missing rows are passed over.
    if (row->excelData.pass_need_exp > exp) break;
    level = row->excelData.pass_level;
  }
  return level;
}

std::int32_t Net::OpenGuideStageID(std::int32_t nType) {
  switch (Type(nType)) {
    case Type::GUIDE_QUEST_2: return StageThatOpens(Unlock::RuneDungeons);
    case Type::GUIDE_QUEST_3: return StageThatOpens(Unlock::HardTowerGuide);
    case Type::GUIDE_QUEST_4: return StageThatOpens(Unlock::AwakeningDungeons);
    case Type::GUIDE_QUEST_5: return StageThatOpens(Unlock::Tower);
    case Type::GUIDE_QUEST_6: return StageThatOpens(Unlock::Arena);
    case Type::GUIDE_QUEST_7: return StageThatOpens(Unlock::Guild);
    default: return 0;
  }
}
bool Net::isOpenGuideQuest(std::int32_t nType) {
  // A type without a stage of its own is asked as stage 0, and IsCleared decides what that means.
  return UserData::dStageClearGrades->IsCleared(OpenGuideStageID(nType));
}

std::string Net::GetQuestTitle(std::int32_t nType) {
  const auto message = [nType] {
    switch (Type(nType)) {
      case Type::DAILY_QUEST: return 20304;
      case Type::PLAYER_LEVEL: return 20306;
      case Type::GUIDE_QUEST_1: return 20528;
      case Type::GUIDE_QUEST_2: return 75000;
      case Type::GUIDE_QUEST_3: return 20530;
      case Type::GUIDE_QUEST_4: return 20531;
      case Type::GUIDE_QUEST_5: return 20532;
      case Type::GUIDE_QUEST_6: return 21048;
      case Type::GUILD_QUEST: return 20534;
      case Type::GUIDE_QUEST_7: return 21047;
      case Type::CHALLENGE_MISSION: return 21766;
      // Types without a title of their own, such as ONCE_QUEST, share this message.
      default: return 20013;
    }
  };
  return ResManagerMessage::GetMsg(message());
}
