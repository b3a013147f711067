/*
 * Keeps all living tables in one list and takes each from empty through loading to loaded or
 * failed. A first lookup leads by way of LoadNow to Init_Dictionary, which clears the table and
 * has its packed file inflated and read, with the table itself as the sink. Reading again, trying
 * again and forgetting work on that list or on a shared counter of attempts. Compose, at the end,
 * writes the texts of composite keys and log lines.
 */
#include "data/table/TableBase.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <vector>

#include "core/log/Log.h"
#include "data/resources/MessageTable.h"
#include "data/resources/ResManagerDataText.h"
#include "data/table/DesignTable.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace {
/// In the order of their first use, which is the order in which they are read again.
std::vector<TableBase*>& Tables() {
  // Made at the first call and never freed, so tables can enter and leave the list at any time,
  // also during the start and exit of the program.
  static auto* const tables = new std::vector<TableBase*>;
  return *tables;
}
std::uint32_t attempt = 1;  // at finding files that were missing

// The bare class name also picks the file: DataMain_Grade reads DataMain_Grade_za unless FindFile
// is overridden. Renaming a table class therefore changes the file it asks for.
std::string ClassName(const std::type_info& type) {
  const std::string result = ReadableType(type.name());
  const std::size_t colons = result.rfind(':');
  return colons == std::string::npos ? result : result.substr(colons + 1);
}
}  // namespace

TableBase::TableBase(const std::type_info& table, const RowType& row, OnLanguage onLanguage)
    : name_(ClassName(table)), row_(row), onLanguage_(onLanguage) {
  Tables().push_back(this);
}

TableBase::~TableBase() { std::erase(Tables(), this); }

void TableBase::LoadNow() {
  // A lookup made by a row or hook while its own table loads returns here and sees the rows read
  // so far, instead of starting the load over.
  if (state_ == State::Loading || (state_ == State::Failed && triedAt_ == attempt)) return;
  Init_Dictionary();
}

void TableBase::Init_Dictionary() {
  const float start = UtilFunction::IsDebugTime ? UtilFunction::LogTime() : 0;
  state_ = State::Loading;
  triedAt_ = attempt;
  Clear();
  const int rows = ReadFile(name_, FindFile(), row_, *this);
  // Damage may show only after some rows were kept; they are dropped, so a failed table is empty.
  if (rows <= 0) Clear();
  state_ = rows > 0 ? State::Loaded : State::Failed;
  // Runs after a failure too, so overrides must cope with an empty table. The state is set by now,
  // so lookups from there don't load again.
  OnLoaded();
  if (UtilFunction::IsDebugTime)
    UtilFunction::Log(Format(" ---> DebugLoadTime, name={0}, LoadResourcesData() #9, EndTime={1}", name_,
                             UtilFunction::LogTime() - start));
}

int TableBase::ReadFile(const std::string& name, const Ref<TextAsset>& file, const RowType& type, RowSink& rows) {
  if (!file) {
    Log::Warning("*** Warning LoadResourcesData #1, name=" + name + ", textAsset is null");
    return 0;
  }
  constexpr std::size_t largest = 64 << 20;  // it comes from the download
  std::string text, fault;
  if (!Inflate(file->bytes, text, largest)) {
    Log::Warning("*** Exception LoadResourcesData #3, name=" + name + ", the packed file is damaged");
    return 0;
  }
  const int count = ReadRows(name, std::move(text), type, rows, fault);
  if (count < 0) Log::Warning("*** Exception LoadResourcesData #6, name=" + name + ", " + fault);
  if (count == 0) Log::Warning("*** Warning LoadResourcesData #7, name=" + name + ",userarrayLength=0");
  return count;
}

Ref<TextAsset> TableBase::FindFile() const { return ResManagerDataText::GetDataResText(name_ + "_za"); }

void TableBase::Forget() {
  Clear();
  state_ = State::Empty;
}

void TableBase::ReadAgain(OnLanguage kind) {
  // A copy, because reading one table may use another for the first time, and its constructor adds
  // to the list.
  const std::vector<TableBase*> tables = Tables();
  for (TableBase* table : tables)
    if (table->onLanguage_ == kind && table->state_ == State::Loaded) table->Init_Dictionary();
}

// Reads nothing itself: failed tables see at their next lookup that triedAt_ differs.
void TableBase::TryAgain() { ++attempt; }

void TableBase::ForgetAll() {
  for (TableBase* table : Tables()) table->Forget();
  MessageTable::ForgetLanguage();
}

void TableBase::LogDuplicate(int position, std::string_view key) const {
  UtilFunction::LogError(Format("*** Error {0} duplicate [{1}] IndexKey={2}", name_, position, key));
}

bool TableBase::LogsMisses() { return UtilFunction::IsDebugLog; }

void TableBase::LogMiss(std::string_view key, int count) const {
  UtilFunction::LogWarning(Format("*** Error {0} GetResource [{1}] Count[{2}]", name_, key, count));
}

// "{0:D3}_{1:D3}" with 3 and 12 gives 003_012. The sign stands before the padding, so -5 gives
// -005.
std::string TableKeys::Compose(std::string_view format, std::initializer_list<Part> parts) {
  std::string key;
  for (std::size_t at = 0; at < format.size(); ++at) {
    if (format[at] != '{') {
      key += format[at];
      continue;
    }
    const std::size_t end = format.find('}', at);
    // The index is a single digit and must be below the count of parts.
    const Part& part = parts.begin()[format[at + 1] - '0'];
    if (part.isText) {
      key += part.text;
    } else {
      // Widened first, as the absolute value of -2147483648 doesn't fit 32 bits.
      const std::int64_t size = std::abs(std::int64_t(part.number));
      char digits[12];
      const char* const last = std::to_chars(digits, digits + sizeof digits, size).ptr;
      std::ptrdiff_t width = 0;  // {0:D3}
      if (end > at + 4) std::from_chars(format.data() + at + 4, format.data() + end, width);
      if (part.number < 0) key += '-';
      key.append(static_cast<std::size_t>(std::max(width - (last - digits), std::ptrdiff_t(0))), '0');
      key.append(digits, static_cast<std::size_t>(last - digits));
    }
    at = end;
  }
  return key;
}
