/*
 * Keeps the one set of UI versions that all callers share.
 */
#include "engine/UiChanges.h"

UiVersions& UiNow() {
  static UiVersions now;
  return now;
}
