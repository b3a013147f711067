#pragma once

#include "engine/base/Thing.h"
#include "ui/lists/TabPageBase.h"

class GuildItemList;
class InputField;

/// A page with a list of guilds, and on some the means to search.
class KxGameScreen_Guild_EnlistPage : public TabPageBase {
 public:
  void OnClickButtonFindHandler();
  void OnClickButtonRefreshHandler();
  void OnClickButtonFilterHandler();

  void DrawItem() override;
  void OnCreate() override;
  void OnEnable() override { isItemUpdate = true; }
  void Describe(Fields& f) override;

 private:
  Ref<GuildItemList> guildItemList;
  Ref<InputField> uiFrind_InputField;
};
