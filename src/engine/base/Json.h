#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// A small JSON document for settings and messages; members keep their order. Big table files have a reader of their
/// own. Reading is forgiving: a missing member, a wrong kind or an index out of range gives none, which reads as the
/// default.
class Json {
 public:
  enum class Kind { None, Flag, Number, Text, List, Record };

  Json() = default;
  Json(bool v) : kind_(Kind::Flag), flag_(v) {}
  Json(int v) : Json(std::int64_t(v)) {}
  Json(std::uint32_t v) : Json(std::int64_t(v)) {}
  Json(std::int64_t v);
  Json(double v);
  Json(float v);
  Json(const char* v) : kind_(Kind::Text), text_(v) {}
  Json(std::string v) : kind_(Kind::Text), text_(std::move(v)) {}
  Json(std::string_view v) : kind_(Kind::Text), text_(v) {}
  static Json NewList() { return Json(Kind::List); }
  static Json NewRecord() { return Json(Kind::Record); }

  /// False when the text is no whole JSON value; `error` then says where.
  static bool Parse(std::string_view text, Json& out, std::string* error = nullptr);
  std::string Write() const;  // compact
  std::string WritePretty() const;

  Kind GetKind() const { return kind_; }
  bool IsNone() const { return kind_ == Kind::None; }
  bool IsRecord() const { return kind_ == Kind::Record; }
  bool IsList() const { return kind_ == Kind::List; }
  bool IsText() const { return kind_ == Kind::Text; }
  bool Flag(bool otherwise = false) const;
  std::int32_t Int(std::int32_t otherwise = 0) const;
  std::int64_t Int64(std::int64_t otherwise = 0) const;
  double Double(double otherwise = 0) const;
  /// The text; of a number, its raw text.
  const std::string& Text() const;
  std::string TextOr(std::string_view otherwise) const;

  int Count() const;
  const Json& operator[](int index) const;
  const Json& operator[](std::string_view member) const;
  const Json& operator[](const char* member) const { return (*this)[std::string_view(member)]; }
  bool Has(std::string_view member) const;
  const std::vector<std::pair<std::string, Json>>& Members() const { return members_; }
  const std::vector<Json>& Items() const { return items_; }
  Json& Set(std::string member, Json value);  // replaces or appends; makes this a record
  Json& Add(Json value);                      // makes this a list

 private:
  friend class JsonReader;
  explicit Json(Kind kind) : kind_(kind) {}
  Kind kind_ = Kind::None;
  bool flag_ = false;
  std::string text_;  // of numbers too
  std::vector<Json> items_;
  std::vector<std::pair<std::string, Json>> members_;
};
