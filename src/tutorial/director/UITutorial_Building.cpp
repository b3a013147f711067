// From the rows of a tutorial to frames on the overlay.
#include <algorithm>

#include "core/HexColor.h"
#include "core/log/Trace.h"
#include "data/resources/ResManager.h"
#include "engine/device/Sound.h"
#include "engine/drawing/Camera.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/ScrollView.h"
#include "tutorial/director/UITutorial.h"
#include "tutorial/overlay/Waypost.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvMotion.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/widgets/UICanvasSize.h"
#include "ui/widgets/UICanvasWidth.h"

using Lumenwick::Waypost::tutorial, Lumenwick::Waypost::frame, Lumenwick::Waypost::TutorialItemOrder;

namespace {
constexpr const char *overlayCanvas = "Canvas_Tutorial", *menuAnchor = "KxGameLobbyMenu",
                     *runeSlotAnchor = "Button_SlotRuneCard_";

bool IsOn(const Component* component) { return component && component->Enabled(); }

/// The one that moves or is fitted to the device, else the first.
Canvas* MainCanvasOf(const Object& screen) {
  const std::vector<Canvas*> canvases = Canvas::Below(&screen);
  // An overlay left from an earlier tutorial lies below the same screen. It is passed over here,
  // since it would otherwise be aligned to itself.
  const auto main = std::ranges::find_if(canvases, [](const Canvas* canvas) {
    const Object& at = *canvas->object;
    return at.ActiveInHierarchy() && at.Name() != overlayCanvas &&
           (IsOn(at.Find<RvMotion>()) || IsOn(at.Get<UICanvasWidth>()) || IsOn(at.Get<UICanvasSize>()));
  });
  // Null only when the screen has no canvas at all; PrepareOverlay then gives up.
  return main != canvases.end() ? *main : canvases.empty() ? nullptr : canvases.front();
}

// The menu is reached through the scene manager, not through the screen. Null when the manager,
// the menu or its canvas is missing.
Object* MenuCanvas() {
  const Object* const menu = RvSceneManager::Instance() ? RvSceneManager::Instance()->GetMenu() : nullptr;
  return menu ? menu->Find("Canvas_GameMenu") : nullptr;
}

// The number in the table's name plays no part: with slots 1 and 2 hidden, "Button_SlotRuneCard_1"
// leads to slot 3.
Object* FirstRuneSlot(const Object& screen) {
  constexpr std::int32_t slots = 6;
  for (std::int32_t slot = 1; slot <= slots; ++slot)
    if (Object* const card = screen.Find(runeSlotAnchor + std::to_string(slot), Search::ActiveOnly)) return card;
  return nullptr;
}

Object* FindPathElement(const Object& from, std::string_view name, const std::string& scene, std::int32_t heroPlace) {
  // "HeroItem_000" stands for the hero whom the precondition found: place 12 looks for
  // "HeroItem_012". If that one isn't active, the literal name is searched for below.
  if (name == "HeroItem_000" && heroPlace > 0)
    if (Object* const hero = from.Find(Format("HeroItem_{0:D3}", heroPlace), Search::ActiveOnly)) return hero;
  // Being found hidden doesn't make these buttons a target, as FindTarget still asks for an active
  // one at the end.
  const bool mayBeHidden = scene == "KxGameScreen_MainQuest" && (name == "ShortcutButton" || name == "RecieveButton");
  return from.Find(name, mayBeHidden ? Search::All : Search::ActiveOnly);
}

// Control and lifted object may differ: the first is the target, the second is what leaves its
// place. Nothing moves here; only the parts and the sibling index are noted.
Ptr<TutorialItemOrder> ItemToLift(Object* control, Object* lifted) {
  const auto item = Make<TutorialItemOrder>();
  item->target_trans = control;
  item->target_name = control->Name();
  item->before_trans = lifted;
  item->before_sibling = lifted->SiblingIndex();
  return item;
}

void HoldScrollView(WaypostScript::frameClass& step) {
  ScrollView* const scroll = step.Target()->FindUp<ScrollView>();
  // Only what is switched off here is noted in the step, so a scroll view or layout group that was
  // off before isn't recorded as held.
  if (!IsOn(scroll)) return;
  scroll->StopMovement();
  scroll->SetEnabled(false);
  step.detectUIScrollRect = scroll;
  LayoutGroup* const group = scroll->Content() ? scroll->Content()->Get<LayoutGroup>() : nullptr;
  if (!IsOn(group)) return;
  // An enabled group could rearrange the other items once one of them is lifted out.
  group->SetEnabled(false);
  step.detectUIScrollLayout = group;
}

void AddExceptions(WaypostScript::frameClass& step, const Object& screen) {
  const stDataQuest_Tutorial& row = step.dataFrame->excelData;
  if (row.exceptionsList.empty()) return;
  // Line breaks and commas both separate names: "A\r\nB,C" becomes "A,B,C" and gives three.
  const std::string names = Replace(Replace(row.exceptionsList, "\r", ""), "\n", ",");
  // The position counts from 0 and includes names that were found, so the warning points at the
  // place in the list. A missing name doesn't stop the frame.
  for (std::int32_t position = 0; const std::string_view name : Split(names, ',')) {
    if (Object* const found = screen.Find(name, Search::ActiveOnly))
      step.exceptionsList.push_back(ItemToLift(found, found));
    else
      UtilFunction::LogWarning(
          Format("*** Error UITutorial::updateTutorial tm_index={0}, exceptionsList={1}, n2={2}, arrList2={3}",
                 row.tm_index, row.exceptionsList, position, name));
    ++position;
  }
  step.addExceptions = !step.exceptionsList.empty();
}

void AddText(WaypostScript::frameClass& step) {
  const stDataQuest_Tutorial& row = step.dataFrame->excelData;
  step.useText = !row.text_Description.empty();
  if (!step.useText) return;
  step.text_Description = row.text_Description;
  step.text_Image = row.text_Image;
  step.text_NameID = row.text_NameID;
  step.text_IsArrow = row.text_Arrow != 0;
  // Without a direction of its own the text takes the arrow's, so BuildFrame has to set that
  // before it calls AddText.
  step.text_pointDirection =
      row.text_Direction.empty() ? step.arrow_pointDirection : DirectionNamed(row.text_Direction);
}
}  // namespace

