/*
 * Drives a drop-down whose rows are copies of one hidden template, kept and refilled when the
 * entries change. Methods that need the parts go through Initialize, which looks them up once, so
 * callers may fill and select before the first frame. A touched row and SetItemIndex meet in
 * OnItemClicked, which selects, closes the panel and then brings the main button up to date.
 * RebuildPanel only fills the rows; RedrawPanel gives them their size and runs again at each
 * opening. The chat variant replaces OnItemClicked, as its choice also depends on the room the
 * player is in.
 */
#include "ui/lists/DropDownList.h"

#include <algorithm>

#include "core/Upward.h"
#include "core/log/Log.h"
#include "data/resources/ResManager.h"
#include "data/stage/Unlocks.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"

REGISTER_COMPONENT(DropDownList);
REGISTER_COMPONENT(DropDownList_Chat);

namespace {
constexpr Color overlayColor{0, 0, 0, 0.2f}, chosenColor = Color::Bytes(0x6378a7ff);
// Free space left of the entries; RedrawPanel takes it off their width as well, so they don't run
// under the bar.
constexpr float itemsIndent = 5;

// Tries the second name only when the first isn't found; without a second name the result may be
// null.
Object* FindPart(Object* start, std::string_view name, std::string_view otherwise = {}) {
  Object* found = UtilFunction::FindChildByName(start, name);
  return found || otherwise.empty() ? found : UtilFunction::FindChildByName(start, otherwise);
}
void SetSize(Object* part, Vec2 size) {
  if (!part) return;
  part->SetWidth(size.x);
  part->SetHeight(size.y);
}
// Null when the button, the path or the component is missing, so a layout may leave parts out;
// FillButton checks each one before use.
template <class T>
T* PartOf(Object* button, std::string_view name) {
  const Object* part = button ? button->FindPath(name) : nullptr;
  return part ? part->Get<T>() : nullptr;
}
}  // namespace

// --- Entries

DropDownListItem::DropDownListItem(std::string caption, std::string id, Ref<Sprite> image, bool disabled,
                                   std::function<void()> onSelect)
    : OnSelect(std::move(onSelect)),
      _caption(std::move(caption)),
      _id(std::move(id)),
      _image(std::move(image)),
      _isDisabled(disabled) {}

// The list sets no OnUpdate itself: a row that is already built shows the new caption once
// RebuildPanel fills it again, unless the caller's OnUpdate sees to that.
void DropDownListItem::SetCaption(std::string caption) {
  _caption = std::move(caption);
  Changed();
}
void DropDownListItem::SetImage(Sprite* image) {
  _image = image;
  Changed();
}
void DropDownListItem::SetIsDisabled(bool disabled) {
  _isDisabled = disabled;
  Changed();
}

DropDownListButton::DropDownListButton(Object* button)
    : gameobject(button),
      btnImg(button ? button->Get<Image>() : nullptr),
      img(PartOf<Image>(button, "Image")),
      btn(button ? button->Get<Button>() : nullptr),
      txt(PartOf<Text>(button, "Text")) {}

// --- Parts

