#pragma once

#include <cstdio>
#include <string>

/// Mistakes in the text files, told as editors understand them: "sprites.txt:12: what is wrong".
class Faults {
 public:
  void Add(const std::string& file, int line, const std::string& text) {
    std::fprintf(stderr, "%s:%d: error: %s\n", file.c_str(), line, text.c_str());
    ++count_;
  }
  bool Any() const { return count_ > 0; }
  int Count() const { return count_; }

 private:
  int count_ = 0;
};
