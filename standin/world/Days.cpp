/*
 * Brings an account up to the present clock in one pass. Turn first pulls back times that lie in
 * the future, then decides by the stored day and week marks whether a new period has begun.
 * Tickets, events and the mission board are refreshed on each call, while counters are cleared and
 * the welcome is given just when a period has turned. The order matters: the welcome reads the
 * rebuilt event list and counts visits into daily records that must already have been emptied.
 */
#include "standin/world/Days.h"

#include <algorithm>
#include <vector>

#include "core/time/Regeneration.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/BossRaid.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/records/MiniGames.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/records/Rifts.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "standin/Account.h"
#include "standin/world/Errands.h"
#include "standin/world/EventCalendar.h"
#include "standin/world/GuildWorld.h"
#include "standin/world/WorldCalendar.h"

namespace {
/// `last` is when the period began that the account is in, `next` when the one behind it begins.
bool IsOver(std::int32_t& last, std::int32_t next) {
  // Moves the mark to the present moment and not to the boundary, so a player who was away for
  // five days gets one new day and not five.
  if (next > Account::Now()) return false;
  last = Account::Now();
  return true;
}

void BeginDay(Account& account) {
  account.dDailyQuestDatas->Datas.Clear();
  account.dDailyQuestValueDatas->Datas.Clear();
  account.dBossRaidDeckUseDatas->Datas.Clear();
  // From here on counters are set to zero in place, while the lists above are emptied.
  account.dSpecialDungeonTicketDatas->ResetEnterCount();
  account.sTowerStageData->nTowerHardEnterCount = 0;
  account.sCapsuleMachineData->nDailyUseCount = 0;
  *account.sEventBingoData = {};
  CharacterData& character = *account.sCharacterData;
  character.dHappyTimeDatas->Datas.Clear();
  // The steps stay in the list and just lose their value; the welcome that follows adds those that
  // are lacking.
  for (const Ptr<ItemDrawData>& step : character.lItemDrawDatas->Datas) step->nValue = 0;
  character.ItemDrawTime = character.EnterBossRaid = character.ChallengeMissionChangeCount = 0;
  // The configured number caps how many challenges are added in a day; those still being worked on
  // keep their slots.
  Errands::DealChallenges(account, DataMain_Config::GetConfigInt("c_challenge_mission_creation"));
}

/// A clock that was ahead has been set right: what was noted by it would wait until it is as late again.
void SetBack(Account& account) {
  constexpr std::int32_t day = 86400, december2026 = 1796083200;
  const std::int32_t now = Account::Now();
  // Capping against a clock that runs far behind would drag good times down with it, so nothing is
  // touched.
  if (now < december2026) return;  // it is this clock that is wrong, as after an empty battery
  CharacterData& character = *account.sCharacterData;
  // The day mark is written from the clock itself, so a mark more than a day ahead shows that the
  // clock was ahead then. With a smaller lead just the two ticket times below are capped.
  const bool wasFarAhead = character.DailyInitGMTime > now + day;  // else all the rest is over soon
  // Addresses are collected here and capped together at the end; the records they point into must
  // not be added to or removed from in between.
  std::vector<std::int32_t*> times = {&account.sTicketData->APGenTime, &account.sTicketData->nArenaTicketGenTime};
  if (wasFarAhead) {
    times.insert(times.end(),
                 {&character.DailyInitGMTime, &character.WeeklyInitGMTime, &character.HeroTrainnigCoolTime,
                  &character.RequestRefreshCoolTime, &character.GuildCoolTime, &character.WelcomBackEventExpireTime,
                  &account.sIndicatorData->nGuildAttendanceTime, &account.lSilverStoreDatas->ResetDate,
                  &account.sArenaData->nRemainResetTime, &account.calendar->lastDefence, &account.calendar->lastAsked,
                  &account.sMyGuildPVPGuildData->tStartTime, &account.sOtherGuildPVPGuildData->tStartTime,
                  &account.sMyGuildPVPMatchData->tCreateTime, &account.sMyGuildPVPMatchData->nCancelTime});
    for (const auto& [slot, mission] : account.dRequestMissionDatas->Datas) times.push_back(&mission->nCompleteTime);
    for (const auto& rift : account.lRiftDungeonDatas->Datas) times.push_back(&rift->RunoutTime);
    // An end in the future is normal, so it counts as wrong only beyond 32 days: one 20 days ahead
    // stays, one 40 days ahead becomes now and the period is over.
    const auto addEnd = [&times, now](std::int32_t& end) {  // of a period, which may well be the running one
      if (end > now + 32 * day) times.push_back(&end);
    };
    addEnd(account.sTowerStageData->nNextResetTime);
    for (const Ptr<ShopBuyDatas>& bought : {account.dShopBuyDatas, account.dGuildShopBuyDatas})
      for (const auto& [id, goods] : bought->Datas) addEnd(goods->nResetTime);
    const auto add = [&times](const FriendDatas& others) {
      for (const auto& [csn, other] : others.Datas)
        times.insert(times.end(),
                     {&other->FriendPointTime, &other->FriendHelpTime, &other->LoginDate, &other->GuildAttendanceTime});
    };
    add(*account.dFriendDatas);
    for (const Ptr<GuildData>& guild : World::AllGuilds(account)) {
      times.insert(times.end(), {&guild->DailyInitGMTime, &guild->GuildRiftRunoutTime});
      add(*guild->dMemberDatas);
    }
  }
  // Times that are zero or already past come out unchanged.
  for (std::int32_t* time : times) *time = std::min(*time, now);
}

}  // namespace

Days::Turned Days::Turn(Account& account) {
  CharacterData& character = *account.sCharacterData;
  SetBack(account);
  // Has to be read before IsOver overwrites the day mark. An account that has had no day yet
  // counts as not away.
  const std::int32_t away = character.DailyInitGMTime > 0 ? Account::Now() - character.DailyInitGMTime : 0;
  Turned turned;
  turned.isNewDay = IsOver(character.DailyInitGMTime, UtilFunction::GetDailyInitTime(character.DailyInitGMTime));
  turned.isNewWeek = IsOver(character.WeeklyInitGMTime, UtilFunction::GetWeeklyInitTime(character.WeeklyInitGMTime));
  RegainTickets(*account.sTicketData, character);
  // Must precede the welcome below, which pays gifts and counts login quests by the events that
  // are running.
  EventCalendar::Update(account);
  Errands::FillBoard(account);
  if (turned.isNewWeek) {
    account.dWeeklyQuestDatas->Datas.Clear();
    account.dWeeklyQuestValueDatas->Datas.Clear();
  }
  if (turned.isNewDay) {
    // Emptying the daily counters after the welcome would wipe the visit that it has just counted
    // in them.
    BeginDay(account);
    turned.hasRewardOfRow = EventCalendar::WelcomePlayer(account, away);
  }
  return turned;
}

void Days::RegainTickets(TicketData& tickets, const CharacterData& player) {
  // The cap on action points depends on the player's level; without a row for it they stay as they
  // are, and the arena tickets are still brought up to date.
  if (const auto level = DataMain_PlayerLv::Instance()->GetResourceByPlayerExp(player.PlayerExp))
    Regeneration{DataMain_Config::GetConfigInt("c_ap_recover"), level->excelData.MaxAP}.Update(
        Account::Now(), tickets.AP, tickets.APGenTime);
  Regeneration{DataMain_Config::GetConfigInt("c_arena_recover"), DataMain_Config::GetConfigInt("c_arena_max_ticket")}
      .Update(Account::Now(), tickets.nArenaTicket, tickets.nArenaTicketGenTime);
}
