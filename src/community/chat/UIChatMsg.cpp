/*
 * Shows single chat lines above the screens for a few seconds. A line comes in through
 * ShowChatMsg, must pass TakesTurn and is then played by a routine that waits, fades in, holds and
 * fades out. Every accepted line first stops the routines of the one before, so two never compete
 * for the same text. The button opens the chat popup or closes it.
 */
#include "community/chat/UIChatMsg.h"

#include "cards/rules/GameRules.h"
#include "community/chat/SlotChatCard.h"
#include "core/Upward.h"
#include "core/log/Log.h"
#include "core/time/ServerTime.h"
#include "data/stage/Unlocks.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/wire/NetworkChatManager.h"
#include "ui/Presentation.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"
#include "ui/stack/TutorialDirector.h"

REGISTER_COMPONENT(UIChatMsg);

namespace {
constexpr const char* chatPopup = "KxGamePopup_Chatting";

/// In the chat above it every further question would wait for the answer to this one.
bool IsQuestionOpen() { return Screens::IsSceneActive("OpTypedPopup"); }

bool IsTickerUnwanted() {
  const TutorialDirector* const tutorial = TutorialDirector::Instance();
  return (tutorial && tutorial->IsShowTutorial()) || !RvSceneManager::Instance() ||
         Screens::IsSceneActive("KxGameLoadData");
}

// The variable exists only so that the hook is filled at program start. The ticker is looked up
// for each line, as there may be none yet.
const bool isTickerFed = [] {
  Upward().ShowChatLine = [](const Value& line) {
    if (UIChatMsg* ticker = UIChatMsg::Existing()) ticker->ShowChatMsg(*line.As<UserChatData>(), 0, 0);
  };
  return true;
}();
}  // namespace

void UIChatMsg::OnCreate() {
  if (Claim()) UtilFunction::SetUI_ActiveSelf(_screenChat, false);
}

void UIChatMsg::ShowChatMsg(const UserChatData& message, float duration, float posY) {
  // Replaced before TakesTurn, which reckons the guild's hold from it; with 0 the hold would end
  // at once.
  if (duration == 0) duration = _durationTime;
  // TakesTurn comes last because it changes state: a line refused by the earlier checks must not
  // reserve time for the guild.
  if (IsTickerUnwanted() || message._strChatMessage.empty() || !TakesTurn(message, duration)) return;
  HideChatIcon();
  _pos->SetAnchoredPosition({0, posY});
  const ChatWording line(message);
  Start(showChatMsgTime(message._strChatName.empty() ? line.text : Format("{0} {1}", line.name, line.text), duration));
}

/// The guild's lines are not pushed off by everybody's, and what comes late is no news.
bool UIChatMsg::TakesTurn(const UserChatData& message, float duration) {
  constexpr std::int32_t oldest = 30;
  // A guild's line at second 100 lasting 5 holds everybody's lines back until 105: one at 103 is
  // refused, one at 105 passes. At second 100 a date of 70 is still new enough, 69 is not.
  const std::int32_t now = UtilFunction::GetNowGmTimeSecond();
  if (message.eChatRoomType == _tagChatRoomType::Guild)
    Show_LastGuildMessageTime = now + static_cast<std::int32_t>(duration);
  if (message.eChatRoomType == _tagChatRoomType::Normal && now < Show_LastGuildMessageTime) return false;
  return message.nDate >= now - oldest;
}

Routine UIChatMsg::showChatMsgTime(std::string text, float duration) {
  using namespace UtilFunction;
  constexpr float pause = 0.5f, patience = 10;
  // Looks again every half second while the chat or a question is open. After more than ten
  // seconds the line is given up unseen.
  for (float waited = 0; Screens::IsSceneActive(chatPopup) || IsQuestionOpen(); waited += pause) {
    if (waited > patience) co_return;
    co_await Seconds(pause);
  }
  SetUI_ActiveSelf(_screenChat, true);
  SetUI_Text(_text, text);
  if (_fadeTime > 0) {
    RoutineHandle fades[] = {Start(FadeInRoutine(0, _fadeTime, _text)), Start(FadeInRoutine(0, _fadeTime, _BG))};
    co_await Seconds(_fadeTime);
    for (RoutineHandle& fade : fades) fade.Stop();  // a slow frame would have left the line where it was
    if (_text) _text->SetAlpha(1);
    if (_BG) _BG->SetAlpha(1);
    // The fades count towards the duration: with 5 and 0.1, the line fades in for 0.1, stands for
    // 4.8 and fades out for 0.1.
    co_await Seconds(duration - 2 * _fadeTime);
    Start(FadeOutRoutine(0, _fadeTime, _text));
    Start(FadeOutRoutine(0, _fadeTime, _BG));
  }
  // Waits for the fade-out started above or, without fading, for the whole duration.
  co_await Seconds(_fadeTime > 0 ? _fadeTime : duration);
  SetUI_ActiveSelf(_screenChat, false);
}

void UIChatMsg::ShowChatIcon() {
  HideChatIcon();
  NetworkChatManager* const chat = NetworkChatManager::Instance();
  // Logs in only while the manager does not yet report a first login, so repeated calls do not
  // send it again.
  if (chat && !chat->isChatFirstLogin) chat->SendPacket_ChatLogin();
}

void UIChatMsg::HideChatIcon() {
  // Ends fades and waiting lines as well; otherwise a line still waiting could bring the ticker
  // back.
  StopAllRoutines();
  UtilFunction::SetUI_ActiveSelf(_screenChat, false);
}

bool UIChatMsg::IsShowingChatMsg() const { return UtilFunction::GetUI_ActiveSelf(_screenChat); }

void UIChatMsg::OnButtonChat() {
  constexpr std::int32_t byToast = 2;
  if (!RvSceneManager::Instance()) return;
  // The order counts: an open question leaves the chat as it is and only hides the ticker, an open
  // chat is closed, and only then is the stage that unlocks the menus checked.
  if (IsQuestionOpen()) return HideChatIcon();
  if (Screens::IsSceneActive(chatPopup)) return Screens::CheckSceneClose(chatPopup, true);
  const std::int32_t stage = StageThatOpens(Unlock::Menus);
  if (UtilFunction::CheckGame_StageClear(stage, byToast)) return Screens::PopUp(chatPopup);
  UtilFunction::LogFormat("{0}::OnButtonChat(), return CheckGame_StageClear nOpenStageIndex={1}",
                          {object->Name(), stage});
}

void UIChatMsg::Describe(Fields& f) {
  FIELDS(f, _screenChat, _pos, _text, _BG, _durationTime, _fadeTime);
  CALLS(f, OnButtonChat, OnCloseButton);
}
