/*
 * Shows the local player's account figures and a list of story scenes to replay, both read from
 * UserData. Enabling the screen builds both panels, and the tabs only switch which of them is
 * visible. A click on an area card moves the highlight and rebuilds the scene list, and a click on
 * a scene card opens the story popup. The opening film runs as a routine; whether it finishes or
 * is skipped, it ends in EndOpening, which undoes what PlayOpening did to the music, the menu and
 * the screen.
 */
#include "community/profile/KxGameScreen_UserInfo.h"

#include "cards/hero/HeroDisplay.h"
#include "cards/hero/SlotHeroCard.h"
#include "community/profile/AccountFigures.h"
#include "community/profile/ArenaSeasonBox.h"
#include "community/profile/ProfileProgress.h"
#include "community/profile/StoryCards.h"
#include "core/log/Trace.h"
#include "core/settings/Region.h"
#include "data/general/DataMain_PlayerLv.h"
#include "data/general/DataMain_Story.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Clock.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "modes/versus/Showing.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Guild.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/OpeningSound.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/ScreenMenu.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

REGISTER_COMPONENT(KxGameScreen_UserInfo);

namespace {
/// A scene that only tells its title is not worth seeing again.
bool IsWorthReplay(std::int32_t scene) {
  constexpr std::int32_t shortTitle = 96;
  const auto first = DataMain_Story::Instance()->GetResource(scene);
  // A scene id without a row is refused as well, so a stage that has no scene gets no card for it.
  return first && first->excelData.type != shortTitle;
}

// Choices 0 to 2 have a track of their own, 2 giving "bgm_intro_s02_jp", and from 3 on the common
// one plays. Negative choices must be sorted out by the caller.
std::string OpeningMusic(std::int32_t choice) {
  constexpr std::int32_t choices = 3;
  return choice < choices ? Format("bgm_intro_s{0:D2}_jp", choice) : "bgm_intro";
}
}  // namespace

void KxGameScreen_UserInfo::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, m_TabMenu, m_UserInfoPanel, m_StoryPanel, m_SlotHeroCard, m_Progress, m_UserNameText, m_GuildNameText,
         m_HeroCollectValueText, m_HeroCountValueText, m_TotalLoginValueText, m_LikeValueText, m_SkillLvValueText,
         m_TowerValueText, m_ArenaValueText);
  FIELDS(f, m_GuildEmblemImage, m_HeroCollectGauge, m_StoryAreaPanel, m_StorySelectPanel, m_SlotStoryAreaCardPanel,
         m_SlotStorySelectCardPanel, m_UIFX_Opening, m_SkipButton);
  CALLS(f, OnTab0, OnTab1, OnButtonMoreInfo, OnSkipButton);
}

void KxGameScreen_UserInfo::OnEnable() {
  RvController::OnEnable();
  // Both panels are built anew each time, so they show the current UserData. The chosen tab and
  // area are fields and carry over from the last showing.
  MakeList();
  MakeStoryPanel();
  ShowTab();
  Versus::Announce(this);
}

void KxGameScreen_UserInfo::OnDisable() {
  // A film still running has to end here, or the menu would stay hidden and the film's music would
  // go on after the screen has gone.
  OnSkipButton();
  RvController::OnDisable();
}

void KxGameScreen_UserInfo::OnKeyBack() {
  // During the film, back only ends the film and leaves the screen open.
  if (isOpeningShown) return OnSkipButton();
  RvController::OnKeyBack();
}

void KxGameScreen_UserInfo::OnTab(Tab tab) {
  // Only a toggle that is on may choose the tab, so a call for one that has just gone off changes
  // nothing.
  if (!m_TabMenu[tab]->IsOn()) return;
  m_SelectTabMenu = tab;
  ShowTab();
}

void KxGameScreen_UserInfo::ShowTab() {
  SetUI_ActiveSelf(m_UserInfoPanel, m_SelectTabMenu == information);
  SetUI_ActiveSelf(m_StoryPanel, m_SelectTabMenu == story);
}

// --- Information

