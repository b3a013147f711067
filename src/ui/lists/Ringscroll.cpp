/*
 * Scrolls a long list with just enough rows to cover the view, binding them to new indexes as the
 * content moves. Setup sizes the content for all slots, makes or reuses the rows and ends in
 * OnScrollChange, which the scroll view also calls on each movement. arrayCurrent maps an index to
 * the row showing it, and cacheOld holds the first index last handled. An index counts rows, while
 * a location counts slots and includes the foreign objects placed between rows. Call Setup after
 * changing the count, the template or the skip lists.
 */
#include "ui/lists/Ringscroll.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/UtilEventManager.h"
#include "core/log/Log.h"
#include "core/log/Trace.h"
#include "engine/base/Clock.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Slider.h"
#include "ui/UiSetters.h"
#include "ui/lists/InfinityBaseItem.h"
#include "ui/stack/RvController.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/TutorialDirector.h"

REGISTER_COMPONENT(Ringscroll);

namespace {
/// Where the content may stand, next to `along`, so that the view shows nothing beyond its ends.
float WithinEnds(float along, float view, float whole, bool isPositive) {
  // A view of 500 over content of 800 hides 300, so the content may stand from 0 to 300, or from
  // -300 to 0. Content shorter than the view can only stand at 0.
  const float hidden = std::max(whole - view, 0.0f);
  return isPositive ? Clamp(along, 0, hidden) : Clamp(along, -hidden, 0);
}
}  // namespace

bool Ringscroll::GrowsFromEnd() const {
  return IsVertical() ? verticalType == VerticalType::BottomToTop : horizontalType == HorizontalType::RigthToLeft;
}

// --- Life

void Ringscroll::FindObjects() {
  if (isFindObjects) return;
  isFindObjects = true;
  scrollRect = object->Get<ScrollView>();
  // FindObjects runs its body once, so this listener is added only once however often the view is
  // enabled.
  if (scrollRect) scrollRect->onChanged.Add(this, &Ringscroll::OnScrollChange);
  if (!content && scrollRect) content = scrollRect->Content();
  if (!currentScene) currentScene = UtilFunction::FindParentByComponent<RvController>(object);
  PlaceContent();
}

/// Along the axis the content starts where its rows do; across it is as wide as the view beside its bar.
void Ringscroll::PlaceContent() {
  constexpr float barMargin = 3;
  if (!content) return;
  // Rows are placed by position here; a fitter or layout group on the content would overrule sizes
  // and places.
  if (ContentFitter* fitter = content->Get<ContentFitter>()) fitter->fitsWidth = fitter->fitsHeight = false;
  if (LayoutGroup* group = content->Get<LayoutGroup>()) group->SetEnabled(false);
  // A list that runs from top to bottom is anchored and pivoted at the top edge, one from the left
  // at the left edge; growing from the end swaps the edge.
  const float end = GrowsFromEnd() ? 1 : 0;
  if (IsVertical()) {
    content->SetAnchors({0, 1 - end}, {1, 1 - end});
    content->SetPivot({0.5f, 1 - end});
  } else {
    content->SetAnchors({end, 0}, {end, 1});
    content->SetPivot({end, 0.5f});
  }
  content->SetSizeDelta({});
  content->SetAnchoredPosition({});
  if (const Slider* bar = IsVertical() && scrollRect ? scrollRect->VerticalBar() : nullptr)
    content->SetOffsetMax({-bar->object->Size().x - 2 * barMargin, content->OffsetMax().y});
}

void Ringscroll::OnCreate() {
  FindObjects();
  if (setupOnAwake) Setup();
}

void Ringscroll::OnEnable() {
  FindObjects();
  HoldMovement();
}

void Ringscroll::OnDisable() {
  ReleaseMovement();
  moving_.Stop();
}

