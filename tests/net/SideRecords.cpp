/*
 * Checks the smaller account records: rune texts, currencies, language, action points, item draw
 * steps and hero side data. Several tests pass a record through Send, which encodes and decodes
 * it, and then ask the receiving copy or the shared account for its answer. Tables are given as
 * short JSON rows, so the expected values can be worked out from the test itself. The tests that
 * touch the shared account first set up an EmptyAccount.
 */
#include <gtest/gtest.h>

#include "core/settings/PlayerPrefManager.h"
#include "data/item/DataItem_Item.h"
#include "net/EmptyAccount.h"
#include "net/records/Account.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroStats.h"
#include "net/records/Runes.h"
#include "net/wire/PacketProtocol.h"
#include "support/TableFile.h"

using NetworkModule::UserData;

namespace {
// Carries a record over as its packet bytes. EncodeData and DecodeData must agree on the order and
// width of the fields, or the values in the receiver come out wrong.
template <class T>
void Send(const T& from, T& to) {
  OutPacket out(PacketProtocol::CI_Init);
  out.Reset();
  from.EncodeData(out);
  InPacket packet(std::vector<std::uint8_t>(out.Written().begin(), out.Written().end()));
  to.DecodeData(packet);
}
}  // namespace

// Each grade has a word (20165, 20167, 20169) and a frame (20197, 20199, 20201) that is put around
// both the name and the word.
TEST(RuneData, TellsItsNameInTheLooksOfItsGrade) {
  const TableFile texts("MessageData_StringTable",
                        R"([{"StringKey":"1","English":"Rune"},{"StringKey":"2","English":"Fierce"},
      {"StringKey":"3","English":"{0} and {1}"},
      {"StringKey":"20165","English":"plain"},{"StringKey":"20167","English":"rare"},{"StringKey":"20169","English":"legend"},
      {"StringKey":"20197","English":"{0}"},{"StringKey":"20199","English":"<{0}>"},{"StringKey":"20201","English":"*{0}*"}])");
  const TableFile items("DataItem_Item",
                        R"([{"index":1,"name":"1","type":2},{"index":2,"name":"1","type":2,"rarity":2}])");
  const TableFile options("DataItem_Item_Upgrade_SubOp",
                          R"([{"index":5,"prefix_name_index":"2","sub_option_system_efx":"3"}])");
  const EmptyAccount account;
  struct Case {
    std::int32_t item, level, prefix, language;
    const char *name, *grade;
  };
  // Item 2 is rare by its rarity, while item 1 has none and rises by its level: rare at 7, legend
  // at 15. Level 0 shows no "+0", and an unknown item has an empty name. Language 22 drops the
  // space between prefix and name.
  const Case cases[] = {{0, 0, 0, 10, "", "plain"},
                        {1, 0, 0, 10, "Rune", "plain"},
                        {2, 2, 0, 10, "<+2 Rune>", "<rare>"},
                        {1, 7, 5, 10, "<+7 Fierce Rune>", "<rare>"},
                        {1, 15, 5, 22, "*+15 FierceRune*", "*legend*"}};
  for (const Case& c : cases) {
    UserData::sOptionData->Language = c.language;
    RuneData sent, rune;
    sent.ItemID = c.item;
    sent.RuneLevel = c.level;
    sent.sRuneSubOptionData->OptionID = c.prefix;
    sent.sRuneSubOptionData->Param = 3;
    sent.sRuneSubOptionData->Param2 = 4;
    Send(sent, rune);
    EXPECT_EQ(rune.runeNameText(), c.name);
    EXPECT_EQ(rune.runeGradeText(), c.grade);
    // The option's text "{0} and {1}" is filled with Param and Param2. Without an option there is
    // no row and the text is empty.
    EXPECT_EQ(rune.sRuneSubOptionData->EffectText(), c.prefix ? "3 and 4" : "");
  }
}

TEST(Account, AnswersSetCurrenciesAndLanguage) {
  const TableFile config("DataMain_Config", R"([{"IndexKey":"c_bossraid_ticket_max","config_kr":5,"config_jp":5}])");
  const EmptyAccount account;
  CharacterData character;
  character.EnterBossRaid = 2;
  Send(character, *UserData::sCharacterData);
  // The packet tells the entries used, the answer is what is left: 5 - 2 = 3.
  EXPECT_EQ(UserData::myUserInfo->MyPoint_BossRaidTicket(), 3);
  TicketData ticket;
  ticket.AP = 8;
  ticket.nArenaTicket = 9;
  Send(ticket, *UserData::sTicketData);
  EXPECT_EQ(UserData::myUserInfo->MyPoint_AP(), 8);
  EXPECT_EQ(UserData::myUserInfo->MyPoint_ArenaTicket(), 9);

  OptionData option;
  // 99 comes right after 22 and leaves the setting at Japanese; the 10 after it moves it on to
  // English.
  for (const auto& [language, name] : {std::pair{23, "Korean"}, {22, "Japanese"}, {99, "Japanese"}, {10, "English"}}) {
    option.Language = language;
    Send(option, *UserData::sOptionData);
    EXPECT_EQ(PlayerPrefManager::Instance()->Setting_Language(), name);
  }
  EXPECT_EQ(OptionData().Language, 10);
}

