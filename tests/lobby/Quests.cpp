#include <gtest/gtest.h>

#include "cards/hero/HeroItemList.h"
#include "data/quest/DataQuest_Request_List.h"
#include "lobby/missions/RequestRules.h"
#include "net/records/HeroShowData.h"
#include "net/records/Heroes.h"
#include "net/records/Missions.h"
#include "net/records/Quests.h"
#include "net/requests/QuestCount.h"
#include "standin/world/QuestLedger.h"
#include "support/GameHarness.h"

class QuestScreens : public testing::Test {
 protected:
  using UserData = NetworkModule::UserData;
  void Enter() {
    game.Start();
    ASSERT_TRUE(game.BackToLobby());
  }
  void CloseRewardAbove(const std::string& screen) {
    game.Run(2);
    for (int tries = 0; tries < 5 && game.Top() != screen; ++tries) game.Back();
    ASSERT_EQ(game.Top(), screen);
  }
  /// The first that can be touched, of those with that name.
  void TouchAny(const char* name) {
    Object* found = nullptr;
    WalkScenes(Search::ActiveOnly, [&](Object* at) {
      if (at->Name() == name && GameHarness::IsReachable(at)) found = at;
      return !found;
    });
    ASSERT_TRUE(found) << name;
    game.Tap(found);
    game.Settle();
  }
  GameHarness game;
};

TEST_F(QuestScreens, AFulfilledQuestIsAnnouncedClaimedAndStaysSoAfterALogin) {
  constexpr std::int32_t fiveWins = 1001;
  Enter();
  Net::CountQuest(_tagQUESTCATEGORY::EXPLORE_CLEAR_TOTAL, 0, 5);
  Net::GetQuestCount();
  EXPECT_TRUE(game.Await([] { return FindObject("SlotQuestAlarmCard") != nullptr; }, 8));
  game.Run(1);
  game.Picture("UIQuestAlarm");

  game.Touch("Offers/Quests");
  game.Touch("KxGameScreen_Quest/Daily");
  game.Picture("KxGameScreen_Quest");
  EXPECT_TRUE(FindObject("Daily")->Find("RedDot")->ActiveInHierarchy());
  const std::int32_t silver = game.account.Amount(_tagITEMID::SILVER);
  TouchAny("RecieveButton");
  CloseRewardAbove("KxGameScreen_Quest");
  EXPECT_EQ(game.account.Amount(_tagITEMID::SILVER), silver + 2000);
  EXPECT_FALSE(FindObject("Daily")->Find("RedDot")->ActiveInHierarchy());

  Enter();
  EXPECT_TRUE(UserData::dDailyQuestDatas->GetData(fiveWins));
  EXPECT_EQ(Net::CounterOf(*UserData::dDailyQuestValueDatas, "800|0|0|0|0")->Count, 1);
}

TEST_F(QuestScreens, GuidesAndChallengesAreReachedAndUsed) {
  QuestLedger::Count(game.account, _tagQUESTCATEGORY::RUNE_UPGRADE_TOTAL, 0, 3);
  QuestLedger::Count(game.account, _tagQUESTCATEGORY::HERO_GACHA);
  Enter();
  game.Touch("Offers/Quests");
  game.Touch("KxGameScreen_Quest/Guide");
  game.Picture("KxGameScreen_Quest_Guides");
  game.Touch("Guide2");
  game.Picture("KxGamePopup_Guide");
  game.Touch("KxGamePopup_Guide/m_RecieveButton");
  CloseRewardAbove("KxGamePopup_Guide");
  EXPECT_TRUE(UserData::dOnceQuestDatas->GetData(4101));
  game.Back();

  game.Touch("KxGameScreen_Quest/Challenge");
  game.Picture("KxGameScreen_Quest_Challenges");
  TouchAny("Refresh");
  game.Touch("OpTypedPopup/Yes");
  EXPECT_EQ(UserData::sCharacterData->ChallengeMissionChangeCount, 1);
  game.Touch({"KxGameScreen_Quest/Guild", "KxGameScreen_Quest/Once"});
  game.Picture("KxGameScreen_Quest_Once");
  ASSERT_TRUE(game.BackToLobby());

  game.Touch("SlotMainQuestQuick/m_PanelBG");
  game.Picture("KxGameScreen_MainQuest");
  EXPECT_FALSE(GameHarness::Reachable("m_RewardButton"));
  for (const char* button :
       {"SlotMainQuestSlot_004001/RecieveButton", "SlotMainQuestSlot_004011/RecieveButton", "m_RewardButton"}) {
    game.Touch(button);
    CloseRewardAbove("KxGameScreen_MainQuest");
  }
  EXPECT_EQ(UserData::sCharacterData->MainQuestStep, 1);
  game.Touch("Step3");
  game.Picture("KxGameScreen_MainQuest_Hero");
}

