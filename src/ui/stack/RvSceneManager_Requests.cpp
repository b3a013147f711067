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
constexpr const char* commonDialog = "OpTypedPopup";
constexpr double gateSeconds = 6, popupSeconds = 4;
constexpr float addScreenSeconds = 5, busySeconds = 8, waitSeconds = 10;

void Warn(std::string_view format, std::initializer_list<FormatArg> args) {
  UtilFunction::LogWarning(Format(format, args));
}

/// Drops what stands in the list for too long: whoever put it there has forgotten it.
void DropLapsed(OrderedMap<std::string, float>& list, float seconds, std::string_view who) {
  const float now = UtilFunction::LogTime();
  for (int i = list.Count() - 1; i >= 0; --i) {
    const auto& [name, since] = list.At(i);
    if (since + seconds >= now) continue;
    Warn("*** Warning RvSceneManager::{0}(), scenename={1}, beforeTime={2}", {who, name, since});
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
  listWaitSceneCoroutine.Set(sceneName, UtilFunction::LogTime());
}

void RvSceneManager::RemoveWaitSceneCoroutine(const std::string& sceneName) {
  if (!listWaitSceneCoroutine.Remove(sceneName))
    UtilFunction::LogError(Format("*** RvSceneManager::RemoveWaitSceneCoroutine(), scenename={0}", sceneName));
}

void RvSceneManager::DisableWaitSceneCoroutine(const std::string& sceneName) {
  const float* since = listWaitSceneCoroutine.Find(sceneName);
  if (!since) return;
  Warn("*** Error RvSceneManager::DisableWaitSceneCoroutine(), scenename={0}, beforeTime={1}", {sceneName, *since});
  listWaitSceneCoroutine.Remove(sceneName);
}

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
  if (!sceneName.empty() && !listBusySceneCoroutine.Remove(sceneName))
    Warn("*** Error RvSceneManager::RemoveBusySceneCoroutine(), scenename={0}", {sceneName});
}

bool RvSceneManager::m_IsBusy() {
  DropLapsed(listBusySceneCoroutine, busySeconds, "CheckBusySceneCoroutine");
  return !listBusySceneCoroutine.Empty();
}

// --- The gate

Routine RvSceneManager::IEWaitForNotBusy(std::string sceneName) {
  const double deadline = Clock::RealTime() + gateSeconds;
  while (m_IsBusy()) {
    if (Clock::RealTime() > deadline) {
      Warn("*** Warning RvSceneManager::IEWaitForNotBusy(), count={0}, sceneName={1}, waitName={2}",
           {listBusySceneCoroutine.Count(), sceneName, listBusySceneCoroutine.At(0).first});
      break;
    }
    co_await EndOfFrame();
  }
  if (!sceneName.empty()) AddBusySceneCoroutine(sceneName, false);
}

// --- The requests

Routine RvSceneManager::IEScreen(std::string sceneName, Value data, RvCallBackDelegate onActive,
                                 RvCallBackDelegate onDeactive) {
  co_await IEWaitForNotBusy(sceneName);
  while (Dialogs::IsSceneAnimWaiterShowing()) co_await EndOfFrame();
  OpenScreen(sceneName, std::move(data), std::move(onActive), std::move(onDeactive));
}

Routine RvSceneManager::IEAddScreen(std::string sceneName, Value data, bool imme, RvCallBackDelegate onActive,
                                    RvCallBackDelegate onDeactive) {
  Trace("IEAddScreen #1 AddScene sceneName={0}, Count={1}", sceneName, listAddAcreen.size());
  while (Dialogs::IsSceneAnimWaiterShowing()) co_await EndOfFrame();
  float waited = 0;
  while (!listAddAcreen.empty()) {
    co_await EndOfFrame();
    waited += Clock::RealDeltaTime();
    if (waited <= addScreenSeconds || listAddAcreen.empty()) continue;
    UtilFunction::LogError(Format("IEAddScreen #2,  AddScene - {0}, DelayTime ={1}, PrevScene - {2}", sceneName, waited,
                                  listAddAcreen.back()));
    listAddAcreen.clear();
  }
  if (waited > 0) Trace("IEAddScreen #3,  AddScene - {0}, DelayTime ={1}", sceneName, waited);
  listAddAcreen.push_back(sceneName);
  co_await IEWaitForNotBusy(sceneName);
  OpenScreenAdd(sceneName, std::move(data), imme, std::move(onActive), std::move(onDeactive));
  co_await EndOfFrame();
  std::erase(listAddAcreen, sceneName);
}

