#pragma once

#include <filesystem>
#include <string>

#include "engine/assets/Assets.h"
#include "engine/objects/App.h"

/// A client without a display and without a past, for as long as it lives.
struct Client {
  Client() {
    App::Options options;
    options.headless = options.quiet = true;
    options.home = home;
    std::filesystem::create_directories(home);
    App::Start(options);
    Texture::LetFramesWait(false);  // as in a window
  }
  ~Client() {
    App::Stop();
    std::filesystem::remove_all(home);
  }
  Client(const Client&) = delete;
  Client& operator=(const Client&) = delete;

  const std::string home = (std::filesystem::temp_directory_path() / "client-bench").string();
};
