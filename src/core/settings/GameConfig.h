#pragma once

#include <cstdint>
#include <string>

/// What testers set for their device in "GameConfig.ini", in the data folder or up to two folders above it. The section
/// is named after the product; without the file all stays off.
///
///   [Client]
///   DebugCode = 13                   1 log, 2 connections, 4 start-up trace, 8 console (back-quote key)
///   DebugGameServerIp = 127.0.0.1    also DebugGameServerPort, DebugChatServerIp, DebugChatServerPort
///   DebugServerStatus, DebugLoginID, DebugBundleBase, DebugShakeAcceleration
namespace UtilFunction {
void ReadGameConfig();
extern std::int32_t StepGameConfig;  // 0 not read yet; 1 to 3: in which folder it was found; 9: nowhere

extern std::int8_t DebugServerStatus;  // from 1: instead of what the server list says
extern std::string DebugLoginID;
extern std::string DebugBundleBase;  // where bundles are downloaded from, while the start-up trace is on
extern float shakeAcceleration;      // squared; above it a shake opens the console
}  // namespace UtilFunction