/// While its screen opens, the view must not pull the content back.
void Ringscroll::HoldMovement() {
  if (checkMovementType || !currentScene || currentScene->IsAnimEnded || !scrollRect || !RvSceneManager::Instance() ||
      scrollRect->GetMovement() == ScrollView::Movement::Free)
    return;
  // Saved before it is replaced. checkMovementType guards it: a second call would otherwise save
  // Free as the old movement.
  oldMoveType = scrollRect->GetMovement();
  scrollRect->SetMovement(ScrollView::Movement::Free);
  checkMovementType = true;
  opened_ = UtilEventManager::checkSceneAnimEnded.Add(this, [this](const std::string& sceneName) {
    // The event is shared by all screens and tells the name; only this view's own screen ends the
    // hold.
    if (currentScene && currentScene->object->Name() == sceneName) ReleaseMovement();
  });
}
void Ringscroll::ReleaseMovement() {
  // May be called twice, by the event and by OnDisable; only the first call after a hold does
  // anything.
  if (!std::exchange(checkMovementType, false)) return;
  if (scrollRect) scrollRect->SetMovement(oldMoveType);
  UtilEventManager::checkSceneAnimEnded.Remove(opened_);
}

/// The view may get another size later: by a rotated device, or by panels beside it.
void Ringscroll::OnFrame() {
  constexpr float ignored = 10;
  if (!currentScene || !currentScene->IsAnimEnded || !autoItemScreen || !isInit || !scrollRect) return;
  const Vec2 size = object->Size();
  // CountForView stores the size during Setup, so the difference is gone afterwards and Setup
  // doesn't run each frame. Changes of 10 or less are ignored.
  if (std::abs(IsVertical() ? rectHeight - size.y : rectWidth - size.x) <= ignored) return;
  // The stored size stays old meanwhile, so the change is still noticed once the tutorial has
  // ended.
  if (IsVertical() && TutorialDirector::Instance()->IsShowTutorial()) return;
  Trace(" ---> DebugLoadTime , name={0}, Update(), {1} {2} -> {3}", UtilFunction::LogComponentName(this),
        IsVertical() ? "rectHeight" : "rectWidth", IsVertical() ? rectHeight : rectWidth,
        IsVertical() ? size.y : size.x);
  Setup();
}

// --- Rows

void Ringscroll::Setup(std::int32_t numberItem) {
  totalNumberItem = std::max(numberItem, 0);
  if (object->ActiveInHierarchy()) Canvas::UpdateAll();  // the view has its size
  Setup();
}

void Ringscroll::Setup() {
  FindObjects();
  if (!rowTemplate || !content) {
    UtilFunction::LogWarning("No prefab/Gameobject Item linking");
    return;
  }
  // Objects between the rows take a slot each: 20 rows and 2 such objects of size 100 make a
  // length of 2200, plus the extra lengths.
  const std::int64_t slots = std::int64_t(totalNumberItem) + std::int64_t(list_skip_Index.size());
  const float length =
      extraContentLengthStart + std::trunc(itemSize * static_cast<float>(slots)) + extraContentLengthEnd;
  // Compared before the new length is set, as it needs the old one.
  const bool isShorter = length < (IsVertical() ? content->Size().y : content->Size().x);
  if (IsVertical())
    content->SetHeight(length);
  else
    content->SetWidth(length);
  if (isShorter) {  // else the view flies back over the emptiness beyond the end
    Vec2 at = content->AnchoredPosition();
    float& along = IsVertical() ? at.y : at.x;
    along =
        WithinEnds(along, IsVertical() ? object->Size().y : object->Size().x, length, IsVertical() != GrowsFromEnd());
    content->SetAnchoredPosition(at);
  }
  arrayCurrent.clear();
  // A template that stands in the scene would otherwise be seen as an extra row.
  if (rowTemplate->InScene()) UtilFunction::SetActiveObject(rowTemplate.Get(), false);

  const std::int32_t count = CountForView();
  if (count != itemGenerate) {
    Trace(" ---> DebugLoadTime , name={0}, Setup() Change ItemScreen {1} -> {2}, {3}={4}, itemSize={5}",
          UtilFunction::LogComponentName(this), itemGenerate, count, IsVertical() ? "rectHeight" : "rectWidth",
          IsVertical() ? rectHeight : rectWidth, itemSize);
    itemGenerate = count;
    DestroyRows();
  } else if (totalNumberItem < 1 && !TutorialDirector::Instance()->IsShowTutorial()) {
    DestroyRows();
  }
  // The order matters: PlaceSkipObjects may take its base from the first row. MakeRows binds from
  // index 0, so InternalReload then brings the rows to where the content really stands.
  MakeRows();
  PlaceSkipObjects();
  InternalReload();
}

