#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

class Animator;
class Image;
class Slider;
class Text;
class UITouchSlider;

/// The power-saving screen: after a while without a touch a black screen slides over everything, the sound is off and
/// the frame rate low. Sliding the slider to its end wakes it; in a battle it tells what goes on.
class UISleepBlack : public Component {
 public:
  enum class AnimType { NO_ANIM = 0, SHOW = 1, HIDE = 2 };
  /// Takes over the player's settings; the idle time begins anew.
  void Set_SleepMode();
  void SetBlackScreen(bool isBack, bool isDirect);  // sleep or wake; `isDirect` without the slide
  bool IsShowingWaiter() const;
  void Slider_OnChange(Slider* sleepSlider);
  void OnValueChange_SleepSlider();

  void OnCreate() override;
  void OnDestroy() override;
  void OnFrame() override;
  void OnApplicationPause(bool paused) override;
  void Describe(Fields& f) override;

 private:
  bool IsTimeToSleep();
  void FallAsleep();
  void WakeUp();
  Routine Slide(AnimType type);
  Routine Animate(AnimType type);
  void EndSlide(AnimType type);
  void SetSceenMenuName(bool isInit);
  std::string BattleText();
  Slider* WakeSlider() const;

  Ref<Object> blackPanel, m_AniRectTrans;
  Ref<Animator>
      animator_sleep;  // moves it by the triggers UITouchEffect_Start and UITouchEffect_End; none: a plain slide
  Ref<UITouchSlider> touchSlider;
  Ref<Slider> sleep_Slider;  // instead of it, a plain one
  Ref<Text> screenText, repeatText;
  std::vector<Ref<Image>> listSleepmodeLogo;
  float check_sliderValue = 0.8f, m_MaxAniTime = 1;

  std::int32_t sleepmodeType = 0, sleepmodeTime = 0;  // 0 off, 1 everywhere, 2 never in a battle; seconds
  std::int32_t config_power_saving_mode = -1, config_power_saving_framerate = -1;
  float fTouchTime = 0, fTime_SleepUpdate = 0;
  bool isSlowed_ = false;  // the frame rate
  float volumeAwake_ = 1;
  bool isSleepEnable = false, isSleepUpdate_GamePlayer = false, isSleep_GameRepeat = false;
  AnimType m_State = AnimType::NO_ANIM;
  RoutineHandle sliding_;
};
