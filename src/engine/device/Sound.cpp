/*
 * Finds sounds by id in text catalogues and plays them as objects, and lets a component play a
 * clip of its own. Sound's functions go through SoundPlayer::Begin, which looks up the entry,
 * creates a SoundObject and puts it into the shared list of playing sounds. The update walks that
 * list, starts what was waiting and destroys the objects of sounds that have ended. Volume
 * settings are shared as well, and a change is passed on to all in the list. AudioSource stands
 * apart: it uses neither the catalogues nor these volumes.
 */
#include "engine/device/Sound.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>

#include "engine/base/Log.h"
#include "engine/objects/App.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(SoundObject);
REGISTER_COMPONENT(AudioSource);
REGISTER_COMPONENT(AudioListener);
REGISTER_COMPONENT(SoundList);

namespace {
// Has either a tone, made when the row is read, or the name of a file, which is loaded when Clip
// is asked for it.
struct CatalogueEntry {
  std::string id, category;  // an id may end in "*"
  bool loops = false;
  std::string file;  // of a recorded one
  Ref<SoundClip> tone;
  bool IsThere() const { return tone || Assets::Has(file, typeid(SoundClip)); }
  SoundClip* Clip() const { return tone ? tone.Get() : Assets::Load<SoundClip>(file).Get(); }
};

/// The sounds of one file.
class Catalogue {
 public:
  /// # id  category  [loop]  tone or "file NAME"
  void Read(const std::string& name) {
    const Ref<TextAsset> list = Assets::Load<TextAsset>(name);
    if (!list) return;
    std::string_view text = list->bytes;
    for (int line = 1; !text.empty(); ++line) {
      std::string_view row = text.substr(0, text.find('\n'));
      // The last row may have no line break, so the step past it is limited to what is left.
      text.remove_prefix(std::min(row.size() + 1, text.size()));
      // A bad row is logged and the reading goes on with the next.
      if (!Add(row)) Log::Error(name + ".txt:" + std::to_string(line) + ": no sound: " + std::string(row));
    }
  }
  const CatalogueEntry* Find(std::string_view id) const {
    const auto exact = entries_.find(id);
    return exact == entries_.end() ? nullptr : &exact->second;
  }
  // Family ids are kept without their star. With "hit*" and "hit_metal*", the id "hit_metal_3"
  // gets the second; of two equal ones the first read stays.
  const CatalogueEntry* FindFamily(std::string_view id) const {
    const CatalogueEntry* best = nullptr;  // the longest beginning
    for (const CatalogueEntry& family : families_)
      if (id.starts_with(family.id) && (!best || family.id.size() > best->id.size())) best = &family;
    return best;
  }

 private:
  // Cuts the next word off the front of the text it is given. At the end it returns an empty word,
  // as the search then finds nothing and min keeps the cut within the text.
  static std::string_view Word(std::string_view& text) {
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r"), text.size()));
    const std::string_view word = text.substr(0, text.find_first_of(" \t\r"));
    text.remove_prefix(word.size());
    return word;
  }

  // True also for empty rows and remarks, which are no mistakes; false for a tone that can't be
  // made or an id that this catalogue already has.
  bool Add(std::string_view row) {
    CatalogueEntry entry;
    entry.id = Word(row);
    if (entry.id.empty() || entry.id[0] == '#') return true;
    entry.category = Word(row);
    // Taken before "loop" is looked for, so FromTones gets that word too; only the file form is
    // read from behind it.
    const std::string_view tone = row;
    std::string_view rest = row;
    // Word eats what it reads, so it works on a copy: a first word other than "loop" still belongs
    // to the row.
    if (Word(rest) == "loop") {
      entry.loops = true;
      row = rest;
    }
    row.remove_prefix(std::min(row.find_first_not_of(" \t"), row.size()));
    // Only the ends are trimmed, so a file name may have spaces inside.
    row = row.substr(0, row.find_last_not_of(" \t\r") + 1);
    if (constexpr std::string_view file = "file "; row.starts_with(file)) {
      entry.file = row.substr(file.size());
    } else {
      entry.tone = SoundClip::FromTones(tone);
      if (!entry.tone) return false;
      entry.tone->SetName(entry.id);
    }
    if (entry.id.ends_with('*')) {
      entry.id.pop_back();
      families_.push_back(std::move(entry));
      return true;
    }
    // The key is copied first, because the entry is moved away in the same call that needs it.
    std::string id = entry.id;
    return entries_.emplace(std::move(id), std::move(entry)).second;
  }

