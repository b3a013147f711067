/*
 * Runs a throwing contest in which hits are added up locally and reported in batches. A touch
 * takes its damage from a table row chosen by a seed plus the throws so far, adds it to the batch
 * and restarts a timer. The frame handler sends the batch after half a second without a throw, and
 * the answer redraws the page and allows touching again. isTouching marks an open batch, while
 * CanTouch gates new throws. The frame handler also compares seasons and offers a reset through a
 * dialog when the stored one is old.
 */
#include <vector>

#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_Event_Throw_RT.h"
#include "data/item/DataItem_Event_Throw.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/Sound.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/common/PageParts.h"
#include "events/common/SlotGaugeCard.h"
#include "events/games/SnowField.h"
#include "events/games/SnowRankingBox.h"
#include "net/records/Inventory.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/requests/Requests.h"
#include "net/requests/events/EventBoards.h"
#include "net/requests/events/EventContests.h"
#include "net/session/UserData.h"
#include "ui/Presentation.h"
#include "ui/RoutineGuards.h"
#include "ui/UiSetters.h"
#include "ui/effects/KX_Skelo_Animation.h"
#include "ui/stack/RvSceneManager.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

/// Snowballs are thrown at one boss after the other. Their damage comes from a table, and goes to the server in a batch
/// once the player pauses.
class KxGamePopup_Event_Snow : public EventPage {
 public:
  KxGamePopup_Event_Snow() { m_GMEventType = _tagGMEVENT_TYPE::EVENTPAGE_SNOW; }
  void OnEnable() override {
    EventPage::OnEnable();
    ListenToAnswers();
    Net::SnowBatchAnswered().Add(this, &KxGamePopup_Event_Snow::OnResponseEventSnow);
    // An answer that comes while the page is disabled finds no listener, so CanTouch could stay
    // false after a batch sent by OnDisable. This line allows touching again when the page
    // returns.
    CanTouch = !isTouching;
    curSeason = UtilFunction::GetThrowEventSeason();
    if (RvSceneManager::Instance()) RvSceneManager::Instance()->Audio_PlayMusic("bgm_event_snow", false);
  }
  void OnDisable() override {
    EventPage::OnDisable();
    Net::SnowBatchAnswered().RemoveOf(this);
    if (isTouching) OnSendPacket();  // what was thrown counts
    if (RvSceneManager::Instance()) RvSceneManager::Instance()->Audio_BeforeMusic();
  }
  void OnFrame() override {
    EventPage::OnFrame();
    DrawSeasonClock();
    // The time is added only while a batch is open, and each throw sets it back to 0. Throws at
    // 0.0, 0.4 and 0.8 seconds therefore go out together in the first frame after 1.3 seconds.
    if (isTouching && (takeSec += Clock::DeltaTime()) > duration) OnSendPacket();
    // Repeated each frame until the dialog has been opened; the flag then keeps a second one from
    // appearing before the reset is answered.
    if (!isCheckSeason) CheckSeason();
  }
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, SnowGame, m_TicketAmountText, m_NormalButton, m_PowerButton, m_NormalButtonText, m_PowerButtonText,
           m_NormalCheck, m_PowerCheck);
    FIELDS(f, m_RemainSeasonTimeText, m_SeasonText, m_CurScoreText, m_CurRequireScoreText, m_SkeloList,
           m_SkeloControll);
    FIELDS(f, m_QuestRewardPanel, m_SlotGaugeCard, m_Gauge, m_RewardPanel, m_RewardCnt, m_RewardScore,
           m_RewardCriticalScore, m_Ranking);
    CALLS(f, OnButtonNormal, OnButtonPower, OnButtonTouch, OnButtonRankingAndRewardInfo, OnButtonInfo);
  }

 private:
  static constexpr float duration = 0.5f;  // of the pause that ends a batch
  static constexpr std::int32_t tableRows = 200;
  enum Message : std::int32_t {
    aboutEvent = 21547,
    beingCounted = 21604,
    seasonEndsIn = 21615,
    damageRange = 21616,
    rules = 21623,
    damageDealt = 21624,
    tooFewBalls = 21630,
    seasonIsCounted = 21633,
    newSeason = 21634
  };
  template <class... Args>
  static std::string TextOf(std::int32_t message, const Args&... args) {
    return ResManagerMessage::GetMsg(message, args...);
  }
  static std::int32_t Tuning(const char* key) { return DataMain_Config::GetConfigInt(key); }
  static bool IsDialogOpen() { return Screens::IsSceneActive("OpTypedPopup"); }
  static void Tell(std::int32_t message) {
    if (!IsDialogOpen()) Dialogs::ShowMessage(message);
  }
  std::int32_t Tickets() const {
    // The event record names the ticket item. Without a record the count is 0, and OnButtonTouch
    // refuses the throw.
    const Ptr<GMEventData> event = UserData::lGMEventDatas->GetData(m_GMEventType);
    return event ? InventoryDatas::GetAmountByItemID(event->nValue3) : 0;
  }

  // --- Drawing

  void FindObjects() override {
    EventPage::FindObjects();
    SetUI_Text(m_NormalButtonText,
               TextOf(damageRange, Tuning("c_normal_shot_min_damage"), Tuning("c_normal_shot_max_damage")));
    SetUI_Text(m_PowerButtonText,
               TextOf(damageRange, Tuning("c_power_shot_min_damage"), Tuning("c_power_shot_max_damage")));
    // The answer arrives in HandleEventManagerCheckPacketResponse, which redraws just the ranking
    // box.
    if (NetworkManager::Instance()) Net::SendPacket_EventSnowRanking();
  }
  void Draw() override {
    const EventSnowData& snow = *UserData::sEventSnowData;
    SetUI_TextNumber(m_TicketAmountText, Tickets());
    DrawMode();
    // Has to come before the gauge and the score texts, because it sets nLastRequire, the maximum
    // that both of them show.
    DrawThresholds(snow);
    DrawGauge(snow.nScore);
    SetUI_TextNumber(m_CurScoreText, snow.nScore);
    SetUI_Text(m_CurRequireScoreText, "/ " + UtilFunction::GetNumberComma(nLastRequire));
    // nElement is the index of the boss from 0. The matching one is shown and handed to the
    // controller; an index beyond the list hides them all and leaves the controller with its
    // former boss.
    for (std::int32_t set = 0; KX_Skelo_Animation * boss : m_SkeloList) {
      const bool isShown = set++ == snow.nElement;
      SetUI_ActiveSelf(boss, isShown);
      if (isShown) m_SkeloControll->kxSkeloAnimation = boss;
    }
    m_Ranking->UpdateRankingInfo();
  }
  void DrawMode() {
    // The button on show is the one for the mode that is not selected, together with the check of
    // the selected one: in power mode the normal button and the power check are visible.
    SetUI_ActiveSelf(m_NormalButton, isPowerSelected);
    SetUI_ActiveSelf(m_PowerCheck, isPowerSelected);
    SetUI_ActiveSelf(m_PowerButton, !isPowerSelected);
    SetUI_ActiveSelf(m_NormalCheck, !isPowerSelected);
  }
  void DrawThresholds(const EventSnowData& snow) {
    std::vector<const stDataItem_Event_Throw*> steps;
    // nElement counts from 0 and Set_Index from 1, so element 0 collects the rows of set 1. They
    // stay in the table's order, and the code relies on the last one having the highest Boss_HP.
    for (const auto& [key, row] : DataItem_Event_Throw::Instance()->GetResEnumerator())
      if (row->excelData.Set_Index == snow.nElement + 1) steps.push_back(&row->excelData);
    // For a set without rows the former value stays, which is 0 at first; OnButtonTouch throws
    // nothing while it is below 1.
    if (!steps.empty()) nLastRequire = steps.back()->Boss_HP;
    m_QuestRewardPanel->DestroyChildren();
    for (const stDataItem_Event_Throw* step : steps) {
      auto* const card = PageParts::AddCard<SlotGaugeCard>(m_QuestRewardPanel, m_SlotGaugeCard);
      card->SetCardData(step->Reward_item, step->Reward_amount,
                        snow.nScore >= step->Boss_HP ? _tagQUESTSTATUS::FINISH : _tagQUESTSTATUS::PROGRESS,
                        step != steps.back(), UtilFunction::GetNumberComma(step->Boss_HP));
      // A card stands at its share of the whole health: steps of 200, 500 and 1000 get the
      // vertical anchors 0.2, 0.5 and 1. Equal anchors and a zero offset keep it at that share
      // whatever the panel's height. The test avoids a division by zero.
      const Vec2 anchor{0.5f,
                        nLastRequire > 0 ? static_cast<float>(step->Boss_HP) / static_cast<float>(nLastRequire) : 0};
      card->object->SetAnchors(anchor, anchor);
      card->object->SetAnchoredPosition({});
    }
  }
  void DrawGauge(std::int32_t score) {
    constexpr float seconds = 0.8f;
    // A fill still running from an earlier draw would go on moving the gauge and overwrite the
    // value set here.
    gaugeRoutine_.Stop();
    // Until the first accepted answer, and again after a season reset, the gauge jumps straight to
    // the score.
    if (!isGaugeEffectOn) return PageParts::SetGauge(m_Gauge, score, nLastRequire);
    m_Gauge->SetMax(static_cast<float>(nLastRequire));
    gaugeRoutine_ =
        Start(UtilFunction::UnitHPGaugeRoutine(0, seconds * Clock::TimeScale(), m_Gauge, static_cast<float>(score)));
  }

  // --- Seasons

  void DrawSeasonClock() {
    if (curSeason <= 0) return;
    const std::int32_t counting = UtilFunction::checkThrowEventRewardCalulate();
    const std::int32_t end = UtilFunction::GetThrowEventWeekRewardCalcurateTime();
    // While the rewards are being counted the clock runs to the end itself. Otherwise it aims
    // earlier by the configured time: an end of 10000 and a setting of 600 give 9400.
    const std::int32_t shownEnd = counting >= 1 ? end : end - Tuning("c_arena_shutdown_time");
    const std::int64_t left = UtilFunction::GetRemainTime(shownEnd);
    // With nothing left, both texts keep what they last showed.
    if (left < 1) return;
    if (left >= 3 * secondsPerDay) m_RemainSeasonTimeText->SetColor({1, 1, 1, 1});
    PageParts::ShowCountdown(m_RemainSeasonTimeText, shownEnd);
    SetUI_Text(m_SeasonText, counting >= 1 ? TextOf(seasonIsCounted, curSeason) : TextOf(seasonEndsIn));
  }
  void CheckSeason() {
    const std::int32_t season = UserData::sEventSnowData->nSeason;
    // Goes on only if the stored season is older than the current one: 4 against 5 does, 5 against
    // 5 does not. A stored season of 0 is left alone.
    if (season <= 0 || season >= UtilFunction::GetThrowEventSeason()) return;
    if (EndTime() == 0) return Screens::CheckSceneClose("KxGamePopup_Event");
    // No reset is offered once the event is over. If another dialog is open, the next frame tries
    // again, because isCheckSeason has not been set yet.
    if (UtilFunction::GetRemainTime(EndTime()) < 1 || IsDialogOpen()) return;
    isCheckSeason = true;
    // The reset request is the dialog's callback, so it is not sent at this point. Its answer
    // clears isCheckSeason.
    Dialogs::ShowMessage(std::int32_t{newSeason}, Net::SendPacket_EventSnowReset);
  }
  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t nResult) override {
    if (packet == PacketProtocol::IC_EventSnowRanking) m_Ranking->UpdateRankingInfo();
    if (packet != PacketProtocol::IC_EventSnowReset) return;
    // Cleared on failure as well, so that CheckSeason offers the reset again as long as the stored
    // season is old.
    isCheckSeason = false;
    if (nResult != 0) return;
    curSeason = UtilFunction::GetThrowEventSeason();
    // The score of the new season is put on the gauge at once instead of filling up to it.
    isGaugeEffectOn = false;
    Net::SendPacket_EventSnowRanking();
    MakeList();
  }

  // --- Throwing

  void OnButtonTouch() {
    if (!CanTouch) return;
    if (UtilFunction::checkThrowEventRewardCalulate() >= 1) return Tell(beingCounted);
    // The inventory does not yet reflect the open batch, so the cost covers its throws and this
    // one: after 4 normal throws at least 5 tickets are needed. One cost fits the whole batch
    // because SelectMode keeps the mode fixed meanwhile.
    if (Tickets() < (isPowerSelected ? Net::powerThrowCost : 1) * (batch_.Throws() + 1)) return Tell(tooFewBalls);
    // Rows are numbered from 1 to 200 and wrap round: with seed 198, the second throw of a batch
    // uses row 200 and the third uses row 1.
    const auto roll = DataMain_Event_Throw_RT::Instance()->GetResource((batch_.Throws() + nRandomSeed) % tableRows + 1);
    // Without a row or a known health the touch is dropped silently, before anything is counted.
    if (!roll || nLastRequire < 1) return;
    AddToBatch(roll->excelData);
    takeSec = 0;
    isTouching = true;
    Sound::Play("EVENT_snow_atk");
    SnowGame->SnowballFire();
    // Throwing stops as soon as the stored score and the batch together reach the boss's health:
    // with 900 stored and a health of 1000, a batch worth 100 is the last. That batch still goes
    // out after the pause. The first operand makes the whole sum 64 bits wide, so large totals do
    // not overflow.
    CanTouch =
        std::int64_t{UserData::sEventSnowData->nScore} + batch_.totalDamage + batch_.totalCriticalDamage < nLastRequire;
  }
  void AddToBatch(const stResData_Event_Throw_RT& roll) {
    const std::int32_t damage = isPowerSelected ? roll.power_damage : roll.normal_damage;
    // A judgement below 1 is a plain hit. Both kinds are summed and counted apart, as the answer
    // is also shown in two texts.
    if (roll.critical_judgement < 1) {
      batch_.totalDamage += damage;
      ++batch_.totalCount;
    } else {
      // The division comes first: a setting of 200 doubles the damage, so a hit of 30 adds 60.
      batch_.totalCriticalDamage += damage * (Tuning("c_shot_critical_damage") / 100);  // whole multiples only
      ++batch_.totalCriticalCount;
    }
  }
  void OnSendPacket() {
    // The answer turns touching on again, at once for a refused batch and after the reward display
    // for an accepted one.
    isTouching = CanTouch = false;
    if (NetworkManager::Instance()) Net::SendPacket_EventSnow(nRandomSeed, batch_, nLastRequire, isPowerSelected);
    // Has to stand between sending, which needs the seed the batch began with, and clearing, which
    // loses the number of throws. Seed 198 becomes 3 after 5 throws; the last of them used row 3,
    // and the next batch goes on with row 4.
    nRandomSeed = (nRandomSeed + batch_.Throws()) % tableRows;
    batch_ = {};
  }
  void OnResponseEventSnow(const Net::SnowCredit& credit) {
    if (credit.isRefused)
      CanTouch = true;
    else
      Start(UpdateData(credit));
  }
  // The answer is taken by value, because a coroutine does not keep an object alive that it
  // receives by reference.
  Routine UpdateData(Net::SnowCredit credit) {
    isGaugeEffectOn = true;
    MakeList();
    SetUI_Text(m_RewardCnt, Format("+{0}", credit.gained));
    ShowDamage(m_RewardScore, credit.afterScore);
    ShowDamage(m_RewardCriticalScore, credit.afterCriticalScore);
    {
      // The inner block limits the guard's life: it is destroyed after the one second and before
      // touching is allowed again.
      const ShownWhile reward(m_RewardPanel);
      DrawEquipTextEffect();
      co_await Seconds(1);
    }
    CanTouch = true;
  }
  // Damage of 0 hides its text, so a batch without critical hits shows one line instead of two.
  static void ShowDamage(Text* text, std::int32_t damage) {
    SetUI_ActiveSelf(text, damage >= 1);
    SetUI_Text(text, TextOf(damageDealt, damage));
  }
  /// It pops up, rises and fades within a second.
  void DrawEquipTextEffect() {
    Object* const panel = m_RewardPanel->object;
    // The last run left the panel moved and faded out, so position, scale and alpha are put back
    // before the routines start.
    panel->SetLocalPosition({53, 34, 0});
    panel->SetLocalScale(0.f);
    m_RewardPanel->SetAlpha(1);
    // The two times in each move and in the fade add up to 1 second (0.3 + 0.7, 0.8 + 0.2, 0.6 +
    // 0.4), the time UpdateData waits. Changing one means changing the others and that wait.
    Start(UtilFunction::MoveFromHereRoutine(0.3f, 0.7f, panel, 0, 120));
    Start(UtilFunction::MoveFromHereRoutine(0.8f, 0.2f, panel, 0, 20));
    Start(UtilFunction::FadeOutRoutine(0.6f, 0.4f, m_RewardPanel));
    Start(UtilFunction::ScaleRoutine(0, 0.1f, 1, panel));
  }

  // --- The other buttons

  void SelectMode(bool isPower) {
    // A batch is sent with a single mode for all its throws, so the mode is fixed until the batch
    // has gone out.
    if (isTouching) return;
    isPowerSelected = isPower;
    DrawMode();
  }
  void OnButtonNormal() { SelectMode(false); }
  void OnButtonPower() { SelectMode(true); }
  void OnButtonRankingAndRewardInfo() { Screens::PopUp("KxGamePopup_ThrowEventRank"); }
  void OnButtonInfo() { Screens::PopUp("KxGamePopup_Desc", Value::List{TextOf(aboutEvent), TextOf(rules)}); }

  Ref<KX_Event_Snow_Game> SnowGame;
  Ref<KX_Event_Snow_UnitControll> m_SkeloControll;
  std::vector<Ref<KX_Skelo_Animation>> m_SkeloList;  // by set
  Ref<Text> m_TicketAmountText, m_NormalButtonText, m_PowerButtonText, m_RemainSeasonTimeText, m_SeasonText;
  Ref<Text> m_CurScoreText, m_CurRequireScoreText, m_RewardCnt, m_RewardScore, m_RewardCriticalScore;
  Ref<Object> m_NormalButton, m_PowerButton, m_NormalCheck, m_PowerCheck, m_QuestRewardPanel, m_SlotGaugeCard;
  Ref<Slider> m_Gauge;
  Ref<CanvasGroup> m_RewardPanel;
  Ref<SnowRankingBox> m_Ranking;

  Net::SnowBatch batch_;  // not sent yet
  bool isPowerSelected = false, CanTouch = true;
  bool isTouching = false;     // a batch is being collected
  bool isCheckSeason = false;  // the new season has been told, and its reset not answered
  bool isGaugeEffectOn = false;
  float takeSec = 0;  // since the last throw
  // The seed is an offset into the damage table and moves on with each batch sent.
  std::int32_t nRandomSeed = Random::Range(0, tableRows), curSeason = 0;
  std::int32_t nLastRequire = 0;  // the boss's whole health
  RoutineHandle gaugeRoutine_;
};
REGISTER_COMPONENT(KxGamePopup_Event_Snow);
