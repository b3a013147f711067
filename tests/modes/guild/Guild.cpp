#include <cstdint>
#include <string>

#include "core/settings/Region.h"
#include "core/time/DateTime.h"
#include "engine/base/Clock.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildDungeon.h"
#include "net/records/Inventory.h"
#include "tests/modes/versus/VersusGame.h"

namespace GuildWalks {
constexpr const char* hall = "KxGameScreen_Guild_Lobby";
const std::string inHall = std::string(hall) + "/", inReport = "KxGameScreen_Guild_Report/", yes = "OpTypedPopup/Yes";

TEST(Guild, IsFoundJoinedAndLeft) {
  VersusGame game;
  game.Start();
  game.BackToLobby();
  game.Touch("ui_FootGuildBtn");
  game.Look(game.Top());
  game.Touch("KxGameScreen_GuildJoin/Find");
  for (const std::string& tab : {"Requests", "Ranking", "War", "Guilds"}) {
    game.Touch("KxGameScreen_Guild_Enlist/" + tab);
    game.Look("enlist_" + tab);
  }
  game.Visit("KxGameScreen_Guild_Enlist/Filter", "KxGamePopup_Guild_Search_Filter");
  game.Write("uiFrind_InputField", "Silver Oaks");
  game.Touch("KxGameScreen_Guild_Enlist/Search");
  game.Visit("ItemCard_000/buttonInfo", "KxGamePopup_Guild_Info");
  game.Touch({"ItemCard_000/buttonJoin0", yes});
  EXPECT_EQ(game.account.sCharacterData->GuildSN, game.openGuild);
  game.Settle();
  game.Look("joined");
  game.CloseNotices();
  ASSERT_EQ(game.Top(), hall);

  game.Touch(inHall + "Members");
  game.Wheel(inReport + "ItemCard_002", -30);
  game.Settle();
  game.Look("leaving");
  game.Touch({inReport + "buttonDelete", yes});
  EXPECT_EQ(game.account.sCharacterData->GuildSN, 0);
}

TEST(Guild, IsFoundedAndManaged) {
  VersusGame game;
  game.Start();
  game.BackToLobby();
  game.Touch({"ui_FootGuildBtn", "KxGameScreen_GuildJoin/Found"});
  game.Write("m_nGuildNameInputField", "Lamplighters");
  game.Write("m_nGuildDescInputField", "We keep the lights on.");
  game.Look(game.Top());
  game.Visit("KxGamePopup_Guild_Create/Emblem", "KxGamePopup_Guild_Emblem");
  game.Touch({"CreateButton", yes});
  game.Settle();
  game.CloseNotices();
  ASSERT_EQ(game.Top(), hall);
  EXPECT_EQ(game.account.sGuildData->GuildName, "Lamplighters");

  game.Touch(inHall + "noticeButton");
  game.Write("m_GuildContent", "War");
  game.Look(game.Top());
  game.Touch("KxGamePopup_Guild_WriteNotice/Ok");
  EXPECT_THAT(game.account.sGuildData->sGuildNotice, testing::EndsWith("War"));

  game.Touch({inHall + "Members", inReport + "Invite"});
  game.Look("report_Invite");
  game.Touch(inReport + "Requests");
  game.Look("report_Requests");
  game.Touch(inReport + "buttonAccept");
  EXPECT_EQ(game.account.sGuildData->GuildMemberCount, 2);
}

TEST(Guild, TakesDonationsAndShowsItsPages) {
  VersusGame game;
  game.account.Give(_tagITEMID::GUILDPOINT, 5000);
  game.StartInGuild(_tagGUILDAUTHORITY::NORMAL);
  game.Look(hall);
  game.Visit(inHall + "Attendance", "KxGamePopup_Guild_LoginReward");

  const std::int32_t exp = game.account.sGuildData->GuildExp;
  game.Touch(inHall + "Donate");
  game.Look(game.Top());
  game.Touch("First/Require_Button");
  game.Look(game.Top());
  game.Touch("KxGamePopup_Guild_DonateReward/Donate");
  EXPECT_GT(game.account.sGuildData->GuildExp, exp);
  game.CloseNotices();

  game.Touch(inHall + "Shop");
  game.Look(game.Top());
  const std::int64_t points = game.account.Amount(_tagITEMID::GUILDPOINT);
  game.Touch({"KxGamePopup_Guild_Shop/BuyButton", "KxGamePopup_ItemBuy/Buy", "KxGamePopup_ItemBuySuccess/Ok"});
  EXPECT_LT(game.account.Amount(_tagITEMID::GUILDPOINT), points);
  game.CloseNotices();

  game.Touch(inHall + "Members");
  for (const std::string& tab : {"Members", "Dungeon", "Ranking", "Missions"}) {
    game.Touch(inReport + tab);
    game.Look("report_" + tab);
  }
}

TEST(Guild, ShowsWhatOthersTypedAsItIs) {
  VersusGame game;
  const std::string strange = "<b>{0}</b> [ff0000]% WWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWW";
  GuildData& guild = *game.account.mRecommendGuildData->GetData(game.openGuild);
  guild.GuildName = guild.sGuildNotice = guild.Message = strange;
  for (const auto& [csn, member] : guild.dMemberDatas->Datas) member->Name = strange;
  game.StartInGuild(_tagGUILDAUTHORITY::NORMAL);
  game.Look("strange_hall");
  game.Touch(inHall + "Members");
  game.Look("strange_members");
  int shown = 0;
  for (const Text* text : game.Stack().SceneRoot()->FindAll<Text>())
    if (text->object->ActiveInHierarchy() && text->GetText().find(strange) != std::string::npos) {
      ++shown;
      EXPECT_FALSE(text->Marks()) << text->object->Name();
    }
  EXPECT_GT(shown, 2);
}

TEST(Guild, ClosesItsDungeonWhenFridayEndsInTheRegion) {
  VersusGame game;
  game.StartInGuild(_tagGUILDAUTHORITY::NORMAL);
  game.Touch(inHall + "Dungeon");
  game.CloseNotices();
  game.Touch({"ButtonArrow1", "ButtonArrow1"});
  for (const auto& [region, hours] : {std::pair{"kr", 9}, {"jp", 9}, {"tw", 8}}) {
    UtilFunction::SetRegion_Server(region);
    Clock::SetUtc(DateTime(2024, 3, 15, 23, 59, 57).seconds - hours * 3600);
    game.Run(1);
    EXPECT_TRUE(game.Reachable("ButtonStart")) << region;
    game.Run(3);
    EXPECT_FALSE(game.Reachable("ButtonStart")) << region;
    // The page of a day that is over waits for nothing: it is drawn anew when it is turned to.
    Clock::SetUtc(game.wednesday);
    game.Touch({"ButtonArrow0", "ButtonArrow1"});
  }
}

TEST(Guild, FightsInTheDungeonOfTheDay) {
  VersusGame game;
  game.StartInGuild(_tagGUILDAUTHORITY::NORMAL);
  const std::string dungeon = "KxGameScreen_Guild_Dungeon/";
  game.Touch(inHall + "Dungeon");
  game.CloseNotices();
  game.Look(game.Top());
  game.Visit(dungeon + "Help", "KxGamePopup_Guild_DungeonHelp");
  game.Visit(dungeon + "Extras", "KxGamePopup_Arena_CompleteReward");
  game.Visit(dungeon + "AllRewards", "KxGamePopup_Guild_Dungeon_FirstReward");
  game.Visit(dungeon + "Report", "KxGamePopup_Guild_DungeonReport");
  game.Touch({dungeon + "ButtonStart", "HeroItem_000", "StartBtn"});
  if (game.Reachable(yes)) game.Touch(yes);
  ASSERT_TRUE(game.Fight("dungeon_fight"));
  EXPECT_EQ(game.account.mMyGuildDungeonDatas->GetData(3)->nEnterCount, 1);
}
}  // namespace GuildWalks