// One point returns every 300 seconds, up to the MaxAP of 20 at level 1.
TEST(Account, ActionPointsComeBackWithTime) {
  const TableFile config("DataMain_Config", R"([{"IndexKey":"c_ap_recover","config_kr":300,"config_jp":300}])");
  const TableFile levels("DataMain_PlayerLv", R"([{"Level":1,"Exp":0,"MaxAP":20},{"Level":2,"Exp":100,"MaxAP":30}])");
  const EmptyAccount account;
  constexpr std::int32_t now = EmptyAccount::now;
  struct Case {
    std::int32_t points, last, pointsThen, lastThen;
  };
  // 700 seconds give two points, and the remaining 100 stay on the clock, so APGenTime becomes now
  // - 100. The remainder is kept even when the points hit the maximum, as with a last time of 0.
  // Whoever is already full starts afresh from now, and points above the maximum aren't cut.
  for (const Case& c : {Case{5, now - 299, 5, now - 299},
                        {5, now - 700, 7, now - 100},
                        {5, 0, 20, now - 100},
                        {20, now - 700, 20, now},
                        {50, now - 700, 50, now}}) {
    UserData::sTicketData->AP = c.points;
    UserData::sTicketData->APGenTime = c.last;
    UtilFunction::GenerateTicket();
    EXPECT_EQ(UserData::sTicketData->AP, c.pointsThen);
    EXPECT_EQ(UserData::sTicketData->APGenTime, c.lastThen);
  }
  EXPECT_EQ(CharacterData().GetPlayerLevel(), 1);
}

// A value of 0 marks a step not yet drawn. The last drawn step stays in view until ItemDrawTime is
// reached, then the next one takes its place. With nothing drawn the first step shows at once, and
// with all drawn the last one stays.
TEST(Account, TheItemDrawShowsTheLastStepUntilTheNextIsDue) {
  const EmptyAccount account;
  struct Case {
    std::vector<std::int32_t> drawn;
    std::int32_t due, shown;  // -1: none
  };
  constexpr std::int32_t now = EmptyAccount::now;
  for (const Case& c :
       {Case{{}, 0, -1}, {{0, 0}, now + 1, 0}, {{5, 5, 0}, now + 1, 1}, {{5, 5, 0}, now, 2}, {{5, 5}, 0, 1}}) {
    ItemDrawDatas sent, steps;
    for (const std::int32_t value : c.drawn) {
      const auto step = Make<ItemDrawData>();
      // The type is the step's index, so the shown step can be compared by number.
      step->nType = static_cast<std::int32_t>(sent.Datas.size());
      step->nValue = value;
      sent.Datas.push_back(step);
    }
    Send(sent, steps);
    // The sender never sets nRemainCount here; it has to follow from the zeros among the values.
    EXPECT_EQ(steps.nRemainCount, std::ranges::count(c.drawn, 0));
    UserData::sCharacterData->ItemDrawTime = c.due;
    const Ptr<ItemDrawData> shown = steps.GetCurrentData();
    EXPECT_EQ(shown ? shown->nType : -1, c.shown);
  }
}

TEST(HeroSideRecords, KeepWhatTheyAreTold) {
  HeroAccountStats stats;
  // An unknown hero gets a zeroed record rather than null, and asking doesn't add it: the list is
  // still empty below.
  EXPECT_EQ(stats.GetData(77)->nAccountAtk, 0);
  const auto stat = Make<HeroAccountStat>();
  stats.SetData(stat);  // of nobody
  EXPECT_TRUE(stats.Datas.Empty());
  stat->nCSN = 77;
  stat->nAccountAtk = 5;
  stats.SetData(stat);
  stat->nAccountAtk = 6;
  // SetData stores a copy, so the later change to 6 doesn't reach the list.
  EXPECT_EQ(stats.GetData(77)->nAccountAtk, 5);

  HeroDrawDatas draws;
  draws.AddDrawCount(8, 10);
  draws.AddDrawCount(8, 10);
  EXPECT_EQ(draws.GetData(8)->nDrawCount, 20);

  HeroRecommendRuneStatsDatas mine, others;
  mine.nTopRankTotalCount = 3;
  others.nTopRankTotalCount = 4;
  // A list without entries is ignored as a whole, its total of 4 included. Once it has an entry,
  // both are taken over.
  mine.SetDatas(others);
  EXPECT_EQ(mine.nTopRankTotalCount, 3);
  others.SetData(Make<HeroRecommendRuneStatsData>());
  mine.SetDatas(others);
  EXPECT_EQ(mine.nTopRankTotalCount, 4);
  EXPECT_EQ(mine.Datas.Count(), 1);
}
