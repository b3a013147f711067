#pragma once

#include <cstdint>

enum class _tagGMEVENT_TYPE : std::int32_t;

/// A new day or week: the server tells what it brings, and what was counted by the day begins anew.
namespace Net {
/// The region's date has changed since the last time the server was asked.
bool CheckDailyDataUpdate();
/// Asks for the news, at most every five minutes within a day. The popups for the home screen follow either way.
void SendPacket_DailyDataUpdate();
/// The quests of an event that has begun anew are announced anew.
void ForgetAlarmsOfEvents();
/// What the login tells belongs to the events as they stand now.
void NoteEventsSeen();
/// Whether a run of this event has begun since then: until the next answer all still belongs to the one before it.
bool HasBegunAnew(_tagGMEVENT_TYPE type);
}  // namespace Net
