// The session, and the way into the lobby.
#include <algorithm>
#include <charconv>

#include "boot/loading/GameLoadingUI.h"
#include "boot/login/KxGameLoadData.h"
#include "core/JsonHelper.h"
#include "core/Saturated.h"
#include "core/UtilEventManager.h"
#include "core/log/Trace.h"
#include "core/settings/PlayerPrefManager.h"
#include "core/settings/UserPrefs.h"
#include "core/time/ServerTime.h"
#include "data/resources/Parcelwright.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/StageTypes.h"
#include "engine/assets/Assets.h"
#include "engine/device/DeviceServices.h"
#include "modes/guildwar/GuildWarRules.h"
#include "net/records/Account.h"
#include "net/records/Arena.h"
#include "net/records/Banners.h"
#include "net/records/BossRaid.h"
#include "net/records/Chat.h"
#include "net/records/Friends.h"
#include "net/records/Guild.h"
#include "net/records/GuildDungeon.h"
#include "net/records/GuildWar.h"
#include "net/records/GuildWarMembers.h"
#include "net/records/Heroes.h"
#include "net/records/Inventory.h"
#include "net/records/Missions.h"
#include "net/records/PlayTime.h"
#include "net/records/Quests.h"
#include "net/records/Rifts.h"
#include "net/records/ServerEvents.h"
#include "net/records/Shop.h"
#include "net/records/StageProgress.h"
#include "net/records/Tower.h"
#include "net/records/Tutorials.h"
#include "net/requests/DailyUpdate.h"
#include "net/requests/Requests.h"
#include "net/requests/events/EventPages.h"
#include "net/requests/events/EventPopups.h"
#include "net/session/Notifications.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "net/wire/InPacket.h"
#include "net/wire/NetworkManager.h"
#include "ui/UiSetters.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/ScreenMenu.h"

using namespace UtilFunction;
using NetworkModule::UserData;
namespace Keys = GameUserData::Setting;

namespace {
// ReadLobbyAhead loads these two scenes early and StartGame opens them under the same names, so
// both must go on using these constants or the early loading is wasted.
constexpr const char *lobbyMenu = "KxGameLobbyMenu", *homeScreen = "KxGameScreen02";

// The fold over the comma operator runs strictly from left to right, so the order of the arguments
// is the order of the records in the packet. Swapping two of them makes each read the other's
// bytes and shifts what follows.
template <class... Records>
void Read(InPacket& iPacket, Records&&... records) {
  (records->DecodeData(iPacket), ...);
}

/// The server tells only how far the player has come in a dungeon: all stages up to there have their three stars.
void MakeDungeonGrades() {
  // A server index this far past the area's first stage isn't believed, which also bounds the
  // number of grades the loop below can create for one area.
  constexpr std::int32_t mostStages = 10000, stars = 3;
  for (const auto& [index, progress] : UserData::dStageClearAreaProgressDatas->Datas) {
    const auto area = DataStage_AreaBase::Instance()->GetResource(progress->nModeAreaIndex);
    // Areas absent from the table have no first stage to count from, and Explore areas get no
    // grades made up here.
    if (!area || area->eAreaModeType == AreaModeType::Explore) continue;
    const std::int32_t first = area->excelData.start_stage;
    // Kept in 64 bits so that neither the subtraction nor the loop counter can overflow, even if
    // the server sends the largest 32-bit number.
    std::int64_t last = progress->nHighStageIndex;
    // With a first stage of 500, an index of 503 passes and gives four grades, 500 to 503. An
    // index of 10500 is exactly 10000 away and is refused.
    if (last - first >= mostStages) {
      LogWarning(Format("*** Warning KxGameLoadData::OnResponsePostLogin(), area={0}, nHighStageIndex={1}",
                        progress->nModeAreaIndex, last));
      // The area then counts as cleared as far as its own table says: a start of 500 and a volume
      // of 20 end at 519. A volume of zero or less puts the end at 499, before the start, and the
      // loop makes nothing.
      last = std::int64_t{first} + std::max(0, area->excelData.start_stage_vol) - 1;
    }
    // Both ends are included. An index below the first stage, for an area not yet begun, leaves
    // the loop without a single pass.
    for (std::int64_t stage = first; stage <= last; ++stage) {
      const Ptr<StageClearGrade> grade = Make<StageClearGrade>();
      grade->nStageIndex = static_cast<std::int32_t>(stage);
      grade->nTotalStar = stars;
      grade->aLastClearStar.fill(1);
      UserData::dStageClearGrades->SetData(grade);
    }
  }
}

/// A number kept as text. What can't be read counts as none.
void LoadNumber(const std::string& key, std::int32_t& number) {
  // A key that was never saved reads as "0" and sets the number to 0, whereas an empty text leaves
  // the number as it was, without a warning.
  const std::string text = LoadLocalValue(key, "0");
  if (text.empty()) return;
  // Read into a local first, so that a text that fails halfway can't leave a partial value in the
  // caller's number.
  std::int32_t read = 0;
  const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), read);
  // Both checks are needed: "12a" reads as 12 without a fault but stops before the end, and
  // "3000000000" is all digits but doesn't fit in 32 bits. Either way the warning is logged and
  // the number keeps its former value.
  if (fault != std::errc() || end != text.data() + text.size())
    LogWarning("*** Warning KxGameLoadData::OnResponsePostLogin(), no number in " + key);
  else
    number = read;
}

