/*
 * Shows the reward text from the payload and plays a sound as soon as the popup is set. The base
 * class gets the payload first, and the text is the first and only argument asked of it.
 */
#include "modes/guildwar/matching/KxGamePopup_GuildPVP_Crush.h"

#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/versus/Showing.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_GuildPVP_Crush);

void KxGamePopup_GuildPVP_Crush::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_InfoText);
  CALLS(f, OnClickClose);
}

void KxGamePopup_GuildPVP_Crush::OnSet(const Value& data) {
  RvController::OnSet(data);
  SetUI_Text(m_InfoText, Versus::Arguments(data, 1)[0].Text());
  Sound::Play("RESULT_guild_pvp_defeat");
}
