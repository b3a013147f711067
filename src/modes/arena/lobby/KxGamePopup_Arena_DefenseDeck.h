#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class HeroItemList;
class SlotHeroCard;
class SlotSkillCard;
class Text;
struct DeckData;
struct HeroShowData;

/// Chooses the four heroes who defend the player in the arena. The first is their leader.
class KxGamePopup_Arena_DefenseDeck : public RvController {
 public:
  void OnClickStartGame();
  void OnButton_Close();

  void OnSet(const Value& data) override;
  void OnKeyBack() override;
  void Describe(Fields& f) override;

 private:
  const Ptr<HeroShowData>& HeroIn(std::size_t slot) const;
  /// The first card whose hero fits; for none, the first empty one.
  SlotHeroCard* SlotOf(const Ptr<HeroShowData>& hero) const;
  DeckData PlacedDeck() const;
  bool DiffersFrom(const DeckData& deck) const;
  void InitDrawUI();
  static void Fill(SlotHeroCard& card, const Ptr<HeroShowData>& hero);
  bool HasKind(std::int32_t heroID) const;
  /// The list has taken the hero into its choice or out of it already; the places follow.
  void CalcChoiceCount(const Ptr<HeroShowData>& hero);
  void CallbackClickSlotHero(const Ptr<HeroShowData>& hero);
  void ShowDeck();
  void UpdateMyLeaderSkillDesc();

  std::vector<Ref<SlotHeroCard>> listChoiceHero;
  std::vector<Ref<Object>> listSlotEffect;  // marks the place that is filled next
  Ref<Text> heroLeaderSkillDescStageText;
  Ref<Object> heroLeaderSkillText;
  Ref<SlotSkillCard> LeaderSlotSkillCard;
  Ref<HeroItemList> heroItemList;
  Ptr<DeckData> deckAtStart;  // without those who have left the player since it was saved
};
