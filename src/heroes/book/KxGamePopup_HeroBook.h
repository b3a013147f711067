#pragma once

#include <cstdint>
#include <functional>
#include <utility>

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "engine/objects/Routine.h"
#include "ui/lists/TabMenu.h"
#include "ui/lists/TabPageBase.h"
#include "ui/stack/RvController.h"

class Fields;
class TweenAlpha;

/// A page of the book. It tells when it has been shown, so that the blind in front of it can go.
class KxGamePopup_HeroBook_TabPageBase : public TabPageBase {
 public:
  void SetLoadedCallback(std::function<void()> callback) { SetCallback_OnEnable(std::move(callback)); }  // uncalled
  void OnEnable() override {
    isItemUpdate = true;
    if (callback_OnEnable) callback_OnEnable();
  }
};

/// Every hero there is and which of them the player has had. A screen, in spite of its name; it opens on
/// Selection::selectHeroBookTab.
class KxGamePopup_HeroBook : public RvController {
 public:
  static constexpr std::int32_t questTab = 1;

  void OnCreate() override;
  void OnEnable() override;
  void OnSet(const Value& data) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void SetBookTab();
  void SetBlind();
  Routine FadeOutBlind();
  void OnCancelButton() { CloseThis(); }

  TabMenu listTabMenu;
  Ref<TweenAlpha> m_TweenAlpha;
  bool isTabCheckTutorial = true, isTurningByRequest = false;
};
