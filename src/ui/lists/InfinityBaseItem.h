#pragma once

#include <cstdint>
#include <limits>

#include "engine/objects/Component.h"

class Ringscroll;

/// A row of a Ringscroll. It draws itself from the screen's data whenever it is bound to another index.
class InfinityBaseItem : public Component {
 public:
  /// Overrides call this first, then show what stands at that index.
  virtual void Reload(Ringscroll* infinity, std::int32_t _index);
  virtual void SelfReload() {}  // uncalled; shows the same index anew
  std::int32_t Index() const { return index; }
  void SetIndex(std::int32_t value) { index = value; }      // uncalled
  Ringscroll* GetRingscroll() const { return ringscroll; }  // uncalled

 protected:
  Ref<Ringscroll> ringscroll;
  std::int32_t index = std::numeric_limits<std::int32_t>::min();  // until first bound
};
