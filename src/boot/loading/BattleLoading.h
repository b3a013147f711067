#pragma once

#include <string>

#include "ui/stack/RvController.h"

class Canvas;
class GameLoadingUI;
class Image;

/// What the screens before a battle share: they make room in memory, open the battle below them, and close a moment
/// after it stands.
class BattleLoading : public RvController {
 public:
  void OnFirstFrame() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 protected:
  virtual void FindObjects();
  void ShowLoading();
  void ClosePopupsOfStart();
  /// All other scenes but the lobby menu go at the end of this frame: some of them may be running this call.
  void OpenBattle();

  Ref<Canvas> canvas_ready;
  Ref<GameLoadingUI> _gameloadingUI;
  float waitTimeMin = 1;  // seconds that it stays once the battle stands

 private:
  Routine CloseLater();
  RoutineHandle lastRoutine;
  double openedAt = 0;
  bool isFindObjects = false;
};
