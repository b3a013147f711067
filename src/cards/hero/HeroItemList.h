#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "cards/hero/HeroListTypes.h"
#include "cards/hero/HeroOrder.h"
#include "cards/hero/SlotHeroCard.h"
#include "data/stage/StageTypes.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Button;
class DropDownList;
class Fields;
class Image;
class InputField;
class Ringscroll;
class Text;
struct HeroData;
struct HeroShowData;

/// The scrolling grid of hero cards that screens embed. It knows none of them: they give it handlers.
///
///   <Copy of="HeroItemList" name="heroItemList" itemListType="4" heroDispType="3"/>
///   (HeroItemListSorted has the controls for order and filter above it; HeroItemStrip is one line that scrolls
///   sideways)
///
///   heroItemList->callbackClickHandler = …;  // handlers and limits first,
///   heroItemList->IsSlotChoice(true);        // then whether taps choose,
///   heroItemList->MakeHeroList();            // then build; what is chosen stands in listHeroChoice
///
/// A tap changes the choice before the owner hears of it, and the owner hears also of taps that found the choice full.
class HeroItemList : public Component {
 public:
  using eHeroList = ::eHeroList;
  using stFilter = HeroListFilter;

  void MakeHeroList();
  void updateHeroList();  // draws all cards anew; nothing is built or sorted
  void SortReload();

  // --- Choosing
  bool IsSlotChoice() const { return isSlotChoice; }  // uncalled
  void IsSlotChoice(bool chooses);                    // false also clears the choice
  void ClearHeroChoice();
  void ReloadHeroChoice() { ClearHeroChoice(); }  // uncalled
  void EnableSlotClick(bool enable) { bEnableSlotClick = enable; }
  void ListSlotClickHandler(const Ptr<HeroShowData>& hero);
  bool ListSlotChoiceHandler(const Ptr<HeroShowData>& hero) const;
  bool ListSlotIncludeDeckHandler(const Ptr<HeroShowData>& hero) const;
  Ptr<HeroShowData> FindListed(std::int32_t hsn) const;

  // --- Cells
  std::int32_t GetTotalItem() const;  // with the empty ones
  std::int32_t SlotMaxCount() const { return _slotMaxCount; }
  void SlotMaxCount(std::int32_t count);
  std::int32_t GetItemRowCount() const;  // how many cards fit side by side
  float CardWidth() const;
  eHeroList getHeroListType() const { return itemListType; }
  SlotDispType getHeroDispType() const { return heroDispType; }
  /// Scrolls to a hero of that kind; its place, or -1.
  std::int32_t FindTutorialHeroSeqNo(std::int32_t heroID);
  void TutorialMoveScroll(std::int32_t slotSeqNo);

  // --- Filter and order
  const stFilter& SelectFilter();
  void SelectFilter(const stFilter& filter);  // another one rebuilds the list
  void LoadJsonFilter();
  void SaveJsonFilter();
  bool IsSkipFilterData(const Ptr<HeroShowData>& hero);
  bool IsExceptionHero(std::int32_t heroID) const;
  bool CheckKeyword(const Ptr<HeroShowData>& hero) const;
  static bool CheckContains(std::string_view text, std::string_view keyword);
  static bool CheckBitFilter(std::int32_t index, std::int32_t nValue) {
    return stFilter::CheckBitFilter(index, nValue);
  }  // uncalled
  void OnClickOrderHandler();
  void OnClickFilterButton();
  void SortSelectionChangedDropList(std::int32_t index);
  void OnClickSearchButton() { MakeHeroList(); }
  void OnClickCancelButton();
  void OnKeywordChanged(const std::string& keyword);

