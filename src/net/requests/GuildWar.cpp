/*
 * War between guilds runs through here: the search for an opponent, the lobby, attacks on the
 * other guild's members and the player's own defence. Answers overwrite the shared war records in
 * UserData, in the order in which each packet holds them, and then refresh an open screen or open
 * the fitting one. A refusal may mean that the war has moved on, so each handler can say which
 * codes lead home, close the search or fetch the war anew. That last way, asking for a sync, also
 * follows changes that the lobby wouldn't learn of otherwise.
 */
#include "net/requests/GuildWar.h"

#include <algorithm>

#include "data/stage/StageTypes.h"
#include "net/records/Account.h"
#include "net/records/BattleResult.h"
#include "net/records/Decks.h"
#include "net/records/Guild.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/HeroBook.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/requests/Guild.h"
#include "net/requests/GuildShared.h"
#include "net/session/Calendar.h"
#include "net/session/UserData.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using namespace Net;
using namespace PacketProtocol;
using NetworkModule::UserData;

// --- Requests

void Net::SendPacket_EnterGuildPVP() { Send(CI_EnterGuildPVP); }
void Net::SendPacket_GuildPVPMatching() { Send(CI_GuildPVP_Matching); }
void Net::SendPacket_GuildPVPCancelMatching() { Send(CI_GuildPVP_Cancel_Matching); }
void Net::SendPacket_GuildPVPAuto(std::int32_t nGuildSN, std::int32_t nAuto) {
  Send(CI_GuildPVP_Auto, nGuildSN, nAuto);
}
void Net::SendPacket_GuildPVP_SyncData(std::int32_t nGuildSN, std::int32_t nGuildPVPKey) {
  Send(CI_GuildPVP_SyncData, nGuildSN, nGuildPVPKey);
}
void Net::SendPacket_GuildPVPResultInfo(std::int32_t nGuildSN, std::int32_t nGuildPVPKey) {
  Send(CI_GuildPVP_ResultInfo, nGuildSN, nGuildPVPKey);
}
bool Net::SendPacket_GuildPVPBattleRecord(std::int32_t currentWarSlotType, std::int32_t nGuildSN,
                                          std::int32_t nGuildPVPKey, bool bIgnoreTime) {
  constexpr std::int32_t interval = 60;
  std::int32_t& lastTime = UserData::m_SendGuildPVPBattleRecordUpdateTime;
  // The wait of 60 seconds holds only while records are held and the caller doesn't override it.
  // Asked at second 1000, a request at 1030 is skipped if there are records, but goes out if the
  // list is empty.
  if (!bIgnoreTime && !UserData::lGuildPVPBattleRecordDatas->Datas.empty() && IsRecent(lastTime, interval))
    return false;
  // The clock is set only when Send reports success, so a request that didn't go out doesn't hold
  // back the next one.
  if (Send(CI_GuildPVP_BattleRecord, currentWarSlotType, nGuildSN, nGuildPVPKey))
    lastTime = UtilFunction::GetNowGmTimeSecond();
  return true;
}

void Net::SendPacket_GuildPVPDetailUserInfo(std::int32_t nGuildSN, std::int32_t nGuildKey, std::int32_t nCSN,
                                            _tagGUILDPVPSTATUS eGuildPVPStatus, bool bMyMember) {
  // The flag goes out as a 32-bit number, not as a bool; keep the conversion, or the type given to
  // Send changes.
  Send(CI_GuildPVP_Detail_UserInfo, nGuildSN, nGuildKey, nCSN, eGuildPVPStatus, std::int32_t{bMyMember});
}
void Net::SendPacket_GuildPVPStart(std::int32_t nCSN, const DeckData& sDeckData, std::int32_t nTowerIndex,
                                   bool isResumed) {
  Send(CI_Guild_PVP_Start, nCSN, sDeckData, nTowerIndex, std::int32_t{isResumed});
}
void Net::SendPacket_GuildPVPCancelCrash(std::int32_t nCSN, std::int32_t nGuildSN, std::int32_t nGuildPVPKey) {
  Send(CI_GuildPVP_CancelCrash, nCSN, nGuildSN, nGuildPVPKey);
}
void Net::SendPacket_GuildPVPDeck(const GuildPVPDeckData& sPVPDeckData) { Send(CI_GuildPVP_DeckData, sPVPDeckData); }
void Net::SendPacket_GuildPVPTowerLevelUp(std::int32_t nGuildSN, std::int32_t nGuildPVPKey, std::int32_t nTowerType,
                                          std::int32_t nTowerSlot) {
  Send(CI_GuildPVP_Tower_LevelUp, nGuildSN, nGuildPVPKey, nTowerType, nTowerSlot);
}

