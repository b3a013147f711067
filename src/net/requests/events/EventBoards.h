#pragma once

#include <cstdint>

#include "net/requests/Reward.h"

/// The board game, bingo, and what the popups of snowball fight and tournament ask. False: the request has not left.
namespace Net {
/// The board's own record already tells where all of it has ended; this is for playing it back.
struct MarbleRoll {
  bool isAutomatic = false;
  std::int32_t face = 0;
  std::int32_t landingSlot = 0;  // before a special slot sends the marker on
  Reward reward;
};
bool SendPacket_EventMarble(bool isAutomatic, bool isEven, bool isOdd);
const MarbleRoll& LastMarbleRoll();

enum class BingoPieces : std::int32_t { One, All };
bool SendPacket_EventBingo(BingoPieces pieces);

bool SendPacket_EventSnowRanking();
bool SendPacket_EventTournamentVote(std::int32_t nMatchOrder, std::int32_t nHeroID, std::int32_t nEnemyHeroID,
                                    std::int32_t nTickets);
}  // namespace Net
