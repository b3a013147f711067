#pragma once

#include "ui/stack/RvuGUIBaseAnimation.h"

/// What the motions share that cover the whole picture while their scene settles. Each scene holds the cover by its
/// name: from its activation on, when it will move, until its motion ends or it is hidden.
class RvuGUICoverAnimation : public RvuGUIBaseAnimation {
 public:
  void Reset(AnimType animType) override;
  float TimeShow() override { return Duration(); }
  float TimeHide() override { return Duration(); }
  float TimeShowBack() override { return Duration(); }
  float TimeHideBack() override { return Duration(); }
  void PlayShow() override { Play(AnimType::SHOW); }
  void PlayHide() override { Play(AnimType::HIDE); }
  void PlayShowBack() override { Play(AnimType::SHOW_BACK); }
  void PlayHideBack() override { Play(AnimType::HIDE_BACK); }
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

 protected:
  static constexpr float coveredSeconds = 0.1f, fadeSeconds = 0.5f;
  static bool IsShow(AnimType animType) { return animType == AnimType::SHOW || animType == AnimType::SHOW_BACK; }
  static float SecondsSince(double realTime);
  virtual bool IsFadeUsable() const = 0;  // there is a cover, and this motion may use it
  virtual void Play(AnimType animType);
  virtual void FindObjects();
  virtual void ReleaseFade();
  float Duration() const { return IsFadeUsable() ? 0.01f : COMMON_TIME; }

  std::string strSceneName;
  bool isAddScreen = false;  // has taken the cover, or must not take it when it is enabled
  bool isFindObjects = false;
  AnimType m_StateReset = AnimType::SHOW;
};
