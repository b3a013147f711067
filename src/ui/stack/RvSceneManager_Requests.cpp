// How a request waits until it is carried out.
#include <algorithm>
#include <utility>

#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvSceneManager.h"

namespace {
// A gate waiter gives up after 6 seconds, sooner than a busy mark lapses at 8. So a request
// arriving right after a mark was set goes ahead at 6 although the mark still stands.
constexpr double gateSeconds = 6, closingSeconds = 0.2;
constexpr float addScreenSeconds = 5, busySeconds = 8, waitSeconds = 10;

void Warn(std::string_view format, std::initializer_list<FormatArg> args) {
  UtilFunction::LogWarning(Format(format, args));
}

/// Drops what stands in the list for too long: whoever put it there has forgotten it.
void DropLapsed(OrderedMap<std::string, float>& list, float seconds, std::string_view who) {
  const float now = UtilFunction::LogTime();
  // Walks from the back, so that a removal does not shift the entries still to be visited.
  for (int i = list.Count() - 1; i >= 0; --i) {
    const auto& [name, since] = list.At(i);
    // With 8 seconds, an entry set at 10 stays through 18 and is dropped by the first check after
    // that.
    if (since + seconds >= now) continue;
    Warn("*** Warning RvSceneManager::{0}(), scenename={1}, beforeTime={2}", {who, name, since});
    // The name is a reference into the entry being removed, so Remove gets a copy that outlives
    // it.
    list.Remove(std::string(name));
  }
}
}  // namespace

// --- The lists

void RvSceneManager::AddWaitSceneCoroutine(const std::string& sceneName, bool isRepeat) {
  const float* before = listWaitSceneCoroutine.Find(sceneName);
  if (before && !isRepeat)
    UtilFunction::LogError(
        Format("*** RvSceneManager::AddWaitSceneCoroutine(), scenename={0}, beforeTime={1}", sceneName, *before));
  // The time restarts even after the error above. The old time has to be logged before this line
  // replaces it.
  listWaitSceneCoroutine.Set(sceneName, UtilFunction::LogTime());
}

void RvSceneManager::RemoveWaitSceneCoroutine(const std::string& sceneName) {
  // Every removal needs an earlier add that has not lapsed; a name already dropped by
  // IsWaitSceneCoroutine() ends up here as an error too.
  if (!listWaitSceneCoroutine.Remove(sceneName))
    UtilFunction::LogError(Format("*** RvSceneManager::RemoveWaitSceneCoroutine(), scenename={0}", sceneName));
}

// Unlike RemoveWaitSceneCoroutine(), this accepts a missing name silently and warns when the name
// is still there.
void RvSceneManager::DisableWaitSceneCoroutine(const std::string& sceneName) {
  const float* since = listWaitSceneCoroutine.Find(sceneName);
  if (!since) return;
  Warn("*** Error RvSceneManager::DisableWaitSceneCoroutine(), scenename={0}, beforeTime={1}", {sceneName, *since});
  listWaitSceneCoroutine.Remove(sceneName);
}

// Asking also cleans up: lapsed names are dropped first, so a forgotten one cannot hold up waiters
// forever.
bool RvSceneManager::IsWaitSceneCoroutine() {
  DropLapsed(listWaitSceneCoroutine, waitSeconds, "CheckWaitSceneCoroutine");
  return !listWaitSceneCoroutine.Empty();
}

void RvSceneManager::AddBusySceneCoroutine(const std::string& sceneName, bool isRepeat) {
  const float now = UtilFunction::LogTime();
  Trace("RvSceneManager::AddBusySceneCoroutine() , sceneName={0}", sceneName);
  const float* before = listBusySceneCoroutine.Find(sceneName);
  if (before && !isRepeat)
    Warn("*** Error RvSceneManager::AddBusySceneCoroutine(), scenename={0}, beforeTime={1}", {sceneName, *before});
  listBusySceneCoroutine.Set(sceneName, now);
}

