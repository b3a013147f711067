#pragma once

#include <string>

#include "data/rows/QuestRows.h"
#include "data/table/DesignTable.h"

struct DataQuest_AchievementRow : TableRow<stDataQuest_Achievement> {
  std::string m_originalName;  // the message of its title
  std::string valueKey;        // of the counter that it shares with all quests that ask for the same
  static std::string ValueKey(std::int32_t category, std::int32_t categorySpecialKey, std::int32_t value0,
                              std::int32_t value1, std::int32_t value2);
  void Init_Editor_LoadRow();
  /// A message with the numbers of this quest filled in, as its `stringtype` tells. nRequire -1: its own requirement.
  std::string GetQuestStr(const std::string& name, std::int32_t nRequire) const;
  /// The title for another requirement: the server draws that of each player's challenges.
  std::string GetChallengeMissionName(std::int32_t nRequire) const { return GetQuestStr(m_originalName, nRequire); }
};

/// Quests, missions and achievements of all kinds.
class DataQuest_Achievement
    : public DesignTable<DataQuest_Achievement, DataQuest_AchievementRow, RowKey<&stDataQuest_Achievement::index>,
                         TableBase::OnLanguage::Reload> {
 public:
  Row GetResource(std::int32_t id) {
    Load();
    return id > 0 ? DesignTable::GetResource(id) : nullptr;
  }
  // These find the first row in the order of the file, or none without a message.
  Row GetResource(std::int32_t nCategory, std::int32_t nIndex);
  Row GetResourceByCategory(std::int32_t nQuestType, std::int32_t nCategory, std::int32_t nFlow);
  Row GetResourceByCategory(std::int32_t nQuestType, std::int32_t nCategory, std::int32_t nValue0, std::int32_t nFlow);
  Row GetResourceByRequire(std::int32_t nCategory, std::int32_t nRequire);

  using DesignTable::GetResEnumerator;
  /// The quests of a category; all when it has none.
  const Index& GetResEnumerator(std::int32_t nCategory) {
    Load();
    const Index& quests = DicResources.GetResEnumerator(nCategory);
    return quests.Empty() ? DicResource : quests;
  }

 private:
  void OnClear() override { DicResources.Clear(); }
  void OnRow(const Row& row) override { DicResources[row->excelData.category].Add(row->excelData.index, row); }
  template <class Test>
  Row FindIn(std::int32_t nCategory, const Test& test);

  MultiKeyDictionary<std::int32_t, std::int32_t, Row> DicResources;  // by category
};
