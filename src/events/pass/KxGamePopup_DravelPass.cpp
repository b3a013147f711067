#include <utility>

#include "engine/objects/Fields.h"
#include "events/common/PageParts.h"
#include "net/records/ServerEvents.h"
#include "net/requests/DailyUpdate.h"
#include "net/requests/StorePrice.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

/// The frame around the season pass, which it closes when the season is over. The next one opens with the daily update,
/// which would take away what had been bought for it before.
class KxGamePopup_DravelPass : public RvController {
 public:
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    isViewFinishEventPopup = false;
    Net::GetStorePrice();
  }
  void OnFrame() override {
    constexpr std::int32_t seasonIsOver = 21721;
    constexpr auto pass = _tagGMEVENT_TYPE::EVENTPAGE_DRAVEL_PASS;
    const bool isRunning = PageParts::EndOf(pass) > 0 && !Net::HasBegunAnew(pass);
    if (!IsOpenFocus || isRunning || std::exchange(isViewFinishEventPopup, true)) return;
    Dialogs::ShowMessage(seasonIsOver, [] { Screens::CheckSceneClose("KxGamePopup_DravelPass"); });
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    CALLS(f, OnButton_Close);
  }

 private:
  void OnButton_Close() { CloseThis(); }
  bool isViewFinishEventPopup = false;
};
REGISTER_COMPONENT(KxGamePopup_DravelPass);
