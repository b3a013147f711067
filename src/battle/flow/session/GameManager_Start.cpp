// From the loaded scene to the first turn.
#include <algorithm>

#include "battle/flow/session/ResultSteps.h"
#include "battle/model/GameManager.h"
#include "battle/model/InstantHero.h"
#include "battle/model/ItemData_StageItem.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/model/TurnManager.h"
#include "battle/view/hud/controls/ArrangementManager.h"
#include "battle/view/hud/controls/InGameOptionManager.h"
#include "battle/view/hud/rounds/MissionManager.h"
#include "battle/view/hud/rounds/UIObjectManager.h"
#include "battle/view/hud/turns/HeroScoreManager.h"
#include "battle/view/hud/units/UIUnitOverlayManager.h"
#include "battle/view/scene/InGameCamera.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/InGameMapStage.h"
#include "battle/view/scene/effects/OverlayManager.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "battle/view/scene/terrain/InGameMapHurdle.h"
#include "core/Helpers.h"
#include "core/JsonHelper.h"
#include "core/log/Log.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Story.h"
#include "data/hero/DataHero_Phase.h"
#include "data/hero/DataHero_SkillBase.h"
#include "data/resources/ResManager.h"
#include "data/resources/UIScreenSprite.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataTheme_MapTheme.h"
#include "engine/base/Clock.h"
#include "engine/drawing/Rendering.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "net/records/BattleReport.h"
#include "net/records/GuildDungeon.h"
#include "net/records/StageProgress.h"
#include "net/records/Values.h"
#include "net/requests/GuildDungeon.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/NetworkManager.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

// Takes a battle from the loaded scene to its first turn. Init_LoadResource waits for the map,
// reads the stage, creates the teams and, for a raid, waits out the boss's intro. EndIntroCutscene
// then restores the saved options and may tell an opening story before CallStartGame chooses
// between arranging the heroes and starting at once. Both routes show a round banner and meet in
// StartGame. The waits are coroutines, so the player can give up in between, and m_bGameOver is
// checked again after them. The stage has to be read before the teams are created, since the mode
// decides how that is done.
constexpr EnumName<StageGameSpeedType> speedNames[] = {{"SPEED_1", StageGameSpeedType::SPEED_1},
                                                       {"SPEED_2", StageGameSpeedType::SPEED_2},
                                                       {"SPEED_3", StageGameSpeedType::SPEED_3}};
// The argument merely picks the overload by its type; its value is not used.
static std::span<const EnumName<StageGameSpeedType>> EnumNames(StageGameSpeedType) { return speedNames; }

// The option is saved as text through ToName and read back through ToEnum, so a setting already
// stored on a device holds one of these names.
constexpr EnumName<StageGameCameraMovingType> cameraNames[] = {
    {"None", StageGameCameraMovingType::None},
    {"Only_CutScene", StageGameCameraMovingType::Only_CutScene},
    {"All_Moving", StageGameCameraMovingType::All_Moving}};
static std::span<const EnumName<StageGameCameraMovingType>> EnumNames(StageGameCameraMovingType) { return cameraNames; }

