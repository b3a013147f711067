/*
 * Closes the popup by its object's name when the close button is pressed; the rest comes from
 * RvController.
 */
#include "lobby/summon/KxGamePopup_HeroPiece.h"

#include "engine/objects/Fields.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(KxGamePopup_HeroPiece);

void KxGamePopup_HeroPiece::OnButtonClose() { Screens::CheckSceneClose(object->Name()); }

void KxGamePopup_HeroPiece::Describe(Fields& f) {
  RvController::Describe(f);
  CALLS(f, OnButtonClose);
}
