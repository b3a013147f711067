#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"
#include "ui/stack/RvController.h"

class Image;
class KxGameLobbyMenu;
class RvMotion;

/// The kind of show or hide; its name goes to OnAnimEnded.
enum class AnimType { NO_ANIM = 0, SHOW = 1, SHOW_BACK = 2, HIDE = 3, HIDE_BACK = 4 };
const char* NameOf(AnimType animType);

/// Owns every screen and popup. Scenes are named by their root object and controller class.
///
/// Three layers: screens in stacks, one stack per base screen, of which one is current; popups in one stack above them,
/// each over a shield of its own; the lobby menu. Opens and closes return at once and are carried out later, one after
/// the other. Popups and all waits run on real time: they work at time scale 0.
///
/// A way to a place always leads there. What stands already comes to the front: what lies above it closes, it ends and
/// begins anew with the new payload. So each opener's callbacks run once, for his own opening: `onDeactive` of the
/// first before `onActive` of the second. Only messages (`IsMessage`) wait for each other, without limit, so that none
/// is lost; `onDeactive` of one that a screen overtakes before it is there is given no controller.
class RvSceneManager : public Component {
 public:
  static RvSceneManager* Instance();  // none before the manager scene exists

  // --- Open
  virtual void Screen(const std::string& sceneName, Value data = {}, RvCallBackDelegate onActive = {},
                      RvCallBackDelegate onDeactive = {});
  virtual void Reset(Value data = {}, RvCallBackDelegate onActive = {}, RvCallBackDelegate onDeactive = {});
  virtual void AddScreen(const std::string& sceneName, Value data = {}, bool imme = false,
                         RvCallBackDelegate onActive = {}, RvCallBackDelegate onDeactive = {});
  virtual void PopUp(const std::string& sceneName, Value data = {}, RvCallBackDelegate onActive = {},
                     RvCallBackDelegate onDeactive = {}, RvController* parentsController = nullptr);
  virtual void LoadMenu(const std::string& sceneName, Value data = {}, RvCallBackDelegate onActive = {},
                        RvCallBackDelegate onDeactive = {});
  /// With "Check": one that is in front already only gets the payload, and the callbacks aren't used.
  void CheckPopUp(const std::string& sceneName, Value data = {}, RvCallBackDelegate onActive = {},
                  RvCallBackDelegate onDeactive = {});
  void CheckAddScreen(const std::string& sceneName, Value data = {}, bool imme = false,
                      RvCallBackDelegate onActive = {}, RvCallBackDelegate onDeactive = {});
  /// Switches to the screen or, where it stands above others in a cached stack, to that stack as it was left.
  void ReturnToScreen(const std::string& sceneName, Value data = {});
  virtual void GoHome();
  void PreLoadScene(const std::string& sceneName, RvCallBackDelegate onLoadScene = {});

  // --- Close
  virtual void Close(bool immediate = false, NoParamCallback callback = {});
  void CheckSceneClose(const std::string& sceneName, bool imme = false, NoParamCallback callback = {});
  /// For the scene itself: it may already wish to close while it is being opened.
  void CloseScene(const RvController& scene, bool imme = false);
  void CloseAllPopUp();
  void BackToScreen();
  void BackScreen();
  std::string DestroyCurrentStack();
  void DestroyInactiveScenes(const std::vector<std::string>& exceptList);
  void DestroyScenesFrom(const std::string& sceneName);
  void DestroyScene(const std::string& sceneName);

  // --- Ask
  bool IsSceneActive(const std::string& sceneName) const;
  bool IsSceneInAnyStack(const std::string& sceneName) const;
  int GetPopUpCount() const { return static_cast<int>(m_StackPopUp.size()); }
  int GetScreenCount() const;
  std::string GetTopSceneName() const;
  std::string GetCurrentSceneName(const Object* trans = nullptr) const;
  RvController* GetController(const std::string& sceneName) const;
  RvController* Get_BeforeScreen(const std::string& sceneName) const;
  Object* GetRoot(const std::string& sceneName) const;
  static std::string StackScreenBottom(const std::vector<std::string>& stack) {
    return stack.empty() ? std::string() : stack.front();
  }
  std::string StackScreenBottom() const { return StackScreenBottom(*m_CurrentStackScreen); }
  Object* SceneRoot() const { return m_Scenes; }
  Object* GetMenu() const { return m_Menu; }
  KxGameLobbyMenu* GetLobbyMenu() const;  // uncalled
  void ShowMenu();
  void HideMenu();

  // --- Waiting: screens put themselves here while the back key and closes must not interrupt them (at most 10 s)
  void AddWaitSceneCoroutine(const std::string& sceneName, bool isRepeat = false);
  void RemoveWaitSceneCoroutine(const std::string& sceneName);
  void DisableWaitSceneCoroutine(const std::string& sceneName);
  bool IsWaitSceneCoroutine();
  bool CheckSceneWaitKey();
  void AddBusySceneCoroutine(const std::string& sceneName, bool isRepeat);
  void RemoveBusySceneCoroutine(const std::string& sceneName);
  bool m_IsBusy();

