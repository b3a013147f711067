#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"

class Component;

/// Reads what a screen is opened with: one value, or a list as far as it reaches. The first value of a wrong kind is
/// logged and ends the reading.
///
///   PayloadReader(this, data)(m_nStageIndex)(m_nRID);
class PayloadReader {
 public:
  PayloadReader(const Component* screen, const Value& data);

  PayloadReader& operator()(std::int32_t& number);
  PayloadReader& operator()(bool& flag);
  PayloadReader& operator()(std::string& text);
  PayloadReader& operator()(Value& callback);  // none is none
  template <class T>
  PayloadReader& operator()(Ptr<T>& record) {
    if (const Value* value = Next([](const Value& v) { return v.IsNone() || v.Is<T>(); })) record = value->As<T>();
    return *this;
  }
  /// The same for a record that can't be left out: none is a value of a wrong kind.
  template <class T>
  PayloadReader& Needs(Ptr<T>& record) {
    if (const Value* value = Next([](const Value& v) { return v.Is<T>(); })) record = value->As<T>();
    return *this;
  }
  template <class T>
  PayloadReader& operator()(Ref<T>& thing) {
    if (const Value* value = Next([](const Value& v) { return v.IsNone() || v.IsThing(); })) thing = value->To<T>();
    return *this;
  }

 private:
  const Value* Next(bool (*fits)(const Value&));

  const Component* screen_;
  Value::List values_;
  std::size_t next_ = 0;
};
