/*
 * Writes the texts of quests and finds quests by category. As a row loads, it sets its title key
 * aside, makes the key of its counter and replaces title and description by finished texts; the
 * title key allows the title to be written again for another requirement. The lookups read
 * DicResources, which OnRow fills, so they load the table first.
 */
#include "data/quest/DataQuest_Achievement.h"

#include "core/log/Log.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"

void DataQuest_AchievementRow::Init_Editor_LoadRow() {
  // Must be saved before name is overwritten below, since GetQuestStr takes a message key and not
  // a finished text.
  m_originalName = excelData.name;
  valueKey = ValueKey(excelData.category, excelData.category_special_key, excelData.value[0], excelData.value[1],
                      excelData.value[2]);
  excelData.name = GetQuestStr(m_originalName, -1);
  excelData.text_desc = GetQuestStr(excelData.text_desc, -1);
}

std::string DataQuest_AchievementRow::ValueKey(std::int32_t category, std::int32_t categorySpecialKey,
                                               std::int32_t value0, std::int32_t value1, std::int32_t value2) {
  // The bars keep neighbours apart: 1 and 23 give "1|23", 12 and 3 give "12|3". The requirement is
  // left out, so quests that differ only in it share a counter.
  return Format("{0}|{1}|{2}|{3}|{4}", category, categorySpecialKey, value0, value1, value2);
}

std::string DataQuest_AchievementRow::GetQuestStr(const std::string& name, std::int32_t nRequire) const {
  const std::string format = ResManagerMessage::GetMsg(name);
  // Only -1 stands for the quest's own requirement; 0 is filled in as 0.
  const std::int32_t require = nRequire == -1 ? excelData.require : nRequire;
  const std::int32_t value0 = excelData.value[0], value1 = excelData.value[1];
  const auto message = [&](int number) { return ResManagerMessage::GetMsg(excelData.synthstring[number]); };

  std::vector<FormatArg> arguments;
  // The order in each list decides the placeholder: with type 30, {0} is value[0], {1} the
  // requirement and {2} the message. A type not listed returns the message with its placeholders
  // untouched.
  switch (excelData.stringtype) {
    case 1: arguments = {require}; break;
    case 2: arguments = {message(1)}; break;
    case 3: arguments = {value0, message(1)}; break;
    case 4: arguments = {message(1), require}; break;
    case 5: arguments = {value0}; break;
    case 10: arguments = {value0, require}; break;
    case 11: arguments = {value0, value1}; break;
    case 12: arguments = {excelData.value_high, require}; break;
    case 22: arguments = {message(1), message(2)}; break;
    case 30: arguments = {value0, require, message(1)}; break;
    case 32: arguments = {message(1), message(2), require}; break;
    case 33: arguments = {value0, value1, message(1)}; break;
    default: return format;
  }
  std::string text;
  // A message that can't be formatted with its arguments is returned raw, and the log names the
  // row.
  if (TryFormat(text, format, arguments)) return text;
  UtilFunction::LogError(Format("*** Error DataQuest_Achievement.GetQuestStr: {0}", excelData.index));
  return format;
}

template <class Test>
DataQuest_Achievement::Row DataQuest_Achievement::FindIn(std::int32_t nCategory, const Test& test) {
  Load();
  for (const auto& [index, row] : DicResources.GetResEnumerator(nCategory))
    if (test(row->excelData)) return row;
  return {};
}

DataQuest_Achievement::Row DataQuest_Achievement::GetResource(std::int32_t nCategory, std::int32_t nIndex) {
  Load();
  const Row* const row = DicResources.Find(nCategory, nIndex);
  return row ? *row : Row();
}

DataQuest_Achievement::Row DataQuest_Achievement::GetResourceByCategory(std::int32_t nQuestType, std::int32_t nCategory,
                                                                        std::int32_t nFlow) {
  return FindIn(nCategory, [&](const Record& quest) { return quest.type == nQuestType && quest.flow == nFlow; });
}

// With four numbers the third is compared with value[0] and the last with flow; with three, the
// third is flow.
DataQuest_Achievement::Row DataQuest_Achievement::GetResourceByCategory(std::int32_t nQuestType, std::int32_t nCategory,
                                                                        std::int32_t nValue0, std::int32_t nFlow) {
  return FindIn(nCategory, [&](const Record& quest) {
    return quest.type == nQuestType && quest.value[0] == nValue0 && quest.flow == nFlow;
  });
}

DataQuest_Achievement::Row DataQuest_Achievement::GetResourceByRequire(std::int32_t nCategory, std::int32_t nRequire) {
  return FindIn(nCategory, [&](const Record& quest) { return quest.require == nRequire; });
}
