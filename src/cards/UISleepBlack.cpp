/*
 * Covers the screen with a black panel after a time without touches, to save power, and takes it
 * away again. OnFrame watches touches and the clock, and SetBlackScreen is the one way in and out:
 * it switches the state at once, starts a slide or an animation, and EndSlide completes the
 * change. In between, m_State keeps the slider from being heard. While asleep the sound is muted,
 * the frame rate may be limited, and during a battle the texts are renewed every two seconds.
 */
#include "cards/UISleepBlack.h"

#include <algorithm>
#include <array>

#include "cards/stage/StageMessage.h"
#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/Region.h"
#include "data/general/DataGameUI_SceneMenu.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Story.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Difficulty.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "engine/base/Clock.h"
#include "engine/device/Input.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/App.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "net/records/Tower.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/UISettingLogic.h"
#include "ui/widgets/UITouchSlider.h"

REGISTER_COMPONENT(UISleepBlack);

namespace {
constexpr float secondsBetweenTexts = 2;

bool IsInBattle() {
  const RvSceneManager* stack = RvSceneManager::Instance();
  return stack && (stack->IsSceneActive("KxGamePlay02") || stack->IsSceneActive("KxGameLoadingTip"));
}
bool IsResultShown() {
  const RvSceneManager* stack = RvSceneManager::Instance();
  constexpr std::array results = {"KxGamePopup_BattleResult", "KxGamePopup_Guild_Dungeon_BattleResult",
                                  "KxGamePopup_GuildPVP_Result", "KxGamePopup_BossRaid_BattleResult"};
  return stack && std::ranges::any_of(results, [&](const char* result) { return stack->IsSceneActive(result); });
}

std::string StoryLabel(const DataStage_StageBaseRow& stage) {
  constexpr std::int32_t stageAndLevel = 22403;
  const auto difficulty = DataStage_Difficulty::Instance()->GetResource(NetworkModule::UserData::m_nExplore_Difficulty);
  if (!difficulty) return {};
  const auto line = DataMain_Story::Instance()->GetResource(stage.excelData.story_in);
  // A missing story line leaves its place in the message empty; only a missing difficulty leaves
  // out the whole label.
  const std::string said = line ? ResManagerMessage::GetMsg(line->excelData.L_Script) : std::string();
  return ResManagerMessage::GetMsg(stageAndLevel, stage.excelData.stagename, said,
                                   difficulty->excelData.difficulty_name);
}

/// How many battles are still to come of those that repeat by themselves; 0 also when none do.
std::int32_t RepeatsLeft() {
  const PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  const bool isRepeating = selected.CheckAutoRepeatWarStatus() != _tagREPEATWAR_STATUS_TYPE::STOP;
  return isRepeating ? selected.sRepeatWarSettingData.nRemainRepeatWarCount : 0;
}

/// What is being played, in a few words.
std::string StageLabel() {
  const auto& stage = PreLocalStatus::g_SelectStageInfo.tableStageBase;
  const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  if (!area) return {};
  switch (area->eAreaModeType) {
    case AreaModeType::PVPDungeon:
    case AreaModeType::TowerDungeon: return area->excelData.areaname;
    case AreaModeType::Explore: return StoryLabel(*stage);
    default: break;
  }
  const std::string &name = area->excelData.areaname, &stageName = stage->excelData.stagename;
  // An area and a stage of the same name would read as a repetition, so the name is given once.
  return name == stageName ? name : ResManagerMessage::GetMsg(StageMessage::withAddition, name, stageName);
}

/// The floor of the tower that is being played; 0 elsewhere.
std::int32_t TowerFloor() {
  const auto& stage = PreLocalStatus::g_SelectStageInfo.tableStageBase;
  const auto area = stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
  if (!area || area->eAreaModeType != AreaModeType::TowerDungeon) return 0;
  const std::int32_t month = NetworkModule::UserData::sTowerStageData->nTowerCurrentMonth;
  // The month is part of the lookup, so the stage alone doesn't settle the floor.
  const auto floor = DataStage_Tower_Floor::Instance()->GetResourceByStage(area, month, stage->excelData.Index);
  return floor ? floor->excelData.floor : 0;
}
}  // namespace

