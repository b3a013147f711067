#pragma once

#include <memory>
#include <string_view>

#include "battle/model/StructSystemEffect.h"

// A new object of the class that a key of the effect table stands for, or none.
Ptr<CSystemEffectPassive> MakeStatusEffect(std::string_view key);
std::unique_ptr<CSystemEffectConditionPassive> MakeConditionPassive(std::string_view key);
