/*
 * Shows how a stage battle ended: titles, drops, rewards, the leading hero, the stars and the
 * buttons that follow. OnSet takes the payload, puts all rewards into one list and hands over to
 * MakeObjects, which goes to WaitHeroList either directly or by way of the mission popup.
 * WaitHeroList shows the banner and starts WaitResult, which sets isValidTryTouch once the banner
 * has had its time. From then on OnFrame keeps timers and the touch hint up to date, while answers
 * from the server refresh the bonuses or lead to other popups.
 */
#include "battle/results/stage/KxGamePopup_BattleResult.h"

#include <algorithm>

#include "battle/results/common/ResultMessage.h"
#include "battle/results/common/ResultRules.h"
#include "battle/results/common/ResultScreens.h"
#include "cards/SlotBuffIconCard.h"
#include "cards/hero/SlotHeroCard.h"
#include "cards/rules/GameRules.h"
#include "cards/rules/HeroVoice.h"
#include "cards/stage/StageMessage.h"
#include "cards/stage/StageRules.h"
#include "core/DeviceInput.h"
#include "core/UtilEventManager.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Story.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_Difficulty.h"
#include "engine/base/Clock.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/BattleReport.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/ServerEvents.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/requests/LogAnswer.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text;

REGISTER_COMPONENT(KxGamePopup_BattleResult);

void KxGamePopup_BattleResult::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, ParentPanel, BlackBG, PVPModeBlackBGPanel, TopSpace_Panel, m_OutOfTurnsText, TouchText, aniResultWin,
         aniResultLose, StageNameText, LoseStageNameText, RewardSilverText, RewardCrytalText, RewardAPText,
         ui_SilverEventMarker);
  FIELDS(f, objButtons, objTowerModeButtons, objChatButtons, objHomeButtons, m_BattleReportButton, m_QuestPanel,
         ui_BuffEventBtn);
  FIELDS(f, m_Leader, m_LeaderRays, m_LeaderGlow, m_FoundPanel, PanelStar, m_lStarIcon, m_lStarDesc, m_MissionTurn,
         HeroList_Panel, objHeroList, objHeroSlotPanelList);
  FIELDS(f, objUserLevelPanel, _LevelUpFX, _HeroIcon, _expSlider, _levelText, _UserNameText, _NeedExpText, _expAddText);
  FIELDS(f, objLevelUp, LevelUp_Tourch, aniResultLevelUp, LevelUp_PlayerLv, LevelUp_Ap_After, LevelUp_Ap_Before);
  FIELDS(f, Win_Retry_Panel, WinNextButton, WinRetryCost, WinNextCost, WinAPText, WinRetryEventCostText,
         WinNextEventCostText, WinRetryEventArrow, WinNextEventArrow, m_WinRemainTimePanel, m_WinRemainTimeText,
         m_WinEnterCountPanel, m_WinEnterCountText);
  FIELDS(f, Lose_Retry_panel, LoseRetryCost, LoseAPText, LoseRetryEventCostText, LoseRetryEventArrow,
         m_LoseUpgradeButton, m_LoseUpgradeIcon, m_LoseUpgradeTitle, m_LoseUpgradeTipDesc, m_LoseRemainTimePanel,
         m_LoseRemainTimeText, m_LoseEnterCountPanel, m_LoseEnterCountText);
  FIELDS(f, m_RecordClearTimePanel, m_RecordClearBestTimeLabel, m_NewRecordClearTime, m_RecordClearTimeText,
         m_RecordClearBestTimeText);
  FIELDS(f, m_sRepeatBtn, m_sRepeatText, m_sRepeatAlphaEffect, m_sRepeatIcon, m_sRepeatBG, m_sRepeatDisibleIcon);
  CALLS(f, OnButtonRetryDrawUI, OnButtonLevelUp, OnButtonRetry, OnButtonNext, OnButtonQuickUpgrade, OnRepeatWarClick,
        OnButtonHome, OnButtonWorld, OnButtonStageList, OnButtonMoveTowerStage, OnButtonMoveGuildDungeon,
        OnButtonClearTowerDeck, OnButtonChat, OnEventBuffButton, OnButtonBattleReport);
}

