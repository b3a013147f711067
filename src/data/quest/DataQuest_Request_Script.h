#pragma once

#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"
#include "engine/base/Clock.h"

/// What the clerk of the dispatch missions says, by occasion. script_id is the key of a message.
class DataQuest_Request_Script
    : public DesignTable<DataQuest_Request_Script, stDataQuest_Request_Script,
                         RowKey<&stDataQuest_Request_Script::type, &stDataQuest_Request_Script::index>,
                         TableBase::OnLanguage::Reload> {
 public:
  /// Any line of the occasion; none when there are no such lines.
  Row GetRandomResource(std::int32_t nMode) {
    const auto& lines = GetResEnumerator(nMode);
    return lines.Empty() ? Row() : lines.At(Random::Range(0, lines.Count())).second;
  }
};
