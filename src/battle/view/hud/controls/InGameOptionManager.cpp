/*
 * Answers the buttons around the battle: automatic play, speed, camera, pass, unit info, settings,
 * chat, leaving, draw and repeated battles. A handler first checks the state of the battle and
 * often just returns, then changes GameManager and, for lasting choices, the saved values in
 * UserData. m_bAuto is this class's copy of the saved automatic setting, and UpdateHeroAuto
 * carries it to the player's units. Popups and questions that block the board set NoTouch, and
 * ResumePlay is what lifts it again.
 */
#include "battle/view/hud/controls/InGameOptionManager.h"

#include "battle/model/BattleMode.h"
#include "battle/model/InstantHero.h"
#include "battle/model/MapManager.h"
#include "battle/model/PlayerBase.h"
#include "battle/model/PlayerManager.h"
#include "battle/model/TurnManager.h"
#include "battle/view/hud/controls/ArrangementManager.h"
#include "battle/view/hud/controls/HudPopups.h"
#include "battle/view/hud/controls/SkillManager.h"
#include "battle/view/hud/info/IngameInfoManager.h"
#include "battle/view/hud/turns/HeroScoreManager.h"
#include "battle/view/hud/units/UIUnitOverlayManager.h"
#include "battle/view/scene/InGameCameraControl.h"
#include "battle/view/scene/InGameManager.h"
#include "battle/view/scene/effects/SkillEffectManager.h"
#include "cards/rules/GameRules.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/QuestCategory.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/Unlocks.h"
#include "engine/base/Clock.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Echo.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/records/BattleResult.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Confirm.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(InGameOptionManager);

