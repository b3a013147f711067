/*
 * Compares the list of what is on the screen with that of the last picture and turns the
 * differences into a few rectangles to paint again. Follow compares twice, once for the whole
 * screen and once for what lies below the chosen veil. FindRestless runs between, since it needs
 * the things that changed and FindVeil may choose by its result. HoldBehindShade has to be called
 * before Follow, which overwrites the last_ that it reads.
 */
#include "engine/drawing/FrameParts.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <unordered_map>

#include "engine/device/Device.h"

static Bounds Screen() {
  return {0, 0, static_cast<float>(Device::ScreenWidth()), static_cast<float>(Device::ScreenHeight())};
}

/// Keeps the rectangles few: two of them become one where that costs less than drawing what lies below both twice.
static void AddPart(std::vector<Bounds>& parts, const Bounds& changed) {
  // Two parts of 100 by 100 side by side with a gap of 50 would waste 5,000 pixels as one and are
  // joined; with a gap of 300 it would be 30,000, and they stay apart.
  constexpr float worthAPart = 10'000;  // pixels drawn in vain
  constexpr std::size_t most = 12;
  // Edges may touch the pixels beside them.
  Bounds part = Bounds{std::floor(changed.left) - 1, std::floor(changed.bottom) - 1, std::ceil(changed.right) + 2,
                       std::ceil(changed.top) + 2}
                    .Common(Screen());
  if (part.IsEmpty()) return;
  const auto waste = [&part](const Bounds& other) {
    Bounds both = part;
    both.Add(other);
    return both.Area() - part.Area() - other.Area();
  };
  // A part that has grown may now lie close to another, so the search starts again after each
  // joining. With 12 parts in the list the nearest is joined at whatever cost, which keeps it from
  // growing beyond that.
  while (!parts.empty()) {
    const auto nearest = std::ranges::min_element(parts, {}, waste);
    if (waste(*nearest) > worthAPart && parts.size() < most) break;
    part.Add(*nearest);
    parts.erase(nearest);
  }
  parts.push_back(part);
}

/// Adds where two pictures differ: what has come, gone or changed, and what lies in another order than before. Returns
/// the lowest veil among it.
static const Shown* Compare(std::span<const Shown> before, std::span<const Shown> now, std::vector<Bounds>& parts,
                            std::vector<const void*>* changedThings = nullptr) {
  const auto isSame = [](const Shown& a, const Shown& b) { return a.thing == b.thing && a.looks == b.looks; };
  const auto [firstBefore, first] = std::ranges::mismatch(before, now, isSame);
  static std::unordered_map<const void*, const Shown*> places;  // in the earlier picture
  places.clear();
  // What is found again is taken out below, so whatever remains here at the end has gone from the
  // screen.
  for (auto at = firstBefore; at != before.end(); ++at) places.emplace(at->thing, &*at);
  const Shown *latest = nullptr, *lowestVeil = nullptr;
  for (auto at = first; at != now.end(); ++at) {
    const auto place = places.find(at->thing);
    const Shown* const old = place == places.end() ? nullptr : place->second;
    if (old) places.erase(place);
    // Both pointers lie in the earlier list, so the greater one was further in front. From A B C
    // to C A B, C is kept as the latest, and A and B are painted again because they came before
    // it.
    if (old && old->looks == at->looks && (!latest || old > latest)) {
      latest = old;
      continue;
    }
    AddPart(parts, at->bounds);
    if (old) AddPart(parts, old->bounds);
    if (changedThings) changedThings->push_back(at->thing);
    if (!lowestVeil && at->isVeil) lowestVeil = &*at;
  }
  for (const auto& [graphic, gone] : places) AddPart(parts, gone->bounds);
  return lowestVeil;
}

/// A new one where enough lies below what has changed, else that of the last frame as long as it is there.
const Shown* FrameParts::FindVeil(const std::vector<Shown>& now, const Shown* lowestChanged) {
  constexpr float worthAPicture = 1.5f;  // screens that are painted below it
  if (lowestChanged) {
    float painted = 0;
    // Walks by pointer, so `lowestChanged` has to point into `now`.
    for (const Shown* below = now.data(); below != lowestChanged; ++below)
      painted += below->bounds.Common(Screen()).Area();
    if (painted > worthAPicture * Screen().Area()) {
      veilChangedAt_ = pictures_;
      return lowestChanged;
    }
  }
  constexpr int patience = 20;  // pictures
  const auto restless = std::ranges::find(now, restless_, &Shown::thing);
  // After a real veil was chosen, the restless thing has to wait for more than 20 pictures, lest
  // the second picture be made anew for each in turn.
  if (restless != now.end() && restless->isRestless && pictures_ > veilChangedAt_ + patience) return &*restless;
  const auto last = std::ranges::find(now, lastVeil_, &Shown::thing);
  // At the very back there is nothing below it that a second picture could hold.
  return last != now.end() && last != now.begin() && (last->isVeil || last->isRestless) ? &*last : nullptr;
}

