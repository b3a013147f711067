/*
 * Unpacks a table's file on first use and keeps its rows, with an index from joined key to row
 * number, so that tests can ask for all rows or for one. Rows and Row both go through Open, which
 * fills the shared cache, and KeyOf builds the keys for the index.
 */
#include "PackedTables.h"

#include <gtest/gtest.h>

#include "data/resources/TextAssets.h"
#include "data/rows/TableList.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"

const PackedTables::Table& PackedTables::Open(const std::string& name) {
  // The entry is made before the file is looked for, so a missing table is searched for once and
  // stays empty. References into the map stay valid while other tables are opened.
  const auto [at, isNew] = tables_.try_emplace(name);
  Table& table = at->second;
  const Ref<TextAsset> file = isNew ? TextAssets::Find("", name + "_za") : nullptr;
  if (!file) return table;
  std::string text;
  Json rows;
  if (!Inflate(file->bytes, text) || !Json::Parse(text, rows)) ADD_FAILURE() << name << " can't be read";
  table.rows = rows.Items();
  // emplace keeps the first row when a key is repeated.
  for (std::size_t i = 0; i < table.rows.size(); ++i)
    table.places.emplace(KeyOf(name, table.rows[i]), static_cast<int>(i));
  return table;
}

const std::vector<Json>& PackedTables::Rows(const std::string& table) { return Open(table).rows; }

const Json& PackedTables::Row(const std::string& table, const std::string& key) {
  // Static, because a reference to it is returned.
  static const Json none;
  const Table& open = Open(table);
  const auto place = open.places.find(key);
  return place == open.places.end() ? none : open.rows[static_cast<std::size_t>(place->second)];
}

std::string PackedTables::KeyOf(const std::string& table, const Json& row) {
  // All MapItemData_ tables use the key columns of ItemData_StageItem.
  const TableEntry* const entry = FindTable(table.starts_with("MapItemData_") ? "ItemData_StageItem" : table);
  if (!entry) throw std::runtime_error("there is no table " + table);
  std::string key;
  for (const std::string_view column : entry->key) {
    if (!key.empty()) key += ' ';
    // A column that the row lacks counts as 0: with two key columns and just the first given as 5,
    // the key is "5 0".
    key += row.Has(column) ? row[column].Text() : "0";
  }
  return key;
}
