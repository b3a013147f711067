/*
 * Checks that Json reads, writes and builds text without losing anything. Parsing has to refuse
 * broken text and leave the target as it was, while reading a value of the wrong kind gives the
 * caller's default instead of failing.
 */
#include "engine/base/Json.h"

#include <gtest/gtest.h>

#include <limits>

namespace {
TEST(Json, KeepsOrderAndRawNumbers) {
  // Numbers must come back letter by letter: 1.50 keeps its zero, and the twenty-digit number is
  // too large for 64 bits with a sign.
  const char* const texts[] = {
      R"({"b":1,"a":[1.50,0,1e3,12345678901234567890],"c":{"x":null,"y":true,"z":""}})",
      R"([])",
      R"({})",
      R"([{},[],"\"\\\n\u0001가😀"])",
      "12",
      R"("text")",
      "null",
      "false",
  };
  for (const char* text : texts) {
    Json read;
    std::string error;
    ASSERT_TRUE(Json::Parse(text, read, &error)) << text << ": " << error;
    EXPECT_EQ(read.Write(), text);
    Json again;
    ASSERT_TRUE(Json::Parse(read.WritePretty(), again));
    EXPECT_EQ(again.Write(), text);
  }
}

TEST(Json, BrokenTextIsRefusedAndChangesNothing) {
  // Brackets nested this deep must end in an error and not exhaust the stack.
  const std::string deep(2000, '[');
  for (const std::string& text :
       {std::string(), std::string("  "), std::string("{"), std::string("[1,]"), std::string(R"({"a":1)"),
        std::string(R"({"a" 1})"), std::string("[1] 2"), std::string("01"), std::string("tru"), std::string("\"a"),
        std::string("[1 2]"), std::string("{} x"), std::string("\"\xff\""), deep, std::string("nul"),
        std::string("1 2"), std::string("[nulx]"), std::string("[1.]")}) {
    Json read = 7;
    std::string error;
    EXPECT_FALSE(Json::Parse(text, read, &error)) << text.substr(0, 40);
    EXPECT_FALSE(error.empty());
    EXPECT_EQ(read.Int(), 7);
  }
}

TEST(Json, WrongKindsReadAsTheDefault) {
  Json read;
  // 3000000000 doesn't fit 32 bits and 1e40 doesn't fit 64, so both give the default, while 2.9 is
  // cut to 2. A missing entry can be asked further, and of two equal names the later one counts.
  ASSERT_TRUE(Json::Parse(R"({"n":3000000000,"f":2.9,"t":"12","l":[1,2],"h":1e40,"d":1,"d":2})", read));
  EXPECT_EQ(read["n"].Int(-1), -1);
  EXPECT_EQ(read["n"].Int64(), 3000000000);
  EXPECT_EQ(read["f"].Int(), 2);
  EXPECT_EQ(read["h"].Int64(5), 5);
  EXPECT_EQ(read["t"].Int(4), 4);
  EXPECT_EQ(read["l"][2].Int(9), 9);
  EXPECT_EQ(read["l"][-1].Int(9), 9);
  EXPECT_EQ(read["l"]["x"][3]["y"].TextOr("none"), "none");
  EXPECT_EQ(read["d"].Int(), 2);
  EXPECT_FALSE(read.Has("missing"));
}

TEST(Json, BuildsMessages) {
  Json message;
  // Setting "id" again changes its value but keeps its place at the front.
  message.Set("id", 5).Set("name", "한\n").Set("rate", 4.2f).Set("none", Json()).Set("id", 6);
  // JSON has no way to write infinity, so it becomes null.
  message.Set("list", Json().Add(1).Add(true).Add(std::numeric_limits<double>::infinity()));
  EXPECT_EQ(message.Write(), R"({"id":6,"name":"한\n","rate":4.2,"none":null,"list":[1,true,null]})");
}
}  // namespace
