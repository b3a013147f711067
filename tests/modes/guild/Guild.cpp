/*
 * Walks through life in a guild: finding, joining, founding, managing and leaving one, donating,
 * shopping, handing over the lead and fighting in its dungeon. The tests prepare records in
 * game.account, the server's side, before the game starts, since the client learns of them at
 * login; StartInGuild then puts the player into a guild with a given authority. After that,
 * controls are touched by path, and the results are read from the screen, from the account, or
 * from both. Steps whose effect comes with a later answer are followed by Settle or AwaitTop.
 */
#include <cstdint>
#include <string>

#include "battle/model/GameManager.h"
#include "cards/stage/StageMessage.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Object.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/GuildText.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildDungeon.h"
#include "net/records/Inventory.h"
#include "net/records/Rifts.h"
#include "net/requests/QuestCount.h"
#include "net/session/PreLocalStatus.h"
#include "net/wire/PacketProtocol.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/Players.h"
#include "support/TapTwice.h"
#include "tests/modes/versus/VersusGame.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

namespace GuildWalks {
constexpr const char* hall = "KxGameScreen_Guild_Lobby";
// The prefixes end in a slash and are joined with a control's name, as in inHall + "Members". The
// screen has to be named because the report has a "Members" of its own.
const std::string inHall = std::string(hall) + "/", inReport = "KxGameScreen_Guild_Report/", yes = "OpTypedPopup/Yes";

TEST(Guild, IsFoundJoinedAndLeft) {
  VersusGame game;
  game.Start();
  game.BackToLobby();
  game.Touch("ui_FootGuildBtn");
  game.Look(game.Top());
  game.Touch("KxGameScreen_GuildJoin/Find");
  // "Guilds" comes last, so the list of guilds is open again for the filter and the search that
  // follow.
  for (const std::string& tab : {"Requests", "Ranking", "War", "Guilds"}) {
    game.Touch("KxGameScreen_Guild_Enlist/" + tab);
    game.Look(tab == "Guilds" ? game.Top() : "enlist_" + tab);
  }
  game.Touch({"KxGameScreen_Guild_Enlist/Filter", "dropDownList/MainButton"});
  game.Look("filter_open");
  // Every entry of the open filter has to take a tap at its left end. One that is covered by
  // something else, or takes no tap there, fails and is named.
  for (Object* const entry : game.At("dropDownList/Items")->Children()) {
    const Object* const hit = Pointers::HitAt(game.ScreenPoint(entry->Child(0)));  // its left end
    EXPECT_TRUE(hit && hit->IsBelow(entry)) << entry->Name();
  }
  game.Touch("dropDownList/MainButton");
  game.Back();
  // The search brings the open guild to the first card, which is the one joined below.
  game.Write("uiFrind_InputField", "silver");
  game.Touch("KxGameScreen_Guild_Enlist/Search");
  game.Visit("ItemCard_000/buttonInfo", "KxGamePopup_Guild_Info");
  // This guild takes him at once, so GuildSN is checked straight after the answer to the question,
  // without waiting for a leader to accept.
  game.Touch({"ItemCard_000/buttonJoin0", yes});
  EXPECT_EQ(game.account.sCharacterData->GuildSN, game.openGuild);
  game.Settle();
  game.Look("joined");
  game.CloseNotices();
  ASSERT_EQ(game.Top(), hall);
  EXPECT_NE(game.TextOf(inHall + "warText"), ResManagerMessage::GetMsg(GuildText::warIdle)) << "it finds an opponent";

  game.Touch(inHall + "Members");
  game.Wheel(inReport + "ItemCard_002", -30);
  game.Settle();
  game.Look("leaving");
  game.Touch({inReport + "buttonDelete", yes});
  // The way out of the guild's screens takes a while, so the lobby is awaited. A GuildSN of 0
  // means no guild.
  game.AwaitTop(game.lobby);
  EXPECT_EQ(game.account.sCharacterData->GuildSN, 0);
}

TEST(Guild, ADoubleTapAsksOneGuildAndQuickTapsAskOneAfterTheOther) {
  VersusGame game;
  // Whichever guild comes up on the first card, it must accept requests and have room, so all of
  // them are changed before the login.
  for (const auto& [serial, guild] : game.account.mRecommendGuildData->Datas) {
    guild->JoinType = GuildRules::OnRequest;
    guild->GuildMemberCount = 1;  // none is full
  }
  game.Start();
  game.BackToLobby();
  game.Touch({"ui_FootGuildBtn", "KxGameScreen_GuildJoin/Find"});
  // A reference to the live list: each Count below sees the requests made since.
  const auto& asked = game.account.mJoinStatusGuildData->Datas;
  const std::int32_t before = asked.Count();
  const std::string ask = "ItemCard_000/buttonJoin1";
  // Two taps 0.2 apart count as one, so one request is added. At 0.6 apart both count, each for
  // the guild then on the first card, which adds two more: before + 3 in all.
  TapTwiceAroundTheAnswer(game, ask, 0.2f);
  game.Settle();
  EXPECT_EQ(asked.Count(), before + 1);
  TapTwiceAroundTheAnswer(game, ask, 0.6f);
  game.Settle();
  EXPECT_EQ(asked.Count(), before + 3);
}

TEST(Guild, IsFoundedAndManaged) {
  VersusGame game;
  game.Start();
  game.BackToLobby();
  game.Touch({"ui_FootGuildBtn", "KxGameScreen_GuildJoin/Found"});
  game.Write("m_nGuildNameInputField", "Lamplighters");
  game.Write("m_nGuildDescInputField", "We keep the lights on.");
  // "Lamplighters" has 12 letters, and 14 is the most a name may have.
  EXPECT_EQ(game.TextOf("m_nGuildNameLength"), "12/14");
  game.Look(game.Top());
  // The emblem is looked at while the form is half done. The name checked after founding shows
  // that the form has kept what was typed.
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
  // Only the end is compared, because the stored notice may carry something before the typed text.
  EXPECT_THAT(game.account.sGuildData->sGuildNotice, testing::EndsWith("War"));

  game.Touch({inHall + "Members", inReport + "Invite"});
  game.Look("report_Invite");
  const FriendDatas& members = *game.account.sGuildData->dMemberDatas;
  const std::int32_t known = members.Datas.Count();
  const auto invite = [&](const std::string& name) {
    // Set directly instead of typed, so each name replaces the last one, and the empty one can be
    // tried as well.
    game.At("uiFrind_InputField")->Get<InputField>()->SetText(name);
    game.Touch(inReport + "InviteByName");
  };
  // No name, a name nobody has, and a player who is bound elsewhere: each must be refused with a
  // popup, which is closed before the next try.
  for (const char* refused : {"", "Nobodyx", "umberwing"}) {  // the last leads another guild
    invite(refused);
    EXPECT_EQ(game.Top(), "OpTypedPopup") << refused;
    game.Back();
  }
  // In lower case, so the player has to be found however his name is capitalised.
  invite(ToLower(World::NameOf(World::firstStranger)));
  EXPECT_EQ(members.Datas.Count(), known + 1);
  game.Touch(inReport + "Requests");
  game.Look("report_Requests");
  game.Touch(inReport + "buttonAccept");
  // The founder and the one accepted make two. The invited stranger already has an entry in
  // dMemberDatas, but doesn't count as a member yet.
  EXPECT_EQ(game.account.sGuildData->GuildMemberCount, 2);
  // The remaining requests are refused together, and the empty list has to say so.
  game.Touch({inReport + "uiButtonAllCancel", yes});
  EXPECT_TRUE(game.Shows(ResManagerMessage::GetMsg("guild_nobody_has_asked_to_join")));

  // The report goes back to its members first, since the button for the master's choices is used
  // from there. Breaking up the guild also leaves its founder without one.
  game.Touch({inReport + "Members", inReport + "uiButton_GuildMaster", "buttonGuildBreak", yes});
  game.AwaitTop(game.lobby);
  EXPECT_EQ(game.account.sCharacterData->GuildSN, 0);
}

TEST(Guild, TakesDonationsAndShowsItsPages) {
  VersusGame game;
  game.account.Give(_tagITEMID::GUILDPOINT, 5000);
  game.StartInGuild(_tagGUILDAUTHORITY::NORMAL);
  game.Look(hall);
  game.Visit(inHall + "Attendance", "KxGamePopup_Guild_LoginReward");
  game.Touch(inHall + "riftButton");  // the guild's leaders have opened it
  game.AwaitTop("KxGameScreen_DungeonList");
  game.Back();
  // The end of the rift is set to this moment in the client's own record, so the button must treat
  // a rift that ends now as closed, and say so instead of opening the list.
  NetworkModule::UserData::sGuildData->GuildRiftRunoutTime = UtilFunction::GetNowGmTimeSecond();
  game.Touch(inHall + "riftButton");
  EXPECT_TRUE(game.Shows(ResManagerMessage::GetMsg(GuildText::riftClosed)));
  game.Back();

  constexpr std::int32_t asked = 5;  // by a mission of the week
  // The mission wants five donations and four are counted here, so the single donation below
  // completes it and lights the badge on the missions.
  Net::CountQuest(_tagQUESTCATEGORY::GUILD_DONATION, 0, asked - 1);
  const std::int32_t exp = game.account.sGuildData->GuildExp;
  game.Touch(inHall + "Donate");
  game.Look(game.Top());
  game.Touch("First/Require_Button");
  game.Look(game.Top());
  game.Touch("KxGamePopup_Guild_DonateReward/Donate");
  EXPECT_GT(game.account.sGuildData->GuildExp, exp);
  EXPECT_TRUE(game.Shows(ResManagerMessage::GetMsg(GuildText::donationThanks)));
  game.Look("donation_thanks");
  game.CloseNotices();
  EXPECT_TRUE(game.At(inHall + "Missions/Badge")->Active()) << "its reward waits";

  game.Touch(inHall + "Shop");
  game.Look(game.Top());
  EXPECT_EQ(game.TextOf("m_ConquestPointText"),
            UtilFunction::GetNumberComma(game.account.sGuildData->GuildConquestPoint))
      << "with what the donation has brought";
  // Read again just before buying, so that nothing the donation did to the points can blur the
  // price paid.
  const std::int64_t points = game.account.Amount(_tagITEMID::GUILDPOINT);
  game.Touch({"KxGamePopup_Guild_Shop/BuyButton", "KxGamePopup_ItemBuy/Buy", "KxGamePopup_ItemBuySuccess/Ok"});
  EXPECT_LT(game.account.Amount(_tagITEMID::GUILDPOINT), points);
  game.CloseNotices();

  game.Touch(inHall + "Members");
  for (const std::string& tab : {"Members", "Dungeon", "Ranking", "Missions"}) {
    game.Touch(inReport + tab);
    game.Look(tab == "Members" ? game.Top() : "report_" + tab);
  }
}

TEST(Guild, ShowsWhatOthersTypedAsItIs) {
  VersusGame game;
  // Holds what a text could take for an instruction: tags, a placeholder, a colour in brackets, a
  // percent sign. The long run of wide letters tries the layout.
  const std::string strange = "<b>{0}</b> [ff0000]% WWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWW";
  GuildData& guild = *game.account.mRecommendGuildData->GetData(game.openGuild);
  guild.GuildName = guild.sGuildNotice = guild.Message = strange;
  // Names are changed along with the guild's own texts, so both the hall and the list of members
  // have something strange to show.
  for (const auto& [csn, member] : guild.dMemberDatas->Datas) member->Name = strange;
  game.StartInGuild(_tagGUILDAUTHORITY::NORMAL);
  game.Look("strange_hall");
  game.Touch(inHall + "Members");
  game.Look("strange_members");
  int shown = 0;
  // Finding the whole string proves that no placeholder was filled and nothing was cut out. Marks
  // must be off as well, or the tags would be obeyed when the text is drawn.
  for (const Text* text : game.Stack().SceneRoot()->FindAll<Text>())
    if (text->object->ActiveInHierarchy() && text->GetText().find(strange) != std::string::npos) {
      ++shown;
      EXPECT_FALSE(text->Marks()) << text->object->Name();
    }
  // Without this the loop would also pass if no such text were shown at all.
  EXPECT_GT(shown, 2);
}

TEST(Guild, IsLedByItsMasterUntilHeHandsItOver) {
  VersusGame game;
  // Gives the guild points before the login, ahead of the purchases its master makes below.
  game.account.mRecommendGuildData->GetData(game.openGuild)->GuildConquestPoint = 1000;
  game.StartInGuild(_tagGUILDAUTHORITY::MASTER);
  const GuildData& guild = *game.account.sGuildData;
  // Goes through the member list at each call, so the numbers before and after a change can be
  // compared.
  const auto count = [&guild](_tagGUILDAUTHORITY authority) {
    return std::ranges::count_if(guild.dMemberDatas->Datas,
                                 [authority](const auto& member) { return member.second->Authority == authority; });
  };
  game.Touch({inHall + "Shop", "KxGamePopup_Guild_Shop/Guild"});
  game.Look("master_shop");
  game.Back();
  game.Touch({inHall + "riftPanel", "KxGamePopup_Guild_Shop/BuyButton", "KxGamePopup_ItemBuy/Buy"});
  game.AwaitTop("KxGamePopup_OpenRiftDungeon");
  game.Look("guild_rift");
  EXPECT_TRUE(game.Shows(ResManagerMessage::GetMsg(StageMessage::riftForGuild)));
  game.Touch("KxGamePopup_OpenRiftDungeon/MoveBtn");
  game.CloseNotices();
  game.Look("rift_open");
  // A stale choice is left behind on purpose. The hall's button has to put the guild's own rift in
  // its place, which the guild's name in the list of users confirms.
  PreLocalStatus::g_SelectStageInfo.nRID =
      game.account.lRiftDungeonDatas->Datas.back()->RID;  // a friend's, visited before
  game.Touch(inHall + "riftButton");
  game.AwaitTop("KxGameScreen_DungeonList");
  game.Look("guild_rift_list");
  game.Touch("KxGameScreen_DungeonList/Info");
  game.Look("guild_rift_users");
  EXPECT_TRUE(game.Shows(guild.GuildName));
  game.Back();
  game.Back();

  game.Touch({inHall + "optionButton", "KxGamePopup_Guild_Create/Emblem", "KxGamePopup_Guild_Emblem/Card_Panel",
              "KxGamePopup_Guild_Emblem/Ok"});
  game.Look("settings");
  game.Touch("ChangeButton");
  EXPECT_EQ(guild.EmblemType, 101);

  game.Touch(inHall + "Members");
  const std::int32_t members = guild.GuildMemberCount, limit = 3;
  // Always the first card: once a member is gone, the next one moves up into his place.
  for (int i = 0; i < limit; ++i) game.Touch({inReport + "ItemCard_000/buttonDelete", yes});
  // The fourth removal is turned down before any question is asked, so there is no yes to touch
  // here, and the count stays at members - 3.
  game.Touch(inReport + "ItemCard_000/buttonDelete");
  EXPECT_TRUE(game.Shows(ResManagerMessage::GetMsg(GuildText::noMoreRemovals)));
  EXPECT_EQ(guild.GuildMemberCount, members - limit);
  game.Back();

  const std::string list = "KxGamePopup_Guild_Authority/";
  const auto managers = count(_tagGUILDAUTHORITY::MANAGER);
  // The three buttons give one member different ranks: 1 makes a manager, 0 takes that back, and 2
  // hands over the guild. Handing over has to come last, because after it the player is no longer
  // the master and loses both this button and the requests.
  game.Touch({inReport + "uiButton_GuildMaster", list + "buttonGuildAuthority1", yes});
  EXPECT_EQ(count(_tagGUILDAUTHORITY::MANAGER), managers + 1);
  game.Look(game.Top());
  game.Touch({list + "buttonGuildAuthority0", yes});
  EXPECT_EQ(count(_tagGUILDAUTHORITY::MANAGER), managers);
  game.Touch({list + "buttonGuildAuthority2", yes});
  EXPECT_NE(guild.GuildMasterCSN, Account::character);
  EXPECT_FALSE(game.Reachable(list + "buttonGuildAuthority2"));
  game.Back();
  EXPECT_FALSE(game.Reachable(inReport + "Requests"));
}

TEST(Guild, ShowsItsPlainPages) {
  VersusGame game;
  game.StartInGuild(_tagGUILDAUTHORITY::NORMAL);
  for (const std::int32_t group : {0, 1, 2}) {
    // The screen is put up directly, with the group as its argument, instead of being reached
    // through a button.
    Screens::AddScreen("KxGameScreen_Guild", group);
    game.AwaitTop("KxGameScreen_Guild");
    game.Look(group == 0 ? game.Top() : "plain_" + std::to_string(group));
    if (group == 0) game.Touch("KxGameScreen_Guild/Members");
    if (group == 0) game.Look("plain_members");
    // Checked for all three groups, so the name must be missing from the first two as well as
    // present in the third.
    EXPECT_EQ(game.Shows("Night Watch"), group == 2);
    game.Back();
  }
}

TEST(Guild, FightsInTheDungeonOfTheDay) {
  VersusGame game;
  // A best round of 10 on weekday 3, stored before the login. From it the screen offers round 4 as
  // the start, and both quests below, for the fifth and the tenth round, are already fulfilled.
  const auto lastWeek = Make<GuildDungeonData>();
  lastWeek->nWeekDay = 3;
  lastWeek->nPrevShowMyBestRound = lastWeek->nAllSeasonBestRound = 10;
  game.account.mMyGuildDungeonDatas->SetData(lastWeek);
  game.StartInGuild(_tagGUILDAUTHORITY::NORMAL);
  const std::string dungeon = "KxGameScreen_Guild_Dungeon/";
  // Read from the configuration, so the check of the remaining entries follows if the number of
  // tries changes.
  const std::int32_t tries = DataMain_Config::GetConfigInt("c_guild_dungeon_try_count");
  game.Touch(inHall + "Dungeon");
  game.CloseNotices();
  game.Look(game.Top());
  EXPECT_EQ(game.TextOf(dungeon + "StartScoreText"), "4");
  // Both rewards are taken through the same button, the second quest coming up once the first is
  // collected.
  for (const std::int32_t quest : {5121, 5122}) {  // to reach the fifth and the tenth round
    game.Touch("SlotQuestGaugeCardBig/RecieveButton");
    game.CloseNotices();
    EXPECT_TRUE(game.account.dOnceQuestDatas->Datas.Has(quest));
  }
  game.Visit(dungeon + "Help", "KxGamePopup_Guild_DungeonHelp");
  game.Visit(dungeon + "Extras", "KxGamePopup_Arena_CompleteReward");
  game.Visit(dungeon + "AllRewards", "KxGamePopup_Guild_Dungeon_FirstReward");
  game.Visit(dungeon + "Report", "KxGamePopup_Guild_DungeonReport");
  game.Touch({dungeon + "ButtonStart", "HeroItem_000"});
  game.StartBattle();
  // There is no GameManager until the battle has been built, and its round is read only once the
  // first turn has begun.
  ASSERT_TRUE(game.Await([] { return GameManager::GetInstance() && GameManager::GetInstance()->m_nTurn > 0; }, 60));
  EXPECT_EQ(GameManager::GetInstance()->m_nCurrentRoundStage, 4) << "the screen has told it";
  ASSERT_TRUE(game.Fight("dungeon_fight"));
  EXPECT_EQ(game.account.mMyGuildDungeonDatas->GetData(3)->nEnterCount, 1);
  game.TapOnTo("KxGameScreen_Guild_Dungeon");
  // One run has been used, so the text has to show tries - 1 out of tries.
  EXPECT_EQ(game.TextOf(dungeon + "enterCountText"),
            ResManagerMessage::GetMsg(GuildText::entriesLeft, tries - 1, tries));
  game.Back();
  EXPECT_EQ(game.Top(), hall);
}

/// One server counts a run when it begins, another when its result has come.
TEST(Guild, ARunBeginsWhereTheScreenHasToldAlsoWhenItIsBegunAgain) {
  for (const bool countsAtTheEnd : {false, true}) {
    SCOPED_TRACE(countsAtTheEnd);
    VersusGame game;
    const auto best = Make<GuildDungeonData>();
    best->nWeekDay = 3;
    // Only this field is set, and the start is still round 4, so the start doesn't depend on
    // nAllSeasonBestRound.
    best->nPrevShowMyBestRound = 10;
    game.account.mMyGuildDungeonDatas->SetData(best);
    if (countsAtTheEnd)
      game.server.tamper = [](std::int32_t request, std::vector<std::uint8_t>& answer) {
        // Counted in bytes from the end of the answer. Taking one from the number of entries there
        // turns the run just counted into one that isn't yet. An answer shorter than this makes
        // at() throw instead of changing some other byte.
        constexpr std::size_t entries = 20;  // before the end
        if (request == PacketProtocol::CI_GuildStartDungeon) --answer.at(answer.size() - entries);
      };
    game.StartInGuild(_tagGUILDAUTHORITY::NORMAL);
    // Gives 0 if no battle has begun in time, so a failure shows as 0 instead of 4 and no missing
    // GameManager is touched.
    const auto firstRound = [&game] {
      const auto begins = [] { return GameManager::GetInstance() && GameManager::GetInstance()->m_nTurn > 0; };
      return game.Await(begins, 60) ? GameManager::GetInstance()->m_nCurrentRoundStage : 0;
    };
    game.Touch(inHall + "Dungeon");
    game.CloseNotices();
    EXPECT_EQ(game.TextOf("KxGameScreen_Guild_Dungeon/StartScoreText"), "4");
    game.Touch({"KxGameScreen_Guild_Dungeon/ButtonStart", "HeroItem_000"});
    game.StartBattle();
    EXPECT_EQ(firstRound(), 4);

    // The server's own record has to agree with the altered answer, or the next login would report
    // the run as already counted.
    if (countsAtTheEnd) game.account.mMyGuildDungeonDatas->GetData(3)->nEnterCount = 0;
    // Starting anew in the middle of the battle leaves it interrupted. Adventure then asks whether
    // to go on, and the run begun again has to open at the same round.
    game.Start();
    game.BackToLobby();
    game.Touch({"Adventure", game.yes});
    EXPECT_EQ(firstRound(), 4);
  }
}
}  // namespace GuildWalks
