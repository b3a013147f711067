/*
 * Runs the check that picks a tutorial for an opened screen, and watches over the one that plays.
 * CheckTutorial starts updateTutorial, which queues behind a running check, waits for the screen
 * to settle, tries the candidates in table order and hands the first that passes to PrepareOverlay
 * and StartChosen. strWaitSceneName is the lock between checks: once it is set, Finish has to
 * clear it on every way out. Meanwhile OnLateFrame stops a tutorial whose screen or control is
 * gone, and asks again for one that another screen has interrupted.
 */
#include "tutorial/director/UITutorial.h"

#include <algorithm>

#include "cards/hero/HeroItemList.h"
#include "core/UtilEventManager.h"
#include "core/log/Trace.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Toggle.h"
#include "net/records/Account.h"
#include "net/records/HeroShowData.h"
#include "net/records/Inventory.h"
#include "net/records/StageProgress.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "tutorial/overlay/Waypost.h"
#include "tutorial/overlay/WaypostEventsSystem.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

REGISTER_COMPONENT(UITutorial);

using Lumenwick::Waypost::tutorial;
using NetworkModule::UserData;

namespace {
// The assignment runs during static initialisation; the bool is only there to carry it.
[[maybe_unused]] const bool isDirectorKnown =
    (TutorialDirector::Find = []() -> TutorialDirector* { return UITutorial::Existing(); });

constexpr std::int32_t firstTutorialIndex = 10000, failed = -1;
constexpr std::int32_t firstStage = 100100, wayToFirstStage[] = {50001, 50002};
constexpr const char* home = "KxGameScreen02";

/// The very first stage is on no map: only the lesson that opens its start screen leads there.
bool IsFirstFightDue() {
  const auto* const rows = DataQuest_Tutorial::Instance()->GetResEnumerator().Find(wayToFirstStage[0]);
  // The last frame of tutorial 50001 holds the shortcut; if the table sends it to another stage,
  // nothing is due.
  const auto way = rows ? (*rows)->back()->shortcutData : nullptr;
  return way && way->nValue == firstStage && !UserData::dStageClearGrades->IsCleared(firstStage);
}

bool WearsRune(std::int32_t slot) {
  const auto* const rune = Selection::selectHero ? Selection::selectHero->dRuneDatas->Datas.Find(slot) : nullptr;
  return rune && (*rune)->ISN > 0;
}

bool CanBeUsed(const Object* control) {
  // A part that the object doesn't have can't be off, so an object with neither button nor toggle
  // can be used.
  const auto isOff = [](const Selectable* part) { return part && !(part->Enabled() && part->Interactable()); };
  return control && !isOff(control->Get<Button>()) && !isOff(control->Get<Toggle>());
}
}  // namespace

void UITutorial::Describe(Fields& f) { FIELDS(f, _screen, tmObject, tmEvents, tmPrefabs, listSceneSkip); }

void UITutorial::OnCreate() {
  if (!Claim()) return;
  HideTutorial();
  // The search only fills in what the fields have left empty.
  if (!tmObject) tmObject = FindInScenes<WaypostScript>(Search::All);
  if (!tmEvents) tmEvents = FindInScenes<WaypostEventsSystem>(Search::All);
  tutorial::tmObject = tmObject;
  tutorial::tmEvents = tmEvents;
  if (tmObject) tmObject->tmPrefabs = tmPrefabs;
  if (tmEvents) {
    tmEvents->checkTutorialSuccess.Add(this, [this](std::int32_t id, bool skip) { OnTutorialSuccess(id, skip); });
    tmEvents->checkTutorialEnd.Add(this, &UITutorial::OnTutorialEnd);
  }
  UtilEventManager::checkResponseTutorial.Add(this, &UITutorial::HandleEventManagerCheckResponseTutorial);
  UtilEventManager::checkCanvasLayout.Add(this, &UITutorial::HandleEventManagerCheckCanvasLayout);
}

/// A screen that is put away takes its tutorial with it. It is still there by now, and so is all that it has borrowed.
void UITutorial::OnLateFrame() {
  // Stands before the return below, because an interrupted tutorial can resume only while none is
  // shown.
  ResumeInterrupted();
  if (!IsShowTutorial() || !tmObject) return;
  const RvController* const screen = tmObject->sceneObject;
  const bool isGone = !screen || screen->object->Dying() || !screen->object->ActiveInHierarchy();
  // The target is tested last, so its time away is counted only while the screen and the overlay
  // still hold.
  if (isGone || (tmObject->uiCanvasTutorial && !tmObject->ChangePostion()) || IsTargetLost()) tutorial::Stop(false);
}

