/*
 * Finds files in zip packages by loose, lower-case names, turns them into assets through the
 * registered readers and keeps a reference to each, so that a second request gets the same asset.
 * Find goes through the open packages in order and calls Load on each; a reader may call Load
 * again for what its asset needs. ForgetUnused and ReleaseUnusedPictures let go of assets whose
 * reference count is 1, meaning the package's own. The lists of open packages and orphans are
 * shared by the whole program, without a lock.
 */
#include "engine/assets/Content.h"

#include <zip.h>

#include <algorithm>
#include <sstream>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/objects/App.h"
#include "engine/objects/Object.h"

namespace {
// A file said to unpack to more than these 512 MB is reported as damaged before memory is set
// aside for it.
constexpr zip_uint64_t largestFile = 512u << 20;

std::vector<Content*>& OpenOnes() {                                 // as they are searched
  static std::vector<Content*>& open = *new std::vector<Content*>;  // asked until the very end
  return open;
}

/// Templates of closed packages that somebody still refers to.
std::vector<Ref<Object>>& Orphans() {
  static std::vector<Ref<Object>>& orphans = *new std::vector<Ref<Object>>;
  return orphans;
}

std::string Lower(std::string_view text) {
  std::string lower(text);
  for (char& c : lower)
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  return lower;
}

std::string_view Base(std::string_view path) {
  // Without a slash rfind gives npos, and npos + 1 is 0, so nothing is cut. "ui/Hero.Big.png"
  // gives "Hero.Big".
  path.remove_prefix(path.rfind('/') + 1);
  return path.substr(0, path.rfind('.'));
}

std::vector<std::uint32_t> RefsToComponents(const Object& object) {
  std::vector<std::uint32_t> refs;
  for (const Component* component : object.Components()) refs.push_back(component->RefCount());
  return refs;
}

std::size_t pictureBytesSinceRelease = 0;
const AtPhase releasePictures(Phase::Cleanup, 110, [] {
  constexpr std::size_t many = 12 << 20;
  if (pictureBytesSinceRelease >= many) Content::ReleaseUnusedPictures();
});

template <class T>
void EndIfUnused(Ref<T>& held) {
  if (!held || held->RefCount() > 1) return;
  const T* const unused = held.Get();
  held.Reset();
  delete unused;
}

const AssetReader readText(typeid(TextAsset), {".txt", ".json", ".tsv", ".csv", ".bytes", ".xml"},
                           [](std::string_view bytes, const std::string&) -> Thing* {
                             TextAsset* text = new TextAsset;
                             text->bytes = bytes;
                             return text;
                           });
}  // namespace

Content::Content(struct zip* archive, Kind kind) : archive_(archive), kind_(kind) {
  const zip_int64_t count = zip_get_num_entries(archive, 0);
  for (zip_int64_t i = 0; i < count; ++i) {
    const char* name = zip_get_name(archive, static_cast<zip_uint64_t>(i), 0);
    const std::string path = name ? name : "";
    const std::size_t index = paths.size();
    paths.push_back(path);
    // "ui/Hero.png" is entered as "ui/hero.png", "ui/hero", "hero.png" and "hero", all with the
    // same index. A dot that begins the file name starts no ending.
    const std::string lower = Lower(path);
    const std::size_t slash = lower.rfind('/') + 1, dot = lower.rfind('.');
    names_.emplace(lower, index);
    if (dot != std::string::npos && dot > slash) names_.emplace(lower.substr(0, dot), index);
    if (slash > 0) {
      names_.emplace(lower.substr(slash), index);
      if (dot != std::string::npos && dot > slash) names_.emplace(lower.substr(slash, dot - slash), index);
    }
  }
  ReadSpriteList();
  std::vector<Content*>& open = OpenOnes();
  // lower_bound puts the package in front of others of its kind, so the latest bundle is searched
  // first.
  open.insert(std::ranges::lower_bound(open, kind_, {}, &Content::kind_), this);
}