namespace {
constexpr const char *speedKey = "Ingame_Speed", *cameraKey = "Ingame_CameraMoving";
// Seconds between showing the interface and the round banner.
constexpr float beforeBanner = 0.5f;

void ShowTileMarks(bool show) { UtilFunction::SetUI_ActiveSelf(OverlayManager::GetInstance(), show); }

// Uses the option bar without a test, so it may be called only while the bar exists.
void ShowPlayButtons(bool show) {
  const Ref<InGameOptionManager> bar = InGameOptionManager::GetInstance();
  for (const Ref<Object>& button : {bar->m_sAutoBtn, bar->m_sSpeedBtn, bar->m_sCameraBtn})
    UtilFunction::SetUI_ActiveSelf(button, show);
}

// The pointer to member says which image of the bar to change, so the speed and camera buttons
// share this code. A missing bar or image is skipped.
void ShowOnButton(Ref<Image> InGameOptionManager::* button, const char* sprite) {
  const Ref<InGameOptionManager> bar = InGameOptionManager::GetInstance();
  if (bar && (*bar).*button) ((*bar).*button)->SetSprite(ResManager::GetResSprite(sprite));
}

void ShowTurnsLeft(std::int32_t turns) {
  UtilFunction::SetUI_ActiveSelf(TurnManager::GetInstance(), true);
  TurnManager::GetInstance()->SetRemainTurn(turns);
}

// Guild dungeon areas are numbered from 80000, and the remainder is the key of the day's data:
// area 80003 looks up 3. Without data for it the run begins at round 1.
std::int32_t FirstGuildDungeonRound(std::int32_t area) {
  constexpr std::int32_t guildAreas = 80000;
  const Ptr<GuildDungeonData> day = NetworkModule::UserData::mMyGuildDungeonDatas->GetData(area - guildAreas);
  return day ? Net::FirstRoundOfRun(PreLocalStatus::g_SelectStageInfo.nRID, *day) : 1;
}

// Finds the board inside the loaded map. The result is null if the map has no stage item or its
// hurdle is of another type, and the loader then leaves the battle. The pointer is not owned by
// the caller.
MapManager* BoardOf(const InGameMapStage& stage) {
  const auto* hurdle =
      stage.gameStageItem ? dynamic_cast<InGameMapHurdle*>(stage.gameStageItem->mapStageHurdle.Get()) : nullptr;
  return hurdle ? hurdle->mapManager.Get() : nullptr;
}
}  // namespace

// The handlers are registered before loading starts, so they are in place whenever a result
// arrives.
void GameManager::OnFirstFrame() {
  InitPacketHandler();
  Start(Init_LoadResource());
}

void GameManager::InitPacketHandler() {
  if (!NetworkManager::Instance()) return;
  const auto answer = [this](PacketProtocol::EINTERCLIENT id, void (GameManager::*handler)(InPacket&)) {
    // The handler stays registered independently of this object, so it holds a Ref and tests it at
    // each packet instead of capturing the bare pointer.
    Net::AddPacketHandler(id, [self = Ref<GameManager>(this), handler](InPacket& packet) {
      if (self) ((*self).*handler)(packet);
    });
  };
  answer(PacketProtocol::IC_ExploreStageResult, &GameManager::OnResponseStageResult);
  answer(PacketProtocol::IC_Arena_Result, &GameManager::OnResponseArenaResult);
  answer(PacketProtocol::IC_GuildDungeonResult, &GameManager::OnResponseGuildDungeonResult);
  answer(PacketProtocol::IC_GuildPVP_Result, &GameManager::OnResponseGuildPVPResult);
  answer(PacketProtocol::IC_BossRaid_Result, &GameManager::OnResponseBossRaidResult);
}

