// Lifting controls above the dark layer, holding them at their places, and putting them back.
#include <algorithm>
#include <utility>

#include "core/log/Trace.h"
#include "data/item/DataItem_Item.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/ScrollView.h"
#include "net/records/RewardShowData.h"
#include "net/requests/Reward.h"
#include "net/session/UserData.h"
#include "tutorial/overlay/Waypost.h"
#include "tutorial/overlay/WaypostScript.h"
#include "ui/Geometry.h"
#include "ui/RectTransformExtensions.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

using Lumenwick::Waypost::tutorial, Lumenwick::Waypost::frame, Lumenwick::Waypost::TouchControl;

namespace {
constexpr const char* shownOnlyException = "SlotMainQuestQuick";  // is seen above the dark, but takes no touch
// As squares, 0.1 stands for a distance of about 0.32 and 0.01 for 0.1, so following an item is
// laxer than putting it back.
constexpr float followTolerance = 0.1f, returnTolerance = 0.01f;  // of squared differences

template <class V>
bool Differ(V a, V b, float tolerance) {
  // The square is compared strictly, so a tolerance of 0 accepts equal values and nothing else.
  const float distance = (a - b).Length();
  return distance * distance > tolerance;
}

// Works in world space, because a lifted item and its placeholder hang under different parents.
// True means that the item was moved.
bool MatchPosition(Object& item, const Object& place, float tolerance) {
  if (!Differ(item.Position(), place.Position(), tolerance)) return false;
  item.SetPosition(place.Position());
  return true;
}

bool MatchScale(Object& item, const Object& place, float tolerance) {
  // World scale is not set directly; the local scale is multiplied by the ratio of wanted to
  // present. A local 1 that shows as 0.5 in the world, with 1 wanted, becomes 1 * 1 / 0.5 = 2. The
  // zero checks keep the division valid and stop an item from copying a layer that has shrunk to
  // nothing. The z scale is left as it is.
  const Vec3 is = item.WorldScale(), wanted = place.WorldScale(), local = item.LocalScale();
  if (is.x == 0 || is.y == 0 || wanted.Length() == 0 || !Differ(is.XY(), wanted.XY(), tolerance)) return false;
  item.SetLocalScale({local.x * wanted.x / is.x, local.y * wanted.y / is.y, local.z});
  return true;
}

/// For neighbours. What comes back from a layer that has shrunk to nothing, as a screen that leaves does, has no scale
/// of its own left.
bool TakeOwnScale(Object& item, const Object& place) {
  if (!Differ(item.LocalScale(), place.LocalScale(), 0)) return false;
  item.SetLocalScale(place.LocalScale());
  return true;
}

bool MatchSize(Object& item, const Object& place, float tolerance) {
  // A size of zero on either side counts as not known, and the item keeps what it has.
  if (item.Size().Length() == 0 || place.Size().Length() == 0 || !Differ(item.Size(), place.Size(), tolerance))
    return false;
  RectTransformExtensions::SetSizeDelta(&item, place.Size());
  return true;
}

/// It asks a row or column for the same room, so that the neighbours stay where they are.
Object* LeavePlaceholder(const Object& item, const Object* pattern) {
  Object* const place = Object::Copy(pattern, item.Parent());
  place->SetName("tutorial_posRect_" + item.Name());
  place->MakeUi();
  place->SetTag(item.Tag());
  place->SetLayer(item.Layer());
  // Anchors and pivot come before size delta and local position, which are measured against them.
  place->SetAnchors(item.AnchorMin(), item.AnchorMax());
  place->SetPivot(item.Pivot());
  place->SetSizeDelta(item.SizeDelta());
  place->SetLocalRotation(item.LocalRotation());
  place->SetLocalScale(item.LocalScale());
  place->SetLocalPosition(item.LocalPosition());
  LayoutElement* const room = place->GetOrAdd<LayoutElement>();
  const LayoutElement* const own = item.Get<LayoutElement>();
  // An item that its row or column passes over gets a placeholder that is passed over too;
  // otherwise the placeholder would claim room that the item never took.
  room->ignoresLayout = own && own->ignoresLayout;
  room->minWidth = item.Size().x;
  room->minHeight = item.Size().y;
  room->Set(item.Size().x, item.Size().y);
  return place;
}

void RaiseLayer(Object* layer, std::int32_t& before) {
  if (!layer) return;
  // The index must be read before the move. Raising a layer twice without lowering it in between
  // would store the raised index and lose the first one.
  before = layer->SiblingIndex();
  layer->SetAsLastSibling();
}

// Also called for widgets that the frame does not use. The index is then the one last stored, or
// the initial 0, which is behind all siblings.
void LowerLayer(Object* layer, std::int32_t before) {
  if (layer) layer->SetSiblingIndex(before);
}

void AllowTouch(const WaypostScript::TutorialItemOrder& item, bool isAllowed) {
  if (item.target_name == shownOnlyException && item.target_trans)
    UtilFunction::SetUI_ButtonInteractable(item.target_trans->Find<Button>(), isAllowed, true);
}

Ptr<RewardShowData> RewardToShow(std::int32_t itemID) {
  using NetworkModule::UserData;
  constexpr std::int32_t rewardTitle = 20489;
  Ptr<InventoryData> entry;
  // The first entry held with this ItemID wins. If there is none, a stand-alone entry with an
  // amount of 1 is made, so the popup can show an item that the player does not own.
  for (const auto& [isn, held] : UserData::dInventoryDatas->Datas)
    if (!entry && held->ItemID == itemID) entry = held;
  if (!entry) {
    entry = Make<InventoryData>();
    entry->ItemID = itemID;
    entry->Amount = 1;
  }
  const Ptr<RewardShowData> reward = Net::ShowDataOf(entry, rewardTitle);
  const auto item = DataItem_Item::Instance()->GetResource(itemID);
  // Items other than "Cash_hero", and those without a resource, end here. For the rest, the second
  // effect parameter is compared with HeroID, and the first hero that matches is shown; without a
  // match sHeroData stays as ShowDataOf left it.
  if (!item || item->excelData.system_efx != "Cash_hero") return reward;
  for (const auto& [hsn, hero] : UserData::dHeroDatas->Datas)
    if (!reward->sHeroData && hero->HeroID == item->excelData.system_efx_param[1]) reward->sHeroData = hero;
  reward->bSkipHeroReward = 0;
  return reward;
}
}  // namespace

