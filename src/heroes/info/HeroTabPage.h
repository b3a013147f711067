#pragma once

#include <cstdint>

#include "core/UtilEventManager.h"
#include "engine/base/Value.h"
#include "ui/lists/TabPageBase.h"

/// A tab of the hero's page. It is drawn when it is shown, and when a hero or the inventory has changed.
class HeroTabPage : public TabPageBase {
 public:
  void OnEnable() override {
    isItemUpdate = true;
    for (auto* changed : {&UtilEventManager::checkHeroReached, &UtilEventManager::checkInvenUpdate})
      changed->Add(this, [this](std::int32_t, const Value::List&) { isItemUpdate = true; });
  }
  void OnDisable() override {
    UtilEventManager::checkHeroReached.RemoveOf(this);
    UtilEventManager::checkInvenUpdate.RemoveOf(this);
  }
};
