/*
 * Fills hooks in Upward() during static initialization, so that callers can ask about events,
 * quests and the selected stage through that table alone. The lambdas read the session data when
 * called, not when stored.
 */
#include "core/Upward.h"
#include "net/PreLocalStatus.h"
#include "net/UserData.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"

// What the rooms below ask of events, quests and the selected stage.

using NetworkModule::UserData;

namespace {
Ptr<GMEventData> ActiveEvent(std::int32_t type) {
  return UserData::lGMEventDatas->GetData(static_cast<_tagGMEVENT_TYPE>(type));
}

// The record is added first so that the lookup has one to return even for a category not counted
// before.
UpwardCalls::QuestValue OnceQuestValue(std::int32_t category) {
  const std::string key = Net::GetQuestValueKey(category, 0, 0, 0, 0);
  UserData::dOnceQuestValueDatas->AddData(key, 0);
  const Ptr<QuestValueData> value = UserData::dOnceQuestValueDatas->GetData(key);
  return {value->Count, value->Flow};
}

const bool filled = [] {
  UpwardCalls& upward = Upward();
  upward.SelectedStage = [] { return PreLocalStatus::g_SelectStageInfo.nStageIndex(); };
  // Replaces the whole struct, not just the stage index.
  upward.ResetSessionState = [] { PreLocalStatus::g_SelectStageInfo = {}; };
  upward.IsEventRunning = [](std::int32_t type) { return ActiveEvent(type) != nullptr; };
  upward.EventStart = [](std::int32_t type) {
    const Ptr<GMEventData> event = ActiveEvent(type);
    return event ? event->nStartDate : 0;
  };
  upward.OnceQuestValue = OnceQuestValue;
  return true;
}();
}  // namespace
