/*
 * Fills the table that Upward() returns with functions that reach the toasts, waiters, loading
 * screens and popups, so that a caller needs the table and not the headers of the overlays. Calls
 * that show an overlay take it from Instance(); calls that hide one or ask about it take it from
 * Existing() and treat null as not showing. The two dialogs go another way: they are built here
 * and put on the stack of RvSceneManager, with the caller's functions wrapped to fit what the
 * popup calls.
 */
#include "core/RvSceneManager.h"
#include "core/Upward.h"
#include "ui/Fonts.h"
#include "ui/GameRules.h"
#include "ui/GameUI_Notice.h"
#include "ui/NoticeLine.h"
#include "ui/OpTypedPopup.h"
#include "ui/UILoadScene.h"
#include "ui/UILoading.h"
#include "ui/UISceneAnimWaiter.h"
#include "ui/UITouchEffect.h"
#include "ui/UIWaiter.h"
#include "ui/bl_ToolTip.h"

// What the rooms below ask of the overlays. What isn't there need not be made to be hidden.

namespace {
// The value itself isn't read; the lambda that computes it does the work during static
// initialisation. Upward() must therefore work that early, and since the order between source
// files isn't fixed, no other global's initialiser may count on these calls being set.
const bool filled = [] {
  UpwardCalls& upward = Upward();
  upward.HideToolTip = [] {
    if (bl_ToolTip* tooltip = bl_ToolTip::Existing()) tooltip->ShowToolTip(false, 0);
  };
  upward.HideToast = [] {
    if (UIToastMsg* toast = UIToastMsg::Existing()) toast->HideTooltip();
  };
  upward.HideGMNotice = [] {
    if (UIGMMsg* notice = UIGMMsg::Existing()) notice->HideTooltip();
  };
  upward.ShowToast = [](float seconds, const std::string& text) {
    if (UIToastMsg* toast = UIToastMsg::Instance()) toast->ShowToolTip(text, seconds);
  };
  upward.ShowSceneAnimWaiter = [](bool show, const std::string& scene, bool isActive, Object* object) {
    // The flag also picks the accessor: with show false and no waiter there, the pointer is null
    // and the request ends here.
    if (UISceneAnimWaiter* waiter = show ? UISceneAnimWaiter::Instance() : UISceneAnimWaiter::Existing())
      waiter->ShowSceneAnimWaiter(show, scene, isActive, object);
  };
  upward.IsSceneAnimWaiterShowing = [] {
    const UISceneAnimWaiter* waiter = UISceneAnimWaiter::Existing();
    return waiter && waiter->IsShowingWaiter();
  };
  upward.ClearSceneAnimWaiter = [] {
    if (UISceneAnimWaiter* waiter = UISceneAnimWaiter::Existing()) waiter->ClearWaiter();
  };
  upward.ShowLoadWaiter = [](const std::string& scene, const std::string& text) {
    if (UILoadScene* waiter = UILoadScene::Instance()) waiter->ShowWaiter(scene, text);
  };
  upward.HideLoadWaiter = [](const std::string& scene) {
    if (UILoadScene* waiter = UILoadScene::Existing()) waiter->SceneHideWaiter(scene);
  };
  upward.IsLoadWaiterShowing = [] {
    const UILoadScene* waiter = UILoadScene::Existing();
    return waiter && waiter->IsShowWaiter();
  };
  upward.ShowLoading = [](bool show) {
    if (UILoading* loading = show ? UILoading::Instance() : UILoading::Existing()) loading->ShowLoading(show);
  };
  upward.IsLoadingShowing = [] {
    const UILoading* loading = UILoading::Existing();
    return loading && loading->IsShowingLoading();
  };
  upward.ShowNetworkWaiter = [](bool show, const std::string& description, const std::string& text) {
    if (UIWaiter* waiter = show ? UIWaiter::Instance() : UIWaiter::Existing())
      waiter->ShowWaiter(show, description, text);
  };
  upward.IsSleepScreenShowing = [] {
    const UITouchEffect* touches = UITouchEffect::Existing();
    return touches && touches->IsShowingWaiter();
  };
  upward.EndSleepScreen = [] {
    if (UITouchEffect* touches = UITouchEffect::Existing()) touches->SetBlackScreen(false, false);
  };
  upward.IsStageCleared = [](std::int32_t stage) { return UtilFunction::CheckGame_StageClear(stage, 0); };
  upward.AskYesNo = [](const std::string& text, float lockSeconds, std::function<void()> yes,
                       std::function<void()> no) {
    // The popup passes its data to an answer, but callers give functions without parameters, so
    // this adapts them. Both must hold a function, since calling an empty std::function throws.
    const auto call = [](std::function<void()> answer) {
      return [answer = std::move(answer)](OpTypedPopupData&) { answer(); };
    };
    const auto question = MakeDialog<OpTypedPopupMsg>(OpTypedPopupMsg::PopupStyle::YesNoCancel, text,
                                                      call(std::move(yes)), call(std::move(no)));
    // The list carries the dialog first and the lock time second.
    if (RvSceneManager* stack = RvSceneManager::Instance())
      stack->PopUp("OpTypedPopup", Value::List{question, lockSeconds});
  };
  upward.ShowMessage = [](const std::string& text, std::function<void()> closed) {
    const auto message = MakeDialog<OpTypedPopupMsg>(OpTypedPopupMsg::PopupStyle::OkCancel, text);
    RvCallBackDelegate onClosed;
    // Here the function is optional: when it is empty, onClosed keeps its default state and the
    // popup is still shown.
    if (closed) onClosed = [closed = std::move(closed)](RvController*) { closed(); };
    if (RvSceneManager* stack = RvSceneManager::Instance()) stack->PopUp("OpTypedPopup", message, {}, onClosed);
  };
  upward.ShowGMNotice = [](float seconds, const std::string& text) {
    constexpr float height = 185;
    if (UIGMMsg* notice = UIGMMsg::Instance()) notice->ShowToolTip(text, seconds, height);
  };
  // Called for the effect of Instance() alone; the result is dropped.
  upward.BindNoticeOverlays = [] { GameUI_Notice::Instance(); };
  upward.ChangeTextFont = UtilFunction::ChangeTextFont;
  return true;
}();
}  // namespace
