/*
 * Holds what the client itself remembers around battles: the selected stage, fighting settings by
 * mode, the running series of repeated battles and the ids already handled. All of it lives in
 * g_SelectStageInfo, and the Save methods write to memory and to the local preferences in one go.
 * The area of the selected stage decides which fighting setting applies and how a series is
 * measured, so a stage must be selected first. A series starts with the status AUTO,
 * CheckAutoRepeatWarStatus tells whether it may go on, and UpdateRepeatWarStatus carries out the
 * change.
 */
#include "net/session/PreLocalStatus.h"

#include <algorithm>

#include "core/JsonHelper.h"
#include "core/settings/UserPrefs.h"
#include "data/general/DataMain_Config.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Roundgroup.h"
#include "data/stage/DataStage_StageBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "net/records/Inventory.h"
#include "net/records/Tower.h"
#include "net/session/UserData.h"
#include "ui/stack/RvSceneManager.h"

namespace Setting = GameUserData::Setting;
using NetworkModule::UserData;
using SelectStageInfo = PreLocalStatus::SelectStageInfo;
using Status = _tagREPEATWAR_STATUS_TYPE;

SelectStageInfo PreLocalStatus::g_SelectStageInfo;

namespace {
/// The area of the selected stage, or none.
DataStage_AreaBase::Row SelectedArea(const SelectStageInfo& selected) {
  const auto stage = DataStage_StageBase::Instance()->GetResource(selected.nStageIndex());
  // Null if either the stage or its area has no row, so the callers test the result.
  return stage ? DataStage_AreaBase::Instance()->GetResource(stage->excelData.area) : nullptr;
}

bool Has(const std::vector<std::int32_t>& list, std::int32_t id) { return std::ranges::find(list, id) != list.end(); }

// True only for a new id. The list is written as a whole, so it must already hold the earlier ids
// when one is added.
bool Save(std::vector<std::int32_t>& list, std::int32_t id, const std::string& key) {
  if (Has(list, id)) return false;
  list.push_back(id);
  UtilFunction::SaveJsonListInt(key, list);
  return true;
}

// Ties a preference key to a member of AutoWarSettingData, so that saving and loading walk the
// same table and can't drift apart.
struct Saved {
  Setting::CharacterKey key;
  std::int32_t AutoWarSettingData::* value;
  std::int32_t otherwise;  // when it was never saved
};
// A new setting needs an entry here to be stored at all. The 0 for nSaveAutoCount is not used on
// loading, where the configured maximum takes its place.
constexpr Saved autoWarSettings[] = {
    {Setting::UserPrefs_AutoWarSaveAutoCount, &AutoWarSettingData::nSaveAutoCount, 0},
    {Setting::UserPrefs_AutoWarLoseStop, &AutoWarSettingData::nLoseStopStatus, 1},
    {Setting::UserPrefs_AutoWarMaxHeroStop, &AutoWarSettingData::nMaxLevelStopType, 1},
    {Setting::UserPrefs_AutoWarAlarmRift, &AutoWarSettingData::nRiftAlarm, 1},
    {Setting::UserPrefs_AutoWarRiftStop, &AutoWarSettingData::nOpenRiftStop, 1},
    {Setting::UserPrefs_AutoWarEndRepeatWarAlarm, &AutoWarSettingData::nEndRepeatWarAlarm, 1},
    {Setting::UserPrefs_AutoWarEndRepeatGetHeroPieceOn, &AutoWarSettingData::nGetHeroPieceOn, 1},
    {Setting::UserPrefs_AutoWarEndRepeatGetHeroPieceCount, &AutoWarSettingData::nGetHeroPieceCount, 100},
    {Setting::UserPrefs_AutoWarSaveTowerModeFloorAutoCount, &AutoWarSettingData::nSaveTowerModeFloorAutoCount, 1},
    {Setting::UserPrefs_AutoWarTowerModeDeckType, &AutoWarSettingData::nTowerModeDeckType, 0},
    {Setting::UserPrefs_AutoWarTowerModeLoseStop, &AutoWarSettingData::nTowerModeLoseStopStatus, 1},
};
}  // namespace

void IngameSettingData::Describe(Fields& f) { FIELDS(f, nKey, nTargetType, nUseSkillHPPecent); }

void SelectStageInfo::nStageIndex(std::int32_t stage) {
  // Selecting the same stage again looks nothing up and leaves the values derived from it as they
  // are.
  if (stage == _stageIndex) return;
  _stageIndex = stage;
  tableStageBase = DataStage_StageBase::Instance()->GetResource(stage);
  choice_RoundId = tableStageBase ? tableStageBase->excelData.roundgroup_id : 0;
  // Takes the row with index 1 of the round group. Without a group or row, the fields below fall
  // back to 0 and an empty key, so nothing of the stage before is left over.
  const auto round = choice_RoundId > 0 ? DataStage_Roundgroup::Instance()->GetResource(choice_RoundId, 1) : nullptr;
  choice_MapTheme = round ? round->excelData.map_theme : 0;
  choice_MapItemId = round ? round->excelData.map_id : 0;
  choice_RoundKey = round ? round->IndexKey() : std::string();
}

