#pragma once

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <functional>
#include <string>

#include "engine/objects/App.h"

// What is measured of a whole client runs in a process of its own, as a player's game does.

/// A data folder that no game has seen yet.
struct NewHome {
  NewHome() {
    if (!mkdtemp(path.data())) std::exit(1);
  }
  ~NewHome() { std::filesystem::remove_all(path); }
  NewHome(const NewHome&) = delete;
  NewHome& operator=(const NewHome&) = delete;

  std::string path = (std::filesystem::temp_directory_path() / "client-bench-XXXXXX").string();
};

/// Runs the client that `start` sets up until it quits, then `end`. False when it ended with a fault.
inline bool RunApart(const std::function<void()>& start, const std::function<void()>& end) {
  std::fflush(stdout);
  const pid_t child = fork();
  if (child == 0) {
    start();
    const int code = App::Run();
    end();
    std::fflush(stdout);
    std::_Exit(code);
  }
  int status = 0;
  waitpid(child, &status, 0);
  return status == 0;
}

/// Of all threads, since the process began.
inline double ProcessorSeconds() {
  timespec now{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

inline double ResidentMegabytes() {
  long size = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> size >> resident;
  return static_cast<double>(resident * sysconf(_SC_PAGESIZE)) / (1024 * 1024);
}
