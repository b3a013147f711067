/*
 * Keeps a cover up while listScene holds a name. ShowWaiter adds names and raises the cover with
 * the first; checkSceneShow takes them off through SceneHideWaiter, and the removal that empties
 * the list starts the fade. OnFrame ends the whole wait when too much time passes after the latest
 * ShowWaiter.
 */
#include "ui/overlays/UILoadScene.h"

#include <algorithm>

#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UILoadScene);

namespace {
constexpr float secondsBeforeFade = 0.3f, alphaOfNothing = 0.1f;
}

void UILoadScene::OnCreate() {
  if (!Claim()) return;
  UtilFunction::SetUI_ActiveSelf(_screen, false);
  UtilFunction::SetUI_ActiveSelf(_ani, false);
  // The fade changes the image's colour, so the original is kept for the next time the cover is
  // raised.
  if (_blackImage) _blackImgColor = _blackImage->GetColor();
  UtilEventManager::checkSceneShow.Add(this, &UILoadScene::HandleEventManagerCheckSceneShow);
}

bool UILoadScene::IsShowWaiter() const { return UtilFunction::GetUI_ActiveSelf(_screen.Get()); }

void UILoadScene::ShowWaiter(const std::string& sceneName, const std::string& text) {
  // Stands before the check for a known name, so asking again for the same screen also restarts
  // the time limit.
  _lastTime = 0;
  if (std::ranges::count(listScene, sceneName)) return;
  if (listScene.empty()) {
    // A fade still running from the last wait would switch off the cover that is raised here.
    fading_.Stop();
    UtilFunction::SetUI_ActiveSelf(_screen, true);
    UtilFunction::SetUI_ActiveSelf(_ani, true);
    if (_ani) {
      _ani->Rewind();
      _ani->Play();
    }
    if (_bgImage) _bgImage->SetColor(Colors::white);
    if (_blackImage) _blackImage->SetColor(_blackImgColor);
  }
  listScene.push_back(sceneName);
  UtilFunction::SetUI_Text(_text, text.empty() ? sceneName : text);
  UtilFunction::SetUI_ActiveSelf(_text, !text.empty());
}

void UILoadScene::SceneHideWaiter(const std::string& sceneName) {
  const auto waited = std::ranges::find(listScene, sceneName);
  if (sceneName.empty() || waited == listScene.end()) {
    UtilFunction::LogWarning("*** Warning UILoadScene::SceneHideWaiter() , sceneName=" + sceneName);
    // One unknown or empty name drops every wait, so that a wrong name can't leave the cover up.
    listScene.clear();
  } else {
    listScene.erase(waited);
  }
  if (listScene.empty()) FadeOut();
}

void UILoadScene::HandleEventManagerCheckSceneShow(const std::string& sceneName) {
  // The check is needed because the event also brings names nobody waits for, and SceneHideWaiter
  // would end the whole wait on one of those.
  if (std::ranges::count(listScene, sceneName)) SceneHideWaiter(sceneName);
}

// All of it runs on real time: a screen may be opened while a battle pauses.
void UILoadScene::OnFrame() {
  if (!IsShowWaiter() || listScene.empty()) return;
  _lastTime += Clock::RealDeltaTime();
  if (_lastTime <= max_delayTime) return;
  if (UtilFunction::IsDebugLog) UtilFunction::LogWarning("*** Error, name=" + object->Name() + " -> TimeOver #0");
  _lastTime = 0;
  // This made-up name is meant to miss the list, which makes SceneHideWaiter clear it and start
  // the fade.
  SceneHideWaiter("TimeOver_" + FormatValue(max_delayTime));
}

void UILoadScene::FadeOut() {
  fading_.Stop();
  fading_ = Start(hideWaiter());
}

Routine UILoadScene::hideWaiter() {
  const double begin = Clock::RealTime() + secondsBeforeFade;
  co_await Until([begin] { return Clock::RealTime() >= begin; });
  if (_ani) _ani->Stop();
  UtilFunction::SetUI_ActiveSelf(_ani, false);
  // Each step takes a share of what is left, so alpha nears 0 without a clear end and the loop
  // stops below 0.1. With fageSpeed 3 and frames of 0.02 seconds, the share is 0.06: alpha goes 1,
  // 0.94, 0.88 and passes the limit after 38 frames. Without _bgImage the cover goes at once.
  while (_bgImage && _bgImage->GetColor().a >= alphaOfNothing) {
    const float step = fageSpeed * Clock::RealDeltaTime();
    for (Image* image : {_bgImage.Get(), _blackImage.Get()})
      if (image) image->SetColor(Lerp(image->GetColor(), Colors::clear, step));
    co_await EndOfFrame();
  }
  UtilFunction::SetUI_ActiveSelf(_screen, false);
}

void UILoadScene::Describe(Fields& f) {
  FIELDS(f, _screen);
  OPTIONAL_FIELDS(f, _ani, _text, _bgImage, _blackImage);
  FIELDS(f, fageSpeed);
}
