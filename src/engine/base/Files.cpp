/*
 * Wraps the system's file calls so that failures come back as results, some of them with a log
 * line. Reading, replacing and appending go through OpenFile, which owns the descriptor and closes
 * it on every way out. WriteWhole writes a neighbouring file first and then renames it over the
 * target. The home folder is the one state kept here, apart from locks that stay held.
 */
#include "engine/base/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <utility>

#include "engine/base/Log.h"

namespace {
std::string DefaultHome() {
  const char* data = std::getenv("XDG_DATA_HOME");
  // A relative path is passed over, and HOME decides instead.
  if (data && *data == '/') return std::string(data) + "/client";
  const char* home = std::getenv("HOME");
  return std::string(home && *home ? home : "/tmp") + "/.local/share/client";
}

std::string& HomeFolder() {
  // Built at the first call, so it does not depend on the order in which globals of other files
  // start.
  static std::string home = DefaultHome();
  return home;
}

// Owner of one descriptor, -1 after a failed open or after Close. It can't be copied, for two
// owners would close the same number twice.
class OpenFile {
 public:
  /// A pipe of that name is not waited for.
  OpenFile(const std::string& path, int flags) : file_(open(path.c_str(), flags | O_CLOEXEC | O_NONBLOCK, 0600)) {}
  ~OpenFile() { Close(); }
  OpenFile(const OpenFile&) = delete;
  OpenFile& operator=(const OpenFile&) = delete;

  explicit operator bool() const { return file_ >= 0; }
  bool Write(std::string_view bytes) {
    while (!bytes.empty()) {
      // The system may take only a part of the bytes; the loop offers the rest again.
      const ssize_t written = write(file_, bytes.data(), bytes.size());
      if (written < 0 && errno == EINTR) continue;
      if (written <= 0) return false;
      bytes.remove_prefix(static_cast<std::size_t>(written));
    }
    return true;
  }
  bool ReadAll(std::string& bytes) {
    struct stat status{};
    constexpr off_t largest = 512 << 20;  // nothing of the game's comes near
    // Asks the open descriptor and not the path, so the file tested is the file read.
    if (fstat(file_, &status) != 0 || !S_ISREG(status.st_mode) || status.st_size > largest) return false;
    // A file of 10 bytes gets a buffer of 11: the first read fills 10, the second finds the end
    // without another resize.
    bytes.resize(static_cast<std::size_t>(status.st_size) + 1);  // room to see the end
    std::size_t filled = 0;
    for (;;) {
      if (filled == bytes.size()) bytes.resize(filled + 4096);  // the file may grow while it is read
      const ssize_t count = read(file_, bytes.data() + filled, bytes.size() - filled);
      if (count < 0 && errno == EINTR) continue;
      if (count < 0) return false;
      if (count == 0) break;
      filled += static_cast<std::size_t>(count);
    }
    bytes.resize(filled);
    return true;
  }
  bool Sync() { return fsync(file_) == 0; }
  bool Close() {
    // The number is given up before closing, so the destructor can't close it again after the
    // system has handed it to another file.
    const int file = std::exchange(file_, -1);
    return file < 0 || close(file) == 0;
  }

 private:
  int file_;
};

bool Failed(const char* what, const std::string& path) {
  // Saved first, since building the message or logging may change errno.
  const int error = errno;
  Log::Error(std::string(what) + " " + path + ": " + std::strerror(error));
  return false;
}
}  // namespace

const std::string& Files::Home() { return HomeFolder(); }

void Files::SetHome(std::string folder) {
  while (folder.size() > 1 && folder.ends_with('/')) folder.pop_back();
  HomeFolder() = folder.empty() ? DefaultHome() : std::move(folder);
}

std::optional<std::string> Files::Read(const std::string& path) {
  OpenFile file(path, O_RDONLY);
  std::string bytes;
  if (!file || !file.ReadAll(bytes)) return std::nullopt;
  return bytes;
}

bool Files::WriteWhole(const std::string& path, std::string_view bytes) {
  const std::string folder = std::filesystem::path(path).parent_path().string();
  if (!folder.empty() && !MakeFolder(folder)) return false;

  // In the same folder, because a rename replaces in one step only within one file system.
  const std::string fresh = path + ".new";
  {
    OpenFile file(fresh, O_WRONLY | O_CREAT | O_TRUNC);
    // The bytes must be on disk before the rename, or a power cut could leave the final name on an
    // unfinished file. Close counts too, as some file systems report write errors only there.
    if (!file || !file.Write(bytes) || !file.Sync() || !file.Close()) {
      Failed("can't write", fresh);
      unlink(fresh.c_str());
      return false;
    }
  }
  if (rename(fresh.c_str(), path.c_str()) != 0) {
    Failed("can't replace", path);
    unlink(fresh.c_str());
    return false;
  }
  // A failure here is ignored: the new content already stands under its name.
  OpenFile(folder.empty() ? "." : folder, O_RDONLY | O_DIRECTORY).Sync();  // the new name itself survives a power cut
  return true;
}

bool Files::Append(const std::string& path, std::string_view bytes) {
  // Unlike WriteWhole, this neither makes the folder nor syncs to the disk.
  OpenFile file(path, O_WRONLY | O_CREAT | O_APPEND);
  return file && file.Write(bytes) && file.Close();
}

bool Files::Delete(const std::string& path) { return unlink(path.c_str()) == 0; }

bool Files::Exists(const std::string& path) {
  struct stat status{};
  return stat(path.c_str(), &status) == 0;
}

std::int64_t Files::Size(const std::string& path) {
  struct stat status{};
  // A folder or a pipe gives -1 as well.
  return stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode) ? status.st_size : -1;
}

std::int64_t Files::Changed(const std::string& path) {
  struct stat status{};
  return stat(path.c_str(), &status) == 0 ? status.st_mtim.tv_sec : 0;
}

Files::Dates Files::DatesOf(const std::string& path) {
  struct statx status{};
  if (statx(AT_FDCWD, path.c_str(), 0, STATX_BTIME | STATX_MTIME | STATX_ATIME, &status) != 0) return {};
  // Without a birth time the time of the last change stands in for it.
  const bool knowsBirth = status.stx_mask & STATX_BTIME;  // not every file system does
  return {knowsBirth ? status.stx_btime.tv_sec : status.stx_mtime.tv_sec, status.stx_mtime.tv_sec,
          status.stx_atime.tv_sec};
}

bool Files::Lock(const std::string& path) {
  // The descriptor stays open, because the lock lasts only as long as it does. A second call for
  // the same path is refused even within this process, since it opens the file anew.
  const int file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  // Where there can be no such file, or no lock, nothing tells of others.
  return file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

bool Files::MakeFolder(const std::string& path) {
  std::error_code error;
  std::filesystem::create_directories(path, error);
  if (!error) return true;
  Log::Error("can't make the folder " + path + ": " + error.message());
  return false;
}
