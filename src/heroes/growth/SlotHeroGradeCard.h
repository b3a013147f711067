#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "net/records/HeroGradeShowData.h"

class Image;
class SlotHeroCard;

/// A hero that is to gain a star, with places for those that it takes. Without a record it offers to add a hero. It
/// decides nothing: taps go to the handlers of its record.
class SlotHeroGradeCard : public Component {
 public:
  using SlotShowData = HeroGradeShowData;
  using SlotClickHandler = HeroGradeShowData::SlotClickHandler;

  struct HeroGradeElement {
    Ref<Object> gradePanel;
    Ref<SlotHeroCard> slotHero;
    Ref<Image> starImage;
    void Describe(Fields& f);
  };

  void SetCardData(const Value& data);  // a SlotShowData, or none

  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void UpdateHeroData();
  void UpdateGradeElement(const Ptr<HeroShowData>& target);
  void Pass(SlotClickHandler SlotShowData::* handler);
  void OnClickEmptyCard() { Pass(&SlotShowData::slotClickHandler); }
  void OnClickAutoElement() { Pass(&SlotShowData::slotClickAutoElement); }
  void OnClickAddHero();

  Ref<SlotHeroCard> targetHero;
  Ref<Object> slotSelect, bgHeroImage, bgAddImage;
  std::vector<HeroGradeElement> listGradeElement;
  Ptr<SlotShowData> slotShowData;
  bool IsUpdateSlot = true;
};
