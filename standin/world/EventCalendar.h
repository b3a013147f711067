#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Value.h"

class Account;
struct GMEventData;
struct GMEventDatas;
struct PromotionMissionData;
enum class _tagGMEVENT_TYPE : std::int32_t;

/// The server's events, reckoned from the date: a few tracks run side by side, and on each the events take turns, from
/// Monday to Sunday in the region. Every kind comes round. A test picks a day with Clock::SetUtc, or switches one on.
namespace EventCalendar {
/// Puts today's events into the account. For one that has just begun, what was done in its last run is forgotten.
void Update(Account& account);
/// What clients are told of them.
Ptr<GMEventDatas> Listed(const Account& account);
/// At a login: the client hears of their quests only then. What was earned on a page that has closed comes by mail.
void ClosePagesForNewcomers(Account& account);
/// Beside those of the calendar, listed from now on and with the values that it would have there.
Ptr<GMEventData> SwitchOn(Account& account, _tagGMEVENT_TYPE type, std::int32_t seconds = 7 * 86400);
Ptr<GMEventData> Running(const Account& account, _tagGMEVENT_TYPE type);  // none: it doesn't
/// Action points earn pieces of bingo, and crystals earn capsules.
void CountSpending(Account& account, std::int32_t itemID, std::int32_t amount);

/// What a player gets for coming on a new day: counted, and sent by mail. `away`: seconds since his last day began.
/// True: a reward for days in a row is among it.
bool WelcomePlayer(Account& account, std::int32_t away);
/// Of the five days after a promotion, each with a gift; the first is that of the promotion itself.
void BeginNextDay(Account& account, PromotionMissionData& mission);
void MailGift(Account& account, std::int32_t itemID, std::int32_t amount, const std::string& reason);
/// As if he had been here today already, and had taken his mail.
void SkipWelcome(Account& account);
}  // namespace EventCalendar
