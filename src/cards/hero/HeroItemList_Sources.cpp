/*
 * Fills listHeroShow from the source that suits the list: the player's records, table rows, the
 * hero book, costumes, towers or rift areas. FillList picks the source, and heroes supplied by the
 * owner go before any mode. Records are wrapped and table ids go through FromRow; then AddIfKept
 * applies the filter and the rules, while costumes, towers and rift guides enter by Add without
 * them. Heroes are appended and nothing here empties the list, so that has to happen before
 * FillList.
 */
#include <algorithm>
#include <cstdint>

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/HeroItemList.h"
#include "data/guild/DataGuild_Guild_Tower.h"
#include "data/hero/DataHero_Costume.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManagerMessage.h"
#include "data/rows/HeroRows.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "net/records/HeroBook.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/lists/DropDownList.h"
#include "ui/lists/Ringscroll.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

// Cases that return leave HeroEmptyText as it is; those that break go on to the last line, which
// shows or hides it. ListOwned has a text of its own.
void HeroItemList::FillList() {
  if (listMakeHeroDatas) return AddRecords(*listMakeHeroDatas);
  switch (itemListType) {
    case eHeroList::HeroStorage: return AddRecords(UserData::dHeroStorageDatas->Datas);
    case eHeroList::HeroTowerDefense: return ListTowers();
    case eHeroList::HeroBook:
    case eHeroList::HeroCostume: ListTable(); break;
    case eHeroList::HeroRiftList: ListRiftGuides(); break;
    case eHeroList::HeroLobby:
      if (nCustomListValue1 >= 1) ListLobbyCostumes();
      if (nCustomListValue1 == 0) ListLobbyHeroes();
      break;
    default: return ListOwned();
  }
  SetUI_ActiveSelf(HeroEmptyText, listHeroShow.empty());
}

// The sources here all end in this method, so each listed hero carries the area mode of the list.
void HeroItemList::Add(const Ptr<HeroShowData>& hero) {
  hero->eAreaModeType = eAreaModeType;
  listHeroShow.push_back(hero);
}

void HeroItemList::AddIfKept(const Ptr<HeroShowData>& hero) {
  // The null test must come first, as the filter reads the hero unchecked.
  if (hero && !IsSkipFilterData(hero)) Add(hero);
}

void HeroItemList::AddRecords(const OrderedMap<std::int32_t, Ptr<HeroData>>& heroes) {
  for (const auto& [hsn, record] : heroes) {
    const auto hero = Make<HeroShowData>(record);
    hero->customHeroData = customHeroData;
    // Runs before the filter, so what the owner changes on the hero can decide whether it stays.
    if (customHeroData) customHeroData(*hero);
    AddIfKept(hero);
  }
}

/// None without a row.
Ptr<HeroShowData> HeroItemList::FromRow(std::int32_t heroID, std::int32_t slotSeqNo) const {
  // A missing row shows in heroBaseData, not in the pointer from FromTable, hence the test on the
  // next line.
  const auto hero = HeroDisplay::FromTable(heroID);
  if (!hero->heroBaseData) return nullptr;
  hero->slotSeqNo = slotSeqNo;
  hero->customHeroData = customHeroData;
  if (customHeroData) customHeroData(*hero);
  return hero;
}

void HeroItemList::ListOwned() {
  constexpr std::int32_t nobodyToList = 20391, nobodyToFeed = 20627, nobodyOfThatGrade = 20642, nobodyToDress = 21793;
  AddRecords(UserData::dHeroDatas->Datas);

  // The text appears only if the list would look blank: no heroes, no empty cells, and not a deck.
  // Otherwise it is hidden again, which matters when a list fills up after having been empty.
  const bool isTold = listHeroShow.empty() && !HasEmptyCells() && itemListType != eHeroList::HeroDeck;
  SetUI_ActiveSelf(EmptyText, isTold);
  if (!isTold) return;
  SetUI_Text(EmptyText, ResManagerMessage::GetMsg(itemListType == eHeroList::HeroLevel         ? nobodyToFeed
                                                  : itemListType == eHeroList::HeroGrade       ? nobodyOfThatGrade
                                                  : itemListType == eHeroList::HeroListCostume ? nobodyToDress
                                                                                               : nobodyToList));
}

