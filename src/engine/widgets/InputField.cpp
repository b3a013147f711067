/*
 * Lets the player edit a text with keys, pointer and input methods. Each frame OnFrame takes the
 * keystrokes, which Obey turns into edits through Replace and Write or into caret moves, and then
 * what is being composed. The caret and the selection's other end are byte offsets into UTF-8 text
 * and stand on the start of a character; when they are equal nothing is selected. Composed text
 * stays apart from the written text until it is finished or the field is left. Show puts both into
 * the label, and ShowCaret then places the caret and scrolls.
 */
#include "engine/widgets/InputField.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Text.h"

REGISTER_COMPONENT(InputField);

/// The blinking line and the areas of the selected text. Lies over the text.
class InputCaret final : public Graphic {
 public:
  void Show(Rect line, std::vector<Rect> selected, Color color) {
    // Called after every caret move, so an unchanged picture must not cost a new mesh.
    if (line == line_ && selected == selected_ && color == inkColor_) return;
    line_ = line;
    selected_ = std::move(selected);
    inkColor_ = color;
    SetDirty();
  }
  void Blink(bool on) {
    // Asked every frame, but the mesh is rebuilt only when the blink turns.
    if (on == on_) return;
    on_ = on;
    SetDirty();
  }

 protected:
  void BuildMesh(UiMesh& mesh) override {
    mesh.Use(nullptr);
    for (const Rect& area : selected_) mesh.Quad(area, {0, 0, 1, 1}, inkColor_.WithAlpha(0.3f));
    if (on_) mesh.Quad(line_, {0, 0, 1, 1}, inkColor_);
  }

 private:
  Rect line_;
  std::vector<Rect> selected_;
  Color inkColor_;
  bool on_ = true;
};
REGISTER_COMPONENT(InputCaret);

// --- The text

/// What of a text the field takes, up to `room` UTF-16 units; below 0: all.
std::string InputField::Accepted(std::string_view text, int room) const {
  std::string accepted;
  for (std::size_t at = 0; at < text.size();) {
    const std::size_t first = at;
    const char32_t c = NextCodePoint(text, at);
    // Tabs and carriage returns are dropped too: "a\r\nb" becomes "a\nb" with several lines and
    // "ab" with one.
    if (c == '\n' ? !multiLine_ : c < ' ' || c == 0x7F) continue;
    const bool plain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
    if (kind_ == Kind::LettersAndDigits && !plain) continue;
    // A character beyond 0xFFFF takes two units. With room for one it ends the loop, so that no
    // later, smaller character slips in behind it.
    if (room >= 0 && (room -= c < 0x10000 ? 1 : 2) < 0) break;
    accepted.append(text, first, at - first);
  }
  return accepted;
}

static bool IsInside(std::string_view text, int at) {  // a character, not between two
  // Bytes of the form 10xxxxxx continue a character in UTF-8. Both ends of the text count as
  // outside, which stops the loops that step over such bytes.
  return at > 0 && at < int(text.size()) && (static_cast<unsigned char>(text[std::size_t(at)]) & 0xC0) == 0x80;
}

static int Before(std::string_view text, int at) {
  // After a two-byte "é" at the start, 2 goes to 1, which is inside, and on to 0. At 0 it stays.
  at = std::max(at - 1, 0);
  while (IsInside(text, at)) --at;
  return at;
}

static int After(std::string_view text, int at) {
  at = std::min(at + 1, int(text.size()));
  while (IsInside(text, at)) ++at;
  return at;
}

void InputField::Write(std::string text, int caret) {
  // The caret may come from an older, longer text, so it is fitted to the new one and moved back
  // to the start of a character.
  caret = std::clamp(caret, 0, int(text.size()));
  while (IsInside(text, caret)) --caret;
  caretAt_ = selectionStart_ = caret;
  caretMoved_ = Clock::RealTime();
  // Typing "a" over a selected "a" changes no text but still moves the caret.
  if (text == text_) {
    ShowCaret();
    return;
  }
  text_ = std::move(text);
  object->GetOrAdd<RectMask>();  // it may be longer than the field
  Show();
  // Last, because a handler may call SetText from here and must find text, caret and label in
  // agreement.
  onChanged(text_);
}

