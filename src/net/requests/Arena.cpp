/*
 * Sends the arena's requests and takes in their answers. An answer is read straight into the
 * shared records of UserData, and then a screen, a popup or an event shows what has changed.
 * Battles against a listed opponent and battles of revenge go through the same start: opponent and
 * nRID are chosen beforehand, and the start's answer adds the deck and opens the loading screen.
 * Reads have to follow the order of the packet, since a skipped or swapped one shifts whatever
 * comes after it.
 */
#include "net/requests/Arena.h"

#include "core/settings/UserPrefs.h"
#include "data/hero/DataHero_HeroBase.h"
#include "data/stage/StageTypes.h"
#include "engine/device/Sound.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Inventory.h"
#include "net/records/Ranking.h"
#include "net/requests/BattleStart.h"
#include "net/requests/Holdings.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;
using enum _tagQUESTCATEGORY;

namespace {
std::int32_t m_SendUpdateTime_ArenaRankingList = 0,
             m_SendUpdateTime_ArenaResultList = 0;  // server time
}  // namespace

void Net::SendPacket_ArenaMatchCreate(std::int32_t nUseTicket) { Send(CI_Arena_Match_Create, nUseTicket); }
bool Net::SendPacket_ArenaMatchUserList() {
  constexpr std::int32_t opponents = 4, seconds = 60;
  std::int32_t& lastTime = UserData::m_SendArenaListUpdateTime;
  // The list counts as good only if it is full and of the season that counts now. With 3
  // opponents, or with 4 of an earlier season, the request goes out without regard to the 60
  // seconds.
  const bool isComplete = UserData::sArenaMatchUserDatas->Datas.Count() == opponents &&
                          UserData::sArenaData->nSeason == UtilFunction::GetArenaEndSeasonTime().nSeasonNum;
  if (isComplete) return SendEvery(seconds, lastTime, CI_Arena_Match_List);
  // The clock is set only when Send reports success, so a request that failed doesn't hold back
  // the next one.
  if (Send(CI_Arena_Match_List)) lastTime = UtilFunction::GetNowGmTimeSecond();
  return true;
}
bool Net::SendPacket_ArenaResultList() {
  constexpr std::uint8_t all = 0, battlesOnly = 1;
  // The full request is tried first, and once it is sent the || skips the smaller one, as the full
  // answer brings the battles too. If the full one went out at 0 seconds and this is called again
  // at 200, the 600 still hold it back, but the 180 of the smaller one have passed.
  return SendEvery(600, m_SendUpdateTime_ArenaRankingList, CI_Arena_RankingAndRecord, all) ||
         SendEvery(180, m_SendUpdateTime_ArenaResultList, CI_Arena_RankingAndRecord, battlesOnly);
}
bool Net::SendPacket_ArenaRevengeData(std::int32_t nResultSN) {
  // Opponents are kept by the number of the lost battle, so asking twice for the same one sends
  // nothing. On false no answer follows, and so nothing here selects the opponent or opens the
  // popup.
  if (UserData::sRevengeArenaMatchUserDatas->GetData(nResultSN)) return false;
  Send(CI_Arena_Revenge_Data, nResultSN);
  return true;
}
void Net::SendPacket_ArenaStart(std::int32_t nMatchSlot, std::int32_t nDefenderCSN, std::int32_t nRID,
                                const DeckData& sDeckData) {
  Send(CI_Arena_Start, nMatchSlot, nDefenderCSN, nRID, sDeckData);
}
void Net::SendPacket_SaveArenaDefenseDeck(const DeckData& sDeckData) { Send(CI_Arena_Save_Defense_Deck, sDeckData); }
void Net::SendPacket_ArenaLevelUpTower(std::int32_t nTowerSkillID) { Send(CI_Arena_LevelUp_Tower, nTowerSkillID); }

