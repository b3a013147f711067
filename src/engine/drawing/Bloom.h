#pragma once

#include "engine/objects/Component.h"

/// Lets what is bright in its camera's picture shine over its edges.
class Bloom : public Component {
 public:
  float threshold = 0.75f, intensity = 0.6f;

  void Apply() const;      // to the frame, once the scene is in it
  static void Rehearse();  // the same work, with nothing to be seen
  void Describe(Fields& f) override;
};
