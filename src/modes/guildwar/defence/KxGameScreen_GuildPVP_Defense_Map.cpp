/*
 * Lays out the board and lets a waiting card be put on it. MakeStageMapData loads the cells and
 * finds the middle of the board; MakeRangeMap draws them and records the defenders' tiles in
 * dicMapSlotNumber. ShowMapRange marks those of them on which the pending card may stand, and a
 * tap on a mark goes to OnClickRangeMap, which moves the card into a free place. Tiles and models
 * both get their position from GetMapPoint, so they line up.
 */
#include "modes/guildwar/defence/KxGameScreen_GuildPVP_Defense.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <utility>

#include "battle/model/ItemData_StageItem.h"
#include "cards/hero/HeroItemList.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/hero/SlotSkillCard.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ModelView.h"
#include "engine/widgets/Text.h"
#include "modes/guildwar/GuildWarRules.h"
#include "modes/guildwar/towers/WarTowers.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/session/PreLocalStatus.h"
#include "ui/UiSetters.h"

using UtilFunction::AddChild;

namespace {
constexpr std::int32_t groundTile = 1, holeTile = 2;
bool IsBoardCell(const stMapCell& cell) {
  return cell.excelData.tiletype == groundTile || cell.excelData.tiletype == holeTile;
}
}  // namespace

void KxGameScreen_GuildPVP_Defense::MakeStageMapData() {
  PreLocalStatus::g_SelectStageInfo.nStageIndex(StageIndex::guildWar);
  PreLocalStatus::g_SelectStageInfo.nRID = 0;
  const auto stage = DataStage_StageBase::Instance()->GetResource(StageIndex::guildWar);
  const auto round = stage ? DataStage_Roundgroup::Instance()->GetResource(stage->excelData.roundgroup_id,
                                                                           stage->excelData.roundgroup_vol)
                           : nullptr;
  // Without a stage or a round the fields fall back to the choice kept in g_SelectStageInfo. They
  // have to be set before FindStageData, and the cells are read after it.
  ItemData_StageItem& map = *gameStageItem;
  map.stageIndex = StageIndex::guildWar;
  map.stageRoundId = round ? round->IndexKey() : PreLocalStatus::g_SelectStageInfo.choice_RoundKey;
  map.stageMapId = round ? round->excelData.map_id : PreLocalStatus::g_SelectStageInfo.choice_MapItemId;
  map.stageMapTheme = round ? round->excelData.map_theme : PreLocalStatus::g_SelectStageInfo.choice_MapTheme;
  map.FindStageData(false);

  constexpr std::int32_t beyond = 99;
  std::int32_t lowX = beyond, lowY = beyond, highX = 0, highY = 0;
  for (const auto& cell : map.listMapItemData) {
    if (!IsBoardCell(*cell)) continue;
    std::tie(lowX, highX) = std::pair(std::min(lowX, cell->excelData.posx), std::max(highX, cell->excelData.posx));
    std::tie(lowY, highY) = std::pair(std::min(lowY, cell->excelData.posy), std::max(highY, cell->excelData.posy));
  }
  // Without a board cell the lows are still 99 and the highs 0; this brings the middle to 0, 0.
  lowX = std::min(lowX, highX);
  lowY = std::min(lowY, highY);
  // A half goes to the even number here but up in the next line: for cells from 0 to 5 the middle
  // is 2 in x and 3 in y.
  nMapOffsetX = lowX + static_cast<std::int32_t>(std::nearbyint((highX - lowX) * 0.5));
  nMapOffsetY = lowY + (highY - lowY + 1) / 2;
  MakeRangeMap();
}

void KxGameScreen_GuildPVP_Defense::MakeRangeMap() {
  uiStageMap->DestroyChildren();
  uiTargetPlayer->DestroyChildren();
  dicMapSlotNumber.Clear();
  for (const auto& cell : gameStageItem->listMapItemData) {
    if (!IsBoardCell(*cell)) continue;
    const stMaskTile tile{cell->excelData.posx, cell->excelData.posy, cell->slotnumber};
    const bool defends = cell->mapObjType == eMapObjType::enemy;
    CreateMapRange(uiStageMap,
                   cell->excelData.tiletype == holeTile ? holeTemplate
                   : defends                            ? defenderTemplate
                                                        : tileTemplate,
                   tile);
    if (defends) dicMapSlotNumber.Add(tile.slotnumber, tile);
    if (cell->mapObjType == eMapObjType::player) CreateMapRange(uiTargetPlayer, attackerTemplate, tile);
  }
  ShowMapRange();
}

Vec2 KxGameScreen_GuildPVP_Defense::GetMapPoint(const stMaskTile& tile) const {
  constexpr float width = 30, height = 26;
  const std::int32_t dx = tile.nX - nMapOffsetX, dy = tile.nY - nMapOffsetY;
  // Odd rows, counted from the middle row, are shifted by half a tile. With the middle at 4, 3 the
  // tile 5, 4 lies at 45, 26. Neighbours in adjoining rows are 15 across and 26 up, thus about 30
  // apart, like those within a row.
  return {(static_cast<float>(dx) + ((dy & 1) != 0 ? 0.5f : 0)) * width, static_cast<float>(dy) * height};
}

