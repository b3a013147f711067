#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/Routine.h"

class Text;

/// Figures for testers and reports.
namespace UtilFunction {
/// Lets go of the assets that nothing refers to any more.
void ClearMemory();
/// Hands the holes in the heap back to the system. It may take a few frames' time: for when nobody plays.
void GiveBackFreeMemory();
/// "1.500 KB"; as a ceiling "2 KB".
std::string GetMemorySize(std::int64_t bytes, bool ceiling);
/// Build, environment, region and platform: "152LjA". With the console allowed also the number of the servers.
std::string strBuildCount();
/// Bytes of the loaded assets and of the stored bundles; empty outside the main thread.
std::string strShowMemory();
std::string getCurrentMemory();
/// Keeps a label up to date; runs until it is stopped.
Routine showTotalMemory(Ref<Text> label);
/// Logs the largest loaded assets; 0: a hundred of them.
void LogSceneMemory(int maxCount);
}  // namespace UtilFunction
