/*
 * Keeps the quests that are done and the counters that quests ask for, and builds the string keys
 * by which quests find their counter. Reading counters from the wire ends in
 * MakeAreaGetStarQuestValueData, which works out the star counters from the grades in
 * UserData::dStageClearGrades. Those grades must therefore be up to date before counters are read.
 */
#include "net/records/Quests.h"

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/QuestCategory.h"
#include "data/quest/QuestType.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/objects/Fields.h"
#include "net/records/StageProgress.h"
#include "net/session/UserData.h"
#include "net/wire/Sum.h"

using NetworkModule::UserData;

void QuestData::fields(Wire& w) { w(QuestIndex)(CompleteDate); }

// Hides a finished quest once its event may be played again, while its record stays in the map.
// With 30 days and CompleteDate 1,000,000 it is found until 3,591,999 and gone from 3,592,000 on.
// Below 1 day nothing opens again; from 1 day on, a quest without a table row counts as not done.
Ptr<QuestData> QuestDatas::GetData(std::int32_t key) const {
  const Ptr<QuestData> quest = RecordMap::GetData(key);
  if (!quest) return {};
  const auto days = DataMain_Config::GetConfigInt("c_event_all_reset_time");
  if (days < 1) return quest;
  const auto row = DataQuest_Achievement::Instance()->GetResource(quest->QuestIndex);
  if (!row) return {};
  if (_tagQUESTTYPE(row->excelData.type) != _tagQUESTTYPE::ONCE_QUEST || row->excelData.event_check <= 0) return quest;
  // Reckoned in 64 bits, since a date in seconds plus some days can pass the range of 32 bits.
  const std::int64_t opensAgain = quest->CompleteDate + std::int64_t{days} * 86'400;
  return UtilFunction::GetNowGmTimeSecond() < opensAgain ? quest : Ptr<QuestData>();
}

void QuestDatas::AddData(const Ptr<QuestData>& quest) {
  // The lookup of the base finds a quest that is open again too; the one above would hide it, and
  // its record would be replaced instead of counted up. CompleteDate of a known quest stays as it
  // was.
  if (const Ptr<QuestData> known = RecordMap::GetData(quest->QuestIndex))
    Records::Add(known->Count, quest->Count);
  else
    SetData(quest);
}

void QuestDatas::AddDatas(const QuestDatas& other) {
  for (const auto& [index, quest] : OrderedMap(other.Datas)) AddData(quest);
}

void QuestValueData::fields(Wire& w) { w(Key)(Count)(Flow); }

QuestValueData& QuestValueDatas::Made(const std::string& key) {
  // The lookup leaves an empty pointer for a new key, which is filled at once, so that callers get
  // a record that starts at 0.
  Ptr<QuestValueData>& value = Datas[key];
  if (!value) value = Make<QuestValueData>(key);
  return *value;
}

void QuestValueDatas::SetData(const std::string& key, std::int32_t count) { Made(key).Count = count; }
void QuestValueDatas::AddData(const std::string& key, std::int32_t count) { Records::Add(Made(key).Count, count); }

void QuestValueDatas::fields(Wire& w) {
  w(Datas);
  // The result goes to UserData::dOnceQuestValueDatas, whichever map of counters was read.
  if (w.IsReading()) Net::MakeAreaGetStarQuestValueData();
}

std::string Net::GetQuestValueKey(std::int32_t category, std::int32_t categorySpecialKey, std::int32_t value0,
                                  std::int32_t value1, std::int32_t value2) {
  return DataQuest_AchievementRow::ValueKey(category, categorySpecialKey, value0, value1, value2);
}
std::string Net::GetQuestValueKey(const Ptr<const DataQuest_AchievementRow>& quest) {
  return quest ? quest->valueKey : std::string();
}

void Net::MakeAreaGetStarQuestValueData() {
  constexpr auto category = static_cast<std::int32_t>(_tagQUESTCATEGORY::AREA_CLEAR_STAR);
  const auto stars = UserData::dStageClearGrades->GetStarsByArea();
  for (const auto& [index, area] : DataStage_AreaBase::Instance()->GetResEnumerator()) {
    if (area->eAreaModeType != AreaModeType::Explore) continue;
    const std::int32_t* held = stars.Find(index);
    // An area without stars is set to 0 rather than skipped, so that no older count survives.
    UserData::dOnceQuestValueDatas->SetData(GetQuestValueKey(category, 0, index, 0, 0), held ? *held : 0);
  }
}

void QuestKeyCount::Describe(Fields& f) { FIELDS(f, key, count); }

void PromotionMissionData::fields(Wire& w) { w(MissionID)(HSN)(HeroID)(LoginCount)(ExpireTime); }
