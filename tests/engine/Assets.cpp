/*
 * Checks how assets are found, shared and released, how bundles are opened and unloaded, and how
 * downloaded bundles are kept in the cache. Most tests write their own archive with Zip() into the
 * harness's home folder, then open it or damage it first. What keeps an asset is a Ref to it, so
 * the tests hold and reset Refs in a set order and look at the list of loaded assets between the
 * steps. Failures are expected to give an empty result and a line in the log, not an exception.
 */
#include "engine/assets/Assets.h"

#include <gtest/gtest.h>
#include <zip.h>
#include <zlib.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <map>

#include "engine/assets/BundleCheck.h"
#include "engine/base/Files.h"
#include "engine/objects/Object.h"
#include "support/Harness.h"

namespace {
// Writes the entries in the order of their names and returns the bytes of the finished file. The
// sources refer to the strings in the map without copying them, so the map must last until
// zip_close(), which does the writing.
std::string Zip(const std::string& file, const std::map<std::string, std::string>& entries) {
  zip_t* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
  for (const auto& [name, bytes] : entries) {
    const zip_int64_t index =
        zip_file_add(archive, name.c_str(), zip_source_buffer(archive, bytes.data(), bytes.size(), 0), 0);
    // Stored without compression, so the contents stand in the file as they are and a test can
    // change a byte of a chosen entry.
    zip_set_file_compression(archive, static_cast<zip_uint64_t>(index), ZIP_CM_STORE, 0);
  }
  zip_close(archive);
  return Files::Read(file).value();
}

std::uint32_t Checksum(const std::string& bytes) {
  return static_cast<std::uint32_t>(
      crc32(0, reinterpret_cast<const Bytef*>(bytes.data()), static_cast<uInt>(bytes.size())));
}
}  // namespace

TEST(Assets, AreFoundByNameAndExactType) {
  Harness app;
  const Ref<Sprite> sprite = Assets::Load<Sprite>("ICON_Gold");
  ASSERT_TRUE(sprite);
  EXPECT_EQ(sprite->Name(), "icon_gold");
  EXPECT_EQ(sprite, Assets::Load<Sprite>("icon_gold"));
  EXPECT_TRUE(Assets::Load<TextAsset>("theme"));
  EXPECT_FALSE(Assets::Load<Object>("icon_gold")) << "a sprite is no template";
  EXPECT_FALSE(Assets::Load<Sprite>("no_such_thing"));
  EXPECT_TRUE(app.Logged("no Sprite called \"no_such_thing\""));
  EXPECT_TRUE(app.Logged("no Object called \"icon_gold\""));
}

TEST(Assets, WhatNobodyRefersToIsReleased) {
  Harness app;
  // Clears what was loaded earlier and is held by nobody, or the counts below would shift.
  Assets::ReleaseUnused();
  const std::size_t before = Assets::List().size();
  Ref<Sprite> sprite = Assets::Load<Sprite>("icon_gold"), other = Assets::Load<Sprite>("icon_gem");
  const Ref<Texture> texture = sprite->texture;
  other.Reset();
  Assets::ReleaseUnused();
  EXPECT_TRUE(sprite);
  EXPECT_TRUE(texture);
  // The two are the gold sprite and its texture; the gem went with its last Ref.
  EXPECT_EQ(Assets::List().size(), before + 2);
  sprite.Reset();
  const Ref<TextAsset> made = new TextAsset;  // also those that no file gave
  Assets::ReleaseUnused();
  EXPECT_TRUE(made);
  EXPECT_TRUE(texture) << "still held here, not by the sprite any more";
  // Two again, but now the texture and the asset made here, as the sprite has gone.
  EXPECT_EQ(Assets::List().size(), before + 2);
}

