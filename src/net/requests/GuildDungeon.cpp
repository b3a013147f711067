/*
 * Starts runs in the guild's dungeon and handles donations to the guild. The answer to a start
 * stores the deck, the run and the day's record, then begins the battle through BeginGuildBattle.
 * The run and its first round are also kept in UserPrefs, where FirstRoundOfRun finds them again.
 * Donations fill the shop lists, the inventory and the guild's points, and their popups learn of
 * it through GuildEvent.
 */
#include "net/requests/GuildDungeon.h"

#include "core/settings/UserPrefs.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildDungeon.h"
#include "net/records/Inventory.h"
#include "net/requests/GuildShared.h"
#include "net/requests/QuestCount.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/Sum.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;

void Net::SendPacket_GuildStartDungeon(std::int32_t nStageIndex, const DeckData& sDeckData) {
  Send(CI_GuildStartDungeon, nStageIndex, 0, sDeckData);
}

// Kept on the device, for a run that is broken off begins again from the same round.
static constexpr const char *lastRun = "UserPrefs_GuildDungeon_Run", *lastRunsRound = "UserPrefs_GuildDungeon_Round";

std::int32_t Net::FirstRoundOfRun(std::int32_t run, const GuildDungeonData& record) {
  using namespace GameUserData::UserPrefs;
  // The kept round counts if it belongs to this very run. With run 7 and round 3 on the device,
  // run 7 begins at 3; run 8, or a run of 0, gets the round that the record gives for its
  // nEnterCount.
  const std::int32_t shown = run > 0 && PreGetInt(lastRun) == run ? PreGetInt(lastRunsRound) : 0;
  return shown > 0 ? shown : record.GetStartRound(record.nEnterCount);
}

bool Net::SendPacket_GuildDonationShopList() {
  constexpr std::int32_t interval = 30;
  std::int32_t& lastTime = UserData::m_SendGuildDonationShopListUpdateTime;
  // With donations already known, the list is asked for at most once in 30 seconds. An empty list
  // is asked for at once, whatever the time.
  if (!UserData::mGuildBuyDonationDatas->Datas.empty()) return SendEvery(interval, lastTime, CI_GuildDonationShopList);
  if (Send(CI_GuildDonationShopList)) lastTime = UtilFunction::GetNowGmTimeSecond();
  return true;
}
void Net::SendPacket_BuyGuildDonation(std::int32_t nBuyDonationIndex) {
  // Its answer brings the lists as well.
  if (Send(CI_GuildDonation, nBuyDonationIndex))
    UserData::m_SendGuildDonationShopListUpdateTime = UtilFunction::GetNowGmTimeSecond();
}

// --- The dungeon

namespace {
void TakeDungeon(const Ptr<GuildDungeonData>& dungeon) {
  // The day's record is kept twice, with the player's entry among the members and in the player's
  // own list. If the guild has no such entry, the second is still set.
  if (const Ptr<FriendData> me = UserData::sGuildData->GetGuildMemberData(UserData::sCharacterData->CSN))
    me->mGuildDungeonDatas->SetData(dungeon);
  UserData::mMyGuildDungeonDatas->SetData(dungeon);
}

void OnResponseGuildStartDungeon(InPacket& iPacket) {
  Screens::CheckSceneClose("OpTypedPopup");
  // 0 means refusal here, and the code of the message follows. The battle that was prepared is
  // cleared, as it won't take place.
  if (iPacket.Decode1() == 0) {
    Dialogs::ShowMessage(iPacket.Decode4());
    return UserData::sLastBattleData->ClearData();
  }
  const std::int32_t stage = iPacket.Decode4(), run = iPacket.Decode4();
  const Ptr<DeckData> deck = Read<DeckData>(iPacket);
  UserData::sCharacterData->mStageDeckData->SetData(deck);
  const Ptr<GuildDungeonData> dungeon = Read<GuildDungeonData>(iPacket);
  // Has to be fetched before TakeDungeon puts the new record in its place, because the round shown
  // at the start depends on the entries before this one.
  const Ptr<GuildDungeonData> before = UserData::mMyGuildDungeonDatas->GetData(dungeon->nWeekDay);
  GameUserData::UserPrefs::PreSetInt(lastRun, run);
  // Without an earlier record for that day the run begins at round 1.
  GameUserData::UserPrefs::PreSetInt(lastRunsRound, before ? before->GetStartRound(before->nEnterCount) : 1);
  TakeDungeon(dungeon);
  PreLocalStatus::g_SelectStageInfo.nRID = run;
  UserData::sLastBattleData->sLastDeckData = deck;
  // Comes after the deck, the run and the record have been stored, since it leaves for the loading
  // screen.
  BeginGuildBattle(stage, run);
  const auto row = DataStage_StageBase::Instance()->GetResource(stage);
  // The battle has begun by now; without the stage's row just the quests go uncounted.
  if (!row) return;
  CountQuest(_tagQUESTCATEGORY::GUILDSUBJUGATION_WIN_TOTAL);
  CountQuest(_tagQUESTCATEGORY::GUILDSUBJUGATION_WIN_STAGE, row->excelData.area);
}

// --- Donations

constexpr const char *choice = "KxGamePopup_Guild_DonateReward", *report = "KxGamePopup_Guild_DonateReport";

void OnResponseGuildDonationShopList(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  iPacket(*UserData::mMyGuildDonationShopDatas);
  iPacket(*UserData::mGuildBuyDonationDatas);
  // Remembered before the popup is closed, for afterwards it could no longer be asked. If the
  // choice or the report was open, an event refreshes the page; if neither was, the report opens.
  const bool wasChoosing = Screens::IsSceneActive(choice);
  if (wasChoosing) Screens::CheckSceneClose(choice);
  if (wasChoosing || Screens::IsSceneActive(report))
    GuildEvent(IC_GuildDonation);  // which the report waits for
  else
    Screens::PopUp(report);
}

void OnResponseGuildDonation(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  // The packet holds the shop, the price, the rewards, the points and the donation, in this order,
  // so the reads must not be rearranged.
  UserData::mMyGuildDonationShopDatas->DecodeData(iPacket);
  UserData::dInventoryDatas->UseData(*Read<InventoryData>(iPacket));
  const Ptr<ListInventoryDatas> rewards = Read<ListInventoryDatas>(iPacket);
  UserData::dInventoryDatas->AddDatas(*rewards);
  // The answer brings the points gained, not the total. They are added first, and the sum is then
  // passed to myUserInfo.
  Records::Add(UserData::sGuildData->GuildConquestPoint, iPacket.Decode4());
  UserData::myUserInfo->MyPoint_Conquest(UserData::sGuildData->GuildConquestPoint);
  UserData::mGuildBuyDonationDatas->SetData(Read<GuildBuyDonationData>(iPacket));
  CountQuest(_tagQUESTCATEGORY::GUILD_DONATION);
  if (Screens::IsSceneActive(choice)) Screens::CheckSceneClose(choice);
  // The rewards travel with the event, so an open report can show them. If it is closed they are
  // in the inventory all the same.
  if (Screens::IsSceneActive(report)) GuildEvent(IC_GuildDonation, {rewards});
}

void InitPacket_GuildDungeon() {
  AddPacketHandlers({{IC_GuildStartDungeon, OnResponseGuildStartDungeon},
                     {IC_GuildDonationShopList, OnResponseGuildDonationShopList},
                     {IC_GuildDonation, OnResponseGuildDonation}});
}
// Joins the same family as the handlers in Guild.cpp, with a function of its own to register these
// three.
const Family guildDungeonFamily(Family::Guild, InitPacket_GuildDungeon);
}  // namespace
