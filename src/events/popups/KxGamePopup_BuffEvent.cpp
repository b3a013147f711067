/*
 * Fills a scroll list with one card for each bonus and builds it anew when the popup is enabled or
 * a purchase is answered. DrawContent asks the session's records which bonuses exist and fixes
 * their order. The cards then look up their own record and keep their times current, so nothing
 * here has to follow the clock.
 */
#include <algorithm>
#include <vector>

#include "core/UtilEventManager.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"
#include "events/common/PageParts.h"
#include "events/popups/SlotBuffEventCard.h"
#include "items/common/EventLog.h"
#include "net/records/ServerEvents.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/stack/RvController.h"

using NetworkModule::UserData;

/// The bonuses of items, then those of events that run, then those to come.
class KxGamePopup_BuffEvent : public RvController {
 public:
  void OnEnable() override {
    RvController::OnEnable();
    Listen(UtilEventManager::checkPacketResponse, &KxGamePopup_BuffEvent::HandleEventManagerCheckPacketResponse);
    DrawContent();
  }
  void OnFrame() override {
    // Held at the top only while the opening animation runs; after that the player's own scrolling
    // is left alone.
    if (!IsAnimEnded) m_ContentPanel->SetVerticalPosition(1);
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_ContentPanel, m_SlotBuffEventCard);
    CALLS(f, OnButtonClose);
  }

 private:
  void DrawContent() {
    using enum _tagGMEVENT_TYPE;
    m_ContentPanel->Content()->DestroyChildren();
    for (const _tagGMEVENT_TYPE type : {EXP_BOOSTER, EXP_BOOSTER_LIGHT, EXP_BOOSTER_BIG, RUNE_UNEQUIP_FREE}) {
      const auto ofItem = Make<GMEventData>();
      ofItem->nType = type;
      const Ptr<GMEventData> bonus = UserData::lGMEventDatas->GetBuffEventData(ofItem);
      // The plain booster gets a card even when no record of it exists. The other three need an
      // end date above 0, which a bonus that has run out may still have.
      if (type == EXP_BOOSTER || (bonus && bonus->nEndDate > 0)) AddBonus(ofItem);
    }
    AddEvents(true, &GMEventData::nEndDate);
    AddEvents(false, &GMEventData::nStartDate);
  }
  void AddEvents(bool areActive, std::int32_t GMEventData::* order) {
    // Sorted on a copy, so the session's list keeps its order. The sort is stable: events with
    // equal dates stay as they were listed.
    std::vector<Ptr<GMEventData>> events = UserData::lGMEventDatas->Datas;
    std::ranges::stable_sort(events, {}, [order](const Ptr<GMEventData>& event) { return (*event).*order; });
    for (const Ptr<GMEventData>& event : events) {
      const Ptr<GMEventData> bonus = UserData::lGMEventDatas->GetBuffEventData(event);
      if (bonus && bonus->sBuffBase && bonus->isActive() == areActive) AddBonus(event);
    }
  }
  void AddBonus(const Ptr<GMEventData>& bonus) {
    PageParts::AddCard<SlotBuffEventCard>(m_ContentPanel->Content(), m_SlotBuffEventCard)->SetCardData(bonus);
  }
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult,
                                             UtilEventManager::ListParams) {
    LogHubAnswer(this, packet, nResult);
    // The result is not looked at: an answer to either packet redraws the list.
    if (packet == PacketProtocol::IC_ItemBuy || packet == PacketProtocol::IC_Purchase) DrawContent();
  }
  void OnButtonClose() { CloseThis(); }

  Ref<ScrollView> m_ContentPanel;
  Ref<Object> m_SlotBuffEventCard;
};
REGISTER_COMPONENT(KxGamePopup_BuffEvent);