// The parent stands in for the icon, so that raising it takes along whatever else it holds. The
// result may be null, which RaiseLayer and LowerLayer accept.
Object* WaypostScript::IconLayer() const { return icon_ui_has_parent ? icon_ui_parent : iconUI; }

Object* WaypostScript::TextLayer() const {
  if (text_ui_has_parent) return text_ui_parent;
  return storyTextUI ? storyTextUI->object : nullptr;
}

// Each layer raised later lies above the earlier ones: dark, empty, then arrow and icon, and text
// last. Lifted items become children of the dark layer, so among themselves they are ordered
// separately: exceptions first, then the target, then the exception that is only shown.
void WaypostScript::ConfigureItemsOrder() {
  if (!tutorial::isPlaying || !hasDarkBackgroundUI) return;
  // A copy and not a reference: the checks after OpenFramePopup must still read this frame, even
  // if frame_data has been set to another by then.
  const Ptr<frameClass> shown = frame_data;
  if (shown->useBackground) RaiseLayer(darkBackgroundUI, dark_ui_sibling);
  RaiseLayer(emptyBackgroundUI, empty_ui_sibling);
  Object* const shownOnly = shown->useBackground && shown->addExceptions ? LiftExceptions() : nullptr;
  if (shown->useBackground && shown->targetItem) {
    // ItemOrder_Start sets this again only if it really moves the item. Null afterwards means that
    // the item never left its parent, which ItemOrder_Stop and ReturnBorrowedItems rely on.
    shown->targetItem->before_parent = nullptr;
    if (shown->doHighlight) ItemOrder_Start(*shown->targetItem);
    if (shownOnly) shownOnly->SetAsLastSibling();
    RaiseArrowAndIcon();
  } else if (!OpenFramePopup() && shown->popup_Story.empty() && !shown->useText && !shown->addExceptions) {
    UtilFunction::LogError(Format(
        "*** Error Tutoriale, name=Waypost.ConfigureItemsOrder(), Empty Target, tutorial_Index={0}, sceneName={1}",
        tutorial_Index, sceneName));
    // Passed over only when there is no popup, text or exception to show. The return skips the
    // text layer below, since by now another frame may be current.
    return frame::Next();
  }
  shown->useText ? RaiseLayer(TextLayer(), text_ui_sibling) : LowerLayer(TextLayer(), text_ui_sibling);
}

