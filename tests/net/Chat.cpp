/*
 * Checks the name and the text that UserChatData::FindBaseData() derives from a raw chat line.
 * Small tables replace the game's data, and their messages print their own number and arguments,
 * so an expected string such as "20458(Mia,5)" proves both which message was chosen and what was
 * put into it. The account and its friends are set up once, then a table of cases runs through one
 * loop that fills a fresh line, resolves it and compares both results.
 */
#include "net/records/Chat.h"

#include <gmock/gmock.h>

#include "net/records/Friends.h"
#include "net/session/UserData.h"
#include "support/TableFile.h"

using NetworkModule::UserData;
using enum _tagChatType;
using Room = _tagChatRoomType;

namespace {
/// Each message shows its number and what it was given.
std::string Messages() {
  // This first row has no comma before it, so the rows added later can all begin with one and the
  // array needs no special case.
  std::string rows = R"({"StringKey":"20445","English":"20445"})";
  const auto add = [&](std::initializer_list<int> ids, const char* text) {
    // Doubled braces give single ones in the JSON, while the braces inside text arrive as an
    // argument and stay for the chat code to fill. For 20458 the English text becomes
    // "20458({0},{1})".
    for (const int id : ids) rows += Format(R"(,{{"StringKey":"{0}","English":"{0}{1}"}})", id, text);
  };
  add({20442, 20446, 20447, 20448, 20449, 20450, 20451, 20457, 20631, 21214, 21215, 21216, 21217, 22107}, "({0})");
  add({20458, 20459, 20460, 20461, 21329}, "({0},{1})");
  add({21987}, "({0},{1},{2})");
  add({20452, 20453, 20454, 20455, 20456, 20698, 20780, 21218, 21729, 21985, 21986}, "");
  return "[" + rows + "]";
}
}  // namespace