void KxGamePopup_BattleResult::OnEnable() {
  // The popup runs at normal speed, whatever time scale was in force before it opened.
  Clock::SetTimeScale(1);
  RvController::OnEnable();
  Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_BattleResult::HandleEventManagerCheckPacketResponse);
  Listen(UtilEventManager::checkPointUpdate, &KxGamePopup_BattleResult::OnPointsChanged);
  CheckTutorial_HomeButton();
}

// --- Opening

void KxGamePopup_BattleResult::OnSet(const Value& data) {
  RvController::OnSet(data);
  // A bare number carries the outcome alone: the result data and the rewards then stay as they
  // are. Anything else is read as the full payload.
  if (data.IsNumber())
    eResult = data.Enum(eResult);
  else
    Take(data);

  if (const StagePlace place = Place()) {
    DrawTitles(place);
    // Missions are announced only for stages of the Explore mode, so the flag is dropped
    // elsewhere. This has to be settled before MakeObjects reads it.
    isStageMissionClear &= place.Is(AreaModeType::Explore);
  }
  DrawDrops();
  // During a series the heroes won, both ordinary and first rewards, also go into the list of what
  // the whole series brought. They are cloned so that the two lists don't share records. Take has
  // to run before this, since it fills both hero lists.
  if (StageRules::IsRepeating())
    for (const ListInventoryDatas* heroes : {&m_lHeroRewardInventory, &m_lFirstClearHeroRewardInventory})
      for (const Ptr<InventoryData>& hero : heroes->Datas)
        UserData::lRepeatWarRewardDatas->AddData(UtilFunction::FieldDeepClone(hero));
  MakeObjects();
  ResultScreens::StopLobbyMusic();
  RememberStage();
}

/// Heroes and first rewards go before the ordinary ones.
void KxGamePopup_BattleResult::Take(const Value& data) {
  m_sBattleResultData->eResult = eResult;  // unless a result is given
  // The payload is read by position, so the order of these calls is the order of its values and
  // can't be changed on one side alone.
  PayloadReader(this, data)
      .Needs(m_sBattleResultData)
      .Needs(m_lIngameDropRewardInventory)
      .Needs(m_lRewardInventory)
      .Needs(m_mRewardHeros)
      .Needs(m_lFirstClearRewardInventory)
      .Needs(m_mFirstClearRewardHeros)
      .Needs(m_sStageClearGrade)(isPlayerLevelUp)(isStageMissionClear)(m_nRewardArenaStar);
  eResult = m_sBattleResultData->eResult;
  // Cards are inserted at the front below, and this copy keeps them out of the list that the
  // caller passed in.
  m_lRewardInventory = Make<ListInventoryDatas>(*m_lRewardInventory);

  // Each step puts its cards before what is already there, so the order of the steps decides the
  // order on screen. An ordinary reward O, a hero H, a first reward F and a first hero G end up as
  // G, F, H, O.
  ListHeroes(*m_mRewardHeros, _tagINVENTREWARDTYPE::NORMAL, m_lHeroRewardInventory);
  // Since each one goes to the very front, the first rewards come out reversed: A, B in the
  // payload become B, A in the list.
  for (const Ptr<InventoryData>& reward : m_lFirstClearRewardInventory->Datas) {
    reward->nRewardType = static_cast<std::int32_t>(_tagINVENTREWARDTYPE::FIRST_REWARD);
    m_lRewardInventory->Datas.insert(m_lRewardInventory->Datas.begin(), reward);
  }
  ListHeroes(*m_mFirstClearRewardHeros, _tagINVENTREWARDTYPE::FIRST_REWARD, m_lFirstClearHeroRewardInventory);
}

// Every card goes to two places: to the front of the shared reward list and to the end of the
// given list, which OnSet uses for a series. The shared list must already be the popup's own copy.
void KxGamePopup_BattleResult::ListHeroes(const HeroDatas& heroes, _tagINVENTREWARDTYPE type,
                                          ListInventoryDatas& list) {
  list.Datas.clear();
  for (const auto& [hsn, hero] : heroes.Datas) {
    const auto card = Make<InventoryData>();
    card->ItemID = UtilFunction::GetCashHeroItembyHeroID(hero->HeroID);
    // A hero without an item of its own can't be shown as a card and is left out of both lists.
    if (card->ItemID == 0) continue;
    // The card bears the hero's serial number, so it still points to this one hero and not just to
    // its kind.
    card->ISN = hero->HSN;
    card->Amount = 1;
    card->nRewardType = static_cast<std::int32_t>(type);
    card->FindBaseData();
    m_lRewardInventory->Datas.insert(m_lRewardInventory->Datas.begin(), card);
    list.Datas.push_back(card);
  }
}