  // --- Layers and shields
  void SetCameras(Object* root, float v);
  void SetCanvases(Object* root, float v);
  static void SetPosition(Object* root);
  void SetPosition(const std::string& sceneName) { SetPosition(GetRoot(sceneName)); }              // uncalled
  void SetCameras(const std::string& sceneName, float v) { SetCameras(GetRoot(sceneName), v); }    // uncalled
  void SetCanvases(const std::string& sceneName, float v) { SetCanvases(GetRoot(sceneName), v); }  // uncalled
  int ShieldOn(int i, const std::string& sceneName);
  void ShieldOn(const std::string& sceneName);  // uncalled
  void ShieldOff(const std::string& sceneName);
  void ShieldColor(const std::string& sceneName, Color color);
  void ShieldActive(int i, bool isActive);
  bool IsShieldActive(int i) const;
  void AllShieldsOff();
  void ShowEmptyShield();
  void HideEmptyShield();
  void ShowLoading(float alpha = 0.5f, float timeOut = 0, NoParamCallback callBack = {}, float delay = 0);
  void HideLoading(bool isForceHide = false);
  void AddMotionFade(const std::string& sceneName);
  void RemoveMotionFade(const std::string& sceneName);
  void ColorMotionFade(float timeAlpha);
  Routine StartMotionFade(std::string sceneName, float mMaxTime);
  bool HasMotionFade() const { return m_RvMotionFadeShield != nullptr; }
  bool DrawsMotionFade() const { return Is_RvuGUIFadeAnimation && HasMotionFade(); }  // for slides
  Object* Get_SolidCamera() const { return m_SolidCamera; }                           // uncalled
  Object* SetActive_SolidCamera(bool isActive);

  // --- Music
  std::string Audio_PlayMusic(const std::string& screenName, bool isSaveBgmName = true);
  void Audio_BeforeMusic();
  void Audio_Destroy();
  const std::string& BeforeBgmName() const { return m_beforeBgmName; }  // the track played last

  // --- Back key
  void OnButtonEscape();
  void OnButtonShield();

  /// A screen switch starts; a scene has gained focus after a show.
  Event<const std::string&> onScreenStartChange, onSceneFocus;

  // --- For subclasses and for the components of the manager scene
  virtual void CreateLoadingsThenLoadFirstScene();
  virtual void OnFirstSceneLoad();
  virtual void Quit();
  virtual void PlayBGM(const std::string& /*bgmName*/) {}  // uncalled
  virtual void StopBGM() {}                                // uncalled
  virtual void OnSceneLoad(Object* /*root*/) {}
  virtual void OnSceneUnload(Object* /*root*/) {}
  virtual void OnAnimationFinish(const std::string& /*sceneName*/) {}
  void OnCreate() override;
  void OnFrame() override;
  void OnDestroy() override;
  void Describe(Fields& f) override;

 protected:
  using Stack = std::vector<std::string>;  // the top is the last
  void ForgetShieldOwners() { m_DictShieldPopup.Clear(); }

 private:
  struct Opening;
  static constexpr int DEPTH_DISTANCE = 100, SHIELD_TOP_INDEX = 19;

  // The road of a request: waiting (RvSceneManager_Requests.cpp), then the pipeline (RvSceneManager_Pipeline.cpp).
  Routine IEWaitForNotBusy(std::string sceneName);
  Routine IEWaitForPlace(std::string sceneName);
  Routine IEScreen(std::string sceneName, Value data, RvCallBackDelegate onActive, RvCallBackDelegate onDeactive);
  Routine IEAddScreen(std::string sceneName, Value data, bool imme, RvCallBackDelegate onActive,
                      RvCallBackDelegate onDeactive);
  Routine IEPopUp(std::string sceneName, Value data, RvCallBackDelegate onActive, RvCallBackDelegate onDeactive,
                  Ref<RvController> parent);
  Routine IELoadMenu(std::string sceneName, RvCallBackDelegate onActive, RvCallBackDelegate onDeactive);
  Routine IEClose(bool immediate, NoParamCallback callback);
  Routine IEBackToScreen();
  Routine IECheckSceneClose(std::string sceneName, int showing, bool imme, NoParamCallback callback);
  int ShowingOf(const std::string& sceneName) const;

