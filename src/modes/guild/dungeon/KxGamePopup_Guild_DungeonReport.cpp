/*
 * Joins day tabs with a member report for one guild. The guild is kept as a member, because the
 * callback given to the tabs reads it again on each later tap.
 */
#include "modes/guild/dungeon/KxGamePopup_Guild_DungeonReport.h"

#include <cstdint>

#include "engine/objects/Fields.h"
#include "modes/guild/GuildRules.h"
#include "modes/guild/dungeon/GuildDungeonList.h"
#include "modes/guild/dungeon/GuildDungeonReport.h"
#include "modes/versus/Showing.h"
#include "net/records/Guild.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_Guild_DungeonReport);

void KxGamePopup_Guild_DungeonReport::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, dungeonList, dungeonReport);
  CALLS(f, OnButtonClose);
}

void KxGamePopup_Guild_DungeonReport::OnSet(const Value& data) {
  RvController::OnSet(data);
  reportGuildData = Versus::RecordOf<GuildData>(this, data);
  if (!reportGuildData) reportGuildData = UserData::sGuildData;
  // Saturday opens the tab of the whole week, since its number has no tab of its own.
  const std::int32_t day = Versus::Arguments(data, 2)[1].Int(), nSelectWeekType = day == GuildRules::Saturday ? 0 : day;
  const auto show = [this](std::int32_t chosen) { dungeonReport->MakeItemList(*reportGuildData, chosen); };
  dungeonList->Offer(true, nSelectWeekType, show);
  // Offer reports later taps alone, so the first list needs this direct call.
  show(nSelectWeekType);
}
