/*
 * Turns the name of each setting into eConfigType while loading. That enum is also the key of the
 * table, so a setting is found by its enumerator and not by its text.
 */
#include "data/general/ItemData_StrConfig.h"

#include "engine/base/Log.h"

namespace {
// A setting needs both an enumerator and an entry here, spelled as in the ConfigName column.
constexpr EnumName<eConfigType> eConfigType_names[] = {
    {"None", eConfigType::None},
    {"Setting_Key", eConfigType::Setting_Key},
    {"Setting_Lv", eConfigType::Setting_Lv},
    {"Upgrade_DEV", eConfigType::Upgrade_DEV},
    {"WebAccount_DEV", eConfigType::WebAccount_DEV},
    {"WebData_DEV", eConfigType::WebData_DEV},
    {"WebLog_DEV", eConfigType::WebLog_DEV},
    {"Upgrade_QA", eConfigType::Upgrade_QA},
    {"WebAccount_QA", eConfigType::WebAccount_QA},
    {"WebData_QA", eConfigType::WebData_QA},
    {"WebLog_QA", eConfigType::WebLog_QA},
    {"Upgrade_Live", eConfigType::Upgrade_Live},
    {"WebAccount_Live", eConfigType::WebAccount_Live},
    {"WebData_Live", eConfigType::WebData_Live},
    {"WebLog_Live", eConfigType::WebLog_Live},
};
}  // namespace

std::span<const EnumName<eConfigType>> EnumNames(eConfigType) { return eConfigType_names; }

void ItemData_StrConfigRow::Init_Editor_LoadRow() {
  configType = UtilFunction::ToEnum(excelData.ConfigName, eConfigType::None);
  // Rows with unknown names all end up with the same key, None, so they cannot be told apart by
  // it.
  if (configType == eConfigType::None)
    Log::Error("*** Error Init_Editor_LoadRow ItemData_StrConfig Value=" + excelData.ConfigName);
}
