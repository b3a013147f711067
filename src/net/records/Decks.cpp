/*
 * Finds and keeps the deck that belongs to a stage. The stage leads to its area, and KeyOf turns
 * the area into the key of a deck. GetDataByStageIndex hands out a copy cut down to the places of
 * the stage, and SetDataByStageIndex fills the cut places again from the kept deck, so storing
 * such a copy by other means would lose them. The tiles on which heroes start travel as text,
 * through Print and Parse.
 */
#include "net/records/Decks.h"

#include <algorithm>

#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Format.h"
#include "net/records/GuildWarMembers.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

namespace {
using SlotOrders = OrderedMap<std::int32_t, std::int32_t>;

/// "0|3~1|1": slot 0 starts on tile 3, slot 1 on tile 1.
std::string Print(const SlotOrders& orders) {
  std::string text;
  for (const auto& [slot, tile] : orders) {
    // Parts two pairs, so none stands at the end, unlike in the texts of HeroScores.
    if (!text.empty()) text += '~';
    text += std::to_string(slot) + '|' + std::to_string(tile);
  }
  return text;
}

/// Skips what is no pair of numbers.
SlotOrders Parse(const std::string& text) {
  SlotOrders orders;
  for (const std::string_view part : Split(text, '~')) {
    const auto pair = Split(part, '|');
    std::int32_t slot = 0, tile = 0;
    if (pair.size() == 2 && ParseInt(pair[0], slot) && ParseInt(pair[1], tile)) orders.Set(slot, tile);
  }
  return orders;
}

/// With which the player attacked last in the guild war, which has decks of its own kind.
Ptr<DeckData> GuildWarDeck() {
  const auto deck = Make<DeckData>();
  deck->nKey = DeckKey::warAttack;
  // Takes over the serial numbers alone: lenders and starting tiles stay at their defaults.
  // Without a kept attack deck the places stay empty.
  if (const auto mine = UserData::sMyGuildPVPUserData->mGuildPVPDeckData->GetData(DeckKey::warAttack))
    for (std::size_t slot = 0; slot < mine->aSlotHeroHSN.size(); ++slot)
      deck->aSlotHero[slot].nSlotHSN = mine->aSlotHeroHSN[slot];
  return deck;
}

std::int32_t KeyOf(const DataStage_AreaBaseRow& area) {
  // The first group has a deck for each area. Areas that reach the default share one by their
  // mode.
  switch (area.eAreaModeType) {
    case AreaModeType::RuneDungeon:
    case AreaModeType::AwakenDungeon:
    case AreaModeType::TowerDungeon:
    case AreaModeType::GuildDungeon:
    case AreaModeType::SpecialDungeon:
    case AreaModeType::BossRaidDungeon: return area.excelData.area_index;
    case AreaModeType::PVPDungeon: return DeckKey::arenaAttack;
    case AreaModeType::Guild_PVP_Dungeon: return DeckKey::warAttack;
    default: return area.excelData.mode;
  }
}

std::size_t PlacesOf(std::int32_t stageIndex) {
  // An unknown stage counts as having all six places, and the clamp keeps a number from the table
  // within the array.
  const auto stage = DataStage_StageBase::Instance()->GetResource(stageIndex);
  return static_cast<std::size_t>(
      std::clamp(stage ? stage->excelData.deck_slotcount : DeckData::places, 0, DeckData::places));
}
}  // namespace

std::string DeckData::GetSlotOrderString() const { return Print(slotOrders); }
void DeckData::SetSlotOrders(const std::string& text) { slotOrders = Parse(text); }

std::int32_t DeckData::GetSlotNumber(std::int32_t HSN) const {
  // Asked for 0, it finds the first empty place, not "missing".
  for (std::size_t slot = 0; slot < aSlotHero.size(); ++slot)
    if (aSlotHero[slot].nSlotHSN == HSN) return static_cast<std::int32_t>(slot) + 1;
  return 0;
}

Ptr<DeckData> DeckDatas::GetData(std::int32_t key) {
  if (const Ptr<DeckData>* deck = Datas.Find(key)) return *deck;
  const auto deck = Make<DeckData>();
  deck->nKey = key;
  // Stored at once, so that what the caller changes in the new deck is kept.
  SetData(deck);
  return deck;
}

Ptr<DeckData> DeckDatas::GetDataByStageIndex(std::int32_t stageIndex) const {
  const auto stage = DataStage_StageBase::Instance()->GetResource(stageIndex);
  const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  if (!area) return Make<DeckData>();
  const Ptr<DeckData>* const kept = Datas.Find(KeyOf(*area));
  if (!kept && area->eAreaModeType == AreaModeType::Guild_PVP_Dungeon) return GuildWarDeck();
  // Cloned, because the cutting below would otherwise empty the places of the kept deck.
  const Ptr<DeckData> deck = kept ? (*kept)->Clone() : Make<DeckData>();
  // An empty deck needs its key too, as SetDataByStageIndex stores by nKey and not by the stage.
  deck->nKey = KeyOf(*area);
  // With a deck_slotcount of 4, slots 4 and 5 lose their heroes and their tiles.
  for (std::size_t slot = PlacesOf(stageIndex); slot < deck->aSlotHero.size(); ++slot) {
    deck->aSlotHero[slot] = {};
    deck->slotOrders.Remove(static_cast<std::int32_t>(slot));
  }
  return deck;
}

void DeckDatas::SetDataByStageIndex(std::int32_t stageIndex, const DeckData& deck) {
  const Ptr<DeckData> whole = deck.Clone();
  if (const Ptr<DeckData>* const before = Datas.Find(deck.nKey))
    for (std::size_t slot = PlacesOf(stageIndex); slot < whole->aSlotHero.size(); ++slot) {
      const SelectDeckHeroData& left = (*before)->aSlotHero[slot];
      const auto number = static_cast<std::int32_t>(slot);
      const std::int32_t* const tile = (*before)->slotOrders.Find(number);
      // A hero who stood in slot 4 returns there unless the player has now put him into another
      // place, where he would stand twice. Borrowed heroes are not brought back.
      if (left.nFriendCSN < 1 && deck.GetSlotNumber(left.nSlotHSN) == 0) whole->aSlotHero[slot] = left;
      // The old tile returns only while no other slot starts on it. If slot 5 had tile 3 and slot
      // 0 has now taken it, slot 5 stays without one. Searching `whole` also counts the tiles
      // restored in earlier rounds.
      if (tile && std::ranges::none_of(whole->slotOrders, [tile](const auto& order) { return order.second == *tile; }))
        whole->slotOrders.Set(number, *tile);
    }
  SetData(whole);
}

void SelectDeckHeroData::fields(Wire& w) { w(nSlotHSN)(nFriendCSN); }

void DeckData::fields(Wire& w) { w(nKey)(aSlotHero).AsText(slotOrders, Print, Parse); }
