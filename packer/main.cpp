#include <zip.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <optional>
#include <sstream>

#include "Faults.h"
#include "MapText.h"
#include "SpriteFile.h"
#include "SpriteSheets.h"
#include "TableText.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/layouts/LayoutNode.h"
#include "engine/layouts/LayoutTheme.h"
#include "engine/objects/App.h"

// packer CONTENT OUTPUT: packs the text files of the game into OUTPUT/builtin.zip, what the client starts with, and
// OUTPUT/bundles/NAME, what it downloads; OUTPUT/Versions.txt is the list of these, OUTPUT/gameserver_android.txt that
// of the servers. OUTPUT/news/ holds pictures for the web: pages of sprites whose names begin with "news_";
// OUTPUT/icon.png, the page "icon", is the window's.
// CONTENT/bundles.txt tells what goes where. Nothing is written when there is a mistake in any file;
// what was packed before stays.

namespace fs = std::filesystem;

namespace {
constexpr const char* builtIn = "builtin.zip";
constexpr const char* serverList = "gameserver_android.txt";

std::string BundlePath(const std::string& bundle) { return "bundles/" + bundle; }

using Contents = std::map<std::string, std::string>;  // path → bytes
using Packages = std::map<std::string, Contents>;

/// Lines of "path bundle": the longest path that a file's own begins with counts; all else is built in. With a "+"
/// before the bundle the file is built in as well.
class Distribution {
 public:
  void Read(const std::string& text, Faults& faults) {
    std::istringstream lines(text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
      std::istringstream words(line.substr(0, line.find('#')));
      std::string path, bundle, more;
      if (!(words >> path)) continue;
      if (!(words >> bundle) || words >> more)
        faults.Add("bundles.txt", number, "a line is: path bundle");
      else if (!rules_.emplace(path, bundle).second)
        faults.Add("bundles.txt", number, path + " is told twice");
    }
  }
  struct Place {
    std::string bundle;  // empty: in none
    bool isBuiltIn = true;
    std::vector<std::string> Packages() const {
      std::vector<std::string> packages;
      if (isBuiltIn) packages.emplace_back(builtIn);
      if (!bundle.empty()) packages.push_back(BundlePath(bundle));
      return packages;
    }
  };
  Place PlaceOf(const std::string& path) const {
    Place place;
    std::size_t longest = 0;
    for (const auto& [start, rule] : rules_) {
      if (!path.starts_with(start) || start.size() < longest) continue;
      longest = start.size();
      const bool isBoth = rule[0] == '+';
      place = rule == "builtin" ? Place() : Place{rule.substr(isBoth), isBoth};
    }
    return place;
  }

 private:
  std::map<std::string, std::string> rules_;
};

bool IsPacked(const fs::path& path) {
  const std::string name = path.filename().string(), ending = path.extension().string();
  return name[0] != '.' && ending != ".md" && ending != ".swp" && !name.ends_with("~") && name != "sprites.txt" &&
         name != "bundles.txt" && name != serverList;
}

/// Whether the file is a layout that can be loaded as a scene.
bool CheckXml(const std::string& path, const std::string& text, Faults& faults) {
  LayoutNode root;
  int line = 0;
  std::string error;
  if (!LayoutNode::Read(text, root, line, error)) faults.Add(path, line, error);
  return root.tag == "Screen" || root.tag == "Popup";
}

/// Texts of tables/: the table is told by the name of the file, or of its folder when several files make one table.
/// Those of translations/LANGUAGE/ are named like their table, and come after them.
class Tables {
 public:
  static bool Has(const std::string& path) { return path.starts_with("tables/") || IsTranslation(path); }
  void Read(const std::string& path, const std::string& text, Faults& faults) {
    if (IsTranslation(path)) return Translate(path, text, faults);
    std::string name = fs::path(path).parent_path().filename().string();
    if (name == "tables") name = fs::path(path).stem().string();
    const bool isMap = name.starts_with("MapItemData_");
    const TableEntry* const table = FindTable(isMap ? "ItemData_StageItem" : name);
    if (!table) return faults.Add(path, 0, "there is no table " + name);
    tables_.try_emplace(name, *table).first->second.Read(isMap ? RowsOfMap(text, path, faults) : text, path, faults);
  }
  /// All are built in, so that screens can be opened without a download, and come with the bundles as well.
  void Put(Packages& packages) const {
    for (const auto& [name, table] : tables_) {
      const std::string path = "tables/" + name + "_za.bytes", bytes = table.Pack();
      packages[builtIn][path] = bytes;
      for (const char* const bundle : BundlesOf(name)) packages[BundlePath(bundle)][path] = bytes;
    }
  }

