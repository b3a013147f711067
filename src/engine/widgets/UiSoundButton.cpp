/*
 * On the first frame, hands each listed button its own sound; entries without a button or a sound
 * name leave things as they are.
 */
#include "engine/widgets/UiSoundButton.h"

#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"

REGISTER_COMPONENT(UiSoundButton);

void UiSoundButton::OnFirstFrame() {
  for (const st_UiButton& entry : listButton)
    if (entry.uiButton && !entry.soundFile.empty()) entry.uiButton->sound = entry.soundFile;
}

void UiSoundButton::st_UiButton::Describe(Fields& f) { FIELDS(f, uiButton, soundFile); }
void UiSoundButton::Describe(Fields& f) { FIELDS(f, listButton); }
