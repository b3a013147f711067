/*
 * Exercises tables of game data through their shared instances. A TableFile puts JSON rows under a
 * table's name, the first lookup through Instance() loads them, and the test then checks rows, key
 * order, counts or log lines. Small tables declared here cover the kinds of key and the load
 * hooks, while real ones such as DataMain_Grade cover damaged files and cells. The instances
 * outlive a test, so a TableFile has to exist before the lookup that should read it, and a log
 * capture has to start before that lookup too.
 */
#include "data/table/DesignTable.h"

#include <limits>

#include <gmock/gmock.h>
#include <sanitizer/allocator_interface.h>

#include "data/general/DataMain_Grade.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/TableList.h"
#include "support/Harness.h"
#include "support/LogLines.h"
#include "support/TableFile.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {
// Moves only in builds with the address sanitizer, so a lookup that starts to allocate shows up in
// those builds.
std::size_t allocations = 0;
#if __has_feature(address_sanitizer)
// Initialised at namespace scope so that the hooks are in place before a test reads the counter.
// Nothing reads the result, hence maybe_unused.
[[maybe_unused]] const int hooked = __sanitizer_install_malloc_and_free_hooks(
    [](const volatile void*, std::size_t) { ++allocations; }, [](const volatile void*) {});
#endif

/// Tables for every kind of key, over records with two numbers and two texts.
using R = stResData_Loading;
// A row whose key is computed: mode 1 and index 2 give 102. Keys stay distinct only while index is
// below 100, since mode 1 with index 102 gives 202, just like mode 2 with index 2.
struct PlacedRow : TableRow<R> {
  std::int32_t twice = 0;
  std::int32_t Place() const { return excelData.mode * 100 + excelData.index; }
  // Runs as part of the load: the test finds twice already set on a row it has only looked up.
  void Init_Editor_LoadRow() {
    twice = excelData.index * 2;
    ReadText(excelData.LoadingSpeech);
  }
};
class ByPlace : public DesignTable<ByPlace, PlacedRow, RowKey<&PlacedRow::Place>, TableBase::OnLanguage::Reload> {};
class ByIndex : public DesignTable<ByIndex, R, RowKey<&R::index>> {};
class ByText : public DesignTable<ByText, R, RowKey<&R::LoadingSkill>> {};
// The key is one text made of both columns, so mode 1 and index 2 are stored as "001_002".
class ByFormat : public DesignTable<ByFormat, R, TextKey<"{0:D3}_{1:D3}", &R::mode, &R::index>> {};
// Nested keys: index has to be unique only within its mode, and one mode can be walked on its own.
class TwoLevels : public DesignTable<TwoLevels, R, RowKey<&R::mode, &R::index>> {};

/// Leaves rows out, counts the others and keeps a second index with those that the first one dropped.
class WithRules : public DesignTable<WithRules, R, RowKey<&R::index>> {
 public:
  // Public so that the test can read them. The first two describe the latest load, while loads
  // keeps counting because OnClear leaves it alone.
  int kept = 0, dropped = 0, loads = 0;

 protected:
  void OnClear() override { kept = dropped = 0; }
  bool Accept(groupData& row) override { return row.excelData.mode != 9; }
  void OnRow(const Row&) override { ++kept; }
  void OnDuplicate(const Row&) override { ++dropped; }
  void OnLoaded() override { ++loads; }
};

/// The region's settings and the content are there, as in the game.
class Tables : public testing::Test {
 protected:
  Harness app;
};

// Collects keys in the order the table is walked, which lets a test check order and content at
// once. It suits tables with int keys only.
template <class Rows>
std::vector<int> Keys(const Rows& rows) {
  std::vector<int> keys;
  for (const auto& [key, row] : rows) keys.push_back(key);
  return keys;
}
}  // namespace

