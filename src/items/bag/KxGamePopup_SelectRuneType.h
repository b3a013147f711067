#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Thing.h"
#include "ui/stack/RvController.h"

class Button;
class Text;
class Toggle;

/// The choice of a rune set, for a thing that asks for one. Payload, a list: title, text, and a callback for the number
/// of the set.
class KxGamePopup_SelectRuneType : public RvController {
 public:
  void OnCreate() override;
  void OnSet(const Value& data) override;
  void Describe(Fields& f) override;

  void OnButtonOk();
  void OnButtonClose() { CloseThis(); }

 private:
  void Choose(std::int32_t nSetIndex);

  std::vector<Ref<Toggle>> m_Panel;
  Ref<Button> m_OkButton;
  Ref<Text> m_TitleText, m_DescText;
  Value m_CallbackHandler;
  std::int32_t m_nSetIndex = 0;  // 0: none
};
