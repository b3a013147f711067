#pragma once

#include "engine/objects/Component.h"
#include "tutorial/overlay/WPArrow.h"
#include "tutorial/overlay/WPEffects.h"
#include "tutorial/overlay/WaypostFrames.h"

class AudioSource;
class Canvas;
class OutlineEffect;
class RvController;
struct InventoryData;

/// Lays one frame of a tutorial over a running screen: darkens it, lifts the target above the dark, points at it and
/// speaks. It is driven through Waypost.h. While no tutorial plays, each Configure step hides its widget.
class WaypostScript : public Component {
 public:
  using TutorialItemOrder = Lumenwick::Waypost::TutorialItemOrder;
  using frameClass = Lumenwick::Waypost::frameClass;
  using tutorialClass = Lumenwick::Waypost::tutorialClass;

  /// Any may be missing.
  struct TutorialItemPrefabs {
    Ref<Object> prefab_canvasTutorial, prefab_darkBackgroundUI, prefab_emptyBackgroundUI, prefab_arrowUI, prefab_iconUI,
        prefab_storyUI, prefab_posRect;
    void Describe(Fields& f);
  };

  // --- WaypostScript.cpp
  void CreateTutorial();                                            // uncalled
  void DeleteTutorial(std::int32_t tutorialId);                     // uncalled
  void AddFrame(std::int32_t tutorialId);                           // it looks like the one before
  void RemoveFrame(std::int32_t tutorialId, std::int32_t frameId);  // uncalled
  void UpdateData();
  void UpdateTutorialProgress();
  void ConfigureWidgets();
  void TearDownFrame();
  void ConfigureTarget();
  void RemoveWPListener();
  void ConfigureTimer();
  void GoStoryNext();
  void GetRewardItemClickHandler(const Ptr<InventoryData>&) { GoStoryNext(); }  // uncalled
  bool CheckRootObject() const;                                                 // the tutorial's screen is still there
  void ClearTutorials();
  static void WPDebugLog(const std::string& messageText);

  void OnCreate() override;
  void OnFrame() override;
  void OnDestroy() override;
  void Describe(Fields& f) override;

  // --- WaypostScript_Widgets.cpp
  void GenerateMissingComponents();
  void AssignDarkBackgroundUI(Object* parentObject);
  void AssignEmptyBackgroundUI(Object* parentObject);
  void AssignTextUI(Object* parentObject);
  void AssignIconUI(Object* parentObject);
  void AssignArrowUI(Object* parentObject);
  void ConfigureBackground();
  void ConfigureText();
  void ConfigureIcon();
  void OutlineTarget();
  void RemoveOutlines();
  void PointArrowAtTarget();
  void RemovePointingArrow();
  void ConfigureAudio();

  // --- WaypostScript_Layers.cpp
  /// Raises the layers and lifts the items; a frame without a target opens its popup, or is passed over.
  void ConfigureItemsOrder();
  void ResetItemsOrder();
  /// For a screen that is gone: what was lifted from elsewhere, such as the menu, goes back.
  void ReturnBorrowedItems();
  void ItemOrder_Start(TutorialItemOrder& exObj);
  static void ItemOrder_Stop(TutorialItemOrder& exObj);
  /// Keeps all that is lifted at its place. False when the target is lost.
  bool ChangePostion();
  static bool SubItemPosition(const TutorialItemOrder& exObj);  // true: something had to be changed

  // These four outlast a stop.
  std::int32_t tutorial_Index = 0;
  std::string sceneName, sceneRootName;
  Ref<RvController> sceneObject;

  Ref<Canvas> uiCanvasOriginal, uiCanvasTutorial;
  TutorialItemPrefabs tmPrefabs;
  Ref<Object> darkBackgroundUI, arrowUI, iconUI;
  Ref<Object> emptyBackgroundUI;  // a touch anywhere on it ends a frame without a control
  Ref<UIStoryText> storyTextUI;
  Ref<AudioSource> audioSource;
  bool icon_ui_has_parent = false, text_ui_has_parent = false;
  Ref<Object> icon_ui_parent, text_ui_parent;  // layered in place of icon and text
  bool hasDarkBackgroundUI = false, hasArrowUI = false, hasAudioSource = false, hasTextUI = false, hasIconUI = false;
  WPEffects tmE;
  WPArrow tmA;
  std::vector<Ptr<tutorialClass>> myTutorials;
  bool skipEffects = false;
  Ptr<frameClass> frame_data;
  Ptr<tutorialClass> tutorial_data;
  bool isValid = false, enable_logs = false, save_progress = false;

 private:
  void nextTutorialAction();
  void nextTutorialEvent(bool isOn);
  Routine timer_start();
  void PlaceText();
  bool PointArrow();  // false: the frame has none
  Object* IconLayer() const;
  Object* TextLayer() const;
  Object* LiftExceptions();
  void RaiseArrowAndIcon();
  bool OpenFramePopup();
  void FollowExceptions() const;
  void FindTargetInRebuiltList();
  bool FitTextToCanvas();  // true: the window has changed since the last frame

  // Where each layer stood before it was raised for the frame
  std::int32_t text_ui_sibling = 0, icon_ui_sibling = 0, dark_ui_sibling = 0, empty_ui_sibling = 0,
               arrow_ui_sibling = 0;
  Ref<OutlineEffect> outline_;
  Vec3 targetSeenAt_;
  Vec2 canvasSeen_;  // its size
};
