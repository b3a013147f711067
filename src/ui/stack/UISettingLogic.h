#pragma once

#include <string>

/// Brings the device's settings into force: frame rate, quality, resolution, volumes. Also knows the screen's shape.
class UISettingLogic {
 public:
  static UISettingLogic* Instance();
  static constexpr int constHeight_Normal = 640, constHeight_Wide = 670, constWidth_Normal = 1138;
  static constexpr float screenWide = 1.78f;

  void Init();
  /// Width ÷ height. A change since the last call raises the event hub's canvas update.
  float GetScreenRatio();
  int GetScreenHeight();                                         // the reference height, whatever the screen
  int GetNotification() const;                                   // uncalled
  const std::string& DeviceName() const { return _DeviceName; }  // the first word of the model

  void ApplyFrameRate();
  /// Until 0 is given, frames come no faster, whatever the settings say.
  void LimitFrameRate(int most);
  void ApplyGraphicQuaility();
  void ApplyShaderLOD(bool isBattle);
  int ShaderLOD() const { return shaderLOD_; }  // 100 plain, 200, 300 everything
  /// Draws a larger screen at the reference height. False: it is not larger.
  bool SetResolution(int quality);
  /// 0 to 1 each; all at 0 switch the sound off. Whoever sets them also stores them.
  void SetSoundVolume(float volBGM, float volEFX, float volVoice);
  static void SetSoundGlobal(int onOff);

 private:
  UISettingLogic() = default;
  void Refresh();
  int _befroreScreenWidth = constWidth_Normal, _befroreScreenHeight = constHeight_Normal;  // seen last
  float screenRatio = 1.7f;
  std::string _DeviceName;
  bool isFindObjects = false;
  int shaderLOD_ = 100;
  int mostFrames_ = 0;  // a second; 0: no limit
};
