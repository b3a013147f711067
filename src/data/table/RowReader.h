#pragma once

#include <string>

#include "data/table/Columns.h"

/// Takes the rows of a file as they are read.
class RowSink {
 public:
  /// A fresh record for the next row; it is filled, then kept or dropped.
  virtual void* NewRow() = 0;
  virtual void KeepRow(int position) = 0;

 protected:
  ~RowSink() = default;
};

/// Reads the text of a table file: a JSON list of records whose members are named after the columns, or a record whose
/// member "array" is that list. Members that name no column are ignored, columns without a member keep their fresh
/// value. A value of the wrong kind does too, with a log line that names file and row. Tables may have many megabytes,
/// so they don't take the slower way through a Json.
///
/// The count of rows read. Below zero: the text is no such list, or is damaged; `fault` says where.
int ReadRows(const std::string& file, std::string text, const RowType& type, RowSink& sink, std::string& fault);
