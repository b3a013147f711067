/*
 * Plays one sound on enabling and another on disabling, both through the same check.
 */
#include "ui/widgets/UiSoundPopup.h"

#include "core/log/Log.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "ui/stack/RvSceneManager.h"

REGISTER_COMPONENT(UiSoundPopup);

namespace {
void Play(const UiSoundPopup& popup, const std::string& sound) {
  // Disabling can also happen while the program shuts down, when no sound may start any more.
  if (popup.Enabled() && !UtilFunction::isShuttingDown() && RvSceneManager::Instance()) Sound::Play(sound);
}
}  // namespace

void UiSoundPopup::OnEnable() { Play(*this, soundOpen); }
void UiSoundPopup::OnDisable() { Play(*this, soundClose); }
void UiSoundPopup::Describe(Fields& f) { FIELDS(f, soundOpen, soundClose); }
