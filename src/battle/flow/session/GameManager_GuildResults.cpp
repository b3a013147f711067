// What the server grants for a run through the guild's dungeon, and for an attack in its war.
#include "battle/flow/session/ResultSteps.h"
#include "battle/model/GameManager.h"
#include "cards/rules/ItemPopups.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/requests/BattleAnswers.h"
#include "net/session/UserData.h"
#include "ui/stack/Screens.h"

namespace {
/// True: the player has come further than before on that day.
bool TakeDungeonRun(const Ptr<GuildDungeonData>& run) {
  using NetworkModule::UserData;
  // Stays false if the player isn't found among the guild's members, but the run is still stored
  // in the player's own list at the end.
  bool isRecord = false;
  if (const Ptr<FriendData> me = UserData::sGuildData->GetGuildMemberData(UserData::CSN)) {
    // Fetched before SetData stores the new run for the same weekday, otherwise the run would be
    // compared with itself.
    const Ptr<GuildDungeonData> old = me->mGuildDungeonDatas->GetData(run->nWeekDay);
    // The first run of a day is a record if it got to round 1 at least. After that it must go
    // further: with 12 as the old best, 12 is no record and 13 is.
    isRecord = run->nShowMyBestRound >= 1 && (!old || old->nShowMyBestRound < run->nShowMyBestRound);
    me->mGuildDungeonDatas->SetData(run);
  }
  UserData::mMyGuildDungeonDatas->SetData(run);
  return isRecord;
}
}  // namespace

void GameManager::OnResponseGuildDungeonResult(InPacket& iPacket) {
  if (!ResultSteps::IsAccepted(iPacket, ResultSteps::WayOut::Home)) return;
  BattleAnswers::GuildDungeon answer;
  iPacket(answer);
  // Set once the answer has been read in full, so a refused one doesn't mark the result as taken.
  m_bResultTaken = true;
  ResultSteps::Vibrate();
  sBattleResultData = answer.result;
  mHeroDatas = answer.deck;
  lListFirstClearRewardDatas = answer.firstRewards;
  lListStageResultRewardDatas = answer.rewards;
  m_bEndGuildDungeon = answer.hasEnded != 0;

  bNewRecord = TakeDungeonRun(answer.dungeon);
  ResultSteps::TakeHeroes(*mHeroDatas);
  ResultSteps::CountLevels(*mHeroDatas);
  // Three lists are taken and announced, but only the first two are kept in fields for the result
  // window.
  const std::vector<Ptr<ListInventoryDatas>> rewards = {answer.firstRewards, answer.rewards, answer.furtherRewards};
  for (const Ptr<ListInventoryDatas>& items : rewards) ResultSteps::TakeItems(*items);
  UtilFunction::SendGetRareItem(_tagChatItemGetType::AREAMODE_GUILD_DUNGEON, rewards);
  GoGuildDungeonBattleResult();
}

void GameManager::GoGuildDungeonBattleResult() {
  // The window gets its values by position, so their order here must match what it reads.
  Screens::PopUp("KxGamePopup_Guild_Dungeon_BattleResult",
                 Value::List{sBattleResultData, lListStageResultRewardDatas, lListFirstClearRewardDatas, bNewRecord,
                             m_bEndGuildDungeon});
}

void GameManager::OnResponseGuildPVPResult(InPacket& iPacket) {
  using NetworkModule::UserData;
  using ResultSteps::WayOut;
  constexpr std::int32_t notInGuild = 21910, brokenUp = 22089;
  // A repeated answer is dropped before anything is read or closed, so rewards can't be taken
  // twice.
  if (ResultSteps::IsTakenAlready()) return;
  // Comes before the code is looked at, because the battle is over for a refusal as well.
  ResultSteps::CloseBattle();
  // The code stands in front of the body and has to be taken from the packet first; the answer is
  // decoded from what follows.
  if (const std::int32_t code = iPacket.Decode4(); code != 0) {
    // Two of the codes mean that the player has no guild to return to, so these lead home. Any
    // other error goes back to the guild screen.
    const bool hasGuild = code != notInGuild && code != brokenUp;
    return ResultSteps::Leave(code, hasGuild ? WayOut::GuildBehindWaiter : WayOut::HomeBehindWaiter);
  }
  BattleAnswers::GuildWar answer;
  iPacket(answer);
  m_bResultTaken = true;
  ResultSteps::Vibrate();
  sBattleResultData = answer.result;
  // The two lists of the dungeon's results are used again here: the first holds the rewards for a
  // break, the other those for damage. The result window reads them from these fields.
  lListFirstClearRewardDatas = answer.breakRewards;
  lListStageResultRewardDatas = answer.damageRewards;

  *UserData::sMyGuildPVPGuildData = answer.myGuild;
  *UserData::sOtherGuildPVPGuildData = answer.otherGuild;
  *UserData::lMyGuildPVPSimpleUserDatas = answer.myMembers;
  *UserData::lOtherGuildPVPSimpleUserDatas = answer.otherMembers;
  // Runs after the new member list is in place, since the player's count of attacks comes from it.
  // A player who isn't listed keeps the old count.
  if (const auto me = UserData::lMyGuildPVPSimpleUserDatas->GetData(UserData::CSN))
    UserData::sMyGuildPVPUserData->nGuildPVPAttackCount = me->nGuildPVPAttackCount;
  *UserData::sSelectGuildPVPUserData = answer.defender;
  *UserData::lGuildPVPUserResultDatas = answer.attacks;
  UserData::m_SendGuildPVPBattleRecordUpdateTime = 0;  // the records have one more
  ResultSteps::TakeItems(*answer.breakRewards);
  ResultSteps::TakeItems(*answer.damageRewards);
  GoGuildPVPBattleResult(answer.damagedPercent, answer.winScore, answer.damageScore);
}

void GameManager::GoGuildPVPBattleResult(std::int32_t nDamagedPecent, std::int32_t nGetWinGuildPVPScore,
                                         std::int32_t nGetDamagedGuildPVPScore) {
  // The score for damage goes in before the score for the win, the reverse of the parameters. Both
  // are plain integers, so a swap would go unnoticed by the compiler.
  Screens::PopUp("KxGamePopup_GuildPVP_Result",
                 Value::List{sBattleResultData->eResult, nGetDamagedGuildPVPScore, nGetWinGuildPVPScore,
                             lListFirstClearRewardDatas, lListStageResultRewardDatas, nDamagedPecent});
}
