#pragma once

#include <cstdint>
#include <string>

/// Reminders that the device shows while nobody plays. Each has an id and replaces the one before.
namespace UtilFunction {
/// Takes over the account's choice.
void SetPushAllow();
/// In so many seconds. Dropped when it would come at night and the player doesn't want that.
void SetLocalPush(std::int32_t nPushID, std::int32_t nSec, const std::string& sContent);
void CancelLocalPush(std::int32_t nPushID);
void CancelAllLocalPush();  // the player logged out

void SetConsecutiveLoginPush();  // tomorrow's reward
void SetWelcomeBackPush();
void SetEndArenaPush();  // the week's settlement
inline void SetFullAPPush() {}
}  // namespace UtilFunction
