#pragma once

#include <vector>

#include "engine/base/Thing.h"
#include "heroes/book/KxGamePopup_HeroBook.h"

class Button;
class Fields;
class HeroBookList;
class HeroBookQuestList;
class HeroItemList;
class Slider;
class Text;

/// All heroes, to be filtered and searched.
class KxGamePopup_HeroBook_ListHero : public KxGamePopup_HeroBook_TabPageBase {
 public:
  void DrawItem() override;
  void Describe(Fields& f) override;

 private:
  void CalcChoiceCount();

  Ref<HeroItemList> heroItemList;
  Ref<Text> bookCountText;
};

/// The heroes by their groups.
class KxGamePopup_HeroBook_ListBook : public KxGamePopup_HeroBook_TabPageBase {
 public:
  void DrawItem() override;
  void Describe(Fields& f) override;

 private:
  Ref<HeroBookList> heroItemList;
  Ref<Text> bookCountText;
};

/// The quests of the collections, how far they are, and what they have added to all of the player's heroes.
class KxGamePopup_HeroBook_QuestList : public KxGamePopup_HeroBook_TabPageBase {
 public:
  void OnCreate() override;
  void DrawItem() override;
  void Describe(Fields& f) override;

 private:
  void ShowProgress();
  void ShowBonus();

  Ref<HeroBookQuestList> heroItemList;
  std::vector<Ref<Slider>> completeSlider;   // found, awakened, levels, skills; each with its text
  std::vector<Ref<Button>> bonusStatButton;  // each with its text
};
