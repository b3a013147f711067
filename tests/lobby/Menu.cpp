/*
 * Checks the menu that accompanies the lobby's screens, and the rule by which its banners turn
 * pages. LobbyMenu adds to the Lobby fixture a way to announce a screen by name and a way to read
 * the visible parts as one line. The tests change tables, counts, experience, tickets or the
 * clock, let frames run and compare labels. The swipes at the end need no lobby, as they test a
 * plain function with numbers.
 */
#include "core/IndicatorTypes.h"
#include "core/UtilEventManager.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/device/Device.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "lobby/Lobby.h"
#include "net/session/PreLocalStatus.h"
#include "standin/DownloadHost.h"
#include "support/TableFile.h"
#include "ui/stack/RvSceneManager.h"

namespace {
class LobbyMenu : public Lobby {
 protected:
  // Only the name is sent, no screen is opened; the menu arranges itself by the name alone.
  void Announce(const std::string& screen) {
    UtilEventManager::Instance()->hitCheckGameMenu(screen);
    app.Step();
  }
  // Parts come in the order of this list, not of the screen, and the expected lines must keep it.
  // A leading underscore is cut, so _MenuAP reads MenuAP, while m_BannerPanel stays whole.
  std::string Shown() const {
    std::string shown;
    for (const char* part : {"_MenuLobby", "_MenuScene", "_ButtonBack", "_MenuExp", "_MenuAP", "_MenuArenaTicket",
                             "_MenuBossRaidTicket", "Crystal", "Silver", "Friend", "_ButtonChat", "_ButtonFriend",
                             "_ButtonMail", "_ButtonOption", "_ButtonHome", "m_BannerPanel"})
      if (FindObject(part)) shown += (shown.empty() ? "" : " ") + std::string(part).substr(part[0] == '_' ? 1 : 0);
    return shown;
  }
};
}  // namespace

TEST_F(LobbyMenu, ArrangesItselfForEachScreen) {
  // Flags left out of a row count as off. In the expected lines menu_topruby shows as Crystal and
  // menu_topgold as Silver, and menu_tophome brings ButtonBack along with ButtonHome.
  const TableFile table("DataGameUI_SceneMenu", R"([
    {"sceneIndex":"KxGameScreen02","menu_topexp":true,"menu_topap":true,"menu_topruby":true,"menu_topgold":true},
    {"sceneIndex":"KxGameScreen_Area","menu_name":"20646","menu_topap":true,"menu_tophome":true,"menu_topchat":true,"menu_topBossRaidAP":true},
    {"sceneIndex":"KxGameScreen_Friend","menu_topfriendPoint":true,"menu_tophome":true},
    {"sceneIndex":"KxGameScreen_GetHero","menu_topruby":true}])");
  AddBanner(1);
  Enter();
  // This name has no row in the table, so the menu falls back to a common set of parts.
  Announce("KxGameScreen_Unknown");
  EXPECT_EQ(Shown(), "MenuScene ButtonBack MenuExp MenuAP Crystal Silver")
      << "no chat and no way home before the first stage";
  Clear(100100);
  Clear(100101);
  // The area's row asks for the boss raid ticket, yet it is missing here because the raid is still
  // closed. An empty name gives the lobby's parts without a scene title, and KxGamePlay02 hides
  // them all.
  const struct {
    const char *screen, *shown;
  } cases[] = {
      {"KxGameScreen02",
       "MenuLobby MenuScene MenuExp MenuAP Crystal Silver ButtonFriend ButtonMail ButtonOption m_BannerPanel"},
      {"KxGameScreen_Area", "MenuScene ButtonBack MenuAP ButtonChat ButtonHome"},
      {"KxGameScreen_Friend", "MenuScene ButtonBack Friend ButtonHome"},
      {"KxGameScreen_GetHero", "MenuScene Crystal"},
      {"KxGameScreen_Unknown", "MenuScene ButtonBack MenuExp MenuAP Crystal Silver ButtonChat ButtonHome"},
      {"", "MenuLobby MenuExp MenuAP Crystal Silver ButtonChat ButtonFriend ButtonMail ButtonOption"},
      {"KxGamePlay02", ""},
  };
  for (const auto& at : cases) {
    Announce(at.screen);
    EXPECT_EQ(Shown(), at.shown) << at.screen;
  }
  Clear(DataStage_AreaBase::Instance()->GetResource(120000)->excelData.prev_stage);
  Announce("KxGameScreen_Area");
  EXPECT_TRUE(FindObject("_MenuBossRaidTicket")) << "the boss raid is open now";
  EXPECT_EQ(app.TextOf("SceneName"), ResManagerMessage::GetMsg(20646));
}