void UISleepBlack::OnCreate() {
  UtilFunction::SetUI_ActiveSelf(blackPanel, false);
  config_power_saving_mode = DataMain_Config::GetConfigInt("c_power_saving_mode_on");
  config_power_saving_framerate = DataMain_Config::GetConfigInt("c_power_saving_framerate");
  // The animator is enabled only while Animate runs, here and after each change.
  if (animator_sleep) animator_sleep->SetEnabled(false);
  // Only one slider is connected, and touchSlider takes precedence. WakeSlider must choose in the
  // same order, or the slider that is reset wouldn't be the one that is heard.
  if (touchSlider)
    touchSlider->m_ClickHandler = [this](Slider* slider) { Slider_OnChange(slider); };
  else if (sleep_Slider)
    sleep_Slider->onChanged.Add(this, [this](float) { OnValueChange_SleepSlider(); });
  // Only images that already have a sprite get the other logo. If the resource isn't found, they
  // all keep what they have.
  if (UtilFunction::Region_Server() == "tw")
    if (Sprite* logo = ResManager::GetResSprite("sleepmode_logo_tw"))
      for (Image* image : listSleepmodeLogo)
        if (image && image->GetSprite()) image->SetSprite(logo);
  Set_SleepMode();
}

void UISleepBlack::Set_SleepMode() {
  constexpr std::array<std::int32_t, 3> seconds = {60, 180, 600};
  const PlayerPrefManager* prefs = PlayerPrefManager::Instance();
  sleepmodeType = prefs->Setting_SleepMode_Type();
  const std::size_t chosen = static_cast<std::size_t>(prefs->Setting_SleepMode_Time());
  // A type below 1 gives 0, which IsTimeToSleep takes as not at all. Choices 0, 1 and 2 give 60,
  // 180 and 600 seconds, and any other gives 1800. That includes a negative one, since the cast to
  // an unsigned type makes it very large.
  sleepmodeTime = sleepmodeType < 1 ? 0 : chosen < seconds.size() ? seconds[chosen] : 1800;
  fTouchTime = UtilFunction::LogTime();
  UtilFunction::Log("UISleepBlack::Set_SleepMode(), sleepmodeTime=" + std::to_string(sleepmodeTime));
}

// Stays true through the slide of waking too, because the panel is hidden only in EndSlide.
bool UISleepBlack::IsShowingWaiter() const { return UtilFunction::GetUI_ActiveSelf(blackPanel.Get()); }
// Runs on leaving and on coming back, so the time spent away doesn't count as time without
// touches.
void UISleepBlack::OnApplicationPause(bool) { fTouchTime = UtilFunction::LogTime(); }

void UISleepBlack::OnDestroy() {
  // The limit is kept in UISettingLogic and would outlast this component if it were destroyed
  // asleep.
  if (isSlowed_) UISettingLogic::Instance()->LimitFrameRate(0);
}

void UISleepBlack::OnFrame() {
  if (!blackPanel || config_power_saving_mode <= 0) return;
  const float now = UtilFunction::LogTime();
  if (Input::PointerDown()) {
    fTouchTime = now;
    // With a slider, a press only restarts the wait and the slider does the waking. Without one,
    // any press wakes. The sleep check and the texts are left out for this frame.
    if (!WakeSlider() && isSleepEnable) SetBlackScreen(false, false);
    return;
  }
  // Counts as activity and puts sleep off, but doesn't wake.
  if (Input::KeyDown(Key::Escape)) fTouchTime = now;
  if (IsTimeToSleep()) SetBlackScreen(true, false);
  if (isSleepEnable && isSleepUpdate_GamePlayer && fTime_SleepUpdate < now) {
    fTime_SleepUpdate = now + secondsBetweenTexts;
    SetSceenMenuName(false);
  }
}

bool UISleepBlack::IsTimeToSleep() {
  const float now = UtilFunction::LogTime();
  const RvSceneManager* stack = RvSceneManager::Instance();
  // isSleepEnable is already false while the panel slides away, so IsShowingWaiter is needed as
  // well to keep sleep from starting in the middle of waking.
  if (sleepmodeTime <= 0 || isSleepEnable || IsShowingWaiter() || !stack || !stack->GetMenu()) return false;
  if (now <= fTouchTime + static_cast<float>(sleepmodeTime)) return false;
  if (Dialogs::IsLoadingShowing()) {
    fTouchTime += 1;  // asked again a second later
    return false;
  }
  // Type 2 doesn't sleep during a battle. Moving the touch time makes a full wait start over: with
  // 60 seconds, the question comes up again 60 seconds later, not in the next frame.
  if (sleepmodeType != 2 || !IsInBattle()) return true;
  fTouchTime = now;
  return false;
}

