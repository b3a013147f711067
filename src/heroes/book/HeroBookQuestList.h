#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "cards/hero/SavedFilter.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"
#include "ui/lists/InfinityBaseItem.h"

class Button;
class DropDownList;
class Fields;
class Image;
class Object;
class Ringscroll;
class SlotHeroCard;
class Text;
struct DataMain_CollectionQuestRow;
struct HeroShowData;

/// The quests that reward having and raising the heroes of a group, those with a reward waiting first.
class HeroBookQuestList : public Component {
 public:
  static constexpr std::int32_t stepCount = 6;

  /// A quest as the book stands now.
  struct stBookQuestData {
    explicit stBookQuestData(const Ptr<const DataMain_CollectionQuestRow>& row);
    std::int32_t MeasureOf(std::int32_t step) const;

    std::int32_t CollectionID = 0;
    Ptr<const DataMain_CollectionQuestRow> dataBookQuest;
    std::vector<Ptr<HeroShowData>> listHeroQuestData;
    std::int32_t nBookCount = 0, nBookAwaken = 0, nBookHighLevel = 0, nBookSkillUpCount = 0;
    bool isQuestRewardButton = false;  // a step is reached and not yet rewarded
    std::int32_t nCompleteCount = 0;   // steps rewarded
  };

  struct stFilter {
    std::int32_t orderSort = -1;  // -1 descending, 1 ascending
    std::int32_t orderIndex = 0;  // 0 by group, 1 by steps rewarded
    friend bool operator==(const stFilter&, const stFilter&) = default;
    void Describe(Fields& f);
  };

  static bool IsRewarded(std::int32_t collectionID, std::int32_t step);
  void MakeItemList();
  void SortReload();
  Ptr<stBookQuestData> GetCollection(std::int32_t rowSeq) const;  // none past the end
  std::int32_t RowCount() const { return std::max(rowCount, 1); }

  std::vector<Ptr<stBookQuestData>> listShowBookQuest;

  void OnCreate() override;
  void OnEnable() override { LoadJsonFilter(); }
  void OnDisable() override { SavedFilter::Save(jsonKeyUserPrefs, _selectFilter); }
  void Describe(Fields& f) override;

 private:
  void LoadJsonFilter();
  void OnClickOrderHandler();
  void SortSelectionChangedDropList(std::int32_t index);

  Ref<Ringscroll> tabScroll;
  Ref<DropDownList> dropDownList;
  Ref<Image> orderArrow;
  std::int32_t rowCount = 2;  // as many as a row has panels
  std::string jsonKeyUserPrefs;
  stFilter _selectFilter;
};

class HeroBookQuestRow : public InfinityBaseItem {
 public:
  struct stQuestRow {
    Ref<Object> slotPanel, groupHeroPos;
    Ref<Text> groupName, rewardText;
    Ref<Button> buttonBookQuest;  // with the looks "Enable" and "Disable"
    std::vector<Ref<SlotHeroCard>> arrayHeroBook;
    void Describe(Fields& f);
  };

  void Reload(Ringscroll* infinity, std::int32_t _index) override;
  void Describe(Fields& f) override;

 private:
  void ShowQuest(stQuestRow& panel, const Ptr<HeroBookQuestList::stBookQuestData>& quest);

  Ref<Object> slotItemCard;
  std::vector<stQuestRow> slotRow;
};
