/*
 * Applies the stored settings to device, application and sound, and keeps track of the screen's
 * size. Init records the size once; Refresh compares it with the present one and tells the event
 * hub about a change. The frame rate combines the player's setting with a limit that can be set
 * from outside, and is worked out again whenever either is applied.
 */
#include "ui/stack/UISettingLogic.h"

#include <algorithm>

#include "core/Upward.h"
#include "core/UtilEventManager.h"
#include "core/log/Trace.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/device/Sound.h"
#include "engine/objects/App.h"
#include "ui/stack/RvSceneManager.h"

UISettingLogic* UISettingLogic::Instance() {
  // Never deleted, so it can still be reached while other static objects are being destroyed.
  static auto* const instance = new UISettingLogic;
  return instance;
}

void UISettingLogic::Init() {
  if (isFindObjects) return;
  isFindObjects = true;
  _befroreScreenWidth = Device::ScreenWidth();
  _befroreScreenHeight = Device::ScreenHeight();
  screenRatio = static_cast<float>(_befroreScreenWidth) / static_cast<float>(_befroreScreenHeight);
  const std::string model = Device::Model();
  // Without a space, find returns npos and substr takes the whole model name.
  _DeviceName = model.substr(0, model.find(' '));
}

void UISettingLogic::Refresh() {
  // Done first, so that the first call compares with real sizes instead of the defaults and raises
  // no event.
  Init();
  const int width = Device::ScreenWidth(), height = Device::ScreenHeight();
  if (width == _befroreScreenWidth && height == _befroreScreenHeight) return;
  _befroreScreenWidth = width;  // first: who hears the event asks again
  _befroreScreenHeight = height;
  screenRatio = static_cast<float>(width) / static_cast<float>(height);
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckCanvasUpdate();
}

float UISettingLogic::GetScreenRatio() {
  Refresh();
  return screenRatio;
}
int UISettingLogic::GetScreenHeight() {
  Refresh();
  return constHeight_Normal;
}
int UISettingLogic::GetNotification() const { return PlayerPrefManager::Instance()->Setting_Notification(); }

void UISettingLogic::ApplyFrameRate() {
  const int setting = PlayerPrefManager::Instance()->Setting_FrameRate(), before = App::TargetFrameRate();
  constexpr int rates[] = {30, 40, 60};
  // Setting 2 with a limit of 30 gives min(60, 30) = 30; without a limit it gives 60. A setting
  // outside 0 to 2 leaves the target rate as it is.
  if (setting >= 0 && setting <= 2)
    App::SetTargetFrameRate(mostFrames_ > 0 ? std::min(rates[setting], mostFrames_) : rates[setting]);
  Trace(
      "UISettingLogic::ApplyFrameRate(), before={0}, targetFrameRate={1}, Setting_FrameRate={2}, vSyncCount={3}, "
      "fixedDeltaTime={4}",
      before, App::TargetFrameRate(), setting, App::VSyncCount(), Clock::fixedStep);
}

void UISettingLogic::LimitFrameRate(int most) {
  mostFrames_ = most;
  // Applied at once; a limit of 0 thus brings back the rate of the player's setting.
  ApplyFrameRate();
}

void UISettingLogic::ApplyGraphicQuaility() {
  Device::SetQualityLevel(PlayerPrefManager::Instance()->Setting_GraphicQuality());
}

void UISettingLogic::ApplyShaderLOD(bool isBattle) {
  const int quality = PlayerPrefManager::Instance()->Setting_GraphicQuality();
  // Outside battle it is 100 whatever the quality; in battle, quality 2 gives 300, 1 gives 200 and
  // the rest 100.
  shaderLOD_ = !isBattle ? 100 : quality == 2 ? 300 : quality == 1 ? 200 : 100;
}

bool UISettingLogic::SetResolution(int /*quality*/) {
  Init();
  const int width = Device::ScreenWidth(), height = Device::ScreenHeight();
  // A square screen counts as upright and is not reduced.
  const bool isUpright = height >= width, isLarger = !isUpright && height > constHeight_Normal;
  // Brings screenRatio up to date for the width below; an upright size is not taken over here.
  if (!isUpright) Refresh();
  if (isLarger) {
    Device::SetFullScreen(true);
    // A screen of 1920 by 1080 has the ratio 1.778 and becomes 1137 by 640, the fraction being cut
    // off.
    Device::SetScreenSize(static_cast<int>(screenRatio * constHeight_Normal), constHeight_Normal);
  }
  App::SetVSyncCount(0);
  ApplyFrameRate();
  return isLarger;
}

void UISettingLogic::SetSoundVolume(float volBGM, float volEFX, float volVoice) {
  UtilFunction::LogFormat("UISettingLogic::SetSoundVolume(), volBGM={0}, volEFX={1}, volVoice={2}",
                          {volBGM, volEFX, volVoice});
  // One volume above zero is enough to keep the sound on.
  const int onOff = volBGM > 0 || volEFX > 0 || volVoice > 0;
  PlayerPrefManager::Instance()->Setting_Sound = onOff;
  SetSoundGlobal(onOff);
  // When switched off, the categories keep their former volumes; the global volume of 0 silences
  // them.
  if (!onOff) return;
  for (const char* music : {"Music", "Music_MaxSize"}) Sound::SetCategoryVolume(music, volBGM);
  for (const char* effects : {"AudioEffectGame01", "AudioEffectHero01"}) Sound::SetCategoryVolume(effects, volEFX);
  Sound::SetCategoryVolume("AudioHeroVoice01", volVoice);
  if (UtilFunction::IsRegion_VoicePack) Sound::SetCategoryVolume("AudioVoice01_jp", volVoice);
}

void UISettingLogic::SetSoundGlobal(int onOff) {
  Sound::SetGlobalVolume(static_cast<float>(onOff));
  if (SoundObject* music = Sound::Music()) onOff == 1 ? music->Resume() : music->Pause();
  UtilFunction::Log(onOff == 1 ? "UnpauseMusic" : "PauseMusic");
  // True means that battle music has been dealt with, so the screen's music must not be started
  // over it.
  if (Upward().PlayBattleMusic()) return;
  if (RvSceneManager* screens = RvSceneManager::Instance()) screens->Audio_PlayMusic("", true);
}