void UISleepBlack::SetBlackScreen(bool isBack, bool isDirect) {
  // A call for the state already held does nothing. Otherwise a second call to sleep would store
  // the muted volume as the one to restore.
  if (!blackPanel || isBack == isSleepEnable) return;
  fTouchTime = UtilFunction::LogTime();
  // A slide still under way has to end here, or its EndSlide would later complete the opposite
  // change.
  sliding_.Stop();
  isBack ? FallAsleep() : WakeUp();
  m_State = isBack ? AnimType::SHOW : AnimType::HIDE;
  if (!isDirect) sliding_ = Start(animator_sleep ? Animate(m_State) : Slide(m_State));
  // Without a running slide the end is set at once. If m_State stayed at SHOW or HIDE, both slider
  // handlers would ignore the player.
  if (isDirect || !sliding_.Running()) EndSlide(m_State);
}

void UISleepBlack::FallAsleep() {
  UtilFunction::SetUI_ActiveSelf(blackPanel, true);
  isSleepEnable = true;
  SetSceenMenuName(true);
  // Must be read before the next line mutes the sound; EndSlide sets it again after waking.
  volumeAwake_ = Sound::GlobalVolume();
  Sound::SetGlobalVolume(0);
  UtilFunction::SetUI_Slider(WakeSlider(), 0);
}

void UISleepBlack::WakeUp() {
  isSleepEnable = false;
  // The frame rate is freed before the slide, so waking isn't shown at the reduced rate. The
  // exchange clears the flag, and the limit is lifted only if this component had set it.
  if (std::exchange(isSlowed_, false)) UISettingLogic::Instance()->LimitFrameRate(0);
}

Routine UISleepBlack::Slide(AnimType type) {
  const Canvas* canvas = Canvas::Above(object);
  const float above = canvas ? canvas->Size().y : 0;
  const double start = Clock::RealTime();
  // Uses real time, so a changed time scale doesn't alter the length. On a canvas 1000 high, a t
  // of 0.25 puts the panel at 750 when it comes and at 250 when it goes.
  for (float t = 0; t < 1; t = static_cast<float>(Clock::RealTime() - start) / m_MaxAniTime) {
    if (m_AniRectTrans) m_AniRectTrans->SetAnchoredPosition({0, above * (type == AnimType::SHOW ? 1 - t : t)});
    co_await NextFrame();
  }
  EndSlide(type);
}

Routine UISleepBlack::Animate(AnimType type) {
  const char* const trigger = type == AnimType::SHOW ? "UITouchEffect_Start" : "UITouchEffect_End";
  animator_sleep->SetEnabled(true);
  co_await NextFrame();
  animator_sleep->SetTrigger(trigger);
  const double end = Clock::RealTime() + m_MaxAniTime;
  co_await Until([end] { return Clock::RealTime() >= end; });
  // Clears a trigger that the animator hasn't used up, so it can't fire when the animator is next
  // enabled.
  animator_sleep->ResetTrigger(trigger);
  animator_sleep->SetEnabled(false);
  EndSlide(type);
}

void UISleepBlack::EndSlide(AnimType type) {
  m_State = AnimType::NO_ANIM;
  if (m_AniRectTrans) m_AniRectTrans->SetAnchoredPosition({});
  fTouchTime = UtilFunction::LogTime();
  if (type == AnimType::SHOW) {
    const std::int32_t current = App::TargetFrameRate();
    // The limit must be positive and below the current rate. With 30 against 60 it is set; with 60
    // against 30 nothing changes, isSlowed_ stays false and waking has nothing to lift.
    if (config_power_saving_framerate <= 0 || config_power_saving_framerate >= current) return;
    Trace("UISleepBlack::AnimFadeShow(), targetFrameRate {0}, config_power_saving_framerate={1}", current,
          config_power_saving_framerate);
    isSlowed_ = true;
    UISettingLogic::Instance()->LimitFrameRate(config_power_saving_framerate);
    return;
  }
  UtilFunction::SetUI_ActiveSelf(blackPanel, false);
  isSleepUpdate_GamePlayer = isSleep_GameRepeat = false;
  UtilFunction::SetUI_Slider(WakeSlider(), 0);
  Sound::SetGlobalVolume(volumeAwake_);  // the music went on unheard; a page that has ended it stays without
}

// --- The slider