Content::~Content() {
  std::erase(OpenOnes(), this);
  // Templates still in the map are handed over with a reference, since parts of them may be in
  // use; ForgetUnused ends them later.
  for (auto& [key, loaded] : loaded_)
    if (Object* object = dynamic_cast<Object*>(loaded.thing.Get())) Orphans().emplace_back(object);
  zip_discard(archive_);
}

std::unique_ptr<Content> Content::Open(const std::string& file, Kind kind, std::string& fault) {
  int code = 0;
  zip_t* archive = zip_open(file.c_str(), ZIP_RDONLY | ZIP_CHECKCONS, &code);
  if (!archive) {
    zip_error_t error;
    zip_error_init_with_code(&error, code);
    fault = zip_error_strerror(&error);
    zip_error_fini(&error);
    return nullptr;
  }
  std::unique_ptr<Content> content(new Content(archive, kind));
  content->file = file;
  return content;
}

std::optional<std::string> Content::Read(const std::string& path) {
  zip_stat_t stat;
  zip_file_t* packed = nullptr;
  std::string bytes;
  bool whole = false;
  if (zip_stat(archive_, path.c_str(), 0, &stat) == 0 && (stat.valid & ZIP_STAT_SIZE) && stat.size <= largestFile)
    packed = zip_fopen(archive_, path.c_str(), 0);
  if (packed) {
    bytes.resize(stat.size);
    // zip_fread may give fewer bytes than asked for, hence the loop. An empty file skips it and
    // can still pass as whole.
    std::size_t done = 0;
    zip_int64_t read = 0;
    while (done < bytes.size() && (read = zip_fread(packed, bytes.data() + done, bytes.size() - done)) > 0)
      done += static_cast<std::size_t>(read);
    // The checksum is compared when the end is read.
    char beyond = 0;
    whole = done == bytes.size() && read >= 0 && zip_fread(packed, &beyond, 1) == 0;
    zip_fclose(packed);
  }
  if (whole) return bytes;
  Log::Error("damaged: " + path + " in " + file);
  return std::nullopt;
}

Content* Content::BuiltInTwin(const std::string& path) const {
  const auto builtIn = std::ranges::find(OpenOnes(), Kind::BuiltIn, &Content::kind_);
  zip_stat_t own, other;
  if (kind_ != Kind::Bundle || builtIn == OpenOnes().end() || zip_stat(archive_, path.c_str(), 0, &own) != 0 ||
      zip_stat((*builtIn)->archive_, path.c_str(), 0, &other) != 0)
    return nullptr;
  // The same path, size and checksum count as the same picture, without unpacking either.
  return own.size == other.size && own.crc == other.crc ? *builtIn : nullptr;
}

