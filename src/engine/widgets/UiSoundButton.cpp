#include "engine/widgets/UiSoundButton.h"

#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"

REGISTER_COMPONENT(UiSoundButton);

void UiSoundButton::OnFirstFrame() {
  for (const st_UiButton& entry : listButton)
    if (entry.uiButton && !entry.soundFile.empty())
      entry.uiButton->onClick.Add(this, [sound = entry.soundFile] { Sound::Play(sound); });
}

void UiSoundButton::st_UiButton::Describe(Fields& f) { FIELDS(f, uiButton, soundFile); }
void UiSoundButton::Describe(Fields& f) { FIELDS(f, listButton); }