void DropDownList::Initialize() {
  if (isFindObjects) return;
  // Set before the work, because RebuildPanel and RedrawPanel below call Initialize again and
  // would otherwise recurse without end.
  isFindObjects = true;
  _mainButton = DropDownListButton(FindPart(object, "MainButton"));
  _overlayRT = FindPart(object, "Overlay");
  UtilFunction::SetActiveObject(_overlayRT.Get(), false);
  if (Image* image = UtilFunction::FindChildByComponent<Image>(_overlayRT)) image->SetColor(overlayColor);
  _scrollPanelRT = FindPart(object, "ScrollPanel");
  _scrollBarRT = FindPart(_scrollPanelRT, "Scrollbar", "Scrollbar_Vertical");
  _itemsPanelRT = FindPart(_scrollPanelRT, "Items");
  Image* panel = UtilFunction::FindChildByComponent<Image>(_scrollPanelRT);
  // Only a panel without a picture of its own gets the common background; one set in the layout
  // stays.
  if (panel && !panel->GetSprite()) {
    panel->SetType(Image::Type::Sliced);
    panel->SetSprite(ResManager::GetResSprite("bg_filter"));
    panel->SetColor(Colors::white);
  }
  if (const Canvas* canvas = UtilFunction::FindParentByComponent<Canvas>(object)) _canvasRT = canvas->object;
  _scrollRect = _scrollPanelRT ? _scrollPanelRT->Get<ScrollView>() : nullptr;
  if (_scrollRect) {
    _scrollRect->SetMovement(ScrollView::Movement::Clamped);
    _scrollRect->SetContent(_itemsPanelRT);
  }
  _itemTemplate = object->FindPath("ItemTemplate");
  // The template itself is never an entry. It stays hidden, and RebuildPanel switches on the
  // copies that are in use.
  UtilFunction::SetActiveObject(_itemTemplate.Get(), false);
  if (Image* image = _itemTemplate ? _itemTemplate->Get<Image>() : nullptr)
    image->SetSprite(ResManager::GetResSprite("bg_white"));
  // Rows first, then sizes: RedrawPanel can only size the rows that exist by then.
  RebuildPanel();
  RedrawPanel();
}

void DropDownList::OnFirstFrame() {
  Initialize();
  // A choice made before the first frame wins over the automatic one.
  if (SelectFirstItemOnStart && _selectedIndex == -1) SetItemIndex(0);
}
void DropDownList::OnDisable() { ShowPanel(false); }

void DropDownList::SetItemsToDisplay(std::int32_t count) {
  _itemsToDisplay = count;
  RedrawPanel();
}
void DropDownList::SetScrollBarWidth(float width) {
  _scrollBarWidth = width;
  RedrawPanel();
}

// Rows are added but never removed. After 8 entries shrink to 5, rows 5 to 7 are only hidden, and
// they are used again when the list grows. New rows get their size from RedrawPanel, at the latest
// when the panel opens.
void DropDownList::RebuildPanel() {
  Initialize();
  if (Items.empty() || !_itemTemplate) return;
  while (_panelItems.size() < Items.size()) {
    Object* made = Object::Copy(_itemTemplate, _itemsPanelRT);
    made->SetName("Item " + std::to_string(_panelItems.size()));
    _panelItems.emplace_back(made);
  }
  for (std::size_t i = 0; i < _panelItems.size(); ++i) {
    if (i < Items.size()) FillButton(_panelItems[i], static_cast<std::int32_t>(i));
    UtilFunction::SetActiveObject(_panelItems[i].gameobject.Get(), i < Items.size());
  }
}

void DropDownList::FillButton(const DropDownListButton& button, std::int32_t index) {
  const Ptr<DropDownListItem> item = Items[index];
  if (button.txt) {
    button.txt->SetText(item->Caption());
    // The usual colour is read from the template, not from this row, which may still be grey from
    // a disabled entry it showed before.
    const Text* usual = PartOf<Text>(_itemTemplate, "Text");
    button.txt->SetColor(item->IsDisabled() || !usual ? disabledTextColor : usual->GetColor());
  }
  if (button.btnImg) button.btnImg->SetSprite(nullptr);
  if (button.img) {
    button.img->SetSprite(item->GetImage());
    // Without a picture the image is fully transparent; a disabled entry shows its picture at half
    // strength.
    button.img->SetColor(Colors::white.WithAlpha(!item->GetImage() ? 0 : item->IsDisabled() ? 0.5f : 1));
  }
  if (!button.btn) return;
  // Rows are filled repeatedly. Without this, a touch would also run the handlers of earlier
  // fillings, with their old entries.
  button.btn->onClick.RemoveAll();
  // The handler holds its own pointer to the entry, so it stays valid if Items changes before the
  // next RebuildPanel. OnSelect runs last, when the selection is complete and the panel closed;
  // SetItemIndex doesn't call it.
  button.btn->onClick.Add(this, [this, index, item] {
    OnItemClicked(index, item);
    if (item->OnSelect) item->OnSelect();
  });
}

