#pragma once

#include <vector>

#include "engine/base/Math.h"

/// What an emitter has in the air, in the coordinates of its object. The canvas and the scene draw from it.
struct ParticleCloud {
  struct Particle {
    Vec3 position, velocity;
    float age, life;
    float size;  // as now
    Color color;
  };
  std::vector<Particle> particles;
  float time = 0;  // since the start
  float owed = 0;  // parts of a particle that rate and time have not made whole yet
  bool playing = false, paused = false, burstDone = false;
  std::uint32_t random = 1;  // its own, so that what is shown never moves the dice of the game
};

/// Where a trail's object was, oldest first, in the world.
struct TrailPath {
  struct Point {
    Vec3 position;
    float age;
  };
  std::vector<Point> points;
};