TEST_F(Tables, KeepsTheOrderOfTheFileAndTheFirstRowOfAKey) {
  const TableFile file(
      "DataMain_Grade",
      R"([{"Grade":3,"Price":30,"stat_grow_factor":1.5},{"Grade":1,"note":"x"},{"Grade":3,"Price":4},{"Grade":2}])");
  // Has to start before the first lookup, because the duplicate is reported while the table loads.
  LogLines log;
  DataMain_Grade& grades = *DataMain_Grade::Instance();
  const auto three = grades.GetResource(3);
  ASSERT_TRUE(three);
  EXPECT_EQ(three->excelData.Price, 30);
  EXPECT_EQ(three->excelData.stat_grow_factor, 1.5f);
  // Row 1 has no Price, so the field keeps 0.
  EXPECT_EQ(grades.GetResource(1)->excelData.Price, 0);
  EXPECT_FALSE(grades.GetResource(4));
  EXPECT_EQ(grades.GetCount(), 3);
  EXPECT_THAT(Keys(grades.GetResEnumerator()), ElementsAre(3, 1, 2));
  // The one line is the duplicate's, so the unknown column "note" passes without a message.
  EXPECT_EQ(log.Take().size(), 1u);
  // The number in brackets is the dropped row's place in the file, counted from 0: the second
  // Grade 3 is the third row.
  EXPECT_TRUE(app.Logged("*** Error DataMain_Grade duplicate [2] IndexKey=3"));
}

TEST_F(Tables, FindsRowsByEveryKindOfKey) {
  // Index 2 appears under three modes, so index alone can't tell these rows apart. The modes -5
  // and 1234 test padding with a sign and with more digits than the format asks for.
  const char* const rows = R"([{"mode":1,"index":2,"LoadingSkill":"a long name for a key"},
      {"mode":-5,"index":2,"LoadingSkill":"b"},{"mode":1234,"index":2,"LoadingSkill":"c"},
      {"mode":1,"index":1,"LoadingSkill":"d","LoadingSpeech":"77"}])";
  const TableFile place("ByPlace", rows), text("ByText", rows), format("ByFormat", rows), levels("TwoLevels", rows);
  // Shows that lookups take an enum where the column is a plain number.
  enum class Mode : std::int32_t { Known = 1 };

  EXPECT_EQ(ByPlace::Instance()->GetResource(102)->twice, 4);
  EXPECT_EQ(ByText::Instance()->GetResource("a long name for a key")->excelData.index, 2);
  EXPECT_EQ(ByText::Instance()->GetResource(std::string("c"))->excelData.mode, 1234);
  EXPECT_EQ(ByFormat::Instance()->GetResource(Mode::Known, 2)->excelData.mode, 1);
  EXPECT_EQ(ByFormat::Instance()->GetResource("-005_002")->excelData.mode, -5);
  EXPECT_EQ(ByFormat::Instance()->GetResource("1234_002")->excelData.mode, 1234);
  EXPECT_EQ(TwoLevels::Instance()->GetResource(1234, 2)->excelData.mode, 1234);
  // Two ways to miss: here the mode is unknown, below the mode exists but has no such index.
  EXPECT_FALSE(TwoLevels::Instance()->GetResource(7, 2));
  EXPECT_FALSE(TwoLevels::Instance()->GetResource(1, 7));
  EXPECT_THAT(Keys(TwoLevels::Instance()->GetResEnumerator(Mode::Known)), ElementsAre(2, 1));
  EXPECT_TRUE(TwoLevels::Instance()->GetResEnumerator(7).Empty());

  // Read after the lookups above have loaded all four tables, so that loading isn't counted.
  const std::size_t before = allocations;
  // Kept in one bool so that no test macro runs between the two readings. The text key has 21
  // characters, too long for the small buffer of libstdc++'s std::string, so a temporary string
  // would allocate there. The last term covers a miss.
  const bool found = ByPlace::Instance()->GetResource(102) && ByFormat::Instance()->GetResource(1234, 2) &&
                     ByText::Instance()->GetResource("a long name for a key") &&
                     TwoLevels::Instance()->GetResource(1, 2) && !ByPlace::Instance()->GetResource(1);
  EXPECT_EQ(allocations - before, 0u);
  EXPECT_TRUE(found);
}

