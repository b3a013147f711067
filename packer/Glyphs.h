#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "Picture.h"

/// Pictures of single letters and numbers, as plain white shapes.
class Glyphs {
 public:
  Glyphs();
  ~Glyphs();
  /// Null when no font has it; `fault` says why.
  const Picture* Find(std::string_view character, std::string& fault);

 private:
  struct Fonts;
  std::unique_ptr<Fonts> fonts_;
  std::unordered_map<std::string, std::unique_ptr<Picture>> drawn_;
};
