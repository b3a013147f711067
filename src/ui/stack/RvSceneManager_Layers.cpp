// Layers of cameras and canvases, shields, the loading layer, the motion fade, music and the back key.
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

#include "core/Upward.h"
#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "core/settings/PlayerPrefManager.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "engine/device/Sound.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Image.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvRoot.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/ScreenMenu.h"
#include "ui/stack/TutorialDirector.h"

namespace {
// backKeySeconds is the least real-time gap between two presses that count; presses that were
// ignored also start it anew.
constexpr float shieldColorSeconds = 0.05f, backKeySeconds = 0.5f;

// The end is fixed at the call, not at the first check, so slow frames lengthen the wait by one
// check at most and don't add up. Zero seconds is over at the first check.
Wait RealSeconds(float seconds) {
  const double end = Clock::RealTime() + seconds;
  return Until([end] { return Clock::RealTime() >= end; });
}

/// Results and missions darken the screen themselves.
bool HasClearShield(const std::string& sceneName) {
  return sceneName == "KxGamePopup_BattleResult" || sceneName == "KxGamePopup_ClearStageMission";
}
}  // namespace

// --- Order of cameras and canvases

void RvSceneManager::SetCameras(Object* root, float v) {
  // A root without an RvRoot keeps its cameras as they are. The others are numbered anew from the
  // layer: with v = 2, two cameras get depths 201 and 202 in the order they had. The sort is
  // stable, so cameras of equal depth don't change places.
  const RvRoot* scene = root ? root->Get<RvRoot>() : nullptr;
  if (!scene) return;
  std::vector<Camera*> cameras;
  for (const Ref<Camera>& camera : scene->cameras())
    if (camera) cameras.push_back(camera);
  std::ranges::stable_sort(cameras, {}, &Camera::Depth);

  // Rounded because layers such as 0.31 have no exact float form; the product could otherwise end
  // just beside 31.
  float depth = std::nearbyint(DEPTH_DISTANCE * v);
  bool isHeard = false;  // only the first shown camera keeps its listener
  for (Camera* camera : cameras) {
    // Cameras come in order of depth, so the listener that stays is that of the lowest active
    // camera that has one. Listeners of inactive cameras are neither counted nor switched off.
    if (AudioListener* listener = camera->object->Get<AudioListener>(); listener && camera->object->Active()) {
      if (isHeard) listener->SetEnabled(false);
      isHeard = true;
    }
    // Only layer 0 may clear as its scene wishes. A higher layer clears depth alone, or it would
    // wipe out the picture of the scenes beneath it.
    camera->SetClearMode(v == 0 ? scene->ClearFlagsOf(camera) : Camera::Clear::Depth);
    camera->SetDepth(++depth);
  }
}

void RvSceneManager::SetCanvases(Object* root, float v) {
  // Canvases with a negative order keep it and stay behind the rest; the others are numbered
  // without gaps. With v = 2, the orders -5, 0, 0, 7 become -5, 201, 202, 203. A second call with
  // the same v changes nothing.
  if (!root) return;
  std::vector<Canvas*> canvases = Canvas::Below(root);
  std::ranges::stable_sort(canvases, {}, &Canvas::SortingOrder);
  int order = static_cast<int>(std::nearbyint(DEPTH_DISTANCE * v));
  for (Canvas* canvas : canvases)
    if (canvas->SortingOrder() >= 0) canvas->SetSortingOrder(++order);
}

void RvSceneManager::SetPosition(Object* root) {
  if (root) root->SetLocalPosition({});
}

// --- Shields

