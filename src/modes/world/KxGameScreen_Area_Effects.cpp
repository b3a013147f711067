/*
 * Plays the map's celebrations as a chain of coroutines. Check_Open_Star runs on each redraw and
 * starts either the star effect, which flies a star and shows a banner, or the check for a newly
 * opened mode. The star effect, when it runs through, goes on to that same check, which ends by
 * updating the new-area marks on the cards. What is due lies in PreLocalStatus::g_SelectStageInfo
 * and is zeroed once used, so a later redraw does not play it again.
 */
#include <algorithm>
#include <iterator>
#include <string_view>
#include <utility>

#include "cards/rules/GameRules.h"
#include "cards/stage/StageMessage.h"
#include "core/log/Log.h"
#include "data/general/DataMain_Config.h"
#include "data/resources/ResManagerMessage.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/device/Sound.h"
#include "engine/device/Window.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "modes/world/KxGameScreen_Area.h"
#include "modes/world/SelectAreaCard.h"
#include "net/requests/events/EventPopups.h"
#include "net/session/PreLocalStatus.h"
#include "ui/RoutineGuards.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/SceneHold.h"
#include "ui/stack/Screens.h"
#include "ui/stack/TutorialDirector.h"

namespace {
// A null trigger means that there is no banner to play; ShowBanner then logs and leaves.
struct StarBanner {
  const char *trigger = nullptr, *sound = "";
};

StarBanner BannerOf(std::int32_t stars, bool opensLevel) {
  switch (stars) {
    // One star is the only case that looks further. Until the configured stage is cleared it has a
    // banner of its own, whether or not a level opens; after that it needs a next level, or the
    // trigger stays null.
    case 1:
      if (!UtilFunction::IsStageCleared(DataMain_Config::GetConfigInt("c_adventure_mode_open_stage")))
        return {"UIFX_world_open1_s", "World_open_01"};
      return {opensLevel ? "UIFX_world_open1" : nullptr, "World_open_01"};
    case 2: return {"UIFX_world_open2", "World_open_02"};
    case 3: return {"UIFX_world_open3_s"};
    default: return {};
  }
}

// Level names must be consecutive messages: difficulty 1 reads firstLevel itself and difficulty 3
// reads firstLevel + 2. A null area gives an empty text, which the banner relies on when no level
// follows.
std::string NameWithLevel(const StageRules::AreaRow& area) {
  return area ? area->excelData.areaname + " " +
                    ResManagerMessage::GetMsg(StageMessage::firstLevel + area->excelData.difficulty - 1)
              : "";
}

void LogStarFault(const Component* map, std::string_view where) {
  const auto& due = PreLocalStatus::g_SelectStageInfo;
  UtilFunction::LogError(Format(
      "*** Error , name={0}::{1}, Open_Clear_All_Stage_AreaId={2}, Open_Clear_All_Stage_Star={3}",
      UtilFunction::LogComponentName(map), where, due.Open_Clear_All_Stage_AreaId, due.Open_Clear_All_Stage_Star));
}

/// The areas at the map's eastern end lie outside a narrow window.
bool IsOutOfSight(std::int32_t area) {
  // This is 16:9. A window of 1920x1080 is not below it and counts as wide enough, while 1024x768,
  // about 1.33, is narrow.
  constexpr float wide = 1.7777778f;
  const float shape = static_cast<float>(Window::Width()) / static_cast<float>(Window::Height());
  return (area == 4 || area == 6 || area == 7) && shape < wide;
}
}  // namespace

void KxGameScreen_Area::Check_Open_Star() {
  // A redraw during the star effect must neither hide its panel nor start it a second time.
  if (starEffect_.Running()) return;
  UtilFunction::SetUI_ActiveSelf(ui_OpenStar_Panel.OpenStar_Panel, false);
  // Raises the flag and reads its old value in one step, so a map opened without a payload passes
  // over its first drawing and goes on from the second.
  if (!std::exchange(isCheckOpenMode, true)) return;
  if (PreLocalStatus::g_SelectStageInfo.Open_Clear_All_Stage_AreaId > 0)
    starEffect_ = Start(WaitEffectOpenStar());
  else
    Start(Check_Open_Area_Mode(true));
}

Routine KxGameScreen_Area::WaitUntilShown() {
  if (CheckSceneWaitKey()) co_await NextFrame();
  // Both must hold: the base controller's tutorial check is done, and the opening time set in
  // OnEnable has passed.
  co_await Until([this] { return IsCheckTutorial && UtilFunction::LogTime() >= fTimeAniArea; });
}

