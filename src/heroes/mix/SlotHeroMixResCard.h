#pragma once

#include <functional>

#include "engine/objects/Component.h"

class SlotHeroCard;
class Text;
struct HeroData;

/// One of the player's heroes as a material for one place of a mix. If he can't serve, a tap tells why.
class SlotHeroMixResCard : public Component {
 public:
  struct HeroMixResCardRow {
    Ref<SlotHeroCard> slotHeroCard;
    Ref<Text> statusText;
    Ref<Object> selectImage, possibleEffect;
    void Describe(Fields& f);
  };
  void SetCardData(std::int32_t hsn, std::int32_t place, std::int32_t needStarGrade);
  void UpdateCardData();
  void ShowChosen(bool isChosen);
  void OnButton();
  void OnButtonLongPress();
  void Describe(Fields& f) override;

  std::function<void(const Ptr<HeroData>& hero, std::int32_t place)> m_ClickHandler;
  std::int32_t m_HSN = 0, m_HeroMixSlot = 0;

 private:
  Ptr<HeroData> Hero() const;  // as he is now
  HeroMixResCardRow m_HeroMixResCardRow;
  std::int32_t m_NeedStarGrade = 0;
};
