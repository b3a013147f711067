#include <gtest/gtest.h>

#include <filesystem>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/layouts/LayoutFile.h"
#include "support/Harness.h"

namespace fs = std::filesystem;

// All rooms are linked here: every class that a layout names is known.
TEST(Layouts, HaveNoProblems) {
  Harness app;
  std::vector<Ref<Bundle>> bundles;  // layouts copy cards and show sprites of all of them
  std::error_code none;
  for (const fs::directory_entry& file : fs::directory_iterator(BUILD_FOLDER "/content/bundles", none))
    bundles.push_back(Bundle::Open(file.path(), file.path().filename()));
  for (const LayoutFile::Problem& problem : LayoutFile::Problems(SOURCE_FOLDER "/content/layouts"))
    ADD_FAILURE() << problem.file << ":" << problem.line << ": " << problem.text;
}
