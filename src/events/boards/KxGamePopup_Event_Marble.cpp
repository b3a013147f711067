/*
 * Plays a dice board whose outcome comes from the server. OnButtonDice sends the request and
 * starts WatchRequest, which gives the roll up if no good answer comes. A good answer replaces
 * that routine with PlayRoll: die, walk, special move, reward, then DiceFinish. In automatic mode
 * DiceFinish starts the next roll, and at the end of the run it shows the things collected. The
 * session already holds the final state during playback, so phase_ blocks redrawing and
 * m_nMoveSlot tracks where the marker is shown.
 */
#include <algorithm>
#include <utility>
#include <vector>

#include "core/Saturated.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_event_Marble.h"
#include "data/resources/ResManager.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "events/boards/SlotMarbleCard.h"
#include "events/common/EventPage.h"
#include "events/common/PageParts.h"
#include "net/records/MiniGames.h"
#include "net/records/RewardShowData.h"
#include "net/records/ServerEvents.h"
#include "net/requests/events/EventBoards.h"
#include "net/session/UserData.h"
#include "net/wire/BlockingSocket.h"
#include "net/wire/NetworkManager.h"
#include "net/wire/PacketProtocol.h"
#include "ui/Geometry.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Text,
    UtilFunction::SetUI_TextNumber, UtilFunction::SetUI_ToggleInteractable;

