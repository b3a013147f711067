/*
 * Fills the home screen and keeps it current while it is shown. OnEnable has FindObjects do the
 * setup once, redraws locks, guild state and the button for the last stage, and then starts
 * routines that go on over later frames. From then on OnFrame watches the guild war status and the
 * season pass, while two event handlers react to a changed canvas and to answers from the server.
 * CheckDailyPopup sets isCheck_AnimEnded at its end, and CheckAnimEnded holds back the end of the
 * opening until then.
 */
#include "lobby/home/KxGameScreen02.h"

#include <utility>

#include "cards/IndicatorShow.h"
#include "cards/SlotBuffIconCard.h"
#include "cards/hero/HeroItemList.h"
#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "community/chat/UIChatMsg.h"
#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "core/log/Memory.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManager.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/Unlocks.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "net/records/Account.h"
#include "net/records/GuildWar.h"
#include "net/records/ServerEvents.h"
#include "net/requests/DailyUpdate.h"
#include "net/requests/events/EventDots.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "net/wire/BlockingSocket.h"
#include "net/wire/NetworkManager.h"
#include "net/wire/PacketProtocol.h"
#include "ui/Geometry.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/GameUI_Notice.h"
#include "ui/overlays/UILoading.h"
#include "ui/overlays/UIWaiter.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/TutorialDirector.h"
#include "ui/stack/UISettingLogic.h"

REGISTER_COMPONENT(KxGameScreen02);

using NetworkModule::UserData;
using namespace UtilFunction;

namespace {
constexpr std::int32_t firstStage = 100100, firstTutorial = 50001;
constexpr const char* stageAgainKey = "UserPrefs_Lobby_StageAgain";
constexpr Color full{1, 1, 1, 1}, grey{128 / 255.0f, 128 / 255.0f, 128 / 255.0f, 1};

// Does nothing without a button or without a child named Icon, so callers needn't test for either.
void TintIcon(const Ref<Button>& button, bool isOpen) {
  if (Image* icon = button ? FindChildByNameComponent<Image>(button->object, "Icon") : nullptr)
    icon->SetColor(isOpen ? full : grey);
}

void ShowLock(Button* button, Unlock part) { SetUI_ButtonLocked(button, !IsStageCleared(StageThatOpens(part))); }

bool HasSeasonPass() {
  constexpr auto pass = _tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS;
  return UserData::lGMEventDatas->GetData(pass) && !Net::HasBegunAnew(pass);
}
}  // namespace

void KxGameScreen02::stStoryUI::Describe(Fields& f) {
  FIELDS(f, ui_StoryPanel, ui_StoryRect, ui_StoryBgImageUp, ui_StoryBgImageDn, ui_StoryContentLayoutElement,
         ui_StoryContentLayoutGroup, ui_StoryTextLayoutElement, ui_StoryName, ui_StorySpeech, _panelMaxWidth,
         _panelMaxHeight, _panelMinWidth, _panelMinHeight, _panelAnchorPosUp, _panelAnchorPosUp1_9,
         _panelAnchorPosUp2_1, _panelAnchorPosDn, ui_HomeBt_Width);
}

void KxGameScreen02::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, _ScrollRect, UI_HeroSkeloBase, ui_FootPanel, ui_FootGuildBtn, ui_DisableGuildBtn, ui_GuildParticle,
         ui_GuildWarState, ui_GuildWarStateText, m_GuildPVPStatusIcon, m_GuildPVPStatusEffect, ui_RuneButton,
         ui_SilverStoreButton, ui_RequestButton, ui_MonthlyPackageButton, ui_DravelPassButton, ui_BuffEventBtn,
         ui_Button_StageAgain, ui_HeroName, ui_StoryData, UI_HeroListPanel, m_ToggleCostume);

  CALLS(f, OnButton_Setting, OnButton_Mail, OnButton_Quest, OnButton_Hero, OnClick_Lobby_Hall, OnButton_Inven,
        OnButton_Friend, OnButton_Dunggeon, OnButton_PVP, OnButton_Shop, OnButton_CostumeShop, OnButton_Gacha,
        OnClick_Lobby_Summon, OnButton_MainQuest, OnButton_HeroRune, OnClick_Lobby_Guild, OnClick_Lobby_Train,
        OnButton_Event, OnButton_Package, OnButton_SilverStore, OnButton_Request, OnButton_MonthlyPackage,
        OnButton_DravelPass, OnClick_StageAgain, OnGameQuitButton, OnClick_Home_Charactor, OnButton_ListOpen,
        OnButton_ListClose, OnToggle_Costume);
}

