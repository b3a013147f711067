/*
 * Lets the player pick the music for replaying the opening. OnSet keeps the opener's shared
 * object, OnButtonSound writes the choice into it and closes; closing by OnButtonClose leaves the
 * object as it was.
 */
#include "boot/title/KxGamePopup_Intro_JapaneseSound.h"

#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(KxGamePopup_Intro_JapaneseSound);

void KxGamePopup_Intro_JapaneseSound::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, buttonSound03);
  CALLS(f, OnButtonSound, OnButtonClose);
}

void KxGamePopup_Intro_JapaneseSound::OnSet(const Value& data) {
  RvController::OnSet(data);
  if (!isFindObjects) FindObjects();
  // Dropped first, so that a payload that is empty or of the wrong type can't leave a choice going
  // to an earlier opener's object.
  soundData.reset();
  if (data.IsNone() || (data.IsList() && data.Items().empty())) return;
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
  // The third button can be pressed only when this setting is 0.
  const auto locked = DataMain_Config::GetConfigInt("c_lock_prologue_btn_03");
  UtilFunction::SetUI_ButtonInteractable(buttonSound03, locked == 0);
}

void KxGamePopup_Intro_JapaneseSound::OnButtonSound(std::int32_t nChoice) {
  // Without a payload the press does nothing and the popup stays open.
  if (!soundData) return;
  // Written before closing, because the opener reads it once the popup has closed.
  soundData->nOpeningNumber = nChoice;
  CloseThis();
}
