#include "boot/loading/GameLoadingUI.h"

#include "core/settings/UserVersion.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"

REGISTER_COMPONENT(GameLoadingUI);
REGISTER_COMPONENT(GameLoadingUI_Animator);

void GameLoadingUI::OnEnable() { FindObjects(); }

void GameLoadingUI::OnFrame() {
  FindObjects();
  if (!guageBar || !guageBar->ActiveInHierarchy()) return;
  _elapsed += Clock::RealDeltaTime();
  if (_elapsed >= 1) _elapsed = 0;
  ShowGuageLoading();
}

void GameLoadingUI::FindObjects() {
  if (isFindObjects) return;
  isFindObjects = true;
  if (!guageBar) guageBar = object->Find("be_gague_loading3");
  if (!ani_Name.empty()) isTitleLoop = ani_Name != "Title_Init";
  isTitleLoop ? ShowHiddenUIobj() : HideHiddenUIobj();
  if (ani_Title) ani_Title->Play(ani_Name);
}

void GameLoadingUI::ShowGuageLoading() {
  if (guageBar) guageBar->SetAnchoredPosition({(_elapsed - 0.5f) * 180, guageBar->AnchoredPosition().y});
}

void GameLoadingUI::ShowHiddenUIobj() {
  for (const Ref<Object>& shown : ShowHideUI)
    if (shown) shown->SetActive(true);
}

void GameLoadingUI::HideHiddenUIobj() {
  for (const Ref<Object>& shown : ShowHideUI)
    if (shown) shown->SetActive(false);
}

void GameLoadingUI::ShowCopylight() {
  if (!text_Copylight) return;
  const std::int64_t now = Clock::UtcSeconds();
  const FormatArg::Date local{now + Clock::ZoneOffset(now)};
  text_Copylight->SetText(Format("© {0:yyyy} {1}. All rights reserved.", local, UserVersion::productName));
}

void GameLoadingUI::HideCopylight() {
  if (text_Copylight) text_Copylight->object->SetActive(false);
}

void GameLoadingUI::SetAniValue(const std::string& parameter, bool value) {
  if (ani_Title) ani_Title->SetBool(parameter, value);
}

void GameLoadingUI::Describe(Fields& f) {
  OPTIONAL_FIELDS(f, text_Copylight, ani_Title, ShowHideUI);
  FIELDS(f, ani_Name, isTitleLoop);
  CALLS(f, ShowCopylight, HideCopylight);
}

void GameLoadingUI_Animator::ShowUI() {
  if (gloadingUI) gloadingUI->ShowHiddenUIobj();
}
void GameLoadingUI_Animator::HideUI() {
  if (gloadingUI) gloadingUI->HideHiddenUIobj();
}
void GameLoadingUI_Animator::Describe(Fields& f) {
  FIELDS(f, gloadingUI);
  CALLS(f, ShowUI, HideUI);
}
