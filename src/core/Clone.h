#pragma once

#include <map>
#include <stdexcept>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"

/// Copies shared records with all that they refer to: what was shared in the source is shared in the copy, circles
/// included. A record names the members that refer to others; its plain values, texts and lists copy by themselves:
///
///   void CloneParts(Cloner& clone) { clone(weapon, runes, owner); }
///
/// All of it is uncalled: what the game copies are records of the server, and net/wire/Record.h copies those.
class Cloner {
 public:
  template <class T>
  Ptr<T> Process(const Ptr<T>& from) {
    static_assert(!std::is_polymorphic_v<T>, "the copy would lose what a derived record adds");
    if (!from) return {};
    const auto key = std::make_pair(static_cast<const void*>(from.get()), std::type_index(typeid(T)));
    if (const auto known = circular_.find(key); known != circular_.end())
      return Ptr<T>(std::static_pointer_cast<T>(known->second));
    Ptr<T> copy = Make<T>(*from);
    circular_.emplace(key, copy);
    Part(*copy);
    return copy;
  }
  template <class... Members>
  void operator()(Members&... members) {
    (Part(members), ...);
  }

 private:
  template <class T>
  void Part(Ptr<T>& member) {
    member = Process(member);
  }
  template <class T>
  void Part(std::vector<T>& items) {
    for (T& item : items) Part(item);
  }
  template <class Key, class T>
  void Part(OrderedMap<Key, T>& items) {
    for (auto& [key, item] : items) Part(item);
  }
  template <class T>
  void Part(T& value) {
    if constexpr (requires { value.CloneParts(*this); }) value.CloneParts(*this);
  }
  std::map<std::pair<const void*, std::type_index>, std::shared_ptr<void>> circular_;
};

namespace UtilFunction {
template <class T>
Ptr<T> FieldDeepClone(const Ptr<T>& obj) {
  if (!obj) throw std::invalid_argument("Object cannot be null.");
  return Cloner().Process(obj);
}
template <class T>
T FieldDeepClone(const T& obj) {
  T copy = obj;
  Cloner clone;
  clone(copy);
  return copy;
}
}  // namespace UtilFunction