  // --- Of the owner
  SlotHeroCard::HeroClickHandler callbackClickHandler;
  std::function<void()> callbackReload;
  SlotHeroCard::SlotChoiceHandler slotChoiceHandler;           // in place of the list's own test
  SlotHeroCard::SlotIncludeDeckHandler slotIncludeDeckHandle;  // the same; in lists for costumes, true leaves out
  SlotHeroCard::SlotAlarmHandler slotAlarmHandler;
  SlotHeroCard::CheckHeroHandler checkDisableHandler;
  SlotHeroCard::CheckHeroHandler checkIsSkipFilterData;  // in place of the mode's rule; true leaves out
  SlotHeroCard::CheckHeroHandler checkAddDeck;           // HeroDeck: whether the hero may join
  SlotHeroCard::CheckHeroHandler isKindInDeck;  // HeroDeck: in place of the list's own test, for helpers join too
  std::function<bool()> IsMaxLevel;             // HeroLevel: more material would be wasted
  SlotHeroCard::UpdateCardCustomHandler updateCardCustomHandler;
  SlotHeroCard::CustomHeroData customHeroData;
  std::optional<OrderedMap<std::int32_t, Ptr<HeroData>>> listMakeHeroDatas;  // in place of the mode's heroes

  eHeroList itemListType = eHeroList::None;
  SlotDispType heroDispType = SlotDispType::None;
  AreaModeType eAreaModeType = AreaModeType::ALL;
  bool isUseRequestMissionLock = false;
  std::int32_t nCustomListValue1 = 0;  // HeroLobby: 1 lists costumes
  std::int32_t maxChoiceCount = 1;
  std::int32_t remainChoiceCount = 0;  // for storage and training; the owner keeps it
  bool bCoolTime = false;              // HeroTrainning: nobody can be added now
  std::int32_t orderStarGrade = 0;

  std::vector<Ptr<HeroShowData>> listHeroShow;
  std::vector<Ptr<HeroShowData>> listHeroChoice;  // in the order chosen

  Ref<Ringscroll> tabScroll;
  std::int32_t rowCount = 6;        // cards side by side
  bool isRowCountChange = false;    // as many as fit
  float rowItemWidth = 0;           // 0: the scroll view's item size
  std::int32_t rowItemSpacing = 0;  // 0: that of the row
  bool savesFilter = true;
  std::string jsonFilterUserPrefs;  // the name of its saved filter; empty: its path

  void OnEnable() override;
  void OnDisable() override;
  void OnRectChanged() override;
  void Describe(Fields& f) override;

 private:
  void FindObjects();
  void BindControls();
  void _Reload();
  bool HasEmptyCells() const;
  bool RefusesAnother() const;
  void AddToChoice(const Ptr<HeroShowData>& hero);
  void ReconcileChoice();

  void FillList();
  void Add(const Ptr<HeroShowData>& hero);
  void AddIfKept(const Ptr<HeroShowData>& hero);
  void AddRecords(const OrderedMap<std::int32_t, Ptr<HeroData>>& heroes);
  Ptr<HeroShowData> FromRow(std::int32_t heroID, std::int32_t slotSeqNo) const;
  void ListOwned();
  void ListTable();
  void ListLobbyHeroes();
  void ListLobbyCostumes();
  void ListTowers();
  void ListRiftGuides();
  bool IsSkippedByRule(const Ptr<HeroShowData>& hero) const;  // whatever the player's filter is
  bool IsSkippedByMode(const Ptr<HeroShowData>& hero) const;

  Ref<DropDownList> dropDownList;
  Ref<Button> orderButton, filterButton, searchButton, cancelButton;
  Ref<InputField> inputFieldKeyword;
  Ref<Text> HeroListSlotCountText, HeroEmptyText, EmptyText;
  Ref<Image> orderArrow;
  std::optional<stFilter> _selectFilter;
  std::string jsonKeyUserPrefs, strKeyword;
  std::int32_t _totalItem = 50, _slotMaxCount = 50;
  std::int32_t targetOfChoice = 0;  // the hero for whom material is chosen
  bool isSlotChoice = false, bEnableSlotClick = true, isFindObjects = false, isMakeLists = false;
  bool isShowingFilter = false;  // the drop list is being set, not used
};
