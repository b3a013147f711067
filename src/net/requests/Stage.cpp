/*
 * Asks the server to start, resume or cancel a battle, and fetches the rifts and the statistics on
 * who cleared a stage. The answer to a start fills g_SelectStageInfo for the coming battle and
 * sLastBattleData, from which SendPacket_ResumeBattle can later repeat the request; a cancel or an
 * ordinary refusal clears the latter. Quests are counted after the loading screen has been called
 * up, from the difference between old and new action points. The handlers read the packets
 * strictly in wire order.
 */
#include "net/requests/Stage.h"

#include <algorithm>

#include "core/settings/UserPrefs.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_StageBase.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/Friends.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Rifts.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/requests/QuestCount.h"
#include "net/requests/Requests.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/Sum.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;
using enum _tagQUESTCATEGORY;

namespace {
// Tower statistics are kept per month under one number: (month + 1) * 1,000,000 + stage. Stage
// 50012 in month 3 becomes 4,050,012, and the remainder by 1,000,000 gives the stage back. This
// holds as long as stage indexes stay below a million.
constexpr std::int32_t towerMonth = 1'000'000;

/// Of a stage; none without a stage or an area.
Ptr<const DataStage_AreaBaseRow> AreaOf(std::int32_t stage) {
  const auto row = DataStage_StageBase::Instance()->GetResource(stage);
  return row ? DataStage_AreaBase::Instance()->GetResource(row->excelData.area) : nullptr;
}
}  // namespace

bool Net::SendPacket_StartExploreStage(std::int32_t nStageIndex, std::int32_t nRID, const DeckData& sDeckData) {
  return Send(CI_StartExploreStage, nStageIndex, nRID, sDeckData);
}

// Sends the same three fields as a fresh start, taken from the stored battle, whose deck must be
// present as it is dereferenced here. Outside a raid the answer runs through
// OnResponseStartExplore like that of any other start.
void Net::SendPacket_ResumeBattle(const LastBattleData& battle, bool isRaid) {
  SendPacketInTurn(Request(isRaid ? CI_BossRaidStartDungeon : CI_StartExploreStage, battle.StageIndex, battle.DungeonSN,
                           *battle.sLastDeckData));
}

void Net::SendPacket_CancelCrashStartExplore() { SendPacketInTurn(Request(CI_CancelCrashStartExplore)); }

void Net::SendPacket_RiftUserList(std::int32_t nRID) { Send(CI_RiftUserList, nRID); }
void Net::SendPacket_RiftList() { Send(CI_RiftList); }
// False has two meanings: there is no such stage, or its statistics are already held under this
// key and needn't be fetched. An answer without data stores nothing, so the next call asks again.
bool Net::SendPacket_StageClear_HeroDeck_Stats(std::int32_t nStageIndex, std::int32_t nMonth) {
  if (nStageIndex <= 0 || !DataStage_StageBase::Instance()->GetResource(nStageIndex)) return false;
  const auto area = AreaOf(nStageIndex);
  const bool isTower = area && area->eAreaModeType == AreaModeType::TowerDungeon;
  // The added 1 keeps month 0 apart from the plain stage index: stage 50012 gives 1,050,012 there.
  const std::int32_t key = isTower ? nStageIndex + (nMonth + 1) * towerMonth : nStageIndex;
  if (UserData::dStageClearStatStageDatas->GetData(key)) return false;
  Send(CI_StageClear_HeroDeck_Stats, key);
  return true;
}

// --- The start of a battle