namespace {
constexpr std::int32_t msgAutoOpensWith = 20579, clearFirst = 20590, msgAutoStaysOn = 21312, msgGiveUp = 20408,
                       msgOfferDraw = 21152, battleOfSeries = 21290, floorOfSeries = 22433;
// ReadingTime() multiplies this by the time scale: at triple speed a toast gets 6 seconds of game
// time, which pass in 2 real ones.
constexpr float toastSeconds = 2;

bool IsBattleRunning() {
  const GameManager* game = GameManager::GetInstance();
  return game && game->m_bGameStart && !game->m_bGameOver;
}

// The arrangement comes before m_bGameStart, so IsBattleRunning alone would shut out settings,
// chat and leaving during it.
bool IsArrangingOrRunning() {
  const GameManager* game = GameManager::GetInstance();
  return IsBattleRunning() || (game && game->GetGameReadyStatus() == GameReadyStatus::Arrange);
}

PlayerBase* ActingUnit() {
  const PlayerManager* units = PlayerManager::GetInstance();
  return units ? units->GetCurrentTurnPlayer() : nullptr;
}

// Only the player's own unit can be busy; an enemy's move does not hold back the automatic button.
bool IsHeroBusy() {
  const PlayerBase* const unit = IsBattleRunning() ? ActingUnit() : nullptr;
  return unit && unit->m_bPlayerTeam &&
         (unit->m_sAct == ACT::MOVEING || unit->m_sAct == ACT::ATTACK || unit->m_sAct == ACT::PASS);
}

/// Toasts run on game time: this long they can be read at every speed.
float ReadingTime() { return toastSeconds * Clock::TimeScale(); }

void TellOfStage(std::int32_t message, std::int32_t stageIndex) {
  // Without a row for the stage there is no name to show, and the call stays silent.
  if (const auto stage = DataStage_StageBase::Instance()->GetResource(stageIndex))
    Dialogs::ShowToast(ResManagerMessage::GetMsg(message, stage->excelData.stagename), ReadingTime());
}

// True means the feature is closed and the caller must stop. That holds even if the stage has no
// row and no toast appeared.
bool TellsOfClosed(Unlock part) {
  const std::int32_t stage = StageThatOpens(part);
  if (UtilFunction::IsStageCleared(stage)) return false;
  TellOfStage(clearFirst, stage);
  return true;
}

/// A blow that was under way may have ended the round meanwhile: then the next one opens the board again.
void ResumePlay() {
  // The light comes back in any case; only the return to Play depends on the battle.
  Hud::RestoreLight();
  GameManager* game = GameManager::GetInstance();
  if (game && !game->m_bGameOver) game->SetGamePlayStatus(GamePlayStutas::Play);
}

void AskToEndBattle(const std::string& question, _tagGAME_RESULT_TYPE result) {
  // GameManager must exist here, which the callers have checked. The board is closed before the
  // question shows, and refusing opens it through ResumePlay.
  GameManager::GetInstance()->SetGamePlayStatus(GamePlayStutas::NoTouch);
  Dialogs::Confirm(
      question,
      [result] {
        Hud::RestoreLight();
        // The manager is looked up again, because the battle may be gone by the time of the
        // answer.
        if (GameManager* game = GameManager::GetInstance()) game->EndGame(result, true);
      },
      ResumePlay);
}

/// What is reached so far counts in some places, and elsewhere nothing is at stake.
std::string QuestionOfLeaving(const GameManager& game) {
  // The order matters where cases overlap: practice in a raid asks the practice question, but
  // practice in a guild dungeon asks the guild one.
  if (game.m_eAreaModeType == AreaModeType::GuildDungeon) return ResManagerMessage::GetMsg("leave_guild_dungeon");
  if (game.GetReTryTowerMode() || game.IsPractice()) return ResManagerMessage::GetMsg("leave_practice");
  return game.m_eAreaModeType == AreaModeType::BossRaidDungeon ? ResManagerMessage::GetMsg("leave_raid")
                                                               : ResManagerMessage::GetMsg(msgGiveUp);
}

void LeaveTraining() {
  GameManager::GetInstance()->SetGamePlayStatus(GamePlayStutas::NoTouch);
  Hud::RestoreLight();
  // The clock's scale outlives the battle, so without this the chosen speed would carry over to
  // the next screen.
  Clock::SetTimeScale(1);
  RvSceneManager* stack = RvSceneManager::Instance();
  stack->CheckSceneClose("KxGamePlay02");
  // The music follows the screen the player comes back to: the hero list if it is in a stack,
  // otherwise the main one.
  stack->Audio_PlayMusic(stack->IsSceneInAnyStack("KxGameScreen_HeroList") ? "KxGameScreen_HeroList"
                                                                           : "KxGameScreen02");
}

/// What the button of repeated battles says; empty where none may run.
std::string RepeatProgress(const GameManager& game) {
  using NetworkModule::UserData;
  const auto area = game.AreaRow();
  // Each empty return hides the button in UpdateRepeatBtn. Both the area and the player's progress
  // must allow repeated battles.
  if (!area || !UtilFunction::checkRepeatWarMode(area)) return {};
  const std::int32_t opening = StageThatOpens(Unlock::RepeatedBattles);
  if (!UtilFunction::CheckGame_StageClear(opening, 0)) return {};
  if (area->eAreaModeType == AreaModeType::TowerDungeon)
    return ResManagerMessage::GetMsg(floorOfSeries, UserData::sTowerStageData->GetCurrentFloor(area) + 1);

  constexpr std::int32_t allStars = 3;
  const auto clear = UserData::dStageClearGrades->GetData(game.StageIndex());
  // A stage without a clear record cannot be repeated, and in Explore areas it also needs all
  // three stars.
  if (!clear || (area->eAreaModeType == AreaModeType::Explore && clear->nTotalStar < allStars)) return {};
  const AutoWarSettingData& series = PreLocalStatus::g_SelectStageInfo.sRepeatWarSettingData;
  // With 10 battles planned and 7 remaining, the message gets 3 and 7.
  return ResManagerMessage::GetMsg(battleOfSeries, series.nSaveAutoCount - series.nRemainRepeatWarCount,
                                   series.nRemainRepeatWarCount);
}
}  // namespace

void InGameOptionManager::Describe(Fields& f) {
  FIELDS(f, m_sGameAutoBtn, m_sGameExitBtn, m_sGameSettingBtn, m_sGameAutoOn, m_sGameSpeedBtn, m_sGameCameraMovingBtn);
  FIELDS(f, m_sPassBtn, m_sInfoBtn, m_sAutoBtn, m_sSpeedBtn, m_sCameraBtn, m_sDrawBtn, m_sRepeatBtn);
  FIELDS(f, m_sRepeatText, m_sRepeatAlphaEffect, m_sAutoTargetIcon);
  CALLS(f, OnAutoClick, OnGameSpeedClick, OnCameraMovingClick, OnPassClick, OnInfoBtnClick, OnButtonSetting);
  CALLS(f, OnButtonChat, OnExitClick, OnDrawClick, OnRepeatWarClick);
}