TEST_F(Tables, WritesComposedKeysAsTheirFormatSays) {
  struct Case {
    const char* format;
    std::initializer_list<TableKeys::Part> parts;
    const char* key;
  };
  // D3 sets a minimum of three digits, not counting the sign: -5 becomes "-005" and 1234 stays
  // whole. The last case is the smallest 32-bit number, whose positive counterpart doesn't fit in
  // 32 bits, so plain negation would overflow.
  const Case cases[] = {{"{0:D3}_{1:D3}", {1, 2}, "001_002"},
                        {"{0:D3}_{1:D3}", {-5, 1234}, "-005_1234"},
                        {"{0:D6}_{1:D2}", {600001, 3}, "600001_03"},
                        {"{0:D}_{1:D}", {2, 10}, "2_10"},
                        {"{0}", {-7}, "-7"},
                        {"{0:D1}_{1}", {4, "hp_up"}, "4_hp_up"},
                        {"{0:D12}", {std::numeric_limits<std::int32_t>::min()}, "-002147483648"}};
  for (const Case& c : cases) EXPECT_EQ(TableKeys::Compose(c.format, c.parts), c.key) << c.format;
}

TEST_F(Tables, RunsTheRulesOfATableAtEveryLoad) {
  const TableFile file("WithRules", R"([{"index":1},{"index":2,"mode":9},{"index":1},{"index":3}])");
  WithRules& table = *WithRules::Instance();
  EXPECT_THAT(Keys(table.GetResEnumerator()), ElementsAre(1, 3));
  // A second load by hand, after the enumerator caused the first. Kept stays 2 and dropped stays 1
  // because OnClear zeroes them before the rows are counted again.
  table.Init_Dictionary();
  EXPECT_EQ(table.kept, 2);
  EXPECT_EQ(table.dropped, 1);
  EXPECT_EQ(table.loads, 2);
  // The refused row with mode 9 still counts for the position, so the second index 1 is at 2.
  EXPECT_TRUE(app.Logged("*** Error WithRules duplicate [2] IndexKey=1"));
}

TEST_F(Tables, RowsHandedOutOutliveTheirTable) {
  Ptr<const TableRow<stResData_Grade>> row;
  {
    const TableFile file("DataMain_Grade", R"([{"Grade":1,"Price":5}])");
    row = DataMain_Grade::Instance()->GetResource(1);
  }
  // A new file under the same name makes the next lookup read again, yet the row held from before
  // keeps its old price.
  const TableFile file("DataMain_Grade", R"([{"Grade":1,"Price":6}])");
  EXPECT_EQ(DataMain_Grade::Instance()->GetResource(1)->excelData.Price, 6);
  EXPECT_EQ(row->excelData.Price, 5);
  EXPECT_EQ(Value(row).As<const TableRow<stResData_Grade>>(), row);
}

TEST_F(Tables, DamagedFilesCostOneLineAndTheTable) {
  const std::string good = Deflate(R"([{"index":1},{"index":2}])");
  struct Case {
    const char* name;
    std::string bytes;
    const char* said;
  };
  // The numbers tell the stages apart: #1 nothing to load, #3 bytes that don't unpack, #6 text
  // that can't be read as rows, #7 a readable but empty list. A row number is given when the error
  // lies inside a row, counted from 0.
  const Case cases[] = {
      {"no file", "", "LoadResourcesData #1, name=ByIndex"},
      {"no packed file", "[{\"Grade\":1}]", "#3, name=ByIndex"},
      {"cut off", good.substr(0, good.size() - 5), "#3, name=ByIndex"},
      {"without text", Deflate(""), "#6, name=ByIndex"},
      {"text cut off in a name", Deflate(R"([{"index":1},{"Gra)"), "#6, name=ByIndex"},
      {"text cut off in a row", Deflate(R"([{"index":1},{"index":2},{"index" 3}])"), "#6, name=ByIndex, row 2"},
      {"text cut off after a row", Deflate(R"([{"index":1},{"index":2})"), "#6, name=ByIndex"},
      {"no JSON", Deflate("Grade 1"), "#6, name=ByIndex"},
      {"another record", Deflate(R"({"list":[{"index":1}]})"), "#6, name=ByIndex"},
      {"no rows", Deflate("[]"), "#7, name=ByIndex,userarrayLength=0"},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    const TableFile file = TableFile::Raw("ByIndex", c.bytes);
    LogLines log;
    // One bad row empties the whole table: even where row 0 with index 1 was readable, it isn't
    // found.
    EXPECT_FALSE(ByIndex::Instance()->GetResource(1));
    EXPECT_EQ(ByIndex::Instance()->GetCount(), 0);
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr(c.said)));  // not at every lookup
    // Lifts the remembered failure, so the next lookup loads again and logs one more line.
    TableBase::TryAgain();
    EXPECT_EQ(ByIndex::Instance()->GetCount(), 0);
    EXPECT_EQ(log.Take().size(), 1u);
  }
}

