/*
 * Checks the boss raid requests: opening the area, starting a battle, reading rankings, finding a
 * player and asking which heroes have fought. Prepare empties the client's stores, then each row
 * sends one request and looks for its result in the store that the answer should fill. The account
 * holds the server's side of the same data.
 */
#include "net/requests/BossRaid.h"

#include "RequestCases.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/BossRaid.h"
#include "net/records/Friends.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "standin/Account.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace BossRaidCases {
// The deck names the hero by hero, the number of the owned one, while the use counts are kept by
// heroID.
constexpr std::int32_t hero = 7, heroID = 1001, stage = 120101;

// These stores are static, so entries from an earlier case would satisfy the checks below before
// any answer came.
void Prepare(Account& account) {
  AddHero(account, hero, heroID);
  PreLocalStatus::g_SelectStageInfo = {};
  UserData::dBossRaidDeckUseDatas->Datas.Clear();
  UserData::dBossRaidDungeonDatas->Datas.Clear();
  UserData::dBossRaidDarkMyRankingDatas->Datas.Clear();
  UserData::dBossRaidFireFindRankUserDatas->Datas.Clear();
}
// The hero stands in the fifth slot, the others keep their defaults. The key 120 is also the area
// that the first row opens.
DeckData Deck() {
  DeckData deck;
  deck.nKey = 120;
  deck.aSlotHero[4].nSlotHSN = hero;
  return deck;
}

// The numbers sent choose the store that is read: ranking 3 goes with the Dark store, the search
// with 2 goes with the Fire store. Change them together. The 0 in the body of the battle is added
// by the send call itself, between stage and deck.
const RequestCases bossRaid(
    "boss raid", Prepare,
    {
        {.name = "the area",
         .request = CI_BossRaid_Dungeon,
         .send = [] { Net::SendPacket_BossRaidDungeon(120); },
         .fields = Body(120),
         .applied = [] { return UserData::dBossRaidDungeonDatas->Datas.Count() == 5; },
         .told = "screen KxGameScreen_BossRaid_Area",
         .refused = {}},
        {.name = "a battle",
         .request = CI_BossRaidStartDungeon,
         .send = [] { Net::SendPacket_BossRaidStart(stage, Deck()); },
         .fields = Body(stage, 0, Deck()),
         .applied =
             [] {
               // The use counts were emptied in Prepare, so a 1 under heroID means that this start
               // counted the hero once.
               return UserData::sCharacterData->EnterBossRaid == 1 &&
                      UserData::dBossRaidDeckUseDatas->GetData(heroID) == 1 &&
                      UserData::sLastBattleData->StageIndex == stage && PreLocalStatus::g_SelectStageInfo.nRID > 0;
             },
         .told = "screen KxGameLoadingTip",
         .refused = "message 29001"},
        {.name = "rankings",
         .request = CI_BossRaid_Ranking,
         .send = [] { Net::SendPacket_BossRaidRanking(3); },
         .fields = Body(3),
         .applied = [] { return UserData::dBossRaidDarkMyRankingDatas->GetData(Account::character) != nullptr; },
         .told = "popup KxGamePopup_BossRaid_Ranking 3",
         .refused = {}},
        {.name = "a player's place",
         .request = CI_BossRaid_FindRankUser,
         .send = [] { Net::SendPacket_FindBossRaidRankUser("Dagny", 2); },
         .fields = Body("Dagny", 2),
         .applied = [] { return UserData::dBossRaidFireFindRankUserDatas->Datas.Count() == 1; },
         .told = "answer 1102 0 []",
         .refused = "message 29001"},
        {.name = "which heroes have fought",
         .request = CI_BossRaid_DeckUse,
         .send = [] { Net::SendPacket_BossRaidDeckUse(); },
         .fields = {},
         .applied = [] { return UserData::dBossRaidDeckUseDatas->GetData(heroID) == 1; },
         .told = "",
         .refused = {},
         .prepare =
             [](Account& account) {
               // Put on the account and not in UserData, so the check passes only if the answer
               // carries it over. The map key and nHeroID must be the same number.
               const auto use = Make<BossRaidDeckUseData>();
               use->nHeroID = heroID;
               use->UseCount = 1;
               account.dBossRaidDeckUseDatas->Datas.Set(heroID, use);
             }},
    });
}  // namespace BossRaidCases
