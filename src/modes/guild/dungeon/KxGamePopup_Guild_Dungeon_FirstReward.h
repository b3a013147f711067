#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class GuildDungeonList;
class ScrollView;
class SlotTowerRewardCard;
class Text;

/// What it earns to reach a round for the first time. The payload is the weekday.
class KxGamePopup_Guild_Dungeon_FirstReward : public RvController {
 public:
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  void MakeRewardList(std::int32_t day);

  Ref<GuildDungeonList> dungeonList;
  Ref<ScrollView> m_ScrollRect;
  Ref<SlotTowerRewardCard> m_SlotRewardCard;
  Ref<Text> topText;
};
