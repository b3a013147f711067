/*
 * Runs the lucky wheel: it shows the prizes of the current draw, asks the server for a result and
 * plays the spin that ends on it. Draw reads the session's draw record, fills the slots through
 * FillWheel and marks the last result. A good answer calls Draw first, which stores the result in
 * nDrawOffset, and then starts WaitRotateAnimation, which spins, marks the slot and opens the
 * reward popup. While isSpinning_ is set, Draw does nothing, so the wheel keeps the prizes it is
 * spinning for. Between draws OnFrame shows the time left and redraws when it has passed.
 */
#include <algorithm>
#include <cmath>
#include <vector>

#include "cards/rules/ItemPopups.h"
#include "cards/shop/ItemToolTip.h"
#include "core/IndicatorTypes.h"
#include "core/Saturated.h"
#include "core/log/Trace.h"
#include "core/time/ServerTime.h"
#include "data/item/DataItem_Item.h"
#include "data/item/DataItem_Itemdraw.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Sound.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/PageParts.h"
#include "net/records/Account.h"
#include "net/records/Inventory.h"
#include "net/requests/Reward.h"
#include "net/requests/events/EventReward.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "net/wire/PacketProtocol.h"
#include "ui/RoutineGuards.h"
#include "ui/overlays/Dialogs.h"
#include "ui/overlays/bl_ToolTip.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_ImageEnabled,
    UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

/// The lucky wheel: a few draws a day, with a wait between them. The mark runs round and stops on the server's slot.
class KxGamePopup_Event_GoodLock : public EventPage {
 public:
  struct stDataGoodLock {
    DataItem_Itemdraw::Row dataItemDraw;
    DataItem_Item::Row dataItemBase;
  };
  struct slotItemDraw {
    Ref<Image> selectIcon, itemIcon, starIcon;
    Ref<Text> itemCount;
    void Describe(Fields& f) { FIELDS(f, selectIcon, itemIcon, starIcon, itemCount); }
    // A null prize clears the slot, which happens when the wheel has more slots than prizes. The
    // mark is switched off here in any case, and Draw sets it again with Select afterwards.
    void SetItemDraw(const stDataGoodLock* prize) const {
      const std::int32_t stars = prize ? prize->dataItemBase->excelData.star : 0;
      SetUI_ActiveSelf(selectIcon, false);
      SetUI_ActiveSelf(itemIcon, prize != nullptr);
      SetUI_ActiveSelf(itemCount, prize != nullptr);
      SetUI_ActiveSelf(starIcon, stars > 0);
      if (!prize) return;
      SetUI_TextNumber(itemCount, prize->dataItemDraw->excelData.Count);
      SetUI_ImageEnabled(itemIcon, ResManager::GetResSprite(prize->dataItemBase->excelData.icon));
      if (stars > 0) SetUI_ImageEnabled(starIcon, ResManager::GetResSprite(Format("i_star{0}", stars)));
      if (auto* const tooltip = itemIcon->object->Find<bl_ToolTipItem>())
        tooltip->Set_Text(ItemToolTipText(*prize->dataItemBase));
    }
  };