// For a control of 200 by 40 with 8 entries, 5 to display and a bar of 20, the panel is 200 high
// and the rows are 200 - 20 - 5 = 175 wide. With 3 entries it is 120 high, the bar is hidden and
// the rows are 195 wide. With no entries only the main button and the overlay are adjusted.
void DropDownList::RedrawPanel() {
  Initialize();
  const Vec2 size = object->Size();
  const auto count = static_cast<std::int32_t>(Items.size());
  if (Object* main = _mainButton.gameobject; main && main->Size() != size) SetSize(main, size);
  PlaceOverlay();
  if (count == 0) return;
  const float bar = count > _itemsToDisplay ? _scrollBarWidth : 0;
  const float height = size.y * static_cast<float>(std::min(_itemsToDisplay, count));
  SetSize(_scrollPanelRT, {size.x, height});
  const float width = size.x - bar - itemsIndent;
  for (const DropDownListButton& button : _panelItems) SetSize(button.gameobject, {width, size.y});
  if (_itemsPanelRT) {
    _itemsPanelRT->SetWidth(width);
    // Only x is set; y is the scroll position and must survive a redraw.
    _itemsPanelRT->SetAnchoredPosition({itemsIndent, _itemsPanelRT->AnchoredPosition().y});
  }
  if (bar > 0 && _scrollBarRT) _scrollBarRT->SetWidth(bar);
  UtilFunction::SetActiveObject(_scrollBarRT.Get(), bar > 0);
}

/// The overlay covers the whole canvas, the panel hangs below the button; wherever the control stands now.
void DropDownList::PlaceOverlay() {
  if (_overlayRT && _canvasRT) {
    SetSize(_overlayRT, _canvasRT->Size());
    // Subtracting the overlay's own centre makes both centres meet, whatever pivot the overlay
    // has.
    _overlayRT->SetPosition(_canvasRT->ToWorld(_canvasRT->Area().Center() - _overlayRT->Area().Center()));
  }
  if (!_scrollPanelRT) return;
  const Rect control = object->Area();
  // The entries hang below the control, or stand on it where the screen ends too soon.
  const float height = control.height * static_cast<float>(std::min<std::int64_t>(_itemsToDisplay, std::ssize(Items)));
  const auto heightOnCanvas = [&](float y) { return _canvasRT->ToLocal(object->ToWorld(Vec2(control.x, y))).y; };
  // Above only if it doesn't fit below and does fit above; with too little room on both sides it
  // hangs below. On a canvas from -400 to 400, a control at -350, 40 high, with a panel of 200
  // would reach down to -550, but up only to -110, so the panel stands on it.
  const bool isAbove = _canvasRT && heightOnCanvas(control.y - height) < _canvasRT->Area().y &&
                       heightOnCanvas(control.y + control.height + height) < _canvasRT->Area().y + _canvasRT->Size().y;
  // The pivot is the edge that touches the control: the panel's lower edge when it stands above,
  // its upper edge when it hangs below.
  _scrollPanelRT->SetPivot({0, isAbove ? 0.0f : 1.0f});
  _scrollPanelRT->SetPosition(object->ToWorld(Vec2(control.x, control.y + (isAbove ? control.height : 0))));
}

// --- Opening and choosing

/// Also tells the player why.
bool DropDownList::RefusesToOpen() const {
  if (Items.size() < 3) return false;
  return !Upward().IsStageCleared(StageThatOpens(Unlock::HeroFilter), true);
}

void DropDownList::ToggleDropdownPanel(bool directClick) {
  Initialize();
  // The stage is asked for only when a direct touch would open the panel. Closing, and opening
  // from code with directClick false, are never refused.
  if (directClick && !_isPanelActive && RefusesToOpen()) return;
  ShowPanel(!_isPanelActive);
}

void DropDownList::ShowPanel(bool isShown) {
  // This also makes OnDisable harmless before Initialize has run: the panel counts as closed, so
  // no part is touched.
  if (_isPanelActive == isShown) return;
  _isPanelActive = isShown;
  UtilFunction::SetActiveObject(_overlayRT.Get(), isShown);
  UtilFunction::SetActiveObject(_scrollPanelRT.Get(), isShown);
  if (!isShown) return;
  // The control may have moved or changed its size while the panel was closed.
  RedrawPanel();
  // Above its siblings, where their order isn't their place.
  if (object->Parent() && !object->Parent()->Get<LayoutGroup>()) object->SetAsLastSibling();
}

