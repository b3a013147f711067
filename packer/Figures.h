#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Faults.h"
#include "Picture.h"

/// Whole figures put together from vector parts, and signs: content/figures/, whose heads tell how.
class Figures {
 public:
  static constexpr const char *kitFile = "figures/kit.txt", *signsFile = "figures/signs.txt",
                              *castFile = "figures/cast.txt";
  Figures(std::string_view kit, std::string_view signs, std::string_view cast, Faults& faults);

  /// The sprites of the whole cast, written as in sprites.txt.
  const std::string& SpriteText() const { return sprites_; }
  /// The elements of the figure's or sign's SVG; null when there is none.
  const std::string* Find(const std::string& name) const;
  /// The part `view` of a figure's square.
  static Picture Draw(const std::string& elements, Rect view, int width, int height);

 private:
  using Traits = std::map<std::string, std::string>;  // slots and colours
  struct Stroke {
    std::string layer, color, shape;
    bool isMirrored = false, isBare = false, isRod = false;
    float opacity = 1, line = 0, outline = 1.5f;
  };
  void ReadKit(std::string_view text, const char* file, Faults& faults);
  void ReadCast(std::string_view text, Faults& faults);
  std::string Compose(const Traits& traits) const;

  std::vector<std::pair<std::string, std::string>> layers_;          // with their transforms
  std::map<std::string, std::vector<Stroke>> parts_;                 // by "slot name"
  std::map<std::string, std::map<std::string, std::string>> poses_;  // transforms of what moves
  std::map<std::string, std::string> figures_;
  std::string sprites_;
};