// Needs check.chosen and a live screen, which updateTutorial tests just before. False means that
// there is no canvas to align to or no overlay to show; the script hasn't been touched by then.
bool UITutorial::PrepareOverlay(const Check& check) {
  const std::int32_t index = check.chosen->front()->excelData.tm_index;
  Trace(" ---> DebugLoadTime, name={0}, updateTutorial() #3, sceneName={1}, tmIndex={2}", object->Name(),
        check.sceneName, index);
  Object& screen = *check.objScene->object;
  Canvas* const original = MainCanvasOf(screen);
  if (!original || !tmPrefabs.prefab_canvasTutorial) return false;
  // An overlay that an earlier tutorial left on this screen is used again; otherwise the prefab is
  // copied below the screen.
  Canvas* overlay = screen.Find<Canvas>(overlayCanvas);
  if (!overlay) overlay = Object::Copy(tmPrefabs.prefab_canvasTutorial, &screen)->Get<Canvas>();
  if (!overlay) return false;
  // The fixed name is how the next search finds this copy, and how MainCanvasOf knows to leave it
  // out.
  overlay->object->SetName(overlayCanvas);
  overlay->object->SetActive(true);

  WaypostScript& script = *tmObject;
  script.sceneName = check.sceneName;
  script.sceneRootName = check.sceneRootName;
  script.sceneObject = check.objScene;
  script.tutorial_Index = index;
  script.uiCanvasOriginal = original;
  script.uiCanvasTutorial = overlay;
  constexpr int belowMenu = 90;
  // Read from the prefab, because an overlay used again may still carry the order of its last
  // tutorial.
  const int own = tmPrefabs.prefab_canvasTutorial->Get<Canvas>()->SortingOrder();
  // An original at 100 puts the overlay at 101. At 90 or lower the prefab's own order is used.
  overlay->SetSortingOrder(original->SortingOrder() > belowMenu ? original->SortingOrder() + 1 : own);
  // Reads both canvases from the script, so they have to be set above.
  AlignCanvas();
  // Runs before the flags below, which record the parts that are there after it.
  script.GenerateMissingComponents();
  script.hasAudioSource = script.audioSource != nullptr;
  script.hasIconUI = script.iconUI != nullptr;
  script.hasTextUI = script.storyTextUI != nullptr;
  script.hasDarkBackgroundUI = script.darkBackgroundUI != nullptr;
  script.hasArrowUI = script.arrowUI != nullptr;
  Canvas::UpdateAll();
  return true;
}