/// What was told today or this week; forgotten when another one has begun.
void LoadAlarms(const std::string& key, std::vector<std::int32_t>& list, bool isOver) {
  // While the same day or week lasts, the saved list is still valid and is only loaded.
  if (!isOver) return LoadJsonIntList(key, list);
  list.clear();
  // The empty list is saved too, or the next start within the new day or week would load the old
  // alarms again.
  SaveJsonListInt(key, list);
}

// Sends the event whenever it is called. Keeping it from being sent twice is up to the callers,
// who compare with what the device has saved.
void SendComplete(const char* event) { Services().attribution->Send(event, {{"Status", "Complete"}}); }
}  // namespace

// Takes the packet apart strictly in the order the server wrote it, with local work done between
// the reads. That work relies on records already read, so a step can move only if its data still
// comes before it. StartGame is started last, when everything the lobby shows is in UserData.
void KxGameLoadData::OnResponsePostLogin(InPacket& iPacket) {
  Indicator_StepText(entering, "-309");
  // Any number but 0 is a refusal. Nothing after it is read, and the session's data stays as it
  // was.
  if (const std::int32_t nErrorCode = iPacket.Decode4()) {
    Indicator_StepText(entering, "-390");
    return OnRefused(nErrorCode);
  }
  Indicator_StepText(entering, "-310");
  // Cleared before the clock is read, so that an offset from an earlier login can't slip into the
  // reading the new offset is measured from.
  UserData::nDiffGameServerTime = 0;
  // Taken before the long decoding, so that the time spent on it doesn't count as a difference
  // between the clocks.
  const std::int32_t received = GetNowGmTimeSecond();

  // Address and port are read before the manager is looked for, because the packet must move past
  // them even when nobody takes them.
  const std::string directIp = iPacket.DecodeStr();
  const std::int32_t directPort = iPacket.Decode4();
  if (NetworkManager* manager = NetworkManager::Instance()) manager->SetDirectAddressInfo(directIp, directPort);
  UserData::USN = iPacket.Decode4();
  // A value other than 0 also releases SetPushAllow, which waits for it and which StartGame waits
  // for in turn.
  UserData::CSN = iPacket.Decode4();
  if (UserData::CSN == 0) throw DecodeError("a login without a character");
  // Kept in a member because StartGame hands it to the event popups later; the weekly number is
  // needed only within this method.
  m_nDailyGMTInit = iPacket.Decode4();
  const std::int32_t weeklyInit = iPacket.Decode4();
  UserData::m_isShowConsecutiveLoginEvent = iPacket.Decode4();
  Read(iPacket, UserData::sCharacterData, UserData::sTicketData, UserData::sGuildData, UserData::mMyGuildDungeonDatas,
       UserData::dHeroDatas, UserData::dStageClearAreaProgressDatas, UserData::dFriendDatas, UserData::dOnceQuestDatas,
       UserData::dDailyQuestDatas, UserData::dWeeklyQuestDatas, UserData::dOnceQuestValueDatas,
       UserData::dDailyQuestValueDatas, UserData::dWeeklyQuestValueDatas, UserData::dChallengeMissionDatas,
       UserData::sLastBattleData);
  // Emptied before it is read again, so that no rift of an earlier login can stay in the list.
  UserData::lRiftDungeonDatas->Datas.clear();
  // The deck data inside sMyGuildPVPUserData comes here, well before the rest of that record,
  // which is read after the server's time.
  Read(iPacket, UserData::lRiftDungeonDatas, UserData::lTutorialCompleteDatas, UserData::dSpecialDungeonTicketDatas,
       UserData::dRequestMissionDatas, UserData::dRiftDungeonAlarmDatas, UserData::dChatUserBlockDatas,
       UserData::lGMEventDatas, UserData::lBannerDatas, UserData::lNoticeDatas, UserData::sArenaData,
       UserData::mGuardTowerDatas, UserData::m_mArenaWeekRewardInventoryDatas,
       UserData::sMyGuildPVPUserData->mGuildPVPDeckData, UserData::dShopBuyDatas, UserData::sGuildData->dShopBuyDatas,
       UserData::lSilverStoreDatas, UserData::sCapsuleMachineData, UserData::sEventGachaData, UserData::sEventBingoData,
       UserData::sEventMarbleData, UserData::sEventDravelPassData, UserData::sEventSnowData,
       UserData::lEventTournamentDatas, UserData::lEventTournamentCharDatas, UserData::lPromotionMissionData);

  Indicator_StepText(entering, "-311");
  // Needs the area progress read above. The grades made here join those that came with the answer
  // to the pre-login.
  MakeDungeonGrades();
  Indicator_StepText(entering, "-312");
  // Must follow the records, since on a new day it resets times in the friend data just read. A
  // value of 1 or more means that the day or week has changed.
  LoadCharacterLists(m_nDailyGMTInit >= 1, weeklyInit >= 1);
  Indicator_StepText(entering, "-313");
  Trace(" ---> DebugLoadTime, name={0}::OnResponseLogin(), USN={1}, TicketData={2}, HeroDatas={3}, InventoryDatas={4}",
        object->Name(), UserData::sCharacterData->USN, UserData::sTicketData->AP, UserData::dHeroDatas->Datas.Count(),
        UserData::dInventoryDatas->Datas.Count());

  isNetworkLoginSuccess = true;
  // Must be asked before the next line saves the new USN. A saved 0 means that no login has
  // succeeded on this device yet, and isFirstLogin later decides on two attribution events.
  if (PlayerPrefManager::Instance()->Setting_LastLoginUSN() == 0) isFirstLogin = true;
  PlayerPrefManager::Instance()->Setting_LastLoginUSN = UserData::USN;
  PlayerPrefManager::Instance()->Setting_BeforeLoginCSN = UserData::CSN;
  PlayerPrefManager::Instance()->Setting_BeforeLoginName = UserData::sCharacterData->Name;

  Indicator_StepText(entering, "-314");
  // Server time minus device time: a packet saying 1700000045, received at 1700000000, gives 45.
  // The subtraction is done in 64 bits, so that two extreme values can't overflow before the
  // result is narrowed.
  UserData::nDiffGameServerTime = Saturated(std::int64_t{iPacket.Decode4()} - received);
  // The region's offset is in hours and is added as seconds, so an offset of 9 adds 32400. It
  // comes after the server difference is set, so that it builds on the corrected clock.
  UserData::m_SendDailyUpdateTime = GetNowGmTime().Plus(GetResionOffSetTime() * 3600);
  Net::NoteEventsSeen();
  SetEndArenaPush();  // by the server's clock, which is known only now
  UserData::dChallengeMissionDatas->FindNew();
  Read(iPacket, UserData::dBestPlayTimeDatas, UserData::sMyGuildPVPUserData, UserData::sMyGuildPVPGuildData,
       UserData::sMyGuildPVPMatchData, UserData::sTowerStageData);
  UserData::nPrevTowerHardFloor = iPacket.Decode4();
  // Rank, ratio and rewards are in the packet only when the floor is above 0. Reading them for a
  // floor of 0 would eat the bytes of the boss raid decks that follow.
  if (UserData::nPrevTowerHardFloor > 0) {
    UserData::nPrevTowerHardRanking = iPacket.Decode4();
    UserData::nPrewTowerHardRankingRatio = iPacket.Decode4();
    Read(iPacket, UserData::m_mTowerStageRewardInventoryDatas);
  }
  Read(iPacket, UserData::dBossRaidDeckUseDatas, UserData::sIndicatorData);

  if (UtilEventManager* events = UtilEventManager::Instance())
    events->hitCheckResponseTutorial(-1, {Ptr<TutorialCompleteDatas>(UserData::lTutorialCompleteDatas)});
  if (isFirstLogin) SendComplete("af_Login");
  Indicator_StepText(entering, "-315");
  // Relies on the quest counters read from this packet, so it can't run before them.
  ReportLogins();
  Indicator_StepText(entering, "-316");
  Start(StartGame());
}

