#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Faults.h"
#include "Figures.h"
#include "Shape.h"
#include "engine/assets/Assets.h"

/// Colours laid out evenly from one side to the other.
struct Paint {
  enum class Way { Down, Right, Outward } way = Way::Down;
  std::vector<Color> colors;
  Color At(Vec2 place) const;  // 0..1 within the box, y down
};

/// One step in drawing a sprite. Lengths are units; the sprite's density turns them into pixels.
struct Layer {
  enum class Kind { Shape, Glyph, Figure } kind = Kind::Shape;
  int line = 0;
  Shape shape;
  std::string glyph, figure;  // a letter or the name of a sign; the elements of an SVG, a sign's too
  Rect view{0, 0, 200, 200};  // of the figure
  float left = 0, top = 0, right = 0, bottom = 0;  // distances from the sprite's edges
  float radius = 0, width = 0, blur = 0, turn = 0, opacity = 1;
  bool inside = false, tinted = false;
  Paint paint{Paint::Way::Down, {Colors::white}};
};

struct SpriteRecipe {
  std::string name, sheet, page, file;
  int line = 0;
  float width = 0, height = 0;  // as drawn
  float density = 1, scale = 1;
  Sprite::Border border;
  std::vector<Layer> layers;
  std::string source;  // what it was told by, to know whether it must be drawn again
};

struct SpriteText {
  std::string file, text;
};
/// Reads content/sprites.txt, whose head explains how it is written, and the files of content/sprites/ after it.
std::vector<SpriteRecipe> ReadSprites(const std::vector<SpriteText>& texts, const Figures& figures, Faults& faults);
