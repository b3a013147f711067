#pragma once

#include <string>
#include <string_view>

#include "engine/objects/Component.h"

class Text;

/// Fills the text beside it from a message key when the object first wakes and when the language changes, unless
/// somebody has written something else there.
class MessageText : public Component {
 public:
  /// Writes a text of a layout: "#20013" is a message key, "##1" the text "#1", all else as it stands.
  static void Show(Text* text, std::string_view value);
  void Refresh();
  void OnCreate() override;
  void Describe(Fields& f) override;

 private:
  std::string key_, shown_;  // nothing is shown before it wakes
};
