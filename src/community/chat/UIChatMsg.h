#pragma once

#include <cstdint>
#include <string>

#include "ui/overlays/Overlay.h"

class Image;
class Text;
struct UserChatData;

/// The ticker: the chat's newest line, for a few seconds above every screen. A new line replaces the one that shows.
class UIChatMsg : public Overlay<UIChatMsg> {
 public:
  /// Duration 0: the usual one.
  void ShowChatMsg(const UserChatData& message, float duration, float posY);
  /// The lobby stands: the chat may log in.
  void ShowChatIcon();
  void HideChatIcon();
  void OnCloseButton() { HideChatIcon(); }
  bool IsShowingChatMsg() const;
  /// Opens the chat, or closes it.
  void OnButtonChat();

  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  bool TakesTurn(const UserChatData& message, float duration);
  Routine showChatMsgTime(std::string text, float duration);

  Ref<Object> _screenChat, _pos;
  Ref<Text> _text;
  Ref<Image> _BG;
  float _durationTime = 5, _fadeTime = 0.1f;
  std::int32_t Show_LastGuildMessageTime = 0;  // server time until which the guild's line stays
};
