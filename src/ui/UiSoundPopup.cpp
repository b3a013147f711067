/*
 * Plays one sound when the component is enabled and another when it is disabled.
 */
#include "ui/UiSoundPopup.h"

#include "core/Log.h"
#include "core/RvSceneManager.h"
#include "engine/Fields.h"
#include "engine/Sound.h"

REGISTER_COMPONENT(UiSoundPopup);

namespace {
void Play(const UiSoundPopup& popup, const std::string& sound) {
  // Disabling also happens while everything is being torn down; the checks for shutdown and for
  // the scene manager keep it silent then.
  if (popup.Enabled() && !UtilFunction::isShuttingDown() && RvSceneManager::Instance()) Sound::Play(sound);
}
}  // namespace

void UiSoundPopup::OnEnable() { Play(*this, soundOpen); }
void UiSoundPopup::OnDisable() { Play(*this, soundClose); }
void UiSoundPopup::Describe(Fields& f) { f("soundOpen", soundOpen)("soundClose", soundClose); }
