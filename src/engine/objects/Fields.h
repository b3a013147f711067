#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Describe.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/base/Value.h"
#include "engine/objects/Object.h"

class Curve;

enum class FieldKind : std::uint8_t {
  Flag,
  Whole,
  Decimal,
  Text,
  Vec2,
  Vec3,
  Color,
  Curve,
  Object,
  Component,
  Asset,
  Record,
  List,
  Event
};

/// How to read and write a described field without knowing its type.
struct FieldType {
  FieldKind kind;
  std::uint8_t size = 0;  // of Whole and Decimal, in bytes
  bool isSigned = false;
  void (*copy)(void* to, const void* from) = nullptr;
  // Object, Component, Asset
  Thing* (*get)(const void* field) = nullptr;
  bool (*set)(void* field, Thing* target) = nullptr;  // false: the target is no such thing
  Thing* (*findOn)(const Object* object) = nullptr;   // the fitting component (or the object itself)
  const std::type_info* thingType = nullptr;
  // List
  const FieldType* item = nullptr;
  std::size_t (*count)(const void* list) = nullptr;
  void (*resize)(void* list, std::size_t count) = nullptr;
  void* (*at)(void* list, std::size_t index) = nullptr;
  // Record: a struct with a Describe of its own
  void (*describe)(void* record, Fields& fields) = nullptr;
  // Event: the wiring of a layout, by operation name and with an optional fixed argument
  void (*wire)(void* event, Component* target, std::string operation, Value argument) = nullptr;
  void (*copyWires)(void* to, const void* from, const std::function<Thing*(Thing*)>& remap) = nullptr;
};

/// An operation that can be called by name, with none or one argument.
struct Operation {
  std::function<void(Component&, const Value&)> run;
};

template <class T>
const FieldType& FieldTypeOf();

/// Visits the settings and operations of a component or record:
///
///   void KxGamePopup_Review::Describe(Fields& f) {
///     RvController::Describe(f);
///     FIELDS(f, m_TitleText, m_Stars, nDelay);
///     CALLS(f, OnButton_Send);
///     f("sprite", sprite_);  // one that layouts know by another name
///   }
class Fields {
 public:
  virtual ~Fields() = default;

  template <class T>
  Fields& operator()(const char* name, T& member) {
    Visit(name, &member, FieldTypeOf<T>());
    return *this;
  }
  /// A reference that a layout may leave out: its staying empty is no problem.
  template <class T>
  Fields& optional(const char* name, T& member) {
    isOptional_ = true;
    Visit(name, &member, FieldTypeOf<T>());
    isOptional_ = false;
    return *this;
  }
  template <class Class, class Result, class... Args>
    requires(sizeof...(Args) <= 1)
  Fields& call(const char* name, Result (Class::*method)(Args...)) {
    VisitCall(name, {[method](Component& self, const Value& argument) {
                Class& target = dynamic_cast<Class&>(self);
                if constexpr (std::is_same_v<Result, Routine>)
                  self.Start((target.*method)(Take<std::remove_cvref_t<Args>>(argument)...));
                else
                  (target.*method)(Take<std::remove_cvref_t<Args>>(argument)...);
              }});
    return *this;
  }

 protected:
  virtual void Visit(const char* name, void* member, const FieldType& type) = 0;
  virtual void VisitCall(const char* /*name*/, const Operation& /*operation*/) {}
  bool IsOptional() const { return isOptional_; }  // the field being visited

 private:
  bool isOptional_ = false;
  template <class A>
  static A Take(const Value& v) {
    if constexpr (std::is_same_v<A, Value>)
      return v;
    else if constexpr (std::is_same_v<A, bool>)
      return v.Flag();
    else if constexpr (std::is_enum_v<A>)
      return v.Enum<A>();
    else if constexpr (std::is_integral_v<A>)
      return static_cast<A>(v.Int64());
    else if constexpr (std::is_floating_point_v<A>)
      return static_cast<A>(v.Double());
    else if constexpr (std::is_same_v<A, std::string>)
      return v.Text();
    else if constexpr (std::is_pointer_v<A>)
      return v.To<std::remove_pointer_t<A>>();
    else
      return A(v.To<std::remove_pointer_t<decltype(std::declval<A>().Get())>>());
  }
};

/// Members by their own names.
#define FIELDS(f, ...) DESCRIBE_EACH(DESCRIBE_FIELD, f, __VA_ARGS__)
#define OPTIONAL_FIELDS(f, ...) DESCRIBE_EACH(DESCRIBE_OPTIONAL, f, __VA_ARGS__)
#define CALLS(f, ...) DESCRIBE_EACH(DESCRIBE_CALL, f, __VA_ARGS__)

#define DESCRIBE_OPTIONAL(name) .optional(#name, name)
#define DESCRIBE_CALL(name) .call(#name, &std::remove_pointer_t<decltype(this)>::name)