void KxGamePopup_BattleResult::DrawTitles(const StagePlace& place) {
  const stResData_Stage& stage = place.stage->excelData;
  const std::string& area = place.area->excelData.areaname;
  // Both titles are written at once, whichever banner is shown later.
  const auto write = [this](const std::string& won, const std::string& lost) {
    SetUI_Text(StageNameText, won);
    SetUI_Text(LoseStageNameText, lost);
  };
  const auto floorTitle = [&](std::int32_t floor) {
    return ResManagerMessage::GetMsg(StageMessage::withAddition, area,
                                     ResManagerMessage::GetMsg(StageMessage::towerFloor, floor));
  };
  // Only the tower has two different titles. With a current floor of 12, the title for a win names
  // floor 12 and the one for a loss floor 13, the floor that was not passed.
  if (place.IsTower()) return write(floorTitle(place.CurrentFloor()), floorTitle(place.CurrentFloor() + 1));

  // Where the stage is called the same as its area, the name would stand there twice, so the area
  // alone is used.
  const bool isAreaEnough = place.Is(AreaModeType::PVPDungeon) || stage.stagename == area;
  std::string title =
      isAreaEnough ? area : ResManagerMessage::GetMsg(StageMessage::withAddition, area, stage.stagename);
  if (place.Is(AreaModeType::Explore)) {
    // Without an entry for the difficulty, neither title is written.
    const auto level = DataStage_Difficulty::Instance()->GetResource(UserData::m_nExplore_Difficulty);
    if (!level) return;
    const auto story = DataMain_Story::Instance()->GetResource(stage.story_in);
    // The messages for the difficulties follow one another, so the difficulty is added to the
    // number of the first. A stage without an opening story gets an empty text in its place.
    title = ResManagerMessage::GetMsg(ResultMessage::titleOfLevel + UserData::m_nExplore_Difficulty, stage.stagename,
                                      story ? ResManagerMessage::GetMsg(story->excelData.L_Script) : std::string(),
                                      level->excelData.difficulty_name);
  }
  write(title, title);
}

void KxGamePopup_BattleResult::DrawDrops() {
  // These counters add up what dropped during the battle; the rewards in m_lRewardInventory are
  // not part of them.
  const auto show = [this](Text* text, _tagITEMID item) {
    UtilFunction::SetUI_TextNumber(text,
                                   ResultRules::SumOf(*m_lIngameDropRewardInventory, static_cast<std::int32_t>(item)));
  };
  show(RewardSilverText, _tagITEMID::SILVER);
  show(RewardCrytalText, _tagITEMID::GEM);
  show(RewardAPText, _tagITEMID::AP);
  SetUI_ActiveSelf(m_FoundPanel, IsWon() && !Place().Is(AreaModeType::TrainnigStage));
  SetUI_ActiveSelf(ui_SilverEventMarker, UserData::lGMEventDatas->GetData(_tagGMEVENT_TYPE::SILVER_REWARD) != nullptr);
}

/// For the lobby's button that plays it again: stages of the story, and of the dungeons that are always open.
void KxGamePopup_BattleResult::RememberStage() const {
  constexpr std::int32_t firstRift = 300000, firstAwakening = 400000, firstFloor = 500000;
  const std::int32_t stage = m_sBattleResultData->nStageIndex;
  // Stages below 300000 and from 400000 to 499999 are remembered: 299999 and 450000 are, 300000
  // and 500000 are not. After a loss, or when the stage isn't known, the number saved before
  // stays.
  if (Place().stage && IsWon() && (stage < firstRift || (stage >= firstAwakening && stage < firstFloor)))
    GameUserData::UserPrefs::PreSetInt("UserPrefs_Lobby_StageAgain", stage);
}

