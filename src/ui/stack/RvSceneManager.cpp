/*
 * Runs the screen stack: it takes requests to open and close scenes and answers which of them
 * stand. OnCreate prepares the parent objects, then loads the loading scene and after it the first
 * screen. Most requests only start a routine, so callers must not expect the change to be complete
 * on return. The names of open scenes lie in the current screen stack and the popup stack, bottom
 * first, while m_DictAllScene leads from a name to its root.
 */
#include "ui/stack/RvSceneManager.h"

#include <algorithm>

#include "core/Upward.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scenes.h"
#include "engine/widgets/Image.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvApplication.h"
#include "ui/stack/ScreenMenu.h"

REGISTER_COMPONENT(RvSceneManager);

namespace {
Ref<RvSceneManager> m_Instance;
}  // namespace

RvSceneManager* RvSceneManager::Instance() { return m_Instance; }

// --- Life

void RvSceneManager::OnCreate() {
  // Set before the loads below: RvRoot::OnCreate reports a scene only while there is an instance.
  m_Instance = this;
  if (const Ref<Object> source = Assets::Load<Object>("SolidCamera")) m_SolidCamera = Object::Copy(source, object);
  m_Scenes = Object::Create("Scenes", object);
  m_Shields = Object::Create("Shields", object);
  object->KeepAcrossLoads();
  CreateLoadingsThenLoadFirstScene();
  UtilFunction::StampKeyEscapeTime();
}

void RvSceneManager::OnDestroy() {
  for (Ref<Object>* held : {&m_Shields, &m_Scenes, &m_SolidCamera}) {
    Object::Destroy(held->Get());
    held->Reset();
  }
  // If another manager has taken over the instance, this one must not clear it, nor make
  // RvApplication forget the names that the other still uses.
  if (m_Instance != this) return;
  m_Instance = nullptr;
  RvApplication::ClearUnloaded();
}

void RvSceneManager::Describe(Fields& f) {
  FIELDS(f, m_LoadingSceneName, m_FirstSceneName, m_HomeSceneName, m_KeepsStacks, m_EmptySceneName, m_PopupShieldColor,
         m_IsLoadAsync, m_ClearOnLoad, m_IsAllAdditive, Is_RvuGUIHorizontalSlideAnimation, Is_RvuGUIScaleAnimation,
         Is_RvuGUIFadeAnimation, m_NotAdditiveSceneList);
}

void RvSceneManager::CreateLoadingsThenLoadFirstScene() {
  // Without a loading scene the first screen opens at once.
  if (m_LoadingSceneName.empty()) return OnFirstSceneLoad();
  if (m_LoadingTop) return;
  // The first screen follows on success and on failure alike, so a loading scene that doesn't come
  // can't stop the start.
  RvApplication::LoadLevel(
      m_LoadingSceneName, m_IsLoadAsync, true,
      [this](Object* root) {
        CreateLoadingTop(root);
        OnFirstSceneLoad();
      },
      [this] { OnFirstSceneLoad(); });
}

void RvSceneManager::CreateLoadingTop(Object* root) {
  m_LoadingTop = root;
  root->SetName(root->Name() + "Top");
  // The parent comes before the position, since the local position counts from the parent.
  root->SetParent(object);
  root->SetLocalPosition({});
  SetCameras(root, SHIELD_TOP_INDEX);
  SetCanvases(root, SHIELD_TOP_INDEX);
  root->SetActive(false);
}

void RvSceneManager::OnFirstSceneLoad() {
  if (m_FirstSceneName.empty()) return;
  Screen(m_FirstSceneName, {}, [this](RvController*) {
    // The fade shield is made once, when the first screen becomes active. It lies one index above
    // the loading scene, so that it can cover that too.
    if (m_RvMotionFadeShield) return;
    m_RvMotionFadeShield = CreateShield(SHIELD_TOP_INDEX + 1);
    if (!m_RvMotionFadeShield) return;
    m_RvMotionFadeImage = m_RvMotionFadeShield->Find<Image>();
    RemoveMotionFade("");
  });
}

void RvSceneManager::Quit() { UtilFunction::Log("Quit: Please override this"); }

// --- Requests: each is queued as a routine

void RvSceneManager::Screen(const std::string& sceneName, Value data, RvCallBackDelegate onActive,
                            RvCallBackDelegate onDeactive) {
  Upward().RememberScreen(sceneName);
  UtilFunction::StampKeyEscapeTime();
  Start(IEScreen(sceneName, std::move(data), std::move(onActive), std::move(onDeactive)));
}