Object* RvSceneManager::CreateShield(int i) {
  // Shield i gets order 100 * (i + 1), and its popup uses layer i + 1, whose canvases begin one
  // higher: shield 0 is at 100 and its popup starts at 101, shield 1 is at 200. This holds while a
  // popup has fewer than 100 canvases to number.
  const Ref<Object> source = Assets::Load<Object>("UIShield");
  if (!source || !m_Shields) return nullptr;
  Object* shield = Object::Copy(source, m_Shields);
  shield->SetName(Format("Shield_{0:D2}", i));
  if (Canvas* canvas = shield->Find<Canvas>()) canvas->SetSortingOrder(DEPTH_DISTANCE * (i + 1));
  // Indices 17 and 18 are the empty shield and the one of the loading layer. They get no click
  // handler here, so a tap on them doesn't act as the back key.
  Button* button = i < SHIELD_TOP_INDEX - 2 ? shield->Find<Button>() : nullptr;
  if (button) {
    button->onClick.RemoveAll();
    button->onClick.Add(this, &RvSceneManager::OnButtonShield);
  }
  return shield;
}

void RvSceneManager::SetShieldColor(Object* shield, Color color) {
  Image* image = shield ? shield->Find<Image>() : nullptr;
  if (image) StartOn(image, IEShieldColor(image, color));
}

Routine RvSceneManager::IEShieldColor(Ref<Image> image, Color color) {
  // Starts fully transparent and takes its colour after the short wait. The image may be destroyed
  // meanwhile, hence the second look at the reference.
  image->SetColor({0, 0, 0, 0});
  co_await RealSeconds(shieldColorSeconds);
  if (image) image->SetColor(color);
}

/// The lowest of the free shields at the top of the list; the next new one when there is none.
int RvSceneManager::FreeShield() const {
  // Searches down from the end and stops at the first shield in use, because a new popup must lie
  // above all open ones. With four shields of which 0 and 2 are owned, the answer is 3, although 1
  // is free too. A shield that is hidden but still has an owner counts as used.
  int free = static_cast<int>(m_ListShield.size());
  const auto isFree = [this](int at) {
    return !IsShieldActive(at) &&
           std::ranges::none_of(m_DictShieldPopup, [at](const auto& entry) { return entry.second.index == at; });
  };
  while (free > 0 && isFree(free - 1)) --free;
  return free;
}

/// Popups that open the next one before they close climb from shield to shield: brings them down again, before they
/// reach what must lie above them.
void RvSceneManager::MoveShieldsDown() {
  // Walks the popups from the bottom up and deals out 0, 1, 2 and so on. New popups get an index
  // above all owners, so indices rise along the stack and a popup can't land on a shield that one
  // above it still holds: 5 and 9 become 0 and 1.
  int lowest = 0;
  for (const std::string& popup : m_StackPopUp) {
    ShieldOwner* owner = m_DictShieldPopup.Find(popup);
    if (!owner) continue;
    const int before = std::exchange(owner->index, lowest++);
    if (before == owner->index) continue;
    ShieldActive(before, false);
    ShieldActive(owner->index, owner->on);
    const Ref<Object>&from = m_ListShield[static_cast<std::size_t>(before)],
          &to = m_ListShield[static_cast<std::size_t>(owner->index)];
    // The colour is copied directly, without the transparent start of SetShieldColor, so the
    // darkening doesn't flicker during the move.
    if (from && to) to->Find<Image>()->SetColor(from->Find<Image>()->GetColor());
    // Cameras and canvases must follow to the layer of the new shield, by the same index + 1 that
    // OpenPopUp uses.
    SetCameras(GetRoot(popup), static_cast<float>(owner->index + 1));
    SetCanvases(GetRoot(popup), static_cast<float>(owner->index + 1));
  }
}

