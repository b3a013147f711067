#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "data/resources/ResManagerMessage.h"

class Object;

/// The common ways to tell, ask and keep the player waiting. Nothing happens where nobody can see it, and what isn't
/// there is not made to be hidden.
namespace Dialogs {
// --- In passing
void ShowToast(const std::string& text, float seconds = 2);
template <class... Args>
void ShowToast(std::int32_t message, const Args&... args) {
  ShowToast(ResManagerMessage::GetMsg(message, args...));
}
void HideToast();
void ShowGMNotice(const std::string& text, float seconds);
void HideGMNotice();
void HideToolTip();

// --- The common dialog: one at a time, each waits until those before it are closed
/// `closed` runs however it closes.
void ShowMessage(const std::string& text, std::function<void()> closed = {});
void ShowMessage(std::int32_t message, std::function<void()> closed = {});
void AskYesNo(const std::string& text, std::function<void()> yes, std::function<void()> no = {});

// --- Waiters
/// Adds (show) or removes the name of a scene whose motion runs.
void ShowSceneAnimWaiter(bool show, const std::string& scene, bool isActive, Object* object);
bool IsSceneAnimWaiterShowing();
void ClearSceneAnimWaiter();
void ShowLoadWaiter(const std::string& scene, const std::string& text = {});  // until that scene stands
void HideLoadWaiter(const std::string& scene);                                // it won't open after all
bool IsLoadWaiterShowing();
void ShowLoading(bool show);
bool IsLoadingShowing();
void ShowNetworkWaiter(bool show, const std::string& description, const std::string& text = {});
}  // namespace Dialogs