void InGameOptionManager::OnCreate() {
  instance = this;
  m_bAuto = NetworkModule::UserData::m_bSaveIngameAuto;
}

void InGameOptionManager::OnFirstFrame() { UtilFunction::SetActiveObject(IngameInfoManager::GetInstance(), false); }

// --- Automatic play

bool InGameOptionManager::MayChangeAuto() const {
  const GameManager* game = GameManager::GetInstance();
  // In a tutorial the setting is fixed until the battle has started.
  if (!game || (game->GetIngameTutorial() && !game->m_bGameStart)) return false;
  // The lock counts only while there is a scene manager. In training the refusal is silent, as no
  // stage would open the button there.
  if (!game->CheckOpenAutoOption() && RvSceneManager::Instance()) {
    if (!IsBattleOfMode(AreaModeType::TrainnigStage))
      TellOfStage(msgAutoOpensWith, StageThatOpens(Unlock::AutomaticPlay));
    return false;
  }
  // A series of repeated battles needs automatic play, so it cannot be switched off until the
  // series ends.
  if (!GameManager::IsRepeating()) return true;
  Dialogs::ShowToast(ResManagerMessage::GetMsg(msgAutoStaysOn), ReadingTime());
  return false;
}

// m_bAuto decides and the saved setting follows it, even if the two differed before.
void InGameOptionManager::FlipAuto() { NetworkModule::UserData::m_bSaveIngameAuto = m_bAuto = !m_bAuto; }

void InGameOptionManager::OnAutoClick() {
  // During a battle this also makes sure that there is an acting unit for the lines below.
  // MayChangeAuto comes first, so its toast shows even while a hero is busy.
  if (!MayChangeAuto() || (IsBattleRunning() && !ActingUnit()) || IsHeroBusy()) return;
  Echo::PictureChanges();  // the same button now takes it back
  FlipAuto();
  // Before the battle runs there is no turn to take over, so passing the setting on is enough.
  if (!IsBattleRunning()) return UpdateHeroAuto(false);
  PlayerBase* const unit = ActingUnit();
  SkillManager* skills = SkillManager::GetInstance();
  // Switched on in the middle of a choice, automatic play has to take over the open turn. Switched
  // off, or on an enemy's turn, nothing needs redrawing.
  if (m_bAuto && unit->m_bPlayerTeam && unit->IsChoosing()) {
    unit->updateActionState(ACT::MOVEHILIGHT, false, nullptr);
    // The slot is chosen before the tiles are drawn and the skill panel is told, so that both work
    // with the new selection and its range.
    unit->setSkillSlot(unit->getAutoPlayerSkillSlot());
    MapManager::GetInstance()->DrawMoveHexbyMoveRange(unit, unit->m_sInstantHero->GetMoveRange(unit), true);
    if (skills) skills->OnUnitSelected(unit);
  }
  UpdateHeroAuto(false);
  // This comes after UpdateHeroAuto, which can hide these buttons but does not show them. Taking
  // control back during a choice brings them up here.
  UpdatePassTurnAndInfoBtn(unit->m_bPlayerTeam && unit->IsChoosing() && !unit->GetAutoState() &&
                           (!skills || skills->GetParentSkillListEnable()));
}