// --- Shown and hidden

void KxGameScreen02::FindObjects() {
  // The exchange sets the flag in the same step as it reads it, so all that follows runs on the
  // first showing only.
  if (std::exchange(isFindObjects, true)) return;
  if (UIChatMsg* ticker = UIChatMsg::Instance()) ticker->ShowChatIcon();
  heroItemList = FindChildByComponent<HeroItemList>(UI_HeroListPanel);
  animFadeScreen = object->Get<Animator>();
  const RvSceneManager* stack = RvSceneManager::Instance();
  if (stack && stack->GetMenu()) animFadeMenu = stack->GetMenu()->Get<Animator>();
  // Only outside kr can the config value hide the guild button; ChangeGuildStatus applies the same
  // pattern to the guild war.
  if (Region_Server() != "kr" && DataMain_Config::GetConfigInt("c_lock_guild") > 0)
    SetUI_ActiveSelf(ui_FootGuildBtn, false);
  LoadTheme();
  Load_LobbyHero();
  if (m_ToggleCostume) {
    // Handlers are removed before SetOn and ours is added after it, so bringing the toggle to the
    // stored state can't run OnToggle_Costume as if the player had pressed it.
    m_ToggleCostume->onChanged.RemoveAll();
    m_ToggleCostume->SetOn(m_LobbyHeroCostume >= 1);
    if (heroItemList) heroItemList->nCustomListValue1 = m_LobbyHeroCostume >= 1;
    m_ToggleCostume->onChanged.Add([self = Ref(this)](bool) {
      if (self) self->OnToggle_Costume();
    });
  }
}

/// The view behind everything, by the season.
void KxGameScreen02::LoadTheme() {
  if (!_ScrollRect || !_ScrollRect->Content()) return;
  animFadeThema = nullptr;
  // The number is padded to two digits: 3 asks for LobbyThema_03. If there is no such prefab,
  // LobbyThema_00 is tried.
  const std::string wanted = Format("LobbyThema_{0:D2}", DataMain_Config::GetConfigInt("c_lobby_background"));
  Object* theme = ResManager::GetResPrefab(wanted);
  if (!theme) theme = ResManager::GetResPrefab("LobbyThema_00");
  if (!theme) return;
  // The old view is removed only once a new one is at hand; with neither prefab found it stays in
  // place.
  DestroyChild(_ScrollRect->Content());
  animFadeThema = AddChildPlaced(_ScrollRect->Content(), theme)->Find<Animator>();
  // The animator rests until OnEnable has decided whether this showing plays the opening.
  if (animFadeThema) animFadeThema->SetEnabled(false);
}

