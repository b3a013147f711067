/*
 * Declares the form for founding a guild or editing the player's own, which works on a private
 * record until the player confirms.
 */
#pragma once

#include <cstdint>

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class DropDownList;
class Image;
class InputField;
class Text;
struct GuildData;

/// Founds a guild (payload 0), or changes the settings of the player's own (any other number).
class KxGamePopup_Guild_Create : public RvController {
 public:
  void UpdateContentField();
  void OnButtonSelectIcon();
  void OnButtonOk();
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void OnCreate() override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  bool IsFounding() const;
  void DrawUI();
  void ShowEmblem();
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult, const Value::List&);

  Ref<InputField> m_nGuildNameInputField, m_nGuildDescInputField;
  // m_nOptionGuildNameText takes the place of the name field while an existing guild is changed,
  // since its name can't be edited here.
  Ref<Text> titleText, m_nGuildNameLength, m_nGuildDescLength, m_nOptionGuildNameText, CreatePrice;
  Ref<DropDownList> dropDownList;
  Ref<Image> GuildMarkImage;
  // Exactly one of the two is active after DrawUI, depending on IsFounding.
  Ref<Object> CreateButton, ChangeButton;
  std::int32_t m_nCreateGuildType = 0;
  // Null until OnSet; the drop-down's handler and OnButtonOk dereference it.
  Ptr<GuildData> m_CreateGuildData;  // as edited
};