// --- How heroes fight by themselves

std::int32_t SelectStageInfo::GetIngameSettingKey() const {
  const auto area = SelectedArea(*this);
  if (!area) return 0;
  // Rune, awaken and boss raid dungeons keep a setting for each area, the player battles share one
  // fixed key, and the rest share one by mode. Two rune dungeons with the area indexes 5 and 6 are
  // thus set apart, while two areas of mode 1 are set together.
  switch (area->eAreaModeType) {
    case AreaModeType::RuneDungeon:
    case AreaModeType::AwakenDungeon:
    case AreaModeType::BossRaidDungeon: return area->excelData.area_index;
    case AreaModeType::PVPDungeon: return 60'000;
    default: return area->excelData.mode;
  }
}

bool SelectStageInfo::SaveIngameSetting(std::int32_t nTarget, std::int32_t nHPPecent) {
  const std::int32_t key = GetIngameSettingKey();
  // Key 0 means that no area was found; nothing is stored then.
  if (key < 1) return false;
  dIngameSettingData[key] = {key, nTarget, nHPPecent};
  std::vector<IngameSettingData> settings;
  // The saved list drops the map's keys, which is why each setting also carries its own.
  for (const auto& [of, setting] : dIngameSettingData) settings.push_back(setting);
  UtilFunction::SaveJsonList(Setting::UserPrefs_IngameSetting, settings);
  return true;
}

std::int32_t SelectStageInfo::GetIngameSetting_Target() {
  const auto area = SelectedArea(*this);
  IngameSettingData* setting = dIngameSettingData.Find(GetIngameSettingKey());
  if (!area || !setting) return 0;
  const bool isAgainstPlayers =
      area->eAreaModeType == AreaModeType::PVPDungeon || area->eAreaModeType == AreaModeType::Guild_PVP_Dungeon;
  // Against players the chosen target doesn't count. The stored setting itself is reset, so the
  // method can't be const, and the next SaveIngameSetting writes the 0 along with the others.
  if (isAgainstPlayers) setting->nTargetType = 0;
  return setting->nTargetType;
}

std::int32_t SelectStageInfo::GetIngameSetting_UseSkillHPPecent() const {
  const IngameSettingData* setting = dIngameSettingData.Find(GetIngameSettingKey());
  // Without a saved setting, the default comes from a fresh IngameSettingData, so it is defined in
  // one place.
  return setting ? setting->nUseSkillHPPecent : IngameSettingData().nUseSkillHPPecent;
}

std::string SelectStageInfo::GetIngameSettingAreaName() const {
  const auto area = SelectedArea(*this);
  if (!area) return {};
  // The three kinds of dungeon with a setting for each area show that area's own name, in step
  // with GetIngameSettingKey. The other modes listed have one common text, and a mode not listed
  // gives an empty name.
  switch (area->eAreaModeType) {
    case AreaModeType::Explore: return ResManagerMessage::GetMsg("20010");
    case AreaModeType::RuneDungeon:
    case AreaModeType::AwakenDungeon:
    case AreaModeType::BossRaidDungeon: return area->excelData.areaname;
    case AreaModeType::RiftDungeon: return ResManagerMessage::GetMsg("90051");
    case AreaModeType::TowerDungeon: return ResManagerMessage::GetMsg("90056");
    case AreaModeType::GuildDungeon: return ResManagerMessage::GetMsg("90058");
    case AreaModeType::SpecialDungeon: return ResManagerMessage::GetMsg("21449");
    case AreaModeType::PVPDungeon: return ResManagerMessage::GetMsg("90054");
    default: return {};
  }
}

// --- Repeated battles