void RvSceneManager::RemoveBusySceneCoroutine(const std::string& sceneName) {
  Trace("RvSceneManager::RemoveBusySceneCoroutine() , sceneName={0}", sceneName);
  // An empty name is passed over, matching the gate, which marks nothing for it.
  if (!sceneName.empty() && !listBusySceneCoroutine.Remove(sceneName))
    Warn("*** Error RvSceneManager::RemoveBusySceneCoroutine(), scenename={0}", {sceneName});
}

bool RvSceneManager::m_IsBusy() {
  DropLapsed(listBusySceneCoroutine, busySeconds, "CheckBusySceneCoroutine");
  return !listBusySceneCoroutine.Empty();
}

// --- The gate

Routine RvSceneManager::IEWaitForNotBusy(std::string sceneName) {
  // The deadline covers the whole wait, however many different names keep the list busy meanwhile.
  const double deadline = Clock::RealTime() + gateSeconds;
  while (m_IsBusy()) {
    if (Clock::RealTime() > deadline) {
      // At(0) exists here, because m_IsBusy() has just found the list not empty.
      Warn("*** Warning RvSceneManager::IEWaitForNotBusy(), count={0}, sceneName={1}, waitName={2}",
           {listBusySceneCoroutine.Count(), sceneName, listBusySceneCoroutine.At(0).first});
      break;
    }
    co_await EndOfFrame();
  }
  // Reached after a timeout as well. No co_await lies between the last check and the mark, so no
  // other routine resumes in between.
  if (!sceneName.empty()) AddBusySceneCoroutine(sceneName, false);
}

// --- The requests

Routine RvSceneManager::IEScreen(std::string sceneName, Value data, RvCallBackDelegate onActive,
                                 RvCallBackDelegate onDeactive) {
  // The name is marked before the wait for the overlay, so later requests already queue behind
  // this one.
  co_await IEWaitForNotBusy(sceneName);
  while (Dialogs::IsSceneAnimWaiterShowing()) co_await EndOfFrame();
  OpenScreen(sceneName, std::move(data), std::move(onActive), std::move(onDeactive));
}

Routine RvSceneManager::IEAddScreen(std::string sceneName, Value data, bool imme, RvCallBackDelegate onActive,
                                    RvCallBackDelegate onDeactive) {
  Trace("IEAddScreen #1 AddScene sceneName={0}, Count={1}", sceneName, listAddAcreen.size());
  while (Dialogs::IsSceneAnimWaiterShowing()) co_await EndOfFrame();
  float waited = 0;
  // Adds go one at a time: each waits until the list is empty, then enters its own name.
  while (!listAddAcreen.empty()) {
    co_await EndOfFrame();
    waited += Clock::RealDeltaTime();
    // The list is checked again because the frame just awaited may have emptied it, and back()
    // needs an entry.
    if (waited <= addScreenSeconds || listAddAcreen.empty()) continue;
    UtilFunction::LogError(Format("IEAddScreen #2,  AddScene - {0}, DelayTime ={1}, PrevScene - {2}", sceneName, waited,
                                  listAddAcreen.back()));
    // Clearing ends the loop. The request that was pushed aside still runs on, and its own erase
    // then simply finds nothing.
    listAddAcreen.clear();
  }
  if (waited > 0) Trace("IEAddScreen #3,  AddScene - {0}, DelayTime ={1}", sceneName, waited);
  listAddAcreen.push_back(sceneName);
  co_await IEWaitForNotBusy(sceneName);
  OpenScreenAdd(sceneName, std::move(data), imme, std::move(onActive), std::move(onDeactive));
  // The name stays listed one frame longer, so the next add starts no earlier than the frame after
  // this opening.
  co_await EndOfFrame();
  std::erase(listAddAcreen, sceneName);
}

