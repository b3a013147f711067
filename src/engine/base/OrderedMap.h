/*
 * Keeps the entries in a vector, in order of insertion, and a hash table from each key to its
 * place in that vector. Lookups go through the table and then into the vector, while iteration
 * reads the vector alone. Every change must keep the two in step: index_ holds i for a key exactly
 * when entries_[i] carries that key. Because the values sit in the vector, pointers, references
 * and iterators taken from here can dangle after an insertion or a removal.
 */
#pragma once

#include <algorithm>
#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

/// Texts are found by a view of them, without making a string.
template <class Key>
struct KeyHash : std::hash<Key> {};
// Stored strings and sought views are both hashed as views, so equal text gets an equal hash.
// Lookup by view needs is_transparent here together with std::equal_to<> in index_.
template <>
struct KeyHash<std::string> : std::hash<std::string_view> {
  using is_transparent = void;
};

/// A dictionary that is walked in order of insertion. Finding is constant, erasing linear.
template <class Key, class T, class Hash = KeyHash<Key>>
class OrderedMap {
 public:
  using Entry = std::pair<Key, T>;
  using iterator = typename std::vector<Entry>::iterator;
  using const_iterator = typename std::vector<Entry>::const_iterator;

  T* Find(const Key& key) { return FindAny(key); }
  // FindAny writes nothing, so the cast merely lets one search serve both forms; the result is
  // const again.
  const T* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->FindAny(key); }
  bool Has(const Key& key) const { return index_.contains(key); }
  template <class View>
    requires(!std::is_same_v<View, Key> && std::is_convertible_v<const View&, std::string_view> &&
             requires { typename Hash::is_transparent; })
  T* Find(const View& key) {
    return FindAny(std::string_view(key));
  }
  template <class View>
    requires(!std::is_same_v<View, Key> && std::is_convertible_v<const View&, std::string_view> &&
             requires { typename Hash::is_transparent; })
  const T* Find(const View& key) const {
    return const_cast<OrderedMap*>(this)->FindAny(std::string_view(key));
  }
  /// The value, made when missing.
  T& operator[](const Key& key) {
    // The size before the append is the place the new entry will get: with three entries, a new
    // key is indexed as 3 and then becomes entries_[3].
    auto [at, isNew] = index_.try_emplace(key, entries_.size());
    if (isNew) entries_.emplace_back(key, T{});
    return entries_[at->second].second;
  }
  /// False when the key is there already; the old value stays.
  bool Add(const Key& key, T value) {
    if (!index_.try_emplace(key, entries_.size()).second) return false;
    entries_.emplace_back(key, std::move(value));
    return true;
  }
  void Set(const Key& key, T value) { (*this)[key] = std::move(value); }
  bool Remove(const Key& key) {
    auto at = index_.find(key);
    if (at == index_.end()) return false;
    const std::size_t gap = at->second;
    index_.erase(at);
    entries_.erase(entries_.begin() + static_cast<std::ptrdiff_t>(gap));
    // Everything behind the gap moved down by one, so its places are written anew. Removing B from
    // A B C D turns C from 2 to 1 and D from 3 to 2.
    for (std::size_t i = gap; i < entries_.size(); ++i) index_[entries_[i].first] = i;
    return true;
  }
  void Clear() {
    entries_.clear();
    index_.clear();
  }
  int Count() const { return static_cast<int>(entries_.size()); }
  bool Empty() const { return entries_.empty(); }
  // A position outside the entries throws std::out_of_range; a negative one becomes a huge size
  // and throws too. The key of the entry must not be changed, since index_ would still hold the
  // old one.
  Entry& At(int position) { return entries_.at(static_cast<std::size_t>(position)); }
  const Entry& At(int position) const { return entries_.at(static_cast<std::size_t>(position)); }
  iterator begin() { return entries_.begin(); }
  iterator end() { return entries_.end(); }
  const_iterator begin() const { return entries_.begin(); }
  const_iterator end() const { return entries_.end(); }

 private:
  template <class K>
  T* FindAny(const K& key) {
    auto at = index_.find(key);
    return at == index_.end() ? nullptr : &entries_[at->second].second;
  }
  std::vector<Entry> entries_;
  std::unordered_map<Key, std::size_t, Hash, std::equal_to<>> index_;
};