// Everything optional is switched off first, so that later steps only have to switch on what
// applies and nothing stays from an earlier opening.
void KxGamePopup_BattleResult::MakeObjects() {
  SetUI_ActiveSelf(aniResultWin, false);
  SetUI_ActiveSelf(aniResultLose, false);
  for (Object* const panel :
       {objButtons, objLevelUp, objTowerModeButtons, objHomeButtons, objChatButtons, Win_Retry_Panel, Lose_Retry_panel,
        HeroList_Panel, m_WinRemainTimePanel, m_LoseRemainTimePanel, m_WinEnterCountPanel, m_LoseEnterCountPanel,
        m_RecordClearTimePanel})
    SetUI_ActiveSelf(panel, false);
  // The dark background stays until WaitHeroList removes it.
  SetUI_ActiveSelf(BlackBG, true);
  // Both ways lead to WaitHeroList; with a mission cleared it is called after the mission popup.
  if (isStageMissionClear)
    OpenStageMission();
  else
    WaitHeroList();
  UpdateRepeatBtn();
}

// Finds the first of the player's own heroes in the battle. The result can be null, for instance
// when only lent heroes fought, and the callers check for that.
Ptr<HeroData> KxGamePopup_BattleResult::LeaderOfBattle() const {
  std::vector<std::int32_t> own;
  // A positive nFriendCSN marks a hero lent by a friend, who can't be found among the player's
  // own.
  for (const EndGameHeroUnitData& unit : m_sBattleResultData->aMyHeroData->aUnitDatas)
    if (unit.nFriendCSN <= 0) own.push_back(unit.nHSN);
  return ResultScreens::FirstHero(own, *UserData::dHeroDatas);
}

void KxGamePopup_BattleResult::OpenStageMission() {
  constexpr const char* popup = "KxGamePopup_ClearStageMission";
  const Ptr<HeroData> main = LeaderOfBattle();
  // The results are hidden behind the mission popup, and WaitHeroList brings them back.
  SetUI_ActiveSelf(ParentPanel, false);
  const auto clearShield = [] {
    if (RvSceneManager* const screens = RvSceneManager::Instance()) screens->ShieldColor(popup, {0, 0, 0, 0});
  };
  // WaitHeroList is passed along as the next step. Without it the panel would stay hidden and
  // isValidTryTouch would not be set. When no own hero is found, the popup gets 0 for both the
  // hero and the awakening.
  Screens::PopUp(popup, Value::List{m_sStageClearGrade, main ? main->HeroID : 0, main ? main->Awaken : 0}, clearShield,
                 ResultScreens::Then(this, &KxGamePopup_BattleResult::WaitHeroList));
}

// --- Banner and heroes

void KxGamePopup_BattleResult::WaitHeroList() {
  // This undoes what MakeObjects and OpenStageMission have hidden, so it must come before the
  // drawing below.
  SetUI_ActiveSelf(ParentPanel, true);
  SetUI_ActiveSelf(BlackBG, false);
  SetUI_ActiveSelf(HeroList_Panel, true);
  Sound::Play(IsWon() ? "RESULT_win" : "RESULT_lose", object);  // ends with the popup
  SetUI_ActiveSelf(IsWon() ? aniResultWin : aniResultLose, true);
  if (IsWon())
    UtilFunction::PlayHeroVoice(GetBestScoreHeroVoice());
  else
    aniResultLose->Play(eResult == _tagGAME_RESULT_TYPE::DRAW ? "result_text_draw" : "result_text_lose");
  Start(WaitResult(aniResultWin));

  DrawLeader();
  drawHero();
  drawUser();
  drawStar();
  DrawOutOfTurns();
  ui_BuffEventBtn->SetData(true);
  m_bHeroPanelUIStatus = true;
  // When the stage isn't known, the report button is left as it is.
  if (const StagePlace place = Place()) SetUI_ActiveSelf(m_BattleReportButton, ResultScreens::HasReport(place.Mode()));
}

