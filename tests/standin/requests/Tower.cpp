/*
 * Checks what the client asks about the tower: progress, the hard tower, its ranking, the player's
 * own rank and the teams that cleared a floor. The cases put values into the server's account and
 * look for them in UserData, where the answer must have brought them. A separate test moves the
 * clock to see when the ranking may be asked for again.
 */
#include "net/requests/Tower.h"

#include "RequestCases.h"
#include "RequestHarness.h"
#include "data/stage/DataStage_StageBase.h"
#include "engine/base/Clock.h"
#include "net/records/Account.h"
#include "net/records/Decks.h"
#include "net/records/Guild.h"
#include "net/records/Ranking.h"
#include "net/records/Tower.h"
#include "net/session/UserData.h"
#include "standin/Account.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace TowerCases {
// Both numbers are used on two sides: the stage in the request and in the table lookup that its
// answer is held against, the guild in the account and in the client's record.
constexpr std::int32_t stage = 100101, guild = 77;

/// The season runs.
void Prepare(Account& account) { account.sTowerStageData->nNextResetTime = Account::Now() + 86400; }
// The floor is set after Begin, so it stands whatever Begin has put there. The 9 comes back in the
// cases below, as the floor reached and as the score in the ranking.
void Climb(Account& account) {
  account.Begin();
  account.sTowerStageData->nTowerHardFloor = 9;
}

/// Asked again at once, nothing leaves; nor does it count as asked when it could not leave.
template <bool (*send)()>
void Once() {
  // The function is a template argument, so that Once<...> is itself a plain function without
  // parameters and fits .send. A lambda can be given there only while it captures nothing, since
  // it has to turn into a function pointer.
  EXPECT_TRUE(send());
  EXPECT_FALSE(send());
}

// The last case sends without Once, so nothing is said here about repeating that request, and it
// expects no message when refused.
const RequestCases tower("tower", Prepare,
                         {
                             {.name = "how far players have come",
                              .request = CI_TowerMode_Info,
                              .send = Once<Net::SendPacket_TowerStageInfo>,
                              .fields = Body(1),
                              .applied =
                                  [] {
                                    // The guild's number is set in the account's guild data but
                                    // expected in the client's character data, so the answer has
                                    // to carry it across records.
                                    return UserData::sTowerStageData->nTowerHardFloor == 9 &&
                                           UserData::sCharacterData->GuildSN == guild &&
                                           UserData::m_FirstSendTowerStageClearDeck == 1 &&
                                           !UserData::sStageClearDeckDatas->Datas.Empty();
                                  },
                              .told = "popup KxGamePopup_TowerStageMode; answer 970 0 []",
                              .refused = "message 29001",
                              .since =
                                  [](Account& account) {
                                    // Climb comes first because it calls Begin; the guild is set
                                    // on top of that.
                                    Climb(account);
                                    account.sGuildData->GuildSN = guild;
                                  }},
                             {.name = "the hard tower",
                              .request = CI_TowerMode_Hard_Info,
                              .send = Once<Net::SendPacket_TowerHardStageInfo>,
                              .fields = {},
                              .applied = [] { return UserData::sTowerStageData->nTowerHardFloor == 9; },
                              .told = "add KxGameScreen_TowerStageList; answer 971 0 []",
                              .refused = "message 29001",
                              .since = Climb},
                             {.name = "its ranking",
                              .request = CI_TowerMode_Hard_Ranking,
                              .send = Once<[] { return Net::SendPacket_TowerHardRankingList(1); }>,
                              .fields = Body(1),
                              .applied =
                                  [] {
                                    // The player is one of the 13: the next case, with floor 0,
                                    // expects 12. Rows and total count agree, so the whole ranking
                                    // has come in one answer.
                                    return UserData::lTowerHardRankingData->Datas.size() == 13 &&
                                           UserData::nTowerHardTotalRankingCount == 13 &&
                                           UserData::sMyTowerHardRankingData->nScore == 9;
                                  },
                              .told = "popup KxGamePopup_TowerHardRank; answer 972 0 []",
                              .refused = "message 29001",
                              .since = Climb},
                             {.name = "its ranking without a player who hasn't climbed",
                              .request = CI_TowerMode_Hard_Ranking,
                              .send = Once<[] { return Net::SendPacket_TowerHardRankingList(1); }>,
                              .fields = Body(1),
                              .applied =
                                  [] {
                                    // Rank 0 means that the player has none.
                                    return UserData::lTowerHardRankingData->Datas.size() == 12 &&
                                           UserData::nTowerHardTotalRankingCount == 12 &&
                                           UserData::sMyTowerHardRankingData->nRanking == 0;
                                  },
                              .told = "popup KxGamePopup_TowerHardRank; answer 972 0 []",
                              .refused = "message 29001",
                              .since =
                                  [](Account& account) {
                                    // Begin without Climb, as Climb would set floor 9 and put the
                                    // player back into the ranking.
                                    account.Begin();
                                    account.sTowerStageData->nTowerHardFloor = 0;
                                  }},
                             {.name = "the player's rank",
                              .request = CI_TowerMode_Hard_MyRanking,
                              .send = Once<[] { return Net::SendPacket_TowerHardMyRanking(1); }>,
                              .fields = Body(1),
                              .applied = [] { return UserData::sMyTowerHardRankingData->nScore == 9; },
                              .told = "answer 974 0 []",
                              .refused = "message 29001",
                              .since = Climb},
                             {.name = "who cleared a floor",
                              .request = CI_TowerMode_Normal_Clear_Deck,
                              .send = [] { Net::SendPacket_TowerModeNormalClearDeck(3, stage); },
                              .fields = Body(3, stage),
                              .applied =
                                  [] {
                                    const auto& clears = UserData::lTowerStageClearDeckUserData->Datas;
                                    const auto& enemies =
                                        DataStage_StageBase::Instance()->GetResource(stage)->excelData;
                                    // The size is checked first, so that clears[0] is read only
                                    // when it exists. The heroes' level must be the monster level
                                    // of the stage asked for, looked up in the client's own table.
                                    return clears.size() == 4 && clears[0]->aHeroData[0]->HSN > 0 &&
                                           clears[0]->aHeroData[0]->Level == enemies.monsterlv;
                                  },
                              .told = "answer 973 0 []",
                              .refused = {}},
                         });
}  // namespace TowerCases

// Three minutes are 180 seconds: 100 is too early, 190 is late enough. The time counts from the
// last request that left; if the refused try at 100 started it anew, only 90 seconds would have
// passed at 190 and nothing would be sent.
TEST(TowerRequests, AskForTheRankingOnceInThreeMinutes) {
  constexpr std::int64_t start = 1'700'000'000;
  RequestHarness app;
  app.Login();
  for (const auto& [seconds, isAsked] : {std::pair{0, true}, {100, false}, {190, true}}) {
    // Each time is set from the same start, not added to the one before.
    Clock::SetUtc(start + seconds);
    app.Run(1.1f);  // requests keep a distance
    EXPECT_EQ(Net::SendPacket_TowerHardRankingList(1), isAsked) << seconds;
    // The answer is taken in before the next try, so that the refusal at 100 comes from the time
    // passed and not from a request still under way.
    app.Await();
  }
}
