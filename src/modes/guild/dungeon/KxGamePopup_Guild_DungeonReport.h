#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class GuildDungeonList;
class GuildDungeonReport;
struct GuildData;

/// How far the members of a guild have come. The payload: the guild, else the player's own, and a weekday.
class KxGamePopup_Guild_DungeonReport : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  Ref<GuildDungeonList> dungeonList;
  Ref<GuildDungeonReport> dungeonReport;
  Ptr<GuildData> reportGuildData;
};
