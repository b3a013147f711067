/*
 * Shows the dungeon report of a guild for the day in the payload, with its large emblem and
 * without tabs to change the day.
 */
#include "modes/guild/dungeon/KxGamePopup_Guild_DungeonResult.h"

#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "modes/guild/dungeon/GuildDungeonReport.h"
#include "modes/versus/Showing.h"
#include "net/records/Guild.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_Guild_DungeonResult);

void KxGamePopup_Guild_DungeonResult::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, dungeonReport, GuildMarkImage);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_Guild_DungeonResult::OnSet(const Value& data) {
  RvController::OnSet(data);
  // A local pointer is enough here: the report keeps pointers to the members, not to the guild.
  Ptr<GuildData> guild = Versus::RecordOf<GuildData>(this, data);
  if (!guild) guild = UserData::sGuildData;
  dungeonReport->MakeItemList(*guild, Versus::Arguments(data, 2)[1].Int());
  Versus::ShowEmblem(GuildMarkImage, guild->EmblemType, Versus::Emblem::Large);
}