void KxGameScreen02::OnEnable() {
  RvController::OnEnable();
  ClearMemory();
  FindObjects();
  if (UIWaiter* waiter = UIWaiter::Existing()) waiter->ShowWaiter(false, object->Name());
  if (UILoading* sign = UILoading::Existing()) sign->ShowLoading(false);
  isMakeHeroList = false;
  // 0 requests a layout of the speech bubble, which the next OnFrame carries out.
  nShowLayoutStory = 0;
  OnButton_ListClose();
  NetworkManager::GetQuestCount();
  FindHeroSkelo();
  UpdateHomeIcon();
  UpdateMainQuest();
  ShowLayout_StageAgain();
  heroStorySpeech.clear();
  Change_StoryText();
  Listen(UtilEventManager::checkCanvasUpdate, &KxGameScreen02::HandleEventManagerCheckCanvasUpdate);
  Listen(UtilEventManager::checkPacketResponse, &KxGameScreen02::HandleEventManagerCheckPacketResponse);
  if (UtilEventManager* hub = UtilEventManager::Instance()) hub->hitCheckGameMenu(object->Name());
  // The status is stored and drawn here, so OnFrame has to act only on later changes.
  m_PrevGuildPVPStatus = GuildStatus();
  ChangeGuildStatus(m_PrevGuildPVPStatus);
  PreLocalStatus::g_SelectStageInfo.UpdateRepeatWarStatus(_tagREPEATWAR_STATUS_TYPE::STOP);

  if (!TutorialDirector::Instance()->IsTutorialComplete(firstTutorial) && !IsStageCleared(firstStage)) {
    // Has to come before the exchange below: with the flag already true, a player who is new to
    // the game gets no opening fade and no delay, and CheckFirstTutorial covers the screen
    // instead.
    Selection::isScreenFadeStart = true;
    Start(CheckFirstTutorial());
  }
  float delay = 0;
  // The animator gets the flag's old value, so this must stay ahead of the exchange that sets it
  // to true.
  if (animFadeScreen) animFadeScreen->SetBool("Idle", Selection::isScreenFadeStart);
  // True only if the flag was still false, which makes the opening play once until something
  // clears the flag again. Without an animator the exchange isn't reached and the flag stays as it
  // is.
  const bool isFirst = animFadeScreen && !std::exchange(Selection::isScreenFadeStart, true);
  if (isFirst) {
    delay = 1.5f;
    if (animFadeMenu) animFadeMenu->SetEnabled(true);
  }
  if (animFadeThema) animFadeThema->SetEnabled(isFirst);
  Start(CenterView());
  Start(CheckDailyPopup(delay));
  Start(DropKeptScreens());
}

/// Screens that were visited are kept, with their pictures, until the next battle. He who doesn't fight would in the
/// end hold them all.
Routine KxGameScreen02::DropKeptScreens() {
  constexpr double keptSeconds = 90, idleSeconds = 30;
  // Set only while empty, so the 90 seconds run on across visits and don't start anew each time
  // the screen is shown.
  if (!keptSince_) keptSince_ = Clock::RealTime();
  const Ref<RvSceneManager> stack = RvSceneManager::Instance();
  // Screens are dropped only while nothing is opening or loading and this screen is on top;
  // otherwise one that is just coming into use might be among them.
  const auto isAlone = [&] {
    return !stack->m_IsBusy() && !Dialogs::IsSceneAnimWaiterShowing() && stack->GetTopSceneName() == object->Name();
  };
  while (stack) {
    co_await EndOfFrame();
    // The stack may have gone during the wait, so it is tested again before isAlone uses it.
    if (!stack || Clock::RealTime() < *keptSince_ + keptSeconds || !isAlone()) continue;
    // The count restarts at the drop itself. The idle wait of up to 30 seconds below thus lies
    // within the next 90 and doesn't add to them.
    keptSince_ = Clock::RealTime();
    stack->DestroyInactiveScenes({"KxGameLobbyMenu", object->Name()});
    co_await EndOfFrame();
    ClearMemory();
    while (stack && isAlone() && Clock::RealTime() < *keptSince_ + idleSeconds) co_await EndOfFrame();
    // The loop above also ends early when the player moves on, hence the second test: memory is
    // given back only after the full 30 seconds spent here.
    if (stack && isAlone()) UtilFunction::GiveBackFreeMemory();
  }
}

void KxGameScreen02::OnDisable() {
  RvController::OnDisable();
  DestroyChild(UI_HeroSkeloBase);
}

void KxGameScreen02::OnFrame() {
  UISettingLogic::Instance()->GetScreenRatio();  // tells all when the window has been resized
  // Several requests before this point cost one layout only. The counter is set before the call,
  // so a request raised during the layout isn't overwritten.
  if (nShowLayoutStory < 1) {
    nShowLayoutStory = 1;
    ShowLayout_StoryText();
  }
  // The assignment inside the argument stores the new status and passes it on, so each change is
  // drawn once.
  if (const auto status = GuildStatus(); status != m_PrevGuildPVPStatus)
    ChangeGuildStatus(m_PrevGuildPVPStatus = status);
  UpdateDravelPass();
}