void FrameParts::FindRestless(const std::vector<Shown>& now) {
  constexpr float memory = 0.97f, least = 0.1f;
  constexpr int turn = 16;
  // A running share: a thing that changes in each picture nears 1, one that changes in every
  // second nears a half. It takes four changes in a row to pass 0.1, and a single one is forgotten
  // after 23 quiet pictures.
  for (auto& [thing, share] : movements_) share *= memory;
  for (const void* thing : changedThings_) movements_[thing] += 1 - memory;
  std::erase_if(movements_, [](const auto& one) { return one.second < (1 - memory) / 2; });
  if (++pictures_ % turn != 0) return;
  const auto spared = [&](const Shown& one) {  // pixels below it that needn't be painted again
    float area = 0;
    for (const Shown* below = now.data(); below != &one; ++below) area += below->bounds.Common(one.bounds).Area();
    return area - one.bounds.Area();
  };
  const Shown* best = nullptr;
  float bestSpared = 0;
  for (const Shown& one : now) {
    const auto at = movements_.find(one.thing);
    if (!one.canvas || one.isCover || at == movements_.end() || at->second < least) continue;
    // The present one gets a lead of 30 percent, so that two things of like value don't take
    // turns.
    const float hysteresis = one.thing == restless_ ? 1.3f : 1.0f;
    const float value = spared(one) * at->second * hysteresis;
    if (value > bestSpared) {
      best = &one;
      bestSpared = value;
    }
  }
  if (best) restless_ = best->thing;
}

bool FrameParts::HoldBehindShade(std::vector<Shown>& now) const {
  const auto find = [](const std::vector<Shown>& list) {
    const auto top = std::find_if(list.rbegin(), list.rend(), [](const Shown& one) { return one.isShade; });
    // The base of a reverse iterator lies one behind its element, hence the step back. The list's
    // begin stands for no shade, and also for one with nothing behind it.
    return top == list.rend() ? list.begin() : top.base() - 1;
  };
  const auto shade = find(now), before = find(last_);
  if (isForgotten_ || shade == now.begin() || before == last_.begin()) return false;
  if (shade->thing != before->thing || shade->looks != before->looks) return false;
  // Where the quads of these begin must be told as it is now.
  const auto isSplit = [this](const Shown& one) { return one.thing == lastVeil_ || one.thing == restless_; };
  if (std::any_of(now.cbegin(), shade, isSplit) || std::any_of(last_.begin(), before, isSplit)) return false;
  // Erasing makes `shade` invalid; `rest` is where the shade lies now, and the old things go in
  // before it.
  const auto rest = now.erase(now.cbegin(), shade);
  now.insert(rest, last_.begin(), before);
  return true;
}

void FrameParts::Follow(const std::vector<Shown>& now, const Bounds& redrawn) {
  changed_.clear();
  changedBelow_.clear();
  AddPart(changed_, redrawn);
  AddPart(changedBelow_, redrawn);
  changedThings_.clear();
  const Shown* const lowestChanged = Compare(last_, now, changed_, &changedThings_);
  FindRestless(now);
  if (isForgotten_) changed_.assign(1, Screen());

  // Points into the caller's list, which must stay unchanged as long as Veil() is used.
  veil_ = FindVeil(now, lowestChanged);
  const void* const veil = veil_ ? veil_->thing : nullptr;
  const std::span<const Shown> below(now.data(), veil_ ? veil_ : now.data());
  Compare(lastBelow_, below, changedBelow_);
  // The second picture belongs to one veil only; with another, none of it can be kept.
  if (isForgotten_ || veil != lastVeil_) changedBelow_.assign(1, Screen());
  lastBelow_.assign(below.begin(), below.end());
  lastVeil_ = veil;
  last_ = now;
  isForgotten_ = false;
}
