#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/assets/AssetReader.h"
#include "engine/assets/Assets.h"

/// The files of one package, and the assets read from them so far.
///
/// A package is a zip file. An asset is found by its path, with or without folders and ending, in lower case; of
/// several files with the same name, the one that can be read as the wanted type counts. "sprites.list" tells the
/// sprites drawn on the sheets: a line each, `name sheet texture x y width height left bottom right top density`;
/// "scenes.list" names the layouts that are scenes.
struct Content {
  /// Packages are searched in this order, and of each kind the latest first.
  enum class Kind { OfATest, BuiltIn, Bundle };
  /// Null when the file is missing or damaged; `fault` says why.
  static std::unique_ptr<Content> Open(const std::string& file, Kind kind, std::string& fault);
  /// In the first package that has it. Only a damaged file writes a log line.
  enum class Found { Nothing, Damaged, Good };
  static Found Find(std::string_view name, const std::type_info& type, Thing*& thing);
  /// In any of them.
  static bool Has(std::string_view name, const std::type_info& type);
  static AssetReader::Read FindReader(const std::type_info& type, std::string_view file);
  ~Content();

  Found Load(std::string_view name, const std::type_info& type, Thing*& thing);
  bool Has(std::string_view name) const;
  std::vector<Ref<Sprite>> LoadSprites(std::string_view sheet);
  /// Bytes of a file by its full path; none, with a log line, when it is damaged.
  std::optional<std::string> Read(const std::string& path);
  void DestroyAssets();
  /// Lets go what nobody else refers to; a template only when it has not been asked for within the last so many
  /// seconds. A template is held by its root or a component there, not by an inner part. True when templates were among
  /// it: what they refer to is free only at the frame's end.
  static bool ForgetUnused(double keptSeconds = 60);
  /// Ends the sprites and textures that nobody else refers to. It happens by itself whenever many have been loaded:
  /// he who leafs through the book of heroes would else hold them all.
  static void ReleaseUnusedPictures();

  std::string file;
  std::vector<std::string> paths;  // of the files, as packed

 private:
  struct SpritePlace {
    std::string name, sheet, texture;
    Rect pixels;
    Sprite::Border border;
    float density = 1;
    Ref<Sprite> sprite;
  };
  struct Loaded {
    Ref<Thing> thing;
    double askedAt = 0;                  // real time
    std::vector<std::uint32_t> ownRefs;  // from the parts of a template to the components of its root
  };
  static bool IsIdleTemplate(const Loaded& loaded, double keptSeconds);
  Content(struct zip* archive, Kind kind);
  /// The built-in content, if this is a bundle and that file of it is there just the same.
  Content* BuiltInTwin(const std::string& path) const;
  void ReadSpriteList();
  void AddSprite(SpritePlace place);
  Sprite* LoadSprite(SpritePlace& place);

  struct zip* archive_;
  Kind kind_;
  std::unordered_multimap<std::string, std::size_t> names_;  // lower case → index of `paths`
  std::map<std::pair<std::size_t, std::type_index>, Loaded> loaded_;
  std::vector<std::size_t> loading_;  // a layout that copies itself must not go on for ever
  std::vector<SpritePlace> sprites_;
  std::unordered_map<std::string, std::size_t> spriteNames_;
  std::unordered_map<std::string, std::vector<std::size_t>> sheets_;  // a sprite's own name counts as one too
};
