#pragma once

#include "net/Record.h"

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

struct QuestDatas : RecordMap<QuestDatas, QuestData, &QuestData::QuestIndex> {};

/// A counter that quests ask for.
struct QuestValueData : Record<QuestValueData> {
  std::string Key;  // "category|special key|value0|value1|value2" of the quests that count on it
  std::int32_t Count = 0, Flow = 0;

  QuestValueData() = default;
  explicit QuestValueData(std::string key) : Key(std::move(key)) {}

  void fields(Wire& w);
};

struct QuestValueDatas : RecordMap<QuestValueDatas, QuestValueData, &QuestValueData::Key> {};

/// Not sent.
struct QuestKeyCount {
  std::int32_t key = 0, count = 0;
};

/// A mission that began when a hero rose in grade.
struct PromotionMissionData : Record<PromotionMissionData> {
  std::int32_t MissionID = 0, HSN = 0, HeroID = 0, LoginCount = 0, ExpireTime = 0;

  void fields(Wire& w);
};

struct PromotionMissionDatas : RecordList<PromotionMissionDatas, PromotionMissionData> {};
