/*
 * Keeps downloaded bundles on disk and hands out only those whose bytes match the checksum asked
 * for. ReadOn computes checksums in pieces and remembers them in KnownSums(), so BundleCheck can
 * spread the work over many calls before BundleCache::Find and Store ask for the result. Its
 * progress lies in static variables without a lock, so all of this belongs on one thread.
 */
#include <zlib.h>

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <system_error>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/assets/BundleCheck.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"

// One folder a bundle below the data folder; in it a file for each version and checksum: "bundles/hero01/12-3f2a90c1".

namespace {
namespace fs = std::filesystem;

fs::path Root() { return fs::path(Files::Home()) / "bundles"; }

/// Names come from a downloaded list: they must not lead out of the folder.
bool IsSafe(std::string_view name) {
  // With no slash among the allowed characters and no dot in front, a name can be neither a longer
  // path nor "..", so it stays one folder below Root().
  return !name.empty() && name.size() < 200 && name[0] != '.' &&
         std::all_of(
             name.begin(), name.end(),
             [](char c) {
               return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_' ||
                      c == '-' || c == '.';
             });
}

fs::path PathOf(std::string_view name, int version, std::uint32_t crc) {
  char file[32] = {};
  std::snprintf(file, sizeof file, "%d-%08x", version, crc);
  return Root() / name / file;
}

/// Checksums of the files read in this run, good until a file changes.
struct KnownSum {
  std::uint32_t sum;
  std::uintmax_t size;
  fs::file_time_type time;
};
std::map<fs::path, KnownSum>& KnownSums() {
  static auto* const sums = new std::map<fs::path, KnownSum>;
  return *sums;
}

std::optional<std::uint32_t> SumOf(const fs::path& file) {
  const auto known = KnownSums().find(file);
  if (known == KnownSums().end()) return std::nullopt;
  std::error_code gone, alsoGone;
  // Size and write time stand for the content: if either differs, or the file can't be asked, the
  // entry is forgotten and the file must be read again.
  const bool isSame =
      fs::file_size(file, gone) == known->second.size && fs::last_write_time(file, alsoGone) == known->second.time;
  if (isSame && !gone && !alsoGone) return known->second.sum;
  KnownSums().erase(known);
  return std::nullopt;
}

/// Reads on in the file; false while there is more of it.
bool ReadOn(const fs::path& file) {
  // Progress of the one file being read. Asking for another file in between gives up that
  // progress, and the first starts again from its beginning.
  static struct {
    fs::path file;
    std::ifstream in;
    uLong sum = 0;
  } now;
  constexpr std::size_t piece = 1 << 18;
  constexpr int piecesAtOnce = 32;  // 8 MB
  if (SumOf(file)) return true;
  if (now.file != file) {
    now.file = file;
    now.in = std::ifstream(file, std::ios::binary);
    now.sum = crc32(0, nullptr, 0);
  }
  std::vector<char> part(piece);
  for (int i = 0; i < piecesAtOnce && now.in; ++i) {
    now.in.read(part.data(), static_cast<std::streamsize>(part.size()));
    now.sum = crc32(now.sum, reinterpret_cast<const Bytef*>(part.data()), static_cast<uInt>(now.in.gcount()));
  }
  // A file of 20 MB gives false after 8 and 16 MB and true on the third call. One of exactly 8 MB
  // takes a second call, since only a read past the end sets the end mark.
  if (now.in) return false;
  std::error_code fault, alsoFault;
  const KnownSum known{static_cast<std::uint32_t>(now.sum), fs::file_size(file, fault),
                       fs::last_write_time(file, alsoFault)};
  // A file that can't be opened or read leaves no sum, yet the result is true: the waiting ends,
  // and HasChecksum then finds nothing equal to the checksum.
  if (now.in.eof() && !fault && !alsoFault) KnownSums().insert_or_assign(file, known);
  now.file.clear();
  now.in.close();
  return true;
}

bool HasChecksum(const fs::path& file, std::uint32_t crc) {
  while (!ReadOn(file)) {
  }
  return SumOf(file) == crc;
}

void MoveSum(const fs::path& from, const fs::path& to) {
  // A rename keeps size and write time, so the sum holds for the new path. An older entry there is
  // erased first, or the insert would be refused.
  if (auto known = KnownSums().extract(from)) {
    known.key() = to;
    KnownSums().erase(to);
    KnownSums().insert(std::move(known));
  }
}
}  // namespace

