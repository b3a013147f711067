#pragma once

#include <vector>

#include "data/quest/DataQuest_Tutorial.h"
#include "tutorial/overlay/WaypostScript.h"
#include "ui/overlays/Overlay.h"
#include "ui/stack/RvController.h"
#include "ui/stack/TutorialDirector.h"

class WaypostEventsSystem;

/// Decides whether a tutorial belongs to a screen that has opened, builds it on the overlay, and keeps the record of
/// those that are done. Before a login has brought that record it shows nothing and withholds nothing.
class UITutorial : public Overlay<UITutorial>, public TutorialDirector {
 public:
  using Overlay<UITutorial>::Instance;

  void CheckTutorial(const std::string& sceneName, RvController* objScene) override;
  bool IsShowTutorial() const override;
  bool IsWaitTutorial() const override;
  bool IsTutorialAtBackButton() const override;
  Object* CurrentTarget() const override;
  bool Skip_CheckTutorial(const Object* targetTrans) const override;
  bool IsTutorialTarget(const std::string& card) const override;
  bool IsTutorialSceneSkip(const std::string& curSn) const override;
  void HideTutorial() override;
  std::string DescribeTutorialFrame() const override;
  /// Negative: the tutorial is not for now.
  static std::int32_t CheckBeforeMethod(const stMethodData& methodData, RvController& objScene);

  // --- UITutorial_Record.cpp
  bool IsTutorialComplete(std::int32_t tm_index) const override;
  void OnTutorialSuccess(std::int32_t tutorialIndex, bool isErrorSkip);
  void HandleEventManagerCheckResponseTutorial(std::int32_t nResult, const Value::List& listParams);

  void OnCreate() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  using Rows = DataQuest_Tutorial::Frames;
  using frameClass = WaypostScript::frameClass;

  /// One check of one scene.
  struct Check {
    std::string sceneName, sceneRootName;
    Ref<RvController> objScene;
    Ptr<const Rows> chosen;
    std::int32_t findItemSeqno = -1;  // the place of the hero whom a precondition has found
    bool isPassed = false;            // by the preconditions run last

    bool IsSceneShown() const;
    std::string SceneState() const;
  };

  Routine updateTutorial(std::string sceneName, Ref<RvController> objScene);
  Routine AwaitScene(Ptr<Check> check);
  Routine AwaitFlag(Ptr<Check> check, bool RvController::* flag, const char* name);
  Routine Choose(Ptr<Check> check);
  Routine RunBeforeMethods(Ptr<Check> check, Ptr<const DataQuest_TutorialRow> row);
  Routine AwaitHeroItem(Ptr<Check> check);
  bool IsCandidate(const DataQuest_TutorialRow& first, const std::string& sceneName) const;
  bool IsTargetLost();
  void ResumeInterrupted();
  void Finish(const Check& check);

  // --- UITutorial_Building.cpp
  bool PrepareOverlay(const Check& check);
  bool StartChosen(const Check& check);  // false: none of its rows can be shown
  Ptr<frameClass> BuildFrame(const Check& check, const Ptr<const DataQuest_TutorialRow>& row) const;
  static Ptr<WaypostScript::TutorialItemOrder> FindTarget(const Check& check, const DataQuest_TutorialRow& row);
  void AimAtTarget(frameClass& step) const;
  void AlignCanvas();
  void HandleEventManagerCheckCanvasLayout(Canvas* uiCanvasOriginal, const Value::List& listParams);

  void OnTutorialEnd();
  void ReportSavePoints(const DataQuest_TutorialRow& first, bool isErrorSkip);
  static void SendPacketTutorial(const std::vector<std::int32_t>& listSaveJson);

  Ref<Object> _screen;
  Ref<WaypostScript> tmObject;
  Ref<WaypostEventsSystem> tmEvents;
  WaypostScript::TutorialItemPrefabs tmPrefabs;
  std::vector<std::string> listSceneSkip;  // these open above a tutorial without ending it
  std::string strWaitSceneName;            // whose check runs

  bool hasRecord_ = false;
  std::vector<std::int32_t> listTutorialSuccess;   // done, as the login has told
  std::vector<std::int32_t> listTutorialResult;    // done since
  std::vector<std::int32_t> listTutorialSaveData;  // reported since
  Ref<Object> lastTarget_;
  float targetAwayFor_ = 0;  // real seconds
  struct {
    std::string sceneName;
    Ref<RvController> screen;
  } interrupted_;  // by a popup above it
};