void InGameOptionManager::UpdateHeroAuto(bool arrangeMode) {
  constexpr float locked = 0.4f;
  // Training switches automatic play off here without touching the saved setting, which returns
  // with the next battle.
  if (IsBattleOfMode(AreaModeType::TrainnigStage)) m_bAuto = false;
  for (PlayerBase* unit : PlayerManager::GetAllUnit()) {
    if (unit && unit->m_bPlayerTeam) unit->m_bAuto = m_bAuto;
    // Without automatic play the target marks are cleared on both teams, not just on the player's.
    if (unit && !m_bAuto) unit->m_nTargetPoint = 0;
  }
  // The arrangement has its own icon for automatic play, so ArrangementManager passes true and
  // these buttons stay as they are.
  if (const GameManager* game = GameManager::GetInstance(); game && !arrangeMode) {
    // A locked button is only dimmed. It still takes clicks, and its handler then names the stage
    // that opens it.
    m_sGameAutoBtn->SetColor(Colors::white.WithAlpha(game->CheckOpenAutoOption() ? 1 : locked));
    // Settings share the colour because OnButtonSetting depends on the same unlock, AutomaticPlay.
    m_sGameSettingBtn->SetColor(m_sGameAutoBtn->GetColor());
    m_sGameExitBtn->SetColor(Colors::white.WithAlpha(game->CheckOpenExit() ? 1 : locked));
    // The pass and info buttons stay only for a unit of the player that he steers himself.
    if (const PlayerBase* unit = ActingUnit(); !unit || !unit->m_bPlayerTeam || unit->m_bAuto)
      UpdatePassTurnAndInfoBtn(false);
  }
  m_sGameAutoOn->object->SetActive(m_bAuto);
  if (SkillEffectManager* effects = SkillEffectManager::GetInstance(); effects && !m_bAuto)
    effects->showAutoTargetEffect(false, false, nullptr);
}

void InGameOptionManager::ReloadAutoInfo(bool arrangeMode) {
  // Needed whenever other code has written the saved setting, as ArrangementManager does; m_bAuto
  // would otherwise keep its old value.
  m_bAuto = NetworkModule::UserData::m_bSaveIngameAuto;
  UpdateHeroAuto(arrangeMode);
}

void InGameOptionManager::updateAutoTargetIcon() {
  constexpr std::int32_t ordinaryFirst = 1, bossFirst = 2, partsFirst = 3;
  const std::int32_t target = PreLocalStatus::g_SelectStageInfo.GetIngameSetting_Target();
  // Choices 2 and 3 share a picture. A value outside 1 to 3 gives no picture and hides the icon.
  const char* icon = target == ordinaryFirst                       ? "i_be_target"
                     : target == bossFirst || target == partsFirst ? "i_be_target_boss"
                                                                   : nullptr;
  m_sAutoTargetIcon->object->SetActive(icon != nullptr);
  if (icon) UtilFunction::SetUI_ImageSizeEnabled(m_sAutoTargetIcon, ResManager::GetResSprite(icon));
}

void InGameOptionManager::UpdateRepeatBtn() {
  const GameManager* game = GameManager::GetInstance();
  // An empty text stands for "no button", both outside a series and where RepeatProgress refuses.
  const std::string progress = game && GameManager::IsRepeating() ? RepeatProgress(*game) : "";
  m_sRepeatBtn->SetActive(!progress.empty());
  m_sRepeatAlphaEffect->SetActive(!progress.empty());
  if (progress.empty()) return;
  m_sRepeatText->SetText(progress);
  // A running series forces automatic play on, also for later battles. It is saved first, because
  // ReloadAutoInfo reads it back from there.
  NetworkModule::UserData::m_bSaveIngameAuto = true;
  ReloadAutoInfo(false);
}

// --- Speed and camera

void InGameOptionManager::OnGameSpeedClick() {
  if (!IsBattleRunning()) return;
  GameManager* game = GameManager::GetInstance();
  switch (game->m_eGameSpeed) {
    case StageGameSpeedType::SPEED_1: game->m_eGameSpeed = StageGameSpeedType::SPEED_2; break;
    case StageGameSpeedType::SPEED_2: game->m_eGameSpeed = StageGameSpeedType::SPEED_3; break;
    case StageGameSpeedType::SPEED_3: game->m_eGameSpeed = StageGameSpeedType::SPEED_1; break;
  }
  // The choice is kept for later battles, while UpdateGameSpeed applies it to this one.
  NetworkModule::UserData::m_eSaveIngameSpeed = game->m_eGameSpeed;
  game->UpdateGameSpeed();
}