/// What this device keeps for the character.
void KxGameLoadData::LoadCharacterLists(bool isNewDay, bool isNewWeek) {
  // A reference to the global state, not a copy: everything loaded below is at once visible to
  // whoever reads g_SelectStageInfo.
  PreLocalStatus::SelectStageInfo& selected = PreLocalStatus::g_SelectStageInfo;
  LoadJsonIntList(Keys::UserPrefs_WriteUseHeroMessage, selected.lWriteUseHeromessage);
  LoadJsonIntList(Keys::UserPrefs_LikeHeroMessage, selected.lLikeUseHeromessage);
  LoadJsonIntList(Keys::UserPrefs_AccusationHeroMessage, selected.lAccusationUseHeromessage);
  LoadJsonIntList(Keys::UserPrefs_OnceQuestAlarmIndex, selected.lOnceQuestAlarmIndex);
  Net::ForgetAlarmsOfEvents();
  // Saved as a plain list but looked up by key in memory, hence the detour through a vector. The
  // in-game settings further down go the same way.
  std::vector<QuestKeyCount> missions;
  LoadJsonList(Keys::UserPrefs_ChallengeMissionAlarmIndex, missions);
  for (const QuestKeyCount& mission : missions) selected.dChallengeMissionAlarm.Set(mission.key, mission);
  LoadJsonIntList(Keys::UserPrefs_GMEventIndicator, selected.lGMEventIndicator);
  LoadJsonIntList(Keys::UserPrefs_ReportHackUser, selected.lReportHackUser);
  LoadJsonIntList(Keys::UserPrefs_BossIntroSkipStageIndex, selected.lBossIntroSkipStageIndex);
  LoadJsonIntList(Keys::UserPrefs_BossPhaseSkipStageIndex, selected.lBossPhaseSkipStageIndex);
  // These are single numbers saved as text. An unreadable one is logged and skipped, and doesn't
  // keep the others from loading.
  LoadNumber(Keys::UserPrefs_GetHeroPieceIndicate, selected.nGetHeroPieceIndicate);
  LoadNumber(Keys::UserPrefs_LastGuildPVPMatchStartPopupKey, selected.nLastGuildPVPMatchStartPopupKey);
  LoadNumber(Keys::UserPrefs_ChatBlockTime, selected.nSendChatBlockCoolTime);
  LoadNumber(Keys::UserPrefs_LastGuildPVPEndGamePopupKey, selected.nLastGuildPVPEndGamePopupKey);
  LoadNumber(Keys::UserPrefs_LastGuildPVPCrushPopupKey, selected.nLastGuildPVPCrushPopupKey);

  // A repeated battle isn't carried over into a new login, whatever state the last session ended
  // in.
  selected.UpdateRepeatWarStatus(_tagREPEATWAR_STATUS_TYPE::STOP);
  selected.LoadAutoWarSetting();
  // Emptied first, because the loop below only sets the keys it finds saved; others would linger
  // from the character before.
  selected.dIngameSettingData.Clear();
  std::vector<IngameSettingData> settings;
  LoadJsonList(Keys::UserPrefs_IngameSetting, settings);
  for (const IngameSettingData& setting : settings) selected.dIngameSettingData.Set(setting.nKey, setting);

  // Runs only when the server reports a new day, so a second login on the same day leaves these
  // pushes, the event shop and the friend times alone.
  if (isNewDay) {
    SetConsecutiveLoginPush();
    SetWelcomeBackPush();
    Net::ResetEventShop();
    UserData::dFriendDatas->ResetFrinedPointTime();
  }
  // Each list has its own flag: a new day in the middle of a week empties the daily alarms and
  // keeps the weekly ones.
  LoadAlarms(Keys::UserPrefs_DailyQuestAlarmIndex, selected.lDailyQuestAlarmIndex, isNewDay);
  LoadAlarms(Keys::UserPrefs_WeeklyQuestAlarmIndex, selected.lWeeklyQuestAlarmIndex, isNewWeek);
}

