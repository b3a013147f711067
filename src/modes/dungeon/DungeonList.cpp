/*
 * Builds the cards of the dungeon list for the kind of area selected, and keeps track of which one
 * is checked. MakeDungeonList finds the kind, one of three builders adds the records, and ShowRows
 * then has the visible ones drawn through ShowCard. The selection lives in PreLocalStatus, shared
 * with other screens; the builders write a default into it when no area is chosen. Check only
 * moves the mark among the records and leaves that selection alone.
 */
#include "modes/dungeon/DungeonList.h"

#include <algorithm>

#include "cards/stage/StageRules.h"
#include "core/time/ServerTime.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "modes/dungeon/SelectDungeonCard.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(DungeonItemRow);
REGISTER_COMPONENT(DungeonList);

namespace {
/// From its announcement to its end.
bool IsAnnounced(std::int32_t dungeon) {
  constexpr std::int64_t hour = 3600;
  const auto event = StageRules::OpeningOf(dungeon);
  const std::int32_t now = UtilFunction::GetNowGmTimeSecond();
  // Both ends count. nValue2 is the lead in hours: 24 lists the dungeon 86400 seconds before its
  // start. The product is taken in 64 bits so that it can't overflow.
  return event && now <= event->nEndDate && now >= event->nStartDate - std::int64_t{event->nValue2} * hour;
}
}  // namespace

void DungeonList::Describe(Fields& f) {
  CardList::Describe(f);
  FIELDS(f, itemListType);
}

void DungeonList::MakeDungeonList() {
  const auto& selected = PreLocalStatus::g_SelectStageInfo;
  const bool isStats = itemListType == eDungeonList::Stats;
  listHeroShow.clear();
  m_nAreaIndex = isStats ? selected.nStatsAreaIndex : selected.nAreaRootIndex;
  const auto family = DataStage_AreaBase::Instance()->GetResource(m_nAreaIndex);
  // Comes after the lookup on purpose: the root area tells the kind of list, while the dungeon
  // chosen within it becomes the index that Add compares for the check.
  if (!isStats && selected.nAreaIndex > 0) m_nAreaIndex = selected.nAreaIndex;
  // An area missing from the table counts as ALL, which gives an empty list.
  switch (family ? family->eAreaModeType : AreaModeType::ALL) {
    case AreaModeType::RuneDungeon:
    case AreaModeType::AwakenDungeon:
    case AreaModeType::TowerDungeon: MakeDungeonsOf(family->eAreaModeType); break;
    case AreaModeType::RiftDungeon: MakeRiftDungeon(); break;
    case AreaModeType::SpecialDungeon: MakeSpecialDungeon(); break;
    default: break;
  }
  ShowRows(listHeroShow.size());
}

void DungeonList::SelectByDefault(std::int32_t dungeon) {
  // Only the first call takes effect, since it makes the index other than 0. It must run before
  // Add, which sets the check from m_nAreaIndex.
  if (PreLocalStatus::g_SelectStageInfo.nAreaIndex == 0)
    m_nAreaIndex = PreLocalStatus::g_SelectStageInfo.nAreaIndex = dungeon;
}

DungeonList::Dungeon DungeonList::Add(std::int32_t dungeon) {
  const auto card = Make<SelectDungeonCardShowData>();
  card->nDifficulty = dungeon;
  card->bCheck = dungeon == m_nAreaIndex;
  card->bStatsPopup = itemListType == eDungeonList::Stats;
  // Both handlers are read here, so they have to be set before MakeDungeonList runs.
  card->slotClickHandler = callbackClickHandler;
  card->redrawStartButtonHandler = redrawStartButtonHandler;
  listHeroShow.push_back(card);
  return card;
}

void DungeonList::MakeDungeonsOf(AreaModeType mode) {
  for (const auto& [index, row] : DataStage_Difficulty::Instance()->GetResEnumerator()) {
    if (row->eDifficultyModeType != mode) continue;
    SelectByDefault(index);
    Add(index);
    if (mode == AreaModeType::TowerDungeon) break;  // one card stands for all towers
  }
}

void DungeonList::MakeRiftDungeon() {
  auto& selected = PreLocalStatus::g_SelectStageInfo;
  const auto& rifts = UserData::lRiftDungeonDatas->Datas;
  // Falls back to the first rift when no area is chosen or the chosen rift is no longer found.
  // With no rifts the selection stays untouched.
  if (!rifts.empty() && (selected.nAreaIndex == 0 || !StageRules::RiftOf(selected.nRID))) {
    m_nAreaIndex = selected.nAreaIndex = rifts[0]->AreaIndex;
    selected.nRID = rifts[0]->RID;
  }
  for (const auto& rift : rifts) {
    const Dungeon card = Add(rift->AreaIndex);
    // Replaces the check that Add made by area, because rifts in the same area are told apart by
    // their RID.
    card->bCheck = rift->RID == selected.nRID;
    card->sRiftDungeonData = rift;
  }
}

void DungeonList::MakeSpecialDungeon() {
  // A pass of its own, before any card is made: an open dungeon must become the default even if an
  // always listed one stands earlier in the table.
  for (const auto& [index, row] : DataStage_Difficulty::Instance()->GetResEnumerator())
    if (row->eDifficultyModeType == AreaModeType::SpecialDungeon && StageRules::IsSpecialDungeonOpen(index))
      SelectByDefault(index);
  for (const auto& [index, row] : DataStage_Difficulty::Instance()->GetResEnumerator()) {
    if (row->eDifficultyModeType != AreaModeType::SpecialDungeon) continue;
    const bool isAlwaysListed = row->excelData.special_dungeon_list_view_type == 0;
    // Without an open dungeon the default falls to an always listed one, but only while no card
    // has been added before it.
    if (isAlwaysListed && listHeroShow.empty()) SelectByDefault(index);
    if (isAlwaysListed || IsAnnounced(index)) Add(index);
  }
}

DungeonList::Dungeon DungeonList::GetSelectDungeon() const {
  // The first checked card wins; with none checked the result is null, which callers must expect.
  const auto found = std::ranges::find_if(listHeroShow, [](const Dungeon& card) { return card->bCheck; });
  return found == listHeroShow.end() ? nullptr : *found;
}

void DungeonList::Check(const Dungeon& chosen) {
  for (const Dungeon& card : listHeroShow) {
    card->bCheck = card == chosen;
    // Every card is marked, not just the chosen one, since the card that loses its check has to
    // change as well.
    card->isUpdateSlot = true;
  }
}

bool DungeonList::ShowCard(Object* card, std::int32_t index) {
  return Bind<SelectDungeonCard>(card, listHeroShow, index);
}
