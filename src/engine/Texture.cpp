/*
 * Turns PNG and JPEG files into textures and brings them to the graphics card when their handle is
 * first asked for. Decode checks the signature and the claimed size, unpacks the file, turns its
 * rows upside down and passes them to Create, which keeps a copy. Handle uploads a picture once
 * and then frees its pixels unless they are to stay readable. Glyph pages keep theirs, and later
 * calls send only the rows that changed.
 */
#include <SDL_image.h>
#include <epoxy/gl.h>

#include <cstring>

#include "engine/AssetReader.h"
#include "engine/Assets.h"
#include "engine/Log.h"
#include "engine/Surface.h"

namespace {
constexpr int maxSide = 4096;

/// Asked before decoding, which would take gigabytes for a small file that only claims to be huge.
bool TellsHugeSize(std::string_view file) {
  // Both formats store the highest byte first: the bytes 10 00 in hex give 4096, which is still
  // allowed.
  const auto number = [&](std::size_t at, std::size_t bytes) {
    std::uint32_t value = 0;
    for (std::size_t i = 0; i < bytes; ++i) value = value << 8 | static_cast<std::uint8_t>(file[at + i]);
    return value;
  };
  // A PNG has its width at byte 16 and its height at byte 20, so 24 bytes are enough to tell.
  if (file.starts_with("\x89PNG") && file.size() >= 24) return number(16, 4) > maxSide || number(20, 4) > maxSide;
  if (!file.starts_with("\xff\xd8")) return false;
  // JPEG: segments with their lengths, until the one that begins the picture.
  for (std::size_t at = 2; at + 9 < file.size() && number(at, 1) == 0xff; at += 2 + number(at + 2, 2)) {
    const std::uint32_t kind = number(at + 1, 1);
    // These kinds begin a frame, with height and width in their header; c4, c8 and cc lie in the
    // same range but don't.
    if (kind >= 0xc0 && kind <= 0xcf && kind != 0xc4 && kind != 0xc8 && kind != 0xcc)
      return number(at + 5, 2) > maxSide || number(at + 7, 2) > maxSide;
  }
  // No frame header was found; Decode checks the size again after unpacking.
  return false;
}

const AssetReader readTexture(typeid(Texture), {".png", ".jpg", ".jpeg"},
                              [](std::string_view bytes, const std::string& name) -> Thing* {
                                return Texture::Decode(bytes, name).Get();
                              });
}  // namespace

Texture::~Texture() {
  // Without an open surface, no call may reach the graphics card.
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
  // Stops at the first pixel that isn't opaque; only an opaque picture is searched to its end.
  for (std::size_t alpha = 3; alpha < texture->pixels_.size() && !texture->hasAlpha_; alpha += 4)
    texture->hasAlpha_ = texture->pixels_[alpha] != 255;
  return texture;
}

Ref<Texture> Texture::Decode(std::string_view file, std::string name, bool readable) {
  if (!file.starts_with("\x89PNG") && !file.starts_with("\xff\xd8")) {
    Log::Error("Picture " + name + " is neither PNG nor JPEG");
    return nullptr;
  }
  if (TellsHugeSize(file)) {
    Log::Error("Picture " + name + " is too large");
    return nullptr;
  }
  // SDL reads straight from the caller's bytes, which must last until this returns; the 1 makes it
  // close the reader, also on failure.
  SDL_Surface* decoded = IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1);
  if (!decoded) {
    Log::Error("Picture " + name + " is damaged: " + IMG_GetError());
    return nullptr;
  }
  // RGBA32 means the byte order R, G, B, A on every machine, as Create expects.
  SDL_Surface* plain = SDL_ConvertSurfaceFormat(decoded, SDL_PIXELFORMAT_RGBA32, 0);
  SDL_FreeSurface(decoded);
  // SDL_FreeSurface accepts null, so one branch serves a failed conversion too.
  if (!plain || plain->w > maxSide || plain->h > maxSide) {
    Log::Error("Picture " + name + " is too large");
    SDL_FreeSurface(plain);
    return nullptr;
  }
  const std::size_t row = std::size_t(plain->w) * 4;
  std::vector<std::uint8_t> pixels(row * plain->h);
  // SDL has the top row first, Create wants the lowest first: of three rows, row 0 goes to 2.
  // Copied row by row, because the pitch may include padding.
  for (int y = 0; y < plain->h; ++y)
    std::memcpy(pixels.data() + row * (plain->h - 1 - y),
                static_cast<std::uint8_t*>(plain->pixels) + std::size_t(plain->pitch) * y, row);
  Ref<Texture> texture = Create(plain->w, plain->h, pixels.data(), readable);
  SDL_FreeSurface(plain);
  if (texture) texture->SetName(std::move(name));
  return texture;
}

// Row 0 is the lowest one.
Color Texture::PixelAt(int x, int y) const {
  if (x < 0 || y < 0 || x >= width_ || y >= height_ || pixels_.empty() || !readable_) return Colors::clear;
  const std::uint8_t* p = pixels_.data() + (std::size_t(y) * width_ + x) * 4;
  return {p[0] / 255.0f, p[1] / 255.0f, p[2] / 255.0f, p[3] / 255.0f};
}

std::uint32_t Texture::Handle() const {
  if (!Surface::IsOpen() || kind_ == Kind::Drawn || width_ == 0) return handle_;
  const bool coverage = kind_ == Kind::Coverage;
  const GLenum format = coverage ? GL_RED : GL_RGBA;
  if (handle_ != 0) {
    // An empty range: the graphics card has all rows already.
    if (changedFrom_ >= changedTo_) return handle_;
    glBindTexture(GL_TEXTURE_2D, handle_);
    // OpenGL otherwise expects rows padded to 4 bytes, which shifts pages of one byte per pixel
    // whose width isn't a multiple of 4.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // The end of the range is exclusive: 10 to 14 sends the four rows from 10 to 13.
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, changedFrom_, width_, changedTo_ - changedFrom_, format, GL_UNSIGNED_BYTE,
                    pixels_.data() + std::size_t(changedFrom_) * width_ * (coverage ? 1 : 4));
    changedFrom_ = changedTo_ = 0;
    return handle_;
  }
  glGenTextures(1, &handle_);
  glBindTexture(GL_TEXTURE_2D, handle_);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  if (kind_ == Kind::Picture) {
    // Colours are stored multiplied with their alpha: filtering then makes no dark or bright seams.
    std::vector<std::uint8_t> multiplied = pixels_;
    for (std::size_t i = 0; i < multiplied.size(); i += 4) {
      const unsigned alpha = multiplied[i + 3];
      if (alpha == 255) continue;
      // Adding 127 rounds to the nearest value: 200 at alpha 128 becomes 25727 / 255, that is 100.
      for (int c = 0; c < 3; ++c)
        multiplied[i + c] = static_cast<std::uint8_t>((multiplied[i + c] * alpha + 127) / 255);
    }
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, multiplied.data());
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    // Swapping with an empty vector gives the memory back; clear() would keep it reserved.
    if (!readable_) std::vector<std::uint8_t>().swap(pixels_);
  } else {
    glTexImage2D(GL_TEXTURE_2D, 0, coverage ? GL_R8 : GL_RGBA8, width_, height_, 0, format, GL_UNSIGNED_BYTE,
                 pixels_.data());
    // No mipmaps are made here, and the default filter of OpenGL would need them.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    // The whole page has just gone up, so no rows are pending.
    changedFrom_ = changedTo_ = 0;
  }
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  return handle_;
}
