/*
 * Exercises the shared helpers through small round trips: a value is copied, written or looked up,
 * and what comes back is compared with the original. The record types name their own members in
 * CloneParts or Describe, and the helpers reach the members through these. Besides the plain case,
 * the tests pin what happens on null, duplicate, missing and damaged input, where some helpers
 * throw and others fall back to a default or an empty list.
 */
#include "core/Helpers.h"

#include <gtest/gtest.h>

#include "core/Clone.h"
#include "core/JsonHelper.h"
#include "core/UtilSerializer.h"
#include "support/Harness.h"

using namespace UtilFunction;

namespace {
struct Rune {
  int level = 1;
};
struct Hero {
  std::string name;
  Ptr<Rune> left, right;
  std::vector<Ptr<Hero>> friends;
  // Only the pointers are named here. The plain member name must reach the copy without being
  // listed, which the test checks with "Ann".
  void CloneParts(Cloner& clone) { clone(left, right, friends); }
};

TEST(Helpers, CopiesKeepWhatIsShared) {
  Ptr<Hero> hero = Make<Hero>(Hero{"Ann", Make<Rune>(), nullptr, {}});
  hero->right = hero->left;
  // The hero is his own friend, so the copier has to remember what it has already copied:
  // otherwise it would never finish, and friends[0] would be another hero than copy.
  hero->friends = {hero, nullptr};
  const Ptr<Hero> copy = FieldDeepClone(hero);
  hero->left->level = 9;
  EXPECT_EQ(copy->name, "Ann");
  EXPECT_EQ(copy->left->level, 1);
  EXPECT_EQ(copy->left, copy->right);
  EXPECT_EQ(copy->friends[0], copy);
  EXPECT_EQ(copy->friends[1], nullptr);
  EXPECT_THROW(FieldDeepClone(Ptr<Hero>()), std::invalid_argument);
  hero->friends.clear();  // circles have no end of their own
  copy->friends.clear();
}

struct QuestKeyCount {
  std::int32_t key = 0, count = 1;
  std::string note;
  void Describe(Fields& f) { FIELDS(f, key, count, note); }
};
// Shares the field name count with QuestKeyCount, but at another place in the record, so a getter
// found by the name alone would read the wrong bytes.
struct OtherRow {
  float width = 0;
  std::int32_t count = 7;
  void Describe(Fields& f) { FIELDS(f, width, count); }
};

TEST(Helpers, ListsAsText) {
  const std::vector<QuestKeyCount> list = {{5, 2, "a \"b\"\n"}, {6, 3, ""}};
  EXPECT_EQ(JsonHelper::listToJson(list),
            R"({"list":[{"key":5,"count":2,"note":"a \"b\"\n"},{"key":6,"count":3,"note":""}]})");
  const auto read = JsonHelper::getJsonList<QuestKeyCount>(JsonHelper::listToJson(list) + " ");
  ASSERT_EQ(read.size(), 2u);
  EXPECT_EQ(read[0].note, "a \"b\"\n");
  EXPECT_EQ(JsonHelper::getJsonList<QuestKeyCount>(R"([{"key":8}])")[0].count, 1)
      << "what is missing keeps its default";
  for (const char* text : {R"( {"list":[3,4]})", "[3,4]", "3,4"})
    EXPECT_EQ(JsonHelper::getJsonList<std::int32_t>(text), (std::vector<std::int32_t>{3, 4})) << text;
  EXPECT_THROW(JsonHelper::getJsonList<std::int32_t>("{3"), std::runtime_error);

  OrderedMap<std::string, QuestKeyCount> map;
  // "b" goes in before "a" on purpose: a map that sorts its keys would give "a" at place 0.
  map["b"] = {1, 1, ""};
  map["a"] = {2, 1, ""};
  const auto back = Serialization<std::string, QuestKeyCount>::Read(Serialization(map).Write());
  EXPECT_EQ(back.ToDictionary().At(0).first, "b");
  EXPECT_EQ(back.ToDictionary().Find("a")->key, 2);
  using Numbers = Serialization<std::int32_t, std::int32_t>;
  // Three keys meet two values: pairs are made while both last, so two remain.
  EXPECT_EQ(Numbers::Read(R"({"keys":[1,2,3],"values":[4,5]})").ToDictionary().Count(), 2);
  EXPECT_THROW(Numbers::Read(R"({"keys":[1,1],"values":[4,5]})"), std::runtime_error);
  // Element 0 is the last digit: true, false, false is written as 001.
  EXPECT_EQ(SerializationBitArray({true, false, false}).Write(), R"({"flags":"001"})");
  EXPECT_EQ(SerializationBitArray::Read(R"({"flags":"001"})").ToBitArray(), (std::vector<bool>{true, false, false}));
}

