/*
 * Shows the capsule machines with their remaining prizes and sends the request for a pull. The
 * page's Draw hands the event record to the machines in list order, and SetData fills the panels,
 * sets the button and returns the prizes left. Their sum then decides whether the page still shows
 * progress towards a capsule. Page and machines compute that progress with the same CapsuleCredit,
 * from the session's spending counter and the pulls already used.
 */
#include <array>
#include <vector>

#include "cards/item/SlotItemSimpleCard.h"
#include "cards/quest/SlotQuestEventCard.h"
#include "core/Saturated.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Itemdrop.h"
#include "data/quest/QuestCategory.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/requests/events/EventReward.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_Text;

namespace {
std::int32_t CrystalsForCapsule() { return DataMain_Config::GetConfigInt("c_event_crystal_gacha_each"); }
std::int32_t CapsulesOfDay() { return DataMain_Config::GetConfigInt("c_event_crystal_gacha_turn"); }

/// Crystals that were spent during the event and have not brought a capsule yet.
std::int32_t CapsuleCredit() {
  // The counter may not exist yet, in which case the spending counts as zero.
  const Ptr<QuestValueData> spent = UserData::dOnceQuestValueDatas->GetData(
      Net::GetQuestValueKey(std::int32_t(_tagQUESTCATEGORY::CRYSTAL_USE_TOTAL), 0, 0, 0, 0));
  // The product is formed in 64 bits so that it cannot overflow before it is subtracted. With 1000
  // crystals spent, 3 pulls used and a price of 300, the credit is 1000 - 900 = 100.
  const std::int64_t used = std::int64_t{UserData::sCapsuleMachineData->nTotalUseCount} * CrystalsForCapsule();
  return Saturated((spent ? spent->Count : 0) - used);
}
}  // namespace

/// Holds up to five prizes, each of them once.
class CapsuleMachine : public Component {
 public:
  /// Machines count from 1. The result: how many prizes it still holds.
  std::int32_t SetData(std::int32_t num, const GMEventData& event) {
    const CapsuleMachineData& state = *UserData::sCapsuleMachineData;
    // Both arrays are in machine order, so that index num - 1 picks the prize group and the list
    // of prizes won from the same machine.
    const std::array groups = {event.nValue2, event.nValue3, event.nValue4};
    const std::array won = {state.dItemList1, state.dItemList2, state.dItemList3};
    // A number without a group leaves m_Num and the panels as they were and adds nothing to the
    // page's sum.
    if (num < 1 || num > std::ssize(groups)) return 0;
    m_Num = num;
    const std::int32_t left = DrawPrizes(groups[std::size_t(num - 1)], *won[std::size_t(num - 1)]);
    // A price of zero or less must not open the button, though a credit of 0 would then pass the
    // comparison.
    const bool isEarned = CrystalsForCapsule() > 0 && CapsuleCredit() >= CrystalsForCapsule();
    // A pull needs a prize left in this machine, credit for a whole capsule and a pull left today.
    // The credit and the daily count are shared by the machines.
    UtilFunction::SetUI_ButtonInteractable(m_GachaButton,
                                           left > 0 && isEarned && state.nDailyUseCount < CapsulesOfDay());
    return left;
  }
  void Describe(Fields& f) override {
    FIELDS(f, m_lItemPanel, m_GachaButton, m_SlotItemCard);
    CALLS(f, OnButtonGacha);
  }

 private:
  std::int32_t DrawPrizes(std::int32_t group, const ValueDatas& won) {
    constexpr std::int32_t prizes = 5;
    for (const Ref<Object>& panel : m_lItemPanel) panel->DestroyChildren();
    std::int32_t left = 0;
    for (const auto& row : DataItem_Itemdrop::Instance()->GetResources(group)) {
      const stDataItem_Itemdrop& prize = row->excelData;
      // The number of a prize within its group is also its key in the list of those won, so a won
      // prize is neither drawn nor counted.
      if (prize.reward_num < 1 || prize.reward_num > prizes || won.Datas.Has(prize.reward_num)) continue;
      // The check for panels comes before the modulo below, which would otherwise divide by zero.
      // Prizes whose item is not in the table are left out of the count too.
      if (m_lItemPanel.empty() || !DataItem_Item::Instance()->GetResource(prize.reward_itemidx)) continue;
      // With three panels, prizes 1 and 4 share the first one: (4 - 1) % 3 = 0. The panels are
      // therefore emptied before the loop, not inside it.
      Object* const panel = m_lItemPanel[std::size_t(prize.reward_num - 1) % m_lItemPanel.size()];
      PageParts::AddCard<SlotItemSimpleCard>(panel, m_SlotItemCard)->SetCardData(prize.reward_itemidx, prize.itemcount);
      ++left;
    }
    return left;
  }
  void OnButtonGacha() { Net::SendPacket_CapsuleMachine(m_Num); }

  std::vector<Ref<Object>> m_lItemPanel;  // take the prizes in turn
  Ref<Button> m_GachaButton;
  Ref<Object> m_SlotItemCard;
  std::int32_t m_Num = 0;
};
REGISTER_COMPONENT(CapsuleMachine);

/// Three machines, whose pulls are earned by spending crystals.
class KxGamePopup_Event_CapsuleMachine : public EventPage {
 public:
  KxGamePopup_Event_CapsuleMachine() { m_GMEventType = _tagGMEVENT_TYPE::EVENTPAGE_CAPSULEMACHINE; }
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_DailyQuestCard, m_Gauge, m_RemainCountText, m_ValueText, m_lCapsuleMachine);
  }

 private:
  void Draw() override {
    constexpr std::int32_t dailyQuest = 79530, pullsLeftToday = 72043;
    const Ptr<GMEventData> event = UserData::lGMEventDatas->GetData(m_GMEventType);
    if (!event) return;
    std::int32_t prizesLeft = 0;
    // The place in the list sets the machine's number, from 1, so reordering the list would change
    // which group a machine shows and which number it sends.
    for (std::int32_t num = 0; const Ref<CapsuleMachine>& machine : m_lCapsuleMachine)
      prizesLeft += machine->SetData(++num, *event);
    if (const EventQuest quest = EventQuests::Read(dailyQuest, EventQuests::Kept::Daily))
      m_DailyQuestCard->SetCardData(quest.View());
    // This must follow the machines' drawing, which gives the sum. Once no prize is left the gauge
    // stays at zero, as further credit could buy nothing.
    const std::int32_t credit = prizesLeft > 0 ? CapsuleCredit() : 0;
    PageParts::SetGauge(m_Gauge, credit, CrystalsForCapsule());
    SetUI_Text(m_ValueText, Format("{0}/{1}", credit, CrystalsForCapsule()));
    // The subtraction is done in 64 bits, so extreme values cannot overflow it.
    SetUI_Text(m_RemainCountText,
               ResManagerMessage::GetMsg(pullsLeftToday,
                                         std::int64_t{CapsulesOfDay()} - UserData::sCapsuleMachineData->nDailyUseCount,
                                         CapsulesOfDay()));
  }

  Ref<SlotQuestEventCard> m_DailyQuestCard;
  Ref<Slider> m_Gauge;
  Ref<Text> m_RemainCountText, m_ValueText;
  std::vector<Ref<CapsuleMachine>> m_lCapsuleMachine;
};
REGISTER_COMPONENT(KxGamePopup_Event_CapsuleMachine);
