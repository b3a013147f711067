/*
 * Declares the popup that takes the limits for a search among guilds.
 */
#pragma once

#include "core/UtilEventManager.h"
#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class DropDownList;
class InputField;

/// Narrows the guilds that are recommended. It stays until they have come.
class KxGamePopup_Guild_Search_Filter : public RvController {
 public:
  void UpdateContentField();
  void OnButtonOk();
  void OnButtonClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void OnEnable() override;
  void Describe(Fields& f) override;

 private:
  // The packet isn't looked at, so any guild event closes the popup, not just an answer to this
  // search.
  void HandleManagerCheckEventGuild(UtilEventManager::Packet, const Value::List&) { CloseThis(); }

  Ref<InputField> m_nGuildLevelInputField, m_nGuildMemberCountInputField;
  Ref<DropDownList> dropDownList;
};