// Loads in an order that later steps depend on: map, camera, stage data, board, teams, and then
// what needs the teams. It runs as a routine, because the map and the raid intro take more than
// one frame.
Routine GameManager::Init_LoadResource() {
  using NetworkModule::UserData;
  constexpr std::int32_t endsTutorials = 100104;
  UtilFunction::LogTrace(this, "#1");
  const Ref<InGameManager> scene = InGameManager::Instance();
  // The black background hides the unfinished scene until CallStartGame removes it.
  scene->EnableBlackBG(true);
  while (!scene->IsMapStageLoad() || PreLocalStatus::g_SelectStageInfo.bGameLoadingTip) co_await EndOfFrame();

  const Ref<InGameCameraControl> camera = InGameCameraControl::GetInstance();
  scene->gameMapStage->MapStageSound(true);
  camera->UpdateCameraSetting(scene->StageMapId());
  UtilFunction::LogTrace(this, "#2");

  // Sets the area mode, which CreateTeams switches on and the raid check at the end reads.
  ReadStage();
  TurnManager::GetInstance()->InitTurnUI();
  UIObjectManager::GetInstance()->SetObjectActive(false);
  ShowTileMarks(false);
  m_MapManager = BoardOf(*scene->gameMapStage);
  m_PlayerManager = scene->playerManager;
  if (!StageRow() || scene->StageMapId() < 1)  // a map that is named but can't be read was told by its reader
    UtilFunction::LogError(
        Format("*** Error GameManager::Init_LoadResource() no stage or no map, nStageIndex={0}", StageIndex()));
  // Without a stage row or a board there is nothing to fight on, so the battle is left before
  // teams are created. A map number below 1 is logged above but doesn't end the battle by itself.
  if (!StageRow() || !m_MapManager) co_return ResultSteps::LeaveUnplayable();

  // Greater than 0 only for a raid whose intro is really played; it is the time to wait further
  // down.
  const float introSeconds = CreateTeams();
  m_sBattleReportData->LoadHeroList(m_PlayerManager->m_lPlayers);
  camera->InitTargetMoveCamera();
  // Any grade for this stage, whatever its stars, turns the tutorial tips off.
  if (UserData::dStageClearGrades->GetData(endsTutorials)) m_mIngameTutorialTipNoCheck = true;
  m_mIngameTutorialCompleteIndex.Clear();
  camera->CreateFrontBG();
  SkillEffectManager::GetInstance()->PreLoadSkillEffect();
  m_PlayerManager->InitAmbientLight();
  // Loading and the raid intro run at normal speed; the player's own speed is applied once the
  // intro has ended.
  Clock::SetTimeScale(1);
  // Goes through the units in the player manager, so it has to follow CreateTeams.
  ChangeEnvTheme();
  for (const char* step : {"#4-1, Camera Start", "#4-3, Camera End", "#5, StartGame"})
    UtilFunction::LogTrace(this, step);

  // If nothing usable is saved, the speed is SPEED_1. The value goes to the user data as well,
  // because CallStartGame reads it from there.
  m_eGameSpeed = UserData::m_eSaveIngameSpeed =
      UtilFunction::ToEnum(UtilFunction::LoadLocalValue(speedKey, ""), StageGameSpeedType::SPEED_1);
  // Other modes have no intro to wait for and carry on in the same step.
  if (m_eAreaModeType != AreaModeType::BossRaidDungeon) co_return EndIntroCutscene();

  const bool hasIntro = introSeconds > 0;
  co_await Seconds(introSeconds);
  // If the intro was already ended by another call during the wait, this one returns at once.
  EndIntroCutscene();
  if (!hasIntro) scene->gameInCamera->ChangeChapter();  // else the intro's end starts the music
}

// Copies what the battle needs from the stage and area rows into members. Missing rows leave the
// members as they were; the loader deals with a missing stage afterwards.
void GameManager::ReadStage() {
  const auto stage = StageRow();
  if (stage) m_nTurn = stage->excelData.turn;
  m_nStageTotalMonsterCount = UtilFunction::GetStageTotalMonsterCount(StageIndex());
  if (const auto area = AreaRow()) {
    m_eAreaModeType = area->eAreaModeType;
    m_nRanged_hero_surrender = area->excelData.ranged_hero_surrender;
  }
  if (m_eAreaModeType != AreaModeType::GuildDungeon) return;
  // Keeps the starting round between 1 and the last one. A first round of 7 with 5 rounds gives
  // min(7, max(1, 5)) = 5, and with a last round of 0 it gives 1.
  m_nCurrentRoundStage = m_nPrevRoundStage =
      std::min(FirstGuildDungeonRound(stage->excelData.area), std::max(1, m_nLastRoundStage));
  m_nGuildRaidWeekReward = UtilFunction::GetGuildRaidWeekReward(NetworkModule::UserData::CSN);
}

