/*
 * Holds a JSON document as a tree of values, reads it from text and writes it back. Parsing lets
 * nlohmann walk the text and call JsonReader, which keeps a stack of the open lists and records
 * and hangs each finished value into its parent. Numbers are kept as text and converted only when
 * asked for, so large integers and decimals lose nothing between reading and writing. Reading a
 * missing or wrong kind of value is no error: getters give the caller's fallback, and lookups give
 * one shared empty value.
 */
#include "engine/base/Json.h"

#include <charconv>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

namespace {
// Lookups and Text() return references to these two when there is nothing to find. Has()
// recognises a miss by the address of `none`.
const Json none;
const std::string noText;

/// Lists and records may lie this deep in one another.
constexpr std::size_t deepest = 256;

// The shortest digits that read back as the same value of this type. The float 0.1f gives "0.1";
// widened to double first, it would give a long row of digits.
template <class Number>
std::string ShortestText(Number number) {
  char text[32];
  return {text, std::to_chars(text, text + sizeof text, number).ptr};
}

void WriteText(std::string& out, std::string_view text) {
  static constexpr char digits[] = "0123456789abcdef";
  out += '"';
  for (const char c : text) {
    switch (c) {
      case '"': out += "\\\""; break;
      case '\\': out += "\\\\"; break;
      case '\n': out += "\\n"; break;
      case '\r': out += "\\r"; break;
      case '\t': out += "\\t"; break;
      case '\b': out += "\\b"; break;
      case '\f': out += "\\f"; break;
      default:
        if (static_cast<unsigned char>(c) < 0x20)
          out.append("\\u00").append(1, digits[c >> 4]).append(1, digits[c & 15]);
        else
          out += c;
    }
  }
  out += '"';
}

/// `indent` below 0: compact.
void WriteValue(std::string& out, const Json& value, int indent) {
  const auto newLine = [&](int depth) {
    if (indent >= 0) out.append("\n").append(static_cast<std::size_t>(depth) * 2, ' ');
  };
  // indent is also the depth, two spaces for each level. A negative one is passed on unchanged, so
  // compact stays compact at all levels.
  const int inner = indent < 0 ? indent : indent + 1;
  bool first = true;
  switch (value.GetKind()) {
    case Json::Kind::None: out += "null"; break;
    case Json::Kind::Flag: out += value.Flag() ? "true" : "false"; break;
    case Json::Kind::Number: out += value.Text(); break;
    case Json::Kind::Text: WriteText(out, value.Text()); break;
    case Json::Kind::List:
      out += '[';
      for (const Json& item : value.Items()) {
        if (!std::exchange(first, false)) out += ',';
        newLine(inner);
        WriteValue(out, item, inner);
      }
      // `first` is still true when there were no items, so an empty list stays "[]" on one line.
      if (!first) newLine(indent);
      out += ']';
      break;
    case Json::Kind::Record:
      out += '{';
      for (const auto& [name, member] : value.Members()) {
        if (!std::exchange(first, false)) out += ',';
        newLine(inner);
        WriteText(out, name);
        out += indent < 0 ? ":" : ": ";
        WriteValue(out, member, inner);
      }
      if (!first) newLine(indent);
      out += '}';
      break;
  }
}
}  // namespace

/// Builds the document from the parser's walk over the text.
class JsonReader {
 public:
  bool null() { return Take({}); }
  bool boolean(bool value) { return Take(value); }
  bool number_integer(std::int64_t value) { return Take(value); }
  // Goes in as text because values above the int64 range would not fit the other constructor.
  bool number_unsigned(std::uint64_t value) { return TakeNumber(std::to_string(value)); }
  // Keeps the digits as they were written, such as "1.50", instead of the rounded double.
  bool number_float(double, const std::string& raw) { return TakeNumber(raw); }
  bool string(std::string& value) { return Take(std::move(value)); }
  bool binary(std::vector<std::uint8_t>&) { return false; }
  bool start_object(std::size_t) { return Open(Json::Kind::Record); }
  bool start_array(std::size_t) { return Open(Json::Kind::List); }
  bool end_object() { return Close(); }
  bool end_array() { return Close(); }
  // Adds the name with an empty value, which the next Take fills. The member stays last in its
  // record while a nested value is being built, since that one lies higher on the stack.
  bool key(std::string& name) {
    open_.back().members_.emplace_back(std::move(name), Json());
    return true;
  }
  bool parse_error(std::size_t, const std::string&, const std::exception& fault) {
    error = fault.what();
    if (const auto text = error.find("] "); text != error.npos) error.erase(0, text + 2);  // without the error's number
    return false;
  }

  Json root;
  std::string error;