bool SelectStageInfo::SaveAutoWarSetting(std::int32_t nAutoCount, std::int32_t nHeroMaxTarget, std::int32_t nLoseStop,
                                         std::int32_t nRiftAlarmOn, std::int32_t nRiftStop,
                                         std::int32_t nEndRepeatWarAlram, std::int32_t nGetHeroPieceOn,
                                         std::int32_t nGetHeroPieceCount, std::int32_t nTowerModeFloorAutoCount,
                                         std::int32_t nTowerModeDeckType, std::int32_t nTowerModeLoseStop) {
  // The parameters are all plain integers, so two swapped arguments compile without a word. Their
  // order also differs from that of the table above.
  AutoWarSettingData& settings = sRepeatWarSettingData;
  settings.nSaveAutoCount = nAutoCount;
  settings.nMaxLevelStopType = nHeroMaxTarget;
  settings.nLoseStopStatus = nLoseStop;
  settings.nRiftAlarm = nRiftAlarmOn;
  settings.nOpenRiftStop = nRiftStop;
  settings.nEndRepeatWarAlarm = nEndRepeatWarAlram;
  settings.nGetHeroPieceOn = nGetHeroPieceOn;
  settings.nGetHeroPieceCount = nGetHeroPieceCount;
  settings.nSaveTowerModeFloorAutoCount = nTowerModeFloorAutoCount;
  settings.nTowerModeDeckType = nTowerModeDeckType;
  settings.nTowerModeLoseStopStatus = nTowerModeLoseStop;
  // Stored as given. Limits are applied only by LoadAutoWarSetting, so a count out of range stays
  // in memory until the next load.
  for (const Saved& saved : autoWarSettings)
    UtilFunction::SaveLocalValue(saved.key, std::to_string(settings.*saved.value));
  return true;
}

void SelectStageInfo::LoadAutoWarSetting() {
  AutoWarSettingData& settings = sRepeatWarSettingData;
  const auto most = DataMain_Config::GetConfigInt("c_battle_repeat_max_count");
  for (const Saved& saved : autoWarSettings) {
    const bool isCount = saved.value == &AutoWarSettingData::nSaveAutoCount;
    // A player who never saved a count starts with the configured maximum; the other settings take
    // the value from the table.
    const std::string text = UtilFunction::LoadLocalValue(saved.key, std::to_string(isCount ? most : saved.otherwise));
    ParseInt(text, settings.*saved.value);  // what is no number leaves it
  }
  // The lower bound is applied last, so the count is at least 1 even if the configured maximum is
  // 0, a case in which std::clamp would be undefined. With a maximum of 30, a saved 50 becomes 30
  // and a saved 0 becomes 1.
  settings.nSaveAutoCount = std::max(1, std::min(settings.nSaveAutoCount, most));
  settings.nSaveTowerModeFloorAutoCount = std::clamp(settings.nSaveTowerModeFloorAutoCount, 1, 100);
}

void SelectStageInfo::UpdateRepeatWarStatus(Status nStatus, bool bOpenRewardList, _tagREPEATWAR_STOP_TYPE eStopType,
                                            std::int32_t nParam, std::int32_t nParam2) {
  AutoWarSettingData& series = sRepeatWarSettingData;
  // A copy, because STOP clears the counts before the popup gets them.
  const AutoWarSettingData before = series;
  const auto clearCounts = [&] {
    series.nRemainRepeatWarCount = series.nRepeatWarWinCount = series.nRepeatWarLoseCount = 0;
  };
  // Stored before the switch. UPDATE and ALL_CLEAR_STOP replace it below, so neither of them
  // remains as a status.
  series.nAutoWarStatus = nStatus;
  switch (nStatus) {
    case Status::STOP: {
      clearCounts();
      series.bNoCheckMaxHeroLevel = false;  // a climb or a search for pieces was over then, too
      RvSceneManager* screens = RvSceneManager::Instance();
      // The popup needs the caller's wish, a reason to stop and a scene manager. The status and
      // the counts are already reset by then, whether it opens or not.
      if (!bOpenRewardList || eStopType == _tagREPEATWAR_STOP_TYPE::NONE || !screens) return;
      // The battles fought are the planned ones less those remaining: 10 planned and 4 left give
      // 6. The rewards are not emptied here, since the popup shows them; the next AUTO does that.
      screens->PopUp(
          "KxGamePopup_RepeatWarRewardList",
          Value::List{UserData::lRepeatWarRewardDatas.Get(), before.nSaveAutoCount - before.nRemainRepeatWarCount,
                      before.nRepeatWarWinCount, before.nRepeatWarLoseCount, eStopType, nParam, nParam2});
      return;
    }
    case Status::AUTO:
      // A new series takes its full count from the setting and starts with an empty reward list.
      // Wins and losses are not reset here but when a series stops.
      series.nRemainRepeatWarCount = series.nSaveAutoCount;
      UserData::lRepeatWarRewardDatas->Datas.clear();
      return;
    case Status::STOP_BEFORE_REWARD: return clearCounts();
    // Puts a series back to AUTO without refilling its count or dropping the rewards gathered so
    // far.
    case Status::UPDATE: series.nAutoWarStatus = Status::AUTO; return;
    // Ends like STOP, but throws the rewards away and opens no popup.
    case Status::ALL_CLEAR_STOP:
      series.nAutoWarStatus = Status::STOP;
      UserData::lRepeatWarRewardDatas->Datas.clear();
      return clearCounts();
  }
}