/// The days on which players come back, for those who brought them here.
void KxGameLoadData::ReportLogins() {
  constexpr std::int32_t totalLogins = 911, loginsInARow = 912;
  // Finds the account's counter for a category. The result is null when there is none, and then
  // both the events and the saved number below are left alone.
  const auto counter = [](std::int32_t category) {
    return UserData::dOnceQuestValueDatas->GetData(Net::GetQuestValueKey(category, 0, 0, 0, 0));
  };
  if (const Ptr<QuestValueData> total = counter(totalLogins)) {
    // Only a count that has grown since the last saved one is reported. With 2 saved and 3
    // received, af_Login_3 goes out; logging in again that day finds 3 saved and sends nothing.
    if (PlayerPrefManager::Instance()->Setting_TotalLoginCount() < total->Count) {
      if (total->Count == 3) SendComplete("af_Login_3");
      if (total->Count == 7) SendComplete("af_Login_7");
    }
    // Saved after the comparison, since saving it first would make the two equal and silence the
    // events.
    PlayerPrefManager::Instance()->Setting_TotalLoginCount = total->Count;
  }
  if (const Ptr<QuestValueData> row = counter(loginsInARow)) {
    // Count must also equal Flow: 3 and 3 send af_Retention3, while 3 and 4 send nothing.
    if (PlayerPrefManager::Instance()->Setting_ConsecutiveLoginCount() < row->Count && row->Count == row->Flow) {
      if (row->Count == 3) SendComplete("af_Retention3");
      if (row->Count == 5) SendComplete("af_NEWrewardClear");
      if (row->Count == 7) SendComplete("af_Retention7");
    }
    // Saved even when the count has dropped. If a row breaks and starts again at 1, then 1 is
    // saved, and reaching 3 later is reported once more.
    PlayerPrefManager::Instance()->Setting_ConsecutiveLoginCount = row->Count;
  }
}

