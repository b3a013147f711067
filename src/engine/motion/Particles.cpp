/*
 * Emits, moves and draws small coloured quads around an object. Settings from a .particles file
 * are kept as text and put into the component's fields in OnFieldsSet, by way of Describe.
 * OnMotion then drives Simulate, which ages what is in the air, emits new particles, refreshes
 * size and colour and marks the graphic dirty so that BuildMesh draws it anew. All running state
 * sits in cloud_, while the described fields only say how to emit.
 */
#include "engine/motion/Particles.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <pugixml.hpp>

#include "engine/assets/AssetReader.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/motion/MotionFile.h"
#include "engine/motion/ParticleCloud.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(Particles);

// <Particles duration="0.4" rate="0" burst="12" lifetime="0.5" speed="120" sprite="spark" endColor="#ffffff00"/>
// The names are those of the described fields.
static const AssetReader readParticles(typeid(ParticleSettings), {".particles"},
                                       [](std::string_view bytes, const std::string& name) -> Thing* {
                                         const MotionFile file(bytes, name);
                                         pugi::xml_document document;
                                         const pugi::xml_node root = file.Open(document, "Particles");
                                         if (!root) return nullptr;
                                         ParticleSettings* settings = new ParticleSettings;
                                         settings->SetName(name);
                                         // Kept as plain text, since the types are known only once
                                         // Describe visits the fields.
                                         for (const pugi::xml_attribute& attribute : root.attributes())
                                           settings->fields.emplace_back(attribute.name(), attribute.value());
                                         return settings;
                                       });

namespace {
// Passed to Describe in place of a reader: each visited field looks for its own name among the
// settings. taken_ runs parallel to settings.fields, and what is still false at the end is logged.
// It holds a reference, so the settings must outlive it.
class TakeSettings final : public Fields {
 public:
  explicit TakeSettings(const ParticleSettings& settings) : settings_(settings), taken_(settings.fields.size()) {}
  void LogUnknown() const {
    for (std::size_t i = 0; i < taken_.size(); ++i)
      if (!taken_[i])
        Log::Error(settings_.Name() + ": no such setting, or not in this form: " + settings_.fields[i].first + "=\"" +
                   settings_.fields[i].second + "\"");
  }

 protected:
  void Visit(const char* name, void* member, const FieldType& type) override {
    // Goes through the whole list, so of two settings with the same name the later one wins.
    for (std::size_t i = 0; i < taken_.size(); ++i) {
      const auto& [key, text] = settings_.fields[i];
      if (key != name) continue;
      if (type.kind == FieldKind::Asset)
        taken_[i] = type.set(member, Assets::Load(text, *type.thingType));
      else
        taken_[i] = SetFieldFromText(type, member, text);
    }
  }

 private:
  const ParticleSettings& settings_;
  std::vector<bool> taken_;
};

float Chance(std::uint32_t& state) {  // 0..1
  state = state * 1664525u + 1013904223u;
  // The upper 24 bits divided by 2 to the 24th: a float holds them exactly, and the result stays
  // below 1.
  return float(state >> 8) / 16777216.0f;
}
}  // namespace

Particles::Particles() : cloud_(std::make_unique<ParticleCloud>()) { SetTakesTouches(false); }
Particles::~Particles() = default;

void Particles::OnFieldsSet() {
  Graphic::OnFieldsSet();
  if (!settings) return;
  const Ref<ParticleSettings> told =
      std::exchange(settings, {});  // taken over once: copies bear what was changed since
  TakeSettings take(*told);
  Describe(take);
  take.LogUnknown();
}

float Particles::Time() const { return cloud_->time; }

// Going back to 0 also makes the burst due again.
void Particles::SetTime(float time) {
  cloud_->time = std::max(0.0f, time);
  if (time <= 0) cloud_->burstDone = false;
}

// Counts as alive after emission is over, until the last particle is gone.
bool Particles::Alive() const {
  return (cloud_->playing && (loops || cloud_->time < duration)) || !cloud_->particles.empty();
}

int Particles::Count() const { return int(cloud_->particles.size()); }

bool Particles::HasRoom() const {
  constexpr int most = 1000;  // the limit may have been downloaded, too
  // A limit of 50 gives 50, one of 5000 gives 1000, and 0 or less lets nothing out.
  return Count() < std::min(limit, most);
}

// After a pause it goes on where it was. Otherwise it starts from 0, unless it is already playing
// within its duration, in which case the time is left alone.
void Particles::Play() {
  if (cloud_->paused) {
    cloud_->paused = false;
    return;
  }
  if (!cloud_->playing || cloud_->time >= duration) SetTime(0);
  cloud_->playing = true;
}

void Particles::Stop() { cloud_->playing = cloud_->paused = false; }

void Particles::Pause() { cloud_->paused = true; }

void Particles::Clear() {
  if (cloud_->particles.empty()) return;
  cloud_->particles.clear();
  SetDirty();
}

