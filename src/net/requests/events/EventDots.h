#pragma once

#include <cstdint>
#include <vector>

enum class _tagGMEVENT_TYPE : std::int32_t;

/// The red dots: whether a page has something to take or to buy right now. Cheap enough for each change of a badge.
namespace Net {
/// The reward of one of these quests waits.
bool CheckEvent_QuestArray(const std::vector<std::int32_t>& aQuestIndex);  // uncalled

// --- Events with quests
bool CheckEvent_Awakening();
bool CheckEvent_RunArthur();
bool CheckEvent_Silver();
bool CheckEvent_Arena();
bool CheckEvent_RuneChristmas();
bool CheckEvent_GuildSubjugation();
bool CheckEvent_NewYear();
bool CheckEvent_HappyNewYear();
bool CheckEvent_Chuseok();
bool CheckEvent_RuneBonus();
bool CheckEvent_SecretShop();
bool CheckEvent_FairyReward();
bool CheckEvent_GetHeroPiece();

// --- For newcomers
bool CheckEvent_GradeUp6_2();
bool CheckEvent_Tower();
bool CheckEvent_HeroMixMaster();

// --- Events with games, draws and shops
bool CheckEvent_GoodLock();
bool CheckEvent_HappyTime();
bool CheckEvent_CapsuleMachine();
bool CheckEvent_EventGacha(_tagGMEVENT_TYPE eGMEventType);
bool CheckEvent_Bingo();
bool CheckEvent_Marble();
bool CheckEvent_Snow();
bool CheckEvent_Jewel();
bool CheckEvent_Tournament();
bool CheckEvent_DravelPass();
bool HoldsPremiumPass();  // for the season that is on
bool CheckEvent_SantaGift();
/// Only until the player has seen the shop that day.
bool CheckEvent_Shop(_tagGMEVENT_TYPE sGMEventType);
bool* ShownMark(_tagGMEVENT_TYPE type);  // whether he has; null for shops that don't remember it

// --- Others
bool Check_OptionQuest();
bool CheckPackage_MonthleyPackage();
}  // namespace Net
