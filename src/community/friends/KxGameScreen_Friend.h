#pragma once

#include "core/UtilEventManager.h"
#include "ui/lists/TabMenu.h"
#include "ui/stack/RvController.h"

class Image;
class UIBlind;

/// Friends, requests of both sides, and the search for more. Selection::selectFriendTab chooses the tab it opens on.
class KxGameScreen_Friend : public RvController {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void HandleEventManagerCheckFriendUpdate(std::int32_t, UtilEventManager::ListParams) { ShowDots(); }
  void ShowDots();

  TabMenu listTabMenu;
  Ref<Image> InvateIndicator, SendFriendPointIndicator;
  Ref<UIBlind> m_uiBlind;
};