// A particle starts as if it had been sent out age seconds ago, already moved along its way. On a
// UI object it begins anywhere in the object's area, elsewhere at the origin.
void Particles::Emit(int count, float age) {
  const Vec2 area = object->IsUi() ? object->Size() : Vec2();
  const Vec2 corner = object->IsUi() ? Vec2(object->Area().x, object->Area().y) : Vec2();
  for (int i = 0; i < count && HasRoom(); ++i) {
    // The spread lies half to each side: angle 90 and spread 30 give 75 to 105 degrees.
    const float direction = (angle + (Chance(cloud_->random) - 0.5f) * spread) * std::numbers::pi_v<float> / 180;
    const Vec3 velocity = Vec3(std::cos(direction), std::sin(direction)) * speed;
    const Vec3 place{corner.x + area.x * Chance(cloud_->random), corner.y + area.y * Chance(cloud_->random), 0};
    cloud_->particles.push_back({place + velocity * age, velocity, age, lifetime, size, startColor});
  }
}

void Particles::Age(float seconds) {
  for (ParticleCloud::Particle& particle : cloud_->particles) {
    particle.age += seconds;
    // Velocity changes before position: gravity 100 turns a speed of 50 into 40 within 0.1
    // seconds, and the particle rises by 4.
    particle.velocity.y -= gravity * seconds;
    particle.position += particle.velocity * seconds;
  }
  std::erase_if(cloud_->particles, [](const ParticleCloud::Particle& p) { return p.age >= p.life; });
}

void Particles::Simulate(float seconds) {
  ParticleCloud& cloud = *cloud_;
  const bool drew = !cloud.particles.empty();
  // Before emitting, because new particles already carry their age within this step and would
  // otherwise be aged twice.
  if (drew) Age(seconds);
  if (cloud.playing) {
    if (!cloud.burstDone) {
      cloud.burstDone = true;
      Emit(burst, 0);
    }
    // Without looping, only the part of the step inside the duration emits: duration 0.4, time 0.3
    // and a step of 0.25 leave 0.1.
    const float emitting = loops ? seconds : Clamp(duration - cloud.time, 0, seconds);
    cloud.time += seconds;
    // What is not emitted now is carried over, so a low rate works at short frames too: rate 10
    // adds 0.2 in 0.02 seconds. Particles that find no room are still subtracted and do not come
    // later.
    cloud.owed += emitting * rate;
    const int count = ToInt(cloud.owed);
    cloud.owed -= float(count);
    // Spread over the step, so that a long frame looks like several short ones.
    for (int i = 0; i < count && HasRoom(); ++i) Emit(1, std::min(emitting * float(i) / float(count), lifetime));
    if (loops && duration > 0 && cloud.time >= duration) {
      // The rest counts for the next round: time 2.1 with duration 2 becomes 0.1, and a burst, if
      // there is one, follows in the next step.
      cloud.time = std::fmod(cloud.time, duration);
      cloud.burstDone = burst == 0;
    }
    if (!loops && cloud.time >= duration) cloud.playing = false;
  }
  for (ParticleCloud::Particle& particle : cloud.particles) {
    // Runs from 0 at birth to 1 at the end; without a life it is 1, which avoids dividing by zero.
    const float t = particle.life > 0 ? particle.age / particle.life : 1;
    particle.size = size * (sizeOverLife.Empty() ? 1 : sizeOverLife.At(t));
    particle.color = Lerp(startColor, endColor, t);
  }
  // Also when the last particle has just gone, or its quad would stay on screen.
  if (drew || !cloud.particles.empty()) SetDirty();
}

void Particles::OnEnable() {
  Graphic::OnEnable();
  cloud_->particles.clear();
  // Cleared before Play, which would otherwise only lift the pause or keep the old time.
  cloud_->playing = cloud_->paused = false;
  cloud_->owed = 0;
  Play();
}

void Particles::OnDisable() {
  Graphic::OnDisable();
  cloud_->particles.clear();
  Stop();
}

void Particles::OnMotion() {
  // Once stopped, it still runs until the air is empty.
  if (cloud_->paused || (!cloud_->playing && cloud_->particles.empty())) return;
  const float seconds = Clock::DeltaTime();
  if (seconds > 0) Simulate(seconds);
}

void Particles::BuildMesh(UiMesh& mesh) {
  if (cloud_->particles.empty()) return;
  Rect uv{0, 0, 1, 1};
  Texture* texture = sprite ? sprite->texture.Get() : nullptr;
  // Turns the sprite's pixel rectangle into shares of the texture; the check on the size prevents
  // a division by zero. Without a usable texture the whole range from 0 to 1 stays.
  if (texture && texture->Width() > 0 && texture->Height() > 0) {
    const float width = float(texture->Width()), height = float(texture->Height());
    uv = {sprite->pixels.x / width, sprite->pixels.y / height, sprite->pixels.width / width,
          sprite->pixels.height / height};
  }
  mesh.Use(texture);
  for (const ParticleCloud::Particle& p : cloud_->particles)
    mesh.Quad({p.position.x - p.size / 2, p.position.y - p.size / 2, p.size, p.size}, uv, p.color * GetColor());
}

// The names given here are also the attribute names in .particles files, so renaming one makes
// existing files log it as unknown. The member size goes by particleSize.
void Particles::Describe(Fields& f) {
  Graphic::Describe(f);
  OPTIONAL_FIELDS(f, settings, sprite);
  FIELDS(f, duration, loops, rate, burst, lifetime, speed);
  f("particleSize", size);
  FIELDS(f, spread, gravity, angle, startColor, endColor, sizeOverLife, limit);
  CALLS(f, Play, Stop, Clear);
}
