/*
 * Gives the Upward() table its answers about the player, options, selected stage, chat room,
 * events and quests. The constant below exists for its initializer, which stores the hooks during
 * static initialization; each one looks its record up again when called, so a login that replaces
 * the containers does no harm.
 */
#include "core/Upward.h"
#include "engine/Format.h"
#include "net/NetworkChatManager.h"
#include "net/PreLocalStatus.h"
#include "net/UserData.h"
#include "net/records/Account.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"

using NetworkModule::UserData;

// What the core asks of the session.

namespace {
Ptr<GMEventData> ActiveEvent(std::int32_t type) {
  return UserData::lGMEventDatas->GetData(static_cast<_tagGMEVENT_TYPE>(type));
}

UpwardCalls::QuestValue OnceQuestValue(std::int32_t category) {
  const std::string key = Net::GetQuestValueKey(category, 0, 0, 0, 0);
  // Adding comes before the lookup because the result is dereferenced without a test.
  UserData::dOnceQuestValueDatas->AddData(key, 0);
  const Ptr<QuestValueData> value = UserData::dOnceQuestValueDatas->GetData(key);
  return {value->Count, value->Flow};
}

const bool filled = [] {
  UpwardCalls& calls = Upward();
  calls.DescribeCharacter = [] {
    const CharacterData& character = *UserData::sCharacterData;
    return Format("Name={0}, USN={1}, CSN={2}", character.Name, UserData::USN, UserData::CSN);
  };
  calls.GetPushOptions = [] {
    return UpwardCalls::PushOptions{UserData::sOptionData->PushAll > 0, UserData::sOptionData->PushNight > 0};
  };
  calls.SelectedStage = [] { return PreLocalStatus::g_SelectStageInfo.nStageIndex(); };
  calls.ChosenRoundGroup = [] { return PreLocalStatus::g_SelectStageInfo.choice_RoundId; };
  calls.GuildWarMapTheme = [] { return PreLocalStatus::g_SelectStageInfo.nGuildWarMapThemeIndex; };
  // Room 0 is the answer while there is no chat manager.
  calls.ChatRoom = [] {
    const NetworkChatManager* chat = NetworkChatManager::Instance();
    return chat ? chat->nRoomSrl : 0;
  };
  // Stage, round group and map theme share this struct, so all three hooks above return to
  // defaults together.
  calls.ResetSessionState = [] { PreLocalStatus::g_SelectStageInfo = {}; };
  calls.IsEventRunning = [](std::int32_t type) { return ActiveEvent(type) != nullptr; };
  // 0 means that no such event is found.
  calls.EventStart = [](std::int32_t type) {
    const Ptr<GMEventData> event = ActiveEvent(type);
    return event ? event->nStartDate : 0;
  };
  calls.OnceQuestValue = OnceQuestValue;
  return true;
}();
}  // namespace