void KxGameScreen_UserInfo::MakeList() {
  const CharacterData& player = *UserData::sCharacterData;
  const GuildData& guild = *UserData::sGuildData;
  const Ptr<HeroData> leader = UserData::dHeroDatas->GetData(player.DefenderHero);
  m_SlotHeroCard->slotClickHandler = HeroDisplay::OpenDetail;
  // Without a leader the card is given null rather than being left with the hero of an earlier
  // showing.
  m_SlotHeroCard->SetCardData(leader ? Make<HeroShowData>(leader) : nullptr, false);
  SetUI_Text(m_UserNameText, Format("Lv.{0} {1}", player.GetPlayerLevel(), player.Name));
  ProfileProgress::ShowGuild(m_GuildNameText, m_GuildEmblemImage, guild.GuildSN, guild.GuildName, guild.EmblemType);
  m_Progress->Show(UserData::dStageClearGrades->GetTotalStarGradeCount(), *UserData::dStageClearAreaProgressDatas);

  // Percentage, count and gauge all come from this one Share, so they cannot disagree.
  const AccountFigures::Share heroes = AccountFigures::CollectedHeroes();
  SetUI_Text(m_HeroCollectValueText, Format("{0:P}", heroes.Rate()));
  SetUI_Text(m_HeroCountValueText, Format("{0}/{1}", heroes.part, heroes.whole));
  m_HeroCollectGauge->SetMax(static_cast<float>(heroes.whole));
  m_HeroCollectGauge->SetValue(static_cast<float>(heroes.part));
  SetUI_TextNumber(m_TotalLoginValueText, AccountFigures::Counter(_tagQUESTCATEGORY::TOTAL_LOGIN, 1));
  SetUI_TextNumber(m_LikeValueText, player.Like);
  SetUI_TextNumber(m_SkillLvValueText, AccountFigures::SkillLevels());
  SetUI_TextNumber(m_TowerValueText, AccountFigures::TowerFloor(*UserData::sTowerStageData));
  const ArenaData& arena = *UserData::sArenaData;
  ArenaSeasonBox::ShowGrade(nullptr, m_ArenaValueText, arena.nArenaPoint, arena.nMasterGradeRatio);
}

void KxGameScreen_UserInfo::OnButtonMoreInfo() { Screens::PopUp("KxGamePopup_UserData"); }

// --- Story

void KxGameScreen_UserInfo::MakeStoryPanel() {
  constexpr std::int32_t normal = 1;
  m_StoryAreaPanel->DestroyChildren();
  // The opening stands first in the list and is never locked.
  AddAreaCard(m_OpeningID, false);
  // Areas are locked by their first stage only when StageClear names a known stage; otherwise no
  // area card is locked. The scene cards do their own check with IsCleared.
  const auto cleared = DataStage_StageBase::Instance()->GetResource(UserData::sCharacterData->StageClear);
  for (const auto& [index, area] : DataStage_AreaBase::Instance()->GetResEnumerator())
    if (area->eAreaModeType == AreaModeType::Explore && area->excelData.difficulty == normal &&
        area->excelData.start_stage_vol > 0)  // the row of the difficulty itself has no stages
      AddAreaCard(index, cleared && !UserData::dStageClearGrades->IsCleared(area->excelData.start_stage));
  MakeStorySelectList();
}

void KxGameScreen_UserInfo::AddAreaCard(std::int32_t AreaID, bool isLock) {
  auto* const card = Versus::AddCard<SlotStoryAreaCard>(m_StoryAreaPanel, m_SlotStoryAreaCardPanel);
  card->object->SetName(Format("Area_{0}", AreaID));
  card->m_ClickHandler = [this](std::int32_t id, Object* highlight) { OnButtonStoryAreaCard(id, highlight); };
  card->SetCardData(AreaID, isLock);
  // A rebuild destroys the old cards along with their highlight. The new card of the chosen area
  // is picked up here, so that the next click has the right highlight to switch off.
  if (AreaID != m_SelectStoryAreaID) return;
  m_sSelectAreaBG = card->m_SelectCardBG;
  SetUI_ActiveSelf(m_sSelectAreaBG, true);
}

void KxGameScreen_UserInfo::MakeStorySelectList() {
  m_StorySelectPanel->DestroyChildren();
  for (const auto& [index, stage] : DataStage_StageBase::Instance()->GetResEnumerator()) {
    if (stage->excelData.area != m_SelectStoryAreaID) continue;
    // A stage can have two cards, one for the scene before it and one for the scene after it, in
    // this order. Both stay locked until the stage is cleared.
    for (const bool isEnding : {false, true}) {
      if (!IsWorthReplay(isEnding ? stage->excelData.story_out : stage->excelData.story_in)) continue;
      auto* const card = Versus::AddCard<SlotStorySelectCard>(m_StorySelectPanel, m_SlotStorySelectCardPanel);
      card->object->SetName(Format("{0}_{1}", isEnding ? "After" : "Before", index));
      card->m_ClickHandler = OnButtonStorySelectCard;
      card->SetCardData(index, isEnding, !UserData::dStageClearGrades->IsCleared(index));
    }
  }
}

