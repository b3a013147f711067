#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Format.h"

/// The texts that players read, by the id or key of their message.
///
///   GetMsg(20013)                 "Settings"
///   GetMsg(20014, name, 3)        fills {0} and {1}; without arguments the message's own default ones are taken
///   GetMsg("System_Exit_Game")
///
/// An id without a message shows itself.
class ResManagerMessage {
 public:
  static std::string GetMsg(std::string_view stringKey, const std::vector<FormatArg>& listParams = {});
  static std::string GetMsg(std::int32_t key, const std::vector<FormatArg>& listParams = {});
  template <class... Args>
    requires(std::is_constructible_v<FormatArg, const Args&> && ...)
  static std::string GetMsg(std::string_view stringKey, const Args&... args) {
    return GetMsg(stringKey, std::vector<FormatArg>{FormatArg(args)...});
  }
  template <class... Args>
    requires(std::is_constructible_v<FormatArg, const Args&> && ...)
  static std::string GetMsg(std::int32_t key, const Args&... args) {
    return GetMsg(key, std::vector<FormatArg>{FormatArg(args)...});
  }

  /// The player's language: "Korean", "English", "Japanese", "ChineseTraditional", "ChineseSimplified" …
  static const std::string& Language();
  /// Takes over a changed language setting: texts first, then the tables that contain some, then the screens.
  static void Init_LoadLanguage();
};

/// Replaces a column's message key by its text, while a row is being loaded.
inline void ReadText(std::string& column) {
  if (!column.empty()) column = ResManagerMessage::GetMsg(column);
}
