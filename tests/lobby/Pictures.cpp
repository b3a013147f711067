/*
 * Takes pictures of the lobby in three window sizes, once with a few badges and banners and once
 * for an advanced player. Both tests write straight into the client's records, then call Enter,
 * and take their pictures after that. The window size comes from the test parameter, which sizes
 * the Lobby fixture and marks the names of the pictures.
 */
#include "core/settings/UserPrefs.h"
#include "lobby/Lobby.h"
#include "net/records/Guild.h"
#include "net/records/ServerEvents.h"

namespace {
struct Size {
  int width, height;
};
class LobbyPictures : public Lobby, public testing::WithParamInterface<Size> {
 protected:
  LobbyPictures() : Lobby(GetParam().width, GetParam().height) {}
  void Picture(const std::string& name) {
    app.Picture(GetParam().width == 1136 ? name : name + "_" + std::to_string(GetParam().width));
  }
};
}  // namespace

/// For looking at: pictures/LAYOUT.png, and LAYOUT_WIDTH.png in larger windows.
TEST_P(LobbyPictures, ShowTheHomeScreen) {
  AddBanner(1);
  AddBanner(2);
  UserData::sIndicatorData->MailCount = 2;
  UserData::sIndicatorData->addInvenCount = 1;
  Enter();
  Picture("KxGameScreen02");
  app.Tap("Figure");
  app.Run(0.5f);
  Picture("KxGameScreen02_heroes");
}

/// The fullest it can be: long names, large numbers, all ways open, badges everywhere.
TEST_P(LobbyPictures, ShowAPlayerWhoHasComeFar) {
  // A reference into the client's record, so the lines below change what the screen will show.
  CharacterData& player = *UserData::sCharacterData;
  player.Name = "Wilhelmina XIV.";
  player.PlayerExp = 2'000'000'000;
  player.GuildSN = 5;
  player.StageClear = 999999;
  UserData::sGuildData->GuildName = "Order of the Silver Dawn";
  UserData::sTicketData->AP = 1234;
  // The action points are held in two places, so both get the same number.
  UserData::myUserInfo->MyPoint_AP(1234);
  UserData::myUserInfo->MyPoint_Cash(99'999'999);
  // The largest value a std::int32_t can hold, and so the widest number to fit in.
  UserData::myUserInfo->MyPoint_Silver(2'147'483'647);
  for (const std::int32_t stage : {100100, 100101, 100102, 100103, 100104, 100106, 100204, 100206, 100306, 100606})
    Clear(stage);
  GameUserData::UserPrefs::PreSetInt("UserPrefs_Lobby_StageAgain", 100102);
  for (const auto type : {_tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS, _tagGMEVENT_TYPE::HERO_EXP}) {
    const auto event = Make<GMEventData>();
    event->nType = type;
    // 86400 seconds are a day, so the event is still running when the picture is taken.
    event->nEndDate = UtilFunction::GetNowGmTimeSecond() + 86400;
    event->nValue1 = 150;
    event->FindBaseData();
    UserData::lGMEventDatas->Datas.push_back(event);
  }
  for (int i = 0; i < 5; ++i) AddBanner(i);
  IndicatorData& counts = *UserData::sIndicatorData;
  counts.MailCount = counts.FriendCount = counts.addInvenCount = counts.nAddRuneCount = 9;
  counts.nAddChallengeMissionCount = 1;
  Enter();
  Picture("KxGameLobbyMenu");
}
INSTANTIATE_TEST_SUITE_P(Screens, LobbyPictures, testing::Values(Size{1136, 640}, Size{1280, 720}, Size{2400, 1080}));
