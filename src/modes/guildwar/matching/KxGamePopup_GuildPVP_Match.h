#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "modes/guildwar/matching/WarGuildPanel.h"
#include "ui/stack/RvController.h"

class Text;
struct GuildPVPGuildData;

/// An opponent has been found: the two guilds, and what is at stake.
class KxGamePopup_GuildPVP_Match : public RvController {
 public:
  void OnClickClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  static void ShowGuild(const WarGuildPanel& panel, const GuildPVPGuildData& guild);

  WarGuildPanel myGuild, otherGuild;
  Ref<Text> personConquestText, personPointText, guildConquestText, guildPointText;
};
