// What the events' games, the wheel, the hard tower's season and daily shares show is what they give.
#include <array>
#include <map>
#include <set>
#include <utility>

#include "cards/stage/TowerRules.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Event_Throw_RT.h"
#include "data/item/DataItem_Event_Throw.h"
#include "data/item/DataItem_Event_Throw_Rank_Reward.h"
#include "data/item/DataItem_Itemdraw.h"
#include "data/item/DataItem_event_Bingo.h"
#include "data/item/DataItem_event_Marble.h"
#include "data/item/DataItem_event_Pass.h"
#include "data/item/DataItem_event_gacha.h"
#include "data/item/DataItem_shop.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/quest/DataQuest_Promotion_Mission.h"
#include "data/stage/DataStage_Tower_Rank.h"
#include "lobby/shop/ShopRules.h"
#include "net/records/Mail.h"
#include "net/records/MiniGames.h"
#include "net/records/Quests.h"
#include "net/records/ServerEvents.h"
#include "net/records/Tower.h"
#include "net/requests/ShopList.h"
#include "net/session/Calendar.h"
#include "standin/Habits.h"
#include "standin/world/Days.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/ModeWorld.h"
#include "standin/world/Players.h"
#include "standin/world/QuestLedger.h"
#include "standin/world/SnowWorld.h"
#include "tests/standin/Promises.h"

using namespace PromiseTests;