// Creates the units in the way the mode asks for and returns how many seconds the intro takes.
// Only the raid case breaks out of the switch to work that out; the others return 0.
float GameManager::CreateTeams() {
  switch (m_eAreaModeType) {
    case AreaModeType::PVPDungeon: m_PlayerManager->ArenaCreateHero(); return 0;
    case AreaModeType::Guild_PVP_Dungeon: m_PlayerManager->GuildPVPreateHero(); return 0;
    case AreaModeType::TrainnigStage: m_PlayerManager->TraningCreateHero(); return 0;
    case AreaModeType::BossRaidDungeon: m_PlayerManager->BossRaidCreateHero(); break;
    default: m_PlayerManager->FirstRoundCreateHero(); return 0;
  }
  PlayerBase* const boss = m_PlayerManager->GetBossRaid();
  const auto phase = boss ? DataHero_Phase::Instance()->GetResource(boss->m_sInstantHero->m_nPhase_index) : nullptr;
  // The intro hangs on a chain: the boss, its phase, then the skill named there. A gap anywhere
  // leaves this null, and the raid starts without an intro.
  const auto intro =
      phase ? DataHero_SkillBase::Instance()->GetResource(phase->excelData.intro_cutscene_skillid) : nullptr;
  if (!intro || CheckRaidIntroSkipStatus()) return 0;
  m_PlayerManager->Start(m_PlayerManager->BossRaidIntroCutscene(boss, intro->excelData.id));
  // The cutscene begins after a dark lead-in, so the wait is that time plus the length given by
  // the skill. Without the first part the battle would start before the cutscene is over.
  return PlayerManager::darkBeforeIntro + intro->excelData.cutscene_delay;
}

// Moves on from loading to the story or the start. For a raid this is the end of the intro; the
// other modes pass through here too.
void GameManager::EndIntroCutscene() {
  using NetworkModule::UserData;
  // Lets the first call through and stops later ones. Otherwise a second call would clear the
  // quest data again and start the battle twice.
  if (std::exchange(m_bCallEndRaidBossIntro, true)) return;
  // The cutscene camera is the default when no usable setting is saved.
  m_eCameraMoving = UserData::m_eSaveIngameCameraMoving =
      UtilFunction::ToEnum(UtilFunction::LoadLocalValue(cameraKey, ""), StageGameCameraMovingType::Only_CutScene);
  UpdateIngameCameraMoving();
  UpdateGameSpeed();
  const Ref<InGameOptionManager> bar = InGameOptionManager::GetInstance();
  bar->UpdateHeroAuto(false);
  bar->UpdateRepeatBtn();
  bar->updateAutoTargetIcon();
  bar->UpdateActiveSettingBtn();
  m_dQuestDatas->Datas.Clear();

  const auto stage = StageRow();
  // Without a stage the battle is not started.
  if (!stage) return;
  const std::int32_t storyID = stage->excelData.story_in;
  const auto story = storyID > 0 ? DataMain_Story::Instance()->GetResource(storyID) : nullptr;
  // The opening story is told until the stage has a grade, so a lost battle tells it again and a
  // replay after a win goes straight to the start.
  if (story && !UserData::dStageClearGrades->GetData(StageIndex()) && RvSceneManager::Instance()) {
    // Starting is left to the story popup, so the battle waits until the story hands control back;
    // the branch below starts it directly. The Ref covers a manager that is gone by then.
    const Value::Callback told = [self = Ref<GameManager>(this)](const Value&) {
      if (self) self->CallStartGame();
    };
    Screens::PopUp(ResultSteps::storyPopup, Value::List{story->excelData.index, true, told, stage->excelData.Index});
  } else {
    CallStartGame();
  }
  UtilFunction::LogTrace(this, "#9");
}

// --- Options

