#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Slider;
class Text;
struct DataHero_TowerRow;

/// A skill of the player's tower: its level, what it gives, and what the next level costs.
class SlotTowerCard : public Component {
 public:
  void SetCardData(const Ptr<const DataHero_TowerRow>& row);
  void UpdateCardData();
  void OnClickSlotCard();

  std::function<void(std::int32_t skill)> slotClickHandler;
  void Describe(Fields& f) override;

 private:
  Ref<Object> m_Panel, ButtonLv, ButtonMax;
  Ref<Text> SkillText, SkillValue, ValueText, CostText;
  Ref<Slider> ValueGauge;
  Ptr<const DataHero_TowerRow> towerData;
};
