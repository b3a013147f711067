/*
 * Reads, runs, copies and prints what the variant of a Value holds. The readers share one pattern:
 * they take the held kind if it fits, and otherwise give the default, with a warning unless the
 * value counts as none. Absence is therefore silent and only a mismatch is logged. Remapped and
 * Print call themselves to go down through nested lists.
 */
#include "engine/base/Value.h"

#include <cstdio>

#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/objects/Object.h"

// A reference whose target is gone, a record without a pointer and an empty callback count as none
// although the variant holds their kind. False, 0, an empty text and an empty list do not.
bool Value::IsNone() const {
  if (const auto* thing = std::get_if<Ref<Thing>>(&data_)) return !*thing;
  if (const auto* record = std::get_if<Record>(&data_)) return !record->pointer;
  if (const auto* callback = std::get_if<Callback>(&data_)) return !*callback;
  return std::holds_alternative<std::monostate>(data_);
}

bool Value::Flag(bool otherwise) const {
  if (const bool* flag = std::get_if<bool>(&data_)) return *flag;
  if (!IsNone()) LogWrongKind("flag");
  return otherwise;
}

// A double goes through ToInt, but a held integer is cut to its low 32 bits: 4294967301 gives 5.
std::int32_t Value::Int(std::int32_t otherwise) const {
  if (const double* number = std::get_if<double>(&data_)) return ToInt(*number);
  return static_cast<std::int32_t>(Int64(otherwise));
}

std::int64_t Value::Int64(std::int64_t otherwise) const {
  if (const auto* number = std::get_if<std::int64_t>(&data_)) return *number;
  if (const double* number = std::get_if<double>(&data_)) return ToInt64(*number);
  if (!IsNone()) LogWrongKind("number");
  return otherwise;
}

float Value::Float(float otherwise) const { return static_cast<float>(Double(otherwise)); }

double Value::Double(double otherwise) const {
  if (const double* number = std::get_if<double>(&data_)) return *number;
  if (const auto* number = std::get_if<std::int64_t>(&data_)) return static_cast<double>(*number);
  if (!IsNone()) LogWrongKind("number");
  return otherwise;
}

const std::string& Value::Text() const {
  // Static, because a reference is returned and must outlive the call.
  static const std::string none;
  if (const auto* text = std::get_if<std::string>(&data_)) return *text;
  if (!IsNone()) LogWrongKind("text");
  return none;
}

const Value::List& Value::Items() const {
  static const List none;
  if (const auto* list = std::get_if<List>(&data_)) return *list;
  if (!IsNone()) LogWrongKind("list");
  return none;
}

void Value::operator()(const Value& argument) const {
  // Comes first because calling an empty std::function would throw.
  if (IsNone()) return;
  if (const auto* callback = std::get_if<Callback>(&data_))
    (*callback)(argument);
  else
    LogWrongKind("callback");
}

// A living thing becomes what remap returns for it, and one that is gone becomes none. Lists are
// rebuilt item by item; any other kind is copied as it is, so a record stays shared with the
// original.
Value Value::Remapped(const std::function<Thing*(Thing*)>& remap) const {
  if (const auto* thing = std::get_if<Ref<Thing>>(&data_)) return *thing ? Value(remap(*thing)) : Value();
  const auto* list = std::get_if<List>(&data_);
  if (!list) return *this;
  List items;
  for (const Value& item : *list) items.push_back(item.Remapped(remap));
  return items;
}

void Value::LogWrongKind(const char* wanted) const {
  // The wanted kind is either a plain word such as "flag", which ReadableType returns unchanged,
  // or a name from typeid, which it demangles.
  Log::Warning("A value is " + Print() + " where " + ReadableType(wanted) + " was expected");
}

std::string Value::Print() const {
  struct Printer {
    std::string operator()(std::monostate) const { return "none"; }
    std::string operator()(bool flag) const { return flag ? "true" : "false"; }
    std::string operator()(std::int64_t number) const { return std::to_string(number); }
    std::string operator()(double number) const {
      char text[32];
      // Nine significant digits tell any two floats apart: 0.1f prints as 0.100000001, the double
      // 0.1 as 0.1.
      std::snprintf(text, sizeof text, "%.9g", number);
      return text;
    }
    std::string operator()(const std::string& text) const { return '"' + text + '"'; }
    std::string operator()(const Record& record) const {
      return record.pointer ? "a record of " + ReadableType(record.type.name()) : "no record";
    }
    std::string operator()(const Ref<Thing>& thing) const {
      if (!thing) return "nothing any more";
      if (const auto* object = dynamic_cast<const Object*>(thing.Get())) return "the object " + object->Path();
      if (const auto* component = dynamic_cast<const Component*>(thing.Get()))
        return component->ClassName() + " of " + component->object->Path();
      return "an asset";
    }
    std::string operator()(const Callback&) const { return "a callback"; }
    std::string operator()(const List& list) const {
      std::string text = "[";
      // More than the opening bracket means that an item was written before, so a comma is due:
      // [1, 2].
      for (const Value& item : list) text += (text.size() > 1 ? ", " : "") + item.Print();
      return text + "]";
    }
  };
  return std::visit(Printer(), data_);
}
