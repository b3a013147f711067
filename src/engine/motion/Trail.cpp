/*
 * Keeps the recent path of a moving object as a list of points, oldest first. Each motion step
 * ages them by game time, drops the expired ones from the front and adds the current position;
 * enabling starts with an empty list.
 */
#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/motion/ParticleCloud.h"
#include "engine/motion/Particles.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(Trail);

Trail::Trail() : path_(std::make_unique<TrailPath>()) {}
Trail::~Trail() = default;

void Trail::Clear() { path_->points.clear(); }

void Trail::ClearBelow(Object* object) {
  if (!object) return;
  for (Trail* trail : object->FindAll<Trail>()) trail->Clear();
}

void Trail::OnEnable() { Clear(); }

void Trail::OnMotion() {
  std::vector<TrailPath::Point>& points = path_->points;
  const float seconds = Clock::DeltaTime();
  for (TrailPath::Point& point : points) point.age += seconds;
  const auto young = std::find_if(points.begin(), points.end(), [&](const auto& p) { return p.age < lifetime; });
  points.erase(points.begin(), young);
  const Vec3 now = object->Position();
  // A resting object adds nothing until its last point has expired, so equal neighbours don't pile
  // up.
  if (points.empty() || points.back().position != now) points.push_back({now, 0});
}

void Trail::Describe(Fields& f) {
  FIELDS(f, lifetime);
  f("trailWidth", width);
  FIELDS(f, color);
}
