/*
 * Shows the two heroes of the current match with their shares of the votes and leads to the voting
 * popup. Enabling the page requests the vote data; that answer, like the one to a vote, rebuilds
 * the page. Drawing looks up the match and stores its order, its date and the hero of each side,
 * and the frame clock and the buttons work from these stored values. After a vote the highlight of
 * the chosen side is played.
 */
#include <vector>

#include "cards/hero/HeroDisplay.h"
#include "cards/rules/GameDataDisplay.h"
#include "data/hero/DataHero_HeroBase.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "events/common/EventPage.h"
#include "events/rankings/TournamentBracket.h"
#include "net/records/HeroShowData.h"
#include "net/records/Inventory.h"
#include "net/records/MiniGames.h"
#include "net/records/ServerEvents.h"
#include "net/requests/Requests.h"
#include "net/requests/events/EventContests.h"
#include "net/requests/events/EventDots.h"
#include "net/requests/events/EventPages.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

/// The match of the tournament that is being voted on.
class KxGamePopup_Event_Tournament : public EventPage {
 public:
  // One hero's half of the page. DrawSide sets nHeroID, and the vote counts, the highlight and the
  // buttons read it afterwards, so it has a meaning only once the page has been drawn.
  struct Side {
    Ref<Object> HeroSkeloBase, RedDot;
    Ref<Text> HeroNameText, VoteRateText, VoteCountText;
    Ref<Slider> Gauge;
    Ref<TweenAlpha> Highlight;
    std::int32_t nHeroID = 0;  // 0: not decided
    void Describe(Fields& f) {
      FIELDS(f, HeroSkeloBase, RedDot, HeroNameText, VoteRateText, VoteCountText, Gauge, Highlight);
    }
  };
  KxGamePopup_Event_Tournament() { m_GMEventType = _tagGMEVENT_TYPE::EVENTPAGE_TOURNAMENT; }
  void OnEnable() override {
    EventPage::OnEnable();
    ListenToAnswers();
    if (NetworkManager::Instance()) Net::SendPacket_EventTournamentGetData();
  }
  void OnFrame() override {
    EventPage::OnFrame();
    // Without an end time, the clock text and isVoteFinish stay as they are.
    if (EndTime() == 0) return;
    const std::int64_t left = UtilFunction::GetRemainTime(m_nNextMatchDate);
    // Voting is open while at least one second is left: 1 still shows a time, 0 shows the closing
    // text. OnVoteButton relies on this flag.
    isVoteFinish = left < 1;
    SetUI_Text(m_MatchOrderRemainTimeText, isVoteFinish ? ResManagerMessage::GetMsg(votingClosed)
                                                        : UtilFunction::GetRemainTimeStr(static_cast<double>(left)));
  }
  void Describe(Fields& f) override {
    EventPage::Describe(f);
    FIELDS(f, m_Sides, m_MatchOrderRemainTimeText, m_MatchOrderText, m_TicketAmount);
    CALLS(f, OnEventInfoButton, OnMatchOrderInfoButton, OnHeroInfoButton, OnVoteButton, OnMoveEventButton);
  }

 private:
  static constexpr std::int32_t beforeFirstMatch = 21735, heroName = 21743, rulesTitle = 21747, rules = 21748,
                                votingClosed = 21752, ownVotes = 21760;
  // A number other than 0 means the right side, so the index stays within the two entries that
  // m_Sides must have.
  Side& SideOf(std::int32_t nNum) { return m_Sides[nNum == 0 ? 0 : 1]; }