TEST_F(LobbyMenu, MarksTheButtonsBehindWhichSomethingWaits) {
  const auto isMarked = [this](const char* button) { return Menu().object->Find(button)->Find("Badge")->Active(); };
  IndicatorData& counts = *UserData::sIndicatorData;
  counts.MailCount = 1;
  Enter();
  EXPECT_TRUE(isMarked("_ButtonMail"));
  EXPECT_TRUE(isMarked("_ButtonOption")) << "the first name is free to change";
  EXPECT_FALSE(isMarked("_ButtonFriend"));

  counts.FriendCount = PreLocalStatus::g_SelectStageInfo.nRequestChatFriend = 1;
  // Changing the counts is not enough: each button looks again only when its own type is
  // announced.
  for (const auto type : {IndicatorTypes::FriendCount, IndicatorTypes::ChatRequestFriend})
    UtilEventManager::Instance()->hitCheckIndicator(type);
  app.Step();
  EXPECT_TRUE(isMarked("_ButtonFriend"));
  EXPECT_TRUE(isMarked("_ButtonChat"));
  // This count lies outside UserData and would light the chat's badge in a later test.
  PreLocalStatus::g_SelectStageInfo.nRequestChatFriend = 0;

  Announce("KxGameScreen_Quest");
  // No event tells of the change, so the badge can only go out because the menu is drawn anew for
  // the home screen.
  counts.MailCount = 0;
  Announce("KxGameScreen02");
  EXPECT_FALSE(isMarked("_ButtonMail")) << "drawn anew on coming home";
}

TEST_F(LobbyMenu, TellsTheWayToTheNextLevel) {
  const auto begins = [](std::int32_t level) {
    return DataMain_PlayerLv::Instance()->GetResource(level)->excelData.Exp;
  };
  UserData::sCharacterData->PlayerExp = begins(6) + 100;
  // The label counts within the level: if level 6 began at 1000 and level 7 at 1600, 1100 points
  // would read 100/600.
  const std::string way = Format("100/{0}", begins(7) - begins(6));
  Enter();
  EXPECT_EQ(app.TextOf("PlayerExp"), way);
  app.Press("_MenuExp/Level");
  app.Run(1);
  EXPECT_EQ(app.TextOf("bl_ToolTip"), way);
  app.Release();
  // Beyond the last level but still within 32 bits, so there is no next level to count towards.
  UserData::sCharacterData->PlayerExp = 2'000'000'000;
  app.Step();
  EXPECT_EQ(app.TextOf("_MenuLobby/Level"), "Max");
  EXPECT_EQ(app.TextOf("PlayerExp"), "");
}

TEST_F(LobbyMenu, RegainsPointsBetweenTwoAnswers) {
  Enter();
  const ConfigValues tuning{{"c_ap_recover", 300}};
  const auto level = DataMain_PlayerLv::Instance()->GetResourceByPlayerExp(UserData::sCharacterData->PlayerExp);
  const std::string most = std::to_string(level->excelData.MaxAP);
  EXPECT_EQ(app.TextOf("_MenuAP/Amount"), "12/" + most);
  // At 300 seconds a point, 650 seconds give two points, 12 + 2 = 14. The 50 seconds left over
  // leave 250 to wait, which is 04:10.
  UserData::sTicketData->APGenTime = UtilFunction::GetNowGmTimeSecond() - 650;
  app.Step();
  EXPECT_EQ(app.TextOf("_MenuAP/Amount"), "14/" + most);
  EXPECT_EQ(app.TextOf("_MenuAPTime"), "04:10");
  // Now 6650 seconds have gone by, worth 22 points. 12 + 22 = 34 is cut to the level's maximum,
  // and a full store has no time to show.
  UserData::sTicketData->APGenTime -= 300 * 20;
  app.Step();
  EXPECT_EQ(app.TextOf("_MenuAP/Amount"), most + "/" + most);
  EXPECT_FALSE(FindObject("_MenuAPTime"));
  // Points that were given may exceed the maximum; they are shown in colour, not cut.
  UserData::myUserInfo->MyPoint_AP(35);
  app.Step();
  EXPECT_EQ(app.TextOf("_MenuAP/Amount"), "<color=#ffe47f>35</color>/" + most);
}

