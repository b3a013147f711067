#pragma once

#include <functional>
#include <vector>

#include "engine/objects/Component.h"

class SlotHeroCard;

/// The list of recipes and the tree of the one that is selected (Selection::m_SelectHeroMixGroup): what the summon
/// screen's page and "KxGamePopup_HeroMixInfo" have in common.
class HeroMixTree : public Component {
 public:
  void MakeList();
  void MakeContent();
  void OnButtonSlotCard(std::int32_t nMixID);
  void Describe(Fields& f) override;

  std::function<void()> onDrawn;  // for its owner: a tree stands

 private:
  Ref<Object> m_ListContent, m_SlotHeroMixCard;
  std::vector<Ref<SlotHeroCard>> m_lSlotHeroCards;  // of the places from 1 on
  std::vector<Ref<Object>> m_lResourcePanel;        // with the materials of the places from 1 on
};
