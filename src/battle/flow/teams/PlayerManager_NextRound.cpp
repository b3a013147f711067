// From a round that is won to the next one.
#include "battle/flow/session/ResultSteps.h"
#include "battle/flow/teams/TeamBuilder.h"
#include "battle/model/GameManager.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/model/TurnManager.h"
#include "battle/view/hud/rounds/UIObjectManager.h"
#include "battle/view/hud/units/UIUnitOverlayManager.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/InGameMapStage.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "data/resources/ResManagerMessage.h"
#include "net/session/Calendar.h"

namespace {
// Clears what belongs to the finished round while the old map is still there. The unit whose turn
// it was has to be updated before the pointer to it is dropped, and a dead one is left out.
void LeaveRound(PlayerManager& units, GameManager& battle) {
  battle.ChangeRoundResetReport();
  TurnManager::GetInstance()->DisibleIngameTip();
  UIUnitOverlayManager::GetInstance()->DisableUnitMessage();
  units.ChangeAllUnitGaugeChildLayer(false);
  if (units.m_sCurrentPlayer && !units.m_sCurrentPlayer->bDead) units.m_sCurrentPlayer->UpdateUsedMagicRemainTurn();
  units.m_sCurrentPlayer = nullptr;
  units.m_nCurTurnIndex = 0;
  OverlayManager::ClearSelectUnitIndicator();
  units.lEnemyTeamSkill.clear();
  // SecondRoundCreateHero adds this delay to its wait, so a value from the last round would hold
  // up the next.
  battle.m_nCreateBossAniDelay = 0;
}

void ShowNewMap(PlayerManager& units, InGameManager& scene) {
  const Ref<InGameCameraControl> camera = InGameCameraControl::GetInstance();
  scene.gameMapStage->MapStageSound(true);
  camera->CreateFrontBG();
  camera->UpdateCameraSetting(scene.StageMapId());
  UIObjectManager::GetInstance()->DrawMoodBG();
  units.InitAmbientLight();
}

void BringTeams(PlayerManager& units) {
  TeamBuilder teams(units);
  // The game has to point to the board of the new map before the teams are placed on it.
  teams.battle.m_MapManager = &teams.board;
  teams.SetClearCondition();
  PlayerManager::SpawnNumbers places{};
  std::vector<std::int32_t> drawn;
  PlayerManager::LoadRandomRespownPos(places, drawn);
  // Counts the heroes placed, not the units looked at. With a hero, an enemy and a hero in the
  // list, the heroes get places 0 and 1 with no gap.
  std::size_t placed = 0;
  for (const Ref<PlayerBase>& unit : units.m_lPlayers) {
    Hex* const tile =
        unit->m_bPlayerTeam ? teams.SpawnTileOrFirst(placed < places.size() ? places[placed] : 0) : nullptr;
    if (!tile) continue;
    unit->InitSecondStageValue(tile);
    ++placed;
  }
  // Emptied before the new monsters arrive, or the effects of the beaten team would pass to them.
  units.m_lEnemyteamCommonSystemEffect.clear();
  teams.AddMonsters(TeamBuilder::Monsters::LaterRound);
  teams.CloseEnemies();
}

void TellWhenGuildDungeonHasClosed(GameManager& battle) {
  constexpr std::int32_t hasClosed = 21983;
  // The flag is tested first and set below, so the tip is shown once, however many rounds follow
  // while it stays set.
  if (battle.m_bNoticeEndGuildDungeon || !UtilFunction::CheckEndGuildDungeon(battle.StageIndex())) return;
  battle.m_bNoticeEndGuildDungeon = true;
  TurnManager::GetInstance()->DrawIngameTip(ResManagerMessage::GetMsg(hasClosed), Colors::white);
}
}  // namespace

// Runs over many frames: clear the old round, cover the screen, wait for deaths and for the new
// map, place the teams, then hand over to the turns. A step moved across a wait may meet the wrong
// map.
Routine PlayerManager::SecondRoundCreateHero() {
  constexpr float nDealy = 1;
  const Ref<GameManager> battle = GameManager::GetInstance();
  const Ref<InGameManager> scene = InGameManager::Instance();
  const bool isGuildDungeon = battle->m_eAreaModeType == AreaModeType::GuildDungeon;
  LeaveRound(*this, *battle);
  co_await Seconds(nDealy);
  Start(UIObjectManager::GetInstance()->CreateRoundBG(nDealy));
  co_await Seconds(nDealy);
  if (IsDeathUnderWay()) co_await AwaitDeaths();  // nobody may still lie on a tile of the old map

  scene->gameMapStage->FindMapStage(true);
  while (!scene->IsMapStageLoad()) co_await NextFrame();
  if (!MapManager::Instance) co_return ResultSteps::LeaveUnplayable();  // the reader of the map has told why
  ShowNewMap(*this, *scene);
  BringTeams(*this);
  // The delay was zeroed in LeaveRound, so whatever it holds now was set since then. With a delay
  // of 2, a guild dungeon waits 6.8 seconds and other modes 5.2.
  co_await Seconds(battle->m_nCreateBossAniDelay + (isGuildDungeon ? 4.8f : 3.2f));

  // Takes back what LeaveRound did to the gauges.
  ChangeAllUnitGaugeChildLayer(true);
  UIUnitOverlayManager::GetInstance()->OnGameStart(false);
  MapManager::Instance->ResetHexState();
  MapManager::Instance->ResetHexAttackState();
  battle->m_bGameOver = false;
  battle->SetGamePlayStatus(GamePlayStutas::Play);
  m_bDrawIngameTip = false;
  // Comes after the tiles are reset and the status is back to Play, so the first turn starts from
  // a clean board.
  TurnOver(true);
  if (isGuildDungeon) TellWhenGuildDungeonHasClosed(*battle);
}