/// What is done with the described fields of one component or record.
/// Copies the described fields. References, also those in records, lists and the layout's wiring, go through `remap`.
void CopyFields(Component& from, Component& to, const std::function<Thing*(Thing*)>& remap);
/// Writes a field from the text of a layout or a tool; false when the text does not fit the type. Flags are true or
/// false; vectors "1,2"; colours "#rrggbb", "#rrggbbaa" or a name; lists have commas between their items, or semicolons
/// when there is one. References, records and events have no text.
bool SetFieldFromText(const FieldType& type, void* member, std::string_view text);
std::string FieldToText(const FieldType& type, const void* member);
/// Finds an operation of a component; empty `run` when there is none.
Operation FindOperation(Component& component, std::string_view name);

// --- The types a field may have

namespace FieldTypes {
template <class T>
void Copy(void* to, const void* from) {
  *static_cast<T*>(to) = *static_cast<const T*>(from);
}

template <class T>
struct Make {  // a nested record
  static FieldType Type() {
    static_assert(requires(T& t, Fields& f) { t.Describe(f); }, "a described record needs void Describe(Fields&)");
    FieldType t{FieldKind::Record};
    t.copy = Copy<T>;
    t.describe = [](void* record, Fields& f) { static_cast<T*>(record)->Describe(f); };
    return t;
  }
};
template <class T>
  requires(std::is_arithmetic_v<T> || std::is_enum_v<T>)
struct Make<T> {
  static FieldType Type() {
    FieldType t{std::is_same_v<T, bool>       ? FieldKind::Flag
                : std::is_floating_point_v<T> ? FieldKind::Decimal
                                              : FieldKind::Whole};
    t.size = sizeof(T);
    if constexpr (std::is_enum_v<T>)
      t.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
    else
      t.isSigned = std::is_signed_v<T>;
    t.copy = Copy<T>;
    return t;
  }
};
template <class T, FieldKind kind>
struct Plain {
  static FieldType Type() {
    FieldType t{kind};
    t.copy = Copy<T>;
    return t;
  }
};
template <>
struct Make<std::string> : Plain<std::string, FieldKind::Text> {};
template <>
struct Make<Vec2> : Plain<Vec2, FieldKind::Vec2> {};
template <>
struct Make<Vec3> : Plain<Vec3, FieldKind::Vec3> {};
template <>
struct Make<Color> : Plain<Color, FieldKind::Color> {};
template <>
struct Make<Curve> : Plain<Curve, FieldKind::Curve> {};
template <class T>
struct Make<Ref<T>> {
  static FieldType Type() {
    constexpr bool isObject = std::is_same_v<T, Object>, isComponent = std::is_base_of_v<Component, T>;
    FieldType t{isObject ? FieldKind::Object : isComponent ? FieldKind::Component : FieldKind::Asset};
    t.copy = Copy<Ref<T>>;
    t.thingType = &typeid(T);
    t.get = [](const void* field) -> Thing* { return static_cast<const Ref<T>*>(field)->Get(); };
    t.set = [](void* field, Thing* target) {
      T* fitting = dynamic_cast<T*>(target);
      *static_cast<Ref<T>*>(field) = fitting;
      return fitting != nullptr || target == nullptr;
    };
    if constexpr (isObject) t.findOn = [](const Object* o) -> Thing* { return const_cast<Object*>(o); };
    if constexpr (isComponent) t.findOn = [](const Object* o) -> Thing* { return o->Get<T>(); };
    return t;
  }
};
template <class T>
struct Make<std::vector<T>> {
  static_assert(!std::is_same_v<T, bool>, "describe a list of flags as std::vector<char>");
  static FieldType Type() {
    using List = std::vector<T>;
    FieldType t{FieldKind::List};
    t.copy = Copy<List>;
    t.item = &FieldTypeOf<T>();
    t.count = [](const void* list) { return static_cast<const List*>(list)->size(); };
    t.resize = [](void* list, std::size_t count) { static_cast<List*>(list)->resize(count); };
    t.at = [](void* list, std::size_t index) -> void* { return &(*static_cast<List*>(list))[index]; };
    return t;
  }
};
template <class... Args>
struct Make<Event<Args...>> {
  static FieldType Type() {
    FieldType t{FieldKind::Event};
    t.wire = [](void* event, Component* target, std::string operation, Value argument) {
      static_cast<Event<Args...>*>(event)->AddFromLayout(target, std::move(operation), std::move(argument));
    };
    t.copyWires = [](void* to, const void* from, const std::function<Thing*(Thing*)>& remap) {
      static_cast<Event<Args...>*>(to)->CopyFromLayout(*static_cast<const Event<Args...>*>(from), remap);
    };
    return t;
  }
};
}  // namespace FieldTypes

template <class T>
const FieldType& FieldTypeOf() {
  static const FieldType type = FieldTypes::Make<T>::Type();
  return type;
}
