/*
 * Makes textures from raw pixels or from PNG and JPEG files, and gives them to OpenGL when their
 * handle is first asked for. A PNG whose header tells a size within the limits has that size at
 * once and its pixels later, from helpers; other files are decoded on the spot. Pictures on their
 * way share one list, from which the Draw phase sends as many as its budget of bytes allows.
 * IsReady moves those that a frame has missed forward, and Handle takes and sends a picture.
 */
#include <SDL_image.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cstring>
#include <utility>

#include "engine/assets/AssetReader.h"
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/drawing/PictureLoad.h"
#include "engine/drawing/Surface.h"
#include "engine/objects/App.h"
#include "engine/widgets/UiChanges.h"

namespace {
constexpr int maxSide = 4096;

// Callers check the length first. Without the cast, bytes from 0x80 up could spread their sign
// over the whole number; 0x10 0x00 gives 4096.
std::uint32_t BigEndian(std::string_view file, std::size_t at, std::size_t bytes) {
  std::uint32_t value = 0;
  for (std::size_t i = 0; i < bytes; ++i) value = value << 8 | static_cast<std::uint8_t>(file[at + i]);
  return value;
}

/// A PNG file's size stands right behind this. Decoders would also find it behind other chunks.
constexpr std::string_view pngStart("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16);

/// A JPEG may come in passes, each over the whole picture and told in a few bytes. Usual are ten.
bool HasTooManyPasses(std::string_view jpeg) {
  int passes = 0;
  for (std::size_t at = 0; (at = jpeg.find("\xff\xda", at)) != jpeg.npos; ++at) ++passes;
  return passes > 100;
}

/// Asked before decoding, which would take gigabytes or hours for a small file that only claims to be huge.
bool TellsHugeSize(std::string_view file) {
  const auto number = [&](std::size_t at, std::size_t bytes) { return BigEndian(file, at, bytes); };
  if (file.starts_with(pngStart) && file.size() >= 24) return number(16, 4) > maxSide || number(20, 4) > maxSide;
  if (!file.starts_with("\xff\xd8")) return false;
  // JPEG: segments with their lengths, until the one that begins the picture. Decoders pass over what is between them.
  for (std::size_t at = 2; (at = file.find('\xff', at)) != file.npos && at + 9 < file.size();) {
    const std::uint32_t kind = number(at + 1, 1);
    // These kinds are frame headers, with the height 5 and the width 7 bytes after the marker's
    // start; the three left out share their range but tell no size.
    if (kind >= 0xc0 && kind <= 0xcf && kind != 0xc4 && kind != 0xc8 && kind != 0xcc)
      return number(at + 5, 2) > maxSide || number(at + 7, 2) > maxSide || HasTooManyPasses(file);
    const bool isFilling = kind == 0xff, hasNoLength = kind < 2 || (kind >= 0xd0 && kind <= 0xd7);
    // A segment's length counts its own two bytes but not the marker's: one at 2 with a length of
    // 16 leads on to 20.
    at += isFilling ? 1 : hasNoLength ? 2 : 2 + number(at + 2, 2);
  }
  return false;
}

const AssetReader readTexture(typeid(Texture), {".png", ".jpg", ".jpeg"},
                              [](std::string_view bytes, const std::string& name) -> Thing* {
                                return Texture::DecodeMeanwhile(bytes, name).Get();
                              });

const std::uint8_t* LowestRow(const SDL_Surface& surface) {
  return static_cast<const std::uint8_t*>(surface.pixels) + std::ptrdiff_t(surface.pitch) * (surface.h - 1);
}

/// Pictures on their way: those that a frame has missed, then the others in the order of their loading.
std::vector<const Texture*>& OnTheirWay() {
  // Never deleted, so textures that go at the program's end can still take themselves out.
  // Whatever is listed has its load_, which the loops use unchecked.
  static auto* const textures = new std::vector<const Texture*>;
  return *textures;
}

// Fresh memory is what makes a picture dear, some milliseconds a megabyte where there is no graphics card.
constexpr std::size_t bytesWithHelpers = 8 << 20;  // decoded or being decoded, and not sent yet
constexpr std::size_t bytesOfAFrame = 3 << 19;     // sent before it is drawn; a larger picture has a frame to itself
constexpr std::size_t bytesOfALateOne = 1 << 19;   // more, of small pictures that it turns out to show

bool framesWait = true;
std::size_t sentInFrame = 0;
}  // namespace

Texture::Texture() = default;

Texture::~Texture() {
  ++UiNow().texturesGone;
  if (load_) std::erase(OnTheirWay(), this);
  if (handle_ != 0 && Surface::IsOpen()) glDeleteTextures(1, &handle_);
}

Ref<Texture> Texture::Create(int width, int height, const std::uint8_t* rgba, bool readable) {
  if (width <= 0 || height <= 0 || width > maxSide || height > maxSide || !rgba) {
    Log::Error("No texture of " + std::to_string(width) + " x " + std::to_string(height) + " pixels can be made");
    return nullptr;
  }
  Texture* texture = new Texture;
  texture->width_ = width;
  texture->height_ = height;
  texture->readable_ = readable;
  texture->pixels_.assign(rgba, rgba + std::size_t(width) * height * 4);
  for (std::size_t alpha = 3; alpha < texture->pixels_.size() && !texture->hasAlpha_; alpha += 4)
    texture->hasAlpha_ = texture->pixels_[alpha] != 255;
  return texture;
}

Ref<Texture> Texture::Decode(std::string_view file, std::string name, bool readable) {
  if (!file.starts_with(pngStart) && !file.starts_with("\xff\xd8")) {
    Log::Error("Picture " + name + " is neither PNG nor JPEG");
    return nullptr;
  }
  SDL_Surface* surface = TellsHugeSize(file) ? nullptr : PictureLoad::Decode(file);
  if (!surface) {
    Log::Error("Picture " + name +
               (TellsHugeSize(file) ? " is too large" : " is damaged: " + std::string(IMG_GetError())));
    return nullptr;
  }
  // SDL has the upper row first, textures the lower one: of three rows, y = 0 takes row 2. The
  // pitch may exceed a row's pixels, so rows are copied singly.
  const std::size_t row = std::size_t(surface->w) * 4;
  std::vector<std::uint8_t> pixels(row * surface->h);
  for (int y = 0; y < surface->h; ++y)
    std::memcpy(pixels.data() + row * y, LowestRow(*surface) - std::ptrdiff_t(surface->pitch) * y, row);
  Ref<Texture> texture = Create(surface->w, surface->h, pixels.data(), readable);
  SDL_FreeSurface(surface);
  if (texture) texture->SetName(std::move(name));
  return texture;
}

Ref<Texture> Texture::DecodeMeanwhile(std::string_view file, std::string name) {
  constexpr std::size_t header = 24;
  // Width 0 stands for what isn't put off: JPEGs, and PNGs that are cut short or too large, about
  // which Decode logs.
  const bool tellsSize = file.starts_with(pngStart) && file.size() >= header && !TellsHugeSize(file);
  const int width = tellsSize ? static_cast<int>(BigEndian(file, 16, 4)) : 0;
  if (width == 0) return Decode(file, std::move(name));
  Texture* texture = new Texture;
  texture->width_ = width;
  texture->height_ = static_cast<int>(BigEndian(file, 20, 4));
  texture->load_ = std::make_unique<PictureLoad>(file);
  texture->SetName(std::move(name));
  if (Surface::IsOpen() && !(framesWait && App::SkipsDrawing())) {
    OnTheirWay().push_back(texture);
    KeepHelpersBusy();
  }
  return texture;
}

void Texture::LetFramesWait(bool wait) { framesWait = wait; }

bool Texture::AnyOnItsWay() { return Surface::IsOpen() && !App::SkipsDrawing() && !OnTheirWay().empty(); }

void Texture::KeepHelpersBusy() {
  std::size_t bytes = 0;
  for (const Texture* texture : OnTheirWay()) {
    // Asked before adding, so the last one may go past the limit: after 7 MiB, one of 5 MiB is
    // still handed over. A picture larger than the whole limit thus gets its turn too.
    if (bytes >= bytesWithHelpers) return;
    bytes += texture->Bytes();
    if (!texture->load_->IsWithHelper()) texture->load_->HandToHelper();
  }
}

void Texture::SendWhatHasCome() {
  sentInFrame = 0;
  // Handle takes textures out of the list, so the loop walks a copy.
  for (const Texture* texture : std::vector(OnTheirWay())) {
    if (framesWait) {
      KeepHelpersBusy();
    } else {
      if (!texture->load_->HasCome()) continue;
      // The first picture goes whatever its size. After 1 MiB another of 1 MiB would pass the 1.5
      // MiB, and ending the loop keeps smaller ones behind it from overtaking it.
      if (sentInFrame > 0 && sentInFrame + texture->Bytes() > bytesOfAFrame) break;
    }
    texture->Handle();
  }
  KeepHelpersBusy();
}

static const AtPhase send(Phase::Draw, -10, [] {
  if (Surface::IsOpen()) Texture::SendWhatHasCome();
});

bool Texture::IsReady() const {
  if (!load_ || framesWait) return true;
  // As long as the frame stays within 2 MiB in all, a small picture is sent right here. For a
  // larger one the answer is false, and the UI leaves it out this time.
  if (Bytes() <= bytesOfALateOne && sentInFrame + Bytes() <= bytesOfAFrame + bytesOfALateOne) {
    Handle();
    return true;
  }
  // Only the first miss moves a texture, behind those missed earlier and before the others: with A
  // missed and B, C waiting, a miss of C gives A, C, B.
  if (!std::exchange(load_->isMissed, true)) {
    std::erase(OnTheirWay(), this);
    OnTheirWay().insert(std::ranges::find(OnTheirWay(), false, [](const Texture* t) { return t->load_->isMissed; }),
                        this);
  }
  return false;
}

Color Texture::PixelAt(int x, int y) const {
  if (x < 0 || y < 0 || x >= width_ || y >= height_ || pixels_.empty() || !readable_) return Colors::clear;
  const std::uint8_t* p = pixels_.data() + (std::size_t(y) * width_ + x) * 4;
  return {p[0] / 255.0f, p[1] / 255.0f, p[2] / 255.0f, p[3] / 255.0f};
}

bool Texture::HasAlpha() const {
  // Whether a loading picture has alpha is known only once it is taken, so asking sends it on the
  // spot, whatever the frame's budget, if the surface is open.
  if (load_) Handle();
  return hasAlpha_;
}

/// Sends the picture with all its smaller versions.
void Texture::SendPicture() const {
  PictureLevels picture;
  if (load_) {
    try {
      picture = load_->Take(framesWait);
    } catch (...) {
      Log::CurrentException("picture " + Name());
    }
    std::erase(OnTheirWay(), this);
    sentInFrame += Bytes();
    // Canvases that left this picture out must look again. The mark is part of load_, so it is
    // read before that goes.
    if (load_->isMissed) ++UiNow().looks;
    load_.reset();
    hasAlpha_ = picture.hasAlpha;
    // A damaged picture becomes one clear texel, so that its handle can still be drawn with;
    // width_ and height_ stay as the header told them.
    if (picture.levels.empty()) {
      Log::Error("Picture " + Name() + " is damaged");
      constexpr std::uint8_t clear[4] = {};
      picture = PictureLevels::Make(clear, 4, 1, 1);
    }
  } else {
    picture = PictureLevels::Make(pixels_.data(), std::ptrdiff_t(width_) * 4, width_, height_);
    if (!readable_) std::vector<std::uint8_t>().swap(pixels_);
  }
  // Told first: a driver that doesn't expect the smaller versions takes the memory for the picture twice.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
  for (std::size_t i = 0; i < picture.levels.size(); ++i) {
    const PictureLevels::Level& level = picture.levels[i];
    glTexImage2D(GL_TEXTURE_2D, static_cast<GLint>(i), GL_RGBA8, level.width, level.height, 0, GL_RGBA,
                 GL_UNSIGNED_BYTE, level.pixels.get());
  }
}

std::uint32_t Texture::Handle() const {
  if (!Surface::IsOpen() || kind_ == Kind::Drawn || width_ == 0) return handle_;
  const bool coverage = kind_ == Kind::Coverage;
  const GLenum format = coverage ? GL_RED : GL_RGBA;
  if (handle_ != 0) {
    // The changed rows run from changedFrom_ up to, but without, changedTo_. At a width of 256,
    // rows 10 to 14 begin at byte 2560 for coverage and at 10240 for colours.
    if (changedFrom_ >= changedTo_) return handle_;
    glBindTexture(GL_TEXTURE_2D, handle_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, changedFrom_, width_, changedTo_ - changedFrom_, format, GL_UNSIGNED_BYTE,
                    pixels_.data() + std::size_t(changedFrom_) * width_ * (coverage ? 1 : 4));
    changedFrom_ = changedTo_ = 0;
    return handle_;
  }
  glGenTextures(1, &handle_);
  glBindTexture(GL_TEXTURE_2D, handle_);
  // Rows are packed without gaps; by default OpenGL would take a coverage row of 5 bytes to fill
  // 8.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  if (kind_ == Kind::Picture) {
    SendPicture();
  } else {
    glTexImage2D(GL_TEXTURE_2D, 0, coverage ? GL_R8 : GL_RGBA8, width_, height_, 0, format, GL_UNSIGNED_BYTE,
                 pixels_.data());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    changedFrom_ = changedTo_ = 0;
  }
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  return handle_;
}
