#pragma once

class Account;
struct CharacterData;
struct TicketData;

namespace Days {
struct Turned {
  bool isNewDay = false, isNewWeek = false;
  bool hasRewardOfRow = false;  // for days in a row
};
/// Brings the account up to the clock: today's events, and what begins anew with a day or a week. The client learns of
/// it at the login, or else when it asks for news.
Turned Turn(Account& account);
/// Action points and arena tickets come back with time, by the rule by which the client counts them up.
void RegainTickets(TicketData& tickets, const CharacterData& player);
}  // namespace Days
