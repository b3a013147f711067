#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"

/// Writes an exception that left a listener to the log, so that the other listeners still run.
void LogListenerFault();
/// Runs what a layout has wired to a widget; an operation that does not exist gives a log line.
void CallFromLayout(Thing& component, const std::string& operation, const Value& argument);

/// What a widget tells others: `button->onClick.Add(this, [this] { Buy(); })`.
///
/// Two kinds of listeners: those the layout wired run first and survive RemoveAll; those added at run time run after
/// them in order. A listener ends with its owner. A call walks the list as it stood when it began, so handlers may add,
/// remove, rebuild and destroy, the event's own widget included.
template <class... Args>
class Event {
 public:
  using Call = std::function<void(Args...)>;
  using Token = std::uint32_t;

  Event() = default;
  Event(const Event&) = delete;  // copies of a widget start with fresh listeners
  Event& operator=(const Event&) = delete;

  template <class Owner>
  Token Add(Owner* owner, Call call) {
    return Insert(static_cast<Thing*>(owner), std::move(call), false);
  }
  template <class Owner, class Class>
  Token Add(Owner* owner, void (Class::*method)(Args...)) {
    return Insert(static_cast<Thing*>(owner), [owner, method](Args... args) { (owner->*method)(args...); }, false);
  }
  /// A listener that lives until it is removed, for code without an owner.
  Token Add(Call call) { return Insert(nullptr, std::move(call), false); }
  /// For the layout loader: a described operation of a component, with an argument of its own or the event's.
  Token AddFromLayout(Thing* target, std::string operation, Value argument) {
    const auto wire = std::make_shared<const Wire>(Wire{std::move(operation), std::move(argument)});
    const Token token = Insert(
        target,
        [target, wire](Args... args) {
          if (!wire->argument.IsNone())
            CallFromLayout(*target, wire->operation, wire->argument);
          else if constexpr (sizeof...(Args) == 1 && std::is_constructible_v<Value, Args...>)
            CallFromLayout(*target, wire->operation, Value(args...));
          else
            CallFromLayout(*target, wire->operation, {});
        },
        true);
    Own().back().wire = wire;
    return token;
  }
  /// For copies of a widget: the layout's listeners, on the parts that `remap` gives for those of the template.
  void CopyFromLayout(const Event& other, const std::function<Thing*(Thing*)>& remap) {
    const std::shared_ptr<Entries> theirs = other.entries_;
    if (!theirs) return;
    for (const Entry& e : *theirs)
      if (e.wire && e.owner) AddFromLayout(remap(e.owner), e.wire->operation, e.wire->argument.Remapped(remap));
  }

  void Remove(Token token) {
    RemoveIf([&](const Entry& e) { return e.token == token; });
  }
  void RemoveOf(const Thing* owner) {
    RemoveIf([&](const Entry& e) { return !e.layout && e.owned && e.owner == owner; });
  }
  void RemoveAll() {
    RemoveIf([](const Entry& e) { return !e.layout; });
  }
  int LayoutCount() const {
    int count = 0;
    if (entries_)
      for (const Entry& e : *entries_) count += e.layout;
    return count;
  }
  bool Empty() const { return !entries_ || entries_->empty(); }

  void operator()(Args... args) const {
    const std::shared_ptr<Entries> now = entries_;
    if (!now) return;
    for (int layout = 1; layout >= 0; --layout) {
      for (const Entry& e : *now) {
        if (e.layout != (layout == 1) || (e.owned && !e.owner)) continue;
        try {
          e.call(args...);
        } catch (...) {
          LogListenerFault();
        }
      }
    }
  }

 private:
  struct Wire {
    std::string operation;
    Value argument;
  };
  struct Entry {
    Token token;
    bool layout, owned;
    Ref<Thing> owner;
    Call call;
    std::shared_ptr<const Wire> wire;  // of the layout's listeners
  };
  using Entries = std::vector<Entry>;
  /// The list to change. A call under way keeps the one it has begun with.
  Entries& Own() {
    if (!entries_)
      entries_ = std::make_shared<Entries>();
    else if (entries_.use_count() > 1)
      entries_ = std::make_shared<Entries>(*entries_);
    return *entries_;
  }
  Token Insert(Thing* owner, Call call, bool layout) {
    Own().push_back({++last_, layout, owner != nullptr, owner, std::move(call), nullptr});
    return last_;
  }
  template <class Condition>
  void RemoveIf(Condition condition) {
    if (!Empty()) std::erase_if(Own(), condition);
  }
  std::shared_ptr<Entries> entries_;
  Token last_ = 0;
};
