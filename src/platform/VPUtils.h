#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "platform/VPEventHandler.h"

/// The trace log of the SDK bridge. Whatever comes from or goes to the SDK passes through Masked before it is logged.
class VPUtils {
 public:
  static void Log(const std::string& msg);
  /// The second text is masked and laid out for reading.
  static void Log(const std::string& msg, const std::string& jsonString);
  static void LogWarning(const std::string& msg);
  static void LogError(const std::string& msg);
  static void LogError(const std::exception& e);  // uncalled

  /// A JSON text without the values of secrets, receipts and what identifies a person or device. Of a text that is no
  /// JSON, or only a piece of it, nothing but the length.
  static std::string Masked(std::string_view text);
  /// Writes either answer to the trace, behind these beginnings.
  static VPEventHandler Traced(const std::string& success, const std::string& failure);
  static std::string Length(std::string_view text);  // "(12 characters)"
  /// JSON with a line for each member, indented by its depth. For reading only: texts within it are laid out too.
  static std::string ArrangeJSON(std::string_view jsonStr);
};
