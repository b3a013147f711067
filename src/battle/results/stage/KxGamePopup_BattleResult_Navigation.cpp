// The ways out of the result, and the popups beside it.
#include "battle/results/stage/KxGamePopup_BattleResult.h"

#include "battle/results/common/ResultMessage.h"
#include "battle/results/common/ResultRules.h"
#include "battle/results/common/ResultScreens.h"
#include "battle/view/hud/controls/HudPopups.h"
#include "cards/SlotBuffIconCard.h"
#include "cards/stage/StageRules.h"
#include "core/Saturated.h"
#include "data/resources/ResManagerMessage.h"
#include "data/stage/DataStage_AreaBase.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Toggle.h"
#include "net/records/Account.h"
#include "net/records/BattleReport.h"
#include "net/records/BattleResult.h"
#include "net/records/Heroes.h"
#include "net/records/Tower.h"
#include "net/requests/Mail.h"
#include "net/requests/Tower.h"
#include "net/session/PreLocalStatus.h"
#include "net/session/Selection.h"
#include "net/session/UserData.h"
#include "ui/overlays/Dialogs.h"
#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

using NetworkModule::UserData;

namespace {
// Turns taps on the battle result into changes of screen: home, the map, a stage list, the next
// stage, the same stage again or a hero's page. Handlers that depend on the stage take it from
// Place() and give up when there is none. Where LeavesForNewDay() is asked, a true answer ends the
// handler, so the question comes before any screen is changed. The shared nWorldMapSoundBGMSkip is
// cleared by the ways out that set off from the fought stage.
constexpr const char* mapScreen = "KxGameScreen_Area";

/// Where the stages of a mode are chosen; null for one that has no such list.
const char* StageListOf(AreaModeType mode) {
  // OnButtonNext also reads a non-null answer as the sign that the last stage of an area has to be
  // checked for, so a mode added here gains that check as well.
  switch (mode) {
    case AreaModeType::Explore: return "KxGamePopup_Select_ExploreStage";
    case AreaModeType::RuneDungeon:
    case AreaModeType::RiftDungeon:
    case AreaModeType::AwakenDungeon:
    case AreaModeType::SpecialDungeon: return "KxGameScreen_DungeonList";
    default: return nullptr;
  }
}
}  // namespace

void KxGamePopup_BattleResult::OnButtonHome() {
  // Without a scene manager there is no screen to change, and MakeObjects() runs instead.
  if (!RvSceneManager::Instance()) return MakeObjects();
  ResultScreens::LeaveFor("KxGameScreen02");
}

void KxGamePopup_BattleResult::OnButtonWorld() {
  constexpr bool showsNewModes = true;
  // OnButtonStageList and QuickCurrentStage open the same map without this argument.
  if (!ResultScreens::LeavesForNewDay()) ResultScreens::LeaveFor(mapScreen, Value::List{showsNewModes});
}

void KxGamePopup_BattleResult::OnKeyBack() {
  // The back key does what the world button does, but not before the home buttons are on screen,
  // and not during a series, which it would break off.
  if (!CheckSceneWaitKey() && objHomeButtons->Active() && !StageRules::IsRepeating()) OnButtonWorld();
}

void KxGamePopup_BattleResult::OnButtonStageList() {
  const StagePlace place = Place();
  if (!place) return;
  // A reference, so both writes below land in the shared selection. It is cleared before the new
  // day check, so that leaving that way carries no old value along.
  std::int32_t& keepsMusic = PreLocalStatus::g_SelectStageInfo.nWorldMapSoundBGMSkip;
  keepsMusic = 0;
  if (ResultScreens::LeavesForNewDay()) return;
  keepsMusic = ResultScreens::IsFestival(place.area);
  ResultScreens::LeaveFor(mapScreen);
  // The list is added after the map has been opened. A mode without a list ends on the map.
  if (const char* const list = StageListOf(place.Mode())) Screens::AddScreen(list);
}

void KxGamePopup_BattleResult::OnButtonMoveTowerStage() { ResultScreens::LeaveForTower(); }

void KxGamePopup_BattleResult::OnButtonMoveGuildDungeon() {
  ResultScreens::LeaveForGuild("KxGameScreen_Guild_Dungeon");
}