// Gives the overlay the original's scaling, mode, camera and transform, so that both cover the
// same area. It runs when the overlay is prepared and again whenever the original's layout is
// reported as changed.
void UITutorial::AlignCanvas() {
  const Canvas& original = *tmObject->uiCanvasOriginal;
  Canvas& overlay = *tmObject->uiCanvasTutorial;
  const CanvasScaler* const from = original.object->Get<CanvasScaler>();
  // The scaling is copied only when both canvases have a scaler; the rest is copied in either
  // case.
  if (CanvasScaler* const to = overlay.object->Get<CanvasScaler>(); from && to) {
    to->SetReferenceResolution(from->ReferenceResolution());
    to->SetMatch(from->Match());
  }
  overlay.SetMode(original.GetMode());
  overlay.SetCamera(original.GetCamera());
  overlay.object->SetRotation(original.object->Rotation());
  overlay.object->SetPosition(original.object->Position());
  overlay.object->SetLocalScale(original.object->LocalScale());
}

void UITutorial::HandleEventManagerCheckCanvasLayout(Canvas* uiCanvasOriginal, const Value::List&) {
  // Reports about other canvases are passed over, as the overlay follows only the one that it was
  // aligned to.
  if (IsShowTutorial() && uiCanvasOriginal && tmObject->uiCanvasTutorial &&
      tmObject->uiCanvasOriginal == uiCanvasOriginal)
    AlignCanvas();
}

bool UITutorial::StartChosen(const Check& check) {
  const auto record = Make<WaypostScript::tutorialClass>();
  record->tutorialIndex = tmObject->tutorial_Index;
  record->tutorialName = Format("Tutorial_{0}", record->tutorialIndex);
  // A row whose target can't be found is left out and the others still play. Of four rows with one
  // missing, three frames remain.
  for (const Ptr<const DataQuest_TutorialRow>& row : *check.chosen)
    if (const Ptr<frameClass> step = BuildFrame(check, row)) record->myFrames.push_back(step);
  if (record->myFrames.empty()) {
    UtilFunction::LogError(Format("*** Error updateTutorial() #3 ErrorSkip, tmIndex={0}, sceneName={1}, tm_index={0}",
                                  record->tutorialIndex, check.sceneName));
    // The script keeps its old tutorials here; updateTutorial stops and clears them.
    return false;
  }
  record->isReady = tmObject->isValid = true;
  // The new record is the only one in the list, which is why both ids and the start below use 0.
  tmObject->myTutorials = {record};
  frame::id = tutorial::id = 0;
  tmObject->UpdateData();
  // IsShowTutorial asks for this object to be active as well as for a playing tutorial.
  UtilFunction::SetUI_ActiveSelf(_screen.Get(), true);
  Canvas::UpdateAll();
  tutorial::Start(0, false);
  return true;
}

Ptr<UITutorial::frameClass> UITutorial::BuildFrame(const Check& check,
                                                   const Ptr<const DataQuest_TutorialRow>& row) const {
  const stDataQuest_Tutorial& columns = row->excelData;
  const auto step = Make<frameClass>();
  step->frameName = Format("Frame_{0}_{1}", columns.tm_index, row->tm_frame);
  // Set early, as AimAtTarget, AddExceptions and AddText read their columns through it.
  step->dataFrame = row;
  step->arrow_pointDirection = DirectionNamed(columns.arrowDirection);
  // Story, reward and popup are read only from rows without a target; a row that names one leaves
  // these columns unused.
  if (columns.target.empty()) {
    step->doHighlight = false;
    step->story_Index = columns.story_Index;
    step->reward_Item = columns.reward_Item;
    step->popup_Story = columns.popup_Story;
  } else {
    step->targetItem = FindTarget(check, *row);
    // FindTarget has already logged why; StartChosen skips the null.
    if (!step->targetItem) return nullptr;
    AimAtTarget(*step);
  }
  AddExceptions(*step, *check.objScene->object);
  AddText(*step);
  // A part is ready when it isn't used or when it is there. A sprite that failed to load has
  // already cleared useIcon, so it doesn't hold up the frame.
  step->iconReady = !step->useIcon || step->iconSprite;
  step->targetReady = !step->doHighlight || step->Target();
  step->audioReady = !step->useAudio || step->audioClip;
  step->isReady = step->iconReady && step->targetReady && step->audioReady;
  if (!columns.backColor.empty()) step->backColor = UtilFunction::HexToColor(columns.backColor);
  return step;
}