Content::Found Content::Load(std::string_view name, const std::type_info& type, Thing*& thing) {
  const std::string lower = Lower(name);
  if (type == typeid(Sprite)) {
    if (const auto at = spriteNames_.find(lower); at != spriteNames_.end()) {
      thing = LoadSprite(sprites_[at->second]);
      return thing ? Found::Good : Found::Damaged;
    }
    // A picture of its own counts as one sprite.
    Thing* texture = nullptr;
    const Found found = Load(name, typeid(Texture), texture);
    if (found != Found::Good) return found;
    const Texture& whole = static_cast<Texture&>(*texture);
    AddSprite({lower, lower, std::string(name), {0, 0, float(whole.Width()), float(whole.Height())}, {}, 1, {}});
    thing = LoadSprite(sprites_.back());
    return Found::Good;
  }
  // A text asked for as "hero", with "hero.txt" packed third and "hero.json" seventh, is read from
  // "hero.txt"; files with no reader for the type are passed over.
  const auto [first, last] = names_.equal_range(lower);
  std::size_t index = paths.size();
  AssetReader::Read read = nullptr;
  for (auto at = first; at != last; ++at)  // the first file packed under the name, not the last one found
    if (at->second < index)
      if (const AssetReader::Read reader = FindReader(type, Lower(paths[at->second]))) {
        index = at->second;
        read = reader;
      }
  if (!read) return Found::Nothing;
  // Layouts show the built-in sheets, and code those of the bundles: the same picture is kept once.
  if (Content* const twin = type == typeid(Texture) ? BuiltInTwin(paths[index]) : nullptr)
    return twin->Load(paths[index], type, thing);
  // A reader may load more assets and so add entries to this map; `known` stays good because a
  // std::map doesn't move its elements.
  Loaded& known = loaded_[{index, type}];
  known.askedAt = Clock::RealTime();
  if ((thing = known.thing)) return Found::Good;
  constexpr std::size_t mostWaiting = 20;  // a longer chain would exhaust the stack
  // When A needs B and B needs A, the second request for A finds it still in loading_ and fails in
  // place of recursing without end.
  const bool needsItself = std::find(loading_.begin(), loading_.end(), index) != loading_.end();
  if (needsItself || loading_.size() >= mostWaiting) {
    Log::Error(paths[index] + (needsItself ? " needs itself" : " is needed through too many others"));
    return Found::Damaged;
  }
  const std::optional<std::string> bytes = Read(paths[index]);
  if (!bytes) return Found::Damaged;
  loading_.push_back(index);
  const std::string base(Base(paths[index]));
  thing = read(*bytes, base);
  loading_.pop_back();
  if (!thing) return Found::Damaged;
  if (Asset* asset = dynamic_cast<Asset*>(thing); asset && asset->Name().empty()) asset->SetName(base);
  // Kept only on success, so a damaged file is read anew at each request.
  known.thing = thing;
  if (type == typeid(Texture)) pictureBytesSinceRelease += static_cast<Texture*>(thing)->Bytes();
  // These counts are taken before the caller has seen the template; IsIdleTemplate compares later
  // ones with them.
  if (type == typeid(Object)) known.ownRefs = RefsToComponents(*static_cast<Object*>(thing));
  return Found::Good;
}

Content::Found Content::Find(std::string_view name, const std::type_info& type, Thing*& thing) {
  // Runs over a copy, so a package opened while an asset loads can't upset the loop. A damaged
  // file ends the search: later packages aren't tried.
  for (Content* content : std::vector(OpenOnes()))
    if (const Found found = content->Load(name, type, thing); found != Found::Nothing) return found;
  return Found::Nothing;
}

bool Content::Has(std::string_view name) const {
  const std::string lower = Lower(name);
  return names_.contains(lower) || spriteNames_.contains(lower);
}

// Asks names and endings only and reads no file, so true doesn't promise that the asset can be
// loaded.
bool Content::Has(std::string_view name, const std::type_info& type) {
  const std::string lower = Lower(name);
  const bool isSprite = type == typeid(Sprite);
  if (isSprite && Has(name, typeid(Texture))) return true;  // a picture of its own
  return std::ranges::any_of(OpenOnes(), [&](const Content* content) {
    if (isSprite) return content->spriteNames_.contains(lower);
    const auto [first, last] = content->names_.equal_range(lower);
    return std::any_of(first, last,
                       [&](const auto& entry) { return FindReader(type, Lower(content->paths[entry.second])); });
  });
}

void Content::ReadSpriteList() {
  if (!names_.contains("sprites.list")) return;
  const std::optional<std::string> text = Read("sprites.list");
  // An unreadable list becomes an empty stream that ends at once, so the line logged by Read stays
  // the only one.
  std::istringstream lines(text.value_or(""));
  SpritePlace place;
  Rect& r = place.pixels;
  Sprite::Border& b = place.border;
  // Reading stops at the first entry with a broken number or a density not above 0; the entries
  // before it stay.
  while (lines >> place.name >> place.sheet >> place.texture >> r.x >> r.y >> r.width >> r.height >> b.left >>
             b.bottom >> b.right >> b.top >> place.density &&
         place.density > 0)
    AddSprite(place);
  if (!lines.eof()) Log::Error("damaged: sprites.list in " + file);
}