Object* KxGameScreen_GuildPVP_Defense::CreateMapRange(Object* parent, const Object* tileLook, const stMaskTile& tile) {
  Object* made = AddChild(parent, tileLook);
  made->SetAnchoredPosition(GetMapPoint(tile));
  made->SetActive(true);
  return made;
}

bool KxGameScreen_GuildPVP_Defense::IsOffered(std::int32_t slotnumber) const {
  constexpr std::int32_t lastHeroTile = 9;
  // Heroes may stand on tiles 1 to 9 only, towers on higher ones too: a free tile 10 is offered to
  // a tower but not to a hero.
  if (!mapAddheroData || slotnumber < 1 || (slotnumber > lastHeroTile && mapAddheroData->typeHeroTower == 0))
    return false;
  const auto standsThere = [slotnumber](const stGuildPVPDeck& place) {
    // An empty place can still carry a tile number from the saved deck, hence the test for the
    // unit.
    return place.Unit() && place.slotHeroPos == slotnumber;
  };
  return std::ranges::none_of(listChoiceHero, standsThere) && std::ranges::none_of(listChoiceTower, standsThere);
}

void KxGameScreen_GuildPVP_Defense::ShowMapRange() {
  isUpdate = true;
  // Without a pending card IsOffered refuses each tile, so the call then just removes the old
  // marks.
  uiTargetEnemy->DestroyChildren();
  for (const auto& [slotnumber, tile] : dicMapSlotNumber) {
    if (!IsOffered(slotnumber)) continue;
    Object* mark = CreateMapRange(uiTargetEnemy, highlightTemplate, tile);
    mark->SetName(Format("Tile_{0}", slotnumber));
    mark->Get<Button>()->onClick.Add(this, [this, slotnumber] { OnClickRangeMap(slotnumber); });
  }
}

void KxGameScreen_GuildPVP_Defense::OnClickRangeMap(std::int32_t slotnumber) {
  if (!isSelectHeroDeck || !IsOffered(slotnumber)) return;
  std::vector<stGuildPVPDeck>& places = PlacesFor(*mapAddheroData);
  // Goes by the HSN alone: a place that has a unit but no tile is taken.
  const auto free = std::ranges::find_if(places, [](const stGuildPVPDeck& place) { return place.slotHeroHSN < 1; });
  if (free == places.end()) return ClearAddheroData();
  // The pending card is emptied in the same step, so ShowMapRange below removes the marks and a
  // later ClearAddheroData doesn't unchoose the card just placed.
  free->SetDeckCard(slotnumber, std::exchange(mapAddheroData, nullptr));
  Sound::Play(CountFilled(places) < std::ssize(places) ? "QUEUE_slot_add" : "QUEUE_slot_full");
  ListOf(*free->Unit()).updateHeroList();
  ShowMapRange();
}

void KxGameScreen_GuildPVP_Defense::ClearAddheroData() {
  if (const auto pending = std::exchange(mapAddheroData, nullptr)) Unchoose(*pending);
  ShowMapRange();
}

void KxGameScreen_GuildPVP_Defense::ShowObjectDeck() {
  constexpr float towerScale = 0.75f;
  for (const stGuildPVPDeck& place : listChoiceHero) CreateDeckObject(place, 1);
  for (const stGuildPVPDeck& place : listChoiceTower) CreateDeckObject(place, towerScale);
  // Those in front cover those behind.
  std::vector<Object*> models = model_Panel->Children();
  // Highest first, as each becomes the last sibling in turn: of models at heights 52, 0 and -26,
  // the one at -26 ends up last and covers the others.
  std::ranges::sort(models, std::greater(), [](const Object* model) { return model->AnchoredPosition().y; });
  for (Object* model : models) model->SetAsLastSibling();
}

void KxGameScreen_GuildPVP_Defense::CreateDeckObject(const stGuildPVPDeck& place, float fScale) {
  const stMaskTile* tile = place.IsFilled() ? dicMapSlotNumber.Find(place.slotHeroPos) : nullptr;
  const bool stands = tile && place.Unit()->heroBaseData;
  place.modelSlot->SetTemplate(stands ? place.Unit()->GetHeroPrefab() : nullptr);
  if (!stands) return;
  place.modelSlot->object->SetLocalScale(place.Unit()->heroBaseData->excelData.heroscale * fScale);
  // The models hang under model_Panel, not under uiStageMap, so the map's scale is applied by
  // hand: at a scale of 1.2, the point 45, 26 becomes 54, 31.2.
  place.modelSlot->object->SetAnchoredPosition(GetMapPoint(*tile) * uiStageMap->LocalScale().x);
}
