#pragma once

#include "Picture.h"

/// A picture made larger than it is. Averaging alone would blur its edges, so each value is moved away from the middle
/// between the lowest and the highest around it: edges become as narrow as before, and even changes stay even.
class Enlarged {
 public:
  Enlarged(const Picture& source, float scale);
  Color At(float x, float y) const;  // in pixels of the source

 private:
  const Picture& source_;
  Picture low_, high_;
  float scale_;
};
