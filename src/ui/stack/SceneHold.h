#pragma once

#include <string>

/// An entry in the screen stack's wait list: while a presentation has it, the back key does nothing and nothing closes.
/// Its owner releases it when the presentation ends, is stopped, or is hidden.
class SceneHold {
 public:
  static bool IsAnyTaken();

  void Take(const std::string& name);  // again: it lasts anew, for the stack drops old entries
  void Release();                      // harmless when it isn't taken

 private:
  std::string name_;
};
