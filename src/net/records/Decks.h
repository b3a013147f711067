#pragma once

#include "net/wire/Record.h"

/// Decks that the code names.
namespace DeckKey {
inline constexpr std::int32_t story = 1, arenaAttack = 60000, arenaDefence = 60001;
/// Those of the guild war are kept apart, in GuildPVPDeckDatas: the defence as the player places it, and as it was
/// fixed when the war began.
inline constexpr std::int32_t warDefence = 70001, warAttack = 70002, fixedWarDefence = 70003;
}  // namespace DeckKey

struct SelectDeckHeroData : Record<SelectDeckHeroData> {
  std::int32_t nSlotHSN = 0;    // 0: empty
  std::int32_t nFriendCSN = 0;  // who lends the hero, 0: the player's own

  void fields(Wire& w);
};

struct DeckData : Record<DeckData> {
  static constexpr std::int32_t places = 6;

  std::int32_t nKey = 0;  // a DeckKey; 3 rifts, 11 request missions, else the area's index
  std::array<SelectDeckHeroData, places> aSlotHero{};

  OrderedMap<std::int32_t, std::int32_t> slotOrders;  // slot (0 to 5) to the number of the tile its hero starts on

  std::string GetSlotOrderString() const;
  void SetSlotOrders(const std::string& text);
  void SetSlotOrders(const OrderedMap<std::int32_t, std::int32_t>& orders) { slotOrders = orders; }
  /// 1 to 6; 0: the hero is not in the deck.
  std::int32_t GetSlotNumber(std::int32_t HSN) const;

  void fields(Wire& w);
};

struct DeckDatas : RecordMap<DeckDatas, DeckData, &DeckData::nKey> {
  /// Made when missing.
  Ptr<DeckData> GetData(std::int32_t key);
  /// The deck for the mode or area of that stage, as a copy without what stands in places that the stage doesn't have.
  /// An empty one for a stage that doesn't exist.
  Ptr<DeckData> GetDataByStageIndex(std::int32_t stageIndex) const;
  /// Keeps a copy of the deck. In places that the stage doesn't have the heroes stay who stood there.
  void SetDataByStageIndex(std::int32_t stageIndex, const DeckData& deck);
};
