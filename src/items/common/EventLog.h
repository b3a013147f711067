#pragma once

#include <cstdint>
#include <string_view>

#include "core/UtilEventManager.h"

class Component;

/// The lines of the debug log with which screens tell what they hear.
void LogHubEvent(const Component* screen, std::string_view event, std::int32_t id);
void LogHubAnswer(const Component* screen, UtilEventManager::Packet packet, std::int32_t nResult);
void LogTappedEntry(const Component* screen, std::int32_t slotSeqNo);
