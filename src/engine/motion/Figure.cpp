/*
 * Plays queues of animations on three tracks and lays them over each other in one pose. Set and
 * Queue fill a track with entries; OnMotion lets Advance move each track's first entry on, run its
 * marks and hand over to the next, then adds the first entries to pose_ from track 0 upwards.
 * Entries are shared with the caller, so changes to timeScale or loops take effect in the next
 * frame. Marks may change the tracks while Advance is working on them, which is why it checks
 * after running them.
 */
#include "engine/motion/Figure.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/ClipPose.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Graphic.h"

REGISTER_COMPONENT(Figure);

Figure::Figure() : pose_(std::make_unique<ClipPose>()) {}
Figure::~Figure() = default;

static Clip* FindClip(const std::vector<Ref<Clip>>& clips, std::string_view name) {
  for (const Ref<Clip>& clip : clips)
    if (clip && IsCalled(*clip, name)) return clip;
  return nullptr;
}

bool Figure::Has(std::string_view animation) const { return FindClip(animations_, animation) != nullptr; }

// Checks both the name and the track number, so Set and Queue may index tracks_ without checking
// again once they have an entry.
std::shared_ptr<Figure::Entry> Figure::Find(int track, std::string_view animation, bool loops) const {
  Clip* clip = FindClip(animations_, animation);
  if (!clip || track < 0 || track >= trackCount) {
    Log::Error("figure " + object->Name() + " has no animation \"" + std::string(animation) + "\" for track " +
               std::to_string(track));
    return nullptr;
  }
  return std::make_shared<Entry>(Entry{clip, loops});
}

std::shared_ptr<Figure::Entry> Figure::Set(int track, std::string_view animation, bool loops) {
  std::shared_ptr<Entry> entry = Find(track, animation, loops);
  if (entry) tracks_[track] = {entry};
  return entry;
}

std::shared_ptr<Figure::Entry> Figure::Queue(int track, std::string_view animation, bool loops, float delay) {
  std::shared_ptr<Entry> entry = Find(track, animation, loops);
  if (!entry) return nullptr;
  entry->delay = std::max(0.0f, delay);
  tracks_[track].push_back(entry);
  return entry;
}

void Figure::Clear(int track) {
  if (track >= 0 && track < trackCount) tracks_[track].clear();
}

Figure::Entry* Figure::Current(int track) const {
  return track < 0 || track >= trackCount || tracks_[track].empty() ? nullptr : tracks_[track].front().get();
}

void Figure::SetTint(Color color) {
  // The own colours are gathered before the first tint and each tint is multiplied onto them.
  // Tints therefore replace each other, and white brings the own colours back.
  if (painted_.empty()) {
    for (Graphic* graphic : object->FindAll<Graphic>()) painted_.emplace_back(graphic, graphic->GetColor());
    for (SpriteRenderer* sprite : object->FindAll<SpriteRenderer>()) painted_.emplace_back(sprite, sprite->color);
  }
  for (const auto& [part, own] : painted_) {
    if (Graphic* graphic = dynamic_cast<Graphic*>(part.Get())) graphic->SetColor(own * color);
    if (SpriteRenderer* sprite = dynamic_cast<SpriteRenderer*>(part.Get())) sprite->color = own * color;
  }
}

/// False when a mark of the animation has changed the track.
bool Figure::Advance(Track& track, double seconds) {
  while (!track.empty()) {
    // A shared copy keeps the entry alive when a mark clears or replaces the track.
    const std::shared_ptr<Entry> entry = track.front();
    if (entry->delay > 0) {  // the first of a track that was empty
      entry->delay -= float(seconds);
      if (entry->delay > 0) return true;
      // The time left over after the delay goes to the animation: a delay of 0.1 in a step of 0.25
      // leaves 0.15.
      seconds = -entry->delay;
      entry->delay = 0;
    }
    if (!entry->clip) {
      track.erase(track.begin());
      continue;
    }
    const double length = entry->clip->length, from = entry->time;
    double to = from + seconds * entry->timeScale;
    const bool follows = track.size() > 1;
    // A loop ends at the close of its current round: length 1 and time 2.9 give 3. A loop without
    // length ends where it is.
    const double end = !entry->loops ? length : length > 0 ? (std::floor(from / length) + 1) * length : from;
    const bool ends = (follows || !entry->loops) && to >= end;
    if (ends) to = end;
    entry->time = to;
    const bool first = !std::exchange(entry->begun, true);
    bool same = true;
    RunMarks(object, *entry->clip, entry->loops, from, entry->time, first,
             [&] { return same = Exists() && !track.empty() && track.front() == entry; });
    if (!same) return false;
    if (!ends || !follows) return true;
    // Only the time needed to reach the end is used up. From 2.9 to 3 in a step of 0.3 leaves 0.2,
    // which counts against the next one's delay and then moves it on.
    seconds -= entry->timeScale > 0 ? (end - from) / entry->timeScale : 0;
    // It stands at its end until the next one's delay is over.
    entry->loops = false;
    entry->time = length;
    track[1]->delay -= float(seconds);
    if (track[1]->delay > 0) return true;
    seconds = -track[1]->delay;
    track[1]->delay = 0;
    track.erase(track.begin());
  }
  return true;
}

// Tracks filled before enabling, or kept from earlier, go before first_.
void Figure::OnEnable() {
  const bool idle = std::all_of(std::begin(tracks_), std::end(tracks_), [](const Track& t) { return t.empty(); });
  if (idle && !first_.empty()) Set(0, first_, true);
}

void Figure::OnMotion() {
  // Neither time nor pose changes, so the figure holds what was written last.
  if (frozen_) return;
  for (Track& track : tracks_)
    if (!Advance(track, Clock::DeltaTime()) && !ActiveAndEnabled()) return;
  pose_->Begin();
  for (const Track& track : tracks_) {
    // A track still waiting adds nothing, so what only it moved goes back to its original. The
    // others are laid on at full weight, and higher tracks win where targets meet.
    if (track.empty() || track.front()->delay > 0 || !track.front()->clip) continue;
    const Entry& entry = *track.front();
    pose_->Add(object, entry.clip, TimeInClip(*entry.clip, entry.loops, entry.time));
  }
  pose_->Write();
}

void Figure::Describe(Fields& f) { f("animations", animations_)("first", first_)("frozen", frozen_); }
