#pragma once

#include "engine/base/Thing.h"

class Fields;
class Image;
class Text;
struct GuildPVPGuildData;

/// One of the two guilds of a war, at its start or its end.
struct WarGuildPanel {
  void Show(const GuildPVPGuildData& guild) const;

  Ref<Text> guildName, enterCount, figureLabel, figure;
  Ref<Image> emblem;
  void Describe(Fields& f);
};
