#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <string>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/device/Sound.h"
#include "engine/objects/App.h"

namespace {
constexpr int channelCount = 32;
constexpr int fadeOut = 800;  // milliseconds, of a tune; one that goes on elsewhere comes as it goes
constexpr int pauseFade = 150;

/// What each channel plays. The chunk only points into the clip's samples.
struct Channel {
  Mix_Chunk chunk;
  std::uint32_t run = 0;
};
Channel channels[channelCount];

/// All is mixed at half its loudness and doubled here, so that many blows at once are rounded instead of cut.
void RoundPeaks(void*, Uint8* stream, int length) {
  auto* samples = reinterpret_cast<std::int16_t*>(stream);
  constexpr float knee = 0.6f;
  for (int i = 0; i < length / 2; ++i) {
    const float value = float(samples[i]) / 16384, size = std::abs(value);
    const float heard = size < knee ? size : knee + (1 - knee) * std::tanh((size - knee) / (1 - knee));
    samples[i] = std::int16_t(std::copysign(heard, value) * 32767);
  }
}

/// The one that was ended last.
struct {
  std::string name;
  float place = 0;
  double endedAt = 0;
} lastTune;

enum class Speaker { NotTried, Open, None };
std::atomic<Speaker> device = Speaker::NotTried;
std::atomic<double> triedFrom = 0;  // by the stopwatch

/// A device that has gone is tried again when a sound server that starts anew is back; one that failed, when the player
/// comes back, who may have switched it on. SDL calls this from the device's thread, too.
int Watch(void*, SDL_Event* event) {
  if (event->type == SDL_AUDIODEVICEREMOVED && event->adevice.which != 0 && !event->adevice.iscapture) {
    triedFrom = Clock::Stopwatch() + 3;
    device = Speaker::NotTried;
  } else if (event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_FOCUS_GAINED &&
             device == Speaker::None) {
    device = Speaker::NotTried;
  }
  return 0;
}

bool IsOpen() { return device == Speaker::Open && SDL_WasInit(SDL_INIT_AUDIO); }

/// Tried once: what fails at the first sound fails at the next, unless Watch has noticed something.
bool Open() {
  if (!App::Playing() || App::StartedWith().headless || App::StartedWith().quiet) return false;
  if (device != Speaker::NotTried || Clock::Stopwatch() < triedFrom) return IsOpen();
  // Already now, for Watch may take it back at any time.
  device = Speaker::Open;
  if (SDL_WasInit(SDL_INIT_AUDIO)) {  // the one that has gone
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    for (Channel& channel : channels) ++channel.run;
  }
  static bool isWatched = false;
  if (!std::exchange(isWatched, true)) SDL_AddEventWatch(Watch, nullptr);
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || Mix_OpenAudioDevice(44100, AUDIO_S16SYS, 2, 1024, nullptr, 0) != 0) {
    Log::Warning(std::string("no sound: ") + SDL_GetError());
    device = Speaker::None;
    return false;
  }
  Mix_AllocateChannels(channelCount);
  Mix_SetPostMix(RoundPeaks, nullptr);
  return true;
}

/// What is muted, or began within the last piece the device asked for, can't fade: the mixer would let it play on, a
/// loop for ever.
void End(int channel, int fade) {
  if (!Mix_FadeOutChannel(channel, fade)) Mix_HaltChannel(channel);
}
}  // namespace

int PlayingSound::Channel() const {
  return IsOpen() && channel_ >= 0 && channels[channel_].run == run_ ? channel_ : -1;
}

bool PlayingSound::IsTune() const { return loops_ && clip_ && clip_->Length() > 3; }

float PlayingSound::Place() const {
  const double played = (paused_ ? pausedAt_ : Clock::RealTime()) - began_;
  return float(std::fmod(std::max(0.0, played) + double(start_), double(clip_->Length())));
}

void PlayingSound::Begin(SoundClip* clip, bool loops, float volume, float delay, float start) {
  Stop();
  if (!clip) return;
  // A tune that was ended a moment ago, by a screen that wants the same, goes on.
  if (loops && start == 0 && clip->Name() == lastTune.name && Clock::RealTime() < lastTune.endedAt + 2)
    start = std::fmod(lastTune.place + float(Clock::RealTime() - lastTune.endedAt), clip->Length());
  clip_ = clip;
  loops_ = loops;
  start_ = std::clamp(start, 0.0f, clip->Length());
  if (loops && start_ > clip->Length() - 0.2f) start_ = 0;
  began_ = Clock::RealTime() + std::max(0.0f, delay);
  playing_ = true;
  paused_ = heard_ = false;
  volume_ = volume;
  Update();
}