// An index out of range, or the one already chosen, does nothing.
void DropDownList::SetItemIndex(std::int32_t indx) {
  Initialize();
  if (indx < 0 || indx >= static_cast<std::int32_t>(Items.size()) || indx == _selectedIndex) return;
  OnItemClicked(indx, Items[indx]);
}

// Touching the chosen entry again raises no event; it just closes the panel and refreshes the
// button.
void DropDownList::OnItemClicked(std::int32_t index, Ptr<DropDownListItem>) {
  if (index != _selectedIndex) Select(index);
  ShowPanel(false);
  UpdateSelected();
}

void DropDownList::Select(std::int32_t index) {
  // Listeners run before the new index is stored: SelectedIndex() and SelectedItem still give the
  // old choice, so they have to use the index passed to them. The first choice, coming from -1, is
  // silent.
  if (_selectedIndex >= 0) OnSelectionChanged(index);
  _selectedIndex = index;
}

void DropDownList::UpdateSelected() {
  const bool isThere = _selectedIndex >= 0 && _selectedIndex < static_cast<std::int32_t>(Items.size());
  // Items may have shrunk since the choice. Then SelectedItem becomes null, and the main button
  // keeps what it showed last.
  SelectedItem = isThere ? Items[_selectedIndex] : nullptr;
  if (!isThere) return;
  if (_mainButton.img) {
    _mainButton.img->SetSprite(SelectedItem->GetImage());
    _mainButton.img->SetColor(Colors::white.WithAlpha(SelectedItem->GetImage() ? 1 : 0));
  }
  UtilFunction::SetUI_Text(_mainButton.txt, SelectedItem->Caption());
  if (OverrideHighlighted) Highlight(_selectedIndex);
}

// An index that no row has, such as -1, clears them all.
void DropDownList::Highlight(std::int32_t index) {
  for (std::size_t i = 0; i < _panelItems.size(); ++i)
    if (Image* back = _panelItems[i].btnImg)
      back->SetColor(static_cast<std::int32_t>(i) == index ? chosenColor : Colors::clear);
}

void DropDownList::Describe(Fields& f) {
  FIELDS(f, disabledTextColor, OverrideHighlighted, _scrollBarWidth, _itemsToDisplay, SelectFirstItemOnStart,
         OnSelectionChanged);
  CALLS(f, ToggleDropdownPanel);
}

// --- Chat

void DropDownList_Chat::OnItemClicked(std::int32_t index, Ptr<DropDownListItem> item) {
  const std::int32_t room = Upward().ChatRoom();
  UtilFunction::LogWarning(Format("NetworkChatManager.GetInstance.nRoomSrl : {0}", room));
  UtilFunction::LogWarning(Format("index : {0}", index));
  // Unlike in the base class, touching the chosen channel again can raise OnSelectionChanged. With
  // room 3 and channel 3 chosen, a touch on 3 only closes the panel; if the room is 0 or another
  // one, 3 is reported again.
  if (room == 0 || room != index || index != _selectedIndex) Select(index);
  ShowPanel(false);
  UpdateSelected();
}

// Changes the caption only, not the selection; the next UpdateSelected with a valid choice
// overwrites it.
void DropDownList_Chat::SetMainButtonText(const std::string& text, bool disableHighlight) {
  UtilFunction::SetUI_Text(_mainButton.txt, text);
  if (disableHighlight) Highlight(-1);
}

// With 4 entries, 6 to display and a control 40 high, the panel becomes (4 + 1) * 40 = 200 high.
// The next RedrawPanel takes the extra row away again.
void DropDownList_Chat::AddEmptySlot() {
  const auto count = static_cast<std::int32_t>(Items.size());
  if (_scrollPanelRT)
    _scrollPanelRT->SetHeight(object->Size().y * static_cast<float>(std::min(_itemsToDisplay, count) + 1));
}