namespace {
void RefuseStart(std::int32_t message) {
  constexpr std::int32_t towerSettling = 20959, towerReset = 20960;
  Answered(IC_StartExploreStage, message);
  // The two tower messages lead back to the area screen and leave the last battle as it is. Any
  // other refusal stays on the present screen and clears it, so that there is nothing to resume.
  if (message != towerSettling && message != towerReset) {
    Dialogs::ShowMessage(message);
    UserData::sLastBattleData->ClearData();
    return;
  }
  Dialogs::ShowMessage(message, [] {
    Dialogs::ShowLoadWaiter("KxGameScreen_Area");
    Screens::Screen("KxGameScreen_Area");
  });
}

/// Who lends a hero, with the hero and its costumes.
void ReadHelper(InPacket& iPacket) {
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  // New records: the friends keep the one of the last helper.
  selected.sFriendData = Make<FriendData>();
  selected.sFriendHeroData = Make<HeroData>();
  // The flag is read after both records were renewed. Without a helper they are therefore empty
  // and don't show the one from the battle before.
  selected.bUseFriend = iPacket.Decode1() != 0;
  if (!selected.bUseFriend) return;
  const Ptr<FriendData> helper = selected.sFriendData;
  iPacket(*helper);
  iPacket(*selected.sFriendHeroData);
  HeroCostumeListDatas& costumes = *UserData::dHelpFriendHeroCostumeListDatas;
  // The list is shared by all helpers, so the costumes of the last one are removed before the new
  // owner and his costumes go in.
  costumes.Datas.Clear();
  costumes.CSN = helper->FriendCSN;
  costumes.SetDatas(*Read<HeroCostumeDatas>(iPacket));
  // Null if this helper isn't among those who can be asked.
  const Ptr<RequestFriendHeroData> offer = UserData::lRequestFriendHeroDatas->GetData(helper->FriendCSN);
  if (offer) offer->FriendHelpTime = helper->FriendHelpTime;
  // A stranger would show among the friends as one who was asked.
  if (UserData::dFriendDatas->GetData(helper->FriendCSN)) UserData::dFriendDatas->SetData(helper->Clone());
  UserData::lRequestFriendHeroDatas->SetUseData(offer);
}

// Keeps the local counts in step with an entry the server has just granted. An nRID of zero or
// less means there is nothing to count here.
void CountEntry(const DataStage_AreaBaseRow& area, std::int32_t nRID) {
  if (nRID <= 0) return;
  if (area.eAreaModeType == AreaModeType::RiftDungeon) {
    if (const Ptr<RiftDungeonData> rift = UserData::lRiftDungeonDatas->GetData(nRID)) {
      // Has to come before MyEnterCount grows, as only a first entry adds a user. With 3 users, 7
      // entries and none of mine, the counts become 4, 8 and 1; my next entry makes them 4, 9 and
      // 2.
      if (rift->MyEnterCount == 0) Records::Add(rift->TotalUserCount, 1);
      Records::Add(rift->MyEnterCount, 1);
      Records::Add(rift->TotalEnterCount, 1);
    }
  } else if (area.eAreaModeType == AreaModeType::TowerDungeon) {
    CountQuest(TOWER_ENTER_TOTAL);
    GameUserData::UserPrefs::PreSetInt("UserPrefs_Arena_TowerDungeon", nRID);
  }
}

// Points count for both totals and, in three kinds of area, for a quest of their own: 12 points in
// a rune dungeon add 12 to SPEND_AP_TOTAL, SPEND_AP_TOTAL_HNY and SPEND_AP_RUNEDUNGEON. Zero or a
// negative difference counts nowhere.
void CountActionPoints(const DataStage_AreaBaseRow& area, std::int32_t spent) {
  if (spent <= 0) return;
  CountQuest(SPEND_AP_TOTAL, 0, spent);
  CountQuest(SPEND_AP_TOTAL_HNY, 0, spent);
  switch (area.eAreaModeType) {
    case AreaModeType::Explore: return CountQuest(SPEND_AP_EXPLORE, 0, spent);
    case AreaModeType::AwakenDungeon: return CountQuest(SPEND_AP_AWAKENDUNGEON, 0, spent);
    case AreaModeType::RuneDungeon: return CountQuest(SPEND_AP_RUNEDUNGEON, 0, spent);
    default: return;
  }
}

void OnResponseStartExplore(InPacket& iPacket) {
  Screens::CheckSceneClose("OpTypedPopup");
  // The first byte tells success. On 0 only a message number follows, so none of the fields below
  // may be read.
  if (iPacket.Decode1() == 0) return RefuseStart(iPacket.Decode4());

  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  selected.nStageIndex(iPacket.Decode4());
  selected.nRID = iPacket.Decode4();
  // Remembered before the tickets are overwritten, for the amount spent is the difference: 50
  // before and 38 after make 12.
  const std::int32_t actionPoints = UserData::sTicketData->AP;
  UserData::sTicketData->DecodeData(iPacket);
  if (const std::int32_t entries = iPacket.Decode4(); entries > 0)
    Records::Add(UserData::sTowerStageData->nTowerHardEnterCount, entries);
  const Ptr<DeckData> deck = Read<DeckData>(iPacket);
  UserData::sCharacterData->mStageDeckData->SetDataByStageIndex(selected.nStageIndex(), *deck);
  // The declarators are evaluated from left to right, so the crystals are read first.
  const std::int32_t crystals = iPacket.Decode4(), rewardAP = iPacket.Decode4();
  selected.sHeroUnitDatas->DecodeData(iPacket);
  ReadHelper(iPacket);

  LastBattleData& battle = *UserData::sLastBattleData;
  battle.StageIndex = selected.nStageIndex();
  battle.DungeonSN = selected.nRID;
  // The same deck record that was read above, not a copy. A resumed battle sends it again.
  battle.sLastDeckData = deck;
  battle.RewardCrystal = crystals;
  battle.RewardAP = rewardAP;

  Dialogs::ShowLoading(true);
  Screens::Screen("KxGameLoadingTip");

  // A stage without an area still starts; it is merely not counted.
  if (const auto area = AreaOf(selected.nStageIndex())) {
    CountEntry(*area, selected.nRID);
    CountActionPoints(*area, actionPoints - UserData::sTicketData->AP);
  }
  // Counts once per battle, however many slots hold a friend's hero.
  if (std::ranges::any_of(deck->aSlotHero, [](const SelectDeckHeroData& slot) { return slot.nFriendCSN > 0; }))
    CountQuest(USE_FRIEND_HERO);
}

void OnCancelCrashStartExplore(InPacket&) { UserData::sLastBattleData->ClearData(); }

// --- Rifts

void OnResponseRiftUserList(InPacket& iPacket) {
  constexpr std::int32_t unknown = 20086;
  if (iPacket.Decode1() == 0) return Dialogs::ShowMessage(unknown);
  // Both records are in place before the popup opens, which gets no data of its own.
  UserData::SelectRiftDungeonData = Read<RiftDungeonData>(iPacket);
  UserData::dRiftUserDungeonDatas->DecodeData(iPacket);
  Screens::PopUp("KxGamePopup_RiftDungeonUserList");
}

/// The world map behind the list asks about an interrupted battle, which may have begun before a late answer comes.
void OnResponseRiftList(InPacket& iPacket) {
  constexpr std::int32_t riftAreas = 30000, noRifts = 20399;
  UserData::lRiftDungeonDatas->DecodeData(iPacket);
  const bool isFighting = Screens::IsSceneActive("KxGameLoadingTip") || Screens::IsSceneActive("KxGamePlay02");
  // The new list is kept even during a battle; only the screen, the selected area and the
  // indicator are left alone.
  if (isFighting) return Dialogs::HideLoadWaiter("KxGameScreen_DungeonList");
  PreLocalStatus::g_SelectStageInfo.nAreaRootIndex = riftAreas;
  if (UserData::lRiftDungeonDatas->Datas.empty()) {
    Dialogs::HideLoadWaiter("KxGameScreen_DungeonList");
    Dialogs::ShowMessage(noRifts);
  } else {
    Screens::AddScreen("KxGameScreen_DungeonList");
  }
  Raise(&UtilEventManager::hitCheckIndicator, 1);
}

// --- Who cleared a stage

void OnResponseStageClear_HeroDeck_Stats(InPacket& iPacket) {
  constexpr const char* popup = "KxGamePopup_StageClearHeroDeckStats";
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  const std::int32_t key = iPacket.Decode4();
  const bool hasData = iPacket.Decode1() == 1;
  // Undoes the key of SendPacket_StageClear_HeroDeck_Stats: 4,050,012 becomes 50012, while a plain
  // 50012 stays as it is.
  selected.nStatsStageIndex = key > towerMonth ? key % towerMonth : key;
  const auto stage = DataStage_StageBase::Instance()->GetResource(selected.nStatsStageIndex);
  if (!stage) return;
  selected.nStatsAreaIndex = stage->excelData.area;
  // Stored under the full key by the record itself, not under the shortened stage index, or the
  // months of a tower would overwrite each other.
  if (hasData) UserData::dStageClearStatStageDatas->SetData(Read<StageClearHeroDeckStatsDatas>(iPacket));
  // A popup that is already open is told to refresh instead of being opened a second time.
  if (Screens::IsSceneActive(popup))
    Raise(&UtilEventManager::hitCheckStatsList, selected.nStatsStageIndex);
  else
    Screens::PopUp(popup, Value::List{selected.nStatsStageIndex, Value()});
  CountQuest(VIEW_DUNGEON_INFO, selected.nStatsAreaIndex);
}

void InitPacket_Stage() {
  AddPacketHandlers({{IC_StartExploreStage, OnResponseStartExplore},
                     {IC_StageClear_HeroDeck_Stats, OnResponseStageClear_HeroDeck_Stats},
                     {IC_CancelCrashStartExplore, OnCancelCrashStartExplore},
                     {IC_RiftUserList, OnResponseRiftUserList},
                     {IC_RiftList, OnResponseRiftList}});
}
// Belongs to Family::Common, unlike the shops, and is what makes InitPacket_Stage known outside
// this file.
const Family stageFamily(Family::Common, InitPacket_Stage);
}  // namespace