// Another template drops the rows, and a new size alone moves nothing; both take effect with the
// next Setup.
void Ringscroll::SetRowTemplate(Object* row, float size) {
  if (row != rowTemplate.Get()) DestroyRows();
  rowTemplate = row;
  itemSize = size;
}

/// How many rows cover the view with some to spare.
std::int32_t Ringscroll::CountForView() {
  if (!autoItemScreen || !scrollRect) return itemGenerate;
  const Vec2 size = object->Size();
  (IsVertical() ? rectHeight : rectWidth) = IsVertical() ? size.y : size.x;
  // Without a usable size the present count stays, and nothing is divided by 0.
  if (itemSize <= 0 || (IsVertical() ? size.y : size.x) <= 0) return itemGenerate;
  // For rows of 120 in a view of 550: vertically 4.58 is rounded to 5, plus 2 makes 7;
  // horizontally it is raised to 5, plus 1 makes 6.
  return IsVertical() ? RoundToInt(size.y / itemSize) + 2 : CeilToInt(size.x / itemSize) + 1;
}

void Ringscroll::DestroyRows() {
  for (auto item = listItem.rbegin(); item != listItem.rend(); ++item) UtilFunction::DestroyObject(*item, true);
  listItem.clear();
  // Goes together with the emptied listItem: MakeRows creates rows only while this is false.
  isInit = false;
}

void Ringscroll::MakeRows() {
  for (std::int32_t p = 0; p < itemGenerate; ++p) {
    if (!isInit) {
      Object* made = UtilFunction::AddChild(content, rowTemplate);
      made->SetName("item_setup_[" + std::to_string(totalNumberItem) + "]_" + std::to_string(p));
      // The copy may be as hidden as its template.
      made->SetActive(true);
      if (made->IsUi()) {
        made->SetAnchoredPosition({});
        AlignToStart(made);
      }
      listItem.push_back(made);
    }
    Object* row = p < static_cast<std::int32_t>(listItem.size()) ? listItem[p].Get() : nullptr;
    UtilFunction::SetActiveObject(row, p < totalNumberItem);
    // Rows beyond the last index stay hidden and out of arrayCurrent, so RowAt never finds them.
    if (!row || p >= totalNumberItem) continue;
    Reload(row, p);
    arrayCurrent[p] = row;
  }
  isInit = true;
}

// Puts the pivot on the edge where the content begins; across the axis the item keeps what its
// template had.
void Ringscroll::AlignToStart(Object* item) const {
  if (!item->IsUi()) return;
  const Vec2 low = item->AnchorMin(), high = item->AnchorMax(), pivot = item->Pivot();
  if (IsVertical()) {
    if (GrowsFromEnd()) item->SetAnchors({low.x, 0}, {high.x, 0});
    item->SetPivot({pivot.x, GrowsFromEnd() ? 0.0f : 1.0f});
  } else {
    if (GrowsFromEnd()) item->SetAnchors({1, low.y}, {1, high.y});
    item->SetPivot({GrowsFromEnd() ? 1.0f : 0.0f, pivot.y});
  }
}

void Ringscroll::PlaceSkipObjects() {
  std::int32_t before = 0;
  for (std::size_t j = 0; j < list_skip_Index.size() && j < list_skip_Object.size(); ++j) {
    Object* skip = list_skip_Object[j];
    if (!skip) continue;
    // list_skip_Index has to ascend, as each object is pushed on by those before it. Skips 0 and 3
    // land in slots 0 and 4; rows 0 to 2 take slots 1 to 3, and row 3 takes slot 5. An index past
    // the end lands right after the last row.
    const std::int32_t location = std::min(list_skip_Index[j], totalNumberItem) + before++;
    const Vec3 scale = skip->LocalScale();
    if (!skip->ActiveInHierarchy()) {
      // The copy replaces the hidden original in the list, so a later Setup in an active view
      // moves it instead of copying again.
      list_skip_Object[j] = skip = Object::Copy(skip, content);
      skip->SetActive(true);
    }
    skip->SetParent(content);
    // Set again because a new parent may change the scale.
    skip->SetLocalScale(scale);
    AlignToStart(skip);
    Vec2 base{overrideX, overrideY};
    if (locationType == DetemineLocationType::BaseOnObjectCreate)
      base = listItem.empty() ? Vec2() : listItem[0]->LocalPosition().XY();
    skip->SetLocalPosition(GetLocationAppear(base, location));
  }
}