Routine KxGameScreen02::CheckDailyPopup(float delay) {
  if (delay > 0) co_await Seconds(delay);
  co_await EndOfFrame();
  // Who only passes through, as from a quest to its place, has asked for his way by now: one of two requests would be
  // dropped, and this one can wait for the next visit.
  if (delay > 0 || !NetworkManager::m_clientSocket.IsAwaited()) Net::SendPacket_DailyDataUpdate();
  // The popup needs both the flag, which it clears itself when it opens, and a setting of 1 or
  // less, which its answers raise.
  RvSceneManager* stack = RvSceneManager::Instance();
  if (stack && UserData::m_isShowReviewPopup && PlayerPrefManager::Instance()->Setting_Review() <= 1)
    stack->PopUp("KxGamePopup_Review");
  // Reached whether or not a request was sent or a popup opened, so the wait in CheckAnimEnded can
  // end in each case.
  isCheck_AnimEnded = true;
}

void KxGameScreen02::OnAnimEnded(const std::string& curSn, const std::string& openType) {
  // The routine takes its strings by value because it goes on after this call has returned, when
  // the references may no longer hold.
  Start(CheckAnimEnded(curSn, openType));
}

/// The opening counts as ended, and a tutorial may begin, only when the day's data are asked for.
Routine KxGameScreen02::CheckAnimEnded(std::string curSn, std::string openType) {
  {
    // The cover is bound to this block, so it is gone before the base class learns that the
    // opening has ended.
    const NoticeCover cover(&GameUI_Notice::EnableEmptyBG);
    while (!isCheck_AnimEnded) co_await EndOfFrame();
  }
  RvController::OnAnimEnded(curSn, openType);
  Start(CenterView());
}

Routine KxGameScreen02::CenterView() {
  co_await EndOfFrame();  // the view has its size now
  CenterOnScrollRect(_ScrollRect);
}

Routine KxGameScreen02::CheckFirstTutorial() {
  // The cover lasts as long as the routine: until IsCheckTutorial turns true and a tenth of a
  // second more.
  const NoticeCover cover(&GameUI_Notice::EnableTutorialBlackBG);
  while (!IsCheckTutorial) co_await EndOfFrame();
  co_await Seconds(0.1f);
}

void KxGameScreen02::HandleEventManagerCheckCanvasUpdate() {
  // The view is centred at once, while the bubble is only requested and left to OnFrame.
  CenterOnScrollRect(_ScrollRect);
  nShowLayoutStory = 0;
}

void KxGameScreen02::HandleEventManagerCheckPacketResponse(PacketProtocol::EINTERCLIENT packet, std::int32_t nResult,
                                                           const std::vector<Value>&) {
  using enum PacketProtocol::EINTERCLIENT;
  if (IsDebugLog)
    Log(Format("HandleEventManagerCheckPacketResponse , name={0}, packet={1}, nResult={2}", object->Name(),
               PacketProtocol::NameOf(packet), nResult));
  switch (packet) {
    // What is used or bought may change the icons as well as the guild lock, so both are
    // refreshed. Both methods read the current state anew and need nothing from the packet.
    case IC_ItemUse:
    case IC_ItemBuy:
    case IC_Purchase:
      UpdateHomeIcon();
      UpdateMainQuest();
      break;
    case IC_ItemSell:
    case IC_ItemSellAll:
    case IC_RuneEquip:
    case IC_HeroRuneUpgrade:
    case IC_InventoryRuneUpgrade:
    case IC_RuneEquipAll:
    // This group leaves the home icons alone but also asks the marks of type AllQuestCount to look
    // again.
    case IC_QuestReward:
      UpdateMainQuest();
      if (UtilEventManager* hub = UtilEventManager::Instance())
        hub->hitCheckIndicator(static_cast<std::int32_t>(IndicatorShow::eIndicatorType::AllQuestCount));
      break;
    default: break;
  }
}

