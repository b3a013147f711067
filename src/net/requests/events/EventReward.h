#pragma once

#include <cstdint>

#include "engine/base/Value.h"

struct ListInventoryDatas;
enum class _tagGMEVENT_TYPE : std::int32_t;

/// What the pages of events draw for the player: mini-game, capsules, machines, the daily draws.
namespace Net {
void SendPacket_EventItemDraw();
void SendPacket_EventHappyTime(std::int32_t nSelect);  // a gift of the day, 4: the one for three of them
void SendPacket_MiniGameResult();
void SendPacket_CapsuleMachine(std::int32_t num);  // 1 to 3
void SendPacket_EventGacha(std::int32_t count, _tagGMEVENT_TYPE eGmEventType);
/// Asks for the state of the machine; once its main prize is drawn, that of the next turn.
void SendPacket_EventGachaNext(_tagGMEVENT_TYPE eGmEventType);
void SendPacket_EventSelectHero(std::int32_t nHSN);
/// The next reward of the season pass. 0: that for everybody, 1: that of the premium pass.
void SendPacket_EventDravelPassReward(std::int32_t nTrack);

void CallbackEventGacha(const Ptr<ListInventoryDatas>& lInventoryDatas);  // uncalled
}  // namespace Net
