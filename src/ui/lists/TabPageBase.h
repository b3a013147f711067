#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>

#include "engine/objects/Component.h"

/// A page of a larger screen that has tabs (TabMenu.h). The screen sends it events by name.
class TabPageBase : public Component {
 public:
  std::int32_t tabPageType = -1;
  bool isItemUpdate = false;  // what it shows has changed: it is drawn anew in its next frame
  virtual void DrawItem() {}
  /// Pages call it when they are shown.
  void SetCallback_OnEnable(std::function<void()> callback) { callback_OnEnable = std::move(callback); }
  virtual std::int32_t SetPage_Event(const std::string& /*enentType*/, std::int32_t /*eventNo*/) { return 0; }

  void OnFrame() override {
    if (std::exchange(isItemUpdate, false)) DrawItem();
  }

 protected:
  std::function<void()> callback_OnEnable;
};