  std::map<std::string, CatalogueEntry, std::less<>> entries_;
  std::vector<CatalogueEntry> families_;
};

/// The file "sounds", and those of all sound lists after it.
std::vector<std::pair<const SoundList*, Catalogue>> catalogues;

// The general catalogue is the one without a list. It is read at the first search and put in
// front, even if sound lists came earlier. An exact id in any catalogue beats a family in any, and
// among equals the earlier catalogue wins. The pointer leads into a catalogue, so it must not be
// kept: a SoundList that is destroyed takes its entries along.
const CatalogueEntry* FindSound(std::string_view id) {
  if (catalogues.empty() || catalogues.front().first) {
    if (!Assets::Has("sounds")) return nullptr;
    catalogues.emplace(catalogues.begin())->second.Read("sounds");
  }
  const CatalogueEntry* found = nullptr;
  for (const auto& [list, catalogue] : catalogues)
    if (!found) found = catalogue.Find(id);
  for (const auto& [list, catalogue] : catalogues)
    if (!found) found = catalogue.FindFamily(id);
  // A match whose file is missing counts as no sound; the search doesn't go on to another entry.
  return found && found->IsThere() ? found : nullptr;
}

struct Volumes {
  float global = 1;
  std::map<std::string, float, std::less<>> categories;
} volumes;
}  // namespace

/// Everything of the catalogue that plays.
class SoundPlayer {
 public:
  // Returns null for an unknown id or a missing clip, so callers must check. Without an anchor the
  // sound hangs on the holder, which outlives scenes.
  static SoundObject* Begin(std::string_view id, Object* anchor, float volume, float delay, float start, bool music) {
    const CatalogueEntry* entry = FindSound(id);
    SoundClip* clip = entry ? entry->Clip() : nullptr;
    if (!clip) return nullptr;
    // Music outlives the scene that asks for it: the next one has its own, or wants the same.
    SoundObject* sound = Object::Create(std::string(id), anchor && !music ? anchor : Holder())->Add<SoundObject>();
    sound->id = id;
    sound->category_ = entry->category;
    // Blows of one moment are one sound that grows a little, not a sum: three are 3 dB louder than one.
    const auto same = std::ranges::count_if(
        playing, [id](const Ref<SoundObject>& other) { return other && other->id == id && other->sound_.JustBegan(); });
    // The new sound isn't in the list yet, so the count is of the others. The second of a moment
    // plays at a quarter and the third at a ninth: together 1 + 0.25 + 0.11 = 1.36 times one.
    sound->volume_ = volume / float((1 + same) * (1 + same));
    sound->music_ = music;
    // Heard reads the volume and category of the sound, so both must be set by now.
    sound->sound_.Begin(clip, entry->loops, Heard(*sound), delay, start);
    playing.emplace_back(sound);
    return sound;
  }

  template <class Which>
  static void Stop(Which which) {
    // A copy is walked, so that a change to the list during the calls can't upset the loop.
    // Stopped sounds stay listed until the next Update finds them ended.
    const std::vector<Ref<SoundObject>> now = playing;
    for (const Ref<SoundObject>& sound : now)
      if (sound && which(*sound)) sound->Stop();
  }

  static void ShowVolumes() {
    for (const Ref<SoundObject>& sound : playing)
      if (sound) sound->sound_.SetVolume(Heard(*sound));
  }

  static void Update() {
    bool ended = false;
    for (const Ref<SoundObject>& sound : playing) {
      if (sound) sound->sound_.Update();
      ended = ended || !sound || sound->sound_.Ended();
    }
    if (!ended) return;
    const std::vector<Ref<SoundObject>> now = playing;
    // The list is cleared before anything is destroyed, so it is already in order when the objects
    // go. The copy is checked again, for destroying one object may take another along.
    std::erase_if(playing, [](const Ref<SoundObject>& sound) { return !sound || sound->sound_.Ended(); });
    for (const Ref<SoundObject>& sound : now)
      if (sound && sound->sound_.Ended()) Object::Destroy(sound->object);
  }

  static bool HasEnded(const SoundObject& sound) { return sound.sound_.Ended(); }
  static bool IsMusic(const SoundObject& sound) { return sound.music_; }
  static const std::vector<Ref<SoundObject>>& Playing() { return playing; }

 private:
  /// Players hear steps of a volume as even when it grows faster than the setting.
  static float Heard(const SoundObject& sound) {
    // A setting of 0.5 gives 0.5 to the power of 1.6, about 0.33. The sound's own volume stays
    // outside the power.
    return sound.volume_ * std::pow(volumes.global * Sound::CategoryVolume(sound.category_), 1.6f);
  }
  static Object* Holder() {
    static Ref<Object> holder;
    // Made anew if it has been destroyed.
    if (!holder) {
      holder = Object::Create("Sounds");
      holder->KeepAcrossLoads();
    }
    return holder;
  }
  static inline std::vector<Ref<SoundObject>> playing;
};

static const AtPhase updateSounds(Phase::Motion, 10, SoundPlayer::Update);

