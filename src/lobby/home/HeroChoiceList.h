#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/Component.h"

/// The heroes of the player, or what they can wear, as cards to choose one from.
class HeroChoiceList : public Component {
 public:
  std::int32_t nCustomListValue1 = 0;  // 1: costumes
  std::function<void(std::int32_t hsn, std::int32_t hero, std::int32_t costume)> onChosen;

  void Make(std::int32_t chosenHero, std::int32_t chosenCostume);
  void Mark(std::int32_t hero, std::int32_t costume);  // shows it as the chosen one
  void Describe(Fields& f) override;

 private:
  struct Card {
    std::int32_t hsn = 0, hero = 0, costume = 0, star = 0;
    Ref<Object> shown;
  };
  static std::vector<Card> Heroes();
  static std::vector<Card> Costumes();
  void Draw(Card& card);
  Ref<Object> m_Cards, m_CardTemplate;
  std::vector<Card> cards_;
};