void RvSceneManager::AddScreen(const std::string& sceneName, Value data, bool imme, RvCallBackDelegate onActive,
                               RvCallBackDelegate onDeactive) {
  Trace("RvSceneManager::AddScreen() , sceneName={0}, imme={1}", sceneName, imme);
  UtilFunction::StampKeyEscapeTime();
  Upward().RememberScreen(sceneName);
  Dialogs::HideToast();
  Dialogs::HideGMNotice();
  Start(IEAddScreen(sceneName, std::move(data), imme, std::move(onActive), std::move(onDeactive)));
}

void RvSceneManager::PopUp(const std::string& sceneName, Value data, RvCallBackDelegate onActive,
                           RvCallBackDelegate onDeactive, RvController* parentsController) {
  Trace("RvSceneManager::PopUp() , sceneName={0}", sceneName);
  UtilFunction::StampKeyEscapeTime();
  Dialogs::HideToast();
  Start(IEPopUp(sceneName, std::move(data), std::move(onActive), std::move(onDeactive), parentsController));
}

void RvSceneManager::LoadMenu(const std::string& sceneName, Value /*data*/, RvCallBackDelegate onActive,
                              RvCallBackDelegate onDeactive) {
  Start(IELoadMenu(sceneName, std::move(onActive), std::move(onDeactive)));
}

void RvSceneManager::Close(bool immediate, NoParamCallback callback) {
  Dialogs::HideToast();
  Dialogs::HideGMNotice();
  Start(IEClose(immediate, std::move(callback)));
}

void RvSceneManager::CheckSceneClose(const std::string& sceneName, bool imme, NoParamCallback callback) {
  // A scene that is not active counts as closed already: the callback then runs within this call,
  // otherwise it goes to the routine. ShowingOf is read now, at the request, and not when the
  // routine gets to it.
  if (IsSceneActive(sceneName))
    Start(IECheckSceneClose(sceneName, ShowingOf(sceneName), imme, std::move(callback)));
  else if (callback)
    callback();
}

void RvSceneManager::CloseScene(const RvController& scene, bool imme) {
  const std::string& sceneName = scene.object->Name();
  // Unlike CheckSceneClose this also accepts a scene that is still opening, so a close requested
  // early is not lost.
  if (IsSceneActive(sceneName) || FindOpening(sceneName))
    Start(IECheckSceneClose(sceneName, ShowingOf(sceneName), imme, {}));
}

void RvSceneManager::BackToScreen() { Start(IEBackToScreen()); }

void RvSceneManager::CheckPopUp(const std::string& sceneName, Value data, RvCallBackDelegate onActive,
                                RvCallBackDelegate onDeactive) {
  // Only an active scene on top is reused; it gets the new data through OnSet, and no callbacks
  // are registered. If something covers it, it is requested anew.
  if (!IsSceneActive(sceneName) || GetTopSceneName() != sceneName)
    return PopUp(sceneName, std::move(data), std::move(onActive), std::move(onDeactive));
  if (RvController* controller = GetController(sceneName)) controller->OnSet(data);
}

void RvSceneManager::CheckAddScreen(const std::string& sceneName, Value data, bool imme, RvCallBackDelegate onActive,
                                    RvCallBackDelegate onDeactive) {
  // Being active is enough here, the scene need not be on top.
  if (!IsSceneActive(sceneName))
    return AddScreen(sceneName, std::move(data), imme, std::move(onActive), std::move(onDeactive));
  if (RvController* controller = GetController(sceneName)) controller->OnSet(data);
  // OnShow sends this event for a scene that opens. This one already stands, so it is sent by
  // hand.
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckSceneLoad(sceneName);
}

void RvSceneManager::ReturnToScreen(const std::string& sceneName, Value data) {
  // Searches the stacks that are kept aside. If "B" lies above the bottom of the stack [A, B] kept
  // under the key "A", the whole stack is asked for by that key and data is not passed on. A
  // bottom scene or an unknown one is requested by its own name, with the data.
  for (const auto& [key, stack] : m_DictScreen)
    if (stack != m_CurrentStackScreen && std::ranges::count(*stack, sceneName) && stack->front() != sceneName)
      return Screen(key);
  Screen(sceneName, std::move(data));
}