void InputField::SetText(std::string_view text) {
  if (text == text_) return;
  // A handler that corrects what was typed must not send the caret away.
  const bool atEnd = caretAt_ == int(text_.size());
  std::string accepted = Accepted(text, limit_ > 0 ? limit_ : -1);
  const int end = int(accepted.size());
  // If a handler turns "abc" into "ABC" with the caret at 2, it stays at 2. A caret at the end
  // follows the new end, as when "1000" becomes "1,000".
  Write(std::move(accepted), focused_ && !atEnd ? caretAt_ : end);
}

void InputField::Replace(std::string_view typed) {
  const std::size_t first = std::size_t(std::min(caretAt_, selectionStart_));
  const std::size_t end = std::size_t(std::max(caretAt_, selectionStart_));
  std::string text = text_.substr(0, first), rest = text_.substr(end);
  // What is selected does not count, as it goes away: with a limit of 10, 4 units before and 3
  // after, 3 may come in. The text can be over a limit that was lowered later; without the 0 that
  // would read as no limit.
  const int room = limit_ > 0 ? std::max(0, limit_ - Utf16Length(text) - Utf16Length(rest)) : -1;
  text += Accepted(typed, room);
  const int caret = int(text.size());
  Write(text + rest, caret);
}

// --- Keys

void InputField::MoveCaret(int to, bool selects) {
  caretAt_ = to;
  if (!selects) selectionStart_ = to;
  caretMoved_ = Clock::RealTime();
  ShowCaret();
}

int InputField::LineAway(int lines) const {
  const Text* shown = shown_;
  if (!shown) return caretAt_;
  const Rect caret = shown->CaretBefore(caretAt_);
  // Up is positive, so a step down subtracts one height of the caret for each line.
  const Vec2 target = caret.Center() - Vec2(0, caret.height * float(lines));
  return shown->ByteAt(target);
}

/// What was being composed when its field was left. The field has it; some input methods give it out once more, as soon
/// as the next one has the focus.
static std::string leftWord;

void InputField::Obey(const Keystroke& stroke) {
  if (!stroke.text.empty()) {
    // Counts only within a second of the last caret move or of gaining the focus. If "한국" was left
    // and comes again as "한" and "국", each piece is taken off the front and dropped; anything else
    // clears the rest.
    const bool isRepeated = leftWord.starts_with(stroke.text) && Clock::RealTime() < caretMoved_ + 1;
    leftWord.erase(0, isRepeated ? stroke.text.size() : leftWord.size());  // a long one comes in pieces
    if (!stroke.control && !isRepeated) Replace(stroke.text);
    return;
  }
  const int first = std::min(caretAt_, selectionStart_), end = std::max(caretAt_, selectionStart_);
  const std::string selected = text_.substr(std::size_t(first), std::size_t(end - first));
  const int size = int(text_.size());
  switch (stroke.key) {
    case Key::Backspace:
      // Selecting the neighbour first lets Replace delete it. At the start of the text the
      // selection stays empty and nothing changes.
      if (selected.empty()) selectionStart_ = Before(text_, caretAt_);
      return Replace({});
    case Key::Delete:
      if (selected.empty()) selectionStart_ = After(text_, caretAt_);
      return Replace({});
    // Without shift a selection collapses to its near edge instead of moving on by a character.
    case Key::Left: return MoveCaret(selected.empty() || stroke.shift ? Before(text_, caretAt_) : first, stroke.shift);
    case Key::Right: return MoveCaret(selected.empty() || stroke.shift ? After(text_, caretAt_) : end, stroke.shift);
    case Key::Up: return MoveCaret(multiLine_ ? LineAway(-1) : 0, stroke.shift);
    case Key::Down: return MoveCaret(multiLine_ ? LineAway(1) : size, stroke.shift);
    case Key::Home: {
      // The search starts before the caret, because a line break right at it ends this line. In
      // "ab\ncd" with the caret at 4 the break is at 2 and the line starts at 3.
      const std::size_t line = caretAt_ > 0 ? text_.rfind('\n', std::size_t(caretAt_ - 1)) : std::string::npos;
      return MoveCaret(line == std::string::npos ? 0 : int(line) + 1, stroke.shift);
    }
    case Key::End: {
      const std::size_t line = text_.find('\n', std::size_t(caretAt_));
      return MoveCaret(line == std::string::npos ? size : int(line), stroke.shift);
    }
    case Key::Enter:
      if (multiLine_) return Replace("\n");
      // Goes first so that onEndEdit is raised before onEntered, and text_ already holds what was
      // being composed.
      Pointers::Select(nullptr);  // ends the editing
      return onEntered(text_);
    case Key::A:
      if (!stroke.control) return;
      selectionStart_ = 0;
      return MoveCaret(size, true);
    case Key::C:
      if (stroke.control && !selected.empty()) Device::SetClipboard(selected);
      return;
    case Key::X:
      if (!stroke.control || selected.empty()) return;
      Device::SetClipboard(selected);
      return Replace({});
    case Key::V:
      if (stroke.control) Replace(Device::Clipboard());
      return;
    default: return;
  }
}

