#include "core/Upward.h"

UpwardCalls& Upward() {
  static UpwardCalls calls;
  return calls;
}
