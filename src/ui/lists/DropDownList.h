#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/base/Value.h"
#include "engine/objects/Component.h"

class Button;
class Image;
class ScrollView;
class Sprite;
class Text;

/// One entry. A change of what it shows calls OnUpdate.
class DropDownListItem {
 public:
  explicit DropDownListItem(std::string caption = {}, std::string id = {}, Ref<Sprite> image = {},
                            bool disabled = false, std::function<void()> onSelect = {});
  const std::string& Caption() const { return _caption; }
  void SetCaption(std::string caption);
  const std::string& ID() const { return _id; }        // the caller's key
  void SetID(std::string id) { _id = std::move(id); }  // uncalled
  Sprite* GetImage() const { return _image; }
  void SetImage(Sprite* image);
  bool IsDisabled() const { return _isDisabled; }
  void SetIsDisabled(bool disabled);
  std::function<void()> OnSelect, OnUpdate;

 private:
  void Changed() const {
    if (OnUpdate) OnUpdate();
  }
  std::string _caption, _id;
  Ref<Sprite> _image;
  bool _isDisabled = false;
};

/// A button of the list with its caption "Text" and its picture "Image".
struct DropDownListButton {
  DropDownListButton() = default;
  explicit DropDownListButton(Object* button);
  Ref<Object> gameobject;
  Ref<Image> btnImg, img;
  Ref<Button> btn;
  Ref<Text> txt;
};

/// Shows the chosen entry, and all of them when it is touched. The layout "DropDownList" has its parts; copy it.
///
///   m_Filter->Items = {Make<DropDownListItem>("All", "0"), Make<DropDownListItem>("Fire", "1")};
///   m_Filter->RebuildPanel();
///   m_Filter->SetItemsToDisplay(5);
///   m_Filter->SetItemIndex(0);
///
/// Three entries and more open only once the player has cleared the stage that the tuning tables name; before, a touch
/// tells him so.
class DropDownList : public Component {
 public:
  std::vector<Ptr<DropDownListItem>> Items;
  Event<std::int32_t> OnSelectionChanged;  // not for the first choice
  Ptr<DropDownListItem> SelectedItem;
  bool OverrideHighlighted = true, SelectFirstItemOnStart = false;

  /// Selects without a touch; the list ends closed.
  void SetItemIndex(std::int32_t indx);
  std::int32_t SelectedIndex() const { return _selectedIndex; }
  void ToggleDropdownPanel(bool directClick);
  bool IsPanelActive() const { return _isPanelActive; }
  void RebuildPanel();  // after the entries have changed
  void RedrawPanel();
  virtual void OnItemClicked(std::int32_t index, Ptr<DropDownListItem> item);
  std::int32_t ItemsToDisplay() const { return _itemsToDisplay; }  // uncalled
  void SetItemsToDisplay(std::int32_t count);
  float ScrollBarWidth() const { return _scrollBarWidth; }  // uncalled
  void SetScrollBarWidth(float width);                      // uncalled

  void OnFirstFrame() override;
  void OnDisable() override;
  void Describe(Fields& f) override;

 protected:
  void Select(std::int32_t index);
  void UpdateSelected();
  void ShowPanel(bool isShown);
  void Highlight(std::int32_t index);  // -1: none
  DropDownListButton _mainButton;
  Ref<Object> _scrollPanelRT;
  std::int32_t _selectedIndex = -1, _itemsToDisplay = 0;

 private:
  void Initialize();
  void PlaceOverlay();
  void FillButton(const DropDownListButton& button, std::int32_t index);
  bool RefusesToOpen() const;
  Color disabledTextColor{0.58f, 0.63f, 0.75f, 0.6f};
  float _scrollBarWidth = 20;
  bool _isPanelActive = false, isFindObjects = false;
  Ref<Object> _overlayRT, _scrollBarRT, _itemsPanelRT, _canvasRT, _itemTemplate;
  Ref<ScrollView> _scrollRect;
  std::vector<DropDownListButton> _panelItems;
};

/// The channels of the chat: the index is the room's number.
class DropDownList_Chat : public DropDownList {
 public:
  void OnItemClicked(std::int32_t index, Ptr<DropDownListItem> item) override;
  void SetMainButtonText(const std::string& text, bool disableHighlight);
  void AddEmptySlot();  // uncalled; room for one more row below the entries
};
