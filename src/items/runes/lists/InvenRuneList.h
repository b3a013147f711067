#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "cards/item/ItemCardList.h"
#include "engine/base/Thing.h"
#include "items/runes/lists/RuneFilter.h"

class Button;
class DropDownList;
class Image;
class Text;
struct InventoryData;

/// The player's runes, with a filter and an order that are kept on the device.
class InvenRuneList : public ItemCardList {
 public:
  using stFilter = RuneFilter;

  void MakeInvenList() override;
  bool IsSkipFilterData(const InventoryData& entry) override;

  const stFilter& SelectFilter() { return Filter(); }
  void SelectFilter(const stFilter& filter);  // another one rebuilds the list
  void LoadJsonFilter();
  void SaveJsonFilter();

  void OnClickFilterButton();
  void OnClickOrderHandler();
  void OnButtonSort();
  void OnButtonDropDownList(std::int32_t index);
  void OnDropdownOverlay() { ShowSortPanel(false); }
  void SortSelectionChangedDropList(std::int32_t index);

  void OnCreate() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

  std::int32_t nDropRewardGroup = 0;
  std::string jsonFilterUserPrefs;  // the name of its saved filter; empty: its path

 protected:
  void Collect() override;
  void Sort() override;

 private:
  stFilter& Filter();
  void SetMainBtnText();
  void ShowSortPanel(bool isShown);
  void ShowCount();

  std::vector<Ref<Button>> dropdownBtn;  // by sort
  Ref<Object> dropdownPanel, dropdownOverlay, filterCheck;
  Ref<Text> dropdownMainBtn, runeCount, EmptyText;
  Ref<Image> orderArrow;
  Ref<DropDownList> dropDownList;
  std::string jsonKeyUserPrefs;
  std::optional<stFilter> _selectFilter;  // from its first use until the list is hidden
};
