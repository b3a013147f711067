/*
 * Draws the bingo card of the current weekday and sends the requests for earned pieces. Draw picks
 * the table row, lets DrawCells and DrawLines rebuild the cells and line rewards, then has
 * DrawProgress fill the gauge, texts and buttons. New stamps are found by comparing the session's
 * record with m_sPrevEventBingoData, a copy taken when the page opens and again at the end of a
 * drawing. The delay returned by DrawCells runs on into DrawLines, so the line rewards follow the
 * cells.
 */
#include <algorithm>
#include <array>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_event_Bingo.h"
#include "data/resources/ResManagerMessage.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "events/boards/BingoCards.h"
#include "events/common/EventPage.h"
#include "events/common/EventQuest.h"
#include "events/common/PageParts.h"
#include "net/records/Account.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/requests/events/EventBoards.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ButtonInteractable, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

/// The card of the day. A daily counter earns pieces; the server tells which cells they stamp and which lines are full.
class KxGamePopup_Event_Bingo : public EventPage {
 public:
  KxGamePopup_Event_Bingo() { m_GMEventType = _tagGMEVENT_TYPE::EVENTPAGE_BINGO; }
  void OnEnable() override {
    EventPage::OnEnable();
    // A deep copy is needed, since a shared record would change together with the session and
    // nothing would ever look new. Taking it on opening keeps stamps from earlier visits from
    // being played again.
    m_sPrevEventBingoData = UtilFunction::FieldDeepClone<EventBingoData>(UserData::sEventBingoData);
  }
  void OnFrame() override {
    EventPage::OnFrame();
    if (EndTime() > 0) SetUI_Text(m_TodayRemainTimeText, UtilFunction::GetMidnightRemainTime());
  }
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_TodayRemainTimeText, m_ApValueAmount, m_GetBingoPieceText, m_BingoPieceAmount, m_SubRewardAmount,
           m_TotalRewardText, m_RecieveButton, m_RecieveAllButton, m_Gauge);
    FIELDS(f, m_HeroIconList, m_StampIconList, m_RewardItemList1, m_RewardItemList2, m_RewardItemList3,
           m_RewardItemList4, m_SlotBingoHeroCard, m_SlotBingoItemCard);
    CALLS(f, OnButtonReceive, OnButtonReceiveAll);
  }

 private:
  // This gives 25 cells and 12 lines: five rows, five columns and two diagonals.
  static constexpr std::int32_t side = 5, cells = side * side, lines = 2 * side + 2, firstQuest = 79800;
  static constexpr std::int32_t piecesOfDay = 21230, piecesReady = 21231;
  static constexpr float stampInterval = 0.1f;

  /// The host draws once for each answer, so that what differs from the drawing before is what has just been stamped.
  void Draw() override {
    // The weekday is that of the player's configured time zone, not of GMT, and the table keys lie
    // one above the DayOfWeek number.
    const int weekday = UtilFunction::GetNowGmTime().Plus(UserData::sOptionData->TimeZoneOffset).DayOfWeek();
    const auto row = DataItem_event_Bingo::Instance()->GetResource(weekday + 1);
    if (!row) return;
    // DrawCells runs first, as its result is the delay from which DrawLines goes on counting.
    DrawLines(row->excelData, DrawCells(row->excelData));
    DrawProgress(row->excelData);
    // The copy is renewed only after cells and lines have been compared with the old one. Done
    // earlier, it would hide the new stamps.
    m_sPrevEventBingoData = UtilFunction::FieldDeepClone<EventBingoData>(UserData::sEventBingoData);
  }
  /// The result: when the last new stamp lands.
  float DrawCells(const stDataItem_event_Bingo& card) {
    m_HeroIconList->DestroyChildren();
    m_StampIconList->DestroyChildren();
    float delay = 0;
    for (std::int32_t cell = 0; cell < cells; ++cell) {
      const bool isStamped = UserData::sEventBingoData->dPieceDatas->Datas.Has(cell);
      const bool isNew = isStamped && !m_sPrevEventBingoData->dPieceDatas->Datas.Has(cell);
      // The delay grows for new stamps alone. If cells 3 and 7 are new, they land after 0.1 and
      // 0.2 seconds, and 0.2 is returned.
      if (isNew) delay += stampInterval;
      // Both layers get a card for the same cell, even when it has no stamp, so that their
      // children stay in step.
      PageParts::AddCard<SlotBingoHeroCard>(m_HeroIconList, m_SlotBingoHeroCard)
          ->SetCardData(card.Bingo_num[cell], false, 0, false, true);
      PageParts::AddCard<SlotBingoHeroCard>(m_StampIconList, m_SlotBingoHeroCard)
          ->SetCardData(card.Bingo_num[cell], isStamped, delay, isNew, false);
    }
    return delay;
  }
  void DrawLines(const stDataItem_event_Bingo& card, float delay) {
    const std::array<Object*, 4> strips = {m_RewardItemList1, m_RewardItemList2, m_RewardItemList3, m_RewardItemList4};
    for (Object* const strip : strips) strip->DestroyChildren();
    for (std::int32_t line = 0; line < lines; ++line) {
      const bool isRewarded = UserData::sEventBingoData->dRewardDatas->Datas.Has(line);
      const bool isNew = isRewarded && !m_sPrevEventBingoData->dRewardDatas->Datas.Has(line);
      // Counting goes on from the cells: after a last cell at 0.2 seconds the first new line lands
      // at 0.3.
      if (isNew) delay += stampInterval;
      Object* const strip = line == lines - 1 ? strips.back() : strips[std::size_t(line / side)];
      PageParts::AddCard<SlotBingoItemCard>(strip, m_SlotBingoItemCard)
          ->SetCardData(card.rewarditem[line], card.reward_count[line], isRewarded, delay, isNew);
    }
  }

  struct Progress {
    std::int32_t earned = 0, value = 0, maximum = 0;  // pieces; the way to the next
  };
  // The quests' requirements are totals for the day, and must rise from piece to piece. With 10,
  // 30 and 60 required and a count of 40, two pieces are earned and the way to the third is 40 -
  // 30 = 10 out of 60 - 30 = 30.
  static Progress ReadProgress(std::int32_t pieces) {
    const std::int32_t count = EventQuests::Read(firstQuest, EventQuests::Kept::Daily, false).count;
    std::int32_t earned = 0, passed = 0;
    for (std::int32_t piece = 0; piece < pieces; ++piece) {
      const auto quest = DataQuest_Achievement::Instance()->GetResource(firstQuest + piece);
      // A piece without a quest row is passed over and does not count as earned.
      if (!quest) continue;
      if (count < quest->excelData.require) return {earned, count - passed, quest->excelData.require - passed};
      ++earned;
      passed = quest->excelData.require;
    }
    // With no further piece to earn, the gauge and its text get 0 out of 0.
    return {earned, 0, 0};
  }
  void DrawProgress(const stDataItem_event_Bingo& card) {
    const std::int32_t most = DataMain_Config::GetConfigInt("c_event_bingo_max_piece");
    const std::int32_t received = UserData::sEventBingoData->dPieceDatas->Datas.Count();
    const Progress progress = ReadProgress(std::min(most, cells));
    PageParts::SetGauge(m_Gauge, progress.value, progress.maximum);
    // More pieces may have been received than the counter now accounts for, so the difference is
    // kept from going below zero.
    SetUI_Text(m_GetBingoPieceText, ResManagerMessage::GetMsg(piecesReady, std::max(progress.earned - received, 0)));
    SetUI_Text(m_ApValueAmount, Format("{0}/{1}", progress.value, progress.maximum));
    SetUI_Text(m_BingoPieceAmount, Format("{0}/{1}", received, most));
    // The index is the number of pieces received, which is the entry of the next one. A full card
    // has no next entry, and the check keeps the index inside the array.
    SetUI_TextNumber(m_SubRewardAmount, received < cells ? card.sub_rewarditem[received] : 0);
    SetUI_Text(m_TotalRewardText, ResManagerMessage::GetMsg(piecesOfDay, most));
    SetUI_ButtonInteractable(m_RecieveButton, received < progress.earned);
    SetUI_ButtonInteractable(m_RecieveAllButton, received < progress.earned);
  }
  void OnButtonReceive() { Net::SendPacket_EventBingo(Net::BingoPieces::One); }
  void OnButtonReceiveAll() { Net::SendPacket_EventBingo(Net::BingoPieces::All); }

  Ref<Text> m_TodayRemainTimeText, m_ApValueAmount, m_GetBingoPieceText, m_BingoPieceAmount, m_SubRewardAmount,
      m_TotalRewardText;
  Ref<Button> m_RecieveButton, m_RecieveAllButton;
  Ref<Slider> m_Gauge;
  Ref<Object> m_HeroIconList, m_StampIconList, m_SlotBingoHeroCard, m_SlotBingoItemCard;
  Ref<Object> m_RewardItemList1, m_RewardItemList2, m_RewardItemList3, m_RewardItemList4;  // rows, columns, diagonals
  Ptr<EventBingoData> m_sPrevEventBingoData = Make<EventBingoData>();
};
REGISTER_COMPONENT(KxGamePopup_Event_Bingo);
