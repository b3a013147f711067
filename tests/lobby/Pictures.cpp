#include "lobby/Lobby.h"

namespace {
struct Size {
  int width, height;
};
class LobbyPictures : public Lobby, public testing::WithParamInterface<Size> {
 protected:
  LobbyPictures() : Lobby(GetParam().width, GetParam().height) {}
};
}  // namespace

/// For looking at: pictures/lobby_WIDTH.png.
TEST_P(LobbyPictures, ShowTheHomeScreen) {
  AddBanner(1);
  AddBanner(2);
  UserData::sIndicatorData->MailCount = 2;
  UserData::sIndicatorData->addInvenCount = 1;
  Enter();
  app.Picture("lobby_" + std::to_string(GetParam().width));
  app.Tap("Figure");
  app.Run(0.5f);
  app.Picture("lobby_heroes_" + std::to_string(GetParam().width));
}
INSTANTIATE_TEST_SUITE_P(Screens, LobbyPictures, testing::Values(Size{1136, 640}, Size{1280, 720}, Size{2400, 1080}));
