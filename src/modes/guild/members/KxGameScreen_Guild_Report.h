#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/lists/TabMenu.h"
#include "ui/stack/RvController.h"

class UIBlind;

/// Members, rankings and missions of the guild, and for its managers those who may join. The payload is the tab.
class KxGameScreen_Guild_Report : public RvController {
 public:
  enum Tab : std::int32_t { Members, DungeonRanking, GuildRanking, Missions, FindPlayers };

  void OnSet(const Value& data) override;
  void OnCreate() override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void ShowManagersTabs();

  TabMenu listTabMenu;
  Ref<Object> sJointRequestIndicate;
  Ref<UIBlind> m_uiBlind;
};
