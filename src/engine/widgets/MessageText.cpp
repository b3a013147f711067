/*
 * Keeps texts that come from message keys up to date. Show writes a value and remembers its key,
 * OnCreate puts the message in place of the key, and TextsChanged repeats this for the components
 * it finds in the scenes. Each goes through textSource, which gives back the key with its # until
 * another source is set.
 */
#include "engine/widgets/MessageText.h"

#include <algorithm>

#include "engine/layouts/LayoutFile.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Text.h"

REGISTER_COMPONENT(MessageText);

namespace {
std::string KeyItself(std::string_view key) { return "#" + std::string(key); }
LayoutFile::TextSource textSource = KeyItself;

bool IsKey(std::string_view text) {
  return text.size() > 1 && text[0] == '#' && std::all_of(text.begin() + 1, text.end(), [](char c) {
           return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_';
         });
}
}  // namespace

void LayoutFile::SetTextSource(TextSource source) { textSource = source ? source : KeyItself; }

void MessageText::Show(Text* text, std::string_view value) {
  MessageText* message = text->object->Get<MessageText>();
  if (!message && IsKey(value)) message = text->object->Add<MessageText>();
  // A value that is no key clears the old one, so Refresh leaves the new text alone.
  if (message) message->key_ = IsKey(value) ? value.substr(1) : std::string_view();
  // "##1" loses one # and shows "#1"; IsKey has refused it because its second character is no
  // letter, digit or underscore.
  text->SetText(value.starts_with("##") ? value.substr(1) : value);
}

void LayoutFile::TextsChanged() {
  for (MessageText* message : FindAllInScenes<MessageText>(Search::All)) message->Refresh();
}

void MessageText::OnCreate() {
  // Matches what Show wrote, so that Refresh recognises the text as untouched.
  if (shown_.empty()) shown_ = "#" + key_;
  Refresh();
}

void MessageText::Refresh() {
  Text* text = object->Get<Text>();
  if (!text || key_.empty() || shown_.empty() || text->GetText() != shown_) return;
  shown_ = textSource(key_);
  text->SetText(shown_);
}

void MessageText::Describe(Fields& f) {
  f("key", key_);
  f("shown", shown_);  // copies of one that is awake
}
