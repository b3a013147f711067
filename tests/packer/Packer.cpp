#include <gtest/gtest.h>
#include <zip.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <string>

// The packer as the build runs it: a program with two folders.

namespace fs = std::filesystem;

namespace {
class Packer : public testing::Test {
 protected:
  void SetUp() override {
    std::string path = (fs::temp_directory_path() / "packer-test-XXXXXX").string();
    ASSERT_TRUE(mkdtemp(path.data()));
    folder_ = path;
    WriteGood();
  }
  void TearDown() override { fs::remove_all(folder_); }

  /// A small content without a mistake.
  void WriteGood() {
    fs::remove_all(folder_ / "in");
    Write("theme.xml", "<Theme><Color name='gold' value='#ffcc00'/></Theme>");
    Write("sprites.txt", "coin 20x20 slice=4\n  circle inset=1 fill=gold\n  glyph 🪙 inset=2\n");
    Write("layouts/Shop.xml", "<Panel name='Shop'/>");
  }

  void Write(const std::string& file, const std::string& text) {
    fs::create_directories((folder_ / "in" / file).parent_path());
    std::ofstream(folder_ / "in" / file) << text;
  }
  std::string Read(const std::string& file) const {
    std::ifstream in(folder_ / "out" / file, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
  }
  /// What it says; `good` is whether it was content.
  std::string Pack(bool& good) {
    const std::string command = std::string(BUILD_FOLDER "/packer '") + (folder_ / "in").string() + "' '" +
                                (folder_ / "out").string() + "' 2>&1";
    std::string said;
    FILE* pipe = popen(command.c_str(), "r");
    for (int c; (c = std::fgetc(pipe)) != EOF;) said += static_cast<char>(c);
    good = pclose(pipe) == 0;
    return said;
  }
  bool Holds(const std::string& package, const char* file) const {
    zip_t* archive = zip_open((folder_ / "out" / package).c_str(), ZIP_RDONLY, nullptr);
    const bool holds = archive && zip_name_locate(archive, file, 0) >= 0;
    if (archive) zip_discard(archive);
    return holds;
  }
  fs::path folder_;
};
}  // namespace

TEST_F(Packer, SharesTheContentOutAmongPackages) {
  Write("bundles.txt", "# where to\nlayouts shop\nlayouts/first builtin\n");
  Write("layouts/first/Login.xml", "<Panel name='Login'/>");
  bool good = false;
  EXPECT_EQ(Pack(good), "");
  EXPECT_TRUE(good);
  EXPECT_TRUE(Holds("bundles/shop", "layouts/Shop.xml"));
  EXPECT_FALSE(Holds("builtin.zip", "layouts/Shop.xml"));
  for (const char* file : {"layouts/first/Login.xml", "theme.xml", "sprites.list", "sprites/ui.png"})
    EXPECT_TRUE(Holds("builtin.zip", file)) << file;

  const std::string before = Read("builtin.zip");
  Pack(good);
  EXPECT_EQ(Read("builtin.zip"), before) << "the same content gives the same bytes";
}

TEST_F(Packer, TellsFileAndLineAndKeepsWhatWasPacked) {
  bool good = false;
  Pack(good);
  const std::string before = Read("builtin.zip");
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
      {"sprites.txt", "coin 20x20\n  glyph \xf3\xb0\x80\x80\n", "sprites.txt:2: error: no font has the glyph"},
      {"sprites.txt", "coin 20x20\n  round inset=12\n", "sprites.txt:2: error: coin: no room is left"},
      {"layouts/Shop.xml", "<Panel>\n<Row>\n</Panel>", "layouts/Shop.xml:3: error: "},
      {"layouts/old/Shop.xml", "<Panel/>", "error: has the name of layouts/Shop.xml"},
      {"theme.xml", "<Theme>\n<Color name='gold' value='gilt'/></Theme>", "theme.xml:2: no colour: gilt"},
      {"bundles.txt", "\nlayouts\n", "bundles.txt:2: error: a line is: path bundle"},
  };
  for (const Case& c : cases) {
    WriteGood();
    Write(c.file, c.text);
    const std::string said = Pack(good);
    EXPECT_FALSE(good) << c.text;
    EXPECT_NE(said.find(c.said), std::string::npos) << c.text << said;
    EXPECT_EQ(Read("builtin.zip"), before);
    EXPECT_FALSE(fs::exists(folder_ / "out.new"));
  }
}