void Content::AddSprite(SpritePlace place) {
  const std::string name = Lower(place.name), sheet = Lower(place.sheet);
  // The number stored is the index that push_back fills below. Of sprites with the same name the
  // first wins here, while sheets_ lists all of them.
  spriteNames_.emplace(name, sprites_.size());
  sheets_[sheet].push_back(sprites_.size());
  if (name != sheet) sheets_[name].push_back(sprites_.size());
  sprites_.push_back(std::move(place));
}

Sprite* Content::LoadSprite(SpritePlace& place) {
  if (place.sprite) return place.sprite;
  Thing* texture = nullptr;
  if (Load(place.texture, typeid(Texture), texture) != Found::Good) return nullptr;
  place.sprite = Sprite::Create(static_cast<Texture*>(texture), place.pixels, place.name, place.border);
  place.sprite->density = place.density;
  return place.sprite;
}

std::vector<Ref<Sprite>> Content::LoadSprites(std::string_view sheet) {
  std::vector<Ref<Sprite>> found;
  if (const auto at = sheets_.find(Lower(sheet)); at != sheets_.end())
    for (const std::size_t index : at->second)
      if (Sprite* sprite = LoadSprite(sprites_[index])) found.emplace_back(sprite);
  // Either no sheet has that name or none of its sprites could be loaded: a picture of its own
  // still gives a list of one.
  if (found.empty()) {
    Thing* single = nullptr;
    if (Load(sheet, typeid(Sprite), single) == Found::Good) found.emplace_back(static_cast<Sprite*>(single));
  }
  return found;
}

/// Templates hold their pictures: kept for ever, they would in the end hold all of them.
bool Content::IsIdleTemplate(const Loaded& loaded, double keptSeconds) {
  const Object& root = *static_cast<Object*>(loaded.thing.Get());
  // With own counts of {2, 1}, counts of {3, 1} mean that somebody holds the first component, and
  // the template stays. Lower counts pass; a different number of components doesn't.
  return Clock::RealTime() > loaded.askedAt + keptSeconds && root.RefCount() == 1 &&
         std::ranges::equal(RefsToComponents(root), loaded.ownRefs, std::less_equal());
}

bool Content::ForgetUnused(double keptSeconds) {
  bool hasEndedTemplates = false;
  // No waiting time applies to orphans: one is ended as soon as this list holds the last reference
  // to its root.
  std::erase_if(Orphans(), [](const Ref<Object>& object) {
    if (!object) return true;
    if (object->RefCount() > 1) return false;
    Object::DestroyNow(object);
    return true;
  });
  for (Content* content : OpenOnes()) {
    for (SpritePlace& place : content->sprites_)
      if (place.sprite && place.sprite->RefCount() == 1) place.sprite.Reset();
    for (auto& [key, loaded] : content->loaded_) {
      if (!loaded.thing) continue;
      if (key.second != typeid(Object)) {
        if (loaded.thing->RefCount() == 1) loaded.thing.Reset();
      } else if (IsIdleTemplate(loaded, keptSeconds)) {
        Object::DestroyNow(static_cast<Object*>(loaded.thing.Get()));
        hasEndedTemplates = true;
      }
    }
  }
  return hasEndedTemplates;
}

void Content::ReleaseUnusedPictures() {
  pictureBytesSinceRelease = 0;
  // The sprites of all packages go before any texture: bundles come after the built-in package,
  // and a single pass would judge its textures before the bundle sprites made from them are gone.
  for (Content* content : OpenOnes())
    for (SpritePlace& place : content->sprites_) EndIfUnused(place.sprite);
  for (Content* content : OpenOnes())
    for (auto& [key, loaded] : content->loaded_)
      if (key.second == typeid(Texture)) EndIfUnused(loaded.thing);
}

void Content::DestroyAssets() {
  // Reference counts aren't asked here: the assets end even while others refer to them.
  for (SpritePlace& place : sprites_) delete place.sprite.Get();
  for (auto& [key, loaded] : loaded_) {
    if (Object* object = dynamic_cast<Object*>(loaded.thing.Get()))
      Object::DestroyNow(object);
    else
      delete loaded.thing.Get();
  }
  // Leaves nothing for the destructor to pass on to Orphans().
  loaded_.clear();
}
