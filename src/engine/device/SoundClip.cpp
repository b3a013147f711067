#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <cstring>
#include <memory>
#include <numbers>
#include <tuple>
#include <utility>

#include "engine/assets/AssetReader.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Sound.h"

// How tones are written, content/sounds.txt tells.

namespace {
constexpr int heardRate = 44100;

/// What plays the notes. Those with overtones hold or ring, and end softly after their note; the others are made by
/// hand in Play().
struct Instrument {
  std::string_view name;
  std::array<float, 8> overtones;
  float rise, ring, fall;  // seconds: to full loudness, to a third of it (0: holds), from the note's end to silence
  float width;             // how far a second one beside it is out of tune: strings of an orchestra, not a siren
  std::array<float, 3> vowel{};  // hertz that a mouth lets through
};
constexpr Instrument instruments[] = {
    {"sine", {1}, 0, 0, 0, 0},
    {"soft", {}, 0, 0, 0, 0},
    {"square", {}, 0, 0, 0, 0},
    {"noise", {}, 0, 0, 0, 0},
    {"harp", {1, 0.55f, 0.3f, 0.22f, 0.12f, 0.08f, 0.05f}, 0.003f, 0.5f, 0.9f, 0},
    {"bell", {1, 0, 0.1f, 0.45f, 0, 0.2f, 0, 0.1f}, 0.002f, 0.6f, 1.5f, 0.001f},
    {"flute", {1, 0.28f, 0.12f, 0.04f}, 0.05f, 0, 0.12f, 0},
    {"strings", {1, 0.55f, 0.36f, 0.25f, 0.18f, 0.12f, 0.08f, 0.05f}, 0.12f, 0, 0.35f, 0.004f},
    {"horn", {1, 0.85f, 0.6f, 0.4f, 0.24f, 0.14f, 0.08f, 0.04f}, 0.035f, 0, 0.1f, 0.0015f},
    {"bass", {1, 0.6f, 0.25f, 0.12f, 0.05f}, 0.005f, 0.7f, 0.06f, 0},
    {"drum", {}, 0.001f, 0.09f, 0.25f, 0},    // its pitch comes from above
    {"wind", {}, 0, 0, 0, 0},                 // noise around a pitch that comes and goes
    {"snap", {}, 0.0005f, 0.035f, 0.12f, 0},  // noise around a pitch, struck
    {"ah", {}, 0.02f, 0, 0.05f, 0, {730, 1090, 2440}},
    {"eh", {}, 0.02f, 0, 0.05f, 0, {530, 1840, 2480}},
    {"ee", {}, 0.02f, 0, 0.05f, 0, {270, 2290, 3010}},
    {"oh", {}, 0.02f, 0, 0.05f, 0, {570, 840, 2410}},
    {"oo", {}, 0.02f, 0, 0.05f, 0, {300, 870, 2240}},
};

struct Note {
  const Instrument* instrument;
  float start, seconds, from, to, loudness;  // hertz
  int place;                                 // 0: in the middle; the others stand left and right by turns
};
/// Everything a text tells: "hall" adds the echo of a room; in a loop what rings on after the end is heard at the
/// start.
struct Score {
  std::vector<Note> notes;
  float length = 0, beat = 1;  // seconds
  bool loops = false, hall = false;
  int voices = 0, aside = 0;
  /// Samples a second. Tunes have little above 10,000 hertz, and are made in half the time.
  int Rate() const { return length > 15 ? heardRate / 2 : heardRate; }
};

std::string_view NextWord(std::string_view& text) {
  for (;;) {
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n"), text.size()));
    if (!text.starts_with('#')) break;  // a remark
    text.remove_prefix(std::min(text.find('\n'), text.size()));
  }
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

/// One voice: "C4:0.5:0.3 E4! C4,E4,G4:1 -". What a note leaves out is that of the note before.
struct Voice {
  const Instrument* instrument = nullptr;
  float at = 0, seconds = 0, loudness = 1;
  int place = 0;

  bool Add(std::string_view text, Score& score) {
    const float accent = text.ends_with('!') ? 1.8f : 1;
    if (accent > 1) text.remove_suffix(1);
    std::string_view pitches = text.substr(0, text.find(':')), rest = text.substr(pitches.size());
    if (!rest.empty()) {
      rest.remove_prefix(1);
      const std::string_view length = rest.substr(0, rest.find(':'));
      if (!ParseFloat(length, seconds)) return false;
      if (length.size() < rest.size() && !ParseFloat(rest.substr(length.size() + 1), loudness)) return false;
    }
    constexpr std::size_t most = 50000;  // notes; and 600 seconds: lists may have been downloaded
    if (!(seconds > 0 && seconds <= 60 && loudness >= 0 && loudness <= 1)) return false;
    const float lasts = seconds * score.beat;
    if (at + lasts > 600 || score.notes.size() > most) return false;
    while (!pitches.empty()) {
      const std::string_view pitch = pitches.substr(0, pitches.find(','));
      pitches.remove_prefix(std::min(pitch.size() + 1, pitches.size()));
      const std::size_t glide = pitch.find('>');
      Note note{instrument, at, lasts, 0, 0, loudness * accent, place};
      if (!ParsePitch(pitch.substr(0, glide), note.from)) return false;
      note.to = note.from;
      if (glide != pitch.npos && !ParsePitch(pitch.substr(glide + 1), note.to)) return false;
      if (note.from > 0) score.notes.push_back(note);
    }
    at += lasts;
    score.length = std::max(score.length, at);
    return true;
  }
};

/// "(... )x4" plays what is within four times.
bool ParseVoices(std::string_view text, Score& score, Voice& voice, int depth = 0) {
  for (std::string_view word = NextWord(text); !word.empty(); word = NextWord(text)) {
    if (word == "loop" || word == "hall") {
      (word == "loop" ? score.loops : score.hall) = true;
    } else if (word == "beat") {
      if (!ParseFloat(NextWord(text), score.beat) || !(score.beat > 0 && score.beat <= 10)) return false;
    } else if (word == "+") {
      voice = {};
    } else if (word == "(") {
      const std::string_view inner = text;
      int open = 1;
      std::size_t length = 0;
      while (open > 0 && !(word = NextWord(text)).empty()) {
        open += word == "(" ? 1 : word.starts_with(')') ? -1 : 0;
        length = std::size_t(word.data() - inner.data());
      }
      float times = 0;
      if (open > 0 || depth > 4 || !word.starts_with(")x") || !ParseFloat(word.substr(2), times) ||
          !(times >= 1 && times <= 64))
        return false;
      for (int i = 0; i < int(times); ++i)
        if (!ParseVoices(inner.substr(0, length), score, voice, depth + 1)) return false;
    } else if (const auto found = std::ranges::find(instruments, word, &Instrument::name);
               found != std::end(instruments) || !voice.instrument) {
      if (found == std::end(instruments)) return false;
      if (std::exchange(voice.instrument, found)) continue;  // the same voice goes on with another
      const bool central = score.voices++ == 0 || word == "bass" || word == "drum";
      voice.place = central ? 0 : ++score.aside;
    } else if (!voice.Add(word, score)) {
      return false;
    }
  }
  return true;
}

bool ParseTones(std::string_view text, Score& score) {
  std::string_view rest = text;
  if (NextWord(rest) == "silence")
    return ParseFloat(NextWord(rest), score.length) && score.length >= 0 && score.length <= 600 &&
           NextWord(rest).empty();
  Voice voice;
  return ParseVoices(text, score, voice) && score.length * heardRate >= 1;
}

using Wave = std::array<float, 2049>;
/// One swing of an instrument, from its overtones.
Wave MakeWave(const Instrument& instrument) {
  Wave wave{};
  float highest = 0.001f;
  for (std::size_t i = 0; i < wave.size(); ++i) {
    for (std::size_t k = 0; k < 8; ++k)
      wave[i] += instrument.overtones[k] * std::sin(float(i * (k + 1) % 2048) / 1024 * std::numbers::pi_v<float>);
    highest = std::max(highest, std::abs(wave[i]));
  }
  for (float& value : wave) value /= highest;
  return wave;
}
const Wave& WaveOf(const Instrument& instrument) {
  static const std::vector<Wave> waves = [] {
    std::vector<Wave> made;
    for (const Instrument& each : instruments) made.push_back(MakeWave(each));
    return made;
  }();
  return waves[std::size_t(&instrument - instruments)];
}
float At(const Wave& wave, float phase) {
  const float place = phase * 2048;
  const auto i = std::size_t(place);
  return wave[i] + (wave[i + 1] - wave[i]) * (place - float(i));
}

/// A sample later.
void Turn(float& phase, float part) {
  phase += part;
  phase -= float(int(phase));
}

/// One note, with what rings on after it, as loud as can be.
std::vector<float> Render(const Note& note, int samplesASecond) {
  const auto rate = float(samplesASecond);
  const Instrument& by = *note.instrument;
  const Wave *wave = by.overtones[0] > 0 ? &WaveOf(by) : nullptr, &sine = WaveOf(instruments[0]);
  const bool plain = by.rise == 0, swells = by.name == "wind", drum = by.name == "drum", sways = by.name == "flute",
             square = by.name == "square", soft = by.name == "soft", filtered = swells || by.name == "snap",
             speaks = by.vowel[0] > 0;
  const int count = std::max(1, int(note.seconds * rate)), all = count + int(by.fall * rate);
  const float ringing = by.ring > 0 ? std::exp(-1 / (by.ring * rate)) : 1, rise = std::max(1.0f, by.rise * rate);
  const float tightens = std::pow(0.9985f, heardRate / rate);
  float phase = 0, other = 0.37f, sway = 0, level = 1, low = 0, band = 0, skin = 1.2f;
  std::array<float, 3> lows{}, bands{}, mouth{};
  for (std::size_t k = 0; speaks && k < 3; ++k)  // who speaks higher is smaller
    mouth[k] = std::min(1.2f, 6.283f * by.vowel[k] * std::pow(note.from / 130, 0.2f) / rate);
  auto noise = std::uint32_t(note.from) * 2654435761u + 1;
  std::vector<float> heard(static_cast<std::size_t>(all));
  const float share = 1 / float(count);
  for (int i = 0; i < all; ++i) {
    const float t = float(i) * share;
    float pitch = note.from + (note.to - note.from) * std::min(t, 1.0f);
    if (sways && i > samplesASecond / 5) {
      Turn(sway, 5.2f / rate);
      pitch *= 1 + 0.004f * At(sine, sway);
    }
    if (drum) pitch *= 1 + (skin *= tightens);
    float value;
    if (wave) {
      value = At(*wave, phase);
      if (by.ring > 0) value = At(sine, phase) * (1 - level) + value * level;  // what rings grows darker
      if (by.width > 0) {
        Turn(other, pitch * (1 + by.width) / rate);
        value = 0.6f * (value + At(*wave, other));
      }
    } else if (drum) {
      value = At(sine, phase);
    } else if (square) {
      value = phase < 0.5f ? 0.5f : -0.5f;
    } else if (soft) {
      value = phase < 0.5f ? 4 * phase - 1 : 3 - 4 * phase;
    } else if (speaks) {
      value = 0;
      for (std::size_t k = 0; k < 3; ++k) {
        lows[k] += mouth[k] * bands[k];
        bands[k] += mouth[k] * (1 - 2 * phase - lows[k] - 0.2f * bands[k]);
        value += bands[k] * (k == 0 ? 0.36f : 0.3f);
      }
    } else {
      noise = noise * 1664525u + 1013904223u;
      value = float(noise >> 8) / 8388608.0f - 1;
      if (filtered) {
        const float f = 2 * At(sine, std::clamp(pitch, 20.0f, std::min(7000.0f, rate / 4.5f)) / rate / 2);
        low += f * band;
        band += f * (value - low - 0.7f * band);
        value = band * 0.7f / std::sqrt(f);  // as loud low as high
      }
    }
    Turn(phase, pitch / rate);
    if (swells)
      value *= i < count ? std::sin(t * std::numbers::pi_v<float>) : 0;
    else if (plain)  // a short rise and a long fall: no clicks between the notes
      value *= std::min(1.0f, float(i) / 200) * std::min(1.0f, float(count - i) / 400) * (1 - 0.7f * t);
    else
      value *= std::min(1.0f, float(i) / rise) * (level *= ringing) *
               (i < count ? 1 : 1 - float(i - count) / float(all - count));
    heard[std::size_t(i)] = value;
  }
  return heard;
}

/// Adds a note at its place; what is left at a loop's end goes on at its start.
void Add(const std::vector<float>& note, std::size_t at, float loudness, bool loops, std::vector<float>& side) {
  std::size_t done = 0;
  while (done < note.size() && at < side.size()) {
    const std::size_t part = std::min(note.size() - done, side.size() - at);
    for (std::size_t i = 0; i < part; ++i) side[at + i] += note[done + i] * loudness;
    done += part;
    at = loops ? 0 : side.size();
  }
}

/// What was heard some samples ago.
class Delay {
 public:
  explicit Delay(int length) : line_(std::size_t(length)) {}
  float Out() const { return line_[at_]; }
  void In(float value) {
    line_[at_] = value;
    if (++at_ == line_.size()) at_ = 0;
  }

 private:
  std::vector<float> line_;
  std::size_t at_ = 0;
};

/// The echo of a hall, other on each side.
void AddHall(std::vector<float>& side, int rate, bool loops, int spread) {
  std::array combs{Delay(778 + spread), Delay(809 + spread), Delay(746 + spread), Delay(711 + spread)};
  std::array passes{Delay(112 + spread), Delay(278 + spread)};
  std::array<float, 4> dark{};
  const auto echo = [&](float in) {
    float wet = 0;
    for (std::size_t k = 0; k < 4; ++k) {
      const float out = combs[k].Out();
      dark[k] = out * 0.85f + dark[k] * 0.15f;
      combs[k].In(in + dark[k] * 0.82f);
      wet += out;
    }
    for (Delay& pass : passes) {
      const float out = pass.Out();
      pass.In(wet + out * 0.5f);
      wet = out - wet * 0.5f;
    }
    return wet * 0.09f;
  };
  // Echoes are dark: half of the samples are enough.
  const std::size_t step = std::size_t(rate * 2 / heardRate), count = side.size() / step;
  const auto at = [&](std::size_t i) { return (side[i * step] + side[i * step + step - 1]) / 2; };
  float last = 0;
  for (std::size_t i = loops ? count - std::min(count, std::size_t(heardRate)) : count; i < count; ++i)
    last = echo(at(i));  // the end rings into the start
  for (std::size_t i = 0; i < count; ++i) {
    const float now = echo(at(i));
    if (step > 1) side[i * step] += (last + now) / 2;
    side[i * step + step - 1] += now;
    last = now;
  }
}

/// As tanh, for less.
float Rounded(float value) {
  const float x = std::clamp(value, -3.0f, 3.0f), square = x * x;
  return x * (27 + square) / (27 + 9 * square);
}

void Synthesize(const Score& score, std::vector<std::int16_t>& samples) {
  const int rate = score.Rate(), each = heardRate / rate;
  std::vector<float> left(std::size_t(score.length * float(rate))), right(left.size());
  // A tune has few notes that aren't heard again: each is made once.
  std::vector<const Note*> notes;
  for (const Note& note : score.notes) notes.push_back(&note);
  const auto same = [](const Note* note) { return std::tie(note->instrument, note->from, note->to, note->seconds); };
  std::ranges::stable_sort(notes, {}, same);
  std::vector<float> heard;
  for (std::size_t i = 0; i < notes.size(); ++i) {
    const Note& note = *notes[i];
    if (i == 0 || same(notes[i - 1]) != same(&note)) heard = Render(note, rate);
    const auto at = std::size_t(note.start * float(rate));
    const bool isLeft = note.place % 2 == 1, isAlone = isLeft && note.place == score.aside;  // without a counterpart
    const float loudness = note.loudness * 0.6f, farther = note.place == 0 || isAlone ? 1 : 0.6f;
    Add(heard, at, loudness * (isLeft ? 1 : farther), score.loops, left);
    Add(heard, at, loudness * (isLeft ? farther : 1), score.loops, right);
  }
  if (score.hall) {
    AddHall(left, rate, score.loops, 0);
    AddHall(right, rate, score.loops, 11);
  }
  // What is slower than 20 swings a second only takes room; loud places are rounded, not cut; and a tail that a sound
  // has no time for ends in 10 ms.
  samples.resize(left.size() * std::size_t(each) * 2);
  for (std::size_t side = 0; side < 2; ++side) {
    const std::vector<float>& all = side ? right : left;
    const float share = 0.003f * float(each);
    float slow = 0;
    const auto quick = [&](float value) { return value - (slow += (value - slow) * share); };
    float last = 0;
    for (std::size_t i = score.loops ? all.size() - std::min<std::size_t>(all.size(), 4096) : all.size();
         i < all.size(); ++i)
      last = 31000 * Rounded(quick(all[i]));  // as it comes from the end
    std::size_t at = side;
    for (std::size_t i = 0; i < all.size(); ++i) {
      const float end = score.loops ? 1 : std::min(1.0f, float(all.size() - i) / 441);
      const float now = 31000 * Rounded(quick(all[i]) * end);
      if (each > 1) samples[std::exchange(at, at + 2)] = std::int16_t((last + now) / 2);
      samples[std::exchange(at, at + 2)] = std::int16_t(now);
      last = now;
    }
  }
}

std::vector<SoundClip*>& tunes = *new std::vector<SoundClip*>;  // that were made; clips may outlive all else
}  // namespace

SoundClip* SoundClip::FromTones(std::string_view tones) {
  Score score;
  if (!ParseTones(tones, score)) return nullptr;
  auto clip = std::make_unique<SoundClip>();
  clip->length_ = score.length;
  if (!score.notes.empty()) clip->tones_ = tones;
  return clip.release();
}

/// A minute takes 11 MB: only the last two are kept, for who goes back and forth. Others are made again.
void SoundClip::KeepTune() {
  const auto old = std::ranges::find_if(tunes, [](const SoundClip* tune) { return tune->Channels().empty(); });
  if (tunes.size() > 1 && old != tunes.end()) {
    (*old)->samples_ = {};
    tunes.erase(old);
  }
  tunes.push_back(this);
}

const std::vector<std::int16_t>* SoundClip::Samples() {
  if (!samples_.empty() || tones_.empty()) return &samples_;
  if (!making_.valid())
    making_ = std::async(std::launch::async, [tones = tones_] {
      Score score;
      std::vector<std::int16_t> samples;
      if (ParseTones(tones, score)) Synthesize(score, samples);
      return samples;
    });
  constexpr float shortEnough = 2;  // seconds; to be made within a frame
  if (length_ > shortEnough && making_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return nullptr;
  samples_ = making_.get();
  if (length_ > 15) KeepTune();
  return &samples_;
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
  // What is slower or longer may grow beyond what the converter can count, which then writes outside of its memory.
  constexpr int lowestRate = 4000, highestRate = 48000, mostSeconds = 600;
  const std::int64_t bytesASecond = std::int64_t{spec.freq} * spec.channels * (SDL_AUDIO_BITSIZE(spec.format) / 8);
  if (spec.freq < lowestRate || spec.freq > highestRate || count > bytesASecond * mostSeconds) {
    Log::Error("sound " + name + " is too long or of a strange rate");
    return nullptr;
  }
  const std::unique_ptr<SDL_AudioStream, void (*)(SDL_AudioStream*)> stream(
      SDL_NewAudioStream(spec.format, spec.channels, spec.freq, AUDIO_S16SYS, 2, heardRate), SDL_FreeAudioStream);
  if (!stream || SDL_AudioStreamPut(stream.get(), bytes, int(count)) != 0 || SDL_AudioStreamFlush(stream.get()) != 0) {
    Log::Error("sound " + name + " can't be converted: " + SDL_GetError());
    return nullptr;
  }
  auto clip = std::make_unique<SoundClip>();
  clip->samples_.resize(std::size_t(SDL_AudioStreamAvailable(stream.get())) / 2);
  const int got = SDL_AudioStreamGet(stream.get(), clip->samples_.data(), int(clip->samples_.size() * 2));
  clip->samples_.resize(std::size_t(std::max(got, 0)) / 2);
  clip->length_ = float(clip->samples_.size() / 2) / heardRate;
  clip->SetName(name);
  return clip.release();
}

static std::vector<int> ChannelsOf(const std::vector<std::int16_t>& samples) {
  std::vector<int> playing;
  if (samples.empty() || !Mix_QuerySpec(nullptr, nullptr, nullptr)) return playing;
  const auto* from = reinterpret_cast<const Uint8*>(samples.data());
  for (int channel = 0; channel < Mix_AllocateChannels(-1); ++channel) {
    const Mix_Chunk* chunk = Mix_GetChunk(channel);
    if (Mix_Playing(channel) && chunk && chunk->abuf >= from && chunk->abuf < from + samples.size() * 2)
      playing.push_back(channel);
  }
  return playing;
}

std::vector<int> SoundClip::Channels() const { return ChannelsOf(samples_); }

/// A tune that fades is often held by nobody any more: its samples stay until it is silent.
SoundClip::~SoundClip() {
  static auto& fading = *new std::vector<std::vector<std::int16_t>>;
  std::erase_if(fading, [](const std::vector<std::int16_t>& samples) { return ChannelsOf(samples).empty(); });
  std::erase(tunes, this);
  bool fades = false;
  for (const int channel : Channels())
    if (Mix_FadingChannel(channel) == MIX_FADING_OUT)
      fades = true;
    else
      Mix_HaltChannel(channel);
  if (fades) fading.push_back(std::move(samples_));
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
