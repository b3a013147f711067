#pragma once

#include <cstdint>
#include <vector>

#include "core/settings/PlayerPrefManager.h"
#include "ui/lists/TabPageBase.h"

class Button;
class Slider;
class Text;
class Toggle;

/// Sound, pictures and power saving of this device; language and time zone of the account. A row of toggles stands for
/// a number: the place of the one that is on.
class KxGameScreen_Option_Setting : public TabPageBase {
 public:
  void OnSlider_BGM(float volume);
  void OnSlider_EFX(float volume);
  void OnSlider_Voice(float volume);
  void OnButton_Quality();
  void OnButton_FrameRate();
  void OnButton_SleepMode_Type();
  void OnButton_SleepMode_Time();
  void OnButton_RaidAni_Type();
  void OnButton_Language();
  void OnButton_TimeZone();
  void OnButton_VoicePack();
  void OnButton_Push();
  void OnButton_Resign();

  void DrawItem() override;
  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  using Toggles = std::vector<Ref<Toggle>>;
  void DrawVoicePack();
  void DrawSleepMode();
  void SleepModeChanged();

  Ref<Slider> m_BGMSlider, m_EFXSlider, m_VoiceSlider;
  Toggles m_Quality, m_FrameRate, m_SleepMode_Type, m_SleepMode_Time, m_RaidAni_Type;
  Ref<Object> m_SleepModePanel, m_SleepTimePanel, m_VoicePackPanel, m_VoiceVolumePanel;
  Ref<Text> m_TimeZone, m_Language, m_ButtonText_VoicePack;
};
