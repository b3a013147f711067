/*
 * Splits the region's day into four slots with a gift each, plus a bonus gift, and shows which
 * were taken, missed or are open. FindObjects fills in the gifts, which don't change with the
 * hour, and ReDrawPanel shows their state from the character data. OnFrame moves the clock and
 * redraws when a new slot begins. The buttons only send a request; the panel changes when a
 * successful answer arrives.
 */
#include <vector>

#include "core/IndicatorTypes.h"
#include "core/UtilEventManager.h"
#include "core/log/Trace.h"
#include "core/time/ServerTime.h"
#include "data/item/DataItem_Happytime.h"
#include "data/item/DataItem_Item.h"
#include "data/resources/ResManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/PageParts.h"
#include "net/records/Account.h"
#include "net/records/MiniGames.h"
#include "net/requests/events/EventReward.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::GetNowGmTimeSecond, UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable,
    UtilFunction::SetUI_ImageEnabled, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

/// A gift for each quarter of the region's day, and one more for three of them. It draws itself.
class KxGamePopup_Event_HappyTime : public EventPage {
 public:
  struct slotItemDraw {
    Ref<Image> itemIcon;
    Ref<Text> itemCount, timeHourText;
    Ref<Object> completedIcon, selectIcon, timenoneIcon;
    void Describe(Fields& f) { FIELDS(f, itemIcon, itemCount, timeHourText, completedIcon, selectIcon, timenoneIcon); }
  };
  KxGamePopup_Event_HappyTime() { m_SkeloHeroID = 9512; }
  void OnEnable() override {
    EventPage::OnEnable();
    ListenToAnswers();
  }
  void OnFrame() override {
    EventPage::OnFrame();
    ShowTimeUpdate_HappyTime();
  }
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, pointerHours, localTimeText, TakeGift, ButtonBonus, bonusItemIcon, bonusItemAmount, bonusComplete,
           listSlotDraw, listBonusTime);
    CALLS(f, OnButton_HappyTime, OnButton_BonusTime);
  }

 private:
  // Six hours make slots 0 to 3, and the bonus follows them as 4. The same numbers serve as keys
  // for the gift table, the taken records and the request.
  static constexpr std::int32_t hoursOfSlot = 6, bonus = 4, neededForBonus = 3;
  static std::int32_t SlotNow() { return UtilFunction::RegionNow().Hour() / hoursOfSlot; }
  static bool IsTaken(std::int32_t slot) {
    const Ptr<HappyTimeData> taken = UserData::sCharacterData->dHappyTimeDatas->GetData(slot);
    return taken && taken->Value > 0;
  }
  /// On the device's clock.
  static std::string StartOf(std::int32_t slot) {
    // The offset is in seconds: 19800 gives 5 hours here and 30 minutes over.
    const std::int32_t zone = Clock::ZoneOffset(Clock::UtcSeconds()), minutes = zone / 60 % 60;
    // Takes the slot's start from the region's time to the device's. With the device at +1, the
    // region at +9 and slot 1, it is 1 - 9 + 24 + 6 = 22. The 24 keeps the sum from going negative
    // before the remainder is taken.
    const std::int32_t hour = (zone / 3600 - UtilFunction::GetResionOffSetTime() + 24 + hoursOfSlot * slot) % 24;
    return minutes < 1 ? std::to_string(hour) : Format("{0}:{1}", hour, minutes);
  }
  // False means that the gift or its item is not in the tables; icon and count are then left
  // untouched, and FindObjects writes no hour for that slot.
  static bool ShowGift(std::int32_t slot, Image* icon, Text* count) {
    const auto gift = DataItem_Happytime::Instance()->GetResource(slot);
    const auto item = gift ? DataItem_Item::Instance()->GetResource(gift->excelData.happytime_reward) : nullptr;
    if (!item) return false;
    SetUI_ImageEnabled(icon, ResManager::GetResSprite(item->excelData.icon));
    SetUI_TextNumber(count, gift->excelData.happytime_reward_count);
    return true;
  }

  void FindObjects() override {
    EventPage::FindObjects();
    for (std::int32_t slot = 0; const slotItemDraw& draw : listSlotDraw) {
      if (ShowGift(slot, draw.itemIcon, draw.itemCount)) SetUI_Text(draw.timeHourText, StartOf(slot));
      ++slot;
    }
    ShowGift(bonus, bonusItemIcon, bonusItemAmount);
    ReDrawPanel();
  }
  // nBeforeTime is set first, because cells and buttons are judged by it. At 13:00 the slot is 2:
  // an untaken slot 1 is marked as missed, slot 2 as open if not yet taken, and slot 3 is faded.
  void ReDrawPanel() {
    nBeforeTime = SlotNow();
    std::int32_t taken = 0;
    for (std::int32_t slot = 0; const slotItemDraw& draw : listSlotDraw) {
      SetUI_ActiveSelf(draw.completedIcon, IsTaken(slot));
      SetUI_ActiveSelf(draw.timenoneIcon, !IsTaken(slot) && slot < nBeforeTime);
      SetUI_ActiveSelf(draw.selectIcon, !IsTaken(slot) && slot == nBeforeTime);
      draw.itemIcon->SetColor({1, 1, 1, slot > nBeforeTime ? 0.4f : 1});  // still to come
      // The increment must stay in the last use of slot within the loop, since the lines above
      // need the present number.
      taken += IsTaken(slot++);
    }
    // The lamps show how many were taken, not which: slots 0 and 3 light the first two.
    for (std::int32_t lamp = 0; const Ref<Object>& time_on : listBonusTime) SetUI_ActiveSelf(time_on, lamp++ < taken);
    SetUI_ActiveSelf(bonusComplete, IsTaken(bonus));
    SetUI_ButtonInteractable(TakeGift, !IsTaken(nBeforeTime));
    // Three of the four slots are enough, so one may be missed.
    SetUI_ButtonInteractable(ButtonBonus, taken >= neededForBonus && !IsTaken(bonus));
  }
  void Refresh() {
    ReDrawPanel();
    PageParts::RefreshDot(IndicatorTypes::EventPage_HappyTime);
  }
  void ShowTimeUpdate_HappyTime() {
    const DateTime now = UtilFunction::RegionNow();
    // The hand goes round once in 24 hours: 15 degrees for an hour and a quarter of a degree for a
    // minute. 13:20 gives 195 + 5 = 200, negated for the turn. It follows the region's time, while
    // the text beside it shows local time.
    pointerHours->SetLocalAngles(
        {0, 0, -(static_cast<float>(now.Minute()) * 0.25f + static_cast<float>(now.Hour()) * 15)});
    SetUI_Text(localTimeText,
               Format("{0:HH:mm:ss}", UtilFunction::GetConvertGmTimeSecondLocalDataTime(GetNowGmTimeSecond())));
    // ReDrawPanel stores the new slot, so this fires once per change and not in each frame.
    if (nBeforeTime != SlotNow()) Refresh();
  }
  // On any result but 0 the panel stays as it was, and the gift is still shown as open.
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult) override {
    if (packet == PacketProtocol::IC_HappyTime && nResult == 0) Refresh();
  }
  // Asks for the slot of this moment instead of nBeforeTime, as a new one may have begun since the
  // panel was drawn.
  void OnButton_HappyTime() {
    Trace(" ---> DebugLoadTime, name={0}, OnButton_HappyTime(), nBeforeTime={1}, nResult = {2}",
          UtilFunction::LogComponentName(this), SlotNow(), std::int32_t{IsTaken(SlotNow())});
    if (IsTaken(SlotNow())) return;
    Sound::Play("EVENT_happytime");
    Net::SendPacket_EventHappyTime(SlotNow());
  }
  // The bonus goes out through the same request as a slot, with 4 as its number.
  void OnButton_BonusTime() {
    if (!IsTaken(bonus)) Net::SendPacket_EventHappyTime(bonus);
  }

  Ref<Object> pointerHours, bonusComplete;
  Ref<Text> localTimeText, bonusItemAmount;
  Ref<Button> TakeGift, ButtonBonus;
  Ref<Image> bonusItemIcon;
  std::vector<slotItemDraw> listSlotDraw;
  std::vector<Ref<Object>> listBonusTime;
  // -1 equals no slot, so a panel that was never drawn gets drawn by the first time check.
  std::int32_t nBeforeTime = -1;  // the slot in which it was drawn
};
REGISTER_COMPONENT(KxGamePopup_Event_HappyTime);
