#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/device/Sound.h"
#include "engine/objects/App.h"

namespace {
constexpr int channelCount = 32;

/// What each channel plays. The chunk only points into the clip's samples.
struct Channel {
  Mix_Chunk chunk;
  std::uint32_t run = 0;
};
Channel channels[channelCount];

enum class Speaker { NotTried, Open, None } device = Speaker::NotTried;

bool IsOpen() { return device == Speaker::Open && SDL_WasInit(SDL_INIT_AUDIO); }

/// Tried once: what fails at the first sound fails at the next.
bool Open() {
  if (!App::Playing() || App::StartedWith().headless || App::StartedWith().quiet) return false;
  if (device != Speaker::NotTried) return IsOpen();
  device = Speaker::None;
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || Mix_OpenAudioDevice(44100, AUDIO_S16SYS, 2, 1024, nullptr, 0) != 0) {
    Log::Warning(std::string("no sound: ") + SDL_GetError());
    return false;
  }
  Mix_AllocateChannels(channelCount);
  device = Speaker::Open;
  return true;
}
}  // namespace

int PlayingSound::Channel() const {
  return IsOpen() && channel_ >= 0 && channels[channel_].run == run_ ? channel_ : -1;
}

void PlayingSound::Begin(SoundClip* clip, bool loops, float volume, float delay, float start) {
  Stop();
  if (!clip) return;
  clip_ = clip;
  loops_ = loops;
  start_ = std::clamp(start, 0.0f, clip->Length());
  began_ = Clock::RealTime() + std::max(0.0f, delay);
  playing_ = true;
  paused_ = heard_ = false;
  volume_ = volume;
  Update();
}

void PlayingSound::Update() {
  if (heard_ || paused_ || !playing_ || !clip_ || Clock::RealTime() < began_) return;
  heard_ = true;
  if (!Open()) return;
  const std::vector<std::int16_t>& samples = clip_->Samples();
  const std::size_t from = std::size_t(start_ * 44100) * 2;
  if (from >= samples.size()) return;
  channel_ = -1;
  for (int i = 0; i < channelCount && channel_ < 0; ++i)
    if (!Mix_Playing(i)) channel_ = i;
  if (channel_ < 0) return;  // more at once than anybody could tell apart
  auto& channel = channels[channel_];
  run_ = ++channel.run;
  auto* bytes = reinterpret_cast<Uint8*>(const_cast<std::int16_t*>(samples.data() + from));
  channel.chunk = {0, bytes, Uint32((samples.size() - from) * 2), MIX_MAX_VOLUME};
  Mix_Volume(channel_, int(volume_ * MIX_MAX_VOLUME));
  Mix_PlayChannel(channel_, &channel.chunk, loops_ ? -1 : 0);
}

void PlayingSound::Pause() {
  if (!playing_ || paused_) return;
  paused_ = true;
  pausedAt_ = Clock::RealTime();
  if (Channel() >= 0) Mix_Pause(channel_);
}

void PlayingSound::Resume() {
  if (!playing_ || !paused_) return;
  paused_ = false;
  began_ += Clock::RealTime() - pausedAt_;
  if (Channel() >= 0) Mix_Resume(channel_);
}

void PlayingSound::Stop() {
  if (playing_ && Channel() >= 0) Mix_HaltChannel(channel_);
  playing_ = paused_ = false;
  channel_ = -1;
}

void PlayingSound::SetVolume(float volume) {
  volume_ = volume;
  if (Channel() >= 0) Mix_Volume(channel_, int(volume_ * MIX_MAX_VOLUME));
}

bool PlayingSound::Ended() const {
  if (!playing_ || !clip_) return true;
  return !paused_ && !loops_ && Clock::RealTime() >= began_ + double(clip_->Length() - start_);
}

bool PlayingSound::IsPlaying() const { return !paused_ && !Ended(); }
