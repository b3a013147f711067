#pragma once

#include <string>
#include <vector>

#include "Faults.h"
#include "SpriteFile.h"

/// Sprites of one page, drawn on as few textures as they need.
struct SpriteSheets {
  struct File {
    std::string path, bytes;
  };
  std::string page;
  std::vector<File> textures;
  std::string list;  // lines of sprites.list
};

/// Draws all sprites. What was drawn before from the same text is taken from `cacheFolder`.
std::vector<SpriteSheets> DrawSprites(const std::vector<SpriteRecipe>& sprites, const std::string& theme,
                                      const std::string& cacheFolder, Faults& faults);
