#pragma once

#include <vector>

#include "data/resources/MessageTable.h"
#include "engine/base/Format.h"

/// Keys beginning "System_". Built in: the start reads them before anything is downloaded.
class MessageData_StringSystem : public MessageTable {
 public:
  static MessageData_StringSystem* Instance();
  /// The text with its arguments filled in. An unknown key shows itself.
  static std::string GetSystemMsg(std::string_view stringKey, const std::vector<FormatArg>& listParams = {});

 private:
  MessageData_StringSystem() : MessageTable(typeid(MessageData_StringSystem)) {}
  Ref<TextAsset> FindFile() const override;
};
