#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class GuildDungeonReport;
class Image;

/// The week's result in the dungeons. The payload: the guild, else the player's own, and a weekday.
class KxGamePopup_Guild_DungeonResult : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  Ref<GuildDungeonReport> dungeonReport;
  Ref<Image> GuildMarkImage;
};
