#include "core/UtilFunctionShell.h"

#include "core/DebugConsole.h"
#include "core/GameConfig.h"
#include "core/Log.h"
#include "core/LogFiles.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Object.h"

REGISTER_COMPONENT_AS(UtilFunctionShell, "UtilFunction");

namespace {
Ref<UtilFunctionShell> s_manager;
}

UtilFunctionShell* UtilFunctionShell::Instance() {
  if (!s_manager) s_manager = FindInScenes<UtilFunctionShell>(Search::All);
  if (!s_manager) {
    Object* object = FindObject("UtilFunction", Search::All);
    if (!object) object = Object::Create("UtilFunction");
    s_manager = object->GetOrAdd<UtilFunctionShell>();
  }
  return s_manager;
}

void UtilFunctionShell::OnCreate() {
  if (s_manager && s_manager != this) return Object::Destroy(object);
  s_manager = this;
  UtilFunction::LogTime();  // the log's clock starts
  UtilFunction::LogTrace(this, "#1");
  if (!object->Parent()) object->KeepAcrossLoads();
  UtilFunction::LogTrace(this, "#9");
}

void UtilFunctionShell::OnEnable() {
  if (s_manager != this) return;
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
  if (s_manager == this) UtilFunction::Close_ExceptionHandler();
}
