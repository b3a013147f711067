// The parts of a raid's boss: where they stand, and how they show their wear.
#include <algorithm>

#include "battle/flow/teams/TeamBuilder.h"
#include "battle/model/BattleView.h"
#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/hero/DataHero_TargetRange.h"
#include "data/quest/QuestCategory.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataRaid_RaidBoss_Config.h"
#include "engine/drawing/Rendering.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "ui/UiSetters.h"

namespace {
constexpr std::int32_t brokenPart = 3;  // the last of the four states

double RaidTuning(std::string_view key) {
  const GameManager* const battle = GameManager::GetInstance();
  return DataRaid_RaidBoss_Config::Instance()->GetResource(key, battle ? battle->m_nBossRaidWeekStage : 0);
}

// Counts the thresholds that health has not stayed above, and expects them in falling order, since
// the first one exceeded ends the count. Were they 0.75, 0.5 and 0.25, a health of 0.6 would give
// 1 and 0.2 would give 3. Health equal to a threshold counts as worn.
std::int32_t WearOf(float health) {
  std::int32_t wear = 0;
  for (const char* const above : {"parthp_status_1", "parthp_status_2", "parthp_status_3"}) {
    if (static_cast<double>(health) > RaidTuning(above)) break;
    ++wear;
  }
  return wear;
}

void AddPart(PlayerManager& units, PlayerBase& boss, stTargetOffset offset, std::int32_t slot, bool isWeak) {
  constexpr std::int32_t serial = 1000, unnamed = 9999;
  const TeamBuilder teams(units);
  // A part's row is found by counting on from the boss's own: for a boss 500 the ordinary parts
  // use 501 and the weak one 502.
  const auto row = DataHero_HeroBase::Instance()->GetResource(boss.m_sHeroData->HeroID + (isWeak ? 2 : 1));
  if (!row) return TeamBuilder::Warn("PlayerManager", "#21 no data heroIndex", unnamed);
  const Ptr<HeroData> hero = TeamBuilder::NewMonster(*row, serial, boss.m_sHeroData->Level);
  const Object* const model = TeamBuilder::ModelOf(*hero, *row, "PlayerManager");
  Hex* const tile = teams.board.GetOffsetHex(boss.m_sCurHex, offset.drawOffsetX, offset.drawOffsetY);
  // A part whose offset falls off the board is left out, and the boss simply has one fewer.
  if (!model || !tile) return;

  HeroUnitData placement;
  placement.nUnitLevel = hero->Level;
  PlayerBase* const part = teams.Instantiate(model, tile);
  part->SetDummyHexOffset(offset.drawOffsetX, offset.drawOffsetY);
  part->SetInitDummyValue(hero, false, slot, &boss, nullptr, &placement, isWeak);
  part->SetPos(tile->object->Position(), false, true);
  units.m_lPlayers.emplace_back(part);
}

void AnnounceMending(PlayerBase& part, std::int32_t before, float delay) {
  constexpr std::int32_t mended = 93623, restored = 93624;
  // Restored means from broken to full health in one step. Any smaller gain is announced as
  // mended, with a fixed 1 in place of the delay.
  const bool isWhole = before == brokenPart && part.GetPartHPRatio(true) >= 1;
  View().drawIngameText(isWhole ? delay : 1, part.m_sCurHex->object->Position(),
                        ResManagerMessage::GetMsg(isWhole ? restored : mended),
                        IngameTextType::BOSS_DUMMY_BUFF_HEAL_TEXT);
  if (const Ref<SkillEffectManager> effects = SkillEffectManager::GetInstance())
    part.Start(
        effects->DelaySummonSkillEffect(std::max(0.2f, delay - 0.5f), Format("hexguard{0}", before), part.m_sCurHex));
}

void AnnounceWear(PlayerBase& part, std::int32_t wear) {
  constexpr std::int32_t cracked = 93625, broken = 93626;
  View().drawIngameText(1, part.m_sCurHex->object->Position(),
                        ResManagerMessage::GetMsg(wear == brokenPart ? broken : cracked),
                        IngameTextType::BOSS_DUMMY_DEBUFF_DAMAGE_TEXT);
  if (const Ref<SkillEffectManager> effects = SkillEffectManager::GetInstance())
    effects->SummonSKillEffect(Format("hexbrake{0}", wear), part.m_sCurHex);
  GameManager* const battle = GameManager::GetInstance();
  // Just the last state counts for the quests. It is reported twice, once with the area mode and
  // once with the index of the area.
  if (wear != brokenPart || !battle) return;
  constexpr auto quest = _tagQUESTCATEGORY::BOSSRAID_PART_DISTRUCTION;
  battle->GetBattleQuestData(quest, static_cast<std::int32_t>(battle->m_eAreaModeType));
  battle->GetBattleQuestData(quest, 0, battle->m_sBattleResultData->nAreaIndex);
}
}  // namespace