void KxGamePopup_BattleResult::DrawLeader() {
  constexpr Color downcast{0.55f, 0.6f, 0.72f, 1};
  Ptr<HeroData> leader = LeaderOfBattle();
  const auto& team = m_sBattleResultData->aMyHeroData->aUnitDatas;
  const auto first = std::ranges::find_if(team, [](const EndGameHeroUnitData& unit) { return unit.nUnitIndex > 0; });
  if (!leader && first != team.end()) {  // on the training ground fight heroes that the player doesn't own
    // This record holds nothing but the hero's ID, taken from the first filled slot of the team.
    // It serves for the picture and is not added to the player's heroes.
    leader = Make<HeroData>();
    leader->HeroID = first->nUnitIndex;
  }
  ResultScreens::FindHeroSkelo(m_Leader->object, leader);
  // After a loss the leader is tinted a dull blue, and the rays and the glow are put out.
  if (!IsWon()) m_Leader->SetColor(downcast);
  for (Object* const shine : {m_LeaderRays.Get(), m_LeaderGlow.Get()}) SetUI_ActiveSelf(shine, IsWon());
}

Routine KxGamePopup_BattleResult::WaitResult(Ref<Animator> aniResult) {
  constexpr float shortest = 1, longest = 10, whileRepeating = 1.5f;
  // The limits keep an odd animation length from unlocking the touch at once or hardly ever: 0.4
  // seconds become 1, 3 stay 3, and 15 become 10. In a series another 1.5 seconds are added.
  co_await Seconds(Clamp(aniResult->StateLength(), shortest, longest));
  if (StageRules::IsRepeating()) co_await Seconds(whileRepeating);
  isValidTryTouch = true;
}

std::string KxGamePopup_BattleResult::GetBestScoreHeroVoice() {
  std::vector<Ptr<HeroReportData>> team;
  for (const auto& [serial, hero] : ResultScreens::Report()->GetHeroReportDatas(true, false, false))
    if (hero->bPlayerTeam()) team.push_back(hero);
  // The hero with the highest total attack is asked first; heroes with equal totals keep the order
  // of the report.
  std::ranges::stable_sort(team, std::greater(), [](const Ptr<HeroReportData>& hero) { return hero->TotalAttack(); });
  // Not every hero has a line for a win, so the next best takes over. If nobody has one, the
  // result is an empty string.
  for (const Ptr<HeroReportData>& hero : team)
    if (std::string voice = UtilFunction::GetHeroVoiceAudioID(hero->m_nHeroID, HeroVoiceType::battle_win);
        !voice.empty())
      return voice;
  return {};
}

void KxGamePopup_BattleResult::drawStar() {
  constexpr Color earned{1, 0.6745098f, 0.2509804f, 1}, missed{0.7411765f, 0.7411765f, 0.7411765f, 1};
  const StagePlace place(m_sStageClearGrade->nStageIndex);
  const bool hasStars = place.Is(AreaModeType::Explore) && m_sBattleResultData->eResult == _tagGAME_RESULT_TYPE::WIN;
  SetUI_ActiveSelf(PanelStar, hasStars);
  // Past this point the place is known to be an Explore stage, so its missions can be read.
  if (!hasStars) return;

  const auto& missions = place.stage->lStageStarRank;
  // The turn text shows the parameter of the second mission, so the list needs at least two.
  SetUI_Text(m_MissionTurn, std::to_string(missions[1].nStageStarRankParam));
  // There must be an icon and a text for each mission. The checked access with at() throws if the
  // scene has fewer, and the plain index further down relies on that check having passed.
  for (std::size_t i = 0; i < missions.size(); ++i) {
    const bool isEarned = m_sStageClearGrade->aLastClearStar[i] > 0;
    UtilFunction::SetUI_ImageSizeEnabled(m_lStarIcon.at(i),
                                         ResManager::GetResSprite(isEarned ? "star_on" : "star_off"));
    SetUI_Text(m_lStarDesc.at(i), StageRules::MissionText(missions[i]));
    m_lStarDesc[i]->SetColor(isEarned ? earned : missed);
  }
}

