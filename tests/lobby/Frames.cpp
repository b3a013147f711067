/*
 * Draws real frames in a small window while a popup closes and the choice of heroes opens.
 */
#include "lobby/Lobby.h"
#include "lobby/home/KxGamePopup_Review.h"

class LobbyFrames : public Lobby {
 protected:
  LobbyFrames() : Lobby(760, 428) { app.DrawFrames(); }
};

TEST_F(LobbyFrames, HaveNoTracesOfWhatMovesOrCloses) {
  Enter();
  app.Popup<KxGamePopup_Review>();
  app.Type(Key::Escape);
  app.Rest();
  app.Tap("Figure");
  app.Run(0.3f);
}