/// A popup has ended the tutorial of the screen below it. It goes on when the player sees that screen again.
void UITutorial::ResumeInterrupted() {
  const Ref<RvController> screen = interrupted_.screen;
  if (interrupted_.sceneName.empty() || IsWaitTutorial()) return;
  const RvSceneManager* const screens = RvSceneManager::Instance();
  // Still covered by another screen: the note is kept and tried again next frame. A screen that is
  // gone or inactive falls through, and the note is dropped.
  if (screen && screen->object->ActiveInHierarchy() && screens->GetTopSceneName() != screen->object->Name()) return;
  // Emptied before the new check, which would otherwise be asked for again in later frames. The
  // tutorial is chosen and built anew, not continued at its old frame.
  const std::string sceneName = std::exchange(interrupted_, {}).sceneName;
  if (screen && screen->object->ActiveInHierarchy()) CheckTutorial(sceneName, screen);
}

/// The screen has hidden or switched off the control that ends the frame, for longer than a redraw takes: the player
/// would be left in the dark with nothing to touch.
bool UITutorial::IsTargetLost() {
  constexpr float patience = 2;
  Object* const target = CurrentTarget();
  // A frame that doesn't wait for a click on its target may lose it without ending.
  const bool isAwaited =
      target && (tmObject->frame_data->detectUIButtonClicks || tmObject->frame_data->detectUIToggleClicks);
  const bool isAway = isAwaited && !(target->ActiveInHierarchy() && CanBeUsed(target));
  const bool isSameTarget = std::exchange(lastTarget_, Ref(target)) == target;
  // Adds up only while the same target stays away; its return or a change of target starts again
  // from 0. Away for 1.5 seconds, back for one frame and away for 1.5 again doesn't end the
  // tutorial.
  targetAwayFor_ = isAway && isSameTarget ? targetAwayFor_ + Clock::RealDeltaTime() : 0;
  return targetAwayFor_ > patience;
}

// --- What screens ask

bool UITutorial::IsShowTutorial() const { return UtilFunction::GetUI_ActiveSelf(_screen.Get()) && tutorial::isPlaying; }
bool UITutorial::IsWaitTutorial() const {
  // Also true while a check is still running and nothing is on show yet.
  return IsShowTutorial() || !strWaitSceneName.empty() || Screens::IsWaiting();
}
void UITutorial::HideTutorial() { UtilFunction::SetUI_ActiveSelf(_screen.Get(), false); }
Object* UITutorial::CurrentTarget() const { return IsShowTutorial() ? tmObject->frame_data->Target() : nullptr; }
bool UITutorial::IsTutorialAtBackButton() const {
  const Object* const target = CurrentTarget();
  return target && (target->Name() == "BackButton" || target->Name() == "_ButtonBack");
}

bool UITutorial::Skip_CheckTutorial(const Object* targetTrans) const {
  // False without a target, so nothing is held back when no tutorial points at a control.
  return CurrentTarget() && CurrentTarget() != targetTrans;
}

bool UITutorial::IsTutorialTarget(const std::string& card) const {
  // The target may lie anywhere below the card, hence the search upwards by name. Without a target
  // each card passes.
  return !CurrentTarget() || CurrentTarget()->FindUp(card);
}

bool UITutorial::IsTutorialSceneSkip(const std::string& curSn) const {
  return std::ranges::count(listSceneSkip, curSn) > 0;
}

std::string UITutorial::DescribeTutorialFrame() const {
  const Object* const target = CurrentTarget();
  if (!target) return {};
  return Format("tutorial_Index={0}, sceneName={1}, targetName={2}, parentName={3}", tmObject->tutorial_Index,
                tmObject->sceneName, target->Name(), target->Parent() ? target->Parent()->Name() : "");
}

// --- The check of a scene

bool UITutorial::Check::IsSceneShown() const {
  return objScene && objScene->IsOpenShow && objScene->object->ActiveInHierarchy();
}

std::string UITutorial::Check::SceneState() const {
  if (!objScene) return ", null == objScene";
  return Format(", IsOpenShow={0}, IsOpenFocus={1}, activeInHierarchy={2}", objScene->IsOpenShow, objScene->IsOpenFocus,
                objScene->object->ActiveInHierarchy());
}

void UITutorial::CheckTutorial(const std::string& sceneName, RvController* objScene) {
  if (!tmObject || !objScene || !RvSceneManager::Instance()) return;
  Trace(" ---> DebugLoadTime, name={0}, CheckTutorial(), sceneName={1}", object->Name(), sceneName);
  // A second request for the scene under check is dropped; one for another scene waits its turn in
  // updateTutorial.
  if (strWaitSceneName == sceneName)
    return Trace(" ---> DebugLoadTime, name={0}, CheckTutorial() #Skip WaitSceneName, sceneName={1}", object->Name(),
                 sceneName);
  if (hasRecord_ && objScene->object->ActiveInHierarchy()) {
    Start(updateTutorial(sceneName, objScene));
    return;
  }
  Trace(" ---> DebugLoadTime, name={0}, CheckTutorial() #Skip activeInHierarchy, sceneName={1}", object->Name(),
        sceneName);
  // No routine will run to set this in Finish, so it is set here.
  objScene->IsCheckTutorial = true;
}

