#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "engine/base/Value.h"

class Sprite;
struct ItemShowData;
struct RuneData;
struct RuneOptionData;

/// How runes and their sets are told. All are empty for a set that the tables don't know.
std::string RuneSetEffectText(std::int32_t setIndex);  // "4 pieces: Attack +25%"
std::string RuneSetTooltip(std::int32_t setIndex);     // with its name before that
Sprite* RuneSetSprite(std::int32_t setIndex);

/// The card's model of a rune that is only shown; of none it has no row.
Ptr<ItemShowData> RuneShowData(const Ptr<RuneData>& rune);

/// An option's text as its name and its value: "Attack" and " +5%".
std::pair<std::string, std::string> SplitOptionText(const std::string& text);
/// What amplifying has added, with the unit of the option's text: "3%".
std::string AmplifyAmountText(const RuneOptionData& option);