TEST_F(QuestScreens, APartyIsSentOnAMissionAndComesBack) {
  Enter();
  game.Touch({"ui_RequestButton", "Mission1/SlotBG", "KxGamePopup_RequestDeck/Start"});
  ASSERT_EQ(game.Top(), "KxGamePopup_RequestDeck");  // nobody was chosen
  std::vector<SlotHeroCard*> cards;
  WalkScenes(Search::ActiveOnly, [&](Object* at) {
    if (at->Get<SlotHeroCard>() && at->FindUp<HeroItemList>() && GameHarness::IsReachable(at))
      cards.push_back(at->Get<SlotHeroCard>());
    return cards.size() < 4;
  });
  for (SlotHeroCard* card : cards) game.Tap(card->object);  // one more than the mission takes
  game.Touch("Member2");
  game.Picture("KxGamePopup_RequestDeck");
  game.Touch("KxGamePopup_RequestDeck/Start");
  const auto party = UserData::dRequestMissionDatas->GetData(1)->aSlotHero;
  EXPECT_EQ(std::ranges::count(party, 0), 4);
  game.Picture("KxGamePopup_Request");

  const std::int32_t soon = Account::Now() + 1;
  UserData::dRequestMissionDatas->GetData(1)->nCompleteTime =
      game.account.dRequestMissionDatas->GetData(1)->nCompleteTime = soon;
  game.Run(2);
  game.Touch("Mission1/SlotBG");
  game.Run(1.5f);
  game.Picture("KxGamePopup_RequestResult");
  game.Touch("KxGamePopup_RequestResult/Done");
  EXPECT_EQ(game.Top(), "KxGamePopup_Request");
  EXPECT_EQ(UserData::dHeroDatas->GetData(party[0])->RequestMissionStatus, 0);
  EXPECT_EQ(UserData::dRequestMissionDatas->GetData(1)->nCompleteTime, 0);
}

TEST_F(QuestScreens, AHeroAddsToAMissionByLevelBonusAndElement) {
  const auto row = Make<DataQuest_Request_ListRow>();
  RequestMissionData mission;
  mission.sRequestBaseData = row;
  mission.nRequestLv = 30;
  row->excelData.slot_correction = 1;
  HeroData hero;
  hero.HeroID = 1001;
  const struct {
    std::int32_t level, bonusType, bonusID, value;
  } cases[] = {{30, 0, 0, 25},    {37, 0, 0, 27},  {1, 0, 0, 10},  {31, 3, 1001, 49},
               {30, 3, 1002, 25}, {40, 99, 0, 80}, {1, 99, 0, 100}};
  for (const auto& one : cases) {
    hero.Level = one.level;
    row->excelData.bonus_type = one.bonusType;
    mission.aBonusDeckID[0] = one.bonusID;
    EXPECT_EQ(RequestRules::HeroValue(mission, hero), one.value) << one.level << " " << one.bonusType;
  }
}