namespace {
constexpr std::int32_t oneDay = 86400;

struct EventPromises : Promises {
  /// For what chance decides: `Shown` adds what the screen points to once it has.
  template <class Shown>
  void ExpectShown(const std::string& name, const std::function<bool()>& deed, const Shown& shown) {
    // Still empty when Expect is called, and filled within the deed. So this only works because
    // the promise is looked at after the deed has run.
    Things promised;
    Expect(name, promised, [&] {
      const bool isGranted = deed();
      EXPECT_TRUE(isGranted);
      // A refused request has moved nothing, so what the screen points to would be left from
      // before.
      if (isGranted) shown(promised);
      return isGranted;
    });
  }
  // Switches the event on and gives plenty of the item that it is played with, whose number stands
  // in nValue3.
  std::int32_t Begin(_tagGMEVENT_TYPE type) {
    const std::int32_t played = EventCalendar::SwitchOn(account, type)->nValue3;
    account.Give(played, 100'000);
    return played;
  }
};
}  // namespace

TEST_F(EventPromises, OfTheWheel) {
  Days::Turn(account);
  std::vector<DataItem_Itemdraw::Row> wheel;
  // Copied in the table's order, because a spin tells its result as a place in it.
  for (const auto& [key, row] : DataItem_Itemdraw::Instance()->GetResEnumerator()) wheel.push_back(row);
  for (int day = 0; day < 20; ++day) {
    for (const Ptr<ItemDrawData>& spin : account.sCharacterData->lItemDrawDatas->Datas)
      ExpectShown(
          "the wheel", [&] { return Ask(account, CI_ItemDraw); },
          [&](Things& promised) {
            // Read after the deed, when nValue holds the field on which the wheel stopped. It
            // counts from 1, so nValue 1 is wheel.at(0), and a value outside the wheel throws.
            const stDataItem_Itemdraw& slot = wheel.at(std::size_t(spin->nValue - 1))->excelData;
            AddPromised(promised, slot.ItemIndex, slot.Count);
          });
    // Sets the spins back to unspun, so the next round can use them without a new day having to
    // begin.
    for (const Ptr<ItemDrawData>& spin : account.sCharacterData->lItemDrawDatas->Datas) spin->nValue = 0;
    Forget(account);
  }
}

/// Each of a machine's prizes comes once.
TEST_F(EventPromises, OfTheCapsuleMachines) {
  const Ptr<GMEventData> event = EventCalendar::SwitchOn(account, _tagGMEVENT_TYPE::EVENTPAGE_CAPSULEMACHINE);
  const CapsuleMachineData& state = *account.sCapsuleMachineData;
  // Joins each machine's number with its group of prizes and its list of what was won. The event's
  // values are shifted by one: machine 1 has nValue2, machine 3 has nValue4.
  for (const auto& [number, group, won] : {std::tuple{1, event->nValue2, state.dItemList1},
                                           {2, event->nValue3, state.dItemList2},
                                           {3, event->nValue4, state.dItemList3}}) {
    const auto prizes = DataItem_Itemdrop::Instance()->GetResources(group);
    // As many pulls as there are prizes must empty the machine. Each pull has to bring a new one,
    // or its promise stays empty and the refusal at the end doesn't come.
    for (std::size_t pull = 0; pull < prizes.size(); ++pull)
      ExpectShown(
          Format("machine {0}", number), [&] { return Ask(account, CI_CapsuleMachine, number); },
          [&, before = won->Clone()](Things& promised) {
            // The prize just won is the one whose reward_num is in the live list but not in the
            // copy made before the pull.
            for (const auto& prize : prizes)
              if (const stDataItem_Itemdrop& row = prize->excelData;
                  won->Datas.Has(row.reward_num) && !before->Datas.Has(row.reward_num))
                AddPromised(promised, row.reward_itemidx, row.itemcount);
          });
    EXPECT_FALSE(Ask(account, CI_CapsuleMachine, number)) << "it is empty";
  }
}

TEST_F(EventPromises, OfTheLuckMachine) {
  const auto type = _tagGMEVENT_TYPE::EVENTPAGE_EVENTGACHA;
  Begin(type);
  EventGachaData& machine = *account.sEventGachaData;
  machine = {};
  const std::int32_t turns = DataItem_event_gacha::Instance()->GetLastTurnIndex();
  // Plays every turn and then one more. Past the last turn the flow counts on while the last
  // turn's prizes are used again: with 5 turns, flow 6 draws from turn 5.
  while (machine.nFlow <= turns + 1) {
    const std::int32_t turn = std::min(machine.nFlow, turns);
    // Fetches the list anew at each call, so that it is the current one also after a draw. There
    // are five lists, so the table may have no more than five turns.
    const auto drawnIn = [&] {
      return std::array{machine.dGetItemDatas1, machine.dGetItemDatas2, machine.dGetItemDatas3, machine.dGetItemDatas4,
                        machine.dGetItemDatas5}[std::size_t(turn - 1)];
    };
    // A slot from which nothing was drawn has no entry and counts as 0.
    const auto drawn = [](const ValueDatas& slots, std::int32_t slot) {
      const Ptr<ValueData> times = slots.GetData(slot);
      return times ? times->nValueNum : 0;
    };
    std::int32_t left = 0;
    // Slots are numbered from 1 without a gap, and the first one that is missing ends the loop.
    // What is left is each slot's whole amount less what was drawn from it.
    for (std::int32_t slot = 1; const auto prize = DataItem_event_gacha::Instance()->GetResource(turn, slot); ++slot)
      left += prize->excelData.reward_amount - drawn(*drawnIn(), slot);
    // An empty turn has to be left by a request of its own before anything can be drawn again.
    if (left == 0) {
      ASSERT_TRUE(Ask(account, CI_EventGachaNext, static_cast<std::int32_t>(type)));
      continue;
    }
    // Draws ten at once, or the rest if there are fewer. With 23 left the requests are for 10, 10
    // and 3.
    ExpectShown(
        Format("turn {0}, {1} left", machine.nFlow, left),
        [&] { return Ask(account, CI_EventGacha, std::min(left, 10), static_cast<std::int32_t>(type)); },
        [&, before = drawnIn()->Clone()](Things& promised) {
          // Compares each slot with the copy made before the draw. If it stood at 1 and now stands
          // at 3, its reward_count is promised twice. Slots that were not drawn add 0.
          for (std::int32_t slot = 1; const auto prize = DataItem_event_gacha::Instance()->GetResource(turn, slot);
               ++slot)
            AddPromised(promised, prize->excelData.reward_itemidx,
                        prize->excelData.reward_count * (drawn(*drawnIn(), slot) - drawn(*before, slot)));
        });
  }
}

/// What lies on the field where the marker comes to rest.
TEST_F(EventPromises, OfTheDice) {
  Begin(_tagGMEVENT_TYPE::EVENTPAGE_MARBLE);
  const EventMarbleData& board = *account.sEventMarbleData;
  // Four boards are played to their end. The number of the board is taken before the throw, since
  // the throw may finish it.
  while (board.nCompleteCount < 4)
    ExpectShown(
        Format("board {0}, field {1}", board.nCompleteCount + 1, board.nNowSlot),
        [&] { return Ask(account, CI_EventMarble, 0, 0, 0); },
        [&, set = board.nCompleteCount + 1](Things& promised) {
          // The throw that finishes a board raises nCompleteCount to that board's number, and then
          // the reward is that of field 50. On board 1 a count of 1 after the throw means the
          // finish, a count of 0 the field in nNowSlot.
          constexpr std::int32_t finish = 50;
          const auto field = DataItem_event_Marble::Instance()->GetResource(
              set, board.nCompleteCount == set ? finish : board.nNowSlot);
          AddPromised(promised, field->excelData.Reward_item, field->excelData.Reward_amount);
        });
}

/// Silver for each piece, and a reward for each of twelve lines.
TEST_F(EventPromises, OfBingo) {
  constexpr std::int32_t firstQuest = 79800, pieces = 25;
  // Seven days in a row, so that the card of each weekday is played once.
  for (int day = 0; day < 7; ++day) {
    Clock::SetUtc(Clock::UtcSeconds() + oneDay);
    Days::Turn(account);
    EventCalendar::SwitchOn(account, _tagGMEVENT_TYPE::EVENTPAGE_BINGO);
    // Each piece has a quest, from 79800 to 79824. Counts this high fulfil them all, so no piece
    // is refused for want of play.
    for (std::int32_t piece = 0; piece < pieces; ++piece)
      QuestLedger::CounterOf(account, *DataQuest_Achievement::Instance()->GetResource(firstQuest + piece)).Count =
          1'000'000;
    // The weekday is that of the player's own time zone, which near midnight may differ from the
    // server's. The cards are numbered from 1, the weekdays from 0.
    const int weekday = UtilFunction::GetNowGmTime().Plus(account.sOptionData->TimeZoneOffset).DayOfWeek();
    const stDataItem_event_Bingo& card = DataItem_event_Bingo::Instance()->GetResource(weekday + 1)->excelData;
    const EventBingoData& bingo = *account.sEventBingoData;
    while (bingo.dPieceDatas->Datas.Count() < pieces) {
      const std::int32_t had = bingo.dPieceDatas->Datas.Count();
      // Pieces are taken with 0 up to the twentieth, then the request is made with 1. One request
      // may bring several pieces, so the promise counts from had to the new number.
      ExpectShown(
          Format("day {0}, piece {1}", weekday, had), [&] { return Ask(account, CI_EventBingo, had == 20 ? 1 : 0); },
          [&, before = bingo.dRewardDatas->Clone()](Things& promised) {
            for (std::int32_t piece = had; piece < bingo.dPieceDatas->Datas.Count(); ++piece)
              Add(promised, silver, card.sub_rewarditem[piece]);
            // One piece can complete more than one line. All marks that were not in the copy are
            // paid.
            for (const auto& [line, mark] : bingo.dRewardDatas->Datas)
              if (!before->Datas.Has(line)) AddPromised(promised, card.rewarditem[line], card.reward_count[line]);
          });
    }
    // Five rows, five columns and two diagonals.
    EXPECT_EQ(bingo.dRewardDatas->Datas.Count(), 12);
  }
}

/// Its last gift is for so many purchases, each time that it comes. Several things at once would be one purchase.
TEST_F(EventPromises, OfTheSecretShop) {
  constexpr std::int32_t lastGift = 80342, cycle = 98;
  for (int run = 0; run < 2; ++run) {
    // Moves on by 98 days before each run, so the second one shows that the gift can be earned
    // again when the shop returns.
    Clock::SetUtc(Clock::UtcSeconds() + cycle * oneDay);
    Days::Turn(account);
    std::int32_t purchases = 0;
    for (const auto& [id, row] : DataItem_shop::Instance()->GetResEnumerator()) {
      const stDataItem_shop& product = row->excelData;
      if (_tagSHOPTYPE(product.Type) != _tagSHOPTYPE::SECRETSHOP) continue;
      EXPECT_FALSE(
          ShopRules::HasQuantity(product, DataItem_Item::Instance()->GetResource(product.ItemIndex)->excelData));
      // Buys piece by piece up to the limit, because a request for several would count as one
      // purchase and the sum below would be too high.
      for (std::int32_t piece = 0; piece < product.periodlimit_piece; ++piece, ++purchases) {
        Forget(account);
        account.Give(product.money_type, product.price);
        Things promised;
        AddPromised(promised, product.ItemIndex, product.Count);
        Expect(Format("run {0}, product {1}, piece {2}", run, id, piece), promised,
               [&] { return Ask(account, CI_ItemBuy, id, 1); });
      }
    }
    // The limits of all products together must allow at least as many purchases as the last gift
    // requires, or nobody could get it.
    EXPECT_GE(purchases, DataQuest_Achievement::Instance()->GetResource(lastGift)->excelData.require);
  }
}

/// In one run of each event, the dearest thing too.
TEST(EventShops, CanBePaidWithWhatTheirEventsGive) {
  ServerHarness app;
  Account& account = app.account;
  constexpr std::int32_t allTurns = 98, eventShops = 10, ballot = 909024, laurel = 909043;
  std::map<std::int32_t, std::int32_t> given;
  for (int day = 0; day < allTurns; ++day) {
    Clock::SetUtc(Clock::UtcSeconds() + oneDay);
    // Emptied before the day turns, so that each gift is counted on the day it comes and not again
    // on the next.
    account.lMailDatas->Datas.clear();
    Days::Turn(account);
    for (const auto& gift : account.lMailDatas->Datas) given[gift->ItemID] += gift->ItemAmount;
  }
  given[laurel] = given[ballot];  // one for each vote
  // Each offer is held against the whole income by itself, not against what is left after others.
  // A currency that never came by mail counts as 0 and fails.
  for (const auto& [index, row] : DataItem_shop::Instance()->GetResEnumerator())
    if (const stDataItem_shop& offer = row->excelData; offer.Type == eventShops && offer.money_type >= 909000)
      EXPECT_GE(given[offer.money_type], offer.price) << "offer " << index;
}

/// For each mark on the boss's health, then for the place in the season.
TEST_F(EventPromises, OfTheSnowballFight) {
  constexpr std::int32_t damage = 1700, silverPerBall = 50;
  Begin(_tagGMEVENT_TYPE::EVENTPAGE_SNOW);
  const EventSnowData& snow = *account.sEventSnowData;
  // Goes on until nElement has changed six times, which is when a boss is beaten. The exchange
  // compares it with its value after the throw before: from 0 to 1 adds one, from 1 to 1 nothing.
  for (int boss = 0, last = 0; boss < 6; boss += std::exchange(last, snow.nElement) != snow.nElement) {
    Things promised{{silver, silverPerBall}};
    // A throw pays for each mark that it reaches: above the score before it, and up to and
    // including the score after it. From 1700 these are the marks from 1701 to 3400.
    for (const auto& [key, row] : DataItem_Event_Throw::Instance()->GetResEnumerator())
      if (const stDataItem_Event_Throw& mark = row->excelData;
          mark.Set_Index == snow.nElement + 1 && snow.nScore < mark.Boss_HP && mark.Boss_HP <= snow.nScore + damage)
        AddPromised(promised, mark.Reward_item, mark.Reward_amount);
    Expect(Format("boss {0}, {1}", snow.nElement + 1, snow.nScore), promised,
           [&] { return Ask(account, CI_EventSnow, 0, 1, damage, 0, 0, 0, 0); });
  }
  // Keeps the distinct scores of one stranger. Three seasons, each seen at two moments, give six
  // if he throws during a season and starts anew in the next.
  std::set<std::int32_t> scoresOfAnother;
  // Three scores that lead to different places, from the bottom of the list to its top. Each is
  // played in a season of its own.
  for (const std::int32_t score : {1, 13'000, 1'000'000}) {
    account.sEventSnowData->nTotalScore = score;
    account.sEventSnowData->nReward = 0;
    account.sEventSnowData->nSeason = UtilFunction::GetThrowEventSeason();
    const std::int32_t seasonEnd = UtilFunction::GetThrowEventWeekRewardCalcurateTime();
    for (const std::int32_t moment : {seasonEnd - 3 * oneDay, seasonEnd}) {
      Clock::SetUtc(moment);
      for (const auto& line : SnowWorld::Ranking(account))
        if (line->nCSN == World::firstStranger) scoresOfAnother.insert(line->nScore);
    }
    // Taken at the season's end, where the loop above has left the clock. The player's place can
    // still change before that, as the others go on throwing.
    const auto ranking = SnowWorld::Ranking(account);
    const auto mine = std::ranges::find(ranking, Account::character, [](const auto& line) { return line->nCSN; });
    Things promised;
    // Both ends of a band belong to it, and a band has up to four rewards, numbered from 1.
    for (const auto& [index, row] : DataItem_Event_Throw_Rank_Reward::Instance()->GetResEnumerator())
      if (const auto& band = row->excelData;
          band.Rank_Min_Range <= (*mine)->nRanking && (*mine)->nRanking <= band.Rank_Max_Range)
        for (const int number : {1, 2, 3, 4})
          AddPromised(promised, band.Rank_Reward_item[number], band.Rank_Reward_count[number]);
    // Well past the end, so the season can be paid. The mails are cleared first, or older ones
    // would be taken for its reward.
    Clock::SetUtc(Clock::UtcSeconds() + 7 * oneDay);
    account.lMailDatas->Datas.clear();
    Expect(Format("place {0}", (*mine)->nRanking), promised, [&] {
      SnowWorld::PaySeason(account);
      return TakeMails();
    });
  }
  EXPECT_EQ(scoresOfAnother.size(), 6u) << "the others throw too, and begin anew with each season";
}

/// With the snowballs of all its days; with those of every other day it is one in the middle.
TEST_F(EventPromises, OfAPlaceInTheSnowballFight) {
  constexpr std::int32_t snowball = 909030, turnsOfGames = 42, bestBand = 10;
  JoinGuild();
  std::int32_t balls = 0;
  for (int day = 0; day < turnsOfGames; ++day) {
    Clock::SetUtc(Clock::UtcSeconds() + oneDay);
    account.lMailDatas->Datas.clear();
    Days::Turn(account);
    for (const auto& gift : account.lMailDatas->Datas)
      if (gift->ItemID == snowball) balls += gift->ItemAmount;
  }
  // Gives the place in a finished season after so many throws. The season is set to the one before
  // the current one, so the others have their final scores.
  const auto placeWith = [&](std::int32_t thrown) {
    EventSnowData& snow = *account.sEventSnowData;
    snow.nSeason = UtilFunction::GetThrowEventSeason() - 1;  // it is over
    snow.nTotalScore = 0;
    // The table of throws has 200 rows and begins again after them: ball 200 uses row 200, ball
    // 201 row 1. A critical throw counts double.
    for (std::int32_t ball = 1; ball <= thrown; ++ball) {
      const auto& row = DataMain_Event_Throw_RT::Instance()->GetResource((ball - 1) % 200 + 1)->excelData;
      snow.nTotalScore += row.normal_damage * (row.critical_judgement > 0 ? 2 : 1);
    }
    const auto ranking = SnowWorld::Ranking(account);
    return (*std::ranges::find(ranking, Account::character, [](const auto& line) { return line->nCSN; }))->nRanking;
  };
  // All the balls must reach the first ten, and half of them must end below place 20.
  EXPECT_LE(placeWith(balls), bestBand);
  EXPECT_GT(placeWith(balls / 2), 2 * bestBand);
  ++kept;
}

/// The list of the season's rewards marks the player's rank. Who doesn't sign in while a season can be told of gets its
/// reward by mail.
TEST_F(EventPromises, OfTheHardTower) {
  // The player climbs too, so he is one more than the others.
  const auto climbers = static_cast<std::int32_t>(ModeWorld::Adventurers().size()) + 1;
  // Each number of floors leads to a place in a season of its own. With 40 the player also stays
  // away for the next season.
  for (const std::int32_t floors : {100, 60, 40, 11, 2, 1}) {
    ModeWorld::TurnTowerSeason(account);
    account.sTowerStageData->nTowerHardFloor = floors;
    const std::int32_t place = ModeWorld::HardPlaceOf(floors);
    Things promised;
    // The first row that reaches the player's percentage is his, and the search ends there. So the
    // rows must go from the best rank to the worst.
    for (const auto& [index, row] : DataStage_Tower_Rank::Instance()->GetResEnumerator()) {
      const stResData_Tower_Rank& rank = row->excelData;
      // The table holds tenths of a percent: 155 stands for 15.5, which takes in a place at 15.5
      // percent and leaves out one at 15.6.
      if (static_cast<float>(rank.rank_prob_max) / 10 < TowerRules::RankPercent(place, climbers)) continue;
      for (const int number : {1, 2})
        AddPromised(promised, rank.season_reward_index[number], rank.season_reward_index_count[number]);
      break;
    }
    // No half of a month is longer than 16 days, so 17 days always lead into another season.
    Clock::SetUtc(Clock::UtcSeconds() + 17 * oneDay);
    ModeWorld::TurnTowerSeason(account);
    const bool signsIn = floors != 40;
    // Another 17 days without a visit. The season can no longer be told of on the screen, and its
    // reward has to be in the mail.
    if (!signsIn) Clock::SetUtc(Clock::UtcSeconds() + 17 * oneDay);
    account.lMailDatas->Datas.clear();
    // Both ways are asked for in each case. The promise is then kept only if exactly one of them
    // pays.
    Expect(Format("place {0}", place), promised, [&] {
      ModeWorld::TurnTowerSeason(account);
      ModeWorld::PayHardSeason(account);
      return TakeMails();
    });
  }
}

/// Each half month has a tower of its own. What waits on its floors when it closes comes by mail.
TEST_F(EventPromises, OfTheHardTowersFloors) {
  constexpr std::int32_t halfMonth = 17 * oneDay;
  TowerStageData& tower = *account.sTowerStageData;
  tower.nTowerHardRewardBestFloor = 0;
  for (int season = 0; season < 2; ++season) {
    ModeWorld::TurnTowerSeason(account);
    // Tells which half's tower is open now. Its floors, and the quests that belong to them, are
    // other ones than those of the next season.
    const std::int32_t open = TowerRules::HardModeOf(UtilFunction::RegionNow());
    Things rest;
    for (const auto& floor : TowerRules::FloorsOf(open)) {
      const std::int32_t quest = floor->excelData.quest_index;
      const auto row = DataQuest_Achievement::Instance()->GetResource(quest);
      if (!row) continue;
      // Asked before the floor is set as climbed, so it must be refused. This is done for the
      // floor above 12 as well, before the loop ends.
      EXPECT_FALSE(Ask(account, CI_QuestReward, quest)) << "nobody has climbed floor " << floor->excelData.floor;
      if (floor->excelData.floor > 12) break;
      // From here the floor counts as climbed and its reward waits.
      tower.nTowerHardFloor = tower.nTowerHardRewardBestFloor = floor->excelData.floor;
      // The quests of the two halves lie 1000 apart. A floor climbed in one half must not pay in
      // the other.
      EXPECT_FALSE(Ask(account, CI_QuestReward, quest + (open == TowerRules::firstHalf ? 1000 : -1000)))
          << "that is a floor of the other half";
      // Floor 5 is claimed by hand if no reward waits before it. The others are left, so the mail
      // has to bring them and must not bring the claimed one again.
      if (rest.empty() && floor->excelData.floor == 5)
        EXPECT_TRUE(Ask(account, CI_QuestReward, quest));
      else
        Add(rest, row->excelData.rewarditem, row->excelData.count);
    }
    tower.nTowerHardFloor = 0;  // the season's own reward has a test of its own
    account.lMailDatas->Datas.clear();
    // The tower closes while the player is away, and turning the season sends what has waited on
    // its floors.
    Clock::SetUtc(Clock::UtcSeconds() + halfMonth);
    Expect(Format("season {0}", season), rest, [&] {
      ModeWorld::TurnTowerSeason(account);
      return TakeMails();
    });
  }
}

/// Bought at noon. The player comes in the evening, and not every day.
TEST_F(EventPromises, OfDailyShares) {
  constexpr std::int32_t evening = 8 * 3600, month = 30;
  Days::Turn(account);
  struct Share {
    std::int32_t item, days, thing, amount;
  };
  std::vector<Share> shares;
  for (const auto& [id, row] : DataItem_Item::Instance()->GetResEnumerator()) {
    const auto& param = row->excelData.system_efx_param;
    // The two kinds hold their values in opposite order: here param[2] is the thing and param[1]
    // the amount, below it is the other way round. The first lasts 30 days, the second as long as
    // its count says.
    if (row->excelData.system_efx == "Cash_monthly_crystal") shares.push_back({id, month, param[2], param[1]});
    if (row->excelData.system_efx == "Cash_split_offer")
      shares.push_back({id, row->excelData.count, param[1], param[2]});
  }
  for (const Share& share : shares) {
    account.Give(share.item, 1);
    Things promised;
    // The whole is promised, visits or not: 30 days with 100 a day are 3000.
    Add(promised, share.thing, share.days * share.amount);
    Clock::SetUtc(Clock::UtcSeconds() + evening);
    Expect(Format("item {0}", share.item), promised, [&] {
      // Three days more than the share lasts, so a gift that went on past its end would be
      // noticed.
      for (std::int32_t day = 1; day <= share.days + 3; ++day) {
        Clock::SetUtc(Clock::UtcSeconds() + oneDay);
        // On each third day nobody comes, and the clock has still moved. What was due then must be
        // made up for at a later visit.
        if (day % 3 == 0) continue;
        Days::Turn(account);
        // A new day brings other mails as well. They are removed, so that only the daily shares
        // are held against the promise.
        std::erase_if(account.lMailDatas->Datas,
                      [](const auto& mail) { return !mail->Context.starts_with("A daily gift from"); });
        EXPECT_TRUE(TakeMails());
      }
      return true;
    });
    // A day less the eight hours leads back to noon, when the next share is bought.
    Clock::SetUtc(Clock::UtcSeconds() + oneDay - evening);
    Days::Turn(account);
  }
}

/// What a player has earned in a season is his, also when he comes back after it.
TEST_F(EventPromises, OfASeasonPassThatIsOver) {
  Habits::leftRewards.TakeFirstWay();
  constexpr std::int32_t passExp = 909023, premium = 906300, season = 35, firstOfWeek = 100210, lastOfWeek = 100213;
  Days::Turn(account);
  account.Give(premium, 1);
  const auto& levels = DataItem_event_Pass::Instance()->GetResEnumerator();
  // Half of all levels, so there are levels beyond it whose rewards must not come.
  const std::int32_t reached = levels.Count() / 2;
  const auto quest = [](std::int32_t index) { return DataQuest_Achievement::Instance()->GetResource(index); };
  // Adds up what the week's quests would give in passExp: four single ones and one for all of
  // them. They are fulfilled here but not claimed.
  std::int32_t inQuests = quest(100219)->excelData.count;  // for all of the week
  for (std::int32_t index = firstOfWeek; index <= lastOfWeek; ++index) {
    QuestLedger::CounterOf(account, *quest(index)).Count = quest(index)->excelData.require;
    inQuests += quest(index)->excelData.count;
  }
  const std::int32_t needed = levels.At(reached - 1).second->excelData.pass_need_exp;
  // Gives just what is missing beside the unclaimed quests and what is held already. The level is
  // thus reached only if the quests' share is counted too when the season is over.
  account.Give(passExp, needed - inQuests - account.Amount(passExp));
  ASSERT_TRUE(Ask(account, CI_EventDravelPassReward, 0));
  Things promised;
  for (std::int32_t i = 0; i < reached; ++i) {
    const stDataItem_event_Pass& level = levels.At(i).second->excelData;
    // The normal reward of the first level was claimed above and must not come twice. Its special
    // reward is still open.
    if (i > 0) AddPromised(promised, level.normal_reward, level.normal_reward_amount);
    AddPromised(promised, level.special_reward, level.special_reward_amount);
  }
  Clock::SetUtc(Clock::UtcSeconds() + season * oneDay);
  account.lMailDatas->Datas.clear();
  Days::Turn(account);
  // Only the mails for what was left are compared. The turn of the day brings others.
  std::erase_if(account.lMailDatas->Datas, [](const auto& mail) { return !mail->Context.starts_with("Left for you"); });
  Expect("the rest", promised, [&] { return TakeMails(); });
}

/// What a quest for the whole event has earned doesn't go with it. The quests of a day do.
TEST_F(EventPromises, OfQuestsOfAnEventThatIsOver) {
  Habits::leftRewards.TakeFirstWay();
  constexpr std::int32_t goals[] = {80513, 80514, 80515}, goalOfDay = 80510, unfinished = 80516;
  Days::Turn(account);
  EventCalendar::SwitchOn(account, _tagGMEVENT_TYPE::EVENTPAGE_RUNARTHUR);
  const auto quest = [](std::int32_t index) { return DataQuest_Achievement::Instance()->GetResource(index); };
  // One short of its goal, so it must bring nothing when the event ends.
  QuestLedger::CounterOf(account, *quest(unfinished)).Count = quest(unfinished)->excelData.require - 1;
  // Fulfilled but not claimed. It is a quest of the day and is missing from the promise on
  // purpose.
  QuestLedger::CounterOf(account, *quest(goalOfDay)).Count = quest(goalOfDay)->excelData.require;
  ASSERT_TRUE(Ask(account, CI_QuestReward, goals[0]));
  Things promised;
  for (const std::int32_t goal : {goals[1], goals[2]})
    AddPromised(promised, quest(goal)->excelData.rewarditem, quest(goal)->excelData.count);
  Clock::SetUtc(Clock::UtcSeconds() + 8 * oneDay);
  account.lMailDatas->Datas.clear();
  // The second visit must not send the same rewards again.
  for (int visit = 0; visit < 2; ++visit) Days::Turn(account);
  std::erase_if(account.lMailDatas->Datas, [](const auto& mail) { return !mail->Context.starts_with("Earned in"); });
  Expect("the rest", promised, [&] { return TakeMails(); });
}

/// All are found, and not all claimed. The next run asks for them anew, so those of this one are worth nothing.
TEST_F(EventPromises, OfSevenJewelsWhenTheirEventIsOver) {
  Habits::leftRewards.TakeFirstWay();
  constexpr std::int32_t firstQuest = 80390, forAll = 80397, firstJewel = 909010, jewels = 7;
  Days::Turn(account);
  EventCalendar::SwitchOn(account, _tagGMEVENT_TYPE::EVENTPAGE_KNIGHT_OF_THE_ROUND_TABLE);
  account.sessionKey = 1;  // he is in the game, so what he finds counts
  Things promised;
  const auto promise = [&](std::int32_t index) {
    const stDataQuest_Achievement& quest = DataQuest_Achievement::Instance()->GetResource(index)->excelData;
    AddPromised(promised, quest.rewarditem, quest.count);
  };
  // Two of each jewel are found. The first three quests are claimed, so the other four and the one
  // for all of them remain: five rewards by mail.
  for (std::int32_t jewel = 0; jewel < jewels; ++jewel) {
    account.Give(firstJewel + jewel, 2);
    if (jewel < 3)
      EXPECT_TRUE(Ask(account, CI_QuestReward, firstQuest + jewel));
    else
      promise(firstQuest + jewel);
  }
  promise(forAll);
  const auto signIn = [&] {
    const std::string any;
    EXPECT_TRUE(Ask(account, CI_PreLogin, any, 0, 0, 0, any, any, any, any, 0));
  };
  signIn();
  // Signing in while the event lasts takes nothing away.
  EXPECT_EQ(account.Amount(firstJewel), 2);
  Clock::SetUtc(Clock::UtcSeconds() + 15 * oneDay);
  account.lMailDatas->Datas.clear();
  signIn();
  // After the event the jewels are gone, those of the claimed quests too.
  for (std::int32_t jewel = 0; jewel < jewels; ++jewel) EXPECT_EQ(account.Amount(firstJewel + jewel), 0);
  // The item just before the first jewel. With the event over it must be refused and kept, so its
  // number is taken after the gift and compared after the request.
  InventoryData box;
  box.ItemID = firstJewel - 1;
  box.Amount = 1;
  account.Give(box.ItemID, box.Amount);
  const std::int32_t boxes = account.Amount(box.ItemID);
  EXPECT_FALSE(Ask(account, CI_ItemUse, box, 0));
  EXPECT_EQ(account.Amount(box.ItemID), boxes);
  std::erase_if(account.lMailDatas->Datas, [](const auto& mail) { return !mail->Context.starts_with("Earned in"); });
  Expect("the rest", promised, [&] { return TakeMails(); });
}

/// Nor does it go with a page for newcomers, of which no event tells.
TEST_F(EventPromises, OfPagesForNewcomers) {
  Habits::leftRewards.TakeFirstWay();
  constexpr std::int32_t pupils[] = {80200, 80201, 80202}, floor = 79533, lastPage = 80 * oneDay;
  Days::Turn(account);
  const auto quest = [](std::int32_t index) { return DataQuest_Achievement::Instance()->GetResource(index); };
  const auto fulfil = [&](std::int32_t index) {
    QuestLedger::CounterOf(account, *quest(index)).Count = quest(index)->excelData.require;
  };
  // The pages count from the day of registration. Registered just now, the player has them open,
  // and closing must send nothing yet.
  account.sCharacterData->RegDate = Account::Now();
  fulfil(pupils[1]);
  ASSERT_TRUE(Ask(account, CI_QuestReward, pupils[0]));
  account.lMailDatas->Datas.clear();
  EventCalendar::ClosePagesForNewcomers(account);
  EXPECT_TRUE(account.lMailDatas->Datas.empty()) << "they are open";
  fulfil(floor);
  Things promised;
  // Only the counter of floor was set, yet floor - 1 has to be paid as well. The first of the
  // pupils was claimed above and is left out.
  for (const std::int32_t index : {pupils[1], floor - 1, floor})
    AddPromised(promised, quest(index)->excelData.rewarditem, quest(index)->excelData.count);
  Clock::SetUtc(Clock::UtcSeconds() + lastPage);
  Expect("the rest", promised, [&] {
    EventCalendar::ClosePagesForNewcomers(account);
    // Fulfilled after the pages have closed, so it is worth nothing. The second closing must
    // neither pay it nor repeat the rest.
    fulfil(pupils[2]);
    EventCalendar::ClosePagesForNewcomers(account);
    return TakeMails();
  });
}

/// The first gift is that of the day on which the hero is promoted.
TEST_F(EventPromises, OfPromotedHeroes) {
  constexpr std::int32_t days = 5, ofFiveStars = 501;
  const auto& gifts = DataQuest_Promotion_Mission::Instance()->GetResource(ofFiveStars)->excelData;
  Days::Turn(account);
  const auto& items = DataItem_Item::Instance()->GetResEnumerator();
  const auto scroll = std::ranges::find_if(
      items, [](const auto& item) { return item.second->excelData.system_efx == "Cash_straight_promotion"; });
  account.Give(scroll->first, 1);
  InventoryData used;
  used.ItemID = scroll->first;
  used.Amount = 1;
  // An entry as an earlier version left it, still good for seven days. It must be gone at the end,
  // although its time isn't over.
  const auto ofEarlierVersion = Make<PromotionMissionData>();
  ofEarlierVersion->MissionID = 1;
  ofEarlierVersion->ExpireTime = Account::Now() + 7 * oneDay;
  account.lPromotionMissionData->Datas.push_back(ofEarlierVersion);
  for (std::int32_t day = 1; day <= days; ++day) {
    Things promised;
    AddPromised(promised, gifts.Mission_Day_Reward[day], gifts.Mission_Day_Count[day]);
    account.lMailDatas->Datas.clear();
    // Using the item on the first hero brings the gift of day 1 at once. From day 2 on the gift
    // comes with the turn of the day.
    if (day == 1) {
      EXPECT_TRUE(Ask(account, CI_ItemUse, used, account.dHeroDatas->Datas.At(0).first));
    } else {
      Clock::SetUtc(Clock::UtcSeconds() + oneDay);
      Days::Turn(account);
    }
    // The other mails of the day are dropped, and the text must match exactly.
    std::erase_if(account.lMailDatas->Datas,
                  [](const auto& mail) { return mail->Context != "For your promoted hero."; });
    Expect(Format("day {0}", day), promised, [&] { return TakeMails(); });
  }
  EXPECT_EQ(std::ranges::count(account.lPromotionMissionData->Datas, ofEarlierVersion), 0) << "its page would be empty";
}
