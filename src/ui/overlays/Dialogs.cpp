/*
 * Passes requests to tell, ask or keep the player waiting on to the overlay that does the work, or
 * puts an OpTypedPopup on the scene stack. What shows something asks for the overlay's Instance(),
 * what hides or queries asks for Existing(). Either may yield null: then the request is dropped,
 * and a query answers false. Messages and questions both go through ShowDialog, where an optional
 * callback is tied to the closing of the dialog and not to one of its buttons.
 */
#include "ui/overlays/Dialogs.h"

#include <string>

#include "engine/base/Format.h"
#include "ui/overlays/NoticeLine.h"
#include "ui/overlays/OpTypedPopup.h"
#include "ui/overlays/UILoadScene.h"
#include "ui/overlays/UILoading.h"
#include "ui/overlays/UISceneAnimWaiter.h"
#include "ui/overlays/UIWaiter.h"
#include "ui/overlays/bl_ToolTip.h"
#include "ui/stack/RvSceneManager.h"

namespace Dialogs {
void ShowToast(const std::string& text, float seconds) {
  if (UIToastMsg* toast = UIToastMsg::Instance()) toast->ShowToolTip(text, seconds);
}
void HideToast() {
  if (UIToastMsg* toast = UIToastMsg::Existing()) toast->HideTooltip();
}
void ShowGMNotice(const std::string& text, float seconds) {
  constexpr float height = 185;
  if (UIGMMsg* notice = UIGMMsg::Instance()) notice->ShowToolTip(text, seconds, height);
}
void HideGMNotice() {
  if (UIGMMsg* notice = UIGMMsg::Existing()) notice->HideTooltip();
}
void HideToolTip() {
  if (bl_ToolTip* tooltip = bl_ToolTip::Existing()) tooltip->ShowToolTip(false, 0);
}

static void ShowDialog(Value data, std::function<void()> closed = {}) {
  RvCallBackDelegate onClosed;
  // An empty `closed` must leave onClosed empty too. Wrapped regardless, it would look like a set
  // callback and throw std::bad_function_call when run.
  if (closed) onClosed = [closed = std::move(closed)](RvController*) { closed(); };
  if (RvSceneManager* stack = RvSceneManager::Instance())
    stack->PopUp("OpTypedPopup", std::move(data), {}, std::move(onClosed));
}
// No handlers are given, so Ok and the back key both end in the ClosePopup of RunFirst.
void ShowMessage(const std::string& text, std::function<void()> closed) {
  ShowDialog(MakeDialog<OpTypedPopupMsg>(OpTypedPopupMsg::PopupStyle::OkCancel, text), std::move(closed));
}
void ShowMessage(std::int32_t message, std::function<void()> closed) {
  constexpr std::int32_t notPossible = 29001;
  std::string text = ResManagerMessage::GetMsg(message);
  // A server may refuse with a number that the texts don't have: alone it says nothing.
  const std::string number = std::to_string(message), general = ResManagerMessage::GetMsg(notPossible);
  // A text equal to its own number counts as missing. If 5 has no text and 29001 reads "Not
  // possible", the player sees "Not possible (5)"; if 29001 has none either, the bare 5 stays.
  if (text == number && general != std::to_string(notPossible)) text = Format("{0} ({1})", general, number);
  ShowMessage(text, std::move(closed));
}

// `no` also answers for cancel and the back key, through the constructor of OpTypedPopupMsg that
// takes two handlers. An answer that is given has to close the dialog itself, for RunFirst closes
// only when it finds no handler.
void AskYesNo(const std::string& text, std::function<void()> yes, std::function<void()> no) {
  // An empty answer must become an empty handler: a lambda around it would count as set.
  const auto call = [](std::function<void()> answer) -> std::function<void(OpTypedPopupData&)> {
    if (!answer) return {};  // it only closes the question
    return [answer = std::move(answer)](OpTypedPopupData&) { answer(); };
  };
  ShowDialog(MakeDialog<OpTypedPopupMsg>(OpTypedPopupMsg::PopupStyle::YesNoCancel, text, call(std::move(yes)),
                                         call(std::move(no))));
}

void ShowSceneAnimWaiter(bool show, const std::string& scene, bool isActive, Object* object) {
  if (UISceneAnimWaiter* waiter = show ? UISceneAnimWaiter::Instance() : UISceneAnimWaiter::Existing())
    waiter->ShowSceneAnimWaiter(show, scene, isActive, object);
}
bool IsSceneAnimWaiterShowing() {
  const UISceneAnimWaiter* waiter = UISceneAnimWaiter::Existing();
  return waiter && waiter->IsShowingWaiter();
}
void ClearSceneAnimWaiter() {
  if (UISceneAnimWaiter* waiter = UISceneAnimWaiter::Existing()) waiter->ClearWaiter();
}

void ShowLoadWaiter(const std::string& scene, const std::string& text) {
  if (UILoadScene* waiter = UILoadScene::Instance()) waiter->ShowWaiter(scene, text);
}
void HideLoadWaiter(const std::string& scene) {
  if (UILoadScene* waiter = UILoadScene::Existing()) waiter->SceneHideWaiter(scene);
}
bool IsLoadWaiterShowing() {
  const UILoadScene* waiter = UILoadScene::Existing();
  return waiter && waiter->IsShowWaiter();
}

void ShowLoading(bool show) {
  if (UILoading* loading = show ? UILoading::Instance() : UILoading::Existing()) loading->ShowLoading(show);
}
bool IsLoadingShowing() {
  const UILoading* loading = UILoading::Existing();
  return loading && loading->IsShowingLoading();
}

void ShowNetworkWaiter(bool show, const std::string& description, const std::string& text) {
  if (UIWaiter* waiter = show ? UIWaiter::Instance() : UIWaiter::Existing())
    waiter->ShowWaiter(show, description, text);
}
}  // namespace Dialogs