// Walks the whole hero table, with the id serving as slotSeqNo too. The keyword counts only for
// the book and the costume marker only outside it.
void HeroItemList::ListTable() {
  const bool isBook = itemListType == eHeroList::HeroBook;
  for (const auto& [id, row] : DataHero_HeroBase::Instance()->GetResEnumerator()) {
    const auto hero = FromRow(id, id);
    if (!hero || (isBook && !CheckKeyword(hero))) continue;
    const auto costume = isBook ? nullptr : DataHero_Costume::Instance()->GetResourceByHeroId(id);
    if (costume) hero->markerValue = costume->excelData.effect_marker;
    AddIfKept(hero);
  }
  // Remembers which keyword this build used, so that OnClickCancelButton knows whether a rebuild
  // is needed.
  if (isBook && inputFieldKeyword) strKeyword = inputFieldKeyword->GetText();
}

void HeroItemList::ListLobbyHeroes() {
  const auto add = [this](std::int32_t heroID, std::int32_t hsn) {
    // The number is the place the hero would take. One that is then left out doesn't lengthen the
    // list, so the next hero gets the same number and no gap arises.
    const auto hero = FromRow(heroID, static_cast<std::int32_t>(listHeroShow.size()));
    // One card for each HeroID: of three owned copies, the first listed one stays and gives the
    // card its HSN.
    if (!hero ||
        std::ranges::any_of(listHeroShow, [=](const Ptr<HeroShowData>& listed) { return listed->HeroID == heroID; }))
      return;
    hero->HSN = hsn;
    AddIfKept(hero);
  };
  for (const auto& [heroID, entry] : UserData::dHeroBookDatas->Datas) add(heroID, 0);
  // Asks the book, not the list: owned heroes step in only if the book has no entries, not if all
  // its heroes were left out.
  if (!UserData::dHeroBookDatas->Datas.Empty()) return;
  for (const auto& [hsn, owned] : UserData::dHeroDatas->Datas) add(owned->HeroID, hsn);
}

void HeroItemList::ListLobbyCostumes() {
  for (const auto& [id, row] : DataHero_Costume::Instance()->GetResEnumerator()) {
    const stResData_Costume& costume = row->excelData;
    // The costume must be meant for the lobby and its item must be in the inventory.
    if (costume.lobby_show < 1 || InventoryDatas::GetAmountByItemID(costume.baseitem) < 1) continue;
    const auto hero = FromRow(costume.basehero, static_cast<std::int32_t>(listHeroShow.size()));
    if (!hero) continue;
    // The costume's id tells the cards apart, since several costumes of one hero may be listed.
    hero->nCardCustomValue = hero->HeroCostume = id;
    Add(hero);
  }
}

void HeroItemList::ListTowers() {
  constexpr std::int32_t defenceTower = 2;
  for (const auto& [index, row] : DataGuild_Guild_Tower::Instance()->GetResEnumerator()) {
    const auto& tower = row->excelData;
    if (tower.guildtower_type != defenceTower || tower.guildtower_illust.empty()) continue;
    const auto hero = FromRow(tower.guildtower_heroid, static_cast<std::int32_t>(listHeroShow.size()));
    if (!hero) continue;
    // The index of the tower's row stands in for a serial number, so towers that share a hero
    // still differ.
    hero->HSN = index;
    hero->Level = 1;
    hero->typeHeroTower = tower.guildtower_type;
    hero->strSkillDesc = tower.guildtower_desc_summary;
    hero->FindBaseData();
    Add(hero);
  }
}

void HeroItemList::ListRiftGuides() {
  for (const auto& [index, area] : DataStage_AreaBase::Instance()->GetResEnumerator()) {
    if (area->eAreaModeType != AreaModeType::RiftDungeon || area->excelData.rift_hero_ui_on == 0) continue;
    const std::int32_t guide = area->excelData.rift_join_guide_id;
    // The guide's id is both hero and slotSeqNo. Areas with the same guide each add a card, as
    // duplicates aren't looked for.
    if (const auto hero = FromRow(guide, guide)) Add(hero);
  }
}