// --- Where they stand

void PlayerManager::CreateBossRaidDummy(PlayerBase* sBoss) {
  constexpr std::int32_t footprintID = 10201, firstPartSlot = 100;
  const auto footprint = DataHero_TargetRange::Instance()->GetResource(footprintID, 0, 0);
  if (!footprint) return;
  const stTargetOffset weakPoint{ToInt(RaidTuning("weakpoint_x")), ToInt(RaidTuning("weakpoint_y"))};
  std::int32_t slot = firstPartSlot;
  // The zero offset is the boss's own tile and gets no part. Slots count up from 100 for the
  // offsets tried, so a part that couldn't be placed leaves a gap in the numbers.
  for (const stTargetOffset offset : footprint->listTargetOffset)
    if (offset != stTargetOffset{}) AddPart(*this, *sBoss, offset, slot++, offset == weakPoint);
}

void PlayerManager::UpdateBossRaidDummyHex(PlayerBase* sBoss) {
  for (const Ref<PlayerBase>& unit : m_lPlayers)
    if (unit->IsRaidPart()) unit->UpdateDummyHexOffset(sBoss);
}

void PlayerBase::SetDummyHexOffset(std::int32_t nOffSetX, std::int32_t nOffSetY) {
  m_nDummyOffSetX = nOffSetX;
  m_nDummyOffSetY = nOffSetY;
}

void PlayerBase::UpdateDummyHexOffset(const PlayerBase* sBoss) {
  Hex* const tile = MapManager::Instance->GetOffsetHex(sBoss->m_sCurHex, m_nDummyOffSetX, m_nDummyOffSetY);
  // Off the board the part keeps its former tile and position.
  if (!tile) return;
  // Both fields take the new tile, so the part isn't left with an earlier one that differs from
  // where it stands.
  m_sCurHex = m_sBeforeMoveHex = tile;
  SetPos(tile->object->Position(), false, true);
}

// True means that the boss can't stand on sBossHex, because this part's tile would be off the
// board, not walkable or taken by a unit.
bool PlayerBase::CheckDummyHex(const Hex* sBossHex) const {
  const Hex* const tile = MapManager::Instance->GetOffsetHex(sBossHex, m_nDummyOffSetX, m_nDummyOffSetY);
  return !tile || !tile->IsWalkable() || PlayerManager::Instance->FindPlayerNoCheckDummyByHexPos(tile, true);
}

// A tile where the boss's parts don't fit gets no neighbours, so a search for a path can't lead on
// through it. The tile it stands on is exempt, or the search could not leave its start.
HexList MapManager::GetRaidBossNeibhors(PlayerBase* sMovePlayer, Hex* pos) const {
  const bool isBlocked =
      sMovePlayer && sMovePlayer->IsRaidBoss() && sMovePlayer->m_sCurHex != pos && CheckAllDummyHexTile(pos);
  return isBlocked ? HexList() : GetNeibhors(sMovePlayer, pos);
}

