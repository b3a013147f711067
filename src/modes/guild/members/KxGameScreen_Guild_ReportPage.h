#pragma once

#include "engine/base/Thing.h"
#include "ui/lists/TabPageBase.h"

class Button;
class GuildReportList;
class InputField;
class Text;

/// A page with a list of the guild's players. Its layout has those of the other widgets that it needs.
class KxGameScreen_Guild_ReportPage : public TabPageBase {
 public:
  void UpdateReportPage() { isItemUpdate = true; }
  void OnClickInviteFind();
  void OnClickGuildMaster();
  void OnClickGuildOption();
  void OnClickButtonAllCancelHandler();

  void DrawItem() override;
  void OnCreate() override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  Ref<GuildReportList> guildReportList;
  Ref<InputField> uiFrind_InputField;
  Ref<Text> uiGuild_Count;
  Ref<Button> uiButton_GuildMaster, uiButton_GuildOption, uiButtonAllCancel;
};