void KxGamePopup_BattleResult::OnButtonNext() {
  constexpr float toastSeconds = 1.5f;
  if (Screens::QuitsWithoutStack()) return;
  PreLocalStatus::g_SelectStageInfo.nWorldMapSoundBGMSkip = 0;
  StagePlace next = Place();  // the price is that of the stage just fought
  // From here on the stage is still the one just fought, while the area is the one its next_area
  // names. The entry check, the gate and the start use that area; next_stage is read from the old
  // stage.
  if (next.stage) next.area = DataStage_AreaBase::Instance()->GetResource(next.stage->excelData.next_area);
  if (!next || ResultScreens::LeavesForNewDay()) return;

  const std::int32_t nRID = m_sBattleResultData->nRID;
  // A refused entry is reported before the price is looked at, so nobody is offered action points
  // for a place that can't be entered.
  if (const auto entry = ResultRules::EntryOf(next.area, nRID); entry != ResultRules::Entry::Open)
    return Dialogs::ShowMessage(ResultRules::MessageOf(entry));
  if (UserData::sTicketData->AP < next.Cost()) return Net::SendMailList(1);
  const stResData_Stage& stage = next.stage->excelData;
  const stResData_Area& area = next.area->excelData;
  // With start_stage 101 and start_stage_vol 10, stage 110 is the last, since 101 + 10 equals 110
  // + 1. A next_stage below 1 ends the list as well. Modes without a list skip this test.
  if (StageListOf(next.Mode()) && (stage.next_stage < 1 || area.start_stage + area.start_stage_vol == stage.Index + 1))
    return Dialogs::ShowToast(ResManagerMessage::GetMsg(ResultMessage::lastStage), toastSeconds);
  // A next stage in the same area is not gated. For one in another area, a text from GateMessage
  // is shown in place of the start.
  const std::string gate = stage.next_area == stage.area ? "" : StageRules::GateMessage(next.area);
  if (!gate.empty()) return Dialogs::ShowMessage(gate);
  ResultScreens::LeaveForStart(stage.next_stage, next.area, nRID);
}

void KxGamePopup_BattleResult::QuickCurrentStage() {
  PreLocalStatus::g_SelectStageInfo.nWorldMapSoundBGMSkip = 0;
  const StagePlace place = Place();
  if (!place) return;
  const std::int32_t nRID = m_sBattleResultData->nRID;
  const auto entry = ResultRules::EntryOf(place.area, nRID);
  // Only a rift that can't be entered goes back to the map with the reason. Other modes go to
  // LeaveForStart whatever the entry check says.
  if (entry == ResultRules::Entry::Open || !place.Is(AreaModeType::RiftDungeon))
    return ResultScreens::LeaveForStart(m_sBattleResultData->nStageIndex, place.area, nRID);
  ResultScreens::LeaveFor(mapScreen);
  Dialogs::ShowMessage(ResultRules::MessageOf(entry));
}

void KxGamePopup_BattleResult::OnButtonQuickUpgrade() {
  constexpr std::int32_t tabOfAbilities = 0, tabOfRunes = 3;
  constexpr const char *heroPage = "KxGameScreen_HeroInfo", *levelPage = "KxGameScreen_HeroLevel";
  if (ResultScreens::RefusesWhileRepeating() || ResultScreens::LeavesForNewDay() || !RvSceneManager::Instance()) return;
  // DrawUpgradeTip sets the page and the hero together. The hero is looked up again here, and
  // without a record nothing is opened.
  if (m_nQuickPage == QuickPage::None || !UserData::dHeroDatas->GetData(m_nUpgradeTipHero)) return;

  const bool isForExp = m_nQuickPage == QuickPage::HeroExp;
  Selection::SelectHero(m_nUpgradeTipHero);
  Selection::selectHeroInfoTab = isForExp ? tabOfAbilities : tabOfRunes;
  // The hero and the tab are selected before the pages are opened. The hero list goes in first,
  // then the hero's page, and for experience the level page last; the waiter is given the name of
  // whichever page is added last.
  Screens::CloseAllPopUp();
  Screens::Screen("KxGameScreen_HeroList", false);
  Dialogs::ShowLoadWaiter(isForExp ? levelPage : heroPage);
  Screens::AddScreen(heroPage);
  if (isForExp) Screens::AddScreen(levelPage);
}

// --- Beside the result

void KxGamePopup_BattleResult::OnButtonClearTowerDeck() {
  if (Screens::QuitsWithoutStack()) return;
  // The request counts months one higher than the record: a stored 4 is sent as 5. Widening to 64
  // bits first keeps the addition itself from overflowing.
  Net::SendPacket_TowerModeNormalClearDeck(Saturated(std::int64_t{UserData::sTowerStageData->nTowerCurrentMonth} + 1),
                                           m_sBattleResultData->nStageIndex);
}

void KxGamePopup_BattleResult::OnButtonChat() {
  if (!ResultScreens::RefusesWhileRepeating()) Hud::ToggleChat();
}

void KxGamePopup_BattleResult::OnEventBuffButton() {
  // Until drawRetry has raised m_bDrawRetryUI the button does nothing.
  if (ResultScreens::RefusesWhileRepeating() || !m_bDrawRetryUI || ResultScreens::LeavesForNewDay()) return;
  ui_BuffEventBtn->EnableIndicater(false);
  Screens::PopUp("KxGamePopup_BuffEvent");
}

void KxGamePopup_BattleResult::OnButtonBattleReport() {
  if (const StagePlace place = Place()) ResultScreens::OpenReport(place.Mode());
}
