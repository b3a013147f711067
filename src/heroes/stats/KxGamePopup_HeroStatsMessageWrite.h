#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class Fields;
class InputField;
class Object;
class Text;
struct HeroStatsMessageData;

/// The player's one comment on a hero. The payload is its HeroStatsMessageData, without a serial when it is new.
class KxGamePopup_HeroStatsMessageWrite : public RvController {
 public:
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  bool IsChange() const;
  void DrawUI();
  void Send();
  void UpdateContentField();
  void OnOkButton();
  void OnCloseButton() { CloseThis(); }

  Ref<InputField> m_MailContent;
  Ref<Text> m_MailContentLength, ButtonText, LikeCountText, WarnningText;
  Ref<Object> LikePanel;
  Ptr<HeroStatsMessageData> m_MailData;
};
