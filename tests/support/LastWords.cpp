/*
 * Keeps a list of living speakers and has the sanitizer call them, oldest first, when it ends the
 * program.
 */
#include "support/LastWords.h"

#include <utility>
#include <vector>

// Weak, so that it is null in a program without a sanitizer, where the constructor then skips it.
extern "C" [[gnu::weak]] void __sanitizer_set_death_callback(void (*)());

/// Never destroyed: leaks are reported at the very end.
static std::vector<const std::function<void()>*>& Speakers() {
  static auto* const speakers = new std::vector<const std::function<void()>*>;
  return *speakers;
}

LastWords::LastWords(std::function<void()> say) : say_(std::move(say)) {
  Speakers().push_back(&say_);
  if (__sanitizer_set_death_callback)
    __sanitizer_set_death_callback([] {
      for (const std::function<void()>* say : Speakers()) (*say)();
    });
}
LastWords::~LastWords() { std::erase(Speakers(), &say_); }
