/*
 * Loads tables of texts and hands them out by key, in one language. Clear picks the language's
 * column, NewRow lends out one record that is used again for every row, and KeepRow turns that
 * record into a message of its own in DicResource. Lookups call Load first, so callers need not
 * load anything themselves. The four tables differ in their names, and the system one also in
 * where its file is found.
 */
#include "data/resources/MessageTable.h"

#include <stdexcept>

#include "data/resources/MessageData_StringSystem.h"
#include "data/resources/ResManagerDataText.h"
#include "data/resources/ResManagerMessage.h"
#include "data/resources/TextAssets.h"
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"

namespace {
using Record = stResData_StringTable;

// A language not named here reads the English column.
std::string Record::* ColumnOf(std::string_view language) {
  if (language == "Korean") return &Record::Korean;
  if (language == "Japanese") return &Record::Japanese;
  if (language == "ChineseTraditional") return &Record::ChineseTraditional;
  if (language == "ChineseSimplified") return &Record::ChineseSimplified;
  return &Record::English;
}
}  // namespace

std::string FormatMessage(const basicMessage& message, std::span<const FormatArg> args) {
  std::string text;
  if (TryFormat(text, message.msgDefault, args)) return text;
  Log::Warning("*** Warning message " + message.stringKey + " doesn't fit its " + std::to_string(args.size()) +
               " arguments: " + message.msgDefault);
  return message.msgDefault;
}

MessageTable::Row MessageTable::GetResource(std::string_view key) {
  Load();
  if (key.empty()) return {};
  if (const Row* row = DicResource.Find(key)) return *row;
  if (LogsMisses()) LogMiss(key, DicResource.Count());
  return {};
}

int MessageTable::GetCount() {
  Load();
  return DicResource.Count();
}

Ref<TextAsset> MessageTable::FindFile() const { return ResManagerDataText::GetDataResMessage(Name() + "_za"); }

// KeepRow reads through language_, which is null until this has run, so a load has to begin here.
// A change of language takes effect at the same point.
void MessageTable::Clear() {
  DicResource.Clear();
  language_ = ColumnOf(ResManagerMessage::Language());
}

void* MessageTable::NewRow() {
  // Emptied, not made anew: the texts keep their memory from row to row.
  for (std::string* text : {&next_.StringKey, &next_.Korean, &next_.English, &next_.Japanese, &next_.ChineseTraditional,
                            &next_.ChineseSimplified, &next_.msgParameter})
    text->clear();
  // Every column has to be reset, or a row that leaves one out would take over the value of the
  // row before.
  next_.ErrorCode = 0;
  return &next_;
}

void MessageTable::KeepRow(int position) {
  if (next_.StringKey.empty()) throw std::runtime_error("has no StringKey");
  // The player's language comes first, then English, then Korean. A row with only Korean filled in
  // therefore shows Korean to an English player, and one with all three empty is kept with an
  // empty text.
  const std::string* text = &(next_.*language_);
  if (text->empty()) text = &next_.English;
  if (text->empty()) text = &next_.Korean;
  // The file writes a line break as a backslash and an n, which becomes a real one here.
  Row row = Make<basicMessage>(
      basicMessage{next_.StringKey, next_.msgParameter, Replace(*text, "\\n", "\n"), next_.ErrorCode});
  if (!DicResource.Add(next_.StringKey, std::move(row))) LogDuplicate(position, next_.StringKey);
}

MessageData_StringTable* MessageData_StringTable::Instance() {
  // Made at the first call and never deleted, so no destructor runs at exit while others may still
  // hold the pointer.
  static auto* const table = new MessageData_StringTable;
  return table;
}
MessageData_StringSkill* MessageData_StringSkill::Instance() {
  static auto* const table = new MessageData_StringSkill;
  return table;
}
MessageData_StringStory* MessageData_StringStory::Instance() {
  static auto* const table = new MessageData_StringStory;
  return table;
}
MessageData_StringSystem* MessageData_StringSystem::Instance() {
  static auto* const table = new MessageData_StringSystem;
  return table;
}

Ref<TextAsset> MessageData_StringSystem::FindFile() const { return TextAssets::Find("", Name() + "_za"); }

std::string MessageData_StringSystem::GetSystemMsg(std::string_view stringKey,
                                                   const std::vector<FormatArg>& listParams) {
  const Row row = Instance()->GetResource(stringKey);
  if (!row) return std::string(stringKey);
  // Without arguments the text skips formatting, so its placeholders stay visible as written.
  return listParams.empty() ? row->msgDefault : FormatMessage(*row, listParams);
}
