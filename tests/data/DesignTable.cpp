#include "data/DesignTable.h"

#include <gmock/gmock.h>

#include "data/DataMain_Grade.h"
#include "data/ResManagerMessage.h"
#include "support/TableFile.h"

using testing::ElementsAre;

TEST(DesignTable, ReadsRowsInTheOrderOfTheFile) {
  const TableFile file(
      "DataMain_Grade",
      R"([{"Grade":3,"Price":30,"stat_grow_factor":1.5},{"Grade":1,"note":"x"},{"Grade":3,"Price":4}])");
  DataMain_Grade& grades = *DataMain_Grade::Instance();
  const auto three = grades.GetResource(3);
  ASSERT_TRUE(three);
  EXPECT_EQ(three->excelData.Price, 30);
  EXPECT_EQ(three->excelData.stat_grow_factor, 1.5f);
  EXPECT_FALSE(grades.GetResource(2));
  std::vector<int> keys;
  for (const auto& [key, row] : grades.GetResEnumerator()) keys.push_back(key);
  EXPECT_THAT(keys, ElementsAre(3, 1));
}

namespace {
struct AreaRow : TableRow<stResData_Loading> {
  std::int32_t twice = 0;
  std::int32_t Place() const { return excelData.mode * 100 + excelData.index; }
  void Init_Editor_LoadRow() {
    twice = excelData.index * 2;
    ReadText(excelData.LoadingSpeech);
  }
};
using R = stResData_Loading;
class ByPlace : public DesignTable<ByPlace, AreaRow, Key<&AreaRow::Place>, TableBase::OnLanguage::Reload> {};
class ByText : public DesignTable<ByText, R, Key<&R::LoadingSkill>> {};
class ByFormat : public DesignTable<ByFormat, R, TextKey<"{0:D3}_{1:D3}", &R::mode, &R::index>> {};
class TwoLevels : public DesignTable<TwoLevels, R, Key<&R::mode, &R::index>> {};
}  // namespace

TEST(DesignTable, FindsRowsByEveryKindOfKey) {
  const char* const rows = R"([{"mode":1,"index":2,"LoadingSkill":"a long name for a key"},{"mode":-5,"index":2},
      {"mode":1234,"index":2},{"mode":1,"index":1,"LoadingSpeech":"77"}])";
  {
    const TableFile file("ByPlace", rows);
    const TableFile texts("MessageData_StringTable", R"([{"StringKey":"77","English":"Hello"}])");
    ASSERT_TRUE(ByPlace::Instance()->GetResource(102));
    EXPECT_EQ(ByPlace::Instance()->GetResource(102)->twice, 4);
    EXPECT_EQ(ByPlace::Instance()->GetResource(101)->excelData.LoadingSpeech, "Hello");
  }
  const TableFile text("ByText", rows), format("ByFormat", rows), levels("TwoLevels", rows);
  EXPECT_EQ(ByText::Instance()->GetResource("a long name for a key")->excelData.index, 2);
  EXPECT_EQ(ByFormat::Instance()->GetResource(1, 2)->excelData.mode, 1);
  EXPECT_EQ(ByFormat::Instance()->GetResource("-005_002")->excelData.mode, -5);
  EXPECT_EQ(ByFormat::Instance()->GetResource("1234_002")->excelData.mode, 1234);
  EXPECT_EQ(TwoLevels::Instance()->GetResource(1234, 2)->excelData.mode, 1234);
  EXPECT_FALSE(TwoLevels::Instance()->GetResource(7, 2));
  std::vector<int> indexes;
  for (const auto& [index, row] : TwoLevels::Instance()->GetResEnumerator(1)) indexes.push_back(index);
  EXPECT_THAT(indexes, ElementsAre(2, 1));
}
