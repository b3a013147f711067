#pragma once

#include <string>

#include "engine/objects/Component.h"
#include "engine/objects/Object.h"

/// What stands above all screens and outlives them: notices, waiters, tooltips. There is one of each. It is made from
/// the layout of its class when it is first needed, below the layer of GameUI_Notice that OverlayList tells.
///
///   class UIWaiter : public Overlay<UIWaiter> { … };
///   void UIWaiter::OnCreate() {
///     if (Claim()) …
///   }
template <class T, class Base = Component>
class Overlay : public Base {
 public:
  /// Made when missing; none only without its layout and while the application is shutting down.
  static T* Instance();
  /// The one that is there, for those who only hide or ask.
  static T* Existing() { return one_; }

 protected:
  /// This is the one now; a second one removes itself and gets false.
  bool Claim() {
    if (one_ && one_ != static_cast<T*>(this)) {
      Object::Destroy(this->object);
      return false;
    }
    one_ = static_cast<T*>(this);
    if (!this->object->Parent()) this->object->KeepAcrossLoads();
    return true;
  }

 private:
  static inline Ref<T> one_;
};

namespace OverlayList {
/// The notice overlay with all that it makes at its start.
void Bind();
/// From the layout of that name, on its layer, in the language's font. Null without one.
Object* Make(const std::string& name);
}  // namespace OverlayList

template <class T, class Base>
T* Overlay<T, Base>::Instance() {
  if (!one_) OverlayList::Bind();
  if (!one_) one_ = FindInScenes<T>(Search::All);
  if (!one_)
    if (Object* made = OverlayList::Make(ComponentType::Find(typeid(T))->name)) one_ = made->Find<T>();
  return one_;
}