  void OnEnable() override {
    EventPage::OnEnable();
    ListenToAnswers();
  }
  void OnFrame() override {
    // The countdown matters only after a draw has been made and while another is left today.
    // Otherwise the button is open or the day is finished.
    if (nDrawValue < 1 || DrawsLeft() < 1) return;
    const std::int32_t seconds =
        Saturated(std::int64_t{UserData::sCharacterData->ItemDrawTime} - UtilFunction::GetNowGmTimeSecond());
    if (seconds < 0) {
      Trace(" ---> DebugLoadTime , name=KxGamePopup_Event_GoodLock::Update() #1, Time Over, nNow={0}, ItemDrawTime={1}",
            UtilFunction::GetNowGmTimeSecond(), UserData::sCharacterData->ItemDrawTime);
      // Draw reads the session again. Once the current draw there has no result yet, nDrawValue
      // becomes 0 and this countdown stops.
      return Draw();
    }
    SetUI_Text(remainTimeText, UtilFunction::GetRemainTimeStr(seconds));
  }
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, UIFX_Event_Rotate, listSlotDraw, ButtonPresent, TextPresent, remainTimeText, remainCountText,
           todayFinishText);
    CALLS(f, OnButton_EventItemDraw);
  }

 private:
  static constexpr std::int32_t fullTurn = 360, drawTypes = 20, attemptsLeft = 20189, noSlot = -1;
  static constexpr const char* spinWaiter = "KxGamePopup_Event_GoodLock.WaitRotateAnimation";

  static std::int32_t DrawsLeft() { return UserData::sCharacterData->lItemDrawDatas->nRemainCount; }
  void FindObjects() override {
    constexpr std::ptrdiff_t slots = 12;
    EventPage::FindObjects();
    // A wrong number of slots is only logged. The loops below go by the real size of the list, so
    // the page works on.
    if (std::ssize(listSlotDraw) != slots)
      Log::Error(Format("*** Error KxGamePopup_Event_GoodLock::FindObjects(), listSlotDraw.Count={0}",
                        std::ssize(listSlotDraw)));
    SetUI_ActiveSelf(object->Find("Countdown"), false);  // the wheel never ends
  }
  void Draw() override {
    // During a spin a redraw would refill the slots and put the mark on the result before the clip
    // gets there.
    if (isSpinning_) return;
    const Ptr<ItemDrawData> draw = UserData::sCharacterData->lItemDrawDatas->GetCurrentData();
    nDrawValue = draw ? draw->nValue : 0;
    // The offset is kept when the value goes back to 0, so the wheel goes on marking the last
    // result. A value of 4 gives offset 3, which stays until the next result.
    if (nDrawValue > 0) nDrawOffset = nDrawValue - 1;
    const std::int32_t nDrawType = draw ? draw->nType : 0;
    if (nDrawType < 1)
      Log::Error(Format(
          "*** Error KxGamePopup_Event_GoodLock::MakeListGoodLock() #1, nDrawType={0}, nDrawValue={1}, Count={2}",
          nDrawType, nDrawValue, std::ssize(listItemDraw)));
    // Without a known type the wheel is filled from a random one, so that it is not left empty.
    // The button stays closed if there is no draw record at all.
    FillWheel(nDrawType > 0 ? nDrawType : Random::Range(1, drawTypes + 1));
    // Open means that the draw exists and has no result yet. The waiting time is shown when the
    // wheel is neither open nor finished for today.
    const bool isOpen = draw && nDrawValue == 0, isFinished = DrawsLeft() < 1;
    SetUI_ActiveSelf(TextPresent, isOpen);
    SetUI_ButtonInteractable(ButtonPresent, isOpen);
    SetUI_ActiveSelf(todayFinishText, isFinished);
    SetUI_ActiveSelf(remainTimeText, !isFinished && !isOpen);
    SetUI_ActiveSelf(remainCountText, !isFinished);
    SetUI_Text(remainCountText, ResManagerMessage::GetMsg(attemptsLeft, DrawsLeft()));
    Select(nDrawOffset);
  }
  // A row's position in listItemDraw is its slot number, and nDrawOffset points into the same
  // list. The order in which the table yields its rows must therefore be kept, without sorting
  // here.
  void FillWheel(std::int32_t nDrawType) {
    listItemDraw.clear();
    for (const auto& [key, row] : DataItem_Itemdraw::Instance()->GetResEnumerator()) {
      if (row->excelData.Type != nDrawType) continue;
      if (const auto item = DataItem_Item::Instance()->GetResource(row->excelData.ItemIndex))
        listItemDraw.push_back({row, item});
    }
    if (listItemDraw.size() != listSlotDraw.size())
      Log::Error(Format("*** Error KxGamePopup_Event_GoodLock::MakeListGoodLock() #2 nDrawType={0}, Count={1}",
                        nDrawType, std::int32_t(listItemDraw.size())));
    // The pointers into the list are taken after it is complete, as growing it could move its
    // elements. Slots beyond the last prize are cleared.
    for (std::size_t i = 0; i < listSlotDraw.size(); ++i)
      listSlotDraw[i].SetItemDraw(i < listItemDraw.size() ? &listItemDraw[i] : nullptr);
  }
  // noSlot matches no index, so passing it switches all marks off.
  void Select(std::int32_t selected) const {
    for (std::int32_t i = 0; const slotItemDraw& slot : listSlotDraw)
      SetUI_ActiveSelf(slot.selectIcon, i++ == selected);
  }
  void ShowSelectAll(bool isActive) const {
    for (const slotItemDraw& slot : listSlotDraw) SetUI_ActiveSelf(slot.selectIcon, isActive);
  }

  void OnButton_EventItemDraw() { Net::SendPacket_EventItemDraw(); }
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult) override {
    if (packet != PacketProtocol::IC_ItemDraw) return;
    // Draw has to come before the spin: it puts the new result into nDrawOffset, from which
    // SlotRotate counts, and it would return at once when the spin has begun. A refused answer
    // only refreshes the dot.
    if (nResult == 0 && !isSpinning_) {
      Draw();
      Start(WaitRotateAnimation());
    }
    PageParts::RefreshDot(std::int32_t(IndicatorTypes::eIndicatorType::EventPage_GoodLock));
  }
  Routine WaitRotateAnimation() {
    // Spin's guards are released when it returns, so the input block is gone before the popup
    // opens.
    co_await Spin();
    Select(nDrawOffset);
    // The result may lie outside the filled list, for example with noSlot or a short prize table.
    // The spin then ends without a popup.
    if (nDrawOffset < 0 || nDrawOffset >= std::ssize(listItemDraw)) co_return;
    const stDataItem_Itemdraw& prize = listItemDraw[std::size_t(nDrawOffset)].dataItemDraw->excelData;
    GetItemPopup(prize.ItemIndex, prize.Count);
  }
  Routine Spin() {
    constexpr int blinks = 5;
    constexpr float blinkTime = 0.1f;
    // This guard and those below are local objects, so they also undo their work if the routine is
    // destroyed halfway through.
    const SetWhile spinning(isSpinning_);
    Sound::Play("EVENT_roulette");
    Dialogs::ShowSceneAnimWaiter(true, spinWaiter, true, object);
    const AtEnd free([this] { Dialogs::ShowSceneAnimWaiter(false, spinWaiter, true, object); });
    // The marks are lit on blinks 0, 2 and 4 and dark on 1 and 3, half a second in all. The first
    // Select in the loop below puts out all but one.
    for (int blink = 0; blink < blinks; ++blink) {
      ShowSelectAll(blink % 2 == 0);
      co_await Seconds(blinkTime);
    }
    Clock::SetTimeScale(1);
    const ShownWhile turning(UIFX_Event_Rotate);
    UIFX_Event_Rotate->Rewind();
    UIFX_Event_Rotate->Play();
    while (UIFX_Event_Rotate->IsPlaying()) {
      Select(SlotRotate(UIFX_Event_Rotate->object));
      co_await NextFrame();
    }
  }
  /// Counted from the result, so that any spin of whole turns ends there.
  std::int32_t SlotRotate(const Object* eventTrans) const {
    // The mark follows the clip's angle. With 12 prizes a slot takes 30 degrees; for result 3 an
    // angle of 0 gives 90 / 30 = slot 3, and an angle of 330 gives 90 - 330 = -240, wrapped to
    // 120, which is slot 4. A falling z angle thus moves the mark forward.
    const auto nItemCount = std::int32_t(listItemDraw.empty() ? listSlotDraw.size() : listItemDraw.size());
    // These limits keep nModAngle at 1 or more, so that the divisions below are valid.
    if (nItemCount < 1 || nItemCount > fullTurn) return noSlot;
    const std::int32_t nModAngle = fullTurn / nItemCount;
    const std::int32_t angle = nDrawOffset * nModAngle - std::int32_t(std::floor(eventTrans->LocalAngles().z));
    // The remainder of a negative angle is negative in C++, hence the added turn and the second
    // remainder. The last modulo catches the rest of an uneven division: 7 prizes take 51 degrees
    // each, and 359 / 51 = 7 becomes slot 0.
    return (angle % fullTurn + fullTurn) % fullTurn / nModAngle % nItemCount;
  }
  // The record is made just for the display, from the prize row on the wheel. The rare item
  // message also waits for this point, so it does not give the result away during the spin.
  static void GetItemPopup(std::int32_t itemID, std::int32_t amount) {
    const auto prize = Make<InventoryData>();
    prize->ItemID = itemID;
    prize->Amount = amount;
    prize->FindBaseData();
    Net::ShowReward(Net::ShowDataOf(prize));
    UtilFunction::SendGetRareItem(_tagChatItemGetType::EVENT_ITEMDRAW, itemID, amount);
  }

  Ref<ClipPlayer> UIFX_Event_Rotate;
  std::vector<slotItemDraw> listSlotDraw;  // clockwise
  Ref<Button> ButtonPresent;
  Ref<Text> TextPresent, remainTimeText, remainCountText, todayFinishText;
  std::vector<stDataGoodLock> listItemDraw;
  std::int32_t nDrawValue = 0;        // the slot of the current draw, from 1; 0: not drawn yet
  std::int32_t nDrawOffset = noSlot;  // that of the last result, from 0
  bool isSpinning_ = false;
};
REGISTER_COMPONENT(KxGamePopup_Event_GoodLock);
