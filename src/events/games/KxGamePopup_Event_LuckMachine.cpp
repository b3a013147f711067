/*
 * Adapts the shared prize box page to one event type, with a button for drawing several times at
 * once and a popup for the list of prizes.
 */
#include "data/resources/ResManagerMessage.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "events/games/PrizeBoxPage.h"
#include "net/records/ServerEvents.h"
#include "ui/UiSetters.h"
#include "ui/stack/Screens.h"

/// The plain box of prizes.
class KxGamePopup_Event_LuckMachine : public PrizeBoxPage {
 public:
  KxGamePopup_Event_LuckMachine() { m_GMEventType = _tagGMEVENT_TYPE::EVENTPAGE_EVENTGACHA; }
  void Describe(Fields& f) override {
    PrizeBoxPage::Describe(f);
    CALLS(f, OnButtonRewardInfo);
  }

 private:
  void DrawManyButton() override {
    // Shown from two remaining draws on; with 1 or 0 left the button is hidden.
    UtilFunction::SetUI_ActiveSelf(m_GachaButton10, m_nRemainGachaCount > 1);
    UtilFunction::SetUI_ButtonText(m_GachaButton10, ResManagerMessage::GetMsg(drawTimes, m_nRemainGachaCount));
  }
  void OnButtonRewardInfo() { Screens::PopUp("KxGamePopup_LuckMachineReward"); }
};
REGISTER_COMPONENT(KxGamePopup_Event_LuckMachine);