/// The result: the one that is only shown, if there is one.
Object* WaypostScript::LiftExceptions() {
  Object* shownOnly = nullptr;
  // Ascending order keeps the overlap the items had among siblings. It also suits their return:
  // with 2 and 5 taken from one parent and no placeholders, 2 goes back first, so that 5 is the
  // right index again.
  std::ranges::stable_sort(frame_data->exceptionsList, {},
                           [](const Ptr<TutorialItemOrder>& item) { return item->before_sibling; });
  for (const Ptr<TutorialItemOrder>& item : frame_data->exceptionsList) {
    AllowTouch(*item, false);
    if (item->target_name == shownOnlyException) shownOnly = item->before_trans;
    ItemOrder_Start(*item);
  }
  return shownOnly;
}

// Whichever is laid last is on top. With arrow_renderTopMost the icon goes first and the arrow
// covers it; without it the icon covers the arrow.
void WaypostScript::RaiseArrowAndIcon() {
  const auto layIcon = [this] {
    frame_data->useIcon ? RaiseLayer(IconLayer(), icon_ui_sibling) : LowerLayer(IconLayer(), icon_ui_sibling);
  };
  if (frame_data->arrow_renderTopMost) layIcon();
  frame_data->useArrow ? RaiseLayer(arrowUI, arrow_ui_sibling) : LowerLayer(arrowUI, arrow_ui_sibling);
  if (!frame_data->arrow_renderTopMost) layIcon();
}

// At most one popup opens: a story index wins over a reward, and a reward over a named story. The
// name "empty" opens nothing, yet it keeps ConfigureItemsOrder from reporting an empty target.
// Closing the popup is what moves the tutorial on.
bool WaypostScript::OpenFramePopup() {
  const frameClass& shown = *frame_data;
  // A popup that outlasts its frame must not end another one.
  const auto closed = [self = Ref(this), opener = frame_data] {
    if (self && self->frame_data == opener) self->GoStoryNext();
  };
  if (shown.story_Index >= 1)
    Screens::PopUp("KxGamePopup_Story", Value::List{shown.story_Index, false, nullptr, 0}, {}, closed);
  else if (shown.reward_Item >= 1)
    Screens::PopUp("KxGamePopup_GetRune", Value::List{RewardToShow(shown.reward_Item), true, nullptr}, {}, closed);
  else if (!shown.popup_Story.empty() && shown.popup_Story != "empty")
    Screens::PopUp("KxGamePopup_TutorialStory", Value::List{shown.popup_Story, nullptr}, {}, closed);
  else
    return false;
  return true;
}

