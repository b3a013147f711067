#include "standin/world/Days.h"

#include "core/time/Regeneration.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/general/DataMain_PlayerLv.h"
#include "net/records/Account.h"
#include "net/records/BossRaid.h"
#include "net/records/MiniGames.h"
#include "net/records/Quests.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "standin/Account.h"
#include "standin/world/Errands.h"
#include "standin/world/EventCalendar.h"

namespace {
/// `last` is when the period began that the account is in, `next` when the one behind it begins.
bool IsOver(std::int32_t& last, std::int32_t next) {
  if (next > Account::Now()) return false;
  last = Account::Now();
  return true;
}

void BeginDay(Account& account) {
  account.dDailyQuestDatas->Datas.Clear();
  account.dDailyQuestValueDatas->Datas.Clear();
  account.dBossRaidDeckUseDatas->Datas.Clear();
  account.dSpecialDungeonTicketDatas->ResetEnterCount();
  account.sTowerStageData->nTowerHardEnterCount = 0;
  account.sCapsuleMachineData->nDailyUseCount = 0;
  *account.sEventBingoData = {};
  CharacterData& character = *account.sCharacterData;
  character.dHappyTimeDatas->Datas.Clear();
  for (const Ptr<ItemDrawData>& step : character.lItemDrawDatas->Datas) step->nValue = 0;
  character.ItemDrawTime = character.EnterBossRaid = character.ChallengeMissionChangeCount = 0;
  Errands::DealChallenges(account, DataMain_Config::GetConfigInt("c_challenge_mission_creation"));
}

}  // namespace

Days::Turned Days::Turn(Account& account) {
  CharacterData& character = *account.sCharacterData;
  const std::int32_t away = character.DailyInitGMTime > 0 ? Account::Now() - character.DailyInitGMTime : 0;
  Turned turned;
  turned.isNewDay = IsOver(character.DailyInitGMTime, UtilFunction::GetDailyInitTime(character.DailyInitGMTime));
  turned.isNewWeek = IsOver(character.WeeklyInitGMTime, UtilFunction::GetWeeklyInitTime(character.WeeklyInitGMTime));
  RegainTickets(*account.sTicketData, character);
  EventCalendar::Update(account);
  Errands::FillBoard(account);
  if (turned.isNewWeek) {
    account.dWeeklyQuestDatas->Datas.Clear();
    account.dWeeklyQuestValueDatas->Datas.Clear();
  }
  if (turned.isNewDay) {
    BeginDay(account);
    turned.hasRewardOfRow = EventCalendar::WelcomePlayer(account, away);
  }
  return turned;
}

void Days::RegainTickets(TicketData& tickets, const CharacterData& player) {
  if (const auto level = DataMain_PlayerLv::Instance()->GetResourceByPlayerExp(player.PlayerExp))
    Regeneration{DataMain_Config::GetConfigInt("c_ap_recover"), level->excelData.MaxAP}.Update(
        Account::Now(), tickets.AP, tickets.APGenTime);
  Regeneration{DataMain_Config::GetConfigInt("c_arena_recover"), DataMain_Config::GetConfigInt("c_arena_max_ticket")}
      .Update(Account::Now(), tickets.nArenaTicket, tickets.nArenaTicketGenTime);
}
