#pragma once

#include <functional>

/// What a test still has to say when a sanitizer ends the program on the spot. The latest speaks last.
class LastWords {
 public:
  explicit LastWords(std::function<void()> say);
  ~LastWords();
  LastWords(const LastWords&) = delete;
  LastWords& operator=(const LastWords&) = delete;

 private:
  const std::function<void()> say_;
};
