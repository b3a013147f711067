#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Routine.h"
#include "heroes/growth/HeroGradeItemRow.h"
#include "ui/stack/RvController.h"

class Button;
class HeroItemList;
class Text;

/// Heroes gain a star each, for as many heroes of their grade as they have stars. The payload is the list of the
/// targets; without one it is the selected hero. The last of the rows is empty, and adds a target.
class KxGameScreen_Hero_Grade : public RvController, public HeroGradeTargets {
 public:
  /// Targets that stay keep what was chosen for them.
  void SetGradeSelectHero(const Value& selectHeroData);
  std::vector<Ptr<HeroShowData>> Targets() const;
  bool ListSlotChoiceHandler(const Ptr<HeroShowData>& item) const;  // it is chosen in some row
  void SlotClickAddHero();
  void OnClickGradeItemHandler(std::int32_t itemRowSeqNo, const Ptr<HeroShowData>& item) override;

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  using Row = HeroGradeShowData;

  void FindObjects();
  Ptr<Row> RowFor(const Ptr<HeroShowData>& target);
  Ptr<Row> RowAt(std::int32_t index) const;
  std::vector<Ptr<Row>> Rows() const;  // without the empty one
  void MakeGradeItemList();
  void SelectRow(std::int32_t index);  // -1: the first, and the list of heroes is built anew
  void ListElements(std::int32_t starGrade);
  bool IsSkipFilterData(const Ptr<HeroShowData>& item) const;
  bool CheckDisableHandler(const Ptr<HeroShowData>& item) const;
  void CallbackClickItem(const Ptr<HeroShowData>& item);
  void CheckNextList(const Row& row);
  bool SlotClickAutoElement(Row& row);
  Routine OnButtonAutoElement();
  void HandleEventManagerCheckHeroReached(std::int32_t id, const Value::List& params);
  void FollowHeroes();
  void UpdateGradeCount();
  void OnButtonGradeUp();

  Ref<Ringscroll> leftGradeScroll;
  Ref<HeroItemList> heroItemList;
  Ref<Button> ButtonGradeUp;
  Ref<Text> GradePriceText;
  Ref<Object> effectImage;
  float fWaitAutoTime = 0.5f;
  std::int32_t m_nChoiceMoney = 0, myListIndex = -1;
  bool hasHeroChanged = false;
};
