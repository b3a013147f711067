#pragma once

#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class GuildBattleRecordList;
class GuildBattleReportList;
class GuildBattleResultList;
class Image;
class Toggle;

/// Who has attacked whom in the war. The payload is the side that the lobby shows; it opens on the other.
class KxGamePopup_GuildPVP_BattleReport : public RvController {
 public:
  void OnButton_Close() { CloseThis(); }

  void OnSet(const Value& data) override;
  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  /// The first two tabs are those of the sides.
  void ShowSlotInfo();

  std::vector<Ref<Toggle>> tabButton;
  std::vector<Ref<GuildBattleResultList>> sidePages;
  Ref<GuildBattleRecordList> AllPage;
  Ref<Object> ui_MyGuild_Panel, ui_OtherGuild_Panel, columnHeads;
  Ref<Image> ui_Guild_Image;
  Ref<GuildBattleReportList> guildUserReport;
};