// --- Their tiles

std::int32_t PlayerBase::GetPartTileStatusIndex() const {
  // Zero is also the state of an unworn part, so it doesn't tell whether the unit is a part at
  // all.
  return IsRaidPart() && PartTouchTile ? WearOf(GetPartHPRatio(true)) : 0;
}

void PlayerBase::ShowPartTile(bool bShow) {
  // No state has the index -1, so every tile is hidden when bShow is false. A part shows the one
  // tile of its wear, a wear of 2 the third in the list, while the boss shows them all.
  const std::int32_t wear = bShow && IsRaidPart() ? WearOf(GetHPRatio(true)) : -1;
  for (std::int32_t state = 0; const Ref<Object>& tile : lPartTileStatus)
    UtilFunction::SetUI_ActiveSelf(tile, state++ == wear || (bShow && IsRaidBoss()));
}

void PlayerBase::ShowTouchPartTile(bool bShow) {
  if (PartTouchTile) {
    PartTouchTile->SetActive(bShow);
    // Refreshed on hiding as well as on showing, so either can bring up the announcement of a
    // change in wear.
    UpdateShowTouchPartTileMeterial(1);
  }
  UtilFunction::SetUI_ActiveSelf(WeakPartTouchTile, bShow && m_sInstantHero->m_bWeakDummy);
}

// Returns true when a change was announced, which tells the turn's end that there is something to
// see.
bool PlayerBase::UpdateShowTouchPartTileMeterial(float nDelay) {
  if (!IsRaidPart() || !PartTouchTile) return false;
  // The new state is stored at once, so a change is announced a single time however often this is
  // called.
  const std::int32_t wear = GetPartTileStatusIndex(), before = std::exchange(PrevPartTouchIndex, wear);
  // The flag is taken down even if the wear is unchanged. The first call may set the material but
  // announces nothing, since the part has only just been drawn.
  const bool isFirst = std::exchange(bFirstDrawPartHexUI, false);
  if (wear == before) return false;
  if (PartTouchTileRanderer && wear < std::ssize(lPartTouchTileMaterial))
    PartTouchTileRanderer->SetSharedMaterials({lPartTouchTileMaterial[std::size_t(wear)]});
  if (isFirst) return false;
  // A lower state means less wear, so the part has gained health.
  if (wear < before)
    AnnounceMending(*this, before, nDelay);
  else
    AnnounceWear(*this, wear);
  return true;
}

void PlayerManager::AllShowPartTile(bool bShow) {
  for (const Ref<PlayerBase>& unit : m_lPlayers)
    if (unit->IsRaidBoss() || unit->IsRaidPart()) unit->ShowPartTile(bShow);
}

void PlayerManager::AllShowTouchPartTile(bool bShow) {
  for (const Ref<PlayerBase>& unit : m_lPlayers)
    if (unit->IsRaidBoss() || unit->IsRaidPart()) unit->ShowTouchPartTile(bShow);
}

bool PlayerManager::UpdateBossRaidDummyTurnEndSkill(float nDelay) {
  // The parts are copied out first, so the loops don't depend on m_lPlayers staying as it is while
  // the skills run.
  UnitList parts;
  std::ranges::copy_if(m_lPlayers, std::back_inserter(parts), [](const Ref<PlayerBase>& u) { return u->IsRaidPart(); });
  for (const Ref<PlayerBase>& part : parts)
    if (part->m_sInstantHero->GetPartHP() < 1) ++part->m_sInstantHero->m_ZeroPartHPAfterTurnCount;
  bool hasAnnounced = false;
  for (const Ref<PlayerBase>& part : parts) {
    TurnEndSkill(part);
    // The |= calls the update for each part. A short-circuiting || would leave the parts after the
    // first announcement with their old material.
    hasAnnounced |= part->UpdateShowTouchPartTileMeterial(nDelay);
  }
  return hasAnnounced;
}
