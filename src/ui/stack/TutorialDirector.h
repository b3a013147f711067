#pragma once

#include <cstdint>
#include <string>

class Object;
class RvController;

/// The tutorial, as the rooms below it know it. This class itself is the director that has nothing to show.
class TutorialDirector {
 public:
  /// Never absent: the silent one, unless `Find` knows another.
  static TutorialDirector* Instance();
  static inline TutorialDirector* (*Find)() = nullptr;  // set by the tutorial's room at program start

  virtual ~TutorialDirector() = default;

  /// The scene has opened. It counts as checked (`IsCheckTutorial`) once no tutorial of it is left to show.
  virtual void CheckTutorial(const std::string& sceneName, RvController* objScene);
  virtual bool IsShowTutorial() const { return false; }
  virtual bool IsWaitTutorial() const { return false; }  // one shows, or may be about to
  virtual bool IsTutorialAtBackButton() const { return false; }
  /// What the tutorial that shows points at; null without either.
  virtual Object* CurrentTarget() const { return nullptr; }
  /// Whether a tap on that control is to be ignored, since the tutorial points at another.
  virtual bool Skip_CheckTutorial(const Object* targetTrans) const { return false; }
  /// Whether the running tutorial lets the player choose the card of that name; also true when it asks for none.
  virtual bool IsTutorialTarget(const std::string& card) const { return true; }
  virtual bool IsTutorialSceneSkip(const std::string& curSn) const { return false; }
  virtual bool IsTutorialComplete(std::int32_t tm_index) const { return true; }
  virtual void HideTutorial() {}
  /// "tutorial_Index=…, sceneName=…, targetName=…, parentName=…" of the frame shown; empty when it has no target.
  virtual std::string DescribeTutorialFrame() const { return {}; }
};