void WaypostScript::ItemOrder_Start(TutorialItemOrder& exObj) {
  Object* const item = exObj.before_trans;
  if (!item) return;
  // An item already inside the tutorial canvas is just raised among its siblings. It gets no
  // before_parent here, so its return consists of the sibling index.
  if (!uiCanvasTutorial || !darkBackgroundUI || item->IsBelow(uiCanvasTutorial->object))
    return item->SetAsLastSibling();
  // Point and size are taken before the change of parent, which can alter both.
  const Vec2 point = UtilFunction::CalcPointWorldToScreen(item), size = item->Size();
  Trace(" ---> DebugLoadTime, ItemOrder_Start() #1, name={0}, point={1},{2}", item->Name(), point.x, point.y);
  if (tmPrefabs.prefab_posRect) exObj.before_posRect = LeavePlaceholder(*item, tmPrefabs.prefab_posRect);
  exObj.before_parent = item->Parent();
  darkBackgroundUI->SetActive(true);  // else the item would be hidden for a moment, and end what it is doing
  item->SetParent(darkBackgroundUI);
  RectTransformExtensions::SetSizeDelta(item, size);
  // Done after the item has left. Its old parent is then one child short, and the placeholder
  // takes exactly the index that became free.
  if (exObj.before_posRect && exObj.before_sibling >= 0) exObj.before_posRect->SetSiblingIndex(exObj.before_sibling);
  // The placeholder gives the exact place within the old layout. Without one, the screen point
  // noted above is turned back into a world position under the new parent.
  const Vec3 place =
      exObj.before_posRect ? exObj.before_posRect->Position() : UtilFunction::CalcPointScreenToWorld(item, point);
  if (Differ(item->Position(), place, followTolerance)) item->SetPosition(place);
  Trace(" ---> DebugLoadTime, ItemOrder_Start() #9, name={0}, position={1},{2}", item->Name(), place.x, place.y);
}

void WaypostScript::ItemOrder_Stop(TutorialItemOrder& exObj) {
  Object* const item = exObj.before_trans;
  if (item && exObj.before_parent) item->SetParent(exObj.before_parent);
  if (Object* const place = exObj.before_posRect; place && item) {
    // The three steps are joined with |= and not ||, so that each of them runs. The placeholder
    // must still exist here, as it holds the scale, size and position to return to.
    bool isChangeItem = TakeOwnScale(*item, *place);
    isChangeItem |= MatchSize(*item, *place, returnTolerance);
    isChangeItem |= MatchPosition(*item, *place, returnTolerance);
    if (isChangeItem) Trace(" ---> DebugLoadTime, ItemOrder_Stop() isChangeItem, name={0}", item->Name());
  }
  // The placeholder goes before the index is set; as a sibling it would still be counted and could
  // leave the item one place off.
  Object::DestroyNow(exObj.before_posRect.Get());
  if (item && exObj.before_sibling >= 0) item->SetSiblingIndex(exObj.before_sibling);
}

// Undoes ConfigureItemsOrder and needs the same frame_data. The target returns before the
// exceptions, and the dark layer is lowered after its lifted children have left it.
void WaypostScript::ResetItemsOrder() {
  const frameClass& shown = *frame_data;
  if (shown.useArrow) LowerLayer(arrowUI, arrow_ui_sibling);
  LowerLayer(IconLayer(), icon_ui_sibling);
  LowerLayer(TextLayer(), text_ui_sibling);
  if (shown.doHighlight && shown.targetItem) ItemOrder_Stop(*shown.targetItem);
  if (shown.addExceptions) {
    for (const Ptr<TutorialItemOrder>& item : shown.exceptionsList) {
      AllowTouch(*item, true);
      ItemOrder_Stop(*item);
    }
  }
  LowerLayer(darkBackgroundUI, dark_ui_sibling);
  LowerLayer(emptyBackgroundUI, empty_ui_sibling);
}

void WaypostScript::ReturnBorrowedItems() {
  const Ptr<TutorialItemOrder>& target = frame_data->targetItem;  // exceptions are the screen's own
  // Nothing to do if the target was never lifted, or if its old parent belongs to the screen that
  // is still known. With sceneObject gone, a lifted target goes back.
  if (!target || !target->before_parent || (sceneObject && target->before_parent->IsBelow(sceneObject->object))) return;
  // Arrow and outline go first, so that neither travels back with the control.
  // GenerateMissingComponents makes a new arrow when there is none.
  Object::DestroyNow(arrowUI.Get());
  RemoveOutlines();
  ItemOrder_Stop(*target);
  RemoveWPListener();
}