void InputField::OnFrame() {
  if (!focused_) return;
  if (!editable_) return Pointers::Select(nullptr);
  for (const Keystroke& stroke : Input::Typed()) {
    Obey(stroke);
    // Enter or a handler may have ended the editing; the remaining keystrokes are no longer for
    // this field.
    if (!focused_) return;
  }
  if (composing_ != Input::Composing()) {
    // Only when a composition begins: later changes to it find composing_ filled.
    if (composing_.empty() && caretAt_ != selectionStart_) Replace({});  // what is composed takes its place
    composing_ = Input::Composing();
    // A new composition ends the wait for the repeated word, which could otherwise swallow what is
    // typed now.
    if (!composing_.empty()) leftWord.clear();
    Show();
  }
  // Half a second on, half a second off.
  if (auto* caret = static_cast<InputCaret*>(caret_.Get()))
    caret->Blink(std::fmod(Clock::RealTime() - caretMoved_, 1.0) < 0.5);
}

// --- Looks

void InputField::Show() {
  if (Text* shown = shown_) {
    shown->SetMarks(false);
    shown->SetWraps(multiLine_);
    // The composed part goes into a copy at the caret, so text_ and onChanged wait until it is
    // written.
    if (composing_.empty())
      shown->SetText(text_);
    else
      shown->SetText(std::string(text_).insert(std::size_t(caretAt_), composing_));
  }
  if (Text* placeholder = placeholder_) placeholder->SetEnabled(text_.empty() && composing_.empty());
  ShowCaret();
}

void InputField::ShowCaret() {
  Text* shown = shown_;
  auto* caret = static_cast<InputCaret*>(caret_.Get());
  if (!focused_ || !shown) {
    if (caret) caret->object->SetActive(false);
    if (shown) ScrollTo({});
    return;
  }
  // Made at the first need as a child of the label, then hidden and shown again.
  if (!caret) {
    Object* place = Object::Create("Caret", shown->object);
    place->MakeUi();
    caret = place->Add<InputCaret>();
    caret->SetTakesTouches(false);
    caret_ = caret;
  }
  // Pivot on pivot, so that both count from the same point.
  caret->object->SetPivot(shown->object->Pivot());
  caret->object->Stretch();
  caret->object->SetActive(true);

  constexpr float width = 2;
  // The label also holds the composed bytes, and the caret stands behind them.
  Rect line = shown->CaretBefore(caretAt_ + int(composing_.size()));
  // Before the places on the screen are taken below, because it moves the label.
  ScrollTo(line);
  line.x -= width / 2;
  line.width = width;
  std::vector<Rect> selected;
  if (caretAt_ != selectionStart_ && composing_.empty())
    shown->AreasOf(std::min(caretAt_, selectionStart_), std::max(caretAt_, selectionStart_), selected);
  caret->Show(line, std::move(selected), shown->GetColor());

  const Vec2 low = Pointers::ToScreen(shown->object, {line.x, line.y});
  const Vec2 high = Pointers::ToScreen(shown->object, {line.Right(), line.Top()});
  Input::WantText({low.x, low.y, high.x - low.x, high.y - low.y});
}