Slider* UISleepBlack::WakeSlider() const { return touchSlider ? touchSlider->sleepSlider.Get() : sleep_Slider.Get(); }

void UISleepBlack::Slider_OnChange(Slider* sleepSlider) {
  if (!sleepSlider) return;
  Trace("UISleepBlack::Slider_OnChange(), {0}, m_State={1}", sleepSlider->Value(), m_State);
  // Ignored during a slide, when the change of state is already decided.
  if (m_State != AnimType::NO_ANIM) return;
  if (sleepSlider->Value() > check_sliderValue)
    SetBlackScreen(false, false);
  else
    sleepSlider->SetValue(0);
}

void UISleepBlack::OnValueChange_SleepSlider() {
  // Unlike Slider_OnChange, this leaves a low value where it is: it runs on each change, and a
  // reset would undo a drag under way.
  if (!sleep_Slider || m_State != AnimType::NO_ANIM || sleep_Slider->Value() <= check_sliderValue) return;
  Trace("UISleepBlack::OnValueChange_SleepSlider(), Slider Value={0}, m_State={1}", sleep_Slider->Value(), m_State);
  SetBlackScreen(false, false);
}

// --- What it tells

void UISleepBlack::SetSceenMenuName(bool isInit) {
  const RvSceneManager* stack = RvSceneManager::Instance();
  const std::string scene = stack ? stack->GetTopSceneName() : std::string();
  const std::int32_t count = RepeatsLeft();
  // Whether this is a battle, and whether it repeats, is settled on falling asleep. Later calls
  // renew only the texts.
  if (isInit) {
    fTime_SleepUpdate = UtilFunction::LogTime() + secondsBetweenTexts;
    isSleepUpdate_GamePlayer = IsInBattle();
    isSleep_GameRepeat = isSleepUpdate_GamePlayer && count > 0;
    UtilFunction::SetUI_ActiveSelf(repeatText, isSleep_GameRepeat);
    Trace(
        "UITouchEffect::SetSceenMenuName(), isSleepUpdate_GamePlayer={0}, isSleep_GameRepeat={1}, sceneName={2}, "
        "sleepmodeType={3}, sleepmodeTime={4}",
        isSleepUpdate_GamePlayer, isSleep_GameRepeat, scene, sleepmodeType, sleepmodeTime);
  }
  if (!screenText) return;

  std::string main;
  if (isSleepUpdate_GamePlayer) {
    // Has to come before the test of isSleep_GameRepeat below, because BattleText can clear that
    // flag.
    main = BattleText();
  } else if (const auto row = DataGameUI_SceneMenu::Instance()->GetResource(scene)) {
    main = ResManagerMessage::GetMsg(row->excelData.screen_guard_name);
  }
  if (isSleep_GameRepeat) {
    constexpr std::int32_t battlesLeft = 22402, towerFloor = 22436;
    const std::int32_t floor = TowerFloor();
    // In the tower the floor takes the place of the number of battles left.
    UtilFunction::SetUI_Text(repeatText, floor > 0 ? ResManagerMessage::GetMsg(towerFloor, floor)
                                                   : ResManagerMessage::GetMsg(battlesLeft, count));
  }
  screenText->SetText(main);
}

std::string UISleepBlack::BattleText() {
  constexpr std::int32_t battleAt = 21655, isOver = 22434;
  if (IsResultShown()) {
    const RvSceneManager* stack = RvSceneManager::Instance();
    // The stack needs no check, since IsResultShown is true only when there is one. Between
    // repeated battles a result is shown too, but the flag stays set and the text goes on naming
    // the stage. Once no repeats are left and the reward list is open, the flag is cleared and the
    // text says it is over.
    const bool wasLast = RepeatsLeft() <= 0 && stack->IsSceneActive("KxGamePopup_RepeatWarRewardList");
    if (wasLast) {
      isSleep_GameRepeat = false;
      UtilFunction::SetUI_ActiveSelf(repeatText, false);
    }
    if (!isSleep_GameRepeat) return ResManagerMessage::GetMsg(isOver);
  }
  return ResManagerMessage::GetMsg(battleAt, StageLabel());
}

void UISleepBlack::Describe(Fields& f) {
  FIELDS(f, blackPanel, m_AniRectTrans);
  OPTIONAL_FIELDS(f, touchSlider, sleep_Slider, screenText, repeatText, animator_sleep, listSleepmodeLogo);
  FIELDS(f, m_MaxAniTime);
}