/// The first name of the path is what is lifted; of the menu only the control itself.
Ptr<TutorialItemOrder> UITutorial::FindTarget(const Check& check, const DataQuest_TutorialRow& row) {
  const stDataQuest_Tutorial& columns = row.excelData;
  const Object& screen = *check.objScene->object;
  const auto path = Split(columns.target, '/');
  Object* anchor = path[0] == menuAnchor                 ? MenuCanvas()
                   : path[0].starts_with(runeSlotAnchor) ? FirstRuneSlot(screen)
                                                         : nullptr;
  // Stays false when the menu canvas wasn't found and an object of that name on the screen serves
  // as anchor.
  const bool isOfMenu = anchor && path[0] == menuAnchor;
  if (!anchor) anchor = screen.Find(path[0], Search::ActiveOnly);  // a hidden one of the same name may stand before it
  // A hidden anchor is still taken, so the failure is logged below as a disabled target and not as
  // a missing one.
  if (!anchor) anchor = screen.Find(path[0]);
  if (!anchor) {
    UtilFunction::LogError(
        Format("*** Error updateTutorial() #1, sceneName={0}, tm_index={1}, tm_frame={2}, targetName = {3}",
               columns.sceneName, columns.tm_index, row.tm_frame, path[0]));
    return nullptr;
  }
  Object* target = anchor;
  bool isTargetActive = true;
  // Each name is searched for below the one before. At the first miss the walk ends and target
  // keeps the last object found, which the log then names.
  for (std::size_t i = 1; i < path.size() && isTargetActive; ++i) {
    Object* const next = FindPathElement(*target, path[i], columns.sceneName, check.findItemSeqno);
    isTargetActive = next != nullptr;
    if (next) target = next;
  }
  // Needed even after a full walk, since the anchor and the two quest buttons may have been found
  // hidden.
  if (isTargetActive && target->ActiveInHierarchy()) return ItemToLift(target, isOfMenu ? target : anchor);
  UtilFunction::LogError(
      Format("*** Error updateTutorial() #2 Disable Target, tmIndex={0}, sceneName={1}, tm_index={0}, findTrans={2}, "
             "isTargetActive={3}",
             columns.tm_index, columns.sceneName, target->Name(), isTargetActive));
  return nullptr;
}

void UITutorial::AimAtTarget(frameClass& step) const {
  const stDataQuest_Tutorial& row = step.dataFrame->excelData;
  // A target without touch controls is only warned about; the frame is still built.
  if (!step.FindTouchControls())
    UtilFunction::LogWarning(
        Format("*** Warning, name={0}, updateTutorial(), targetObject={1}", object->Name(), step.Target()->Name()));
  HoldScrollView(step);
  // The arrow and its effect go together, and Center means neither.
  step.useArrow = step.arrow_UIFX = step.arrow_pointDirection != arrow_pointing_direction::Center;
  step.target_outline = !row.outlineColor.empty();
  if (step.target_outline) step.outlineColor = UtilFunction::HexToColor(row.outlineColor);
  // Leaves the method, so anything that isn't about the icon has to stand above this line.
  if (row.iconSprite.empty()) return;
  step.iconSprite = ResManager::GetResSprite(row.iconSprite);
  // A sprite that can't be loaded turns the icon off and leaves the frame usable.
  step.useIcon = step.iconSprite != nullptr;
  if (!step.useIcon) UtilFunction::LogWarning(Format("*** Warning, name={0}, iconSprite=", object->Name()));
}