void RvSceneManager::GoHome() {
  // With home as H: [H] quits, [H, X] goes back to the bottom, and [X] opens home anew. Without a
  // home name it always quits.
  const bool isHome = !m_CurrentStackScreen->empty() && m_CurrentStackScreen->back() == m_HomeSceneName;
  if (m_HomeSceneName.empty() || isHome) return Quit();
  if (StackScreenBottom() == m_HomeSceneName) return BackToScreen();
  AddBusySceneCoroutine(m_HomeSceneName, true);
  OpenScreen(m_HomeSceneName, {}, {}, {});
}

void RvSceneManager::Reset(Value data, RvCallBackDelegate onActive, RvCallBackDelegate onDeactive) {
  CloseAllPopUp();
  // The name must be kept from here, as the stack is empty afterwards. If it was empty before,
  // nothing is opened.
  const std::string bottom = DestroyCurrentStack();
  if (!bottom.empty()) Screen(bottom, std::move(data), std::move(onActive), std::move(onDeactive));
}

// Destroys from the top down and returns the bottom name: [A, B, C] loses C, B and A, and gives A.
// An empty stack gives an empty name.
std::string RvSceneManager::DestroyCurrentStack() {
  std::string last;
  while (!m_CurrentStackScreen->empty()) {
    // Copied before pop_back, which destroys the entry. The scene has thus left the stack by the
    // time it is destroyed.
    last = m_CurrentStackScreen->back();
    m_CurrentStackScreen->pop_back();
    DestroyScene(last);
  }
  // A new object, because m_DictScreen may still share the emptied one.
  m_CurrentStackScreen = std::make_shared<Stack>();
  return last;
}

// --- Questions

bool RvSceneManager::IsSceneActive(const std::string& sceneName) const {
  const Object* root = GetRoot(sceneName);
  // A root can exist and be inactive, such as a covered screen or a cached one; that does not
  // count as active.
  return root && root->ActiveInHierarchy();
}

bool RvSceneManager::IsSceneInAnyStack(const std::string& sceneName) const {
  // Covers the current screen stack and the popups, but not the stacks kept aside in m_DictScreen.
  return std::ranges::count(*m_CurrentStackScreen, sceneName) || std::ranges::count(m_StackPopUp, sceneName);
}

int RvSceneManager::GetScreenCount() const { return static_cast<int>(m_CurrentStackScreen->size()); }

std::string RvSceneManager::GetTopSceneName() const {
  // Popups lie above the screens, so the last popup wins. With both stacks empty the engine's
  // active scene is named, or nothing.
  if (!m_StackPopUp.empty()) return m_StackPopUp.back();
  if (!m_CurrentStackScreen->empty()) return m_CurrentStackScreen->back();
  const Scene* active = Scenes::Active();
  return active ? active->Name() : std::string();
}

std::string RvSceneManager::GetCurrentSceneName(const Object* trans) const {
  // An object below a controller belongs to that controller's scene, even when another scene is on
  // top. Null or an object outside falls back to the top scene.
  const RvController* controller = trans ? trans->FindUp<RvController>() : nullptr;
  return controller ? controller->object->Name() : GetTopSceneName();
}

RvController* RvSceneManager::GetController(const std::string& sceneName) const {
  const Object* root = GetRoot(sceneName);
  return root ? root->Find<RvController>() : nullptr;
}

RvController* RvSceneManager::Get_BeforeScreen(const std::string& sceneName) const {
  return IsSceneActive(sceneName) ? GetController(sceneName) : nullptr;
}

Object* RvSceneManager::GetRoot(const std::string& sceneName) const {
  const Ref<Object>* root = m_DictAllScene.Find(sceneName);
  // Null both for an unknown name and for a root that is gone while its entry remains.
  return root ? root->Get() : nullptr;
}

// --- Lobby menu

void RvSceneManager::ShowMenu() {
  // A current ScreenMenu shows itself; only without one is the plain menu object switched.
  // HideMenu mirrors this.
  if (ScreenMenu* menu = ScreenMenu::Current())
    menu->ShowMenu();
  else if (m_Menu)
    m_Menu->SetActive(true);
}

void RvSceneManager::HideMenu() {
  if (ScreenMenu* menu = ScreenMenu::Current())
    menu->HideMenu();
  else if (m_Menu)
    m_Menu->SetActive(false);
}

// The initializer runs at program start, before there is a manager. The hook therefore asks for
// the instance at each call and gives an empty text while there is none.
static const bool isScreenDescribed = [] {
  Upward().DescribeScreen = [] {
    const RvSceneManager* stack = RvSceneManager::Instance();
    return stack ? ", CurrentScene=" + stack->GetCurrentSceneName() : std::string();
  };
  return true;
}();