/// A message waits until the one before it is closed, however long that takes. Anything else gives way, once whoever
/// opens it from within has had the time to close it himself. Nothing is marked busy meanwhile, or it could not close.
Routine RvSceneManager::IEWaitForPlace(std::string sceneName) {
  // Looked up anew each time, since the controller may come or go between frames. Without one, the
  // name does not count as a message.
  const auto isMessage = [&] {
    const RvController* controller = GetController(sceneName);
    return controller && controller->IsMessage;
  };
  // The step between rounds takes back the mark that the gate has just set, so the message on the
  // stack can close while this one waits again.
  for (double patience = Clock::RealTime() + closingSeconds;; RemoveBusySceneCoroutine(sceneName)) {
    while (std::ranges::count(m_StackPopUp, sceneName)) {
      // Patience runs from the last busy frame: if the list is busy until 3.0, the request gives
      // way after 3.2.
      if (m_IsBusy()) patience = Clock::RealTime() + closingSeconds;
      if (!isMessage() && Clock::RealTime() > patience) break;
      co_await EndOfFrame();
    }
    co_await IEWaitForNotBusy(sceneName);
    // The gate may have taken several frames, so the stack is checked again. On return the name is
    // marked busy, and the caller opens at once.
    if (!std::ranges::count(m_StackPopUp, sceneName) || !isMessage()) co_return;
  }
}

Routine RvSceneManager::IEPopUp(std::string sceneName, Value data, RvCallBackDelegate onActive,
                                RvCallBackDelegate onDeactive, Ref<RvController> parent) {
  co_await IEWaitForPlace(sceneName);
  OpenPopUp(sceneName, std::move(data), std::move(onActive), std::move(onDeactive), parent);
}

Routine RvSceneManager::IELoadMenu(std::string sceneName, RvCallBackDelegate onActive, RvCallBackDelegate onDeactive) {
  co_await IEWaitForNotBusy(sceneName);
  OpenMenu(sceneName, std::move(onActive), std::move(onDeactive));
}

Routine RvSceneManager::IEClose(bool immediate, NoParamCallback callback) {
  // The empty name waits like the others but leaves no busy mark behind.
  co_await IEWaitForNotBusy("");
  CloseAny(immediate, std::move(callback));
}

Routine RvSceneManager::IEBackToScreen() {
  co_await IEWaitForNotBusy("");
  CloseAllPopUp();
  // Decided once, before the count shrinks: with four screens all three closings get true, with
  // two the single one gets false. The loop awaits nothing, so CloseScreen has to lower the count
  // before it returns.
  const bool imme = GetScreenCount() > 2;
  while (GetScreenCount() > 1) CloseScreen("", imme, {});
}

/// One that is still on its way counts as the next.
int RvSceneManager::ShowingOf(const std::string& sceneName) const {
  // With two showings counted, an active scene gives 2 and an inactive one 3; a scene never shown
  // gives 1.
  const int* shown = timesShown_.Find(sceneName);
  return (shown ? *shown : 0) + (IsSceneActive(sceneName) ? 0 : 1);
}

Routine RvSceneManager::IECheckSceneClose(std::string sceneName, int showing, bool imme, NoParamCallback callback) {
  while (IsWaitSceneCoroutine()) co_await EndOfFrame();
  co_await IEWaitForNotBusy("");
  while (FindOpening(sceneName)) co_await EndOfFrame();  // it stands on no stack before

  // What has closed by itself may stand there again: the next message, which nobody has read yet.
  if (!IsSceneActive(sceneName) || ShowingOf(sceneName) != showing) {
    // The callback runs although nothing was closed here, since the showing it asked about is
    // already gone.
    if (callback) callback();
    co_return;
  }
  const RvController* controller = GetController(sceneName);
  // The stacks are searched by the name of the controller's object, which can differ from the
  // requested one.
  const std::string curSn = controller ? controller->object->Name() : sceneName;
  // std::erase returns how many it removed, so this both tests for a popup and takes it off the
  // stack.
  if (std::erase(m_StackPopUp, curSn)) {
    Trace("RvSceneManager::_IECheckSceneClose() #1 ClosePopUp, curSn={0}, m_IsBusy={1}", curSn, m_IsBusy());
    ClosePopUp(curSn);
  } else if (const std::shared_ptr<Stack> stack = FindStack(curSn)) {  // another one's while a battle opens below
    std::erase(*stack, curSn);
    CloseScreen(curSn, imme, std::move(callback));
  }
}
