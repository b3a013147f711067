/*
 * Fills what the popups for a war's start and end have in common: name, number of entrants and
 * emblem. Show leaves figure and figureLabel alone, so each popup must set those it uses.
 */
#include "modes/guildwar/matching/WarGuildPanel.h"

#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "modes/versus/Showing.h"
#include "net/records/GuildWar.h"
#include "ui/UiSetters.h"

using UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

void WarGuildPanel::Describe(Fields& f) { FIELDS(f, guildName, enterCount, figureLabel, figure, emblem); }

void WarGuildPanel::Show(const GuildPVPGuildData& guild) const {
  SetUI_Text(guildName, guild.sGuildName);
  SetUI_TextNumber(enterCount, guild.nEnterUserCount);
  Versus::ShowEmblem(emblem, guild.nGuildEmblemType);
}