Routine RvSceneManager::IEPopUp(std::string sceneName, Value data, RvCallBackDelegate onActive,
                                RvCallBackDelegate onDeactive, Ref<RvController> parent) {
  // All dialogs are one scene: the next comes when the one before is closed, however long that takes.
  const auto stands = [&] { return std::ranges::count(m_StackPopUp, sceneName) > 0; };
  while (sceneName == commonDialog && (stands() || m_IsBusy())) co_await EndOfFrame();
  co_await IEWaitForNotBusy(sceneName);
  const bool liesBelowOthers = stands() && m_StackPopUp.back() != sceneName;
  if (IsSceneActive(sceneName) && !liesBelowOthers) {
    m_CanClose = true;
    const double deadline = Clock::RealTime() + popupSeconds;
    while (IsSceneActive(sceneName)) {
      if (Clock::RealTime() > deadline) {
        Warn("*** Warning RvSceneManager::IEPopUp() sceneName={0}", {sceneName});
        break;
      }
      co_await EndOfFrame();
    }
    m_CanClose = false;                      // else closes would cut into whatever is opened later
    AddBusySceneCoroutine(sceneName, true);  // the close has taken the mark away
  }
  OpenPopUp(sceneName, std::move(data), std::move(onActive), std::move(onDeactive), parent);
}

Routine RvSceneManager::IELoadMenu(std::string sceneName, RvCallBackDelegate onActive, RvCallBackDelegate onDeactive) {
  co_await IEWaitForNotBusy(sceneName);
  OpenMenu(sceneName, std::move(onActive), std::move(onDeactive));
}

Routine RvSceneManager::IEClose(bool immediate, NoParamCallback callback) {
  if (!std::exchange(m_CanClose, false)) co_await IEWaitForNotBusy("");
  CloseAny(immediate, std::move(callback));
}

Routine RvSceneManager::IEBackToScreen() {
  co_await IEWaitForNotBusy("");
  CloseAllPopUp();
  if (GetScreenCount() == 2) {
    CloseScreen("", false, {});
    co_return;
  }
  AddBusySceneCoroutine("BackToScreen", true);  // the screens between are shown for a moment: what they open waits
  while (GetScreenCount() > 1) CloseScreen("", true, {});
  RemoveBusySceneCoroutine("BackToScreen");
}

Routine RvSceneManager::IECheckSceneClose(std::string sceneName, bool imme, NoParamCallback callback) {
  while (IsWaitSceneCoroutine()) co_await EndOfFrame();
  if (!m_CanClose) co_await IEWaitForNotBusy("");
  while (FindOpening(sceneName)) co_await EndOfFrame();  // it stands on no stack before

  if (!IsSceneActive(sceneName)) {
    if (callback) callback();
    co_return;
  }
  const RvController* controller = GetController(sceneName);
  const std::string curSn = controller ? controller->object->Name() : sceneName;
  if (std::erase(m_StackPopUp, curSn)) {
    Trace("RvSceneManager::_IECheckSceneClose() #1 ClosePopUp, curSn={0}, m_IsBusy={1}, m_CanClose={2}", curSn,
          m_IsBusy(), m_CanClose);
    ClosePopUp(curSn);
  } else if (std::erase(*m_CurrentStackScreen, curSn) || curSn == "KxGameLoadingTip" ||
             curSn == "KxGameLoading_arena") {
    CloseScreen(curSn, imme, std::move(callback));  // the loading screens stand on no stack
  }
}
