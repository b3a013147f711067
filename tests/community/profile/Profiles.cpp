/*
 * Opens player profiles in a running game, from the portrait, from a guild's member list and by a
 * direct request, and compares the shown texts with the records behind them. Each game test builds
 * its own ProfileGame, which ends its start in the lobby. Where a test prepares records, it does
 * so before the profile opens. The grade test needs no game.
 */
#include "community/profile/RecordGrades.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManagerMessage.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Chat.h"
#include "net/records/Friends.h"
#include "net/records/HeroBook.h"
#include "net/records/Tower.h"
#include "net/requests/Friend.h"
#include "net/session/UserData.h"
#include "support/GameHarness.h"

using NetworkModule::UserData;

namespace ProfileWalks {
using enum _tagRECORDGRADE;
// The player's own page and the popup for others share names of parts, such as m_UserNameText, so
// the prefix decides which one is meant.
const std::string own = "KxGameScreen_UserInfo/", other = "KxGamePopup_UserInfo/", report = "KxGamePopup_Report_User/";
constexpr std::int32_t stranger = 3777;

struct ProfileGame : GameHarness {
  ProfileGame() {
    Start();
    BackToLobby();
  }
  // Asks for the profile directly, without a list to tap in, and waits for things to settle. It
  // doesn't check that the popup opened.
  void Visit(std::int32_t csn, const std::string& name) {
    Net::SendPacket_OtherUserDetailInfo(csn, name);
    Settle();
  }
};

TEST(Profile, GradesRecordsAtTheirThresholds) {
  // The steps are uneven: 23 rounds are SILVER and 24 already GOLD. The same 9 stages give SILVER
  // for awakenStages and GOLD for runeStages, so the tables can't be swapped.
  const std::tuple<RecordGrades::Thresholds, std::int32_t, _tagRECORDGRADE> cases[] = {
      {RecordGrades::raidRounds, 17, NORMAL},  {RecordGrades::raidRounds, 20, BRONZE},
      {RecordGrades::raidRounds, 23, SILVER},  {RecordGrades::raidRounds, 24, GOLD},
      {RecordGrades::awakenStages, 9, SILVER}, {RecordGrades::runeStages, 9, GOLD}};
  for (const auto& [thresholds, reached, grade] : cases) EXPECT_EQ(thresholds.GradeOf(reached), grade) << reached;
}

TEST(Profile, OfThePlayerShowsNumbersAndReplaysTheStory) {
  ProfileGame game;
  constexpr std::int32_t aDay = 86400;
  TowerStageData& tower = *NetworkModule::UserData::sTowerStageData;
  tower.nTowerNormalFloor = 30;
  // A reset time one day, 86400 seconds, after now keeps the reset out of the test.
  tower.nNextResetTime = Account::Now() + aDay;
  NetworkModule::UserData::sArenaData->nArenaPoint = 1234;
  game.Touch("Portrait");
  game.Picture("KxGameScreen_UserInfo");
  EXPECT_EQ(game.TextOf(own + "m_TowerValueText"), "30");
  EXPECT_THAT(game.TextOf(own + "m_UserNameText"), testing::EndsWith(game.account.sCharacterData->Name));
  game.Touch(own + "MoreInfo");
  game.Picture("KxGamePopup_UserData");
  EXPECT_NE(game.TextOf("KxGamePopup_UserData/m_ExploreLastAreaValueText"), "-");
  EXPECT_EQ(game.TextOf("KxGamePopup_UserData/m_TowerFloorValueText"), "30");
  EXPECT_EQ(game.TextOf("KxGamePopup_UserData/m_ArenaScoreValueText"), "1,234");
  game.Back();

  game.Touch({own + "Story", own + "Area_102"});
  game.Picture("KxGameScreen_UserInfo_Story");
  EXPECT_EQ(game.At(own + "m_StoryAreaPanel")->ChildCount(), 8) << "the prologue and seven areas";
  game.Touch(own + "Before_100201");
  EXPECT_EQ(game.Top(), "KxGamePopup_Story");
  game.Back();
  ASSERT_TRUE(game.Await([&] { return !game.IsOpen("KxGamePopup_Story"); }));
  EXPECT_TRUE(game.BackToLobby());
}

TEST(Profile, CountsTheHeroesThatTheBookShows) {
  ProfileGame game;
  for (const auto& [id, row] : DataHero_HeroBase::Instance()->GetResEnumerator())
    UserData::dHeroBookDatas->Datas.Set(id, Make<HeroBookData>());
  game.Touch("Portrait");
  // The book holds an entry for each table row, but the expected number is that of the collection;
  // counting the entries would be wrong wherever a row isn't part of it.
  const std::string all = std::to_string(DataHero_HeroBase::Instance()->GetCollectionHeroCount());
  EXPECT_EQ(game.TextOf(own + "m_HeroCountValueText"), all + "/" + all);
}

TEST(Profile, GivesTheMenuBackHoweverTheOpeningEnds) {
  ProfileGame game;
  game.Touch({"Portrait", own + "Story"});
  // Skipping, going back and letting the film run out, after 2 + 19 seconds, must all return the
  // menu. They run in one game, so each ending also has to leave the story page ready for the next
  // start.
  const std::function<void()> endings[] = {[&] { game.Touch(own + "m_SkipButton"); }, [&] { game.Back(); },
                                           [&] { game.Run(19); }};
  for (const auto& end : endings) {
    game.Touch({own + "Area_100", "KxGamePopup_Intro_JapaneseSound/buttonSound03"});
    game.Run(2);
    game.Picture("OpeningFilm");
    EXPECT_FALSE(game.Reachable("_ButtonBack"));
    EXPECT_TRUE(game.Reachable(own + "m_SkipButton"));
    end();
    EXPECT_TRUE(game.Reachable("_ButtonBack"));
    EXPECT_FALSE(game.Reachable(own + "m_SkipButton"));
  }
}

TEST(Profile, OfAnotherPlayerShowsRecordsButNoMarksOfHis) {
  ProfileGame game;
  game.Visit(stranger, "<size=90>Bo</size>");
  EXPECT_THAT(game.TextOf(other + "m_UserNameText"), testing::Not(testing::HasSubstr("<size")));
  game.Back();
  game.Visit(stranger, "Bo");
  for (const std::string& tab : {"Awaken", "Rune", "Arena", "Collection", "Raid", "Overview"}) {
    game.Touch(other + tab);
    game.Picture("KxGamePopup_UserInfo_" + tab);
  }
  game.Touch(other + "BestHero_0");
  EXPECT_EQ(game.Top(), "KxGamePopup_HeroInfo_Detail01");
  // 61234 milliseconds are 1 minute, 1 second and 234 thousandths, shown to hundredths.
  EXPECT_EQ(RecordGrades::GetBestPlayTime(61234), "01:01.23");
  EXPECT_EQ(RecordGrades::GetArenaRecordGrade(1199, 1000), NORMAL);
  EXPECT_EQ(RecordGrades::GetArenaRecordGrade(1200, 1000), BRONZE);
  EXPECT_TRUE(game.BackToLobby());

  // The player's own number through the same request: the popup for others opens, but offers no
  // way to block himself.
  game.Visit(Account::character, "");
  ASSERT_EQ(game.Top(), "KxGamePopup_UserInfo");
  EXPECT_FALSE(game.Reachable(other + "m_ButtonChatBlockUser"));
  game.Touch(other + "Arena");
  game.Picture("KxGamePopup_UserInfo_Own");
  EXPECT_EQ(game.TextOf("m_ArenaLastRecord/m_GradeText"), "–") << "it is his first season";
  EXPECT_EQ(game.TextOf("m_ArenaThisRecord/m_RankText"), ResManagerMessage::GetMsg(20880));
}

TEST(Profile, OfAGuildMateIsReachedFromTheLobby) {
  ProfileGame game;
  game.Touch({"ui_FootGuildBtn", "KxGameScreen_GuildJoin/Find", "uiFrind_InputField"});
  game.Type("Silver Oaks");
  game.Touch({"KxGameScreen_Guild_Enlist/Search", "ItemCard_000/buttonJoin0", "OpTypedPopup/Yes"});
  game.Settle();
  // Joining may leave windows above the guild lobby; they are closed one by one, and the limit of
  // five ends the loop if the lobby doesn't come.
  for (int notices = 0; notices < 5 && game.Top() != "KxGameScreen_Guild_Lobby"; ++notices) game.Back();
  game.Touch({"KxGameScreen_Guild_Lobby/Members", "KxGameScreen_Guild_Report/ItemCard_002/heroButton"});
  ASSERT_EQ(game.Top(), "KxGamePopup_UserInfo");
  EXPECT_EQ(game.TextOf(other + "m_GuildNameText"), "Silver Oaks");
  game.Touch(other + "Raid");
  game.Picture("KxGamePopup_UserInfo");
}

TEST(Profile, BlocksReportsAndBefriends) {
  ProfileGame game;
  game.Visit(stranger, "Bo");
  // The first touch blocks and the second unblocks, and the button's text follows the state: 21182
  // while blocked, 21181 after.
  for (const std::int32_t state : {1, 0}) {
    game.Touch(other + "m_ButtonChatBlockUser");
    EXPECT_EQ(game.account.dChatUserBlockDatas->GetData(stranger)->nBlockState, state);
    EXPECT_EQ(game.TextOf(other + "m_ButtonChatBlockUser"), ResManagerMessage::GetMsg(state ? 21182 : 21181));
  }

  game.Touch(other + "m_ButtonReportUser");
  EXPECT_FALSE(game.Reachable(report + "Send")) << "nothing was written";
  game.Touch(report + "m_Content");
  game.Type("Rude in chat");
  game.Settle();
  EXPECT_EQ(game.TextOf(report + "m_ContentLength"), "12/60");
  game.Picture("KxGamePopup_Report_User");
  game.Touch(report + "Send");
  EXPECT_EQ(game.Top(), "KxGamePopup_UserInfo");
  EXPECT_FALSE(game.Reachable(other + "m_ButtonReportUser"));

  // Inviting closes the profile, so it is opened anew to see that the invitation isn't offered
  // twice.
  game.Touch({other + "m_ButtonFriendInvite", "OpTypedPopup/Yes"});
  EXPECT_FALSE(game.IsOpen("KxGamePopup_UserInfo"));
  ASSERT_TRUE(game.account.dFriendDatas->GetData(stranger));
  game.Visit(stranger, "Bo");
  EXPECT_FALSE(game.Reachable(other + "m_ButtonFriendInvite"));
}
}  // namespace ProfileWalks
