#pragma once

#include "engine/objects/Component.h"

class Canvas;

/// The root of all overlays, above every screen, with two layers for them and three covers that screens switch.
class GameUI_Notice : public Component {
 public:
  /// Made when missing; none while the application is shutting down.
  static GameUI_Notice* Instance();
  static GameUI_Notice* Existing() { return s_manager; }  // for those who only take a cover away
  void FindObjects();
  void EnableBlackBG(bool isEnable);
  void EnableTutorialBlackBG(bool isEnable);
  void EnableEmptyBG(bool isEnable);  // unseen, takes all touches

  Ref<Canvas> canvasNotice;
  Ref<Object> screenNotice;    // tickers, tooltips, notices, tutorial, touches
  Ref<Object> screenFullView;  // waiters

  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> screenBlackBG, screenBlackTutorialBG, screenEmptyBG;
  bool isFindObjects = false;
  static inline Ref<GameUI_Notice> s_manager;
};

/// One of the covers, as long as the routine lasts that has it (see ui/RoutineGuards.h):
///
///   const NoticeCover cover(&GameUI_Notice::EnableEmptyBG);
class NoticeCover {
 public:
  using Switch = void (GameUI_Notice::*)(bool isEnable);
  explicit NoticeCover(Switch cover) : cover_(cover) {
    if (GameUI_Notice* notice = GameUI_Notice::Instance()) (notice->*cover_)(true);
  }
  ~NoticeCover() {
    if (GameUI_Notice* notice = GameUI_Notice::Existing()) (notice->*cover_)(false);
  }
  NoticeCover(const NoticeCover&) = delete;
  NoticeCover& operator=(const NoticeCover&) = delete;

 private:
  Switch cover_;
};