namespace {
/// Nothing takes touches while it lives.
class TouchShield {
 public:
  // Showing in the constructor and hiding in the destructor ties the shield to a scope, so
  // StartGame takes it down however the routine ends, even when it is stopped during a wait.
  explicit TouchShield(RvSceneManager& stack) : stack_(&stack) { stack.ShowEmptyShield(); }
  ~TouchShield() {
    // The manager may be gone before the routine's frame is destroyed, hence the check.
    if (stack_) stack_->HideEmptyShield();
  }
  // A copy would hide the shield a second time, while the original still counts on it.
  TouchShield(const TouchShield&) = delete;
  TouchShield& operator=(const TouchShield&) = delete;

 private:
  Ref<RvSceneManager> stack_;
};

/// No other battle gives an interrupted attack in the war up unasked while it can be begun again. Only the opponents'
/// records tell that, and the login doesn't bring them.
void AskForWarAttack() {
  // Both must hold: the last battle was in the guild war, and the war is still being fought.
  // Otherwise no request is sent.
  if (UserData::sLastBattleData->StageIndex != StageIndex::guildWar || GuildWar::Status() != WAR) return;
  Net::SendPacketInTurn(Net::Request(PacketProtocol::CI_GuildPVP_SyncData, UserData::sMyGuildPVPUserData->nGuildSN,
                                     UserData::sMyGuildPVPUserData->nGuildWarKey));
}
}  // namespace