TEST(Assets, PicturesThatWereOnlyLookedAtDontPileUp) {
  Harness app;
  const Ref<Sprite> held = Assets::Load<Sprite>("figure_1001");
  const std::size_t before = Assets::TotalBytes(), each = held->texture->Bytes();
  for (int hero = 1002; hero <= 1017; ++hero) {
    // The Ref is a temporary and gone after this line. ReleaseUnused() isn't called here, so the
    // steps alone must keep the total down: sixteen pictures of this size would go beyond the
    // bound of ten.
    ASSERT_TRUE(Assets::Load<Sprite>("figure_" + std::to_string(hero)));
    app.Step();
    EXPECT_LT(Assets::TotalBytes(), before + 10 * each);
  }
  EXPECT_TRUE(held && held->texture);
}

TEST(Assets, ATemplateGoesWithItsPicturesWhenNobodyHoldsOrAsksForIt) {
  Harness app;
  const std::string file = app.Home() + "/cards";
  Zip(file, {{"Card.xml", R"(<Button name="Card" sprite="icon_gold"/>)"}});
  const Ref<Bundle> bundle = Bundle::Open(file, "cards");
  // Tells by the picture whether the template is still there: nothing else here refers to
  // icon_gold, so it leaves the list when the template does.
  const auto isKept = [&](float secondsLater) {
    app.Step(secondsLater);
    Assets::ReleaseUnused();
    app.Step();
    return std::ranges::count(Assets::List(), "icon_gold", &Assets::Loaded::name) > 0;
  };
  Ref<Object> root = bundle->Load<Object>("Card");
  EXPECT_TRUE(isKept(600));
  // A Ref to one component is enough to keep the whole template and its picture.
  Ref<Component> part = root->Components().back();
  root.Reset();
  EXPECT_TRUE(isKept(600));
  part.Reset();
  // Asked for and dropped at once: this renews the time it is kept, but doesn't keep it for ever.
  bundle->Load<Object>("Card");
  EXPECT_TRUE(isKept(5)) << "it may be wanted again soon";
  EXPECT_FALSE(isKept(600));
  EXPECT_TRUE(bundle->Load<Object>("Card"));
  bundle->Unload(true);
}

// Each layout holds a thousand copies of the one before, so Card3 in full would be 1000 * 1000 *
// 1000 copies from four short files. The copying has to stop early and still give a card.
TEST(Bundle, CopiesOfCopiesDontFillTheMemory) {
  Harness app;
  const std::string file = app.Home() + "/bomb";
  Zip(file, {{"Card0.xml", "<Panel name='Card0'/>"},
             {"Card1.xml", "<Panel name='Card1'><Copy of='Card0' times='1000'/></Panel>"},
             {"Card2.xml", "<Panel name='Card2'><Copy of='Card1' times='1000'/></Panel>"},
             {"Card3.xml", "<Panel name='Card3'><Copy of='Card2' times='1000'/></Panel>"}});
  const Ref<Bundle> bundle = Bundle::Open(file, "bomb");
  ASSERT_TRUE(bundle->Load<Object>("Card3"));
  EXPECT_LE(bundle->Load<Object>("Card3")->Children().size(), 1u);
  EXPECT_TRUE(app.Logged("too many copies of \"Card2\""));
  bundle->Unload(true);
}

// Each card nests 61 panels around a copy of the one below, so the 1499 cards in full would be
// over 90,000 levels deep. Two limits are met: one on how many layouts lead to another, one on the
// depth of the result.
TEST(Bundle, CopiesWithinCopiesDontExhaustTheStack) {
  Harness app;
  const std::string file = app.Home() + "/tower";
  std::string open, close;
  for (int i = 0; i < 60; ++i) open += "<Panel>", close += "</Panel>";
  std::map<std::string, std::string> layouts;
  std::string all;  // in this order none needs many others that aren't there yet
  for (int i = 1; i < 1500; ++i) {
    const std::string name = "Card" + std::to_string(i), below = "Card" + std::to_string(i - 1);
    // Every fifteenth card is listed, in ascending order, so each finds most of those below it
    // built already. Loading them this way meets the limit on depth, not the one on the chain of
    // layouts.
    if (i % 15 == 0) all += "<Copy of='" + name + "'/>";
    layouts[name + ".xml"] = "<Panel name='" + name + "'>" + open + "<Copy of='" + below + "'/>" + close + "</Panel>";
  }
  layouts["Towers.xml"] = "<Panel name='Towers'>" + all + "</Panel>";
  Zip(file, layouts);
  const Ref<Bundle> tower = Bundle::Open(file, "tower");
  EXPECT_TRUE(tower->Load<Object>("Card1499"));
  EXPECT_TRUE(app.Logged("is needed through too many others"));
  EXPECT_TRUE(tower->Load<Object>("Towers"));
  EXPECT_TRUE(app.Logged("too deep"));
}