namespace {
/// While a season is settled the arena is closed, and the player goes back to
/// the world map.
std::int32_t ReadResultOfArena(InPacket& iPacket) {
  // The code heads the answer. On anything but 0 the handlers stop, and read no more of the
  // packet.
  const std::int32_t result = iPacket.Decode4();
  // For these two codes the message gets a callback that changes the screen; with other codes the
  // player stays where they are.
  if (result == 20891 || result == 20892) {
    Dialogs::ShowMessage(result, [] {
      Dialogs::ShowLoadWaiter("KxGameScreen_Area");
      Screens::Screen("KxGameScreen_Area");
    });
  } else if (result != 0) {
    Dialogs::ShowMessage(result);
  }
  return result;
}

// --- Opponents

void ReadOpponents(InPacket& iPacket) {
  // The season in sArenaData is the one SendPacket_ArenaMatchUserList checks to tell whether the
  // opponents read next are still good, so the two have to be renewed together.
  iPacket(*UserData::sArenaData);
  iPacket(*UserData::sArenaMatchUserDatas);
  for (const auto& [key, opponent] : UserData::sArenaMatchUserDatas->Datas)
    UserData::dOtherHeroAccountStat->SetData(opponent->sHeroAccountStat);
}

void OnResponseArenaMatchCreate(InPacket& iPacket) {
  if (ReadResultOfArena(iPacket) != 0) return;
  ReadOpponents(iPacket);
  // Only a refresh that was paid for has a cost behind this number. Spend reads that cost from the
  // packet, so it must not run when the number is above 0.
  const bool isFree = iPacket.Decode4() > 0;
  if (!isFree) Spend(iPacket);
  CountQuest(PVP_MATCHUSER_REFRESH);
  Raise(&UtilEventManager::hitCheckResponseArenaMatchCreate);
}

void OnResponseArenaMatchList(InPacket& iPacket) {
  if (ReadResultOfArena(iPacket) != 0) return;
  ReadOpponents(iPacket);
  iPacket(*UserData::sArenaResultNoticeDatas);
  Dialogs::ShowLoadWaiter("KxGameScreen_Arena_DefenseLobby");
  Screens::Screen("KxGameScreen_Arena_DefenseLobby", 0);
}

void OnResponseArenaRevengeData(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const std::int32_t battle = iPacket.Decode4();
  const Ptr<ArenaMatchUserData> opponent = Read<ArenaMatchUserData>(iPacket);
  UserData::dOtherHeroAccountStat->SetData(opponent->sHeroAccountStat);
  // Filed by battle, the opponent is found by SendPacket_ArenaRevengeData the next time. The same
  // record becomes the current opponent, which OnResponseArenaStart hands to the loading screen.
  UserData::sRevengeArenaMatchUserDatas->Datas.Set(battle, opponent);
  UserData::sCurrentBattleMatchUserData = opponent;
  PreLocalStatus::g_SelectStageInfo.nStageIndex(StageIndex::arena);
  // SelectBattle leaves nRID alone, so the battle to be avenged stays selected through the start.
  PreLocalStatus::g_SelectStageInfo.nRID = battle;
  Screens::AddScreen("KxGamePopup_Start_Explore");
}

// --- Battles. The popup that starts one has chosen opponent and nRID

void OnResponseArenaStart(InPacket& iPacket) {
  if (ReadResultOfArena(iPacket) != 0) return;
  iPacket(*UserData::sTicketData);
  const Ptr<DeckData> deck = Read<DeckData>(iPacket);
  UserData::sCharacterData->mStageDeckData->SetData(deck);
  CountQuest(PVP_ENTER_TOTAL);

  // This comes before the deck is set and the screen changes: it resets the stage, the helper and
  // the drops of the last battle, but leaves the record's deck to the next line.
  SelectBattle(StageIndex::arena, 0);
  UserData::sLastBattleData->sLastDeckData = deck;

  Dialogs::ShowLoading(true);
  Screens::Screen("KxGameLoading_arena", Value::List{UserData::sCurrentBattleMatchUserData.Get()});
  GameUserData::UserPrefs::PreSetInt("UserPrefs_Arena_PVPDungeon", StageIndex::arena);
}

/// The servers lock them, too.
void LockAndCountDefenders(const DeckData& deck) {
  constexpr int defenders = 4;
  int heroes = 0, guardians = 0, priests = 0;
  for (int slot = 0; slot < defenders; ++slot) {
    // An empty slot has no number above 0. It is passed over, as is a number the player holds no
    // hero for; neither adds to the count.
    const std::int32_t hsn = deck.aSlotHero[static_cast<std::size_t>(slot)].nSlotHSN;
    const Ptr<HeroData> hero = hsn > 0 ? UserData::dHeroDatas->GetData(hsn) : Ptr<HeroData>();
    if (!hero) continue;
    hero->Lock = 1;
    ++heroes;
    // A hero without base data is still locked and counted, but can't serve as Guardian or Priest.
    if (!hero->heroBaseData) continue;
    if (hero->heroBaseData->heroClassType == eHeroClassType::Guardian) ++guardians;
    if (hero->heroBaseData->heroClassType == eHeroClassType::Priest) ++priests;
  }
  // Four heroes with one Guardian and one Priest among them count. Three heroes don't, whatever
  // their classes, and neither do four with two Guardians and no Priest.
  if (heroes == defenders && guardians > 0 && priests > 0) CountQuest(PVP_DEFENCE_GUARDIAN_PRIEST);
}
void OnResponseArenaSaveDefenseDeck(InPacket& iPacket) {
  // The first byte is a sign of success here, so 0 means failure, the reverse of the code that
  // heads the other arena answers. The message number is read only after a failure.
  if (iPacket.Decode1() == 0) return Dialogs::ShowMessage(iPacket.Decode4());
  const Ptr<DeckData> deck = Read<DeckData>(iPacket);
  UserData::sCharacterData->mStageDeckData->SetData(deck);
  LockAndCountDefenders(*deck);
  Screens::CheckSceneClose("KxGamePopup_Arena_DefenseDeck");
}

void OnResponseArenaLevelUpTower(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const std::int32_t tower = iPacket.Decode4();
  // The towers come before the cost in the packet. They must also be read before the quest is set
  // below, which takes its value from their total level.
  iPacket(*UserData::mGuardTowerDatas);
  Spend(iPacket);
  Sound::Play("ARENA_tower_up");
  // Hands over the total level as it stands after the upgrade, not a step of one.
  SetQuestValueData(PVP_UPGRADE_TOWER, 0, 0, 0, UserData::mGuardTowerDatas->GetTotalLevel(), 0, false);
  Raise(&UtilEventManager::hitCheckResponseArenaLevelUpTower, tower);
}

// --- Rankings

void OnResponseArenaRankingAndRecord(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const std::int32_t kind = iPacket.Decode1();
  // Kind 0 is the full answer, and its parts lie on both sides of the battle results, which is why
  // it is tested twice. Kind 1 has the results alone: the rankings and the two counts of the
  // session stay as they were.
  if (kind == 0) {
    iPacket(*UserData::lWorldRankingData);
    iPacket(*UserData::lPrevWorldRankingData);
    iPacket(*UserData::lMyRankingData);
  }
  if (kind == 0 || kind == 1) iPacket(*UserData::sArenaResultDatas);
  if (kind == 0) {
    UserData::nCurrentArenaRankMasterGradeUserCount = iPacket.Decode4();
    UserData::nPrevArenaRankMasterGradeUserCount = iPacket.Decode4();
  }
  Raise(&UtilEventManager::hitCheckArenaRank, kind);
}

void InitPacket_Arena() {
  // With both clocks at 0 the next call of SendPacket_ArenaResultList isn't held back by requests
  // made before.
  m_SendUpdateTime_ArenaRankingList = m_SendUpdateTime_ArenaResultList = 0;
  AddPacketHandlers({{IC_Arena_Match_Create, OnResponseArenaMatchCreate},
                     {IC_Arena_Match_List, OnResponseArenaMatchList},
                     {IC_Arena_Save_Defense_Deck, OnResponseArenaSaveDefenseDeck},
                     {IC_Arena_Start, OnResponseArenaStart},
                     {IC_Arena_LevelUp_Tower, OnResponseArenaLevelUpTower},
                     {IC_Arena_RankingAndRecord, OnResponseArenaRankingAndRecord},
                     {IC_Arena_Revenge_Data, OnResponseArenaRevengeData}});
}
// Constructing this object hands InitPacket_Arena over under the arena's family; nothing in the
// code here calls it directly.
const Family arenaFamily(Family::Arena, InitPacket_Arena);
}  // namespace