// --- What the buttons tell

void KxGameScreen02::UpdateHomeIcon() {
  if (ui_BuffEventBtn) ui_BuffEventBtn->SetData(false);
  ShowLock(ui_RuneButton, Unlock::RuneEquipment);
  ShowLock(ui_SilverStoreButton, Unlock::SilverStore);
  ShowLock(ui_RequestButton, Unlock::Missions);
  Object* const effect = ui_MonthlyPackageButton ? FindChildByName(ui_MonthlyPackageButton->object, "Effect") : nullptr;
  // Without a child named Effect the icon's tint isn't touched either. With one, a running package
  // shows the effect and a full-coloured icon; otherwise the effect is hidden and the icon grey.
  if (effect) {
    const bool isRunning = Net::CheckPackage_MonthleyPackage();
    SetUI_ActiveSelf(effect, isRunning);
    TintIcon(ui_MonthlyPackageButton, isRunning);
  }
  UpdateDravelPass();
}

/// A season may begin or end while the player is here.
void KxGameScreen02::UpdateDravelPass() { SetUI_ActiveSelf(ui_DravelPassButton, HasSeasonPass()); }

void KxGameScreen02::UpdateMainQuest() {
  // Either the locked cover or the particles are shown, not both. If stage 500 opened the guild, a
  // StageClear of 499 would be locked and 500 open.
  const bool isLocked = UserData::sCharacterData->StageClear < StageThatOpens(Unlock::Guild);
  SetUI_ActiveSelf(ui_DisableGuildBtn, isLocked);
  SetUI_ActiveSelf(ui_GuildParticle, !isLocked);
}

_tagGUILDPVPSTATUS KxGameScreen02::GuildStatus() const {
  // The call needs a variable for the remaining time, but only the status is used here.
  std::int32_t nRemainTime = 0;
  return GetGuildPVPStatus(*UserData::sMyGuildPVPGuildData, *UserData::sMyGuildPVPMatchData, nRemainTime);
}

void KxGameScreen02::ChangeGuildStatus(_tagGUILDPVPSTATUS status) {
  // The defaults show nothing. A closed guild war, a player without a guild and statuses not
  // listed below all keep them, so the setters at the end hide what an earlier status left on
  // screen.
  struct Look {
    const char* icon = nullptr;
    bool showsIcon = false;
    std::int32_t message = 0;  // 0: no label
  } look;
  const bool isClosed = Region_Server() != "kr" && DataMain_Config::GetConfigInt("c_lock_guild_war") > 0;
  if (!isClosed && UserData::sCharacterData->GuildSN >= 1) {
    switch (status) {
      // WAIT shows its label without the icon and FIND the icon without a label; the other two
      // looks show both.
      case WAIT: look = {"i_be_Info", false, 22347}; break;
      case FIND: look = {"i_be_Info", true, 0}; break;
      case READY:
      case WAR_SETTING: look = {"war_i_ready", true, 22348}; break;
      case WAR: look = {"war_i_attack", true, 22349}; break;
      default: break;
    }
  }
  // The sprite is replaced only when there is a new one, and before the icon is switched on, so
  // the old picture doesn't show with the new status.
  if (look.icon && m_GuildPVPStatusIcon) m_GuildPVPStatusIcon->SetSprite(ResManager::GetResSprite(look.icon));
  SetUI_ActiveSelf(m_GuildPVPStatusIcon, look.showsIcon);
  SetUI_ActiveSelf(m_GuildPVPStatusEffect, look.showsIcon);
  SetUI_ActiveSelf(ui_GuildWarState, look.message != 0);
  if (look.message) SetUI_Text(ui_GuildWarStateText, ResManagerMessage::GetMsg(look.message));
}

// --- The stage won last, once more

