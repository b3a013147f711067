#pragma once

#include <map>
#include <memory>
#include <string>

struct Content;

/// Layouts that a test tells, found by their names before those of the game, for as long as this lives.
///
/// The program of a room's tests knows no classes of the rooms above it. So a test tells every screen of an upper room
/// that its walk comes by, under the name of the real one; what needs the real one is tested in that one's room.
class TestScenes {
 public:
  /// `folder` is where their file may stand: the harness's home.
  TestScenes(const std::string& folder, const std::map<std::string, std::string>& xmlByName);
  ~TestScenes();
  TestScenes(const TestScenes&) = delete;
  TestScenes& operator=(const TestScenes&) = delete;

 private:
  std::unique_ptr<Content> content_;
};