bool BundleCheck::Stored(std::string_view name, int version, std::uint32_t crc) {
  // An improper name counts as ready, because Find refuses it without reading.
  return !IsSafe(name) || ReadOn(PathOf(name, version, crc));
}
bool BundleCheck::Downloaded(const std::string& file) { return ReadOn(file); }

/// A new version may hold what the one before did.
static void TakeOver(const fs::path& file, std::uint32_t crc) {
  char ending[16] = {};
  std::snprintf(ending, sizeof ending, "-%08x", crc);
  std::error_code fault;
  for (const fs::directory_entry& old : fs::directory_iterator(file.parent_path(), fault)) {
    // With checksum 3f2a90c1, "12-3f2a90c1" becomes "13-3f2a90c1" when version 13 is asked for. A
    // ".part" file doesn't match.
    if (!old.path().filename().string().ends_with(ending)) continue;
    fs::rename(old.path(), file, fault);
    if (!fault) MoveSum(old.path(), file);
    return;
  }
}

std::string BundleCache::Find(std::string_view name, int version, std::uint32_t crc) {
  if (!IsSafe(name)) return {};
  const fs::path file = PathOf(name, version, crc);
  std::error_code fault;
  if (!fs::exists(file, fault)) TakeOver(file, crc);
  if (!fs::exists(file, fault)) return {};
  if (HasChecksum(file, crc)) return file.string();
  Log::Error("stored bundle " + file.string() + " is damaged and will be downloaded again");
  fs::remove(file, fault);
  return {};
}

// Uses up the downloaded file in either case: on success it moves into the cache, on failure it is
// removed.
bool BundleCache::Store(std::string_view name, int version, std::uint32_t crc, const std::string& downloadedFile) {
  std::error_code fault;
  std::string reason;
  if (!IsSafe(name)) {
    reason = "it has no proper name";
  } else if (!HasChecksum(downloadedFile, crc)) {
    reason = "its checksum is wrong";
  } else {
    const fs::path file = PathOf(name, version, crc);
    if (fs::is_regular_file(Root(), fault)) fs::rename(Root(), Root().string() + ".damaged", fault);
    fs::create_directories(file.parent_path(), fault);
    if (!fault) fs::rename(downloadedFile, file, fault);
    if (!fault) MoveSum(downloadedFile, file);
    if (fault == std::errc::cross_device_link) {  // a rename can't leave the file system; a half copy must not stay
      // Copied under another name first, so that a broken copy never bears the final name; the
      // rename then stays within one folder.
      const fs::path part = file.string() + ".part";
      fs::copy_file(downloadedFile, part, fs::copy_options::overwrite_existing, fault);
      if (!fault) fs::rename(part, file, fault);
      std::error_code ignored;
      fs::remove(part, ignored);
    }
    if (fault) reason = fault.message();
  }
  std::error_code ignored;
  fs::remove(downloadedFile, ignored);
  if (reason.empty()) return true;
  Log::Error("downloaded bundle " + std::string(name) + " is not kept: " + reason);
  return false;
}

void BundleCache::Drop(std::string_view name) {
  std::error_code fault;
  if (IsSafe(name)) fs::remove_all(Root() / name, fault);
}

std::int64_t BundleCache::BytesUsed() {
  std::int64_t used = 0;
  std::error_code fault;
  // A missing folder sets the fault at once, and the sum stays 0.
  for (fs::recursive_directory_iterator at(Root(), fault), end; !fault && at != end; at.increment(fault)) {
    std::error_code gone;
    if (at->is_regular_file(gone)) used += static_cast<std::int64_t>(at->file_size(gone));
  }
  return used;
}

std::int64_t BundleCache::BytesFree() {
  std::error_code fault;
  const fs::space_info space = fs::space(Files::Home(), fault);
  return fault ? 0 : static_cast<std::int64_t>(space.available);
}
