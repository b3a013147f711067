#pragma once

#include <functional>

#include "engine/objects/Component.h"

class SlotHeroCard;
class Text;

/// A recipe: the hero it makes, and how many of its materials the player could give now.
class SlotHeroMixCard : public Component {
 public:
  struct HeroMixCardRow {
    Ref<SlotHeroCard> slotHeroCard;
    Ref<Text> amountText, nameText;
    Ref<Object> Select;
    void Describe(Fields& f);
  };
  void SetCardData(std::int32_t id);
  void OnButton();
  void OnFrame() override;
  void Describe(Fields& f) override;

  std::function<void(std::int32_t group)> m_ClickHandler;

 private:
  HeroMixCardRow m_HeroMixCardRow;
  std::int32_t m_HeroMixGroupID = 0;
};
