#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <typeinfo>

#include "data/table/RowReader.h"
#include "engine/base/Thing.h"

class TextAsset;

/// What all tables share whatever their rows are: the file, its first use, reading it again.
class TableBase : protected RowSink {
 public:
  /// Texts resolved while reading are those of the language of that moment.
  enum class OnLanguage : std::uint8_t { Keep, Reload, ReloadFirst };

  TableBase(const TableBase&) = delete;
  TableBase& operator=(const TableBase&) = delete;

  const std::string& Name() const { return name_; }
  /// Reads the file again. Rows handed out stay valid, but are no longer in the table.
  void Init_Dictionary();

  /// The player's language is another one: tables of that kind that are in use read their files again.
  static void ReadAgain(OnLanguage kind);
  /// Files that were missing or damaged are looked for again: a bundle was opened or closed, the region changed.
  static void TryAgain();
  /// Reads a packed file row by row. The count of rows; 0 or less and a log line when there are none.
  static int ReadFile(const std::string& name, const Ref<TextAsset>& file, const RowType& type, RowSink& rows);
  /// The restart of the game, and tests: every table is empty until its next use.
  static void ForgetAll();

 protected:
  TableBase(const std::type_info& table, const RowType& row, OnLanguage onLanguage);
  virtual ~TableBase();
  /// Reads the file at the first use. One that failed is not tried at every lookup, but after TryAgain.
  void Load() {
    if (state_ != State::Loaded) LoadNow();
  }

  virtual Ref<TextAsset> FindFile() const;
  virtual void Clear() = 0;
  virtual void OnLoaded() {}

  void LogDuplicate(int position, std::string_view key) const;
  static bool LogsMisses();
  void LogMiss(std::string_view key, int count) const;

 private:
  enum class State : std::uint8_t { Empty, Failed, Loading, Loaded };
  void LoadNow();
  void Forget();

  std::string name_;
  const RowType& row_;
  OnLanguage onLanguage_;
  State state_ = State::Empty;
  std::uint32_t triedAt_ = 0;
};
