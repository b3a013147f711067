#pragma once

#include <cstdint>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "heroes/common/HeroSheet.h"

class Fields;
class SlotHeroCard;
struct HeroShowData;

/// A hero's card, stats and skills, for screens to embed: `<Copy of="HeroInfoPanel"/>`, 560 by 400.
class HeroInfoPanel : public Component {
 public:
  void SetData(std::int32_t nHeroID);  // as it comes
  void SetData(const Ptr<HeroShowData>& hero);
  void ShowHeroInfo();

  Ptr<HeroShowData> heroShowData;
  HeroAbility heroAbility;

  void OnEnable() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();

  Ref<SlotHeroCard> slotHeroCard;
  HeroTitle heroTitle;
  HeroSkillMenu skillMenu;
  bool isFindObjects = false;
};