/// All stars of a level were won in an area.
Routine KxGameScreen_Area::WaitEffectOpenStar() {
  co_await WaitUntilShown();
  // Leaves the pending values in place, so a later redraw can try the celebration again.
  if (TutorialDirector::Instance()->IsShowTutorial()) co_return;
  const std::int32_t number = PreLocalStatus::g_SelectStageInfo.Open_Clear_All_Stage_AreaId,
                     stars = PreLocalStatus::g_SelectStageInfo.Open_Clear_All_Stage_Star;
  // Area numbers start at 1 and the list at 0. A number outside the story gives no card and ends
  // the effect below.
  const Ref<SelectAreaCard> card =
      number >= 1 && number <= AreaIndex::storyAreas ? SelectAreaList[number - 1] : nullptr;
  if (IsOutOfSight(number)) {
    // Scrolls to the right-hand end, then gives the view a frame to move before the card's star is
    // used as a target.
    sScollRect->SetNormalizedPosition({1, 0});
    co_await NextFrame();
  }
  const AreaRow before = DataStage_AreaBase::Instance()->GetResource(AreaIndex::Story(stars, number));
  if (!card || !before) co_return LogStarFault(this, "Check_OpenStar()");

  // A missing scene manager counts as ready, otherwise this would wait forever.
  co_await Until([] { return !RvSceneManager::Instance() || !RvSceneManager::Instance()->IsWaitSceneCoroutine(); });
  {
    // The guards end in reverse order: the panel is hidden, the hold is released, and last
    // EndStarEffect clears the values and brings the menu back. It has to be last, since
    // ShowBanner still reads the star count from the shared values.
    const AtEnd told(EndStarEffect);
    const SceneHold hold(object->Name());
    if (RvSceneManager* const stack = RvSceneManager::Instance()) stack->HideMenu();
    const ShownWhile panel(ui_OpenStar_Panel.OpenStar_Panel);
    // Star 1 is image 0. A count outside the images skips the flight, but the banner still
    // follows.
    if (stars >= 1 && stars <= std::ssize(card->selectAreaCard.StarImg))
      co_await FlyStar(card->selectAreaCard.StarImg[stars - 1]);
    // For one star in area 4 the banner names area 4 of level 1 as completed and area 4 of level 2
    // as opened. At the top level there is no next one, so null is passed.
    co_await ShowBanner(before, stars < AreaIndex::storyLevels
                                    ? DataStage_AreaBase::Instance()->GetResource(AreaIndex::Story(stars + 1, number))
                                    : nullptr);
  }
  DrawUI();
  // False keeps the event popup from following directly on the celebration.
  Start(Check_Open_Area_Mode(false));
}

Routine KxGameScreen_Area::FlyStar(Ref<Image> star) {
  constexpr float shortest = 4, longest = 10;
  const Ref<Object> effect = ui_OpenStar_Panel.UIFX_world_star;
  co_await Seconds(0.1f);
  Sound::Play("World_star");
  effect->SetPosition(star->object->Position());
  const ShownWhile shown(effect);
  co_await NextFrame();
  // Without an animator the length is 0, which logs the warning and still flies the star for the
  // shortest time.
  const Animator* const motion = effect->Find<Animator>();
  const float length = motion ? motion->StateLength() : 0;
  if (length <= 1)
    UtilFunction::LogWarning(
        Format("*** Error KxGameScreen_Area::WaitEffectOpenStar() UIFX_world_star, Ani length={0}", length));
  // A length of 0 becomes 4 seconds, 6 stays 6 and 12 is cut to 10.
  const float end = UtilFunction::LogTime() + Clamp(length, shortest, longest);
  while (UtilFunction::LogTime() < end) {
    effect->SetPosition(star->object->Position());  // the map may still glide
    co_await NextFrame();
  }
}

Routine KxGameScreen_Area::ShowBanner(AreaRow before, AreaRow after) {
  constexpr float shortest = 3.75f;
  const Ref<Object> banner = ui_OpenStar_Panel.UIFX_world_open;
  UtilFunction::SetUI_Text(banner->Find<Text>("comptext_1"), NameWithLevel(before));
  UtilFunction::SetUI_Text(banner->Find<Text>("comptext_2"), ResManagerMessage::GetMsg(StageMessage::completed));
  UtilFunction::SetUI_Text(banner->Find<Text>("opentext_1"), NameWithLevel(after));
  UtilFunction::SetUI_Text(banner->Find<Text>("opentext_2"), ResManagerMessage::GetMsg(StageMessage::opened));
  const Ref<Animator> motion = banner->Find<Animator>();
  if (!motion) co_return;
  const StarBanner shown = BannerOf(PreLocalStatus::g_SelectStageInfo.Open_Clear_All_Stage_Star, after != nullptr);
  // The texts are already set by now, but the banner has not been shown, so leaving here needs no
  // tidying up.
  if (!shown.trigger) co_return LogStarFault(this, "WaitEffectOpenStar() TrigerEmpty");
  Sound::Play(shown.sound);
  const ShownWhile showing(banner);
  motion->SetTrigger(shown.trigger);
  // The banner stays up for this wait, since its guard hides it when the routine ends. A state of
  // 2 seconds is held for 3.75, one of 5 for 5.
  co_await Seconds(std::max(shortest, motion->StateLength()));
}

void KxGameScreen_Area::EndStarEffect() {
  // With the area at 0, the next Check_Open_Star takes the way to the mode check instead of
  // replaying the effect.
  PreLocalStatus::g_SelectStageInfo.Open_Clear_All_Stage_AreaId = 0;
  PreLocalStatus::g_SelectStageInfo.Open_Clear_All_Stage_Star = 0;
  if (RvSceneManager* const stack = RvSceneManager::Instance()) stack->ShowMenu();
}

Routine KxGameScreen_Area::Check_Open_Area_Mode(bool showEventPopup) {
  if (CheckSceneWaitKey()) co_await NextFrame();
  // Reading and clearing in one step makes the popup appear once, however often the map is
  // redrawn. A value of 3 asks for UIFX_map_open_3, and the event popup is then left out.
  if (const std::int32_t opened = std::exchange(PreLocalStatus::g_SelectStageInfo.Open_Area_Mode, 0); opened > 0) {
    Sound::Play("POPUP_open_newmode");
    Screens::PopUp("KxGamePopup_TutorialStory", Value::List{Format("UIFX_map_open_{0}", opened), Value()});
  } else if (showEventPopup) {
    Net::ShowWorldMapEventPopup();
  }
  Start(WaitNewAreaNavi());
}

Routine KxGameScreen_Area::WaitNewAreaNavi() {
  co_await WaitUntilShown();
  co_await NextFrame();
  // The cards are called during a tutorial as well, but with false, so the effect is refused
  // explicitly and not just left as it was.
  for (SelectAreaCard* const card : SelectAreaList)
    if (card) card->ShowNewAreaEffect(!TutorialDirector::Instance()->IsShowTutorial());
}