TEST(Bundle, HoldsAssetsAndScenes) {
  Harness app;
  const std::string file = app.Home() + "/shop";
  Zip(file, {{"texts/Hello.txt", "hi"},
             {"scenes.list", "Market\n"},
             {"layouts/Market.xml", "<Screen name='Market'><Copy of='StallCard'/></Screen>"},
             {"cards/StallCard.xml", "<Panel name='StallCard' size='80,90'/>"}});
  Ref<Bundle> bundle = Bundle::Open(file, "shop");
  ASSERT_TRUE(bundle);
  // Found without its folder or ending, and in small letters.
  EXPECT_EQ(bundle->Load<TextAsset>("hello")->bytes, "hi");
  EXPECT_EQ(bundle->SceneNames(), std::vector<std::string>{"Market"});
  EXPECT_TRUE(app.Open("Market")->Find("StallCard"));
  // The same file under the same name gives the bundle that is open; under another name it gives
  // nothing.
  EXPECT_EQ(Bundle::Open(file, "shop"), bundle);
  EXPECT_FALSE(Bundle::Open(file, "another"));
  EXPECT_TRUE(app.Logged("is open already as shop"));

  const Ref<TextAsset> text = bundle->Load<TextAsset>("hello");
  // With false, assets already handed out stay valid while the bundle finds nothing any more. With
  // true, as further down, they go too and a Ref still held turns empty.
  bundle->Unload(false);
  EXPECT_TRUE(text);
  EXPECT_FALSE(bundle->Load<TextAsset>("hello"));
  const Ref<Bundle> again = Bundle::Open(file, "another");
  const Ref<TextAsset> second = again->Load<TextAsset>("hello");
  again->Unload(true);
  EXPECT_FALSE(second);
}

TEST(Bundle, DamagedFilesGiveOneLineAndNothing) {
  Harness app;
  const std::string file = app.Home() + "/bundle", part = app.Home() + "/part";
  const std::string whole = Zip(file, {{"Long.txt", std::string(5000, 'x')}, {"Short.txt", "y"}});
  EXPECT_FALSE(Bundle::Open(app.Home() + "/missing", "missing"));
  EXPECT_TRUE(app.Logged("bundle missing can't be opened"));
  // The directory of a ZIP file is at its end, so a file cut anywhere can't be opened.
  for (std::size_t length = 0; length < whole.size(); length += 1300) {
    Files::WriteWhole(part, whole.substr(0, length));
    EXPECT_FALSE(Bundle::Open(part, "part")) << "cut after " << length;
  }
  EXPECT_TRUE(app.Logged("bundle part can't be opened"));

  std::string bent = whole;
  // Long.txt comes first in the archive and is 5000 bytes long, so byte 2000 lies within it. The
  // directory is whole and the bundle opens; the damage shows when that entry is loaded, and the
  // other entry is unharmed.
  bent[2000] = 'z';
  Files::WriteWhole(part, bent);
  const Ref<Bundle> bundle = Bundle::Open(part, "part");
  ASSERT_TRUE(bundle);
  EXPECT_FALSE(bundle->Load<TextAsset>("Long"));
  EXPECT_TRUE(bundle->Load<TextAsset>("Short"));
  EXPECT_TRUE(app.Logged("damaged: Long.txt"));

  Zip(part + "2", {{"sprites.list", "tile sheet sheet 0 0 4 4 0 0 0 0 -1\n"}});  // it would be laid backwards for ever
  EXPECT_TRUE(Bundle::Open(part + "2", "sprites"));
  EXPECT_TRUE(app.Logged("damaged: sprites.list"));
}