void GameManager::UpdateGameSpeed() {
  const auto apply = [](float timeScale, const char* sprite) {
    Clock::SetTimeScale(timeScale);
    ShowOnButton(&InGameOptionManager::m_sGameSpeedBtn, sprite);
  };
  switch (m_eGameSpeed) {
    // The first step uses the battle's own default instead of a fixed factor.
    case StageGameSpeedType::SPEED_1: apply(m_nDefaultTimeScale, "i_x1"); break;
    // The factors are lower than the button suggests: at 1.75, ten seconds of battle take about
    // 5.7 real seconds, and at 2.1 about 4.8.
    case StageGameSpeedType::SPEED_2: apply(1.75f, "i_x2"); break;
    case StageGameSpeedType::SPEED_3: apply(2.1f, "i_x3"); break;
  }
  // Runs on every update, so the saved setting follows m_eGameSpeed without a separate step.
  UtilFunction::SaveLocalValue(speedKey, UtilFunction::ToName(m_eGameSpeed));
}

// Shows and saves the mode already in m_eCameraMoving, so the caller must set that first.
void GameManager::UpdateIngameCameraMoving() {
  const auto button = &InGameOptionManager::m_sGameCameraMovingBtn;
  switch (m_eCameraMoving) {
    case StageGameCameraMovingType::None: ShowOnButton(button, "be_bt_motion_off"); break;
    case StageGameCameraMovingType::Only_CutScene: ShowOnButton(button, "be_bt_motion"); break;
    case StageGameCameraMovingType::All_Moving: ShowOnButton(button, "be_bt_motion_on"); break;
  }
  UtilFunction::SaveLocalValue(cameraKey, UtilFunction::ToName(m_eCameraMoving));
}

// --- Banner, arrangement, start

void GameManager::CallStartGame() {
  // Read from the user data again, so a speed stored there while the story was open takes effect
  // now.
  m_eGameSpeed = NetworkModule::UserData::m_eSaveIngameSpeed;
  UpdateGameSpeed();
  InGameManager::Instance()->EnableBlackBG(false);
  m_PlayerManager->InitAmbientLight();
  // Either routine ends in StartGame, though the one with arrangement waits for FinishArrangement
  // on the way.
  Start(NeedArrangement() ? ShowArrangementStartUI() : ShowGameStartUI());
}

// How long to wait for the round banner. With a boss animation of 1 second it is 5.8 seconds in a
// guild dungeon, 2.5 in training and 3.8 elsewhere. Callers set the delay back to 0 after the
// wait, so it doesn't lengthen the next banner.
float GameManager::RoundBannerSeconds() const {
  switch (m_eAreaModeType) {
    case AreaModeType::GuildDungeon: return m_nCreateBossAniDelay + 4.8f;
    case AreaModeType::TrainnigStage: return m_nCreateBossAniDelay + 1.5f;
    default: return m_nCreateBossAniDelay + 2.8f;
  }
}

// First half of the route with arrangement. It ends by handing control to the player; the second
// half begins when FinishArrangement is called.
Routine GameManager::ShowArrangementStartUI() {
  UtilFunction::SetUI_ActiveSelf(UIObjectManager::GetInstance(), true);
  InGameOptionManager::GetInstance()->SetActiveInfoBtn(true);
  // Auto, speed and camera have no use while heroes are being placed. ShowArrangementEndUI brings
  // the buttons back.
  ShowPlayButtons(false);
  ShowTurnsLeft(m_nTurn);
  co_await Seconds(beforeBanner);
  UIObjectManager::GetInstance()->CreateRound(m_nCurrentRoundStage, m_nLastRoundStage);
  co_await Seconds(RoundBannerSeconds());
  m_nCreateBossAniDelay = 0;
  // Without this check the arrangement would open on a battle that is already over.
  if (m_bGameOver) co_return;  // given up meanwhile
  ShowTileMarks(true);
  SetGameReadyStatus(GameReadyStatus::Arrange);
  SetGamePlayStatus(GamePlayStutas::Arrange);
  ArrangementManager::GetInstance()->StartArrangement();
}

void GameManager::FinishArrangement() { Start(ShowArrangementEndUI()); }

// Second half, after the heroes have been placed. It shows the banner again, gives the play
// buttons back and starts one frame later.
Routine GameManager::ShowArrangementEndUI() {
  SetGameReadyStatus(GameReadyStatus::Complete);
  UIObjectManager::GetInstance()->CreateRound(m_nCurrentRoundStage, m_nLastRoundStage);
  co_await Seconds(RoundBannerSeconds());
  m_nCreateBossAniDelay = 0;
  ShowPlayButtons(true);
  co_await NextFrame();
  StartGame();
}

