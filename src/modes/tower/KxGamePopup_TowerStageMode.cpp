/*
 * Offers the way into the normal and the hard tower, each with a reward preview and a countdown.
 * Members ending in _0 serve the normal tower, those ending in _1 the hard one. OnSet fills the
 * previews and applies the hard tower's lock, while OnFrame rewrites the times. OnButtonTowerMode
 * goes through its checks, stores the chosen mode in TowerRules and then opens the floor list, for
 * the hard tower normally by way of a server request.
 */
#include "modes/tower/KxGamePopup_TowerStageMode.h"

#include "cards/stage/StageMessage.h"
#include "cards/stage/TowerRules.h"
#include "core/time/DateTime.h"
#include "core/time/ServerTime.h"
#include "data/general/DataMain_Config.h"
#include "data/quest/DataQuest_Achievement.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "data/stage/DataStage_Tower_Floor.h"
#include "data/stage/DataStage_Tower_Rank.h"
#include "data/table/DesignTable.h"
#include "engine/base/Format.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "modes/common/ModeScreens.h"
#include "net/records/Tower.h"
#include "net/requests/Tower.h"
#include "net/session/Calendar.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/UserData.h"
#include "ui/UiSetters.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

REGISTER_COMPONENT(KxGamePopup_TowerStageMode);

namespace {
// With a start_stage of 1000 it asks for row 1100. A mode without an area gives null.
TowerRules::FloorRow HundredthFloor(std::int32_t mode) {
  const auto area = TowerRules::AreaOf(mode);
  return area ? DataStage_Tower_Floor::Instance()->GetResource(area->excelData.start_stage + 100) : nullptr;
}
}  // namespace

void KxGamePopup_TowerStageMode::Describe(Fields& f) {
  RvController::Describe(f);
  FIELDS(f, TimeText_0, TimeText_1, TimeStatus_0, TimeStatus_1, itemCard, rewardItemParent_0, rewardItemParent_1,
         timeRewardPanel_1, openLockPanel_1);
  OPTIONAL_FIELDS(f, TestButton);
  CALLS(f, OnButtonTowerMode, OnFinishScene, OnClick_TestButton);
}

void KxGamePopup_TowerStageMode::OnSet(const Value& data) {
  RvController::OnSet(data);
  const bool isLocked = TowerRules::IsHardTowerLocked();
  UtilFunction::SetUI_ActiveSelf(rewardItemParent_1, !isLocked);
  UtilFunction::SetUI_ActiveSelf(timeRewardPanel_1, !isLocked);
  UtilFunction::SetUI_ActiveSelf(openLockPanel_1, isLocked);
  UpdateRewardItem();
}

void KxGamePopup_TowerStageMode::UpdateRewardItem() {
  rewardItemParent_0->DestroyChildren();
  ModeScreens::AddItem(rewardItemParent_0, itemCard,
                       TowerRules::ThisMonth(HundredthFloor(TowerRules::normal)).rewardItem, 0);
  PreviewHardRewards();
}

/// The reward for the top floor, until it is taken; then the season's first reward stands in its place.
void KxGamePopup_TowerStageMode::PreviewHardRewards() {
  rewardItemParent_1->DestroyChildren();
  const auto add = [this](std::int32_t itemID, std::int32_t count) {
    // The count only decides whether there is something to show; AddItem is given 0 in its place.
    if (count > 0) ModeScreens::AddItem(rewardItemParent_1, itemCard, itemID, 0);
  };
  const auto top = HundredthFloor(TowerRules::firstHalf);
  // Without a top row this is false and the quest lookup below is skipped too, which leaves at
  // most the rank reward at index 2.
  const bool isTaken = top && TowerRules::IsFirstRewardTaken(top);
  if (const auto& ranks = DataStage_Tower_Rank::Instance()->GetResEnumerator(); !ranks.Empty()) {
    // The table's first row is taken as the best rank. Its reward at index 2 is shown in both
    // cases; the second item is the quest's reward before the claim and the one at index 1 after
    // it.
    const auto& best = ranks.At(0).second->excelData;
    add(best.season_reward_index[2], best.season_reward_index_count[2]);
    if (isTaken) add(best.season_reward_index[1], best.season_reward_index_count[1]);
  }
  if (const auto quest =
          top && !isTaken ? DataQuest_Achievement::Instance()->GetResource(top->excelData.quest_index) : nullptr)
    add(quest->excelData.rewarditem, quest->excelData.count);
}

