#pragma once

#include "engine/base/Thing.h"
#include "engine/base/Value.h"
#include "ui/stack/RvController.h"

class Text;

/// All enemies have fallen. The payload is what that earns, as a text.
class KxGamePopup_GuildPVP_Crush : public RvController {
 public:
  void OnClickClose() { CloseThis(); }

  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

 private:
  Ref<Text> m_InfoText;
};