void SoundObject::Pause() { sound_.Pause(); }
void SoundObject::Resume() { sound_.Resume(); }
void SoundObject::Stop() { sound_.Stop(); }
bool SoundObject::IsPlaying() const { return sound_.IsPlaying(); }
float SoundObject::ClipLength() const { return sound_.Length(); }
// The mixer would play on without the object.
void SoundObject::OnDestroy() { Stop(); }

void SoundObject::Describe(Fields& f) {
  FIELDS(f, id);
  CALLS(f, Pause, Resume, Stop);
}

// The old music goes first, even if the new name turns out to be unknown. When the same looping
// tune is asked for again from its start, PlayingSound::Begin lets it go on from where this stop
// left it.
SoundObject* Sound::PlayMusic(std::string_view name, Object* anchor, float volume, float delay, float start) {
  StopMusic();
  return SoundPlayer::Begin(name, anchor, volume, delay, start, true);
}

SoundObject* Sound::Music() {
  for (const Ref<SoundObject>& sound : SoundPlayer::Playing())
    if (sound && SoundPlayer::IsMusic(*sound) && !SoundPlayer::HasEnded(*sound)) return sound;
  return nullptr;
}

SoundObject* Sound::Play(std::string_view id, Object* anchor, float volume) {
  return SoundPlayer::Begin(id, anchor, volume, 0, 0, false);
}

static Ref<SoundObject> lastVoice;  // out of battle

// Outside battle one voice replaces the other; voices in battle may overlap and are not
// remembered, so StopVoice doesn't reach them. The earlier voice is stopped only after both
// checks, so a request that fails here leaves it speaking.
SoundObject* Sound::PlayVoice(std::string_view id, bool inBattle) {
  if (!Has(id)) return nullptr;
  const AudioListener* listener = FindInScenes<AudioListener>();
  if (!listener) {
    Log::Warning("no audio listener: voice " + std::string(id) + " is not played");
    return nullptr;
  }
  if (!inBattle) StopVoice();
  SoundObject* voice = SoundPlayer::Begin(id, listener->object, 1, 0, 0, false);
  if (!inBattle) lastVoice = voice;
  return voice;
}

void Sound::StopVoice() {
  if (lastVoice) lastVoice->Stop();
  lastVoice = nullptr;
}

// Compares with the id that was asked for, not the family: stopping "hit" leaves "hit_1" playing.
void Sound::Stop(std::string_view id) {
  SoundPlayer::Stop([id](const SoundObject& sound) { return sound.id == id; });
}

// Music is spared; StopMusic ends it.
void Sound::StopAll() {
  SoundPlayer::Stop([](const SoundObject& sound) { return !SoundPlayer::IsMusic(sound); });
}

void Sound::StopMusic() { SoundPlayer::Stop(SoundPlayer::IsMusic); }

bool Sound::Has(std::string_view id) { return FindSound(id) != nullptr; }

float Sound::GlobalVolume() { return volumes.global; }

void Sound::SetGlobalVolume(float volume) {
  volumes.global = std::clamp(volume, 0.0f, 1.0f);
  SoundPlayer::ShowVolumes();
}

// A category that was never set plays at full volume.
float Sound::CategoryVolume(std::string_view category) {
  const auto found = volumes.categories.find(category);
  return found == volumes.categories.end() ? 1 : found->second;
}

void Sound::SetCategoryVolume(std::string_view category, float volume) {
  volumes.categories[std::string(category)] = std::clamp(volume, 0.0f, 1.0f);
  SoundPlayer::ShowVolumes();
}

// Lists are searched in the order they were created, so a later one can't replace an exact id of
// an earlier one.
void SoundList::OnCreate() { catalogues.emplace_back(this, Catalogue()).second.Read(file); }
void SoundList::OnDestroy() {
  std::erase_if(catalogues, [this](const auto& entry) { return entry.first == this; });
}
void SoundList::Describe(Fields& f) { FIELDS(f, file); }

void AudioSource::SetVolume(float volume) {
  volume_ = std::clamp(volume, 0.0f, 1.0f);
  sound_.SetVolume(volume_);
  once_.SetVolume(volume_);
}

// Begin stops what sound_ played before; without a clip that is all it does.
void AudioSource::Play() { sound_.Begin(clip, loops, volume_); }
// Has a player of its own, so the main clip plays on beneath it.
void AudioSource::PlayOnce(SoundClip* other) { once_.Begin(other, false, volume_); }

void AudioSource::Stop() {
  sound_.Stop();
  once_.Stop();
}

void AudioSource::OnEnable() {
  if (automatic_) Play();
}

void AudioSource::OnDisable() { Stop(); }

void AudioSource::OnFrame() {  // a long clip is heard once it is made
  sound_.Update();
  once_.Update();
}

void AudioSource::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, clip);
  FIELDS(f, loops);
  f("volume", volume_);
  f("automatic", automatic_);
  CALLS(f, Play, Stop);
}
