/*
 * Plays two event boards, the dice and the bingo card, and puts together the snowball ranking.
 * Both boards keep their state in the account and need a running event, which BoardEvent finds or
 * refuses. RollMarble works out the whole move before it takes payment, then moves and rewards.
 * ReceiveBingoPieces compares the pieces earned by quests with the cells already stamped, stamps
 * the difference and pays for lines that became full. The ranking is only read and sorted into
 * tabs.
 */
#include <algorithm>
#include <vector>

#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/item/DataItem_event_Bingo.h"
#include "data/item/DataItem_event_Marble.h"
#include "data/quest/DataQuest_Achievement.h"
#include "net/records/Account.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/Heroes.h"
#include "net/records/MiniGames.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "standin/Answers.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/Luck.h"
#include "standin/world/Players.h"
#include "standin/world/SnowWorld.h"

namespace {
// Gives the first event of the type whose end has not passed; the last second still counts. The
// reference points into the account's list.
const GMEventData& BoardEvent(const Account& account, _tagGMEVENT_TYPE type) {
  for (const Ptr<GMEventData>& event : account.lGMEventDatas->Datas)
    if (event->nType == type && Account::Now() <= event->nEndDate) return *event;
  throw Refusal(notPossible);
}

// --- The dice. Choices of even or odd come back with each new board

std::int32_t SlotAfterLanding(const stDataItem_event_Marble& slot) {
  constexpr std::int32_t stepsBack = 3;
  switch (eMarbleSlotType(slot.Slot_type)) {
    // Slot 17 leads back to 14, and slot 2 to 0 rather than below the start.
    case eMarbleSlotType::BackSlot: return std::max(slot.Slot_number - stepsBack, 0);
    case eMarbleSlotType::JumpStartSlot: return slot.Move_slot;
    case eMarbleSlotType::RestartSlot: return 0;
    default: return slot.Slot_number;
  }
}
// The client gets the face, the slot first landed on and the finished board, so it can show both
// the roll and a jump that follows it. The effect of the slot reached by a jump is not followed
// further.
void RollMarble(Account& account, InPacket& request, OutPacket& answer) {
  constexpr std::int32_t finish = 50, faces = 6;
  const std::int32_t automatic = request.Decode4(), even = request.Decode4(), odd = request.Decode4();
  EventMarbleData& board = *account.sEventMarbleData;
  // Exactly one of the two must be set to make a choice. Both or neither means a plain roll, which
  // does not use up a choice.
  const bool chooses = even != odd;
  if (chooses && board.nUseEvenOddCount >= DataMain_Config::GetConfigInt("c_event_marble_even_odd"))
    throw Refusal(notPossible);
  // Range leaves out its upper end. A chosen roll draws 0, 1 or 2, which becomes 2, 4 or 6 for
  // even and 1, 3 or 5 for odd; a plain one gives 1 to 6.
  const std::int32_t face =
      chooses ? 2 * World::Luck().Range(0, faces / 2) + (even ? 2 : 1) : World::Luck().Range(1, faces + 1);
  // Each completed board leads to the next set of slots. A roll beyond the end stops on it: 48 and
  // a 5 give 50.
  const std::int32_t set = board.nCompleteCount + 1, landing = std::min(board.nNowSlot + face, finish);
  const auto landed = DataItem_event_Marble::Instance()->GetResource(set, landing);
  const auto end =
      landed ? DataItem_event_Marble::Instance()->GetResource(set, SlotAfterLanding(landed->excelData)) : nullptr;
  // Tested before the payment, so a slot missing from the table costs the player nothing.
  if (!end) throw Refusal(notPossible);
  account.Take(BoardEvent(account, _tagGMEVENT_TYPE::EVENTPAGE_MARBLE).nValue3, 1);
  // The bool counts as 0 or 1.
  board.nUseEvenOddCount += chooses;
  board.nNowSlot = end->excelData.Slot_number;
  if (board.nNowSlot == finish) {
    ++board.nCompleteCount;
    board.nNowSlot = board.nUseEvenOddCount = 0;
  }
  for (const std::int32_t number : {automatic, face, landing}) answer.Encode4(number);
  answer(board);
  // The reward belongs to the slot where the move ended, after any jump. Its number is written
  // even if it is 0, but the reward itself follows only when there is one.
  answer.Encode4(end->excelData.Reward_item);
  if (end->excelData.Reward_item > 0) account.Reward(end->excelData.Reward_item, end->excelData.Reward_amount, answer);
}

// --- Bingo. Lines are the rows, the columns, then the diagonals from the upper left and from the lower left

constexpr std::int32_t bingoSide = 5, bingoCells = bingoSide * bingoSide, bingoLines = 2 * bingoSide + 2;

// Counts quests fulfilled without a gap from the first. If 79800 and 79801 are done and 79802 is
// not, the result is 2, whatever comes later. A missing quest or counter also ends the count.
std::int32_t BingoPiecesEarned(const Account& account) {
  constexpr std::int32_t firstQuest = 79800;
  // Never more than the 25 cells, so that StampFreeCell finds room for each piece earned.
  const std::int32_t most = std::min(DataMain_Config::GetConfigInt("c_event_bingo_max_piece"), bingoCells);
  for (std::int32_t piece = 0; piece < most; ++piece) {
    const auto quest = DataQuest_Achievement::Instance()->GetResource(firstQuest + piece);
    const Ptr<QuestValueData> counter = quest ? account.dDailyQuestValueDatas->GetData(quest->valueKey) : nullptr;
    if (!counter || counter->Count < quest->excelData.require) return piece;
  }
  return most;
}
bool IsBingoLineFull(const ValueDatas& stamped, std::int32_t line) {
  for (std::int32_t step = 0; step < bingoSide; ++step) {
    const std::int32_t cell = line < bingoSide        ? line * bingoSide + step
                              : line < 2 * bingoSide  ? step * bingoSide + line - bingoSide
                              : line == 2 * bingoSide ? step * (bingoSide + 1)
                                                      : (step + 1) * (bingoSide - 1);
    if (!stamped.Datas.Has(cell)) return false;
  }
  return true;
}
// Serves for stamped cells and for paid lines alike. What counts is that an entry exists, not its
// value.
void MarkBingo(ValueDatas& marks, std::int32_t index) {
  const auto mark = Make<ValueData>();
  mark->nValueID = index;
  mark->nValueNum = 1;
  marks.SetData(mark);
}
// At least one cell must be free, or there is nothing to draw from. The caller ensures it by
// stopping at the number of pieces earned.
void StampFreeCell(ValueDatas& stamped) {
  std::vector<std::int32_t> free;
  for (std::int32_t cell = 0; cell < bingoCells; ++cell)
    if (!stamped.Datas.Has(cell)) free.push_back(cell);
  MarkBingo(stamped, free[std::size_t(World::Luck().Range(0, std::int32_t(free.size())))]);
}
void ReceiveBingoPieces(Account& account, InPacket& request, OutPacket& answer) {
  const bool takesAll = request.Decode4() != 0;
  // Called only for its refusal when no bingo event is running.
  BoardEvent(account, _tagGMEVENT_TYPE::EVENTPAGE_BINGO);
  EventBingoData& bingo = *account.sEventBingoData;
  // The card depends on the weekday where the player lives, not on that of the server's clock.
  const int weekday = UtilFunction::GetNowGmTime().Plus(account.sOptionData->TimeZoneOffset).DayOfWeek();
  const auto card = DataItem_event_Bingo::Instance()->GetResource(weekday + 1);
  // Each piece stamps one new cell, so the number of stamped cells is also the number of pieces
  // received.
  const std::int32_t received = bingo.dPieceDatas->Datas.Count(), earned = BingoPiecesEarned(account);
  if (!card || received >= earned) throw Refusal(notPossible);
  std::int32_t silver = 0;
  // With 3 received and 7 earned, taking all handles pieces 3 to 6, and taking one only piece 3.
  // The silver depends on the piece's order, not on the cell it hits.
  for (std::int32_t piece = received; piece < (takesAll ? earned : received + 1); ++piece) {
    StampFreeCell(*bingo.dPieceDatas);
    silver += card->excelData.sub_rewarditem[piece];
  }
  ListInventoryDatas things;
  HeroDatas heroes;
  account.Give(std::int32_t(_tagITEMID::SILVER), silver, things, heroes);
  // Checked after all stamps, so a single piece can complete several lines. The mark keeps a line
  // from being paid for again by a later request.
  for (std::int32_t line = 0; line < bingoLines; ++line) {
    if (bingo.dRewardDatas->Datas.Has(line) || !IsBingoLineFull(*bingo.dPieceDatas, line)) continue;
    MarkBingo(*bingo.dRewardDatas, line);
    account.Give(card->excelData.rewarditem[line], card->excelData.reward_count[line], things, heroes);
  }
  answer(bingo)(things)(heroes);
}

// --- The ranking of the snowball fight

bool IsAcceptedIn(const FriendDatas& players, std::int32_t csn) {
  // Being on the list is not enough; the entry must also have been accepted.
  const Ptr<FriendData> known = players.GetData(csn);
  return known && known->Status == _tagFRIENDSTATUS::ACCEPTED;
}
void SnowRanking(Account& account, InPacket& request, OutPacket& answer) {
  // The values are the indexes of the lists in the collection, so their order matters.
  enum Tab : std::int32_t { Everybody, Guild, Friends };
  const bool hasGuild = request.Decode4() > 0;
  const std::int32_t me = account.sCharacterData->CSN;
  const FriendDatas& members = *account.sGuildData->dMemberDatas;
  EventSnowRankingDataCollection rankings;
  for (const Ptr<EventSnowRankingData>& line : SnowWorld::Ranking(account)) {
    const std::int32_t csn = line->nCSN;
    ++rankings.totalCount;
    rankings.GetEventSnowRankingDatas(Everybody)->SetData(line);
    // The player belongs to the guild's and the friends' tabs himself, though he need not stand in
    // either list. One line may appear in all three tabs.
    if (hasGuild && (csn == me || IsAcceptedIn(members, csn))) rankings.GetEventSnowRankingDatas(Guild)->SetData(line);
    if (csn == me || IsAcceptedIn(*account.dFriendDatas, csn))
      rankings.GetEventSnowRankingDatas(Friends)->SetData(line);
  }
  answer(rankings);
}

const Answers eventBoards = {{PacketProtocol::CI_EventMarble, RollMarble},
                             {PacketProtocol::CI_EventBingo, ReceiveBingoPieces},
                             {PacketProtocol::CI_EventSnowRanking, SnowRanking}};
}  // namespace
