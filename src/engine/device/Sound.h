#pragma once

#include <cstdint>
#include <future>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/objects/Component.h"

/// Recorded or generated sound. Its length is known without a device.
class SoundClip final : public Asset {
 public:
  float Length() const { return length_; }
  std::size_t Bytes() const override { return samples_.size() * 2; }
  /// "sine 880:0.05 1320:0.1", see content/sounds.txt. Null when the text is no tone.
  static SoundClip* FromTones(std::string_view tones);
  /// A WAV file's bytes; null and a log line when damaged.
  static SoundClip* FromWav(std::string_view file, const std::string& name);
  ~SoundClip() override;

 private:
  friend class PlayingSound;
  /// Stereo, 44100 a second. Tones are made when first heard; null while a long one is on its way.
  const std::vector<std::int16_t>* Samples();
  std::vector<int> Channels() const;  // that play it
  void KeepTune();
  std::string tones_;
  std::vector<std::int16_t> samples_;
  float length_ = 0;
  std::future<std::vector<std::int16_t>> making_;
};

/// One run of a clip. The device is opened by the first that is heard; without one, headless or quiet, it answers all
/// the same, by the clock.
class PlayingSound {
 public:
  void Begin(SoundClip* clip, bool loops, float volume, float delay = 0, float start = 0);
  void Pause();
  void Resume();
  void Stop();  // softly
  bool JustBegan() const;
  void SetVolume(float volume);  // 0..1 as heard
  bool IsPlaying() const;        // also while it waits for its delay; not while paused
  bool Ended() const;
  float Place() const;  // seconds from the clip's beginning
  void Update();        // begins when the delay is over
  float Length() const { return clip_ ? clip_->Length() : 0; }
  static void PauseAll(bool paused);  // while the game stands still, minimised or in the background

 private:
  bool IsTune() const;  // music, not steps
  int Channel() const;  // -1: none, or taken by another sound since
  Ref<SoundClip> clip_;
  double began_ = 0, pausedAt_ = 0;  // real time
  float volume_ = 1, start_ = 0;
  int channel_ = -1;
  std::uint32_t run_ = 0;  // of the channel
  bool loops_ = false, playing_ = false, paused_ = false, heard_ = false;
};

/// One playing sound of the catalogue. Destroying its object ends it; the object goes when the sound has ended.
class SoundObject : public Component {
 public:
  void Pause();
  void Resume();
  void Stop();
  bool IsPlaying() const;  // true again after going on
  float ClipLength() const;
  void Describe(Fields& f) override;
  void OnDestroy() override;
  std::string id;

 private:
  friend class SoundPlayer;
  PlayingSound sound_;
  std::string category_;
  float volume_ = 1;
  bool music_ = false;
};

/// Plays a clip of its own, without the catalogue.
class AudioSource : public Component {
 public:
  Ref<SoundClip> clip;
  bool loops = false;
  float Volume() const { return volume_; }
  void SetVolume(float volume);
  void Play();
  void PlayOnce(SoundClip* other);  // over what plays, once
  void Stop();
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  PlayingSound sound_, once_;
  float volume_ = 1;
  bool automatic_ = false;  // plays when shown
};

/// Who hears the voices: without an active one they stay silent.
class AudioListener : public Component {};

/// Sounds that the catalogue has as long as this lives, from a file like content/sounds.txt: voices of a language,
/// which may have been downloaded.
class SoundList : public Component {
 public:
  std::string file;
  void OnCreate() override;
  void OnDestroy() override;
  void Describe(Fields& f) override;
};

/// Music, effects and voices of the sound catalogue, content/sounds.txt. Unknown or empty names are silence: no object.
/// Without a device all answers are the same.
namespace Sound {
/// Takes the place of the music before.
SoundObject* PlayMusic(std::string_view name, Object* anchor = nullptr, float volume = 1, float delay = 0,
                       float start = 0);
SoundObject* Music();  // what plays now, also paused
SoundObject* Play(std::string_view id, Object* anchor = nullptr, float volume = 1);
/// A voice out of battle cuts off the last such one; those in battle overlap.
SoundObject* PlayVoice(std::string_view id, bool inBattle);
void StopVoice();  // that out of battle
void Stop(std::string_view id);
void StopAll();  // effects and voices
void StopMusic();
bool Has(std::string_view id);
float GlobalVolume();
void SetGlobalVolume(float volume);
float CategoryVolume(std::string_view category);
void SetCategoryVolume(std::string_view category, float volume);
}  // namespace Sound
