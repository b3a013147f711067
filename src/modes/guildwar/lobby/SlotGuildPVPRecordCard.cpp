/*
 * Fills one line about an attack from its record: the attacker's level and name, the damage in
 * percent, and an icon for an attack that scored a break. Nothing is kept, so SetCardData can be
 * called again with another attack.
 */
#include "modes/guildwar/lobby/SlotGuildPVPRecordCard.h"

#include "data/general/DataMain_PlayerLv.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "modes/guildwar/WarText.h"
#include "net/records/GuildWar.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(SlotGuildPVPRecordCard);

void SlotGuildPVPRecordCard::Describe(Fields& f) { FIELDS(f, UserNameText, UserDamagedText, BreakerIcon); }

void SlotGuildPVPRecordCard::SetCardData(const GuildPVPUserResultData& attack) {
  SetUI_Text(UserNameText,
             ResManagerMessage::GetMsg(WarText::attacker,
                                       DataMain_PlayerLv::Instance()->GetPlayerExpLevel(attack.nAttackerMainExp),
                                       attack.sAttackerName));
  SetUI_Text(UserDamagedText, ResManagerMessage::GetMsg(WarText::damage, attack.nGetDamagedPecent));
  // Set both ways, so that a card filled again loses the icon of the attack before.
  SetUI_ActiveSelf(BreakerIcon, attack.nGetBreakScore > 0);
}
