/*
 * Walks the JSON text of a table once, front to back, and writes each member straight into the
 * record at the offset its column gives. ReadRows finds the list, ReadList asks the sink for a
 * record per element and hands it back filled, ReadRecord and ReadValue do the filling. A wrong
 * value, or a row the sink throws on, is logged and reading goes on; a parser error met while
 * walking the list or a record ends the whole file.
 */
#include "data/table/RowReader.h"

#include <simdjson.h>

#include <cmath>
#include <limits>

#include "engine/base/Log.h"

namespace {
using simdjson::error_code;
namespace ondemand = simdjson::ondemand;

/// Tells the first faults of a file one by one and counts the others.
class RowFaults {
 public:
  explicit RowFaults(const std::string& file) : file_(file) {}
  // Runs as ReadRows returns, also after a parser error. With 13 faults there are 10 lines of
  // their own and then "3 more faults".
  ~RowFaults() {
    if (count_ > told) Log::Warning("*** Warning " + file_ + ": " + std::to_string(count_ - told) + " more faults");
  }
  void Add(int row, const std::string& text) {
    if (++count_ <= told) Log::Warning("*** Warning " + file_ + " row " + std::to_string(row) + ": " + text);
  }

 private:
  static constexpr int told = 10;
  const std::string& file_;
  int count_ = 0;
};

// T must be the type of the member behind the column, so it is picked by column.kind only. Kind
// and offset were noted together by Columns.
template <class T>
T& At(void* record, const Column& column) {
  return *reinterpret_cast<T*>(static_cast<char*>(record) + column.offset);
}

/// Whole numbers may be written as 3.0.
bool ReadInt(ondemand::value& value, std::int32_t& out) {
  std::int64_t whole = 0;
  double number = 0;
  if (value.get_int64().get(whole) != simdjson::SUCCESS) {
    // 3.0 is no int64 to the parser and comes through here as 3, while 3.5 fails the comparison
    // with its truncated self. The range is checked before the cast, since casting a double that
    // doesn't fit is undefined.
    if (value.get_double().get(number) != simdjson::SUCCESS || std::trunc(number) != number ||
        std::abs(number) > std::numeric_limits<std::int32_t>::max())
      return false;
    whole = static_cast<std::int64_t>(number);
  }
  out = static_cast<std::int32_t>(whole);
  // Refuses what the narrowing changed: 3000000000 fits 64 bits but would become -1294967296.
  return out == whole;
}

const char* NameOf(Column::Kind kind) {
  switch (kind) {
    case Column::Kind::Int: return "whole number";
    case Column::Kind::Float:
    case Column::Kind::Double: return "number";
    case Column::Kind::Flag: return "true or false";
    case Column::Kind::Text: break;
  }
  return "text";
}

bool ReadValue(ondemand::value& value, const Column& column, void* record) {
  switch (column.kind) {
    case Column::Kind::Int: {
      std::int32_t number = 0;
      if (!ReadInt(value, number)) return false;
      At<std::int32_t>(record, column) = number;
      return true;
    }
    case Column::Kind::Float:
    case Column::Kind::Double: {
      double number = 0;
      if (value.get_double().get(number) != simdjson::SUCCESS) return false;
      // A number too large for a float, such as 1e39, counts as a wrong value rather than being
      // cast.
      if (column.kind == Column::Kind::Double)
        At<double>(record, column) = number;
      else if (std::abs(number) <= std::numeric_limits<float>::max())
        At<float>(record, column) = static_cast<float>(number);
      else
        return false;
      return true;
    }
    case Column::Kind::Flag: return value.get_bool().get(At<bool>(record, column)) == simdjson::SUCCESS;
    case Column::Kind::Text: {
      std::string_view text;
      if (value.get_string().get(text) != simdjson::SUCCESS) return false;
      At<std::string>(record, column).assign(text);
      return true;
    }
  }
  return false;
}

error_code ReadRecord(ondemand::object& object, const RowType& type, void* record, int row, RowFaults& faults) {
  std::size_t next = 0;  // members mostly come in the order of the columns
  for (auto member : object) {
    ondemand::field field;
    if (const error_code error = std::move(member).get(field)) return error;
    const Column* column = nullptr;
    // Compares the raw key without unescaping it, which is cheap. A key written with escapes fails
    // here and is found by its unescaped name below.
    if (next < type.columns.size() && field.key().unsafe_is_equal(type.columns[next].name)) {
      column = &type.columns[next];
    } else {
      std::string_view name;
      if (const error_code error = field.unescaped_key().get(name)) return error;
      // The search goes on from the expected place. With columns a, b, c and a record holding only
      // a and c, c is looked for from place 1 and found at 2.
      column = type.Find(name, next);
    }
    if (!column) continue;
    next = static_cast<std::size_t>(column - type.columns.data()) + 1;
    ondemand::value value = field.value();
    bool isNull = false;
    // A null is no fault: the column silently keeps its fresh value. Only other mismatches are
    // logged.
    if (!ReadValue(value, *column, record) && (value.is_null().get(isNull) || !isNull))
      faults.Add(row, column->name + " is no " + NameOf(column->kind));
  }
  return simdjson::SUCCESS;
}

error_code ReadList(ondemand::array& list, const RowType& type, RowSink& sink, RowFaults& faults, int& row) {
  for (auto element : list) {
    ondemand::value value;
    if (const error_code error = std::move(element).get(value)) return error;
    ondemand::object object;
    const error_code error = value.get_object().get(object);
    if (error == simdjson::INCORRECT_TYPE) {
      // Takes a row number although the sink is never asked for a record, so later positions still
      // match the places in the file.
      faults.Add(row++, "is no record");
      continue;
    }
    if (error) return error;
    void* const record = sink.NewRow();
    if (const error_code inside = ReadRecord(object, type, record, row, faults)) return inside;
    // KeepRow runs the table's own rules, which may throw, for example on a Numbered index out of
    // range. That costs this one row and not the file.
    try {
      sink.KeepRow(row);
    } catch (const std::exception& fault) {
      faults.Add(row, fault.what());
    }
    ++row;
  }
  return simdjson::SUCCESS;
}
}  // namespace

int ReadRows(const std::string& file, std::string text, const RowType& type, RowSink& sink, std::string& fault) {
  // The parser may read past the end of the text, so the spare room must be there before iterate,
  // which is told the capacity. The text must stay unchanged while the document is in use.
  text.reserve(text.size() + simdjson::SIMDJSON_PADDING);
  ondemand::parser parser;
  ondemand::document document;
  ondemand::array list;
  RowFaults faults(file);
  int row = 0;
  error_code error = parser.iterate(text.data(), text.size(), text.capacity()).get(document);
  if (!error) {
    // The first character that is neither white space nor a byte order mark decides: '{' means the
    // list is the member "array", anything else is read as the list itself.
    const std::size_t first = text.find_first_not_of(" \t\r\n\xEF\xBB\xBF");
    if (first != std::string::npos && text[first] == '{')
      error = document["array"].get_array().get(list);
    else
      error = document.get_array().get(list);
  }
  if (error) {
    fault = simdjson::error_message(error);
    return -1;
  }
  if (const error_code inside = ReadList(list, type, sink, faults, row)) {
    fault = "row " + std::to_string(row) + ": " + simdjson::error_message(inside);
    return -1;
  }
  // Counts every element, also those that were no record or that the sink left out.
  return row;
}
