/*
 * Decides whether stages, summons and guild dungeon areas are open to the player. The checks
 * compare the player's records with the tables and, where something is closed, build one message
 * from StageNeeded. An empty message means that the tables can't name a stage, and the checks then
 * answer "open", so a missing row never locks anything.
 */
#include "ui/GameRules.h"

#include <string>

#include "core/ServerTime.h"
#include "core/Upward.h"
#include "data/DataMain_Config.h"
#include "data/DataStage_Difficulty.h"
#include "data/DataStage_StageBase.h"
#include "net/UserData.h"
#include "net/records/StageProgress.h"
#include "net/records/Tutorials.h"

using NetworkModule::UserData;

namespace {
/// What must be cleared first; empty when the tables don't know the stage.
std::string StageNeeded(std::int32_t stage) {
  const auto row = DataStage_StageBase::Instance()->GetResource(stage);
  // A missing stage row leaves the difficulty null as well, so the one test below covers both
  // lookups.
  const auto difficulty = row ? DataStage_Difficulty::Instance()->GetResource(row->excelData.difficulty) : nullptr;
  if (!difficulty) return {};
  return ResManagerMessage::GetMsg(20907, row->excelData.stagename, difficulty->excelData.difficulty_name);
}
}  // namespace

bool UtilFunction::IsStageCleared(std::int32_t stage) { return UserData::dStageClearGrades->GetData(stage) != nullptr; }

void UtilFunction::ShowStageNeeded(std::int32_t stage) {
  if (const std::string text = StageNeeded(stage); !text.empty()) Upward().ShowToast(2, text);
}

bool UtilFunction::CheckGame_StageClear(std::int32_t nOpenStageIndex, std::int32_t typeMsgPopup) {
  if (nOpenStageIndex <= 0 || IsStageCleared(nOpenStageIndex)) return true;
  const std::string text = StageNeeded(nOpenStageIndex);
  if (text.empty()) return true;
  if (typeMsgPopup > 0) Upward().ShowToast(2, text);
  return false;
}

// The completed tutorial opens the summons. The configured stage only supplies the wording of the
// message and, if the tables lack it, leaves them open.
bool UtilFunction::CheckGame_OpenGacha(bool isMsgPopup) {
  constexpr std::int32_t summonTutorial = 50201;
  if (!isTutorialOn || UserData::lTutorialCompleteDatas->GetData(summonTutorial)) return true;
  const std::string text =
      StageNeeded(static_cast<std::int32_t>(DataMain_Config::GetConfigValue("c_button_lobby_summon_open")));
  if (text.empty()) return true;
  if (isMsgPopup) Upward().ShowMessage(text, {});
  return false;
}

std::int32_t UtilFunction::GetGuildDungeonArea(std::int32_t nOffsetDay) {
  // With an offset of 1 a Thursday gives day 5 and area 80005; an offset of 2 gives day 6 and so
  // 0.
  const int day = GetNowGmTimeAddHour(nOffsetDay, GetResionSeasonInitOffSetTime()).DayOfWeek();
  return day >= 1 && day <= 5 ? 80000 + day : 0;
}