/// A track of slots. The server rolls and moves; the page plays that back: die, walk, special move, reward.
class KxGamePopup_Event_Marble : public EventPage {
 public:
  KxGamePopup_Event_Marble() { m_GMEventType = _tagGMEVENT_TYPE::EVENTPAGE_MARBLE; }
  void OnEnable() override {
    EventPage::OnEnable();
    ListenToAnswers();
    if (RvSceneManager* const stack = RvSceneManager::Instance()) stack->Audio_PlayMusic("bgm_marble", false);
  }
  /// A roll that is under way ends here: its reward is the player's already.
  void OnDisable() override {
    EventPage::OnDisable();
    // Without this the page would open again in a busy phase, in which Draw returns at once and
    // the dice button does nothing.
    phase_ = Phase::Idle;
    Sound::Stop("Footstep");
    if (RvSceneManager* const stack = RvSceneManager::Instance()) stack->Audio_BeforeMusic();
  }
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_CompleteCountText, m_DiceAmountText, m_lSlotPanels, m_SlotMarbleCard, m_Character, m_AutoCheckButton,
           m_EvenCheckButton, m_OddCheckButton);
    FIELDS(f, m_AutoCountText, m_EvenCountText, m_OddCountText, m_DiceStartButton, m_DiceDisableButton,
           m_DiceCancelButton, m_DiceAni, m_DiceResult, m_RewardInfoButton, m_GameInfoButton);
    CALLS(f, OnButtonDice, OnButtonAutoCancel, OnButtonCheckEven, OnButtonCheckOdd, OnButtonRewardInfo,
          OnButtonGameDesc);
  }

 private:
  // Asking lasts from the sent request to its answer, Playing from a good answer to DiceFinish.
  // The controls for a new roll are open in Idle alone.
  enum class Phase { Idle, Asking, Playing };
  static constexpr std::int32_t finishSlot = 50, slotsInRow = 10;
  static constexpr std::int32_t gotThings = 21239, rulesTitle = 21335, rulesText = 21340;
  static constexpr float stepTime = 0.1f, pauseTime = 0.5f;

  // --- The board

  /// The table wraps it.
  static std::int32_t CurrentSet() { return Saturated(std::int64_t{UserData::sEventMarbleData->nCompleteCount} + 1); }
  // A slot without a row yields a default record, so callers can read its fields without a check.
  static stDataItem_event_Marble SlotOf(std::int32_t set, std::int32_t slot) {
    const auto row = DataItem_event_Marble::Instance()->GetResource(set, slot);
    return row ? row->excelData : stDataItem_event_Marble{};
  }
  /// From the finish it goes back to the start, whatever the server says. So it does from where there is no slot.
  static std::int32_t NowSlot() {
    const std::int32_t slot = UserData::sEventMarbleData->nNowSlot;
    return slot >= 0 && slot < finishSlot ? slot : 0;
  }
  Object* PanelOf(std::int32_t slot) const {
    return slot >= 0 && slot < std::ssize(m_lSlotPanels) ? m_lSlotPanels[std::size_t(slot)].Get() : nullptr;
  }
  void Draw() override {
    if (phase_ != Phase::Idle) return;  // the session is ahead of what is being played
    BuildBoard();
    UpdateChangeData();
    ChangeDiceButton();
  }
  void BuildBoard() {
    shownSet_ = CurrentSet();
    // The loop ends at the first slot without a panel, so the length of the panel list sets the
    // size of the board.
    for (std::int32_t slot = 0; Object* const panel = PanelOf(slot); ++slot) {
      panel->DestroyChildren();
      const auto row = DataItem_event_Marble::Instance()->GetResource(shownSet_, slot);
      if (!row) continue;
      auto* const card = PageParts::AddCard<SlotMarbleCard>(panel, m_SlotMarbleCard);
      card->SetCardData(shownSet_, slot);
      // A BackSlot points to the slot before it, the others to their Move_slot. If the target has
      // no panel, the arrow's angle is not set.
      const bool isBack = eMarbleSlotType(row->excelData.Slot_type) == eMarbleSlotType::BackSlot;
      if (const Object* const target = PanelOf(isBack ? slot - 1 : row->excelData.Move_slot))
        card->SetJumpArrowAngle(UtilFunction::AngleToXY(panel->LocalPosition(), target->LocalPosition()));
    }
    // The marker is placed straight on the slot from the session, without a walk, which is right
    // only while nothing is being played.
    m_nMoveSlot = NowSlot();
    m_DiceAni->SetActive(false);
    if (const Object* const panel = PanelOf(m_nMoveSlot)) m_Character->SetAnchoredPosition(panel->AnchoredPosition());
    FaceAlong(m_nMoveSlot);
  }
  // The track winds to and fro in rows of ten: slots 1 to 10 face right, 11 to 20 left, 21 to 30
  // right again. Subtracting 1 puts slot 10 in the first row, and the start faces right.
  void FaceAlong(std::int32_t slot) {
    const bool goesLeft = slot > 0 && (slot - 1) / slotsInRow % 2 == 1;
    m_Character->SetLocalScale({goesLeft ? -1.f : 1.f, 1, 1});
  }

  // --- Counters and controls

  std::int32_t DiceOwned() const {
    const Ptr<GMEventData> event = UserData::lGMEventDatas->GetData(m_GMEventType);
    return event ? InventoryDatas::GetAmountByItemID(event->nValue3) : 0;
  }
  static std::int32_t ChoicesAllowed() { return DataMain_Config::GetConfigInt("c_event_marble_even_odd"); }
  static std::int32_t ChoicesLeft() {
    return Saturated(std::int64_t{ChoicesAllowed()} - UserData::sEventMarbleData->nUseEvenOddCount);
  }
  void ShowAutoCount() { SetUI_Text(m_AutoCountText, Format("({0}/{1})", m_nAutoDiceNowCount, m_nAutoDiceTotalCount)); }
  void UpdateChangeData() {
    SetUI_TextNumber(m_CompleteCountText, UserData::sEventMarbleData->nCompleteCount);
    SetUI_TextNumber(m_DiceAmountText, DiceOwned());
    // During an automatic run the total stays as it was at the start, while the dice dwindle. A
    // run begun with 8 dice shows (3/8) in its third roll; with the mode off, the counter falls
    // back to (0/5) for the 5 left.
    if (!m_AutoCheckButton->IsOn() || m_nAutoDiceNowCount == 0) {
      m_nAutoDiceNowCount = 0;
      m_nAutoDiceTotalCount = DiceOwned();
    }
    ShowAutoCount();
    for (Text* const text : {m_EvenCountText.Get(), m_OddCountText.Get()})
      SetUI_Text(text, Format("({0}/{1})", ChoicesLeft(), ChoicesAllowed()));
  }
  void ChangeDiceButton() {
    const bool hasDice = DiceOwned() > 0, isIdle = phase_ == Phase::Idle;
    // This is what ends an automatic run when the dice are used up, as DiceFinish looks at the
    // toggle right after calling this method.
    if (!hasDice) m_AutoCheckButton->SetOn(false);
    // Running requires a busy phase and starting an idle one, so exactly one of the three dice
    // buttons is visible.
    const bool isRunning = m_AutoCheckButton->IsOn() && !isIdle;
    SetUI_ActiveSelf(m_DiceCancelButton, isRunning);
    SetUI_ActiveSelf(m_DiceStartButton, hasDice && isIdle);
    SetUI_ActiveSelf(m_DiceDisableButton, !isRunning && !(hasDice && isIdle));
    SetUI_ButtonInteractable(m_RewardInfoButton, isIdle);
    SetUI_ButtonInteractable(m_GameInfoButton, isIdle);
    SetUI_ToggleInteractable(m_EvenCheckButton, isIdle && ChoicesLeft() > 0);
    SetUI_ToggleInteractable(m_OddCheckButton, isIdle && ChoicesLeft() > 0);
    SetUI_ToggleInteractable(m_AutoCheckButton, hasDice);
  }
  // A roll under way is still played to its end. With the toggle off, DiceFinish does not begin
  // another.
  void OnButtonAutoCancel() {
    m_AutoCheckButton->SetOn(false);
    ChangeDiceButton();
  }
  void OnButtonCheckEven() { Choose(*m_EvenCheckButton, *m_OddCheckButton); }
  void OnButtonCheckOdd() { Choose(*m_OddCheckButton, *m_EvenCheckButton); }
  void Choose(const Toggle& chosen, Toggle& other) {
    // Switching a choice off needs no further action. Switching one on excludes the other choice
    // and the automatic mode.
    if (phase_ != Phase::Idle || !chosen.IsOn()) return;
    other.SetOn(false);
    OnButtonAutoCancel();
  }
  void OnButtonRewardInfo() {
    if (phase_ == Phase::Idle) Screens::PopUp("KxGamePopup_TowerReward", false);
  }
  void OnButtonGameDesc() {
    if (phase_ != Phase::Idle) return;
    Screens::PopUp("KxGamePopup_Desc",
                   Value::List{ResManagerMessage::GetMsg(rulesTitle), ResManagerMessage::GetMsg(rulesText)});
  }

  // --- A roll

  void OnButtonDice() {
    if (phase_ != Phase::Idle) return;
    // The request is not sent without a die. A failed send takes the same way out, so that an
    // automatic run also ends properly.
    if (DiceOwned() < 1 ||
        !Net::SendPacket_EventMarble(m_AutoCheckButton->IsOn(), m_EvenCheckButton->IsOn(), m_OddCheckButton->IsOn()))
      return GiveUpRoll();
    phase_ = Phase::Asking;
    Sound::Play("MARBLE_dice_start");
    // The toggle counts as 1 when it is on, so manual rolls leave the counter alone.
    m_nAutoDiceNowCount += m_AutoCheckButton->IsOn();
    ShowAutoCount();
    ChangeDiceButton();
    roll_ = Start(WatchRequest());
  }
  /// An answer that is refused, damaged or lost tells nobody. A good one ends this routine.
  Routine WatchRequest() {
    // A wait that is over does not tell a good answer from a lost one. The pause after it gives a
    // good answer time to stop this routine before the roll is given up.
    co_await Until([] { return !NetworkManager::m_clientSocket.IsAwaited(); });
    co_await Seconds(pauseTime);
    GiveUpRoll();
  }
  void GiveUpRoll() {
    // The toggle must go off first. Otherwise DiceFinish would call OnButtonDice, which with no
    // dice or a failed send would come back here without end.
    m_AutoCheckButton->SetOn(false);
    DiceFinish();
  }
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult) override {
    // A refused answer is left to WatchRequest, which is still running and gives the roll up.
    if (packet != PacketProtocol::IC_EventMarble || nResult != 0) return;
    const Net::MarbleRoll& roll = Net::LastMarbleRoll();
    // The collected list keeps its own copy of the entry, independent of the last roll's record.
    if (roll.isAutomatic && roll.reward.HasCome()) m_lAutoInventoryDatas->Datas.push_back(roll.reward.entry->Clone());
    phase_ = Phase::Playing;
    // A choice of even or odd holds for one roll, so both are cleared once it has been answered.
    m_EvenCheckButton->SetOn(false);
    m_OddCheckButton->SetOn(false);
    // WatchRequest has to stop here, or it would call GiveUpRoll in the middle of the playback.
    roll_.Stop();
    roll_ = Start(PlayRoll(roll));
  }
  // The roll is taken by value, so the routine keeps its own copy across its waits, whatever
  // becomes of the record it came from.
  Routine PlayRoll(Net::MarbleRoll roll) {
    co_await UpdateDiceAnimation(roll.face);
    // The walk stops at the finish: a landing slot of 53 is played as 50.
    co_await Walk(std::min(roll.landingSlot, finishSlot));
    co_await Seconds(pauseTime);
    // The session's slot is where the turn really ends, after any special move. Landing on a
    // JumpStartSlot at 12 with 27 in the session walks to 12 and then jumps to 27.
    const std::int32_t end = UserData::sEventMarbleData->nNowSlot;
    if (const char* const sound = SoundOfSpecialMove(end)) {
      Sound::Play(sound);
      co_await MoveTo(end);
      co_await Seconds(pauseTime);
    }
    // The counters are refreshed before the popup, while the buttons wait for DiceFinish.
    UpdateChangeData();
    ShowReward(roll.reward);
  }
  Routine UpdateDiceAnimation(std::int32_t face) {
    UtilFunction::SetUI_ImageEnabled(m_DiceResult, ResManager::GetResSprite(Format("marble_dice{0}", face)));
    m_DiceAni->SetActive(true);
    co_await Seconds(pauseTime);
    Sound::Play("MARBLE_dice_stop");
    co_await Seconds(pauseTime);
    m_DiceAni->SetActive(false);
  }
  Routine Walk(std::int32_t landingSlot) {
    Sound::Play("Footstep");
    while (m_nMoveSlot < landingSlot) co_await MoveTo(m_nMoveSlot + 1);
    Sound::Stop("Footstep");
    Sound::Play("Footstep_Stop");
  }
  Routine MoveTo(std::int32_t slot) {
    // The slot is stored even if it has no panel, as Walk loops on this value and would never end
    // if it stood still.
    m_nMoveSlot = slot;
    if (!PanelOf(slot)) co_return;
    FaceAlong(slot);
    const Vec2 from = m_Character->AnchoredPosition(), to = PanelOf(slot)->AnchoredPosition();
    for (float elapsed = 0; elapsed < stepTime;) {
      co_await NextFrame();
      elapsed += Clock::DeltaTime();
      // The share of the way is capped at 1, so a long frame puts the marker exactly on the panel
      // and not beyond it.
      m_Character->SetAnchoredPosition(from + (to - from) * std::min(elapsed / stepTime, 1.f));
    }
  }
  /// None: the marker stays where it has landed.
  const char* SoundOfSpecialMove(std::int32_t target) const {
    // The type is read from the set on display. After a finished track the session may already
    // count the next set, whose slots can differ.
    switch (eMarbleSlotType(SlotOf(shownSet_, m_nMoveSlot).Slot_type)) {
      case eMarbleSlotType::BackSlot: return "MARBLE_move_back";
      case eMarbleSlotType::JumpStartSlot: return target > m_nMoveSlot ? "MARBLE_move_jump" : "MARBLE_move_slide";
      case eMarbleSlotType::RestartSlot: return "MARBLE_move_start";
      default: return nullptr;
    }
  }
  void ShowReward(const Net::Reward& reward) {
    // Without a reward there is no popup whose closing could end the roll, so it is finished
    // directly.
    if (!reward.HasCome()) return DiceFinish();
    const Ptr<RewardShowData> shown = Net::ShowDataOf(reward);
    // In an automatic run the popup closes by itself, and the run goes on without a tap.
    shown->isAutoClose = m_AutoCheckButton->IsOn();
    // The page may have been closed or destroyed while the popup was open. The check keeps the
    // callback from starting another roll on such a page.
    Net::ShowReward(shown, {}, [self = Ref(this)] {
      if (self && self->ActiveAndEnabled()) self->DiceFinish();
    });
  }
  void DiceFinish() {
    // The phase has to be Idle before the calls below, since ChangeDiceButton opens the controls
    // by it and OnButtonDice refuses to roll otherwise.
    phase_ = Phase::Idle;
    // The board is rebuilt only if it no longer matches the session. After the finish, the marker
    // stands on 50 while NowSlot gives 0, so the new board starts with the marker at the
    // beginning.
    if (shownSet_ != CurrentSet() || m_nMoveSlot != NowSlot()) BuildBoard();
    UpdateChangeData();
    ChangeDiceButton();
    // The collected things stay in the list until the run is over, however it ends.
    if (m_AutoCheckButton->IsOn()) return OnButtonDice();
    if (m_lAutoInventoryDatas->Datas.empty()) return;
    // The full list goes to the popup and a fresh one takes its place, so the next run neither
    // shows these things again nor adds to the list on display.
    Screens::PopUp("KxGamePopup_GetItemList",
                   Value::List{std::exchange(m_lAutoInventoryDatas, Make<ListInventoryDatas>()),
                               ResManagerMessage::GetMsg(gotThings)});
  }

  Ref<Text> m_CompleteCountText, m_DiceAmountText, m_AutoCountText, m_EvenCountText, m_OddCountText;
  std::vector<Ref<Object>> m_lSlotPanels;  // anchored like the marker
  Ref<Object> m_SlotMarbleCard, m_Character, m_DiceAni;
  Ref<Toggle> m_AutoCheckButton, m_EvenCheckButton, m_OddCheckButton;
  Ref<Button> m_DiceStartButton, m_DiceDisableButton, m_DiceCancelButton, m_RewardInfoButton, m_GameInfoButton;
  Ref<Image> m_DiceResult;

  Phase phase_ = Phase::Idle;
  RoutineHandle roll_;
  std::int32_t shownSet_ = 0, m_nMoveSlot = 0, m_nAutoDiceNowCount = 0, m_nAutoDiceTotalCount = 0;
  Ptr<ListInventoryDatas> m_lAutoInventoryDatas = Make<ListInventoryDatas>();
};
REGISTER_COMPONENT(KxGamePopup_Event_Marble);
