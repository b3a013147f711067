/*
 * Asks for the tower's state, its rankings and the decks that cleared it, and stores the answers
 * in `UserData`. All requests but the one for clear decks go through `SendEvery`, each with an
 * interval and a time of its own, so that a repeat which comes too early isn't sent. The handlers
 * decode straight into the shared records, then bring up the screens concerned, and tell the hub
 * through `Answered`.
 */
#include "net/requests/Tower.h"

#include "data/stage/DataStage_StageBase.h"
#include "net/records/Account.h"
#include "net/records/Decks.h"
#include "net/records/Guild.h"
#include "net/records/Ranking.h"
#include "net/records/Tower.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/session/UserData.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;

namespace {
// The two ranking requests share the interval but not the time, so asking for the list doesn't
// hold back the player's own rank.
constexpr std::int32_t betweenRankings = 180;
std::int32_t m_SendUpdateTime_TowerHardRankingList = 0, m_SendUpdateTime_TowerHardMyRanking = 0;  // server time
}  // namespace

bool Net::SendPacket_TowerStageInfo() {
  const std::int32_t seasonEnd = UserData::sTowerStageData->nNextResetTime;
  // An end of 0 or one in the past means no season; the second of the end itself still belongs to
  // it.
  const bool isSeason = seasonEnd > 0 && seasonEnd >= UtilFunction::GetNowGmTimeSecond();
  std::int32_t& lastTime = UserData::m_SendTowerStageInfoUpdateTime;
  if (!isSeason) lastTime = 0;  // then it is always asked
  // The last argument is 1 until clear decks have come once; `OnResponseTowerModeInfo` then sets
  // the mark, and later requests carry 0.
  return SendEvery(600, lastTime, CI_TowerMode_Info, UserData::m_FirstSendTowerStageClearDeck == 0 ? 1 : 0);
}
bool Net::SendPacket_TowerHardStageInfo() {
  return SendEvery(60, UserData::m_SendTowerHardStageInfoUpdateTime, CI_TowerMode_Hard_Info);
}
bool Net::SendPacket_TowerHardRankingList(std::int32_t nIsCurrentSeasonRank) {
  return SendEvery(betweenRankings, m_SendUpdateTime_TowerHardRankingList, CI_TowerMode_Hard_Ranking,
                   nIsCurrentSeasonRank);
}
bool Net::SendPacket_TowerHardMyRanking(std::int32_t nIsCurrentSeasonRank) {
  return SendEvery(betweenRankings, m_SendUpdateTime_TowerHardMyRanking, CI_TowerMode_Hard_MyRanking,
                   nIsCurrentSeasonRank);
}
void Net::SendPacket_TowerModeNormalClearDeck(std::int32_t nMonth, std::int32_t nStageIndex) {
  Send(CI_TowerMode_Normal_Clear_Deck, nMonth, nStageIndex);
}

namespace {
void OnResponseTowerModeInfo(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  iPacket(*UserData::sTowerStageData);
  iPacket(*UserData::dFriendTowerStageDatas);
  iPacket(*UserData::sGuildData);
  // The character's record keeps a copy of the guild's number, which other requests send, so it
  // has to follow each new guild record.
  UserData::sCharacterData->GuildSN = UserData::sGuildData->GuildSN;
  // The clear decks are in the packet only behind a number above 0. Without them the mark stays as
  // it is, and the next request asks for them again if it was 0.
  if (iPacket.Decode4() > 0) {
    UserData::m_FirstSendTowerStageClearDeck = 1;
    UserData::sStageClearDeckDatas->DecodeData(iPacket);
  }
  Screens::CheckPopUp("KxGamePopup_TowerStageMode");
  Answered(IC_TowerMode_Info);
}

// Writes to the same `sTowerStageData` as the normal tower's answer, so the later of the two
// stands. The popup is closed before the stage list is added.
void OnResponseTowerModeHardInfo(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  UserData::sTowerStageData->DecodeData(iPacket);
  Screens::CheckSceneClose("KxGamePopup_TowerStageMode");
  Screens::CheckAddScreen("KxGameScreen_TowerStageList");
  Answered(IC_TowerMode_Hard_Info);
}

void OnResponseTowerModeHardRanking(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  iPacket(*UserData::lTowerHardRankingData);
  iPacket(*UserData::sMyTowerHardRankingData);
  UserData::nTowerHardTotalRankingCount = iPacket.Decode4();
  Screens::CheckPopUp("KxGamePopup_TowerHardRank");
  Answered(IC_TowerMode_Hard_Ranking);
}

// Rank and total are the records that the ranking list's answer fills too; whichever comes last
// stands.
void OnResponseTowerModeHardMyRanking(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  UserData::sMyTowerHardRankingData->DecodeData(iPacket);
  UserData::nTowerHardTotalRankingCount = iPacket.Decode4();
  Answered(IC_TowerMode_Hard_MyRanking);
}

// This answer is read without a result code: it begins with the users' decks, and the stage's
// number follows. An unknown stage only leaves the quest uncounted; the hub is told all the same.
void OnResponseTowerModeNormalClearDeck(InPacket& iPacket) {
  UserData::lTowerStageClearDeckUserData->DecodeData(iPacket);
  const auto stage = DataStage_StageBase::Instance()->GetResource(iPacket.Decode4());
  Answered(IC_TowerMode_Normal_Clear_Deck);
  if (stage) CountQuest(_tagQUESTCATEGORY::VIEW_DUNGEON_INFO, stage->excelData.area);
}

void InitPacket_Tower() {
  // Back to 0, so that the first ranking requests after this aren't held back by an earlier time.
  m_SendUpdateTime_TowerHardRankingList = m_SendUpdateTime_TowerHardMyRanking = 0;
  AddPacketHandlers({{IC_TowerMode_Info, OnResponseTowerModeInfo},
                     {IC_TowerMode_Hard_Info, OnResponseTowerModeHardInfo},
                     {IC_TowerMode_Hard_Ranking, OnResponseTowerModeHardRanking},
                     {IC_TowerMode_Normal_Clear_Deck, OnResponseTowerModeNormalClearDeck},
                     {IC_TowerMode_Hard_MyRanking, OnResponseTowerModeHardMyRanking}});
}
const Family towerFamily(Family::Common, InitPacket_Tower);
}  // namespace
