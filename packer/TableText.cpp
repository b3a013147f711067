/*
 * Turns table text into rows of cells whose values are JSON already, and joins these into one
 * compressed list. Each Read or Complete makes a reader of its own, which splits lines into words
 * and gathers them until the row ends; a heading then sets the columns, while a row is matched
 * against them and checked value by value. Rows of several files gather in the same rows_, found
 * again by their key, so Complete can only add to what Read has put there. Mistakes go to Faults
 * and reading goes on, so that one run tells of many.
 */
#include "TableText.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <utility>
#include <vector>

#include "engine/base/Format.h"

namespace {
struct Word {
  std::string text;
  // Set when the word begins with a quote. Such a word is plain text: its "[" opens no heading,
  // its "=" names no column and its "-" leaves nothing out.
  bool quoted = false;
};

using Cell = TableText::Cell;

// Empty parts count: "a,,b" gives three, and an empty text gives one. The parts point into the
// text, which has to outlive them.
std::vector<std::string_view> PartsOf(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  for (std::size_t at = 0; at <= text.size();) {
    const std::size_t end = std::min(text.find(separator, at), text.size());
    parts.push_back(text.substr(at, end - at));
    at = end + 1;
  }
  return parts;
}

// Bytes from 0x80 on pass unchanged, so UTF-8 stays whole. JSON allows no bare control characters:
// a tab is escaped, the others become blanks.
std::string Quoted(std::string_view text) {
  std::string out = "\"";
  for (const char c : text) {
    if (c == '"' || c == '\\')
      (out += '\\') += c;
    else if (static_cast<unsigned char>(c) < 0x20)
      out += c == '\t' ? "\\t" : " ";
    else
      out += c;
  }
  return out + '"';
}

template <class N>
bool ReadNumber(std::string_view text, std::string& json) {
  N number{};
  const char* const end = text.data() + text.size();
  // The whole word must be the number: "7x" stops early, and 3000000000 is out of range for an
  // Int.
  if (const auto [stop, error] = std::from_chars(text.data(), end, number); error != std::errc() || stop != end)
    return false;
  // from_chars takes "inf" and "nan" too, which JSON can't hold.
  if constexpr (std::is_floating_point_v<N>)
    if (!std::isfinite(number)) return false;
  char digits[40];
  // Written anew from the number rather than copied, so "007" becomes 7, as JSON allows no leading
  // zeros.
  json.assign(digits, std::to_chars(digits, digits + sizeof digits, number).ptr);
  return true;
}

/// Null when the value fits, else what it should be.
const char* ToJson(const Word& word, Column::Kind kind, std::string& json) {
  switch (kind) {
    case Column::Kind::Int: return ReadNumber<std::int32_t>(word.text, json) ? nullptr : "a whole number";
    case Column::Kind::Float: return ReadNumber<float>(word.text, json) ? nullptr : "a number";
    case Column::Kind::Double: return ReadNumber<double>(word.text, json) ? nullptr : "a number";
    case Column::Kind::Flag:
      json = word.text == "1" || word.text == "true" ? "true" : "false";
      // "false" is also what an unknown word such as "yes" has got by now, so the word itself is
      // looked at again.
      return json == "true" || word.text == "0" || word.text == "false" ? nullptr : "0 or 1";
    case Column::Kind::Text: json = Quoted(word.text);
  }
  return nullptr;
}

/// Goes through the lines of one file.
class TableReader {
 public:
  enum class Lines { AreRows, CompleteRows };
  TableReader(const TableEntry& table, const std::string& file, Faults& faults, TableText::Rows& rows, Lines lines)
      : table_(table), file_(file), faults_(faults), rows_(rows), lines_(lines) {}

  void Read(std::string_view text) {
    for (const std::string_view line : PartsOf(text, '\n')) Line(line);
    Finish();
  }

 private:
  void Line(std::string_view text) {
    ++line_;
    const std::size_t first = text.find_first_not_of(" \t\r");
    // Empty lines and remarks don't end a row; an indented line after them still goes on with it.
    if (first == std::string_view::npos || text[first] == '#') return;
    // A row's end shows only when the next one begins in the first column, or when the text ends,
    // hence the other call in Read.
    if (first == 0) Finish();
    if (first > 0 && open_.empty()) return Fault("a line that begins with a blank goes on with the row above");
    if (open_.empty()) start_ = line_;
    Split(text);
  }

