/*
 * Runs the packer program on small folders of content and checks what it writes and says. Each
 * test has a temporary folder of its own, with the sources in `in` and the result in `out`: the
 * fixture fills the first, Pack starts the program, and Read, Holds and Table look into the
 * second. The tests cover how content is shared among packages, how versions of bundles grow, how
 * texts become tables and maps, and how mistakes are reported. Because `out` stays between the
 * runs of one test, a later run can be compared with an earlier one.
 */
#include <gtest/gtest.h>
#include <zip.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <string>

#include "engine/base/Format.h"
#include "engine/base/Json.h"

// The packer as the build runs it: a program with two folders.

namespace fs = std::filesystem;

namespace {
class Packer : public testing::Test {
 protected:
  void SetUp() override {
    std::string path = (fs::temp_directory_path() / "packer-test-XXXXXX").string();
    // mkdtemp replaces the six X in place, so it gets the string's own buffer, and the path is
    // valid for `folder_` only afterwards.
    ASSERT_TRUE(mkdtemp(path.data()));
    folder_ = path;
    WriteGood();
  }
  void TearDown() override { fs::remove_all(folder_); }

  /// A small content without a mistake.
  void WriteGood() {
    // Empties the sources alone. What was packed before stays in `out`, which the test of failing
    // content depends on.
    fs::remove_all(folder_ / "in");
    Write("theme.xml", "<Theme><Color name='gold' value='#ffcc00'/></Theme>");
    Write("sprites.txt", "coin 20x20 slice=4\n  circle inset=1 fill=gold\n  glyph star inset=2\n  glyph 5\n");
    Write("figures/signs.txt", "sign star\n  #ffcc00~ M50 10 L90 90 H10Z\n");
    Write("layouts/Shop.xml", "<Panel name='Shop'/>");
  }

