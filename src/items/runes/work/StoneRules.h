#pragma once

#include <cstdint>

#include "engine/base/Value.h"

struct InventoryData;
struct RuneData;
struct RuneOptionData;
struct stDataItem_Item;

enum class eRuneWorkType : std::int32_t { None, Amplify, Convert };

/// The option at that position of the rune, counted from 1, or none. Requests name options by their positions.
Ptr<RuneOptionData> OptionAt(const RuneData& rune, std::int32_t position);

/// The message that tells why the stone can't be used on the option at that position (0: none is chosen); 0 when it
/// can.
std::int32_t WhyNotStone(const InventoryData& stone, eRuneWorkType work, const RuneData& rune, std::int32_t position);
/// The same for an option that the stone could not improve.
std::int32_t WhyNoGain(const stDataItem_Item& stone, eRuneWorkType work, const RuneOptionData& option);
