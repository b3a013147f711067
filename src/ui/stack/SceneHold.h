#pragma once

#include <string>

/// An entry in the screen stack's wait list: while a presentation has it, the back key does nothing and nothing closes.
/// It lives in the routine that presents, and ends with it, however that is stopped (see ui/RoutineGuards.h):
///
///   const SceneHold hold(object->Name());
class SceneHold {
 public:
  static bool IsAnyTaken();

  explicit SceneHold(std::string name);
  ~SceneHold();
  SceneHold(const SceneHold&) = delete;
  SceneHold& operator=(const SceneHold&) = delete;

  void Renew() const;  // it lasts anew, for the stack drops old entries

 private:
  std::string name_;
};