void KxGamePopup_TowerStageMode::OnFrame() {
  // Once no time is left until the next reset, the heading changes from the season's end to its
  // beginning.
  const bool runs = UtilFunction::GetRemainTime(UserData::sTowerStageData->nNextResetTime) > 0;
  UtilFunction::SetUI_Text(TimeStatus_0,
                           ResManagerMessage::GetMsg(runs ? StageMessage::seasonEnds : StageMessage::seasonBegins));
  UtilFunction::SetUI_Text(TimeText_0,
                           UtilFunction::GetRemainTimeStr(static_cast<double>(TowerRules::SecondsOfMonth())));

  // Read once and used for the mode, the heading and the seconds, so that all three change in the
  // same frame.
  const DateTime now = UtilFunction::RegionNow();
  const TowerRules::HardSeason season =
      TowerRules::SeasonOf(TowerRules::HardModeOf(now), now, DataMain_Config::GetConfigInt("c_towerhard_begin_time"));
  UtilFunction::SetUI_Text(TimeStatus_1, ResManagerMessage::GetMsg(season.Runs(now) ? StageMessage::seasonEnds
                                                                                    : StageMessage::seasonBegins));
  UtilFunction::SetUI_Text(TimeText_1, UtilFunction::GetRemainTimeStr(static_cast<double>(season.SecondsLeft(now))));
}

void KxGamePopup_TowerStageMode::OnButtonTowerMode(std::int32_t nTowerMode) {
  const bool isHard = nTowerMode > TowerRules::normal;
  if (isHard && TowerRules::IsHardTowerLocked()) return Dialogs::ShowMessage(StageMessage::hardTowerLocked);
  // Closing the popup does not end the method; the settling check below decides whether it goes
  // on.
  if (UtilFunction::checkTowerStageCalculate(UserData::sTowerStageData->nNextResetTime)) CloseThis();
  if (TowerRules::RefuseWhileSettling()) return;
  if (!isHard) {
    TowerRules::SelectMode(TowerRules::normal);
    return OpenTower();
  }
  // Only the hard tower needs this check; the normal branch has returned by now.
  if (ModeScreens::LeavesForNewDay()) return;
  // The button says only that a hard tower is wanted. Which one follows from the region's date,
  // not from nTowerMode.
  TowerRules::SelectMode(TowerRules::HardModeOf(UtilFunction::RegionNow()));
  // Clears the stage selected earlier, so it does not carry over into the hard tower. This and the
  // mode are set before the request, because its answer may open the list.
  PreLocalStatus::g_SelectStageInfo.nAreaIndex = 0;
  PreLocalStatus::g_SelectStageInfo.nStageIndex(0);
  if (!Net::SendPacket_TowerHardStageInfo()) OpenTower();  // else its answer does that
}

// The mode must be selected before this call, since the tower's reward and stage popups read it
// from TowerRules.
void KxGamePopup_TowerStageMode::OpenTower() {
  CloseThis();
  Screens::CheckAddScreen("KxGameScreen_TowerStageList");
}

void KxGamePopup_TowerStageMode::OnClick_TestButton() {
  // Shows the best floor first, then the current value: 42 and 37 give "42-37".
  UtilFunction::SetUI_ButtonText(TestButton, Format("{0}-{1}", UserData::sTowerStageData->nTowerNormalBestFloor,
                                                    UserData::sTowerStageData->nTowerNormalFloor));
}