  void Draw() override {
    const UtilFunction::TournamentMatch now = UtilFunction::GetEventTournamentMatchOrder();
    // Stored before the sides are drawn, because DrawSide and DrawShares look up their votes by
    // m_nMatchOrder.
    m_nMatchOrder = now.order;
    m_nNextMatchDate = now.nNextDate;
    const TournamentBracket::Match match = TournamentBracket::CaluelateMatch(m_nMatchOrder);
    // Left empty until OnFrame writes the time or the closing text.
    SetUI_Text(m_MatchOrderRemainTimeText, "");
    SetUI_TextNumber(m_TicketAmount, InventoryDatas::GetAmountByItemID(TournamentBracket::voteTicket));
    SetUI_ActiveSelf(m_MatchOrderText, m_nMatchOrder > 0);
    // The message numbers follow the order of the matches: match 1 uses 21736 and match 3 uses
    // 21738. Order 0 has none, which is why the text is hidden for it.
    if (m_nMatchOrder > 0) SetUI_Text(m_MatchOrderText, ResManagerMessage::GetMsg(beforeFirstMatch + m_nMatchOrder));
    DrawSide(SideOf(0), match.nHeroID1);
    DrawSide(SideOf(1), match.nHeroID2);
    DrawShares(SideOf(0), SideOf(1));
  }
  void DrawSide(Side& side, std::int32_t heroID) const {
    side.nHeroID = heroID;
    // If the table has no such hero, model and name are left untouched, while the votes and the
    // red dot below are still updated.
    if (const auto hero = DataHero_HeroBase::Instance()->GetResource(heroID)) {
      UtilFunction::FindHeroSkelo(side.HeroSkeloBase, heroID);
      SetUI_Text(side.HeroNameText, ResManagerMessage::GetMsg(heroName, hero->excelData.name));
    }
    // This count comes from lEventTournamentCharDatas; the rates in DrawShares are worked out from
    // lEventTournamentDatas instead.
    SetUI_Text(
        side.VoteCountText,
        ResManagerMessage::GetMsg(ownVotes, UserData::lEventTournamentCharDatas->GetVoteCount(m_nMatchOrder, heroID)));
    SetUI_ActiveSelf(side.RedDot, Net::CheckEvent_Tournament());
  }
  void DrawShares(const Side& left, const Side& right) const {
    const std::int32_t a = UserData::lEventTournamentDatas->GetVoteCount(m_nMatchOrder, left.nHeroID);
    const std::int32_t b = UserData::lEventTournamentDatas->GetVoteCount(m_nMatchOrder, right.nHeroID);
    // Equal counts are written as 50% each without a calculation, which also covers a match that
    // has no votes yet.
    const TournamentBracket::Shares shares =
        a == b ? TournamentBracket::Shares{"50%", "50%"} : TournamentBracket::SharesOf(a, b);
    SetUI_Text(left.VoteRateText, shares.first);
    SetUI_Text(right.VoteRateText, shares.second);
    // 30 votes against 10 give 75 on the left and 100 - 75 = 25 on the right. Without votes 50 is
    // used, which avoids dividing by zero and sets both gauges alike.
    const float rate1 = a + b < 1 ? 50 : static_cast<float>(a) / static_cast<float>(a + b) * 100;
    left.Gauge->SetValue(rate1);
    right.Gauge->SetValue(100 - rate1);
  }

  void HandleEventManagerCheckPacketResponse(UtilEventManager::Packet packet, std::int32_t) override {
    const bool hasVoted = packet == PacketProtocol::IC_EventTournamentVote;
    if (hasVoted || packet == PacketProtocol::IC_EventTournamentGetData) MakeList();
    // A voted hero other than the left one is taken to be the right one.
    if (hasVoted) Start(PlayAlpha(SideOf(Net::LastVotedHero() == SideOf(0).nHeroID ? 0 : 1).Highlight));
  }
  // The highlight starts three frames after the answer and not in the frame that rebuilds the
  // page. The reference is passed by value so that the coroutine keeps its own across those
  // frames.
  static Routine PlayAlpha(Ref<TweenAlpha> highlight) {
    constexpr int frames = 3;
    for (int frame = 0; frame < frames; ++frame) co_await EndOfFrame();
    highlight->object->SetActive(true);
    highlight->ResetToStart();
    highlight->PlayForward();
  }

  void OnEventInfoButton() {
    Screens::PopUp("KxGamePopup_Desc",
                   Value::List{ResManagerMessage::GetMsg(rulesTitle), ResManagerMessage::GetMsg(rules)});
  }
  void OnMatchOrderInfoButton() { Screens::PopUp("KxGamePopup_TournamentMatch"); }
  void OnHeroInfoButton(std::int32_t nNum) {
    // A side whose hero is not in the table, such as one not decided yet, opens nothing.
    if (DataHero_HeroBase::Instance()->GetResource(SideOf(nNum).nHeroID))
      Screens::PopUp("KxGamePopup_HeroBook_Detail", Value::List{HeroDisplay::FromTable(SideOf(nNum).nHeroID)});
  }
  void OnMoveEventButton() { OnButtonShortcutEvent(std::int32_t(_tagEVENT_TYPE::EVENT_TOURNAMENT_SHOP)); }
  void OnVoteButton(std::int32_t nNum) {
    if (isVoteFinish) return Dialogs::ShowToast(ResManagerMessage::GetMsg(votingClosed));
    // Order 0 means that there is no match to vote on.
    if (m_nMatchOrder == 0) return;
    // The chosen hero comes second and the rival third: button 0 passes left then right, button 1
    // right then left.
    Screens::PopUp("KxGamePopup_TournamentVote",
                   Value::List{m_nMatchOrder, SideOf(nNum).nHeroID, SideOf(nNum == 0 ? 1 : 0).nHeroID});
  }

  std::vector<Side> m_Sides;  // left, right
  Ref<Text> m_MatchOrderRemainTimeText, m_MatchOrderText, m_TicketAmount;
  bool isVoteFinish = false;
  std::int32_t m_nMatchOrder = 0, m_nNextMatchDate = 0;
};
REGISTER_COMPONENT(KxGamePopup_Event_Tournament);
