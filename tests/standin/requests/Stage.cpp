/*
 * Checks the requests around battles and rifts as a table: beginning a battle alone or with a
 * friend, giving one up, listing rifts and their visitors, and asking who cleared a stage. Prepare
 * gives the server's account a hero and a friend and empties the client's global stage selection.
 * Answers show both in UserData and in that selection, which the following screens start from, so
 * the checks read both.
 */
#include "net/requests/Stage.h"

#include "RequestCases.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Friends.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Rifts.h"
#include "net/records/StageProgress.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "standin/Account.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace StageCases {
constexpr std::int32_t stage = 100101, hsn = 7, friendCSN = 3001;
// Another name for the client's global, not a copy: what a request changes there is seen here at
// once.
auto& selected = PreLocalStatus::g_SelectStageInfo;

void Prepare(Account& account) {
  // The global outlives a case; without this, a case could pass on what an earlier one left, such
  // as the area 30000 that both rift lists look for.
  selected = {};
  AddHero(account, hsn, 1001);
  const auto helper = Make<FriendData>();
  helper->FriendCSN = friendCSN;
  helper->DefenderHeroID = 1002;
  account.dFriendDatas->Datas.Set(friendCSN, helper);
}

// Slot 0 holds the player's own hero, slot 5 the hero 12 with the friend's number. With 0 for the
// friend the slot is still filled but nobody helps, and the first case expects bUseFriend to be
// false.
DeckData Deck(std::int32_t helper) {
  DeckData deck;
  deck.nKey = 1;
  deck.aSlotHero[0] = {.nSlotHSN = hsn};
  deck.aSlotHero[5] = {.nSlotHSN = 12, .nFriendCSN = helper};
  return deck;
}
// With 94 AP left this gives 6.
std::int32_t Spent() {
  return 100 - UserData::sTicketData->AP;  // of those that the account begins with
}

const RequestCases stages(
    "stages", Prepare,
    {
        {.name = "a battle begins",
         .request = CI_StartExploreStage,
         .send = [] { Net::SendPacket_StartExploreStage(stage, 0, Deck(0)); },
         .fields = Body(stage, 0, Deck(0)),
         .applied =
             [] {
               // The deck must also be remembered under key 1, the nKey that Deck gives it. The AP
               // noted as a reward have to stay below those spent.
               return selected.nStageIndex() == stage && Spent() > 0 && !selected.bUseFriend &&
                      selected.sHeroUnitDatas->aUnitDatas[0].nUnitIndex > 0 &&
                      UserData::sLastBattleData->StageIndex == stage && UserData::sLastBattleData->RewardAP < Spent() &&
                      UserData::sCharacterData->mStageDeckData->GetData(1)->aSlotHero[0].nSlotHSN == hsn;
             },
         .told = "screen KxGameLoadingTip",
         .refused = "answer 400 29001 []; message 29001"},
        {.name = "a friend helps",
         .request = CI_StartExploreStage,
         .send = [] { Net::SendPacket_StartExploreStage(stage, 5, Deck(friendCSN)); },
         .fields = Body(stage, 5, Deck(friendCSN)),
         .applied =
             [] {
               // The second number of the request, 5, comes back as the rift's number. The
               // friend's hero and costumes must be there for the battle, and the time of the help
               // is noted with the friend.
               return selected.bUseFriend && selected.nRID == 5 && selected.sFriendData->FriendCSN == friendCSN &&
                      selected.sFriendHeroData->HeroID > 0 &&
                      UserData::dHelpFriendHeroCostumeListDatas->CSN == friendCSN &&
                      UserData::dFriendDatas->GetData(friendCSN)->FriendHelpTime > 0;
             },
         .told = "screen KxGameLoadingTip",
         .refused = {}},
        {.name = "a battle is given up",
         .request = CI_CancelCrashStartExplore,
         .send = [] { Net::SendPacket_CancelCrashStartExplore(); },
         .fields = {},
         .applied = [] { return UserData::sLastBattleData->StageIndex == 0; },
         .told = "",
         .refused = {},
         .prepare =
             [](Account& account) {
               // Server and client both have to know of a battle, otherwise the client's index
               // might be 0 from the start and the check would show nothing.
               account.sLastBattleData->StageIndex = UserData::sLastBattleData->StageIndex = stage;
             }},
        {.name = "who has been in a rift",
         .request = CI_RiftUserList,
         .send = [] { Net::SendPacket_RiftUserList(5); },
         .fields = Body(5),
         .applied = [] { return UserData::dRiftUserDungeonDatas->Datas.Count() == 2; },
         .told = "popup KxGamePopup_RiftDungeonUserList",
         .refused = {},
         .prepare =
             [](Account& account) {
               const auto rift = Make<RiftDungeonData>();
               rift->RID = 5;
               // The check expects as many visitors in the client's records as are stated here.
               rift->TotalUserCount = 2;
               account.lRiftDungeonDatas->Datas.push_back(rift);
             }},
        {.name = "no rift is open",
         .request = CI_RiftList,
         .send = [] { Net::SendPacket_RiftList(); },
         .fields = {},
         .applied = [] { return selected.nAreaRootIndex == 30000; },
         .told = "message 20399",
         .refused = {},
         .since = [](Account& account) { account.isRegistered = false; }},
        {.name = "open rifts",
         .request = CI_RiftList,
         .send =
             [] {
               // Drops what the client already knows, so that rift 5 can only come from the
               // answer.
               UserData::lRiftDungeonDatas->Datas.clear();
               Net::SendPacket_RiftList();
             },
         .fields = {},
         .applied = [] { return selected.nAreaRootIndex == 30000 && UserData::lRiftDungeonDatas->GetData(5); },
         .told = "add KxGameScreen_DungeonList",
         .refused = {},
         .prepare =
             [](Account& account) {
               const auto rift = Make<RiftDungeonData>();
               rift->RID = 5;
               // A minute ahead, so the rift is still open when the list is asked for.
               rift->RunoutTime = Account::Now() + 60;
               account.lRiftDungeonDatas->Datas.push_back(rift);
             }},
        {.name = "who cleared a stage",
         .request = CI_StageClear_HeroDeck_Stats,
         .send = [] { EXPECT_TRUE(Net::SendPacket_StageClear_HeroDeck_Stats(stage, 3)); },
         .fields = Body(stage),
         .applied =
             [] {
               // The order of the conditions matters: the last one sends the request again and
               // must come after the figures are known to be there. The client then returns false
               // for the same stage, whereas the first call returned true.
               const auto stats = UserData::dStageClearStatStageDatas->GetData(stage);
               return stats && !stats->Datas.Empty() && selected.nStatsAreaIndex == 101 &&
                      !Net::SendPacket_StageClear_HeroDeck_Stats(stage, 3);
             },
         .told = "popup KxGamePopup_StageClearHeroDeckStats [100101, none]",
         .refused = {}},
    });
}  // namespace StageCases