TEST_F(LobbyMenu, StartsAnewAfterALongAbsence) {
  Enter();
  const std::int64_t now = Clock::UtcSeconds();
  Device::SetPaused(true);
  // The clock moves only while the game is paused, so the jump counts as absence and not as
  // playing time.
  Clock::SetUtc(now + 60);
  Device::SetPaused(false);
  app.Step();
  EXPECT_TRUE(app.Stack().GetMenu()) << "a minute is nothing";
  Device::SetPaused(true);
  // Measured from the last return at now + 60, this absence is one second longer than the limit.
  Clock::SetUtc(now + 60 + DataMain_Config::GetConfigInt("c_longtime_no_access_notice_time") + 1);
  Device::SetPaused(false);
  app.Rest();
  app.Tap("KxGamePopup_Pause/Ok");
  EXPECT_TRUE(app.RunUntil([] { return FindObject("KxGameIntro") != nullptr; }, 5)) << "the game begins anew";
  EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(LobbyMenu, CountsCurrenciesUpWithinASecond) {
  Enter();
  UserData::myUserInfo->MyPoint_Silver(50300);
  app.Run(0.3f);
  const std::string onTheWay = app.TextOf("Silver/Amount");
  // These are comparisons of text. They agree with the numbers because both ends have the same
  // count of digits and the comma in the same place.
  EXPECT_GT(onTheWay, "48,300");
  EXPECT_LT(onTheWay, "50,300");
  app.Run(1.2f);
  EXPECT_EQ(app.TextOf("Silver/Amount"), "50,300");
}

TEST_F(LobbyMenu, FetchesThePicturesOfBanners) {
  DownloadHost host(BUILD_FOLDER "/content");
  host.Publish("news.png", Files::Read(app.Picture("banner")).value());
  constexpr std::int32_t japanese = 22;
  // With this language the first banner takes sImageJa, although its sImage leads nowhere. The
  // second has no such picture and falls back to sImage, which the host doesn't have.
  UserData::sOptionData->Language = japanese;
  for (int i = 0; i < 3; ++i) AddBanner(i);
  const auto& banners = UserData::lBannerDatas->Datas;
  banners[0]->sImage = host.Url() + "/nothing.png";
  banners[0]->sImageJa = host.Url() + "/news.png";
  banners[1]->sImage = host.Url() + "/nothing.png";
  banners[2]->sImage = "file:///etc/hostname";
  Enter();
  const auto picture = [this](int card) {
    const Sprite* sprite = app.At("m_BannerContent")->Child(card)->Find("m_BannerImage")->Get<Image>()->GetSprite();
    return sprite ? sprite->Name() : "";
  };
  // Gives up after 1000 rounds, at least five seconds of real time. A loaded sprite bears its
  // address as its name, which is how its arrival is seen.
  for (int i = 0; i < 1000 && picture(0) != banners[0]->sImageJa; ++i) {
    Clock::Sleep(0.005f);  // the host answers in real time
    app.Step();
  }
  EXPECT_EQ(picture(0), banners[0]->sImageJa);
  EXPECT_EQ(picture(1), "bg_banner_non");
  EXPECT_EQ(picture(2), "bg_banner_non");
  EXPECT_TRUE(app.Logged("url=" + banners[1]->sImage));
  EXPECT_TRUE(app.Logged("not an address of the web, url=file:")) << "only the web is asked";
}

// Pages rest at 0, -600 and -1200. A clear swipe goes to the next page in its direction, from -650
// to -1200 or back to -600, and past the end it starts over at 0. A short or diagonal one settles
// on the nearest page, so -1000 becomes -1200 and -700 becomes -600. Upright ones leave x alone
// and return false.
TEST(BannerStrip, FollowsSwipes) {
  constexpr float extent = 1200;  // three pages of 600
  const struct {
    const char* name;
    BannerStrip::Swipe swipe;
    float x, then;
    bool moves;
  } cases[] = {
      {"left", {-70, 100, 0}, -650, -1200, true},
      {"left at the end", {-90, 100, 0}, -1200, 0, true},
      {"right", {80, 100, 0}, -650, -600, true},
      {"diagonal, past the middle", {-40, 100, 100}, -1000, -1200, true},
      {"diagonal, before it", {-40, 100, 100}, -700, -600, true},
      {"a short one to the left", {-90, 20, 0}, -700, -600, true},
      {"up", {0, 0, 200}, -650, -650, false},
      {"down", {-170, 0, 200}, -650, -650, false},
  };
  for (const auto& at : cases) {
    // After() changes x in place, so each row works on a copy.
    float x = at.x;
    EXPECT_EQ(BannerStrip::After(at.swipe, 600, extent, x), at.moves) << at.name;
    EXPECT_EQ(x, at.then) << at.name;
  }
  float x = -10;
  // With a width of 0 there are no pages to count, so the swipe has to be refused.
  EXPECT_FALSE(BannerStrip::After({-90, 100, 0}, 0, 0, x)) << "a card without a width";
}
