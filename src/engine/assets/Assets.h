#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Thing.h"

class Object;

/// Something loaded by name. Held by Ref; released when nobody refers to it any more and ReleaseUnused runs.
class Asset : public Thing {
 public:
  Asset();
  ~Asset() override;
  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  virtual std::size_t Bytes() const { return 0; }

 private:
  std::string name_;
  std::size_t place_;  // in the list of all assets
};

class TextAsset final : public Asset {
 public:
  std::string bytes;
  std::size_t Bytes() const override { return bytes.size(); }
};

class Texture final : public Asset {
 public:
  Texture();
  ~Texture() override;
  /// From RGBA pixels, lower row first. Keeps them readable when asked.
  static Ref<Texture> Create(int width, int height, const std::uint8_t* rgba, bool readable = false);
  /// From a PNG or JPEG file's bytes; null and a log line when damaged or larger than 4096 × 4096.
  static Ref<Texture> Decode(std::string_view file, std::string name, bool readable = false);
  /// The same, but a helper decodes it while frames go on.
  static Ref<Texture> DecodeMeanwhile(std::string_view file, std::string name);
  /// Whether this frame can show it. If not it is left out, and is the next to come.
  bool IsReady() const;
  /// Whether any is on its way; scenes are shown once theirs are there. Never where nothing is drawn.
  static bool AnyOnItsWay();
  /// A window doesn't stand still for pictures. Without one, frames wait for them: each is whole, in every run.
  static void LetFramesWait(bool wait);
  /// Before each frame is drawn: to the graphics card with as many as the frame has time for.
  static void SendWhatHasCome();
  int Width() const { return width_; }
  int Height() const { return height_; }
  bool Readable() const { return readable_; }
  Color PixelAt(int x, int y) const;  // clear outside and when not readable
  std::uint32_t Handle() const;       // of the graphics card; uploads at first use
  bool HasAlpha() const;
  bool IsGlyphPage() const { return kind_ == Kind::Coverage || kind_ == Kind::ColorGlyphs; }
  std::size_t Bytes() const override { return std::size_t(width_) * height_ * (kind_ == Kind::Coverage ? 1 : 4); }

 private:
  friend class GlyphAtlas;
  friend struct ModelTarget;
  enum class Kind : std::uint8_t { Picture, Coverage, ColorGlyphs, Drawn };
  int width_ = 0, height_ = 0;
  mutable std::uint32_t handle_ = 0;
  mutable std::vector<std::uint8_t> pixels_;
  mutable std::unique_ptr<class PictureLoad> load_;  // until it is on the graphics card
  static void KeepHelpersBusy();
  void SendPicture() const;
  mutable int changedFrom_ = 0, changedTo_ = 0;  // rows of a glyph page that the graphics card lacks
  bool readable_ = false;
  mutable bool hasAlpha_ = false;
  Kind kind_ = Kind::Picture;
};

/// A part of a texture, with the border of its nine slices.
class Sprite final : public Asset {
 public:
  struct Border {
    float left = 0, bottom = 0, right = 0, top = 0;
  };
  static Ref<Sprite> Create(Ref<Texture> texture, Rect pixels, std::string name, Border border);
  Ref<Texture> texture;
  Rect pixels;
  Border border;      // in units
  float density = 1;  // pixels for one unit: fine pictures stay sharp on large screens
  Vec2 Size() const { return pixels.Size() / density; }  // in units
  float AlphaAt(Vec2 normalized) const;                  // 1 when the pixels are not readable
};

class Font;
class Material;
class Mesh;
class Clip;
class AnimatorController;

/// Built-in content: what the start needs before any bundle, found by path and exact type, in lower case. What it lacks
/// is looked for in the open bundles, whose assets refer to each other this way.
/// A missing asset is none plus one log line, and is asked for again the next time.
///
/// Templates are Objects outside any scene; make one of yours with Object::Copy.
namespace Assets {
/// Opens the packed built-in content and its theme; once, at the application's start. False: a log line says why.
bool Open(const std::string& folder);
const std::string& Folder();  // that it was opened from
Thing* Load(std::string_view path, const std::type_info& type);
template <class T>
Ref<T> Load(std::string_view path) {
  return static_cast<T*>(Load(path, typeid(T)));
}
bool Has(std::string_view path);
/// Whether there is one of that type, also in the open bundles.
bool Has(std::string_view path, const std::type_info& type);
/// All sprites of a path (a sheet).
std::vector<Ref<Sprite>> LoadSprites(std::string_view path);
void ReleaseUnused();
std::size_t TotalBytes();
struct Loaded {
  std::string name, type;
  std::size_t bytes;
  const Asset* asset;  // for a look at once
};
std::vector<Loaded> List();
}  // namespace Assets

/// A downloaded package of assets and scenes. The same file is loaded once.
class Bundle final : public Asset {
 public:
  /// Null and a log line when the file is missing, damaged or already open under another name.
  static Ref<Bundle> Open(const std::string& file, std::string name);
  Thing* Load(std::string_view name, const std::type_info& type);
  template <class T>
  Ref<T> Load(std::string_view name) {
    return static_cast<T*>(Load(name, typeid(T)));
  }
  std::vector<Ref<Sprite>> LoadSprites(std::string_view name);
  std::vector<std::string> AssetNames() const;
  std::vector<std::string> SceneNames() const;
  void Unload(bool withAssets);
  ~Bundle() override;

 private:
  Bundle() = default;
  struct Content* content_ = nullptr;
};

/// The downloaded bundles on disk, by name, version and checksum.
namespace BundleCache {
/// The file of a stored bundle that is still whole; empty when it must be downloaded.
std::string Find(std::string_view name, int version, std::uint32_t crc);
/// Moves a downloaded file in. False and a log line when its checksum is wrong; the file is then gone.
bool Store(std::string_view name, int version, std::uint32_t crc, const std::string& downloadedFile);
void Drop(std::string_view name);  // all versions
std::int64_t BytesUsed();
std::int64_t BytesFree();
}  // namespace BundleCache
