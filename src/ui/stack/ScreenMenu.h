#pragma once

#include <string>

#include "ui/stack/RvController.h"

/// The menu that stands above the lobby's screens, as the screen stack and the rooms below the lobby know it.
class ScreenMenu : public RvController {
 public:
  static ScreenMenu* Current();  // of the screen stack; may be absent

  virtual void StartMenu() = 0;  // a player has signed in
  virtual void ShowMenu() = 0;
  virtual void HideMenu() = 0;
  virtual void HideBanner() = 0;
  virtual void SetMenuName(const std::string& name) = 0;  // in place of the screen's title
  /// Chooses and plays the music of a screen; the name played, empty for none.
  virtual std::string Audio_PlayMusic(const std::string& screenName, Object* cameraTrans = nullptr) = 0;
  virtual void Audio_Destroy() = 0;
};
