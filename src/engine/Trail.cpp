/*
 * Records where an object has been as a list of ageing points, oldest first, from which OnMotion
 * drops the expired ones.
 */
#include <algorithm>

#include "engine/Clock.h"
#include "engine/Fields.h"
#include "engine/Object.h"
#include "engine/ParticleCloud.h"
#include "engine/Particles.h"

REGISTER_COMPONENT(Trail);

Trail::Trail() : path_(std::make_unique<TrailPath>()) {}
Trail::~Trail() = default;

void Trail::Clear() { path_->points.clear(); }

void Trail::ClearBelow(Object* object) {
  if (!object) return;
  for (Trail* trail : object->FindAll<Trail>()) trail->Clear();
}

// Otherwise the trail would join the place where it was switched off to the new one.
void Trail::OnEnable() { Clear(); }

void Trail::OnMotion() {
  std::vector<TrailPath::Point>& points = path_->points;
  const float seconds = Clock::DeltaTime();
  for (TrailPath::Point& point : points) point.age += seconds;
  // Ages fall towards the end, so everything before the first young point has expired.
  const auto young = std::find_if(points.begin(), points.end(), [&](const auto& p) { return p.age < lifetime; });
  points.erase(points.begin(), young);
  const Vec3 now = object->Position();
  // An object at rest adds no duplicates.
  if (points.empty() || points.back().position != now) points.push_back({now, 0});
}

void Trail::Describe(Fields& f) { f("lifetime", lifetime)("trailWidth", width)("color", color); }
