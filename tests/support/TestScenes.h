#pragma once

#include <map>
#include <string>

#include "engine/Assets.h"

/// Layouts that a test tells, found by their names as if they were content, for as long as this lives.
class TestScenes {
 public:
  /// `folder` is where their file may stand: the harness's home.
  TestScenes(const std::string& folder, const std::map<std::string, std::string>& xmlByName);
  ~TestScenes();
  TestScenes(const TestScenes&) = delete;
  TestScenes& operator=(const TestScenes&) = delete;

 private:
  Ref<Bundle> bundle_;
};
