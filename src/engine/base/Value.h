#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Thing.h"

/// Records are shared: containers, screens and payloads hold the same one. Using an empty one throws.
template <class T>
class Ptr : public std::shared_ptr<T> {
 public:
  using std::shared_ptr<T>::shared_ptr;
  Ptr() = default;
  Ptr(std::shared_ptr<T> other) : std::shared_ptr<T>(std::move(other)) {}
  T* operator->() const { return Must(); }
  T& operator*() const { return *Must(); }

 private:
  T* Must() const {
    T* record = this->get();
    if (!record) ThrowEmptyRef(typeid(T).name());
    return record;
  }
};
template <class T, class... Args>
Ptr<T> Make(Args&&... args) {
  return Ptr<T>(std::make_shared<T>(std::forward<Args>(args)...));
}

/// What screens hand to each other and calls by name carry. Reading a wrong kind logs a line and gives the default.
class Value {
 public:
  using List = std::vector<Value>;
  using Callback = std::function<void(const Value&)>;

  Value() = default;
  Value(std::nullptr_t) {}
  Value(bool flag) : data_(flag) {}
  template <class N>
    requires((std::is_integral_v<N> && !std::is_same_v<N, bool>) || std::is_enum_v<N>)
  Value(N number) : data_(static_cast<std::int64_t>(number)) {}
  Value(float number) : data_(static_cast<double>(number)) {}
  Value(double number) : data_(number) {}
  Value(const char* text) : data_(std::string(text)) {}
  Value(std::string text) : data_(std::move(text)) {}
  Value(std::string_view text) : data_(std::string(text)) {}
  Value(Callback callback) : data_(std::move(callback)) {}
  Value(List list) : data_(std::move(list)) {}
  template <class T>
    requires std::is_base_of_v<Thing, T>
  Value(T* thing) : data_(Ref<Thing>(thing)) {}
  template <class T>
  Value(const Ref<T>& thing) : data_(Ref<Thing>(thing.Get())) {}
  template <class T>  // a const one, such as a row of a table, is taken out by As<const T>
  Value(const Ptr<T>& record) : data_(Record{std::const_pointer_cast<std::remove_const_t<T>>(record), typeid(T)}) {}

  /// Nothing given, or a reference whose target is gone, or an empty record.
  bool IsNone() const;
  bool IsFlag() const { return std::holds_alternative<bool>(data_); }
  bool IsNumber() const { return std::holds_alternative<std::int64_t>(data_) || std::holds_alternative<double>(data_); }
  bool IsText() const { return std::holds_alternative<std::string>(data_); }
  bool IsCallback() const { return std::holds_alternative<Callback>(data_); }
  bool IsList() const { return std::holds_alternative<List>(data_); }
  bool IsThing() const { return std::holds_alternative<Ref<Thing>>(data_); }
  template <class T>
  bool Is() const {  // a record of exactly this type
    const Record* record = std::get_if<Record>(&data_);
    return record && record->type == typeid(T) && record->pointer;
  }

  bool Flag(bool otherwise = false) const;
  std::int32_t Int(std::int32_t otherwise = 0) const;
  std::int64_t Int64(std::int64_t otherwise = 0) const;
  float Float(float otherwise = 0) const;
  double Double(double otherwise = 0) const;
  template <class E>
    requires std::is_enum_v<E>
  E Enum(E otherwise = E{}) const {
    return static_cast<E>(Int64(static_cast<std::int64_t>(otherwise)));
  }
  const std::string& Text() const;
  const List& Items() const;
  void operator()(const Value& argument = {}) const;  // runs the callback; none does nothing

  /// The record, or empty when this is none or another type.
  template <class T>
  Ptr<T> As() const {
    const Record* record = std::get_if<Record>(&data_);
    if (record && record->type == typeid(T)) return Ptr<T>(std::static_pointer_cast<T>(record->pointer));
    if (!IsNone()) LogWrongKind(typeid(T).name());
    return {};
  }
  /// The object or component, or null when this is none, gone or another type.
  template <class T>
  T* To() const {
    const Ref<Thing>* ref = std::get_if<Ref<Thing>>(&data_);
    T* thing = ref ? dynamic_cast<T*>(ref->Get()) : nullptr;
    if (!thing && !IsNone()) LogWrongKind(typeid(T).name());
    return thing;
  }

  /// The same with each contained thing replaced, for copies of what refers to parts of a template.
  Value Remapped(const std::function<Thing*(Thing*)>& remap) const;

  std::string Print() const;  // for logs and test messages

 private:
  struct Record {
    std::shared_ptr<void> pointer;
    std::type_index type;
  };
  void LogWrongKind(const char* wanted) const;
  std::variant<std::monostate, bool, std::int64_t, double, std::string, Record, Ref<Thing>, Callback, List> data_;
};
