#pragma once

#include <string>
#include <string_view>

#include "engine/widgets/Button.h"

class Text;
struct Keystroke;

/// Text typed by the player, with the system's input methods for Korean, Japanese and Chinese.
class InputField : public Selectable, public HandlesClick, public HandlesDrag {
 public:
  enum class Kind { Any = 0, LettersAndDigits = 4 };
  /// On every change, also by code, never when the same text is written back.
  Event<const std::string&> onChanged;
  /// On enter and on loss of focus.
  Event<const std::string&> onEndEdit;
  /// On enter only, after the editing has ended.
  Event<const std::string&> onEntered;

  const std::string& GetText() const { return text_; }
  void SetText(std::string_view text);
  int Limit() const { return limit_; }          // UTF-16 units, 0: none
  void SetLimit(int limit) { limit_ = limit; }  // holds for what is written from now on
  void SetKind(Kind kind) { kind_ = kind; }
  bool Focused() const { return focused_; }
  void Focus();
  Text* Placeholder() const { return placeholder_; }

  void OnPointerClick(PointerEvent& e) override;
  void OnPointerDown(PointerEvent& e) override;
  void OnDrag(PointerEvent& e) override;
  void OnSelect() override;
  void OnDeselect() override;
  void OnFrame() override;
  void OnDisable() override;
  void OnFieldsSet() override;
  void Describe(Fields& f) override;

 private:
  void Show();
  void ShowCaret();
  void ScrollTo(Rect caret);
  void Write(std::string text, int caret);
  void Replace(std::string_view typed);  // the selection, or nothing at the caret
  void Obey(const Keystroke& stroke);
  void MoveCaret(int to, bool selects);
  int LineAway(int lines) const;  // the place above or below the caret
  int ByteAt(const PointerEvent& e) const;
  std::string Accepted(std::string_view text, int room) const;

  std::string text_, composing_;
  Ref<Text> shown_, placeholder_;
  Ref<Graphic> caret_;
  int limit_ = 0, caretAt_ = 0, selectionStart_ = 0;  // places are bytes of the text
  Kind kind_ = Kind::Any;
  bool editable_ = true, multiLine_ = false, focused_ = false;
  double caretMoved_ = 0;  // it blinks from then on
  float scrolled_ = 0;     // how far a line longer than the field has moved to the left
};