Status SelectStageInfo::CheckAutoRepeatWarStatus() const {
  const AutoWarSettingData& series = sRepeatWarSettingData;
  const auto area = SelectedArea(*this);
  if (!area) return Status::STOP;
  // Usually the remaining count decides; in the tower the floor reached replaces it.
  bool goesOn = series.nRemainRepeatWarCount > 0;
  if (area->eAreaModeType == AreaModeType::TowerDungeon) {
    const auto floor = DataStage_Tower_Floor::Instance()->GetResourceByStage(
        area, UserData::sTowerStageData->nTowerCurrentMonth, nStageIndex());
    // With a target of 10, floor 9 goes on and floor 10 ends the climb. A stage without a floor
    // row ends it as well.
    goesOn = floor && floor->excelData.floor < series.nSaveTowerModeFloorAutoCount;
  }
  // Only a running series can go on, and one that is used up asks for STOP_BEFORE_REWARD. The
  // method changes nothing itself, so the caller has to pass the result to UpdateRepeatWarStatus
  // for it to take effect.
  if (series.nAutoWarStatus == Status::AUTO) return goesOn ? Status::AUTO : Status::STOP_BEFORE_REWARD;
  return series.nAutoWarStatus == Status::STOP_BEFORE_REWARD ? Status::STOP_BEFORE_REWARD : Status::STOP;
}

bool SelectStageInfo::CheckAutoRepeatWarGetItemID(std::int32_t nItemID) const {
  const AutoWarSettingData& series = sRepeatWarSettingData;
  // The test for an id above 0 keeps an item id of 0 from matching a search whose item was never
  // set.
  return series.nGetHeroPieceOn > 0 && series.nGetHeroPieceItemID > 0 && nItemID == series.nGetHeroPieceItemID;
}

bool SelectStageInfo::EndAutoRepeatWarGetItemID() const {
  const AutoWarSettingData& series = sRepeatWarSettingData;
  // The search ends on reaching the wanted number: with 100 wanted, 99 goes on and 100 ends it.
  // While the search is off or has no item, it never counts as ended.
  return series.nGetHeroPieceOn > 0 && series.nGetHeroPieceItemID > 0 &&
         series.nCurrentGetHeroPieceCount >= series.nGetHeroPieceCount;
}

// --- What the player has done or seen

bool SelectStageInfo::SaveUseHeroMessageWrite(std::int32_t nHeroID) {
  // This and the Save methods below differ just in list and key. They return false for an id
  // already held, so a caller can tell a first time from a repeat.
  return Save(lWriteUseHeromessage, nHeroID, Setting::UserPrefs_WriteUseHeroMessage);
}
bool SelectStageInfo::checkUseHeroMessageWrite(std::int32_t nHeroID) const {
  return Has(lWriteUseHeromessage, nHeroID);
}
bool SelectStageInfo::SaveUseHeroMessageLike(std::int32_t nSN) {
  // Likes and accusations go by nSN, while written messages go by nHeroID, so the ids of these
  // lists must not be mixed.
  return Save(lLikeUseHeromessage, nSN, Setting::UserPrefs_LikeHeroMessage);
}
bool SelectStageInfo::checkUseHeroMessageLike(std::int32_t nSN) const { return Has(lLikeUseHeromessage, nSN); }
bool SelectStageInfo::SaveUseHeroMessageAccusation(std::int32_t nSN) {
  return Save(lAccusationUseHeromessage, nSN, Setting::UserPrefs_AccusationHeroMessage);
}
bool SelectStageInfo::checkUseHeroMessageAccusation(std::int32_t nSN) const {
  return Has(lAccusationUseHeromessage, nSN);
}
bool SelectStageInfo::SaveReportHackUser(std::int32_t nCSN) {
  return Save(lReportHackUser, nCSN, Setting::UserPrefs_ReportHackUser);
}
bool SelectStageInfo::checkReportHackUser(std::int32_t nCSN) const { return Has(lReportHackUser, nCSN); }
bool SelectStageInfo::SaveBossIntroSkipStageIndex(std::int32_t stage) {
  return Save(lBossIntroSkipStageIndex, stage, Setting::UserPrefs_BossIntroSkipStageIndex);
}
bool SelectStageInfo::checkBossIntroSkipStageIndex(std::int32_t stage) const {
  // A stage of 0 or below counts as not skipped, even if the list should contain it, for saving
  // makes no such test.
  return stage > 0 && Has(lBossIntroSkipStageIndex, stage);
}
bool SelectStageInfo::SaveBossPhaseSkipStageIndex(std::int32_t stage) {
  // Kept apart from the intro list, so skipping a boss's intro doesn't skip its phases too.
  return Save(lBossPhaseSkipStageIndex, stage, Setting::UserPrefs_BossPhaseSkipStageIndex);
}
bool SelectStageInfo::checkBossPhaseSkipStageIndex(std::int32_t stage) const {
  return stage > 0 && Has(lBossPhaseSkipStageIndex, stage);
}
