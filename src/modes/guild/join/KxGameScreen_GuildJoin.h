#pragma once

#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

/// Where a player without a guild founds one or goes looking for one.
class KxGameScreen_GuildJoin : public RvController {
 public:
  void OnButtonGuildCreate();
  void OnButtonGuildJoin();
  void OnClick_ButtonDefense();

  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  Ref<Object> sJointRequestIndicate, defenderButton;
};
