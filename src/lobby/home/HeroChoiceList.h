#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/base/Value.h"
#include "engine/objects/Component.h"

struct HeroShowData;

/// The kinds of heroes that the player has had, or what they can wear, as cards to choose one from.
class HeroChoiceList : public Component {
 public:
  std::int32_t nCustomListValue1 = 0;  // 1: costumes
  std::function<void(const Ptr<HeroShowData>&)> callbackClickHandler;

  void MakeHeroList();
  void Choose(std::int32_t hero, std::int32_t costume);  // marks its card
  void Describe(Fields& f) override;

 private:
  struct Card {
    Ptr<HeroShowData> hero;  // nCardCustomValue: the costume
    Ref<Object> shown;
  };
  Object* Draw(const Ptr<HeroShowData>& hero);
  Ref<Object> m_Cards, m_CardTemplate, HeroEmptyText;
  std::vector<Card> cards_;
};
