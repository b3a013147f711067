/*
 * Holds the network records to the byte layouts of the servers. For each codec in AllRecords,
 * Layouts gives the expected fields and example bytes, which the codec must read to the end and
 * write again unchanged. A second check takes the field names out of the source text and compares
 * their order. Records with a layout or a text form of their own are checked against bytes put
 * together here, as are the containers and the two ways of copying.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <regex>

#include "net/AllRecords.h"
#include "net/Layouts.h"
#include "net/records/Account.h"
#include "net/records/BattleReport.h"
#include "net/records/BossRaid.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/Inventory.h"
#include "net/records/Mail.h"
#include "net/records/MiniGames.h"
#include "net/records/StageProgress.h"
#include "net/wire/PacketProtocol.h"
#include "support/TableFile.h"

using testing::ElementsAre;
using testing::ElementsAreArray;
using Bytes = std::vector<std::uint8_t>;

namespace {
template <class T>
Bytes Written(const T& record) {
  OutPacket out(PacketProtocol::CI_Init);
  // Drops the packet number, so that the record's bytes stand alone.
  out.Reset();
  record.EncodeData(out);
  return {out.Written().begin(), out.Written().end()};
}
template <class T>
T Read(const Bytes& bytes) {
  InPacket packet(bytes);
  T record;
  record.DecodeData(packet);
  // Bytes left over mean that a field was not read.
  EXPECT_EQ(packet.BytesAvalable(), 0);
  return record;
}
/// Numbers of four bytes each.
Bytes Numbers(std::initializer_list<std::int32_t> numbers) {
  Bytes bytes;
  // Lowest byte first. The number is made unsigned before the shift, so -1 gives FF four times.
  for (const std::int32_t number : numbers)
    for (int i = 0; i < 4; ++i)
      bytes.push_back(static_cast<std::uint8_t>(static_cast<std::uint32_t>(number) >> (8 * i)));
  return bytes;
}

/// The names in each `void X::fields(Wire& w) { w(a)(b).Byte(c); … }` of the source, in order.
std::map<std::string, std::vector<std::string>> FieldLists() {
  std::map<std::string, std::vector<std::string>> lists;
  for (const auto& entry : std::filesystem::directory_iterator(SOURCE_FOLDER "/src/net/records")) {
    std::ifstream file(entry.path());
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    // A body ends at its first closing brace, so a fields function with braces inside would be cut
    // short. Of the statements that start with w, each plain name right behind an opening
    // parenthesis is taken: w(a)(b).Byte(c); gives a, b and c, while w(x.y) gives nothing.
    static const std::regex function(R"(void (\w+)::fields\(Wire& w\) \{([^]*?)\n?\})"),
        told(R"(\bw(\.(Byte|AsText))?\([^;]*;)"), field(R"(\((\w+)(?=[,)]))");
    for (std::sregex_iterator f(text.begin(), text.end(), function), end; f != end; ++f) {
      // This string and chain below need names, because a regex iterator keeps pointing into the
      // text it searches.
      const std::string body = (*f)[2];
      for (std::sregex_iterator t(body.begin(), body.end(), told); t != end; ++t) {
        const std::string chain = t->str();
        for (std::sregex_iterator at(chain.begin(), chain.end(), field); at != end; ++at)
          lists[(*f)[1]].push_back((*at)[1]);
      }
    }
  }
  return lists;
}
}  // namespace

// What a round trip cannot show: two fields of one type exchanged on both sides.
TEST(Records, FieldListsNameTheFieldsInTheServersOrder) {
  const Layouts layouts;
  const auto lists = FieldLists();
  const std::map<std::string, std::string> otherwise = {{"(sign of TimeZoneOffset)", "isAhead"},
                                                        {"TimeZoneOffset", "seconds"},
                                                        {"(slot-order text)", "slotOrders"},
                                                        {"deck list", "sDeckList"}};
  int count = 0;
  for (const Codec& codec : AllRecords()) {
    std::vector<std::string> expected;
    for (const auto& [name, type] : layouts.Fields(codec.name)) {
      if (name == "count") continue;
      expected.push_back(otherwise.contains(name) ? otherwise.at(name) : name);
    }
    // Layouts of their own, which have tests of their own below.
    if (expected.empty() || expected.back() == "tower slots" || expected.back() == "entries" ||
        expected.back() == "category 2" || expected.back() == "m_battleReportDatas")
      continue;
    ++count;
    ASSERT_TRUE(lists.contains(codec.name)) << codec.name;
    std::vector<std::string> told = lists.at(codec.name);
    // Names the layout does not know are dropped first; the rest must match in order and number.
    std::erase_if(told, [&](const std::string& name) { return std::ranges::find(expected, name) == expected.end(); });
    EXPECT_EQ(told, expected) << codec.name;
  }
  // Keeps the test from passing by skipping records. The number has to follow when a record that
  // is compared here is added or removed.
  EXPECT_EQ(count, 89);
}

TEST(Records, ReadAndWriteTheServersLayouts) {
  const TableFile opponents("DataStage_Arena_NPC_Deck", "[]");  // which would give names of their own
  const Layouts layouts;
  for (const Codec& codec : AllRecords()) {
    const Bytes example = layouts.Example(codec.name);
    InPacket packet(example);
    EXPECT_EQ(codec.recode(packet), example)
        << codec.name << ". If the servers have changed it: saved games hold records, too, see standin/AccountFile.cpp";
    EXPECT_EQ(packet.BytesAvalable(), 0) << codec.name;
  }
}

TEST(Records, AMailMatchesBytesWorkedOutByHand) {
  MailData mail;
  mail.MailSN = 1;
  mail.Status = 3;
  mail.SenderCSN = 4;
  mail.ItemID = 6;
  mail.ItemAmount = 7;
  mail.SendGM = 8;
  mail.SendDate = 10;
  mail.ExpireTime = 11;
  mail.SenderName = "é";
  // Eleven numbers, with 0 for fields left unset, then the texts: count 1 and E9 00 for the name,
  // and count 0 for an empty one.
  Bytes expected = Numbers({1, 1, 3, 4, 0, 6, 7, 8, 0, 10, 11});
  expected.insert(expected.end(), {1, 0, 0xE9, 0, 0, 0});
  EXPECT_EQ(Written(mail), expected);
}

TEST(Records, LayoutsOfTheirOwn) {
  GuildPVPDeckData deck;
  deck.aSlotHeroHSN = {11, 12, 13, 14};
  deck.aSlotTowerID = {21, 22};
  // Behind two zeros, each number is followed by its slot: heroes count from 1, towers from 10.
  EXPECT_EQ(Written(deck), Numbers({0, 0, 11, 1, 12, 2, 13, 3, 14, 4, 21, 10, 22, 11}));

  BattleReportData report;
  for (const std::int32_t hrsn : {20'000'005, 10'000'005, 30'000'001}) {
    const auto hero = Make<HeroReportData>();
    hero->m_nHRSN = hrsn;
    hero->m_battleReportDatas[10] = 500;
    report.m_heroReportDatas.Set(hrsn, hero);
  }
  EXPECT_EQ(Written(report), Numbers({1, 10'000'005, 1, 10, 500}));  // only the player's team
  // Key 10 comes twice, and the later 600 replaces the 500.
  const auto again = Read<HeroReportData>(Numbers({7, 2, 10, 500, 10, 600}));
  EXPECT_EQ(again.m_battleReportDatas.Count(), 1);
  EXPECT_EQ(*again.m_battleReportDatas.Find(10), 600);

  // The offset travels as a sign and a size of four bytes each, from byte 6 on. Sign 1 means
  // ahead; 0 serves both for behind and for no offset.
  for (const auto& [offset, sign, seconds] : {std::tuple{-900, 0, 900}, {32400, 1, 32400}, {0, 0, 0}}) {
    OptionData option;
    option.TimeZoneOffset = offset;
    Bytes bytes = Written(option);
    EXPECT_THAT(std::span(bytes).subspan(6, 8), ElementsAreArray(Numbers({sign, seconds})));
    EXPECT_EQ(Read<OptionData>(bytes).TimeZoneOffset, offset);
  }

  // Players 7, 9 and 7 again, without names.
  const auto row = [](std::int32_t csn, std::int32_t score) {
    Bytes bytes = Numbers({0, csn, 0, score});
    bytes.insert(bytes.end(), 10, 0);
    return bytes;
  };
  Bytes ranking = Numbers({3});
  for (const Bytes& bytes : {row(7, 1), row(9, 2), row(7, 3)})
    ranking.insert(ranking.end(), bytes.begin(), bytes.end());
  // The second row of player 7 replaces the first in its place, so 7 stays ahead of 9, now with
  // score 3.
  const auto rows = Read<EventSnowRankingDatas>(ranking).Datas;
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(rows[0]->nScore, 3);
  EXPECT_EQ(rows[1]->nCSN, 9);
}

TEST(Records, NumbersThatTravelAsTexts) {
  // Entries that are not two numbers are left out (x|5, 7|y, 8|2|3), spaces are trimmed, and of a
  // key told twice the first stays: 1021 keeps 5400, not 9. Slot orders below do the opposite,
  // with 1|9 replacing 1|2, and are written without a closing ~.
  const auto scores = BossRaidResultData::ConvertToDictionary("1021|5400~x|5~1021|9~7|y~8|2|3~ 5 | 6 ~");
  EXPECT_EQ(BossRaidResultData::ConvertToString(scores), "1021|5400~5|6~");
  EXPECT_THAT(BossRaidRankingData::ConvertToList("11~22~~x~33~"), ElementsAre(11, 22, 33));
  DeckData deck;
  deck.SetSlotOrders("1|2~x|3~4~5|6|7~1|9");
  EXPECT_EQ(deck.GetSlotOrderString(), "1|9");
  deck.SetSlotOrders("0|3~1|1");
  EXPECT_EQ(deck.GetSlotOrderString(), "0|3~1|1");
  deck.SetSlotOrders("");
  EXPECT_TRUE(deck.slotOrders.Empty());
}

TEST(Records, ContainersFindReplaceAndMerge) {
  const auto grade = [](std::int32_t stage, std::int32_t stars) {
    const auto record = Make<StageClearGrade>();
    record->nStageIndex = stage;
    record->nTotalStar = stars;
    return record;
  };
  StageClearGrades mine, others;
  mine.SetData(grade(5, 1));
  mine.SetData(grade(7, 2));
  others.SetData(grade(5, 3));
  mine.SetDatas(others);
  EXPECT_EQ(mine.GetData(5), others.GetData(5));  // shared, not copied
  EXPECT_EQ(mine.GetData(7)->nTotalStar, 2);
  EXPECT_FALSE(mine.GetData(6));
  EXPECT_EQ(mine.Datas.Count(), 2);
  mine.DeleteData(5);
  // The second call finds nothing and changes nothing.
  mine.DeleteData(5);
  EXPECT_EQ(mine.Datas.Count(), 1);

  // A count of -1 empties the container and reads no entries, so the 99 is left in the packet.
  InPacket empty(Numbers({-1, 99}));
  mine.DecodeData(empty);
  EXPECT_TRUE(mine.Datas.Empty());
  EXPECT_EQ(empty.Position(), 4);
}

TEST(Records, CopiesShareWhatIsWithinAndDeepCopiesDoNot) {
  InventoryData item;
  item.isNewItem = true;
  item.sRuneData->RuneLevel = 3;
  const auto clone = item.Clone();
  const auto apart = UtilFunction::FieldDeepClone(clone);
  // Changed after both copies were made: the clone holds the same rune and follows to 4, the deep
  // copy has its own and stays at 3.
  item.sRuneData->RuneLevel = 4;
  EXPECT_EQ(clone->sRuneData->RuneLevel, 4);
  EXPECT_EQ(apart->sRuneData->RuneLevel, 3);
  EXPECT_TRUE(apart->isNewItem);
}
