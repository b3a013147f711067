/*
 * Keeps one number for each config key, taken from the column of the player's region. Clear picks
 * that column and so has to run before KeepRow, which reads it; NewRow supplies the buffer that
 * KeepRow then stores from. Lookups load the table first and give 0 for a key that is not there.
 */
#include "data/general/DataMain_Config.h"

#include <stdexcept>

#include "data/resources/ResManagerDataText.h"
#include "engine/base/Math.h"

DataMain_Config* DataMain_Config::Instance() {
  // Created on first use and never deleted, so it can still be used while other statics are being
  // destroyed.
  static auto* const table = new DataMain_Config;
  return table;
}

double DataMain_Config::GetConfigValue(std::string_view sKey) {
  DataMain_Config& table = *Instance();
  table.Load();
  if (const double* value = table.DicResource.Find(sKey)) return *value;
  // A font without a line spacing of its own is normal.
  if (LogsMisses() && !sKey.starts_with("c_fontline_")) table.LogMiss(sKey, table.DicResource.Count());
  return 0;
}

std::int32_t DataMain_Config::GetConfigInt(std::string_view sKey) { return ToInt(GetConfigValue(sKey)); }

// The region is asked for again at each clear, so loading after a change of region takes the other
// column.
void DataMain_Config::Clear() {
  DicResource.Clear();
  const std::string region = ResManagerDataText::GetSubRegion();
  region_ = region == "ResText_jp"   ? &stResData_Config::config_jp
            : region == "ResText_tw" ? &stResData_Config::config_tw
                                     : &stResData_Config::config_kr;
}

void* DataMain_Config::NewRow() {
  // One buffer serves all rows; without the reset, a row could keep values of the one before it.
  next_ = {};
  return &next_;
}

void DataMain_Config::KeepRow(int position) {
  if (next_.IndexKey.starts_with('_')) return;  // a remark
  if (next_.IndexKey.empty()) throw std::runtime_error("has no IndexKey");
  if (!DicResource.Add(next_.IndexKey, next_.*region_)) LogDuplicate(position, next_.IndexKey);
}
