#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/objects/App.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Life.h"
#include "engine/objects/Object.h"

/// Writes down its hooks as "Name.create", and does then, once, what a test has told it to do at that moment.
class Recorder : public Component {
 public:
  static inline std::vector<std::string> lines;
  static inline std::map<std::string, std::function<void(Recorder*)>> actions;

  void OnCreate() override { Note("create"); }
  void OnEnable() override { Note("enable"); }
  void OnFirstFrame() override { Note("first"); }
  void OnFrame() override { Note("frame"); }
  void OnLateFrame() override { Note("late"); }
  void OnDisable() override { Note("disable"); }
  void OnDestroy() override { Note("destroy"); }

  void Note(const std::string& hook) {
    const std::string line = object->Name() + "." + hook;
    lines.push_back(line);
    if (const auto action = actions.extract(line)) action.mapped()(this);
  }
};

/// Frames without a window, stepped by hand; every test starts with an empty world.
class LifeTest : public testing::Test {
 protected:
  LifeTest() {
    App::SkipDrawing(true);
    Recorder::lines.clear();
    Recorder::actions.clear();
    receiver_ = Log::AddReceiver([this](const std::string& line, const std::string&, LogLevel level) {
      if (level != LogLevel::Log) log.push_back(line);
    });
  }
  ~LifeTest() override {
    Recorder::actions.clear();
    Life::EndAll();
    Log::RemoveReceiver(receiver_);
    App::SkipDrawing(false);
  }

  static constexpr float frame = 0.125f;
  static void Step(int frames = 1) {
    for (int i = 0; i < frames; ++i) App::Step(frame);
  }
  /// The lines since the last call, in one text.
  static std::string Lines() {
    std::string text;
    for (const std::string& line : Recorder::lines) text += (text.empty() ? "" : " ") + line;
    Recorder::lines.clear();
    return text;
  }
  static Object* Make(const std::string& name, Object* parent = nullptr) {
    Object* object = Object::Create(name, parent);
    object->Add<Recorder>();
    return object;
  }
  static void On(const std::string& moment, std::function<void(Recorder*)> action) {
    Recorder::actions[moment] = std::move(action);
  }

  std::vector<std::string> log;  // warnings and errors

 private:
  int receiver_ = 0;
};
