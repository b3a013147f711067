#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <numbers>

#include "engine/assets/AssetReader.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Sound.h"

// A tone: a shape (sine, square, soft, noise), then notes "pitch:seconds" or "pitch:seconds:volume". A pitch is a
// number of hertz, a note like C5 or F#4, "-" for a rest, or two of them with ">" for a glide. "silence 1.2" is
// a sound that nobody hears.

namespace {
constexpr int rate = 44100;

struct Note {
  float from = 0, to = 0, seconds = 0, volume = 1;  // hertz; 0: a rest
};
enum class Shape { Sine, Square, Soft, Noise, Silence };

std::string_view NextWord(std::string_view& text) {
  text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n"), text.size()));
  const std::string_view word = text.substr(0, text.find_first_of(" \t\r\n"));
  text.remove_prefix(word.size());
  return word;
}

bool ParsePitch(std::string_view text, float& out) {
  if (text == "-") {
    out = 0;
    return true;
  }
  if (ParseFloat(text, out)) return out >= 0 && out <= 20000;
  constexpr std::string_view names = "C D EF G A B";
  const std::size_t half = text.empty() ? names.npos : names.find(text[0]);
  if (half == names.npos || text[0] == ' ') return false;
  text.remove_prefix(1);
  const bool sharp = text.starts_with('#');
  if (sharp) text.remove_prefix(1);
  if (text.size() != 1 || text[0] < '0' || text[0] > '8') return false;
  out = 440 * std::exp2((float(half) + float(sharp) - 9) / 12 + float(text[0] - '4'));
  return true;
}

bool ParseNote(std::string_view text, Note& note) {
  const std::size_t colon = text.find(':');
  if (colon == text.npos) return false;
  std::string_view pitch = text.substr(0, colon), length = text.substr(colon + 1), volume;
  if (const std::size_t next = length.find(':'); next != length.npos) {
    volume = length.substr(next + 1);
    length = length.substr(0, next);
    if (!ParseFloat(volume, note.volume) || !(note.volume >= 0 && note.volume <= 1)) return false;
  }
  const std::size_t glide = pitch.find('>');
  return ParsePitch(pitch.substr(0, glide), note.from) &&
         (glide == pitch.npos ? (note.to = note.from, true) : ParsePitch(pitch.substr(glide + 1), note.to)) &&
         ParseFloat(length, note.seconds) && note.seconds > 0 && note.seconds <= 60;
}

bool ParseTones(std::string_view text, Shape& shape, std::vector<Note>& notes) {
  const std::string_view word = NextWord(text);
  if (word == "silence") {
    shape = Shape::Silence;
    Note rest;
    if (!ParseFloat(NextWord(text), rest.seconds) || !(rest.seconds >= 0 && rest.seconds <= 600)) return false;
    notes.push_back(rest);
    return NextWord(text).empty();
  }
  if (word == "sine")
    shape = Shape::Sine;
  else if (word == "square")
    shape = Shape::Square;
  else if (word == "soft")
    shape = Shape::Soft;
  else if (word == "noise")
    shape = Shape::Noise;
  else
    return false;
  for (std::string_view next = NextWord(text); !next.empty(); next = NextWord(text)) {
    Note note;
    if (!ParseNote(next, note)) return false;
    notes.push_back(note);
  }
  return !notes.empty();
}

float Wave(Shape shape, float phase, std::uint32_t& noise) {  // phase 0..1
  switch (shape) {
    case Shape::Sine: return std::sin(phase * 2 * std::numbers::pi_v<float>);
    case Shape::Square: return phase < 0.5f ? 0.5f : -0.5f;
    case Shape::Soft: return phase < 0.5f ? 4 * phase - 1 : 3 - 4 * phase;
    case Shape::Noise: noise = noise * 1664525u + 1013904223u; return float(noise >> 8) / 8388608.0f - 1;
    case Shape::Silence: return 0;
  }
  return 0;
}

void Synthesize(Shape shape, const std::vector<Note>& notes, std::vector<std::int16_t>& samples) {
  std::uint32_t noise = 1;
  float phase = 0;
  for (const Note& note : notes) {
    const int count = int(note.seconds * rate);
    for (int i = 0; i < count; ++i) {
      const float t = float(i) / float(count), pitch = note.from + (note.to - note.from) * t;
      phase += pitch / rate;
      phase -= std::floor(phase);
      // A short rise and a long fall: no clicks between the notes.
      const float loudness = std::min(1.0f, float(i) / 200) * std::min(1.0f, float(count - i) / 400) * (1 - 0.7f * t);
      const float value = note.from > 0 ? Wave(shape, phase, noise) * loudness * note.volume * 0.4f : 0;
      const auto sample = std::int16_t(value * 32767);
      samples.insert(samples.end(), {sample, sample});
    }
  }
}
}  // namespace

