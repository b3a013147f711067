#include "net/records/Decks.h"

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

constexpr std::int32_t arenaAttack = 60000, guildWarAttack = 70002;

/// A copy: the guild war has decks of its own kind.
Ptr<DeckData> GuildWarDeck() {
  const auto deck = Make<DeckData>();
  deck->nKey = guildWarAttack;
  if (const auto mine = UserData::sMyGuildPVPUserData->mGuildPVPDeckData->GetData(guildWarAttack))
    for (std::size_t slot = 0; slot < mine->aSlotHeroHSN.size(); ++slot)
      deck->aSlotHero[slot].nSlotHSN = mine->aSlotHeroHSN[slot];
  return deck;
}

Ptr<DeckData> DeckOfArea(DeckDatas& decks, const DataStage_AreaBaseRow& area) {
  switch (area.eAreaModeType) {
    case AreaModeType::RuneDungeon:
    case AreaModeType::AwakenDungeon:
    case AreaModeType::TowerDungeon:
    case AreaModeType::GuildDungeon:
    case AreaModeType::SpecialDungeon:
    case AreaModeType::BossRaidDungeon: return decks.GetData(area.excelData.area_index);
    case AreaModeType::PVPDungeon: return decks.GetData(arenaAttack);
    case AreaModeType::Guild_PVP_Dungeon: return GuildWarDeck();
    default: return decks.GetData(area.excelData.mode);
  }
}
}  // namespace

std::string DeckData::GetSlotOrderString() const { return Print(slotOrders); }
void DeckData::SetSlotOrders(const std::string& text) { slotOrders = Parse(text); }

std::int32_t DeckData::GetSlotNumber(std::int32_t HSN) const {
  for (std::size_t slot = 0; slot < aSlotHero.size(); ++slot)
    if (aSlotHero[slot].nSlotHSN == HSN) return static_cast<std::int32_t>(slot) + 1;
  return 0;
}

Ptr<DeckData> DeckDatas::GetData(std::int32_t key) {
  if (const Ptr<DeckData>* deck = Datas.Find(key)) return *deck;
  const auto deck = Make<DeckData>();
  deck->nKey = key;
  SetData(deck);
  return deck;
}

Ptr<DeckData> DeckDatas::GetDataByStageIndex(std::int32_t stageIndex) {
  const auto stage = DataStage_StageBase::Instance()->GetResource(stageIndex);
  const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  if (!area) return Make<DeckData>();
  const Ptr<DeckData> deck = DeckOfArea(*this, *area);
  const auto slots = static_cast<std::size_t>(std::max(0, stage->excelData.deck_slotcount));
  for (std::size_t slot = slots; slot < deck->aSlotHero.size(); ++slot) deck->aSlotHero[slot] = {};
  return deck;
}

void SelectDeckHeroData::fields(Wire& w) { w(nSlotHSN)(nFriendCSN); }

void DeckData::fields(Wire& w) { w(nKey)(aSlotHero).AsText(slotOrders, Print, Parse); }