void InGameOptionManager::OnCameraMovingClick() {
  using enum StageGameCameraMovingType;
  static constexpr struct {
    StageGameCameraMovingType from, to;
    // The steps form a ring, None to Only_CutScene to All_Moving and back to None, each with the
    // message for the state it leads to.
    std::int32_t message;
  } steps[] = {{None, Only_CutScene, 21966}, {Only_CutScene, All_Moving, 21964}, {All_Moving, None, 21965}};
  if (!IsBattleRunning()) return;
  GameManager* game = GameManager::GetInstance();
  Dialogs::HideToast();
  for (const auto& step : steps) {
    if (step.from != game->m_eCameraMoving) continue;
    game->m_eCameraMoving = step.to;
    Dialogs::ShowToast(ResManagerMessage::GetMsg(step.message), ReadingTime());
    // Without leaving here, the next entry would match the new value: one click from None would
    // run through all three steps and end at None again.
    break;
  }
  NetworkModule::UserData::m_eSaveIngameCameraMoving = game->m_eCameraMoving;
  game->UpdateIngameCameraMoving();
}

// --- The player's turn

void InGameOptionManager::OnPassClick() {
  PlayerBase* unit = ActingUnit();
  // The state is checked again on the click, since a turn may have ended or automatic play begun
  // while the button was still visible.
  if (!IsBattleRunning() || !unit || !unit->m_bPlayerTeam || !unit->IsChoosing() || unit->GetAutoState()) return;
  Sound::Play("CLICK_passturn");
  unit->SetPlayerAction(ACT::PASS);
  // The buttons go at once, without waiting for the next turn to hide them.
  UpdatePassTurnAndInfoBtn(false);
}

void InGameOptionManager::UpdatePassTurnAndInfoBtn(bool bEnable) {
  m_sPassBtn->SetActive(bEnable);
  SetActiveInfoBtn(bEnable);
  const TurnManager* turns = TurnManager::GetInstance();
  // The draw button needs more than the others: an arena battle close to its end. With a setting
  // of 10 it shows at 10 remaining turns, but not at 11.
  m_sDrawBtn->SetActive(bEnable && IsBattleOfMode(AreaModeType::PVPDungeon) && turns &&
                        turns->GetRemainTurn() <= DataMain_Config::GetConfigInt("c_arena_show_draw_turn"));
}

void InGameOptionManager::SetActiveInfoBtn(bool bActive) {
  // Training has no unit info, whatever the caller asks for.
  m_sInfoBtn->SetActive(bActive && !IsBattleOfMode(AreaModeType::TrainnigStage));
}

void InGameOptionManager::UpdateActiveSettingBtn() {
  m_sGameSettingBtn->object->SetActive(!IsBattleOfMode(AreaModeType::TrainnigStage));
}

PlayerBase* InGameOptionManager::UnitToInspect() const {
  const GameManager* game = GameManager::GetInstance();
  const PlayerManager* units = PlayerManager::GetInstance();
  if (!game || !units) return nullptr;
  const GamePlayStutas status = game->GetGamePlayerStatus();
  const bool isArranging = game->GetGameReadyStatus() == GameReadyStatus::Arrange;
  // Play is accepted during the arrangement too: closing a popup there goes through ResumePlay,
  // which sets Play and not Arrange.
  const bool isAllowed = isArranging ? status == GamePlayStutas::Arrange || status == GamePlayStutas::Play
                                     : game->GetGameReadyStatus() == GameReadyStatus::Complete && IsBattleRunning();
  if (!isAllowed) return nullptr;
  // Nobody has the turn during the arrangement, so the first unit of the player's team stands in.
  PlayerBase* unit = isArranging ? units->GetPlayerTeamFirstPlayerBase() : units->GetCurrentTurnPlayer();
  if (!unit || !unit->m_bPlayerTeam) return nullptr;
  // In battle the unit must be waiting for the player's choice; a moving or automatic one cannot
  // be looked at.
  return isArranging || (unit->IsChoosing() && !unit->m_bAuto) ? unit : nullptr;
}