SoundClip* SoundClip::FromTones(std::string_view tones) {
  Shape shape;
  std::vector<Note> notes;
  if (!ParseTones(tones, shape, notes)) return nullptr;
  auto clip = std::make_unique<SoundClip>();
  for (const Note& note : notes) clip->length_ += note.seconds;
  if (shape != Shape::Silence) clip->tones_ = tones;
  return clip.release();
}

const std::vector<std::int16_t>& SoundClip::Samples() {
  Shape shape;
  std::vector<Note> notes;
  if (samples_.empty() && !tones_.empty() && ParseTones(tones_, shape, notes)) Synthesize(shape, notes, samples_);
  return samples_;
}

SoundClip* SoundClip::FromWav(std::string_view file, const std::string& name) {
  SDL_AudioSpec spec;
  Uint8* bytes = nullptr;
  Uint32 count = 0;
  if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1, &spec, &bytes, &count)) {
    Log::Error("sound " + name + " can't be read: " + SDL_GetError());
    return nullptr;
  }
  const std::unique_ptr<Uint8, void (*)(Uint8*)> hold(bytes, SDL_FreeWAV);
  const std::unique_ptr<SDL_AudioStream, void (*)(SDL_AudioStream*)> stream(
      SDL_NewAudioStream(spec.format, spec.channels, spec.freq, AUDIO_S16SYS, 2, rate), SDL_FreeAudioStream);
  if (!stream || SDL_AudioStreamPut(stream.get(), bytes, int(count)) != 0 || SDL_AudioStreamFlush(stream.get()) != 0) {
    Log::Error("sound " + name + " can't be converted: " + SDL_GetError());
    return nullptr;
  }
  auto clip = std::make_unique<SoundClip>();
  clip->samples_.resize(std::size_t(SDL_AudioStreamAvailable(stream.get())) / 2);
  const int got = SDL_AudioStreamGet(stream.get(), clip->samples_.data(), int(clip->samples_.size() * 2));
  clip->samples_.resize(std::size_t(std::max(got, 0)) / 2);
  clip->length_ = float(clip->samples_.size() / 2) / rate;
  clip->SetName(name);
  return clip.release();
}

SoundClip::~SoundClip() {
  if (!samples_.empty() && Mix_QuerySpec(nullptr, nullptr, nullptr)) {
    const auto* from = reinterpret_cast<const Uint8*>(samples_.data());
    for (int channel = 0; channel < Mix_AllocateChannels(-1); ++channel) {
      const Mix_Chunk* chunk = Mix_GetChunk(channel);
      if (Mix_Playing(channel) && chunk && chunk->abuf >= from && chunk->abuf < from + samples_.size() * 2)
        Mix_HaltChannel(channel);
    }
  }
}

static const AssetReader readSound(typeid(SoundClip), {".tone", ".wav"},
                                   [](std::string_view bytes, const std::string& name) -> Thing* {
                                     if (bytes.starts_with("RIFF")) return SoundClip::FromWav(bytes, name);
                                     SoundClip* clip = SoundClip::FromTones(bytes);
                                     if (clip)
                                       clip->SetName(name);
                                     else
                                       Log::Error("sound " + name + " is neither a tone nor a WAV file");
                                     return clip;
                                   });