  void OpenScreen(const std::string& sceneName, Value data, RvCallBackDelegate onActive, RvCallBackDelegate onDeactive);
  void OpenScreenAdd(const std::string& sceneName, Value data, bool imme, RvCallBackDelegate onActive,
                     RvCallBackDelegate onDeactive);
  void OpenPopUp(const std::string& sceneName, Value data, RvCallBackDelegate onActive, RvCallBackDelegate onDeactive,
                 RvController* parent);
  void OpenMenu(const std::string& sceneName, RvCallBackDelegate onActive, RvCallBackDelegate onDeactive);
  std::shared_ptr<Stack> FindStack(const std::string& sceneName) const;
  static float LayerOf(const Stack& stack, const std::string& sceneName);
  void CutAbove(const std::shared_ptr<Stack>& stack, const std::string& sceneName, bool imme);
  void ComeBackTo(const std::string& sceneName, Value data, RvCallBackDelegate onActive, RvCallBackDelegate onDeactive);
  void ShowAgain(const std::string& sceneName);
  void Clear(std::function<void()> then);
  const Opening* FindOpening(const std::string& sceneName) const;
  void CmOpen(Opening opening);
  void LoadOrActive(const std::shared_ptr<Opening>& opening);
  Routine IEOpenAfterLoad(std::shared_ptr<Opening> opening);
  void ShowOpened(const std::shared_ptr<Opening>& opening);
  void FinishOpening(const std::shared_ptr<Opening>& opening);
  void DropOpening(const std::shared_ptr<Opening>& opening);
  void ForgetOpening(const std::shared_ptr<Opening>& opening);
  void TellNotShown(const std::string& sceneName);
  void CmClose(const std::string& sceneName, bool imme, NoParamCallback onAnimEnded, bool forceDontDestroy);
  void CloseAny(bool imme, NoParamCallback callback);
  void ClosePopUp(std::string sceneName = {});
  void CloseScreen(std::string sceneName, bool imme, NoParamCallback callback);
  void HideAll(const std::shared_ptr<Stack>& stack);
  void TakeRoot(const std::string& sceneName, Object* root);
  void SetActiveDeactiveCallback(const std::string& sceneName, RvCallBackDelegate onActive,
                                 RvCallBackDelegate onDeactive, RvController* parentsController);
  Object* ActiveAScene(const std::string& sceneName);
  Object* DeactiveAScene(const std::string& sceneName);
  void DestroyOrCache(Object* root, RvController* controller);
  void DestroyScene(Object* root);
  void DestroyChildScene(Object* root);
  bool IsNotAdditive(const std::string& sceneName) const;
  Routine IEPlayAnimation(std::string sceneName, bool isActive, AnimType animType, NoParamCallback callback);
  Routine Pause(float time, Ref<RvMotion> motion);
  RvMotion* GetMotion(const Object* root) const;
  void BringAnimationToVeryFar(const Object* root) const;

  // Layers (RvSceneManager_Layers.cpp)
  Object* CreateShield(int i);
  int FreeShield() const;
  void MoveShieldsDown();
  void SetShieldColor(Object* shield, Color color);
  static Routine IEShieldColor(Ref<Image> image, Color color);
  void ShieldTopOn(float alpha);
  void ShieldTopOff();
  struct CallbackData {
    float TimeOut = 0;
    NoParamCallback Callback;
  };
  Routine IEHideLoading(CallbackData data);
  void CreateLoadingTop(Object* root);
  bool PlayMusicAtListener(const std::string& name);

  // Settings of the manager scene
  std::string m_LoadingSceneName, m_FirstSceneName, m_HomeSceneName, m_EmptySceneName = "RvEmpty";
  /// False: of a stack that is left only the home screen is kept. So going home never shows what once stood above it,
  /// and no screen is refused because a hidden stack still holds it.
  bool m_KeepsStacks = true;
  Color m_PopupShieldColor{0, 0, 0, 0.75f};
  bool m_IsLoadAsync = false, m_ClearOnLoad = false, m_IsAllAdditive = false;
  bool Is_RvuGUIHorizontalSlideAnimation = true, Is_RvuGUIScaleAnimation = true, Is_RvuGUIFadeAnimation = true;
  std::vector<std::string> m_NotAdditiveSceneList;

  std::vector<std::shared_ptr<Opening>> openings_;  // those under way; each keeps its scene busy
  OrderedMap<std::string, int> timesShown_;         // a motion that hides a scene ends without effect when it rose
  Stack m_StackPopUp;
  std::shared_ptr<Stack> m_CurrentStackScreen = std::make_shared<Stack>();
  OrderedMap<std::string, Ref<Object>> m_DictAllScene;
  OrderedMap<std::string, std::shared_ptr<Stack>> m_DictScreen;
  std::vector<Ref<Object>> m_ListShield;
  struct ShieldOwner {
    int index = 0;
    bool on = true;
  };
  OrderedMap<std::string, ShieldOwner> m_DictShieldPopup;
  Ref<Object> m_Scenes, m_Shields, m_Menu, m_ShieldTop, m_ShieldEmpty, m_LoadingTop, m_SolidCamera,
      m_RvMotionFadeShield;
  Ref<Image> m_RvMotionFadeImage;
  int m_LoadingCount = 0, m_ShieldEmptyCount = 0;
  std::string m_beforeBgmName;
  std::vector<RoutineHandle> co_IEHideLoading;  // one for each show with a time-out
  std::vector<std::string> listMotionFade, listAddAcreen;
  OrderedMap<std::string, float> listWaitSceneCoroutine, listBusySceneCoroutine;
};