void KxGameScreen_UserInfo::OnButtonStoryAreaCard(std::int32_t AreaID, Object* highlight) {
  if (AreaID == m_SelectStoryAreaID) return;
  // The film is no selection: highlight, area and scene list stay as they are. As
  // m_SelectStoryAreaID does not change, a later click on the same card can start the film again.
  if (AreaID == m_OpeningID) return Open_Openning();
  SetUI_ActiveSelf(m_sSelectAreaBG, false);
  m_sSelectAreaBG = highlight;
  SetUI_ActiveSelf(m_sSelectAreaBG, true);
  // Must be set before the list is made, because MakeStorySelectList filters the stages by it.
  m_SelectStoryAreaID = AreaID;
  MakeStorySelectList();
}

// Gets only the ids from the card, so stage and scene are looked up again. If either has no row,
// nothing opens.
void KxGameScreen_UserInfo::OnButtonStorySelectCard(std::int32_t StageID, bool isEnding) {
  const auto stage = DataStage_StageBase::Instance()->GetResource(StageID);
  if (!stage) return;
  const std::int32_t scene = isEnding ? stage->excelData.story_out : stage->excelData.story_in;
  if (DataMain_Story::Instance()->GetResource(scene))
    Screens::PopUp("KxGamePopup_Story", Value::List{scene, false, Value(), StageID});
}

// --- The opening film

void KxGameScreen_UserInfo::Open_Openning() {
  // Ends a film that is still running, so that two routines never wait on the same animator.
  OnSkipButton();
  if (UtilFunction::Region_Server() != "jp") return PlayOpening("bgm_intro");
  // Shared between the popup and the callback: the number set on it there is read here afterwards.
  const auto choice = Make<OpeningSound>();
  Screens::PopUp("KxGamePopup_Intro_JapaneseSound", Value::List{choice, false}, {},
                 [screen = Ref<KxGameScreen_UserInfo>(this), choice] {
                   // The screen may be hidden by the time the callback runs, and a film started
                   // then would hide the menu with no skip button in view. A negative number means
                   // that nothing plays.
                   if (UtilFunction::GetUI_ActiveInHierarchy(screen) && choice->nOpeningNumber >= 0)
                     screen->PlayOpening(OpeningMusic(choice->nOpeningNumber));
                 });
}

void KxGameScreen_UserInfo::PlayOpening(const std::string& music) {
  if (RvSceneManager* const stack = RvSceneManager::Instance()) stack->Audio_PlayMusic(music, false);
  if (ScreenMenu* const menu = ScreenMenu::Current()) menu->HideMenu();
  // OnSkipButton and OnKeyBack go by this flag alone, so it is set before the routine starts.
  isOpeningShown = true;
  SetUI_ActiveSelf(m_SkipButton, true);
  SetUI_ActiveSelf(m_UIFX_Opening, true);
  m_OpenningRoutine = Start(WaitEffectOpening());
}

Routine KxGameScreen_UserInfo::WaitEffectOpening() {
  // The first limit is for an animator without a controller, which has no state to watch. The
  // second caps the wait for the "Finish" state.
  constexpr float stillSeconds = 30, longestSeconds = 180;
  if (m_UIFX_Opening->Controller()) {
    m_UIFX_Opening->SetTrigger("Start");
    float time = 0;
    // Looks at the state once a frame and adds up the frame times. Without the cap, an animation
    // that never reaches "Finish" would keep the menu hidden until someone skips.
    for (; m_UIFX_Opening->StateTag() != "Finish" && time < longestSeconds; time += Clock::DeltaTime())
      co_await EndOfFrame();
    Trace(" ---> DebugLoadTime, name={0}, WaitEffectOpening() #1, fAniTime={1}", object->Name(), time);
  } else {
    Trace("*** Warning , name={0}, WaitEffectOpening() #2", object->Name());
    co_await Seconds(stillSeconds);
  }
  EndOpening();
}

// Called by the button, the back key, OnDisable and Open_Openning, often with no film running. The
// flag then keeps EndOpening from changing the music and the menu for nothing.
void KxGameScreen_UserInfo::OnSkipButton() {
  m_OpenningRoutine.Stop();
  if (isOpeningShown) EndOpening();
}

// Leaves the routine alone, because the routine itself calls this as its last step; whoever ends
// the film early has to stop the routine first, as OnSkipButton does.
void KxGameScreen_UserInfo::EndOpening() {
  isOpeningShown = false;
  if (RvSceneManager* const stack = RvSceneManager::Instance()) stack->Audio_BeforeMusic();
  if (ScreenMenu* const menu = ScreenMenu::Current()) menu->ShowMenu();
  SetUI_ActiveSelf(m_SkipButton, false);
  SetUI_ActiveSelf(m_UIFX_Opening, false);  // which rewinds it
}
