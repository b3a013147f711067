#pragma once

#include <future>
#include <memory>
#include <string>
#include <string_view>

#include "engine/drawing/PictureLevels.h"

struct SDL_Surface;

/// The file of a picture on its way to the graphics card. A few helpers decode such files while frames go on.
class PictureLoad {
 public:
  explicit PictureLoad(std::string_view file);
  /// RGBA rows from the upper one on; null when the file is damaged.
  static SDL_Surface* Decode(std::string_view file);

  void HandToHelper();
  bool IsWithHelper() const { return decoded_.valid(); }
  bool HasCome() const;
  /// What the helper has made of it. One who is not done yet is waited for, or else the work is done here.
  PictureLevels Take(bool waits);

  bool isMissed = false;  // a frame was drawn without it

 private:
  std::shared_ptr<const std::string> file_;  // a helper may read it for longer than the picture lives
  std::future<PictureLevels> decoded_;
};