TEST(Helpers, RecordsAsBytes) {
  const QuestKeyCount record{5, 2, "가"};
  EXPECT_EQ(MemoryDeepClone(record).note, "가");
  EXPECT_EQ(UtilSerializer::Deserialize<QuestKeyCount>(UtilSerializer::ObjectToStringSerialize(record))->count, 2);
  EXPECT_FALSE(UtilSerializer::Deserialize<QuestKeyCount>(""));
  EXPECT_THROW(UtilSerializer::Deserialize<QuestKeyCount>("no Base64!"), std::runtime_error);
}

TEST(Helpers, StoredLists) {
  Harness app;
  // Starts filled, so that the test sees the list emptied when nothing is stored.
  std::vector<std::int32_t> list = {1};
  LoadJsonIntList("Absent", list);
  EXPECT_TRUE(list.empty());
  // The second 3 is dropped and the order of first appearance stays.
  SaveJsonListInt("Ids", {3, 5, 3, 7});
  EXPECT_EQ(LoadLocalValue("Ids", ""), R"({"list":[3,5,7]})");
  LoadJsonIntList("Ids", list);
  EXPECT_EQ(list, (std::vector<std::int32_t>{3, 5, 7}));
  SaveLocalValue("Ids", "{broken");
  LoadJsonIntList("Ids", list);
  EXPECT_TRUE(list.empty());
  EXPECT_TRUE(app.Logged("*** Error LoadJsonTutorial(), strload={broken"));
}

TEST(Helpers, FieldsByName) {
  QuestKeyCount row{5, 2, ""};
  OtherRow other;
  std::int32_t value = 0;
  EXPECT_TRUE(GetMemberValue(row, "key", value));
  EXPECT_EQ(value, 5);
  // A failed read also resets the value, here from 5 to 0.
  EXPECT_FALSE(GetMemberValue(row, "note", value)) << "a text is no number";
  EXPECT_EQ(value, 0);
  EXPECT_TRUE(SetMemberValue(row, "count", 4));
  // The second pass repeats lookups already made, alternating between two types that share the
  // field name.
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(GetFieldGetter<std::int32_t>(row, "count"), 4);
    EXPECT_EQ(GetFieldGetter<std::int32_t>(other, "count"), 7);
  }
  Reflection_Clear();
}

TEST(Helpers, ChecksOfTexts) {
  EXPECT_EQ(ToEnum("Korean", SystemLanguage::English), SystemLanguage::Korean);
  EXPECT_EQ(ToEnum("korean", SystemLanguage::English), SystemLanguage::English);
  EXPECT_FALSE(isRegexMatchName("!? ★"));
  for (const char* name : {"!a!", "!1", "가", "勇", "カ", "ж"}) EXPECT_TRUE(isRegexMatchName(name)) << name;
  struct Case {
    const char* text;
    int type;
    bool matches;
  };
  for (const Case& c : {Case{"123", 1, true}, Case{"12a", 1, false}, Case{"a1가", 5, true}, Case{"a1가", 4, false},
                        Case{"a一", 6, true}, Case{"가一1", 7, true}, Case{"一", 9, true}, Case{"", 1, false},
                        Case{"a", 10, false}, Case{"a.b-c@d.com", 8, true}, Case{"a@b", 8, true},
                        Case{"a..b@c", 8, false}, Case{"A@b", 8, false}, Case{"a@", 8, false}})
    EXPECT_EQ(IsRegexMatch(c.text, c.type), c.matches) << c.text << " " << c.type;
  // A matcher that backtracks or recurses for each character would run very long or exhaust the
  // stack on this text.
  EXPECT_FALSE(IsRegexMatch(std::string(100000, 'a'), 8)) << "and soon";
  // The marks go only as a pair around the text: a single ^ is too short to be both, and one at
  // the end alone stays.
  EXPECT_EQ(GetStringObfuscator("^abc^"), "abc");
  EXPECT_EQ(GetStringObfuscator("^"), "^");
  EXPECT_EQ(GetStringObfuscator("^^"), "");
  EXPECT_EQ(GetStringObfuscator("abc^"), "abc^");
  EXPECT_EQ(ByteArrayToString(std::string_view("\x0A\xFF", 2)), "0aff");
}
}  // namespace
