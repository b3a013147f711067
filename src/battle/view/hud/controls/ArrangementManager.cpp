/*
 * Runs the phase before a battle in which the player places his heroes. StartArrangement shows the
 * panels, freezes the enemies and starts a countdown; either the countdown or the start button
 * leads to FinishArrangement, which undoes this and hands over to GameManager. arranging_ lets
 * that ending through once. StopArrangeMode and RestartArrangeMode only pause and resume the
 * display and leave arranging_ alone. At the end the chosen places are written to the deck that
 * fits the mode.
 */
#include "battle/view/hud/controls/ArrangementManager.h"

#include <algorithm>

#include "battle/model/GameManager.h"
#include "battle/model/Hex.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/hud/units/HudPlacement.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "cards/hero/SlotHeroCard.h"
#include "core/log/Log.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "engine/base/Clock.h"
#include "engine/device/Input.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroShowData.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(ArrangementManager);

namespace {
// Called with true and later with false, so that the enemies get back their colour, animation and
// particles together.
void FreezeEnemies(bool frozen) {
  PlayerManager* units = PlayerManager::GetInstance();
  units->SetEnemyTeamGrayColor(frozen);
  units->SetActiveEnemyTeamAni(!frozen);
  units->SetActiveEnemyTeamParticleSystem(!frozen);
}

void SaveGuildWarPlaces() {
  const auto deck = NetworkModule::UserData::sMyGuildPVPUserData->mGuildPVPDeckData->GetData(DeckKey::warAttack);
  // All places are emptied first, so a hero without a unit on a numbered tile keeps none from an
  // earlier battle.
  deck->aSlotHeroPos = {};
  for (const PlayerBase* unit : PlayerManager::GetAllUnit()) {
    if (!unit || !unit->m_bPlayerTeam || unit->m_bTowerHero) continue;
    const std::int32_t place = MapManager::GetInstance()->GetSlotNum(unit->m_sCurHex);
    // Deck entries are matched by m_nHSN, so a unit's place lands at its hero's index in the deck,
    // whatever slot the unit started in.
    for (std::size_t i = 0; i < deck->aSlotHeroHSN.size(); ++i)
      if (place != MapManager::NULL_SLOT_NUM && deck->aSlotHeroHSN[i] == unit->m_nHSN) deck->aSlotHeroPos[i] = place;
  }
}

void SaveDeckPlaces(std::int32_t stageIndex) {
  OrderedMap<std::int32_t, std::int32_t> places;
  PlayerManager::SpawnNumbers tiles{};
  for (const PlayerBase* unit : PlayerManager::GetAllUnit()) {
    if (!unit || !unit->m_bPlayerTeam || !unit->m_sCurHex) continue;
    places.Set(unit->m_nInitSlot, unit->m_sCurHex->m_nRespownNumber);
    // The cast turns a negative slot into a huge number, so this one comparison rejects both ends.
    // Such a slot is still kept in places.
    if (const auto slot = std::size_t(unit->m_nInitSlot); slot < tiles.size())
      tiles[slot] = unit->m_sCurHex->m_nRespownNumber;
  }
  using NetworkModule::UserData;
  DeckDatas& decks = *UserData::sCharacterData->mStageDeckData;
  const Ptr<DeckData> deck = decks.GetDataByStageIndex(stageIndex);
  // The same places go to the stage's deck, to the deck of the last battle and to PlayerManager;
  // the three must agree.
  deck->SetSlotOrders(places);
  decks.SetDataByStageIndex(stageIndex, *deck);
  UserData::sLastBattleData->sLastDeckData->SetSlotOrders(places);
  PlayerManager::KeepRespownPos(tiles);
}
}  // namespace

void ArrangementManager::Describe(Fields& f) {
  FIELDS(f, m_rfUIPanels, m_rfCounter, m_countIcon, m_autoIcon);
  FIELDS(f, m_rfHeroInfo, m_slotHeroCard, m_heroName, m_heroElenemt, m_heroClass);
  CALLS(f, OnClickBattleStart, OnClickAutoBattle);
}

void ArrangementManager::OnCreate() {
  instance = this;
  m_autoIcon->SetActive(NetworkModule::UserData::m_bSaveIngameAuto);
}

Ref<ArrangementManager> ArrangementManager::GetInstance() {
  // The search covers calls that come before OnCreate has set instance. The result can still be
  // empty after the error is logged.
  if (!instance) instance = FindInScenes<ArrangementManager>();
  if (!instance) UtilFunction::LogError("*** Error One active ArrangementManager is needed in the scene.");
  return instance;
}

// --- The phase

void ArrangementManager::StartArrangement() {
  // FinishArrangement does nothing unless this is set.
  arranging_ = true;
  RestartArrangeMode();
  FreezeEnemies(true);
  if (InGameCameraControl* camera = InGameCameraControl::GetInstance())
    camera->InGameHeroArrangeStart(InGameManager::Instance()->StageMapId());
  coArrangeTimer = Start(RunArrangeTimer());
}