bool WaypostScript::SubItemPosition(const TutorialItemOrder& exObj) {
  Object* const item = exObj.before_trans;
  const Object* const place = exObj.before_posRect;
  // The chain stops at the first correction: an item that is off in both position and scale is
  // moved now and scaled on a later call. Without a placeholder there is nothing to follow, and
  // the result is false.
  const bool isChanged = item && place &&
                         (MatchPosition(*item, *place, followTolerance) || MatchScale(*item, *place, followTolerance) ||
                          MatchSize(*item, *place, followTolerance));
  if (isChanged) Trace(" ---> DebugLoadTime, SubItemPosition(), name={0}", item->Name());
  return isChanged;
}

void WaypostScript::FollowExceptions() const {
  if (!frame_data->addExceptions) return;
  for (const Ptr<TutorialItemOrder>& item : frame_data->exceptionsList) SubItemPosition(*item);
}

bool WaypostScript::FitTextToCanvas() {
  const Vec2 size = uiCanvasTutorial ? uiCanvasTutorial->Size() : Vec2();
  // Stores the new size and compares the old one in a single step. The first call compares with
  // the initial value of canvasSeen_, so it normally reports a change.
  if (std::exchange(canvasSeen_, size) == size) return false;
  if (storyTextUI && frame_data->useText) storyTextUI->SetStoryPanelSize();
  return true;
}

bool WaypostScript::ChangePostion() {
  const frameClass& shown = *frame_data;
  const bool isResized = FitTextToCanvas();
  if (!shown.targetItem) {
    FollowExceptions();
    return true;
  }
  const TutorialItemOrder& item = *shown.targetItem;
  // SubItemPosition stands on the left so that it runs even after a resize.
  bool moved = SubItemPosition(item) || isResized;
  if (shown.detectUIButtonType != TouchControl::None && !item.target_trans) {
    UtilFunction::LogWarning(
        Format("*** Warning, name={0}, ChangePostion() #1 null == target_trans, sceneRootName={1}, target_name={2}",
               object->Name(), sceneRootName, item.target_name));
    // Only a row of a list can come back, and only while the list is there.
    const bool isRow = item.target_name.starts_with("HeroItem_") || item.target_name.starts_with("InvenItem_");
    // False gives the target up: the lifted item itself is gone, or the name is not that of a list
    // row. Otherwise the lifted list is searched again, and the frame goes on meanwhile.
    if (!item.before_trans || (!item.target_name.empty() && !isRow)) return false;
    FindTargetInRebuiltList();
    moved = true;
  }
  // A card moves within its list too, which is what was lifted.
  if (item.target_trans && Differ(item.target_trans->Position(), targetSeenAt_, followTolerance)) {
    // The stored position changes only once the tolerance is passed, so slow drift adds up. A
    // shift of 0.2 gives 0.04 and is ignored; at 0.4 from the same stored point it is 0.16, and
    // arrow and text follow.
    targetSeenAt_ = item.target_trans->Position();
    moved = true;
  }
  if (moved) {
    FollowExceptions();
    PointArrow();
  }
  if (moved && storyTextUI && hasTextUI && shown.useText) PlaceText();
  return true;
}

/// Until it is there again. The number of rows tells nothing: a window of another width brings as many new ones.
void WaypostScript::FindTargetInRebuiltList() {
  TutorialItemOrder& item = *frame_data->targetItem;
  // The search runs below before_trans, which was lifted and outlives its rows. If no active row
  // has the name, target_trans stays null and the next ChangePostion tries again.
  item.target_trans = item.before_trans->Find(item.target_name, Search::ActiveOnly);
  if (!item.target_trans) return;
  if (!frame_data->FindTouchControls())
    UtilFunction::LogWarning(
        Format("*** Warning, name={0}, ChangePostion(), targetObject={1}", object->Name(), item.target_name));
  // The row found is a new object, so the target has to be configured anew, even when
  // FindTouchControls has only led to a warning.
  ConfigureTarget();
}