// The route without arrangement: a single banner, then the start. The arrangement interface is
// hidden first in case it is still visible.
Routine GameManager::ShowGameStartUI() {
  ArrangementManager::GetInstance()->ShowArrangeUI(false);
  UtilFunction::SetUI_ActiveSelf(UIObjectManager::GetInstance(), true);
  co_await Seconds(beforeBanner);
  UIObjectManager::GetInstance()->CreateRound(m_nCurrentRoundStage, m_nLastRoundStage);
  co_await Seconds(RoundBannerSeconds());
  m_nCreateBossAniDelay = 0;
  ShowTileMarks(true);
  StartGame();
}

// Where both routes meet. It opens play, then brings up the missions, the turn counter, the units
// and the scores.
void GameManager::StartGame() {
  if (m_bGameOver) return;  // given up while the banner stood
  const auto logStep = [this](const char* step) {
    UtilFunction::Log(" ---> DebugLoadTime, name=" + UtilFunction::LogComponentName(this) + ", StartGame() " + step);
  };
  // Already set on the route with arrangement; the direct route gets it here.
  SetGameReadyStatus(GameReadyStatus::Complete);
  SetGamePlayStatus(GamePlayStutas::Play);
  logStep("#1");
  // While a tutorial is running the flag is not raised here, although the status above already
  // says Play.
  if (!GetIngameTutorial()) m_bGameStart = true;
  ShowTileMarks(true);
  UtilFunction::SetUI_ActiveSelf(MissionManager::GetInstance(), true);
  MissionManager::GetInstance()->DrawUI();
  ShowTurnsLeft(m_nTurn);
  m_PlayerManager->StartGame();
  UIUnitOverlayManager::GetInstance()->OnGameStart(true);
  HeroScoreManager::GetInstance()->InitScoreUI();
  logStep("#9");
}

// --- Tips and looks

void GameManager::runDrawIngameTip() {
  const auto stage = StageRow();
  // The stage has texts for rounds 1 and 2; from round 3 on there is no tip.
  if (!stage || m_nCurrentRoundStage > 2) return;
  // Round 1 reads help_msg_text and round 2 help_msg_text2. An empty text shows nothing.
  const std::string& tip = m_nCurrentRoundStage == 1 ? stage->excelData.help_msg_text : stage->excelData.help_msg_text2;
  if (!tip.empty()) TurnManager::GetInstance()->DrawIngameTip(tip, Colors::white);
}

// Gives the units the surroundings of the map as a reflection texture. If the map has no theme, or
// its theme names no texture or one that can't be found, the units keep the look they have.
void GameManager::ChangeEnvTheme() {
  const ItemData_StageItem* map = InGameManager::Instance()->gameMapStage->gameStageItem;
  if (!UIScreenSprite::Instance() || !map || !map->tableMapTheme) return;
  const std::string& name = map->tableMapTheme->excelData.map_env_texture;
  Texture* const surroundings = name.empty() ? nullptr : UIScreenSprite::Instance()->GetResTexture(name);
  if (!surroundings) return;
  for (const Ref<PlayerBase>& unit : m_PlayerManager->m_lPlayers) {
    // Units without an action object or a renderer have nothing to change and are passed over.
    MeshRenderer* const model = unit->m_sUnitAction ? unit->m_sUnitAction->object->Find<MeshRenderer>() : nullptr;
    const Material* const material = model ? model->SharedMaterial() : nullptr;
    // The shared material is enough to check the shader. The texture then goes to the model's own
    // material, so other models that use the shared one are not changed along with it.
    if (material && material->Shader() == "Orvane/KX_Unit_MatCapEnv")
      model->OwnMaterial()->SetTexture("BRDF Tex", surroundings);
  }
}
