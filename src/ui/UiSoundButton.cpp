/*
 * Gives the listed buttons their click sounds, once, at the first frame.
 */
#include "ui/UiSoundButton.h"

#include "engine/Button.h"
#include "engine/Fields.h"
#include "engine/Sound.h"

REGISTER_COMPONENT(UiSoundButton);

void UiSoundButton::OnFirstFrame() {
  // Each handler holds its own copy of the sound name, so changing an entry later doesn't change
  // what is played.
  for (const st_UiButton& entry : listButton)
    if (entry.uiButton && !entry.soundFile.empty())
      entry.uiButton->onClick.Add(this, [sound = entry.soundFile] { Sound::Play(sound); });
}

void UiSoundButton::st_UiButton::Describe(Fields& f) { f("uiButton", uiButton)("soundFile", soundFile); }
void UiSoundButton::Describe(Fields& f) { f("listButton", listButton); }
