#pragma once

#include "net/wire/Record.h"

class Fields;
struct DataQuest_AchievementRow;

enum class _tagQUESTSTATUS : std::int32_t { PROGRESS, CLEAR, FINISH };

/// A quest that is done.
struct QuestData : Record<QuestData> {
  std::int32_t QuestIndex = 0;
  std::int32_t CompleteDate = 0;  // server time

  std::int32_t Category = 0, QuestType = 0, Count = 0, Flow = 0;  // of the screens, from here on
  _tagQUESTSTATUS eStatus = _tagQUESTSTATUS::PROGRESS;
  bool isAlarm = false;

  void fields(Wire& w);
};

struct QuestDatas : RecordMap<QuestDatas, QuestData, &QuestData::QuestIndex> {
  /// None also for a quest of an event that is open again: "c_event_all_reset_time" days after it was done.
  Ptr<QuestData> GetData(std::int32_t key) const;
  /// For a quest that is there already only the count grows.
  void AddData(const Ptr<QuestData>& quest);
  void AddDatas(const QuestDatas& other);                 // uncalled
  void RemoveData(std::int32_t key) { DeleteData(key); }  // uncalled
};

/// A counter that quests ask for.
struct QuestValueData : Record<QuestValueData> {
  std::string Key;  // "category|special key|value0|value1|value2" of the quests that count on it
  std::int32_t Count = 0, Flow = 0;

  QuestValueData() = default;
  explicit QuestValueData(std::string key) : Key(std::move(key)) {}

  void fields(Wire& w);
};

struct QuestValueDatas : RecordMap<QuestValueDatas, QuestValueData, &QuestValueData::Key> {
  using RecordMap::SetData;
  void SetData(const std::string& key, std::int32_t count);
  void AddData(const std::string& key, std::int32_t count);

  void fields(Wire& w);

 private:
  QuestValueData& Made(const std::string& key);
};

namespace Net {
/// The key of the counter that quests with these values share: "202|0|7|0|0".
std::string GetQuestValueKey(std::int32_t category, std::int32_t categorySpecialKey, std::int32_t value0,
                             std::int32_t value1, std::int32_t value2);
std::string GetQuestValueKey(const Ptr<const DataQuest_AchievementRow>& quest);  // empty for none
/// The counters of the stars in each area of the story follow the stars held, whatever the server tells.
void MakeAreaGetStarQuestValueData();
}  // namespace Net

/// Not sent, but saved on the device.
struct QuestKeyCount {
  std::int32_t key = 0, count = 0;

  void Describe(Fields& f);
};

/// A mission that began when a hero rose in grade.
struct PromotionMissionData : Record<PromotionMissionData> {
  std::int32_t MissionID = 0, HSN = 0, HeroID = 0, LoginCount = 0, ExpireTime = 0;

  void fields(Wire& w);
};

struct PromotionMissionDatas : RecordList<PromotionMissionDatas, PromotionMissionData> {
  void SetData(const Ptr<PromotionMissionData>& mission) { Datas.push_back(mission); }  // also one that is there
};