TEST(Chat, ShowsWhoSpokeAndWhatHappened) {
  const TableFile messages("MessageData_StringTable", Messages());
  const TableFile heroes("DataHero_HeroBase", R"([{"id":1001,"name":"Mia"}])");
  const TableFile items("DataItem_Item", R"([{"index":55,"name":"Rune"}])");
  const TableFile areas("DataStage_AreaBase", R"([{"area_index":30001,"areaname":"Rift"}])");
  const TableFile summons("DataMain_DrawStructure", R"([{"ID":4,"name":"Altar"}])");
  UserData::ClearUserKey();
  // The reader is 5, the sender 6 is an accepted friend, and 7 is only invited. With these, the
  // same message in the normal room takes the texts 21215, 21217 and 20448; the invited one is
  // treated like the stranger 8.
  UserData::CSN = 5;
  for (const auto& [csn, status] : {std::pair{6, _tagFRIENDSTATUS::ACCEPTED}, {7, _tagFRIENDSTATUS::INVITED}}) {
    const auto person = Make<FriendData>();
    person->FriendCSN = csn;
    person->Status = status;
    UserData::dFriendDatas->SetData(person);
  }

  struct Case {
    _tagChatType type;
    Room room;
    std::int32_t csn, sn;
    const char* sender;
    std::vector<std::int32_t> parameters;
    const char* name;
    const char* text;
  };
  // Parameters are looked up by chat type. HeroGacha with {1001, 4} finds Mia and Altar; -1 gives
  // message 20780 instead, and 3, which has no row, is printed as a number. An unknown hero, a
  // grade of 0, or a type such as 77 leaves the description "hi" as it came. Names from players
  // get a word joiner after "<", so that no tag forms, and a line break becomes a space; only a GM
  // message from sender 0 keeps its tags.
  const Case cases[] = {
      {UserMessage, Room::Normal, 0, 0, "", {}, "", "20442(hi)"},  // the room was entered
      {UserMessage, Room::Normal, 0, 9, "", {}, "20445", "20446(hi)"},
      {UserMessage, Room::Normal, 0, 9, "GM", {}, "GM", "20446(hi)"},
      {UserMessage, Room::Normal, 5, 9, "Me", {}, "21214(Me)", "21215(hi)"},
      {UserMessage, Room::Normal, 6, 9, "Ann", {}, "21216(Ann)", "21217(hi)"},
      {UserMessage, Room::Normal, 7, 9, "Bob", {}, "20447(Bob)", "20448(hi)"},  // no friend yet
      {UserMessage, Room::Normal, 8, 9, "", {}, "", "20448(hi)"},
      {UserMessage, Room::UserTalk, 8, 9, "<b>", {}, "<\u2060b>", ""},  // names colour nothing
      {UserMessage, Room::Guild, 8, 9, "", {}, "", "20451(hi)"},
      {UserMessage, Room::Guild, 5, 9, "Me", {}, "21214(Me)", "21215(hi)"},
      {UserMessage, Room::Guild, 6, 9, "Ann", {}, "20449(Ann)", "20450(hi)"},
      {UserMessage, Room::UserTalk, 6, 9, "Ann", {}, "Ann", ""},
      {UserTalk, Room::UserTalk, 6, 9, "Ann", {}, "Ann", "hi"},
      {GM_Message, Room::Normal, 0, 9, "<b>GM", {}, "<b>GM", "hi"},
      {GM_Message, Room::Normal, 6, 9, "<b>GM", {}, "<\u2060b>GM", "hi"},  // whatever his client says
      {UserTalk, Room::UserTalk, 6, 9, "An\nn", {}, "An n", "hi"},
      {static_cast<_tagChatType>(77), Room::Normal, 6, 9, "Ann", {}, "Ann", "hi"},
      {HeroGrade, Room::Normal, 6, 9, "Ann", {1001, 5}, "20457(Ann)", "20458(Mia,5)"},
      {HeroGrade, Room::Normal, 6, 9, "Ann", {1001, 0}, "20457(Ann)", "hi"},
      {HeroGrade, Room::Normal, 6, 9, "Ann", {1002, 5}, "20457(Ann)", "hi"},
      {HeroAwake, Room::Normal, 6, 9, "Ann", {1001, 2}, "20457(Ann)", "20459(Mia,2)"},
      {HeroFirstAwake, Room::Normal, 6, 9, "Ann", {1001, 2}, "20457(Ann)", "21329(Mia,2)"},
      {HeroGacha, Room::Normal, 6, 9, "Ann", {1001, 4}, "20457(Ann)", "20461(Mia,Altar)"},
      {HeroGacha, Room::Normal, 6, 9, "Ann", {1001, -1}, "20457(Ann)", "20461(Mia,20780)"},
      {HeroGacha, Room::Normal, 6, 9, "Ann", {1001, 3}, "20457(Ann)", "20461(Mia,3)"},
      {HeroPieceCraft, Room::Normal, 6, 9, "Ann", {1001, 3}, "20457(Ann)", "20461(Mia,21729)"},
      {RuneGrade, Room::Normal, 6, 9, "Ann", {55, 12}, "20457(Ann)", "20460(Rune,12)"},
      {RiftDungeon, Room::Normal, 6, 9, "Ann", {30001}, "20457(Ann)", "20631(Rift)"},
      {RiftDungeon, Room::Guild, 6, 9, "Ann", {30001}, "20457(Ann)", "22107(Rift)"},
      {RiftDungeon, Room::UserTalk, 6, 9, "Ann", {30001}, "20457(Ann)", "hi"},
      {Guild_Exile, Room::Guild, 6, 9, "Ann", {0}, "20457(Ann)", "20453"},
      {Guild_Exile, Room::Guild, 6, 9, "Ann", {2}, "20457(Ann)", "20454"},
      {Guild_Accept, Room::Guild, 6, 9, "Ann", {}, "20457(Ann)", "20452"},
      {Guild_Authority, Room::Guild, 6, 9, "Ann", {2}, "20457(Ann)", "21218"},
      {Guild_Authority, Room::Guild, 6, 9, "Ann", {3}, "20457(Ann)", "hi"},
      {FirstClear, Room::Normal, 6, 9, "Ann", {1}, "20457(Ann)", "21986"},
      {ItemGet, Room::Normal, 6, 9, "Ann", {1002, 55, 3}, "20457(Ann)", "21987(20698,Rune,3)"},
      {ItemGet, Room::Normal, 6, 9, "Ann", {1, 56, 3}, "20457(Ann)", "21987(,,3)"},
  };
  int number = 0;
  for (const Case& test : cases) {
    UserChatData line;
    line.eChatType = test.type;
    line.eChatRoomType = test.room;
    line.nSenderCSN = test.csn;
    line.nChatSN = test.sn;
    line.sSenderName = test.sender;
    line.sDesc = "hi";
    std::vector<std::int32_t> parameters = test.parameters;
    // Cases list just the parameters they care about. Padding with zeros makes the three reads
    // below valid, so {30001} is sent as 30001, 0, 0.
    parameters.resize(3);
    line.nParam1 = parameters[0];
    line.nParam2 = parameters[1];
    line.nParam3 = parameters[2];
    // The result depends on the fields set above, so this call has to come after them.
    line.FindBaseData();
    // The number counts rows from 0, since many rows differ in one value only. A failed
    // expectation doesn't end the loop, so one run reports every wrong row.
    EXPECT_EQ(line._strChatName, test.name) << "case " << number;
    EXPECT_EQ(line._strChatMessage, test.text) << "case " << number;
    ++number;
  }
  // CSN is static and would otherwise still be 5 in the tests that follow.
  UserData::CSN = 0;
}
