#pragma once

#include <stdexcept>

#include "core/Upward.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Scenes.h"
#include "support/Harness.h"
#include "ui/stack/RvSceneManager.h"

/// The client with a screen stack and what finds pictures by name, and nothing else: for tests of single screens,
/// without servers.
///
///   ScreenHarness app;
///   auto& review = app.Popup<KxGamePopup_Review>(42);
///   app.Tap("KxGamePopup_Review/m_BtnSend");
class ScreenHarness : public Harness {
 public:
  explicit ScreenHarness(int width = 1138, int height = 640) : Harness(width, height) {
    Scenes::Create("ScreenHarness");
    Upward().LoadLanguage();  // of this data folder: another test may have spoken another one
    if (ComponentType::Find("ResManager")) Object::Copy(Assets::Load<Object>("ResManager"));  // pictures by name
    Object::Create("RvSceneManager")->Add<RvSceneManager>();
    Step();
  }

  RvSceneManager& Stack() const { return *RvSceneManager::Instance(); }

  /// Opens the layout named after its controller's class, with its payload; returns when it has come to rest.
  template <class T>
  T& Screen(Value data = {}) {
    Stack().Screen(NameOf<T>(), std::move(data));
    return Opened<T>();
  }
  template <class T>
  T& Popup(Value data = {}) {
    Stack().PopUp(NameOf<T>(), std::move(data));
    return Opened<T>();
  }
  /// Until no screen opens or closes any more and the back key acts again.
  void Rest() {
    if (!RunUntil([this] { return !Stack().m_IsBusy(); }, 20)) throw std::runtime_error("the screens do not rest");
    Run(0.6f);
  }

 private:
  template <class T>
  static const std::string& NameOf() {
    return ComponentType::Find(typeid(T))->name;
  }
  template <class T>
  T& Opened() {
    Rest();
    T* controller = dynamic_cast<T*>(Stack().GetController(NameOf<T>()));
    if (!controller || !Stack().IsSceneActive(NameOf<T>())) throw std::runtime_error(NameOf<T>() + " did not open");
    return *controller;
  }
};
