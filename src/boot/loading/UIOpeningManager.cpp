/*
 * Plays an opening clip over the screen while dots run below a loading text. Instance makes the
 * one object from its layout on demand and keeps it in s_instance. StartAni sets up a fresh copy
 * of the film and resets the clocks, OnFrame then moves the dots and notes when the clip's length
 * has passed, and EndAni takes the film away.
 */
#include "boot/loading/UIOpeningManager.h"

#include "core/log/Log.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "ui/Fonts.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(UIOpeningManager);
REGISTER_COMPONENT(KX_Opening_Animation);

namespace {
Ref<UIOpeningManager> s_instance;
}

UIOpeningManager* UIOpeningManager::Instance() {
  if (s_instance) return s_instance;
  const Ref<Object> layout = Assets::Load<Object>("UIOpeningManager");
  if (!layout) return nullptr;
  Object* made = Object::Copy(layout);
  UtilFunction::ChangeTextFont(made);
  made->KeepAcrossLoads();
  s_instance = made->Find<UIOpeningManager>();
  return s_instance;
}

void UIOpeningManager::Clear() { s_instance.Reset(); }

void UIOpeningManager::StartAni() {
  if (_aniPrefab) {
    // The copy of an earlier StartAni goes first, so that two films don't stand at once.
    Object::Destroy(_aniObj);
    _aniObj = UtilFunction::AddChild(object, _aniPrefab);
    _aniObj->SetAsFirstSibling();
    _aniObj->SetActive(true);
    _ani = _aniObj->Find<ClipPlayer>();
    if (_ani) _ani->Play(_aniName);
  }
  if (Camera* camera = _camera ? _camera->Get<Camera>() : nullptr) camera->SetEnabled(true);
  _IsFinished = false;
  _IsStarted = true;
  _elapsed = playedFor_ = 0;
  ShowLoading(true);
}

void UIOpeningManager::EndAni() {
  _IsStarted = false;
  if (Camera* camera = _camera ? _camera->Get<Camera>() : nullptr) camera->SetEnabled(false);
  if (_aniObj) _aniObj->SetActive(false);
  Object::DestroyNow(_aniObj);
  _aniObj.Reset();
}

void UIOpeningManager::ShowLoading(bool show) {
  UtilFunction::SetUI_ActiveSelf(_loadingText, show);
  for (const Ref<Object>& dot : _dotList) UtilFunction::SetUI_ActiveSelf(dot, show);
}

void UIOpeningManager::OnFrame() {
  // Two clocks: _elapsed returns to zero at each step of the dots, playedFor_ runs on from
  // StartAni to time the clip.
  _elapsed += Clock::DeltaTime();
  playedFor_ += Clock::DeltaTime();
  if (!_IsFinished && _ani && playedFor_ >= _ani->Length(_aniName)) {
    _IsFinished = true;
    UtilFunction::Log("opening animaition finished");
  }
  if (!_IsStarted || !UtilFunction::GetUI_ActiveSelf(_loadingText) || _elapsed < 0.5f) return;
  _elapsed = 0;
  const int dots = static_cast<int>(_dotList.size());
  // With three dots the count runs 3, 0, 1, 2, 3, so one step in four shows none. The added 1 also
  // keeps an empty list from a remainder by zero.
  _dotCount = (_dotCount + 1) % (dots + 1);
  for (int i = 0; i < dots; ++i) UtilFunction::SetUI_ActiveSelf(_dotList[static_cast<std::size_t>(i)], i < _dotCount);
}

void UIOpeningManager::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, _camera);
  FIELDS(f, _aniPrefab, _aniName, _dotList, _loadingText);
}

void KX_Opening_Animation::Describe(Fields& f) { OPTIONAL_FIELDS(f, uifx_Opening); }