 private:
  static bool IsTranslation(const std::string& path) { return path.starts_with("translations/"); }
  void Translate(const std::string& path, const std::string& text, Faults& faults) {
    const std::string name = fs::path(path).stem().string();
    const auto table = tables_.find(name);
    if (table == tables_.end()) return faults.Add(path, 0, "there is no table " + name);
    table->second.Complete(text, path, faults);
  }
  static std::vector<const char*> BundlesOf(const std::string& name) {
    if (name == "MessageData_StringSystem") return {};
    if (name.starts_with("MessageData_")) return {"resmessagedata"};
    if (name.starts_with("MapItemData_")) return {"resstagedata"};
    return {"restext_kr", "restext_jp", "restext_tw"};
  }
  std::map<std::string, TableText> tables_;
};

/// "assets.txt", built in: what the game finds by name, a line each: kind group name bundle path whether-built-in.
class Catalogue {
 public:
  void Add(const std::string& path, const Distribution::Place& place) {
    static const std::map<std::string, const char*> kinds = {
        {".xml", "template"}, {".controller", "animator"}, {".font", "font"}, {".png", "picture"}, {".jpg", "picture"}};
    const auto kind = kinds.find(fs::path(path).extension().string());
    if (kind == kinds.end() || path.find('/') == path.npos) return;
    Add(kind->second, fs::path(path).parent_path().filename().string(), fs::path(path).stem().string(), path, place);
  }
  void AddSprites(const SpriteSheets& sheets, const Distribution::Place& place) {
    std::istringstream lines(sheets.list);
    for (std::string line; std::getline(lines, line);)
      Add("sprite", sheets.page, line.substr(0, line.find(' ')), "sprites/" + sheets.page, place);
  }
  const std::string& Text() const { return text_; }

 private:
  void Add(const char* kind, const std::string& group, const std::string& name, const std::string& path,
           const Distribution::Place& place) {
    if (group.find(' ') != group.npos) return;  // found by path only
    const std::string& bundle = place.bundle.empty() ? "-" : place.bundle;
    const auto word = [](const std::string& text) { return text.find(' ') == text.npos ? text : '"' + text + '"'; };
    text_ += std::string(kind) + ' ' + group + ' ' + word(name) + ' ' + bundle + ' ' + word(path) +
             (place.isBuiltIn ? " 1\n" : " 0\n");
  }
  std::string text_;
};

Packages Collect(const fs::path& content, const std::string& cacheFolder, Contents& news, Faults& faults) {
  Packages packages;
  std::vector<std::string> paths;
  std::error_code fault;
  for (fs::recursive_directory_iterator at(content, fault), end; !fault && at != end; at.increment(fault))
    if (at->is_regular_file() && IsPacked(at->path())) paths.push_back(fs::relative(at->path(), content).string());
  std::sort(paths.begin(), paths.end());
  if (fault || paths.empty()) faults.Add(content.string(), 0, "no content here");

  const auto text = [&](const char* name) { return Files::Read((content / name).string()).value_or(""); };
  Distribution distribution;
  distribution.Read(text("bundles.txt"), faults);

  std::map<std::string, std::string> layouts;
  std::vector<SpriteText> spriteTexts = {{"sprites.txt", text("sprites.txt")}};
  Tables tables;
  Catalogue catalogue;
  for (const std::string& path : paths) {
    const std::optional<std::string> bytes = Files::Read((content / path).string());
    if (!bytes) {
      faults.Add(path, 0, "can't be read");
      continue;
    }
    if (Tables::Has(path)) {
      tables.Read(path, *bytes, faults);
      continue;
    }
    if (path.starts_with("figures/")) continue;
    if (path.starts_with("sprites/") && path.ends_with(".txt")) {
      spriteTexts.push_back({path, *bytes});
      continue;
    }
    const Distribution::Place place = distribution.PlaceOf(path);
    if (path.starts_with("sounds/") && path.ends_with(".txt") && !path.starts_with("sounds/voices_")) {
      packages[builtIn]["sounds.txt"] += '\n' + *bytes;  // the catalogue, which came before, goes on
      continue;
    }
    catalogue.Add(path, place);
    std::string scene;
    if (path.ends_with(".xml")) {
      if (CheckXml(path, *bytes, faults)) scene = fs::path(path).stem().string() + '\n';
      const auto [first, isNew] = layouts.emplace(fs::path(path).stem().string(), path);
      if (!isNew) faults.Add(path, 1, "has the name of " + first->second);
    }
    for (const std::string& package : place.Packages()) {
      packages[package][path] = *bytes;
      if (!scene.empty()) packages[package]["scenes.list"] += scene;
    }
  }

  tables.Put(packages);

  const std::string theme = text("theme.xml");
  if (!LayoutTheme::Current().Read(theme, "theme.xml")) faults.Add("theme.xml", 0, "see above");
  const Figures figures(text(Figures::kitFile), text(Figures::signsFile), text(Figures::castFile), faults);
  spriteTexts.insert(spriteTexts.begin() + 1, {Figures::castFile, figures.SpriteText()});
  const std::vector<SpriteRecipe> sprites = ReadSprites(spriteTexts, figures, faults);
  if (faults.Any()) return packages;  // the rest takes a while
  for (SpriteSheets& sheets : DrawSprites(sprites, theme, cacheFolder, faults)) {
    if (sheets.page.starts_with("news_") || sheets.page == "icon") {
      news[(sheets.page == "icon" ? "" : "news/") + sheets.page + ".png"] = sheets.textures.front().bytes;
      continue;
    }
    const Distribution::Place place = distribution.PlaceOf("sprites/" + sheets.page);
    catalogue.AddSprites(sheets, place);
    for (const std::string& name : place.Packages()) {
      std::map<std::string, std::string>& package = packages[name];
      package["sprites.list"] += sheets.list;
      for (const SpriteSheets::File& texture : sheets.textures) package[texture.path] = texture.bytes;
    }
    sheets = {};  // there are hundreds of megabytes of them
  }
  packages[builtIn]["assets.txt"] = catalogue.Text();
  return packages;
}

/// The same content gives the same bytes: a bundle's checksum changes only with what is in it.
bool WriteZip(const fs::path& file, const std::map<std::string, std::string>& entries) {
  fs::create_directories(file.parent_path());
  zip_t* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
  if (!archive) return false;
  constexpr zip_uint16_t noTime = 0, firstDay = 1 << 5 | 1;  // 1 January 1980
  bool good = true;
  for (const auto& [path, bytes] : entries) {
    zip_source_t* source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
    const zip_int64_t index = source ? zip_file_add(archive, path.c_str(), source, ZIP_FL_ENC_UTF_8) : -1;
    good = good && index >= 0 && zip_file_set_dostime(archive, index, noTime, firstDay, 0) == 0;
    if (good && path.ends_with(".png")) zip_set_file_compression(archive, index, ZIP_CM_STORE, 0);
  }
  if (good && zip_close(archive) == 0) return true;
  zip_discard(archive);
  return false;
}

/// The list that the client compares with what it has. A bundle's version grows each time its bytes have changed since
/// the last packing.
bool WriteVersions(const fs::path& fresh, const fs::path& before, const Packages& packages) {
  constexpr const char* file = "Versions.txt";
  Json old, bundles = Json::NewList();
  Json::Parse(Files::Read((before / file).string()).value_or(""), old);
  for (const auto& [package, entries] : packages) {
    if (package == builtIn) continue;
    const std::optional<std::string> bytes = Files::Read((fresh / package).string());
    if (!bytes) return false;
    const std::string name = fs::path(package).filename().string();
    const std::uint32_t crc = Crc32(*bytes);
    std::int64_t version = 1;
    for (const Json& known : old["bundles"].Items())
      if (known["bundleName"].Text() == name) version = known["version"].Int64() + (known["crc"].Int64() != crc);
    Json bundle;
    bundle.Set("bundleName", name).Set("version", version).Set("crc", crc);
    bundles.Add(bundle.Set("size", static_cast<std::int64_t>(bytes->size())));
  }
  return Files::WriteWhole((fresh / file).string(), Json::NewRecord().Set("bundles", bundles).WritePretty());
}
}  // namespace