int RvSceneManager::ShieldOn(int i, const std::string& sceneName) {
  // A negative i does nothing and gives 0. Otherwise the index comes from FreeShield alone, and
  // the caller derives the popup's layer from the result.
  if (i < 0) return 0;
  // ShieldOff leaves the owner entry in place, so entries of popups that have left the stack are
  // dropped here. An old entry of this very scene goes too, since OpenPopUp adds the name to the
  // stack only afterwards. The loop runs backwards because it removes as it goes.
  for (int at = m_DictShieldPopup.Count() - 1; at >= 0; --at)
    if (const std::string owner = m_DictShieldPopup.At(at).first; !std::ranges::count(m_StackPopUp, owner))
      m_DictShieldPopup.Remove(owner);
  int chosen = FreeShield();
  // Shield 17 would share its order with the empty shield. Three popups on 14, 15 and 16 move to
  // 0, 1 and 2, and the new one then gets 3.
  if (chosen >= SHIELD_TOP_INDEX - 2) {
    MoveShieldsDown();
    chosen = FreeShield();
  }
  // FreeShield gives at most the size of the list, so the list grows by one entry here and index
  // and position stay the same.
  if (chosen == static_cast<int>(m_ListShield.size())) m_ListShield.emplace_back(CreateShield(chosen));
  ShieldActive(chosen, true);
  m_DictShieldPopup.Set(sceneName, {chosen, true});
  Color color = m_PopupShieldColor;
  // Only the colour goes; the shield itself stays active beneath the popup.
  if (HasClearShield(sceneName)) color.a = 0;
  SetShieldColor(m_ListShield[static_cast<std::size_t>(chosen)], color);
  return chosen;
}

void RvSceneManager::ShieldOn(const std::string& sceneName) {
  ShieldOwner* owner = m_DictShieldPopup.Find(sceneName);
  if (!owner) return;
  owner->on = true;
  ShieldActive(owner->index, true);
}

void RvSceneManager::ShieldOff(const std::string& sceneName) {
  ShieldOwner* owner = m_DictShieldPopup.Find(sceneName);
  if (!owner) return;
  // The entry stays, so the index is reserved for this popup and ShieldOn can bring the same
  // shield back.
  owner->on = false;
  ShieldActive(owner->index, false);
}

void RvSceneManager::ShieldColor(const std::string& sceneName, Color color) {
  const ShieldOwner* owner = m_DictShieldPopup.Find(sceneName);
  if (owner && owner->on) SetShieldColor(m_ListShield[static_cast<std::size_t>(owner->index)], color);
}

void RvSceneManager::ShieldActive(int i, bool isActive) {
  if (i < 0 || i >= static_cast<int>(m_ListShield.size())) return;
  if (Object* shield = m_ListShield[static_cast<std::size_t>(i)]) shield->SetActive(isActive);
}

bool RvSceneManager::IsShieldActive(int i) const {
  if (i < 0 || i >= static_cast<int>(m_ListShield.size())) return false;
  const Object* shield = m_ListShield[static_cast<std::size_t>(i)];
  return shield && shield->ActiveInHierarchy();
}

void RvSceneManager::AllShieldsOff() {
  // The shield objects stay in the list. With no owners and none active, the next search begins
  // again at 0.
  for (int i = 0; i < static_cast<int>(m_ListShield.size()); ++i) ShieldActive(i, false);
  m_DictShieldPopup.Clear();
}

/// Each scene that comes or goes begins with this.
void RvSceneManager::ShowEmptyShield() {
  Echo::PictureChanges();
  if (!m_ShieldEmpty)
    m_ShieldEmpty = CreateShield(SHIELD_TOP_INDEX - 2);
  else
    m_ShieldEmpty->SetActive(true);
  // Counts the comings and goings under way. With two at once the count is 2, the first end brings
  // it to 1, and only the second one hides the shield. So each call needs one HideEmptyShield.
  ++m_ShieldEmptyCount;
}

void RvSceneManager::HideEmptyShield() {
  if (m_ShieldEmptyCount > 0 && --m_ShieldEmptyCount == 0 && m_ShieldEmpty) m_ShieldEmpty->SetActive(false);
}

// --- Loading layer

void RvSceneManager::ShieldTopOn(float alpha) {
  // With order 1900 it lies above the popup shields and the empty shield at 1800.
  if (!m_ShieldTop)
    m_ShieldTop = CreateShield(SHIELD_TOP_INDEX - 1);
  else
    m_ShieldTop->SetActive(true);
  SetShieldColor(m_ShieldTop, {0, 0, 0, alpha});
}

