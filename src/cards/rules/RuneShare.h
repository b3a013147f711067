#pragma once

#include <string>
#include <string_view>

struct RuneData;

/// A rune as one line of numbers, with which players show theirs in the chat.
namespace UtilFunction {
std::string WriteParseRuneData(const RuneData& sRuneData);
/// False: the text, which another player sent, is no rune; the record stays as it was.
bool ReadParseRuneData(RuneData& sRuneData, std::string_view sList);
}  // namespace UtilFunction
