/*
 * Shows the hero tournament in two popups: one draws the whole bracket with its vote shares, the
 * other lets the player choose how many tickets go to a hero. The first asks TournamentBracket for
 * each match and spreads the answers over a flat list of seats. The second reads match and heroes
 * from its payload and limits the amount by the tickets held. Both turn hero IDs into card data
 * through EntrantView.
 */
#include <algorithm>
#include <vector>

#include "cards/hero/SlotHeroCard.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/resources/ResManager.h"
#include "engine/objects/Fields.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "events/rankings/TournamentBracket.h"
#include "net/records/Inventory.h"
#include "net/records/MiniGames.h"
#include "net/requests/events/EventBoards.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/stack/PayloadReader.h"
#include "ui/stack/RvController.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;
using UtilFunction::SetUI_ActiveSelf, UtilFunction::SetUI_Text, UtilFunction::SetUI_TextNumber;

namespace {
/// None: there is no such hero.
Ptr<HeroShowData> EntrantView(std::int32_t heroID) {
  // The bracket uses 0 for a side that is not known yet, so such an ID gives an empty result
  // without a lookup.
  const auto row = heroID > 0 ? DataHero_HeroBase::Instance()->GetResource(heroID) : nullptr;
  if (!row) return {};
  const auto hero = Make<HeroShowData>();
  hero->HeroID = heroID;
  hero->StarGrade = row->excelData.stargrade;
  hero->FindBaseData();
  return hero;
}
}  // namespace

/// The bracket, as far as it is decided.
class KxGamePopup_TournamentMatch : public RvController {
 public:
  struct Seat {
    Ref<SlotHeroCard> Card;
    Ref<Text> PercentText;
    Ref<Image> ResultIcon;
    void Describe(Fields& f) { FIELDS(f, Card, PercentText, ResultIcon); }
  };
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    MakeList();
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_lSeats);
    CALLS(f, OnButtonClose);
  }

 private:
  void MakeList() {
    using namespace TournamentBracket;
    for (std::int32_t order = 1; order <= finalMatch; ++order) {
      const auto [first, second] = CaluelateMatch(order);
      const std::int32_t firstVotes = UserData::lEventTournamentDatas->GetVoteCount(order, first),
                         secondVotes = UserData::lEventTournamentDatas->GetVoteCount(order, second);
      // An undecided match gets empty shares, which ShowSeat takes as the sign to hide percentage
      // and icon. The votes of a running match thus stay hidden.
      const Shares shares = IsDecided(order) ? SharesOf(firstVotes, secondVotes) : Shares{};
      // Match 1 fills seats 0 and 1, match 7 fills 12 and 13. The two comparisons must agree with
      // WinnerOf: on equal votes the second hero has won.
      ShowSeat(2 * order - 2, first, shares.first, secondVotes < firstVotes);
      ShowSeat(2 * order - 1, second, shares.second, secondVotes >= firstVotes);
    }
    // Seat 14 belongs to the champion. CaluelateMatch already names one while the final is the
    // current match, so IsDecided has to hold the name back until the final's date has passed. The
    // empty share keeps the win icon hidden here.
    ShowSeat(2 * finalMatch, IsDecided(finalMatch) ? CaluelateMatch(champion).nHeroID1 : 0, "", true);
  }
  /// Without a share there is no result either.
  void ShowSeat(std::int32_t index, std::int32_t heroID, const std::string& share, bool hasWon) {
    // A layout with fewer than 15 seats shows just the first ones.
    if (index >= std::ssize(m_lSeats)) return;
    const Seat& seat = m_lSeats[std::size_t(index)];
    const Ptr<HeroShowData> hero = EntrantView(heroID);
    seat.Card->slotClickHandler = OnClickHeroHandler;
    // An unknown side passes an empty hero on purpose, so that the card is updated for it too.
    seat.Card->SetCardData(hero, false);
    SetUI_Text(seat.PercentText, share);
    UtilFunction::SetUI_ImageEnabled(seat.ResultIcon,
                                     ResManager::GetResSprite(hasWon ? "i_tournament_win" : "i_tournament_lose"));
    SetUI_ActiveSelf(seat.PercentText, hero && !share.empty());
    SetUI_ActiveSelf(seat.ResultIcon, hero && !share.empty());
  }
  static void OnClickHeroHandler(const Ptr<HeroShowData>& hero) {
    if (hero && hero->heroBaseData) Screens::PopUp("KxGamePopup_HeroBook_Detail", Value::List{hero});
  }
  void OnButtonClose() { CloseThis(); }

  std::vector<Seat> m_lSeats;  // two for each match, then the champion
};
REGISTER_COMPONENT(KxGamePopup_TournamentMatch);