void RvSceneManager::ShieldTopOff() {
  if (m_ShieldTop) m_ShieldTop->SetActive(false);
}

void RvSceneManager::ShowLoading(float alpha, float timeOut, NoParamCallback callBack, float /*delay*/) {
  // Without a loading layer nothing is counted and the callback isn't kept.
  if (!m_LoadingTop) return;
  ShieldTopOn(alpha);
  m_LoadingTop->SetActive(true);
  ++m_LoadingCount;
  if (timeOut <= 0) return;
  // Drops handles of time-outs that have ended, so that the list doesn't grow with each show.
  std::erase_if(co_IEHideLoading, [](const RoutineHandle& handle) { return !handle.Running(); });
  co_IEHideLoading.push_back(Start(IEHideLoading({timeOut, std::move(callBack)})));
}

Routine RvSceneManager::IEHideLoading(CallbackData data) {
  co_await RealSeconds(data.TimeOut);
  HideLoading();
  if (data.Callback) data.Callback();
}

void RvSceneManager::HideLoading(bool isForceHide) {
  // A hide while the layer is down is ignored; otherwise the count would fall below zero and the
  // next show would be off by one.
  if (!m_LoadingTop || !m_LoadingTop->Active()) return;
  for (RoutineHandle& timeOut : std::exchange(co_IEHideLoading, {})) timeOut.Stop();
  // Nested shows each need a hide, unless it is forced: that takes the layer down at once and
  // resets the count.
  if (--m_LoadingCount > 0 && !isForceHide) return;
  m_LoadingCount = 0;
  ShieldTopOff();
  m_LoadingTop->SetActive(false);
}

// --- Motion fade

void RvSceneManager::AddMotionFade(const std::string& sceneName) {
  Trace("RvSceneManager::AddMotionFade() , sceneName={0}", sceneName);
  // A scene is listed once however often it asks, so a single RemoveMotionFade is enough to take
  // it out.
  if (!sceneName.empty() && !std::ranges::count(listMotionFade, sceneName)) listMotionFade.push_back(sceneName);
  if (m_RvMotionFadeShield) m_RvMotionFadeShield->SetActive(!listMotionFade.empty());
  ColorMotionFade(1);
}

void RvSceneManager::RemoveMotionFade(const std::string& sceneName) {
  Trace("RvSceneManager::RemoveMotionFade() , sceneName={0}", sceneName);
  std::erase(listMotionFade, sceneName);
  if (m_RvMotionFadeShield) m_RvMotionFadeShield->SetActive(!listMotionFade.empty());
}

void RvSceneManager::ColorMotionFade(float timeAlpha) {
  // While two or more scenes fade, the shield stays opaque; only a lone one may lower the alpha.
  if (m_RvMotionFadeImage) m_RvMotionFadeImage->SetAlpha(listMotionFade.size() < 2 ? timeAlpha : 1);
}

Routine RvSceneManager::StartMotionFade(std::string sceneName, float mMaxTime) {
  if (sceneName.empty()) co_return;
  AddMotionFade(sceneName);
  const double start = Clock::RealTime();
  // Full darkness for the first 0.1 s, then a linear fall. With mMaxTime = 0.5 the alpha is 0.6 at
  // t = 0.3 and about 0.2 at the end, when the shield is switched off. With 0 or less the scene is
  // listed and removed at once.
  for (float t = 0; t < mMaxTime;) {
    if (t > 0.1f) ColorMotionFade(1 - (t - 0.1f) / mMaxTime);
    co_await EndOfFrame();
    t = static_cast<float>(Clock::RealTime() - start);
  }
  RemoveMotionFade(sceneName);
}

// --- Solid camera and music

Object* RvSceneManager::SetActive_SolidCamera(bool isActive) {
  if (m_SolidCamera) m_SolidCamera->SetActive(isActive);
  return m_SolidCamera;
}

