#include "core/UtilFunctionShell.h"

#include "core/log/DebugConsole.h"
#include "core/log/Log.h"
#include "core/log/LogFiles.h"
#include "core/settings/GameConfig.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT_AS(UtilFunctionShell, "UtilFunction");

namespace {
Ref<UtilFunctionShell> shell;
}

UtilFunctionShell* UtilFunctionShell::Instance() {
  if (!shell) shell = FindInScenes<UtilFunctionShell>(Search::All);
  if (!shell) {
    Object* object = FindObject("UtilFunction", Search::All);
    if (!object) object = Object::Create("UtilFunction");
    shell = object->GetOrAdd<UtilFunctionShell>();
  }
  return shell;
}

void UtilFunctionShell::OnCreate() {
  if (shell && shell != this) return Object::Destroy(object);
  shell = this;
  UtilFunction::LogTime();  // the log's clock starts
  UtilFunction::LogTrace(this, "#1");
  if (!object->Parent()) object->KeepAcrossLoads();
  UtilFunction::LogTrace(this, "#9");
}

void UtilFunctionShell::OnEnable() {
  if (shell != this) return;
  consoleReceiver_ = Log::AddReceiver(DebugConsole::HandleLog);
  UtilFunction::Setup_ExceptionHandler();
  if (UtilFunction::StepGameConfig < 1) {
    UtilFunction::SetUserDebugCode(UtilFunction::UserDebugCode());
    UtilFunction::ReadGameConfig();
  }
  UtilFunction::LogTrace(this, Format("#1, StepGameConfig={0}", UtilFunction::StepGameConfig));
}

void UtilFunctionShell::OnDisable() {
  UtilFunction::LogTrace(this, Format("#1, StepGameConfig={0}", UtilFunction::StepGameConfig));
  Log::RemoveReceiver(consoleReceiver_);
}

void UtilFunctionShell::OnFrame() {
  if (!UtilFunction::isConsoleLog) return;
  if (Input::KeyDown(Key::BackQuote) || ShakenOpen()) DebugConsole::SetDisplayConsole(!DebugConsole::IsDisplayed());
}

bool UtilFunctionShell::ShakenOpen() {
  const Vec3 felt = Device::Acceleration();
  const auto now = static_cast<float>(Clock::RealTime());
  if (fshakeTime >= now || Dot(felt, felt) <= UtilFunction::shakeAcceleration) return false;
  fshakeTime = now + 1;
  return true;
}

void UtilFunctionShell::OnApplicationPause(bool paused) {
  if (UtilFunction::IsDebugTime)
    UtilFunction::Log(Format("UtilFunction::OnApplicationPause(), pauseStatus={0}, nPauseCount={1}, isShuttingDown={2}",
                             paused, UtilFunction::nPauseCount, UtilFunction::isShuttingDown()));
  if (paused) return;
  ++UtilFunction::nPauseCount;
  if (UtilFunction::isShuttingDown()) UtilFunction::AppQuit();
}

void UtilFunctionShell::OnApplicationQuit() {
  if (UtilFunction::IsDebugTime)
    UtilFunction::Log(Format(" ---> DebugLoadTime, UtilFunction::OnApplicationQuit() #1 isShuttingDown={0}",
                             UtilFunction::isShuttingDown()));
}

void UtilFunctionShell::OnDestroy() {
  if (shell == this) UtilFunction::Close_ExceptionHandler();
}
