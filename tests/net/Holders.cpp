/*
 * Checks the small holders of session state: the tick count of a clock time, the remembered
 * screen, and objects written as XML and read back. Shop lists its fields in Describe, which is
 * what lets the XML code walk through it.
 */
#include <gtest/gtest.h>

#include "core/Upward.h"
#include "net/session/UICommonLogic.h"
#include "net/session/UserBase_XmlData.h"

namespace {
struct Shop {
  std::string name;
  std::vector<std::int32_t> prices;
  void Describe(Fields& f) { FIELDS(f, name, prices); }
};
}  // namespace

TEST(UICommonLogic, CountsTicksAndKeepsTheScreen) {
  // A tick is 100 nanoseconds: two days, and 5400 seconds for the hour and a half. The hour needs
  // two digits.
  EXPECT_EQ(UICommonLogic::GetTicksFromData("01:30", 2), 2 * 864'000'000'000 + 54'000'000'000);
  EXPECT_THROW(UICommonLogic::GetTicksFromData("1:30", 0), std::invalid_argument);
  Upward().RememberScreen("KxGameScreen02");
  EXPECT_EQ(UICommonLogic::Instance()._SceneName, "KxGameScreen02");
}

TEST(UserBase_XmlData, QuotesAndMarksComeBack) {
  const Shop shop{"\"Bits & 'Bobs' <1>\"", {3, 5}};
  for (const std::string& xml :
       {UserBase_XmlData::SerializeObject(shop), UserBase_XmlData::XmlSerializeObject(shop, false)}) {
    const Shop read = UserBase_XmlData::XmlDeserializeObject<Shop>(xml, "shop");
    EXPECT_EQ(read.name, shop.name);
    EXPECT_EQ(read.prices, shop.prices);
  }
  for (const char* damaged : {"", "404", "<Object><name>"})
    EXPECT_EQ(UserBase_XmlData::XmlDeserializeObject<Shop>(damaged, "shop").name, "");
  // The ampersand is written without a closing semicolon, unlike the quote, and reading has to
  // undo just that form.
  EXPECT_EQ(UserBase_XmlData::XmlWrite_String_Replace("a&\"b\"<"), "a&amp&quot;b&quot;&lt;");
  EXPECT_EQ(UserBase_XmlData::XmlRead_String_Replace("a&amp&quot;b&quot;&lt;"), "a&\"b\"<");
}