void UITutorial::Finish(const Check& check) {
  strWaitSceneName.clear();
  if (check.objScene) check.objScene->IsCheckTutorial = true;
}

// Both parameters are taken by value, since the routine lives on for many frames after its caller
// has returned.
Routine UITutorial::updateTutorial(std::string sceneName, Ref<RvController> objScene) {
  const auto check = Make<Check>();
  check->sceneName = sceneName;
  // "A/B" gives "A"; a name without a slash is its own root, as substr then takes the whole
  // string.
  check->sceneRootName = sceneName.substr(0, sceneName.find('/'));
  check->objScene = objScene;
  Trace(" ---> DebugLoadTime, name={0}, updateTutorial() #0, sceneName={1}", object->Name(), sceneName);
  while (!strWaitSceneName.empty()) co_await EndOfFrame();
  // Nothing suspends between the end of the loop and this line, so two waiting checks can't both
  // take the lock.
  strWaitSceneName = sceneName;
  Trace(" ---> DebugLoadTime, name={0}, updateTutorial() #1, sceneName={1}", object->Name(), sceneName);

  if (tutorial::isPlaying) {
    // A check that has waited until its own scene is gone ends nobody's tutorial.
    if (!Screens::IsSceneActive(check->sceneRootName) || tmObject->sceneRootName == check->sceneRootName)
      co_return Finish(*check);
    // ResumeInterrupted reads this note once the other screen is out of the way.
    interrupted_ = {tmObject->sceneName, tmObject->sceneObject};
    tutorial::Stop(false);
  }
  co_await AwaitScene(check);
  if (check->IsSceneShown() && Screens::IsSceneActive(check->sceneRootName))
    co_await Choose(check);
  else
    Trace(" ---> DebugLoadTime, name={0}, updateTutorial() #Skip, sceneName={1}{2}", object->Name(), sceneName,
          check->SceneState());
  // The screen is tested again because Choose may have waited for seconds. PrepareOverlay comes
  // last, as it reads both the chosen rows and the screen.
  if (!check->chosen || !check->IsSceneShown() || !PrepareOverlay(*check)) co_return Finish(*check);

  if (StartChosen(*check)) {
    // The lock is released before the hub is told, so a check of this scene asked for by a
    // listener isn't dropped as a duplicate.
    Finish(*check);
    if (UtilEventManager* const hub = UtilEventManager::Instance()) hub->hitCheckTutorial(sceneName);
    Trace(" ---> DebugLoadTime, name={0}, updateTutorial() #9, sceneName={1}", object->Name(), sceneName);
    // All its frames were empty: the check for the next one was passed over, as this one still ran.
    if (!tutorial::isPlaying && IsTutorialComplete(tmObject->tutorial_Index)) CheckTutorial(sceneName, objScene);
  } else {
    // The lock is held until the overlay's tutorials are cleared, so the next check can't start in
    // the middle of it.
    co_await EndOfFrame();
    tutorial::Stop(false);
    tmObject->ClearTutorials();
    Finish(*check);
  }
}

Routine UITutorial::AwaitScene(Ptr<Check> check) {
  // At least one frame passes, even when no screen is waiting.
  do co_await EndOfFrame();
  while (Screens::IsWaiting());
  if (!Screens::IsSceneActive(check->sceneRootName)) {
    Trace(" ---> DebugLoadTime, name={0}, updateTutorial() #Skip IsSceneActive, sceneName={1}, sceneRootName={2}",
          object->Name(), check->sceneName, check->sceneRootName);
    co_return;
  }
  // Each flag has its own two seconds, so both together may take about four. A missing IsAnimEnded
  // is only logged, but without IsOpenShow the caller gives up, because IsSceneShown asks for it.
  co_await AwaitFlag(check, &RvController::IsAnimEnded, "IsAnimEnded");
  co_await AwaitFlag(check, &RvController::IsOpenShow, "IsOpenShow");
}

Routine UITutorial::AwaitFlag(Ptr<Check> check, bool RvController::* flag, const char* name) {
  constexpr double patience = 2;
  // The screen is tested in each round, as it may go away during the wait; the loop then ends
  // without a warning.
  for (const double deadline = Clock::RealTime() + patience; check->objScene && !(*check->objScene.*flag);) {
    if (Clock::RealTime() > deadline)
      co_return UtilFunction::LogWarning(Format("*** Warning , name={0}, updateTutorial() #Wait {1} , sceneName={2}{3}",
                                                object->Name(), name, check->sceneName, check->SceneState()));
    co_await EndOfFrame();
  }
}

