/*
 * Settles the text in OnSet, after the base class has taken the payload, and shows it until the
 * close button is pressed.
 */
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"

/// A purchase has arrived. Payload: another text than the usual thanks.
class KxGamePopup_ItemBuySuccess : public RvController {
 public:
  void OnSet(const Value& data) override {
    constexpr std::int32_t bought = 20154;
    RvController::OnSet(data);
    std::string text;
    // Without a payload the text stays empty, and so does one that carries an empty string; both
    // end in the thanks.
    if (!data.IsNone()) PayloadReader(this, data)(text);
    UtilFunction::SetUI_Text(m_MessageText, text.empty() ? ResManagerMessage::GetMsg(bought) : text);
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_MessageText);
    CALLS(f, OnCloseButton);
  }

 private:
  void OnCloseButton() { CloseThis(); }

  Ref<Text> m_MessageText;
};
REGISTER_COMPONENT(KxGamePopup_ItemBuySuccess);
