#pragma once

#include "ui/stack/RvController.h"

/// How the guild's dungeons work.
class KxGamePopup_Guild_DungeonHelp : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }
  void Describe(Fields& f) override;
};
