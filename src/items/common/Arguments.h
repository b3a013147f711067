#pragma once

#include <cstdint>
#include <string>

#include "data/table/DesignTable.h"
#include "engine/base/Value.h"

class Component;
struct InventoryData;

/// What a popup is opened with: a list, or its first value alone. What is missing reads as none; what is of another
/// kind too, after an error in the log.
class Arguments {
 public:
  Arguments(const Component* popup, const Value& data);

  std::size_t Count() const { return values_.size(); }
  const Value& operator[](std::size_t place) const;

  std::int32_t Int(std::size_t place, std::int32_t otherwise = 0) const;
  bool Flag(std::size_t place, bool otherwise = false) const;
  std::string String(std::size_t place, const std::string& otherwise = {}) const;
  /// An entry of the inventory, or a card's model of one.
  Ptr<InventoryData> Item(std::size_t place) const;

  template <class T>
  Ptr<T> Record(std::size_t place) const {
    return Fits(place, (*this)[place].Is<T>()) ? (*this)[place].As<T>() : nullptr;
  }
  template <class T>
  T* Part(std::size_t place) const {
    return Fits(place, (*this)[place].IsThing()) ? (*this)[place].To<T>() : nullptr;
  }

 private:
  bool Fits(std::size_t place, bool isOfKind) const;

  const Component* popup_;
  Value::List values_;
};
