/*
 * Checks three guild requests: starting a dungeon battle, listing what can be donated, and
 * donating. The shared preparation makes the player a member of guild 5 on the server's side and
 * clears the client's last battle. Each case then sends its packet and compares UserData, and for
 * the battle PreLocalStatus too, with what the reply should have left there.
 */
#include "net/requests/GuildDungeon.h"

#include "RequestCases.h"
#include "data/guild/DataGuild_Guild_Donation.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "standin/Account.h"

using namespace PacketProtocol;
using NetworkModule::UserData;

namespace GuildDungeonCases {
// monday is the key under which both dungeon records, the member's and the player's own, are
// looked up.
constexpr std::int32_t stage = 800101, monday = 1;

// The player has to be among the members, because the dungeon case reads the dungeon records
// through that entry. Clearing the last battle keeps values from an earlier case from satisfying
// the checks.
void Prepare(Account& account) {
  const auto me = Make<FriendData>();
  me->FriendCSN = Account::character;
  account.sCharacterData->GuildSN = account.sGuildData->GuildSN = 5;
  account.sGuildData->dMemberDatas->Datas.Set(me->FriendCSN, me);
  *UserData::sLastBattleData = {};
}
// Called once for sending and once for the expected fields, so both get equal decks. Hero 7 in
// slot 0 is the mark by which the battle data is later recognised as coming from this deck.
DeckData Deck() {
  DeckData deck;
  deck.nKey = 80001;
  deck.aSlotHero[0].nSlotHSN = 7;
  return deck;
}

// The dungeon packet is expected to carry a 0 between stage and deck that the caller does not
// pass.
const RequestCases dungeon("guild dungeon and donations", Prepare,
                           {
                               {.name = "the dungeon begins",
                                .request = CI_GuildStartDungeon,
                                .send = [] { Net::SendPacket_GuildStartDungeon(stage, Deck()); },
                                .fields = Body(stage, 0, Deck()),
                                .applied =
                                    [] {
                                      // The start has to leave its traces in several places that
                                      // must agree: the chosen stage and the last battle name the
                                      // same stage, and the battle's DungeonSN equals the nRID
                                      // kept with the stage. DungeonSN must also be above 0, since
                                      // two untouched zeros would be equal as well.
                                      const LastBattleData& battle = *UserData::sLastBattleData;
                                      // The entry is used without a null check, so the case stands
                                      // on the member added by Prepare.
                                      const Ptr<FriendData> me =
                                          UserData::sGuildData->GetGuildMemberData(Account::character);
                                      return PreLocalStatus::g_SelectStageInfo.nStageIndex() == stage &&
                                             battle.StageIndex == stage &&
                                             battle.DungeonSN == PreLocalStatus::g_SelectStageInfo.nRID &&
                                             battle.DungeonSN > 0 && battle.sLastDeckData->aSlotHero[0].nSlotHSN == 7 &&
                                             me->mGuildDungeonDatas->GetData(monday) &&
                                             UserData::mMyGuildDungeonDatas->GetData(monday)->nEnterCount == 1;
                                    },
                                .told = "screen KxGameLoadingTip",
                                .refused = "message 29001"},
                               {.name = "what can be donated",
                                .request = CI_GuildDonationShopList,
                                .send = [] { Net::SendPacket_GuildDonationShopList(); },
                                .fields = {},
                                .applied = [] { return UserData::mMyGuildDonationShopDatas->GetData(2) != nullptr; },
                                .told = "popup KxGamePopup_Guild_DonateReport",
                                .refused = "message 29001",
                                .prepare =
                                    [](Account& account) {
                                      // Gives the server one offer, so that the reply has
                                      // something to list.
                                      const auto offer = Make<GuildDonationShopData>();
                                      // SetData gets only the record, so the grade has to be in it
                                      // first; the check then looks the offer up by 2.
                                      offer->DonationGrade = 2;
                                      account.mMyGuildDonationShopDatas->SetData(offer);
                                    }},
                               {.name = "a donation",
                                .request = CI_GuildDonation,
                                .send = [] { Net::SendPacket_BuyGuildDonation(1); },
                                .fields = Body(1),
                                .applied =
                                    [] {
                                      // Price and rewards are read from the donation table, so the
                                      // check follows changes in the data. Were row 1 to cost 3000
                                      // silver and give 20 guild points, it would expect 97000 and
                                      // 520, from starting balances of 100000 and 500.
                                      const auto row = DataGuild_Guild_Donation::Instance()->GetResource(1);
                                      // A reference into row, which must therefore stay in scope
                                      // as long as gift is used.
                                      const stDataGuild_Guild_Donation& gift = row->excelData;
                                      // Payment, both rewards and the record of the purchase are
                                      // checked together, so a reply that is only partly taken
                                      // over fails.
                                      return UserData::myUserInfo->MyPoint_Silver() ==
                                                 100000 - row->listRequireCount[0] &&
                                             UserData::myUserInfo->MyPoint_Guild() == 500 + gift.donation_reward_gp &&
                                             UserData::sGuildData->GuildConquestPoint == gift.donation_reward_cp &&
                                             UserData::mGuildBuyDonationDatas->Datas.size() == 1;
                                    },
                                .told = {},
                                .refused = "message 29001"},
                           });
}  // namespace GuildDungeonCases
