#pragma once

#include "engine/objects/Component.h"

/// The one component that the functions of the namespace UtilFunction need in the scene: it hears when the application
/// pauses and ends, and opens the console. Registered as "UtilFunction". It outlives restarts.
class UtilFunctionShell : public Component {
 public:
  /// Made when missing.
  static UtilFunctionShell* Instance();

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;
  void OnDestroy() override;
  void OnApplicationPause(bool paused) override;
  void OnApplicationQuit() override;

 private:
  bool ShakenOpen();
  float fshakeTime = 0;  // no shake counts before
  int consoleReceiver_ = 0;
};
