#pragma once

#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

class Thing;

/// Tells the references of a thing that it is gone. Lives as long as the thing or any reference to it.
struct ThingLife {
  Thing* thing;
  std::uint32_t refs;  // the thing itself counts as one
};

/// Everything a Ref can point at: objects, components, assets. Main thread only.
class Thing {
 public:
  Thing() : life_(new ThingLife{this, 1}) {}
  Thing(const Thing&) = delete;
  Thing& operator=(const Thing&) = delete;
  virtual ~Thing() {
    life_->thing = nullptr;
    if (--life_->refs == 0) delete life_;
  }

  /// How many references point here. An asset without any is free to be released.
  std::uint32_t RefCount() const { return life_->refs - 1; }
  /// False once the thing is destroyed: all its references read as empty, though its memory lives to the frame's end.
  bool Exists() const { return life_->thing != nullptr; }

 protected:
  void Vanish() { life_->thing = nullptr; }

 private:
  template <class T>
  friend class Ref;
  ThingLife* const life_;
};

/// Thrown when an empty Ref, an absent instance or an empty record pointer is used. Ends one hook, not the game.
class EmptyRef : public std::runtime_error {
 public:
  explicit EmptyRef(const char* type);
};

[[noreturn]] void ThrowEmptyRef(const char* type);
/// The name of a class as it stands in the source, from what typeid tells.
std::string ReadableType(const char* type);

/// The only way to keep an object, component or asset. Reads as empty once the target is destroyed.
/// The header that holds a Ref needs only the forward declaration of T.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* thing) : life_(thing ? static_cast<Thing*>(thing)->life_ : nullptr), target_(thing) { Hold(); }
  Ref(const Ref& other) : life_(other.life_), target_(other.target_) { Hold(); }
  Ref(Ref&& other) noexcept : life_(std::exchange(other.life_, nullptr)), target_(other.target_) {}
  template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
  Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
  ~Ref() { Reset(); }

  Ref& operator=(const Ref& other) {
    Ref copy(other);
    return *this = std::move(copy);
  }
  Ref& operator=(Ref&& other) noexcept {
    std::swap(life_, other.life_);
    std::swap(target_, other.target_);
    return *this;
  }

  /// The target, or null when there is none or it was destroyed.
  T* Get() const { return life_ && life_->thing ? target_ : nullptr; }
  T* operator->() const { return Must(); }
  T& operator*() const { return *Must(); }
  operator T*() const { return Get(); }
  explicit operator bool() const { return life_ && life_->thing; }
  void Reset() {
    if (life_ && --life_->refs == 0) delete life_;
    life_ = nullptr;
  }

  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  template <class U>  // a template, so that no other conversion fits better
    requires std::is_convertible_v<U*, const T*>
  friend bool operator==(const Ref& a, U* b) {
    return a.Get() == b;
  }
  friend bool operator==(const Ref& a, std::nullptr_t) { return a.Get() == nullptr; }

 private:
  void Hold() const {
    if (life_) ++life_->refs;
  }
  T* Must() const {
    if (!life_ || !life_->thing) ThrowEmptyRef(typeid(T).name());
    return target_;
  }

  ThingLife* life_ = nullptr;
  T* target_ = nullptr;
};
