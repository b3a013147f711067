#pragma once

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/lists/TabMenu.h"
#include "ui/stack/RvController.h"

class UIBlind;

/// The search for a guild to join.
class KxGameScreen_Guild_Enlist : public RvController {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  void ShowInvitations();
  /// Only while it is shown: a manager who accepts somebody gets the same event.
  void HandleManagerCheckEventGuild(UtilEventManager::Packet packet, const Value::List&);

  TabMenu listTabMenu;
  Ref<Object> sJointRequestIndicate;
  Ref<UIBlind> m_uiBlind;
};