  void Write(const std::string& file, const std::string& text) {
    fs::create_directories((folder_ / "in" / file).parent_path());
    // The temporary stream closes at the end of this statement, so the file is complete before the
    // packer starts.
    std::ofstream(folder_ / "in" / file) << text;
  }
  std::string Read(const std::string& file) const {
    // A file that isn't there reads as an empty string instead of failing.
    std::ifstream in(folder_ / "out" / file, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
  }
  /// What it says; `good` is whether it was content.
  std::string Pack(bool& good) {
    // The single quotes keep a path with spaces in one piece, and 2>&1 sends the error output into
    // the same pipe.
    const std::string command = std::string(BUILD_FOLDER "/packer '") + (folder_ / "in").string() + "' '" +
                                (folder_ / "out").string() + "' 2>&1";
    std::string said;
    FILE* pipe = popen(command.c_str(), "r");
    // `c` is an int because EOF lies outside the values of a byte. Reading to the end before
    // pclose keeps the packer from waiting on a full pipe; pclose then gives the exit status, zero
    // for good content.
    for (int c; (c = std::fgetc(pipe)) != EOF;) said += static_cast<char>(c);
    good = pclose(pipe) == 0;
    return said;
  }
  bool Holds(const std::string& package, const char* file) const {
    zip_t* archive = zip_open((folder_ / "out" / package).c_str(), ZIP_RDONLY, nullptr);
    const bool holds = archive && zip_name_locate(archive, file, 0) >= 0;
    // Closes the archive without writing anything back, also when the file wasn't found.
    if (archive) zip_discard(archive);
    return holds;
  }
  /// What the file of a table says once it is unpacked.
  std::string Table(const std::string& package, const std::string& name) const {
    zip_t* archive = zip_open((folder_ / "out" / package).c_str(), ZIP_RDONLY, nullptr);
    zip_file_t* file = archive ? zip_fopen(archive, ("tables/" + name + "_za.bytes").c_str(), 0) : nullptr;
    // What zip_fread delivers is still packed once more, and Inflate undoes that second layer. The
    // buffer takes up to 10000 packed bytes, so a larger table would arrive cut short and needs a
    // larger number here.
    std::string packed(10000, '\0'), text;
    packed.resize(file ? static_cast<std::size_t>(zip_fread(file, packed.data(), packed.size())) : 0);
    if (file) zip_fclose(file);
    if (archive) zip_discard(archive);
    return Inflate(packed, text) ? text : "damaged";
  }
  fs::path folder_;
};
}  // namespace

TEST_F(Packer, SharesTheContentOutAmongPackages) {
  // The longer path wins over the shorter one: Shop.xml follows `layouts` into the bundle, while
  // Login.xml goes to builtin. A plus adds the bundle to builtin instead of replacing it, so
  // Card.xml is in both. Content without a line of its own, such as the theme, lands in builtin.
  Write("bundles.txt", "# where to\nlayouts shop\nlayouts/first builtin\nlayouts/both +shop\n");
  Write("layouts/first/Login.xml", "<Screen name='Login'/>");
  Write("layouts/both/Card.xml", "<Panel name='Card'/>");
  bool good = false;
  EXPECT_EQ(Pack(good), "");
  EXPECT_TRUE(good);
  EXPECT_TRUE(Holds("bundles/shop", "layouts/Shop.xml"));
  EXPECT_FALSE(Holds("bundles/shop", "scenes.list")) << "a card is no scene";
  EXPECT_FALSE(Holds("builtin.zip", "layouts/Shop.xml"));
  EXPECT_TRUE(Holds("bundles/shop", "layouts/both/Card.xml"));
  for (const char* file : {"layouts/first/Login.xml", "layouts/both/Card.xml", "theme.xml", "sprites.list",
                           "sprites/ui.png", "scenes.list"})
    EXPECT_TRUE(Holds("builtin.zip", file)) << file;

  // Zip entries carry times of change, so equal bytes demand that the time of packing doesn't get
  // into them.
  const std::string before = Read("builtin.zip");
  Pack(good);
  EXPECT_EQ(Read("builtin.zip"), before) << "the same content gives the same bytes";
}

TEST_F(Packer, ListsTheBundlesWithTheirVersions) {
  Write("bundles.txt", "layouts shop\ntexts book\n");
  Write("texts/a.txt", "a");
  // Packs and returns the names and versions in the order of the list, after comparing each size
  // and checksum with the bytes of the bundle itself. The result depends on the calls before it,
  // as versions go on from the previous run.
  const auto versions = [this] {
    bool good = false;
    EXPECT_EQ(Pack(good), "");
    Json list;
    EXPECT_TRUE(Json::Parse(Read("Versions.txt"), list));
    std::string text;
    for (const Json& bundle : list["bundles"].Items()) {
      const std::string name = bundle["bundleName"].Text(), bytes = Read("bundles/" + name);
      EXPECT_EQ(bundle["size"].Int64(), static_cast<std::int64_t>(bytes.size()));
      EXPECT_EQ(bundle["crc"].Int64(), Crc32(bytes));
      text += name + ' ' + bundle["version"].Text() + ' ';
    }
    return text;
  };
  // The list puts book first although bundles.txt names shop first. The same content keeps its
  // version, and a change to one text raises the bundle that holds it and no other.
  EXPECT_EQ(versions(), "book 1 shop 1 ");
  EXPECT_EQ(versions(), "book 1 shop 1 ");
  Write("texts/a.txt", "b");
  EXPECT_EQ(versions(), "book 2 shop 1 ");
}

TEST_F(Packer, TurnsTheTextsOfTablesIntoTheirFiles) {
  // A heading names the columns of the rows below it. `MaxLv,StartLv` puts one cell into two
  // columns, so 10 appears twice, and `Price=5` is a default that a row may override, here with 6.
  // A dash leaves a cell out, an indented line continues its row, and `[]` drops columns and
  // defaults, so Grade 3 has no price. The members come out in the table's order, not the
  // heading's.
  Write("tables/DataMain_Grade.txt",
        "# Grades\n[MaxLv,StartLv Grade Price=5]\n10 1 Price=6  # a remark\n- \"2\"\n  "
        "stat_grow_factor=1.50\n[]\nGrade=3\n[Grade MaxLv,StartLv=7]\n4\n");
  // Row 2 is written first but comes out second, since a.txt is read before b.txt. Within quotes a
  // # starts no remark, \" becomes a plain quote, and \n stays a backslash and an n, which is why
  // the JSON shows the backslash doubled.
  Write("tables/MessageData_StringTable/b.txt", "[StringKey Korean]\n2 \"a \\\"b\\\" \\n#c\"\n");
  Write("tables/MessageData_StringTable/a.txt", "[StringKey Korean]\n1 가 English=\"x y\"\n");
  // The translation is joined to the row with the same StringKey. Row 2 has none and simply lacks
  // the Japanese member.
  Write("translations/Japanese/MessageData_StringTable.txt", "[StringKey Japanese]\n1 あ\n");
  bool good = false;
  const std::string said = Pack(good);
  ASSERT_TRUE(good) << said;
  const std::string grades =
      "[{\"Grade\":1,\"StartLv\":10,\"MaxLv\":10,\"Price\":6},\n"
      "{\"Grade\":2,\"stat_grow_factor\":1.5,\"Price\":5},\n{\"Grade\":3},\n"
      "{\"Grade\":4,\"StartLv\":7,\"MaxLv\":7}]";
  for (const char* package : {"builtin.zip", "bundles/restext_kr", "bundles/restext_tw"})
    EXPECT_EQ(Table(package, "DataMain_Grade"), grades) << package;
  EXPECT_EQ(Table("bundles/resmessagedata", "MessageData_StringTable"),
            "[{\"StringKey\":\"1\",\"Korean\":\"가\",\"English\":\"x y\",\"Japanese\":\"あ\"},\n"
            "{\"StringKey\":\"2\",\"Korean\":\"a \\\"b\\\" \\\\n#c\"}]");
}

TEST_F(Packer, ReadsDrawnMaps) {
  // The map is drawn with north on top, while posy counts from the bottom: of two lines the first
  // gets 1 and the last 0. Spaces merely separate the cells, so the one leading the first row
  // doesn't shift it. `T` takes its meaning from the line above the drawing.
  Write("tables/MapItemData_0007.txt", "# a map\nT = Map_Tree\n\n T ~ a  # north\n1 . -\n");
  bool good = false;
  const std::string said = Pack(good);
  ASSERT_TRUE(good) << said;
  EXPECT_EQ(Table("bundles/resstagedata", "MapItemData_0007"),
            "[{\"posx\":0,\"posy\":1,\"tiletype\":3,\"objecttype\":\"deco\",\"objecttype_param\":\"Map_Tree\"},\n"
            "{\"posx\":1,\"posy\":1,\"tiletype\":2,\"objecttype\":\"used\"},\n"
            "{\"posx\":2,\"posy\":1,\"tiletype\":1,\"objecttype\":\"enemy\",\"objecttype_param\":\"1\"},\n"
            "{\"posx\":0,\"posy\":0,\"tiletype\":1,\"objecttype\":\"player\",\"objecttype_param\":\"1\"},\n"
            "{\"posx\":1,\"posy\":0,\"tiletype\":1,\"objecttype\":\"used\"},\n"
            "{\"posx\":2,\"posy\":0,\"tiletype\":0,\"objecttype\":\"none\"}]");
}

TEST_F(Packer, TellsFileAndLineAndKeepsWhatWasPacked) {
  bool good = false;
  Pack(good);
  const std::string before = Read("builtin.zip");
  // Without this, a missing package would read as empty before and after, and the comparisons
  // below would prove nothing.
  ASSERT_FALSE(before.empty());
  struct Case {
    const char *file, *text, *said;
  };
  const Case cases[] = {
      {"sprites.txt", "coin 20x20\n  blob fill=gold\n", "sprites.txt:2: error: no shape is called blob"},
      {"sprites.txt", "coin 20x20\n  round fill=golden\n", "sprites.txt:2: error: \"fill=golden\" is no option"},
      {"sprites.txt", "coin 20x20\n  round\n\ncoin 20x20\n", "sprites.txt:4: error: a second sprite coin"},
      {"sprites.txt", "coin\n", "sprites.txt:1: error: neither a sprite"},
      {"sprites.txt", "coin 20x20000\n", "sprites.txt:1: error: larger than"},
      {"sprites.txt", "  round\n", "sprites.txt:1: error: a layer belongs below"},
      {"sprites.txt", "a = nothing 1\n", "sprites.txt:1: error: no shape nothing above"},
      {"sprites.txt", "shape s 9x9\n  glyph $2\na = s 1\n", "sprites.txt:3: error: the shape asks for more"},
      {"sprites.txt", "coin 20x20\n  glyph 🪙\n", "sprites.txt:2: error: coin: no sign is called \"🪙\""},
      {"figures/signs.txt", "sign a\n  red M0 0Z\n", "figures/signs.txt:2: error: red is no colour"},
      {"figures/signs.txt", "sign a\nsign a\n", "figures/signs.txt:2: error: a second sign a"},
      {"sprites.txt", "coin 20x20\n  round inset=12\n", "sprites.txt:2: error: coin: no room is left"},
      {"layouts/Shop.xml", "<Panel>\n<Row>\n</Panel>", "layouts/Shop.xml:3: error: "},
      {"layouts/old/Shop.xml", "<Panel/>", "error: has the name of layouts/Shop.xml"},
      {"theme.xml", "<Theme>\n<Color name='gold' value='gilt'/></Theme>", "theme.xml:2: no colour: gilt"},
      {"tables/MapItemData_0007.txt", ". .\n. X\n", "tables/MapItemData_0007.txt:2: error: \"X\" is no cell"},
      {"tables/MapItemData_0007.txt", ". .\n.\n", "tables/MapItemData_0007.txt:2: error: has another count"},
      {"tables/DataMain_Grade.txt", "\n[Grade]\n1 2\n", "tables/DataMain_Grade.txt:3: error: \"2\" has no column"},
      {"tables/DataMain_Grade.txt", "[Grade]\n1\n  Prise=5\n", ":2: error: DataMain_Grade has no column Prise"},
      {"tables/DataMain_Grade.txt", "[Grade Level]\n", ":1: error: DataMain_Grade has no column Level"},
      {"tables/DataMain_Grade.txt", "[Grade]\n1.5\n", ":2: error: Grade takes a whole number, not \"1.5\""},
      {"tables/DataMain_Grade.txt", "[Grade]\n3000000000\n", ":2: error: Grade takes a whole number"},
      {"tables/DataMain_Grade.txt", "[Grade]\n7\n7\n",
       ":3: error: the row 7 is there already: tables/DataMain_Grade.txt:2"},
      {"tables/DataMain_Grade.txt", "7\n", ":1: error: the columns come first"},
      {"tables/MessageData_StringTable/a.txt", "[StringKey Korean]\n1 \"x\n", "a.txt:2: error: the closing quote"},
      {"translations/Korean/MessageData_StringTable.txt", "[StringKey Korean]\n7 가\n", ":2: error: there is no row 7"},
      {"translations/Korean/MessageData_StringTable.txt", "[StringKey Korean]\n1 가\n1 나\n",
       ":3: error: the row 1 has its Korean already"},
      {"tables/Grades.txt", "[Grade]\n", "error: there is no table Grades"},
      {"bundles.txt", "\nlayouts\n", "bundles.txt:2: error: a line is: path bundle"},
  };
  for (const Case& c : cases) {
    // Starts again from good sources, so that a mistake from the case before can't be the one
    // reported. The extra row 1 gives the translation cases a table to refer to: 7 is missing
    // there, and 1 can receive its Korean once.
    WriteGood();
    Write("tables/MessageData_StringTable/b.txt", "[StringKey English]\n1 a\n");
    Write(c.file, c.text);
    const std::string said = Pack(good);
    EXPECT_FALSE(good) << c.text;
    EXPECT_NE(said.find(c.said), std::string::npos) << c.text << said;
    // A failed run leaves the earlier package byte for byte as it was, and no folder out.new
    // beside it.
    EXPECT_EQ(Read("builtin.zip"), before);
    EXPECT_FALSE(fs::exists(folder_ / "out.new"));
  }
}