void PlayingSound::Update() {
  if (heard_ && playing_ && !paused_ && IsTune() && Open() && Channel() < 0) {  // the device is another one
    start_ = Place();
    began_ = Clock::RealTime();
    heard_ = false;
  }
  // A fade ends at the loudness that was set before it.
  if (heard_ && IsTune() && Channel() >= 0 && Mix_FadingChannel(channel_) == MIX_NO_FADING) SetVolume(volume_);
  if (heard_ || paused_ || !playing_ || !clip_ || Clock::RealTime() < began_) return;
  const bool open = Open();
  const std::vector<std::int16_t>* const made = open ? clip_->Samples() : nullptr;
  heard_ = !open || made;
  if (!made) return;
  const std::vector<std::int16_t>& samples = *made;
  const std::size_t from = std::size_t(start_ * 44100) * 2;
  if (from >= samples.size()) return;
  channel_ = -1;
  for (int i = 0; i < channelCount && channel_ < 0; ++i)
    if (!Mix_Playing(i)) channel_ = i;
  if (channel_ < 0) return;  // more at once than anybody could tell apart
  auto& channel = channels[channel_];
  run_ = ++channel.run;
  auto* bytes = reinterpret_cast<Uint8*>(const_cast<std::int16_t*>(samples.data() + from));
  channel.chunk = {0, bytes, Uint32((samples.size() - from) * 2), MIX_MAX_VOLUME / 2};
  Mix_Volume(channel_, int(volume_ * MIX_MAX_VOLUME));
  if (IsTune()) {
    began_ = Clock::RealTime();  // it took a while to make: who goes on with it needs the beat that is heard
    Mix_FadeInChannel(channel_, &channel.chunk, -1, start_ > 0 ? fadeOut : 400);
  } else {
    Mix_PlayChannel(channel_, &channel.chunk, loops_ ? -1 : 0);
  }
  if (loops_) {  // it may begin in its middle, and goes round as a whole: the mixer looks at the chunk when that is
                 // over
    channel.chunk.abuf = reinterpret_cast<Uint8*>(const_cast<std::int16_t*>(samples.data()));
    channel.chunk.alen = Uint32(samples.size() * 2);
  }
}

void PlayingSound::Pause() {
  if (!playing_ || paused_) return;
  paused_ = true;
  pausedAt_ = Clock::RealTime();
  if (Channel() < 0) return;
  if (!IsTune()) return Mix_Pause(channel_);
  End(channel_, pauseFade);  // cut in the middle of a wave it would click
  channel_ = -1;
}

void PlayingSound::Resume() {
  if (!playing_ || !paused_) return;
  if (IsTune() && heard_) {  // comes back as it went
    start_ = Place();
    began_ = Clock::RealTime();
    paused_ = heard_ = false;
    return Update();
  }
  paused_ = false;
  began_ += Clock::RealTime() - pausedAt_;
  if (Channel() >= 0) Mix_Resume(channel_);
}

void PlayingSound::Stop() {
  if (playing_ && IsTune()) lastTune = {clip_->Name(), Place(), Clock::RealTime()};
  // The click that closes a screen is heard, though the screen stops all sounds in that moment.
  const bool isClick = !loops_ && Clock::RealTime() <= began_;
  if (playing_ && !isClick && Channel() >= 0 && Mix_Playing(channel_)) {
    if (paused_)
      Mix_HaltChannel(channel_);
    else
      End(channel_, IsTune() ? fadeOut : loops_ ? 50 : std::clamp(int(Length() * 250), 50, 400));
  }
  playing_ = paused_ = false;
  channel_ = -1;
}

void PlayingSound::SetVolume(float volume) {
  volume_ = volume;
  if (Channel() >= 0) Mix_Volume(channel_, int(volume_ * MIX_MAX_VOLUME));
}

bool PlayingSound::Ended() const {
  if (!playing_ || !clip_) return true;
  if (paused_ || loops_ || Clock::RealTime() < began_ + double(clip_->Length() - start_)) return false;
  return Channel() < 0 || !Mix_Playing(channel_);  // the device begins later than the clock
}

bool PlayingSound::JustBegan() const { return playing_ && Clock::RealTime() < began_ + 0.04; }

bool PlayingSound::IsPlaying() const { return !paused_ && !Ended(); }

void PlayingSound::PauseAll(bool paused) {
  static std::vector<int> silenced;  // what was paused before stays so
  if (!IsOpen()) return;
  for (int i = 0; paused && i < channelCount; ++i)
    if (Mix_Playing(i) && !Mix_Paused(i)) silenced.push_back(i);
  for (const int channel : silenced) paused ? Mix_Pause(channel) : Mix_Resume(channel);
  if (!paused) silenced.clear();
}