/// Moves a line that is longer than the field so that the caret is seen; an empty caret puts it back.
void InputField::ScrollTo(Rect caret) {
  // With a caret that has a height the label must exist; ShowCaret sees to that.
  Text* shown = shown_;
  float to = 0;
  if (caret.height > 0 && !multiLine_) {
    const Rect area = shown->object->Area();
    const float start = shown->CaretBefore(0).x - area.x;
    const float end = shown->CaretBefore(int(shown->GetText().size())).x - area.Right();
    // Moves no further than needed. In a field 100 wide a caret at 180 scrolls to 80; going back
    // to 120 leaves it there, and at 40 it becomes 40.
    to = Clamp(scrolled_, caret.x - area.Right(), caret.x - area.x);
    // Never past the ends of the text, so after deleting no gap stays at the right, and a text
    // that fits is not moved.
    to = Clamp(to, std::min(start, 0.0f), std::max(end, 0.0f));
  }
  if (to == scrolled_) return;
  // Only the difference is added, which keeps the label's own position.
  shown->object->SetAnchoredPosition(shown->object->AnchoredPosition() + Vec2(scrolled_ - to, 0));
  scrolled_ = to;
}

// --- Focus

void InputField::Focus() { Pointers::Select(object); }

void InputField::OnSelect() {
  if (focused_ || !editable_ || !CanInteract()) return;
  focused_ = true;
  object->GetOrAdd<RectMask>();  // for what is composed before it is written
  caretMoved_ = Clock::RealTime();
  caretAt_ = selectionStart_ = int(text_.size());
  ShowCaret();
}

void InputField::OnDeselect() {
  if (!focused_) return;
  // A syllable that is still being composed belongs to what the player sees and sends.
  if (!composing_.empty()) Replace(leftWord = std::exchange(composing_, {}));
  focused_ = false;
  // Has to follow Replace, which asks for text input again through ShowCaret while the field is
  // focused.
  Input::WantNoText();
  Show();
  onEndEdit(text_);
}

int InputField::ByteAt(const PointerEvent& e) const {
  const Text* shown = shown_;
  Vec2 local;
  return shown && Pointers::ToLocal(shown->object, e.position, local) ? shown->ByteAt(local) : caretAt_;
}

void InputField::OnPointerDown(PointerEvent& e) {
  Selectable::OnPointerDown(e);
  // While something is composed the label has more bytes than text_, so its offsets would not fit,
  // and the composed part hangs on the caret.
  if (focused_ && composing_.empty()) MoveCaret(ByteAt(e), Input::KeyHeld(Key::Shift));
}

void InputField::OnDrag(PointerEvent& e) {
  if (focused_ && composing_.empty()) MoveCaret(ByteAt(e), true);
}

void InputField::OnPointerClick(PointerEvent&) {}  // so that nothing below the field is clicked

void InputField::OnDisable() {
  Selectable::OnDisable();
  // Does nothing when the focus is already gone, so onEndEdit is not raised twice.
  OnDeselect();
}

void InputField::OnFieldsSet() {
  Selectable::OnFieldsSet();
  // The fields fill text_ directly, past Write, so caret and label are brought in line here
  // without onChanged.
  caretAt_ = selectionStart_ = int(text_.size());
  Show();
}

void InputField::Describe(Fields& f) {
  Selectable::Describe(f);
  f("text", text_)("shown", shown_).optional("placeholder", placeholder_)("limit", limit_)("kind", kind_);
  f("editable", editable_)("multiLine", multiLine_)("changed", onChanged)("endEdit", onEndEdit)("entered", onEntered);
}