void InGameOptionManager::OnInfoBtnClick() {
  // An upper limit: the forecast stops sooner once each listed unit has a turn.
  constexpr std::int32_t turnsForetold = 5;
  PlayerBase* unit = UnitToInspect();
  IngameInfoManager* info = IngameInfoManager::GetInstance();
  if (!unit || !info) return;
  GameManager* game = GameManager::GetInstance();
  PlayerManager* units = PlayerManager::GetInstance();
  // Looking at a unit selects its first skill.
  for (PlayerBase* keeps : {unit, units->GetBossRaid()})
    if (keeps) keeps->m_nPrevSelectSkillID = keeps->m_nSelectSkillID;

  game->SetGamePlayStatus(GamePlayStutas::Info);
  // This whole row of buttons disappears while the info screen is open.
  object->SetActive(false);
  SkillManager::GetInstance()->EnableSkillUI(false);
  // The forecast fills the units' turn orders and so runs before the info screen opens.
  units->UpdatePreCurrentTurn(turnsForetold);
  UIUnitOverlayManager::GetInstance()->ChangeGamePlayStatus(GamePlayStutas::Info);
  info->object->SetActive(true);
  info->setUnitInfo(unit);
  units->AllShowPartTile(true);
  if (InGameCameraControl* camera = InGameCameraControl::GetInstance())
    camera->InGameUnitInfoStatus(true, InGameManager::Instance()->StageMapId());
  HeroScoreManager::GetInstance()->SetActiveHeroScoreUI(false);
  game->GetBattleQuestData(_tagQUESTCATEGORY::VIEW_TACTICS_MODE);
  // This also ends the countdown, so the battle cannot begin behind the info screen.
  if (game->GetGameReadyStatus() == GameReadyStatus::Arrange) ArrangementManager::GetInstance()->StopArrangeMode();
}

// --- Popups and questions. The board takes no taps while one is open.

void InGameOptionManager::OnButtonSetting() {
  if (!IsArrangingOrRunning() || Screens::QuitsWithoutStack()) return;
  // Settings open together with automatic play, so they ask for the same stage.
  if (TellsOfClosed(Unlock::AutomaticPlay)) return;
  GameManager::GetInstance()->SetGamePlayStatus(GamePlayStutas::NoTouch);
  Screens::PopUp("KxGamePopup_IngameSetting", {}, {}, ResumePlay);
}

void InGameOptionManager::OnButtonChat() {
  // The play status stays untouched here, which is why the chat needs RestoreLight alone and not
  // ResumePlay.
  if (IsArrangingOrRunning()) Hud::ToggleChat();
}

void InGameOptionManager::OnExitClick() {
  if (!GameManager::GetInstance() || Screens::QuitsWithoutStack()) return;
  // Training is left without a question and before the unlock check, so a new player cannot be
  // held in it.
  if (IsBattleOfMode(AreaModeType::TrainnigStage)) return LeaveTraining();
  if (TellsOfClosed(Unlock::BattleExit)) return;
  // Once the battle is over the click does nothing, as there is no result left to give. Leaving
  // counts as a loss.
  if (IsArrangingOrRunning())
    AskToEndBattle(QuestionOfLeaving(*GameManager::GetInstance()), _tagGAME_RESULT_TYPE::LOSE);
}

void InGameOptionManager::OnDrawClick() {
  // The limit on remaining turns is not checked again here; it lies in UpdatePassTurnAndInfoBtn,
  // which decides when the button shows.
  if (IsBattleRunning() && !Screens::QuitsWithoutStack())
    AskToEndBattle(ResManagerMessage::GetMsg(msgOfferDraw), _tagGAME_RESULT_TYPE::DRAW);
}

void InGameOptionManager::OnRepeatWarClick() {
  if (!IsBattleRunning() || Screens::QuitsWithoutStack()) return;
  GameManager* game = GameManager::GetInstance();
  game->SetGamePlayStatus(GamePlayStutas::NoTouch);
  Screens::PopUp("KxGamePopup_AutoWarSetting", Value::List{game->StageIndex(), game->m_sBattleResultData->nRID}, {},
                 [] {
                   // The board opens first; then the button is refreshed, since the popup may have
                   // started or ended a series.
                   ResumePlay();
                   // The static instance is used instead of a captured this, because this object
                   // may be gone when the popup closes.
                   if (instance) instance->UpdateRepeatBtn();
                 });
}
