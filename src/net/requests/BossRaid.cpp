/*
 * Sends the requests of the boss raid and files their answers in UserData. The answer to a start
 * notes the entry count and the heroes used, selects the battle and opens the loading screen. The
 * other answers fill rankings, searches, used heroes or the area, some of them opening a view
 * afterwards. Rankings are kept in a record for each element, and the packet brings these in a
 * fixed order.
 */
#include "net/requests/BossRaid.h"

#include "core/settings/UserPrefs.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/BossRaid.h"
#include "net/records/Heroes.h"
#include "net/requests/BattleStart.h"
#include "net/requests/Requests.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;

void Net::SendPacket_BossRaidDungeon(std::int32_t nCurIdx) { Send(CI_BossRaid_Dungeon, nCurIdx); }
void Net::SendPacket_BossRaidStart(std::int32_t nStageIndex, const DeckData& sDeckData) {
  Send(CI_BossRaidStartDungeon, nStageIndex, 0, sDeckData);
}
void Net::SendPacket_BossRaidRanking(std::int32_t nDungeonElement) { Send(CI_BossRaid_Ranking, nDungeonElement); }
void Net::SendPacket_FindBossRaidRankUser(const std::string& FindName, std::int32_t nDungeonElement) {
  Send(CI_BossRaid_FindRankUser, FindName, nDungeonElement);
}
void Net::SendPacket_BossRaidDeckUse() { Send(CI_BossRaid_DeckUse); }

namespace {
// Notes at once that the heroes of this deck have fought, without asking the server by
// SendPacket_BossRaidDeckUse. The slots name single heroes by HSN, but use is noted by HeroID, so
// the hero has to be looked up first. Empty slots and unknown heroes are passed over.
void MarkUsed(const DeckData& deck) {
  for (const SelectDeckHeroData& slot : deck.aSlotHero) {
    const Ptr<HeroData> hero = slot.nSlotHSN > 0 ? UserData::dHeroDatas->GetData(slot.nSlotHSN) : Ptr<HeroData>();
    if (!hero) continue;
    const auto use = Make<BossRaidDeckUseData>();
    use->nHeroID = hero->HeroID;
    use->UseCount = 1;
    UserData::dBossRaidDeckUseDatas->SetData(use);
  }
}

void OnResponseBossRaidStartDungeon(InPacket& iPacket) {
  // Done before the answer is looked at, so the popup is closed after a refusal too.
  Screens::CheckSceneClose("OpTypedPopup");
  const bool mayStart = iPacket.Decode1() != 0;
  // The sign before it decides what this number is: after 0 the message to show, otherwise the new
  // entry count.
  const std::int32_t value = iPacket.Decode4();
  if (!mayStart) {
    Dialogs::ShowMessage(value);
    // A refused start also empties the record of the last battle.
    return UserData::sLastBattleData->ClearData();
  }
  UserData::sCharacterData->EnterBossRaid = value;
  UserData::myUserInfo->MyPoint_BossRaidTicket(value);

  // The two are initialised from left to right, so the stage is read before the run.
  const std::int32_t stage = iPacket.Decode4(), run = iPacket.Decode4();
  const Ptr<DeckData> deck = Read<DeckData>(iPacket);
  UserData::sCharacterData->mStageDeckData->SetData(deck);
  MarkUsed(*deck);
  SelectBattle(stage, run);
  // SelectBattle keeps the run as the dungeon's number only, so nRID has to be set besides;
  // otherwise it would keep the value of an earlier selection.
  PreLocalStatus::g_SelectStageInfo.nRID = run;
  UserData::sLastBattleData->sLastDeckData = deck;
  GameUserData::UserPrefs::PreSetInt("UserPrefs_BossRaid_Dungeon", stage);
  Dialogs::ShowLoading(true);
  Screens::Screen("KxGameLoadingTip");
}

void OnResponseBossRaidRanking(InPacket& iPacket) {
  // No result code heads this answer: the first number is the tab the popup opens with. Five
  // general rankings follow and then five of the player's own, both in the order water, fire,
  // nature, light, dark.
  const std::int32_t tab = iPacket.Decode4();
  iPacket(*UserData::dBossRaidWaterRankingDatas);
  iPacket(*UserData::dBossRaidFireRankingDatas);
  iPacket(*UserData::dBossRaidNatureRankingDatas);
  iPacket(*UserData::dBossRaidLightRankingDatas);
  iPacket(*UserData::dBossRaidDarkRankingDatas);
  iPacket(*UserData::dBossRaidWaterMyRankingDatas);
  iPacket(*UserData::dBossRaidFireMyRankingDatas);
  iPacket(*UserData::dBossRaidNatureMyRankingDatas);
  iPacket(*UserData::dBossRaidLightMyRankingDatas);
  iPacket(*UserData::dBossRaidDarkMyRankingDatas);
  Screens::PopUp("KxGamePopup_BossRaid_Ranking", tab);
}

void OnResponseBossFindRankUser(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  iPacket(*UserData::dBossRaidWaterFindRankUserDatas);
  iPacket(*UserData::dBossRaidFireFindRankUserDatas);
  iPacket(*UserData::dBossRaidNatureFindRankUserDatas);
  iPacket(*UserData::dBossRaidLightFindRankUserDatas);
  iPacket(*UserData::dBossRaidDarkFindRankUserDatas);
  // Comes last, when the finds for the five elements are in place.
  Answered(IC_BossRaid_FindRankUser);
}

void OnResponseBossRaidDeckUse(InPacket& iPacket) { iPacket(*UserData::dBossRaidDeckUseDatas); }

void OnResponseBossRaidDungeon(InPacket& iPacket) {
  // The number is read only to get past it, as the dungeons start behind it.
  iPacket.Decode4();
  iPacket(*UserData::dBossRaidDungeonDatas);
  Dialogs::ShowLoadWaiter("KxGameScreen_BossRaid_Area");
  Screens::Screen("KxGameScreen_BossRaid_Area");
}

void InitPacket_BossRaid() {
  AddPacketHandlers({{IC_BossRaidStartDungeon, OnResponseBossRaidStartDungeon},
                     {IC_BossRaid_Ranking, OnResponseBossRaidRanking},
                     {IC_BossRaid_FindRankUser, OnResponseBossFindRankUser},
                     {IC_BossRaid_DeckUse, OnResponseBossRaidDeckUse},
                     {IC_BossRaid_Dungeon, OnResponseBossRaidDungeon}});
}
const Family bossRaidFamily(Family::BossRaid, InitPacket_BossRaid);
}  // namespace
