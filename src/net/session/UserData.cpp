/*
 * Changes the currencies and empties the session for a new login. The currency setters end in Set,
 * which tells listeners about real changes only. ClearUserKey resets plain statics by hand,
 * together with state of Selection and Net, so a new static that should end with the login needs
 * its own line there.
 */
#include "net/session/UserData.h"

#include <algorithm>

#include "core/UtilEventManager.h"
#include "data/general/DataMain_Config.h"
#include "net/records/Account.h"
#include "net/records/Quests.h"
#include "net/requests/QuestCount.h"
#include "net/requests/ShopList.h"
#include "net/requests/events/EventPages.h"
#include "net/session/Selection.h"

using NetworkModule::UserData;

void UserData::UserInfo::Set(std::int32_t& point, std::int32_t value) {
  if (point == value) return;
  point = value;
  UtilEventManager::checkPointUpdate(0, {});
}

void UserData::UserInfo::MyPoint_Cash(std::int32_t value) {
  // Bought crystals are part of the total and can't exceed it: with 100 crystals, 60 of them
  // bought, a new total of 50 leaves 50 bought.
  if (value < sCharacterData->BuyCrystal && value != cash_) sCharacterData->BuyCrystal = value;
  Set(cash_, value);
}

void UserData::UserInfo::MyPoint_BossRaidTicket(std::int32_t used) {
  const auto most = static_cast<std::int64_t>(DataMain_Config::GetConfigValue("c_bossraid_ticket_max"));
  // With a maximum of 3, 1 used leaves 2 and 5 used leave 0. The 64 bits keep the subtraction from
  // overflowing.
  Set(bossRaidTicket_, static_cast<std::int32_t>(std::max<std::int64_t>(0, most - used)));
}

void UserData::ClearUserKey() {
  ++logins;
  nDiffGameServerTime = 0;
  nCurrentArenaRankMasterGradeUserCount = nPrevArenaRankMasterGradeUserCount = 0;
  nPrevTowerHardFloor = nPrevTowerHardRanking = nPrewTowerHardRankingRatio = nTowerHardTotalRankingCount = 0;
  m_SendDFriendListUpdateTime = m_SendTowerStageInfoUpdateTime = m_SendTowerHardStageInfoUpdateTime = 0;
  m_SendArenaListUpdateTime = m_SendMyGuildUpdateTime = m_SendGuildDonationShopListUpdateTime = 0;
  m_SendGuildPVPBattleRecordUpdateTime = m_SendGuildPVPAutoUpdateTime = m_FirstSendTowerStageClearDeck = 0;
  m_SendMyGuildUpdateFlag = false;
  m_RefreshFriendHero = m_RefreshNoramUserHero = 1;
  m_eSaveIngameSpeed = StageGameSpeedType::SPEED_1;
  m_bSaveIngameAuto = m_bSaveDrawPlayTimeUI = false;
  m_nSelectChattingTab = 0;
  m_bAreaClickSelectExplore = false;
  Selection::ForgetSelectedHeroes();
  Net::questCounts = {};
  Net::dCompleteQuestDatas.Datas.Clear();
  Net::isPurchaseInShop = false;
  Net::autoWarCnt = 0;
  Net::ResetEventShop();
}
