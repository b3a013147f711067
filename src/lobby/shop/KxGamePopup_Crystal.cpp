/*
 * Splits the account's crystal balance into two numbers when the popup is set, and closes on its
 * button.
 */
#include "engine/objects/Fields.h"
#include "engine/widgets/Text.h"
#include "net/records/Account.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvController.h"

using NetworkModule::UserData;

/// How many of the player's crystals were bought, and how many earned.
class KxGamePopup_Crystal : public RvController {
 public:
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    const std::int64_t bought = UserData::sCharacterData->BuyCrystal;
    UtilFunction::SetUI_TextNumber(crystal_pay, bought);
    // The cash total includes the bought crystals, so the rest was earned: a total of 500 with 200
    // bought shows 200 and 300.
    UtilFunction::SetUI_TextNumber(crystal_free, UserData::myUserInfo->MyPoint_Cash() - bought);
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, crystal_pay, crystal_free);
    CALLS(f, OnButtonClose);
  }

 private:
  void OnButtonClose() { CloseThis(); }

  Ref<Text> crystal_pay, crystal_free;
};
REGISTER_COMPONENT(KxGamePopup_Crystal);
