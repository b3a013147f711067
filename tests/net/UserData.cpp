/*
 * Checks the static session data: the currency setters and their change event, what a login clears
 * or keeps, and how popups are offered. The records are shared by the whole process, so the tests
 * clear or reset what they rely on before they start. The last test works on its own popup list
 * but shares the static time of the next random popup.
 */
#include "net/session/UserData.h"

#include <gtest/gtest.h>

#include "core/UtilEventManager.h"
#include "core/time/ServerTime.h"
#include "engine/base/Clock.h"
#include "net/records/Account.h"
#include "net/records/BossRaid.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Popups.h"
#include "support/TableFile.h"

using NetworkModule::UserData;

namespace {
/// How often a change of the currencies was told.
struct Changes {
  int count = 0;
  // The handler holds a pointer to this object, so the destructor must remove it before the count
  // is gone.
  Event<std::int32_t, UtilEventManager::ListParams>::Token token =
      UtilEventManager::checkPointUpdate.Add([this](std::int32_t, UtilEventManager::ListParams) { ++count; });
  ~Changes() { UtilEventManager::checkPointUpdate.Remove(token); }
};
}  // namespace

TEST(UserData, TellsEachChangeOfACurrencyOnce) {
  UserData::ClearUserKey();
  const Changes changes;
  UserData::myUserInfo->MyPoint_Silver(900);
  UserData::myUserInfo->MyPoint_Silver(900);
  EXPECT_EQ(changes.count, 1);
  // The free part of the cash is spent first. Of 500 with 400 bought, 100 are free, so spending
  // 200 takes 100 from the bought ones and leaves 300. With 200 bought, the free 300 cover it all.
  for (const auto& [bought, left] : {std::pair{400, 300}, {200, 200}}) {
    UserData::myUserInfo->MyPoint_Cash(500);
    UserData::sCharacterData->BuyCrystal = bought;
    UserData::myUserInfo->MyPoint_Cash(300);
    EXPECT_EQ(UserData::sCharacterData->BuyCrystal, left);
  }
}

TEST(UserData, CountsTheBossRaidsThatAreLeft) {
  const TableFile config("DataMain_Config",
                         R"([{"IndexKey":"c_bossraid_ticket_max","config_kr":3,"config_jp":3,"config_tw":3}])");
  UserData::ClearUserKey();
  // -1 stands for a count not told yet. The setter takes the raids used, the getter gives those
  // left, never below 0: 3 - 1 = 2, but 3 - 5 gives 0.
  EXPECT_EQ(UserData::myUserInfo->MyPoint_BossRaidTicket(), -1);
  UserData::myUserInfo->MyPoint_BossRaidTicket(1);
  EXPECT_EQ(UserData::myUserInfo->MyPoint_BossRaidTicket(), 2);
  UserData::myUserInfo->MyPoint_BossRaidTicket(5);
  EXPECT_EQ(UserData::myUserInfo->MyPoint_BossRaidTicket(), 0);
}

TEST(UserData, ALoginEmptiesAllButWhatIsKept) {
  UserData::CSN = 5;
  UserData::m_nExplore_Difficulty = 3;
  UserData::m_RefreshFriendHero = 0;
  const auto hero = Make<HeroData>();
  hero->HSN = 1;
  UserData::dHeroDatas->SetData(hero, false);
  UserData::dBossRaidDungeonDatas->SetData(Make<BossRaidDungeonData>());
  // Clearing puts a new container in place instead of emptying the old one, so pointers taken
  // earlier go stale.
  const Ptr<HeroDatas> before = UserData::dHeroDatas;
  UserData::ClearUserKey();
  EXPECT_EQ(before->Datas.Count(), 1);  // whoever holds it has the old one
  EXPECT_TRUE(UserData::dHeroDatas->Datas.Empty());
  // The new containers need their flags set again, and these two differ.
  EXPECT_TRUE(UserData::dInventoryDatas->m_bUpdateMyPoint);
  EXPECT_FALSE(UserData::m_mTowerStageRewardInventoryDatas->m_bUpdateMyPoint);
  EXPECT_EQ(UserData::dBossRaidDungeonDatas->Datas.Count(), 1);
  EXPECT_EQ(UserData::CSN, 5);
  EXPECT_EQ(UserData::m_nExplore_Difficulty, 3);
  EXPECT_EQ(UserData::m_RefreshFriendHero, 1);
  // Clearing keeps these two, so they are put back by hand for the tests that follow.
  UserData::CSN = 0;
  UserData::m_nExplore_Difficulty = 1;
}

TEST(PopupDatas, OffersEachOnceInOrderOrAnyNowAndThen) {
  const TableFile config(
      "DataMain_Config",
      R"([{"IndexKey":"c_home_popup_show_cooltime","config_kr":3600,"config_jp":3600,"config_tw":3600}])");
  Clock::SetUtc(10 * 3600 + 1200);
  PopupDatas::m_sShowPopupTime = DateTime();
  PopupDatas popups;
  for (const std::int32_t expires : {100, 200, 0}) {
    const auto popup = Make<PopupData>();
    popup->nExpireTime = expires;
    popups.SetData(popup);
  }
  // The ordered offer ignores the expiry: both popups are long over at 10:20.
  EXPECT_EQ(popups.GetNextData(), popups.Datas[0]);
  EXPECT_EQ(popups.GetNextData(), popups.Datas[1]);
  const Ptr<PopupData> last = popups.Datas[2];
  EXPECT_EQ(popups.GetRandomData(), last);  // the others have expired
  EXPECT_EQ(popups.Datas.size(), 1u);
  // 10:20 plus the hour of waiting is 11:20, cut down to the full hour. Until then the random
  // offer gives nothing.
  EXPECT_EQ(PopupDatas::m_sShowPopupTime.seconds, 11 * 3600);
  EXPECT_FALSE(popups.GetRandomData());
  // A random offer doesn't count as the popup's turn in the ordered one.
  EXPECT_EQ(popups.GetNextData(), last);
  EXPECT_FALSE(popups.GetNextData());
}