 private:
  // A value without an open parent is the document itself; otherwise it goes into the innermost
  // open record or list.
  bool Take(Json value) {
    if (open_.empty())
      root = std::move(value);
    else if (open_.back().IsRecord())
      open_.back().members_.back().second = std::move(value);
    else
      open_.back().items_.push_back(std::move(value));
    return true;
  }
  bool TakeNumber(std::string raw) {
    Json number(Json::Kind::Number);
    number.text_ = std::move(raw);
    return Take(std::move(number));
  }
  bool Open(Json::Kind kind) {
    // The limit also bounds the recursion of WriteValue for parsed documents. The error is set
    // here because the parser reports none when a handler stops it.
    if (open_.size() == deepest) {
      error = "nested too deep";
      return false;
    }
    open_.push_back(Json(kind));
    return true;
  }
  bool Close() {
    // The closed value must leave the stack before Take runs, or it would be put into itself
    // instead of its parent.
    Json closed = std::move(open_.back());
    open_.pop_back();
    return Take(std::move(closed));
  }

  // From the outermost open list or record to the innermost; empty again once the root is
  // complete.
  std::vector<Json> open_;
};

Json::Json(std::int64_t v) : kind_(Kind::Number), text_(std::to_string(v)) {}
Json::Json(double v) {
  if (!std::isfinite(v)) return;  // JSON has no such number
  kind_ = Kind::Number;
  text_ = ShortestText(v);
}
Json::Json(float v) {
  if (!std::isfinite(v)) return;
  kind_ = Kind::Number;
  text_ = ShortestText(v);
}

// On failure `out` is untouched and `error`, if given, holds the reason.
bool Json::Parse(std::string_view text, Json& out, std::string* error) {
  JsonReader reader;
  if (nlohmann::json::sax_parse(text, &reader)) {
    out = std::move(reader.root);
    return true;
  }
  if (error) *error = std::move(reader.error);
  return false;
}

std::string Json::Write() const {
  std::string out;
  WriteValue(out, *this, -1);
  return out;
}

std::string Json::WritePretty() const {
  std::string out;
  WriteValue(out, *this, 0);
  return out;
}

bool Json::Flag(bool otherwise) const { return kind_ == Kind::Flag ? flag_ : otherwise; }

std::int32_t Json::Int(std::int32_t otherwise) const {
  const std::int64_t number = Int64(otherwise);
  // A number outside 32 bits gives the fallback instead of wrapping: 3000000000 is not cut to a
  // negative one.
  return number < std::numeric_limits<std::int32_t>::min() || number > std::numeric_limits<std::int32_t>::max()
             ? otherwise
             : static_cast<std::int32_t>(number);
}

std::int64_t Json::Int64(std::int64_t otherwise) const {
  if (kind_ != Kind::Number) return otherwise;
  std::int64_t whole = 0;
  const char* const end = text_.data() + text_.size();
  // Exact digits come first, as a double would turn 9007199254740993 into 9007199254740992. The
  // whole text must match, or "2e3" would be read as 2.
  if (const auto [at, fault] = std::from_chars(text_.data(), end, whole); fault == std::errc() && at == end)
    return whole;
  const double number = std::trunc(Double());  // such as 1.5 or 2e3
  // This is 2^63, which a double holds exactly while the largest int64 is not representable. Hence
  // the upper comparison is strict and the lower one is not.
  constexpr double limit = 9223372036854775808.0;
  return number >= -limit && number < limit ? static_cast<std::int64_t>(number) : otherwise;
}

double Json::Double(double otherwise) const {
  if (kind_ != Kind::Number) return otherwise;
  double number = 0;
  return std::from_chars(text_.data(), text_.data() + text_.size(), number).ec == std::errc() ? number : otherwise;
}

// A number gives its digits as text, but Double and Int64 do not convert the other way: the text
// "5" gives their fallback.
const std::string& Json::Text() const { return kind_ == Kind::Text || kind_ == Kind::Number ? text_ : noText; }

std::string Json::TextOr(std::string_view otherwise) const {
  return kind_ == Kind::Text || kind_ == Kind::Number ? text_ : std::string(otherwise);
}

int Json::Count() const { return static_cast<int>(kind_ == Kind::Record ? members_.size() : items_.size()); }

// A bad index gives `none`, which can be indexed again, so a chain of lookups needs no check at
// each step.
const Json& Json::operator[](int index) const {
  return index >= 0 && static_cast<std::size_t>(index) < items_.size() ? items_[static_cast<std::size_t>(index)] : none;
}

const Json& Json::operator[](std::string_view member) const {
  for (auto at = members_.rbegin(); at != members_.rend(); ++at)  // of two with one name the last one counts
    if (at->first == member) return at->second;
  return none;
}

// A member that is present with a null value counts as present, because addresses are compared and
// not contents.
bool Json::Has(std::string_view member) const { return &(*this)[member] != &none; }

Json& Json::Set(std::string member, Json value) {
  // Any other kind of value is discarded and replaced by an empty record.
  if (kind_ != Kind::Record) *this = NewRecord();
  // Without this test a missing name would write into the shared `none`. An existing member keeps
  // its place in the order.
  if (Has(member))
    const_cast<Json&>((*this)[member]) = std::move(value);
  else
    members_.emplace_back(std::move(member), std::move(value));
  return *this;
}

Json& Json::Add(Json value) {
  // As in Set, a value that is not a list is lost and an empty list takes its place.
  if (kind_ != Kind::List) *this = NewList();
  items_.push_back(std::move(value));
  return *this;
}