TEST(BundleCache, KeepsOnlyWhatIsWhole) {
  Harness app;
  const std::string bytes = "what was downloaded", downloaded = app.Home() + "/download";
  const std::uint32_t crc = Checksum(bytes);
  // Writes the download anew for each call, because Store() takes the file away whether it keeps
  // it or not.
  const auto store = [&](std::string_view name, int version, std::uint32_t sum) {
    Files::WriteWhole(downloaded, bytes);
    const bool kept = BundleCache::Store(name, version, sum, downloaded);
    EXPECT_FALSE(Files::Exists(downloaded));
    return kept;
  };
  EXPECT_EQ(BundleCache::Find("hero", 1, crc), "");
  EXPECT_TRUE(store("hero", 1, crc));
  EXPECT_EQ(Files::Read(BundleCache::Find("hero", 1, crc)), bytes);
  // The checksum decides, not the version: version 2 with the same sum is served from what was
  // stored as version 1, while another sum finds nothing.
  EXPECT_EQ(Files::Read(BundleCache::Find("hero", 2, crc)), bytes) << "a new version of the same";
  EXPECT_EQ(BundleCache::Find("hero", 1, crc + 1), "");
  EXPECT_EQ(BundleCache::BytesUsed(), std::int64_t(bytes.size()));

  EXPECT_FALSE(store("hero", 3, crc + 1));
  EXPECT_TRUE(app.Logged("its checksum is wrong"));
  // Names that would lead to another folder, and the empty one, are refused although the checksum
  // is right.
  for (const char* name : {"../hero", "a/b", "..", ""}) EXPECT_FALSE(store(name, 1, crc)) << name;
  EXPECT_TRUE(app.Logged("it has no proper name"));

  // The path has to be fetched before the damage, since afterwards Find() returns an empty one.
  const std::string stored = BundleCache::Find("hero", 2, crc);
  Files::WriteWhole(stored, bytes.substr(5));
  EXPECT_EQ(BundleCache::Find("hero", 2, crc), "") << "damaged since";
  EXPECT_TRUE(app.Logged("is damaged and will be downloaded again"));
  BundleCache::Drop("hero");
  EXPECT_EQ(BundleCache::Find("hero", 1, crc), "");
  EXPECT_EQ(BundleCache::BytesUsed(), 0);
}

TEST(BundleCache, LargeFilesAreReadPieceByPiece) {
  Harness app;
  const std::string bytes(20 << 20, 'x'), downloaded = app.Home() + "/download";
  const std::uint32_t crc = Checksum(bytes);
  // Counts the calls until the check says it is done, the last one included, so 1 means that it
  // was done at once.
  const auto pieces = [](const std::function<bool()>& isDone) {
    int count = 1;
    while (!isDone()) ++count;
    return count;
  };
  Files::WriteWhole(downloaded, bytes);
  EXPECT_EQ(pieces([&] { return BundleCheck::Downloaded(downloaded); }), 3);
  EXPECT_TRUE(BundleCache::Store("hero", 1, crc, downloaded));
  EXPECT_EQ(pieces([&] { return BundleCheck::Stored("hero", 1, crc); }), 1) << "known since the download";
  const std::string stored = BundleCache::Find("hero", 1, crc);
  // One byte shorter, the file no longer matches what was known about it, so it is read again in
  // three pieces.
  Files::WriteWhole(stored, bytes.substr(1));
  EXPECT_EQ(pieces([&] { return BundleCheck::Stored("hero", 1, crc); }), 3);
  EXPECT_EQ(BundleCache::Find("hero", 1, crc), "");
  EXPECT_TRUE(app.Logged("is damaged and will be downloaded again"));
  // Having nothing to read counts as done at once, so a caller that repeats the check until it is
  // true comes to an end.
  EXPECT_TRUE(BundleCheck::Stored("hero", 2, crc)) << "there is none";
}