  void Finish() {
    if (open_.empty()) return;
    // Taken out first, so that the next row begins empty whichever way this one ends.
    const std::vector<Word> words = std::exchange(open_, {});
    const int last = std::exchange(line_, start_);  // faults name the row's first line
    if (!words[0].quoted && words[0].text[0] == '[')
      Head(words);
    else
      Row(words);
    line_ = last;
  }

  void Fault(const std::string& text) { faults_.Add(file_, line_, text); }

  void Split(std::string_view text) {
    std::size_t at = 0;
    while ((at = text.find_first_not_of(" \t\r", at)) != std::string_view::npos) {
      Word word;
      // Only a "#" that stands alone begins a remark; "#ff0000" is a word.
      if (text[at] == '#' && (at + 1 == text.size() || text[at + 1] == ' ')) return;  // a remark
      // A word may have a quoted end: name="two words".
      for (bool inside = false; at < text.size() && (inside || !std::isspace(static_cast<unsigned char>(text[at])));
           ++at) {
        // \" stands for a quote; a backslash before anything else is kept as it is.
        if (text[at] == '\\' && at + 1 < text.size() && text[at + 1] == '"') {
          word.text += text[++at];
        } else if (text[at] == '"') {
          // True only while no text has come yet: "a=b" in quotes is a quoted word, but name="a b"
          // is not, so Named still finds its equals sign. An empty pair of quotes makes a quoted,
          // empty word.
          word.quoted |= word.text.empty();
          inside = !inside;
          // A "]" may follow directly, as in [id name="two words"].
          if (!inside && at + 1 < text.size() && !std::isspace(static_cast<unsigned char>(text[at + 1])) &&
              text[at + 1] != ']')
            Fault("a blank belongs after a closing quote");
          if (inside && text.find('"', at + 1) == std::string_view::npos) return Fault("the closing quote is missing");
        } else {
          word.text += text[at];
        }
      }
      open_.push_back(std::move(word));
    }
  }

  /// [id name hp,mp type=2]: the columns of the rows below, and what all of them share. hp and mp get the same value.
  void Head(std::vector<Word> words) {
    // Nothing is carried over from the heading before, neither columns nor shared values.
    columns_.clear();
    shared_.clear();
    words.front().text.erase(0, 1);
    if (words.back().text.empty() || words.back().text.back() != ']') return Fault("the closing ] is missing");
    words.back().text.pop_back();
    for (const Word& word : words) {
      // A "[" or "]" that stands apart leaves an empty word, which is no column.
      if (word.text.empty() || Named(word, shared_)) continue;
      // The place is made before its names are looked up. An unknown name thus still takes up its
      // word in each row, and the values after it stay under their own columns.
      columns_.emplace_back();
      for (const std::string_view name : PartsOf(word.text, ',')) {
        if (const Column* column = table_.type.Find(name))
          columns_.back().push_back(column);
        else
          Fault(std::string(table_.name) + " has no column " + std::string(name));
      }
    }
    hasHead_ = true;
  }

  /// name=value or name,name=value; false when the word is none: a value may have an equals sign of its own.
  bool Named(const Word& word, std::vector<Cell>& cells) {
    // The first equals sign counts: text=a=b gives text the value "a=b". With other characters
    // before it, as in a+b=c, the word is an ordinary value.
    const std::size_t sign = word.quoted ? std::string::npos : word.text.find('=');
    if (sign == std::string::npos || sign == 0) return false;
    const std::string names = word.text.substr(0, sign);
    if (names.find_first_not_of("abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_,") !=
        std::string::npos)
      return false;
    for (const std::string_view name : PartsOf(names, ',')) {
      // Passed on as quoted, so name=- stores a dash instead of leaving the column out.
      if (const Column* column = table_.type.Find(name))
        Put(column, {word.text.substr(sign + 1), true}, cells);
      else
        Fault(std::string(table_.name) + " has no column " + std::string(name));
    }
    return true;
  }

