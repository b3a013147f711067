/*
 * Holds the one set of change counters, starting at zero.
 */
#include "engine/widgets/UiChanges.h"

UiVersions& UiNow() {
  static UiVersions now;
  return now;
}