TEST_F(Tables, WrongValuesCostTheirCell) {
  struct Case {
    const char *cell, *said;
    int price;
  };
  // 7.0 counts as whole, 3000000000 exceeds the 32-bit maximum of 2147483647, and 1e99 exceeds
  // what a float holds. Names are case-sensitive, so "price" is a different column. The Price
  // nested in the array must not be taken for the row's own.
  const Case cases[] = {
      {R"("Price":7.0)", "", 7},
      {R"("Price":null)", "", 0},
      {R"("price":7)", "", 0},
      {R"("Price":"7")", "DataMain_Grade row 1: Price is no whole number", 0},
      {R"("Price":7.5)", "DataMain_Grade row 1: Price is no whole number", 0},
      {R"("Price":3000000000)", "DataMain_Grade row 1: Price is no whole number", 0},
      {R"("Price":[7,{"Price":8}])", "DataMain_Grade row 1: Price is no whole number", 0},
      {R"("stat_grow_factor":1e99,"Price":7)", "DataMain_Grade row 1: stat_grow_factor is no number", 7},
      {R"("Price":true)", "DataMain_Grade row 1: Price is no whole number", 0},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.cell);
    // The tested cell sits in row 1, followed by a bare 5 as row 2 and a good row 3, which proves
    // that reading goes on after both.
    const TableFile file("DataMain_Grade", R"([{"Grade":1},{"Grade":2,)" + std::string(c.cell) + R"(},5,{"Grade":3}])");
    LogLines log;
    const auto row = DataMain_Grade::Instance()->GetResource(2);
    ASSERT_TRUE(row);
    EXPECT_EQ(row->excelData.Price, c.price);
    EXPECT_TRUE(DataMain_Grade::Instance()->GetResource(3));
    std::vector<std::string> lines = log.Take();
    ASSERT_FALSE(lines.empty());
    // Row 2 is reported in each case and after row 1, so its line is taken off the end before the
    // cell's own line is checked.
    EXPECT_THAT(lines.back(), HasSubstr("DataMain_Grade row 2: is no record"));
    lines.pop_back();
    EXPECT_EQ(lines.size(), *c.said ? 1u : 0u);
    if (!lines.empty()) EXPECT_THAT(lines[0], HasSubstr(c.said));
  }
}

TEST_F(Tables, TakesBothShapesOfAFile) {
  // Rows may come as a bare list or under "array". Leading white space and the order of the
  // columns make no difference.
  for (const char* const text : {R"([{"Grade":1,"Price":7}])", R"({"array":[{"Grade":1,"Price":7}]})",
                                 " \n{\"array\": [{\"Price\":7,\"Grade\":1}]}"}) {
    const TableFile file("DataMain_Grade", text);
    const auto row = DataMain_Grade::Instance()->GetResource(1);
    ASSERT_TRUE(row) << text;
    EXPECT_EQ(row->excelData.Price, 7) << text;
  }
}

TEST_F(Tables, NumberedColumnsAreFoundByTheirNumber) {
  stResData_HeroExp row;
  row.Grade_need[0] = 5;
  EXPECT_EQ(row.Grade_need[0], 5);
  // A number outside the columns throws instead of reaching neighbouring memory.
  EXPECT_THROW(row.Grade_need[7], std::out_of_range);
  EXPECT_THROW(row.Grade_need[-1], std::out_of_range);
}

// Looks up the key names of the listed tables among the columns of their records, so renaming a
// column without its key fails here.
TEST_F(Tables, EveryTableHasTheColumnsOfItsKey) {
  for (const TableEntry& table : TableList())
    for (const std::string_view key : table.key) EXPECT_TRUE(table.type.Find(key)) << table.name << " " << key;
}