/// While the title has nothing else to do, so that the lobby opens at once.
Routine KxGameLoadData::ReadLobbyAhead() {
  // UpdatePreLogin starts this while the title is showing. Waiting a frame before each scene
  // spreads the loading, so that the title doesn't stand still for both at once.
  for (const char* scene : {lobbyMenu, homeScreen}) {
    co_await EndOfFrame();
    // Scenes that come in a bundle are left out. The loaded object isn't kept here: the call is
    // made only so that opening the scene later takes less time.
    if (!Parcelwright::SceneInBundle(scene)) Assets::Load<Object>(scene);
  }
}

// Waits for consent, brings up the menu, fades the title and only then opens the home screen. The
// step texts from -321 to -324 tell which of these stages was reached last.
Routine KxGameLoadData::StartGame() {
  Indicator_StepText(entering, "-321");
  // This wait ends because the consent routine waits only for a CSN, and OnResponsePostLogin has
  // set one before starting this.
  if (consent_.Running()) co_await Until([this] { return !consent_.Running(); });  // it would end with this screen
  RvSceneManager& stack = *RvSceneManager::Instance();
  // The menu comes before the lobby: a screen opened from it would lie over this one, and end this routine.
  const TouchShield shield(stack);
  // A menu that is already there is reused, and the loading with its wait is skipped.
  if (!stack.GetMenu()) {
    Trace("{0}, waitForWebLoading: LoadMenu", object->Name());
    // The menu may not be ready when this returns, so the loop below looks for it once a frame and
    // goes on only when it is there.
    stack.LoadMenu(lobbyMenu);
    co_await EndOfFrame();
    Trace("{0}, waitForWebLoading starts: GetMenu", object->Name());
    while (!stack.GetMenu()) co_await EndOfFrame();
  }
  Indicator_StepText(entering, "-322");
  if (ScreenMenu* menu = ScreenMenu::Current()) menu->StartMenu();
  stack.ShowMenu();
  Trace("{0}, waitForWebLoading() #9", object->Name());
  if (isFirstLogin) Services().attribution->Send("af_TrackScene", {{"Entry", homeScreen}});

  Indicator_StepText(entering, "-323");
  // Without a loading screen there is nothing to fade, and the half second is saved as well.
  if (_gameloadingUI) {
    SetUI_ActiveSelf(bottomPanel, false);
    _gameloadingUI->HideCopylight();
    _gameloadingUI->SetAniValue("TitleFadeout", true);
    co_await Seconds(0.5f);
  }
  Indicator_StepText(entering, "-324");
  // Done before the home screen opens, with the day's number that came with the login.
  Net::SetEventPopup(m_nDailyGMTInit);
  // Opening the screen may end this routine at its next wait, so the request for the war below
  // must follow without any co_await between.
  stack.Screen(homeScreen);
  AskForWarAttack();
}