// --- The choice

bool UITutorial::IsCandidate(const DataQuest_TutorialRow& first, const std::string& sceneName) const {
  // Only the first row of a tutorial decides. A beforeCheck below 1 asks for no earlier tutorial;
  // otherwise that one has to be complete.
  const stDataQuest_Tutorial& row = first.excelData;
  return row.sceneName == sceneName && row.tm_index >= firstTutorialIndex && !IsTutorialComplete(row.tm_index) &&
         (row.beforeCheck < 1 || IsTutorialComplete(row.beforeCheck));
}

Routine UITutorial::Choose(Ptr<Check> check) {
  // Who comes home without having won it is led there again, as after a login.
  if (check->sceneName == home && IsFirstFightDue())
    for (const std::int32_t step : wayToFirstStage) std::erase(listTutorialResult, step);
  std::vector<Ptr<const Rows>> candidates;  // the table may be loaded anew while a precondition waits
  for (const auto& [index, rows] : DataQuest_Tutorial::Instance()->GetResEnumerator())
    if (IsCandidate(*rows->front(), check->sceneName)) candidates.push_back(rows);
  // The table's order is the priority: a later tutorial gets its turn only when the preconditions
  // of all earlier candidates have failed.
  for (const Ptr<const Rows>& rows : candidates) {
    co_await RunBeforeMethods(check, rows->front());
    if (!check->isPassed) continue;
    check->chosen = rows;
    break;
  }
}

// Reads each result by its sign: negative fails the whole row, 0 goes straight on, positive is a
// wait in seconds. For HeroItemList it is a place in the list instead. WaitTime 3 waits three
// seconds and then until no screen is waiting; WaitTime 0 skips both.
Routine UITutorial::RunBeforeMethods(Ptr<Check> check, Ptr<const DataQuest_TutorialRow> row) {
  check->isPassed = false;
  for (const stMethodData& method : row->listBeforeMethod) {
    // Asked anew for each method, because the screen may have gone during the wait of the one
    // before.
    const std::int32_t result = check->objScene ? CheckBeforeMethod(method, *check->objScene) : failed;
    if (result < 0) co_return;
    // FindTarget later puts this place in for "HeroItem_000".
    if (method.method == "HeroItemList") check->findItemSeqno = result;
    if (result == 0) continue;
    if (method.method == "HeroItemList")
      co_await AwaitHeroItem(check);
    else
      co_await Seconds(static_cast<float>(result));
    while (method.method == "WaitTime" && Screens::IsWaiting()) co_await EndOfFrame();
  }
  check->isPassed = true;
}

Routine UITutorial::AwaitHeroItem(Ptr<Check> check) {
  constexpr float patience = 5, settling = 0.5f;
  const Ref<HeroItemList> list = check->objScene->object->Find<HeroItemList>();
  // Place 7 gives "HeroItem_007".
  const std::string name = Format("HeroItem_{0:D3}", check->findItemSeqno);
  // Running out of time, or losing the list, ends the wait but doesn't fail the precondition.
  for (float gone = 0; gone < patience && list && !list->object->Find(name, Search::ActiveOnly);
       gone += Clock::DeltaTime())
    co_await EndOfFrame();
  co_await Seconds(settling);
}

// Tests give 0 or -1: HeroCount 5 with four heroes is -1, with five it is 0. WaitTime and
// CheckName return their own value, which the caller then waits for in seconds.
std::int32_t UITutorial::CheckBeforeMethod(const stMethodData& methodData, RvController& objScene) {
  const auto& [method, value, text] = methodData;
  const auto passIf = [](bool holds) { return holds ? 0 : failed; };
  if (method == "HeroCount") return passIf(UserData::dHeroDatas->Datas.Count() >= value);
  if (method == "MailCount") return passIf(UserData::sIndicatorData->MailCount >= value);
  if (method == "StageClear") return passIf(UserData::dStageClearGrades->GetData(value) != nullptr);
  if (method == "RuneEquip") return passIf(WearsRune(value));
  if (method == "WaitTime") return value;
  if (method == "CheckName") return CanBeUsed(objScene.object->Find(text, Search::ActiveOnly)) ? value : failed;
  if (method == "HeroItemList") {
    HeroItemList* const list = objScene.object->Find<HeroItemList>();
    return value > 0 && list ? list->FindTutorialHeroSeqNo(value) : failed;
  }
  UtilFunction::LogWarning("***Warning CheckBeforeMethod method=" + method);
  // An unknown method counts as failed, so its tutorial isn't chosen.
  return failed;
}