/// How many tickets go to a hero. Payload: [match, hero, the other hero].
class KxGamePopup_TournamentVote : public RvController {
 public:
  void OnSet(const Value& data) override {
    RvController::OnSet(data);
    // Cleared first, so that a value the reader doesn't set is 0 and not left from an earlier
    // payload.
    m_nMatchOrder = m_nHeroID = m_nEnemyHeroID = 0;
    // The calls follow the order of the payload; swapping two of them would swap the heroes or the
    // match.
    PayloadReader(this, data)(m_nMatchOrder)(m_nHeroID)(m_nEnemyHeroID);
    const Ptr<HeroShowData> hero = EntrantView(m_nHeroID);
    m_SlotHeroCard->SetCardData(hero, false);
    SetUI_Text(m_HeroNameText, hero ? hero->heroBaseData->excelData.name : "");
    // Has to be read before UpdateVoteButton, which limits the amount by it. The buttons keep
    // working with this count until the next OnSet.
    m_nTicketAmount = InventoryDatas::GetAmountByItemID(TournamentBracket::voteTicket);
    SetUI_TextNumber(m_TicketAmountText, m_nTicketAmount);
    // Starts at 10 tickets, or at all of them when there are fewer: 7 held gives 7.
    UpdateVoteButton(largeStep);
  }
  void Describe(Fields& f) override {
    RvController::Describe(f);
    FIELDS(f, m_SlotHeroCard, m_HeroNameText, m_UseTicketAmountText, m_TicketAmountText, m_VoteButton);
    CALLS(f, OnButtonMinus10, OnButtonMinus1, OnButtonPlus1, OnButtonPlus10, OnButtonMax, OnButtonVote, OnButtonClose);
  }

 private:
  static constexpr std::int32_t largeStep = 10;

  void UpdateVoteButton(std::int32_t wanted) {
    // The cap comes first and the minimum of 1 last. With 25 held, a wish for 30 gives 25 and a
    // wish for -5 gives 1. With none held the amount is still 1, more than the player has, and
    // that is what disables the button below.
    m_nUseAmount = std::max(1, std::min(m_nTicketAmount, wanted));
    SetUI_TextNumber(m_UseTicketAmountText, m_nUseAmount);
    UtilFunction::SetUI_ButtonInteractable(m_VoteButton, m_nTicketAmount >= m_nUseAmount);
  }
  void OnButtonMinus10() { UpdateVoteButton(m_nUseAmount - largeStep); }
  void OnButtonMinus1() { UpdateVoteButton(m_nUseAmount - 1); }
  void OnButtonPlus1() { UpdateVoteButton(m_nUseAmount + 1); }
  void OnButtonPlus10() { UpdateVoteButton(m_nUseAmount + largeStep); }
  void OnButtonMax() { UpdateVoteButton(m_nTicketAmount); }
  void OnButtonVote() {
    // The same condition as for the button, so a call without enough tickets sends nothing.
    if (m_nTicketAmount < m_nUseAmount) return;
    // When the send function returns false, the popup stays open with the chosen amount.
    if (Net::SendPacket_EventTournamentVote(m_nMatchOrder, m_nHeroID, m_nEnemyHeroID, m_nUseAmount)) CloseThis();
  }
  void OnButtonClose() { CloseThis(); }

  Ref<SlotHeroCard> m_SlotHeroCard;
  Ref<Text> m_HeroNameText, m_UseTicketAmountText, m_TicketAmountText;
  Ref<Button> m_VoteButton;
  std::int32_t m_nMatchOrder = 0, m_nHeroID = 0, m_nEnemyHeroID = 0, m_nTicketAmount = 0, m_nUseAmount = 0;
};
REGISTER_COMPONENT(KxGamePopup_TournamentVote);
