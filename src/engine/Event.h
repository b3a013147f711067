#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/Thing.h"

class Component;

/// Writes an exception that left a listener to the log, so that the other listeners still run.
void LogListenerFault();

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
  /// For the layout loader. `bind` makes the listener of a target; a copy of the widget is bound to its own target.
  using Remap = std::function<Thing*(Thing*)>;  // of a part of the template to the copy's own part
  using Bind = std::function<Call(Thing* target, const Remap& remap)>;
  Token AddFromLayout(Thing* target, Bind bind) {
    const Token token = Insert(target, bind(target, [](Thing* part) { return part; }), true);
    entries_.back().bind = std::make_shared<Bind>(std::move(bind));
    return token;
  }
  void CopyFromLayout(const Event& other, const Remap& remap) {
    for (const Entry& e : other.entries_) {
      Thing* target = e.layout ? e.owner.Get() : nullptr;
      if (!target) continue;
      target = remap(target);
      Insert(target, (*e.bind)(target, remap), true);
      entries_.back().bind = e.bind;
    }
  }

  void Remove(Token token) {
    std::erase_if(entries_, [&](const Entry& e) { return e.token == token; });
  }
  void RemoveOf(const Thing* owner) {
    std::erase_if(entries_, [&](const Entry& e) { return !e.layout && e.owned && e.owner == owner; });
  }
  void RemoveAll() {
    std::erase_if(entries_, [](const Entry& e) { return !e.layout; });
  }
  int LayoutCount() const {
    int count = 0;
    for (const Entry& e : entries_) count += e.layout;
    return count;
  }
  bool Empty() const { return entries_.empty(); }

  void operator()(Args... args) const {
    if (entries_.empty()) return;
    const std::vector<Entry> now = entries_;
    for (int layout = 1; layout >= 0; --layout) {
      for (const Entry& e : now) {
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
  struct Entry {
    Token token;
    bool layout, owned;
    Ref<Thing> owner;
    Call call;
    std::shared_ptr<Bind> bind;  // of the layout's listeners
  };
  Token Insert(Thing* owner, Call call, bool layout) {
    entries_.push_back({++last_, layout, owner != nullptr, owner, std::move(call), nullptr});
    return last_;
  }
  std::vector<Entry> entries_;
  Token last_ = 0;
};
