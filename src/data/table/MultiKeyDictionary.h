#pragma once

#include <stdexcept>
#include <vector>

#include "engine/base/OrderedMap.h"

/// Values under two or three keys, where all values of one first key can be walked together, in order of insertion. The
/// inherited operations see the first level.
template <class... KeysAndValue>
class MultiKeyDictionary;

template <class K1, class K2, class V>
class MultiKeyDictionary<K1, K2, V> : public OrderedMap<K1, OrderedMap<K2, V>> {
 public:
  using Outer = OrderedMap<K1, OrderedMap<K2, V>>;
  using Inner = OrderedMap<K2, V>;
  using Outer::Find, Outer::Remove;

  template <class A, class B>
  V* Find(const A& key1, const B& key2) {
    Inner* inner = Outer::Find(key1);
    return inner ? inner->Find(key2) : nullptr;
  }
  template <class A, class B>
  const V* Find(const A& key1, const B& key2) const {
    const Inner* inner = Outer::Find(key1);
    return inner ? inner->Find(key2) : nullptr;
  }
  bool ContainsKey(const K1& key1, const K2& key2) const { return Find(key1, key2) != nullptr; }
  /// Throws when there is none.
  V& Get(const K1& key1, const K2& key2) {
    V* value = Find(key1, key2);
    if (!value) throw std::out_of_range("no value under this pair of keys");
    return *value;
  }
  /// Replaces a value that is there.
  void Add(const K1& key1, const K2& key2, V value) { (*this)[key1].Set(key2, std::move(value)); }
  void Remove(const K1& key1, const K2& key2) {
    Inner* inner = Outer::Find(key1);
    if (inner && inner->Remove(key2) && inner->Empty()) Outer::Remove(key1);
  }
  /// What stands under the first key; nothing when it is absent.
  template <class A>
  const Inner& GetResEnumerator(const A& key1) const {
    static const Inner nothing;
    const Inner* inner = Outer::Find(key1);
    return inner ? *inner : nothing;
  }
  std::vector<V> Values() const {
    std::vector<V> values;
    for (const auto& [key1, inner] : *this)
      for (const auto& [key2, value] : inner) values.push_back(value);
    return values;
  }
};

template <class K1, class K2, class K3, class V>
class MultiKeyDictionary<K1, K2, K3, V> : public OrderedMap<K1, MultiKeyDictionary<K2, K3, V>> {
 public:
  using Outer = OrderedMap<K1, MultiKeyDictionary<K2, K3, V>>;

  bool ContainsKey(const K1& key1, const K2& key2, const K3& key3) const {
    const auto* inner = Outer::Find(key1);
    return inner && inner->ContainsKey(key2, key3);
  }
  /// A fresh value when the first key is absent; throws when one of the others is.
  V Get(const K1& key1, const K2& key2, const K3& key3) {
    auto* inner = Outer::Find(key1);
    return inner ? inner->Get(key2, key3) : V{};
  }
  void Add(const K1& key1, const K2& key2, const K3& key3, V value) { (*this)[key1].Add(key2, key3, std::move(value)); }
  const OrderedMap<K3, V>& GetResEnumerator(const K1& key1, const K2& key2) const {
    static const MultiKeyDictionary<K2, K3, V> nothing;
    const auto* inner = Outer::Find(key1);
    return (inner ? *inner : nothing).GetResEnumerator(key2);
  }
};
