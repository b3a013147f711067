#pragma once

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class GuildReportList;

/// The master appoints managers, hands the guild over or breaks it up.
class KxGamePopup_Guild_Authority : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }

  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void HandleManagerCheckEventGuild(UtilEventManager::Packet, const Value::List&) { isItemUpdate = true; }

  Ref<GuildReportList> guildReportList;
  bool isItemUpdate = false;
};