// Only the coordinate across the axis comes from the base; the one along it follows from the slot.
// The row is in place before it draws itself.
void Ringscroll::Reload(Object* obj, std::int32_t indexReload) {
  obj->SetName("item_" + std::to_string(indexReload));
  const Vec2 base =
      locationType == DetemineLocationType::OverrideLocation ? Vec2(overrideX, overrideY) : obj->LocalPosition().XY();
  obj->SetLocalPosition(GetLocationAppear(base, GetLocaltionWithSkip(indexReload)));
  if (InfinityBaseItem* item = obj->Get<InfinityBaseItem>()) item->Reload(this, indexReload);
}

// --- Slots

std::int32_t Ringscroll::GetCurrentIndex() const {
  // Gives a slot, skipped ones included, so OnScrollChange passes it through GetIndexRejectSkip.
  // Scrolled by 250 with slots of 100 it is 2. Without content or rows it is -1.
  if (!content) return -1;
  const Vec2 at = content->AnchoredPosition();
  const float along = IsVertical() ? at.y : -at.x;
  const float scrolled = (GrowsFromEnd() ? -along : along) - extraContentLengthStart;
  return std::min(std::max(itemSize > 0 ? ToInt(scrolled / itemSize) : 0, 0), totalNumberItem - 1);
}

std::int32_t Ringscroll::GetIndexRejectSkip(std::int32_t location) const {
  const auto before = std::ranges::count_if(list_skip_Index, [=](std::int32_t skip) { return skip <= location; });
  // With a skip at 0, slot 0 would give -1, hence the lower bound.
  return std::max(location - static_cast<std::int32_t>(before), 0);
}
std::int32_t Ringscroll::GetLocaltionWithSkip(std::int32_t index) const {
  const auto before = std::ranges::count_if(list_skip_Index, [=](std::int32_t skip) { return skip <= index; });
  return index + static_cast<std::int32_t>(before);
}

Vec3 Ringscroll::GetLocationAppear(Vec2 base, std::int32_t location) const {
  // Slot 3 of size 100 after an extra length of 20 gives 320: y is -320 from the top, 420 when
  // growing from the bottom.
  const float along = static_cast<float>(location) * itemSize + extraContentLengthStart;
  if (IsVertical()) return {base.x, GrowsFromEnd() ? along + itemSize : -along, 0};
  return {GrowsFromEnd() ? -along : along, base.y, 0};
}

float Ringscroll::GetContentSize() const { return content ? content->Size().y : 0; }

// --- Scrolling

Object* Ringscroll::RowAt(std::int32_t index) const {
  const auto at = arrayCurrent.find(index);
  return at == arrayCurrent.end() ? nullptr : at->second.Get();
}

void Ringscroll::InternalReload() {
  // GetIndexRejectSkip never returns -1, so OnScrollChange can't take the index for one already
  // handled.
  cacheOld = -1;
  OnScrollChange({});
}

// Returns true if it has bound all rows anew. With 7 rows and index 10 it looks for 11 to 15: they
// are there after a step of one either way, when 9 to 15 or 11 to 17 are bound, and OnScrollChange
// then moves a single row.
bool Ringscroll::FixFastReload(std::int32_t index) {
  const std::int32_t end = std::min(index + itemGenerate - 1, totalNumberItem);
  bool fits = true;
  for (std::int32_t i = index + 1; i < end && fits; ++i) fits = RowAt(i) != nullptr;
  if (fits) return false;

  arrayCurrent.clear();
  // Near the end the window is pushed back: index 18 of 20 with 7 rows binds 13 to 19.
  const std::int32_t first = std::max(std::min(index + itemGenerate, totalNumberItem) - itemGenerate, 0);
  for (std::size_t p = 0; p < listItem.size() && first + static_cast<std::int32_t>(p) < totalNumberItem; ++p) {
    Object* row = listItem[p];
    if (!row) continue;
    arrayCurrent[first + static_cast<std::int32_t>(p)] = row;
    Reload(row, first + static_cast<std::int32_t>(p));
  }
  return true;
}

