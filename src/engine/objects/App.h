#pragma once

#include <functional>
#include <string>

/// The frame. Each subsystem hangs its work on a phase once, at program start.
enum class Phase {
  Input,       // events of the window, messages for the main thread
  FirstFrame,  // OnFirstFrame
  FixedStep,   // OnFixedStep, contacts
  Frame,       // OnFrame
  Routines,    // routines whose wait is over, delayed calls
  Motion,      // animators, clips, tweens, particles
  LateFrame,   // OnLateFrame
  Destroy,     // deferred destruction: OnDisable, OnDestroy
  Layout,
  Draw,
  EndOfFrame,  // routines that wait for it
  Cleanup,     // what was marked since, memory of the destroyed, unused assets
};

/// Work of one phase; lower orders first. That of two files with the same order may run either way round.
struct AtPhase {
  AtPhase(Phase phase, int order, void (*work)());
};

namespace App {
struct Options {
  bool headless = false;      // real drawing, no display
  int width = 0, height = 0;  // 0: 1138 × 640 headless, else what the settings say
  std::string home;           // the data folder; empty: the user's own
  std::string contentFolder;  // packed built-in content; empty: beside the program
  std::string title;
  bool quiet = false;  // sound off
};
/// Opens the window or its headless stand-in, sound, preferences and built-in content. False: a log line says why.
bool Start(const Options& options);
const Options& StartedWith();
/// One frame of that real length. Tests step with any length; it is taken as given.
void Step(float seconds);
/// Frames by the device's clock until Quit. Returns the exit code.
int Run();
void Quit(int exitCode = 0);
bool Quitting();  // the quit was asked for; the application is shutting down
bool Playing();   // between Start and Stop
/// Runs the quit hooks, destroys everything and closes the window.
void Stop();
/// Tests replace what Quit does.
void SetQuitHandler(std::function<void(int)> handler);

/// Runs on the main thread in the next frame's first phase, in order. The only function here for other threads.
void OnMainThread(std::function<void()> work);

void SkipDrawing(bool skip);  // frames run without being drawn
bool SkipsDrawing();
/// Saves the last drawn frame as PNG.
bool SaveFrame(const std::string& file);
int TargetFrameRate();
void SetTargetFrameRate(int framesPerSecond);  // 0 or less: the display's
int VSyncCount();
void SetVSyncCount(int count);
}  // namespace App
