/*
 * Registers the help popup and adds its close handler to the base's description.
 */
#include "modes/guild/dungeon/KxGamePopup_Guild_DungeonHelp.h"

#include "engine/objects/Fields.h"

REGISTER_COMPONENT(KxGamePopup_Guild_DungeonHelp);

void KxGamePopup_Guild_DungeonHelp::Describe(Fields& f) {
  RvController::Describe(f);
  CALLS(f, OnButtonClose);
}