void Ringscroll::MoveRow(std::int32_t from, std::int32_t to) {
  // Taken before the entry is erased, as arrayCurrent is the only way from an index to its row.
  const Ref<Object> row = RowAt(from);
  arrayCurrent.erase(from);
  arrayCurrent[to] = row;
  Reload(row, to);
}

/// At most one row moves; a larger jump binds all of them.
void Ringscroll::OnScrollChange(Vec2) {
  if (totalNumberItem <= 0 || !isInit) return;
  const std::int32_t index = GetIndexRejectSkip(GetCurrentIndex());
  if (index == cacheOld) return;
  cacheOld = index;
  if (FixFastReload(index)) return;
  // With 7 rows and index 10, this is 16. Scrolling on, row 9 has left and becomes 16; scrolling
  // back, 10 is missing and row 17 becomes 10.
  const std::int32_t entering = index - 1 + itemGenerate;
  if (RowAt(index)) {
    if (RowAt(index - 1) && entering < totalNumberItem && !RowAt(entering)) MoveRow(index - 1, entering);
  } else if (entering + 1 < totalNumberItem && RowAt(entering + 1)) {
    MoveRow(entering + 1, index);
  }
}

void Ringscroll::SetMoveIndexRow(std::int32_t index, bool isWaitMove) {
  if (!scrollRect || !scrollRect->object->ActiveInHierarchy()) return;
  // Two moves at once would both set the content's position.
  moving_.Stop();
  moving_ = Start(moveListPosition(std::max(std::min(index, totalNumberItem - 1), 0), isWaitMove));
}

/// Where the content stands when the row is in the middle of the view, but not beyond the content's ends.
Vec2 Ringscroll::TargetOf(std::int32_t index) const {
  const Vec2 view = object->Size(), slot = GetLocationAppear({}, index).XY();
  Vec2 target = content->AnchoredPosition();
  float& along = IsVertical() ? target.y : target.x;
  const float length = IsVertical() ? view.y : view.x;
  const bool isPositive = IsVertical() != GrowsFromEnd();  // the way the content moves
  // Row 10 of size 100 in a view of 500 starts at 1000; less (500 - 100) / 2 the target is 800,
  // which puts its middle at 1050, the middle of the view. Row 1 would give -100 and is held at 0.
  along = -(IsVertical() ? slot.y : slot.x);
  if (IsVertical() && GrowsFromEnd())
    along += (length + itemSize) / 2;  // its slots are one further
  else
    along += (isPositive ? -1.0f : 1.0f) * (length - itemSize) / 2;
  along = WithinEnds(along, length, IsVertical() ? content->Size().y : content->Size().x, isPositive);
  return target;
}

Routine Ringscroll::moveListPosition(std::int32_t index, bool isWaitMove) {
  co_await EndOfFrame();
  const Vec2 start = content->AnchoredPosition(), target = TargetOf(index);
  const float view = IsVertical() ? object->Size().y : object->Size().x;
  // A row already near the middle is left alone: with a view of 500 and rows of 100, a way of up
  // to 150 isn't travelled.
  const float gap = std::min(view / 2 - itemSize, 2 * itemSize);
  if ((target - start).Length() <= gap) {
    co_await EndOfFrame();
    co_return;
  }
  if (isWaitMove)
    for (float elapsed = 0; elapsed < fMoveOffsetTime; elapsed += Clock::DeltaTime()) {
      content->SetAnchoredPosition(Lerp(start, target, elapsed / fMoveOffsetTime));
      co_await NextFrame();
    }
  // The loop ends short of the target, so the last step sets it exactly; without isWaitMove it is
  // the whole move.
  content->SetAnchoredPosition(target);
}

// The optional ones may be missing: FindObjects falls back on the scroll view's content, and
// PlaceSkipObjects stops at the shorter of its two lists.
void Ringscroll::Describe(Fields& f) {
  FIELDS(f, rowTemplate);
  OPTIONAL_FIELDS(f, content);
  FIELDS(f, type, verticalType, horizontalType, locationType, overrideX, overrideY, extraContentLengthStart,
         extraContentLengthEnd, fMoveOffsetTime, itemSize, autoItemScreen, itemGenerate, totalNumberItem, setupOnAwake,
         list_skip_Index);
  OPTIONAL_FIELDS(f, list_skip_Object);
}