void ArrangementManager::FinishArrangement() {
  // The flag is cleared even when the battle is already over, so a later call cannot start it
  // either.
  if (!std::exchange(arranging_, false) || GameManager::GetInstance()->m_bGameOver) return;  // given up meanwhile
  if (InGameCameraControl* camera = InGameCameraControl::GetInstance())
    camera->InGameHeroArrangeEnd(InGameManager::Instance()->StageMapId());
  FreezeEnemies(false);
  if (SkillEffectManager* effects = SkillEffectManager::GetInstance())
    effects->showAutoTargetEffect(false, false, nullptr);
  MapManager::GetInstance()->ClearArrangementHex();
  ShowArrangeUI(false);
  GameManager::GetInstance()->FinishArrangement();
  SaveSlotOrder();
}

void ArrangementManager::SaveSlotOrder() {
  const GameManager* game = GameManager::GetInstance();
  // Guild war decks keep places by hero, the others by starting slot.
  if (game->m_eAreaModeType == AreaModeType::Guild_PVP_Dungeon)
    SaveGuildWarPlaces();
  else
    SaveDeckPlaces(game->StageIndex());
}

void ArrangementManager::StopArrangeMode() {
  // The countdown is ended, not paused: RestartArrangeMode does not start it again, and the player
  // then has to press the start button.
  StopArrangeTimer();
  ShowArrangeUI(false);
  MapManager::GetInstance()->ClearSelectedRespawnSlot();
  MapManager::GetInstance()->ClearArrangementHex();
}

void ArrangementManager::RestartArrangeMode() {
  ShowArrangeUI(true);
  ShowHeroInfoUI(false);
  m_autoIcon->SetActive(NetworkModule::UserData::m_bSaveIngameAuto);
  MapManager::GetInstance()->ShowArrangementUnit();
}

// --- The countdown

Routine ArrangementManager::RunArrangeTimer() {
  constexpr double seconds = 6;
  constexpr float redraw = 0.5f;
  ShowArrangeTimerUI(true);
  // The end is fixed in real time, so neither the game speed nor late redraws make the phase
  // longer. The number is worked out anew every half second.
  for (const double end = Clock::RealTime() + seconds; Clock::RealTime() <= end;) {
    const std::int32_t left = ToInt(end - Clock::RealTime());
    UtilFunction::SetUI_ImageEnabled(m_countIcon, ResManager::GetResSprite(AutomaticSpriteName(left)));
    co_await Seconds(redraw);
  }
  co_await NextFrame();
  ShowArrangeTimerUI(false);
  FinishArrangement();
}

void ArrangementManager::OnFrame() {
  // The first touch shows that the player is there, so the battle no longer starts by itself.
  if (coArrangeTimer.Running() && (!Input::Touches().empty() || Input::PointerDown() || Input::PointerUp()))
    StopArrangeTimer();
}

void ArrangementManager::StopArrangeTimer() {
  coArrangeTimer.Stop();
  // A stopped routine does not reach its own call that hides the counter.
  ShowArrangeTimerUI(false);
}

std::string ArrangementManager::AutomaticSpriteName(std::int32_t n) {
  // Pictures are asked for from 1 to 5 only: 6 seconds left show the 5, and 0 shows the 1.
  return "bg_automatic_nb_" + std::to_string(std::clamp(n, 1, 5));
}

// --- The panels

void ArrangementManager::OnClickBattleStart() {
  // Stopped first, or the countdown would go on beside the battle and its counter would stay on
  // screen.
  StopArrangeTimer();
  FinishArrangement();
}

void ArrangementManager::OnClickAutoBattle() {
  InGameOptionManager* options = InGameOptionManager::GetInstance();
  if (!options) return;
  bool& isAuto = NetworkModule::UserData::m_bSaveIngameAuto;
  // The flip goes through the reference into the saved setting, and must come before
  // ReloadAutoInfo, which reads it from there.
  isAuto = !isAuto;
  options->ReloadAutoInfo(true);
  m_autoIcon->SetActive(isAuto);
}

void ArrangementManager::OnSelectHex(Hex* hex) {
  // Only the present tile counts, so a unit that has moved away is not shown. An enemy, an empty
  // tile or no tile closes the panel.
  PlayerBase* unit = PlayerManager::GetInstance()->FindPlayerByHexPos(hex, true);
  const bool isOurs = unit && unit->m_bPlayerTeam;
  ShowHeroInfoUI(isOurs);
  if (isOurs) UpdateHeroInfoUI(unit);
}

void ArrangementManager::UpdateHeroInfoUI(PlayerBase* selectUnit) {
  const auto hero = DataHero_HeroBase::Instance()->GetResource(selectUnit->m_sInstantHero->m_nHeroID);
  // For an unknown hero the panel keeps what it showed before.
  if (!hero) return;
  m_heroName->SetText(hero->excelData.name);
  Hud::ShowClassAndElement(*hero, m_heroClass, m_heroElenemt);
  m_slotHeroCard->SetCardData(Make<HeroShowData>(selectUnit->m_sHeroData), false);
}

void ArrangementManager::ShowArrangeUI(bool bShow) { m_rfUIPanels->SetActive(bShow); }
void ArrangementManager::ShowHeroInfoUI(bool bShow) { m_rfHeroInfo->SetActive(bShow); }
void ArrangementManager::ShowArrangeTimerUI(bool bShow) { m_rfCounter->SetActive(bShow); }
