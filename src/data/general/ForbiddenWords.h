#pragma once

#include <string>
#include <string_view>

#include "data/table/DesignTable.h"
#include "engine/base/Format.h"

/// A list of words, written in lower case, that a text may not contain.
template <class Table, class Record>
class ForbiddenWords : public DesignTable<Table, Record, RowKey<&Record::Forbiddenid>> {
 public:
  /// The first of them that stands in the text, also within a word; empty: the text is clean.
  std::string GetForbiddenid(std::string_view sID) {
    const std::string text = ToLower(sID);
    for (const auto& [word, row] : this->GetResEnumerator())
      if (Contains(text, word)) return word;
    return {};
  }

 private:
  /// The chat writes asterisks over a word and asks again, until nothing is found.
  bool Accept(TableRow<Record>& row) override {
    return row.excelData.Forbiddenid.find_first_not_of('*') != std::string::npos;
  }
};
