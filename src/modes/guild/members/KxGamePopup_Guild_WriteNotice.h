#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class InputField;
class Text;
struct GuildData;

/// Changes the notice of the guild that is its payload.
class KxGamePopup_Guild_WriteNotice : public RvController {
 public:
  void UpdateContentField();
  void OnOkButton();
  void OnCloseButton() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  Ref<InputField> m_GuildContent;
  Ref<Text> m_GuildContentLength;
  Ptr<GuildData> m_GuildData;
};
