#include "engine/drawing/PictureLoad.h"

#include <SDL_image.h>

#include <array>
#include <chrono>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <mutex>
#include <thread>

namespace {
/// A whole PNG without its notes, which may unpack to gigabytes. Empty for any other file: where the end is missing,
/// the decoder would read the last bytes for ever.
std::string PngWithoutNotes(std::string_view file) {
  constexpr std::size_t start = 8, frame = 12;  // a chunk has its length, its name and a checksum around it
  if (!file.starts_with("\x89PNG")) return {};
  std::string png(file.substr(0, start));
  for (std::size_t at = start; at + frame <= file.size();) {
    std::uint32_t length = 0;
    std::memcpy(&length, &file[at], sizeof length);
    const std::string_view chunk = file.substr(at, frame + std::size_t{SDL_SwapBE32(length)});
    const std::string_view name = chunk.substr(4, 4);
    const bool isNote = name[0] >= 'a' && name != "tRNS";
    if (!isNote) png += chunk;
    if (name == "IEND") return png;
    at += chunk.size();
  }
  return {};
}

PictureLevels DecodeLevels(std::string_view file) {
  SDL_Surface* surface = PictureLoad::Decode(file);
  if (!surface) return {};
  const auto* const lowestRow =
      static_cast<const std::uint8_t*>(surface->pixels) + std::ptrdiff_t(surface->pitch) * (surface->h - 1);
  PictureLevels picture = PictureLevels::Make(lowestRow, -surface->pitch, surface->w, surface->h);
  SDL_FreeSurface(surface);
  return picture;
}

/// They end with the program, before the libraries that they use.
class PictureHelpers {
 public:
  using Job = std::packaged_task<PictureLevels()>;

  PictureHelpers() {
    for (std::jthread& thread : threads_) thread = std::jthread([this](std::stop_token stop) { Work(stop); });
  }

  void Add(Job job) {
    const std::lock_guard lock(mutex_);
    jobs_.push_back(std::move(job));
    wakeUp_.notify_one();
  }

 private:
  void Work(const std::stop_token& stop) {
    std::unique_lock lock(mutex_);
    while (wakeUp_.wait(lock, stop, [this] { return !jobs_.empty(); })) {
      Job job = std::move(jobs_.front());
      jobs_.pop_front();
      lock.unlock();
      job();
      job = {};
      SDL_TLSCleanup();  // what it keeps for this thread, such as its last error
      lock.lock();
    }
  }

  std::mutex mutex_;
  std::condition_variable_any wakeUp_;
  std::deque<Job> jobs_;
  std::array<std::jthread, 3> threads_;
};
}  // namespace

PictureLoad::PictureLoad(std::string_view file) : file_(std::make_shared<const std::string>(file)) {
  static const int areReady = IMG_Init(IMG_INIT_PNG);  // which helpers must not do at the same time
  static_cast<void>(areReady);
}

SDL_Surface* PictureLoad::Decode(std::string_view file) {
  const std::string png = PngWithoutNotes(file);
  if (!png.empty()) file = png;
  SDL_RWops* const bytes = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  SDL_Surface* decoded = nullptr;
  if (!png.empty())
    decoded = IMG_LoadPNG_RW(bytes);
  else if (IMG_isJPG(bytes))
    decoded = IMG_LoadJPG_RW(bytes);
  else  // IMG_Load would go on to other kinds, such as an SVG behind the first two bytes of a JPEG, of any size
    SDL_SetError("no whole PNG or JPEG");
  SDL_RWclose(bytes);
  if (!decoded || decoded->format->format == SDL_PIXELFORMAT_RGBA32) return decoded;
  SDL_Surface* plain = SDL_ConvertSurfaceFormat(decoded, SDL_PIXELFORMAT_RGBA32, 0);
  SDL_FreeSurface(decoded);
  return plain;
}

void PictureLoad::HandToHelper() {
  static PictureHelpers helpers;
  PictureHelpers::Job job([file = file_] { return DecodeLevels(*file); });
  decoded_ = job.get_future();
  helpers.Add(std::move(job));
}

bool PictureLoad::HasCome() const {
  return IsWithHelper() && decoded_.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

PictureLevels PictureLoad::Take(bool waits) {
  return HasCome() || (waits && IsWithHelper()) ? decoded_.get() : DecodeLevels(*file_);
}