bool RvSceneManager::PlayMusicAtListener(const std::string& name) {
  // Without a listener in the scenes the solid camera is the place of the sound; without either,
  // nothing plays and the result is false.
  const AudioListener* listener = FindInScenes<AudioListener>();
  Object* anchor = listener ? listener->object : m_SolidCamera.Get();
  if (anchor) Sound::PlayMusic(name, anchor);
  return anchor != nullptr;
}

std::string RvSceneManager::Audio_PlayMusic(const std::string& screenName, bool isSaveBgmName) {
  const bool isMuted = PlayerPrefManager::Instance()->Setting_Sound() < 1;  // it is only remembered
  std::string played;
  // With a menu, the menu chooses the track and its answer is remembered. Without one, the given
  // name is the track itself. A track that couldn't be played isn't remembered.
  if (m_Menu) {
    if (ScreenMenu* menu = ScreenMenu::Current()) played = menu->Audio_PlayMusic(screenName);
  } else if (!screenName.empty()) {
    if (!isMuted && !PlayMusicAtListener(screenName)) {
      UtilFunction::LogWarning("*** Warning RvSceneManager::Audio_PlayMusic(), screenName=" + screenName);
      return {};
    }
    played = screenName;
  }
  if (isSaveBgmName && !played.empty()) m_beforeBgmName = played;
  return played;
}

void RvSceneManager::Audio_BeforeMusic() {
  if (m_beforeBgmName.empty()) return;
  Trace(" ---> DebugLoadTime, name=RvSceneManager::Audio_LastBgmMusic(), beforeBgmName={0}", m_beforeBgmName);
  if (!PlayMusicAtListener(m_beforeBgmName))
    UtilFunction::LogWarning("*** Warning RvSceneManager::Audio_LastBgmMusic(), lastBgmName=" + m_beforeBgmName);
}

void RvSceneManager::Audio_Destroy() {
  if (ScreenMenu* menu = ScreenMenu::Current()) menu->Audio_Destroy();
}

// --- Back key

void RvSceneManager::OnFrame() {
  if (Input::KeyDown(Key::Escape)) OnButtonEscape();
}

void RvSceneManager::OnButtonShield() { OnButtonEscape(); }

void RvSceneManager::OnButtonEscape() {
  // Presses that are ignored are stamped too: of presses at 0, 0.3 and 0.6 s, both later ones are
  // ignored, each being only 0.3 s after the one before. OpenPopUp sets the same stamp, so a press
  // right after a popup opens doesn't close it.
  const bool isRested = UtilFunction::LogTime() > UtilFunction::m_KeyEscapeTime + backKeySeconds;
  if (isRested && !CheckSceneWaitKey() && !Upward().IsSleepScreenShowing()) BackScreen();
  UtilFunction::StampKeyEscapeTime();
}

void RvSceneManager::BackScreen() {
  // A popup takes the back key before any screen. Its controller decides what back means; Close is
  // the answer only for a scene without one, or when nothing stands.
  const Stack& foremost = m_StackPopUp.empty() ? *m_CurrentStackScreen : m_StackPopUp;
  RvController* controller = foremost.empty() ? nullptr : GetController(foremost.back());
  if (controller)
    controller->OnKeyBack();
  else
    Close();
}

bool RvSceneManager::CheckSceneWaitKey() {
  // The first reason that applies is the one logged. A tutorial blocks the key except at the step
  // where it points to the back button.
  const char* reason =
      IsWaitSceneCoroutine()                ? ", IsWaitSceneCoroutine"
      : Dialogs::IsLoadWaiterShowing()      ? ", UILoadScene.IsShowWaiter"
      : Dialogs::IsSceneAnimWaiterShowing() ? ", UISceneAnimWaiter.IsShowingWaiter"
      : TutorialDirector::Instance()->IsShowTutorial() && !TutorialDirector::Instance()->IsTutorialAtBackButton()
          ? ", IsShowTutorial"
          : nullptr;
  if (reason)
    UtilFunction::Log(Format(" ---> RvSceneManager::CheckWaitScene(), TopSceneName={0}{1}", GetTopSceneName(), reason));
  return reason != nullptr;
}