/// Heroes who still stand are no loss that explains itself.
void KxGamePopup_BattleResult::DrawOutOfTurns() {
  const BattleResultData& result = *m_sBattleResultData;
  // The slot must hold a hero with a serial number and health left. A defeat with nTurn at 0 and
  // one hero on 120 health shows the text; with the whole team at 0 it stays hidden, and so it
  // does after a draw.
  const auto stands = [](const EndGameHeroUnitData& hero) { return hero.nHSN > 0 && hero.nEndHP > 0; };
  SetUI_ActiveSelf(m_OutOfTurnsText, eResult == _tagGAME_RESULT_TYPE::LOSE && result.nTurn < 1 &&
                                         std::ranges::any_of(result.aMyHeroData->aUnitDatas, stands));
}

void KxGamePopup_BattleResult::CheckTutorial_HomeButton() {
  // A stage number of 0 or less in the configuration turns this off. Otherwise the panel is shown
  // until that stage has been cleared.
  const std::int32_t stage = DataMain_Config::GetConfigInt("c_tutorial_home_btn_move");
  SetUI_ActiveSelf(TopSpace_Panel, stage > 0 && !UtilFunction::CheckGame_StageClear(stage, 0));
}

// --- While it is open

void KxGamePopup_BattleResult::OnFrame() {
  UpdateRiftRunOutTime();
  UpdateAutoWarRepeat();
  UpdateSpecialDungeonOutTime();
  VibrateForRift();
  // The hint is worked out anew in every frame, so the code that opens the home buttons, the
  // level-up panel or a follow-up doesn't have to hide it.
  SetUI_ActiveSelf(TouchText, isValidTryTouch && !isFollowUpOpen_ && !StageRules::IsRepeating() &&
                                  !objHomeButtons->Active() && !objLevelUp->Active());
}

// Works off a number of vibrations, one for each interval. With a count of 3 and an interval of
// 0.5 seconds, they come at about 0.5, 1 and 1.5 seconds, and then the first check ends the work.
void KxGamePopup_BattleResult::VibrateForRift() {
  if (m_AddOpenRiftVibrateCount < 1) return;
  m_nAutoWarOpenRiftVibrateDelayTime += Clock::DeltaTime();
  if (m_nAutoWarOpenRiftVibrateDelayTime <= DataMain_Config::GetConfigValue("c_add_vibration_interval")) return;
  // The time starts again from 0 and the excess is not carried over, so two vibrations are never
  // closer together than the interval.
  m_nAutoWarOpenRiftVibrateDelayTime = 0;
  --m_AddOpenRiftVibrateCount;
  UtilFunction::Vibrate();
}

// Whatever points have changed, the AP is shown anew for both outcomes, so neither panel needs to
// be asked whether it is open.
void KxGamePopup_BattleResult::OnPointsChanged(std::int32_t, const Value::List&) {
  ResultScreens::ShowAP(WinAPText);
  ResultScreens::ShowAP(LoseAPText);
}

void KxGamePopup_BattleResult::HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet,
                                                                     std::int32_t nResult,
                                                                     UtilEventManager::ListParams) {
  constexpr float afterUse = 0.5f;
  constexpr std::int32_t pageOfTeams = 1;
  Net::LogAnswer(this, packet, nResult);
  constexpr UtilEventManager::Packet bringingBonuses[] = {PacketProtocol::IC_ItemUse, PacketProtocol::IC_ItemBuy,
                                                          PacketProtocol::IC_Purchase, PacketProtocol::IC_MailTakeGift};
  // These packets can bring the player a new bonus, so the button is drawn again. The checks here
  // don't exclude one another: using an item redraws the button and may also go on to the arena
  // below.
  if (std::ranges::find(bringingBonuses, packet) != std::end(bringingBonuses)) ui_BuffEventBtn->SetData(true);
  // Only a refusal, a result other than 0, is handled here.
  if (packet == PacketProtocol::IC_StartExploreStage && nResult != 0) OnStartRefused();
  // Items can be used for other reasons as well, so the way to the arena continues only if the
  // flag says that the item was used for it.
  if (packet == PacketProtocol::IC_ItemUse && isUseItem_ButtonArena) Start(OnButtonArena(afterUse));
  if (packet == PacketProtocol::IC_TowerMode_Normal_Clear_Deck)
    Screens::PopUp("KxGamePopup_TowerStageInfo",
                   Value::List{Value(), m_sBattleResultData->nStageIndex, UserData::lTowerStageClearDeckUserData.Get(),
                               pageOfTeams});
}
