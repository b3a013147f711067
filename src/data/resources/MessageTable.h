#pragma once

#include <span>

#include "data/rows/MessageRows.h"
#include "data/table/TableBase.h"
#include "engine/base/Format.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"

/// One text that players read, in their language.
struct basicMessage {
  std::string stringKey;
  std::string msgParameter;  // its default arguments
  std::string msgDefault;
  std::int32_t errorCode = 0;
};

/// The text with its arguments. One whose placeholders don't fit them shows as it stands, and is named in the log.
std::string FormatMessage(const basicMessage& message, std::span<const FormatArg> args);

/// Texts by key. Of each only the one language is kept that the player reads.
class MessageTable : public TableBase {
 public:
  using Row = Ptr<const basicMessage>;
  /// The text of a key, or none; an empty key only loads the table.
  Row GetResource(std::string_view key);
  int GetCount();
  /// The next text asks for the player's language again.
  static void ForgetLanguage();

 protected:
  explicit MessageTable(const std::type_info& table)
      : TableBase(table, RowTypeOf<stResData_StringTable>(), OnLanguage::ReloadFirst) {}
  Ref<TextAsset> FindFile() const override;

 private:
  void Clear() final;
  void* NewRow() final;
  void KeepRow(int position) final;

  OrderedMap<std::string, Row> DicResource;
  stResData_StringTable next_;
  std::string stResData_StringTable::* language_ = nullptr;
};

/// General texts: every key that belongs to no other table.
class MessageData_StringTable : public MessageTable {
 public:
  static MessageData_StringTable* Instance();

 private:
  MessageData_StringTable() : MessageTable(typeid(MessageData_StringTable)) {}
};

/// Skills: numbers of seven digits above 8000000.
class MessageData_StringSkill : public MessageTable {
 public:
  static MessageData_StringSkill* Instance();

 private:
  MessageData_StringSkill() : MessageTable(typeid(MessageData_StringSkill)) {}
};

/// The story: numbers of seven digits above 5000000, up to 8000000.
class MessageData_StringStory : public MessageTable {
 public:
  static MessageData_StringStory* Instance();

 private:
  MessageData_StringStory() : MessageTable(typeid(MessageData_StringStory)) {}
};