// --- Refusals that say the war has moved on

namespace {
constexpr const char *home = "KxGameScreen02", *search = "KxGamePopup_GuildPVP_Find",
                     *lobby = "KxGameScreen_GuildPVP_Lobby", *message = "OpTypedPopup";

// Guild and key come from the player's own war record, so a handler that decodes this record must
// do so before calling.
void SyncWar() {
  SendPacket_GuildPVP_SyncData(UserData::sMyGuildPVPUserData->nGuildSN, UserData::sMyGuildPVPUserData->nGuildWarKey);
}

// The lists are tried from left to right and the first that holds the code wins. A code in none of
// them gets its message and nothing more.
struct Reaction {
  std::vector<std::int32_t> toHome, toCloseSearch, toSync;  // refusals after which this is done
};
// Zero comes back without touching the screen. Otherwise the message is shown here, and the caller
// has to stop reading, since the data of a success isn't to be expected behind a refusal.
std::int32_t ReadWarResult(InPacket& iPacket, const Reaction& reaction) {
  const std::int32_t result = iPacket.Decode4();
  if (result == 0) return 0;
  const auto isIn = [result](const std::vector<std::int32_t>& codes) {
    return std::ranges::find(codes, result) != codes.end();
  };
  // Stays empty for a code without a reaction. Otherwise it is handed to the message as what to do
  // afterwards, so the player can read the reason before the screen changes.
  std::function<void()> closed;
  if (isIn(reaction.toHome))
    closed = [] {
      Screens::CheckSceneClose(message);
      Dialogs::ShowLoadWaiter(home);
      Screens::Screen(home);
    };
  else if (isIn(reaction.toCloseSearch))
    closed = [] {
      Screens::CheckSceneClose(message);
      Screens::CheckSceneClose(search);
    };
  else if (isIn(reaction.toSync))
    closed = [] {
      Screens::CheckSceneClose(message);
      SyncWar();
    };
  Dialogs::ShowMessage(result, closed);
  return result;
}

// --- The war

void UpdateSearch(EINTERCLIENT answer) {
  // An open search refreshes itself on the event; a closed one is opened, and then needs no event.
  if (Screens::IsSceneActive(search))
    GuildEvent(answer);
  else
    Screens::PopUp(search);
}

void TakeLastWars(InPacket& iPacket) {
  // The list is copied first because decoding fills the same record; afterwards there would be
  // nothing left to compare with.
  const std::vector<Ptr<GuildPVPGuildData>> known = UserData::lLastMatchGuildPVPGuildData->Datas;
  UserData::lLastMatchGuildPVPGuildData->DecodeData(iPacket);
  UserData::sGuildData->GuildPVPRanking = iPacket.Decode4();
  // No answer of the war tells the guild anew, and each war changes its rating.
  const auto isNew = [&known](const Ptr<GuildPVPGuildData>& war) {
    // Wars are matched by key, not by pointer, since decoded records needn't be the same objects.
    // With 5 and 6 known and 5, 6 and 7 told, 7 is new and the guild is asked for. Starting from
    // an empty list, each war told counts as new.
    return std::ranges::find(known, war->nGuildWarKey, [](const auto& one) { return one->nGuildWarKey; }) ==
           known.end();
  };
  if (std::ranges::any_of(UserData::lLastMatchGuildPVPGuildData->Datas, isNew)) RefreshMyGuild();
}

void OnResponseEnterGuildPVP(InPacket& iPacket) {
  if (ReadWarResult(iPacket, {.toHome = {21910, 22089}, .toCloseSearch = {}, .toSync = {}}) != 0) return;
  const std::int32_t phase = iPacket.Decode4();
  iPacket(*UserData::sMyGuildPVPUserData);
  iPacket(*UserData::sMyGuildPVPGuildData);
  iPacket(*UserData::sMyGuildPVPMatchData);
  // The last wars are in the packet in these phases only, so the condition has to agree with what
  // the server writes; otherwise the reads below would start at the wrong place.
  if (phase < READY || phase == WAR_CALCULATE_WAIT) TakeLastWars(iPacket);
  // Below READY there is no opponent yet, and reading ends here. This relies on the order of the
  // phases in the enum.
  if (phase < READY) return UpdateSearch(IC_EnterGuildPVP);

  iPacket(*UserData::lMyGuildPVPSimpleUserDatas);
  iPacket(*UserData::sOtherGuildPVPGuildData);
  iPacket(*UserData::lOtherGuildPVPSimpleUserDatas);
  std::int32_t remaining = 0;
  // `phase` is what the server says, `status` is worked out from the records and the clock. The
  // first decides how the packet is read, the second which screen fits.
  const auto status =
      UtilFunction::GetGuildPVPStatus(*UserData::sMyGuildPVPGuildData, *UserData::sMyGuildPVPMatchData, remaining);
  // The war is over and the lobby isn't open, so the search for the next opponent is shown. A
  // player who is already in the lobby stays there.
  if (status == WAR_CALCULATE_WAIT && !Screens::IsSceneActive(lobby)) {
    UpdateSearch(IC_EnterGuildPVP);
  } else {
    Screens::CheckSceneClose(search);
    if (!Screens::IsSceneActive(lobby)) Screens::AddScreen(lobby);
  }
  // While the server still counts, there is no result to show, whatever the clock says.
  const WarPopup popup = phase == WAR_CALCULATE ? WarPopup{} : TakeWarPopup();
  if (popup.name) Screens::PopUp(popup.name, popup.data);
  Answered(IC_EnterGuildPVP);
}

void OnResponseGuildPVP_Matching(InPacket& iPacket) {
  constexpr std::int32_t searching = 22248;
  if (ReadWarResult(
          iPacket,
          {.toHome = {21910, 22089, 22196}, .toCloseSearch = {22207, 22227, 22228, 22229, 22230}, .toSync = {}}) != 0)
    return;
  // Each declarator is complete before the next begins, so the three numbers are read in this
  // order.
  const std::int32_t isFound = iPacket.Decode4(), guildSN = iPacket.Decode4(), warKey = iPacket.Decode4();
  // With an opponent found, the whole war is asked for, and that answer opens the lobby. Otherwise
  // the search closes, the state is fetched for the guild and key just told, and a toast says that
  // the search goes on.
  if (isFound > 0) return SendPacket_EnterGuildPVP();
  Screens::CheckSceneClose(search);
  SendPacket_GuildPVP_SyncData(guildSN, warKey);
  Dialogs::ShowToast(searching);
}

// Shared by cancelling and by the automatic search. Code 22228 leads home here, whereas the start
// of a search merely closes its popup on it.
const Reaction whileSearching = {.toHome = {21910, 22089, 22196, 22228}, .toCloseSearch = {22230}, .toSync = {}};

void OnResponseGuildPVP_CancleMatching(InPacket& iPacket) {
  if (ReadWarResult(iPacket, whileSearching) != 0) return;
  UserData::sMyGuildPVPMatchData->DecodeData(iPacket);
  UpdateSearch(IC_GuildPVP_Cancel_Matching);
}

void OnResponseGuildPVPAuto(InPacket& iPacket) {
  constexpr std::int32_t on = 22383, off = 22384;
  if (ReadWarResult(iPacket, whileSearching) != 0) return;
  const std::int32_t isAuto = UserData::sGuildData->GuildPVPAuto = iPacket.Decode4();
  // The switch can be seen in the lobby and in the search. The lobby is told if it is open; if
  // not, the search is refreshed or opened.
  if (Screens::IsSceneActive(lobby))
    GuildEvent(IC_GuildPVP_Auto);
  else
    UpdateSearch(IC_GuildPVP_Auto);
  Dialogs::ShowToast(isAuto >= 1 ? on : off);
  UserData::m_SendGuildPVPAutoUpdateTime = UtilFunction::GetNowGmTimeSecond();
}

void OnResponseGuildPVPSyncData(InPacket& iPacket) {
  // There is no result in front: the records begin at once. They also come in another order than
  // in the answer to entering, with the match before the guild, so the two can't share their
  // reading.
  iPacket(*UserData::sMyGuildPVPUserData);
  iPacket(*UserData::sMyGuildPVPMatchData);
  iPacket(*UserData::sMyGuildPVPGuildData);
  iPacket(*UserData::sOtherGuildPVPGuildData);
  iPacket(*UserData::lMyGuildPVPSimpleUserDatas);
  iPacket(*UserData::lOtherGuildPVPSimpleUserDatas);
  Answered(IC_GuildPVP_SyncData);
}

void OnResponseGuildPVPResultInfo(InPacket& iPacket) {
  // Read into records of their own, not into the session's, so that the result of a past war
  // doesn't overwrite the one in progress.
  const Ptr<GuildPVPGuildData> mine = Read<GuildPVPGuildData>(iPacket), other = Read<GuildPVPGuildData>(iPacket);
  // Both guilds must be there; if one has no number, there is no result to show and no popup
  // opens.
  if (mine->nGuildSN >= 1 && other->nGuildSN >= 1)
    Screens::PopUp("KxGamePopup_GuildPVP_End", Value::List{mine, other, {}});
}

void OnResponseGuildPVPBattleRecord(InPacket& iPacket) {
  constexpr const char* records = "KxGamePopup_GuildPVP_BattleReport";
  const std::int32_t slotType = iPacket.Decode4();
  UserData::lGuildPVPBattleRecordDatas->DecodeData(iPacket);
  // A popup that is open stays, and the answer below lets it take the new records; opening it
  // again would stack a second one.
  if (!Screens::IsSceneActive(records)) Screens::PopUp(records, Value::List{slotType});
  Answered(IC_GuildPVP_BattleRecord);
}

// --- Attack

void AddHeroesOfWar(HeroDatas& heroes, const GuildPVPUserData& member) {
  // Adds the heroes from the member's war record that the list lacks. One that is already there
  // keeps its entry.
  for (const auto& [hsn, hero] : member.sHeroData->Datas)
    if (!heroes.GetData(hsn)) heroes.Datas.Set(hsn, hero->sHeroData);
}

/// Whether the lobby shows something else of an opponent than what has just been told.
bool IsLobbyOutdated(const GuildPVPUserData& member) {
  if (member.nGuildSN == UserData::sGuildData->GuildSN) return false;
  // An opponent who isn't in the lobby's list can't be shown wrongly, so that counts as up to
  // date.
  const Ptr<GuildPVPSimpleUserData> shown = UserData::lOtherGuildPVPSimpleUserDatas->GetData(member.nCSN);
  return shown && (shown->nAllTotalHPGauge != member.nAllTotalHPGauge ||
                   shown->nLastOtherAttackerBattleTime != member.nLastOtherAttackerBattleTime);
}

void OnResponseGuildPVP_DetailUserInfo(InPacket& iPacket) {
  if (ReadResult(iPacket) != 0) return;
  const auto heroes = Make<HeroDatas>();
  // A reference to the shared record, taken before the decoding below but read after it, so it
  // shows the new state.
  const GuildPVPUserData& member = *UserData::sSelectGuildPVPUserData;
  UserData::sSelectGuildPVPUserData->DecodeData(iPacket);
  const std::int32_t phase = iPacket.Decode4();
  // The number says whether a list of heroes follows. If not, the popup gets an empty one. The
  // heroes of the war are added after the decoding, and from the member read above.
  if (iPacket.Decode4() >= 1) {
    heroes->DecodeData(iPacket);
    AddHeroesOfWar(*heroes, member);
  }
  UserData::lGuildPVPUserResultDatas->DecodeData(iPacket);
  UserData::dOtherHeroAccountStat->SetData(Read<HeroAccountStat>(iPacket));
  UserData::dOtherGuildPVPHeroCostumeListDatas = Read<HeroCostumeListDatas>(iPacket);
  // The popup has fresher data than the lobby behind it; a sync brings the lobby level, without
  // holding up the popup.
  if (IsLobbyOutdated(member)) SyncWar();
  Screens::PopUp("KxGamePopup_GuildPVP_Attack", Value::List{phase, heroes});
}

void OnResponseGuildPVPStart(InPacket& iPacket) {
  if (ReadWarResult(iPacket, {.toHome = {21910, 22089}, .toCloseSearch = {}, .toSync = {22215, 22222, 22223, 22231}}) !=
      0)
    return;
  // Both sides are brought up to date before the battle begins. The codes for a sync above leave
  // the player in the war and renew it instead.
  iPacket(*UserData::sMyGuildPVPUserData);
  iPacket(*UserData::sSelectGuildPVPUserData);
  BeginGuildBattle(StageIndex::guildWar, 0);
}

/// The attack is given up whatever the server says.
void OnResponseGuildPVPCancelCrash(InPacket& iPacket) {
  if (iPacket.Decode4() == 0) {
    const Ptr<GuildPVPUserData> freed = Read<GuildPVPUserData>(iPacket);
    const Ptr<GuildPVPSimpleUserData> shown = UserData::lOtherGuildPVPSimpleUserDatas->GetData(freed->nCSN);
    // The mark of an attack is removed only if it is still the player's own. If another member has
    // begun one in the meantime, the entry stays as it is.
    if (shown && shown->nLastOtherAttakerCSN == UserData::sCharacterData->CSN) {
      shown->nLastOtherAttakerCSN = shown->nLastOtherAttackerReTryCount = shown->nLastOtherAttackerBattleTime = 0;
      shown->sLastOtherUserName.clear();
    }
  }
  // An interrupted attack is resumed from the last battle, so clearing it ends that possibility,
  // after a refusal too.
  UserData::sLastBattleData->ClearData();
  UserData::m_SendGuildPVPBattleRecordUpdateTime = 0;  // the records show it as lost
  Screens::CheckSceneClose(message);
  Answered(IC_GuildPVP_CancelCrash, 0);
}

// --- Defence

void OnResponseGuildPVP_DeckData(InPacket& iPacket) {
  constexpr std::int32_t saved = 22200;
  if (ReadResult(iPacket) != 0) return;
  const Ptr<GuildPVPDeckData> deck = Read<GuildPVPDeckData>(iPacket);
  UserData::sMyGuildPVPUserData->mGuildPVPDeckData->SetData(deck);
  // Heroes in the deck are locked in the local records as well. A slot with 0 or less is empty,
  // and a hero who isn't held is passed over.
  for (const std::int32_t hsn : deck->aSlotHeroHSN)
    if (const Ptr<HeroData> hero = hsn > 0 ? UserData::dHeroDatas->GetData(hsn) : nullptr) hero->Lock = 1;
  Answered(IC_GuildPVP_DeckData, 0, {deck});
  Dialogs::ShowToast(saved);
  if (UserData::sMyGuildPVPUserData->nGuildWarKey > 0) SyncWar();  // the war's field shows it
}

void OnResponseGuildPVP_Tower_LevelUp(InPacket& iPacket) {
  constexpr std::int32_t raised = 22244;
  if (ReadResult(iPacket) != 0) return;
  const std::int32_t type = iPacket.Decode4(), slot = iPacket.Decode4();
  // The whole record is replaced, not just the tower's level, so type and slot are read first and
  // passed on for the screen to find the tower.
  UserData::sMyGuildPVPUserData->DecodeData(iPacket);
  // What the rise has cost is taken off the inventory from the record that the server sent.
  UserData::dInventoryDatas->UseData(*Read<InventoryData>(iPacket));
  Answered(IC_GuildPVP_Tower_LevelUp, 0, {type, slot, UserData::sMyGuildPVPUserData.Get()});
  Dialogs::ShowToast(raised);
}

void InitPacket_GuildWar() {
  AddPacketHandlers({{IC_Guild_PVP_Start, OnResponseGuildPVPStart},
                     {IC_EnterGuildPVP, OnResponseEnterGuildPVP},
                     {IC_GuildPVP_Matching, OnResponseGuildPVP_Matching},
                     {IC_GuildPVP_Cancel_Matching, OnResponseGuildPVP_CancleMatching},
                     {IC_GuildPVP_Detail_UserInfo, OnResponseGuildPVP_DetailUserInfo},
                     {IC_GuildPVP_DeckData, OnResponseGuildPVP_DeckData},
                     {IC_GuildPVP_Tower_LevelUp, OnResponseGuildPVP_Tower_LevelUp},
                     {IC_GuildPVP_CancelCrash, OnResponseGuildPVPCancelCrash},
                     {IC_GuildPVP_SyncData, OnResponseGuildPVPSyncData},
                     {IC_GuildPVP_ResultInfo, OnResponseGuildPVPResultInfo},
                     {IC_GuildPVP_BattleRecord, OnResponseGuildPVPBattleRecord},
                     {IC_GuildPVP_Auto, OnResponseGuildPVPAuto}});
}
// Hands the list of handlers over to Family while the program starts. A new answer needs an entry
// in that list, or its handler isn't reached.
const Family guildWarFamily(Family::Guild, InitPacket_GuildWar);
}  // namespace
