/*
 * Shows a single event page, placed by PageHosts, and draws it when the payload arrives and again
 * after a purchase or a quest reward. Closing is done in two steps: the close button sets
 * isClosing_, and OnDisable reads it and calls for the next popup if the payload asked for that.
 */
#include <utility>

#include "core/UtilEventManager.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "events/common/EventPage.h"
#include "events/popups/PageHosts.h"
#include "items/common/EventLog.h"
#include "net/requests/StorePrice.h"
#include "net/requests/events/EventPages.h"
#include "net/requests/events/EventPopups.h"
#include "net/wire/PacketProtocol.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"

/// One page without tabs. Payload: its type, and whether the next of the popups after the login follows it.
class KxGamePopup_EventNotice : public RvController {
 public:
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    PayloadReader(this, data)(m_SelectPanel)(m_isNextPopup);
    Net::GetStorePrice();
    MakeList();
  }
  void OnEnable() override {
    RvController::OnEnable();
    Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_EventNotice::HandleEventManagerCheckPacketResponse);
  }
  /// Only a notice that the player has closed hands over: not one that makes way, such as for the shop.
  void OnKeyBack() override {
    // While CheckSceneWaitKey holds, the key does nothing; otherwise it takes the same way out as
    // the button, flag included.
    if (!CheckSceneWaitKey()) OnButtonClose();
  }
  void OnDisable() override {
    RvController::OnDisable();
    // Being disabled for another reason finds the flag unset, so m_isNextPopup is kept for the
    // time the player really closes the notice.
    if (std::exchange(isClosing_, false)) NextEvent();
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_Content);
    CALLS(f, OnButtonClose);
  }

 private:
  void MakeList() {
    const auto type = _tagEVENT_TYPE(m_SelectPanel);
    // Each call places a new page, also after an answer, so nothing of the old page's state lives
    // on.
    Object* const page =
        PageHosts::Place(m_Content, PageHosts::IsDrawnInNotice(type) ? type : _tagEVENT_TYPE::EVENT_NONE);
    if (!page) return;
    page->SetActive(true);
    // An EventPage is handed the type directly; a page without that component gets the message by
    // name.
    if (EventPage* known = page->Get<EventPage>()) return known->MakeNotice(type);
    page->Send("MakeList");
  }
  void NextEvent() {
    // Cleared before the call, so one payload asks for the next popup once at most.
    if (std::exchange(m_isNextPopup, false)) Net::CallbackHandlerNextPopup();
  }
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams) {
    using namespace PacketProtocol;
    LogHubAnswer(this, packet, nResult);
    if (packet == IC_ItemBuy || packet == IC_Purchase || packet == IC_QuestReward) MakeList();
  }
  void OnButtonClose() {
    // Must come before CloseThis, because OnDisable decides by this flag.
    isClosing_ = true;
    CloseThis();
  }

  Ref<Object> m_Content;
  std::int32_t m_SelectPanel = 0;
  bool m_isNextPopup = false, isClosing_ = false;
};
REGISTER_COMPONENT(KxGamePopup_EventNotice);