/// The log hands its lines to the next frame for those who listen; here are neither.
void App::OnMainThread(std::function<void()>) {}

int main(int argc, char** argv) {
  if (argc != 3) {
    std::fprintf(stderr, "packer CONTENT OUTPUT\n");
    return 2;
  }
  const fs::path output = fs::absolute(argv[2]);
  const fs::path fresh = output.string() + ".new", old = output.string() + ".old";
  Faults faults;
  Contents news;
  const Packages packages = Collect(argv[1], output.string() + ".cache", news, faults);
  std::error_code fault;
  fs::remove_all(fresh, fault);
  for (const auto& [file, entries] : packages)
    if (!faults.Any() && !WriteZip(fresh / file, entries)) faults.Add(file, 0, "can't be written");
  for (const auto& [file, bytes] : news)
    if (!faults.Any() && !Files::WriteWhole((fresh / file).string(), bytes)) faults.Add(file, 0, "can't be written");
  if (const std::optional<std::string> servers = Files::Read((fs::path(argv[1]) / serverList).string())) {
    Json list;
    std::string error;
    if (!Json::Parse(*servers, list, &error)) faults.Add(serverList, 0, error);
    if (!faults.Any() && !Files::WriteWhole((fresh / serverList).string(), *servers))
      faults.Add(serverList, 0, "can't be written");
  }
  if (!faults.Any() && !WriteVersions(fresh, output, packages)) faults.Add("Versions.txt", 0, "can't be written");
  if (!faults.Any()) {
    // Files writes for its own user alone, but whoever may run the client reads these.
    for (const fs::path& file : fs::recursive_directory_iterator(fresh, fault))
      fs::permissions(file, fs::perms::group_read | fs::perms::others_read, fs::perm_options::add, fault);
    fs::remove_all(old, fault);
    if (fs::exists(output)) fs::rename(output, old, fault);
    // A folder of a container's image can't be moved.
    if (fault == std::errc::cross_device_link) fs::remove_all(output, fault);
    if (!fault) fs::rename(fresh, output, fault);
    std::error_code ignored;
    if (fault) {
      faults.Add(output.string(), 0, fault.message());
      fs::rename(old, output, ignored);  // back
    } else {
      fs::remove_all(old, ignored);
    }
  }
  fs::remove_all(fresh, fault);
  return faults.Any() ? 1 : 0;
}
