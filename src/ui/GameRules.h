#pragma once

#include <cstdint>

/// What is open to the player.
namespace UtilFunction {
/// Whether the stage is cleared that opens something; also true for 0 and for stages that the tables don't know. With a
/// message above 0 a toast names the stage when it isn't.
bool CheckGame_StageClear(std::int32_t nOpenStageIndex, std::int32_t typeMsgPopup);
/// The stage is among the player's clears, whatever the tables say.
bool IsStageCleared(std::int32_t stage);
/// Names the stage and its difficulty as what must be cleared first. Nothing for a stage that isn't there.
void ShowStageNeeded(std::int32_t stage);
/// Whether there are tutorials; they say so themselves.
inline bool isTutorialOn = false;
/// Summons open with a tutorial.
bool CheckGame_OpenGacha(bool isMsgPopup);
/// The area of the guild's dungeon so many days from today: 80001 on Monday to 80005; 0 at the weekend.
std::int32_t GetGuildDungeonArea(std::int32_t nOffsetDay);
}  // namespace UtilFunction