  void Put(const Column* column, const Word& word, std::vector<Cell>& cells) {
    // Returns before the old cell is erased, so a value shared by the heading stays.
    if (!word.quoted && word.text == "-") return;  // left out
    Cell cell{column, {}, word.text};
    if (const char* const wanted = ToJson(word, column->kind, cell.json))
      return Fault(column->name + " takes " + wanted + ", not \"" + word.text + "\"");
    // A column has one cell at most, and the later value wins: type=3 in a row replaces type=2 of
    // its heading.
    std::erase_if(cells, [&](const Cell& old) { return old.column == column; });
    cells.push_back(std::move(cell));
  }

  void Row(const std::vector<Word>& words) {
    if (!hasHead_) return Fault("the columns come first: [id name …]");
    // Under [id name hp,mp type=2] the row "7 Bob 5" starts with type 2, then gets id 7, name Bob,
    // and 5 for both hp and mp. Named words take up no place, and columns for which no word is
    // left are left out.
    std::vector<Cell> cells = shared_;
    std::size_t place = 0;
    for (const Word& word : words) {
      if (Named(word, cells)) continue;
      if (place == columns_.size())
        return Fault("\"" + word.text + "\" has no column: there are " + std::to_string(place));
      for (const Column* column : columns_[place]) Put(column, word, cells);
      ++place;
    }
    lines_ == Lines::AreRows ? Add(std::move(cells)) : Complete(cells);
  }

  void Add(std::vector<Cell> cells) {
    const std::string key = KeyOf(cells);
    // The index is taken before the row is appended. For a key that is known, insert keeps the
    // first row's place, which the fault then names. Tables without a key may repeat rows freely.
    const auto [told, isNew] = rows_.byKey.insert({key, {rows_.cells.size(), file_ + ":" + std::to_string(line_)}});
    if (!isNew && !table_.key.empty()) Fault("the row " + key + " is there already: " + told->second.place);
    rows_.cells.push_back(std::move(cells));
  }

  void Complete(const std::vector<Cell>& cells) {
    const std::string key = KeyOf(cells);
    const auto told = rows_.byKey.find(key);
    if (told == rows_.byKey.end()) return Fault("there is no row " + key);
    std::vector<Cell>& row = rows_.cells[told->second.row];
    for (const Cell& cell : cells) {
      // The key columns only serve to find the row, which has them already.
      if (std::ranges::count(table_.key, cell.column->name)) continue;
      if (std::ranges::count(row, cell.column, &Cell::column))
        Fault("the row " + key + " has its " + cell.column->name + " already");
      row.push_back(cell);
    }
  }

  // A key column that is left out counts as 0: with the keys id and level, a row that gives only
  // id 7 has the key "7 0".
  std::string KeyOf(const std::vector<Cell>& cells) const {
    std::string key;
    for (const std::string_view name : table_.key) {
      if (!key.empty()) key += ' ';
      const auto cell = std::find_if(cells.begin(), cells.end(), [&](const Cell& c) { return c.column->name == name; });
      key += cell == cells.end() ? "0" : cell->plain;
    }
    return key;
  }

  const TableEntry& table_;
  const std::string& file_;
  Faults& faults_;
  TableText::Rows& rows_;
  const Lines lines_;
  // One group for each place in a row; all columns of a group get the same word.
  std::vector<std::vector<const Column*>> columns_;
  std::vector<Cell> shared_;
  // Words of the row that has not ended yet; empty between rows.
  std::vector<Word> open_;
  bool hasHead_ = false;
  int line_ = 0, start_ = 0;
};
}  // namespace

// A heading holds for its own file only, as the reader ends with it; the rows stay.
void TableText::Read(std::string_view text, const std::string& file, Faults& faults) {
  TableReader(table_, file, faults, rows_, TableReader::Lines::AreRows).Read(text);
}

void TableText::Complete(std::string_view text, const std::string& file, Faults& faults) {
  TableReader(table_, file, faults, rows_, TableReader::Lines::CompleteRows).Read(text);
}

std::string TableText::Pack() const {
  std::string json;
  // A copy, since sorting must not change the rows kept here.
  for (std::vector<Cell> cells : rows_.cells) {
    json += json.empty() ? "{" : ",\n{";
    // In the order of the record, which is how they are read fastest.
    std::ranges::sort(cells, {}, &Cell::column);
    for (std::size_t i = 0; i < cells.size(); ++i)
      json += (i ? ",\"" : "\"") + cells[i].column->name + "\":" + cells[i].json;
    json += '}';
  }
  return Deflate("[" + json + "]");
}
