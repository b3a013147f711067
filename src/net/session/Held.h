#pragma once

#include <cstdint>

#include "engine/base/Value.h"

/// A record that the session always has: made on first use, so that its type need not be known before.
namespace NetworkModule {
inline std::int32_t logins = 0;  // counted by the session

template <class T, bool isPerLogin, auto... args>
class Held {
 public:
  const Ptr<T>& Get() const {
    if (!record_ || (isPerLogin && login_ != logins)) {
      record_ = Make<T>(args...);
      login_ = logins;
    }
    return record_;
  }
  operator const Ptr<T>&() const { return Get(); }
  T* operator->() const { return Get().get(); }
  T& operator*() const { return *Get(); }
  Held& operator=(Ptr<T> record) {
    record_ = std::move(record);
    login_ = logins;
    return *this;
  }

 private:
  mutable Ptr<T> record_;
  mutable std::int32_t login_ = 0;
};
template <class T, auto... args>
using PerLogin = Held<T, true, args...>;  // a new one after each login
template <class T, auto... args>
using Kept = Held<T, false, args...>;  // stays until an answer fills it again
}  // namespace NetworkModule