bool KxGameScreen02::CheckExploreShoatcut() {
  // True only if the stage that opens this function is cleared, a stage is stored, and the rows of
  // that stage and its area both exist. ShowLayout_StageAgain relies on the last point.
  const std::int32_t again = GameUserData::UserPrefs::PreGetInt(stageAgainKey);
  if (!IsStageCleared(StageThatOpens(Unlock::StageAgain)) || again <= 0) return false;
  const auto stage = DataStage_StageBase::Instance()->GetResource(again);
  return stage && DataStage_AreaBase::Instance()->GetResource(stage->excelData.area);
}

void KxGameScreen02::ShowLayout_StageAgain() {
  if (!ui_Button_StageAgain) return;
  constexpr std::int32_t again = 20644;
  nStageAgain = CheckExploreShoatcut() ? GameUserData::UserPrefs::PreGetInt(stageAgainKey) : 0;
  std::string label;
  if (nStageAgain > 0) {
    // Neither row is tested here: nStageAgain is above 0 only if CheckExploreShoatcut has just
    // found both.
    const auto stage = DataStage_StageBase::Instance()->GetResource(nStageAgain);
    const auto area = DataStage_AreaBase::Instance()->GetResource(stage->excelData.area);
    // Only Explore stages look for a difficulty. With one, the label joins stage and difficulty;
    // otherwise it joins area and stage, so area "Forest" and stage "3" give "Forest 3".
    const auto difficulty = area->eAreaModeType == AreaModeType::Explore
                                ? DataStage_Difficulty::Instance()->GetResource(stage->excelData.difficulty)
                                : nullptr;
    label = difficulty ? ResManagerMessage::GetMsg(StageMessage::withAddition, stage->excelData.stagename,
                                                   difficulty->excelData.difficulty_name)
                       : Format("{0} {1}", area->excelData.areaname, stage->excelData.stagename);
  }
  SetUI_ActiveSelf(ui_Button_StageAgain, !label.empty());
  if (!label.empty()) SetUI_ButtonText(ui_Button_StageAgain, ResManagerMessage::GetMsg(again, label));
  LayoutGroup* const bubble = ui_StoryData.ui_StoryPanel ? ui_StoryData.ui_StoryPanel->Get<LayoutGroup>() : nullptr;
  if (!bubble) return;
  // Width comes before height, since the height of wrapped text follows from its width. Both
  // passes run whether the button is shown or hidden.
  bubble->LayHorizontally();
  bubble->LayVertically();
}

void KxGameScreen02::OnClick_StageAgain() {
  Log(Format("::OnButton_StageAgain(), nStageAgain={0}", nStageAgain));
  if (nStageAgain <= 0) return;
  if (RvSceneManager* stack = RvSceneManager::Instance()) stack->CloseAllPopUp();
  GotoStage(nStageAgain);
}

void KxGameScreen02::GotoStage(std::int32_t stageIndex) {
  RvSceneManager* const stack = RvSceneManager::Instance();
  const auto stage = DataStage_StageBase::Instance()->GetResource(stageIndex);
  const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  // Leaves before anything is written, so an unknown stage doesn't disturb the earlier selection.
  if (!area || !stack) return;
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  selected.nAreaIndex = area->excelData.area_index;
  if (area->eAreaModeType == AreaModeType::AwakenDungeon) selected.nAreaRootIndex = 40000;
  if (area->eAreaModeType == AreaModeType::RuneDungeon) selected.nAreaRootIndex = 20000;
  // For Explore the stage selection is added first and so lies beneath the start screen. It is
  // added while the stage index is 0; the real index is set afterwards for the start screen.
  if (area->eAreaModeType == AreaModeType::Explore) {
    UserData::m_nExplore_Difficulty = stage->excelData.difficulty;
    selected.nStageIndex(0);
    stack->AddScreen("KxGamePopup_Select_ExploreStage");
  }
  selected.nStageIndex(stage->excelData.Index);
  selected.nRID = 0;
  Dialogs::ShowLoadWaiter("KxGamePopup_Start_Explore");
  stack->AddScreen("KxGamePopup_Start_Explore");
}
