#pragma once

#include <string>
#include <string_view>

#include "engine/Component.h"

/// One playing sound. Destroying its object ends it.
class SoundObject : public Component {
 public:
  void Pause();
  void Resume();
  void Stop();
  bool IsPlaying() const;  // true again after going on
  float ClipLength() const;
  void Describe(Fields& f) override;
  void OnMotion() override;
  void OnDestroy() override;
  std::string id;

 private:
  friend class SoundPlayer;
  int channel_ = -1;
  float length_ = 0, position_ = 0;
  bool paused_ = false, music_ = false;
};

/// Music and effects of the sound catalogue. Unknown or empty names are silence. Headless gives the same answers.
namespace Sound {
SoundObject* PlayMusic(std::string_view name, Object* anchor = nullptr, float volume = 1, float delay = 0,
                       float start = 0);
SoundObject* Play(std::string_view id, Object* anchor = nullptr, float volume = 1);
void Stop(std::string_view id);
void StopAll();
void StopMusic();
bool Has(std::string_view id);
float GlobalVolume();
void SetGlobalVolume(float volume);
float CategoryVolume(std::string_view category);
void SetCategoryVolume(std::string_view category, float volume);
}  // namespace Sound
