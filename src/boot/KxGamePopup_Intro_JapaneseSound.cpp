/*
 * Popup in which the player picks a number for the opening. OnSet keeps the record that came as
 * payload, and OnButtonSound writes the choice into it and closes the popup.
 */
#include "boot/KxGamePopup_Intro_JapaneseSound.h"

#include "core/Log.h"
#include "data/DataMain_Config.h"
#include "engine/Button.h"
#include "engine/Fields.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_Intro_JapaneseSound);

void KxGamePopup_Intro_JapaneseSound::Describe(Fields& f) {
  RvController::Describe(f);
  f("buttonSound03", buttonSound03);
  f.call("OnButtonSound", &KxGamePopup_Intro_JapaneseSound::OnButtonSound);
  f.call("OnButtonClose", &KxGamePopup_Intro_JapaneseSound::OnButtonClose);
}

void KxGamePopup_Intro_JapaneseSound::OnSet(const Value& data) {
  RvController::OnSet(data);
  if (!isFindObjects) FindObjects();
  // Dropped first, so that a popup set again without a usable record doesn't go on with the last
  // one.
  soundData.reset();
  if (data.IsNone() || (data.IsList() && data.Items().empty())) return;
  // The record may come bare or as the first item of a list; later items are ignored.
  const Value& given = data.IsList() ? data.Items().front() : data;
  if (given.Is<SoundShowData>())
    soundData = given.As<SoundShowData>();
  else
    UtilFunction::LogError("*** Error " + object->Name() + "::OnSet()");
}

void KxGamePopup_Intro_JapaneseSound::OnEnable() {
  RvController::OnEnable();
  if (!isFindObjects) FindObjects();
}

void KxGamePopup_Intro_JapaneseSound::FindObjects() {
  isFindObjects = true;
  const auto locked = DataMain_Config::GetConfigInt("c_lock_prologue_btn_03");
  // Any config value other than 0 locks the button.
  UtilFunction::SetUI_ButtonInteractable(buttonSound03, locked == 0);
}

void KxGamePopup_Intro_JapaneseSound::OnButtonSound(std::int32_t nChoice) {
  // Without a record a choice does nothing, and the popup stays open.
  if (!soundData) return;
  soundData->nOpeningNumber = nChoice;
  CloseThis();
}
