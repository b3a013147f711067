#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "engine/widgets/ScrollView.h"

class RvController;

/// Shows any number of rows with a small, fixed pool of them: the row that leaves the view is bound to the index that
/// enters it. It stands beside the ScrollView, and places and sizes the content itself.
///
///   <Scroll name="List" is="Ringscroll" itemSize="64" rowTemplate="@ArenaRankItemRow"><Panel name="content"/></Scroll>
///
///   m_List->Setup(count);  // whenever the data has changed
///
/// Fixed objects, such as headlines, may take slots of their own between the rows: a row's location is its index and
/// the number of those before it.
class Ringscroll : public Component {
 public:
  enum class InfinityType { Vertical, Horizontal };
  enum class VerticalType { TopToBottom, BottomToTop };
  enum class HorizontalType { LeftToRight, RigthToLeft };
  enum class DetemineLocationType { BaseOnObjectCreate, OverrideLocation };

  void Setup(std::int32_t numberItem);
  void Setup();
  void InternalReload();  // binds the rows in view to their indexes, where they aren't
  /// Brings a row to the middle of the view, as far as the content goes; animated when told so.
  void SetMoveIndexRow(std::int32_t index, bool isWaitMove);
  bool IsMoving() const { return moving_.Running(); }
  virtual void Reload(Object* obj, std::int32_t indexReload);

  // --- Slots
  std::int32_t GetCurrentIndex() const;  // the location at the view's start
  std::int32_t GetIndexRejectSkip(std::int32_t location) const;
  std::int32_t GetLocaltionWithSkip(std::int32_t index) const;
  Vec3 GetLocationAppear(Vec2 base, std::int32_t location) const;
  bool FixFastReload(std::int32_t index);  // true: the rows did not fit and were all bound anew
  void OnScrollChange(Vec2 position);
  float GetContentSize() const;
  float ItemSize() const { return itemSize; }
  Object* RowTemplate() const { return rowTemplate; }
  void SetRowTemplate(Object* row, float size);                      // counts from the next Setup on
  const std::vector<Ref<Object>>& Rows() const { return listItem; }  // the pool

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 private:
  bool IsVertical() const { return type == InfinityType::Vertical; }
  bool GrowsFromEnd() const;  // of the axis: upwards, or to the left
  void FindObjects();
  void PlaceContent();
  void AlignToStart(Object* item) const;
  std::int32_t CountForView();
  void MakeRows();
  void DestroyRows();
  void PlaceSkipObjects();
  Object* RowAt(std::int32_t index) const;
  void MoveRow(std::int32_t from, std::int32_t to);
  Vec2 TargetOf(std::int32_t index) const;
  Routine moveListPosition(std::int32_t index, bool isWaitMove);
  void HoldMovement();
  void ReleaseMovement();

  Ref<Object> rowTemplate, content;
  InfinityType type = InfinityType::Vertical;
  VerticalType verticalType = VerticalType::TopToBottom;
  HorizontalType horizontalType = HorizontalType::LeftToRight;
  DetemineLocationType locationType = DetemineLocationType::OverrideLocation;
  float overrideX = 0, overrideY = 0;
  float extraContentLengthStart = 10, extraContentLengthEnd = 10;
  float fMoveOffsetTime = 0.3f, itemSize = 100;
  bool autoItemScreen = true, setupOnAwake = true;
  std::int32_t itemGenerate = 10, totalNumberItem = 100;
  std::vector<std::int32_t> list_skip_Index;
  std::vector<Ref<Object>> list_skip_Object;

  Ref<ScrollView> scrollRect;
  Ref<RvController> currentScene;
  std::vector<Ref<Object>> listItem;
  std::unordered_map<std::int32_t, Ref<Object>> arrayCurrent;  // the rows by the index they are bound to
  std::int32_t cacheOld = -1;
  bool isInit = false, isFindObjects = false;
  float rectHeight = 0, rectWidth = 0;
  bool checkMovementType = false;  // held free while the screen opens
  ScrollView::Movement oldMoveType = ScrollView::Movement::Elastic;
  Event<const std::string&>::Token opened_ = 0;
  RoutineHandle moving_;
};
